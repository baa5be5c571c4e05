#pragma once

#include "QORZEQAdvisorNotifications.h"
#include "annotation/Set.h"
#include "dialog/ListControls.h"
#include "dialog/Windows.h"

class QORZEQFrameWind;

// The advisor's window: reference frames, the kinds that suit the selection, and buttons that extend it. It changes
// nothing; whatever the user asks goes to its father.
class QORZEQAdvisorWind : public QORDlgDialog {
public:
  struct PropagationButtons {
    QORDlgPushButton *cylinder, *canonicity, *sphere, *udf, *thread;
  };

  QORZEQAdvisorWind();
  void Build() override;

  // Null for no set. The selected frame stays selected while it is there; else the father hears that none is.
  void SetRefFrameList(QORIXOVSet* set);
  void RemoveSelectedRefFrame();

  // Whatever suits the selection, for when the user asks for the kinds of another type.
  void SetExpertTolerances(const QORZEQExpertTolerances& proposed);
  // The buttons are shown by `SetGeometricTypes`, which follows.
  void ShowTolerances(const QORZEQExpertTolerances& proposed, const QORZEQExpertTolerances& used);
  void SetGeometricTypes(const std::vector<int>& types, int current);
  // What stands there while nothing suits: the reason, if there is one, else that surfaces have to be selected.
  void SetPrompt(const std::optional<QORUnicodeString>& reason);
  void ShowLoadModeSwitched(bool switched);
  // The state is remembered from one window to the next.
  static bool GetAllTypesState();

  const PropagationButtons& GetPropagationButtons() const { return propagation_; }

private:
  void BuildRefFrameList();
  void BuildPropagationButtons();
  void ShowSelectedRefFrame(int line);
  void SelectRefFrameCB();
  void UnselectRefFrameCB();
  template <class Notification>
  void SendAboutSelectedFrame(Notification& notification);
  void AllTypesCB();
  void ToleranceCheckCB(QORDlgCheckButton& button, QORZEQExpertKind::Flag kind);

  QORIZEQList_var frames_;
  QORIZEQReferenceFrame_var selectedFrame_;
  bool hasDatums_ = false;
  std::vector<int> lineCodes_;

  QORZEQFrameWind* frameList_ = nullptr;
  QOROwned<QORDlgFrame> kindFrame_;
  QORDlgCombo* typeList_ = nullptr;
  std::vector<QORDlgCheckButton*> kindButtons_;
  PropagationButtons propagation_{};
  QORDlgFrame* allTypesFrame_ = nullptr;
  QORDlgCheckButton* allTypes_ = nullptr;
  QORDlgLabel* promptLabel_ = nullptr;
  QORDlgLabel* loadModeLabel_ = nullptr;

  QORZEQRefFrameAddNotif add_;
  QORZEQRefFrameEditNotif edit_;
  QORZEQRefFrameRemoveNotif remove_;
  QORZEQRefFrameSelectedNotif selected_;
  QORZEQRefFrameUnSelectNotif unselect_;
  QORZEQToleranceAllTypesNotif allTypesChosen_;
  QORZEQToleranceByTypeNotif typeChosen_;
  QORZEQToleranceToCreateNotif kindChosen_;
};
