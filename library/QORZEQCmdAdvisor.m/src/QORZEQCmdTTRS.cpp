/*
 * Works out which TTRS a selection stands for and posts the result through the editor's callback
 * manager. Activate copies the editor's selection into selection_, the single state of the graph
 * accepts at once, ComputeTTRS fills analysis_ step by step, and Cancel sends it if the command
 * has completed. Runs are requested by way of the editor's default command: Schedule puts this
 * command there, Activate takes it out again. The steps of ComputeTTRS depend on their order,
 * since the later ones read what earlier ones have left in analysis_.
 */
#include "QORZEQCmdTTRS.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCmdTTRSNotification.h"
#include "command/Editor.h"
#include "command/Undo.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "model/Attempt.h"
#include "services/ContextServices.h"
#include "services/CreationBase.h"
#include "services/Placement.h"
#include "services/Propagation.h"
#include "services/Recognition.h"
#include "services/SetAccess.h"
#include "services/TTRSAgent.h"
#include "services/TTRSServices.h"
#include "ttrs/CreationServices.h"

namespace {

constexpr int AdvisorPickMode = 12;
constexpr const char* RestrictedArea = "QORIZEQRestrictedArea";

// Kept for the session and not in a command object, because Schedule and Unschedule are static and
// run at different times.
struct PreviousDefaultCommand {
  QORString name = QORFrmEditor::SelectCommand;
};

// The answer is that for the last path which has one of the types.
bool FilterByTypes(const QORSO& paths, const QORListOfQORString& types, QORSO& accepted) {
  bool isAccepted = false;
  // A path without one of the types is skipped and leaves the answer as it was. If the first path
  // is accepted and the second refused, the answer is false, although the first is in the accepted
  // ones.
  for (const QORPathElement_var& path : paths.Paths()) {
    int type = 0;
    const auto found = QORPathElement_var::Take(path->SearchTypes(types, type));
    if (!found) continue;
    // Geometry directly below a product counts only when the path ends there: if 3 elements are
    // found of a path of 5, it is refused.
    const bool isGeometryOfProduct =
        found->GetLeaf()->IsAKindOf("QORITTRSGeometry") && Is<QORIProduct>((*found)[found->GetSize() - 2]);
    isAccepted = !isGeometryOfProduct || found->GetSize() == path->GetSize();
    if (isAccepted) accepted.AddElement(path);
  }
  return isAccepted;
}

bool IsInActiveSet(QORIZEQ* annotation) { return annotation && Ask(annotation, &QORIZEQ::GetSet) == QORSetInWork(); }

// In the instance where the annotation was picked, so that it may belong to another set than the one in work.
void AddAnnotationGeometry(const QORPathElement& path, QORSO& geometry) {
  for (QORBaseUnknown* element : QORZEQGeometryOf(QORZEQSupportOf(path.Find<QORIZEQ>())))
    geometry.AddElement(QORPathOf(element, &path));
}

// True only if the mode has really been changed, so a product that is already in design mode, or a
// path with an annotation, counts as an ordinary pick.
bool SwitchToDesignMode(const QORPathElement& path) {
  const QORIProduct_var product = path.Find<QORIProduct>();
  return product && !path.Find<QORIZEQ>() && product->GetWorkMode() == QORIProduct::VisuMode &&
         SUCCEEDED(product->ChangeWorkMode(QORIProduct::BRepMode));
}

// The agent's return code isn't looked at; the handle alone tells whether there is a TTRS.
QORITTRS_var TTRSOf(const QORSO& geometry) {
  const QOROwned<QORZEQTTRSAgent> agent = new QORZEQTTRSAgent(AdvisorPickMode);
  QORITTRS_var ttrs;
  agent->GetTTRS(&geometry, ttrs.Out());
  return ttrs;
}

// The first path with a reason decides. Empty geometry has no objection.
std::optional<QORUnicodeString> WhyNotInWork(const QORSO& geometry) {
  for (const QORPathElement_var& path : geometry.Paths())
    if (auto reason = QORWhyNotInWork(*path)) return reason;
  return std::nullopt;
}

std::vector<QORBaseUnknown_var> CompositesOf(QORBaseUnknown* ttrs) {
  const auto services = QORService<QORIZEQTTRSServices>();
  QORITTRSList_var composites;
  if (services) services->GetTTRSList(ttrs, composites.Out());
  return ItemsOf(composites);
}

// The hole of which the TTRS is a width.
QORITTRS_var FindHole(QORITTRS* width) {
  for (const QORITTRS_var composite : CompositesOf(width))
    if (HasTwoWidths(CanonicityOf(composite))) return composite;
  return nullptr;
}

// The pattern of holes of which the TTRS is a side.
QORITTRS_var FindHolePattern(QORITTRS* side) {
  const std::vector<QORBaseUnknown_var> widths = ComponentsOf(side);
  // Goes down to the first width of the side, up to its hole and up again to what contains that
  // hole. The counts must agree, so a side of 4 widths matches a pattern of 4 holes but not one of
  // 6.
  for (const QORITTRS_var composite : CompositesOf(widths.empty() ? nullptr : FindHole(QORITTRS_var(widths.front()))))
    if (RoleOf(composite) == QORRolePatternOfOtherPinHoles && ComponentsOf(composite).size() == widths.size())
      return composite;
  return nullptr;
}

// The path is measured alone, and the result is expressed in the document of the TTRS, which
// needn't be the one where the element was picked.
std::optional<QORPickData> PositionOf(QORPathElement& path, QORITTRS* ttrs) {
  const auto placement = QORService<QORIZEQPlacement>();
  QORSO alone;
  alone.AddElement(&path);
  QORPickData pick;
  if (!placement || FAILED(placement->GetPickData(alone, QORZEQCmdCreationBase::IntoDocumentOf(ttrs, path), pick)))
    return std::nullopt;
  return pick;
}

// For a TTRS without a picked path, where the position can only come from the TTRS itself.
std::optional<QORPickData> PositionOf(QORITTRS* unpicked) {
  const auto analysis = QORService<QORIZEQPlacementAnalysis>();
  QORPickData pick;
  return analysis && SUCCEEDED(analysis->Analyse(unpicked, pick)) ? std::optional(pick) : std::nullopt;
}

}  // namespace

