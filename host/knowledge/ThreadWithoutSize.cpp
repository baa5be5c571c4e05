#include "knowledge/ThreadWithoutSize.h"

#include <algorithm>
#include <array>
#include <vector>

#include "annotation/AnnotationStore.h"
#include "component/Text.h"
#include "dialog/Windows.h"
#include "drafting/DimensionDrawingStore.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "knowledge/RuleReport.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// By a dimension of the thread, or a text that shows its name: in its part, or beside the drawing. What a product says
// isn't read with the part alone.
bool IsTold(const Thread& thread, const Feature& drawing) {
  const auto tells = [&](const Feature* user) {
    return user != thread.feature &&
           (user->Document() == thread.feature->Document() || user->Document() == drawing.Document());
  };
  return std::ranges::any_of(std::array{&solid::Standard, &solid::Diameter}, [&](const PartKey* key) {
    return std::ranges::any_of(thread.feature->Get(*key)->PointedAtBy(), tells);
  });
}

// Of one thread after the other, each once.
std::vector<Thread> ThreadsMeasuredAsWalls(const Feature& dimension, const Feature& drawing) {
  std::vector<Thread> threads;
  Feature* support = zeq::MainSupportOf(dimension);
  const bool isOfWalls = EndsOf(drawing).size() == 1 && support;
  for (const Feature* rge : isOfWalls ? RGEsOf(*support) : Features()) {
    const Referent referent = Referent::Of(*rge);
    Feature* wall =
        referent.IsLost() || referent.elements.front()->Is(ThreadType) ? nullptr : referent.elements.front();
    const std::optional<Thread> thread = ThreadOf(wall);
    if (thread && !std::ranges::count(threads, thread->feature, &Thread::feature)) threads.push_back(*thread);
  }
  return threads;
}

}  // namespace
}  // namespace host

void QORTellOfThreadsWithoutSize(std::span<const QORIZEQ_var> made) {
  using namespace host;
  for (const QORIZEQ_var& dimension : made) {
    const Feature* drawing = DimensionDrawingBehind(dimension);
    if (!drawing) continue;
    std::vector<Thread> threads = ThreadsMeasuredAsWalls(*Feature::Of(dimension), *drawing);
    std::erase_if(threads, [&](const Thread& thread) { return IsTold(thread, *drawing); });
    if (threads.empty()) continue;
    std::vector<std::string> walls;
    for (const Thread& thread : threads) walls.push_back(thread.feature->Get(solid::Support)->DisplayName().Utf8());
    return void(
        QORDlgNotify::Show("ThreadWithoutSize", QORDlgNfyInformation,
                           ReportText("ThreadWithoutSize", {Join(walls, ", "), threads.front().designation.Utf8()}),
                           ReportText("ThreadWithoutSize.Title")));
  }
}
