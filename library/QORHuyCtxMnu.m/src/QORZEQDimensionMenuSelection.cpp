/*
 * Walks the selected objects once and sums up what the dimension entries depend on. Counts and
 * line flags gather over the objects, while modes and sector come from the first dimension alone.
 * The order of the selection matters, since a display met early stops the counting of diameters
 * and radii for what follows it.
 */
#include "QORZEQDimensionMenuSelection.h"

#include "QORZEQDimensionTypes.h"
#include "QORZEQMenuToolbox.h"
#include "annotation/Dimensions.h"
#include "component/Log.h"
#include "component/Settings.h"
#include "drafting/DimensionInterruptions.h"
#include "drafting/DimensionModel.h"

QORZEQDimensionMenuSelection::QORZEQDimensionMenuSelection() {
  for (const QORBaseUnknown_var& object : QORZEQMenuToolbox::SelectedObjects()) {
    if (Is<QORIZEQDimVisu>(object)) hasDisplay = true;
    if (!Is<QORIZEQSemanticDimension>(object) && !Is<QORIZEQNonSemanticDimension>(object) &&
        !Is<QORIZEQDimVisu>(object))
      continue;
    if (const QORIDrwDimDimension_var dimension = object; QORAssert(dimension, "NULL handler")) Note(dimension);
  }
}

bool QORZEQDimensionMenuSelection::KeepsModesApart() { return QORGetEnv("QOR_ZMB_LA"); }

void QORZEQDimensionMenuSelection::Note(QORIDrwDimDimension* dimension) {
  ++dimensions;
  const QORIDrwDimInterruptions_var lines = dimension;
  if (lines) hasExtensionLines = true;
  if (int first = 0, second = 0; lines && SUCCEEDED(lines->GetInterruptions(&first, &second)) && (first || second))
    hasInterruptions = true;

  // Modes are read even when a display has been met; the sector and the two counts below are not.
  if (dimensions == 1) ReadModes(dimension);
  if (hasDisplay) return;
  if (dimensions == 1) ReadSector(dimension);
  if (dimension->IsDiameterDim()) ++diameters;
  if (const QORIDrwDimDimensionMdl_var model = dimension; model && model->CanBecomeDiameter()) ++radii;
}

void QORZEQDimensionMenuSelection::ReadModes(QORIDrwDimDimension* dimension) {
  const QORIDrwDimDimensionMdl_var model = dimension;
  if (!model || FAILED(model->GetPossibleModes(measuring.possible, representation.possible))) return;

  // In the one sub-menu, a curve that is drawn horizontally or vertically appears as measured so.
  const QORDrwDimType type = QORZEQDimensionTypes::GetDraftingDimensionType(dimension);
  const bool merges = !KeepsModesApart() && (type == QORDrwDimLengthCurvilinear || type == QORDrwDimLengthOfArc);
  for (const int mode : {QORDrwDimRepHorizontal, QORDrwDimRepVertical}) {
    if (!merges || !representation.possible.Locate(mode)) continue;
    // Codes of representations now stand among the measuring modes, so whoever reads that list
    // must expect both sorts.
    measuring.possible.Append(mode);
    representation.possible.RemoveValue(mode);
  }
  // The moved modes count here: one measuring mode plus QORDrwDimRepHorizontal makes two, which is
  // a choice.
  if (measuring.possible.Size() < 2 || FAILED(model->GetModes(&measuring.current, &representation.current))) return;
  if (measuring.current == QORDrwDimModeNone) measuring.current = QORDrwDimAutomatic;
  const bool isUndirected = measuring.current == QORDrwDimAutomatic || measuring.current == QORDrwDimTrueDimension;
  const bool isDrawnAlongAxis =
      representation.current == QORDrwDimRepHorizontal || representation.current == QORDrwDimRepVertical;
  // With automatic measuring and a horizontal representation, measuring.current becomes
  // QORDrwDimRepHorizontal and representation.current becomes QORDrwDimRepLinear, in step with the
  // lists changed above.
  if (merges && isUndirected && isDrawnAlongAxis)
    measuring.current = std::exchange(representation.current, QORDrwDimRepLinear);
}

void QORZEQDimensionMenuSelection::ReadSector(QORIDrwDimDimension* dimension) {
  const QORIDrwDimDimensionMdl_var model = dimension;
  if (!model || model->IsWithoutSectors()) return;
  // The sector holds a value from here on, and it stays -1 if the call writes nothing.
  dimension->GetAngleSector(&sector.emplace(-1));
  double angle = 0;
  if (const QORIDrwDimValue_var value = Ask(dimension, &QORIDrwDimDimension::GetValue)) value->GetMeasuredValue(&angle);
  // The angle is in radians: 4.0 exceeds pi and gives true, 1.5 gives false, and so does the 0
  // left by a missing value.
  complementary = std::abs(angle) > QORPI;
}
