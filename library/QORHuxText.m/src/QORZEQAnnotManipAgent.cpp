/*
 * Builds the handles of an annotation, gives them their pictures and places, and keeps them in
 * step with the model. The constructor reads the context transformation and the plane before it
 * adds handles, because PlaceHandle works in planes built from these two. The overridden hooks
 * then create symbols, place them and open the menus. Model events arrive in OnModelEvent, which
 * rereads the plane and updates the manipulators unless a drag is running. The destructor ends the
 * subscription and closes the associative visualization if the depth has changed since it was last
 * noted.
 */
#include "QORZEQAnnotManipAgent.h"

#include "QORZEQAnnotLdrAnchorMenuHandle.h"
#include "QORZEQAnnotMenuHandle.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQHandleMultiSelect.h"
#include "QORZEQRubberbandRectDA.h"
#include "QORZEQStandingSymbol.h"
#include "annotation/Note.h"
#include "component/Log.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "drafting/Text.h"
#include "drafting/ToleranceFrame.h"
#include "services/ContextServices.h"
#include "services/LeaderServices.h"
#include "services/Options.h"
#include "services/WhereSeen.h"
#include "visual/GeoVisu.h"

namespace {

constexpr QORExtRubberbandRectDA::Look RubberbandLook{.color = 247, .lineType = 2, .thickness = 1};

// Wraps a flat picture so that it can serve as a 3D representation. New handles and exchanged
// pictures both come through here, so they have the same structure.
QOR3DRep_var Placed(QOR2DRep* picture) {
  const auto bag = QORNew<QOR2DBagRep>();
  bag->AddChild(picture);
  return QORNew<QOR2DTo3DRep>(bag);
}

}  // namespace

QORZEQAnnotManipAgent::QORZEQAnnotManipAgent(QORBaseUnknown* annotation, ManipulationMode mode)
    : QORExtAnnotManipAgent(annotation, mode) {
  // Depth() uses drawable_ without a test, so this check has to stay in front of it.
  if (!QORAssertPointer(Annotation) || !QORAssert(drawable_)) return;
  knownDepth_ = Depth();
  positioned_ = QORZEQStandsOnGeometry(Annotation);
  const auto services = QORService<QORIZEQContextServices>();
  // A missing service does not stop the construction; a service that refuses does, and then there
  // are no handles, no subscription and no representation.
  if (services && FAILED(services->CheckActivation(annotation))) return;
  context_ = QORPlacementWhereSeen(annotation);
  // Without a plane there is nowhere to put handles, but the representation is still shown.
  if (SUCCEEDED(drawable_->GetPlane(&plane_))) {
    AddManipulators();
    SubscribeModelEvents();
  }
  ShowAnnotationRep();
}

QORZEQAnnotManipAgent::~QORZEQAnnotManipAgent() {
  RemoveModelEventsCallback();
  if (!Annotation || !drawable_ || !associativeVisu_ || Annotation->IsNull()) return;
  // LeaderManipulate notes the depth anew at each step before it moves the point, so a change
  // counts here if it came after that note.
  if (std::abs(Depth() - knownDepth_) > QORFunctionEpsg()) associativeVisu_->Close(0);
}

double QORZEQAnnotManipAgent::Depth() const {
  double depth = 0;
  drawable_->GetDepth(&depth);
  return depth;
}

void QORZEQAnnotManipAgent::ShowAnnotationRep() {
  const auto services = QORService<QORIZEQLeaderServices>();
  if (QOR3DRep_var rep; services && SUCCEEDED(services->BuildRepresentation(QORIZEQ_var(drawable_), rep.Out())))
    annotationRep_.Show(rep, context_);
}

// Which handles there are

void QORZEQAnnotManipAgent::AddManipulators() {
  // Stays false for an annotation without the restriction interface. A restricted one keeps its
  // main handle and its leader handles, but gets no scaling, turning, double arrow, tails or
  // anchors.
  bool restricted = false;
  if (const QORIZEQManipRestriction_var restriction = GetElement()) restriction->GetRestricted(&restricted);
  if (!restricted) {
    AddScaleManipulators();
    AddRotateManipulators();
  }
  AddRepTranslator(restricted);
  AddLeaderManipulatorsIfAllowed();
  UpdateManipulators();
}

// The order of these calls is a contract with the anchor menu: main handle, double arrow, tails,
// anchors. ShowAnchorHandleMenu passes a handle's place in TranslationHandles, and the menu
// subtracts the handles in front to find the leader. A handle added out of turn would make the
// menu act on another leader.
void QORZEQAnnotManipAgent::AddRepTranslator(bool restricted) {
  if (const QORI3DGeoVisu_var visualization = Annotation)
    AddTranslationManipulator(
        *new QORZEQHandleMultiSelect(this, MainHandle, Handle::InPlane, visualization->GiveRep()));
  if (restricted) return;
  AddDblArwManipulator();
  AddLdrTailManipulators();
  AddLdrAnchorManipulators();
}