// After an undo or a redo, the selection and its analysis may be about TTRS that are gone.
class QORZEQCmdTTRSGlobalUndo : public QORCommandGlobalUndo {
public:
  QORZEQCmdTTRSGlobalUndo() {
    SetAfterUndoMeth(AfterUndoRedo, nullptr);
    SetAfterRedoMeth(AfterUndoRedo, nullptr);
  }

private:
  // Runs after an undo or redo, so it holds nothing of the command and takes the editor that is
  // current then. The selection is emptied before the listeners are told, so that they don't find
  // the old one.
  static void AfterUndoRedo(void*) {
    QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    if (!editor) return;
    editor->GetCSO()->Empty();
    QORZEQCmdTTRSUndoNotification undone;
    editor->GetCallbackManager()->DispatchCallbacks(&undone, editor);
  }
};

QORZEQCmdTTRS::QORZEQCmdTTRS() : QORStateCommand(Name, QORCommandModeShared) {}

HRESULT QORZEQCmdTTRS::BuildGraph() {
  QORDialogState* state = GetInitialState("TTRSState");
  // The agent is accepted before the graph starts, so the transition needs no input. Its target
  // state is null, which ends the command after ComputeTTRS.
  auto* atOnce = new QORDialogAgent("AcceptanceAgent");
  atOnce->Accept();
  On(atOnce, state, nullptr, &QORZEQCmdTTRS::ComputeTTRS);
  return S_OK;
}

// The click that loads a product doesn't pick in it too.
int QORZEQCmdTTRS::Activate(QORCommand*, QORNotification*) {
  if (!GetEditor()) return 0;
  for (const QORPathElement_var& path : GetEditor()->GetCSO()->Paths()) {
    // The hit point is tested first because SwitchToDesignMode changes the product: an element
    // that was selected without a click in the view must not load anything.
    if (path->GetHitPoint() && SwitchToDesignMode(*path))
      analysis_.loadModeSwitched = true;
    else
      selection_.AddElement(path);
  }
  // Done as soon as the command runs; as the default command it would otherwise start again after
  // its own end.
  Unschedule(*GetEditor());
  return 0;
}

