/*
 * Fills the menu of one leader point and carries out what is picked there. The constructor decides
 * once, from the annotation's type, the leader's links and the point index, what is offered; the
 * items' lambdas run later on the Annotation, Leader and PointIndex that the handle holds. An
 * editing method first changes the leader, then refreshes or updates what depends on it, and
 * registers its undo step last, so that one step covers the whole change.
 */
#include "QORZEQAnnotMenuHandle.h"

#include "QORHuxAddLeaderCmd.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCmdAddDimVisu.h"
#include "QORZEQCmdInterruptionAdd.h"
#include "annotation/Note.h"
#include "command/Editor.h"
#include "command/Headers.h"
#include "component/Errors.h"
#include "component/Log.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "drafting/Dimension.h"
#include "drafting/DrawingPictures.h"
#include "drafting/Styles.h"
#include "drafting/TextCommands.h"
#include "drafting/ToleranceFrame.h"
#include "services/UIResources.h"
#include "visual/GeoVisu.h"

namespace {

constexpr const char* AssociativityCatalogue = "QORZEQAnnotMenuLeaderAssociativity";

bool IsOneOf(std::string_view key, std::initializer_list<std::string_view> keys) {
  return std::ranges::count(keys, key) > 0;
}

}  // namespace

QORZEQAnnotMenuHandle::QORZEQAnnotMenuHandle(QORCommand* father, const char* name, QORDialog& menu,
                                             QORIDrwAnnotationComponent* annotation, QORIDrwLeader* leader,
                                             int pointIndex, bool shared)
    : QORExtAnnotMenuHandle(father, name, annotation, leader, pointIndex, shared) {
  // The returns here come before the first item is added, so without an annotation, a leader or a
  // representation this class puts nothing into the menu.
  if (!QORAssertPointer(Annotation) || !QORAssertPointer(Leader)) return;
  if (!QORAssert(Ask(Annotation, &QORIZEQDrawable::GetRepresentation))) return;
  if (Is<QORIZEQText>(Annotation) && QORGetEnv("ZEQAttributeLink")) AddAttributeLinkItems(menu);
  AddLeaderItems(menu);
  if (HasAnchorSymbol()) anchorSymbolMenu_ = new QORDbcAnchorSymbolSubMenu(this, menu, Leader, Annotation);
  if (IsOnLeaderEnd()) AddAssociativityItems(menu);
  AddSymbolItems(menu);
}

// What is offered

void QORZEQAnnotMenuHandle::AddAttributeLinkItems(QORDialog& menu) {
  // Captured by value below, so the link command gets its text without going through this handle.
  const QORIDrwText_var text = Annotation;
  AddItem(menu, {"QORDrwTextEditCtxMenu", "AddInsert", "AttributeLink"}, [text] { new QORDrwTextAttrLinkCmd(text); });
  // Isolating makes sense only with a link to isolate; links that can't be read count as none.
  if (QORListValQORISpecObject_var links; FAILED(text->GetAttributeLinks(&links)) || links.Size() == 0) return;
  AddItem(menu, {"QORDrwHeader", "Isolate", "QORDrwHeader.DrwTextIsolAttrLink.Title"}, [] {
    if (QORCommandHeader* header = QORCommandHeader::GetHeaderFromList("ZEQTextIsolAttrLink")) header->StartCommand();
  });
}

void QORZEQAnnotMenuHandle::AddLeaderItems(QORDialog& menu) {
  const bool several = CanHaveSeveralLeaders();
  AddItem(menu, {Catalogue, "AddPoint"}, [this] { AddPoint(); });
  if (several) {
    AddItem(
        menu, {Catalogue, "MultiLeaderEnd"},
        [this] { new QORHuxAddLeaderCmd(Annotation, Leader, PointIndex, CommandMode); }, !IsOnLeaderEnd());
    AddItem(menu, {Catalogue, "AddInterruption"},
            [this] { new QORZEQCmdInterruptionAdd(Leader, QORIZEQ_var(Annotation), CommandMode); });
  }
  // The condition fails for a leader with a single point: that one goes only with the whole
  // leader, through RemoveLeader.
  AddItem(
      menu, {Catalogue, "RemovePoint"}, [this] { RemovePoint(); }, PointCount() != 1);
  // Annotations that can carry several leaders get their own wording here. A coordinate dimension
  // fails the condition.
  AddItem(
      menu, {Catalogue, "RemoveLeader", several ? "RemoveLeaderMultiLead" : "RemoveLeader"}, [this] { RemoveLeader(); },
      !Is<QORIDrwCoordDimension>(Annotation));
  // Starts at 0, so a leader that reports nothing counts as uninterrupted.
  int isInterrupted = 0;
  Leader->HasInterruption(&isInterrupted);
  if (several)
    AddItem(
        menu, {Catalogue, "RemoveInterruption"}, [this] { RemoveInterruption(); }, isInterrupted);
}

