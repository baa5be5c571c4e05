/*
 * Turns picks into TTRS and into the selection records from which dimensions are made. For each
 * pick FindSelectionView settles the view and the picked point, then ProcessSelectedElement stores
 * the element and makes its record; GetTTRS later joins the stored elements into one support.
 * selected_ holds the elements in picking order, while met_ also gathers rejected and built ones,
 * so that Cancel can release them.
 */
#include "QORZEQQuickDimSelectionEngine.h"

#include "QORZEQAnn3D2DSelection.h"
#include "QORZEQAnnotationHelpers.h"
#include "component/Registration.h"
#include "drafting/DraftingView.h"
#include "drafting/QuickDimension.h"
#include "model/Attempt.h"
#include "model/FeatureInterfaces.h"
#include "services/ContextServices.h"
#include "services/Options.h"
#include "services/Placement.h"
#include "services/TTRSAgent.h"
#include "services/WhereSeen.h"
#include "ttrs/CreationServices.h"

namespace {

constexpr int DimensionPickMode = 1;

// Equal holes, equal seats of one shaft, or both halves of a bore.
QORITTRS_var OfOneSize(QORITTRS* ttrs) {
  const QORITTRS_var support = QORTTRSCreationServices(ttrs).CreateSupportTTRS();
  const QORITTRS_var meant = support ? support : QORITTRS_var(ttrs);
  const int role = RoleOf(meant);
  // A pattern passes by its role alone, a support only when it is a feature of size; anything else
  // gives null.
  return role == QORRolePattern || (role == QORRoleSupport && IsFeatureOfSize(meant)) ? meant : nullptr;
}

// What is selected beforehand counts together when all has one size.
class SizedElementAgent : public QORZEQTTRSAgent {
public:
  SizedElementAgent() : QORZEQTTRSAgent(DimensionPickMode) { SetBehavior(QORAgentList); }

protected:
  void Take(const std::vector<QORPathElement_var>& paths) override {
    if (paths.size() == 1) return QORZEQTTRSAgent::Take(paths);
    QORSO selection;
    for (const QORPathElement_var& path : paths) selection.AddElement(path);
    // Opened before the TTRS is made, so that a selection without a common size can return without
    // keeping it.
    QORAttempt attempt;
    QORITTRS_var ttrs;
    if (FAILED(GetTTRS(&selection, ttrs.Out()))) return;
    const QORITTRS_var sized = OfOneSize(ttrs);
    if (FAILED(attempt.KeepIf(OkIf(sized)))) return;
    TakeTTRS(selection, sized);
    // When a support stands in for the TTRS, the latter is no longer needed. When OfOneSize
    // returned the TTRS itself, it must stay.
    if (sized != ttrs) QORZEQReleaseSupports({ttrs});
  }
};

}  // namespace

QORZEQQuickDimSelectionEngine::QORZEQQuickDimSelectionEngine(QORQuickDimCmdExt& command,
                                                             const std::optional<QORMathPoint>& selectingPoint)
    : QORQuickDimSelectionEngineExt(command), SelectingPoint(selectingPoint) {
  if (const auto context = QORService<QORIZEQContextServices>()) context->GetContextTransformation(placement_);
}

int QORZEQQuickDimSelectionEngine::Cancel(QORCommand* from, QORNotification* notification) {
  QORZEQReleaseSupports({met_.begin(), met_.end()});
  return QORQuickDimSelectionEngineExt::Cancel(from, notification);
}

QORPathElementAgent* QORZEQQuickDimSelectionEngine::CreateElementAgent() {
  auto* agent = new SizedElementAgent;
  agent->SetFilter(Filter([this, agent](QORDialogAgent*) {
    // The first element is free. A further one must be seen beside it until the preview is
    // confirmed.
    return SelectedElements().empty() || Command().IsPreviewConfirmed() ||
           QORIsSeenBeside(SelectedElements().front(), *agent->GetValue());
  }));
  return agent;
}

