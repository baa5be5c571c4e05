/*
 * Writes the actions of a session down as macro lines that the interpreter can read. A caller gets
 * a MacroStatement from CreateStatement, fills in receiver, member, arguments and result, and
 * hands it to Append, which turns it into one line of text. Each result gets a variable, so that
 * later statements can name the object. The Recorder of the session holds the running recording
 * and, once that is stopped, the lines of the last one.
 */
#include "scripting/Recording.h"

#include <charconv>
#include <cmath>
#include <map>
#include <optional>
#include <unordered_map>

#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"
#include "model/Feature.h"
#include "scripting/Automation.h"

namespace host {
namespace {

// Also serves as a mark: a member text that ends with it is a property being set, which CallOf
// writes without brackets.
constexpr std::string_view Assignment = " = ";
constexpr std::string_view InterfacePrefix = "QORIA";

// The shortest text that reads back as the same number.
std::optional<std::string> Spelt(double number) {
  if (!std::isfinite(number)) return std::nullopt;
  char digits[32];
  // Adding 0.0 turns a negative zero into a plain one, so "-0" isn't written. The text isn't
  // terminated by to_chars, hence the end pointer; the shortest form of a double fits well within
  // 32 characters.
  return std::string(digits, std::to_chars(digits, std::end(digits), number + 0.0).ptr);
}

// "userSurface" for QORIAUserSurface.
std::string StemOf(std::string_view interfaceName) {
  std::string stem(interfaceName.substr(interfaceName.starts_with(InterfacePrefix) ? InterfacePrefix.size() : 0));
  // The detour over unsigned char is needed because tolower is undefined for negative values.
  stem[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(stem[0])));
  return stem;
}

}  // namespace

class MacroStatement : public QORIStatement {
public:
  void SetReceiver(const Object& object) override { receiver = object; }
  void SetMemberText(const char* text) override { member = text ? text : ""; }
  void AddArgument(const QORScriptVariant& value) override { arguments.push_back(value); }
  void SetResult(const Object& object) override { result = object; }

  Object receiver, result;
  std::string member;
  std::vector<QORScriptVariant> arguments;
};
QOR_CLASS(MacroStatement, QORBaseUnknown, QORIStatement)

class MacroRecording : public QORIScript {
public:
  HRESULT CreateStatement(QORIStatement** statement) override { return Give(statement, QORNew<MacroStatement>()); }

  HRESULT Append(QORIStatement* appended) override {
    const QORHandle<MacroStatement> statement = appended;
    if (!statement || statement->member.empty()) return E_FAIL;
    // Has to precede CallOf, which can spell the receiver of the very first statement only as
    // "part".
    if (!part_) part_ = Feature::Of(QORIAPart_var(statement->receiver.object));
    // Comes before Declare, so a statement that can't be spelt uses up no variable number and
    // leaves no line.
    const std::optional<std::string> call = CallOf(*statement);
    if (!call) return E_FAIL;
    // With a result of type QORIAAnnotationSet this gives, for example: annotationSet1 =
    // part.QORIAAnnotationSets.Add("ISO")
    lines.push_back(statement->result.object ? Concat(Declare(statement->result), Assignment, *call) : *call);
    return S_OK;
  }

  std::vector<std::string> lines;

private:
  struct Variable {
    std::string name;
    std::string_view interfaceName;
    QORBaseUnknown_var object;  // held, so that nothing else gets its address
  };

  std::string Declare(const QORIStatement::Object& result) {
    const std::string stem = StemOf(result.interfaceName);
    // Numbers run separately for each stem and start at 1: two results of QORIAText become text1
    // and text2.
    const std::string name = stem + std::to_string(++countsByStem_[stem]);
    QORBaseUnknown* object = result.object->GetImpl();
    // The key is the object itself, not the extension that was passed, so it is found again
    // through any of its interfaces. An object that is returned twice goes by its newer name from
    // then on.
    variables_[object] = {name, result.interfaceName, object};
    return name;
  }

