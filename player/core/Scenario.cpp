#include "player/core/Scenario.h"

#include <algorithm>
#include <filesystem>
#include <sstream>

#include "command/Engine.h"
#include "component/Catalogues.h"
#include "component/Errors.h"
#include "component/Log.h"
#include "component/Refusal.h"
#include "component/Session.h"
#include "dialog/Windows.h"
#include "player/core/DrawingProof.h"
#include "player/core/Report.h"
#include "player/core/UndoProof.h"

namespace player {
namespace {

using namespace host;

struct Whereabouts {
  std::string folder = ".";
};

// One line, whatever the scenario or the model has put into it.
std::string OnOneLine(std::string_view text) {
  std::string line(Trimmed(text));
  std::ranges::replace_if(
      line, [](unsigned char c) { return std::iscntrl(c); }, ' ');
  return line;
}

}  // namespace

std::vector<std::filesystem::path> SearchedFolders(std::string_view shared) {
  const std::filesystem::path project = (std::filesystem::path(ResourceFolder()) / "..").lexically_normal();
  return {InSession<Whereabouts>().folder, project / "scenarios" / shared};
}

template <class Step>
void Scenario::AtLine(int number, Step step) const {
  const auto located = [&](const std::string& text) {
    return Refusal(Concat(fileName_, ":", number, ": ", OnOneLine(text)));
  };
  try {
    step();
  } catch (const QORError& error) {
    throw located(error.GetNLSMessage().Utf8());
  } catch (const std::exception& refusal) {
    throw located(refusal.what());
  }
}

Scenario::Scenario(std::string fileName, const std::string& text) : fileName_(std::move(fileName)) {
  std::istringstream lines{std::string(WithoutByteOrderMark(text))};
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    AtLine(++number, [&] {
      const Words words = SplitAct(line);
      if (!words.empty())
        lines_.push_back({number, Spelt(words), words[0].text == "expect" || words[0].text == "show", Act(words)});
    });
  }
}

void Scenario::Play() { PlayLines(nullptr); }

void Scenario::PlayAndProve() {
  UndoProof proof;
  PlayLines(&proof);
  Conclude(proof);
}

void Scenario::PlayLines(UndoProof* proof) {
  const std::filesystem::path folder = std::filesystem::path(fileName_).parent_path();
  InSession<Whereabouts>().folder = folder.empty() ? "." : folder.string();
  DrawingProof drawings;
  TheEngine().narrator = [](const std::string& text) { TheReport().Say(text); };
  for (const Line& line : lines_) {
    if (!line.onlyLooks) AtLine(std::exchange(lastActingLine_, line.number), [&] { RefuseSurprises(); });
    TheReport().Heading(line.text);
    AtLine(line.number, [&] {
      line.act.Play();
      if (proof) {
        proof->Observe();
        drawings.Observe();
      }
      TheReport().SayWhatHappened(!line.onlyLooks);
    });
  }
  AtLine(lastActingLine_, [&] { RefuseSurprises(); });
}

// Judged only when the next act begins, so that `expect log` has had its turn.
void Scenario::RefuseSurprises() const {
  if (const std::vector<std::string> faults = Log::Faults(); !faults.empty())
    throw Refusal("this act logged a fault that no `expect log` asks for: " + faults.front());
  for (const Boxes::Box& box : TheBoxes().shown)
    if (box.unanswered)
      throw Refusal(Concat("the box ", box.name, " asked ", Quoted(box.message.Utf8()), "; put `answer ", box.name,
                           " with ...` before this act"));
}

void Scenario::Conclude(UndoProof& proof) {
  AtLine(lines_.empty() ? 0 : lines_.back().number, [&] {
    constexpr int DeepestNesting = 16;
    if (!TheEngine().IsSelecting()) TheReport().Heading("(the scenario is over: Escape)");
    for (int presses = 0; presses < DeepestNesting && !TheEngine().IsSelecting(); ++presses) TheEngine().Escape();
    TheEngine().EndCommandsOf(nullptr);
    TheReport().SayWhatHappened();
    TheReport().Heading("\nIn the model:");
    TheReport().ShowModel();
    if (!TheBoxes().prepared.empty())
      throw Refusal("no box " + TheBoxes().prepared.front().name + " came to take its answer");
    proof.Conclude();
    RefuseSurprises();
  });
}

}  // namespace player