void QORZEQAnnotManipAgent::AddRotateManipulators() {
  if (Mode != RotateMode) return;
  for (const char* name : CornerHandles)
    AddRotateManipulator(*new QORZEQHandle(this, name, Handle::AboutLine, QORZEQHandle::GreenSymbol));
}

void QORZEQAnnotManipAgent::AddLeaderManipulatorsIfAllowed() {
  const QORIDrwEltWithLeader_var element = Annotation;
  if (QORZEQLeaderCountOf(element) > 0 &&
      ReadEditorSetting(Mode == CommandMode ? "ManipMoveLeaderMod" : "ManipMoveLeaderCre"))
    AddLeaderManipulatorsOnElement(*element);
}

bool QORZEQAnnotManipAgent::ReadEditorSetting(const char* key) {
  const QORSysSettingRepository* repository = QORSysSettingRepository::GetRepository("QORZEQEditor");
  // Leaders can be moved unless the repository says otherwise; without a repository the answer is
  // yes.
  int value = 1;
  if (QORAssertPointer(repository)) repository->ReadAttr(key, &value);
  return value;
}

void QORZEQAnnotManipAgent::AddTranslationManipulator(Handle& handle) {
  QORExtAnnotManipAgent::AddTranslationManipulator(handle);
  if (!std::string_view(handle.GetName()).starts_with(AnchorHandle)) return;
  // The handle is captured by reference because ShowAnchorHandleMenu finds its number by its
  // address. A copy would not be found in TranslationHandles.
  Listen(handle, handle.GetQORContext(), [this, &handle] { ShowAnchorHandleMenu(handle); });
  Listen(handle, handle.GetQOREndContext(), [this] { CloseAnchorHandleMenu(); });
}

// What they look like

QOR3DManipulator* QORZEQAnnotManipAgent::CreateSymbolHandle(const char* name) {
  return new QORZEQHandle(this, name, Handle::InPlane, QORZEQHandle::PlainSymbol);
}

QOR3DManipulator* QORZEQAnnotManipAgent::CreateLargeSymbolHandle(const char* name) {
  return new QORZEQHandle(this, name, Handle::InPlane, QORZEQHandle::LargeYellowSymbol);
}

QOR3DManipulator* QORZEQAnnotManipAgent::CreatePictureHandle(const char* name, QOR2DRep* picture) {
  return new QORZEQHandle(this, name, Handle::InPlane, Placed(picture).Get());
}

QOR3DManipulator* QORZEQAnnotManipAgent::CreateAnchorSymbolHandle(const char* name) {
  using Settings = QORIZEQEditorUIXOVInfraSettingAtt;
  if (!QORAssert(QORComponent<Settings>(Settings::Controller))) return nullptr;
  const bool isText = Is<QORIDrwText>(Annotation);
  // If the setting yields the value passed as second argument, a text gets 5 + 3 = 8, a tolerance
  // frame 2 + 3 = 5 and another annotation 2.
  const double extra = isText || Is<QORIDftGDT>(Annotation) ? 3 : 0;
  const double size = QOROption(&Settings::GetSymbolSize, isText ? 5.0 : 2.0) + extra;
  const auto symbol = QORNew<QOR2DSymbolRep>(QOR2DSymbolRep::Anchor, size, QOROption(&Settings::GetSymbolOption, 1));
  symbol->Attributes() = {.word = 0xFF043400, .rgba = 0xFFFFFFFF};
  return CreatePictureHandle(name, symbol);
}

QOR2DRep_var QORZEQAnnotManipAgent::CreateDoubleArrowPicture() {
  const Corners corners = GetCorners();
  return QORNew<QORDrwDoubleArrowRep>(corners[2].DistanceTo(corners[3]));
}

QORMathPlane QORZEQAnnotManipAgent::PlaneSeen() const {
  const QORMathPlane plane = PlaneInWorld();
  const QORIProperty_var properties = drawable_;
  QORViewer* viewer = QORViewer::GetSelectedViewer();
  // Without a viewer there is no screen to be parallel to, so the annotation's own plane is used.
  if (!viewer || !properties || !properties->HasProperty(QORIZEQText::ParallelToScreen)) return plane;
  const QOR3DViewpoint& viewpoint = *viewer->GetMain3DViewpoint();
  const QORMathVector up = viewpoint.GetUpDirection(), right = viewpoint.GetSightDirection() ^ up;
  const QORMathPoint2D position = GetAnnotationPosition();
  // The origin is shifted back so that the annotation's position stays where it is. With position
  // (10, 5) the origin is that point in space minus 10 times right and 5 times up, and converting
  // (10, 5) in the new plane gives the same point again.
  return {plane.To3D(position) - right * position.x - up * position.y, right, up};
}

