/*
 * Runs the advisor beside other commands: it follows the selection, has it analysed, shows what
 * suits it and starts what the user asks for. A change of selection leads to `CSOChangeCB`, which
 * starts the analysis; its result arrives in `TTRSNotificationCB`, and `RefreshTolerances` passes
 * the proposals to the window. `phase_` tells whether the advisor is offering, analysing, hidden
 * behind a command it has started, or closing, and thereby which events it acts on. `held_`
 * gathers the TTRS made for the selection until they can be released.
 */
#include "QORZEQCmdAdvisor.h"

#include <map>

#include "QORZEQAdvisorDispatch.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCmdRefenceFrameCreation.h"
#include "QORZEQCmdTTRS.h"
#include "QORZEQCmdTTRSNotification.h"
#include "QORZEQMessageBoxes.h"
#include "command/Application.h"
#include "command/Headers.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "constructed/ConstructedGeometry.h"
#include "services/ContextServices.h"
#include "services/SetAccess.h"
#include "services/TTRSServices.h"
#include "visual/Viewer.h"

namespace {

// One advisor for each editor. The references are weak, so the map keeps none of them alive and an
// entry may outlast its advisor.
struct OpenAdvisors : std::map<QORFrmEditor*, QORWeak<QORZEQCmdAdvisor>> {};

// Supports that something stands on stay.
void GiveUp(const std::vector<QORITTRS_var>& supports) {
  if (const auto services = QORService<QORIZEQTTRSServices>())
    for (QORITTRS* ttrs : supports) services->ReleaseTTRS(ttrs);
}

bool IsActive(std::string_view name) {
  return QORCommandSelector::GetSelector()->GetActivatedCommand()->GetName() == name;
}

}  // namespace

// Takes the editor's entry in the map and gets whichever advisor had it before; for an editor
// without one, the new entry is null and nothing has to be replaced.
QORZEQCmdAdvisor::QORZEQCmdAdvisor() : QORCommand(nullptr, "QORZEQCmdAdvisor", QORCommandModeBeside) {
  QORZEQCmdAdvisor* former = std::exchange(host::InSession<OpenAdvisors>()[GetEditor()], this).Get();
  if (!former) return;
  // A command that the former one has started may still need them.
  held_ = std::exchange(former->held_, {});
  // Its `held_` has been emptied by the exchange, so its destructor doesn't release what this
  // advisor now holds.
  former->RequestDelayedDestruction();
}

// An analysis still scheduled for the editor is called off, since its result would find no
// advisor.
QORZEQCmdAdvisor::~QORZEQCmdAdvisor() {
  if (GetEditor()) QORZEQCmdTTRS::Unschedule(*GetEditor());
  GiveUp(held_);
}

int QORZEQCmdAdvisor::Activate(QORCommand*, QORNotification*) {
  if (!GetEditor()) return Cancel(nullptr, nullptr);
  window_ = new QORZEQAdvisorWind;
  window_->Build();
  window_->SetFather(this);
  window_->SetVisibility(QORDlgShow);
  // The callbacks have to be in place before the frames are filled in: with no frame selected, the
  // window answers `SetRefFrameList` with a notification, and that is what first refreshes the
  // tolerances.
  WatchWindow();
  WatchEditor();
  RefreshRefFrameList();
  // Takes up what was selected before the advisor started.
  CSOChangeCB();
  return 0;
}

int QORZEQCmdAdvisor::Cancel(QORCommand*, QORNotification*) {
  RequestDelayedDestruction();
  return 0;
}

// The cast is unchecked, so `name` has to be the name of the `Notification` type itself.
template <class Notification, class React>
void QORZEQCmdAdvisor::OnWindow(const char* name, React react) {
  AddAnalyseNotificationCB(
      window_, name, [react](QORCommand*, QORNotification* sent, void*) { react(static_cast<Notification&>(*sent)); });
}