int QORZEQCmdTTRS::Cancel(QORCommand*, QORNotification* notification) {
  if (QORStateCancelNotification::TypeOf(notification) != QORStateCancelNotification::Completed || !GetEditor())
    return 0;
  // The notification lives on the stack, so a listener has to copy what it wants to keep.
  QORZEQCmdTTRSNotification result(analysis_);
  GetEditor()->GetCallbackManager()->DispatchCallbacks(&result, GetEditor());
  return 0;
}

QORCommandGlobalUndo* QORZEQCmdTTRS::GetGlobalUndo() {
  return analysis_.selection ? new QORZEQCmdTTRSGlobalUndo : nullptr;
}

void QORZEQCmdTTRS::Schedule(QORFrmEditor& editor) {
  // A second call would store this command's own name as the previous one, and Unschedule could
  // never get back to the real one.
  if (IsScheduled(editor)) return;
  host::InSession<PreviousDefaultCommand>().name = editor.GetDefaultCommand();
  editor.SetDefaultCommand(Name);
}

void QORZEQCmdTTRS::Unschedule(QORFrmEditor& editor) {
  // Leaves the default command alone if something else has replaced it in the meantime.
  if (IsScheduled(editor)) editor.SetDefaultCommand(host::InSession<PreviousDefaultCommand>().name);
}

bool QORZEQCmdTTRS::IsScheduled(const QORFrmEditor& editor) { return editor.GetDefaultCommand() == Name; }

HRESULT QORZEQCmdTTRS::GetTTRSFactory(QORBaseUnknown* object, QORITTRSFactory** factory) {
  const QORISpecObject_var feature = object;
  return feature ? Give(factory, feature->GetFeatContainer()) : E_FAIL;
}

void QORZEQCmdTTRS::ComputeTTRS() {
  // Opened before anything is created, so that HasMade below can tell new TTRS from those that
  // were there before.
  QORAttempt attempt;
  const QORSO geometry = ClassifySelection();
  // Empty geometry means that there is nothing to compute or that ClassifySelection has already
  // taken the TTRS of an annotation, which must not be overwritten.
  if (geometry.GetSize() > 0) analysis_.selection = TTRSOf(geometry);
  if (!analysis_.selection) analysis_.objection = WhyNotInWork(geometry);
  // A restricted area sets no context, so it takes this branch with empty geometry. The feature
  // has to be built before DeriveTTRS, which reads it for its support.
  if (analysis_.selection && !analysis_.context) {
    TakePositions(geometry);
    BuildFeatureTTRS(geometry);
    DeriveTTRS();
  } else if (analysis_.selection) {
    // The annotation has given its TTRS directly, so its geometry is collected here just to find
    // the feature.
    QORSO annotated;
    AddAnnotationGeometry(*selection_.PathAt(0), annotated);
    BuildFeatureTTRS(annotated);
  }
  for (const QORITTRS_var& ttrs : analysis_.AllTTRS())
    if (attempt.HasMade(ttrs)) analysis_.made.push_back(ttrs);
  // Unconditional: without it, all that was created would be withdrawn when the attempt goes out
  // of scope.
  attempt.KeepIf(S_OK);
}

// Annotations stand for their geometry. One alone, of the set in work, gives its own TTRS and leaves no geometry.
QORSO QORZEQCmdTTRS::ClassifySelection() {
  QORListOfQORString geometryTypes;
  QORZEQTTRSAgent::ObtainOrderedTypeList(geometryTypes);
  QORSO elements, annotations, geometry;
  const bool hasGeometry = FilterByTypes(selection_, geometryTypes, elements);
  // The call stands before the test of hasGeometry because it also fills the annotations, which
  // are needed in either case. An empty selection returns here too, so PathAt(0) below has a path.
  if (!FilterByTypes(selection_, {"QORIZEQDrawable", RestrictedArea, "QORIMfgMachiningOperation"}, annotations) &&
      !hasGeometry)
    return geometry;

  if (const QORIZEQ_var alone = selection_.PathAt(0)->Find<QORIZEQ>();
      selection_.GetSize() == 1 && IsInActiveSet(alone)) {
    TakeAnnotationTTRS(alone);
    return geometry;
  }
  for (const QORPathElement_var& path : annotations.Paths()) AddAnnotationGeometry(*path, geometry);
  if (hasGeometry) geometry.AddSO(elements);
  return geometry;
}

