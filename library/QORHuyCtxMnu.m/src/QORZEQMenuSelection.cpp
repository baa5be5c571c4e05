/*
 * Reads the selection once, object by object, into flags and counts. The order of the objects
 * matters: up to the first one that may not be modified, dimensions and links are noted, and from
 * that one on only the right to transfer.
 */
#include "QORZEQMenuSelection.h"

#include "QORZEQContextualMenuBuilder.h"
#include "QORZEQMenuToolbox.h"
#include "annotation/Annotation.h"
#include "annotation/Dimensions.h"
#include "drafting/Leader.h"
#include "drafting/Text.h"

QORZEQMenuSelection::QORZEQMenuSelection() : size(QORZEQMenuToolbox::SelectionSize()) {
  for (const QORBaseUnknown_var& each : QORZEQMenuToolbox::SelectedObjects()) Note(each);
}

void QORZEQMenuSelection::Note(QORBaseUnknown* annotation) {
  ++annotations;
  // An object without validity counts as valid.
  allValid = allValid && QORZEQMenuToolbox::ValidityOf(annotation).value_or(QORZEQValid) == QORZEQValid;
  modifiable = modifiable && QORZEQContextualMenuBuilder::IsModificationAllowed(annotation);
  // Once false, modifiable stays false. If the second of three objects is locked, the third lands
  // here too, even if it could be modified itself.
  if (!modifiable) {
    lastTransferable = QORZEQContextualMenuBuilder::IsViewTransferAllowed(annotation);
    allTransferable = allTransferable && lastTransferable;
  } else if (Is<QORIZEQNonSemanticDimension>(annotation) || Is<QORIZEQAdvDim>(annotation)) {
    ++dimensions;
  } else if (const QORIDftAnnotation_var drawing = Ask(annotation, &QORIZEQDrawable::GetRepresentation)) {
    NoteLinks(drawing);
  }
}

void QORZEQMenuSelection::NoteLinks(QORBaseUnknown* drawing) {
  QORListValQORISpecObject_var parameters;
  if (const QORIDrwText_var text = drawing) text->GetAttributeLinks(&parameters);
  if (parameters.Size()) attributeLinks = true;
  if (Ask(drawing, &QORIDrwAnnotation::GetPositionLink)) positionLink = true;
  if (Ask(drawing, &QORIDrwAnnotation::GetOrientationLink)) orientationLink = true;

  QORListValQORBaseUnknown_var leaders;
  if (const QORIDrwEltWithLeader_var carrier = drawing) carrier->GetLeaders(&leaders);
  // One leader with a link is enough.
  for (const QORBaseUnknown_var& leader : leaders)
    if (Ask(leader, &QORIDrwLeader::GetLink)) leaderLink = true;
}
