/*
 * Right-clicks named objects and chooses from their contextual menus or checks them, one entry or
 * the whole list.
 */
#include "command/User.h"
#include "component/Refusal.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "player/verbs/MenuEntries.h"

namespace player {
namespace {

using namespace host;

// Joins the names of the entries, not their titles, into one line such as `-Delete *Grid` and
// compares it as text, so order and marks count.
void ExpectWholeMenu(const Act& act) {
  std::vector<std::string> found;
  for (const MenuEntry& entry : user::RightClick(*Find(act.Text("NAME")))) {
    // Greyed out goes before ticked: an entry that is both gets only the minus.
    const char* mark = !entry.isAvailable ? "-" : entry.header && entry.header->GetCmdState() ? "*" : "";
    found.push_back(mark + entry.name);
  }
  user::CloseMenu();
  const std::string read = found.empty() ? "nothing" : Join(found, " ");
  // The space in front makes the match begin at an entry, so `Paste` doesn't fit the end of
  // `SpecialPaste`. At least one entry has to come before.
  const bool fits = act.Has("ends") ? read.ends_with(" " + act.Text("HEADERS")) : read == act.Text("HEADERS");
  if (!fits) throw Refusal(Concat("the menu of ", act.Text("NAME"), " holds ", read));
}

const Verbs menuVerbs{
    "Contextual menus",
    {
        {"choose ENTRY from the menu of NAME", "Right-clicks an object and chooses an entry by its title.",
         [](const Act& act) { ChooseEntry(act, user::RightClick(*Find(act.Text("NAME")))); }},
        {"expect the menu of NAME offers|greys|lacks ENTRY", "Right-clicks an object and looks for an entry.",
         [](const Act& act) { ExpectEntry(act, user::RightClick(*Find(act.Text("NAME")))); }},
        {"expect the menu of NAME holds HEADERS...",
         "All entries in order, or nothing. - marks one that is greyed out, * one that is ticked.", ExpectWholeMenu},
        {"expect the menu of NAME ends with HEADERS...", "The same for its last entries.", ExpectWholeMenu},
    }};

}  // namespace
}  // namespace player
