#include "command/Headers.h"

#include <algorithm>
#include <map>

#include "command/Command.h"
#include "command/CommandSet.h"
#include "command/Editor.h"
#include "command/Engine.h"
#include "component/Catalogues.h"
#include "component/Log.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "dialog/Windows.h"
#include "model/Feature.h"

using namespace host;

namespace {

constexpr std::string_view Switch = "switch";
// A field of the properties toolbar: it can be greyed, but there is nothing to start.
constexpr std::string_view Field = "field";

// The command class, then its argument if it has one.
std::vector<std::string> DefinitionOf(const std::string& header) {
  const std::vector<std::string> words = Split(FindText(QORCommandHeader::Workbench, header).value_or("").Utf8(), " ");
  return words.empty() ? std::vector{header} : words;
}

// The header's own text, else that of its command.
std::optional<QORUnicodeString> TextOf(const std::string& header, const std::string& commandClass, const char* key) {
  const auto own = FindText(QORCommandHeader::Workbench, Concat(header, ".", key));
  return own ? own : FindText(commandClass, key);
}

// The kinds are those that the command works on; one that doesn't name them takes anything.
bool IsOneSelected(QORFrmEditor& editor, const std::optional<QORUnicodeString>& kinds) {
  const std::vector<std::string> names = kinds ? Split(kinds->Utf8(), " ") : std::vector<std::string>();
  return std::ranges::any_of(editor.GetCSO()->Paths(), [&](QORPathElement* path) {
    const auto isOfKind = [&](const std::string& name) { return path->GetLeaf()->IsAKindOf(name.c_str()); };
    return names.empty() || std::ranges::any_of(names, isOfKind);
  });
}

// A command that works on the selection alone, or on the capture that the user is in, says so when there is none.
bool LacksItsObject(const QORCommandHeader& header, const std::string& commandClass) {
  QORFrmEditor& editor = *QORFrmEditor::GetCurrentEditor();
  const QORBaseUnknown_var inWork = editor.GetUIActiveObject().GetLeaf();
  const std::pair<const char*, bool> demands[] = {
      {"SelectFirst", IsOneSelected(editor, TextOf(header.GetName(), commandClass, "Selects"))},
      {"EnterCaptureFirst", inWork && inWork->IsAKindOf("QORZEQCapture")},
  };
  for (const auto& [key, isMet] : demands) {
    const auto text = isMet ? std::nullopt : TextOf(header.GetName(), commandClass, key);
    if (!text) continue;
    QORDlgNotify::Show(key, QORDlgNfyInformation, *text, header.GetTitle());
    return true;
  }
  return false;
}

}  // namespace

// The headers of one editor.
class HeaderList : public virtual QORBaseUnknown {
public:
  std::map<std::string, QORCommandHeader> headers;
};

QORCommandHeader::QORCommandHeader(std::string name, std::string commandClass, std::optional<QORString> argument)
    : name_(std::move(name)), commandClass_(std::move(commandClass)), argument_(std::move(argument)) {}

QORCommandHeader* QORCommandHeader::GetHeaderFromList(const char* name, int) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  if (!name || !editor) return nullptr;
  const std::vector<std::string> definition = DefinitionOf(name);
  const bool isCommand = definition[0] == QORFrmEditor::SelectCommand || Dictionary::FactoryOf(definition[0]);
  if (definition[0] != Switch && definition[0] != Field && !isCommand) return nullptr;
  const auto argument = definition.size() > 1 ? std::optional<QORString>(definition[1]) : std::nullopt;
  auto& headers = Extensions::FindOrMake<HeaderList>(editor, editor)->headers;
  return &headers.try_emplace(name, name, definition[0], argument).first->second;
}

std::vector<std::string> QORCommandHeader::OfferedNames() {
  std::vector<std::string> names = Dictionary::FactoryNames();
  if (const Catalogue* workbench = FindCatalogue(Workbench))
    for (const auto& [name, definition] : *workbench)
      if (name.find('.') == name.npos) names.push_back(name);
  return names;
}

int QORCommandHeader::IsAvailable() const {
  const QORStackableCommandSet* allowed = QORStackableCommandSet::InForce();
  return (!allowed || allowed->Contains(name_)) && (!blocked_ || !blocked_());
}

QORUnicodeString QORCommandHeader::GetTitle() const {
  if (auto title = TextOf(name_, commandClass_, "Title")) return *title;
  Log::Write(Log::Level::Warning, Concat("No title for the header ", name_));
  return name_;
}

void QORCommandHeader::SetAvailableForSelection(bool available) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  if (available || !editor) return SetAvailable(true);
  blocked_ = [selection = editor->GetCSO(), then = editor->GetCSO()->Paths(), clock = Feature::Clock()] {
    return Feature::Clock() == clock && selection->GetSize() == std::ssize(then) &&
           std::ranges::all_of(then, [&](QORPathElement* path) { return selection->Contains(path); });
  };
}

HRESULT QORCommandHeader::StartCommand(std::optional<QORString> argument) {
  if (!IsAvailable()) return E_FAIL;
  if (commandClass_ == Switch) {
    state_ = !state_;
    return S_OK;
  }
  if (commandClass_ == QORFrmEditor::SelectCommand) return S_OK;
  if (LacksItsObject(*this, commandClass_)) return E_FAIL;
  const QORCSO& selection = *QORFrmEditor::GetCurrentEditor()->GetCSO();
  const bool wasSelected = selection.GetSize() > 0;
  QORCommand* command = QORCreateCommand(commandClass_.c_str(), argument ? &*argument : nullptr);
  // One that only runs inside another command would wait for ever.
  const bool starts = command && (command->Life()->phase != CommandLife::Idle || command->GetFather());
  if (starts) {
    command->Life()->title = GetTitle();
    // A constructor that has emptied the selection has done its work on it.
    if (!wasSelected || selection.GetSize() > 0)
      command->Life()->mayStart = [this] { return !LacksItsObject(*this, commandClass_); };
  } else {
    QORCommandDeletion(command);
  }
  return OkIf(starts);
}
