// What a value typed into the open dialog of a tolerance costs, among few tolerances and among many.

#include <benchmark/benchmark.h>

#include "QORIZEQFactoryElementary.h"
#include "command/Application.h"
#include "command/User.h"
#include "dialog/DialogUser.h"
#include "player/parts/SampleParts.h"
#include "support/Dimensioning.h"

namespace {

void TypingAToleranceValue(benchmark::State& state) {
  const host::Session session;
  player::OpenSampleText("part Plate\npad Block box 100 60 20");
  const QORITTRS_var top = SupportOn("Block/top");
  const QORIZEQFactoryElementary_var set = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet);
  QORIZEQ_var tolerance;
  for (int made = 0; made < state.range(); ++made)
    set->CreateToleranceWithoutReferenceFrame(QORZEQFlatness, top, tolerance.Out());
  host::user::DoubleClick(*QORPathOf(tolerance));
  QORDlgUser hand;
  int typed = 0;
  for ([[maybe_unused]] auto round : state) hand.Type("TolNumValue", ++typed % 2 ? "0.2" : "0.3");
}

BENCHMARK(TypingAToleranceValue)->Arg(10)->Arg(10'000)->Iterations(500)->Unit(benchmark::kMicrosecond);

}  // namespace
