#pragma once

#include "annotation/Datum.h"
#include "services/CreationBase.h"

class QORZEQReferenceFrameWind;

// Creates a reference frame from the datums of the set in work, or changes the boxes of one. The dialog opens at once.
class QORZEQCmdRefenceFrameCreation : public QORZEQCmdCreationBase {
public:
  QORZEQCmdRefenceFrameCreation() : QORZEQCmdRefenceFrameCreation(0, QORCommandModeExclusive) {}
  QORZEQCmdRefenceFrameCreation(unsigned char flag, QORCommandMode commandMode);
  QORZEQCmdRefenceFrameCreation(QORIZEQReferenceFrame* frame, unsigned char flag, QORCommandMode commandMode);
  ~QORZEQCmdRefenceFrameCreation() override;

  HRESULT BuildGraph() override;

protected:
  HRESULT CreatePanel() override;
  HRESULT DeletePanel() override;
  void OnPanelClosed(QORCommand* dialog, QORNotification* notification, void* data) override;

private:
  bool ApplyLabels();

  QOROwned<QORZEQReferenceFrameWind> panel_;
};
