#pragma once

#include "QORZEQCmdAddLeader.h"

// Ties the orientation of an annotation to its geometry or to another annotation. A refused link leaves the former one.
class QORZEQCmdAddOriLink : public QORZEQCmdAddLeader {
public:
  HRESULT BuildGraph() override;

private:
  bool ActAddOrientationLink();
};
