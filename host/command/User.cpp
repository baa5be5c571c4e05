/*
 * Acts for the user in the current editor and viewer: clicks on objects, handles or empty space
 * and choices from a menu become calls on the engine, the commands and the selection. Pick tries a
 * handle first, then offers the click to the command through OfferPick, and changes the selection
 * only when neither takes it. The work is passed to TheEngine().Act, and what must wait for its
 * end, such as reading menu entries, comes after that call. RightClick returns entries with plain
 * pointers to headers or items, which Choose then starts or notifies.
 */
#include "command/User.h"

#include "command/Agents.h"
#include "command/Application.h"
#include "command/Behaviours.h"
#include "command/Compass.h"
#include "command/Engine.h"
#include "dialog/DialogUser.h"
#include "dialog/MenuControls.h"
#include "visual/Manipulator.h"
#include "visual/Viewer.h"

// The added slash lets "Point" match "Insert/Point" but not "Insert/MyPoint", because a sub-menu's
// title must end right before the wanted one.
bool host::MenuEntry::IsCalled(const std::string& wanted) const {
  return title == wanted || title.ends_with("/" + wanted) || name == wanted;
}

namespace host::user {
namespace {

QORMathLine SightThrough(const QORMathPoint& point) {
  QORViewer* viewer = QORViewer::GetSelectedViewer();
  // With no selected viewer the line of sight falls back to -QORMathK, so a pick can be made
  // without any view.
  return {point, viewer ? viewer->GetMain3DViewpoint()->GetSightDirection() : -QORMathK};
}

// The pick gets its own clone of the path. A path without a hit point is sighted through QORMathO.
host::Pick PickOf(const QORPathElement& path, bool rightClick = false) {
  return {QORPathElement_var::Take(path.Clone()), SightThrough(path.GetHitPoint().value_or(QORMathO)), rightClick};
}

// Without the multi-selection key the path replaces the selection; with it the path is toggled.
// When A is selected, a click on B leaves B alone, or A and B with the key, and a second click
// with the key takes B out again.
void Select(QORPathElement path) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  if (!editor) return;
  QORCSO& selection = *editor->GetCSO();
  if (!(TheEngine().heldKeys & MultiSelectKey)) {
    selection.Empty(0);
    selection.AddElement(&path);
  } else if (selection.Contains(&path)) {
    selection.RemoveElement(&path);
  } else {
    selection.AddElement(&path);
  }
  TheEngine().NoteChoice();
}

bool IsOnlySelected(QORPathElement path) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  return editor && editor->GetCSO()->GetSize() == 1 && editor->GetCSO()->Contains(&path);
}

// What is made on the selection goes where that was clicked last.
bool MovesHitPoint(const QORPathElement& path) {
  // Needs an editor with a selection that isn't empty, as it reads the first selected path
  // unchecked. Pick therefore asks IsOnlySelected first.
  return path.GetHitPoint() && !path.IsClickedLike(*QORFrmEditor::GetCurrentEditor()->GetCSO()->PathAt(0));
}

bool PressHandleOver(const QORPathElement& path) {
  QORManipulator* handle = HandleOver(path);
  if (handle) handle->Press();
  return handle;
}

// Walks the siblings and goes down into containers, adding their titles to the prefix: "Hide"
// inside "View" becomes "View/Hide". A starter without a header adds no entry.
void AppendEntries(QORCmdAccess* access, const std::string& prefix, std::vector<MenuEntry>& entries) {
  for (; access; access = access->GetNext()) {
    if (auto* subMenu = dynamic_cast<QORCmdContainer*>(access))
      AppendEntries(subMenu->GetFirstChild(), prefix + subMenu->GetTitle().Utf8() + "/", entries);
    auto* starter = dynamic_cast<QORCmdStarter*>(access);
    if (QORCommandHeader* header = starter ? starter->GetHeader() : nullptr)
      entries.push_back({prefix + header->GetTitle().Utf8(), header->GetName(), header->IsAvailable() != 0, header});
  }
}

// An object may answer both interfaces; the entries of its full menu then come before those of its
// sub-menu. An empty result makes RightClick fall back on the viewer's menu.
std::vector<MenuEntry> MenuOf(QORBaseUnknown* object) {
  std::vector<MenuEntry> entries;
  QORCmdContainer* menu = nullptr;
  if (const QORIContextualMenu_var provider = object) provider->GetContextualMenu(menu);
  if (menu) AppendEntries(menu->GetFirstChild(), "", entries);
  if (const QORIContextualSubMenu_var provider = object) AppendEntries(provider->GetContextualSubMenu(), "", entries);
  return entries;
}

void OpenViewerMenu(std::function<void()> whenClosed) {
  // Without a selected viewer nothing opens, and whenClosed is dropped without being called.
  if (QORViewer* viewer = QORViewer::GetSelectedViewer()) viewer->OpenContextualMenu(std::move(whenClosed));
}

std::vector<MenuEntry> ViewerMenuEntries() {
  std::vector<MenuEntry> entries;
  if (QORViewer* viewer = QORViewer::GetSelectedViewer())
    for (const auto& [title, item] : QORDlgUser::ItemsOf(*viewer->GetContextualMenu()))
      entries.push_back({title, item->GetName(), item->IsSensitive(), nullptr, item});
  return entries;
}

}  // namespace

