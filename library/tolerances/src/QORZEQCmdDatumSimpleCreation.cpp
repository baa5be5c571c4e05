/*
 * Runs the creation of a datum and the editing of one through the same panel. In creation the base
 * sequence calls back for the annotation, its drawing and the panel; in edition the datum exists
 * and the constructor opens the panel itself. BuildGraph then connects the panel's controls with
 * agents that all return to MainState, so the dialog can be worked until it is closed. Picks go to
 * one agent at a time, and the optional reference frames are made and deleted as their buttons
 * change.
 */
#include "QORZEQCmdDatumSimpleCreation.h"

#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDatumAndTargetWind.h"
#include "QORZEQDatumTargetWind.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQEditorUIServices.h"
#include "QORZEQLabels.h"
#include "QORZEQMessageBoxes.h"
#include "QORZEQTolZoneFrame.h"
#include "annotation/Set.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "drafting/Text.h"
#include "services/Placement.h"
#include "services/TTRSAgent.h"

namespace {

constexpr const char* Name = "QORZEQCmdDatumSimpleCreation";

// The tree itself counts as part of it, and components are searched to any depth. The tree must
// not be null.
bool IsInTTRSTree(QORBaseUnknown* tree, QORITTRS* ttrs) {
  return tree->IsEqual(ttrs) ||
         std::ranges::any_of(ComponentsOf(tree), [&](QORBaseUnknown* branch) { return IsInTTRSTree(branch, ttrs); });
}

}  // namespace

// Only stores what was selected; the datum is made in BuildGraph. Without a mode it is 0.
QORZEQCmdDatumSimpleCreation::QORZEQCmdDatumSimpleCreation(QORITTRS* support, QORBaseUnknown* attachment,
                                                           const int* datumMode, QORCommandMode commandMode)
    : QORZEQCmdCreationSequence(QORZEQModeAdvisor, commandMode), datumMode_(datumMode ? *datumMode : 0) {
  SetResourceIdentifier(Name);
  Support = support;
  AttachmentElement = attachment;
}

QORZEQCmdDatumSimpleCreation::QORZEQCmdDatumSimpleCreation(QORIZEQDatum* datum)
    : QORZEQCmdCreationSequence(QORZEQModeEdition) {
  SetResourceIdentifier(Name);
  Annotation = datum;
  Set = Ask(Annotation, &QORIZEQ::GetSet);
  // Fails when the annotation is no datum, and the command then goes away by itself instead of
  // staying without a panel.
  if (FAILED(CreatePanel())) RequestDelayedDestruction();
}

QORZEQCmdDatumSimpleCreation::~QORZEQCmdDatumSimpleCreation() {
  if (panel_) QORZEQHighlightOnly({});
}

// The graph

HRESULT QORZEQCmdDatumSimpleCreation::BuildGraph() {
  const HRESULT result = QORZEQCmdCreationSequence::BuildGraph();
  // The creation has to come before the panel is used below, because it is what brings panel and
  // annotation into being. In edition both are there already.
  if (Mode != QORZEQModeEdition) AttachmentElement ? DoActionWithZEQ() : DoAction();
  if (panel_ && !Annotation->IsNull()) {
    AddOption({"SimpleDRF", QORZEQDatumAndTargetWind::SimpleDRFSetting, 1, panel_->GetSimpleDRFButton()});
    AddOption({"SystemDRF", QORZEQDatumAndTargetWind::SystemDRFSetting, 3, panel_->GetSystemDRFButton()});
    AddDirectionAgents();
    AddTargetAgents();
    // Without a direction field planeAgent_ is null, and this switches picking off.
    GivePicksTo(planeAgent_);
  }
  return result;
}

// The transition leads from MainState back to it, so the action can run any number of times.
void QORZEQCmdDatumSimpleCreation::RunOnNotify(const char* name, QORCommand* sender, QORNotification* notification,
                                               std::function<void()> act) {
  auto* agent = new QORDialogAgent(name);
  agent->AcceptOnNotify(sender, notification);
  On(agent, MainState, MainState, act);
}

// What is picked must serve the datum's own set, which need not be the one in work.
QORZEQTTRSAgent* QORZEQCmdDatumSimpleCreation::AddPickAgent(QORDiaAction action) {
  auto* agent = new QORZEQTTRSAgent(0, Ask(Set, &QORIXOVSet::GetProduct));
  On(agent, MainState, MainState, std::move(action));
  return agent;
}

