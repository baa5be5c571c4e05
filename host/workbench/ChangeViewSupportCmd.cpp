#include "workbench/ChangeViewSupportCmd.h"

#include "annotation/AnnotationStore.h"
#include "annotation/SetStore.h"
#include "annotation/View.h"
#include "annotation/ViewPlanes.h"
#include "component/Registration.h"
#include "dialog/Windows.h"
#include "drafting/DraftingStore.h"
#include "geometry/GeometryName.h"
#include "model/Attempt.h"
#include "model/Copies.h"
#include "services/SetAccess.h"
#include "services/TTRSAgent.h"
#include "services/TTRSServices.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"
#include "workbench/ViewSupportPanel.h"

namespace {

using Command = QORV7KViewChangeViewSupportCmd;

// A support is known to the user by its geometry.
QORUnicodeString NameOfSupport(QORBaseUnknown* support, const QORUnicodeString& lost) {
  host::Feature* ttrs = host::Feature::Of(support, host::TTRSType);
  if (!ttrs) return {};
  if (host::HasLostGeometry(*ttrs)) return host::IsNamedSurface(*ttrs) ? ttrs->DisplayName() : lost;
  const host::Referent referent = host::Referent::Of(*host::RGEsOf(*ttrs).front());
  return host::GeometryName(*referent.elements.front(), referent.instance);
}

// The label of a capture is no annotation, but lies in a view too.
bool IsEmpty(QORIZEQView* view) {
  return !view->HoldsAnnotations() && host::zeq::DrawingsIn(*host::Feature::Of(view)).empty();
}

void ReleaseIfUnused(QORBaseUnknown* support) {
  if (const auto services = QORService<QORIZEQTTRSServices>()) services->ReleaseTTRS(QORITTRS_var(support));
}

}  // namespace

Command::QORV7KViewChangeViewSupportCmd(Use use)
    : QORStateCommand("ChangeViewSupport", use == Alone ? QORCommandModeExclusive : QORCommandModeBeside) {}

Command::~QORV7KViewChangeViewSupportCmd() = default;

HRESULT Command::BuildGraph() {
  viewAgent_ = new QORPathElementAgent("ViewAgent", QORIV7KChangeViewSupport::InterfaceName);
  viewAgent_->SetFilter(Filter(&Command::IsChangeable));
  AddCSOClient(viewAgent_);
  QORDialogState* selecting = GetInitialState("SelectView");
  selecting->AddDialogAgent(viewAgent_);

  supportAgent_ = CreateSupportAgent();
  supportAgent_->SetFilter(Filter(&Command::IsSupport));
  okAgent_ = new QORDialogAgent("AgentPanel");
  QORDialogState* changing = AddDialogState("ChangeSupport");

  AddTransition(selecting, changing, IsOutputSetCondition(viewAgent_), Action(&Command::OpenPanel));
  On(supportAgent_, changing, changing, &Command::TakePickedSupport);
  On(okAgent_, changing, nullptr);
  return S_OK;
}

bool Command::IsChangeable(QORPathElementAgent* agent) {
  bool available = false;
  QORIV7KChangeViewSupport_var(agent->GetElementValue())->IsSupportChangeAvailable(available);
  return available;
}

bool Command::IsSupport(QORPathElementAgent* agent) {
  QORMathTransformation place;
  return IsInSetInWork() && view_->IsValidSupport(agent->GetElementValue()) == S_OK &&
         SUCCEEDED(GetSupportTransformation(agent->GetValue(), place));
}

// Supports and new views are made for the set in work; a view of another one can only be turned and named.
bool Command::IsInSetInWork() const { return Ask(view_, &QORIZEQView::GetSet) == QORSetInWork(); }

// The dialog

void Command::OpenPanel() {
  view_ = viewAgent_->GetElementValue();
  QORListOfQORString types;
  view_->GetSupportTypes(types);
  supportAgent_->SetOrderedTypeList(types);

  panel_ = new QORV7KViewSupportPanel({.rename = std::bind_front(&Command::Rename, this),
                                       .changeType = std::bind_front(&Command::ChangeType, this),
                                       .link = std::bind_front(&Command::Link, this),
                                       .turn = std::bind_front(&Command::Turn, this),
                                       .invert = std::bind_front(&Command::Invert, this),
                                       .close = std::bind_front(&Command::ClosePanel, this)});
  panel_->SetFather(this);
  QORBaseUnknown_var support;
  view_->GetSupport(support);
  ShowSupport(support);
  ShowView();
  panel_->SetVisibility(QORDlgShow);
}

void Command::ShowSupport(const QORBaseUnknown_var& support) {
  if (support_) MarkSupport(support_, false);
  support_ = support;
  if (support_) MarkSupport(support_, true);
}

