/*
 * Lists the features that point at a reference frame and answer QORIZEQ, one level deep and in the
 * order that the base finds them.
 */
#include "QORZEQStructureAnalyse.h"
#include "annotation/Annotation.h"
#include "component/Registration.h"

// The annotations that refer to a reference frame.
class QOREZEQStructureAnalyseRefFrame : public QORZEQStructureAnalyse {
public:
  void GetChildren(QORListValQORBaseUnknown_var& children) override {
    for (QORBaseUnknown* child : PointingAt<QORIZEQ>(GetImpl())) children.Append(child);
  }
};

QOR_EXTENSION(QOREZEQStructureAnalyseRefFrame, "QORZEQReferenceFrame", QORIStructureAnalyse)
