#pragma once

#include "QORZEQConnectionNotifications.h"
#include "annotation/Annotation.h"
#include "dialog/Panel.h"
#include "services/TTRSAgent.h"
#include "ttrs/RGE.h"

class QORZEQConnectionMgtWnd;

// Repairs the geometry links of an annotation or a TTRS, leaf by leaf or in a walk over all that are broken.
//
// Another command may hold it in one of its states, with QORCommandModeBeside. It hands the object over before each run
// and asks for the result afterwards; whether the changes stay is then that command's decision.
class QORZEQConnectionMgtCmd : public QORStateCommand {
public:
  explicit QORZEQConnectionMgtCmd(QORCommandMode mode = QORCommandModeExclusive);
  ~QORZEQConnectionMgtCmd() override;

  // An annotation or a TTRS.
  HRESULT SetInputObject(QORBaseUnknown* object);
  // The repaired TTRS; E_UNEXPECTED when the dialog was closed without a repair.
  HRESULT GetResultObject(QORITTRS** ttrs) const { return result_ ? Give(ttrs, result_) : E_UNEXPECTED; }

  HRESULT BuildGraph() override;
  int Activate(QORCommand* from, QORNotification* notification) override;
  int Cancel(QORCommand* from, QORNotification* notification) override;
  void* SendCommandSpecificObject(const char* name, QORNotification* notification) override;

private:
  // What is repaired: the TTRS where there is one, else the main support of the annotation.
  struct Subject {
    QORBaseUnknown_var Repaired() const { return ttrs ? QORBaseUnknown_var(ttrs) : QORBaseUnknown_var(annotation); }

    QORIZEQ_var annotation;
    QORITTRS_var ttrs;
    QORBaseUnknown_var geometry = {};  // constructed on the TTRS, where that is what the user has selected
  };

  void CreateAgents();
  QORDialogState* WithAgents(QORDialogState* state, std::initializer_list<QORDialogAgent*> agents);
  bool FilterSelectableAnnotation(QORPathElementAgent* agent);
  Subject GivenSubject() const;
  bool WantsAutoMode() const;

  void BuildPanel();
  void StartAutoMode();
  void EnterAutoMode();
  void ConnectNextBrokenLink();
  void TurnToLikeOfPick();
  void PopLastBrokenLink();
  void StopAutoMode();
  void EndAutoWalk();
  std::optional<QORMathPoint> ClickedPoint() const;
  bool ConnectPickedTTRS();
  void CheckValidity();
  void TakeResult();

  QOROwned<QORPathElementAgent> selectionAgent_, firstTTRSAgent_;
  QOROwned<QORZEQTTRSAgent> secondTTRSAgent_;
  QOROwned<QORDialogAgent> valuationAgent_;
  QOROwned<QORDialogAgent> startAgent_, endAgent_, endLastAgent_, checkAgent_, stopAgent_, skipAgent_, deleteAgent_;
  host::Panel<QORZEQConnectionMgtWnd> panel_{*this, Action(&QORZEQConnectionMgtCmd::TakeResult)};
  QORZEQStartConnectionNotification startConnection_;
  QORZEQEndLastConnectionNotification endLastConnection_;

  QORBaseUnknown_var input_;  // from the command that drives it
  Subject subject_;
  QORITTRS_var result_;
  std::vector<QORITTRS_var> picked_;
  std::vector<QORIRGE_var> remainingLinks_;  // of the walk, the next one last
  bool skipped_ = false;
};
