/*
 * Opens a constructed geometry, picked directly or by an annotation on it, and links further
 * surfaces to it. The first pick moves the command from the link state to the edit state, and no
 * transition leads back, so one geometry is worked on until the end. Each later pick goes through
 * MayAssociate, which refuses it, asks the user or lets it pass, before SetLinkedTTRS makes the
 * link. Cancel undoes the links unless the dialog was confirmed.
 */
#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCGToolbox.h"
#include "QORZEQMessageBoxes.h"
#include "QORZEQWndConstructedGeometry.h"
#include "annotation/Annotation.h"
#include "component/Registration.h"
#include "constructed/ConstructedGeometry.h"
#include "dialog/Panel.h"
#include "services/TTRSAgent.h"
#include "services/UIResources.h"

// Associates further surfaces with a constructed geometry, and takes associations away.
class QORZEQCmdConstructedGeometry : public QORStateCommand {
public:
  QORZEQCmdConstructedGeometry() : QORStateCommand("QORZEQCmdConstructedGeometry") {}

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  void CreatePanel();
  void ActAnnotationPicked() { Open(QORZEQSupportOf(annotationAgent_->GetElementValue())); }
  void ActCGPicked() { Open(geometryAgent_->GetValue()->Find<QORITTRS>()); }
  void Open(QORITTRS* geometry);
  void ActAssociateTTRS();

  QOROwned<QORPathElementAgent> annotationAgent_;
  QOROwned<QORZEQTTRSAgent> geometryAgent_, associationAgent_;
  host::Panel<QORZEQWndConstructedGeometry> panel_{*this};
};

namespace {

int ShowBox(const char* name, int style, const char* titleKey, const char* messageKey) {
  constexpr const char* Catalogue = "QORZEQWndConstructedGeometry";
  return QORZEQShowBox(name, style, Catalogue, titleKey, messageKey);
}

// An axis, a plane, a vertex or a circle that leaves the class of the geometry as it is.
bool IsCompatibleWithCG(QORITTRS* geometry, QORITTRS* ttrs) {
  const QORMmrTTRSClass sort = ClassOf(ttrs);
  // Spheres and surfaces of revolution pass only with the canonicity named here, so a revolute
  // TTRS that is not a circle is refused.
  const bool canBeAssociated = sort == QORClassCylindrical || sort == QORClassPlanar ||
                               (sort == QORClassSpherical && CanonicityOf(ttrs) == QORCanonicityUndefined) ||
                               (sort == QORClassRevolute && CanonicityOf(ttrs) == QORCanonicityCircle);
  // GetClassWith tells the class of both together. If a cylindrical geometry and a plane gave a
  // revolute class, for example, the plane would be refused.
  return canBeAssociated && QORITTRSCGCapability_var(geometry)->GetClassWith(ttrs) == ClassOf(geometry);
}

bool IsAllowed(const QORITTRS_var& geometry, const QORITTRS_var& ttrs) {
  QORBaseUnknown_var feature;
  if (const auto factory = QORService<QORIXOVGeometryFactory>()) factory->GetFeatureOfTTRS(geometry, feature.Out());
  // Shuts out the geometry itself, the TTRS it was constructed on and anything from another
  // document.
  return ttrs != geometry && ttrs != ConstructionTTRSOf(feature) && IsCompatibleWithCG(geometry, ttrs) &&
         QORILinkableObject_var(ttrs)->GetDocument() == QORILinkableObject_var(geometry)->GetDocument();
}

// Whether the links that begin at the geometry lead to the TTRS, however far.
bool WouldCloseALoop(const QORITTRS_var& geometry, const QORITTRS_var& ttrs) {
  std::vector<QORITTRS_var> passed;
  // Ends at a TTRS without a link or at one already passed, so links that form a ring cannot keep
  // it running. If G leads to A and A to B, the list is G, A, B; linking B to G would close the
  // ring, so B is reported.
  for (QORITTRS_var next = geometry; next && std::ranges::count(passed, next) == 0;
       next = Ask(next, &QORITTRS::GetLinkedTTRS))
    passed.push_back(next);
  return std::ranges::count(passed, ttrs) > 0;
}

// Tells the user why not, or asks.
bool MayAssociate(const QORITTRS_var& geometry, const QORITTRS_var& ttrs) {
  if (!IsAllowed(geometry, ttrs)) {
    ShowBox("InfoTTRSNotAllowed", QORDlgNfyInformation, "TTRSNotAllowedTitle", "TTRSNotAllowedMessage");
    return false;
  }
  if (WouldCloseALoop(geometry, ttrs)) {
    ShowBox("InfoTTRSLoop", QORDlgNfyWarning, "TTRSLoopCGTitle", "TTRSLoopCGMessage");
    return false;
  }
  // A link to this same geometry passes without a question, while a link to another one needs a
  // yes. This comes last, so that the user is not asked about a pick that would be refused anyway.
  const QORITTRS_var present = Ask(ttrs, &QORITTRS::GetLinkedTTRS);
  return !present || present == geometry ||
         ShowBox("InfoTTRSAlreadyAffected", QORDlgNfyYesNo, "TTRSAlreadyAffectedTitle", "TTRSAlreadyAffectedMessage") ==
             QORDlgNotify::Yes;
}

}  // namespace

