#include <benchmark/benchmark.h>

#include <cstdio>
#include <memory>

namespace {

// A library is loaded once in a process, so each round takes a new one.
void LoadLibrary(benchmark::State& state) {
  for ([[maybe_unused]] auto round : state) {
    const std::unique_ptr<FILE, int (*)(FILE*)> probe(popen("'" QOR_LOAD_PROBE "'", "r"), &pclose);
    double seconds = 0;
    if (!probe || std::fscanf(probe.get(), "%lf", &seconds) != 1) return state.SkipWithError("the probe has failed");
    state.SetIterationTime(seconds);
  }
}
BENCHMARK(LoadLibrary)->UseManualTime()->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace
