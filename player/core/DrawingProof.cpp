/*
 * Looks for annotations that the host counts as valid although their drawing is wrong, and refuses
 * at the first one. Observe walks all journaled documents, FaultOf names what is wrong with a
 * drawing, and the host's verdict is asked only when there is a fault.
 */
#include "player/core/DrawingProof.h"

#include <algorithm>
#include <utility>

#include "annotation/AnnotationStore.h"
#include "command/Engine.h"
#include "component/Refusal.h"
#include "component/Text.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "knowledge/Validity.h"
#include "model/Attempt.h"
#include "model/Document.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace player {
namespace {

using namespace host;

// Measured along the line of sight through the leader's first point, so a difference in depth
// doesn't count. If the kind of drawing prescribes an end, that point alone decides; otherwise
// touching any of the shapes will do. Without shapes there is nothing to miss, and the leader
// passes.
bool EndsOnItsGeometry(const Feature& leader, const QORMathPlane& plane) {
  const Feature* link = LinkOf(leader);
  Feature* geometry = link ? Feature::Of(link->Get(LinkTarget), TTRSType) : nullptr;
  const std::vector<Shape> shapes = geometry ? ShapesOf(*geometry) : std::vector<Shape>();
  const QORMathLine sight(plane.To3D(leader.Get(LeaderPoints).front()), plane.GetNormal());
  if (const auto endOn = shapes.empty() ? nullptr : DrawingKind::Of(DrawingAbove(leader)).endOn)
    if (const auto end = endOn(*geometry)) return QORIsNoLength(sight.DistanceTo(*end));
  return shapes.empty() || std::ranges::any_of(shapes, [&](const Shape& shape) {
           return QORIsNoLength(sight.DistanceTo(shape.SeenAlong(sight)));
         });
}

bool ChangesWhenUpdated(Feature& drawing) {
  // Has to exist before the update, so that it sees what the update writes.
  const QORAttempt trial;
  drawing.Type().Inherited (&LateType::Declaration::update)(drawing);
  return trial.HasChanged();
}

// Empty for a drawing that is where it belongs.
std::string FaultOf(Feature& drawing) {
  // The first fault wins, and the trial update runs only for a drawing that passed the other
  // tests.
  if (drawing.Is(DimensionDrawingType) && !FigureOf(drawing)) return "its size can't be measured";
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  const auto endsThere = [&](const Feature* leader) { return EndsOnItsGeometry(*leader, plane); };
  if (!std::ranges::all_of(AllLeadersOf(drawing), endsThere)) return "its leader ends beside its geometry";
  return ChangesWhenUpdated(drawing) ? "a further update changes its drawing" : "";
}

}  // namespace

void DrawingProof::Observe() {
  // While a command is at work the clock isn't taken over, so its changes are still looked at
  // afterwards. Once taken over, the same state isn't examined twice, even if it was refused.
  if (!TheEngine().IsSelecting() || std::exchange(seenUntil_, Feature::Clock()) == Feature::Clock()) return;
  for (const QORDocument* document : QORDocument::AllJournaled())
    for (Feature* annotation : document->FeaturesOfKind(zeq::AnnotationType))
      if (Feature* drawing = annotation->Get(zeq::Drawing))
        if (const std::string fault = FaultOf(*drawing);
            !fault.empty() && DiagnoseByHost(*annotation).code == QORZEQValid)
          throw Refusal(Concat(annotation->DisplayName(), " counts as valid, but ", fault));
}

}  // namespace player
