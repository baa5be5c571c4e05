#include "QORZEQCaptureWnd.h"

#include "QORZEQHideTextButtons.h"
#include "QORZEQMessageBoxes.h"
#include "command/Application.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"
#include "services/ContextServices.h"
#include "visual/Viewer.h"

namespace {

constexpr const char* WindowName = "QORZEQCaptureWnd";
constexpr int DialogStyle = 0x1440C00;
constexpr int FrameStyle = 0xC0000;
constexpr int HiddenTextStyle = 0x30880000;
constexpr int HiddenTextLines = 7;
// The arrows, delete, return, backspace; cut, copy and paste.
constexpr int EditingKeys[] = {0xFF51, 0xFF53, 0xFF52,     0xFF54,     0xFFFF,
                               0xFF0D, 0xFF08, 0x40000078, 0x40000063, 0x40000076};

// In the coordinates of the part in work, so that it holds wherever that is shown.
QORMathPlane PresentViewpoint() {
  QORViewer* viewer = QORViewer::GetSelectedViewer();
  if (!viewer) return {};
  const QOR3DViewpoint& eye = *viewer->GetMain3DViewpoint();
  QORMathTransformation context;
  if (const auto services = QORService<QORIZEQContextServices>()) services->GetContextTransformation(context);
  return context.Inverse() *
         QORMathPlane(eye.GetOrigin(), eye.GetSightDirection(), eye.GetUpDirection() ^ eye.GetSightDirection());
}

}  // namespace

QORZEQCaptureWnd::QORZEQCaptureWnd() : QORDlgDialog(QORMainWindow(), WindowName, DialogStyle) {}

void QORZEQCaptureWnd::Build(QORIXOVCapture* capture) {
  capture_ = capture;
  mainFrame_ = new QORDlgFrame(this, "MainFrame", FrameStyle);
  name_ = new QORDlgEditor(mainFrame_, "AliasEdt");
  name_->SetText(QORIAlias_var(capture)->GetAlias());
  name_->SetSelection(0, name_->GetText().GetLengthInChar());
  viewpoint_ = new QORDlgCheckButton(mainFrame_, "Visu3D");
  auto* moreFrame = new QORDlgFrame(mainFrame_, "ZEQFrameMore", FrameStyle);
  more_ = new QORDlgPushButton(moreFrame, "ZEQMoreButton");
  mainFrame_->SetVerticalAttachment(0, 1, {name_, viewpoint_, moreFrame});
  SetVerticalAttachment(0, 1, {mainFrame_});
  BuildHiddenText();
  ShowHiddenText(false);

  AddAnalyseNotificationCB(viewpoint_, viewpoint_->GetChkBModifyNotification(), [this](auto...) { StoreViewpoint(); });
  AddAnalyseNotificationCB(more_, more_->GetPushBActivateNotification(),
                           [this](auto...) { ShowHiddenText(hiddenTextFrame_->GetVisibility() == QORDlgHide); });
  AddAnalyseNotificationCB(this, GetDiaOKNotification(), &QORZEQCaptureWnd::OnOK);
}

void QORZEQCaptureWnd::BuildHiddenText() {
  hiddenTextFrame_ = new QORDlgFrame(this, "ZEQFrameHideText");
  auto* textFrame = new QORDlgFrame(hiddenTextFrame_, "ZEQFrameText", FrameStyle);
  hiddenText_ = new QORDlgEditor(textFrame, "ZEQHideTextEditor", HiddenTextStyle);
  hiddenText_->SetVisibleTextHeight(HiddenTextLines);
  for (const int key : EditingKeys) hiddenText_->AddFocusKey(key);
  if (QORReceivedText text; SUCCEEDED(capture_->GetHiddenText(text.Out()))) hiddenText_->SetText(text.Text());
  textFrame->Attach4Sides(hiddenText_);
  hiddenTextFrame_->SetVerticalAttachment(0, 1, {textFrame, new QORZEQHideTextButtons(hiddenTextFrame_, hiddenText_)});
}

void QORZEQCaptureWnd::ShowHiddenText(bool shown) {
  if (shown)
    InsertAttachment(hiddenTextFrame_, 0, mainFrame_);
  else
    RemoveAttachment(hiddenTextFrame_);
  hiddenTextFrame_->SetVisibility(QORDlgShownIf(shown));
  more_->SetTitle(shown ? "<<" + QORMsgCatalog::BuildMessage(WindowName, "ZEQLessHideText")
                        : QORMsgCatalog::BuildMessage(WindowName, "ZEQMoreHideText") + ">>");
}

void QORZEQCaptureWnd::StoreViewpoint() {
  const bool stores = viewpoint_->IsChecked();
  if (stores) capture_->SetViewpointPlane(PresentViewpoint());
  capture_->SetStoredViewpointFlag(stores);
  if (stores) capture_->SetViewpointOption(0);
  QORIZEQDisplayUpdate_var(capture_)->Redisplay();
}

void QORZEQCaptureWnd::OnOK(QORCommand*, QORNotification* notification, void*) {
  QORUnicodeString proposal = GetCaptureName();
  if (const auto services = QORService<QORIZEQContextServices>()) services->CheckName(capture_, proposal);
  if (proposal != GetCaptureName()) return QORZEQWarn("WarningNameTaken", WindowName, "Title", "NameTaken");
  QORIAlias_var(capture_)->SetAlias(proposal);
  QORIZEQDisplayUpdate_var(capture_)->Refresh(0);
  SendNotification(GetFather(), notification);
}

QOR_CLASS(QORZEQCaptureWnd, QORDlgDialog)
