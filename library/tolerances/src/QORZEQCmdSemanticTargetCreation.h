#pragma once

#include "QORZEQDatumTargetWind.h"
#include "services/CreationBase.h"

// Edits a datum target on its own. The dialog opens at once.
class QORZEQCmdSemanticTargetCreation : public QORZEQCmdCreationBase {
public:
  explicit QORZEQCmdSemanticTargetCreation(QORIZEQDatumTarget* target);

  HRESULT BuildGraph() override;

protected:
  HRESULT GetStyleType(QORListValQORUnicodeString& names) override;
  HRESULT CreatePanel() override;
  void OnPanelClosed(QORCommand* dialog, QORNotification* notification, void* data) override;

private:
  void UpgradeTTRSVersion();

  QOROwned<QORZEQDatumTargetWind> panel_;
};
