#include "knowledge/ThreadWithoutSize.h"

#include <algorithm>
#include <array>

#include "dialog/Windows.h"
#include "drafting/DimensionDrawingStore.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "knowledge/RuleReport.h"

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

std::optional<Thread> ThreadMeasuredAsWall(const Feature& drawing) {
  const Features ends = EndsOf(drawing);
  if (ends.size() != 1) return std::nullopt;
  Feature* element = ends.front()->Get(dimend::Element);
  return ThreadOf(element && element->Is(ConnectorType) ? element->Get(connector::Element) : element);
}

}  // namespace
}  // namespace host

void QORTellOfThreadsWithoutSize(std::span<const QORIZEQ_var> made) {
  using namespace host;
  for (const QORIZEQ_var& dimension : made) {
    const Feature* drawing = DimensionDrawingBehind(dimension);
    const std::optional<Thread> thread = drawing ? ThreadMeasuredAsWall(*drawing) : std::nullopt;
    if (!thread || IsTold(*thread, *drawing)) continue;
    const std::string wall = thread->feature->Get(solid::Support)->DisplayName().Utf8();
    return void(QORDlgNotify::Show("ThreadWithoutSize", QORDlgNfyInformation,
                                   ReportText("ThreadWithoutSize", {wall, thread->designation.Utf8()}),
                                   ReportText("ThreadWithoutSize.Title")));
  }
}
