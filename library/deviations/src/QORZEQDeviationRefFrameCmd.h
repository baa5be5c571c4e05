#pragma once

#include "QORZEQDeviationAcquisitionCmd.h"

// The sequence of a creation: the product, which is the one in work at first; a reference frame of its set; points.
class QORZEQDeviationRefFrameCmd : public QORZEQDeviationAcquisitionCmd {
public:
  HRESULT BuildGraph() override;
  int Activate(QORCommand* from, QORNotification* notification) override;

protected:
  using QORZEQDeviationAcquisitionCmd::QORZEQDeviationAcquisitionCmd;
  virtual QORIZEQ_var CreateAnnotation(QORITasAnnotFactory* factory) = 0;

  // Each is named after what has been picked. There are none in edition.
  QORDialogState* StateRefFrm = nullptr;
  QORDialogState* StatePoint = nullptr;
  QORDialogState* StateOpenbody = nullptr;

private:
  void CreateAnnotationIn(QORIProduct* product) override;
  void OnRefFrameSelected() { Dialog->SetPositioningSystem(frameAgent_->GetElementValue()); }
  void UndoRefFrameSelection() { Dialog->ClearPositioningSystem(); }

  QOROwned<QORSelectPathAgent> frameAgent_;
  const QORHandle<QORZEQDeviationSetFilter> setFilter_ = QORNew<QORZEQDeviationSetFilter>();
  bool wasActivated_ = false;
};
