#pragma once

#include <string>
#include <vector>

#include "command/Headers.h"
#include "model/Path.h"

class QORDlgPushItem;
class QORManipulator;

namespace host {

// One line of a contextual menu as the user sees it; entries of a sub-menu are "Sub/Entry".
struct MenuEntry {
  // By its title, with or without that of its sub-menu, or by its name.
  bool IsCalled(const std::string& wanted) const;

  std::string title;
  std::string name;
  bool isAvailable;
  // The line starts a header, or is an item that a command has put into the viewer's menu.
  QORCommandHeader* header = nullptr;
  QORDlgPushItem* item = nullptr;
};

// The user's hand in the current editor. Each act has run its course when the call returns.
namespace user {

// The handle that is the picture of this object, which stands where the object is selected: its pictures in other
// instances are none.
QORManipulator* HandleOver(const QORPathElement& path);

void Start(QORCommandHeader& header, std::optional<QORString> argument = std::nullopt);
// Goes to the handle that lies over the object, else to the agents of the running command; when none of them waits for
// picks, it changes the selection.
void Pick(const QORPathElement& path);
void ClickInSpace(const QORMathPoint& point);
void DoubleClick(const QORPathElement& path);

// Opens the object's own menu or, when the click goes to the running command, what that command offers. The entries
// hold until one is chosen or the menu is closed.
std::vector<MenuEntry> RightClick(const QORPathElement& path);
std::vector<MenuEntry> RightClick(QORManipulator& handle);
void Choose(const MenuEntry& entry);
void CloseMenu();

}  // namespace user
}  // namespace host
