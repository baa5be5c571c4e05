/*
 * Reads the labels of datums, targets and reference frames as text and writes the three boxes of a
 * frame back. Each function asks the object for the interface it needs; where that is lacking, the
 * readers give empty text and QORZEQSetBoxes gives E_FAIL.
 */
#include "QORZEQLabels.h"

#include "QORZEQAnnotationHelpers.h"

QORUnicodeString QORZEQLabelOf(QORBaseUnknown* annotation) {
  QORReceivedText label;
  if (const QORIZEQDatum_var datum = annotation) datum->GetLabel(label.Out());
  if (const QORIZEQDatumTarget_var target = annotation) target->GetLabel(label.Out());
  return label.Text();
}

QORZEQBoxes QORZEQBoxesOf(QORBaseUnknown* object) {
  QORReceivedText primary, secondary, tertiary;
  if (const QORIZEQReferenceFrame_var frame = object) frame->GetLabels(primary.Out(), secondary.Out(), tertiary.Out());
  return {primary.Text(), secondary.Text(), tertiary.Text()};
}

QORUnicodeString QORZEQTextOfBoxes(QORBaseUnknown* frame) {
  QORUnicodeString text;
  for (const QORUnicodeString& box : QORZEQBoxesOf(frame)) {
    // A box after a gap is left out: "A", "", "C" gives "A".
    if (box.IsEmpty()) break;
    text += text.IsEmpty() ? box : "|" + box;
  }
  return text;
}

HRESULT QORZEQSetBoxes(QORBaseUnknown* object, const QORZEQBoxes& boxes) {
  const QORIZEQReferenceFrame_var frame = object;
  if (!frame) return E_FAIL;
  const HRESULT result =
      frame->SetLabels(boxes[0].Wide().c_str(), boxes[1].Wide().c_str(), boxes[2].Wide().c_str(), nullptr);
  // Redraws even if the labels were refused; the caller gets the result of SetLabels.
  QORZEQRedraw(frame);
  return result;
}
