/*
 * Keeps a dialog in one state that loops while the user picks a set and, if wanted, a plane, and
 * then copies the set into the part in work. The selected line of the dialog decides which agents
 * listen. Picks end up in source_ and symmetryPlane_, which ActImport reads, whether OK or a click
 * in empty space leads there. A failed copy is undone; after a successful one the projected zone
 * sketches are translated and the parameters of the new annotations renewed.
 */
#include <optional>
#include <ranges>

#include "QORHuxAnnotSetSelectionCmd.h"
#include "QORHuxImportAnnotSetDlg.h"
#include "QORHuxImportAnnotSetOtherDocAgent.h"
#include "QORHuxImportAnnotSetReportDlg.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQMessageBoxes.h"
#include "QORZEQProjectedZoneSketch.h"
#include "command/Editor.h"
#include "component/Catalogues.h"
#include "component/Log.h"
#include "component/Registration.h"
#include "dialog/Panel.h"
#include "services/GlobalCopy.h"
#include "services/SetAccess.h"
#include "ttrs/SupportPlane.h"

// Copies the annotation set of another part into the part in work, mirrored if the user picks a plane.
class QORHuxImportAnnotSetCmd : public QORStateCommand {
public:
  QORHuxImportAnnotSetCmd();
  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  static constexpr const char* Name = "QORHuxImportAnnotSetCmd";

  void CreateAgents();
  bool IsPicking() const { return dialog_->HasAnnotSetFocus() || dialog_->HasSymPlaneFocus(); }
  void ActFocus();
  void ActSetSelected();
  void ActPlaneSelected();
  void ActClearPlane();
  void ActImport();
  void RenewTies(std::size_t former) const;
  QORIXOVSet_var SetOfTarget() const;

  QORIPrtPart_var targetPart_;
  QORPathElement_var source_;                  // to the set
  // Without a value the set is copied unmirrored.
  std::optional<QORMathPlane> symmetryPlane_;  // in the coordinates of the target part

  QOROwned<QORHuxAnnotSetSelectionCmd> setSelection_;
  QOROwned<QORHuxImportAnnotSetOtherDocAgent> otherDocumentAgent_;
  QOROwned<QORPathElementAgentForXOV> planeAgent_;
  QOROwned<QORDbcIndicationAgent> exitAgent_;
  QOROwned<QORDialogAgent> focusAgent_, clearAgent_;
  host::Panel<QORHuxImportAnnotSetDlg> dialog_{*this, Action(&QORHuxImportAnnotSetCmd::ActImport)};
};

QORHuxImportAnnotSetCmd::QORHuxImportAnnotSetCmd() : QORStateCommand(Name) {
  if (GetEditor()) targetPart_ = GetEditor()->GetUIActiveObject().Find<QORIPrtPart>();
  if (QORAssertPointer(targetPart_, "No part is in work")) return;
  QORZEQInform("ImportNeedsPart", Name, "NeedsPart.");
  // Delayed, because the constructor is still running here.
  RequestDelayedDestruction();
}

void QORHuxImportAnnotSetCmd::CreateAgents() {
  // Both ways to pick a set get the target part, as both have to refuse the set of that part.
  setSelection_ = new QORHuxAnnotSetSelectionCmd(targetPart_);
  otherDocumentAgent_ = new QORHuxImportAnnotSetOtherDocAgent(targetPart_);
  planeAgent_ = new QORPathElementAgentForXOV(
      "QORHuxImportAnnotSetSymPlane", QORListOfQORString{"QORIDbcPlane", "QORIPrtSketch", "QORIPQNPlane", "QORIMfPlane",
                                                         "QORPlane", "QORIMeasurablePlane"});
  exitAgent_ = new QORDbcIndicationAgent("IndicationExitAgent");
  focusAgent_ = new QORDialogAgent("QORHuxImportAnnotSetDlgFocus");
  clearAgent_ = new QORDialogAgent("QORHuxImportAnnotSetDlgClear");
}

