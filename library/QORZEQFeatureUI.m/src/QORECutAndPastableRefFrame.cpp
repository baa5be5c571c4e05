#include "QORECutAndPastableAdapt.h"
#include "component/Registration.h"

// A reference frame travels alone, and goes without a question.
class QORECutAndPastableRefFrame : public QORECutAndPastableAdapt {
public:
  int BoundaryExtract(QORBoundary&) override { return 1; }

  int BoundaryRemove(QORBoundary& boundary) override {
    AddTTRSToBoundary(boundary);
    return ObjectCCP_EARLYSPEC::BoundaryRemove(boundary);
  }
};

QOR_EXTENSION(QORECutAndPastableRefFrame, "QORZEQReferenceFrame", QORICutAndPastable)
