#pragma once

// What the contextual menus have in common. An entry bears the name of the header that it starts.

#include <initializer_list>
#include <optional>
#include <vector>

#include "command/Menus.h"
#include "component/Handle.h"

namespace QORZEQMenuToolbox {

// The leaves of the current selection, in order.
std::vector<QORBaseUnknown_var> SelectedObjects();
int SelectionSize();

bool HasHeader(const char* name);
bool IsHeaderAvailable(const char* name);
// The headers are the toolbar's too, so they stay greyed only as long as selection and model stay as they are.
void MakeAvailableIf(const char* name, bool available);

void Add(QORCmdContainer& menu, const char* entry);
void Remove(QORCmdContainer& menu, std::initializer_list<const char*> entries);
// Unless the menu ends with one.
void AddSeparator(QORCmdContainer& menu);
// The title is the text "<titleKey>.Title"; without a key the name serves as one.
std::unique_ptr<QORCmdContainer> MakeSubMenu(const char* name, const char* titleKey = nullptr);
QORCmdContainer& AddSubMenu(QORCmdContainer& menu, const char* name, const char* titleKey = nullptr);

// Nothing for what has no validity.
std::optional<int> ValidityOf(QORBaseUnknown* object);

}  // namespace QORZEQMenuToolbox