HRESULT QORHuxImportAnnotSetCmd::BuildGraph() {
  CreateAgents();
  // The agents must exist by now: the dialog keeps plain pointers to them and accepts them on its
  // own events.
  dialog_ = new QORHuxImportAnnotSetDlg(focusAgent_, clearAgent_);
  dialog_->Build();

  QORDialogState* state = GetInitialState("FocusOnAnnotSetName");
  using Self = QORHuxImportAnnotSetCmd;
  On(focusAgent_, state, state, &Self::ActFocus);
  // The dialog opens with the set line selected, so the agents for a set are offered at once.
  // ActFocus takes them away and brings them back later.
  state->AddDialogAgent(setSelection_);
  state->AddDialogAgent(otherDocumentAgent_);
  AddTransition(state, state, Or(IsOutputSetCondition(setSelection_), IsOutputSetCondition(otherDocumentAgent_)),
                Action(&Self::ActSetSelected));
  On(clearAgent_, state, state, &Self::ActClearPlane);
  AddTransition(state, state, IsOutputSetCondition(planeAgent_), Action(&Self::ActPlaneSelected));
  // A click in empty space imports, but not while a set or a plane is being picked: then it has only missed.
  AddTransition(state, nullptr, And(IsOutputSetCondition(exitAgent_), Condition([this] { return !IsPicking(); })),
                Action(&Self::ActImport));
  // Takes the clicks that the condition above turns down and stays in the state, so a missed pick
  // has no effect.
  On(exitAgent_, state, state, [] {});
  dialog_.EndsCommandIn({state});
  return S_OK;
}

void QORHuxImportAnnotSetCmd::ActFocus() {
  // After a pick the dialog clears its selection and accepts focusAgent_, so both are false here:
  // the pick agents are removed, and the next click in empty space means OK.
  const bool wantsSet = dialog_->HasAnnotSetFocus(), wantsPlane = dialog_->HasSymPlaneFocus();
  QORDialogState* state = GetCurrentState();
  const auto offer = [&](QORDialogAgent* agent, bool isWanted) {
    isWanted ? state->AddDialogAgent(agent) : state->RemoveDialogAgent(agent);
  };
  offer(setSelection_, wantsSet);
  offer(otherDocumentAgent_, wantsSet);
  offer(planeAgent_, wantsPlane);
  exitAgent_->SetIndicationAgentStyle(IsPicking() ? QORDbcIndicationAgent::WantsPoint : QORDbcIndicationAgent::MeansOK);
  state->SetResourceID(wantsSet ? "FocusOnAnnotSetName" : wantsPlane ? "FocusOnSymPlaneName" : "FocusOnEmptySpace");
}

// A set that stayed selected would be taken again as soon as the user asks for another.
void QORHuxImportAnnotSetCmd::ActSetSelected() {
  const QORPathElement* path =
      setSelection_->IsOutputSet() ? setSelection_->GetValue() : otherDocumentAgent_->GetValue();
  // Cloned because the agents are cleared below. Without a path source_ becomes null, and
  // ActImport then does nothing.
  source_ = path ? QORPathElement_var::Take(path->Clone()) : nullptr;
  QORFrmEditor::GetCurrentEditor()->GetCSO()->Empty();
  setSelection_->InitializeAcquisition();
  otherDocumentAgent_->InitializeAcquisition();
  if (QORAssertPointer(source_)) dialog_->SetAnnotSetName(QORIAlias_var(source_->GetLeaf())->GetAlias());
}

