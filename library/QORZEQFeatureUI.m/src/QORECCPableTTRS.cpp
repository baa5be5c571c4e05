/*
 * Refuses to copy either of two TTRS types, with their own message.
 */
#include "QORZEQCopyRefusal.h"
#include "component/Registration.h"

class QORECCPableTTRS : public QORZEQCopyRefusal {
public:
  QORECCPableTTRS() : QORZEQCopyRefusal("QORZEQ.TTRSCantBeCopyMessage") {}
};

QOR_EXTENSION(QORECCPableTTRS, "QORMfTTRS QORMmrTTRS", QORICCPable)
