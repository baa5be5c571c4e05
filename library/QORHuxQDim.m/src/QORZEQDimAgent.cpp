/*
 * Supplies the 3D side of a dimension's manipulation: it makes the handles, places them in the
 * annotation plane and turns their moves into the plane's own 2D coordinates. The plane is taken
 * from the dimension and carried into the product shown by a placement fixed at construction. The
 * base class asks for handles, options and conversions through the overrides. A model event on the
 * dimension reads the plane anew and then refreshes the handles.
 */
#include "QORZEQDimAgent.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQDimensionToolbox.h"
#include "QORZEQDimensionTypes.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQHandleMultiSelect.h"
#include "annotation/Dimensions.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "dialog/SavedSettings.h"
#include "services/LeaderServices.h"
#include "services/Options.h"
#include "services/WhereSeen.h"
#include "visual/GeoVisu.h"

namespace {

// The values are bits, so one setting can hold both. With 3, a test for OnValue gives 3 & 2 = 2,
// which counts as true.
enum SnappingMode { OnGrid = 1, OnValue = 2 };

bool Snaps(SnappingMode mode) { return QOROption(&QORIZEQEditorUIXOVSettingAtt::GetSnappingMode, mode) & mode; }

}  // namespace

QORZEQDimAgent::QORZEQDimAgent(QORIDrwDimDimension* dimension, unsigned style, ManipulationContext context)
    : QORDimAgentExt(dimension, style, context), placement_(QORPlacementWhereSeen(dimension)) {
  // The plane is computed here so that it is valid before the base asks for a handle's position.
  RefreshPlane();
  ShowManipulationRep();
}

void QORZEQDimAgent::RefreshPlane() {
  QORMathPlane plane;
  if (drawable_) drawable_->GetPlane(&plane);
  // The drawable gives its plane in its own coordinates. The product's placement must be applied,
  // or the handles would stand away from a dimension whose product has been moved.
  plane_ = placement_ * plane;
}

void QORZEQDimAgent::ShowManipulationRep() {
  const auto services = QORService<QORIZEQLeaderServices>();
  if (QOR3DRep_var rep; services && SUCCEEDED(services->BuildRepresentation(QORIZEQ_var(drawable_), rep.Out())))
    manipulationRep_.Show(rep, placement_);
}

QOR3DManipulator* QORZEQDimAgent::CreateMoveHandle() {
  const QORI3DGeoVisu_var visualization = Dimension;
  // Without a visualization there is no representation to move, and the caller gets null instead
  // of a handle.
  if (!visualization) return nullptr;
  return new QORZEQHandleMultiSelect(this, "Move", QORZEQHandle::InPlane, visualization->GiveRep());
}

QOR3DManipulator* QORZEQDimAgent::CreateTextHandle(const char* text) {
  return new QORZEQHandle(this, text, QORZEQHandle::ClickOnly, QORZEQHandle::RedSymbol);
}

QOR3DManipulator* QORZEQDimAgent::CreateExtensionLineHandle(int end, bool blanking) {
  // Ends count from 0 but the names from 1: end 0 with blanking gives "MoveBlanking1", end 1
  // without it "MoveOverRun2".
  const std::string name = (blanking ? "MoveBlanking" : "MoveOverRun") + std::to_string(end + 1);
  return new QORZEQHandle(this, name.c_str(), QORZEQHandle::AlongDirection, QORZEQHandle::PlainSymbol);
}

QOR3DManipulator* QORZEQDimAgent::CreateLeaderHandle(int end) {
  return new QORZEQHandle(this, end == 0 ? "MoveLdr1" : "MoveLdr2", QORZEQHandle::AlongDirection,
                          QORZEQHandle::LargeYellowSymbol);
}

QOR3DManipulator* QORZEQDimAgent::CreateAnchorHandle(int end) {
  return new QORZEQHandle(this, end == 0 ? "DimAnchorHandle" : "DimAnchorHandle2", QORZEQHandle::ClickOnly,
                          QORZEQHandle::AnchorImage);
}

QOR3DManipulator* QORZEQDimAgent::CreateHandleInPlane(const char* name) {
  return new QORZEQHandle(this, name, QORZEQHandle::InPlane, QORZEQHandle::Invisible);
}

void QORZEQDimAgent::SetManipulatorOrigin(QOR3DManipulator& handle, const QORMathPoint& origin) {
  handle.SetPosition({origin, plane_.GetFirstDirection(), plane_.GetSecondDirection()});
  // The translation plane is set along with the position, so that a drag follows the current
  // annotation plane and not the one before a change.
  handle.SetTranslationPlane(plane_);
}

void QORZEQDimAgent::SetHandleDirection(QOR3DManipulator& handle, const QORMathVector2D& direction) {
  handle.SetTranslationDirection(plane_.To3D(direction));
}