QORExtRubberbandRectDA* QORZEQAnnotManipAgent::CreateRubberband() {
  return new QORZEQRubberbandRectDA(this, "RubberbandDA", PlaneSeen(), GetCorners(), RubberbandLook);
}

void QORZEQAnnotManipAgent::SetHandlePicture(Handle& handle, QOR2DRep* picture) {
  handle.GetRep()->RemoveChildren();
  handle.GetRep()->AddChild(Placed(picture));
}

// Where they stand

void QORZEQAnnotManipAgent::PlaceHandle(Handle& handle, const QORMathPoint2D& origin,
                                        const QORMathVector2D& direction) {
  // Points of leaders stay in the annotation's real plane even when its text is turned towards the
  // screen, so their handles must not use the plane seen.
  const bool isOnLeader = std::string_view(handle.GetName()).starts_with("Leader");
  const QORMathPlane plane = isOnLeader ? PlaneInWorld() : PlaneSeen();
  handle.SetPosition({plane.To3D(origin), plane.To3D(direction), plane.To3D(direction.Turned(QORPI / 2))});
  handle.SetTranslationPlane(plane);
}

void QORZEQAnnotManipAgent::OrientHandle(Handle& handle, const QORMathVector2D& direction) {
  handle.SetTranslationDirection(PlaneSeen().To3D(direction));
}

void QORZEQAnnotManipAgent::UpdateRotateManipulators() {
  const Corners corners = GetCorners();
  // The axis runs through the same point about which RotateManipulate turns the rubber band.
  const QORMathLine axis(PlaneSeen().To3D(GetAnnotationPosition()), PlaneSeen().GetNormal());
  for (std::size_t corner = 0; corner < RotateHandles.size(); ++corner) {
    PlaceHandle(*RotateHandles[corner], corners[corner], ReadingDirection());
    RotateHandles[corner]->SetRotationLine(axis);
  }
}

// The menus of the handles

void QORZEQAnnotManipAgent::ShowLeaderHandleMenu(const QORDbcLeaderHandle& handle) {
  if (QORViewer* viewer = QORViewer::GetSelectedViewer())
    leaderMenu_ = new QORZEQAnnotMenuHandle(this, "DrwAnnotationMenuHandle", *viewer->GetContextualMenu(), Annotation,
                                            handle.leader, handle.point, Mode == CommandMode);
}

void QORZEQAnnotManipAgent::ShowAnchorHandleMenu(const Handle& handle) {
  QORViewer* viewer = QORViewer::GetSelectedViewer();
  if (!viewer) return;
  // Counts from 1, as the menu expects: the first translation handle is number 1, not 0.
  const auto number = std::ranges::find(TranslationHandles, &handle) - TranslationHandles.begin() + 1;
  new QORDlgSeparatorItem(viewer->GetContextualMenu(), "Separator");
  anchorMenu_ = new QORZEQAnnotLdrAnchorMenuHandle(this, "DrwAnnotationLdrAnchorMenuHandle",
                                                   *viewer->GetContextualMenu(), Annotation, static_cast<int>(number));
}

// Following the model

void QORZEQAnnotManipAgent::SubscribeModelEvents() {
  const QORIModelEvents_var events = Ask(Annotation, &QORIZEQDisplayUpdate::GetEventObject);
  dispatcher_ = events ? events->GetNotificationDispatcher() : nullptr;
  if (!QORAssertPointer(dispatcher_)) return;
  callbackId_ =
      AddCallback(dispatcher_, dispatcher_->GetConnexion(),
                  [this](const char*, QORBaseUnknown*, QORNotification* event, void*, int) { OnModelEvent(event); });
}

void QORZEQAnnotManipAgent::RemoveModelEventsCallback() {
  // The id is set to 0 as the callback is removed, so a second call, such as the destructor's
  // after a delete event, does nothing.
  if (callbackId_ && dispatcher_) RemoveCallback(dispatcher_, std::exchange(callbackId_, 0));
}

void QORZEQAnnotManipAgent::OnModelEvent(QORNotification* notification) {
  // Following ends for good here; nothing subscribes again after the constructor.
  if (!notification || notification->IsAKindOf("QORCreate") || notification->IsAKindOf("QORDelete"))
    return RemoveModelEventsCallback();
  // The steps of a drag change the model themselves and update the handles on their own. Rereading
  // the plane in the middle would also shift the base from which the drag is computed.
  if (IsManipulating() || Annotation->IsNull()) return;
  RefreshPlane();
  if (Mode == CommandMode) RefreshLeadersManipulators();
  UpdateManipulators();
}

QOR_CLASS(QORZEQAnnotManipAgent, QORExtAnnotManipAgent)
