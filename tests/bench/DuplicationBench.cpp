// What the duplication and the import of a set cost: ten times the annotations, ten times the time.

#include <benchmark/benchmark.h>

#include "QORIZEQDuplicator.h"
#include "QORIZEQFactoryElementary.h"
#include "annotation/SetStore.h"
#include "command/Application.h"
#include "geometry/ProductStore.h"
#include "player/parts/SampleParts.h"
#include "services/GlobalCopy.h"
#include "support/Dimensioning.h"

namespace {

// Half tolerances, half dimensions.
QORIXOVSet_var PlateWithAnnotations(int count) {
  player::OpenSampleText("part Plate\npad Block box 100 60 20");
  const QORITTRS_var top = SupportOn("Block/top"), sides = SupportOn("Block/side2 Block/side4");
  const QORIZEQFactoryElementary_var set = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet);
  TurnTo(sides);
  QORIZEQ_var tolerance;
  for (int made = 0; made < count; made += 2) {
    set->CreateToleranceWithoutReferenceFrame(QORZEQFlatness, top, tolerance.Out());
    DimensionInView(sides, Wish().Semantic());
  }
  return set;
}

template <class Copy>
void MeasureCopy(benchmark::State& state, const char* target, Copy copy) {
  const host::Session session;
  const QORIXOVSet_var source = PlateWithAnnotations(static_cast<int>(state.range()));
  QORDocument& document = player::OpenSampleText(target);
  for ([[maybe_unused]] auto round : state)
    if (FAILED(copy(source, document))) state.SkipWithError("nothing was copied");
}

void DuplicatingASet(benchmark::State& state) {
  MeasureCopy(state, "product Rig\ninstance Plate.1 of Plate", [](QORIXOVSet* source, QORDocument& document) {
    const QORIXOVSet_var target = &host::zeq::CreateSet(*host::RootProductOf(&document));
    return QORComponent<QORIZEQDuplicator>(QORIZEQDuplicator::ComponentName)->Duplicate(source, target, false, false);
  });
}

void ImportingASet(benchmark::State& state) {
  MeasureCopy(state, "part Twin\npad Block box 100 60 20", [](QORIXOVSet* source, QORDocument& document) {
    const QORMathPlane middle({50, 0, 0}, QORMathI);
    return QORComponent<QORIZEQGlobalCopyServices>(QORIZEQGlobalCopyServices::ComponentName)
        ->CopySet(source, QORIPrtPart_var(host::PartOf(&document)), &middle, nullptr);
  });
}

BENCHMARK(DuplicatingASet)->Arg(1'000)->Arg(10'000)->Iterations(1)->Unit(benchmark::kMillisecond);
// The second time into a set that is full.
BENCHMARK(ImportingASet)->Arg(1'000)->Arg(10'000)->Iterations(2)->Unit(benchmark::kMillisecond);

}  // namespace
