/*
 * Runs the quick-dimension command from the search for a view to the clean-up at its end. Picks
 * reach it through the selection engine, DimensionFactory makes a dimension on the TTRS they give,
 * and Cancel then completes the results or has them undone. Activation comes first, because it
 * records in choosesView_ and ownViews_ whether the first dimension may still change its view.
 * lastAnnotation_ links the making of a dimension to the deletion of the one before it, until
 * SelectionProcessed clears it.
 */
#include "QORZEQQuickDimCmd.h"

#include "QORZEQAnn3D2DSelection.h"
#include "QORZEQDimAgent.h"
#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionToolbox.h"
#include "QORZEQMessageBoxes.h"
#include "QORZEQQuickDimSelectionEngine.h"
#include "QORZEQSemanticUpgrade.h"
#include "annotation/DimensionDepth.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "dialog/Windows.h"
#include "drafting/AmbiguityAgent.h"
#include "drafting/DraftingView.h"
#include "services/ContextServices.h"
#include "services/Options.h"
#include "services/Placement.h"
#include "services/Toolbar.h"
#include "services/UIResources.h"

namespace {

using Toolbox = QORZEQDimensionToolbox;

// Whether the geometry leaves the depth of its dimension open, so that the pick may choose it.
bool ZFromSelection(QORITTRS* ttrs, const QORMathVector& normal) {
  switch (ClassOf(ttrs)) {
    case QORClassPlanar: return true;
    case QORClassComplex: {
      const std::vector<QORBaseUnknown_var> members = ComponentsOf(ttrs);
      const auto leavesOpen = [&](const QORITTRS_var& member) { return ZFromSelection(member, normal); };
      // Only a composite of exactly two members is judged by them, and both must leave the depth
      // open: a plane with a cylinder whose axis lies in the dimension's plane gives false.
      // Another complex TTRS gives true unexamined.
      return !ttrs->IsComposite() || members.size() != 2 || std::ranges::all_of(members, leavesOpen);
    }
    case QORClassCylindrical:
    case QORClassPrismatic:
    case QORClassRevolute: {
      const auto geometry = QORZEQDimensionSupports::GeometryOf(ttrs);
      QORMathLine line;
      // With the normal (0,0,1), an axis (0,0,1) leaves the depth open, while an axis (1,0,0) is
      // square to the normal and fixes it. A torus, or geometry that yields no line, counts as
      // fixed.
      return CanonicityOf(ttrs) != QORCanonicityTorus && geometry && SUCCEEDED(geometry->FillLine(line)) &&
             !normal.IsOrthogonal(line.GetDirection());
    }
    default: return false;
  }
}

// Only the status for an unsuitable plane makes a dimension unreadable; one with some other status
// passes.
bool IsReadable(QORIZEQ* dimension) { return Toolbox::ComputeZEQStatus(dimension) != QORZEQPlaneUnsuitable; }

void CheckAndShowWarningMessage(QORIZEQ* dimension) {
  if (IsReadable(dimension)) return;
  QORZEQWarn("ViewCreatedOrChanged", "QORZEQQuickDimCmd", "ZEQRuleAnnotationPlane.");
}

}  // namespace

// Whether to upgrade is settled once, when the command is made. With `readSettings` false the
// options aren't asked, and CompleteDimensions then tries no upgrade.
QORZEQQuickDimCmd::QORZEQQuickDimCmd(QORDrwDimMode*, QORCommandMode commandMode, bool readSettings)
    : QORQuickDimCmdExt("QORZEQQuickDimCmd", commandMode),
      upgradeNeeded_(readSettings && QORZEQSemanticUpgrade::IsUpgradeNeeded()) {}

int QORZEQQuickDimCmd::Activate(QORCommand* from, QORNotification* notification) {
  // A non-zero status of the base class ends the activation before a view can be created.
  if (const int status = QORQuickDimCmdExt::Activate(from, notification)) return status;
  const bool hasPlane = SUCCEEDED(CheckAnnotationPlane());
  if (!hasPlane) Abort();
  QORZEQPropTBToolbox::ActivateCmdUpdateTB(GetEditor(), QORListValQORUnicodeString());
  // Gives 0 when there is a view and 1 when there is none, the same sense as the status returned
  // above.
  return !hasPlane;
}

