#include "QORECutAndPastableZEQ.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDefaultAnnotations.h"
#include "QORZEQLateTypes.h"
#include "QORZEQPasteError.h"
#include "annotation/RestrictedArea.h"
#include "annotation/View.h"
#include "component/Registration.h"
#include "model/Document.h"
#include "services/CreationBase.h"

namespace {

// For what has no pick: the support itself says where it lies.
void SelectSupport(QORITTRS* ttrs, QORSO& selection) {
  QORPathElement path(ttrs);
  selection.AddElement(&path);
}

}  // namespace

int QORECutAndPastableZEQ::Update(Map& map, Destinations destinations) {
  UpdateCopy(map, destinations);
  return 0;
}

void QORECutAndPastableZEQ::Paste(Map& map, Destinations destinations, bool withGeometry) {
  if (!QORService<QORIZEQLinkServices>() || !QORService<QORIZEQLeaderServices>() || !QORService<QORIZEQPlacement>())
    RaiseMissingGeometryError();

  // References come first: an update of the copy on other geometry would move what still belongs to its source.
  MapReferenceFrameToCopy(map);
  ClearUnsupportedReferences(map);
  if (withGeometry && ReplaceTTRSByCopies(map))
    PasteWithGeometry(map, destinations);
  else
    PasteOnDestinations(map, destinations);
  RestoreZoneDirection(map);
  RestoreDatumDirection(map);
  RestoreProjectedZone(map);
  SettleBasicDimensions(map);
  RelinkTextParameters(map);
  RecreateNoteDitto();
  AttachToSet();
}

void QORECutAndPastableZEQ::PasteWithGeometry(Map& map, Destinations destinations) {
  EnterSet();
  if (!Ask(this, &QORIZEQDrawable::GetRepresentation)) return;
  if (const QORIZEQ_var master = PasteMaster(map, destinations)) return PasteInGroup(master, map);
  if (!GetFirstTTRS()) return DuplicateRepresentation(FindTargetView(), 0);
  QORSO support;
  SelectSupport(GetFirstTTRS(), support);
  PasteOnGeometry(map, support, {});
  if (const QORBaseUnknown_var source = map.WasAssociatedTo(this); LeadsGroup(source))
    MoveRepresentationToPoint(source);
}

// The copy of the annotation on which its source stands, once that is drawn. Null when it didn't come along.
QORIZEQ_var QORECutAndPastableZEQ::PasteMaster(Map& map, Destinations destinations) {
  const QORIZEQ_var master = GetCopiedPositionalReference(map);
  if (master) QORICutAndPastable_var(master)->Update(map, destinations);
  return QORDocument::Of(Ask(master, &QORIZEQDrawable::GetView)) == &map.GetTarget() ? master : nullptr;
}

// A default annotation that searches its surfaces needs no destination.
void QORECutAndPastableZEQ::PasteOnDestinations(Map& map, Destinations destinations) {
  QORSO selection;
  BuildSelectionFromList(destinations, selection);
  if (Is<QORIZEQRestrictedArea>(this)) return TieToAreas(selection);
  if (!selection.PathAt(0)) {
    if (!QORZEQSearchesAutomatically(this)) RaiseMissingGeometryError();
    EnterSet();
    return DuplicateRepresentation(FindTargetView(), 0);
  }
  if (const QORIZEQ_var master = PasteMaster(map, destinations)) {
    const QORITTRS_var former = QORZEQSupportOf(map.WasAssociatedTo(this));
    const bool hasOwn = former && !former->IsEqual(QORZEQSupportOf(map.WasAssociatedTo(master)));
    TieTo(hasOwn ? SupportLikeSource(map, selection) : QORZEQSupportOf(master));
    return PasteInGroup(master, map);
  }

  if (IsTargetBackOnDatum(map, selection) && ReplaceTTRSByCopies(map)) return PasteWithGeometry(map, destinations);

  for (const QORPathElement_var& path : selection.Paths()) {
    const QORIZEQ_var destination = path->GetLeaf();
    if (!destination) continue;
    const bool isArea = Is<QORIZEQRestrictedArea>(destination);
    TieTo(isArea ? TTRSOnRestrictedArea(destination) : QORZEQSupportOf(destination));
    if (!isArea && QORService<QORIZEQLinkServices>()->MayHangOn(destination, QORIZEQ_var(this))) {
      DuplicateIntoPlaneOf(destination);
      return PositionOnDestinationAnnotation(destination);
    }
    QORSO support;
    SelectSupport(GetFirstTTRS(), support);
    return PasteOnGeometry(map, support, {});
  }
  TieTo(SupportLikeSource(map, selection));
  PasteOnGeometry(map, selection, QORZEQCmdCreationBase::IntoDocumentOf(this, *selection.PathAt(0)));
}

void QORECutAndPastableZEQ::PasteOnGeometry(const Map& map, const QORSO& geometry,
                                            const QORMathTransformation& intoSet) {
  RestoreZoneDirection(map);  // the view is chosen so that it shows the direction
  const bool showsDimension = NeedsNewDisplay(map);
  const std::optional<QORPlace> place = ComputePlacement(geometry, intoSet, showsDimension);
  if (!place) RaiseMissingGeometryError();
  DuplicateRepresentation(place->draftingView, place->depth);
  if (NeedsNewLeader(map)) QORService<QORIZEQLeaderServices>()->CreateLeader(this, place->anchor, -1);
  if (showsDimension) KeepFirstLeader();
  PositionOnGeometry(*place);
  if (showsDimension) CreateDimensionDisplay(map);
}

void QORECutAndPastableZEQ::EnterSet() {
  if (!AppendToActiveSet()) RaiseMissingGeometryError();
}

void QORECutAndPastableZEQ::RaiseMissingGeometryError() {
  QORError::Raise(QORZEQPasteError(QORZEQPasteError::NoGeometry));
}

// A restricted area isn't drawn, but it is tied to its destination like the others.
QOR_EXTENSION(QORECutAndPastableZEQ, QOR_LABELS " QORZEQRestrictedArea", QORICutAndPastable)
