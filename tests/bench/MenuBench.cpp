// What a right click on one annotation costs, among few and among many.

#include <benchmark/benchmark.h>

#include "QORIZEQFactoryElementary.h"
#include "command/Application.h"
#include "command/User.h"
#include "player/parts/SampleParts.h"
#include "support/Dimensioning.h"

namespace {

void RightClickingAnAnnotation(benchmark::State& state) {
  const host::Session session;
  player::OpenSampleText("part Plate\npad Block box 100 60 20");
  const QORIZEQFactoryElementary_var set = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet);
  const QORITTRS_var top = SupportOn("Block/top");
  QORIZEQ_var tolerance;
  for (int made = 0; made < state.range(); ++made)
    set->CreateToleranceWithoutReferenceFrame(QORZEQFlatness, top, tolerance.Out());
  const QORPathElement_var path = QORPathOf(tolerance);
  const auto click = [&] {
    benchmark::DoNotOptimize(host::user::RightClick(*path));
    host::user::CloseMenu();
  };
  click();
  for ([[maybe_unused]] auto round : state) click();
}

BENCHMARK(RightClickingAnAnnotation)->Arg(10)->Arg(10'000)->Iterations(200)->Unit(benchmark::kMicrosecond);

}  // namespace
