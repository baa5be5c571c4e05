#include <benchmark/benchmark.h>

#include <chrono>
#include "bench/Playing.h"

#include "command/Application.h"
#include "command/Editor.h"
#include "component/Text.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "player/parts/SampleParts.h"

namespace {

using namespace host;

// From the start of the command on a selection of holes, each with a diameter and a depth, to its OK.
void GenerateDimensions(benchmark::State& state) {
  const int holes = static_cast<int>(state.range(0));
  std::string part = "part Sieve\npad Sheet box 400 400 10\n";
  for (int each = 0; each < holes; ++each) {
    part += Concat("hole Hole", each, " on Sheet/top at ", 5 + each % 39 * 10, " ", 5 + each / 39 * 10,
                   " diameter 4 depth 6\n");
  }
  for ([[maybe_unused]] auto round : state) {
    const Session session;
    player::OpenSampleText(part);
    QORCSO& selection = *QORFrmEditor::GetCurrentEditor()->GetCSO();
    for (int each = 0; each < holes; ++each) selection.AddElement(player::Find(Concat("Hole", each)));
    const auto start = std::chrono::steady_clock::now();
    for (const char* act : {"start ZEQGenDimension", "press SelectAllButton", "press OK"}) Play(act);
    state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    if (!player::TryFind(Concat("Dimension.", 2 * holes))) return state.SkipWithError("a dimension is missing");
  }
  state.SetItemsProcessed(state.iterations() * holes);
}
BENCHMARK(GenerateDimensions)->Arg(100)->Arg(1000)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
