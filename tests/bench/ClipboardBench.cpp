// Pasting and deleting among many texts. They all stand on one face and in one view, which is the hardest case.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <random>

#include "annotation/Set.h"
#include "command/Application.h"
#include "command/Engine.h"
#include "command/User.h"
#include "component/Log.h"
#include "dialog/DialogUser.h"
#include "player/core/Facts.h"
#include "player/parts/SampleParts.h"

namespace {

using namespace host;

enum class Order { OldestFirst, YoungestFirst, Shuffled };

// Holds a session with a plate and the wanted number of texts on its top face. The benchmarks
// build it before their timed loop, so the setup isn't measured.
class PastedTexts {
public:
  // The first text is made through the dialog and copied once; the rest are pasted from that copy.
  // A count of 10 means one typed text and nine pastes.
  explicit PastedTexts(int count) {
    player::OpenSampleText("part Plate\npad Block box 100 60 20");
    face_ = player::Find("Block/top");
    user::Start(*QORCommandHeader::GetHeaderFromList("ZEQText"));
    user::Pick(*face_);
    QORDlgUser().Type("Text", "4x M6");
    QORDlgUser().Click("OK");
    set_ = player::Find("Set.1")->GetLeaf();
    Run("Copy", {player::Find("Text.1")});
    for (int each = 1; each < count; ++each) Paste();
  }

  void Paste() { Run("Paste", {face_}); }

  // The selection is replaced inside the engine's Act before the command starts, since the command
  // works on what is selected.
  static void Run(const char* header, const std::vector<QORPathElement_var>& paths) {
    QORSO selection;
    for (QORPathElement* path : paths) selection.AddElement(path);
    TheEngine().Act([&] { QORFrmEditor::GetCurrentEditor()->GetCSO()->Replace(selection); });
    user::Start(*QORCommandHeader::GetHeaderFromList(header));
  }

  // The order starts from the set's own annotation list. The generator has its default seed, so
  // each run shuffles the same way and figures stay comparable.
  std::vector<QORPathElement_var> InOrder(Order order) const {
    std::vector<QORPathElement_var> paths;
    for (QORBaseUnknown* text : ItemsOf(Ask(set_, &QORIXOVSet::GetAnnotationList))) paths.push_back(QORPathOf(text));
    if (order == Order::YoungestFirst) std::ranges::reverse(paths);
    if (order == Order::Shuffled) std::ranges::shuffle(paths, std::mt19937());
    return paths;
  }

  // A figure counts only when the work was done.
  void RequireCount(benchmark::State& state, long count) const {
    // The right count isn't enough: a fault in the log also spoils the figure.
    if (set_->GetAnnotationCount() != count || !Log::Faults().empty())
      state.SkipWithError("the document is not as expected");
  }

private:
  // Declared first, so the session is set up before the path and the set, and outlives them.
  Session session_;
  QORPathElement_var face_;
  QORIXOVSet_var set_;
};

// Each round adds a text: 10 at the start and 100 rounds must end at 110.
void PasteText(benchmark::State& state) {
  PastedTexts texts(state.range());
  for ([[maybe_unused]] auto round : state) texts.Paste();
  texts.RequireCount(state, state.range() + state.iterations());
}

// The paths are collected before the loop, so only the deletions are timed. Each text takes a
// selection and a command of its own.
void DeleteTextsOneByOne(benchmark::State& state, Order order) {
  PastedTexts texts(state.range());
  const auto paths = texts.InOrder(order);
  for ([[maybe_unused]] auto round : state)
    for (const QORPathElement_var& path : paths) texts.Run("Delete", {path});
  texts.RequireCount(state, 0);
}

// All paths go into one selection, so a single command removes them.
void DeleteTextsTogether(benchmark::State& state, Order order) {
  PastedTexts texts(state.range());
  const auto paths = texts.InOrder(order);
  for ([[maybe_unused]] auto round : state) texts.Run("Delete", paths);
  texts.RequireCount(state, 0);
}

// One iteration only, since the first round deletes every text and a second would have none left.
void AllOfThem(benchmark::internal::Benchmark* measurement) {
  measurement->Arg(1'000)->Arg(10'000)->Iterations(1)->Unit(benchmark::kMillisecond);
}

// The fixed number of rounds limits how far the pile grows while it is measured: from 10'000 to
// 10'100 texts.
BENCHMARK(PasteText)->Arg(10)->Arg(10'000)->Iterations(100)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(DeleteTextsOneByOne, oldest first, Order::OldestFirst)->Apply(AllOfThem);
BENCHMARK_CAPTURE(DeleteTextsOneByOne, youngest first, Order::YoungestFirst)->Apply(AllOfThem);
BENCHMARK_CAPTURE(DeleteTextsOneByOne, shuffled, Order::Shuffled)->Apply(AllOfThem);
BENCHMARK_CAPTURE(DeleteTextsTogether, shuffled, Order::Shuffled)->Apply(AllOfThem);

}  // namespace
