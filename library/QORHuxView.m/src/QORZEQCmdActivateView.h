#pragma once

#include "QORZEQOneViewCmd.h"

// Makes the selected view the one in which new annotations are drawn.
class QORZEQCmdActivateView : public QORZEQOneViewCmd {
public:
  QORZEQCmdActivateView();
};
