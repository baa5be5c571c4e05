/*
 * Edits the list of surfaces of a default annotation in two steps: the first pick chooses the
 * annotation, and each later pick changes its list. StartEdition sets Annotation, Set and panel_,
 * on which all later steps rely. TransferSurfaces and OnSurfacePicked read the list afresh from
 * the annotation, change their copy with Toggle and pass it to List, which stores it and refreshes
 * the panel. Surfaces are released only after the annotation has let go of them.
 */
#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDefaultAnnotations.h"
#include "QORZEQMessageBoxes.h"
#include "QORZEQPermissions.h"
#include "QORZEQWndDefAnnot.h"
#include "annotation/Set.h"
#include "component/Registration.h"
#include "model/Document.h"
#include "services/CreationBase.h"
#include "services/TTRSAgent.h"
#include "services/TTRSServices.h"
#include "services/WhereSeen.h"

// Makes the picked annotation the default for many surfaces, and edits which: each surface that is picked, itself or
// through another annotation, enters the list or leaves it.
class QORZEQCmdDefAnnot : public QORZEQCmdCreationBase {
public:
  QORZEQCmdDefAnnot() { SetResourceIdentifier("QORZEQCmdDefAnnot"); }
  ~QORZEQCmdDefAnnot() override {
    // panel_ is set in StartEdition only, so a command that ended before it leaves the
    // highlighting alone.
    if (panel_) QORZEQHighlightOnly({});
  }

  // The agent for surfaces is missing here on purpose: it needs the product of Set, which is known
  // only after the first pick, so StartEdition adds it.
  HRESULT BuildGraph() override {
    QORDialogState* transform = GetInitialState("TransformState");
    MainState = AddDialogState("EditState");

    SelectionAgent = new QORPathElementAgent("ZEQAgent", QORIZEQ::InterfaceName, PickBehavior);
    SelectionAgent->SetFilter(Filter(&QORZEQCmdDefAnnot::IsEditableAnnotation));
    AddCSOClient(SelectionAgent);
    AddPick(transform, SelectionAgent, &QORZEQCmdDefAnnot::StartEdition);

    SecondAgent = new QORPathElementAgent("ZEQAgentDestination", QORIZEQ::InterfaceName, PickBehavior);
    SecondAgent->SetFilter(Filter(&QORZEQCmdDefAnnot::IsSurfaceSource));
    AddPick(MainState, SecondAgent, &QORZEQCmdDefAnnot::TransferSurfaces);
    Panel.EndsCommandIn({MainState});
    return S_OK;
  }

protected:
  // What searches for its surfaces keeps none, and what has its own keeps no family to search for.
  bool ConfirmPanel() override {
    if (QORZEQSearchesAutomatically(Annotation)) {
      // Read before the list is emptied, since these are the surfaces to release afterwards.
      const Surfaces former = SurfacesOf(Annotation);
      panel_->DetachFromTTRS(nullptr);
      Annotation->SetTTRSList(QORCreateQORITTRSList());
      QORZEQReleaseSupports(former);
    } else {
      panel_->Refresh(false);
    }
    return true;
  }

private:
  using Surfaces = std::vector<QORBaseUnknown_var>;
  static constexpr unsigned long long PickBehavior = 0x800800;
  static constexpr int SurfacePickMode = 17;

  // Gives a list of its own, which callers can change or compare after the annotation has received
  // another.
  static Surfaces SurfacesOf(QORBaseUnknown* annotation) { return ItemsOf(Ask(annotation, &QORIZEQ::GetTTRSList)); }

  void AddPick(QORDialogState* state, QORPathElementAgent* agent, void (QORZEQCmdDefAnnot::*act)(QORBaseUnknown*)) {
    // Captures by value because the action runs long after AddPick has returned. The transition
    // leads to MainState even from MainState, so picks can go on until the dialog ends the
    // command.
    On(agent, state, MainState, [=, this] {
      if (agent == SelectionAgent) QORNoteWhereSeen(*this, *agent->GetValue());
      (this->*act)(agent->GetElementValue());
    });
  }

  // An annotation that may not be modified can still be given its first surfaces.
  bool IsEditableAnnotation(QORPathElementAgent* agent) {
    QORBaseUnknown* const candidate = agent->GetElementValue();
    if (QORZEQModificationAllowed(candidate)) return QORZEQCanBeDefault(candidate);
    // This exception needs all three: already a default annotation, no automatic search, and an
    // empty list. With one surface listed, the annotation is refused again.
    return Is<QORIZEQDefaultAnnotation>(candidate) && !QORZEQSearchesAutomatically(candidate) &&
           SurfacesOf(candidate).empty();
  }

