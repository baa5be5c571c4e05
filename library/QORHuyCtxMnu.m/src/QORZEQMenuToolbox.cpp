/*
 * Wraps the editor's selection, the command headers and the menu containers for the menu builders.
 * The functions keep no state: each call asks the current editor or the header list again, and a
 * missing editor or header yields an empty, zero or false result, or no action.
 */
#include "QORZEQMenuToolbox.h"

#include "annotation/Annotation.h"
#include "command/Editor.h"
#include "command/Headers.h"
#include "component/Catalogues.h"

namespace QORZEQMenuToolbox {

std::vector<QORBaseUnknown_var> SelectedObjects() {
  std::vector<QORBaseUnknown_var> objects;
  if (QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor())
    for (const QORPathElement_var& path : editor->GetCSO()->Paths())
      if (path->GetLeaf()) objects.emplace_back(path->GetLeaf());
  return objects;
}

int SelectionSize() {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  return editor ? editor->GetCSO()->GetSize() : 0;
}

bool HasHeader(const char* name) { return QORCommandHeader::GetHeaderFromList(name); }

bool IsHeaderAvailable(const char* name) {
  const QORCommandHeader* header = QORCommandHeader::GetHeaderFromList(name);
  return header && header->IsAvailable();
}

void MakeAvailableIf(const char* name, bool available) {
  if (QORCommandHeader* header = QORCommandHeader::GetHeaderFromList(name)) header->SetAvailableForSelection(available);
}

void Add(QORCmdContainer& menu, const char* entry) { menu.AddChild(new QORCmdStarter(entry)); }

void Remove(QORCmdContainer& menu, std::initializer_list<const char*> entries) {
  for (const char* entry : entries) menu.RemoveChild(entry);
}

void AddSeparator(QORCmdContainer& menu) {
  // In an empty menu last is null, the cast yields null as well, and a separator is added.
  const QORCmdAccess* last = menu.GetFirstChild();
  while (last && last->GetNext()) last = last->GetNext();
  if (!dynamic_cast<const QORCmdSeparator*>(last)) menu.AddChild(new QORCmdSeparator("ZEQSeparator"));
}

std::unique_ptr<QORCmdContainer> MakeSubMenu(const char* name, const char* titleKey) {
  // With the name "AssociatedGeometry" and the title key "ZEQAssociatedGeometry", the text looked
  // up is "ZEQAssociatedGeometry.Title".
  const std::string key = std::string(titleKey ? titleKey : name) + ".Title";
  auto subMenu = std::make_unique<QORCmdContainer>(name);
  subMenu->SetTitle(QORMsgCatalog::BuildMessage("QORZEQContextualMenu", key.c_str()));
  return subMenu;
}

QORCmdContainer& AddSubMenu(QORCmdContainer& menu, const char* name, const char* titleKey) {
  // After release nothing here deletes the sub-menu; the reference returned is for filling it once
  // it hangs in the menu.
  QORCmdContainer* subMenu = MakeSubMenu(name, titleKey).release();
  menu.AddChild(subMenu);
  return *subMenu;
}

std::optional<int> ValidityOf(QORBaseUnknown* object) {
  const QORIZEQValidity_var validity = object;
  if (!validity) return std::nullopt;
  int state = 0;
  validity->GetState(&state);
  return state;
}

}  // namespace QORZEQMenuToolbox
