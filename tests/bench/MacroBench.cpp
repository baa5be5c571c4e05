// What one text of a macro costs, however long the macro is.

#include <benchmark/benchmark.h>

#include "annotation/Set.h"
#include "command/Application.h"
#include "player/core/Facts.h"
#include "player/parts/SampleParts.h"
#include "scripting/Interpreter.h"

namespace {

// As the recorder writes it.
constexpr const char* OneText = R"(
set = part.QORIAAnnotationSets.Add("ISO")
surface = part.QORIAUserSurfaces.Generate(reference("Block/top"))
surface.AddReference(reference("Block/side1"))
text = set.QORIAAnnotationFactory.CreateEvoluateText(surface, 60, -10, 0, true)
text.Text.Text = "4x M6")";

void ReplayTexts(benchmark::State& state) {
  const host::Session session;
  player::OpenSampleText("part Plate\npad Block box 100 60 20");
  std::string macro;
  for (int text = 0; text < state.range(); ++text) macro += OneText;

  for ([[maybe_unused]] auto round : state) host::Interpreter().Run(macro, "Macro");
  if (QORIXOVSet_var(player::Find("Set.1")->GetLeaf())->GetAnnotationCount() != state.range())
    state.SkipWithError("texts are missing");
  state.counters["per text"] =
      benchmark::Counter(state.range(), benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}

BENCHMARK(ReplayTexts)->Arg(1'000)->Arg(10'000)->Arg(100'000)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
