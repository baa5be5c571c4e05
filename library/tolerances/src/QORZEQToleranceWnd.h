#pragma once

#include "QORZEQTabPageFrame.h"
#include "annotation/Tolerance.h"
#include "dialog/Windows.h"

// What the dialogs of tolerances with and without a reference frame share: the value with its preview, above the tabs.
// Every change is written into the tolerance at once.
class QORZEQToleranceWnd : public QORDlgDialog {
public:
  void Build() override;

  const QORZEQToleranceOptions& GetOptions() const { return options_; }
  QORZEQTolZoneFrame* GetToleranceZoneFrame() const { return tabs_->GetToleranceZoneFrame(); }
  // Null for a kind without a projected zone.
  QORZEQTolZoneFrame* GetProjectedDirectionFrame() const;

  // The command has written a pick into the tolerance.
  void ShowDirection(QORITTRS* direction);
  void ShowReferencePlane(QORITTRS* plane);

protected:
  // `directedZone` is the zone kind that a picked direction makes.
  QORZEQToleranceWnd(const char* name, QORIZEQ* tolerance, QORZEQZoneKind directedZone);
  HRESULT Regenerate();

  const QORIZEQ_var Annotation;
  QORZEQTolFrame* ValueFrame = nullptr;

private:
  void HighlightSupports();

  const QORZEQToleranceOptions options_;
  const QORZEQZoneKind directedZone_;
  QORZEQTabPageFrame* tabs_ = nullptr;
};
