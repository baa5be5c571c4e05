// With the advisor open, a selection costs the same among ten thousand annotations as among ten.

#include <benchmark/benchmark.h>

#include "bench/Playing.h"
#include "command/Application.h"
#include "command/User.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"

namespace {

void SelectingWithTheAdvisor(benchmark::State& state) {
  const host::Session session;
  Play("open Plate");
  Play("make datum A on Block/bottom");
  Play("make tolerance position 0.2 to A on Bore/wall");
  // Each position brings a reference frame of its own.
  for (int count = 3; count < state.range(0); count += 3) {
    Play("make tolerance flatness 0.1 on Block/top");
    Play("make tolerance position 0.2 to A on Drill/wall");
  }
  Play("start ZEQAdvisor");
  const QORPathElement_var annotated = player::Find("Bore/wall"), slot = player::Find("Key/side1");
  for ([[maybe_unused]] auto round : state) {
    host::user::Pick(*annotated);
    host::user::Pick(*slot);
  }
}
BENCHMARK(SelectingWithTheAdvisor)->Arg(10)->Arg(10'000)->Unit(benchmark::kMicrosecond);

}  // namespace
