/*
 * Builds the advisor's window and turns presses in it into notifications to its father. Reference
 * frames come in through `SetRefFrameList`, which keeps the selected frame if it is still listed.
 * Kinds come in through `SetExpertTolerances`, `ShowTolerances` and `SetGeometricTypes`, the last
 * of which has to follow the second because it fills and shows the controls made there. The
 * notifications are members, filled just before they are sent or, for the proposed kinds, ahead of
 * time.
 */
#include "QORZEQAdvisorWind.h"

#include <algorithm>
#include <ranges>

#include "QORZEQAdvisorKinds.h"
#include "QORZEQFrameWind.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "component/Session.h"

namespace {

constexpr int DialogStyle = 0x10041000;
constexpr int ListOnly = 0x40000;
constexpr int VisibleFrames = 6;
constexpr int TypeListWidth = 12;
constexpr int AtTop = 1, InRow = 5;

// Kept in the session and not in the window, so the choice outlasts the window.
struct Remembered {
  bool allTypes = false;
};

// A null descriptor keeps the initial QORZEQValid and is therefore listed.
bool IsListed(const QORIZEQDescriptor_var& frame) {
  int state = QORZEQValid;
  if (frame) frame->GetState(&state);
  return state != QORZEQGeometryLost && state != QORZEQReferenceLost;
}

// Two commas in a row have an empty name between them.
std::vector<QORUnicodeString> NamesIn(const QORUnicodeString& text) {
  // Empty names have to be kept, since a name's place is its type code: in "a,,c" the code 3 must
  // still find "c".
  std::vector<QORUnicodeString> names;
  for (const auto name : std::views::split(text.Wide(), L','))
    names.emplace_back(std::wstring(name.begin(), name.end()));
  return names;
}

}  // namespace

QORZEQAdvisorWind::QORZEQAdvisorWind() : QORDlgDialog(QORMainWindow(), "QORZEQAdvisorWind", DialogStyle) {}

// The callbacks look up the father when they run, so it may be set after this.
void QORZEQAdvisorWind::Build() {
  BuildRefFrameList();
  BuildPropagationButtons();

  allTypesFrame_ = new QORDlgFrame(this, "FrameAllTypesCheckButton");
  allTypesFrame_->SetVisibility(QORDlgHide);
  SetHorizontalAttachment(1, AtTop, {allTypesFrame_});
  allTypes_ = new QORDlgCheckButton(allTypesFrame_, "ZEQAllTypesCheckButton");
  allTypes_->SetState(QORDlgCheckedIf(GetAllTypesState()));
  AddAnalyseNotificationCB(allTypes_, allTypes_->GetChkBModifyNotification(), [this](auto...) { AllTypesCB(); });

  promptLabel_ = new QORDlgLabel(this, "ZEQLabelPrompt");
  SetHorizontalAttachment(2, AtTop, {promptLabel_});
  loadModeLabel_ = new QORDlgLabel(this, "ZEQLabelLoadModeSwitched");
  SetHorizontalAttachment(2, AtTop, {loadModeLabel_});
  ShowLoadModeSwitched(false);
}

void QORZEQAdvisorWind::BuildRefFrameList() {
  frameList_ = new QORZEQFrameWind(this, "ReferenceFrame", QORZEQFrameWind::ReferenceFrames, 1, 0, VisibleFrames, 0);
  SetHorizontalAttachment(0, AtTop, {frameList_});
  const auto onPress = [this](QORDlgPushButton* button, auto react) {
    AddAnalyseNotificationCB(button, button->GetPushBActivateNotification(), [react](auto...) { react(); });
  };
  onPress(frameList_->GetAddButton(), [this] { SendNotification(GetFather(), &add_); });
  onPress(frameList_->GetRemoveButton(), [this] { SendAboutSelectedFrame(remove_); });
  onPress(frameList_->GetEditButton(), [this] { SendAboutSelectedFrame(edit_); });
  onPress(frameList_->GetUnselectButton(), [this] { UnselectRefFrameCB(); });
  QORDlgMultiList* list = frameList_->GetMultiList();
  AddAnalyseNotificationCB(list, list->GetListSelectNotification(), [this](auto...) { SelectRefFrameCB(); });
}

