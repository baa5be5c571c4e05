/*
 * Lets the user fill three boxes with datum labels, by typing or by picking from two lists, and
 * checks typed labels against the datums of the current set. A typed change goes through OnInput,
 * which either keeps it in accepted_ or puts accepted_ back. A picked datum goes into the box at
 * active_, a picked frame into all three. These steps also decide which editors are sensitive, so
 * that boxes open from left to right. FillLists has to run before the user types, since the check
 * looks labels up in set_.
 */
#include "QORZEQReferenceFrameWind.h"

#include <algorithm>
#include <ranges>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQMessageBoxes.h"
#include "annotation/Datum.h"
#include "command/Application.h"
#include "component/Registration.h"

namespace {

constexpr int ReferenceWindowStyle = 0x1040C01, RootStyle = 0xC0001, ReferenceGridStyle = 1;
constexpr int VisibleLines = 4;
constexpr int LastBox = 2;

struct Editor {
  const char* name;
  int width;
};
constexpr Editor Editors[] = {{"Editor1", 6}, {"Editor2", 6}, {"Editor3", 5}};

// Takes off one hyphen at most: "A-" becomes "A", but "A--" becomes "A-", whose empty second label
// ValidateLabel then refuses.
QORUnicodeString WithoutTrailingHyphen(const QORUnicodeString& text) {
  return text.Wide().ends_with(L'-') ? text.GetSubString(0, text.GetLengthInChar() - 1) : text;
}

QORIZEQList_var OfferedAmong(QORIZEQList* annotations) {
  std::vector<QORBaseUnknown_var> offered = ItemsOf(annotations);
  std::erase_if(offered, std::not_fn(QORZEQFrameWind::IsOffered));
  return QORCreateQORIZEQList(std::move(offered));
}

}  // namespace

QORZEQReferenceFrameWind::QORZEQReferenceFrameWind(QORIZEQReferenceFrame* frame)
    : QORDlgDialog(QORMainWindow(), "QORZEQReferenceFrameWind", ReferenceWindowStyle) {
  auto* root = new QORDlgFrame(this, "FrameRoot", RootStyle);
  frames_ =
      BuildList(*root, "FrameRefFrame", QORZEQFrameWind::ReferenceFrames, &QORZEQReferenceFrameWind::OnFrameSelected);
  datums_ = BuildList(*root, "FrameDatum", QORZEQFrameWind::Datums, &QORZEQReferenceFrameWind::OnDatumSelected);
  auto* boxes = new QORDlgFrame(root, "FrameEditor", ReferenceGridStyle);
  for (int box = 0; box <= LastBox; ++box) BuildEditor(*boxes, box);

  boxes->SetHorizontalAttachment(0, 0, {editors_[0], editors_[1], editors_[2]});
  root->SetVerticalAttachment(0, 0, {frames_, datums_, boxes});
  Attach4Sides(root);
  ShowLabels(QORZEQBoxesOf(frame));
}

QORZEQFrameWind* QORZEQReferenceFrameWind::BuildList(QORDialog& parent, const char* name, QORZEQFrameWind::Kind kind,
                                                     void (QORZEQReferenceFrameWind::*onSelected)(QORBaseUnknown*)) {
  auto* frame = new QORZEQFrameWind(&parent, name, kind, 0, 0, VisibleLines, kind == QORZEQFrameWind::ReferenceFrames);
  frame->SetColumnTextWidths(5, 14);
  QORDlgMultiList* list = frame->GetMultiList();
  AddAnalyseNotificationCB(list, list->GetListSelectNotification(), [=, this](auto...) {
    const QORBaseUnknown_var selected = frame->GetSelected();
    // With nothing selected, the boxes and the highlight stay as they are.
    if (!selected) return;
    (this->*onSelected)(selected);
    QORZEQHighlightOnly(ItemsOf(Ask(selected, &QORIZEQ::GetTTRSList)));
  });
  return frame;
}

void QORZEQReferenceFrameWind::BuildEditor(QORDialog& parent, int box) {
  QORDlgEditor* editor = editors_[box] = new QORDlgEditor(&parent, Editors[box].name);
  editor->SetVisibleTextWidth(Editors[box].width);
  AddAnalyseNotificationCB(editor, editor->GetEdtModifyNotification(), [=, this](auto...) { OnInput(box); });
  AddAnalyseNotificationCB(editor, editor->GetEdtFocusInNotification(), [=, this](auto...) { active_ = box; });
  AddAnalyseNotificationCB(editor, editor->GetEdtFocusOutNotification(), [=, this](auto...) { OnFocusOut(box); });
}

void QORZEQReferenceFrameWind::FillLists(QORIXOVSet* set) {
  set_ = set;
  datums_->SetList(OfferedAmong(Ask(set, &QORIXOVSet::GetDatumList)));
  frames_->SetList(OfferedAmong(Ask(set, &QORIXOVSet::GetReferenceFrameList)));
}

// Also makes the text the one to fall back on. Setting the editor alone would let OnInput bring
// back an older text after a refusal.
void QORZEQReferenceFrameWind::ShowLabel(int box, const QORUnicodeString& text) {
  editors_[box]->SetText(text);
  accepted_[box] = text;
}

