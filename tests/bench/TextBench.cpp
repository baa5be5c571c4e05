// What one text costs in a document that holds many, made and changed as a user does it: through the text command.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include "annotation/Note.h"
#include "annotation/Set.h"
#include "annotation/View.h"
#include "command/Application.h"
#include "command/Engine.h"
#include "command/User.h"
#include "component/Log.h"
#include "dialog/DialogUser.h"
#include "player/core/Facts.h"
#include "player/parts/SampleParts.h"
#include "visual/HandleUser.h"

namespace {

using namespace host;

constexpr int Rounds = 500;

double BytesInUse() {
  const struct mallinfo2 heap = mallinfo2();
  return static_cast<double>(heap.uordblks + heap.hblkhd);
}

// A part with that many texts. They all stand on one face and in one view, which is the hardest case.
class AnnotatedPart {
public:
  explicit AnnotatedPart(benchmark::State& state) : state_(state) {
    player::OpenSampleText("part Plate\npad Block box 100 60 20");
    face_ = player::Find("Block/top");
    Create();
    set_ = player::Find("Set.1")->GetLeaf();
    const double before = BytesInUse();
    while (Count() < state.range()) Create();
    bytesPerText_ = (BytesInUse() - before) / (Count() - 1);
  }

  int Count() const { return set_->GetAnnotationCount(); }
  double BytesPerText() const { return bytesPerText_; }

  // Goes round the document in long strides, so that no cache has seen the text lately.
  QORIZEQ_var NextText() {
    QORIZEQ_var text;
    set_->GetAnnotation(place_ = (place_ + 7919) % Count(), text.Out());
    return text;
  }

  void Create() {
    user::Start(*QORCommandHeader::GetHeaderFromList("ZEQText"));
    user::Pick(*face_);
    Type("4x M6");
  }

  void Edit(QORIZEQ* text, const std::string& typed) {
    user::DoubleClick(*QORPathOf(text));
    Type(typed);
  }

  // A figure counts only when the work was done.
  void Require(bool done) {
    if (!done || !Log::Faults().empty()) state_.SkipWithError("the document is not as expected");
  }

private:
  static void Type(const std::string& text) {
    QORDlgUser().Type("Text", text);
    QORDlgUser().Click("OK");
  }

  Session session_;
  benchmark::State& state_;
  QORPathElement_var face_;
  QORIXOVSet_var set_;
  double bytesPerText_ = 0;
  int place_ = 0;
};

void CreateText(benchmark::State& state) {
  AnnotatedPart part(state);
  for ([[maybe_unused]] auto round : state) part.Create();
  part.Require(part.Count() == state.range() + Rounds);
  state.counters["bytes/text, undo included"] = part.BytesPerText();
}

void ReadText(benchmark::State& state) {
  AnnotatedPart part(state);
  int complete = 0;
  for ([[maybe_unused]] auto round : state) {
    const QORIZEQ_var annotation = part.NextText();
    QORReceivedText text;
    QORMathPoint2D position;
    int leaders = 0;
    QORIZEQText_var(annotation)->GetText(text.Out());
    QORIDrwAnnotation_var(annotation)->GetPosition(&position);
    QORIDrwEltWithLeader_var(annotation)->GetLeaderCount(&leaders);
    complete += text.Text() == "4x M6" && leaders == 1 && Ask(annotation, &QORIZEQDrawable::GetView);
  }
  part.Require(complete == Rounds);
}

void EditText(benchmark::State& state) {
  AnnotatedPart part(state);
  for ([[maybe_unused]] auto round : state) part.Edit(part.NextText(), "4x M8");
  part.Require(std::cmp_equal(TheJournal().StepCount(), state.range() + Rounds));
}

// Selects a text, so that its handles come out, and drags it or the end of its leader.
void DragText(benchmark::State& state, const char* handle) {
  AnnotatedPart part(state);
  for ([[maybe_unused]] auto round : state) {
    user::Pick(*QORPathOf(part.NextText()));
    QORHandleUser().Drag(QORHandleUser::Find(handle), {{5, 0, 0}});
  }
  part.Require(std::cmp_equal(TheJournal().StepCount(), state.range() + Rounds));
}

void UndoText(benchmark::State& state) {
  AnnotatedPart part(state);
  for ([[maybe_unused]] auto round : state) TheEngine().Undo();
  part.Require(part.Count() == state.range() - Rounds);
}

void RedoText(benchmark::State& state) {
  AnnotatedPart part(state);
  for (int round = 0; round < Rounds; ++round) TheEngine().Undo();
  for ([[maybe_unused]] auto round : state) TheEngine().Redo();
  part.Require(part.Count() == state.range());
}

void InGrowingDocuments(benchmark::internal::Benchmark* measurement) {
  measurement->Arg(1'000)->Arg(10'000)->Iterations(Rounds)->Unit(benchmark::kMicrosecond);
}

BENCHMARK(CreateText)->Apply(InGrowingDocuments)->Arg(100'000);  // which takes half a minute to fill
BENCHMARK(ReadText)->Apply(InGrowingDocuments);
BENCHMARK(EditText)->Apply(InGrowingDocuments);
BENCHMARK_CAPTURE(DragText, itself, "RepTranslator")->Apply(InGrowingDocuments);
BENCHMARK_CAPTURE(DragText, leader, "Leader1Point1")->Apply(InGrowingDocuments);
BENCHMARK(UndoText)->Apply(InGrowingDocuments);
BENCHMARK(RedoText)->Apply(InGrowingDocuments);

}  // namespace