void QORZEQCmdAdvisor::WatchWindow() {
  for (QORNotification* closing : window_->GetClosingNotifications())
    AddAnalyseNotificationCB(window_, closing, [this](auto...) { CloseCB(); });
  WatchRefFrameList();
  OnWindow<QORZEQToleranceToCreateNotif>("QORZEQToleranceToCreateNotif",
                                         [this](auto& sent) { ToleranceToCreateCB(sent); });
  OnWindow<QORZEQToleranceByTypeNotif>("QORZEQToleranceByTypeNotif", [this](auto& sent) { ToleranceByTypeCB(sent); });
  OnWindow<QORZEQToleranceAllTypesNotif>("QORZEQToleranceAllTypesNotif",
                                         [this](auto& sent) { ToleranceByTypeCB(sent); });

  using enum QORIXOVPropagation::Mode;
  // Bound by position, so the names have to follow the member order of `PropagationButtons`.
  const auto& [cylinder, canonicity, sphere, udf, thread] = window_->GetPropagationButtons();
  // Cylinder, sphere and thread share one mode; which of their buttons can be pressed depends on
  // the last selected element.
  for (const auto& [button, mode] : {std::pair(canonicity, Canonicity),
                                     {cylinder, Pattern},
                                     {sphere, Pattern},
                                     {thread, Pattern},
                                     {udf, UserFeature}})
    AddAnalyseNotificationCB(button, button->GetPushBActivateNotification(),
                             [this, mode = mode](auto...) { Propagate(mode); });
}

void QORZEQCmdAdvisor::WatchRefFrameList() {
  const auto frameOf = [](const QORZEQRefFrameNotif& sent) {
    QORIZEQReferenceFrame_var frame;
    sent.GetReferenceFrame(frame.Out());
    return frame;
  };
  // A null frame is a valid choice: the proposals are then worked out without a reference.
  const auto select = [this](QORIZEQReferenceFrame* frame) {
    frame_ = frame;
    RefreshTolerances();
  };
  OnWindow<QORZEQRefFrameSelectedNotif>("QORZEQRefFrameSelectedNotif",
                                        [select, frameOf](auto& sent) { select(frameOf(sent)); });
  OnWindow<QORZEQRefFrameUnSelectNotif>("QORZEQRefFrameUnSelectNotif", [select](auto&) { select(nullptr); });
  OnWindow<QORZEQRefFrameAddNotif>("QORZEQRefFrameAddNotif", [this](auto&) {
    // Comes before the new command, so that its activation finds the phase already set and leaves
    // it alone.
    StepAside();
    new QORZEQCmdRefenceFrameCreation;
  });
  OnWindow<QORZEQRefFrameEditNotif>("QORZEQRefFrameEditNotif", [this, frameOf](auto& sent) {
    const QORIZEQReferenceFrame_var frame = frameOf(sent);
    if (!frame) return;
    StepAside();
    new QORZEQCmdRefenceFrameCreation(frame);
  });
  OnWindow<QORZEQRefFrameRemoveNotif>("QORZEQRefFrameRemoveNotif",
                                      [this, frameOf](auto& sent) { RefFrameRemoveCB(frameOf(sent)); });
}

void QORZEQCmdAdvisor::WatchEditor() {
  // Wraps each reaction so that events reaching an advisor that is gone or closing are ignored.
  const auto on = [this](QORBaseUnknown* publisher, const char* event, auto react) {
    AddCallback(publisher, event, [this, react](const char*, QORBaseUnknown*, QORNotification* sent, void*, int) {
      if (!IsGone() && phase_ != Closing) react(sent);
    });
  };
  QORFrmEditor* editor = GetEditor();
  on(editor->GetCSO(), "QORCSOChangeNotification", [this](auto) { CSOChangeCB(); });
  on(editor, "QORZEQCmdTTRSNotification", [this](QORNotification* sent) {
    TTRSNotificationCB(static_cast<QORZEQCmdTTRSNotification*>(sent)->GetAnalysis());
  });
  // An undone analysis counts as an empty one, so its proposals disappear while `held_` keeps its
  // TTRS until they are cleared.
  on(editor, "QORZEQCmdTTRSUndoNotification", [this](auto) { TTRSNotificationCB({}); });
  // What was derived from the selection belongs to the set that was in work.
  on(editor, QORFrmEditor::UIACTIVEOBJECT_CHANGECOMPLETED, [this](auto) {
    RefreshRefFrameList();
    CSOChangeCB();
  });
  on(QORFrmLayout::GetCurrentLayout(), QORFrmLayout::WindowShown, [this](auto) { FollowWindow(); });
  on(QORCommandSelector::GetSelector(), QORCommandSelector::COMMAND_ACTIVATED, [this](auto) { CommandActivatedCB(); });
  on(QORCommandSelector::GetSelector(), QORCommandSelector::NO_ACTIVATED_COMMAND,
     [this](auto) { NoMoreActivatedCommandCB(); });
}

