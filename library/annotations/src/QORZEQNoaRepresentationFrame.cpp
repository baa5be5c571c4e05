#include "QORZEQNoaRepresentationFrame.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "annotation/Set.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "drafting/Text.h"
#include "geometry/Sketch.h"
#include "services/Placement.h"
#include "services/ViewServices.h"

namespace {

constexpr const char* DescriptionAttribute = "CatalogDescriptionDitto";
constexpr double SmallestSize = 0.001;
constexpr int BadComponentStyle = 0x40601;
constexpr int BoxFrameStyle = 0x80001;

}  // namespace

QORZEQNoaRepresentationFrame::QORZEQNoaRepresentationFrame(QORIZEQNoa* note, QORDialog* parent, QORDlgDialog& dialog,
                                                           const char* name, QORZEQNoaForm form)
    : QORZEQNoaFrame(note, parent, name, form), dialog_(dialog), representation_(note), associativity_(note) {
  SetVisibility(QORDlgShownIf(IsReference()));
  if (!IsReference()) return;
  BuildControls();
  ShowValues();
  ShowSide();
  MayDefine() ? Listen() : SetSensitivity(QORDlgDisable);
}

void QORZEQNoaRepresentationFrame::BuildControls() {
  asText_ = Add<QORDlgRadioButton>("RepFrameTextRbt", 0);
  text_ = Add<QORDlgEditor>("RepFrameTextEdt", 1, 0, 3);
  text_->SetVisibleTextWidth(36);
  Add<QORDlgSeparator>("SeparatorTextDitto", 2, 0, 3);
  asDitto_ = Add<QORDlgRadioButton>("RepFrameDittoRbt", 3);
  preview_ = new QORCuiDescriptionPreviewFrame(this, "RepFramePreview");
  preview_->SetGridConstraints(3, 2, 1, 5, AllSides);
  catalogue_ = AddField("RepFrameDittoCat", 4, 15);
  chapter_ = AddField("RepFrameDittoChp", 5, 15);
  component_ = AddField("RepFrameDittoNme", 6, 15);
  for (QORDlgEditor* origin : {catalogue_, chapter_, component_}) origin->SetReadOnly(1);
  size_ = AddField("RepFrameSize", 7, 5);
  angle_ = AddField("RepFrameAngle", 8, 5);
  if (QORZEQCheckProject("ZEQVJX11", 11)) associative_ = Add<QORDlgCheckButton>("RepFrameAssocToGeomCbt", 9, 0, 3);
  browse_ = Add<QORDlgPushButton>("RepFrameBrowser", 10, 0, 3);
}

QORDlgEditor* QORZEQNoaRepresentationFrame::AddField(const std::string& stem, int row, int characters) {
  Add<QORDlgLabel>((stem + "Label").c_str(), row);
  auto* field = Add<QORDlgEditor>((stem + "Edt").c_str(), row, 1);
  field->SetVisibleTextWidth(characters);
  return field;
}

void QORZEQNoaRepresentationFrame::ShowValues() {
  int kind = QORIZEQNoaDitto::TextKind;
  representation_->GetKind(&kind);
  (kind == QORIZEQNoaDitto::TextKind ? asText_ : asDitto_)->SetState(QORDlgCheck);
  text_->SetText(Read(&QORIZEQNoa::GetRepresentationText));

  double scale = 1, angle = 0;
  if (const QORIADrawingComponent_var ditto = Ditto()) {
    ditto->GetScale(&scale);
    ditto->GetAngle(&angle);
  }
  size_->SetValue(scale);
  angle_->SetValue(angle * QORRadianToDegree);
  if (associative_) associative_->SetState(QORDlgCheckedIf(associativity_.WasOnAtFirst()));

  ShowDescription(QORICatalogDescription_var(QORZEQAttributes(Note).GetObject(DescriptionAttribute)));
}

void QORZEQNoaRepresentationFrame::ShowDescription(QORICatalogDescription* description) {
  if (!description) return;
  catalogue_->SetText(description->GetDocument()->GetDisplayName());
  if (const QORICatalogChapter_var chapter = Ask(description, &QORICatalogDescription::GetChapter))
    chapter_->SetText(chapter->GetName());
  component_->SetText(description->GetName());
  preview_->SetDescription(description);
}

void QORZEQNoaRepresentationFrame::ShowSide() {
  const QORDlgState dittoSide = QORDlgEnabledIf(asDitto_->IsChecked());
  text_->SetSensitivity(QORDlgEnabledIf(asText_->IsChecked()));
  for (QORDialog* control :
       std::initializer_list<QORDialog*>{catalogue_, chapter_, component_, size_, angle_, browse_, associative_})
    if (control) control->SetSensitivity(dittoSide);
  dialog_.SetPreviewSensitivity(dittoSide);
  dialog_.SetOKSensitivity(QORDlgEnabledIf(asText_->IsChecked() || Ditto() || !MayDefine()));
}

