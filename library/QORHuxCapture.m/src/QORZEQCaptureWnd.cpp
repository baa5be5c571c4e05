#include "QORZEQCaptureWnd.h"

#include "QORZEQMessageBoxes.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"
#include "services/ContextServices.h"
#include "services/Placement.h"
#include "services/Toolbar.h"
#include "visual/Viewer.h"

namespace {

constexpr const char* WindowName = "QORZEQCaptureWnd";
constexpr int DialogStyle = 0x1440C00;
constexpr int FrameStyle = 0xC0000;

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
  auto* mainFrame = new QORDlgFrame(this, "MainFrame", FrameStyle);
  name_ = new QORDlgEditor(mainFrame, "AliasEdt");
  name_->SetText(QORIAlias_var(capture)->GetAlias());
  name_->SetSelection(0, name_->GetText().GetLengthInChar());
  viewpoint_ = new QORDlgCheckButton(mainFrame, "Visu3D");
  QORReceivedText hiddenText;
  capture->GetHiddenText(hiddenText.Out());
  moreFrame_ = new QORZEQMoreFrame(*this, *mainFrame, 0, WindowName, hiddenText.Text());
  mainFrame->SetVerticalAttachment(0, 1, {name_, viewpoint_, moreFrame_});
  SetVerticalAttachment(0, 1, {mainFrame});

  AddAnalyseNotificationCB(viewpoint_, viewpoint_->GetChkBModifyNotification(), [this](auto...) { StoreViewpoint(); });
  AddAnalyseNotificationCB(this, GetDiaOKNotification(), &QORZEQCaptureWnd::OnOK);
}

// With a viewpoint the capture gets its label, for which a set without an active view may get a new one.
void QORZEQCaptureWnd::StoreViewpoint() {
  const bool stores = viewpoint_->IsChecked();
  const QORIXOVSet_var set = Ask(capture_, &QORIXOVCapture::GetSet);
  const auto countViews = [&] { return ItemsOf(Ask(set, &QORIXOVSet::GetViewList)).size(); };
  const std::size_t before = countViews();
  if (stores) capture_->SetViewpointPlane(PresentViewpoint());
  capture_->SetStoredViewpointFlag(stores);
  if (stores) {
    QORZEQPropTBToolbox::ApplyTBOnObject(GetEditor(), capture_, QORZEQPropTBToolbox::ByCommand);
    if (countViews() > before) viewOfLabel_ = Ask(set, &QORIXOVSet::GetActiveView);
  } else if (viewOfLabel_ && !viewOfLabel_->HoldsAnnotations()) {
    QORService<QORIZEQPlacement>()->Delete(std::exchange(viewOfLabel_, nullptr));
  }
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
