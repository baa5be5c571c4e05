#include "scripting/Recording.h"

#include <charconv>
#include <ranges>

#include "annotation/Annotation.h"
#include "annotation/AnnotationStore.h"
#include "command/Application.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"
#include "drafting/Text.h"
#include "model/Document.h"
#include "scripting/Automation.h"

namespace host {
namespace {

constexpr std::string_view Assignment = " = ";
constexpr std::string_view InterfacePrefix = "QORIA";

// The shortest text that reads back as the same number.
std::optional<std::string> Spelt(double number) {
  if (!std::isfinite(number)) return std::nullopt;
  char digits[32];
  return std::string(digits, std::to_chars(digits, std::end(digits), number + 0.0).ptr);
}

// A view that is made in a new window has these directions.
bool IsSeenAtFirst(const QORMathPlane& plane) {
  return (plane.GetFirstDirection() - QORMathI).Norm() < QOREpsg &&
         (plane.GetSecondDirection() - QORMathJ).Norm() < QOREpsg;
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

// One writing of a macro, from its first line.
class MacroText {
public:
  HRESULT Write(const MacroStatement& statement) {
    if (!part_) part_ = Feature::Of(QORIAPart_var(statement.receiver.object));
    const std::optional<std::string> call = CallOf(statement);
    if (!call) return E_FAIL;
    lines.push_back(statement.result.object ? Concat(Declare(statement.result), Assignment, *call) : *call);
    return S_OK;
  }

  bool IsAbout(const QORDocument& document) const { return part_ && part_->Document() == &document; }

  void TellWhatIsMissing(Feature& annotation) {
    const auto tell = [&](const char* what) {
      const Feature* set = annotation.Ancestor(zeq::SetType);
      const QORUnicodeString holder = set && set->Father() ? set->Father()->DisplayName() : "";
      lines.push_back(Concat("# ", Quoted(annotation.DisplayName().Utf8()), " of ", Quoted(holder.Utf8()), " ", what));
    };
    if (!VariableOf(&annotation))
      return tell("is left out: a macro repeats only the making of texts and datum symbols on one part");
    if (annotation.Is(zeq::NonSemanticDatumType))
      tell("is written as a datum to which frames can refer: a macro knows no symbols");
    const QORIDrwText_var text = &annotation;
    QORListValQORISpecObject_var links;
    if (text && SUCCEEDED(text->GetAttributeLinks(&links)) && links.Size() > 0)
      tell("is written as it reads now: a macro holds no links to attributes");
    QORMathPlane plane;
    if (SUCCEEDED(QORIZEQDrawable_var(&annotation)->GetPlane(&plane)) && !IsSeenAtFirst(plane))
      tell("is written without its view: look at the part from the same side when you replay the macro");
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
    const std::string name = stem + std::to_string(++countsByStem_[stem]);
    QORBaseUnknown* object = result.object->GetImpl();
    variables_[object] = {name, result.interfaceName, object};
    return name;
  }

  // `part` is that of the first annotation: a macro is replayed on one.
  std::optional<Variable> VariableOf(QORBaseUnknown* object) const {
    if (!object) return std::nullopt;
    if (part_ == object) return Variable{"part", QORIAPart::InterfaceName, object};
    const auto found = variables_.find(object->GetImpl());
    return found != variables_.end() ? std::optional(found->second) : std::nullopt;
  }

  std::optional<std::string> SpeltObject(QORBaseUnknown* object) const {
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
    return member.ends_with(Assignment) ? member + Join(arguments, ", ")
                                        : Concat(member, "(", Join(arguments, ", "), ")");
  }

  QORHandle<Feature> part_;
  std::unordered_map<QORBaseUnknown*, Variable> variables_;
  std::map<std::string, int> countsByStem_;
};

class MacroRecording : public QORIScript, public QOREventSubscriber {
public:
  MacroRecording() {
    PassOver(NewAnnotations());
    AddCallback(&QORApplicationFrame::Open().GetLayout(), QORFrmLayout::WindowClosing,
                [this](auto, auto, QORNotification* about, auto...) {
                  SettleBeforeClosing(*dynamic_cast<QORFrmWindowEvent&>(*about).window.GetEditor()->GetDocument());
                });
  }

  HRESULT CreateStatement(QORIStatement** statement) override { return Give(statement, QORNew<MacroStatement>()); }

  HRESULT Append(QORIStatement* appended) override {
    const QORHandle<MacroStatement> statement = appended;
    if (!statement || statement->member.empty()) return E_FAIL;
    if (text_) return text_->Write(*statement);
    AppendCreation(statement->result.object, [this, statement] { text_->Write(*statement); });
    return S_OK;
  }

  void AppendCreation(QORBaseUnknown* made, const std::function<void()>& write) override {
    creations_.push_back({made ? made->GetImpl() : nullptr, write});
  }

  MacroText Written() {
    MacroText text = settled_;
    text_ = &text;
    for (const auto& [made, write] : creations_)
      if (!made || !made->IsNull()) write();
    text_ = nullptr;
    for (Feature* annotation : NewAnnotations()) text.TellWhatIsMissing(*annotation);
    return text;
  }

private:
  struct Creation {
    QORBaseUnknown_var made;
    std::function<void()> write;
  };

  // Those that are drawn, in the order in which they were made.
  Features NewAnnotations() const {
    Features made;
    for (const QORDocument* document : QORDocument::AllJournaled())
      for (Feature* annotation : document->FeaturesOfKind(zeq::AnnotationType))
        if (annotation->Number() > lastSettled_ && annotation->Get(zeq::Drawing)) made.push_back(annotation);
    std::ranges::sort(made, {}, &Feature::Number);
    return made;
  }

  void PassOver(const Features& annotations) {
    if (!annotations.empty()) lastSettled_ = annotations.back()->Number();
  }

  // What was made in a document outlasts it here. Without its part the macro is complete.
  void SettleBeforeClosing(const QORDocument& document) {
    MacroText written = Written();
    const Features made = NewAnnotations();
    if (written.IsAbout(document)) {
      settled_ = std::move(written);
      creations_.clear();
      return PassOver(made);
    }
    written.lines.clear();
    for (Feature* annotation : made)
      if (annotation->Document() == &document) written.TellWhatIsMissing(*annotation);
    std::ranges::move(written.lines, std::back_inserter(settled_.lines));
  }

  MacroText settled_;
  std::vector<Creation> creations_;
  MacroText* text_ = nullptr;
  unsigned lastSettled_ = 0;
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
  return recorder.running ? recorder.running->Written().lines : recorder.last;
}

void StopRecording() { InSession<Recorder>() = {nullptr, RecordedMacro()}; }

}  // namespace host

HRESULT GetScriptManager(QORIScriptManager** manager) {
  return Give(manager, QORComponent<QORIScriptManager>("QORScriptManager"));
}