void QORHuxImportAnnotSetCmd::ActPlaneSelected() {
  // A copy, since the agent is cleared on the next line to be ready for another plane.
  QORPathElement picked = *planeAgent_->GetValue();
  planeAgent_->InitializeAcquisition();
  const QORPathElement active = GetEditor()->GetUIActiveObject();
  QORMathTransformation intoTarget;
  QORMathPlane plane;
  if (!QORAssert(SUCCEEDED(QORD2iV7KContextToolbox::GetPartToPartContextTransfo(&active, &picked, intoTarget)) &&
                 SUCCEEDED(QORDbcMath::GetPlaneFromSupport(picked.GetLeaf(), plane))))
    return;

  // The plane is read in the coordinates of its own part. If that part sits 5 higher along z than
  // the target, a plane at z = 10 becomes one at z = 15. When either step above fails, the plane
  // picked before stays in force.
  symmetryPlane_ = intoTarget * plane;
  // Emptied first, so only the latest plane stays highlighted.
  GetEditor()->GetHSO()->Empty();
  GetEditor()->GetHSO()->AddElement(&picked);
  const QORIAlias_var support = picked.GetLeaf();
  const QORUnicodeString name = support ? support->GetAlias() : QORUnicodeString();
  // A plane without an alias, or with an empty one, gets a general name from the catalogue.
  dialog_->SetSymPlaneName(name.IsEmpty() ? QORMsgCatalog::BuildMessage(Name, "QORHuxImportAnnotSetCmd.Plane") : name);
}

void QORHuxImportAnnotSetCmd::ActClearPlane() {
  // The dialog resets the text of its line itself; here only the highlight and the stored plane
  // go.
  GetEditor()->GetHSO()->Empty();
  symmetryPlane_.reset();
}

void QORHuxImportAnnotSetCmd::ActImport() {
  if (!source_) return;
  const QORIXOVSet_var set = source_->GetLeaf();
  const auto services = QORComponent<QORIZEQGlobalCopyServices>(QORIZEQGlobalCopyServices::ComponentName);
  // Has to be counted before the copy, as RenewTies tells new from old by it: with 4 annotations
  // there and 3 copied, it skips 4 and renews 3.
  const std::size_t former = ItemsOf(Ask(SetOfTarget(), &QORIXOVSet::GetAnnotationList)).size();
  // A report is shown after a success too; after a failure it takes the place of the general
  // message.
  QORUnicodeString report;
  // The part may be open in a window of its own, and its instance gone from the product.
  const bool hasFailed =
      !services || source_->HoldsDeleted() ||
      FAILED(services->CopySet(set, targetPart_, symmetryPlane_ ? &*symmetryPlane_ : nullptr, &report));
  // A copy that fails may have changed the part already, so the whole command is undone when it
  // ends.
  if (hasFailed) ExecuteUndoAtEnd();
  if (!hasFailed) {
    // The target's set is looked up again, because the copy may have been what created it.
    QORZEQProjectedZoneSketch::Translate(set, SetOfTarget());
    RenewTies(former);
  }
  if (!report.IsEmpty())
    (new QORHuxImportAnnotSetReportDlg)->Show(report);
  else if (hasFailed)
    QORZEQShowBox("ImportFailed", QORDlgNfyError, Name, "Title", "ImportFailed");
}

// Of what has come, behind those that were there: other features may make what is measured.
void QORHuxImportAnnotSetCmd::RenewTies(std::size_t former) const {
  const std::vector<QORBaseUnknown_var> annotations = ItemsOf(Ask(SetOfTarget(), &QORIXOVSet::GetAnnotationList));
  for (const QORIZEQ_var annotation : annotations | std::views::drop(former))
    QORZEQDimensionUIServices::RenewGenerativeParameters(annotation);
}

QORIXOVSet_var QORHuxImportAnnotSetCmd::SetOfTarget() const {
  // FindOnly makes no set, so this stays null if the target has none or the service is missing.
  QORIXOVSet_var set;
  if (const auto access = QORService<QORIXOVSetAccess>())
    access->GetSetOfProduct(targetPart_, QORIXOVSetAccess::FindOnly, set.Out(), nullptr);
  return set;
}

int QORHuxImportAnnotSetCmd::Cancel(QORCommand*, QORNotification*) {
  // The highlight comes from a picked plane only, so without one there is nothing to remove.
  if (symmetryPlane_ && GetEditor()) GetEditor()->GetHSO()->Empty();
  return 0;
}

QOR_COMMAND(QORHuxImportAnnotSetCmd, QORStateCommand)
