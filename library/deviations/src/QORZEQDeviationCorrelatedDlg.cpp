/*
 * Shows and writes correlated deviations: their points with directions, one common value, the path
 * of a sample file and the type. In a creation, picks arrive through `AddPoint` and `RemovePoint`,
 * which keep the rows of the list and the connectors in `Points` in step. In an edition, the rows
 * come from the annotation, and the stored values and directions are kept beside them. `Apply`
 * merges these with what the user typed and passes the whole to the toolbox in one update.
 */
#include "QORZEQDeviationCorrelatedDlg.h"

#include "QORZEQDeviationTabPageAnalysis.h"
#include "QORZEQEditorUIToolbox.h"
#include "QORZEQLengthSpinner.h"
#include "component/Registration.h"

namespace {

constexpr const char* SampleFileParameter = "SampleFile";

}  // namespace

QORZEQDeviationCorrelatedDlg::QORZEQDeviationCorrelatedDlg(QORIZEQ* annotation, Mode mode)
    : QORZEQDeviationListDlg(annotation, "QORZEQDeviationCorrelatedDlg", mode) {
  // The fields must exist before they are filled from the annotation.
  QORZEQDeviationCorrelatedDlg::Build();
  if (annotation) QORZEQDeviationCorrelatedDlg::InitFromAnnotation();
}

void QORZEQDeviationCorrelatedDlg::Build() {
  constexpr int VisibleRows = 4;
  auto* tabs = new QORDlgTabContainer(this, "TabContainer");
  Attach4Sides(tabs);
  auto* definition = new QORDlgTabPage(tabs, "TabPageDef");
  AddProperties(definition);
  AddSetAsDefault(definition);
  auto* points = QORZEQAddRow(definition, new QORDlgFrame(definition, "FrameSelElem"));
  list_ = new QORZEQDeviationMultiListForPoint(points, "MultiListData");
  list_->SetVisibleLineCount(VisibleRows);
  points->Attach4Sides(list_);

  BuildLawPage(new QORDlgTabPage(tabs, "TabPageStatLaw"));
  analysis_ = new QORZEQDeviationAnalysisTabPage(tabs, "TabPageAnalysis", QORIZEQDeviationType::NotChosen);
}

void QORZEQDeviationCorrelatedDlg::BuildLawPage(QORDialog* page) {
  constexpr int ValueWidth = 4, PathWidth = 16, LongestPath = 260;
  auto* frame = QORZEQAddRow(page, new QORDlgFrame(page, "FrameLawPty"));
  value_ = QORZEQAddField(frame, "IT");
  value_->SetValue(0);
  value_->SetVisibleTextWidth(ValueWidth);
  QORZEQEditorUIToolbox().SetLengthUnit(value_, 0);
  // From the first such notification on, `ValuesToWrite` drops the stored values and gives the
  // typed one to all points.
  AddAnalyseNotificationCB(value_, value_->GetEdtModifyNotification(), [this](auto...) { valueTyped_ = true; });

  path_ = new QORDlgEditor(frame, "EditorPath");
  path_->SetTextMaxLength(LongestPath);
  path_->SetVisibleTextWidth(PathWidth);
  auto* browse = new QORDlgPushButton(frame, "PBOpenFile");
  // Row 1, because the value field took row 0 of the frame when it was still empty.
  frame->SetHorizontalAttachment(1, 0, {path_, browse});
  AddAnalyseNotificationCB(browse, browse->GetPushBActivateNotification(),
                           [this](auto...) { OpenSampleFileChooser(); });
}

void QORZEQDeviationCorrelatedDlg::InitFromAnnotation() {
  QORZEQDeviationListDlg::InitFromAnnotation();
  analysis_->SetType(QORZEQDeviationTabPageAnalysis::TypeOf(Annotation));
  // A new deviation takes over only its type here, since its points are yet to be picked.
  if (!IsEdition()) return;
  ShowStoredPoints();
  const QORIStatLawParam_var law = Ask(Annotation, &QORIZEQStatisticalLaw::GetLaw);
  if (QORUnicodeString path; law && SUCCEEDED(law->GetParameter(SampleFileParameter, &path))) path_->SetText(path);
}

void QORZEQDeviationCorrelatedDlg::ShowStoredPoints() {
  const QORIZEQDeviationCorrelated_var deviation = Annotation;
  const QORIZEQPointList_var points = Annotation;
  if (!deviation || !points) return;
  deviation->GetValues(&storedValues_);
  deviation->GetDirections(&storedDirections_);
  // The annotation stores millimetres and the field works in metres: a stored 0.5 is set as
  // 0.0005, and `ValuesToWrite` multiplies it back. Only the first value is shown, even if the
  // others differ.
  if (!storedValues_.empty()) value_->SetValue(storedValues_.front() / QORZEQMillimetresPerMetre);
  // Gives each point a direction, so that the loop can index by point. With three points and two
  // stored directions, the third gets the default.
  storedDirections_.resize(points->GetCount(), QORMathDirection());
  for (int index = 0; index < points->GetCount(); ++index)
    list_->AddPointLine(QORZEQAliasOrDeleted(QORZEQPointOf(points, index)), &storedDirections_[index]);
}

// The points

