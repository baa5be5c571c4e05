// What one annotation costs a program that makes many without a command.

#include <benchmark/benchmark.h>

#include "QORIZEQFactoryAdvanced.h"
#include "QORIZEQFactoryElementary.h"
#include "command/Application.h"
#include "component/Components.h"
#include "player/core/Facts.h"
#include "player/parts/SampleParts.h"
#include "services/SetAccess.h"
#include "services/TTRSAgent.h"

namespace {

void TextOnGeometry(benchmark::State& state) {
  const host::Session session;
  player::OpenSampleText("part Plate\npad Block box 100 60 20");
  QORSO face;
  face.AddElement(player::Find("Block/top"));
  const auto factory = QORComponent<QORIZEQFactoryAdvanced>("QORZEQFactoryAdvanced");
  const QORUnicodeString text = "4x M6";
  const QORMathPlane plane;
  const auto create = [&] {
    if (QORIZEQ_var made; FAILED(factory->CreateTextOnGeometry(&face, &plane, &text, made.Out())))
      state.SkipWithError("the text was refused");
  };
  for (int made = 0; made < state.range(); ++made) create();
  for ([[maybe_unused]] auto round : state) create();
}

BENCHMARK(TextOnGeometry)->Arg(1'000)->Arg(10'000)->Arg(100'000)->Iterations(500)->Unit(benchmark::kMicrosecond);

// Each asks its set for the next free label or number.
void Labelled(benchmark::State& state, HRESULT (QORIZEQFactoryElementary::*creation)(QORITTRS*, QORIZEQ**)) {
  const host::Session session;
  player::OpenSampleText("part Plate\npad Block box 100 60 20");
  QORSO face;
  face.AddElement(player::Find("Block/top"));
  QORITTRS_var surface;
  QORNew<QORZEQTTRSAgent>(0)->GetTTRS(&face, surface.Out());
  const QORIZEQFactoryElementary_var set = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet);
  const auto create = [&] {
    if (QORIZEQ_var made; FAILED((*set.*creation)(surface, made.Out()))) state.SkipWithError("it was refused");
  };
  for (int made = 0; made < state.range(); ++made) create();
  for ([[maybe_unused]] auto round : state) create();
}

void ThousandAndTenThousand(benchmark::internal::Benchmark* bench) {
  bench->Arg(1'000)->Arg(10'000)->Iterations(200)->Unit(benchmark::kMicrosecond);
}

BENCHMARK_CAPTURE(Labelled, FlagNote, &QORIZEQFactoryElementary::CreateFlagNote)->Apply(ThousandAndTenThousand);
BENCHMARK_CAPTURE(Labelled, Datum, &QORIZEQFactoryElementary::CreateDatumFeature)->Apply(ThousandAndTenThousand);

}  // namespace
