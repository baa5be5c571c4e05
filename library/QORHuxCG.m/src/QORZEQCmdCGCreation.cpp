/*
 * Runs the dialog for the constructed geometry of one TTRS as a small state machine. Without a
 * TTRS it begins in a context state, where picks of annotations or geometry and the propagations
 * all pass through Designate, which replaces the panel. The first change in the dialog, or the
 * choice of a reference field, leads to the edit state, where the TTRS is fixed. Given a TTRS, the
 * command begins in the edit state with its panel open. Cancel undoes everything unless the dialog
 * was confirmed, and otherwise updates or releases what was picked.
 */
#include "QORZEQCmdCGCreation.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCGToolbox.h"
#include "QORZEQMessageBoxes.h"
#include "annotation/Annotation.h"
#include "component/Registration.h"
#include "services/TTRSServices.h"
#include "services/UIResources.h"
#include "services/WhereSeen.h"

namespace {

constexpr int FlatTTRS = 0, ComposedTTRS = 1;

}  // namespace

QORZEQCmdCGCreation::QORZEQCmdCGCreation(QORITTRS* ttrs, QORBaseUnknown* geometry) : QORZEQCmdCGCreation() {
  ttrs_ = ttrs;
  // A composite is represented by its first component, so it must have at least one. Any other
  // TTRS is its own reference, and a null one leaves the reference null for the first geometry
  // pick to fill.
  referenceTTRS_ = ttrs && ttrs->IsComposite() ? QORITTRS_var(ComponentsOf(ttrs).front()) : ttrs_;
  edited_ = geometry;
}

HRESULT QORZEQCmdCGCreation::BuildGraph() {
  firstPlaneAgent_ = new QORDialogAgent("AgentFirstPlane");
  secondPlaneAgent_ = new QORDialogAgent("AgentSecondPlane");

  // A reference belongs to the same product as the geometry that is edited.
  QORIProduct_var product;
  if (const auto supports = QORService<QORIZEQTTRSServices>()) supports->GetProduct(ttrs_, product.Out());
  planeAgent_ = new QORZEQTTRSAgent(0, product);
  planeAgent_->AddElementTypeList({"QORIMfPlane", "QORIPQNPlane", "QORIRsur", "QORPlane"});
  // Reads ttrs_ at each call, so the filter follows a TTRS that is designated after the graph was
  // built.
  planeAgent_->SetFilter(Filter([this](QORDialogAgent*) { return QORIsSeenBeside(ttrs_, *planeAgent_->GetValue()); }));
  // Stays off until StartPlanePick, so that a pick in the edit state is not taken for a reference
  // that no field has asked for.
  planeAgent_->SetBehavior(QORAgentOff);

  QORDialogState* edit = ttrs_ ? GetInitialState("EditState") : AddDialogState("EditState");
  AddPanelAgents(edit, edit);
  On(planeAgent_, edit, edit, [this] { ActPlanePicked(); });
  ttrs_ ? CreatePanel() : BuildContextState(GetInitialState("ContextState"), edit);
  return S_OK;
}