// The braced list below follows the member order of `PropagationButtons` and is evaluated from
// left to right, so it also fixes the order in which the buttons are attached.
void QORZEQAdvisorWind::BuildPropagationButtons() {
  auto* frame = new QORDlgFrame(this, "PropagationSelFrame");
  SetHorizontalAttachment(1, AtTop, {frame});
  const auto button = [&](const std::string& name) {
    auto* made = new QORDlgPushButton(frame, name.c_str());
    made->SetIconName(("I_ZEQ" + name + ".bmp").c_str());
    frame->SetHorizontalAttachment(0, InRow, {made});
    return made;
  };
  propagation_ = {button("CylinderPropagation"), button("CanonicityPropagation"), button("SpherePropagation"),
                  button("UDFPropagation"), button("ThreadPropagation")};
}

// Reference frames

void QORZEQAdvisorWind::SetRefFrameList(QORIXOVSet* set) {
  std::vector<QORBaseUnknown_var> frames = ItemsOf(Ask(set, &QORIXOVSet::GetReferenceFrameList));
  std::erase_if(frames, [](const QORBaseUnknown_var& frame) { return !IsListed(frame); });
  // Has to be known before a line is shown as selected, because the sensitivity of the buttons
  // depends on it.
  const QORIZEQList_var datums = Ask(set, &QORIXOVSet::GetDatumList);
  hasDatums_ = datums && datums->GetCount() > 0;
  frames_ = QORCreateQORIZEQList(frames);
  frameList_->SetList(frames_);

  // Searches the filtered frames, from which the shown list was made too, so the position found is
  // also the line. With nothing selected before, there is no match and the father is told so.
  const auto kept =
      std::ranges::find_if(frames, [&](const QORBaseUnknown_var& each) { return each == selectedFrame_; });
  if (kept == frames.end()) return UnselectRefFrameCB();
  ShowSelectedRefFrame(static_cast<int>(kept - frames.begin()));
  frameList_->SetButtonsSensitivity(1, 1, 1, 1);
}

// Sends nothing to the father: the command that calls this clears its own frame.
void QORZEQAdvisorWind::RemoveSelectedRefFrame() {
  if (!selectedFrame_) return;
  frames_->Remove(selectedFrame_);
  frameList_->SetList(frames_);
  ShowSelectedRefFrame(-1);
}

// A line of -1, or one whose frame can't be had, clears the selected frame. `isOne` then also
// serves as the number of lines to select, 0 or 1.
void QORZEQAdvisorWind::ShowSelectedRefFrame(int line) {
  QORBaseUnknown_var frame;
  const bool isOne = frames_ && line >= 0 && SUCCEEDED(frames_->GetItem(line, frame.Out()));
  selectedFrame_ = frame;
  frameList_->GetMultiList()->SetSelect(&line, isOne);
  frameList_->SetButtonsSensitivity(hasDatums_, isOne, isOne && hasDatums_, isOne);
}

// When no row is selected, the notification is sent with a null frame, which the receiver takes as
// no reference frame.
void QORZEQAdvisorWind::SelectRefFrameCB() {
  const std::vector<int> lines = frameList_->GetMultiList()->GetSelectedRows();
  ShowSelectedRefFrame(lines.empty() ? -1 : lines.front());
  SendAboutSelectedFrame(selected_);
}

void QORZEQAdvisorWind::UnselectRefFrameCB() {
  ShowSelectedRefFrame(-1);
  SendNotification(GetFather(), &unselect_);
}

// A template because `SetReferenceFrame` isn't virtual: through a reference to the base class,
// `selected_` would keep its former frame when given null.
template <class Notification>
void QORZEQAdvisorWind::SendAboutSelectedFrame(Notification& notification) {
  notification.SetReferenceFrame(selectedFrame_);
  SendNotification(GetFather(), &notification);
}

// Kinds

void QORZEQAdvisorWind::SetExpertTolerances(const QORZEQExpertTolerances& proposed) {
  // Both carry the unrestricted kinds back to the command when the user picks a type or checks the
  // box, so these have to be set anew for each selection.
  typeChosen_.SetExpertTolerances(proposed);
  allTypesChosen_.SetExpertTolerances(proposed);
}