void QORZEQAnnotMenuHandle::AddAssociativityItems(QORDialog& menu) {
  const auto offer = [&](const char* name, QORIZEQLinkServices::Sort sort) {
    AddItem(menu, {AssociativityCatalogue, name}, [this, sort] { ModifyLeaderAssociativity(sort); });
  };
  // The position link is tested first: a leader that has one is offered only the switch to
  // orientation, even if it has an orientation link too. With an orientation link alone it is
  // offered the switch to position, and with neither both additions.
  if (Ask(Leader, &QORIDrwLeader::GetPositionLink)) {
    offer("SwitchToOrientation", QORIZEQLinkServices::Orientation);
  } else if (Ask(Leader, &QORIDrwLeader::GetOrientationLink)) {
    offer("SwitchToPosition", QORIZEQLinkServices::Position);
  } else {
    offer("AddPosition", QORIZEQLinkServices::Position);
    offer("AddOrientation", QORIZEQLinkServices::Orientation);
  }
  if (CanShowDimension())
    AddItem(menu, {"QORZEQCmdAddDimVisu", "AddDimVisu"},
            [this] { new QORZEQCmdAddDimVisu(QORIDftLeader_var(Leader), CommandMode); });
}

void QORZEQAnnotMenuHandle::AddSymbolItems(QORDialog& menu) {
  // The submenu is added at every point but filled only at the leader end, where the symbol sits.
  QORDialog& symbols = AddSubMenu(menu, {Catalogue, "EditLeaderSymbolShape"}, IsOnLeaderEnd());
  if (!IsOnLeaderEnd()) return;
  // The lambdas keep a reference to the table entry, not a copy, so the entries of
  // QORLeaderSymbols must outlive the menu.
  for (const QORLeaderSymbol& symbol : QORLeaderSymbols) {
    QORDialog& item = AddItem(
        symbols, {Catalogue, symbol.key}, [this, &symbol] { EditLeaderSymbolShape(symbol.code); },
        AcceptsSymbol(symbol.key));
    // The icon name comes from the key: "LeaderCross" gives "I_LeaderCross". The entry with code 0
    // gets no icon.
    if (symbol.code != 0) item.SetIconName(QORString("I_") + symbol.key);
  }
}

bool QORZEQAnnotMenuHandle::CanHaveSeveralLeaders() const {
  return Is<QORIDrwText>(Annotation) || Is<QORIZEQWeld>(Annotation) || Is<QORIDftGDT>(Annotation);
}

// A further end has no bend of its own at the annotation.
bool QORZEQAnnotMenuHandle::HasAnchorSymbol() const {
  // The father tells the ends apart: a further end hangs on another leader. A leader without a
  // father gets no anchor symbol either.
  const QORBaseUnknown_var father = Ask(Leader, &QORIDrwLeader::GetFather);
  return CanHaveSeveralLeaders() && !Is<QORIZEQWeld>(Annotation) && father && !Is<QORIDrwLeader>(father);
}

// Three kinds are restricted: an earlier frame (QORIDrwGDT without QORIDftGDT), a datum target and
// a datum feature. Others take any symbol. Among the three, cross and plus are left to the target,
// and the five keys of the last list fit none. So "LeaderCross" is true for a target and false for
// a datum feature, while "LeaderWave" is false for both.
bool QORZEQAnnotMenuHandle::AcceptsSymbol(std::string_view key) const {
  const bool isEarlierFrame = Is<QORIDrwGDT>(Annotation) && !Is<QORIDftGDT>(Annotation);
  const bool isTarget = Is<QORIDrwDatumTarget>(Annotation);
  if (!isEarlierFrame && !isTarget && !Is<QORIDrwDatumFeature>(Annotation)) return true;
  if (IsOneOf(key, {"LeaderCross", "LeaderPlus"})) return isTarget;
  return !IsOneOf(
      key, {"LeaderDoubleFilledArrow", "LeaderBlankedSquare", "LeaderFilledSquare", "LeaderDoubleArrow", "LeaderWave"});
}

