#include "QORHuxAddLeaderCmd.h"

#include "component/Log.h"
#include "component/Registration.h"

QORHuxAddLeaderCmd::QORHuxAddLeaderCmd(QORBaseUnknown* annotation, QORIDrwLeader* leader, int pointIndex,
                                       QORCommandMode mode)
    : QORStateCommand("QORHuxAddLeaderCmd", mode),
      Annotation(annotation ? annotation->GetImpl() : nullptr),
      HandleLeader(leader),
      HandleIndex(pointIndex) {
  if (!QORAssert(annotation && leader)) RequestDelayedDestruction();
}

QOR_CLASS(QORHuxAddLeaderCmd, QORStateCommand)