// Reads the view anew: an unlinked one is then at 0 degrees and not inverted, however it came to lie as it does.
void Command::ShowView() {
  QORV7KViewSupportPanel::Contents shown;
  view_->GetViewName(shown.name);
  view_->GetViewType(shown.type);
  shown.typeIsFree = IsInSetInWork() && IsEmpty(QORIZEQView_var(view_));
  shown.support = NameOfSupport(support_, FindResource("LostSupport").value_or(""));
  shown.linked = IsLinked();
  shown.invertible = view_->GetNormalInversion(inverted_) == S_OK;

  degrees_ = TurnFromSupport().value_or(0);
  // An inversion reverses the first direction and the sense in which angles count.
  if (inverted_) degrees_ = std::remainder(180 - degrees_, 360);
  shown.inverted = inverted_;
  shown.degrees = degrees_;
  panel_->Show(shown);
}

// Nothing for an unlinked view, and for one whose support has lost its geometry.
std::optional<double> Command::TurnFromSupport() const {
  constexpr double Unwritten = QORMathInfinite;
  double degrees = Unwritten;
  view_->GetRotationAngle(degrees);
  return degrees == Unwritten ? std::nullopt : std::optional(degrees);
}

void Command::ClosePanel(bool confirmed) {
  if (confirmed)
    okAgent_->Accept();
  else
    Abort();
}

int Command::Cancel(QORCommand*, QORNotification* notification) {
  ShowSupport(nullptr);
  panel_ = nullptr;
  if (QORStateCancelNotification::TypeOf(notification) == QORStateCancelNotification::Completed)
    host::Feature::UpdateChanged();
  else
    ExecuteUndoAtEnd();
  return 0;
}

// The changes

// The plane to which the steps lead. They are tried on the empty view, and then the view goes there at once, with its
// annotations: these would go astray on the way.
template <class Steps>
QORMathPlane Command::PlaneAfter(Steps steps) {
  const host::Feature& view = *host::Feature::Of(view_);
  QORMathPlane plane;
  {
    const QORAttempt trial;
    if (host::Feature* drafting = view.Get(host::zeq::DraftingView)) drafting->Set(host::DrawingsOfView, {});
    steps();
    plane = host::zeq::PlaneOfView(view);
  }
  // The next update has to know where the annotations stood.
  host::Feature::CheckRestored();
  return plane;
}

// The view takes on the new support the turn and the inversion that the dialog shows. On a parallel face up stays up,
// and so it does on one that the user sees from its edge.
QORMathPlane Command::PlaneOn(const QORBaseUnknown_var& support) {
  bool hasOwnDirections = false;
  const QORMathPlane plane = PlaneAfter([&] {
    view_->SetNormalInversion(false);
    view_->SetSupport(support);
    view_->SetRotationAngle(degrees_);
    bool ignored = false;
    hasOwnDirections = view_->GetNormalInversion(ignored) != S_OK;
    if (!hasOwnDirections) view_->SetNormalInversion(inverted_);
  });
  host::Feature& view = *host::Feature::Of(view_);
  const QORMathPlane former = host::zeq::PlaneOfView(view);
  const QORMathVector up = former.GetSecondDirection(), normal = plane.GetNormal();
  const bool staysUp = former.GetNormal().IsParallel(normal) ||
                       (up.IsOrthogonal(normal) && host::zeq::SightOf(view).IsOrthogonal(normal));
  return staysUp && !hasOwnDirections ? QORMathPlane(plane.GetOrigin(), up ^ normal, up) : plane;
}

void Command::TakePickedSupport() {
  const QORBaseUnknown_var picked = supportAgent_->GetElementValue(), former = support_;
  const QORMathPlane plane = PlaneOn(picked);
  host::zeq::LayOnSupport(*host::Feature::Of(view_), *host::Feature::Of(picked), plane);
  host::Feature::UpdateChanged();

  ShowSupport(picked);
  ReleaseIfUnused(former);
  ShowView();
}

void Command::Link(bool linked) {
  view_->SetSupport(linked ? support_ : nullptr);
  ShowView();
}

void Command::Invert(bool inverted) {
  view_->SetNormalInversion(inverted_ = inverted);
  host::Feature::UpdateChanged();
}

void Command::Turn(double degrees) {
  const QORMathPlane plane = PlaneAfter([&] {
    view_->SetNormalInversion(false);
    view_->SetRotationAngle(TurnFromSupport() ? degrees : degrees - degrees_);
    view_->SetNormalInversion(inverted_);
  });
  host::zeq::MoveView(*host::Feature::Of(view_), plane);
  degrees_ = degrees;
  host::Feature::UpdateChanged();
}

void Command::Rename(const QORUnicodeString& name) {
  panel_->SetOKSensitivity(QORDlgEnabledIf(!name.IsEmpty()));
  if (!name.IsEmpty()) view_->SetViewName(name);
}

// A name that the user has given passes to the new view.
void Command::ChangeType(QORV7KViewType type) {
  QORUnicodeString name;
  view_->GetViewName(name);
  QORBaseUnknown_var view = view_->GetImpl();
  const bool linked = IsLinked();
  view_ = nullptr;
  CreateViewOnSupport(view, support_, linked, type);
  view_ = view;
  const bool isHostsOwn = host::StemOfNumbered(name).has_value();  // such as "Front View.2"
  if (!isHostsOwn) view_->SetViewName(name);
  if (support_ && support_->IsNull()) support_ = nullptr;
  ShowView();
}

QOR_CLASS(QORV7KViewChangeViewSupportCmd, QORStateCommand)
