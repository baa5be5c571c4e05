/*
 * Fills two lists with the TTRS that the TTRS services relate to one constructed geometry, and
 * undoes selected associations of the first list. SetCG stores the geometry and has both lists
 * read again; Build must have run by then, as it makes the lists and buttons. A list keeps its
 * TTRS in the order of its lines, so a line number is an index into rows. Removal takes one of two
 * ways: geometry built on the shown one is deleted, while another TTRS merely loses its link.
 * Afterwards the lists are read anew.
 */
#include "QORZEQWndConstructedGeometry.h"

#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCGToolbox.h"
#include "QORZEQFeatureHelpers.h"
#include "annotation/Set.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "constructed/ConstructedGeometry.h"
#include "services/TTRSServices.h"

namespace {

constexpr int DialogStyle = 0x1440C00;
constexpr int FrameStyle = 0x80000;
constexpr int ListStyle = 0x40000;
constexpr int Attachment = 1;
constexpr int VisibleLines = 7, ColumnWidth = 7;

// The TTRS is tied to the other because its geometry is built on that, not because the user said so.
bool IsBuiltOn(QORITTRS* ttrs, const QORITTRS_var& other) {
  return ConstructionTTRSOf(QORZEQCGToolbox::GeometryOwning(ttrs)) == other;
}

// A piece of a thread goes with the whole thread, and a set with the last thing in it.
void DeleteWhole(QORISpecObject_var geometry) {
  // The father is asked for before the deletion, since the geometry can't answer afterwards.
  auto owner = QORISpecObject_var::Take(geometry->GetFather());
  // Climbs until the father is no longer such a component, so the outermost one is deleted in
  // place of its piece.
  if (Is<QORIZEQTTRSComponent>(owner)) return DeleteWhole(owner);
  QORZEQCGToolbox::DeleteCG(geometry);
  // An owner that is no set stays, and so does a set that still has annotations.
  if (const QORIXOVSet_var set = owner; !set || set->GetAnnotationCount() > 0) return;
  QORListValQORISpecObject_var left;
  QORIDescendants_var(owner)->GetAllChildren(QORISpecObject::InterfaceName, &left);
  if (left.Size() == 0) LifeCycleObject_var(owner)->remove();
}

// Constructed geometry is tied again to what it is built on.
void Dissociate(QORITTRS* ttrs) {
  // A null origin means that the geometry was not built on another TTRS: the link is emptied and
  // its state becomes none. Otherwise the link goes back to the origin.
  const QORITTRS_var origin = ConstructionTTRSOf(QORZEQCGToolbox::GeometryOwning(ttrs));
  ttrs->SetLinkedTTRS(origin);
  ttrs->SetLinkState(origin ? QORLinkTied : QORLinkNone);
  QORZEQCGToolbox::UpdateOrRelease(ttrs);
}

}  // namespace

std::vector<QORITTRS_var> QORZEQWndConstructedGeometry::List::Selected() const {
  std::vector<QORITTRS_var> selected;
  for (const int row : control->GetSelectedRows()) selected.push_back(rows[row]);
  return selected;
}

QORZEQWndConstructedGeometry::QORZEQWndConstructedGeometry()
    : QORDlgDialog(QORMainWindow(), "QORZEQWndConstructedGeometry", DialogStyle) {}

void QORZEQWndConstructedGeometry::Build() {
  QORDlgFrame* directFrame = BuildList(direct_, "QORZEQFrameCG");
  auto* buttons = new QORDlgFrame(this, "QORZEQFrameButtons", FrameStyle);
  indirectFrame_ = BuildList(indirect_, "QORZEQFrameIndirectCG");
  SetVerticalAttachment(0, Attachment, {directFrame, buttons});
  SetHorizontalAttachment(0, Attachment, {indirectFrame_});

  remove_ = new QORDlgPushButton(buttons, "QORZEQButRemoveCG");
  moreLess_ = new QORDlgPushButton(buttons, "QORZEQButIndRepCG");
  buttons->SetVerticalAttachment(0, Attachment, {remove_, moreLess_});
  AddAnalyseNotificationCB(remove_, remove_->GetPushBActivateNotification(), [this](auto...) { OnRemove(); });
  AddAnalyseNotificationCB(moreLess_, moreLess_->GetPushBActivateNotification(), [this](auto...) { OnMoreLess(); });
  remove_->SetSensitivity(QORDlgDisable);
  // Comes last because it needs the indirect frame and the button whose title it sets, both made
  // above.
  ShowIndirect(false);
}