// The selection's TTRS are given up after the running command, which may use them, and whose roll-back would bring them
// back.
void QORZEQCmdAdvisor::CloseCB() {
  if (IsActive(QORFrmEditor::SelectCommand)) return RequestDelayedDestruction();
  phase_ = Closing;
  window_->SetVisibility(QORDlgHide);
  // Registered directly and not through the wrapper in `WatchEditor`, which would swallow the
  // event in the Closing phase.
  AddCallback(QORCommandSelector::GetSelector(), QORCommandSelector::NO_ACTIVATED_COMMAND,
              [this](auto...) { RequestDelayedDestruction(); });
}

// The selection

// A running command may work on the TTRS of the last selection, so the next one is analysed only when it is over.
void QORZEQCmdAdvisor::CSOChangeCB() {
  if (phase_ == SteppedAside || !IsActive(QORFrmEditor::SelectCommand) ||
      GetEditor() != QORFrmEditor::GetCurrentEditor())
    return QORZEQCmdTTRS::Schedule(*GetEditor());

  // The former selection's TTRS are released before a new analysis makes its own.
  ClearTTRS();
  const QORViewer* viewer = QORViewer::GetSelectedViewer();
  // While the contextual menu is shown no analysis is started, and the window is refreshed with
  // the empty one.
  if (GetEditor()->GetCSO()->GetSize() > 0 && !(viewer && viewer->IsContextualMenuShown()))
    new QORZEQCmdTTRS;
  else
    RefreshTolerances();
}

// While the user adds to one element, annotations go where that one was picked.
void QORZEQCmdAdvisor::TTRSNotificationCB(const QORZEQSelectionAnalysis& analysis) {
  // `held_` is extended and not replaced, so TTRS from earlier results are still released by the
  // next `ClearTTRS`.
  analysis_ = analysis;
  held_.insert(held_.end(), analysis_.made.begin(), analysis_.made.end());
  const QORCSO& selection = *GetEditor()->GetCSO();
  if (const QORPathElement* first = selection.PathAt(0)) {
    // Picking A alone stores it and makes both positions the first one. If B is then added, A is
    // still the first element, so the second position again becomes that of A. If the selection
    // starts with another element, the analysed second position stays.
    if (selection.GetSize() == 1) pickedAlone_ = *first;
    if (*first == pickedAlone_) analysis_.secondPosition = analysis_.firstPosition;
  }
  RefreshTolerances();
}

// SteppedAside has to survive the activation of the very command that the advisor stepped aside
// for; `NoMoreActivatedCommandCB` ends it.
void QORZEQCmdAdvisor::CommandActivatedCB() {
  if (phase_ != SteppedAside) phase_ = IsActive(QORZEQCmdTTRS::Name) ? Analysing : Offering;
}

// Any command but the analysis itself may have changed the frames, and moved or removed the selected geometry.
void QORZEQCmdAdvisor::NoMoreActivatedCommandCB() {
  // The former phase decides what follows. After an analysis its result is fresh, so neither a new
  // one nor a reading of the frames is needed; scheduling again would repeat without end.
  const bool wasAnalysis = std::exchange(phase_, Offering) == Analysing;
  // Another document is in front, so the window stays as it is; `FollowWindow` shows it and starts
  // afresh when this one returns.
  if (GetEditor() != QORFrmEditor::GetCurrentEditor()) return ClearTTRS();
  if (!wasAnalysis && GetEditor()->GetCSO()->GetSize() > 0) QORZEQCmdTTRS::Schedule(*GetEditor());
  // Also true for a selection change that came while the command ran. What is held is outdated
  // then, and has to go before the frames are refreshed, which would otherwise show proposals for
  // it.
  if (QORZEQCmdTTRS::IsScheduled(*GetEditor())) ClearTTRS();
  if (!wasAnalysis) RefreshRefFrameList();
  window_->SetVisibility(QORDlgShow);
}

