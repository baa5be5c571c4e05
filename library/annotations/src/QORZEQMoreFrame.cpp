#include "QORZEQMoreFrame.h"

#include "QORZEQHideTextButtons.h"
#include "component/Catalogues.h"

namespace {

constexpr int PlainFrame = 0xc0000;
constexpr int EditorStyle = 0x30880000;
constexpr int VisibleLines = 7;
// Arrows, Delete, Return, BackSpace, cut, copy and paste; else the viewer would get them.
constexpr int EditingKeys[] = {0xFF51, 0xFF53, 0xFF52,     0xFF54,     0xFFFF,
                               0xFF0D, 0xFF08, 0x40000078, 0x40000063, 0x40000076};

}  // namespace

QORZEQMoreFrame::QORZEQMoreFrame(QORDlgDialog& dialog, QORDialog& parent, int tab, const char* catalogue,
                                 const std::optional<QORUnicodeString>& text)
    : QORDlgFrame(&parent, "ZEQFrameMore", PlainFrame),
      dialog_(dialog),
      neighbour_(&parent == &dialog ? *this : parent),
      tab_(tab),
      catalogue_(catalogue),
      button_(new QORDlgPushButton(this, "ZEQMoreButton")),
      hiddenFrame_(new QORDlgFrame(&dialog, "ZEQFrameHideText")) {
  auto* textFrame = new QORDlgFrame(hiddenFrame_, "ZEQFrameText", PlainFrame);
  if (text) BuildEditor(*textFrame, *text);
  hiddenFrame_->SetVerticalAttachment(0, 1, {textFrame, new QORZEQHideTextButtons(hiddenFrame_, editor_)});
  ShowText(false);
  AddAnalyseNotificationCB(button_, button_->GetPushBActivateNotification(),
                           [this](auto...) { ShowText(hiddenFrame_->GetVisibility() == QORDlgHide); });
}

void QORZEQMoreFrame::BuildEditor(QORDlgFrame& frame, const QORUnicodeString& text) {
  editor_ = new QORDlgEditor(&frame, "ZEQHideTextEditor", EditorStyle);
  editor_->SetVisibleTextHeight(VisibleLines);
  frame.Attach4Sides(editor_);
  for (const int key : EditingKeys) editor_->AddFocusKey(key);
  editor_->SetText(text);
}

void QORZEQMoreFrame::ShowText(bool shown) {
  shown ? dialog_.InsertAttachment(hiddenFrame_, tab_, &neighbour_) : dialog_.RemoveAttachment(hiddenFrame_);
  hiddenFrame_->SetVisibility(QORDlgShownIf(shown));
  button_->SetTitle(shown ? "<<" + QORMsgCatalog::BuildMessage(catalogue_, "ZEQLessHideText")
                          : QORMsgCatalog::BuildMessage(catalogue_, "ZEQMoreHideText") + ">>");
}