// Lasts until the dialog changes something: till then, each pick opens it on another TTRS.
void QORZEQCmdCGCreation::BuildContextState(QORDialogState* context, QORDialogState* edit) {
  annotationAgent_ = new QORPathElementAgent("ZEQAgent", QORIZEQ::InterfaceName);
  // An annotation can be picked when its support could carry at least one geometry together with
  // the present reference.
  annotationAgent_->SetFilter(
      Filter([this](QORDialogAgent*) { return IsCGCapable(QORZEQSupportOf(annotationAgent_->GetElementValue())); }));
  On(annotationAgent_, context, context, [this] { ActAnnotationPicked(); });
  geometryAgent_ = new QORZEQTTRSAgent(QORZEQCGToolbox::DesignationMode);
  geometryAgent_->SetBehavior(QORAgentList);
  On(geometryAgent_, context, context, [this] { ActGeometryPicked(); });
  AddCSOClient(geometryAgent_);

  canonicityAgent_ = new QORSktCheckAgent("CanonicityPropagationAgentResource");
  cylindersAgent_ = new QORSktCheckAgent("PatternCylinderPropagationAgentResource");
  spheresAgent_ = new QORSktCheckAgent("PatternSpherePropagationAgentResource");
  threadsAgent_ = new QORSktCheckAgent("PatternCGThreadPropagationAgentResource");
  On(canonicityAgent_, context, context, [this] { ActCanonicityPropagation(); });
  for (QORSktCheckAgent* pattern : {cylindersAgent_.Get(), spheresAgent_.Get(), threadsAgent_.Get()})
    On(pattern, context, context, [this] { ActPatternPropagation(); });
  // The propagations would designate another TTRS, so their buttons go when the context state is
  // left.
  context->AddLeavingAction(Action([this] { OfferPropagation(QORIXOVPropagation::None); }));

  // The dialog sends one of these two to its father before it creates or deletes a geometry. The
  // first change thus ends the choice of the TTRS, and later picks cannot pull the panel away from
  // under the work.
  auto* change = new QORDialogAgent("AgentTransition");
  change->AcceptOnNotify(nullptr, "QORZEQCreateCGPlaneNotif");
  change->AcceptOnNotify(nullptr, "QORZEQCreateCGExceptPlaneNotif");
  On(change, context, edit);
  AddPanelAgents(context, edit);
}

// The reference fields work in both states, since the dialog may open on a plane that exists.
void QORZEQCmdCGCreation::AddPanelAgents(QORDialogState* state, QORDialogState* edit) {
  // From the context state this leads to the edit state too, so asking for a reference also fixes
  // the TTRS.
  On(firstPlaneAgent_, state, edit, [this] { StartPlanePick(false); });
  On(secondPlaneAgent_, state, edit, [this] { StartPlanePick(true); });
  panel_.EndsCommandIn({state});
}

void QORZEQCmdCGCreation::ActAnnotationPicked() {
  QORNoteWhereSeen(*this, *annotationAgent_->GetValue());
  // Propagation starts from the path of a picked geometry, which an annotation does not set, so
  // the buttons of an earlier pick are hidden.
  OfferPropagation(QORIXOVPropagation::None);
  Designate(QORZEQSupportOf(annotationAgent_->GetElementValue()));
}

void QORZEQCmdCGCreation::ActGeometryPicked() {
  oldPath_ = geometryAgent_->GetTheOldPath();
  QORNoteWhereSeen(*this, *oldPath_);
  if (const auto propagation = QORService<QORIXOVPropagation>())
    OfferPropagation(propagation->GetPropagationKind(*oldPath_));
  const QORITTRS_var ttrs = picked_.emplace_back(geometryAgent_->GetValue()->Find<QORITTRS>());
  // Set by the first geometry pick and kept after that. If a cylinder is picked and then
  // propagated to its pattern, ttrs_ becomes the composed TTRS while the reference is still that
  // first cylinder.
  if (!referenceTTRS_) referenceTTRS_ = ttrs;
  Designate(ttrs);
}

void QORZEQCmdCGCreation::OfferPropagation(QORIXOVPropagation::Kind kind) {
  // A cylinder gets this button and its pattern button, a sphere likewise, but a thread gets its
  // pattern button alone.
  canonicityAgent_->ShowInPalette(kind != QORIXOVPropagation::None && kind != QORIXOVPropagation::Thread);
  cylindersAgent_->ShowInPalette(kind == QORIXOVPropagation::Cylinder);
  spheresAgent_->ShowInPalette(kind == QORIXOVPropagation::Sphere);
  threadsAgent_->ShowInPalette(kind == QORIXOVPropagation::Thread);
}

void QORZEQCmdCGCreation::Propagate(QORIXOVPropagation::Mode mode) {
  const auto propagation = QORService<QORIXOVPropagation>();
  QORSO related;
  if (!propagation || FAILED(propagation->Propagate(*oldPath_, mode, related))) return;
  // A single element is the geometry the propagation started from, so there is nothing to
  // designate.
  if (related.GetSize() == 1) return QORZEQInform("InfoNothingElse", "QORZEQCmdAdvisor", "NothingElse");
  const int type = mode == QORIXOVPropagation::Pattern ? ComposedTTRS : FlatTTRS;
  QORITTRS_var ttrs;
  // Entered in picked_ before Designate judges it, so that Cancel also reaches a TTRS that is
  // refused.
  if (SUCCEEDED(geometryAgent_->GetTTRS(&related, ttrs.Out(), type))) Designate(picked_.emplace_back(ttrs));
}

