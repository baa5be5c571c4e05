#pragma once

#include "annotation/Annotation.h"
#include "dialog/Panel.h"

class QORZEQDimLimitWnd;

// Makes the semantic dimension of a given chamfer, and opens its limits of size.
class QORZEQChamferDimCmd : public QORStateCommand {
public:
  // The TTRS is that of the chamfer face, alone or with its neighbours. The point may be null.
  QORZEQChamferDimCmd(QORITTRS* ttrs, const QORMathPoint* point);
  ~QORZEQChamferDimCmd() override;

  HRESULT BuildGraph() override;
  // The dimension stands from the start, and its panel writes each value at once.
  bool DropUnfinished() override { return true; }
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  bool CreateDimension();
  void CreatePanel();

  const QORITTRS_var ttrs_;
  std::optional<QORMathPoint> point_;
  host::Panel<QORZEQDimLimitWnd> panel_{*this};
  QORIZEQ_var dimension_;
  bool viewCreated_ = false;
};
