#pragma once

#include "QORZEQDatumTargetWind.h"
#include "services/CreationSequence.h"

// Edits a datum target on its own. The dialog opens at once.
class QORZEQCmdSemanticTargetCreation : public QORZEQCmdCreationSequence {
public:
  explicit QORZEQCmdSemanticTargetCreation(QORIZEQDatumTarget* target);

protected:
  HRESULT GetStyleType(QORListValQORUnicodeString& names) override;
  HRESULT CreatePanel() override;
  bool ConfirmPanel() override;

private:
  void UpgradeTTRSVersion();

  QORWeak<QORZEQDatumTargetWind> panel_;
};
