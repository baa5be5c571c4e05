#include "scripting/Recording.h"

#include <charconv>
#include <ranges>

#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"
#include "model/Document.h"
#include "scripting/Automation.h"
#include "scripting/Names.h"

namespace host {
namespace {

// A macro is a document and each line a feature of it, so the journal takes back what an undone command has recorded.
constexpr Attribute<QORUnicodeString> Source{"Source"};
const LateType LineType{{.name = "QORMacroLine", .keys = {&Source}, .incidental = true}};

constexpr std::string_view Assignment = " = ";
constexpr std::string_view InterfacePrefix = "QORIA";

// The shortest text that reads back as the same number.
std::optional<std::string> Spelt(double number) {
  if (!std::isfinite(number)) return std::nullopt;
  char digits[32];
  return std::string(digits, std::to_chars(digits, std::end(digits), number + 0.0).ptr);
}

// "userSurface" for QORIAUserSurface.
std::string StemOf(std::string_view interfaceName) {
  std::string stem(interfaceName.substr(interfaceName.starts_with(InterfacePrefix) ? InterfacePrefix.size() : 0));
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
    if (!part_) part_ = PartInWork();
    const std::optional<std::string> call = CallOf(*statement);
    Feature& line = Feature::Create(*document_, LineType);
    if (!call)
      line.Set(Source, Concat("# Not recorded: ", Quoted(statement->member), " concerns what a macro can't name"));
    else
      line.Set(Source, statement->result.object ? Concat(Declare(statement->result, line), Assignment, *call) : *call);
    return S_OK;
  }

  std::vector<std::string> Lines() const {
    std::vector<std::string> lines;
    for (const Feature* line : document_->AllFeatures())
      if (!line->IsNull()) lines.push_back(line->Get(Source).Utf8());
    return lines;
  }

private:
  struct Variable {
    std::string name;
    QORIStatement::Object value;
    QORHandle<Feature> declaration;
  };

  std::string Declare(const QORIStatement::Object& result, Feature& line) {
    const std::string stem = StemOf(result.interfaceName);
    std::vector<QORHandle<Feature>>& declarations = declarationsByStem_[stem];
    while (!declarations.empty() && declarations.back()->IsNull()) declarations.pop_back();
    declarations.push_back(&line);
    const std::string name = stem + std::to_string(declarations.size());
    variables_[result.object->GetImpl()].push_back({name, result, &line});
    return name;
  }

  // `part` is the first part worked in: a macro is replayed on one.
  std::optional<Variable> VariableOf(QORBaseUnknown* object) {
    if (!object) return std::nullopt;
    if (part_ == object) return Variable{"part", QORIAPart_var(object), nullptr};
    for (const Variable& variable : variables_[object->GetImpl()] | std::views::reverse)
      if (!variable.declaration->IsNull()) return variable;
    return std::nullopt;
  }

  std::optional<std::string> SpeltObject(QORBaseUnknown* object) {
    if (const std::optional<Variable> variable = VariableOf(object)) return variable->name;
    const QORIAReference_var reference = object;
    QORScriptString name;
    if (!reference || FAILED(reference->get_Name(&name))) return std::nullopt;
    return Concat("reference(", Quoted(name.Utf8()), ")");
  }

  std::optional<std::string> SpeltValue(const QORScriptVariant& value) {
    if (const double* number = value.As<double>()) return Spelt(*number);
    if (const bool* flag = value.As<bool>()) return *flag ? "true" : "false";
    if (const QORScriptString* text = value.As<QORScriptString>()) return Quoted(text->Utf8());
    if (const QORBaseUnknown_var* object = value.As<QORBaseUnknown_var>()) return SpeltObject(*object);
    return std::nullopt;
  }

  std::optional<std::string> CallOf(const MacroStatement& statement) {
    const std::optional<Variable> receiver = VariableOf(statement.receiver.object);
    if (!receiver) return std::nullopt;
    std::vector<std::string> arguments;
    for (const QORScriptVariant& argument : statement.arguments) {
      const std::optional<std::string> spelt = SpeltValue(argument);
      if (!spelt) return std::nullopt;
      arguments.push_back(*spelt);
    }
    const std::string_view seenAs = statement.receiver.interfaceName;
    const std::string member = Concat(
        receiver->name, ".", seenAs == receiver->value.interfaceName ? "" : Concat(seenAs, "."), statement.member);
    return member.ends_with(Assignment) ? member + Join(arguments, ", ")
                                        : Concat(member, "(", Join(arguments, ", "), ")");
  }

  QORDocument_var document_ = &QORDocument::Create("QORMacro", "Macro");
  QORHandle<Feature> part_;
  std::unordered_map<QORBaseUnknown*, std::vector<Variable>> variables_;
  std::map<std::string, std::vector<QORHandle<Feature>>> declarationsByStem_;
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

void StartRecording() { InSession<Recorder>().running = QORNew<MacroRecording>(); }

std::vector<std::string> RecordedMacro() {
  const Recorder& recorder = InSession<Recorder>();
  return recorder.running ? recorder.running->Lines() : recorder.last;
}

void StopRecording() { InSession<Recorder>() = {nullptr, RecordedMacro()}; }

}  // namespace host

HRESULT GetScriptManager(QORIScriptManager** manager) {
  return Give(manager, QORComponent<QORIScriptManager>("QORScriptManager"));
}