void QORZEQNoaRepresentationFrame::Listen() {
  const auto on = [this](QORDialog* control, QORNotification* change, void (QORZEQNoaRepresentationFrame::*write)()) {
    AddAnalyseNotificationCB(control, change, [this, write](auto...) {
      (this->*write)();
      QORZEQRedraw(Note);
    });
  };
  using Self = QORZEQNoaRepresentationFrame;
  // One of the two is enough: it also notifies when it goes off.
  on(asText_, asText_->GetRadBModifyNotification(), &Self::OnKindChosen);
  on(text_, text_->GetEdtModifyNotification(), &Self::OnTextTyped);
  on(size_, size_->GetEdtModifyNotification(), &Self::WriteSize);
  on(angle_, angle_->GetEdtModifyNotification(), &Self::WriteAngle);
  on(browse_, browse_->GetPushBActivateNotification(), &Self::Browse);
  on(&dialog_, dialog_.GetDiaPREVIEWNotification(), &Self::Preview);
  if (associative_) on(associative_, associative_->GetChkBModifyNotification(), &Self::OnAssociativitySwitched);
}

// Writing

void QORZEQNoaRepresentationFrame::OnKindChosen() {
  if (asText_->IsChecked() && associative_ && associative_->IsChecked()) associative_->SetState(QORDlgUncheck, 1);
  representation_->SetKind(asText_->IsChecked() ? QORIZEQNoaDitto::TextKind : QORIZEQNoaDitto::DittoKind);
  ShowSide();
}

void QORZEQNoaRepresentationFrame::OnTextTyped() {
  if (const QORIDrwText_var drawing = Note) drawing->SetString(text_->GetText());
  Note->SetRepresentationText(text_->GetText().Wide().c_str());
}

void QORZEQNoaRepresentationFrame::OnAssociativitySwitched() {
  associative_->IsChecked() ? associativity_.SwitchOn() : associativity_.SwitchOff();
}

void QORZEQNoaRepresentationFrame::WriteSize() {
  if (Ditto() && size_->GetValue() > SmallestSize) Ditto()->SetScale(size_->GetValue());
}

void QORZEQNoaRepresentationFrame::WriteAngle() {
  if (Ditto()) Ditto()->SetAngle(angle_->GetValue() * QORDegreeToRadian);
}

// Every change is drawn at once, but only seen from the front does the symbol show its true size and angle.
void QORZEQNoaRepresentationFrame::Preview() {
  if (const auto views = QORService<QORIZEQViewServices>()) views->DisplayView(Ask(Note, &QORIZEQDrawable::GetView));
}

// The catalogue

void QORZEQNoaRepresentationFrame::Browse() {
  const QORICatalogBrowserFactory_var factory = QORFrmEditor::GetCurrentEditor();
  if (browser_ || !factory) return;
  browser_ = factory->CreateBrowser(this);
  for (QORNotification* closing : browser_->GetClosingNotifications())
    AddAnalyseNotificationCB(browser_, closing, [this, closing](auto...) {
      if (closing == browser_->GetDiaOKNotification()) TakeComponent(browser_->GetSelectedDescription());
      browser_ = nullptr;
    });
  browser_->SetVisibility(QORDlgShow);
}

void QORZEQNoaRepresentationFrame::TakeComponent(QORICatalogDescription* description) {
  if (!description) return;
  const QORBaseUnknown_var component = Ask(description, &QORICatalogDescription::GetDescribedObject);
  const bool isDetail = Is<QORI2DDetail>(component);
  const QORI2DDetail_var detail = isDetail ? QORI2DDetail_var(component) : Ask(component, &QORI2DDitto::GetDetail);
  if (!detail) return RefuseComponent();
  if (FAILED(ShowAsDitto(detail, isDetail))) return;

  QORZEQAttributes(Note).SetObject(DescriptionAttribute, description);
  ShowDescription(description);
  ShowSide();
  QORIZEQDisplayUpdate_var(Note)->Refresh(1);
}

HRESULT QORZEQNoaRepresentationFrame::ShowAsDitto(QORI2DDetail* detail, bool reusesDitto) {
  const QORI2DDitto_var former = Ditto();
  if (former && reusesDitto) return QORDfsDittoServices::ReplaceDetail(former, detail);

  const QORISketch_var sketch = Ask(Ask(Note, &QORIZEQ::GetSet), &QORIZEQSetServices::GetSketch);
  QORI2DDitto_var ditto;
  if (FAILED(QORDfsDittoServices::CreateDitto(sketch, detail, ditto.Out()))) return E_FAIL;
  representation_->SetDitto(ditto);
  WriteSize();
  WriteAngle();
  if (const auto services = QORService<QORIZEQPlacement>(); services && former) services->Delete(former);
  return S_OK;
}

void QORZEQNoaRepresentationFrame::RefuseComponent() {
  auto* box = new QORDlgDialog(this, "BadComponentBox", BadComponentStyle);
  box->SetTitle(FindResource("BadComponentBox.Title").value_or(""));
  auto* label = new QORDlgLabel(new QORDlgFrame(box, "Frame", BoxFrameStyle), "Label");
  label->SetTitle(FindResource("BadComponentBox.Frame.Label.Title").value_or(""));
  for (QORNotification* closing : box->GetClosingNotifications())
    AddAnalyseNotificationCB(box, closing, [box](auto...) { box->RequestDelayedDestruction(); });
  box->SetVisibility(QORDlgShow);
}

QOR_CLASS(QORZEQNoaRepresentationFrame, QORDlgFrame)
