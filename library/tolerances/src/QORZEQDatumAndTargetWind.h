#pragma once

#include "QORZEQFrameWind.h"
#include "annotation/Datum.h"
#include "dialog/Windows.h"

class QORZEQTolZoneFrame;

// Label, direction and targets of a datum. The label is written at once; the command listens to the buttons of the
// targets, to the field and button of the direction, and to the options.
class QORZEQDatumAndTargetWind : public QORDlgDialog {
public:
  static constexpr const char* Repository = "QORZEQEditor";
  static constexpr const char* SimpleDRFSetting = "ZEQ_SIMPLE_DRF_SETTING";
  static constexpr const char* SystemDRFSetting = "ZEQ_SYSTEM_DRF_SETTING";

  // A new datum comes with the options that create reference frames along with it.
  QORZEQDatumAndTargetWind(QORIZEQDatum* datum, bool isNew);

  QORZEQFrameWind* GetTargetListFrame() const { return targets_; }
  void RefreshTargetList();

  // Null for a datum that neither needs nor has a direction.
  QORZEQTolZoneFrame* GetDirectionFrame() const { return direction_; }
  bool LacksDirection() const { return direction_ && !IsDirectionDefined(); }
  void ShowDirection();
  void ClearDirection();
  void ShowPrismOrCompDatumWarning();

  // Each is null where it isn't offered: the second is for every third datum of a set.
  QORDlgCheckButton* GetSimpleDRFButton() const { return simpleDRF_; }
  QORDlgCheckButton* GetSystemDRFButton() const { return systemDRF_; }
  // The oldest first.
  std::vector<QORBaseUnknown_var> GetSetDatums() const;

private:
  QORDlgFrame* BuildLabel(QORDialog& parent);
  void BuildDirection(QORDialog& parent, bool isNew);
  QORDlgFrame* BuildOptions(QORDialog& parent);
  bool IsDirectionDefined() const;
  void OnLabelModified();

  const QORIZEQDatum_var datum_;
  const QORIZEQDatumMode_var mode_ = datum_;
  QORZEQTolZoneFrame* direction_ = nullptr;
  QORZEQFrameWind* targets_;
  QORDlgCheckButton *simpleDRF_ = nullptr, *systemDRF_ = nullptr;
};
