#include <benchmark/benchmark.h>

#include <chrono>

#include "command/Application.h"
#include "command/Engine.h"
#include "player/core/Verbs.h"
#include "player/parts/SampleParts.h"
#include "support/Dimensioning.h"

namespace {

using Services = QORZEQDimensionUIServices;
using Dimensions = std::vector<QORIZEQ_var>;

// The worst case for the store: all dimensions of a kind point at the same faces, parameters and view.
Dimensions Create(std::size_t count) {
  const Wish diameter{.subtype = QORZEQDiameterSubType, .semantic = true};
  const Wish radius{.subtype = QORZEQRadiusSubType, .allowed = QORRawCollint{QORDrwDimRadius}, .semantic = true};
  const std::pair<QORITTRS_var, Wish> kinds[] = {{SupportOn("Base/top Base/bottom"), Wish().Semantic()},
                                                 {SupportOn("Seat/wall"), diameter},
                                                 {SupportOn("Bolt/wall Tapped/wall"), Wish()},
                                                 {SupportOn("Round/round"), radius}};
  TurnTo(kinds[0].first);
  Dimensions made;
  while (made.size() < count) {
    const auto& [ttrs, wish] = kinds[made.size() % std::size(kinds)];
    host::TheEngine().ActAsOneStep("Dimension", [&] { made.push_back(DimensionInView(ttrs, wish)); });
  }
  return made;
}

void Convert(Dimensions& dimensions) {
  for (QORIZEQ_var& dimension : dimensions)
    host::TheEngine().ActAsOneStep("Convert", [&] {
      const QORIZEQ_var source = dimension;
      Services::CreateNonSemanticFromSemantic(source, dimension.Out());
      Services::DeleteDimension(source);
    });
}

void Follow(Dimensions&) { player::Act(player::Words{{"set"}, {"Base"}, {"height"}, {"to"}, {"12"}}).Play(); }

// Times the creation or, with `then`, what is done to all of them afterwards.
void MeasureDimensions(benchmark::State& state, void (*then)(Dimensions&)) {
  for ([[maybe_unused]] auto round : state) {
    const host::Session session;
    player::OpenSample("Bracket");
    auto start = std::chrono::steady_clock::now();
    Dimensions dimensions = Create(state.range(0));
    if (then) {
      start = std::chrono::steady_clock::now();
      then(dimensions);
    }
    state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    if (std::ranges::count(dimensions, nullptr)) return state.SkipWithError("a dimension was refused");
  }
  state.SetItemsProcessed(state.iterations() * state.range(0));
}

void Sizes(benchmark::internal::Benchmark* measurement) {
  measurement->Arg(1000)->Arg(10000)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
}

BENCHMARK_CAPTURE(MeasureDimensions, Create, nullptr)->Apply(Sizes);
BENCHMARK_CAPTURE(MeasureDimensions, Convert, Convert)->Apply(Sizes);
BENCHMARK_CAPTURE(MeasureDimensions, Follow, Follow)->Apply(Sizes);

}  // namespace
