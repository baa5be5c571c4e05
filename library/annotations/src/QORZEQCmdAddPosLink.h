#pragma once

#include "QORZEQCmdAddLeader.h"

// Ties the position of an annotation to its geometry or to another annotation. A refused link leaves the former one.
class QORZEQCmdAddPosLink : public QORZEQCmdAddLeader {
public:
  HRESULT BuildGraph() override;

private:
  bool ActAddPositionLink();
};
