#pragma once

#include "annotation/Datum.h"
#include "services/CreationBase.h"

class QORZEQReferenceFrameWind;

// Creates a reference frame from the datums of the set in work, or changes the boxes of one. The dialog opens at once.
class QORZEQCmdRefenceFrameCreation : public QORZEQCmdCreationBase {
public:
  explicit QORZEQCmdRefenceFrameCreation(QORIZEQReferenceFrame* frame = nullptr);
  ~QORZEQCmdRefenceFrameCreation() override;

  HRESULT BuildGraph() override;

protected:
  bool ConfirmPanel() override;

private:
  bool ApplyLabels();

  QORWeak<QORZEQReferenceFrameWind> panel_;
};
