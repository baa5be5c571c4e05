#include "dialog/DialogUser.h"

#include <algorithm>
#include <span>

#include "command/Application.h"
#include "command/Engine.h"
#include "component/Refusal.h"
#include "component/Text.h"
#include "dialog/ListControls.h"
#include "dialog/MenuControls.h"

using namespace host;

// The controls that an act can work on, and what the user calls them.
struct QORDlgSort {
  const char* name;
  bool (*fits)(QORDialog*);
};

namespace {

template <class... Kinds>
bool IsOneOf(QORDialog* control) {
  return (... || dynamic_cast<Kinds*>(control));
}

constexpr QORDlgSort AnyControls{"control", IsOneOf<QORDialog>};
constexpr QORDlgSort Buttons{"button", IsOneOf<QORDlgPushButton, QORDlgToggle>};
constexpr QORDlgSort Fields{"field", IsOneOf<QORDlgField>};
constexpr QORDlgSort Editors{"field", IsOneOf<QORDlgEditor>};
constexpr QORDlgSort Lists{"list", IsOneOf<QORDlgRows>};
constexpr QORDlgSort Tables{"list", IsOneOf<QORDlgMultiList>};

void CollectControls(QORDialog& parent, std::vector<QORDialog*>& all) {
  for (QORDialog* child : parent.GetChildren()) {
    if (child->IsWindow()) continue;
    all.push_back(child);
    CollectControls(*child, all);
  }
}

bool IsAt(QORDialog* control, std::span<const std::string> path) {
  if (path.empty() || path.back() != control->GetName()) return false;
  for (; control && !path.empty(); control = control->GetParent())
    if (path.back() == control->GetName()) path = path.first(path.size() - 1);
  return path.empty();
}

void Send(QORDialog& sender, QORNotification* notification) {
  TheEngine().Act([&] { sender.SendNotification(&sender, notification); });
}

void LeaveFocusedEditor() {
  if (auto* editor = dynamic_cast<QORDlgEditor*>(QORDialog::GetFocused())) {
    editor->GetParent()->SetFocus();
    editor->SendNotification(editor, editor->GetEdtFocusOutNotification());
  }
}

void Focus(QORDlgEditor& editor) {
  if (QORDialog::GetFocused() == &editor) return;
  LeaveFocusedEditor();
  editor.SetFocus();
  editor.SendNotification(&editor, editor.GetEdtFocusInNotification());
}

void RequireRow(QORDlgRows& list, int row) {
  if (row < 0 || row >= list.GetLineCount())
    throw Refusal(Concat(list.GetName(), " has ", list.GetLineCount(), " rows, so there is no row ", row + 1));
}

}  // namespace

QORDlgUser::QORDlgUser(const std::string& dialog) {
  std::vector<std::string> names;
  for (QORDlgWindow* window : QORDlgWindow::Shown()) {
    names.push_back(window->GetName());
    if (dialog.empty() || dialog == window->GetName() || dialog == window->IsA() ||
        dialog == window->GetResourceIdentifier().Utf8())
      windows_.push_back(window);
  }
  if (names.empty()) throw Refusal("no dialog is open; start a command that has one, and give it its picks");
  if (windows_.empty()) RefuseUnknown("open dialog", dialog, names);
}

std::vector<QORDialog*> QORDlgUser::Controls(const QORDlgSort& sort) const {
  std::vector<QORDialog*> all;
  for (QORDlgWindow* window : windows_) CollectControls(*window, all);
  std::erase_if(all, std::not_fn(sort.fits));
  return all;
}

std::vector<std::string> QORDlgUser::UsableNames(const QORDlgSort& sort) const {
  std::vector<std::string> names;
  for (QORDialog* control : Controls(sort))
    if (control->IsShown() && control->IsSensitive()) names.push_back(control->GetName());
  if (&sort == &Buttons)
    for (const QORDlgWindow::Button& button : windows_.front()->GetButtons())
      if (button.sensitivity == QORDlgEnable) names.push_back(button.name);
  return names;
}

QORDialog& QORDlgUser::Find(const std::string& control, const QORDlgSort& sort) const {
  const std::vector<std::string> path = Split(control, "/");
  std::vector<QORDialog*> named = Controls(sort);
  std::erase_if(named, [&](QORDialog* each) { return !IsAt(each, path); });
  if (named.empty()) RefuseUnknown(sort.name, control, UsableNames(sort));
  const auto shown = std::ranges::find_if(named, &QORDialog::IsShown);
  return shown != named.end() ? **shown : *named.front();
}

QORDialog& QORDlgUser::Find(const std::string& control) const { return Find(control, AnyControls); }

QORDialog& QORDlgUser::Reach(const std::string& control, const QORDlgSort& sort) const {
  QORDialog& found = Find(control, sort);
  if (!found.IsShown()) Refuse(control, sort, "hidden");
  if (!found.IsSensitive()) Refuse(control, sort, "insensitive");
  QORShowWindowOf(found);
  return found;
}

void QORDlgUser::Refuse(const std::string& control, const QORDlgSort& sort, const char* state) const {
  RefuseUnusable(Concat("the ", sort.name, " ", control, " is ", state), control, UsableNames(sort));
}

