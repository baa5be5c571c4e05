/*
 * Builds geometry on threaded walls, either for the threads the user picks or for all threads of
 * the parts in the product in work. Both ways meet in CreateThreadGeometry, which makes each one
 * within an attempt that is kept only on success. What the button for all threads has made is
 * listed in madeForAll_, so that switching it off can delete exactly that. A pick on such a wall
 * takes its geometry off the list, and it then survives the switch. Without confirmation, Cancel
 * undoes the whole command.
 */
#include "QORZEQCGToolbox.h"
#include "QORZEQThreadGeometryWnd.h"
#include "annotation/FeatureDimensioning.h"
#include "command/Editor.h"
#include "command/InWork.h"
#include "component/Components.h"
#include "component/Registration.h"
#include "constructed/ConstructedGeometry.h"
#include "dialog/Panel.h"
#include "geometry/ThreadResults.h"
#include "model/Attempt.h"
#include "services/SetAccess.h"
#include "services/TTRSAgent.h"

// Gives threads their geometry: those that the user picks, or all in the part or product in work.
class QORZEQCmdThreadGeometry : public QORStateCommand {
public:
  QORZEQCmdThreadGeometry() : QORStateCommand("QORZEQCmdThreadGeometry") {}
  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  void CreatePanel();
  bool IsThreadSelection(QORPathElementAgent* agent);
  void ActFeaturesSelected();
  bool CountAsPicked(QORPathElement* wall);
  void ActAllThreads();
  void CreatePartThreadGeometries(const QORPathElement& part);
  QORBaseUnknown_var CreateThreadGeometry(QORPathElement* wall);

  const QORIXOVGeometryFactory_var factory_ = QORService<QORIXOVGeometryFactory>();
  std::vector<QORBaseUnknown_var> madeForAll_;
  QOROwned<QORPathElementAgent> featuresAgent_;
  QOROwned<QORDialogAgent> allThreadsAgent_;
  host::Panel<QORZEQThreadGeometryWnd> panel_{*this};
};

namespace {

// Without the analysis, everything that could carry a thread.
QORListValQORBaseUnknown_var ThreadsOf(const QORIPrtPart_var& part) {
  QORListValQORBaseUnknown_var threads;
  const auto analysis = QORComponent<QORIPrtThreadAnalysisServices>(QORIPrtThreadAnalysisServices::ComponentName);
  if (analysis && SUCCEEDED(analysis->GetThreads(part, threads))) return threads;
  QORListValQORBaseUnknown_var solids;
  // The list may hold solids without a thread. Where CreateThread fails on one of their walls, its
  // attempt is undone and the wall is passed over.
  QORIContainer_var(QORDocument::Of(part)->Container())->ListMembers("QORSolidFeature", solids);
  for (const QORBaseUnknown_var& solid : solids)
    if (Is<QORIPrtThreadable>(solid)) threads.Append(solid);
  return threads;
}

QORITTRS_var GetThreadTTRS(QORPathElement* wall) {
  QORSO selection;
  selection.AddElement(wall);
  QORITTRS_var ttrs;
  // The agent serves here as a converter from a path to a TTRS and takes no part in the dialog.
  // GetTTRS may have to make the TTRS, so both callers hold an attempt around this.
  QORNew<QORZEQTTRSAgent>(QORZEQTTRSAgent::FeatureMode)->GetTTRS(&selection, ttrs.Out());
  return ttrs;
}

}  // namespace

HRESULT QORZEQCmdThreadGeometry::BuildGraph() {
  // The other methods use factory_ without a test, so the command does not start without it.
  if (!factory_) return E_FAIL;
  featuresAgent_ =
      new QORPathElementAgent("PrtDesignFeaturesSelectionAgent",
                              {"QORIRSur", "QORIPrtTechResThread", "QORIPrtThreadable", "Thread"}, QORAgentList);
  featuresAgent_->SetFilter(Filter(&QORZEQCmdThreadGeometry::IsThreadSelection));
  featuresAgent_->SetExplanation(&QORWhyNotInWork);
  AddCSOClient(featuresAgent_);
  allThreadsAgent_ = new QORDialogAgent("ZEQRadioAllThreads");
  // Has to follow the creation of allThreadsAgent_, which CreatePanel connects to the radio
  // button.
  CreatePanel();

  QORDialogState* state = GetInitialState("SelectFeatures");
  state->AddDialogAgent(new QORZEQDesignModeAgent);
  using Self = QORZEQCmdThreadGeometry;
  On(featuresAgent_, state, state, &Self::ActFeaturesSelected);
  On(allThreadsAgent_, state, state, &Self::ActAllThreads);
  panel_.EndsCommandIn({state});
  return S_OK;
}

