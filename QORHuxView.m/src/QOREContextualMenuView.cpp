/*
 * Builds the contextual menu of a view in the constructor and fits it to the state of the view at
 * each request. Entries tied to a state are taken out or put back, while the others stay and are
 * only made available or not. The caller gets a pointer to the extension's own menu, so changes
 * carry over from one request to the next.
 */
#include "QOREContextualMenuView.h"

#include "QORZEQViewToolbox.h"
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

// An empty menu has no last entry, and the cast of null gives false, so the constructor then adds
// a separator there too.
bool EndsWithSeparator(const QORCmdContainer& menu) {
  const QORCmdAccess* last = menu.GetFirstChild();
  while (last && last->GetNext()) last = last->GetNext();
  return dynamic_cast<const QORCmdSeparator*>(last);
}

bool IsClipping(QORIZEQView* view) {
  int flag = 0;
  return view && SUCCEEDED(view->GetClipPlaneFlag(&flag)) && flag;
}

}  // namespace

QOREContextualMenuView::QOREContextualMenuView() {
  if (!EndsWithSeparator(Menu)) Menu.AddChild(new QORCmdSeparator("ZEQSeparator"));
  for (const char* entry : {Activate, Display, SelectAnnotations, InvertNormal, ManageCaptures})
    Menu.AddChild(new QORCmdStarter(entry));
}

HRESULT QOREContextualMenuView::GetContextualMenu(QORCmdContainer*& menu) {
  menu = &Menu;
  const QORIZEQView_var view = GetImpl();
  SetPresent(ChangeSupport, QORZEQViewToolbox::IsSupportChangeAvailable(view) && GetFatherSetFlag(view));
  SetPresent(RemoveClipPlane, IsClipping(view));
  // A clipped view loses activation and gains the entry that removes the clip plane.
  SetAvailable(Activate, !IsClipping(view));
  SetAvailable(SelectAnnotations, !ItemsOf(Ask(view, &QORIZEQView::GetAnnotationList)).empty());
  SetAvailable(ManageCaptures, true);
  // Only a missing header for this last entry decides the result.
  return OkIf(SetAvailable(InvertNormal, QORZEQViewToolbox::IsNormalInvertible(view)));
}

bool QOREContextualMenuView::GetFatherSetFlag(QORBaseUnknown* object) {
  const QORISpecObject_var feature = object;
  return feature && QORZEQViewToolbox::GetSetFlag(QORIXOVSet_var::Take(feature->GetFather()));
}

bool QOREContextualMenuView::SetAvailable(const char* entry, bool available) {
  const auto* starter = dynamic_cast<QORCmdStarter*>(Menu.GetChild(entry));
  QORCommandHeader* header = starter ? starter->GetHeader() : nullptr;
  if (header) header->SetAvailable(available);
  // Tells whether the header was found, not whether the entry is available.
  return header;
}

void QOREContextualMenuView::SetPresent(const char* entry, bool present) {
  // Taking the entry out first keeps it from standing twice in a menu that outlives the request.
  Menu.RemoveChild(entry);
  if (present) Menu.AddChild(new QORCmdStarter(entry));
}

QOR_EXTENSION(QOREContextualMenuView, "QORZEQView", QORIContextualMenu)