void QORDlgUser::Click(const std::string& control) {
  for (QORDlgWindow* window : windows_)
    for (const QORDlgWindow::Button& button : window->GetButtons()) {
      if (control != button.name) continue;
      if (button.sensitivity != QORDlgEnable || !window->IsSensitive()) Refuse(control, Buttons, "insensitive");
      QORShowWindowOf(*window);
      return Send(*window, button.notification);
    }
  QORDialog& button = Reach(control, Buttons);
  if (auto* push = dynamic_cast<QORDlgPushButton*>(&button)) return Send(*push, push->GetPushBActivateNotification());
  auto& toggle = static_cast<QORDlgToggle&>(button);
  if (toggle.IsChecked() && dynamic_cast<QORDlgRadioButton*>(&toggle)) return;
  TheEngine().Act([&] { toggle.SetState(QORDlgCheckedIf(!toggle.IsChecked()), 1); });
}

void QORDlgUser::Type(const std::string& control, const QORUnicodeString& text) {
  auto& field = static_cast<QORDlgField&>(Reach(control, Fields));
  if (const std::string objection = field.Objection(text); !objection.empty())
    throw Refusal(Concat(Quoted(text.Utf8()), " can't be typed into ", control, ": ", objection));
  TheEngine().Act([&] {
    if (auto* editor = dynamic_cast<QORDlgEditor*>(&field)) Focus(*editor);
    field.Enter(text);
  });
}

void QORDlgUser::TypeCell(const std::string& control, int row, int column, const QORUnicodeString& text) {
  auto& list = static_cast<QORDlgMultiList&>(Reach(control, Tables));
  RequireRow(list, row);
  if (!list.IsEditableColumn(column)) throw Refusal(Concat("column ", column + 1, " of ", control, " can't be edited"));
  list.SetColumnItem(column, text, row);
}

void QORDlgUser::Leave(const std::string& control) {
  if (&Reach(control, Editors) == QORDialog::GetFocused()) TheEngine().Act(LeaveFocusedEditor);
}

void QORDlgUser::Choose(const std::string& control, const QORUnicodeString& line) {
  auto& list = static_cast<QORDlgRows&>(Reach(control, Lists));
  std::vector<std::string> lines;
  for (int row = 0; row < list.GetLineCount(); ++row) {
    const QORUnicodeString shown = list.GetLine(row);
    if (shown == line) return ChooseRows(control, {row});
    lines.push_back(shown.Utf8());
  }
  RefuseUnknown("line", line.Utf8(), lines);
}

void QORDlgUser::ChooseRows(const std::string& control, const std::vector<int>& rows) {
  auto& list = static_cast<QORDlgRows&>(Reach(control, Lists));
  if (rows.size() != 1 && dynamic_cast<QORDlgCombo*>(&list)) throw Refusal(control + " takes exactly one line");
  for (int row : rows) RequireRow(list, row);
  TheEngine().Act([&] { list.SetSelect(rows.data(), static_cast<int>(rows.size()), 1); });
}

void QORDlgUser::ChooseItem(const std::string& control, int row, const std::string& item) {
  QORDialog& owner = Reach(control, AnyControls);
  QORWeak<QORDlgContextualMenu> menu;
  for (QORDialog* child : owner.GetChildren())
    if (auto* each = dynamic_cast<QORDlgContextualMenu*>(child)) menu = each;
  if (auto* list = dynamic_cast<QORDlgRows*>(&owner)) list->NoteRightClick(row);
  if (menu) TheEngine().Act([&] { menu->Open(); });
  if (!menu) throw Refusal(control + " has no menu");

  QORDlgPushItem& chosen = ItemOf(*menu, item);
  Send(chosen, chosen.GetPushIActivateNotification());
  if (menu) menu->SetVisibility(QORDlgHide);
}

void QORDlgUser::ChooseFile(const QORUnicodeString& path) {
  for (QORDlgWindow* window : windows_)
    if (auto* box = dynamic_cast<QORDlgFile*>(window)) return box->SetSelection(path);
  throw Refusal("no file box is open");
}

std::vector<std::pair<std::string, QORDlgPushItem*>> QORDlgUser::ItemsOf(QORDialog& menu) {
  std::vector<std::pair<std::string, QORDlgPushItem*>> items;
  for (QORDialog* child : menu.GetChildren()) {
    if (child->GetVisibility() != QORDlgShow) continue;
    const std::string title = child->GetTitle().Utf8();
    if (auto* item = dynamic_cast<QORDlgPushItem*>(child)) items.emplace_back(title, item);
    for (const auto& [subTitle, item] : ItemsOf(*child)) items.emplace_back(title + "/" + subTitle, item);
  }
  return items;
}

QORDlgPushItem& QORDlgUser::ItemOf(QORDlgContextualMenu& menu, const std::string& wanted) {
  std::vector<std::string> titles;
  for (const auto& [title, item] : ItemsOf(menu))
    if (item->IsSensitive()) titles.push_back(title);
  for (const auto& [title, item] : ItemsOf(menu)) {
    if (title != wanted && item->GetTitle() != wanted && !IsAt(item, Split(wanted, "/"))) continue;
    if (!item->IsSensitive()) RefuseUnusable(Quoted(title) + " is greyed out", title, titles);
    return *item;
  }
  RefuseUnknown("menu entry", wanted, titles);
}