// With null, picks are lost.
void QORZEQCmdDatumSimpleCreation::GivePicksTo(QORZEQTTRSAgent* agent) {
  // Agents that haven't been made are skipped. Switching all the others off keeps one pick from
  // being taken twice.
  for (QORZEQTTRSAgent* each : {planeAgent_, targetAgent_})
    if (each) each->SetBehavior(each == agent ? QORAgentOn : QORAgentOff);
  MainState->SetResourceID(!agent ? "PanelState" : agent == planeAgent_ ? "DirectionState" : "TargetState");
}

// The creation

HRESULT QORZEQCmdDatumSimpleCreation::GetStyleType(QORListValQORUnicodeString& names) {
  names.Append("DatumFeature");
  return S_OK;
}

HRESULT QORZEQCmdDatumSimpleCreation::GetProjectModFromSel(QORPathElement* path, int& mode, int flag) {
  return QORZEQEditorUIServices::GetProjectModFromSel(path, mode, flag);
}

QORIZEQ* QORZEQCmdDatumSimpleCreation::CreateZEQ(QORIZEQFactory* factory) {
  QORIZEQ_var datum = Ask(factory, &QORIZEQFactory::CreateDatum);
  // The factory is the set itself when it also offers the set services. Only a profile datum is
  // registered with it.
  if (const QORIZEQSetServices_var set = factory; set && datumMode_ == ProfileDatum) set->RegisterDatum(datum);
  // Detach hands the reference to the caller; otherwise the smart pointer would give it up on
  // return.
  return datum.Detach();
}

HRESULT QORZEQCmdDatumSimpleCreation::CreateDimVisuWitDimUI(QORIXOVSet* set, QORIProduct* product, int type,
                                                            int subtype, QORIZEQ** dimension) {
  return QORZEQDimensionUIServices().CreateDimensionWithoutAnnotation(
      set, product, Support, true, QORZEQDimensionType(type), QORZEQLinearDimensionSubType(subtype), dimension);
}

QORIDftAnnotation* QORZEQCmdDatumSimpleCreation::CreateDftAnnot(QORIDrwAnnotationFactory* factory,
                                                                QORMathPoint2D& anchor, QORMathPoint2D& placement) {
  // "A" stays when the set has no proposal to make. The label goes to the datum and to its symbol
  // alike, so it must be settled before the symbol is created.
  QORUnicodeString label = "A";
  if (const QORIZEQSetServices_var set = Set) set->ProposeDatumLabel(Annotation, &label);
  QORIZEQDatum_var(Annotation)->SetLabel(label.Wide().c_str());
  QORIDrwDatumFeature_var symbol;
  factory->CreateDatumFeature(anchor, placement, label, symbol.Out());
  return QORIDftAnnotation_var(symbol).Detach();
}

HRESULT QORZEQCmdDatumSimpleCreation::OverloadToolbar() {
  AnchorAsSymbol(Annotation);
  return OkIf(Annotation);
}

void QORZEQCmdDatumSimpleCreation::AnchorAsSymbol(QORBaseUnknown* annotation) {
  constexpr int SymbolAnchorKind = 5;
  if (const QORIDrwTextProperties_var look = annotation) look->SetAnchorKind(SymbolAnchorKind);
}

// The dialog

HRESULT QORZEQCmdDatumSimpleCreation::CreatePanel() {
  const QORIZEQDatum_var datum = Annotation;
  if (!datum) return E_FAIL;
  panel_ = new QORZEQDatumAndTargetWind(datum, Mode != QORZEQModeEdition);
  Panel = panel_;
  panel_->SetVisibility(QORDlgShow);
  return S_OK;
}

bool QORZEQCmdDatumSimpleCreation::ConfirmPanel() {
  if (panel_->LacksDirection()) {
    panel_->ShowPrismOrCompDatumWarning();
    return false;
  }
  // A frame that was made while the datum bore another one's label has found that other one.
  for (const FrameOption& option : options_)
    if (!std::ranges::count(ItemsOf(Ask(option.frame, &QORIZEQReferenceFrame::GetDatumList)),
                            QORBaseUnknown_var(Annotation)))
      NameDatumsIn(option);
  return true;
}

int QORZEQCmdDatumSimpleCreation::Cancel(QORCommand* from, QORNotification* notification) {
  // Supports of picks that were undone are released here, before the base class ends the command.
  for (const TargetPick& pick : undonePicks_) QORZEQReleaseSupports({pick.geometry});
  return QORZEQCmdCreationSequence::Cancel(from, notification);
}

// Reference frames

