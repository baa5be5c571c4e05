/*
 * Rebuilds the menu of an annotation on each request, from the clicked object and a summary of the
 * selection. The same container is used again, so the entries of the last request are taken out
 * before the fitting ones go in. Geometry, views, default annotation, dimension entries or leader
 * and links, diagnostic and default look follow in that order. When the project check fails,
 * another builder fills the container instead.
 */
#include "QORZEQContextualMenuBuilder.h"
#include "QORZEQLateTypes.h"
#include "QORZEQMenuEntries.h"
#include "QORZEQMenuSelection.h"
#include "QORZEQMenuToolbox.h"
#include "annotation/RestrictedArea.h"
#include "annotation/Tolerance.h"
#include "command/Behaviours.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "drafting/Styles.h"
#include "services/SchemaServices.h"
#include "services/SetAccess.h"

using namespace QORZEQMenuEntry;
using namespace QORZEQMenuToolbox;

namespace {

constexpr const char* DefaultMenu = "QORZEQDefAnnot";
constexpr const char* RemoveDefault = "QORZEQDefAnnotRmv";
constexpr const char* AlignIntoSystem = "DrwAlignIntoSystem";
constexpr const char* LineUp = "DrwLineUp";
constexpr const char* LinksMenu = "ZEQAnnotationLinks";

// Looks at the object that is active in the editor, not at the selection; without an editor the
// answer is no.
bool IsInsideCapture() {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  const QORBaseUnknown_var active = editor ? editor->GetUIActiveObject().GetLeaf() : nullptr;
  return active && active->IsAKindOf("QORZEQCapture");
}

// A missing service or a failed call counts as not being in a schema, which leaves the removal
// entry on offer.
bool IsInSchema(const QORIZEQ_var& annotation) {
  const auto schemas = QORComponent<QORIZEQUdfSchemaServices>(QORIZEQUdfSchemaServices::ComponentName);
  int flag = 0;
  return annotation && schemas && SUCCEEDED(schemas->IsInSchema(annotation, &flag)) && flag;
}

// What has no drawing has no look that could become the default.
bool MayBecomeDefault(QORBaseUnknown* annotation) {
  const QORIDftStyleManager_var styles = Ask(annotation, &QORIDftElementWithStandard::GetStandard);
  // A locked standard rules the annotation out as well, and so does one whose lock can't be read.
  int locked = 0;
  return styles && SUCCEEDED(styles->GetFlag(&locked)) && !locked;
}

}  // namespace

// The contextual menu of an annotation. It suits the whole selection, not only what was clicked.
class QOREContextualMenuZEQ : public QORExtIContextualMenu {
public:
  HRESULT GetContextualMenu(QORCmdContainer*& menu) override;

private:
  using Builder = QORZEQContextualMenuBuilder;

  void Build(const QORZEQMenuSelection& selection);
  void AddGeometry();
  void AddViews(const QORZEQMenuSelection& selection);
  void AddDefaultAnnotation();
  void AddLeaderAndLinks(const QORZEQMenuSelection& selection);
  void AddLinks(const QORZEQMenuSelection& selection);
  void AddSetAsDefault();
  bool IsOfKind(const IID& kind);
};

HRESULT QOREContextualMenuZEQ::GetContextualMenu(QORCmdContainer*& menu) {
  // The caller gets the address of the member; the container stays with this extension.
  menu = &Menu;
  MakeAvailableIf("Delete", true);
  if (QORZEQCheckProject("ZEQVJX10", 10))
    Build(QORZEQMenuSelection());
  else
    Builder(GetImpl(), Menu).Build();
  return S_OK;
}

void QOREContextualMenuZEQ::Build(const QORZEQMenuSelection& selection) {
  // An entry that `Build` or its helpers add must be listed here too, or it would stay when a
  // later selection no longer calls for it.
  Remove(Menu, {AssociatedGeometry, SelectViews, Transfer, ManageCaptures, DefaultMenu, AlignIntoSystem, LineUp,
                EditParameters, AddLeader, ReplaceFrame, LinksMenu, IsolateLinks, Diagnostic, SetAsDefaultSeparator,
                SetAsDefault});
  AddSeparator(Menu);
  const bool isFrame = IsOfKind(QORZEQKind::ReferenceFrame);
  if (!isFrame) {
    AddGeometry();
    AddViews(selection);
  }
  // A reference frame gets this even when the selection can't be modified.
  if (isFrame || selection.modifiable) AddDefaultAnnotation();

  // Aligning takes at least two dimensions, lining up takes one: a single dimension gets `LineUp`
  // alone, three get both.
  if (selection.dimensions > 1) Add(Menu, AlignIntoSystem);
  if (selection.dimensions > 0) Add(Menu, LineUp);
  // Parameters are offered for a lone dimension that is driven by them. Another kind of annotation
  // in the selection leads to leader and links instead.
  if (selection.HasOthersThanDimensions())
    AddLeaderAndLinks(selection);
  else if (selection.annotations == 1 && Builder::IsDrivenByParameters(GetImpl()))
    Add(Menu, EditParameters);

  if (selection.IsOneWithDiagnostic()) Add(Menu, Diagnostic);
  if (HasHeader(Transfer) && !IsInsideCapture()) AddSetAsDefault();
}

