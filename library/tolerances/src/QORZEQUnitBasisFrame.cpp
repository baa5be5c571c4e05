#include "QORZEQUnitBasisFrame.h"

#include "annotation/Tolerance.h"
#include "component/Registration.h"

namespace {

constexpr double LongestUnit = 9999999;

}  // namespace

QORZEQUnitBasisFrame::QORZEQUnitBasisFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style)
    : QORZEQToleranceEditFrame(parent, name, annotation, style) {
  if (!Annotation) return;
  unitBasis_ = AddCheckButton(this, "ZEQUnBasApp", Attributes.GetBoolean("UnitBasis"),
                              std::bind_front(&QORZEQUnitBasisFrame::OnUnitBasisChanged, this));
  BuildRestrictiveValue();
  BuildLengths();
  SetVerticalAttachment(0, 0, {unitBasis_, restrictiveFrame_, lengthFrame_});
  UpdateSensitivities();
}

void QORZEQUnitBasisFrame::BuildRestrictiveValue() {
  restrictiveFrame_ = new QORDlgFrame(this, "Frame", BorderedStyle);
  restrictive_ = AddCheckButton(restrictiveFrame_, "ZEQUnBasRefTol", Attributes.GetBoolean("RestrictiveValue"),
                                std::bind_front(&QORZEQUnitBasisFrame::OnRestrictiveValueChanged, this));
  restrictiveValue_ = new QORZEQTolFrame(restrictiveFrame_, "Tolerance", Annotation, "ResNumValue", "ResTabValue",
                                         "ResValueType", BareStyle);
  restrictiveFrame_->SetVerticalAttachment(0, 0, {restrictive_, restrictiveValue_});
}

void QORZEQUnitBasisFrame::BuildLengths() {
  lengthFrame_ = new QORDlgFrame(this, "FrameTemp", BareStyle);
  lengthFrame_->SetHorizontalAttachment(
      0, 0,
      {new QORDlgLabel(lengthFrame_, "ZEQLength"),
       AddLengthEditor(lengthFrame_, "ZEQParmLength1", "UnitBasisLength1", 0, LongestUnit, [this] { KeepSquare(); })});
  if (!Options.areaUnitBasis) return;
  square_ = AddCheckButton(lengthFrame_, "ZEQUnBasSqu", !HasTwoLengths(),
                           std::bind_front(&QORZEQUnitBasisFrame::OnSquareAreaChanged, this));
  secondLabel_ = new QORDlgLabel(lengthFrame_, "ZEQLength1");
  secondLength_ = AddLengthEditor(lengthFrame_, "ZEQParmLength2", "UnitBasisLength2", 0, LongestUnit, nullptr);
  lengthFrame_->SetHorizontalAttachment(1, 0, {square_});
  lengthFrame_->SetHorizontalAttachment(2, 0, {secondLabel_, secondLength_});
}

bool QORZEQUnitBasisFrame::HasTwoLengths() const {
  const QORIZEQUnitBasis_var basis = Annotation;
  double first = 0, second = 0;
  return basis && SUCCEEDED(basis->GetLengths(&first, &second)) && first != second;
}

// An area begins as a square, and a restrictive value ends with its basis.
void QORZEQUnitBasisFrame::OnUnitBasisChanged(bool on) {
  Attributes.SetBoolean("UnitBasis", on);
  if (!on) {
    restrictive_->SetState(QORDlgUncheck);
    OnRestrictiveValueChanged(false);
  } else if (square_) {
    square_->SetState(QORDlgCheck);
    OnSquareAreaChanged(true);
  }
  UpdateSensitivities();
}

void QORZEQUnitBasisFrame::OnRestrictiveValueChanged(bool on) {
  Attributes.SetBoolean("RestrictiveValue", on);
  UpdateSensitivities();
}

void QORZEQUnitBasisFrame::OnSquareAreaChanged(bool square) {
  Attributes.SetBoolean("UnitBasisSquareArea", square);
  KeepSquare();
  UpdateSensitivities();
}

void QORZEQUnitBasisFrame::KeepSquare() {
  const QORIZEQUnitBasis_var basis = Annotation;
  double first = 0, second = 0;
  if (basis && square_ && square_->IsChecked() && SUCCEEDED(basis->GetLengths(&first, &second)))
    basis->SetLengths(first, first);
}

void QORZEQUnitBasisFrame::UpdateSensitivities() {
  Enable({restrictiveFrame_, lengthFrame_}, unitBasis_->IsChecked());
  Enable({restrictiveValue_}, restrictive_->IsChecked());
  Enable({secondLabel_, secondLength_}, square_ && !square_->IsChecked());
}

QOR_CLASS(QORZEQUnitBasisFrame, QORZEQToleranceEditFrame)
