#pragma once

#include "QORZEQModifiersFrame.h"
#include "QORZEQTolZoneFrame.h"

// The first tab of the tolerance dialogs: the modifiers, above the direction of the zone.
class QORZEQGeneralFrame : public QORZEQToleranceEditFrame {
public:
  QORZEQGeneralFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style);

  QORZEQTolZoneFrame* GetToleranceZoneFrame() const { return zone_; }
  QORZEQModifiersFrame* GetModifiersFrame() const { return modifiers_; }

private:
  void OnClearDirection();

  QORZEQModifiersFrame* modifiers_ = nullptr;
  QORZEQTolZoneFrame* zone_ = nullptr;
};
