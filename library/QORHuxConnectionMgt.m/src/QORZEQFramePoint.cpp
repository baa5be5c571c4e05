// The editors and their parameters.

#include "QORZEQFramePoint.h"

#include "QORZEQTTRSGraphServices.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"

namespace {

using Respec = QORITTRSCanonicityRespec;

constexpr int PointFrameStyle = 0x80000, ColumnStyle = 0xC0000, PointLabelStyle = 0x100000;
constexpr int EditorWidth = 6, SizeRow = 4;
constexpr double LargestSize = 999, SizeStep = 0.01;

constexpr const char* ColumnNames[] = {"QORZEQGlobalFrame1Respec", "QORZEQGlobalFrame2Respec",
                                       "QORZEQGlobalFrame3Respec"};
constexpr const char* EditorNames[3][3] = {
    {"XOrigin", "YOrigin", "ZOrigin"}, {"XDirection", "YDirection", "ZDirection"}, {"XEditor", "YEditor", "ZEditor"}};
constexpr const char* AxisKeys[] = {"XLabel", "YLabel", "ZLabel"};
constexpr const char* TemporaryNames[] = {"XTmpVbe", "YTmpVbe", "ZTmpVbe"};

// The headers of a column share its first cell; the layout shows one of them.
constexpr struct {
  const char* name;
  int column;
} Headers[] = {{"QORZEQLabelCenterPointRespec", 0}, {"QORZEQLabelLineORespec", 0},
               {"QORZEQLabelLineDRespec", 1},       {"QORZEQLabelPlaneORespec", 0},
               {"QORZEQLabelPlaneNRespec", 1},      {"QORZEQLabelPlaneLineRespec", 0},
               {"QORZEQLabelPointRespec", 0},       {"QORZEQLabelLineDirectionRespec", 2}};

}  // namespace

QORZEQFramePoint::QORZEQFramePoint(QORDialog* parent, QORITTRS* ttrs, QORDlgCombo* classCombo,
                                   QORDlgEditor* canonicityField)
    : QORDlgFrame(parent, "PointFrame", PointFrameStyle),
      ttrs_(ttrs),
      classCombo_(classCombo),
      canonicityField_(canonicityField) {
  QORZEQFramePoint::Build();
}

QORZEQFramePoint::~QORZEQFramePoint() {
  for (const LifeCycleObject_var parameter : secondDirection_)
    if (parameter) parameter->remove();
}

void QORZEQFramePoint::Build() {
  auto* all = new QORDlgFrame(this, "QORZEQGlobalFramePointRespec", PointFrameStyle);
  for (int column = 0; column < Columns; ++column)
    columns_[column] = QORDlgAt(0, column, new QORDlgFrame(all, ColumnNames[column], ColumnStyle));
  for (const auto& header : Headers)
    headers_.push_back(QORDlgAt(0, 0, new QORDlgLabel(columns_[header.column], header.name, PointLabelStyle)));
  featureOfSize_ = QORDlgAt(SizeRow, 0, new QORDlgCheckButton(columns_[OriginColumn], "QORZEQCheckFeatureSizeRespec"));
  AddAnalyseNotificationCB(featureOfSize_, featureOfSize_->GetChkBModifyNotification(), [this](auto...) {
    ShowChosenCanonicity();
    UpdateSensitivity();
  });
  CreateTemporaryParameters();
  BuildEditors();
}

void QORZEQFramePoint::CreateTemporaryParameters() {
  const QORISpecObject_var feature = ttrs_;
  const QORIVbeParmFactory_var factory = feature ? feature->GetFeatContainer() : nullptr;
  for (int axis = 0; factory && axis < Axes; ++axis)
    factory->CreateLength(TemporaryNames[axis], 0, secondDirection_[axis].Out());
}