// The dimension of one width stands for its hole, or for its pattern of holes. An area is geometry like a face.
void QORZEQCmdTTRS::TakeAnnotationTTRS(QORIZEQ* annotation) {
  const QORITTRS_var support = QORZEQSupportOf(annotation);
  (annotation->IsAKindOf(RestrictedArea) ? analysis_.area : analysis_.context) = annotation;
  analysis_.hole = FindHole(support);
  analysis_.holes = QORTTRSCreationServices(FindHolePattern(support)).CreateHolePattern();
  // The selection stays empty when a hole or a pattern was found, so that the width isn't offered
  // as a surface of its own.
  if (!analysis_.hole && !analysis_.holes.pattern) analysis_.selection = support;
}

// What was clicked says more than what an annotation stands for.
void QORZEQCmdTTRS::TakePositions(const QORSO& geometry) {
  QORITTRS* const ttrs = analysis_.selection;
  std::vector<QORPathElement_var> paths = geometry.Paths();
  // Clicked paths move to the front and keep their order: A without a click, then B and C with
  // one, become B, C, A, so the positions are those of B and C.
  std::ranges::stable_partition(paths, [](const QORPathElement_var& path) { return path->GetHitPoint().has_value(); });
  analysis_.firstPosition = paths.empty() ? PositionOf(ttrs) : PositionOf(*paths.front(), ttrs);
  // With a single element both positions are the same.
  analysis_.secondPosition = paths.size() > 1 ? PositionOf(*paths[1], ttrs) : analysis_.firstPosition;
  if (analysis_.firstPosition) analysis_.pickedPoint = analysis_.firstPosition->point;
  const std::vector<QORMathPoint> clicks = QORZEQCmdCreationBase::ClicksFor(ttrs, paths);
  // The last click wins over the first position, which only serves when there are no clicks.
  if (!clicks.empty()) analysis_.pickedPoint = clicks.back();
  for (std::optional<QORPickData>* position : {&analysis_.firstPosition, &analysis_.secondPosition})
    if (*position) (*position)->clicks = clicks;
}

void QORZEQCmdTTRS::BuildFeatureTTRS(const QORSO& geometry) {
  const auto recognition = QORService<QORIXOVRecognition>();
  const auto propagation = QORService<QORIXOVPropagation>();
  if (!recognition || !propagation) return;
  QORSO faces;
  for (const QORPathElement_var& path : geometry.Paths()) {
    // One element that belongs to no feature ends the search and leaves the feature empty.
    if (!recognition->IsFeature(path->GetLeaf())) return;
    // A face that an earlier propagation has reached isn't propagated again, so two picks in one
    // feature cost one run.
    if (!faces.Contains(path)) propagation->Propagate(*path, QORIXOVPropagation::UserFeature, faces);
  }
  analysis_.feature = TTRSOf(faces);
}

void QORZEQCmdTTRS::DeriveTTRS() {
  const QORTTRSCreationServices from(analysis_.selection);
  analysis_.support = from.CreateSupportTTRS();
  analysis_.tabsSlots = from.CreateTabsSlotsPattern();
  analysis_.hole = from.CreateHoleTTRS();
  // Reads the hole that the line above has just set.
  analysis_.onlyWidth = QORTTRSCreationServices(analysis_.hole).GetOnlyWidth();
  analysis_.holes = from.CreateHolePattern();
  analysis_.featureSupport = QORTTRSCreationServices(analysis_.feature).CreateSupportTTRS();
  if (const auto context = QORService<QORIZEQContextServices>())
    QORXHContext::Run([&] { context->GetDerivedTTRS(analysis_.selection, analysis_.derived.Out()); });
}

QOR_COMMAND(QORZEQCmdTTRS, QORStateCommand)
