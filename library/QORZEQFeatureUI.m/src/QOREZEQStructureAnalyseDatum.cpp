#include "QORZEQStructureAnalyse.h"
#include "annotation/Annotation.h"
#include "component/Registration.h"

// What refers to a datum, each followed by what refers to that: its reference frames with their tolerances.
class QOREZEQStructureAnalyseDatum : public QORZEQStructureAnalyse {
public:
  void GetChildren(QORListValQORBaseUnknown_var& children) override {
    for (QORBaseUnknown* child : PointingAt<QORIZEQ>(GetImpl())) {
      children.Append(child);
      for (QORBaseUnknown* grandchild : PointingAt<QORIZEQ>(child)) children.Append(grandchild);
    }
  }
};

QOR_EXTENSION(QOREZEQStructureAnalyseDatum, "QORZEQDatum", QORIStructureAnalyse)
