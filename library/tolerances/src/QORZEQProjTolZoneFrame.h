#pragma once

#include "QORZEQProjectedZoneSketch.h"
#include "QORZEQTolZoneFrame.h"
#include "QORZEQToleranceEditFrame.h"
#include "visual/Viewer.h"

// The last tab of the tolerance dialogs: the projected zone and the shifted profile, as far as the kind has them.
class QORZEQProjTolZoneFrame : public QORZEQToleranceEditFrame {
public:
  QORZEQProjTolZoneFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style);
  ~QORZEQProjTolZoneFrame() override;

  // Null without a projected zone.
  QORZEQTolZoneFrame* GetDirectionFrame() const { return reference_; }
  // Draws the zone anew, from the plane that "ProjTolZoneReference" holds now.
  void SetReferencePlane();
  // The element becomes the last of the dimension's.
  static HRESULT AddElementToDimension(QORIZEQ* dimension, const QORISpecObject_var& element);

private:
  void BuildProjectedZone();
  void BuildLengthEditors();
  void BuildPlaceholders();
  void RemovePlaceholders();
  void OnProjectedZone(bool on);
  void ClearReference();
  void UpdateSensitivities();

  void BuildShiftedProfile();
  void OnShiftedProfile(bool on);
  void ShowShiftedRepresentation();

  const QORZEQProjectedZoneSketch sketch_;
  QORDlgCheckButton* projected_ = nullptr;
  QORDlgFrame* positionFrame_ = nullptr;
  QORZEQTolZoneFrame* reference_ = nullptr;
  QORVbeParamFrame* length_ = nullptr;
  QORVbeParamFrame* position_ = nullptr;
  QORIVbeParm_var placeholder_;  // a tolerance has lengths of its own only once its zone has been on

  QORDlgFrame* offset_ = nullptr;
  QORShownRep shiftedProfile_;
};
