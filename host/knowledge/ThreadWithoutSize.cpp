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
#include "geometry/ThreadStore.h"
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

// Of one hole after the other. A pattern has one thread.
std::vector<Thread> ThreadsMeasuredAsWalls(const Feature& dimension, const Feature& drawing) {
  std::vector<Thread> threads;
  Feature* support = EndsOf(drawing).size() == 1 ? zeq::MainSupportOf(dimension) : nullptr;
  for (const Feature* rge : support ? RGEsOf(*support) : Features()) {
    const Features elements = Referent::Of(*rge).elements;
    if (elements.empty() || elements.front()->Is(ThreadType)) continue;
    if (const std::optional<Thread> thread = ThreadOf(elements.front())) threads.push_back(*thread);
  }
  return threads;
}

}  // namespace
}  // namespace host

void QORTellOfThreadsWithoutSize(std::span<const QORIZEQ_var> made) {
  using namespace host;
  std::vector<std::string> untold;  // "Bore (M10)"
  for (const QORIZEQ_var& dimension : made) {
    const Feature* drawing = DimensionDrawingBehind(dimension);
    if (!drawing) continue;
    for (const Thread& thread : ThreadsMeasuredAsWalls(*Feature::Of(dimension), *drawing)) {
      const std::string wall = thread.feature->Get(solid::Support)->DisplayName().Utf8();
      const std::string named = wall + " (" + thread.designation.Utf8() + ")";
      if (!IsTold(thread, *drawing) && !std::ranges::count(untold, named)) untold.push_back(named);
    }
  }
  if (!untold.empty())
    QORDlgNotify::Show("ThreadWithoutSize", QORDlgNfyInformation, ReportText("ThreadWithoutSize", {Join(untold, ", ")}),
                       ReportText("ThreadWithoutSize.Title"));
}