void QORZEQCmdCGCreation::Designate(QORITTRS* ttrs) {
  // The old panel goes first, so a TTRS that is refused leaves no dialog open; ttrs_ then keeps
  // its former value.
  panel_ = nullptr;
  if (!IsCGCapable(ttrs)) return;
  ttrs_ = ttrs;
  CreatePanel();
}

// A TTRS on which nothing can be built opens the dialog too, which says so.
bool QORZEQCmdCGCreation::IsCGCapable(const QORITTRSCGCapability_var& ttrs) const {
  // Stops at the first code that can be built. Codes outside this range of the enumeration are not
  // tried, and a null TTRS gives false.
  for (int code = QORConePoint; ttrs && code <= QORIntersectionCircle; ++code)
    if (ttrs->CanBuild(QORConstructionCode(code), referenceTTRS_)) return true;
  return false;
}

void QORZEQCmdCGCreation::CreatePanel() {
  panel_ = new QORZEQWndCGCreation(ttrs_, referenceTTRS_, edited_);
  // Must come before the selectors are asked for, since Build makes the frames they belong to.
  // Each new panel has new selectors, so the agents are connected again each time.
  panel_->Build();

  const auto await = [](QORDialogAgent* agent, QORZEQCGFrameSelect* field) {
    agent->AcceptOnNotify(field->GetSelectorList(), field->GetSelectorList()->GetListSelectNotification());
  };
  await(firstPlaneAgent_, panel_->GetPlaneRefSelector());
  await(firstPlaneAgent_, panel_->GetPlaneFirstRefSelector());
  await(secondPlaneAgent_, panel_->GetPlaneSecondRefSelector());
  panel_->SetVisibility(QORDlgShow);
}

void QORZEQCmdCGCreation::StartPlanePick(bool isSecond) {
  // Both fields share planeAgent_, so ActPlanePicked needs this flag to know which one the pick is
  // for.
  picksSecondPlane_ = isSecond;
  planeAgent_->SetBehavior(QORAgentOn);
}

void QORZEQCmdCGCreation::ActPlanePicked() {
  const QORITTRS_var reference = picked_.emplace_back(planeAgent_->GetValue()->Find<QORITTRS>());
  if (CheckPlaneReference(reference)) panel_->SetPlaneReference(picksSecondPlane_, reference);
  // One request allows one pick, even a refused one; for another try the user selects the field
  // again.
  planeAgent_->SetBehavior(QORAgentOff);
}

bool QORZEQCmdCGCreation::CheckPlaneReference(QORITTRS* picked) const {
  // There must be a plane to give the reference to, and that plane cannot refer to itself. The
  // class test is a range, so it depends on the order of the enumerators between cylindrical and
  // revolute.
  const QORITTRS_var own = OwnTTRSOf(panel_->GetPlaneCG());
  return own && own != picked && ClassOf(picked) >= QORClassCylindrical && ClassOf(picked) <= QORClassRevolute;
}

int QORZEQCmdCGCreation::Cancel(QORCommand*, QORNotification* notification) {
  const auto end = QORStateCancelNotification::TypeOf(notification);
  if (end != QORStateCancelNotification::EditorClosed) QORZEQHighlightOnly({});
  // Completion alone is not enough, the panel must be confirmed as well. A closed editor also ends
  // here, with its highlighting left alone.
  if (end != QORStateCancelNotification::Completed || !panel_.IsConfirmed()) {
    ExecuteUndoAtEnd();
    return 0;
  }
  // The TTRS may have come from an annotation or from the constructor, and would then be missing
  // from the list.
  picked_.push_back(ttrs_);
  for (const QORITTRS_var& ttrs : picked_) QORZEQCGToolbox::UpdateOrRelease(ttrs);
  QORZEQUIResourcesServices::UpdateManagement(ttrs_, nullptr);
  return 0;
}

QOR_COMMAND(QORZEQCmdCGCreation, QORStateCommand)