HRESULT QORZEQDeviationCorrelatedDlg::AddPoint(QORIConnector* connector, bool redo) {
  const QORBaseUnknown_var point = connector ? connector->GetDesignatedElement() : nullptr;
  // A redo needs a row that was removed before. Failing here leaves list and connectors untouched.
  if (!point || (redo && removedRows_.empty())) return E_FAIL;
  if (redo) {
    // The saved cells come back instead of a fresh line, so directions typed before the undo
    // survive it.
    list_->AddLine(removedRows_.back());
    removedRows_.pop_back();
  } else {
    const QORMathDirection alongX;
    list_->AddPointLine(QORZEQAliasOf(point), &alongX);
    // A new pick ends the chance to redo. Rows kept from before would otherwise be put back for
    // the wrong connectors.
    removedRows_.clear();
  }
  Points.Append(connector);
  EnableOK();
  return S_OK;
}

HRESULT QORZEQDeviationCorrelatedDlg::RemovePoint() {
  if (Points.Size() == 0) return S_OK;
  const int row = Points.Size() - 1;
  // The cells have to be saved before the line is cleared, as `AddPoint` restores them on redo.
  removedRows_.push_back(list_->GetRow(row));
  list_->ClearLine(row);
  // Rows count from 0 but positions in `Points` from 1: of three points, the last is row 2 and
  // position 3.
  Points.RemovePosition(Points.Size());
  SetOKSensitivity(QORDlgEnabledIf(Points.Size() > 0));
  return S_OK;
}

// OK

HRESULT QORZEQDeviationCorrelatedDlg::Apply() {
  // A list without rows yields no law, so that nothing is written for a deviation without points.
  const QORIStatLawParam_var law = list_->GetLineCount() > 0 ? LawToWrite() : nullptr;
  if (!law) return E_FAIL;
  // An emptied field doesn't erase a stored path; the parameter keeps its value.
  if (!path_->GetText().IsEmpty()) law->SetParameter(SampleFileParameter, path_->GetText());
  const HRESULT result = QORZEQEditorUIToolbox().UpdateDeviationCorrelated(
      QORIZEQDeviationCorrelated_var(Annotation), TypedName(), Element, Points, PositioningSystem, ValuesToWrite(),
      QORISpecObject_var(law), DirectionsToWrite(), analysis_->GetType(), IsEdition());
  RefreshDisplay();
  return result;
}

// An edition reuses the law of the annotation, while a creation makes a new sample law. The result
// is null when neither can be had, and `Apply` then fails before it writes.
QORIStatLawParam_var QORZEQDeviationCorrelatedDlg::LawToWrite() {
  if (IsEdition()) return Ask(Annotation, &QORIZEQStatisticalLaw::GetLaw);
  QORBaseUnknown_var object;
  QORZEQEditorUIToolbox().GetLawFactory(Annotation, object.Out());
  QORIStatLawParam_var law;
  if (const QORIStatLawFactory_var factory = object) factory->CreateLaw("SDSampleMV", QORStatLawSample, law.Out());
  return law;
}

std::vector<double> QORZEQDeviationCorrelatedDlg::ValuesToWrite() const {
  std::vector<double> values = valueTyped_ ? std::vector<double>() : storedValues_;
  // Resizing fills only the missing places. With stored values 1 and 2, three rows and an
  // untouched field, the result is 1, 2, 1, as the field shows the first one. Once 5 mm is typed,
  // the vector starts empty and becomes 5, 5, 5.
  values.resize(list_->GetLineCount(), value_->GetValue() * QORZEQMillimetresPerMetre);
  return values;
}

// In an edition, a row that still shows its stored direction keeps the exact stored one, since
// reading the cells would bring back the rounded figures. Changed rows, and those of a creation,
// are read from the list.
std::vector<QORMathVector> QORZEQDeviationCorrelatedDlg::DirectionsToWrite() const {
  std::vector<QORMathVector> directions = storedDirections_;
  directions.resize(list_->GetLineCount());
  for (int row = 0; row < list_->GetLineCount(); ++row)
    if (!IsEdition() || !list_->Shows(row, directions[row])) list_->GetDirection(directions[row], row);
  return directions;
}

// The file of measured values

void QORZEQDeviationCorrelatedDlg::OpenSampleFileChooser() {
  constexpr int ChooserStyle = 512;
  chooser_ = new QORDlgStdFile(this, "OpenFile", ChooserStyle);
  for (const char* filter : {"txt", "xls"}) chooser_->AddFilter(filter);
  if (QORUnicodeString title; SUCCEEDED(GetResourceValueFromKey("OpenFile.Title", title))) chooser_->SetTitle(title);
  AddAnalyseNotificationCB(chooser_, chooser_->GetDiaOKNotification(), [this](auto...) { OnSampleFileChosen(); });
  // Cancelling and closing the window both just release the chooser, so the path stays as it was.
  for (QORNotification* closing : {chooser_->GetDiaCANCELNotification(), chooser_->GetWindCloseNotification()})
    AddAnalyseNotificationCB(chooser_, closing, [this](auto...) { OnSampleFileCancelled(); });
  chooser_->SetVisibility(QORDlgShow);
}

void QORZEQDeviationCorrelatedDlg::OnSampleFileChosen() {
  // The selection has to be read before the chooser is released.
  path_->SetText(chooser_->GetSelection());
  chooser_ = nullptr;
}

QOR_CLASS(QORZEQDeviationCorrelatedDlg, QORZEQDeviationListDlg)
