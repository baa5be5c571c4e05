// A repair costs by the annotations that it touches, not by those of the document.

#include <benchmark/benchmark.h>

#include "bench/Playing.h"
#include "command/Application.h"

namespace {

// The walk over one broken link, its check, OK, and the undo.
void Repair(benchmark::State& state) {
  const host::Session session;
  Play("open Plate");
  Play("make roughness on Key/floor as Finish");
  for (int touched = 1; touched < state.range(0); ++touched) Play("make roughness on Key/floor");
  for (int others = 0; others < state.range(1); ++others) Play("make roughness on Block/top");
  Play("drop Key/floor");
  Play("select Finish");
  for ([[maybe_unused]] auto round : state)
    for (const char* line : {"start ZEQConnectionMgtCmd", "pick Bore/floor", "press OK", "undo"}) Play(line);
}
BENCHMARK(Repair)
    ->ArgNames({"touched", "others"})
    ->Args({10, 0})
    ->Args({10, 10'000})
    ->Args({1'000, 0})
    ->Unit(benchmark::kMillisecond);

}  // namespace
