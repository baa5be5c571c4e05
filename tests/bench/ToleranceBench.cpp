// What a value typed into the open dialog of a tolerance or datum costs, among few tolerances and among many.

#include <benchmark/benchmark.h>

#include "QORIZEQFactoryElementary.h"
#include "annotation/Set.h"
#include "command/Application.h"
#include "command/User.h"
#include "dialog/DialogUser.h"
#include "player/parts/SampleParts.h"
#include "support/Dimensioning.h"

namespace {

// The last of so many.
QORIZEQ_var MakeTolerances(int count) {
  player::OpenSampleText("part Plate\npad Block box 100 60 20");
  const QORITTRS_var top = SupportOn("Block/top");
  const QORIZEQFactoryElementary_var set = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet);
  QORIZEQ_var tolerance;
  for (int made = 0; made < count; ++made)
    set->CreateToleranceWithoutReferenceFrame(QORZEQFlatness, top, tolerance.Out());
  return tolerance;
}

void Type(benchmark::State& state, QORIZEQ* annotation, const char* field, const char* one, const char* other) {
  host::user::DoubleClick(*QORPathOf(annotation));
  QORDlgUser hand;
  int typed = 0;
  for ([[maybe_unused]] auto round : state) hand.Type(field, ++typed % 2 ? one : other);
}

void TypingAToleranceValue(benchmark::State& state) {
  const host::Session session;
  Type(state, MakeTolerances(state.range()), "TolNumValue", "0.2", "0.3");
}

void TypingADatumLabel(benchmark::State& state) {
  const host::Session session;
  const QORIXOVSet_var set = Ask(MakeTolerances(state.range()), &QORIZEQ::GetSet);
  const QORIZEQ_var datum = Ask(set, &QORIZEQFactory::CreateDatum);
  datum->SetTTRSList(QORCreateQORITTRSList({SupportOn("Block/top")}));
  Type(state, datum, "EditorLabel", "B", "C");
}

BENCHMARK(TypingAToleranceValue)->Arg(10)->Arg(10'000)->Iterations(500)->Unit(benchmark::kMicrosecond);
BENCHMARK(TypingADatumLabel)->Arg(10)->Arg(10'000)->Iterations(500)->Unit(benchmark::kMicrosecond);

}  // namespace
