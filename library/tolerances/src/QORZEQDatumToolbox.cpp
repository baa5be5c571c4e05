/*
 * Replaces the highlight in the current editor and sets the range and step of a size parameter.
 */
#include "QORZEQDatumToolbox.h"

#include "command/Editor.h"
#include "dialog/Windows.h"
#include "services/ContextServices.h"

void QORZEQHighlightOnly(QORITTRSList* supports) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  const auto context = QORService<QORIZEQContextServices>();
  // This return leaves the old highlight in place.
  if (!editor || !context) return;
  editor->GetHSO()->Empty();
  for (const QORITTRS_var support : ItemsOf(supports)) context->HighlightTTRS(support, editor);
}

void QORZEQBoundSize(QORIVbeParm* size, double step) {
  const QORIParmRange_var range = Ask(size, &QORIVbeParm::GetRange);
  if (!range) return;
  range->SetRange(0, QORVbe::True, QORMathInfinite, QORVbe::True);
  // A step of 0 counts as unset; 0.5 would stay as it is.
  if (double present = 0; SUCCEEDED(range->GetStep(&present)) && present == 0) range->SetStep(step);
}