// Reduces a 3D handle move to the annotation plane. A step that carries no transformation for this
// handle gives a default one.
QORMathTransformation2D QORZEQDimAgent::ComputePlaneTransformation(QORManipulator* handle, QORNotification* step) {
  const QORTransformationNotification* move = QORTransformationNotification::Of(handle, step);
  if (!move) return {};
  double angle = 0;
  // The sign of a 3D rotation depends on which way its axis points. A turn by 0.5 about an axis
  // against the plane's normal is therefore -0.5 in the plane.
  if (QORMathLine axis; move->GetTransformation().IsRotation(0, angle, axis))
    return {QORMathTransformation2D::Rotation, axis.GetDirection() * plane_.GetNormal() < 0 ? -angle : angle,
            plane_.To2D(axis.GetOrigin())};
  // Only the two components in the plane are kept. A move along the normal leaves the dimension
  // where it is.
  const QORMathVector2D inPlane = plane_.To2D(move->GetTransformation().GetVector());
  return {inPlane.x, inPlane.y};
}

void QORZEQDimAgent::ApplyToolbarToSelection() {
  QORZEQDimensionUIServices::ApplyToolbarStatus(Dimension);
  for (const QORPathElement_var& path : GetEditor()->GetCSO()->Paths()) {
    const QORIZEQ_var selected = path->GetLeaf();
    // A thread keeps its value as it stands, but is still refreshed below like the other selected
    // annotations.
    if (Is<QORIZEQAdvDim>(selected) && QORZEQAttributes(selected).GetInteger("LinearDimSubType") != QORZEQThreadSubType)
      QORZEQDimensionToolbox::Valuate(selected);
    QORZEQRefresh(selected);
  }
}

void QORZEQDimAgent::SaveCreateHalfDim(bool half) {
  QORSettingRepository* const repository = QORSettingRepository::GetRepository("QORZEQEditor");
  // The setting is written as an int through a pointer, so the bool is widened first. The
  // repository is saved only when the write reports at least one value.
  const int value = half;
  if (repository && repository->WriteSetting("CreateHalfDim", &value) > 0) QORSaveSettings(repository);
}

bool QORZEQDimAgent::ReadCreateHalfDim() { return QORBooleanOption("CreateHalfDim", false); }
bool QORZEQDimAgent::ReadMoveSubPart() { return QORBooleanOption("DimMoveSubPart", false); }
bool QORZEQDimAgent::ReadSnap() { return QORBooleanOption("DimSnap", true); }
bool QORZEQDimAgent::ReadSnapOnGrid() { return Snaps(OnGrid); }
bool QORZEQDimAgent::ReadSnapValue() { return Snaps(OnValue); }

HRESULT QORZEQDimAgent::SnapOnGrid(QORMathPoint2D& point) {
  const QORDrwDimType type = QORZEQDimensionTypes::GetDraftingDimensionType(Dimension);
  // These types get no grid snapping: the curvilinear length, the cone diameter, and those listed
  // after the chamfer except the minimum distance. The failure leaves the point untouched. This
  // relies on the order of the enumeration's values.
  const bool followsGeometry = type == QORDrwDimLengthCurvilinear || type == QORDrwDimDiameterCone ||
                               (type > QORDrwDimChamfer && type != QORDrwDimDistanceMin);
  return followsGeometry ? E_FAIL : QORZEQEditorUIServices::SnapOnGrid(point);
}

void QORZEQDimAgent::SubscribeModelEvents() {
  QORIModelEvents_var events;
  // Without a dispatcher no callback is added, and the handles then don't follow changes made to
  // the model elsewhere.
  if (FAILED(editorServices_->GiveZEQEventDispatcher(drawable_, events.Out()))) return;
  QORNotificationDispatcher* dispatcher = events->GetNotificationDispatcher();
  AddCallback(dispatcher, dispatcher->GetConnexion(),
              [this](const char*, QORBaseUnknown*, QORNotification* event, void*, int) { OnModelEvent(event); });
}

void QORZEQDimAgent::OnModelEvent(QORNotification* notification) {
  const auto* event = dynamic_cast<QORModelEvent*>(notification);
  // Events about other objects are skipped, and so is a deletion, after which there is no plane
  // left to read.
  if (!event || event->IsDeletion() || Dimension != event->GetObject()) return;
  // The plane comes first, since the handles are placed by it.
  RefreshPlane();
  RefreshHandles();
}

void QORZEQDimAgent::RefreshAnnotation() {
  if (const auto services = QORService<QORIZEQLeaderServices>()) services->Update(drawable_);
}

QOR_CLASS(QORZEQDimAgent, QORDimAgentExt)
