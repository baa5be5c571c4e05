// The drawing of a pasted annotation: its place, its leaders, the dimension that it shows.

#include "QORECutAndPastableZEQ.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDefaultAnnotations.h"
#include "annotation/Note.h"
#include "drafting/Dimension.h"
#include "drafting/Text.h"
#include "drafting/ToleranceFrame.h"
#include "services/CreationBase.h"
#include "visual/GraphicProperties.h"

namespace {

int SymbolOfLastLeader(const QORListValQORBaseUnknown_var& leaders) {
  int symbol = -1;
  if (leaders.Size() > 0) QORIDrwLeader_var(leaders[leaders.Size()])->GetSymbol(&symbol);
  return symbol;
}

QORListValQORBaseUnknown_var LeadersOf(const QORIDrwEltWithLeader_var& drawing) {
  QORListValQORBaseUnknown_var leaders;
  if (drawing) drawing->GetLeaders(&leaders);
  return leaders;
}

// Also when that one didn't come along.
bool HoldsOnAnnotation(const QORIDrwAssociativeLink_var& link) {
  return link && !Is<QORITTRS>(Ask(link, &QORIDrwAssociativeLink::GetTarget));
}

}  // namespace

QORIDrwAnnotationComponent_var QORECutAndPastableZEQ::FootOfStack(QORBaseUnknown* top) {
  QORIDrwAnnotationComponent_var foot = top;
  for (const QORIDrwAnnotationComponent_var next : ItemsOf(Ask(top, &QORIZEQSlaveAnnotations::GetSlaveAnnotations))) {
    QORMathPoint2D above[4], below[4];
    if (SUCCEEDED(foot->GetBox(above)) && SUCCEEDED(next->GetBox(below)) &&
        above[0].DistanceTo(below[2]) <= QORFunctionEpsg())
      foot = next;
  }
  return foot;
}

// Until now the copy has shown the drawing of its source. What that one holds on is not for the copy.
void QORECutAndPastableZEQ::DuplicateRepresentation(QORBaseUnknown* draftingView, double depth) {
  const QORIDftAnnotDuplicator_var duplicator = draftingView;
  const QORIZEQDrawable_var drawable = this;
  QORIDftAnnotation_var drawing;
  if (!duplicator || FAILED(duplicator->Duplicate(Ask(drawable, &QORIZEQDrawable::GetRepresentation), drawing.Out())) ||
      FAILED(drawable->SetRepresentation(drawing)))
    RaiseMissingGeometryError();
  const auto leaders = QORService<QORIZEQLeaderServices>();
  leaders->BreakPositionLink(drawable);
  leaders->BreakOrientationLink(drawable);
  drawable->SetDepth(depth);
}

void QORECutAndPastableZEQ::DuplicateIntoPlaneOf(QORIZEQ* annotation) {
  double depth = 0;
  QORIZEQDrawable_var(annotation)->GetDepth(&depth);
  DuplicateRepresentation(Ask(annotation, &QORIZEQDrawable::GetDraftingView), depth);
}

// The source stood on another annotation, and had no need of a leader.
bool QORECutAndPastableZEQ::NeedsNewLeader(const Map& map) {
  return HoldsOnAnnotation(Ask(map.WasAssociatedTo(this), &QORIDrwAnnotation::GetPositionLink)) &&
         Leaders().Size() == 0 && !QORIProperty_var(this)->HasProperty(QORWithoutLeader) &&
         !Is<QORIZEQRoughness>(this) && !QORZEQSearchesAutomatically(this);
}

// A roughness symbol stands on its surface and turns with it, but one at which the view looks gives it no angle. What
// has no leader stands at its point. What goes to the left ends there, whatever its width.
void QORECutAndPastableZEQ::PositionOnGeometry(const QORPlace& place) {
  const QORIZEQ_var annotation = this;
  const QORIDrwAnnotation_var drawing = this;
  const auto links = QORService<QORIZEQLinkServices>();
  const bool isRoughness = Is<QORIZEQRoughness>(this);
  const bool standsOff = Leaders().Size() > 0;
  const QORMathPoint2D position = place.anchor + place.direction * (standsOff ? QORTextDistance : 0);
  drawing->SetPosition(position);
  if (isRoughness) drawing->SetAngle(0);
  QORMathPoint2D box[4];
  if (standsOff && SUCCEEDED(QORIDrwAnnotationComponent_var(this)->GetBox(box)) &&
      place.direction * (box[1] - box[0]) < -QORFunctionEpsg())
    drawing->SetPosition(position + (position - box[1]));

  const QORListValQORBaseUnknown_var leaders = Leaders();
  const QORMathVector2D way = leaders.Size() > 0 ? place.anchor - EndOf(leaders[1]) : QORMathVector2D();
  for (QORBaseUnknown* leader : leaders) AnchorLeader(leader, EndOf(leader) + way);
  links->LinkElement(annotation, {.anchor = isRoughness ? QORAnchorInPlane : QORAnchorOwnPoint, .update = false});
  if (isRoughness) links->LinkElement(annotation, {.sort = QORIZEQLinkServices::Orientation, .update = false});
}

