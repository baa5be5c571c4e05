#pragma once

#include "QORZEQAdvisorProposals.h"
#include "QORZEQAdvisorWind.h"
#include "QORZEQEditorUIServices.h"
#include "QORZEQSelectionAnalysis.h"
#include "model/Path.h"
#include "services/Propagation.h"

// The tolerancing advisor. It lives beside the other commands until its window is closed, shows what suits each
// selection of its editor, and starts the command of the kind that the user chooses.
//
// | event                    | Offering           | Analysing          | SteppedAside           | Closing |
// |--------------------------|--------------------|--------------------|------------------------|---------|
// | the selection changes    | analyse it (1)     | analyse it later   | analyse it later       |         |
// | an analysis has a result | show what suits it | show what suits it | show what suits it     |         |
// | another window is shown  | follow the part    | follow the part    |                        |         |
// | the analysis is started  | Analysing          |                    |                        |         |
// | another command starts   |                    | Offering           |                        |         |
// | no command runs anymore  | analyse anew       | Offering           | Offering, analyse anew | go      |
// | the user closes it       | go (1)             | Closing            |                        |         |
//
// (1) While another command runs: later, and Closing. Until then the analysis is the editor's default command.
class QORZEQCmdAdvisor : public QORCommand {
public:
  QORZEQCmdAdvisor();
  ~QORZEQCmdAdvisor() override;

  int Activate(QORCommand* from, QORNotification* notification) override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  template <class Notification, class React>
  void OnWindow(const char* name, React react);
  void WatchWindow();
  void WatchRefFrameList();
  void WatchEditor();
  void CloseCB();

  void CSOChangeCB();
  void TTRSNotificationCB(const QORZEQSelectionAnalysis& analysis);
  void CommandActivatedCB();
  void NoMoreActivatedCommandCB();
  void FollowWindow();
  void ClearTTRS();

  void RefreshRefFrameList();
  void RefreshTolerances();
  void ToleranceByTypeCB(const QORZEQToleranceByTypeNotif& asked);
  QORZEQAdvisorProposals Proposals() const;
  void ShowTolerances(const QORZEQAdvisorProposals& proposals, int type);
  void UpdatePropagationButtons(const QORZEQExpertTolerances& proposed);

  void Propagate(QORIXOVPropagation::Mode mode);
  void RefFrameRemoveCB(QORIZEQReferenceFrame* frame);
  void ToleranceToCreateCB(const QORZEQToleranceToCreateNotif& asked);
  void StepAside();

  QOROwned<QORZEQAdvisorWind> window_;
  QORIZEQReferenceFrame_var frame_;
  QORZEQSelectionAnalysis analysis_;
  std::vector<QORITTRS_var> held_;  // given up with the next selection and after each command
  QORPathElement pickedAlone_;      // the last selection of one element
  enum { Offering, Analysing, SteppedAside, Closing } phase_ = Offering;
  const QORZEQEditorUIServices::Reference services_;
};
