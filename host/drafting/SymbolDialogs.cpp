#include "drafting/SymbolDialogs.h"

#include "command/Application.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "drafting/TextStore.h"

using namespace host;

namespace {

constexpr std::initializer_list<const char*> SixTexts = {"Text1", "Text2", "Text3", "Text4", "Text5", "Text6"};

}  // namespace

QORDrwSymbolDialog::QORDrwSymbolDialog(QORDialog* parent, const char* name, std::initializer_list<const char*> fields)
    : QORDlgDialog(parent, name, QORDlgWndOK | QORDlgWndCancel) {
  for (const char* fieldName : fields) {
    auto* field = new QORDlgEditor(this, fieldName);
    SetVerticalAttachment(0, 1, {field});
    AddAnalyseNotificationCB(field, field->GetEdtModifyNotification(), [this](auto...) {
      Apply();
      Notify(&typed_);
    });
    fields_.push_back(field);
  }
}

void QORDrwSymbolDialog::SetText(QORBaseUnknown* symbol) {
  Feature* drawing = Feature::Of(DrawingBehind(symbol), SymbolDrawingType);
  symbol_ = drawing;
  found_.clear();
  for (int number = 1; QORDlgEditor * field : fields_)
    field->SetText(found_.emplace_back(drawing ? SymbolText(*drawing, number++) : QORUnicodeString()));
  GetEditor()->SetFocus();
}

void QORDrwSymbolDialog::Apply() {
  Feature* drawing = DrawingBehind(symbol_);
  if (!drawing) return;
  for (int number = 1; const QORDlgEditor* field : fields_) SetSymbolText(*drawing, number++, field->GetText());
  drawing->Announce(Change::Modified);
  Feature::UpdateChanged();
}

void QORDrwSymbolDialog::Revert() {
  for (std::size_t each = 0; each < found_.size(); ++each) fields_[each]->SetText(found_[each]);
  Apply();
}

void QORDrwSymbolDialog::SetEdition(bool edition) {
  if (const auto title = FindResource(edition ? "EditionTitle" : "Title")) SetTitle(*title);
}

QORTextDialogWindow::QORTextDialogWindow(QORDialog* parent, const char* name, PanelType type)
    : QORDrwSymbolDialog(parent, name, {"Text"}) {
  SetEdition(type == Modification);
}

QORDrwDatumTargetDlg::QORDrwDatumTargetDlg(QORDialog* parent, const char* name, PanelType type)
    : QORDrwSymbolDialog(parent, name, {"Upper", "Lower"}) {
  SetEdition(type == Modification);
}

QORDftRoughDialog::QORDftRoughDialog(QORDialog* parent, const char* name)
    : QORDrwSymbolDialog(parent, name, SixTexts), style_(new QORDlgLabel(this, "Style")) {
  SetVerticalAttachment(0, 1, {style_});
}

void QORDftRoughDialog::SetCurrentStyle(const QORUnicodeString& style, const QORUnicodeString& font) {
  const auto name = FindResource(Concat("Style.", style));
  if (name) style_->SetTitle(font.IsEmpty() ? *name : *name + ", " + font);
  style_->SetVisibility(QORDlgShownIf(name.has_value()));
}

void QORDftRoughDialog::Open(OpenMode mode) {
  SetEdition(mode == Edition);
  SetVisibility(QORDlgShow);
}

QORWeldingDlgWindow::QORWeldingDlgWindow(const char* name) : QORDrwSymbolDialog(QORMainWindow(), name, SixTexts) {}

void QORWeldingDlgWindow::Build(QORIDftWelding* welding, bool edition, int weldType) {
  auto* type = new QORDlgEditor(this, "WeldType", QORDlgEdtReadOnly);
  type->SetIntegerValue(weldType);
  type->SetVisibility(QORDlgHide);  // a bare number that nobody reads as fillet or butt
  SetVerticalAttachment(0, 1, {type});
  SetEdition(edition);
  SetText(welding);
  for (QORNotification* refusal : {GetDiaCANCELNotification(), GetWindCloseNotification()})
    AddAnalyseNotificationCB(this, refusal, [this, refusal](auto...) {
      Revert();
      SendNotification(GetFather(), refusal);
    });
}

QOR_CLASS(QORDrwTextInputNotification, QORNotification)
QOR_CLASS(QORDrwSymbolDialog, QORDlgDialog)
QOR_CLASS(QORTextDialogWindow, QORDrwSymbolDialog)
QOR_CLASS(QORDrwDatumTargetDlg, QORDrwSymbolDialog)
QOR_CLASS(QORDftRoughDialog, QORDrwSymbolDialog)
QOR_CLASS(QORWeldingDlgWindow, QORDrwSymbolDialog)