  bool IsSurfaceSource(QORPathElementAgent* agent) {
    QORBaseUnknown* const candidate = agent->GetElementValue();
    // The source must be another annotation of the same document, and not one that shares its
    // identity with the edited one.
    return QORZEQModificationAllowed(candidate) && !QORZEQSearchesAutomatically(candidate) &&
           !QORZEQShareIdentity(candidate, Annotation) && QORDocument::Of(candidate) == QORDocument::Of(Annotation);
  }

  void StartEdition(QORBaseUnknown* picked) {
    Annotation = picked;
    Set = Ask(Annotation, &QORIZEQ::GetSet);
    // Has to be read before SetAsDefaultAnnotation, after which the annotation would no longer
    // look new.
    const bool isNew = !Is<QORIZEQDefaultAnnotation>(Annotation);
    const QORIZEQSetServices_var services = Set;
    if (!services || FAILED(services->SetAsDefaultAnnotation(Annotation))) return Abort();

    // The surfaces must serve the annotation's own set, which need not be the one in work.
    AddPick(MainState, new QORZEQTTRSAgent(SurfacePickMode, Ask(Set, &QORIXOVSet::GetProduct)),
            &QORZEQCmdDefAnnot::OnSurfacePicked);
    panel_ = new QORZEQWndDefAnnot(Annotation);
    Panel = panel_;
    panel_->Refresh(isNew);
    panel_->SetVisibility(QORDlgShow);
    QORZEQRedraw(Annotation);
  }

  void TransferSurfaces(QORBaseUnknown* source) {
    Surfaces listed = SurfacesOf(Annotation);
    // All surfaces are toggled in one copy and stored once. With A and B listed, a source that has
    // B and C leaves A and C, if the three have no element in common.
    for (const QORBaseUnknown_var& surface : SurfacesOf(source)) Toggle(surface, listed);
    List(listed);
  }

  void OnSurfacePicked(QORBaseUnknown* picked) {
    const QORITTRS_var surface = picked;
    if (!surface || !TTRSServices) return;
    // Comes before any change, so a refused surface leaves the list as it was.
    if (IsTakenByCopy(surface)) return RefuseSurface();
    Surfaces listed = SurfacesOf(Annotation);
    Toggle(surface, listed);
    List(listed);
    QORZEQReleaseSupports({surface});
  }

  // Takes it out when all of it is listed. Otherwise it comes in, in the place of what is listed of it already.
  static void Toggle(QORBaseUnknown* surface, Surfaces& listed) {
    // Works on elements, not on whole surfaces. Picking {a, b} while {a} is listed drops {a},
    // leaves b missing and adds {a, b}. Picking {a, b} while {a} and {b} are listed drops both,
    // leaves nothing missing and adds nothing.
    Surfaces missing = QORZEQRGEsOf(surface);
    std::erase_if(listed, [&](QORBaseUnknown* entry) {
      const Surfaces elements = QORZEQRGEsOf(entry);
      return std::erase_if(missing, [&](const auto& each) { return std::ranges::count(elements, each); }) > 0;
    });
    if (!missing.empty()) listed.emplace_back(surface);
  }

  // A surface that the annotation has already can always be taken out.
  bool IsTakenByCopy(QORITTRS* surface) const {
    QORIZEQList_var found;
    TTRSServices->GetAnnotations(surface, found.Out());
    const std::vector<QORBaseUnknown_var> users = ItemsOf(found);
    // If Annotation itself is among the users, the answer is false at once. Otherwise one user
    // that shares its identity is enough to refuse the surface.
    return !std::ranges::count(users, QORBaseUnknown_var(Annotation)) &&
           std::ranges::any_of(users, [&](QORBaseUnknown* user) { return QORZEQShareIdentity(user, Annotation); });
  }

  static void RefuseSurface() {
    constexpr const char* Catalogue = "QORZEQWndDefAnnot";
    QORZEQInform("InfoTTRSNotAllowed", Catalogue, "TTRSNotAllowed");
  }

  void List(const Surfaces& surfaces) {
    // Starts as the former list and keeps what the new one lacks: from A, B to B, C it is A. It
    // must be read before SetTTRSList.
    Surfaces removed = SurfacesOf(Annotation);
    std::erase_if(removed, [&](const auto& each) { return std::ranges::count(surfaces, each); });
    // A list chosen by hand ends the automatic search; ConfirmPanel empties the list of an
    // annotation that still searches.
    QORIZEQDefaultAnnotation_var(Annotation)->SetAutomaticFlag(0);
    Annotation->SetTTRSList(QORCreateQORITTRSList(surfaces));
    for (const QORITTRS_var surface : removed) panel_->DetachFromTTRS(surface);
    QORZEQReleaseSupports(removed);
    QORZEQRedraw(Annotation);
    panel_->Refresh(false);
  }

  QORWeak<QORZEQWndDefAnnot> panel_;
};

QOR_COMMAND(QORZEQCmdDefAnnot, QORZEQCmdCreationBase)