// The advisor is seen with its own document only.
void QORZEQCmdAdvisor::FollowWindow() {
  const bool isInFront = GetEditor() == QORFrmEditor::GetCurrentEditor();
  // When stepped aside, the window stays hidden even if its document comes to the front.
  if (phase_ == SteppedAside) return;
  window_->SetVisibility(QORDlgShownIf(isInFront));
  if (!isInFront) return;
  RefreshRefFrameList();
  CSOChangeCB();
}

void QORZEQCmdAdvisor::ClearTTRS() {
  // The analysis goes first, so that it no longer refers to TTRS that are being released.
  analysis_ = {};
  GiveUp(std::exchange(held_, {}));
}

// The window

// Without a selected frame the window says so, which refreshes the tolerances too.
void QORZEQCmdAdvisor::RefreshRefFrameList() {
  window_->SetRefFrameList(QORSetInWork());
  // Read after the call above: if the selected frame has vanished, the window's notification has
  // already cleared `frame_` and refreshed the tolerances, and a second refresh is spared.
  if (frame_) RefreshTolerances();
}

// The window gets the unrestricted kinds first, to send back when another type is chosen, and then
// shows those of one type: all types if the box was left checked, else the best one.
void QORZEQCmdAdvisor::RefreshTolerances() {
  const QORZEQAdvisorProposals proposals = Proposals();
  window_->SetExpertTolerances(proposals.proposed);
  ShowTolerances(proposals, QORZEQAdvisorWind::GetAllTypesState() ? QORIZEQUsedKinds::AllTypes : proposals.bestType);
}

// Types and used kinds are worked out anew, but the proposed kinds are those the window was given
// for this selection. `OfType` then restricts them to the type asked for.
void QORZEQCmdAdvisor::ToleranceByTypeCB(const QORZEQToleranceByTypeNotif& asked) {
  QORZEQAdvisorProposals proposals = Proposals();
  int type = 0;
  asked.GetExpertTolerances(&proposals.proposed);
  asked.GetGeometricType(&type);
  ShowTolerances(proposals, type);
}

QORZEQAdvisorProposals QORZEQCmdAdvisor::Proposals() const {
  return {analysis_, QORZEQSupportOf(frame_), QORZEQStandardOf(QORSetInWork())};
}

void QORZEQCmdAdvisor::ShowTolerances(const QORZEQAdvisorProposals& proposals, int type) {
  // This makes the type list that the next call fills, so the two can't change places.
  window_->ShowTolerances(proposals.OfType(type), proposals.used);
  window_->SetGeometricTypes(proposals.types, type);
  window_->SetPrompt(analysis_.objection);
  window_->ShowLoadModeSwitched(analysis_.loadModeSwitched);
  // Gets the kinds of all types, so the user feature button doesn't depend on the type being
  // shown.
  UpdatePropagationButtons(proposals.proposed);
}

void QORZEQCmdAdvisor::UpdatePropagationButtons(const QORZEQExpertTolerances& proposed) {
  using enum QORIXOVPropagation::Kind;
  const auto propagation = QORService<QORIXOVPropagation>();
  const QORCSO& selection = *GetEditor()->GetCSO();
  // The same element from which `Propagate` starts in its pattern and canonicity modes. Without
  // one, or without the service, the kind is None and just the user feature button can be enabled.
  const QORPathElement* last = selection.PathAt(selection.GetSize() - 1);
  const auto kind = propagation && last ? propagation->GetPropagationKind(*last) : None;
  const auto& buttons = window_->GetPropagationButtons();
  // A thread has its own button. A cylinder enables both this one and the cylinder button.
  buttons.canonicity->SetSensitivity(QORDlgEnabledIf(kind != None && kind != Thread));
  buttons.cylinder->SetSensitivity(QORDlgEnabledIf(kind == Cylinder));
  buttons.sphere->SetSensitivity(QORDlgEnabledIf(kind == Sphere));
  buttons.thread->SetSensitivity(QORDlgEnabledIf(kind == Thread));
  buttons.udf->SetSensitivity(
      QORDlgEnabledIf(proposed[QORZEQExpertKind::UDFTolerance] || proposed[QORZEQExpertKind::UDFPatternTolerance]));
}

