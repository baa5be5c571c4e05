#pragma once

#include "QORECutAndPastableAdapt.h"

class QORECutAndPastableZEQ : public QORECutAndPastableAdapt {
private:
  void PrepareRemoval() override;
};
