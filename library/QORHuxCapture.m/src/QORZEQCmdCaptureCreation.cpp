#include <ranges>
#include <set>

#include "QORZEQCaptureSelection.h"
#include "QORZEQCaptureWnd.h"
#include "QORZEQMessageBoxes.h"
#include "command/Decline.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "dialog/Panel.h"
#include "model/FeatureInterfaces.h"
#include "services/CaptureDisplay.h"
#include "services/Options.h"
#include "services/SetAccess.h"
#include "services/Toolbar.h"
#include "services/UIResources.h"
#include "visual/PathAccess.h"

// Makes a capture of the annotations that are selected when its dialog closes, and enters it.
class QORZEQCmdCaptureCreation : public QORStateCommand {
public:
  QORZEQCmdCaptureCreation() : QORStateCommand("QORZEQCmdCaptureCreation") {}

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  bool CreateCapture();
  bool Confirm();
  void TakeSelectedAnnotations();

  QORIXOVCapture_var capture_;
  host::Panel<QORZEQCaptureWnd> dialog_{*this, Action([this] { isConfirmed_ = Confirm(); })};
  bool isConfirmed_ = false;
};

HRESULT QORZEQCmdCaptureCreation::BuildGraph() {
  QORZEQPropTBToolbox::ActivateCmdUpdateTB(GetEditor(), {"Text"});
  if (!GetEditor() || !CreateCapture()) return E_FAIL;
  dialog_ = new QORZEQCaptureWnd;
  dialog_->Build(capture_);
  dialog_->SetVisibility(QORDlgShow);
  dialog_.EndsCommandIn({GetInitialState("InitialState")});
  return S_OK;
}

bool QORZEQCmdCaptureCreation::CreateCapture() {
  const auto sets = QORService<QORIXOVSetAccess>();
  if (!Ask(sets, &QORIXOVSetAccess::GetCurrentProduct)) return false;
  const QORIXOVSet_var set = Ask(sets, &QORIXOVSetAccess::GetCurrentSet);
  if (!set) QORZEQDisplayError::Display();
  capture_ = Ask(set, &QORIZEQCaptureFactory::CreateCapture);
  const QORIZEQDisplayUpdate_var display = capture_;
  if (!display) return false;

  capture_->SetStoredViewpointFlag(0);
  QORIProperty_var(capture_)->SetProperty(QORIXOVCapture::ContentsNotSet, short{0});
  QORIZEQManipRestriction_var(capture_)->SetRestricted(1);
  capture_->SetCreationOption(QOROption(&QORIZEQEditorUIXOVSettingAtt::GetCaptureOption, 0) != 0);
  return SUCCEEDED(display->Build());
}

bool QORZEQCmdCaptureCreation::Confirm() {
  if (dialog_->GetCaptureName().IsEmpty()) {
    QORZEQWarn("WarningNoNameCantCreateCapture", "QORZEQCommand", "QORZEQ.NoNameCantCreateCapture");
    return false;
  }
  if (const QORPathElement_var path = Ask(capture_, &QORIPathAccess::GetPath)) GetEditor()->SetUIActiveObject(*path);
  capture_->SetHiddenText(dialog_->GetHiddenText().Wide().c_str());
  return true;
}

// The one selected last comes first.
void QORZEQCmdCaptureCreation::TakeSelectedAnnotations() {
  const std::vector<QORPathElement_var> selected = GetEditor()->GetCSO()->Paths();
  const QORIZEQList_var annotations = QORCreateQORIZEQList();
  const QORZEQCaptureScope scope(capture_);
  std::set<QORBaseUnknown*> taken;
  for (const QORPathElement_var& path : selected | std::views::reverse)
    if (Is<QORIZEQ>(path->GetLeaf()) && scope.Holds(path->GetLeaf()) && taken.insert(path->GetLeaf()).second)
      annotations->Append(path->GetLeaf());
  capture_->SetAnnotations(annotations);
}

int QORZEQCmdCaptureCreation::Cancel(QORCommand* from, QORNotification* notification) {
  QORZEQPropTBToolbox::CancelCmdUpdateTB(GetEditor());
  if (isConfirmed_) {
    TakeSelectedAnnotations();
    QORZEQUIResourcesServices::UpdateManagement(capture_, Ask(capture_, &QORIXOVCapture::GetSet));
    if (const auto display = QORService<QORIZEQCaptureDisplay>(); display && display->IsEmpty(capture_))
      QORDecline(*this, "EmptyCapture");
  } else {
    ExecuteUndoAtEnd();
  }
  return QORStateCommand::Cancel(from, notification);
}

QOR_COMMAND(QORZEQCmdCaptureCreation, QORStateCommand)
