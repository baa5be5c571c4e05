#pragma once

#include "QORZEQDeviationAgents.h"
#include "QORZEQDeviationDlgAnnotTasBase.h"
#include "services/CreationSequence.h"

// Picks a point, then a reference frame while the dialog is open, and applies the dialog at the end.
class QORZEQDeviationCmdAnnotTasBase : public QORZEQCmdCreationSequence {
public:
  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  using QORZEQCmdCreationSequence::QORZEQCmdCreationSequence;

  HRESULT GetStyleType(QORListValQORUnicodeString& names) override;
  HRESULT OverloadToolbar() override;

  QORWeak<QORZEQDeviationDlgAnnotTasBase> Dialog;

private:
  void BeginEdition();
  bool AcceptsFrame(QORPathElementAgent* agent);
  void TakeFrame();
  bool IsKept(QORNotification* end) const;
  bool ApplyDialog();

  QOROwned<QORSelectPathAgent> frameAgent_;
  QOROwned<QORZEQLostPointAgent> lostPointAgent_;
  bool hasTakenFrame_ = false;
};
