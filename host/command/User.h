#pragma once

#include <string>
#include <vector>

#include "command/Headers.h"
#include "visual/Path.h"

namespace host {

// One line of a contextual menu as the user sees it; entries of a sub-menu are "Sub/Entry".
struct MenuEntry {
  std::string title;
  QORCommandHeader* header;
};

// The user's hand in the current editor. Each act has run its course when the call returns.
namespace user {

void Start(QORCommandHeader& header, std::optional<QORString> argument = std::nullopt);
// Goes to the agents of the running command; when none of them waits for picks, it changes the selection.
void Pick(const QORPathElement& path);
void ClickInSpace(const QORMathPoint& point);
void DoubleClick(const QORPathElement& path);
// The object's own menu. It is empty when the click went to the running command.
std::vector<MenuEntry> RightClick(const QORPathElement& path);

}  // namespace user
}  // namespace host