// Makes the frame, the type list and the buttons anew each time. The new frame stays hidden until
// `SetGeometricTypes` has filled the list and found something to offer.
void QORZEQAdvisorWind::ShowTolerances(const QORZEQExpertTolerances& proposed, const QORZEQExpertTolerances& used) {
  if (kindFrame_) RemoveAttachment(kindFrame_);
  kindFrame_ = new QORDlgFrame(this, "FrameCmd");
  kindFrame_->SetVisibility(QORDlgHide);
  allTypesFrame_->SetVisibility(QORDlgHide);

  auto* label = new QORDlgLabel(kindFrame_, "ZEQLabelType");
  typeList_ = new QORDlgCombo(kindFrame_, "ZEQComboType", ListOnly);
  kindFrame_->SetHorizontalAttachment(0, InRow, {label, typeList_});
  // The chosen line is translated through `lineCodes_`, since codes without a name have no line.
  AddAnalyseNotificationCB(typeList_, typeList_->GetComboSelectNotification(), [this](auto...) {
    if (typeList_->GetSelect() < 0) return;
    typeChosen_.SetGeometricType(lineCodes_[typeList_->GetSelect()]);
    SendNotification(GetFather(), &typeChosen_);
  });

  // These pointers belong to the former frame and must not be used after it has been replaced.
  kindButtons_.clear();
  for (const QORZEQAdvisorKind& kind : QORZEQAdvisorKind::All()) {
    if (!proposed[kind.flag] || kind.row == QORZEQAdvisorKind::NoButton) continue;
    QORDlgCheckButton* button = kindButtons_.emplace_back(new QORDlgCheckButton(kindFrame_, kind.name));
    button->SetIconName(kind.Icon(used[kind.flag]).c_str());
    kindFrame_->SetHorizontalAttachment(kind.row, InRow, {button});
    // The callback holds `kind` by reference, so the table behind `All` has to outlive the
    // buttons.
    AddAnalyseNotificationCB(button, button->GetChkBModifyNotification(),
                             [this, button, &kind](auto...) { ToleranceCheckCB(*button, kind.flag); });
  }
}

void QORZEQAdvisorWind::SetGeometricTypes(const std::vector<int>& types, int current) {
  QORUnicodeString text;
  if (!typeList_ || FAILED(GetResourceValueFromKey("ZEQGeometricType", text))) return;
  const std::vector<QORUnicodeString> names = NamesIn(text);
  lineCodes_ = types;
  std::erase_if(lineCodes_, [&](int code) { return code < 1 || code > std::ssize(names); });
  for (const int code : lineCodes_) typeList_->SetLine(names[code - 1]);
  typeList_->SetVisibleLineCount(typeList_->GetLineCount());
  typeList_->SetVisibleTextWidth(TypeListWidth);
  const auto line = std::ranges::find(lineCodes_, current);
  typeList_->SetSelect(line == lineCodes_.end() ? 0 : static_cast<int>(line - lineCodes_.begin()));

  allTypesFrame_->SetVisibility(QORDlgShownIf(!types.empty()));
  // With neither a button nor a type, the prompt takes the place of the kinds, and their frame
  // stays hidden and unattached.
  const bool offersNothing = kindButtons_.empty() && types.empty();
  promptLabel_->SetVisibility(QORDlgShownIf(offersNothing));
  if (offersNothing) return;
  InsertAttachment(kindFrame_, 0, frameList_);
  kindFrame_->SetVisibility(QORDlgShow);
}

// The buttons exclude each other, so at most one kind is sent. Unchecking a button sends an empty
// set.
void QORZEQAdvisorWind::ToleranceCheckCB(QORDlgCheckButton& button, QORZEQExpertKind::Flag kind) {
  for (QORDlgCheckButton* other : kindButtons_)
    if (other != &button) other->SetState(QORDlgUncheck);
  QORZEQExpertTolerances chosen;
  chosen[kind] = button.IsChecked();
  kindChosen_.SetExpertTolerances(chosen);
  SendNotification(GetFather(), &kindChosen_);
}

bool QORZEQAdvisorWind::GetAllTypesState() { return host::InSession<Remembered>().allTypes; }

// Checking the box asks for the kinds of all types at once. Unchecking it just stores the state,
// which counts from the next time the command refreshes the tolerances.
void QORZEQAdvisorWind::AllTypesCB() {
  host::InSession<Remembered>().allTypes = allTypes_->IsChecked();
  if (allTypes_->IsChecked()) SendNotification(GetFather(), &allTypesChosen_);
}

void QORZEQAdvisorWind::SetPrompt(const std::optional<QORUnicodeString>& reason) {
  QORUnicodeString usual;
  GetResourceValueFromKey("ZEQLabelPrompt.Title", usual);
  promptLabel_->SetTitle(reason.value_or(usual));
}

void QORZEQAdvisorWind::ShowLoadModeSwitched(bool switched) { loadModeLabel_->SetVisibility(QORDlgShownIf(switched)); }

QOR_COMMAND(QORZEQAdvisorWind, QORDlgDialog)