QORIVbeParm_var QORZEQFramePoint::GetParameter(int index) const {
  QORIVbeParm_var parameter;
  if (const QORITTRSCanonicityRespec_var respec = ttrs_) respec->GetParameter(index, parameter.Out());
  return parameter;
}

QORIVbeParm_var QORZEQFramePoint::ParameterAt(int column, int axis) const {
  if (column == SecondDirectionColumn) return secondDirection_[axis];
  return GetParameter((column == OriginColumn ? Respec::Origin : Respec::Direction) + axis);
}

QORVbeParamFrame* QORZEQFramePoint::NewEditor(Column column, int row, const char* name, const char* labelKey,
                                              QORIVbeParm* parameter) {
  auto* editor = new QORVbeParamFrame(columns_[column], name, parameter, QORVbeLabel | QORVbeWithSpinner);
  editor->SetVisibleTextWidth(EditorWidth);
  if (QORUnicodeString label; SUCCEEDED(GetResourceValueFromKey(labelKey, label))) editor->SetTitle(label);
  return QORDlgAt(row, 0, editor);
}

void QORZEQFramePoint::BuildEditors() {
  for (const Column column : {OriginColumn, DirectionColumn, SecondDirectionColumn})
    for (int axis = 0; axis < Axes; ++axis)
      editors_[column][axis] =
          NewEditor(column, axis + 1, EditorNames[column][axis], AxisKeys[axis], ParameterAt(column, axis));
  const QORIVbeParm_var size = GetParameter(Respec::Size);
  sizeEditor_ = NewEditor(DirectionColumn, SizeRow, "Size", "Size", size);
  if (const QORIParmRange_var range = Ask(size, &QORIVbeParm::GetRange)) {
    range->SetRange(0, true, LargestSize, true);
    range->SetStep(SizeStep);
  }
  ShowLayout(layout_);
}

void QORZEQFramePoint::SetTTRS(QORITTRS* ttrs) {
  ttrs_ = ttrs;
  BuildEditors();
}

int QORZEQFramePoint::ReadRespecification() {
  int mode = Respec::FromGeometry, code = QORClassPlanar;
  if (const QORITTRSCanonicityRespec_var respec = ttrs_) {
    respec->GetMode(&mode);
    respec->GetClass(&code);
  }
  locked_ = mode == Respec::Locked;
  featureOfSize_->SetState(QORDlgCheckedIf(IsFeatureOfSize(ttrs_)));
  ShowLayout(static_cast<QORMmrTTRSClass>(code));
  return mode;
}

HRESULT QORZEQFramePoint::ApplyRespecification(int mode) {
  const QORITTRSCanonicityRespec_var respec = ttrs_;
  if (!respec || FAILED(respec->SetMode(mode))) return E_FAIL;
  if (mode != QORITTRSCanonicityRespec::FromGeometry) {
    respec->SetClass(layout_);
    respec->SetFeatureOfSizeStatus(featureOfSize_->IsChecked() ? QORFeatureOfSize : QORNoFeatureOfSize);
  }
  QORZEQTTRSGraphServices::Update(ttrs_);
  return S_OK;
}

void QORZEQFramePoint::SetEditable(bool editable) {
  editable_ = editable;
  UpdateSensitivity();
}

void QORZEQFramePoint::UpdateSensitivity() {
  const bool editable = editable_ && !locked_;
  const bool canHaveSize = editable && (layout_ == QORClassSpherical || layout_ == QORClassCylindrical);
  classCombo_->SetSensitivity(QORDlgEnabledIf(editable));
  for (const auto& column : editors_)
    for (QORVbeParamFrame* editor : column) editor->SetSensitivity(QORDlgEnabledIf(editable));
  featureOfSize_->SetSensitivity(QORDlgEnabledIf(canHaveSize));
  sizeEditor_->SetSensitivity(QORDlgEnabledIf(canHaveSize && featureOfSize_->IsChecked()));
}

QOR_CLASS(QORZEQFramePoint, QORDlgFrame)
