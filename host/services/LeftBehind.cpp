#include "services/LeftBehind.h"

#include "annotation/AnnotationStore.h"
#include "annotation/CountedFeatures.h"
#include "annotation/RoomOnGeometry.h"
#include "component/Session.h"
#include "drafting/Crowding.h"
#include "drafting/DrawingDepth.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/OutOfView.h"
#include "model/Settling.h"

namespace host {
namespace {

// They find their places once their master has gone.
struct Orphan {
  QORBaseUnknown_var annotation;
  bool standsAnew = false;  // on its own geometry; otherwise it stays unless it covers others
  Narrowing narrowing = Narrowing::Refused;
};
struct LeftBehind : std::vector<Orphan> {};

void PlaceLeftBehind() {
  for (const auto& [object, standsAnew, narrowing] : std::exchange(InSession<LeftBehind>(), {})) {
    Feature* annotation = Feature::Of(object);
    Feature* drawing = annotation ? annotation->Get(zeq::Drawing) : nullptr;
    const bool isBack = drawing && OwnLinkToMaster(*drawing);
    if (!drawing || isBack || PutInLineWithSize(*annotation, narrowing)) continue;
    if (const auto depth = DepthToReachHold(*drawing, PlaneOfDrawing(*drawing)))
      SetDepthWithSlaves(*annotation, *depth);
    if (standsAnew && !drawing->Items(LeadersOf).empty())
      zeq::StandLikeNew(*annotation);
    else if (HasComeOverText(*drawing))
      zeq::StepAside(*annotation);
    zeq::PointAtEachFeature(*annotation);
  }
}

}  // namespace

void PlaceAfterUpdate(Feature& annotation, bool standsAnew, Narrowing narrowing) {
  if (!zeq::MainSupportOf(annotation)) return;
  InSession<LeftBehind>().push_back({&annotation, standsAnew, narrowing});
  AfterUpdate(&PlaceLeftBehind);
}

void WithoutLeftBehind(const std::function<void()>& act) {
  Features drawings;
  for (const Orphan& each : InSession<LeftBehind>()) {
    const Feature* annotation = Feature::Of(each.annotation);
    if (Feature* drawing = annotation ? annotation->Get(zeq::Drawing) : nullptr) drawings.push_back(drawing);
  }
  const OutOfView absent(drawings);
  act();
}

}  // namespace host
