#include "QORZEQLateTypes.h"
#include "QORZEQPainterProperties.h"
#include "component/Log.h"
#include "component/Registration.h"

// Paints with the look of a capture, or of an annotation that is no dimension.
class QOREZEQFeatPainterProperties : public QORZEQPainterProperties {
  void PaintDimension(QORBaseUnknown* target) override {
    if (const QORIDrwDimDimension_var dimension = target; QORAssertPointer(dimension))
      ApplyDimPropertiesFromTo(GetImpl(), dimension);
  }
};

// A capture shows its name in a label.
QOR_BOA_EXTENSION(QOREZEQFeatPainterProperties, QOR_LABELS " QORZEQCapture", QORIDrwPainterProperties)
