#pragma once

#include "QORZEQWndRestrictedArea.h"
#include "annotation/RestrictedArea.h"
#include "dialog/Panel.h"

class QORZEQConnectionMgtCmd;
class QORZEQTTRSAgent;

// Creates or edits a restricted area: a surface, and the geometry that marks out a part of it. The annotation is
// written when the command ends, if the two fit together.
class QORZEQCmdRestrictedArea : public QORStateCommand {
public:
  // Without an annotation it creates one.
  explicit QORZEQCmdRestrictedArea(QORIZEQRestrictedArea* annotation = nullptr);

  HRESULT BuildGraph() override;
  int Activate(QORCommand* from, QORNotification* notification) override;
  int Desactivate(QORCommand* from, QORNotification* notification) override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  using Area = QORZEQWndRestrictedArea::Area;
  using enum QORZEQWndRestrictedArea::Area;

  struct Side {
    QORITTRS_var ttrs;
    QORDialogState* picking = nullptr;
    QORZEQTTRSAgent* pick = nullptr;
    QORZEQConnectionMgtCmd* reconnection = nullptr;
  };

  void AddPick(Area area);
  void AddReconnection(Area area, const char* state, const char* agent, const char* notification);
  void AddChoice(const char* agent, const char* notification, QORDialogState* to, std::function<void()> act);

  void OnAreaPicked(Area area);
  void StartReconnection(Area area);
  void EndReconnection(Area area);
  void Take(Area area, QORITTRS* ttrs);
  void RefreshDialog(Area chosen);

  bool HasBothAreas() const { return sides_[Restricted].ttrs && sides_[Restricting].ttrs; }
  bool CheckAreas();
  bool StoreAreas();

  QORIZEQ_var annotation_;
  host::Panel<QORZEQWndRestrictedArea> dialog_{*this, Action(&QORZEQCmdRestrictedArea::CheckAreas)};
  Side sides_[2];
  std::vector<QORBaseUnknown_var> replaced_;
};
