/*
 * Gives the deviation dialogs their labelled fields, the names they display and a group of three
 * fields for a direction. The name functions accept missing objects, so that a dialog can still
 * show an annotation whose points were deleted.
 */
#include "QORZEQDeviationFields.h"

#include "component/Catalogues.h"

QORDlgEditor* QORZEQAddField(QORDialog* frame, const char* stem, int style) {
  // Counted before the two controls are added. It numbers children, not rows: a frame holding only
  // such fields gets rows 0, 2, 4, which still puts each new field last.
  const int row = static_cast<int>(frame->GetChildren().size());
  auto* label = new QORDlgLabel(frame, QORString("Label") + stem);
  auto* editor = new QORDlgEditor(frame, QORString("Editor") + stem, style);
  frame->SetHorizontalAttachment(row, 0, {label, editor});
  return editor;
}

QORUnicodeString QORZEQAliasOf(const QORIAlias_var& object) { return object ? object->GetAlias() : QORUnicodeString(); }

QORUnicodeString QORZEQNameTyped(const QORDlgEditor& field, const QORIAlias_var& annotation) {
  return field.GetText().IsEmpty() ? QORZEQAliasOf(annotation) : field.GetText();
}

QORUnicodeString QORZEQAliasOrDeleted(const QORIAlias_var& object) {
  return object ? object->GetAlias()
                : QORMsgCatalog::BuildMessage("QORZEQFeatures", "Error.Edition.Deleted", nullptr, 0, "Deleted");
}

QORBaseUnknown_var QORZEQPointOf(const QORIZEQPointList_var& points, int index) {
  QORBaseUnknown_var point;
  // The result isn't checked: when the call hands out nothing, the point stays empty, which
  // callers take as deleted.
  if (points) points->GetLinkedElement(index, point.Out());
  return point;
}

void QORZEQDeviationDirectionFields::Build(QORDialog* frame, int precision) {
  // Must run before `Show` and `Typed`, which use these pointers unchecked. The braces evaluate
  // left to right, which fixes the order of the rows.
  editors_ = {QORZEQAddField(frame, "Nx"), QORZEQAddField(frame, "Ny"), QORZEQAddField(frame, "Nz")};
  for (QORDlgEditor* editor : editors_) {
    editor->SetValue(0);
    if (precision > 0) editor->SetPrecision(precision);
  }
}

void QORZEQDeviationDirectionFields::Show(const QORMathVector& direction) {
  editors_[0]->SetValue(direction.x, 1);
  editors_[1]->SetValue(direction.y, 1);
  editors_[2]->SetValue(direction.z, 1);
}

// The components are returned as typed, without being scaled to unit length.
QORMathVector QORZEQDeviationDirectionFields::Typed() const {
  return {editors_[0]->GetValue(), editors_[1]->GetValue(), editors_[2]->GetValue()};
}
