/*
 * Runs script text in an interpreter that lives as long as the session, and lets a scenario record
 * commands as a macro, compare the recorded lines and replay them. Statements, files and replays
 * all go through TryRun, which turns a script failure into text, and Judge, which weighs it
 * against what was wanted. Variables outlast the act that set them: plain values appear as facts,
 * and objects can be named by their variable. Recording has to be stopped before a replay.
 */
#include <filesystem>

#include "component/Refusal.h"
#include "component/Session.h"
#include "model/Feature.h"
#include "model/FeatureInterfaces.h"
#include "player/core/Report.h"
#include "player/core/Scenario.h"
#include "scripting/Interpreter.h"
#include "scripting/Recording.h"

namespace player {
namespace {

using namespace host;

// The count linesExpected is the position of the next expectation in the recorded macro, not a
// total.
struct Scripting {
  Interpreter interpreter;
  std::string lastFailure;
  std::size_t linesExpected = 0;
};

Scripting& TheScripting() { return InSession<Scripting>(); }

// What went wrong, behind the name of the macro and the line; nothing when it ran.
std::optional<std::string> TryRun(const std::string& text, const std::string& macroName = {}) {
  // Only script failures become text; any other exception goes through to the caller.
  try {
    TheScripting().interpreter.Run(text, macroName.empty() ? "Script" : "Macro");
    return std::nullopt;
  } catch (const ScriptFailure& failure) {
    return macroName.empty() ? failure.what() : Concat(macroName, ", line ", failure.line, ": ", failure.what());
  }
}

// An unwanted failure and an unwanted success both refuse before anything is stored, so
// lastFailure then keeps its earlier value. A wanted failure is stored and printed, and a wanted
// success clears it.
void Judge(const std::optional<std::string>& failure, bool wanted) {
  if (failure && !wanted) throw Refusal(*failure);
  if (!failure && wanted) throw Refusal("expected a failure, but it ran");
  TheScripting().lastFailure = failure.value_or("");
  if (failure) TheReport().Say(*failure);
}

void RunStatement(const Act& act) { Judge(TryRun(act.Text("STATEMENT")), act.Has("fails:")); }

// The first searched folder that has the file wins, and the return keeps later ones from running
// too. The refusal is reached only when none has it.
void RunFile(const Act& act) {
  const std::string name = act.Text("FILE");
  for (const std::filesystem::path& folder : SearchedFolders("macros"))
    if (const std::optional<std::string> text = ReadFile(folder / name))
      return Judge(TryRun(*text, name), act.Has("fails"));
  throw Refusal(Concat("there is no file ", Quoted(name), " beside the scenario or in scenarios/macros"));
}

void Replay(const Act& act) {
  if (IsRecording()) throw Refusal("the macro is still being recorded; `stop recording` first");
  const std::vector<std::string> lines = RecordedMacro();
  if (lines.empty()) throw Refusal("nothing has been recorded; begin with `record macro`");
  // The lines are run as one text, so the line number in a failure counts through the whole
  // recording.
  Judge(TryRun(Join(lines, "\n"), "the recorded macro"), act.Has("fails"));
}

void Record(const Act&) {
  if (IsRecording()) throw Refusal("a macro is being recorded already");
  StartRecording();
  // Expectations start again at the first line of the new macro.
  TheScripting().linesExpected = 0;
}

void Stop(const Act&) {
  if (!IsRecording()) throw Refusal("no macro is being recorded; begin with `record macro`");
  StopRecording();
  for (const std::string& line : RecordedMacro()) TheReport().Say(line);
}

void ExpectNextLine(const Act& act) {
  const std::vector<std::string> lines = RecordedMacro();
  const std::size_t next = TheScripting().linesExpected++;
  if (next >= lines.size()) throw Refusal(Concat("the macro has no line ", next + 1));
  if (lines[next] != act.Text("STATEMENT")) throw Refusal(Concat("line ", next + 1, " of the macro is ", lines[next]));
}

const Verbs scriptVerbs{
    "Macros",
    {
        {"record macro", "From now on, commands write down what they make.", Record},
        {"stop recording", "Ends the macro and prints it.", Stop},
        {"recorded: STATEMENT", "Expects the next line of the recorded macro.", ExpectNextLine},
        {"replay macro [which fails]", "Runs the recorded macro on the part in work, as one undo step.", Replay},
        {"run macro FILE [which fails]", "Runs a macro from beside the scenario or from scenarios/macros.", RunFile},
        {"script:|fails: STATEMENT",
         "Runs one statement, or expects it to fail: `script: n = part.QORIAUserSurfaces.Count`. A variable can be "
         "expected (`expect n is 2`) and names its object; host/scripting/Interpreter.h shows the language.",
         RunStatement},
    }};

const SessionDescriber scriptFacts{[](Facts& facts) {
  facts.AddDetail("macro lines", RecordedMacro().size());
  facts.AddDetail("script failure", QORUnicodeString(TheScripting().lastFailure));
  // Numbers, truth values and strings become facts under the name of their variable. Other kinds
  // are left out; objects are reached through FindByVariable.
  for (const auto& [name, value] : TheScripting().interpreter.GetVariables())
    std::visit(
        [&]<class Held>(const Held& held) {
          // Decided at compile time, so that Add is not instantiated for the kinds left out.
          if constexpr (std::is_arithmetic_v<Held> || std::same_as<Held, QORScriptString>) facts.Add(name, held);
        },
        value.variant.value);
}};

// A user surface is no feature, but has the name of one.
QORPathElement_var FindByVariable(const std::string& name, std::vector<std::string>&) {
  const Interpreter::Variables& variables = TheScripting().interpreter.GetVariables();
  const auto variable = variables.find(name);
  // Null both for an unknown name and for a variable that holds no object; the steps below carry
  // that null on to an empty alias.
  const auto* object = variable != variables.end() ? variable->second.variant.As<QORBaseUnknown_var>() : nullptr;
  // A feature is found directly. Anything else has to be looked up by its alias.
  if (Feature* feature = object ? Feature::Of(*object) : nullptr) return PathInWork(*feature);
  const QORIAlias_var standsFor = object ? *object : nullptr;
  const std::string alias = standsFor ? standsFor->GetAlias().Utf8() : "";
  // An alias that is also the name of a variable is not followed, since the search could come back
  // here and go round without end.
  return alias.empty() || variables.contains(alias) ? nullptr : TryFind(alias);
}

// Works from name to object only; in the other direction it offers an empty name.
const Naming variableNames{{FindByVariable, [](const QORPathElement&) { return std::string(); }}};

}  // namespace
}  // namespace player