HRESULT QORZEQCmdConstructedGeometry::BuildGraph() {
  // The panel is built once but stays hidden until Open has a geometry to show in it.
  CreatePanel();
  annotationAgent_ = new QORPathElementAgent("ZEQAgent", QORIZEQ::InterfaceName);
  // An annotation without a support leads to no geometry, so it cannot be picked.
  annotationAgent_->SetFilter(
      Filter([this](QORDialogAgent*) { return QORZEQSupportOf(annotationAgent_->GetElementValue()) != nullptr; }));
  geometryAgent_ = new QORZEQTTRSAgent(QORZEQCGToolbox::DesignationMode);
  AddCSOClient(geometryAgent_);
  QORDialogState* link = GetInitialState("LinkState");

  associationAgent_ = new QORZEQTTRSAgent(QORZEQCGToolbox::DesignationMode);
  QORDialogState* edit = AddDialogState("EditState");

  using Self = QORZEQCmdConstructedGeometry;
  On(annotationAgent_, link, edit, &Self::ActAnnotationPicked);
  On(geometryAgent_, link, edit, &Self::ActCGPicked);
  On(associationAgent_, edit, edit, &Self::ActAssociateTTRS);
  // The panel can end the command in the edit state, the one in which it is visible.
  panel_.EndsCommandIn({edit});
  return S_OK;
}

void QORZEQCmdConstructedGeometry::CreatePanel() {
  panel_ = new QORZEQWndConstructedGeometry;
  panel_->Build();
}

void QORZEQCmdConstructedGeometry::Open(QORITTRS* geometry) {
  panel_->SetCG(geometry);
  panel_->SetVisibility(QORDlgShow);
}

void QORZEQCmdConstructedGeometry::ActAssociateTTRS() {
  const QORITTRS_var geometry = panel_->GetCG(), picked = associationAgent_->GetValue()->Find<QORITTRS>();
  // The link runs from the picked TTRS to the geometry, and its state is set only once the link
  // has been made.
  if (geometry && MayAssociate(geometry, picked) && SUCCEEDED(picked->SetLinkedTTRS(geometry))) {
    picked->SetLinkState(QORLinkTied);
    panel_->ShowAssociatedTTRS(picked);
  } else if (picked != geometry) {
    // A pick that was refused, declined or not linked may have no other user. The geometry in work
    // is spared, since it stays open in the panel.
    QORZEQCGToolbox::UpdateOrRelease(picked);
  }
}

int QORZEQCmdConstructedGeometry::Cancel(QORCommand*, QORNotification* notification) {
  if (!panel_.IsConfirmed()) ExecuteUndoAtEnd();
  // What follows needs the panel for its geometry and an open editor for the highlighting. The
  // undo above does not depend on either.
  if (!panel_ || QORStateCancelNotification::TypeOf(notification) == QORStateCancelNotification::EditorClosed) return 0;
  QORZEQHighlightOnly({});
  QORZEQCGToolbox::UpdateOrRelease(panel_->GetCG());
  QORZEQUIResourcesServices::UpdateManagement(panel_->GetCG(), nullptr);
  return 0;
}

QOR_COMMAND(QORZEQCmdConstructedGeometry, QORStateCommand)