void QORZEQCmdThreadGeometry::CreatePanel() {
  panel_ = new QORZEQThreadGeometryWnd;
  panel_->Build();
  allThreadsAgent_->AcceptOnNotify(panel_->GetAllRadio(), panel_->GetAllRadio()->GetRadBModifyNotification());
  panel_->SetVisibility(QORDlgShow);
}

int QORZEQCmdThreadGeometry::Cancel(QORCommand*, QORNotification*) {
  if (!panel_.IsConfirmed()) ExecuteUndoAtEnd();
  return 0;
}

bool QORZEQCmdThreadGeometry::IsThreadSelection(QORPathElementAgent* agent) {
  // Since this filters the agent, ActFeaturesSelected can rely on finding a wall for each path.
  return factory_->FindThreadedWall(*agent->GetValue()) != nullptr;
}

void QORZEQCmdThreadGeometry::ActFeaturesSelected() {
  for (const QORPathElement_var& picked : featuresAgent_->GetListOfValues()->Paths()) {
    const QORPathElement_var wall = factory_->FindThreadedWall(*picked);
    const bool isNew = CreateThreadGeometry(wall);
    // CountAsPicked is asked only when nothing new was made. If the wall got its geometry with all
    // the others, the button is enabled here but not checked, because the choice of all threads
    // still holds.
    if (isNew || CountAsPicked(wall)) panel_->GetSelectedRadio()->SetSensitivity(QORDlgEnable);
    if (isNew) panel_->GetSelectedRadio()->SetState(QORDlgCheck);
  }
}

// False unless the wall got its geometry as one of all threads.
bool QORZEQCmdThreadGeometry::CountAsPicked(QORPathElement* wall) {
  // This attempt is not kept, so a TTRS that was made just for the search disappears again.
  const QORAttempt lookUp;
  const std::vector<QORIZEQTTRSComponent_var> onWall = factory_->GetGeometryOn(GetThreadTTRS(wall));
  // The number of entries erased serves as the result, so a wall without a listed geometry gives
  // false.
  return std::erase_if(madeForAll_, [&](const QORBaseUnknown_var& made) {
    return std::ranges::any_of(onWall, [&](const auto& each) { return each == made; });
  });
}

// Switching it off deletes what it has made, and leaves what was picked.
void QORZEQCmdThreadGeometry::ActAllThreads() {
  // The list is emptied before either branch: switching on fills it afresh, and switching off
  // leaves nothing that could be deleted twice.
  const std::vector<QORBaseUnknown_var> made = std::exchange(madeForAll_, {});
  if (panel_->GetAllRadio()->IsChecked()) {
    for (const QORPathElement_var& part : factory_->GetPartEntries(host::PathOfProductInWork(*GetEditor())))
      CreatePartThreadGeometries(*part);
    return;
  }
  for (const QORBaseUnknown_var& geometry : made) {
    // Has to be read before the deletion, as it is the geometry that knows its wall. The wall is
    // released afterwards, when this geometry no longer uses it.
    const QORITTRS_var wall = ConstructionTTRSOf(geometry);
    QORZEQCGToolbox::DeleteCG(geometry);
    QORZEQCGToolbox::UpdateOrRelease(wall);
  }
}

void QORZEQCmdThreadGeometry::CreatePartThreadGeometries(const QORPathElement& part) {
  const auto results = QORCreateQORITerTechnoResultServices();
  if (!results) return;
  // A thread may have several walls, and each is tried. One that has its geometry already returns
  // empty and stays off the list, so switching off does not delete a geometry that was picked
  // earlier.
  for (const QORBaseUnknown_var& thread : ThreadsOf(part.GetLeaf()))
    for (const QORPathElement_var& wall : results->GetGeometry(thread, &part))
      if (const QORBaseUnknown_var geometry = CreateThreadGeometry(wall)) madeForAll_.push_back(geometry);
}

// Empty, and nothing is left, for a thread that has its geometry already.
QORBaseUnknown_var QORZEQCmdThreadGeometry::CreateThreadGeometry(QORPathElement* wall) {
  QORAttempt attempt;
  const QORIXOVSet_var set = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet);
  QORBaseUnknown_var geometry;
  // GetThreadTTRS runs inside the attempt too, so a failure also takes back a TTRS made for the
  // wall.
  attempt.KeepIf(factory_->CreateThread(GetThreadTTRS(wall), set, geometry.Out()));
  return geometry;
}

QOR_COMMAND(QORZEQCmdThreadGeometry, QORStateCommand)
