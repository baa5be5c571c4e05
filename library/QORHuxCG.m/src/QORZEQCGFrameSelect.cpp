/*
 * Names a reference in a list of a single line, by its path as seen from the active object of the
 * editor. SetFromTTRS takes the first component's geometric element and hands it to
 * SetSelectedObject, which writes the text.
 */
#include "QORZEQCGFrameSelect.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCGToolbox.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"
#include "ttrs/RGE.h"

namespace {

constexpr int VisibleCharacters = 11;

std::optional<QORUnicodeString> GetPathName(QORBaseUnknown* object) {
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  // Without an editor the path is sought from an empty context.
  const QORPathElement context = editor ? editor->GetUIActiveObject() : QORPathElement();
  const QORPathElement_var path = QORPathOf(object, &context);
  return path ? std::optional(QORZEQPathName(*path)) : std::nullopt;
}

}  // namespace

QORZEQCGFrameSelect::QORZEQCGFrameSelect(QORDialog* parent, const char* name, int style)
    : QORDlgFrame(parent, name, style), list_(new QORDlgSelectorList(this, "Selection")) {
  list_->SetVisibleTextWidth(VisibleCharacters);
  list_->SetVisibleTextHeight(1);
  SetSelectedObject(nullptr);
  SetSelectorSensitivity(QORDlgDisable);
}

void QORZEQCGFrameSelect::SetSelectedObject(QORBaseUnknown* object) {
  QORUnicodeString nothing;
  GetResourceValueFromKey("Selection", nothing);
  list_->SetLine(GetPathName(object).value_or(nothing), 0);
}

void QORZEQCGFrameSelect::SetFromTTRS(QORITTRS* ttrs) {
  const std::vector<QORBaseUnknown_var> components = ComponentsOf(ttrs);
  // A TTRS without components makes the field say that nothing is selected.
  SetSelectedObject(components.empty() ? nullptr : Ask(components.front(), &QORIRGE::GetGeometricElement));
  if (ttrs) QORZEQHighlightOnly({ttrs});
}

QOR_CLASS(QORZEQCGFrameSelect, QORDlgFrame)
