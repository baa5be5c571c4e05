// A report costs about what it costs to read each annotation once for each rule that is about it.

#include <benchmark/benchmark.h>

#include "QORZEQRuleBase.h"
#include "QORZEQRuleGDTAdapter.h"
#include "annotation/Set.h"
#include "bench/Playing.h"
#include "command/Application.h"
#include "command/Editor.h"
#include "component/Text.h"
#include "knowledge/RuleReport.h"

namespace {

using host::Concat;

std::string LabelNumber(int number) {
  constexpr std::string_view Letters = "ABCDEFGHJKLMNPRSTUVWXYZ";
  return number < 0 ? "" : LabelNumber(number / std::ssize(Letters) - 1) + Letters[number % Letters.size()];
}

// A fifth each of datums, targets and form tolerances, and two fifths of positions; a tenth of these is unsound.
void OpenAnnotatedPlate(int annotations) {
  Play("open Plate");
  Play("follow standard ANSI");
  for (int round = 0; round < annotations / 5; ++round) {
    const std::string label = LabelNumber(round);
    Play(Concat("make datum ", label, " on Block/top"));
    Play(Concat("make target ", label, "1 on Block/top"));
    Play("make tolerance flatness 0.1 on Block/top");
    Play(Concat("make frame \"position, Ø0.1 M, ", label, " M\" on Bore/wall"));
    Play(Concat("make frame \"position, ", round % 5 ? "0.2" : "-0.2", ", ", label, "\" on Bore/wall"));
  }
}

// All that a user can read of it, through the interfaces: its name, and its label or every cell of its frame.
void Read(QORBaseUnknown* annotation) {
  benchmark::DoNotOptimize(QORISpecObject_var(annotation)->GetDisplayName());
  if (Is<QORIZEQDatumKind>(annotation)) benchmark::DoNotOptimize(QORZEQRuleAdapter::GetDatumLabel(annotation));
  if (Is<QORIZEQDatumTargetKind>(annotation)) benchmark::DoNotOptimize(QORZEQRuleAdapter::SplitTargetLabel(annotation));
  if (!Is<QORIZEQGeometricTolerance>(annotation)) return;
  benchmark::DoNotOptimize(QORZEQRuleGDTAdapter::GetLineKinds(annotation, 1));
  benchmark::DoNotOptimize(QORZEQRuleGDTAdapter::GetLineValues(annotation, 1));
  benchmark::DoNotOptimize(QORZEQRuleGDTAdapter::GetLineDatumLabels(annotation, 1));
}

void ReadAll() {
  QORDocument* document = QORFrmEditor::GetCurrentEditor()->GetDocument();
  for (const QORBaseUnknown_var& set : ItemsOf(Ask(document, &QORIXOVDocument::GetSetList)))
    for (const QORBaseUnknown_var& annotation : ItemsOf(Ask(set, &QORIZEQSetMembers::GetAnnotationList)))
      Read(annotation);
}

void MakePage() { benchmark::DoNotOptimize(host::RuleReport::Of(*QORNew<QORZEQRuleBase>()).AsHtml()); }

void RuleReport(benchmark::State& state, void (*work)()) {
  const host::Session session;
  OpenAnnotatedPlate(static_cast<int>(state.range(0)));
  for ([[maybe_unused]] auto round : state) work();
  state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK_CAPTURE(RuleReport, ReadingOnce, ReadAll)->Arg(1'000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(RuleReport, WholePage, MakePage)->Arg(1'000)->Arg(10'000)->Unit(benchmark::kMillisecond);

}  // namespace
