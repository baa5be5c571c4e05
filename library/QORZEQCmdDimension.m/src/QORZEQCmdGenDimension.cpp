#include <unordered_set>

#include "QORZEQCmdGenDimensionWnd.h"
#include "QORZEQFeatureHelpers.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "geometry/UserFeature.h"
#include "services/Recognition.h"
#include "services/TTRSAgent.h"
#include "services/Toolbar.h"

namespace {

bool OffersAllFeatures() { return QORZEQCheckProject("ZEQVJX11", 11); }

QORListOfQORString FeatureTypes() {
  QORListOfQORString types{"QORIRSur", "QORISimpleHole", "QORITaperedHole", "QORINewHole"};
  if (OffersAllFeatures())
    for (const char* type : {"QORIPrism", "QORIRevol"}) types.Append(type);
  for (const char* type : {"QORIChamfer", "QORIPrtThreadable", "QORISketch", "QORIUdfFeatureInstance"})
    types.Append(type);
  return types;
}

// Appends what can be dimensioned: of a face its feature, of a user feature its components.
void CollectFeatures(QORBaseUnknown* picked, QORListValQORBaseUnknown_var& features) {
  QORBaseUnknown_var feature = Ask(picked, &QORIBRepAccess::GetFeature);
  if (Is<QORIPrism>(feature) && !OffersAllFeatures()) return;
  if (!feature) feature = picked;
  QORListValQORBaseUnknown_var represented;
  if (const auto recognition = QORService<QORIXOVRecognition>())
    recognition->GetRepresentedFeatures(feature, represented);
  if (represented.Size() == 0) return features.Append(feature);
  for (QORBaseUnknown* each : represented)
    Is<QORIUdfFeature>(each) ? CollectFeatures(each, features) : features.Append(each);
}

std::vector<QORPathElement_var> TakePaths(QORPathElementAgent& agent) {
  const auto paths = agent.GetListOfValues() ? agent.GetListOfValues()->Paths() : std::vector<QORPathElement_var>();
  agent.InitializeAcquisition();
  return paths;
}

}  // namespace

// Turns the parameters of features and sketches into dimensions. Cancel takes everything back, Apply included.
class QORZEQCmdGenDimension : public QORStateCommand {
public:
  QORZEQCmdGenDimension() : QORStateCommand("QORZEQCmdGenDimension") {}

  HRESULT BuildGraph() override;
  int Activate(QORCommand* from, QORNotification* notification) override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  void OnFeaturesSelected();
  void OnParameterSelected();
  void OnDimensionSelected();
  void OnPanelClosed(QORCommand*, QORNotification* notification, void*);

  QOROwned<QORZEQCmdGenDimensionWnd> panel_;
  QOROwned<QORPathElementAgent> featureAgent_, constraintAgent_, dimensionAgent_;
  QOROwned<QORDialogAgent> panelAgent_;
  bool confirmed_ = false;
};

HRESULT QORZEQCmdGenDimension::BuildGraph() {
  featureAgent_ = new QORPathElementAgent("PrtDesignFeaturesSelectionAgent", FeatureTypes(), QORAgentList);
  constraintAgent_ = new QORPathElementAgent("MfParameterSelectionAgent", QORIDimCst::InterfaceName, QORAgentList);
  dimensionAgent_ = new QORPathElementAgent("XOVDimensionSelectionAgent", QORIZEQ::InterfaceName, QORAgentList);
  panelAgent_ = new QORDialogAgent("AgentPanel");
  AddCSOClient(featureAgent_);

  panel_ = new QORZEQCmdGenDimensionWnd;
  panel_->SetFather(this);
  panel_->Build();
  for (QORNotification* closing : panel_->GetClosingNotifications())
    AddAnalyseNotificationCB(panel_, closing, &QORZEQCmdGenDimension::OnPanelClosed);

  QORDialogState* state = GetInitialState("SelectFeatures");
  for (QORDialogAgent* agent : std::initializer_list<QORDialogAgent*>{new QORZEQDesignModeAgent, constraintAgent_,
                                                                      featureAgent_, panelAgent_, dimensionAgent_})
    state->AddDialogAgent(agent);
  using Self = QORZEQCmdGenDimension;
  AddTransition(state, state, IsOutputSetCondition(constraintAgent_), Action(&Self::OnParameterSelected));
  AddTransition(state, state, IsOutputSetCondition(featureAgent_), Action(&Self::OnFeaturesSelected));
  AddTransition(state, state, IsOutputSetCondition(dimensionAgent_), Action(&Self::OnDimensionSelected));
  AddTransition(state, nullptr, IsOutputSetCondition(panelAgent_));
  return S_OK;
}

int QORZEQCmdGenDimension::Activate(QORCommand* from, QORNotification* notification) {
  QORZEQPropTBToolbox::ActivateCmdUpdateTB(
      GetEditor(), {"DistanceLengthDimension", "AngleDimension", "RadiusDimension", "DiameterDimension"});
  return QORStateCommand::Activate(from, notification);
}

// Two faces of one feature that come together count once: a second pick would take the feature out again.
void QORZEQCmdGenDimension::OnFeaturesSelected() {
  std::unordered_set<QORBaseUnknown*> seen;
  for (const QORPathElement_var& path : TakePaths(*featureAgent_)) {
    QORListValQORBaseUnknown_var features;
    CollectFeatures(path->GetLeaf(), features);
    for (QORBaseUnknown* feature : features)
      if (seen.insert(feature->GetImpl()).second) panel_->AddFeature(feature, QORPathOf(feature, path));
  }
  panel_->RefreshList();
}

// The path of a constraint leads through its feature, which the user didn't mean.
void QORZEQCmdGenDimension::OnParameterSelected() {
  featureAgent_->InitializeAcquisition();
  for (const QORPathElement_var& path : TakePaths(*constraintAgent_)) panel_->ToggleParameter(path->GetLeaf());
}

void QORZEQCmdGenDimension::OnDimensionSelected() {
  for (const QORPathElement_var& path : TakePaths(*dimensionAgent_)) panel_->ToggleDimension(path->GetLeaf());
}

void QORZEQCmdGenDimension::OnPanelClosed(QORCommand*, QORNotification* notification, void*) {
  confirmed_ = notification->IsAKindOf("QORDlgDiaOKNotification");
  panelAgent_->Accept();
}

int QORZEQCmdGenDimension::Cancel(QORCommand*, QORNotification*) {
  QORZEQPropTBToolbox::CancelCmdUpdateTB(GetEditor());
  if (!confirmed_) ExecuteUndoAtEnd();
  if (!panel_) return 0;
  if (confirmed_) QORZEQUpdateObjectManagement(panel_->GetFirstDimension());
  panel_->ResetConstraints();
  panel_ = nullptr;
  return 0;
}

QOR_COMMAND(QORZEQCmdGenDimension, QORStateCommand)
