/*
 * Shows two lists of one line, for the set and for the plane, and treats the selected one as the
 * target of the next pick. A change of selection is passed on by accepting focusAgent_, after
 * which the command asks the dialog which line has the focus. OK and the plane line stay disabled
 * until a set has been named.
 */
#include "QORHuxImportAnnotSetDlg.h"

#include "command/Application.h"
#include "component/Registration.h"

QORHuxImportAnnotSetDlg::QORHuxImportAnnotSetDlg(QORDialogAgent* focusAgent, QORDialogAgent* clearAgent)
    : QORFrmDialog(QORMainWindow(), "QORHuxImportAnnotSetDlg", QORDlgWndOKCancel),
      focusAgent_(focusAgent),
      clearAgent_(clearAgent) {}

void QORHuxImportAnnotSetDlg::Build() {
  SetGridColumnResizable(1, 1);
  setList_ = AddLine(0, "lblAnnotSetName", "sllAnnotSetName");
  planeList_ = AddLine(1, "lblSymPlaneName", "sllSymPlaneName");
  const int first = 0;
  setList_->SetSelect(&first, 1);
  setList_->SetFocus();
  planeList_->SetSensitivity(QORDlgDisable);
  SetOKSensitivity(QORDlgDisable);
  SetVisibility(QORDlgShow);
}

QORDlgSelectorList* QORHuxImportAnnotSetDlg::AddLine(int row, const char* label, const char* name) {
  constexpr int LabelSides = 26, AllSides = 30;
  (new QORDlgLabel(this, label))->SetGridConstraints(row, 0, 1, 1, LabelSides);
  auto* list = new QORDlgSelectorList(this, name);
  list->SetGridConstraints(row, 1, 1, 1, AllSides);
  list->SetVisibleLineCount(1);
  // Gives the user a line to select before there is a name, and Fill a line to overwrite at index
  // 0.
  list->SetLine("");
  AddAnalyseNotificationCB(list, list->GetListSelectNotification(), &QORHuxImportAnnotSetDlg::OnListSelect);
  return list;
}

void QORHuxImportAnnotSetDlg::Fill(QORDlgSelectorList& list, const QORUnicodeString& name) {
  list.SetLine(name, 0);
  // Ends the pick: with no line selected, neither has the focus, and the command learns of it
  // through the agent.
  list.ClearSelect();
  focusAgent_->Accept();
}

void QORHuxImportAnnotSetDlg::SetAnnotSetName(const QORUnicodeString& name) {
  Fill(*setList_, name);
  planeList_->SetSensitivity(QORDlgEnable);
  SetOKSensitivity(QORDlgEnable);
  SetDefaultButton(QORDlgWndOK);
}

void QORHuxImportAnnotSetDlg::SetSymPlaneName(const QORUnicodeString& name) {
  Fill(*planeList_, name);
  // One menu serves all later planes until the plane is cleared; then it is dropped, and the next
  // plane gets a new one.
  if (planeMenu_) return;
  planeMenu_ = new QORDlgContextualMenu(planeList_, "ctxMnuSymPlane");
  auto* clear = new QORDlgPushItem(planeMenu_, "ImportAnnotSetSymPlaneClear");
  AddAnalyseNotificationCB(clear, clear->GetPushIActivateNotification(), [this](auto...) { OnClearSymPlane(); });
}

// Selecting in one list clears the other, so the two never have the focus together.
void QORHuxImportAnnotSetDlg::OnListSelect(QORCommand* list, QORNotification*, void*) {
  (list == setList_ ? planeList_ : setList_)->ClearSelect();
  focusAgent_->Accept();
}

void QORHuxImportAnnotSetDlg::OnClearSymPlane() {
  clearAgent_->Accept();
  Fill(*planeList_, "");
  planeMenu_ = nullptr;
}

QOR_CLASS(QORHuxImportAnnotSetDlg, QORDlgDialog)