// Not when the leader points at a dimension already.
bool QORZEQAnnotMenuHandle::CanShowDimension() const {
  const QORIZEQDimVisuOwner_var owner = Annotation;
  int possible = 0, type = 0, subtype = 0;
  // A failed call counts as not possible, and so does any answer other than exactly 1.
  if (!owner || FAILED(owner->GetPossibleDisplay(&possible, &type, &subtype)) || possible != 1) return false;
  // The target is read through the orientation link alone; a position link isn't looked at.
  return !Is<QORIDrwDimDimension>(
      Ask(Ask(Leader, &QORIDrwLeader::GetOrientationLink), &QORIDrwAssociativeLink::GetTarget));
}

int QORZEQAnnotMenuHandle::PointCount() const {
  // Stays 0 when the leader gives no count.
  int count = 0;
  Leader->GetPointCount(&count);
  return count;
}

// What is done

// Halfway from the handle to the next point, or to the annotation.
QORMathPoint2D QORZEQAnnotMenuHandle::GetNewPointPosition() const {
  // Points count from 1 at the leader end towards the annotation. With three points, a handle on 2
  // takes point 3 as the next, while a handle on 3 has none left and aims at the annotation: at
  // the nearest anchor point of a text that has a picture, otherwise at the annotation's position.
  // From (10, 0) towards (30, 20) the new point is (20, 10).
  const QORDrwCpxText2DBagRep_var picture = Ask(Annotation, &QORI2DGeoVisu::Get2DRepresentation);
  QORMathPoint2D next;
  if (PointIndex < PointCount())
    Leader->GetPoint(PointIndex + 1, &next);
  else if (Is<QORIDrwText>(Annotation) && picture)
    next = picture->GetNearestAnchorPoint(HandlePosition);
  else
    Annotation->GetPosition(&next);
  return HandlePosition + (next - HandlePosition) * 0.5;
}

void QORZEQAnnotMenuHandle::AddPoint() {
  QORMathPoint2D point = GetNewPointPosition();
  const bool shift = SUCCEEDED(QORDbcModifierToolbox::ShiftPressed(this, nullptr));
  // Snapping moves the local point, so it has to come before the leader receives the coordinates.
  // The state of Shift goes into the decision.
  if (SUCCEEDED(QORZEQEditorUIServices::MustSnapOnGrid(nullptr, nullptr, shift)))
    QORZEQEditorUIServices::SnapOnGrid(point);
  Leader->AddPoint(&PointIndex, point.x, point.y);
  UpdateAnnotation();
  RegisterUndo("AddPoint");
}

void QORZEQAnnotMenuHandle::RemovePoint() {
  // Asked while the end still exists, since its link may be gone after RemovePoint. Only the loss
  // of a linked end calls for an update of the feature.
  const bool losesLinkedEnd = IsOnLeaderEnd() && Ask(Leader, &QORIDrwLeader::GetPositionLink);
  Leader->RemovePoint(PointIndex);
  RefreshOrientedLeaders();
  if (losesLinkedEnd) UpdateFeature();
  UpdateAnnotation();
  RegisterUndo("RemovePoint");
}

void QORZEQAnnotMenuHandle::RemoveLeader() {
  const QORIDrwEltWithLeader_var roughness = Ask(Annotation, &QORIZEQRoughness::GetElementWithLeaders);
  // Counted before the removal: 1 means that the leader about to go is the last.
  if (roughness && QORZEQLeaderCountOf(roughness) == 1) TieToSurface();
  // The link is given up while the leader is still held by its father.
  if (const QORIZEQSubscriber_var link = Ask(Leader, &QORIDrwLeader::GetPositionLink)) link->Unsubscribe();
  // The father may be another leader instead of the annotation, so the removal goes through
  // whichever holds this one.
  if (const QORIDrwEltWithLeader_var father = Ask(Leader, &QORIDrwLeader::GetFather)) father->RemoveLeader(Leader);
  if (const auto services = QORService<QORIZEQLeaderServices>())
    services->UpdateDimensionDisplays(QORIZEQ_var(Annotation));
  UpdateAnnotation();
  RegisterUndo("RemoveLeaderMultiLead");
}