void QORZEQCmdDatumSimpleCreation::AddOption(FrameOption added) {
  if (!added.button) return;
  // Followed once right away, so that a button which is already checked has its frame without a
  // click.
  FollowOption(options_.emplace_back(added));
  // The action keeps the index and not a reference, which could go stale when a further option is
  // added.
  RunOnNotify(added.agent, added.button, added.button->GetChkBModifyNotification(), [this, at = options_.size() - 1] {
    FrameOption& option = options_[at];
    FollowOption(option);
    const int isOn = option.button->IsChecked();
    if (auto* settings = QORSettingRepository::GetRepository(QORZEQDatumAndTargetWind::Repository))
      settings->WriteSetting(option.setting, &isOn);
  });
}

void QORZEQCmdDatumSimpleCreation::FollowOption(FrameOption& option) {
  // The supports are read while the frame still exists and released only after it is deleted, when
  // it no longer uses them.
  const auto supports = ItemsOf(Ask(option.frame, &QORIZEQ::GetTTRSList));
  if (option.frame && AnnotationServices) AnnotationServices->Delete(option.frame);
  QORZEQReleaseSupports(supports);
  // An unchecked button leaves no frame, and NameDatumsIn then does nothing.
  option.frame = option.button->IsChecked() ? Ask(Set, &QORIZEQFactory::CreateReferenceFrame) : nullptr;
  NameDatumsIn(option);
}

// The new datum is the last of its set.
void QORZEQCmdDatumSimpleCreation::NameDatumsIn(const FrameOption& option) {
  const std::vector<QORBaseUnknown_var> datums = panel_->GetSetDatums();
  // With too few datums the boxes stay as they are: a frame for 3 isn't filled from 2.
  if (!option.frame || std::ssize(datums) < option.datumCount) return;
  QORZEQBoxes boxes;
  // Takes the last datums in their order: of A to E, a frame for 3 gets C, D and E.
  std::transform(datums.end() - option.datumCount, datums.end(), boxes.begin(), QORZEQLabelOf);
  QORZEQSetBoxes(option.frame, boxes);
}

// The direction

void QORZEQCmdDatumSimpleCreation::AddDirectionAgents() {
  QORZEQTolZoneFrame* frame = panel_->GetDirectionFrame();
  if (!frame) return;
  QORDlgSelectorList* field = frame->GetSelector();
  QORDlgPushButton* clear = frame->GetCheckSelectionButton();
  // The actions read planeAgent_ when they run, so it may be created after them.
  RunOnNotify("SelectionPlane", field, field->GetListSelectNotification(), [this] { GivePicksTo(planeAgent_); });
  RunOnNotify("CheckSelection", clear, clear->GetPushBActivateNotification(), [this] {
    panel_->ClearDirection();
    GivePicksTo(planeAgent_);
  });
  planeAgent_ = AddPickAgent(Action(&QORZEQCmdDatumSimpleCreation::ActDirectionPlane));
  planeAgent_->AddElementTypeList(
      {"QORIMfPlane", "QORIPQNPlane", "QORIRsur", "QORPlane", "QORIZEQPlane", "QORIZEQCylinder", "QORIZEQPoint"});
}

// The old highlight goes first, whatever the outcome. SetDirection is tried only on a plane that
// passed the check, so each failure has its own warning, and the panel shows the direction only
// once the datum has accepted it.
void QORZEQCmdDatumSimpleCreation::ActDirectionPlane() {
  const QORITTRS_var plane = planeAgent_->GetElementValue();
  QORZEQHighlightOnly({});
  if (!CheckDirectionPlane(plane))
    QORZEQWarn("SelectedPlaneInvalid", "QORZEQCommand", "QORZEQ.SelectedPlaneInvalid");
  else if (FAILED(QORIZEQDatum_var(Annotation)->SetDirection(plane)))
    QORZEQWarn("TTRSIsAllReadyIncluded", Name, "QORZEQCmdDatumSimpleCreation.TTRSIsAllReadyIncluded",
               "QORZEQCmdDatumSimpleCreation.TTRSIsAllReadyIncludedMessage");
  else
    panel_->ShowDirection();
  // Done on every path, as the picked support was needed only for this call.
  QORZEQReleaseSupports({plane});
}

// A point, an axis or a plane that is no part of the datum and adds something to it.
bool QORZEQCmdDatumSimpleCreation::CheckDirectionPlane(QORITTRS* plane) const {
  // Without a support there is nothing to direct, and the later tests rely on having one. A plane
  // that is a component of a composite support is refused by the tree search, before the datum is
  // asked.
  const QORITTRS_var support = Ask(Annotation, &QORIZEQSingleTTRS::GetTTRS);
  return support && ClassOf(plane) <= QORClassPlanar && !IsInTTRSTree(support, plane) &&
         SUCCEEDED(QORIZEQDatumMode_var(Annotation)->CheckRelation(plane));
}

QOR_CLASS(QORZEQCmdDatumSimpleCreation, QORZEQCmdCreationSequence)
