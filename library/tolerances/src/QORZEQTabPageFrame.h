#pragma once

#include "QORZEQGeneralFrame.h"
#include "QORZEQProjTolZoneFrame.h"
#include "QORZEQUnitBasisFrame.h"

// The three tabs of the tolerance dialogs. One that the kind of tolerance has no use for is insensitive and empty.
class QORZEQTabPageFrame : public QORDlgFrame {
public:
  QORZEQTabPageFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style);

  // Each is null when it wasn't built.
  QORZEQTolZoneFrame* GetToleranceZoneFrame() const { return general_ ? general_->GetToleranceZoneFrame() : nullptr; }
  QORZEQModifiersFrame* GetModifiersFrame() const { return general_ ? general_->GetModifiersFrame() : nullptr; }
  QORZEQUnitBasisFrame* GetUnitBasisFrame() const { return unitBasis_; }
  QORZEQProjTolZoneFrame* GetProjTolZoneFrame() const { return zone_; }

private:
  QORZEQGeneralFrame* general_ = nullptr;
  QORZEQUnitBasisFrame* unitBasis_ = nullptr;
  QORZEQProjTolZoneFrame* zone_ = nullptr;
};
