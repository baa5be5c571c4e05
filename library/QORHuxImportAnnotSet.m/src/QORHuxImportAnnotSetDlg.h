#pragma once

#include "command/Agents.h"
#include "dialog/ListControls.h"
#include "dialog/MenuControls.h"
#include "dialog/Windows.h"

// The set to import and the symmetry plane. The line that is selected says which of the two the next pick is for.
class QORHuxImportAnnotSetDlg : public QORFrmDialog {
public:
  // The dialog accepts the first agent when another line or none is selected, the second when the plane is cleared.
  QORHuxImportAnnotSetDlg(QORDialogAgent* focusAgent, QORDialogAgent* clearAgent);
  void Build() override;

  void SetAnnotSetName(const QORUnicodeString& name);
  void SetSymPlaneName(const QORUnicodeString& name);
  bool HasAnnotSetFocus() const { return setList_->GetSelectCount() > 0; }
  bool HasSymPlaneFocus() const { return planeList_->GetSelectCount() > 0; }

private:
  QORDlgSelectorList* AddLine(int row, const char* label, const char* list);
  void Fill(QORDlgSelectorList& list, const QORUnicodeString& name);
  void OnListSelect(QORCommand* list, QORNotification*, void*);
  void OnClearSymPlane();

  QORDialogAgent *focusAgent_, *clearAgent_;
  QORDlgSelectorList *setList_ = nullptr, *planeList_ = nullptr;
  QOROwned<QORDlgContextualMenu> planeMenu_;
};
