/*
 * Shows the chosen link's object in the current editor. The former highlight is emptied first, so
 * a null object just clears it.
 */
#include "QORZEQTextQryLinkWnd.h"

#include "command/Editor.h"
#include "component/Registration.h"

void QORZEQTextQryLinkWnd::ShowObject(IUnknown* object) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  if (!editor) return;
  editor->GetHSO()->Empty();
  if (!object || !services_) return;
  if (const QORITTRS_var ttrs = object)
    services_->HighlightTTRS(ttrs, editor);
  else
    services_->HighlightObject(object, editor);
}

QOR_CLASS(QORZEQTextQryLinkWnd, QORDrwTextQryLinkDlg)
