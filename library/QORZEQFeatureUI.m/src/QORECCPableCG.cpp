/*
 * Refuses to copy constructed geometry; the base does the work, given this message.
 */
#include "QORZEQCopyRefusal.h"
#include "QORZEQLateTypes.h"
#include "component/Registration.h"

class QORECCPableCG : public QORZEQCopyRefusal {
public:
  QORECCPableCG() : QORZEQCopyRefusal("QORZEQ.CGCantBeCopyMessage") {}
};

QOR_EXTENSION(QORECCPableCG, QOR_CONSTRUCTED_GEOMETRY, QORICCPable)
