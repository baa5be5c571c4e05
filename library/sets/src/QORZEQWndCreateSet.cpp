/*
 * Builds a dialog with a single text field that starts with the set's name and writes each change
 * back to the set at once. Build must run first, as it provides both set and field.
 */
#include "QORZEQWndCreateSet.h"

#include "QORZEQAnnotationHelpers.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"

namespace {

constexpr int DialogStyle = 0x1440C00;
constexpr int FrameStyle = 0xC0000;
constexpr int VisibleCharacters = 20;

}  // namespace

QORZEQWndCreateSet::QORZEQWndCreateSet() : QORDlgDialog(QORMainWindow(), "QORZEQWndCreateSet", DialogStyle) {}

void QORZEQWndCreateSet::Build(QORIXOVSet* set) {
  if (!set) return;
  set_ = set;
  editor_ = new QORDlgEditor(new QORDlgFrame(this, "FrameMain", FrameStyle), "AliasEdt");
  editor_->SetVisibleTextWidth(VisibleCharacters);
  AddAnalyseNotificationCB(editor_, editor_->GetEdtModifyNotification(), &QORZEQWndCreateSet::OnNameModified);

  if (const QORIAlias_var alias = set) editor_->SetText(alias->GetAlias());
  // The whole name is selected, so that typing replaces it.
  editor_->SetSelection(0, editor_->GetText().GetLengthInChar());
}

void QORZEQWndCreateSet::ApplyName() {
  if (const QORIAlias_var alias = set_) alias->SetAlias(GetTypedName());
  // Refreshed after the renaming, so that the new name shows.
  QORZEQRefresh(set_);
}

QOR_CLASS(QORZEQWndCreateSet, QORDlgDialog)