HRESULT QORZEQQuickDimCmd::CheckAnnotationPlane() {
  QORIView_var chosen;
  // This must come before ActiveOrNewView, which may make a view active: asked afterwards, the
  // search could find that view, and choosesView_ would stay false.
  if (FAILED(DimensionServices.FindWorkingView(chosen.Out()))) choosesView_ = true;
  bool created = false;
  const QORIZEQView_var view = Toolbox::ActiveOrNewView(GetEditor(), &created);
  // Only a created view is remembered. One that was there and merely became active must not be
  // deleted by Cancel when it is empty.
  if (created) ownViews_.push_back(view);
  return OkIf(view);
}

QORQuickDimSelectionEngineExt* QORZEQQuickDimCmd::CreateSelectionEngine() {
  return new QORZEQQuickDimSelectionEngine(*this);
}

QORDbc3PtsAmbiguityAgent* QORZEQQuickDimCmd::Create3PtsAmbiguityAgent() {
  return new QORHux3PtsAmbiguityAgent("_lineUpAgent");
}

QORZEQQuickDimSelectionEngine* QORZEQQuickDimCmd::Engine() const {
  // The cast isn't checked, so a subclass that overrides CreateSelectionEngine must still return a
  // descendant of QORZEQQuickDimSelectionEngine.
  return static_cast<QORZEQQuickDimSelectionEngine*>(SelectionEngine.Get());
}

void QORZEQQuickDimCmd::KeepTypes(QORRawCollint& types, std::initializer_list<QORDrwDimType> wanted) {
  // The list is emptied and then refilled: if it offers distance, angle and radius, and radius,
  // distance and slope are wanted, it ends as radius, distance.
  const QORRawCollint offered = std::exchange(types, QORRawCollint());
  for (const QORDrwDimType type : wanted)
    if (offered.Locate(type)) types.Append(type);
}

// The dimension

QORZEQDimensionType QORZEQQuickDimCmd::GetDimensionType() const {
  // Follows the drafting type of the latest DimensionFactory call; before the first one that is a
  // distance, hence linear.
  return draftingType_ == QORDrwDimAngle || draftingType_ == QORDrwDimSlope ? QORZEQAngularDimension
                                                                            : QORZEQLinearDimension;
}

auto QORZEQQuickDimCmd::Virtual_InitMeasuringMode() -> MeasuringModes {
  // Horizontal and vertical measuring bring the matching representation with them; the other modes
  // leave the representation at its default.
  switch (const QORDrwDimMeasuringMode mode = Default_LastSelectedSwitch()) {
    case QORDrwDimHorizontal: return {mode, QORDrwDimRepHorizontal};
    case QORDrwDimVertical: return {mode, QORDrwDimRepVertical};
    default: return {mode};
  }
}

// A radius is a half already; a thread, and a diameter between two outlines, are shown whole.
bool QORZEQQuickDimCmd::MayBeHalf(QORDrwDimType type) const {
  // The comparison relies on the radius types standing together in the enumeration. A type
  // inserted between these two would lose its half as well.
  if (type >= QORDrwDimRadius && type <= QORDrwDimRadiusEdge) return false;
  const QORZEQLinearDimensionSubType subtype = GetLinearDimensionSubType();
  return subtype == QORZEQDistanceSubType || (subtype == QORZEQDiameterSubType && type != QORDrwDimDistance);
}

QORIDrwDimDimension_var QORZEQQuickDimCmd::DimensionFactory(const QORMathPoint2D* location, QORDrwDimType type) {
  // Must be set before Make, which asks GetDimensionType, and that reads this field.
  draftingType_ = type;
  const QORITTRS_var ttrs = Engine()->GetTTRS();
  QORIDrwDimDimension_var made = Make(location, type, ttrs);
  if (!made) return nullptr;
  // Made anew, it stands in the view as it would if that had been there from the start.
  if (ChangeViewFor(QORIZEQ_var(made))) {
    // Read only now, since ChangeViewFor has either turned the view or put another into
    // CurrentView.
    const QORMathPlane plane = QORZEQQuickDimSelectionEngine::GetViewPlane(CurrentView);
    const std::optional<QORMathPoint>& picked = Engine()->GetSelectingPoint();
    // The old location is in the coordinates of the former plane, so it is worked out again from
    // the picked point in space. Without a location or a pick the origin stands in.
    const QORMathPoint2D moved = location && picked ? plane.To2D(*picked) : QORMathPoint2D();
    // The records must look from the new view before Make uses them again.
    for (QORAnnSelection* record : Selections()) record->LookFrom(CurrentView);
    // The first attempt is deleted before the second is made; if that fails, no dimension is left
    // and null is returned.
    QORZEQDimensionUIServices::DeleteDimension(QORIZEQ_var(made));
    made = Make(location ? &moved : nullptr, type, ttrs);
    if (!made) return nullptr;
  }

  // Linear is what the modes hold until the user chooses; an arc is then drawn round its centre.
  if ((type == QORDrwDimLengthCurvilinear || type == QORDrwDimLengthOfArc) &&
      Modes.representation != QORDrwDimRepLinear)
    QORIDrwDimDimensionMdl_var(made)->SetRepresentationMode(Modes.representation);
  const QORIZEQ_var dimension = made;
  PlaceAlongViewNormal(*dimension, ttrs);
  DimensionCreated(dimension);
  // Comes after any change of view, so the user is warned only when the final dimension is still
  // unreadable.
  CheckAndShowWarningMessage(dimension);
  return made;
}

QORIDrwDimDimension_var QORZEQQuickDimCmd::Make(const QORMathPoint2D* location, QORDrwDimType type, QORITTRS* ttrs) {
  // Accumulation applies to distances alone, and a half needs both the option and a type that
  // allows it. Without a location the definition carries none.
  const QORDimDefinition definition{.location = location ? std::optional(*location) : std::nullopt,
                                    .measuringMode = MeasuringModeFor(type),
                                    .cumulate = CumulateMode == Cumulated && type == QORDrwDimDistance,
                                    .half = ReadCreateHalfDim() && MayBeHalf(type)};
  const bool semantic = IsCreatingSemanticDimension();
  QORIDrwDimDimension_var made;
  if (FAILED(DimensionServices.DimensionFactory(CurrentView, Selections(), ttrs, semantic, GetDimensionType(),
                                                GetLinearDimensionSubType(), &definition, type, made.Out(), semantic)))
    return nullptr;
  return made;
}

// When the user has chosen no view, the first dimension goes into one that can show it.
bool QORZEQQuickDimCmd::ChangeViewFor(QORIZEQ* dimension) {
  // While there is a preview, a list of one still counts as the first dimension; without a preview
  // the list must be empty.
  const bool isFirst = CreatedDimensions.size() == (HasPreview() ? 1 : 0);
  if (!choosesView_ || !isFirst) return false;
  const QORIXOVSet_var set = Ask(dimension, &QORIZEQ::GetSet);
  // A view that the command made, and that is the only one of its set, is turned instead of adding
  // another. Only S_OK means that it has changed; on another result the dimension stays as made.
  if (!ownViews_.empty() && Ask(set, &QORIXOVSet::GetViewList)->GetCount() == 1)
    return QORZEQDimensionUIServices::TurnToViewer(ownViews_.front(), dimension) == S_OK;
  if (IsReadable(dimension)) return false;
  QORIZEQView_var view;
  bool created = false, activated = false;
  // When the search fails the dimension stays where it is, and DimensionFactory warns if it can't
  // be read there.
  if (FAILED(DimensionServices.SearchConvenientView(dimension, view.Out(), &created, &activated, false))) return false;
  if (created) ownViews_.push_back(view);
  // The engine gets the view first and CurrentView is read back from it, so that later picks and
  // the remade dimension share one view.
  Engine()->SetView(QORIView_var(Ask(view, &QORIZEQView::GetDraftingView)));
  CurrentView = Engine()->GetView();
  return true;
}

void QORZEQQuickDimCmd::PlaceAlongViewNormal(QORIZEQ& dimension, QORITTRS* ttrs) {
  const QORIZEQDrawable_var drawable = &dimension;
  const std::optional<QORMathPoint>& picked = Engine()->GetSelectingPoint();
  QORMathPlane plane;
  drawable->GetPlane(&plane);
  // The depth of a predecessor wins over the pick, so a replaced dimension keeps its place. The
  // pick counts only when no such depth can be had and the geometry leaves it open; otherwise the
  // depth from creation stays.
  if (double depth = 0; Predecessor() && SUCCEEDED(QORIZEQDrawable_var(Predecessor())->GetDepth(&depth)))
    drawable->SetDepth(depth);
  else if (picked && !QORGetEnv("HPZ_Disable_Set_Dim_Z") && ZFromSelection(ttrs, plane.GetNormal()))
    QORIXOVDimControlZ_var(&dimension)->SetZ(*picked);
}

void QORZEQQuickDimCmd::DestroyDimension(QORIDrwDimDimension* dimension) {
  // The newest dimension becomes the heir of the deleted one. Once the picks are processed
  // lastAnnotation_ is null, and a dimension deleted then has no successor.
  Toolbox::Replace(QORIZEQ_var(dimension), lastAnnotation_);
}

QORDimAgentExt* QORZEQQuickDimCmd::ManipAgent_Create(unsigned style) {
  return new QORZEQDimAgent(CurrentDimension, style, QORZEQDimAgent::InCommand);
}

void QORZEQQuickDimCmd::PutElemIntoCSO(QORBaseUnknown* object) {
  if (const auto context = QORService<QORIZEQContextServices>()) context->Select(object, GetEditor());
}

void QORZEQQuickDimCmd::SelectionProcessed() {
  const QORIZEQDrawable_var preview = CurrentDimension;
  if (QORMathPlane plane; preview && SUCCEEDED(preview->GetPlane(&plane))) Engine()->IndicateIn(plane);
  // Emptied before the selected elements are highlighted, or those of earlier picks would stay
  // lit.
  if (GetEditor()) GetEditor()->GetHSO()->Empty();
  PutSelectedObjectsInHSO();
  // From here on a deletion must not pass its name and links to this dimension.
  lastAnnotation_ = nullptr;
}

void QORZEQQuickDimCmd::PutSelectedObjectsInHSO() {
  const auto context = QORService<QORIZEQContextServices>();
  for (const QORZEQAnn3D2DSelection_var record : Selections())
    if (QORITTRS_var ttrs; context && SUCCEEDED(record->GetSelectedElement(ttrs.Out())))
      context->HighlightTTRS(ttrs, GetEditor());
}

void QORZEQQuickDimCmd::ReadDimLinePosDist(double& distance) {
  using Options = QORIZEQEditorUIXOVSettingAtt;
  // Without the options controller the caller's distance stays as it was.
  if (const auto options = QORComponent<Options>(Options::Controller))
    options->GetDoubleOption("DimLinePosValue", &distance);
}

// Make combines this with MayBeHalf, so a radius isn't halved even when the option is on.
bool QORZEQQuickDimCmd::ReadCreateHalfDim() { return QORBooleanOption("CreateHalfDim", false); }
bool QORZEQQuickDimCmd::ReadSketcherMode() { return QORBooleanOption("DimSketch", true); }
bool QORZEQQuickDimCmd::ReadLineUpEnds() { return QORBooleanOption("DimLineUpEnds", false); }
bool QORZEQQuickDimCmd::ReadAlignCumulValues() { return QORBooleanOption("DrwLineUpCumulVal", true); }
bool QORZEQQuickDimCmd::ReadAlignStackValues() { return QORBooleanOption("DrwLineUpStackVal", false); }
bool QORZEQQuickDimCmd::ReadAlignAutoFunnel() { return QORBooleanOption("DrwLineUpAutoFunnel", false); }
bool QORZEQQuickDimCmd::ReadDimLinePosAssoc() { return QORBooleanOption("DimLinePosRelative", false); }
bool QORZEQQuickDimCmd::ReadOverrun() { return QORBooleanOption("ORunCre", false); }
bool QORZEQQuickDimCmd::ReadBlanking() { return QORBooleanOption("BlankingCre", false); }
bool QORZEQQuickDimCmd::ReadTextBefore() { return QORBooleanOption("BeforeCre", false); }
bool QORZEQQuickDimCmd::ReadTextAfter() { return QORBooleanOption("AfterCre", false); }
bool QORZEQQuickDimCmd::ReadMoveValue() { return QORBooleanOption("MoveValueCre", false); }
bool QORZEQQuickDimCmd::ReadMoveDimLine() { return QORBooleanOption("MoveDimLineCre", false); }
bool QORZEQQuickDimCmd::ReadMove2dPart() { return QORBooleanOption("Move2dPartCre", false); }
bool QORZEQQuickDimCmd::ReadDimLeader() { return QORBooleanOption("MoveLeaderCre", false); }

// The end

int QORZEQQuickDimCmd::Cancel(QORCommand* from, QORNotification* notification) {
  QORZEQPropTBToolbox::CancelCmdUpdateTB(GetEditor());
  if (GetEditor()) GetEditor()->GetHSO()->Empty();
  const bool isForAnother = GetStartMode() == QORCommandModeBeside;
  // A command that runs beside another is not treated as broken off, whatever the notification
  // says.
  const bool brokenOff =
      !isForAnother && QORStateCancelNotification::TypeOf(notification) != QORStateCancelNotification::Completed;
  // Copied before the base class ends, so that the result doesn't depend on what its Cancel does
  // to the list.
  dimensions_.assign(CreatedDimensions.begin(), CreatedDimensions.end());
  const int status = QORQuickDimCmdExt::Cancel(from, notification);

  // The first dimension has found another one.
  for (const QORIZEQView_var& view : ownViews_)
    if (!view->HoldsAnnotations()) QORService<QORIZEQPlacement>()->Delete(view);
  // Without a dimension, the set and the view that were made for it go too.
  if (brokenOff || IsCmdCanceled() || (IsInCreation() && dimensions_.empty())) ExecuteUndoAtEnd();
  // Skipped when an undo is already ordered. It may order one itself, which is why IsUndoneAtEnd
  // is asked again below.
  if (!IsUndoneAtEnd() && !IsCreatingSemanticDimension()) CompleteDimensions();
  if (IsUndoneAtEnd()) {
    // GetDimensions must not hand out dimensions that the undo takes away.
    dimensions_.clear();
    return status;
  }
  QORZEQUIResourcesServices::UpdateManagement(nullptr, QORSetInWork());
  return status;
}

void QORZEQQuickDimCmd::CompleteDimensions() {
  const QORZEQSemanticUpgrade upgrade;
  for (QORIZEQ_var& dimension : dimensions_) {
    if (const QORIZEQ_var semantic = upgradeNeeded_ ? upgrade.Of(dimension) : nullptr) {
      // Replaces the entry in dimensions_, since the upgrade has deleted the former dimension.
      PutElemIntoCSO(dimension = semantic);
    } else if (!upgradeNeeded_ || upgrade.IsNonSemanticAllowed()) {
      // Reached when no upgrade was wanted, or when it failed and the options still allow a
      // non-semantic dimension.
      QORZEQDimensionUIServices::DefineGenerativeParameters(dimension, nullptr);
    } else {
      QORZEQSemanticUpgrade::SendUpgradeErrorMsg(dimension);
      // One forbidden dimension undoes the whole command, including those upgraded earlier in the
      // loop.
      return ExecuteUndoAtEnd();
    }
  }
}

QOR_COMMAND(QORZEQQuickDimCmd, QORQuickDimCmdExt)