QORManipulator* HandleOver(const QORPathElement& path) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  std::vector<QORPathElement_var> selected = editor ? editor->GetCSO()->Paths() : std::vector<QORPathElement_var>();
  // Only selected paths that end in the same leaf matter. If the leaf is selected through instance
  // A, the path through B gets null and the one through A gets the handle; if it isn't selected at
  // all, the manipulator lookup alone decides.
  std::erase_if(selected, [&](const QORPathElement_var& each) { return each->GetLeaf() != path.GetLeaf(); });
  const auto isHere = [&](const QORPathElement_var& each) { return *each == path; };
  const bool isElsewhere = !selected.empty() && std::ranges::none_of(selected, isHere);
  return isElsewhere ? nullptr : QORManipulator::Over(path.GetLeaf());
}

void Start(QORCommandHeader& header, std::optional<QORString> argument) {
  TheEngine().Act([&] {
    argument ? header.StartCommand(argument) : header.StartCommand();
    // A command that lives beside the others doesn't end them, but the user has turned away from them.
    if (TheEngine().InCharge().GetStartMode() == QORCommandModeBeside) TheEngine().LeaveCommands();
  });
}

void Pick(const QORPathElement& path) {
  // Lives outside the first Act because the second one, which presses new handles, depends on it.
  bool selects = false;
  TheEngine().Act([&] {
    if (PressHandleOver(path)) return;
    // Worked out before the pick is offered, so that it describes the selection as the user saw it
    // when clicking.
    const bool changesNothing =
        IsOnlySelected(path) && !MovesHitPoint(path) && !(TheEngine().heldKeys & MultiSelectKey);
    // OfferPick stands first so that the command gets the click even when the selection would stay
    // as it is.
    selects = !TheEngine().OfferPick(PickOf(path)) && !changesNothing;
    if (selects) Select(path);
  });
  // Handles that this click has brought out get it too. They come when the commands that it started are over.
  // With the multi-selection key they would pass it on, and take the object out again.
  if (selects && !(TheEngine().heldKeys & MultiSelectKey) && TheEngine().IsSelecting() && HandleOver(path))
    TheEngine().Act([&] { PressHandleOver(path); });
}

void ClickInSpace(const QORMathPoint& point) {
  TheEngine().Act([&] {
    QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    // The pick has no path, only a line of sight, and is offered even when there is no editor. If
    // no one takes it, the selection is emptied whatever keys are held.
    if (TheEngine().OfferPick({nullptr, SightThrough(point)}) || !editor) return;
    editor->GetCSO()->Empty();
    TheEngine().NoteChoice();
  });
}

void DoubleClick(const QORPathElement& path) {
  const QORIEditGuard_var guard = path.GetLeaf();
  // An object whose guard forbids edition gets no edit handle, but it can still become the
  // UI-active object below.
  const QORIEdit_var edit = guard && guard->ForbidsEdition() ? nullptr : QORIEdit_var(path.GetLeaf());
  // A command can't go on in another part or capture than the one that it began in, and an edition begins with what
  // the command before it has left.
  if (edit || Is<QORIUIActivate>(path.GetLeaf())) TheEngine().LeaveCommands();
  // Tested after LeaveCommands, so that a leaf which the ended commands have made null isn't
  // edited.
  if (!path.GetLeaf() || path.GetLeaf()->IsNull()) return;
  TheEngine().Act([&] {
    QORPathElement clicked = path;
    if (!IsOnlySelected(path)) Select(path);
    // UI activation is the second choice: it comes only when there is no edit handle or its
    // Activate reports 0.
    if (edit && edit->Activate(&clicked)) return;
    QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    if (editor && Is<QORIUIActivate>(path.GetLeaf())) editor->SetUIActiveObject(path);
  });
}

std::vector<MenuEntry> RightClick(const QORPathElement& path) {
  std::vector<MenuEntry> entries;
  TheEngine().Act([&] {
    QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    // The menu is opened before the pick is offered. The callback holds the command weakly, so
    // closing the menu after the command has gone posts nothing.
    OpenViewerMenu([command = QORWeak(&TheEngine().Activated())] {
      if (command) command->PostNotification(command, command, new QOREndContext);
    });
    if (TheEngine().OfferPick(PickOf(path, true)) || !editor) return;
    // A click on an object that is already selected keeps the whole selection, so its menu can
    // serve several objects.
    if (QORPathElement clicked = path; !editor->GetCSO()->Contains(&clicked)) Select(path);
    entries = MenuOf(path.GetLeaf());
  });
  // The list is still empty when the command took the click, there is no editor, or the object has
  // no menu; then the viewer's items are read, after Act has ended.
  return entries.empty() ? ViewerMenuEntries() : entries;
}

std::vector<MenuEntry> RightClick(QORManipulator& handle) {
  TheEngine().Act([&] {
    // The handle is held weakly too, since it may be gone by the time the menu closes.
    OpenViewerMenu([clicked = QORWeak(&handle)] {
      if (clicked) clicked->Receive(clicked->GetQOREndContext());
    });
    handle.Receive(handle.GetQORContext());
  });
  return ViewerMenuEntries();
}

// The item is notified while the menu is still open, because entries hold only until it closes. A
// header starts after the closing, so its command doesn't begin under an open menu.
void Choose(const MenuEntry& entry) {
  if (QORDlgPushItem* item = entry.item)
    TheEngine().Act([&] { item->SendNotification(item, item->GetPushIActivateNotification()); });
  CloseMenu();
  if (entry.header) Start(*entry.header);
}

void CloseMenu() {
  TheEngine().Act([] {
    if (QORViewer* viewer = QORViewer::GetSelectedViewer()) viewer->CloseContextualMenu();
  });
}

}  // namespace host::user
