/*
 * Creates coordinate dimensions for picked surfaces in the active view. Activate settles the view
 * and its plane, SelectionProcessed makes the annotations through CreateOn and prepares the plane
 * in which the text is then placed, and Cancel keeps or undoes the whole. What was made and picked
 * is collected until the end, because Cancel needs both lists.
 */
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDimensionToolbox.h"
#include "annotation/CoordinateDimension.h"
#include "annotation/DimensionDepth.h"
#include "annotation/Set.h"
#include "component/Registration.h"
#include "drafting/CoordinateCommand.h"
#include "drafting/Leader.h"
#include "model/Attempt.h"
#include "services/LeaderServices.h"
#include "services/TTRSAgent.h"
#include "services/Toolbar.h"
#include "services/UIResources.h"
#include "services/WhereSeen.h"

namespace {

constexpr int PickMode = 16;

bool LinkToSupport(QORIZEQ* annotation, const QORMathPoint2D& anchor) {
  const auto links = QORService<QORIZEQLinkServices>();
  return links && SUCCEEDED(links->LinkElement(annotation)) &&
         SUCCEEDED(links->LinkLeader(annotation, {.end = &anchor}));
}

}  // namespace

// Writes the coordinates of what the user picks beside it, in the active view.
class QORZEQCmdCoordDim : public QORDimCoordCmdExt {
public:
  int Activate(QORCommand* from, QORNotification* notification) override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  // Several surfaces that are selected at the start each get their dimension.
  QORPathElementAgent* CreateSelectionAgent() override {
    auto* agent = new QORZEQTTRSAgent(PickMode);
    agent->SetBehavior(QORAgentList);
    return agent;
  }
  HRESULT SelectionProcessed(QORIDrwCoordDimension_var& made) override;

private:
  QORIZEQ_var CreateOn(QORITTRS* ttrs) const;

  QORIZEQView_var view_;
  QORMathPlane plane_;
  std::vector<QORIZEQ_var> made_;
  std::vector<QORBaseUnknown_var> picked_;
};

int QORZEQCmdCoordDim::Activate(QORCommand* from, QORNotification* notification) {
  // The view is chosen once and kept if the command is activated again. Without its plane no point
  // can be turned into coordinates, so the command aborts.
  if (!view_) view_ = QORZEQDimensionToolbox::ActiveOrNewView(GetEditor());
  if (!view_ || FAILED(view_->GetPlane(&plane_))) {
    Abort();
    return 1;
  }
  return QORDimCoordCmdExt::Activate(from, notification);
}

HRESULT QORZEQCmdCoordDim::SelectionProcessed(QORIDrwCoordDimension_var& made) {
  const QORITTRS_var ttrs = SelectionAgent->GetValue()->Find<QORITTRS>();
  if (!ttrs) return E_FAIL;
  QORNoteWhereSeen(*this, *SelectionAgent->GetValue());
  // A composite gets one dimension for each component, and a component that fails is passed over.
  // If the second of three has no anchor point, two are made and the third is handed to the base
  // command.
  for (const QORITTRS_var member : ttrs->IsComposite() ? ComponentsOf(ttrs) : std::vector<QORBaseUnknown_var>{ttrs})
    if (const QORIZEQ_var annotation = CreateOn(member)) made = made_.emplace_back(annotation);
  picked_.push_back(ttrs);
  double depth = 0;
  if (made) QORIZEQDrawable_var(made_.back())->GetDepth(&depth);
  // The plane is moved to the depth of the last dimension and to where its view is seen, so that
  // indicated points fall where the text is drawn. The depth stays 0 if nothing was made.
  IndicationAgent->SetMathPlane(QORPlacementWhereSeen(view_) * plane_.AtDepth(depth));
  return OkIf(made);
}

// Empty, and nothing has changed, when the support has no anchor point.
QORIZEQ_var QORZEQCmdCoordDim::CreateOn(QORITTRS* ttrs) const {
  const std::optional<QORMathPoint> point = QORAnchorPointOf(ttrs);
  if (!point) return nullptr;
  const QORMathPoint2D anchor = plane_.To2D(*point);

  // Each early return below leaves the attempt without KeepIf, which withdraws a half-built
  // annotation.
  QORAttempt attempt;
  const QORIZEQ_var annotation = Ask(Ask(view_, &QORIZEQView::GetSet), &QORIZEQFactory::CreateCoordinateDimension);
  const QORIDrwCoordDimensionFactory_var factory = Ask(view_, &QORIZEQView::GetDraftingView);
  QORIDrwCoordDimension_var drawing;
  // The order matters: the drawing has to exist before it becomes the representation, and the
  // links come last, on a complete annotation. The text starts at TextOffset from the anchor in
  // both directions.
  if (!annotation || !factory || FAILED(annotation->SetTTRSList(QORCreateQORITTRSList({ttrs}))) ||
      FAILED(factory->CreateCoordDimension(anchor, anchor + QORMathVector2D(TextOffset, TextOffset), drawing.Out())) ||
      FAILED(QORIZEQDrawable_var(annotation)->SetRepresentation(QORIDftAnnotation_var(drawing))) ||
      FAILED(QORIXOVDimControlZ_var(annotation)->SetZ(*point)) || !LinkToSupport(annotation, anchor))
    return nullptr;
  QORZEQPropTBToolbox::ApplyTBOnObject(GetEditor(), annotation, QORZEQPropTBToolbox::ByCommand);
  QORShowNew(annotation);
  attempt.KeepIf(S_OK);
  return annotation;
}

int QORZEQCmdCoordDim::Cancel(QORCommand* from, QORNotification* notification) {
  QORZEQReleaseSupports(picked_);
  // Dimensions that were undone while the command ran are dropped first. If none is left, the
  // whole command is undone; otherwise back() is one that still exists.
  std::erase_if(made_, [](QORIZEQ* undone) { return undone->IsNull(); });
  if (made_.empty() || QORStateCancelNotification::TypeOf(notification) == QORStateCancelNotification::Aborted)
    ExecuteUndoAtEnd();
  else
    QORZEQUIResourcesServices::UpdateManagement(made_.back(), nullptr);
  QORZEQPropTBToolbox::CancelCmdUpdateTB(GetEditor());
  return QORDimCoordCmdExt::Cancel(from, notification);
}

QOR_COMMAND(QORZEQCmdCoordDim, QORDimCoordCmdExt)
