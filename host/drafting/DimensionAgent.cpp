/*
 * Connects the handles that the user drags with the grips of one dimension drawing. RefreshHandles
 * gives each wanted grip that has a place its handle, and Bind leads the handle's events to Press
 * and DragTo. A drag changes the drawing first, and the handles are then placed anew from it.
 * Between press and release the unsnapped point is kept in the agent, so a press has to come
 * before the drag steps.
 */
#include "drafting/DimensionAgent.h"

#include "command/Engine.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionTextCmd.h"

using namespace host;

namespace {

constexpr double ReachOfMiddle = 3;

// The rows pair with the slots by index, and the whole dimension must stay first, because
// GetMoveHandle takes the front slot. One bit in common with the style word is enough:
// DimLeaderBit is also part of MoveBits, so a style word of 0x80000000 asks for both the leader
// and the whole.
constexpr struct {
  Grip grip;
  unsigned bits;
} Grips[] = {
    {{Grip::Whole}, QORDimAgentExt::MoveBits},          {{Grip::Value}, QORDimAgentExt::ValueBit},
    {{Grip::Line}, QORDimAgentExt::DimLineBit},         {{Grip::SecondPart}, QORDimAgentExt::SecondPartBit},
    {{Grip::Leader}, QORDimAgentExt::DimLeaderBit},     {{Grip::TextBefore}, QORDimAgentExt::TextBeforeBit},
    {{Grip::TextAfter}, QORDimAgentExt::TextAfterBit},  {{Grip::Overrun, 0}, QORDimAgentExt::OverrunBit},
    {{Grip::Overrun, 1}, QORDimAgentExt::OverrunBit},   {{Grip::Blanking, 0}, QORDimAgentExt::BlankingBit},
    {{Grip::Blanking, 1}, QORDimAgentExt::BlankingBit}, {{Grip::Anchor, 0}, QORDimAgentExt::AnchorBit},
    {{Grip::Anchor, 1}, QORDimAgentExt::AnchorBit},     {{Grip::Funnel, 0}, QORDimAgentExt::AlwaysShown},
    {{Grip::Funnel, 1}, QORDimAgentExt::AlwaysShown},   {{Grip::Centre}, QORDimAgentExt::AlwaysShown},
};

}  // namespace

// The slots start without handles. Making those needs the virtual methods of the derived agent,
// which a base constructor can't reach, so Build has to be called afterwards.
QORDimAgentExt::QORDimAgentExt(QORIDrwDimDimension* dimension, unsigned style, ManipulationContext context)
    : QORManipulatorAgent("DimAgent", dimension), Dimension(dimension), StyleWord(style), Context(context) {
  for (const auto& each : Grips) slots_.push_back({each.grip});
}

void QORDimAgentExt::Build() {
  SubscribeModelEvents();
  RefreshHandles();
}

QORDimAgentExt* QORDimAgentExt::Shown() {
  for (QORManipulator* handle : QORManipulator::Shown())
    if (auto* agent = dynamic_cast<QORDimAgentExt*>(handle->GetFather())) return agent;
  return nullptr;
}

QORIDrwDimDimension_var QORDimAgentExt::GetSelected() {
  const QORDimAgentExt* agent = Shown();
  return agent && agent->Context == FromCustomHandle ? agent->Dimension : nullptr;
}

void QORDimAgentExt::ToolbarChanged() {
  QORDimAgentExt* agent = Shown();
  if (!agent) return;
  TheEngine().Act([&] {
    agent->ApplyToolbarToSelection();
    TheEngine().MakeStep(QORMsgCatalog::BuildMessage("QORDimAgentExt", "ChangeProperties").Utf8());
  });
}

void QORDimAgentExt::RefreshHandles() {
  const Feature* drawing = DimensionDrawingBehind(Dimension);
  if (IsGone()) return;
  for (std::size_t each = 0; each < slots_.size(); ++each) {
    auto& [grip, handle] = slots_[each];
    const auto place = drawing && StyleWord & Grips[each].bits ? PlaceOfGrip(*drawing, grip) : std::nullopt;
    // A drawing that is gone, a bit that isn't set and a part without a place all end here. The
    // slot is emptied along with the deletion, so that a later refresh can fill it again.
    if (!place) {
      DeleteManipulator(std::exchange(handle, nullptr));
      continue;
    }
    // Binding happens only on creation, since a handle that outlives several refreshes would
    // otherwise listen more than once.
    if (!handle && (handle = CreateHandle(grip))) Bind(*handle, grip);
    if (!handle) continue;
    SetManipulatorOrigin(*handle, Translate2DTo3D(place->point));
    SetHandleDirection(*handle, place->direction);
  }
}

