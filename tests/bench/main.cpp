#include <benchmark/benchmark.h>

#include "component/Catalogues.h"

int main(int count, char** arguments) {
  host::SetResourceFolder(QOR_PROJECT_FOLDER "/resources");
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
  benchmark::RunSpecifiedBenchmarks();
}
