/*
 * Keeps the contextual menu of a view in step with the view's state. The constructor fills the
 * inherited Menu once with fixed entries; each GetContextualMenu call then adds or removes the two
 * entries that depend on the view and renews the conditions that grey the command headers. The
 * headers evaluate those conditions later, so a condition holds the view and a test, not a ready
 * answer.
 */
#include "QOREContextualMenuView.h"

#include <algorithm>

#include "QORZEQMenuToolbox.h"
#include "QORZEQViewToolbox.h"
#include "command/Editor.h"
#include "command/Headers.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"

namespace {

constexpr const char* Activate = "ZEQActivateView";
constexpr const char* Display = "QORXOVDisplayViewHdr";
constexpr const char* SelectAnnotations = "ZEQSelectViewAnnot";
constexpr const char* InvertNormal = "ZEQInvertNormal";
constexpr const char* ManageCaptures = "QORZEQCapMgt";
constexpr const char* ChangeSupport = "ZEQSetViewAssociativity";
constexpr const char* RemoveClipPlane = "ZEQRemoveClipPlane";

bool IsClipping(QORIZEQView* view) {
  int flag = 0;
  // A null view or a failing query counts as not clipping.
  return view && SUCCEEDED(view->GetClipPlaneFlag(&flag)) && flag;
}

bool HoldsAnnotations(QORIZEQView* view) { return view && view->HoldsAnnotations(); }

bool IsSelected(QORBaseUnknown* view) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  return editor && std::ranges::any_of(editor->GetCSO()->Paths(),
                                       [&](const QORPathElement_var& path) { return view->IsEqual(path->GetLeaf()); });
}

}  // namespace

QOREContextualMenuView::QOREContextualMenuView()
    : QOREContextualMenuView({Activate, Display, SelectAnnotations, InvertNormal, ManageCaptures}) {}

QOREContextualMenuView::QOREContextualMenuView(std::initializer_list<const char*> entries) {
  QORZEQMenuToolbox::AddSeparator(Menu);
  for (const char* entry : entries) Menu.AddChild(new QORCmdStarter(entry));
}

HRESULT QOREContextualMenuView::GetContextualMenu(QORCmdContainer*& menu) {
  menu = &Menu;
  const QORIZEQView_var view = GetImpl();
  SetPresent(ChangeSupport, QORZEQViewToolbox::IsSupportChangeAvailable(view) && GetFatherSetFlag(view));
  SetPresent(RemoveClipPlane, IsClipping(view));
  MakeAvailableIf(Activate, [](QORIZEQView* each) { return !IsClipping(each); });
  return UpdateAvailability();
}

HRESULT QOREContextualMenuView::UpdateAvailability() {
  MakeAvailableIf(SelectAnnotations, HoldsAnnotations);
  // A test that always holds never greys this header.
  MakeAvailableIf(ManageCaptures, [](QORIZEQView*) { return true; });
  return OkIf(MakeAvailableIf(InvertNormal, QORZEQViewToolbox::IsNormalInvertible));
}

bool QOREContextualMenuView::GetFatherSetFlag(QORBaseUnknown* object) {
  const QORISpecObject_var feature = object;
  return feature && QORZEQViewToolbox::GetSetFlag(QORIXOVSet_var::Take(feature->GetFather()));
}

// The header is the toolbar's too, so it must not stay greyed once the selection or the model has changed.
bool QOREContextualMenuView::MakeAvailableIf(const char* entry, bool (*applies)(QORIZEQView*)) {
  const auto* starter = dynamic_cast<QORCmdStarter*>(Menu.GetChild(entry));
  QORCommandHeader* header = starter ? starter->GetHeader() : nullptr;
  if (!header) return false;
  // Greyed only while this view is selected and fails the test; when it is not selected, its state
  // has no effect on the shared header.
  header->SetUnavailableWhile(
      [view = QORBaseUnknown_var(GetImpl()), applies] { return IsSelected(view) && !applies(QORIZEQView_var(view)); });
  return true;
}

void QOREContextualMenuView::SetPresent(const char* entry, bool present) {
  // Removing first keeps a single starter for the entry, however often the menu is requested.
  Menu.RemoveChild(entry);
  if (present) Menu.AddChild(new QORCmdStarter(entry));
}

QOR_EXTENSION(QOREContextualMenuView, "QORZEQView", QORIContextualMenu)
