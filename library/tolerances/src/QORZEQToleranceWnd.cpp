#include "QORZEQToleranceWnd.h"

#include "QORZEQAnnotationHelpers.h"
#include "command/Application.h"
#include "component/Registration.h"

namespace {

constexpr int DialogStyle = 0x1440c00, MainFrameStyle = 0xc0000;
constexpr double KeepValue = 0.1;

}  // namespace

QORZEQToleranceWnd::QORZEQToleranceWnd(const char* name, QORIZEQ* tolerance, QORZEQZoneKind directedZone)
    : QORDlgDialog(QORMainWindow(), name, DialogStyle),
      Annotation(tolerance),
      options_(OptionsOf(tolerance)),
      directedZone_(directedZone) {}

void QORZEQToleranceWnd::Build() {
  auto* main = new QORDlgFrame(this, "FrameMain", MainFrameStyle);
  ValueFrame = new QORZEQTolFrame(main, "Tolerance", Annotation, KeepValue, options_.cylindricalZone, 0);
  tabs_ = new QORZEQTabPageFrame(main, "ZEQTagPage", Annotation, QORZEQToleranceEditFrame::BareStyle);
  main->SetVerticalAttachment(0, 0, {ValueFrame, tabs_});
  Attach4Sides(main);
  AddAnalyseNotificationCB(nullptr, "QORZEQGenerateVisuNotif", [this](auto...) { Regenerate(); });
  HighlightSupports();
}

QORZEQTolZoneFrame* QORZEQToleranceWnd::GetProjectedDirectionFrame() const {
  return tabs_->GetProjTolZoneFrame() ? tabs_->GetProjTolZoneFrame()->GetDirectionFrame() : nullptr;
}

void QORZEQToleranceWnd::HighlightSupports() {
  const QORZEQAttributes attributes(Annotation);
  if (const QORITTRS_var direction = attributes.GetObject("PerpendicularDirection"))
    GetToleranceZoneFrame()->HighlightElements(direction);
  if (const QORITTRS_var plane = attributes.GetObject("ProjTolZoneReference"); plane && GetProjectedDirectionFrame())
    GetProjectedDirectionFrame()->HighlightElements(plane);
}

void QORZEQToleranceWnd::ShowDirection(QORITTRS* direction) {
  GetToleranceZoneFrame()->HighlightElements(direction);
  QORIZEQToleranceZone_var(Annotation)->SetZoneKind(directedZone_);
  Regenerate();
}

void QORZEQToleranceWnd::ShowReferencePlane(QORITTRS* plane) {
  GetProjectedDirectionFrame()->HighlightElements(plane);
  tabs_->GetProjTolZoneFrame()->SetReferencePlane();
}

HRESULT QORZEQToleranceWnd::Regenerate() {
  QORZEQRedraw(Annotation);
  return ValueFrame->RefreshPreview();
}

QOR_CLASS(QORZEQToleranceWnd, QORDlgDialog)
