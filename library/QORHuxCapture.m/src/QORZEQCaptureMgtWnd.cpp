/*
 * Spreads captures over two lists, by whether they display the whole selection, and lets the user
 * move them across. Build makes the lists and must come before Init, which drops the captures that
 * can't manage the selection and fills both sides with the rest. Each side keeps its captures in
 * the order of its lines, so a selected line is an index into them. Moves change just these sides;
 * the captures themselves are changed in Apply.
 */
#include "QORZEQCaptureMgtWnd.h"

#include <algorithm>
#include <ranges>

#include "command/Application.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"
#include "services/Options.h"

namespace {

constexpr int ManagementStyle = 0x1440C01;
constexpr int ManagementFrameStyle = 0xC0001;
constexpr int ButtonStyle = 0x80000;
constexpr int ListStyle = 0x40000;
constexpr int FourSides = 30;
constexpr int Centred = 126;

template <class Control, class... Style>
Control* NewInGrid(QORDialog* parent, const char* name, int row, int column, Style... style) {
  auto* control = new Control(parent, name, style...);
  control->SetGridConstraints(row, column, 1, 1, std::same_as<Control, QORDlgPushButton> ? Centred : FourSides);
  return control;
}

QORUnicodeString NameOf(const QORISpecObject_var& feature) { return feature ? feature->GetDisplayName() : ""; }

void SortIfWanted(std::vector<QORIXOVCapture_var>& captures) {
  if (!QOROption(&QORIZEQEditorUIXOVSettingAtt::GetCaptureOrdering, 0)) return;
  // The key is the name in lower case, so Front and front are equal, and the stable sort leaves
  // them in the order they had.
  std::ranges::stable_sort(captures, {}, [](const QORIXOVCapture_var& capture) {
    QORUnicodeString name = NameOf(capture);
    name.ToLower();
    return name;
  });
}

}  // namespace

QORZEQCaptureMgtWnd::QORZEQCaptureMgtWnd() : QORDlgDialog(QORMainWindow(), "QORZEQConnectionMgtWnd", ManagementStyle) {}

void QORZEQCaptureMgtWnd::Build() {
  available_.list = BuildList(0, "LeftFrame", "LeftLabel", "AvailableList");
  BuildButtons();
  displaying_.list = BuildList(2, "RightFrame", "RightLabel", "DisplayingList");
}

QORDlgMultiList* QORZEQCaptureMgtWnd::BuildList(int column, const char* frameName, const char* label,
                                                const char* name) {
  auto* frame = NewInGrid<QORDlgFrame>(this, frameName, 0, column, ManagementFrameStyle);
  NewInGrid<QORDlgLabel>(frame, label, 0, 0);
  auto* list = NewInGrid<QORDlgMultiList>(frame, name, 1, 0, ListStyle);
  const QORUnicodeString titles[] = {FindResource("CaptureName").value_or("Capture Name"),
                                     FindResource("PartName").value_or("Part Name")};
  list->SetVisibleColumnCount(2);
  list->SetColumnTitles(2, titles);
  list->SetColumnTextWidth(0, 8);
  list->SetColumnTextWidth(1, 10);
  return list;
}

void QORZEQCaptureMgtWnd::BuildButtons() {
  auto* frame = NewInGrid<QORDlgFrame>(this, "MiddleFrame", 0, 1, ManagementFrameStyle);
  const auto addButton = [&](const char* name, int row, const char* title, const char* icon, Side& from, Side& to) {
    auto* button = NewInGrid<QORDlgPushButton>(frame, name, row, 0, ButtonStyle);
    button->SetTitle(title);
    button->SetIconName(icon);
    // The references lead to available_ and displaying_, which are members and outlive this
    // function.
    AddAnalyseNotificationCB(button, button->GetPushBActivateNotification(),
                             [this, &from, &to](auto...) { Move(from, to); });
  };
  NewInGrid<QORDlgLabel>(frame, "MidTopLabel", 0, 0);
  addButton("pAddPb", 1, "   --->   ", "I_ToRight", available_, displaying_);
  addButton("pRemPb", 2, "   <---   ", "I_ToLeft", displaying_, available_);
  NewInGrid<QORDlgLabel>(frame, "MidBotLabel", 3, 0);
}

HRESULT QORZEQCaptureMgtWnd::Init(QORZEQCaptureSelection selection, std::vector<QORIXOVCapture_var> captures) {
  selection_ = std::move(selection);
  std::erase_if(captures, [&](QORIXOVCapture* capture) { return !selection_.CanBeManagedBy(capture); });
  SortIfWanted(captures);
  // A capture that displays one of two selected objects goes to the available side, as the test
  // asks for both.
  for (const QORIXOVCapture_var& capture : captures)
    (selection_.IsDisplayedBy(capture) ? displaying_ : available_).captures.push_back(capture);
  available_.Fill();
  displaying_.Fill();
  return OkIf(!captures.empty());
}

void QORZEQCaptureMgtWnd::Side::Fill() const {
  list->ClearLine();
  for (int row = 0; const QORIXOVCapture_var& capture : captures) {
    const QORISpecObject_var set = Ask(capture, &QORIXOVCapture::GetSet);
    list->SetColumnItem(0, NameOf(capture), row);
    // The second column names the father of the capture's set, and stays empty when there is no
    // set.
    list->SetColumnItem(1, NameOf(QORISpecObject_var::Take(set ? set->GetFather() : nullptr)), row++);
  }
}

void QORZEQCaptureMgtWnd::Move(Side& from, Side& to) {
  const std::vector<int> rows = from.list->GetSelectedRows();
  // Goes from the last row to the first, so that an erasure doesn't shift the rows still to come:
  // with rows 1 and 3, erasing 3 leaves 1 in place. This relies on the list giving its rows in
  // ascending order.
  for (const int row : rows | std::views::reverse) {
    to.captures.push_back(from.captures[row]);
    from.captures.erase(from.captures.begin() + row);
  }
  SortIfWanted(available_.captures);
  // Both lists are filled after the sort, or their lines would no longer match the captures.
  from.Fill();
  to.Fill();
}

void QORZEQCaptureMgtWnd::Apply() const {
  // Captures that were never moved are covered too. One that held a part of the selection from the
  // start loses that part if it is still on this side; one that holds nothing of it stays as it
  // is.
  for (QORIXOVCapture* capture : available_.captures) selection_.RemoveFrom(capture);
  for (QORIXOVCapture* capture : displaying_.captures) selection_.AddTo(capture);
}

QOR_CLASS(QORZEQCaptureMgtWnd, QORDlgDialog)
