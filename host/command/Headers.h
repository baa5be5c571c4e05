#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "component/Strings.h"
#include "component/Unknown.h"

// Names a command class with its argument. The workbench's headers stand in its catalogue; any
// command class is also a header of its own name. There is one per name and editor.
class QORCommandHeader {
public:
  static constexpr const char* Workbench = "QORZEQWorkbench";

  QORCommandHeader(std::string name, std::string commandClass, std::optional<QORString> argument);

  // Null when the workbench has no such header.
  static QORCommandHeader* GetHeaderFromList(const char* name, int flag = 0);
  static std::vector<std::string> OfferedNames();

  const char* GetName() const { return name_.c_str(); }
  QORUnicodeString GetTitle() const;
  // Constructs the command, which then runs on the current selection.
  HRESULT StartCommand() { return StartCommand(argument_); }
  HRESULT StartCommand(std::optional<QORString> argument);

  int IsAvailable() const;
  void SetAvailable(int available) {
    blocked_ = [available] { return !available; };
  }
  // For what depends on the model, so that the header follows an undo.
  void SetUnavailableWhile(std::function<bool()> holds) { blocked_ = std::move(holds); }
  // For what a contextual menu finds: it holds until selection or model change.
  void SetAvailableForSelection(bool available);
  const std::string& GetIconName() const { return icon_; }
  void SetIconName(const char* icon) { icon_ = icon; }
  // The tick of a menu entry, the state of a switch.
  int GetCmdState() const { return state_; }
  void SetCheckState(int state, int /*flag*/ = 0) { state_ = state; }

private:
  std::string name_;
  std::string commandClass_;
  std::optional<QORString> argument_;
  std::string icon_;
  int state_ = 0;
  std::function<bool()> blocked_;
};
using QORCheckHeader = QORCommandHeader;