// A roughness symbol without leader and link would no longer say which surface it means. Tied to that, it goes there
// when its last leader is removed.
void QORZEQAnnotMenuHandle::TieToSurface() {
  // Either link already ties the symbol, so nothing is added to it.
  if (Ask(Annotation, &QORIDrwAnnotation::GetPositionLink) || Ask(Annotation, &QORIDrwAnnotation::GetOrientationLink))
    return;
  const QORIZEQ_var annotation = Annotation;
  const QORIZEQTTRSTarget_var surface = QORZEQSupportOf(annotation);
  const auto links = QORService<QORIZEQLinkServices>();
  if (!surface || !links) return;
  // Two links are made: the first sets an anchor in the plane and leaves the sort at its default,
  // the second asks for the orientation.
  links->LinkElement(annotation, {.anchor = QORAnchorInPlane, .surface = surface});
  links->LinkElement(annotation, {.surface = surface, .sort = QORIZEQLinkServices::Orientation});
}

void QORZEQAnnotMenuHandle::RemoveInterruption() {
  Leader->RemoveInterruptions();
  RefreshOrientedLeaders();
  UpdateAnnotation();
  RegisterUndo("RemoveInterruption");
}

void QORZEQAnnotMenuHandle::EditLeaderSymbolShape(int symbol) {
  // A dispatched choice goes to the last element of each path in the current selection, and just
  // those that took the symbol are refreshed. Otherwise it changes this handle's leader alone.
  // Either way there is one undo step.
  if (IsNeeddedToDispatchOnCSO()) {
    for (const QORPathElement_var& path : QORFrmEditor::GetCurrentEditor()->GetCSO()->Paths())
      if (SUCCEEDED(ChangeLeaderSymbol(QORIDrwEltWithLeader_var(path->GetLeaf()), symbol)))
        QORIDrwProperties_var(path->GetLeaf())->Refresh();
  } else {
    Leader->SetSymbol(symbol);
    UpdateAnnotation();
  }
  RegisterUndo("EditLeaderSymbolShape.UndoTitle");
}

// The leader keeps its target; without one it is linked to the annotation's own geometry.
void QORZEQAnnotMenuHandle::ModifyLeaderAssociativity(QORIZEQLinkServices::Sort sort) {
  // Read before LinkLeader, which may replace the link that leads to the target.
  const QORBaseUnknown_var target = Ask(Ask(Leader, &QORIDrwLeader::GetLink), &QORIDrwAssociativeLink::GetTarget);
  const QORIZEQTTRSTarget_var surface = target;
  // At most one of the two is set: a target that fits both goes in as a surface, and without a
  // target both are null.
  const QORIDrwMarkupable_var markupable = surface ? nullptr : target;
  const auto links = QORService<QORIZEQLinkServices>();
  // The feature is updated only when the new link was made; the management update and the undo
  // step follow in either case.
  if (links && SUCCEEDED(links->LinkLeader(
                   QORIZEQ_var(Annotation),
                   {.leader = QORIDftLeader_var(Leader), .master = markupable, .surface = surface, .sort = sort})))
    UpdateFeature();
  QORZEQUIResourcesServices::UpdateManagement(Annotation, nullptr);
  RegisterUndo("ModifyLeaderAssociativity");
}

void QORZEQAnnotMenuHandle::RefreshOrientedLeaders() {
  QORListValQORBaseUnknown_var leaders;
  QORIDrwEltWithLeader_var(Annotation)->GetLeaders(&leaders);
  for (const QORBaseUnknown_var& leader : leaders) {
    const QORIDrwAssociativeLink_var link = Ask(leader, &QORIDrwLeader::GetOrientationLink);
    // A leader whose link is absent, can't be checked or isn't valid is left as it is.
    if (int valid = 0; link && SUCCEEDED(link->Check(&valid)) && valid) QORISpecObject_var(leader)->Refresh();
  }
}

void QORZEQAnnotMenuHandle::UpdateFeature() {
  const QORISpecUpdate_var feature = Annotation;
  // Marked as out of date first, so that Update doesn't take the feature for current.
  feature->SetUpToDate(0);
  QORXHContext::Run([&] { feature->Update(); });
}

void QORZEQAnnotMenuHandle::UpdateAnnotation() {
  if (const QORIDrwProperties_var properties = Annotation; QORAssertPointer(properties)) properties->Refresh();
}

QOR_CLASS(QORZEQAnnotMenuHandle, QORExtAnnotMenuHandle)