void QORZEQReferenceFrameWind::ShowLabels(const QORZEQBoxes& boxes) {
  for (int box = 0; box <= LastBox; ++box) {
    ShowLabel(box, boxes[box]);
    // A box opens when it is the first, when the one before it is filled, or when it holds text
    // itself. With "A", "", "" the first two open and the third stays closed.
    editors_[box]->SetSensitivity(QORDlgEnabledIf(box == 0 || !boxes[box - 1].IsEmpty() || !boxes[box].IsEmpty()));
  }
  active_ = 0;
}

// An editor that holds a text stays within the user's reach.
void QORZEQReferenceFrameWind::OfferEditorAfter(int box, bool offered) {
  if (box == LastBox) return;
  QORDlgEditor& next = *editors_[box + 1];
  next.SetSensitivity(QORDlgEnabledIf(offered || !next.GetText().IsEmpty()));
}

// Checking

QORZEQBoxes QORZEQReferenceFrameWind::GetLabels() const {
  QORZEQBoxes boxes;
  for (int box = 0; box <= LastBox; ++box) boxes[box] = WithoutTrailingHyphen(editors_[box]->GetText());
  return boxes;
}

bool QORZEQReferenceFrameWind::IsKnown(const QORUnicodeString& label) const {
  // The same test as for the lists, so a datum that they leave out is unknown when typed as well.
  // The empty label that a double hyphen yields is unknown too.
  const auto isListed = [](QORBaseUnknown* each) { return Is<QORIZEQDatum>(each) && QORZEQFrameWind::IsOffered(each); };
  return set_ && !label.IsEmpty() && std::ranges::any_of(set_->GetDatumsLabelled(label), isListed);
}

// "A-" is a common datum that is still to be completed; "A-B-" is complete.
QORZEQReferenceFrameWind::Verdict QORZEQReferenceFrameWind::ValidateLabel(const QORUnicodeString& text) const {
  const std::wstring labels = WithoutTrailingHyphen(text).Wide();
  // Empty text, a lone hyphen and a leading hyphen are settled before any lookup, so OnInput
  // doesn't refuse them.
  if (labels.empty() || labels.front() == L'-') return Verdict::Undecided;
  for (const auto label : std::views::split(labels, L'-'))
    if (!IsKnown(std::wstring(label.begin(), label.end()))) return Verdict::Unknown;
  // The text is complete when nothing was stripped or when several labels remain. With A and B
  // known, "A" and "A-B-" are Valid, while "A-" has lost its hyphen and leaves a single label, so
  // it is Undecided.
  return labels == text.Wide() || labels.find(L'-') != labels.npos ? Verdict::Valid : Verdict::Undecided;
}

HRESULT QORZEQReferenceFrameWind::CheckLabels() {
  for (int box = 0; box <= LastBox; ++box) {
    const QORUnicodeString text = editors_[box]->GetText();
    // Undecided isn't enough here: a box left at "A-" fails, and so does an empty first box,
    // whereas the later ones may be empty. The first failure ends the loop, so the user gets one
    // warning.
    if ((box > 0 && text.IsEmpty()) || ValidateLabel(text) == Verdict::Valid) continue;
    WarnOfInvalidLabel();
    return E_FAIL;
  }
  return S_OK;
}

void QORZEQReferenceFrameWind::WarnOfInvalidLabel() {
  QORZEQWarn("IsInvalidLabel", "QORZEQAdvisor", "QORZEQAdvisor.ReferenceFrame");
}

// What the user does

void QORZEQReferenceFrameWind::OnInput(int box) {
  active_ = box;
  const QORUnicodeString typed = editors_[box]->GetText();
  if (ValidateLabel(typed) == Verdict::Unknown) {
    // Only an unknown label is undone. Undecided text such as "A-" has to stay, or "A-B" could not
    // be typed character by character.
    editors_[box]->SetText(accepted_[box]);
    return WarnOfInvalidLabel();
  }
  accepted_[box] = typed;
  // A cleared box is accepted too, but it neither opens the next one nor moves active_ on.
  if (typed.IsEmpty()) return;
  OfferEditorAfter(box, true);
  // After "A" is typed in box 0, the next datum from the list goes to box 1, unless a change of
  // focus sets active_ first. The last box keeps its own index, which stays within editors_.
  active_ = std::min(box + 1, LastBox);
}

void QORZEQReferenceFrameWind::OnFocusOut(int box) {
  if (editors_[box]->GetText().IsEmpty()) return;
  // OnInput has already opened the next editor for undecided text. Leaving the box at "A-" closes
  // that editor again, unless it holds text. An unknown label is reported here but stays in the
  // box.
  const Verdict verdict = ValidateLabel(editors_[box]->GetText());
  if (verdict == Verdict::Unknown) WarnOfInvalidLabel();
  OfferEditorAfter(box, verdict == Verdict::Valid);
}

void QORZEQReferenceFrameWind::OnFrameSelected(QORBaseUnknown* frame) { ShowLabels(QORZEQBoxesOf(frame)); }

void QORZEQReferenceFrameWind::OnDatumSelected(QORBaseUnknown* datum) {
  const QORUnicodeString before = WithoutTrailingHyphen(editors_[active_]->GetText());
  // Stripping first makes sure of a single hyphen: picking B turns both "A" and "A-" into "A-B",
  // and an empty box into "B".
  ShowLabel(active_, (before.IsEmpty() ? before : before + "-") + QORZEQLabelOf(datum));
  editors_[active_]->SetSensitivity(QORDlgEnable);
  OfferEditorAfter(active_, true);
}

QOR_CLASS(QORZEQReferenceFrameWind, QORDlgDialog)