QORAnnInfo QORZEQQuickDimSelectionEngine::ReadAnnInfoOption() {
  return QOROption(&QORIZEQEditorUIXOVSettingAtt::GetAnnInfoOption, 1) == 1 ? QORAnnOtherElement : QORAnnExtremity;
}

QORMathPlane QORZEQQuickDimSelectionEngine::GetViewPlane(QORIView* view) {
  QORMathPlane plane;
  if (const QORIGenerSpec_var geometry = Ask(view, &QORIView::GetGeometry)) geometry->GetPlane(&plane);
  return plane;
}

QORIView_var QORZEQQuickDimSelectionEngine::FindSelectionView(const QORPathElement& picked) {
  QORIView_var view;
  DimensionServices.FindWorkingView(view.Out());
  // Cleared first, so that a pick without a usable hit point doesn't inherit the point of the
  // previous one.
  SelectingPoint.reset();
  PointInSheet.reset();
  QORNoteWhereSeen(*this, picked);
  placement_ = QORPlacementWhereSeen(view);

  QORSO selection;
  selection.AddElement(QORNew<QORPathElement>(picked));
  const auto placement = QORService<QORIZEQPlacement>();
  QORPickData pick;
  // The inverse placement leads from where the element is seen back to the coordinates of the set.
  if (picked.GetHitPoint() && placement && SUCCEEDED(placement->GetPickData(selection, placement_.Inverse(), pick))) {
    SelectingPoint = pick.point;
    PointInSheet = GetViewPlane(view).To2D(pick.point);
  }
  return view;
}

QORAnn3D2DSelection_var QORZEQQuickDimSelectionEngine::ProcessSelectedElement(QORBaseUnknown* element,
                                                                              const QORMathPoint2D& point,
                                                                              QORAnnInfo info) {
  const QORITTRS_var ttrs = element;
  if (!ttrs) return nullptr;
  // Noted before the test for a repeated element, so that a rejected one is released too.
  ReleaseAtEnd(ttrs);
  // Nothing lies between an element and itself.
  if (!SelectedElements().empty() && SelectedElements().front() == ttrs) return nullptr;

  // Must precede the making of the record, because ResolveSelectedObject reads the last entry. If
  // no record results, the entry is taken off again.
  selected_.push_back(ttrs);
  QORZEQAnn3D2DSelection_var record;
  DimensionServices.CreateSelectionFromTTRS(ResolveSelectedObject(), 1, point, View, GetViewPlane(View), info,
                                            record.Out(), SelectionMode);
  if (!record)
    BeforeUndoCleanSelection();
  else if (SelectingPoint)
    record->SetClickedPoint(*SelectingPoint);
  return record;
}

std::span<const QORITTRS_var> QORZEQQuickDimSelectionEngine::SelectedElements() const {
  // The first pick counts from 1: with four elements and a first pick of 3, the span holds the
  // third and fourth. A first pick of 5 gives an empty span. The span points into selected_, so it
  // must not be used after that vector changes.
  const std::size_t first = Command().GetFirstPick() - 1;
  return std::span(selected_).subspan(std::min(first, selected_.size()));
}

QORITTRS_var QORZEQQuickDimSelectionEngine::GetTTRS() {
  const std::span<const QORITTRS_var> elements = SelectedElements();
  if (elements.size() < 2) return BuildTTRS(elements);
  return BuildTTRS(std::array{elements.front(), elements.back()});
}

QORITTRS_var QORZEQQuickDimSelectionEngine::BuildTTRS(std::span<const QORITTRS_var> elements) {
  if (elements.size() < 2) return elements.empty() ? nullptr : elements.front();
  // The container of the first element makes the joint TTRS; without a container, or on failure,
  // the result is null.
  const QORITTRSFactory_var factory = QORISpecObject_var(elements.front())->GetFeatContainer();
  QORITTRS_var ttrs;
  if (factory && SUCCEEDED(factory->CreateTTRS({elements.begin(), elements.end()}, ttrs.Out()))) ReleaseAtEnd(ttrs);
  return ttrs;
}

QOR_CLASS(QORZEQQuickDimSelectionEngine, QORQuickDimSelectionEngineExt)