QORMathPoint2D QORECutAndPastableZEQ::EndOf(const QORIDrwLeader_var& leader) {
  QORMathPoint2D end;
  leader->GetPoint(1, &end);
  return end;
}

// Without a holder it ends on the geometry, as its further ends do. Its bends and gaps were made for the place of the
// source.
void QORECutAndPastableZEQ::AnchorLeader(const QORIDftLeader_var& leader, const QORMathPoint2D& end, QORIZEQ* holder,
                                         int anchor) {
  const QORIDrwLeader_var line = leader;
  const QORMathVector2D way = end - EndOf(line);
  leader->RemoveInterruptions();
  int points = 0;
  for (line->GetPointCount(&points); points > 1; --points) line->RemovePoint(points);
  QORService<QORIZEQLinkServices>()->LinkLeader(
      QORIZEQ_var(this),
      {.leader = leader, .end = &end, .anchor = anchor, .master = QORIDrwMarkupable_var(holder), .update = false});
  for (QORBaseUnknown* further : LeadersOf(leader)) AnchorLeader(further, EndOf(further) + way);
  QORZEQUpdateLeaderStatus(this);
}

// On a size it stands as a new one does. In a stack only a datum keeps a leader, by which it hangs on the one above.
void QORECutAndPastableZEQ::PositionOnDestinationAnnotation(QORIZEQ* destination) {
  const QORIZEQ_var annotation = this;
  const auto links = QORService<QORIZEQLinkServices>();
  const bool isOnSize = Is<QORIDrwDimDimension>(destination);
  const bool pointsAtSize = isOnSize && (Is<QORIDrwGDT>(this) || Is<QORIDrwDatumTarget>(this));
  const bool keepsLeader = pointsAtSize || Is<QORIDrwDatumFeature>(this);
  const int symbol = SymbolOfLastLeader(Leaders());
  QORIDrwEltWithLeader_var(this)->RemoveLeader(0);
  const QORIDrwAnnotationComponent_var foot = FootOfStack(destination);
  QORZEQCmdCreationBase::PositionAnnotToAnnot(QORIDrwAnnotationComponent_var(this), foot, 0);
  const QORIZEQ_var master = isOnSize || !keepsLeader ? QORIZEQ_var(destination) : QORIZEQ_var(foot);
  if (FAILED(links->LinkAnnotations(master, annotation))) RaiseMissingGeometryError();
  if (keepsLeader) QORService<QORIZEQLeaderServices>()->CreateLeader(this, {}, symbol);
  if (isOnSize && Is<QORIZEQRoughness>(this))
    links->LinkDimensionText(destination, annotation);
  else if (isOnSize)
    links->HangOn(destination, annotation);
  else if (keepsLeader)
    HangDatumOn(foot, annotation);
}

void QORECutAndPastableZEQ::KeepFirstLeader() {
  for (int last = Leaders().Size(); last > 1; --last) QORIDrwEltWithLeader_var(this)->RemoveLeader(last);
}

// The displayed dimension stands at the leader when that of the source does.
void QORECutAndPastableZEQ::CreateDimensionDisplay(const Map& map) {
  const QORListValQORBaseUnknown_var leaders = Leaders(), sourceLeaders = LeadersOf(map.WasAssociatedTo(this));
  const bool isAtLeader = leaders.Size() > 0 && sourceLeaders.Size() > 0 &&
                          HoldsOnAnnotation(Ask(sourceLeaders[1], &QORIDrwLeader::GetLink));
  QORIZEQ_var display;
  QORService<QORIZEQLeaderServices>()->CreateDimensionDisplay(
      QORIZEQ_var(this), GetFirstTTRS(), QORIDftLeader_var(isAtLeader ? leaders[1] : nullptr), display.Out());
  const QORIVisProperties_var own = this, shown = display;
  if (QORVisPropertiesValues look; shown && SUCCEEDED(own->GetProperties(look, QORIVisProperties::All)))
    shown->SetProperties(look, QORIVisProperties::All);
}

QORListValQORBaseUnknown_var QORECutAndPastableZEQ::Leaders() { return LeadersOf(this); }
