#include "QORZEQCmdNonSemanticGDTCreation.h"

#include "QORZEQEditorUIServices.h"
#include "QORZEQMessageBoxes.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "drafting/Dimension.h"
#include "model/Attempt.h"

namespace {

constexpr unsigned long long FrameAgentBehavior = 0x801030;
constexpr int FrameAnchorKind = 2;
constexpr int LeaderBelowDimension = 5;
constexpr int OuterTexts = 0;  // the line that holds the texts above and below

int LineCountOf(QORIDftGDT& frame) {
  int count = 0;
  frame.GetLineCount(&count);
  return count;
}

bool CopyLine(QORIDftGDT& source, QORIDftGDT& target, int line) {
  if (int type = 0; line != OuterTexts &&
                    (FAILED(source.GetToleranceType(line, &type)) || FAILED(target.SetToleranceType(line, type))))
    return false;
  int last = 0;
  if (FAILED(source.GetLastIndex(line, &last))) return false;
  for (int index = 0; index <= last; ++index)
    if (QORReceivedText text;
        FAILED(source.GetText(line, index, text.Out())) || FAILED(target.SetText(line, index, text.Get())))
      return false;
  return true;
}

// All or nothing.
HRESULT CopyFrame(QORIDftGDT& source, QORIDftGDT& target) {
  QORAttempt attempt;
  for (int line = LineCountOf(target); line > 0; --line) target.SetToleranceType(line, QORSymbolNone);
  for (int line = OuterTexts; line <= LineCountOf(source); ++line)
    if (!CopyLine(source, target, line)) return E_FAIL;
  return attempt.KeepIf(target.Update());
}

}  // namespace

QORZEQCmdNonSemanticGDTCreation::QORZEQCmdNonSemanticGDTCreation(QORIZEQGeometricTolerance* tolerance)
    : QORZEQCmdNonSemanticGDTCreation(QORZEQModeEdition) {
  if (QORZEQCheckProject("ZEQVJX10", 10)) QORZEQEditorUIServices::Reference()->MigrateGDT(QORIZEQ_var(tolerance));
  Annotation = tolerance;
}

HRESULT QORZEQCmdNonSemanticGDTCreation::BuildGraph() {
  const HRESULT result = QORZEQPanelCmd::BuildGraph();
  frameAgent_ = new QORPathElementAgent("GDTAgent", QORIDrwGDT::InterfaceName, FrameAgentBehavior);
  frameAgent_->SetFilter(Filter(&QORZEQCmdNonSemanticGDTCreation::IsAnotherFrame));
  On(frameAgent_, MainState, MainState, &QORZEQCmdNonSemanticGDTCreation::CopyPickedFrame);
  return result;
}

HRESULT QORZEQCmdNonSemanticGDTCreation::GetProjectModFromSel(QORPathElement* path, int& mode, int flag) {
  return QORZEQEditorUIServices::GetProjectModFromSel(path, mode, flag);
}

QORIZEQ* QORZEQCmdNonSemanticGDTCreation::CreateZEQ(QORIZEQFactory* factory) {
  return Ask(factory, &QORIZEQFactory::CreateNonSemanticTolerance).Detach();
}

QORIDftAnnotation* QORZEQCmdNonSemanticGDTCreation::CreateDftAnnot(QORIDrwAnnotationFactory* factory,
                                                                   QORMathPoint2D& anchor, QORMathPoint2D& placement) {
  const QORIDftAnnotationFactory_var frames = factory;
  if (!frames) return nullptr;
  using enum QORIDftAnnotationFactory::FrameMode;
  const bool belowDimension = !NoLeader && Is<QORIDrwDimDimension>(AttachmentElement);
  QORIDrwLeader_var leader;
  QORIDftGDT_var frame;
  frames->CreateGDT(!AttachmentElement || belowDimension ? WithLeader : WithoutLeader, anchor, placement, leader.Out(),
                    frame.Out());
  if (leader && belowDimension) leader->SetSetting(LeaderBelowDimension);
  return QORIDftAnnotation_var(frame).Detach();
}

HRESULT QORZEQCmdNonSemanticGDTCreation::OverloadToolbar() { return SetAnchorKind(FrameAnchorKind); }

HRESULT QORZEQCmdNonSemanticGDTCreation::CreatePanel() {
  const QORIDftGDT_var frame = Annotation;
  if (!frame) return E_FAIL;
  ShowHandles();
  dialog_ = new QORDftGDTDialog("DraftingSession");
  dialog_->SetGDTObject(frame);
  dialog_->Open(IsEdition() ? QORDftGDTDialog::Edition : QORDftGDTDialog::Creation);
  return ShowPanel(dialog_);
}

bool QORZEQCmdNonSemanticGDTCreation::ConfirmPanel() {
  const QORIDftGDT_var frame = Annotation;
  if (!frame || LineCountOf(*frame) > 0) return true;
  QORZEQWarn("EmptyFrame", "QORZEQCommand", "QORZEQ.EmptyFrame");
  return false;
}

bool QORZEQCmdNonSemanticGDTCreation::IsAnotherFrame(QORPathElementAgent* agent) {
  return Annotation && agent->GetValue()->Find<QORIZEQ>() != Annotation;
}

void QORZEQCmdNonSemanticGDTCreation::CopyPickedFrame() {
  const QORIDftGDT_var source = frameAgent_->GetElementValue();
  const QORIDftGDT_var target = Annotation;
  if (source && target && dialog_ && SUCCEEDED(CopyFrame(*source, *target))) dialog_->DisplayData();
}

QOR_COMMAND(QORZEQCmdNonSemanticGDTCreation, QORZEQCmdCreationBaseForPropagationSel)
