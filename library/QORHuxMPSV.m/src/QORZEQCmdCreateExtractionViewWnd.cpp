#include "QORZEQCmdCreateExtractionViewWnd.h"

#include "command/Application.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"
#include "services/SetAccess.h"
#include "services/Toolbar.h"
#include "services/ViewServices.h"

namespace {

constexpr int DialogStyle = 0x1040C00;
constexpr int ButtonFrameStyle = 0x80000;
constexpr int SketchLineWidth = 10;

}  // namespace

QORZEQCmdCreateExtractionViewWnd::QORZEQCmdCreateExtractionViewWnd(QORIZEQExtractionServices::Kind kind)
    : QORDlgDialog(QORMainWindow(), "ExtractionViewPanel", DialogStyle), kind_(kind) {}

void QORZEQCmdCreateExtractionViewWnd::Build() {
  QORDlgFrame* kindFrame = BuildKindFrame();
  QORDlgFrame* sketchFrame = BuildSketchFrame();
  auto* buttonFrame = new QORDlgFrame(this, "PushButtonFrame", ButtonFrameStyle);
  invert_ = new QORDlgPushButton(buttonFrame, "InvertDirection");
  invert_->SetSensitivity(QORDlgDisable);
  SetVerticalAttachment(0, 1, {kindFrame, sketchFrame, buttonFrame});

  AddAnalyseNotificationCB(invert_, invert_->GetPushBActivateNotification(), [this](auto...) { InvertDirection(); });
  AddAnalyseNotificationCB(this, GetDiaOKNotification(), &QORZEQCmdCreateExtractionViewWnd::OnOK);
  SetSketch(nullptr);
  SetOKSensitivity(QORDlgDisable);
  SetVisibility(QORDlgShow);
}

QORDlgFrame* QORZEQCmdCreateExtractionViewWnd::BuildKindFrame() {
  const std::string number = std::to_string(kind_);
  auto* frame = new QORDlgFrame(this, ("frame" + number).c_str());
  if (const auto title = FindResource("Title" + number)) frame->SetTitle(*title);
  if (const auto help = FindResource("Help" + number)) frame->SetHelp(*help);

  auto* sectionView = new QORDlgRadioButton(frame, "QORZEQSectionViewCreation");
  sectionCut_ = new QORDlgRadioButton(frame, "QORZEQSectionCutViewCreation");
  sectionView->SetState(QORDlgCheck);
  frame->SetHorizontalAttachment(0, 1, {sectionView, sectionCut_});
  AddAnalyseNotificationCB(sectionCut_, sectionCut_->GetRadBModifyNotification(), [this](auto...) {
    if (view_) CreateView();
  });
  return frame;
}

QORDlgFrame* QORZEQCmdCreateExtractionViewWnd::BuildSketchFrame() {
  auto* frame = new QORDlgFrame(this, "SelectSketchFrame");
  sketchLine_ = new QORDlgSelectorList(frame, "Selection");
  sketchLine_->SetVisibleTextWidth(SketchLineWidth);
  auto* edit = new QORDlgPushButton(frame, "SketchEditOrCreate");
  edit->SetIconName("I_Sketcher");
  frame->SetHorizontalAttachment(0, 1, {sketchLine_, edit});
  AddAnalyseNotificationCB(edit, edit->GetPushBActivateNotification(),
                           [this](auto...) { SendNotification(GetFather(), &editSketch_); });
  return frame;
}

void QORZEQCmdCreateExtractionViewWnd::SetSketch(QORPathElement* sketch) {
  sketch_ = QORPathElement_var::Take(sketch ? sketch->Clone() : nullptr);
  const QORISpecObject_var feature = sketch ? sketch->GetLeaf() : nullptr;
  sketchLine_->SetLine(feature ? feature->GetDisplayName() : FindResource("NoSelection").value_or(""), 0);
  SetOKSensitivity(QORDlgEnable);
}

void QORZEQCmdCreateExtractionViewWnd::SetSketchAndCreateView(QORPathElement* sketch) {
  inverted_ = false;
  SetSketch(sketch);
  CreateView();
}

void QORZEQCmdCreateExtractionViewWnd::CreateView() {
  const auto services = QORService<QORIZEQExtractionServices>();
  if (!services) return;
  const bool hadSet = QORSetInWork() != nullptr;
  if (view_) services->DeleteExtractionView(std::exchange(view_, nullptr));
  if (sketch_) services->CreateExtractionView(*sketch_, kind_, sectionCut_->IsChecked(), inverted_, view_.Out());
  QORShowNew(view_);
  invert_->SetSensitivity(QORDlgEnabledIf(view_ != nullptr));
  if (view_ && !hadSet) QORZEQPropTBToolbox::UpdateTBDescriptions(GetEditor());
  if (sketch_ && !services->AcceptSketch(*sketch_, kind_))
    QORDlgNotify::Show(
        "WarningNoProfile", QORDlgNfyWarning,
        FindResource("NoProfile").value_or("") + " " + FindResource("Help" + std::to_string(kind_)).value_or(""),
        FindResource("Title").value_or(""));
}

void QORZEQCmdCreateExtractionViewWnd::InvertDirection() {
  if (const auto services = QORService<QORIZEQViewServices>(); services && SUCCEEDED(services->InvertNormal(view_)))
    inverted_ = !inverted_;
}

// With a sketch that gives no view the panel stays: the user mends the sketch, or cancels what was done to it.
void QORZEQCmdCreateExtractionViewWnd::OnOK(QORCommand*, QORNotification* notification, void*) {
  if (!view_) CreateView();
  if (view_ || !sketch_) SendNotification(GetFather(), notification);
}

QOR_CLASS(QORZEQEditSketchNotification, QORNotification)
QOR_CLASS(QORZEQCmdCreateExtractionViewWnd, QORDlgDialog)
