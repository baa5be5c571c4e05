#pragma once

#include "annotation/Annotation.h"
#include "command/StateCommand.h"

class QORZEQDimLimitWnd;

// Makes the semantic dimension of a given chamfer, and opens its limits of size.
class QORZEQChamferDimCmd : public QORStateCommand {
public:
  // The TTRS is that of the chamfer face, alone or with its neighbours. The point may be null.
  QORZEQChamferDimCmd(QORITTRS* ttrs, const QORMathPoint* point);
  ~QORZEQChamferDimCmd() override;

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  bool CreateDimension();
  void CreatePanel();
  void OnPanelClosed(QORCommand* panel, QORNotification* notification, void* data);

  const QORITTRS_var ttrs_;
  std::optional<QORMathPoint> point_;
  QOROwned<QORDialogAgent> endAgent_;
  QOROwned<QORZEQDimLimitWnd> panel_;
  QORIZEQ_var dimension_;
  bool viewCreated_ = false;
  bool confirmed_ = false;
};