  // `part` is the part of the first statement: a macro is replayed on one part.
  std::optional<Variable> VariableOf(QORBaseUnknown* object) const {
    if (!object) return std::nullopt;
    if (part_ == object) return Variable{"part", QORIAPart::InterfaceName, object};
    const auto found = variables_.find(object->GetImpl());
    return found != variables_.end() ? std::optional(found->second) : std::nullopt;
  }

  std::optional<std::string> SpeltObject(QORBaseUnknown* object) const {
    // A variable comes first; only an object that no statement has returned is written as a
    // reference by name. One that is neither makes Append fail.
    if (const std::optional<Variable> variable = VariableOf(object)) return variable->name;
    const QORIAReference_var reference = object;
    QORScriptString name;
    if (!reference || FAILED(reference->get_Name(&name))) return std::nullopt;
    return Concat("reference(", Quoted(name.Utf8()), ")");
  }

  std::optional<std::string> SpeltValue(const QORScriptVariant& value) const {
    if (const double* number = value.As<double>()) return Spelt(*number);
    if (const bool* flag = value.As<bool>()) return *flag ? "true" : "false";
    if (const QORScriptString* text = value.As<QORScriptString>()) return Quoted(text->Utf8());
    if (const QORBaseUnknown_var* object = value.As<QORBaseUnknown_var>()) return SpeltObject(*object);
    // Arrays and empty values have no spelling here, and a statement that contains one is refused
    // as a whole.
    return std::nullopt;
  }

  std::optional<std::string> CallOf(const MacroStatement& statement) const {
    const std::optional<Variable> receiver = VariableOf(statement.receiver.object);
    if (!receiver) return std::nullopt;
    std::vector<std::string> arguments;
    for (const QORScriptVariant& argument : statement.arguments) {
      const std::optional<std::string> spelt = SpeltValue(argument);
      if (!spelt) return std::nullopt;
      arguments.push_back(*spelt);
    }
    const std::string_view seenAs = statement.receiver.interfaceName;
    const std::string member =
        Concat(receiver->name, ".", seenAs == receiver->interfaceName ? "" : Concat(seenAs, "."), statement.member);
    // With the member "Text = " and the argument 4x the line is text1.Text = "4x"; with the member
    // "Add" the arguments go into brackets.
    return member.ends_with(Assignment) ? member + Join(arguments, ", ")
                                        : Concat(member, "(", Join(arguments, ", "), ")");
  }

  QORHandle<Feature> part_;
  std::unordered_map<QORBaseUnknown*, Variable> variables_;
  std::map<std::string, int> countsByStem_;
};
QOR_CLASS(MacroRecording, QORBaseUnknown, QORIScript)

namespace {

struct Recorder {
  QORHandle<MacroRecording> running;
  std::vector<std::string> last;
};

}  // namespace

class QORScriptManager : public QORIScriptManager {
public:
  HRESULT GetRecording(IUnknown** recording) override { return Give(recording, InSession<Recorder>().running); }
  HRESULT GetCurrentScript(QORIScript** script) override { return Give(script, InSession<Recorder>().running); }
};
QOR_COMPONENT(QORScriptManager, QORIScriptManager)

bool IsRecording() { return InSession<Recorder>().running; }

// Replaces a recording that is still running, and its lines are lost; the last finished macro
// stays in place.
void StartRecording() { InSession<Recorder>().running = QORNew<MacroRecording>(); }

std::vector<std::string> RecordedMacro() {
  const Recorder& recorder = InSession<Recorder>();
  return recorder.running ? recorder.running->lines : recorder.last;
}

// RecordedMacro returns a copy, made before the assignment clears the running recording. Stopping
// when nothing runs keeps the last macro.
void StopRecording() { InSession<Recorder>() = {nullptr, RecordedMacro()}; }

}  // namespace host

HRESULT GetScriptManager(QORIScriptManager** manager) {
  return Give(manager, QORComponent<QORIScriptManager>("QORScriptManager"));
}
