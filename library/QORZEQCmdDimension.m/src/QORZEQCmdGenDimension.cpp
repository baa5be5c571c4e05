/*
 * Lets the user pick features, constraints and existing dimensions in the viewer and passes the
 * picks to a panel, which holds the list and does the generating. A single state takes the three
 * sorts of pick over and over until the panel ends the command. A picked face or user feature is
 * first resolved to the features that carry sizes, both in the filter and when the pick is
 * handled. On the way out the changes are undone unless the panel was confirmed, and the panel is
 * cleaned up before it is released.
 */
#include "QORZEQCmdGenDimensionWnd.h"
#include "QORZEQFeatureHelpers.h"
#include "annotation/FeatureDimensioning.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "dialog/Panel.h"
#include "geometry/UserFeature.h"
#include "services/Recognition.h"
#include "services/SetAccess.h"
#include "services/TTRSAgent.h"
#include "services/Toolbar.h"

namespace {

// Decides two things: whether prisms and revolutions are among the selectable types, and whether
// the face of a prism leads to its feature.
bool OffersAllFeatures() { return QORZEQCheckProject("ZEQVJX11", 11); }

// Gives 11 types, or 13 when all features are offered.
QORListOfQORString FeatureTypes() {
  QORListOfQORString types{"QORIRSur", "QORISimpleHole", "QORITaperedHole", "QORINewHole"};
  if (OffersAllFeatures())
    for (const char* type : {"QORIPrism", "QORIRevol"}) types.Append(type);
  for (const char* type :
       {"QORIChamfer", "QORIPrtThreadable", "QORISketch", "QORIUdfFeatureInstance", "Fillet", "Pattern", "Thread"})
    types.Append(type);
  return types;
}

// Appends what can be dimensioned: of a face its feature, of a user feature its components.
void CollectFeatures(QORBaseUnknown* picked, QORListValQORBaseUnknown_var& features) {
  QORBaseUnknown_var feature = Ask(picked, &QORIBRepAccess::GetFeature);
  // Tested before the fallback below, so it concerns a prism that was reached through one of its
  // faces.
  if (Is<QORIPrism>(feature) && !OffersAllFeatures()) return;
  if (!feature) feature = picked;
  QORListValQORBaseUnknown_var represented;
  if (const auto recognition = QORService<QORIXOVRecognition>())
    recognition->GetRepresentedFeatures(feature, represented);
  // Without the recognition service, or when it finds nothing represented, the feature stands for
  // itself.
  if (represented.Size() == 0) return features.Append(feature);
  // User features may be nested: one that holds a hole and another user feature yields the hole
  // and then the components of the inner one.
  for (QORBaseUnknown* each : represented)
    Is<QORIUdfFeature>(each) ? CollectFeatures(each, features) : features.Append(each);
}

// One feature that offers dimensioning is enough for the pick to pass. Others in the same pick are
// turned down later by the panel's AddFeature.
bool HasSizes(QORBaseUnknown* picked) {
  QORListValQORBaseUnknown_var features;
  CollectFeatures(picked, features);
  return std::ranges::any_of(features, [](const QORIZEQFeatureDimensioning_var& each) { return each != nullptr; });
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

  host::Panel<QORZEQCmdGenDimensionWnd> panel_{*this};
  QOROwned<QORPathElementAgent> featureAgent_, constraintAgent_, dimensionAgent_;
};

HRESULT QORZEQCmdGenDimension::BuildGraph() {
  featureAgent_ = new QORPathElementAgent("PrtDesignFeaturesSelectionAgent", FeatureTypes(), QORAgentList);
  constraintAgent_ = new QORPathElementAgent("MfParameterSelectionAgent", QORIDimCst::InterfaceName, QORAgentList);
  dimensionAgent_ = new QORPathElementAgent("XOVDimensionSelectionAgent", QORIZEQ::InterfaceName, QORAgentList);
  // The path must also lie within the object in work, because OnFeaturesSelected builds the path
  // of each feature from that part.
  featureAgent_->SetFilter(Filter([this](QORDialogAgent*) {
    return HasSizes(featureAgent_->GetElementValue()) && QORPathInWork(*featureAgent_->GetValue());
  }));
  featureAgent_->SetExplanation(&QORWhyNotInWork);
  AddCSOClient(featureAgent_);

  panel_ = new QORZEQCmdGenDimensionWnd;
  panel_->Build();

  QORDialogState* state = GetInitialState("SelectFeatures");
  using Self = QORZEQCmdGenDimension;
  state->AddDialogAgent(new QORZEQDesignModeAgent);
  On(constraintAgent_, state, state, &Self::OnParameterSelected);
  On(featureAgent_, state, state, &Self::OnFeaturesSelected);
  On(dimensionAgent_, state, state, &Self::OnDimensionSelected);
  panel_.EndsCommandIn({state});
  return S_OK;
}

// The toolbar change made here is taken back by Cancel.
int QORZEQCmdGenDimension::Activate(QORCommand* from, QORNotification* notification) {
  QORZEQPropTBToolbox::ActivateCmdUpdateTB(
      GetEditor(), {"DistanceLengthDimension", "AngleDimension", "RadiusDimension", "DiameterDimension"});
  return QORStateCommand::Activate(from, notification);
}

// Two faces of one feature that come together count once: a second pick would take the feature out again.
void QORZEQCmdGenDimension::OnFeaturesSelected() {
  // Lives for a single selection, so picking the same feature again later still takes it off the
  // list.
  QORSO seen;
  for (const QORPathElement_var& picked : featureAgent_->GetListOfValues()->Paths()) {
    const QORPathElement_var inWork = QORPathInWork(*picked);
    QORListValQORBaseUnknown_var features;
    CollectFeatures(picked->GetLeaf(), features);
    for (QORBaseUnknown* feature : features) {
      const QORPathElement_var path = QORPathOf(feature, inWork);
      if (!seen.Contains(path)) panel_->AddFeature(feature, path);
      seen.AddElement(path);
    }
  }
  // AddFeature changes only the rows, so one refresh after the loop shows them all.
  panel_->RefreshList();
}

// The path of a constraint leads through its feature, which the user didn't mean.
void QORZEQCmdGenDimension::OnParameterSelected() {
  featureAgent_->InitializeAcquisition();
  for (const QORPathElement_var& path : constraintAgent_->GetListOfValues()->Paths())
    panel_->ToggleParameter(path->GetLeaf());
}

// A dimension that has no row in the panel changes nothing; the failure that comes back is
// ignored.
void QORZEQCmdGenDimension::OnDimensionSelected() {
  for (const QORPathElement_var& path : dimensionAgent_->GetListOfValues()->Paths())
    panel_->ToggleDimension(path->GetLeaf());
}

int QORZEQCmdGenDimension::Cancel(QORCommand*, QORNotification*) {
  QORZEQPropTBToolbox::CancelCmdUpdateTB(GetEditor());
  if (!panel_.IsConfirmed()) ExecuteUndoAtEnd();
  // There may be no panel to clean up, for instance when Cancel comes a second time, since the
  // first call lets it go.
  if (!panel_) return 0;
  // Needs the rows and the confirmed state, so it has to come before the panel is released.
  if (panel_.IsConfirmed()) QORZEQUpdateObjectManagement(panel_->GetFirstDimension());
  // Hides the constraints while the rows still refer to them.
  panel_->ResetConstraints();
  panel_ = nullptr;
  return 0;
}

QOR_COMMAND(QORZEQCmdGenDimension, QORStateCommand)
