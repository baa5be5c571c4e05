// A repair costs by the annotations that it touches, not by those of the document.

#include <benchmark/benchmark.h>

#include "command/Application.h"
#include "player/core/Verbs.h"

namespace {

void Do(const std::string& line) { player::Act(player::SplitWords(line)).Play(); }

// The walk over one broken link, its check, OK, and the undo.
void Repair(benchmark::State& state) {
  const host::Session session;
  Do("open Plate");
  Do("make roughness on Key/floor as Finish");
  for (int touched = 1; touched < state.range(0); ++touched) Do("make roughness on Key/floor");
  for (int others = 0; others < state.range(1); ++others) Do("make roughness on Block/top");
  Do("drop Key/floor");
  Do("select Finish");
  for ([[maybe_unused]] auto round : state)
    for (const char* line : {"start ZEQConnectionMgtCmd", "pick Bore/floor", "press OK", "undo"}) Do(line);
}
BENCHMARK(Repair)
    ->ArgNames({"touched", "others"})
    ->Args({10, 0})
    ->Args({10, 10'000})
    ->Args({1'000, 0})
    ->Unit(benchmark::kMillisecond);

}  // namespace
