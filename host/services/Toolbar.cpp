#include "services/Toolbar.h"

#include "command/Editor.h"
#include "drafting/Drawing.h"

namespace {

struct Toolbar : virtual QORBaseUnknown {
  QORListValQORUnicodeString kinds;
};

Toolbar* ToolbarOf(QORFrmEditor* editor) {
  return editor ? host::Extensions::FindOrMake<Toolbar>(editor, editor) : nullptr;
}

}  // namespace

void QORZEQPropTBToolbox::ActivateCmdUpdateTB(QORFrmEditor* editor, const QORListValQORUnicodeString& kinds) {
  if (Toolbar* toolbar = ToolbarOf(editor); toolbar && kinds.Size()) toolbar->kinds = kinds;
}

void QORZEQPropTBToolbox::CancelCmdUpdateTB(QORFrmEditor* editor) {
  if (Toolbar* toolbar = ToolbarOf(editor)) toolbar->kinds.RemoveAll();
}

QORListValQORUnicodeString QORZEQPropTBToolbox::GetKindsShown(QORFrmEditor* editor) {
  return ToolbarOf(editor) ? ToolbarOf(editor)->kinds : QORListValQORUnicodeString();
}

HRESULT QORZEQPropTBToolbox::ApplyTBOnObject(QORFrmEditor* editor, QORBaseUnknown* object, int) {
  const QORIDrwProperties_var properties = object;
  return ToolbarOf(editor) && properties ? properties->Refresh() : E_FAIL;
}
