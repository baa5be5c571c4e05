#pragma once

#include "QORZEQDeviationDlgAnnotTasBase.h"
#include "services/CreationBase.h"

// Picks a point, then a reference frame while the dialog is open, and applies the dialog at the end.
class QORZEQDeviationCmdAnnotTasBase : public QORZEQCmdCreationBase {
public:
  ~QORZEQDeviationCmdAnnotTasBase() override;
  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  explicit QORZEQDeviationCmdAnnotTasBase(QORZEQCmdModeUtilisation mode);

  HRESULT GetStyleType(QORListValQORUnicodeString& names) override;
  HRESULT OverloadToolbar() override;
  HRESULT DeletePanel() override;

  QOROwned<QORZEQDeviationDlgAnnotTasBase> Panel;

private:
  bool AcceptsFrame(QORPathElementAgent* agent);
  void TakeFrame();
  void ApplyPanel();

  QOROwned<QORSelectPathAgent> frameAgent_;
};
