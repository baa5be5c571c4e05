#include "QORZEQCopyRefusal.h"
#include "component/Registration.h"

class QORECCPableCG : public QORZEQCopyRefusal {
public:
  QORECCPableCG() : QORZEQCopyRefusal("QORZEQ.CGCantBeCopyMessage") {}
};

QOR_EXTENSION(QORECCPableCG,
              "ZEQCGPoint ZEQCGLine ZEQCGPlane ZEQCGCircle ZEQCGCylinder ZEQCGCurve ZEQCGThread "
              "ZEQPoint ZEQLine ZEQPlane ZEQCircle ZEQCylinder ZEQCurve ZEQThread",
              QORICCPable)
