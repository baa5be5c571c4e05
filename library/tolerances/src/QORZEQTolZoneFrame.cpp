#include "QORZEQTolZoneFrame.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQFeatureHelpers.h"
#include "command/Editor.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "drafting/Dimension.h"
#include "geometry/ReferenceGeometry.h"
#include "services/ContextServices.h"
#include "services/Placement.h"

namespace {

constexpr int SelectorCharacters = 10;
constexpr double NoShareAcross = 0.0001;

QORUnicodeString TextOf(const char* key) { return QORMsgCatalog::BuildMessage("QORZEQTolZoneFrame", key); }

// The normal of a plane, the direction of a line.
std::optional<QORMathVector> DirectionOf(QORITTRS& ttrs) {
  QORMathGeometry geometry{QORRGEObject()};
  if (FAILED(ttrs.GetGeometry(&geometry))) return std::nullopt;
  if (QORMathLine line; SUCCEEDED(geometry.FillLine(line))) return line.GetDirection();
  if (QORMathPlane plane; SUCCEEDED(geometry.FillPlane(plane))) return plane.GetNormal();
  return std::nullopt;
}

}  // namespace

QORZEQTolZoneFrame::QORZEQTolZoneFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style)
    : QORDlgFrame(parent, name, style), annotation_(annotation) {
  const std::string_view title = name == "ToleranceZone"        ? "TolDirection"
                                 : name == "ProjectedDirection" ? "ProjDirection"
                                 : name == "DatumDirection"     ? GetDatumDirectionKey()
                                                                : "";
  if (!title.empty()) SetTitle(TextOf(title.data()));
  label_ = new QORDlgLabel(this, title == "DatumLineDirection"    ? "LineDirection"
                                 : title == "DatumPointDirection" ? "PointDirection"
                                                                  : "Direction");
  selector_ = new QORDlgSelectorList(this, "Selection");
  selector_->SetVisibleTextWidth(SelectorCharacters);
  selector_->SetVisibleTextHeight(1);
  clear_ = new QORDlgPushButton(this, "CheckSelection");
  SetHorizontalAttachment(0, 0, {label_, selector_, clear_});
  ShowSelectionText();
  SetSensitivity(QORDlgDisable);
}

QORZEQTolZoneFrame::~QORZEQTolZoneFrame() { Unhighlight(); }

const char* QORZEQTolZoneFrame::GetDatumDirectionKey() const {
  switch (ClassOf(QORZEQSupportOf(annotation_))) {
    case QORClassSpherical: return "DatumPointDirection";
    case QORClassCylindrical: return "DatumLineDirection";
    case QORClassPlanar: return "DatumDirection";
    default: return "";
  }
}

void QORZEQTolZoneFrame::SetSensitivity(int state) {
  label_->SetSensitivity(state);
  selector_->SetSensitivity(state);
}

HRESULT QORZEQTolZoneFrame::HighlightElements(QORITTRS* direction) {
  if (!direction) return E_FAIL;
  const QORBaseUnknown_var element = QORZEQFirstGeometryOf(direction);
  ShowElement(element);
  if (!element) return E_FAIL;
  Highlight(element);
  OrientZoneDimension(*direction);
  return S_OK;
}

// Lost geometry has no name, but can be cleared.
void QORZEQTolZoneFrame::ShowElement(QORBaseUnknown* element) {
  selector_->SetLine(element ? QORZEQNameOf(element) : TextOf("Lost"), 0);
  clear_->SetSensitivity(QORDlgEnable);
}

HRESULT QORZEQTolZoneFrame::ShowSelectionText() {
  selector_->SetLine(TextOf("Selection"), 0);
  clear_->SetSensitivity(QORDlgDisable);
  Unhighlight();
  return S_OK;
}

void QORZEQTolZoneFrame::Highlight(QORBaseUnknown* element) {
  const auto context = QORService<QORIZEQContextServices>();
  editor_ = QORFrmEditor::GetCurrentEditor();
  if (!context || !editor_) return;
  editor_->GetHSO()->Empty();
  context->HighlightObject(element, editor_);
  highlighted_ = editor_->GetHSO()->Paths();
}

void QORZEQTolZoneFrame::Unhighlight() {
  for (const QORPathElement_var& path : std::exchange(highlighted_, {}))
    if (editor_) editor_->GetHSO()->RemoveElement(path);
}

// Only a dimension that measures along a direction has to be turned. In an instance that stands askew, that is neither
// horizontal nor vertical.
void QORZEQTolZoneFrame::OrientZoneDimension(QORITTRS& direction) {
  const auto displays = ItemsOf(Ask(annotation_, &QORIZEQDisplayList::GetDisplayList));
  const QORIDrwDimMeasuring_var measuring =
      displays.empty() ? nullptr : Ask(displays.front(), &QORIDrwDimDimension::GetMeasuringComponent);
  QORDrwDimMeasuringMode mode = QORDrwDimModeNone;
  if (measuring) measuring->GetMeasuringMode(&mode, nullptr);
  const bool isAskew = mode == QORDrwDimAlongDirection;
  if (mode != QORDrwDimHorizontal && mode != QORDrwDimVertical && !isAskew) return;

  const std::optional<QORMathVector> vector = DirectionOf(direction);
  QORMathPlane plane;
  if (!vector || FAILED(QORIZEQDrawable_var(annotation_)->GetPlane(&plane))) return;
  const QORMathVector2D seen = plane.To2D(*vector);
  if (isAskew && seen.Norm() >= NoShareAcross)
    measuring->SetMeasuringMode(mode, &seen);
  else
    measuring->SetMeasuringMode(std::abs(seen.x) >= NoShareAcross ? QORDrwDimHorizontal : QORDrwDimVertical, nullptr);
  QORZEQRedraw(displays.front());
}

HRESULT QORZEQTolZoneFrame::ResetDirection(const QORUnicodeString& attribute) {
  const QORZEQAttributes attributes(annotation_);
  const QORITTRS_var direction = attributes.GetObject(attribute);
  attributes.SetObject(attribute, nullptr);
  QORZEQReleaseSupports({direction});
  QORZEQRedraw(annotation_);
  return OkIf(direction);
}

QOR_CLASS(QORZEQTolZoneFrame, QORDlgFrame)
