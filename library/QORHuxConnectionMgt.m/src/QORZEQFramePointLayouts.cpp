// How each class is shown, and what the geometry says.

#include <algorithm>

#include "QORZEQEditorUIToolbox.h"
#include "QORZEQFramePoint.h"
#include "QORZEQLengthSpinner.h"
#include "component/Catalogues.h"

namespace {

// Which three of the six numbers of a reference element a column shows.
struct Source {
  const char* attribute = nullptr;
  int first = 0;
};
constexpr Source Point{"MRGEPoint", 0}, LineOrigin{"MRGELine", 0}, LineDirection{"MRGELine", 3};
constexpr Source PlaneOrigin{"MRGEPlane", 0}, PlaneNormal{"MRGEPlane", 3};

// By class. A column without a header is hidden.
constexpr struct {
  std::string_view headers[3];
  Source sources[3];
  const char* comboLine = nullptr;  // of a class that the user can't choose
} Layouts[] = {
    {{"QORZEQLabelCenterPointRespec"}, {Point}},
    {{"QORZEQLabelLineORespec", "QORZEQLabelLineDRespec"}, {LineOrigin, LineDirection}},
    {{"QORZEQLabelPlaneORespec", "QORZEQLabelPlaneNRespec"}, {PlaneOrigin, PlaneNormal}},
    {{"QORZEQLabelPlaneLineRespec", "QORZEQLabelPlaneNRespec", "QORZEQLabelLineDirectionRespec"},
     {LineOrigin, PlaneNormal, LineDirection},
     "Prismatic"},
    {{"QORZEQLabelLineORespec", "QORZEQLabelLineDRespec"}, {Point, LineDirection}, "Revolute"},
    {{"QORZEQLabelPointRespec", "QORZEQLabelPlaneNRespec", "QORZEQLabelLineDirectionRespec"},
     {Point, PlaneNormal, LineDirection},
     "Complex"},
    {{"QORZEQLabelCenterPointRespec"}, {}, "Unknown"},
};
constexpr int FourthLine = 3;

// By code.
constexpr const char* Canonicities[] = {
    "Unknown",    "Undefined",    "Sphere",        "Circle",           "Torus",          "Cone",   "Revolute",
    "Plane",      "CylPinHole",   "NotCylPinHole", "TabSlot",          "AngularTabSlot", "Thread", "Other",
    "CylTabSlot", "ElongPinHole", "RectPinHole",   "RectRoundPinHole", "Fillet"};

QORUnicodeString CanonicityText(const char* name) {
  return QORMsgCatalog::BuildMessage("QORZEQFramePoint", QORString("Canonicity") + name);
}

QORUnicodeString CanonicityText(int code) {
  return code >= 0 && code < std::ssize(Canonicities) ? CanonicityText(Canonicities[code]) : QORUnicodeString();
}

}  // namespace

void QORZEQFramePoint::ShowLayout(QORMmrTTRSClass code) {
  layout_ = code;
  const auto& layout = Layouts[code];
  for (QORDlgLabel* header : headers_)
    header->SetVisibility(QORDlgShownIf(std::ranges::count(layout.headers, header->GetName())));
  for (int column = 0; column < Columns; ++column)
    for (QORVbeParamFrame* editor : editors_[column])
      editor->SetVisibility(QORDlgShownIf(!layout.headers[column].empty()));

  if (classCombo_->GetLineCount() > FourthLine) classCombo_->ClearLine(FourthLine);
  if (layout.comboLine) classCombo_->SetLine(CanonicityText(layout.comboLine));
  classCombo_->SetSelect(layout.comboLine ? FourthLine : code);
  UpdateSensitivity();
}

void QORZEQFramePoint::SetClass(QORMmrTTRSClass code) {
  ShowLayout(code);
  ShowChosenCanonicity();
}

void QORZEQFramePoint::ShowChosenCanonicity() {
  const int ofCylinder = !featureOfSize_->IsChecked() ? QORCanonicityOther
                         : locked_                    ? QORCanonicityThread
                                                      : QORCanonicityCylindricalPinHole;
  canonicityField_->SetText(CanonicityText(layout_ == QORClassSpherical ? QORCanonicitySphere
                                           : layout_ == QORClassPlanar  ? QORCanonicityPlane
                                                                        : ofCylinder));
}

void QORZEQFramePoint::ResetFromGeometry() {
  featureOfSize_->SetState(QORDlgCheckedIf(IsFeatureOfSize(ttrs_)));
  ShowLayout(ClassOf(ttrs_));
  if (layout_ != QORClassUnknown) SetValuesFromGeometry();
  canonicityField_->SetText(CanonicityText(CanonicityOf(ttrs_)));
}

// What can't be read is shown as 0.
void QORZEQFramePoint::SetValuesFromGeometry() {
  for (int column = 0; column < Columns; ++column) {
    const Source source = Layouts[layout_].sources[column];
    double n[6] = {};
    if (source.attribute)
      QORZEQEditorUIToolbox().GetEarlySpecValues(ttrs_, source.attribute, &n[0], &n[1], &n[2], &n[3], &n[4], &n[5]);
    // The second direction is shown as a length, that of a millimetre.
    const double scale = column == SecondDirectionColumn ? 1 / QORZEQMillimetresPerMetre : 1;
    for (int axis = 0; axis < Axes; ++axis)
      if (const QORIVbeParm_var parameter = ParameterAt(column, axis))
        parameter->SetReal(n[source.first + axis] * scale);
  }
}