QOR3DManipulator* QORDimAgentExt::CreateHandle(const Grip& grip) {
  switch (grip.kind) {
    case Grip::Whole: return CreateMoveHandle();
    case Grip::Value: return CreateValueHandle();
    case Grip::Line: return CreateDimLineHandle();
    case Grip::SecondPart: return Create2dPartHandle();
    case Grip::Leader: return CreateDimLeaderHandle();
    case Grip::TextBefore: return CreateTextHandle("TextBefore");
    case Grip::TextAfter: return CreateTextHandle("TextAfter");
    case Grip::Anchor: return CreateAnchorHandle(grip.end);
    case Grip::Funnel: return CreateLeaderHandle(grip.end);
    case Grip::Centre: return CreateForeshortenedHandle();
    default: return CreateExtensionLineHandle(grip.end, grip.kind == Grip::Blanking);
  }
}

void QORDimAgentExt::Bind(QOR3DManipulator& handle, const Grip& grip) {
  Listen(handle, handle.GetQORActivate(), [this, grip] { Press(grip); });
  Listen(handle, handle.GetQORManipulate(), [this, grip, &handle] {
    // Steps add up on the unsnapped point. If the snapped one were carried on, steps of 1 from the
    // middle of the line would each be pulled back, and the value could never get 3 away and come
    // free.
    mouse_ = ComputePlaneTransformation(&handle, handle.GetQORManipulate()) * mouse_;
    DragTo(grip.kind == Grip::Whole && ReadMoveSubPart() ? Grip{Grip::Value} : grip, mouse_);
  });
  Listen(handle, handle.GetQOREndManipulate(), [this] { RefreshAnnotation(); });
}

void QORDimAgentExt::Press(const Grip& grip) {
  Feature* drawing = DimensionDrawingBehind(Dimension);
  const auto place = drawing ? PlaceOfGrip(*drawing, grip) : std::nullopt;
  if (!place) return;
  // The drag starts from the place of the grip and not from where the pointer hit the handle, so
  // the part doesn't jump at the first step.
  mouse_ = place->point;
  if (grip.kind == Grip::TextBefore || grip.kind == Grip::TextAfter) {
    new QORDrwDimTextCmd(Dimension, grip.kind == Grip::TextAfter);
  } else if (grip.kind == Grip::Anchor) {
    SwitchAnchor(*drawing, grip.end);
    RefreshAnnotation();
    TheEngine().MakeStep(QORMsgCatalog::BuildMessage("QORDimAgentExt", "SwitchAnchor").Utf8());
  }
}

void QORDimAgentExt::MoveTo(const QORMathPoint2D& point) {
  DragTo({Grip::Whole}, point);
  RefreshAnnotation();
}

// The point is a copy, so snapping doesn't reach the one kept for the drag. The grid comes before
// the middle of the line, so near the middle the latter decides.
void QORDimAgentExt::DragTo(const Grip& grip, QORMathPoint2D point) {
  Feature* drawing = DimensionDrawingBehind(Dimension);
  if (!drawing) return;
  if (ReadSnap()) {
    const bool isOfExtensionLine =
        grip.kind == Grip::Overrun || grip.kind == Grip::Blanking || grip.kind == Grip::Funnel;
    if (!isOfExtensionLine && ReadSnapOnGrid()) SnapOnGrid(point);
    if ((grip.kind == Grip::Whole || grip.kind == Grip::Value) && ReadSnapValue()) SnapOnValuePosition(*drawing, point);
  }
  MoveGripTo(*drawing, grip, point);
  drawing->Set(PutByHand, true);
  drawing->Announce(Change::Modified);
  RefreshHandles();
}

// Near the middle of the dimension line, the value goes to the middle.
void QORDimAgentExt::SnapOnValuePosition(const Feature& drawing, QORMathPoint2D& point) {
  const auto line = DimensionLineOf(drawing);
  const QORMathVector2D along = (line[2] - line[0]).Normalized();
  // The signed distance from the middle, measured along the line. Only this share is taken away:
  // with the middle at (50, 20) on a level line, (52, 35) becomes (50, 35), while (53, 35) is just
  // out of reach and stays.
  const double aside = (point - line[1]) * along;
  if (std::abs(aside) < ReachOfMiddle) point = point - along * aside;
}

QOR_CLASS(QORDimAgentExt, QORManipulatorAgent)
