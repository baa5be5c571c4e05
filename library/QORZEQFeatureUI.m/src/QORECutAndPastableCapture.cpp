#include "QORZEQContainerCCP.h"
#include "annotation/Annotation.h"
#include "component/Registration.h"

// A capture takes the drawing of its viewpoint along, and nothing of what it shows.
class QORECutAndPastableCapture : public QORZEQContainerCCP {
public:
  int BoundaryRemove(QORBoundary& boundary) override {
    if (QORCCP_Actor::GetCCPType() == QORCCP_Actor::Delete)
      boundary.Append(Ask(this, &QORIZEQDrawable::GetRepresentation));
    return ObjectCCP_EARLYSPEC::BoundaryRemove(boundary);
  }
};

QOR_EXTENSION(QORECutAndPastableCapture, "QORZEQCapture", QORICutAndPastable)
