/*
 * Turns the pick of a planar element into a view. The agent's filter rejects what isn't planar,
 * the transition runs the creation action, and `CreateView` takes the support from the pick,
 * derives its plane, takes a set and asks the set's factory for the view. The support is stored
 * first because the later steps read it from there.
 */
#include "QORZEQViewCreationBase.h"

#include "QORZEQViewToolbox.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "geometry/Geometry.h"
#include "services/Options.h"
#include "services/TTRSServices.h"
#include "services/Toolbar.h"

namespace {

constexpr int PlanarSupportMode = 24;

bool IsPlanar(QORSurface& surface) {
  bool planar = false;
  QORXHContext::Run([&] { planar = Is<QORPlane>(surface.ComputeCanonicalSurface()); });
  return planar;
}

// Without the settings a view stays linked.
bool AreViewsLinked() {
  using Settings = QORIZEQEditorUIXOVInfraSettingAtt;
  const auto settings = QORComponent<Settings>(Settings::Controller);
  unsigned char linked = 0;
  // Settings that exist but can't be read count as not linked, unlike missing ones.
  return !settings || (SUCCEEDED(settings->GetViewLink(&linked)) && linked);
}

}  // namespace

void QORZEQViewCreationBase::BuildCreationGraph(QORDialogState* next, QORDiaAction creation) {
  SelectionAgent = new QORZEQTTRSAgent(PlanarSupportMode);
  SelectionAgent->SetOrderedTypeList(
      {"QORIMfPlane", "QORPlane", "QORIMf3DAxisSystem", "QORLine", "QORIZEQPlane", "QORSurface"});
  SelectionAgent->SetFilter(Filter(&QORZEQViewCreationBase::IsPlanarElement));
  AddCSOClient(SelectionAgent);

  MainState = GetInitialState("SelectGeometryView");
  On(SelectionAgent, MainState, next, std::move(creation));
}

// The type list also admits lines and curved surfaces, so they are sorted out here: a line must
// come from a sketch, a surface must have a plane as its canonical form, and what is neither
// passes.
bool QORZEQViewCreationBase::IsPlanarElement(QORPathElementAgent* agent) {
  const QORPathElement& path = *agent->GetValue();
  if (const auto line = path.Find<QORLine>()) return QORZEQViewToolbox::IsSketchLine(line);
  const auto surface = path.Find<QORSurface>();
  return !surface || IsPlanar(*surface);
}

bool QORZEQViewCreationBase::CreateView() {
  Support = SelectionAgent->GetValue()->Find<QORITTRS>();
  view_ = CreateViewOnPick();
  if (!view_) {
    Abort();
    return false;
  }
  QORZEQViewToolbox::ShowNewView(view_);
  if (SetCreated) QORZEQPropTBToolbox::UpdateTBDescriptions(GetEditor());
  return true;
}

QORIZEQView_var QORZEQViewCreationBase::CreateViewOnPick() {
  const bool facingViewer = !QORGetEnv("ZEQ_ViewPlaneWithoutPointOfView");
  const auto picked = QORZEQViewToolbox::GetSupportPlane(Support, facingViewer);
  // `TakeSet` stands last, so a pick without a plane doesn't reach it.
  if (!picked || !SetService || !TakeSet()) return nullptr;

  const QORIZEQViewFactory_var factory = Set;
  QORIZEQView_var view;
  if (factory) factory->CreateView(view.Out(), *picked, kind_, SupportsToKeep());
  return view;
}

// Releases the support when views aren't linked, so the plane has to be computed before this is
// called.
QORITTRSList_var QORZEQViewCreationBase::SupportsToKeep() {
  if (AreViewsLinked()) return QORCreateQORITTRSList({Support});
  if (TTRSServices) TTRSServices->ReleaseTTRS(Support);
  return nullptr;
}

QOR_CLASS(QORZEQViewCreationBase, QORZEQCmdCreationBase)
