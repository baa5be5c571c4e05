/*
 * Looks for an entry in the list read from an open menu and either chooses it or judges its state.
 * Both ways close the menu before they refuse.
 */
#include "player/verbs/MenuEntries.h"

#include <algorithm>

#include "component/Refusal.h"
#include "component/Text.h"

namespace player {
namespace {

using namespace host;

// Points into `entries`, so the result is valid only as long as that list is unchanged.
const MenuEntry* EntryOf(const Act& act, const std::vector<MenuEntry>& entries) {
  const auto found =
      std::ranges::find_if(entries, [&](const MenuEntry& each) { return each.IsCalled(act.Text("ENTRY")); });
  return found == entries.end() ? nullptr : &*found;
}

std::vector<std::string> TitlesOf(const std::vector<MenuEntry>& entries) {
  std::vector<std::string> titles;
  for (const MenuEntry& entry : entries) titles.push_back(entry.title);
  return titles;
}

}  // namespace

void ChooseEntry(const Act& act, const std::vector<MenuEntry>& entries) {
  const MenuEntry* entry = EntryOf(act, entries);
  if (entry && entry->isAvailable) return user::Choose(*entry);
  // From here on the act is refused, whether the entry is greyed out or absent.
  user::CloseMenu();
  // Filtered in a copy, because `entry` points into the original.
  std::vector<MenuEntry> available = entries;
  std::erase_if(available, [](const MenuEntry& each) { return !each.isAvailable; });
  if (entry) RefuseUnusable(Quoted(entry->title) + " is greyed out", entry->title, TitlesOf(available));
  RefuseUnknown("menu entry", act.Text("ENTRY"), TitlesOf(available));
}

void ExpectEntry(const Act& act, const std::vector<MenuEntry>& entries) {
  user::CloseMenu();
  const MenuEntry* entry = EntryOf(act, entries);
  const std::string found = !entry ? "absent" : entry->isAvailable ? "offered" : "greyed out";
  // Without `lacks` or `greys` the act says `offers`. The three words are compared as text and
  // reused in the refusal.
  const std::string wanted = act.Has("lacks") ? "absent" : act.Has("greys") ? "greyed out" : "offered";
  if (found != wanted)
    throw Refusal(Concat("expected ", Quoted(act.Text("ENTRY")), " to be ", wanted, ", but it is ", found,
                         "; the menu has ", entries.empty() ? "no entries" : Join(TitlesOf(entries), "; ")));
}

}  // namespace player
