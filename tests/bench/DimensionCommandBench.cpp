// Making and editing one dimension through its commands, among few others and among many.

#include <benchmark/benchmark.h>

#include "bench/Playing.h"
#include "command/Application.h"
#include "player/parts/SampleParts.h"

namespace {

void PlayAll(std::initializer_list<const char*> lines) {
  for (const char* line : lines) Play(line);
}

void MakeQuickDimension() {
  PlayAll({"start ZEQDimension", "pick Block/side2", "pick Block/side4", "click at 50 -10 0", "click at 0 0 0"});
}

void MakeDiameter() {
  PlayAll({"start ZEQDiameterDim", "pick Bore/wall", "type 0.1 into UpperLimit", "press OK", "click at 20 45 0",
           "click at 0 0 0"});
}

void EditLimits() { PlayAll({"double-click Dimension.1", "type 0.2 into UpperLimit", "press OK"}); }

// All stand on the same faces and in the same view: the worst case for the store.
void AmongOthers(benchmark::State& state, void (*act)()) {
  const host::Session session;
  player::OpenSample("Plate");
  for (int made = 0; made < state.range(0); made += 2) {
    MakeQuickDimension();
    MakeDiameter();
  }
  for ([[maybe_unused]] auto round : state) {
    act();
    state.PauseTiming();
    Play("undo");
    state.ResumeTiming();
  }
}

void Crowds(benchmark::internal::Benchmark* measurement) {
  measurement->Arg(10)->Arg(10000)->Iterations(200)->Unit(benchmark::kMicrosecond);
}

BENCHMARK_CAPTURE(AmongOthers, QuickDimension, MakeQuickDimension)->Apply(Crowds);
BENCHMARK_CAPTURE(AmongOthers, Diameter, MakeDiameter)->Apply(Crowds);
BENCHMARK_CAPTURE(AmongOthers, EditLimits, EditLimits)->Apply(Crowds);

}  // namespace