// What the user asks

// The user feature of the first element replaces the selection. Else the last one decides, and what reaches from it and
// from others like it is added behind them: who has picked a hole in each of two parts means both patterns. The
// selection is written once, so a failure leaves it as it is.
void QORZEQCmdAdvisor::Propagate(QORIXOVPropagation::Mode mode) {
  const auto propagation = QORService<QORIXOVPropagation>();
  QORCSO& selection = *GetEditor()->GetCSO();
  const bool replaces = mode == QORIXOVPropagation::UserFeature;
  const QORPathElement* source = selection.PathAt(replaces ? 0 : selection.GetSize() - 1);
  QORSO reached;
  if (!propagation || !source || FAILED(propagation->Propagate(*source, mode, reached))) return;
  if (replaces) return selection.Replace(reached);

  // Elements already reached are skipped, so a second hole of the same pattern costs no further
  // search, while one in another part adds its own pattern to `reached`.
  for (const QORPathElement_var& path : selection.Paths())
    if (!reached.Contains(path) && propagation->AreAlike(*path, *source)) propagation->Propagate(*path, mode, reached);
  QORSO extended;
  extended.AddSO(selection);
  extended.AddSO(reached);
  // Relies on `AddSO` taking an element once: with 2 selected and 6 reached, those 2 among them,
  // the result has 6 and replaces the selection; if just the 2 are reached, the size stays 2 and
  // the user is told.
  if (extended.GetSize() == selection.GetSize())
    return QORZEQInform("InfoNothingElse", "QORZEQCmdAdvisor",
                        Is<QORITTRSGeometry>(source->GetLeaf()) ? "NoOtherThread" : "NothingElse");
  selection.Replace(extended);
}

// Deletes through the general Delete command, which works on the selection, so the frame is
// selected first.
void QORZEQCmdAdvisor::RefFrameRemoveCB(QORIZEQReferenceFrame* frame) {
  QORCommandHeader* deletion = QORCommandHeader::GetHeaderFromList("Delete");
  const auto context = QORService<QORIZEQContextServices>();
  if (!frame || !deletion || !context) return;
  StepAside();
  // If the deletion doesn't start, no command will end and bring the window back, so that step is
  // called directly.
  if (FAILED(context->Select(frame, GetEditor())) || FAILED(deletion->StartCommand()))
    return NoMoreActivatedCommandCB();
  window_->RemoveSelectedRefFrame();
  // Nothing is refreshed here; when the deletion is over, the frames are read from the set again.
  frame_ = nullptr;
}

void QORZEQCmdAdvisor::ToleranceToCreateCB(const QORZEQToleranceToCreateNotif& asked) {
  QORZEQExpertTolerances kinds;
  asked.GetExpertTolerances(&kinds);
  const std::optional<QORZEQExpertKind::Flag> kind = QORZEQAdvisorKind::FirstOf(kinds);
  if (!kind) return window_->SetVisibility(QORDlgHide);
  // Hides the window and sets the phase before the dispatch, so that selection changes during the
  // started command are scheduled and the TTRS in `analysis_` stay held.
  StepAside();
  QORZEQAdvisorDispatch(*kind, analysis_, frame_).Start();
}

// The window comes back when no command runs any more.
void QORZEQCmdAdvisor::StepAside() {
  // In this phase `CSOChangeCB` merely schedules, and `FollowWindow` leaves the window hidden.
  phase_ = SteppedAside;
  window_->SetVisibility(QORDlgHide);
}

QOR_COMMAND(QORZEQCmdAdvisor, QORCommand)