QORDlgFrame* QORZEQWndConstructedGeometry::BuildList(List& list, const char* frameName) {
  auto* frame = new QORDlgFrame(this, frameName, FrameStyle);
  list.control = new QORDlgMultiList(frame, "QORZEQTTRSMultiListCG", ListStyle);
  frame->Attach4Sides(list.control);
  const QORUnicodeString titles[] = {Text("Elements"), Text("CreationMode")};
  list.control->SetColumnTitles(2, titles);
  list.control->SetVisibleColumnCount(2);
  list.control->SetVisibleLineCount(VisibleLines);
  for (const int column : {0, 1}) list.control->SetColumnTextWidth(column, ColumnWidth);
  // The callback keeps a reference to the list, which is a member and so lives as long as the
  // dialog.
  AddAnalyseNotificationCB(list.control, list.control->GetListSelectNotification(),
                           [this, &list](auto...) { OnListSelect(list); });
  return frame;
}

void QORZEQWndConstructedGeometry::ShowIndirect(bool shown) {
  indirectFrame_->SetVisibility(QORDlgShownIf(shown));
  const QORUnicodeString title = Text("QORZEQButIndRepCG");
  moreLess_->SetTitle(shown ? QORUnicodeString("<<") + title : title + ">>");
}

void QORZEQWndConstructedGeometry::SetCG(QORITTRS* ttrs) {
  geometry_ = ttrs;
  RefreshLists();
}

void QORZEQWndConstructedGeometry::RefreshLists() {
  const auto services = QORService<QORIZEQTTRSServices>();
  for (List* list : {&direct_, &indirect_}) {
    QORITTRSList_var related;
    if (services) services->GetRelatedTTRS(geometry_, list->relation, related.Out());
    // Rows and lines are emptied together, or a selected line would lead to the wrong TTRS.
    list->rows.clear();
    list->control->ClearLine();
    for (const QORITTRS_var ttrs : ItemsOf(related)) {
      const QORUnicodeString name = QORZEQNameOf(ttrs);
      list->control->SetColumnItem(0, name.IsEmpty() ? Text("NoName") : name);
      // The size before push_back is the number of the line being filled: 0 for the first TTRS, 1
      // for the second.
      list->control->SetColumnItem(1, GetCreationModeText(ttrs), static_cast<int>(list->rows.size()));
      list->rows.push_back(ttrs);
    }
  }
  // Refilling drops the selection, so there is nothing to remove until a line is picked again.
  remove_->SetSensitivity(QORDlgDisable);
  QORZEQHighlightOnly({geometry_});
}

QORUnicodeString QORZEQWndConstructedGeometry::GetCreationModeText(QORITTRS* ttrs) {
  // The test is against the TTRS that is linked now, not against geometry_, so the mode speaks of
  // the row's own link.
  return Text(IsBuiltOn(ttrs, Ask(ttrs, &QORITTRS::GetLinkedTTRS)) ? "AutoMode" : "ManualMode");
}

void QORZEQWndConstructedGeometry::ShowAssociatedTTRS(QORITTRS* ttrs) {
  const auto found = std::ranges::find_if(direct_.rows, [&](const QORITTRS_var& each) { return each == ttrs; });
  // A TTRS that stands in the indirect list alone counts as not found too.
  if (found == direct_.rows.end()) return RefreshLists();
  const int row = static_cast<int>(found - direct_.rows.begin());
  direct_.control->SetSelect(&row, 1, 1);
}

void QORZEQWndConstructedGeometry::OnListSelect(const List& list) {
  const std::vector<QORITTRS_var> selected = list.Selected();
  if (!selected.empty()) QORZEQHighlightOnly({selected.begin(), selected.end()});
  // A selection in the indirect list leaves the button as it is, because removal reads the direct
  // list.
  if (&list == &direct_) remove_->SetSensitivity(QORDlgEnabledIf(!selected.empty()));
}

// Annotations on a TTRS stay, whatever becomes of its association.
void QORZEQWndConstructedGeometry::OnRemove() {
  for (const QORITTRS_var& ttrs : direct_.Selected()) {
    // Two selected pieces may belong to one thread, and deleting it for the first can take the
    // second along before its turn.
    if (ttrs->IsNull()) continue;
    IsBuiltOn(ttrs, geometry_) ? DeleteWhole(QORZEQCGToolbox::GeometryOwning(ttrs)) : Dissociate(ttrs);
  }
  RefreshLists();
}

QOR_CLASS(QORZEQWndConstructedGeometry, QORDlgDialog)
