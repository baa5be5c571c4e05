/*
 * Builds entries for the menu on a handle and lets them change leaders. An item takes its title
 * from a message catalogue and runs a stored function when it is activated; the anchor symbol
 * sub-menu fills itself that way. Its actions write to the leader first, then refresh the
 * annotation, and register the undo step last, so that the step has a change to cover.
 */
#include "drafting/HandleMenus.h"

#include "command/Editor.h"
#include "command/Engine.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "drafting/LeaderStore.h"

using namespace host;

QORDlgSubMenu& QORHandleMenu::AddSubMenu(QORDialog& menu, const Label& label, bool isSensitive) {
  auto& subMenu = *new QORDlgSubMenu(&menu, label.name);
  subMenu.SetTitle(QORMsgCatalog::BuildMessage(label.catalogue, label.key));
  subMenu.SetSensitivity(QORDlgEnabledIf(isSensitive));
  return subMenu;
}

QORDlgPushItem& QORHandleMenu::AddItem(QORDialog& menu, const Label& label, std::function<void()> act,
                                       bool isSensitive) {
  auto& item = *new QORDlgPushItem(&menu, label.name);
  item.SetTitle(QORMsgCatalog::BuildMessage(label.catalogue, label.key));
  item.SetSensitivity(QORDlgEnabledIf(isSensitive));
  // The item sits in the menu, but this command is its father, as the callback below is registered
  // here.
  item.SetFather(this);
  // The function moves into the callback and runs long after this call, so it must not refer to
  // locals of the caller.
  AddAnalyseNotificationCB(&item, item.GetPushIActivateNotification(), [act = std::move(act)](auto...) { act(); });
  return item;
}

QORExtAnnotMenuHandle::QORExtAnnotMenuHandle(QORCommand* father, const char* name,
                                             QORIDrwAnnotationComponent* annotation, QORIDrwLeader* leader,
                                             int pointIndex, bool shared)
    : QORHandleMenu(father, name),
      Annotation(annotation),
      Leader(leader),
      PointIndex(pointIndex),
      CommandMode(shared ? QORCommandModeShared : QORCommandModeExclusive) {
  if (Leader) Leader->GetPoint(PointIndex, &HandlePosition);
}

void QORExtAnnotMenuHandle::RegisterUndo(const char* key) {
  TheEngine().MakeStep(QORMsgCatalog::BuildMessage(Catalogue, key).Utf8());
}

// Counts only paths that end in an annotation: one annotation selected together with two views
// still gives false. The editor is tested first, as there may be none.
bool QORExtAnnotMenuHandle::IsNeeddedToDispatchOnCSO() {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  const auto isAnnotation = [](const QORPathElement_var& path) { return Is<QORIDrwAnnotation>(path->GetLeaf()); };
  return editor && TheEngine().IsSelecting() && std::ranges::count_if(editor->GetCSO()->Paths(), isAnnotation) > 1;
}

// An element without a drawing yields an empty list and fails like one without leaders.
HRESULT QORExtAnnotMenuHandle::ChangeLeaderSymbol(QORIDrwEltWithLeader* element, int symbol) {
  const Feature* drawing = DrawingBehind(element);
  const Features leaders = drawing ? AllLeadersOf(*drawing) : Features();
  for (Feature* leader : leaders) QORIDrwLeader_var(leader)->SetSymbol(symbol);
  return OkIf(!leaders.empty());
}

QORDbcAnchorSymbolSubMenu::QORDbcAnchorSymbolSubMenu(QORCommand* father, QORDialog& menu, QORIDrwLeader* leader,
                                                     QORBaseUnknown* annotation)
    : QORHandleMenu(father, "AnchorSymbol") {
  constexpr const char* Catalogue = QORExtAnnotMenuHandle::Catalogue;
  QORDlgSubMenu& subMenu = AddSubMenu(menu, {Catalogue, GetName()});
  // The position in LeaderAnchorSymbols is the value that gets stored, so reordering that table
  // would change what stored leaders mean.
  for (int symbol = 0; symbol < std::ssize(LeaderAnchorSymbols); ++symbol)
    AddItem(subMenu, {Catalogue, LeaderAnchorSymbols[symbol]},
            [symbol, feature = Feature::Of(leader), properties = QORIDrwProperties_var(annotation)] {
              feature->Set(LeaderAnchorSymbol, symbol);
              properties->Refresh();
              QORExtAnnotMenuHandle::RegisterUndo("AnchorSymbol.UndoTitle");
            });
}

QOR_CLASS(QORExtAnnotMenuHandle, QORCommand)