void QOREContextualMenuZEQ::AddGeometry() {
  const auto sets = QORService<QORIXOVSetAccess>();
  // Tested before the submenu is made, so that it isn't added without its main entry.
  if (!sets || !sets->AcceptsAnnotation(GetImpl()) || !IsHeaderAvailable(Reconnect)) return;
  QORCmdContainer& subMenu = AddSubMenu(Menu, AssociatedGeometry, AssociatedGeometryTitle);
  Add(subMenu, Reconnect);
  // Needs at least one TTRS behind the annotation, and no active capture.
  if (!IsInsideCapture() && !ItemsOf(Ask(GetImpl(), &QORIZEQ::GetTTRSList)).empty())
    Add(subMenu, "ZEQCanonicityRespecificationCmd");
}

void QOREContextualMenuZEQ::AddViews(const QORZEQMenuSelection& selection) {
  // A restricted area is left with the captures entry.
  if (!Is<QORIZEQRestrictedArea>(GetImpl())) {
    if (selection.modifiable) Add(Menu, SelectViews);
    if (selection.allTransferable) Add(Menu, Transfer);
  }
  if (selection.modifiable && !IsInsideCapture()) Add(Menu, ManageCaptures);
}

void QOREContextualMenuZEQ::AddDefaultAnnotation() {
  if (!Is<QORIZEQDefaultAnnotation>(GetImpl()) || !IsHeaderAvailable(EditDefault)) return;
  QORCmdContainer& subMenu = AddSubMenu(Menu, DefaultMenu, "ZEQDefAnnot");
  Add(subMenu, EditDefault);
  // A default annotation held by a schema can be edited from here, but not removed.
  if (!IsInSchema(GetImpl()) && IsHeaderAvailable(RemoveDefault)) Add(subMenu, RemoveDefault);
}

void QOREContextualMenuZEQ::AddLeaderAndLinks(const QORZEQMenuSelection& selection) {
  // Replacing the frame isn't bound to this condition, so a tolerance may get that entry in a
  // selection that can't be modified.
  const bool takesLinks =
      selection.modifiable && !Is<QORIZEQRestrictedArea>(GetImpl()) && !IsOfKind(QORZEQKind::ReferenceFrame);
  if (takesLinks && !Builder::IsAutomaticDefault(GetImpl())) Add(Menu, AddLeader);
  if (Is<QORIZEQToleranceWithDRF>(GetImpl())) Add(Menu, ReplaceFrame);
  if (takesLinks) AddLinks(selection);
}

void QOREContextualMenuZEQ::AddLinks(const QORZEQMenuSelection& selection) {
  QORCmdContainer& subMenu = AddSubMenu(Menu, LinksMenu);
  Add(subMenu, QueryLinks);
  // The query stays in the menu and is merely made unavailable when there is nothing to list; the
  // two delete entries are left out instead.
  MakeAvailableIf(QueryLinks, selection.HasLinksToList());
  Add(subMenu, CreatePositionLink);
  if (selection.positionLink) Add(subMenu, DeletePositionLink);
  Add(subMenu, CreateOrientationLink);
  if (selection.orientationLink) Add(subMenu, DeleteOrientationLink);
  // What follows is for texts, and goes into the main menu rather than the submenu.
  if (!IsOfKind(QORZEQKind::Text)) return;
  Add(Menu, IsolateLinks);
  MakeAvailableIf(IsolateLinks, selection.attributeLinks);
}

void QOREContextualMenuZEQ::AddSetAsDefault() {
  Menu.AddChild(new QORCmdSeparator(SetAsDefaultSeparator));
  Add(Menu, SetAsDefault);
  // An annotation that doesn't qualify still shows the entry, but can't use it.
  MakeAvailableIf(SetAsDefault, MayBecomeDefault(GetImpl()));
}

// Compares the identifiers themselves, not the pointers to them; an object that reports no type is
// of no kind.
bool QOREContextualMenuZEQ::IsOfKind(const IID& kind) {
  const QORIZEQValidity_var annotation = GetImpl();
  const IID* own = nullptr;
  return annotation && SUCCEEDED(annotation->GetType(&own)) && own && *own == kind;
}

// What has no drawing is seen in the tree, and has its menu there.
QOR_EXTENSION(QOREContextualMenuZEQ, QOR_LABELS " " QOR_DIMENSIONS " QORZEQReferenceFrame QORZEQRestrictedArea",
              QORIContextualMenu)
