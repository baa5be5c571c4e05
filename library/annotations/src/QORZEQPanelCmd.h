#pragma once

#include "QORZEQAnnotManipAgentToolbox.h"
#include "annotation/Set.h"
#include "dialog/Windows.h"
#include "drafting/Text.h"
#include "services/CreationSequence.h"

// What the commands of notes and symbols share: each runs for as long as the dialog of its annotation is open. `Base`
// is one of the two creation bases.
template <class Base>
class QORZEQPanelCmd : public Base {
public:
  ~QORZEQPanelCmd() override { QORZEQAnnotManipAgentToolbox::ReleaseManipAgent(manipAgent_); }

  // An edition opens its dialog only here: the command before has ended, and what that took back is not shown.
  HRESULT BuildGraph() override {
    const HRESULT result = Base::BuildGraph();
    // Without its dialog nothing but Escape would end it.
    if (IsEdition() && FAILED(this->CreatePanel())) this->Abort();
    return result;
  }

protected:
  QORZEQPanelCmd(const char* className, const char* style, QORZEQCmdModeUtilisation mode,
                 QORCommandMode commandMode = QORCommandModeExclusive, unsigned char flag = 0)
      : Base(mode, commandMode, flag), style_(style) {
    this->SetResourceIdentifier(className);
  }

  HRESULT GetStyleType(QORListValQORUnicodeString& names) override {
    names.Append(style_);
    return S_OK;
  }

  // Takes the dialog over.
  HRESULT ShowPanel(QORDlgDialog* dialog) {
    this->Panel = dialog;
    dialog->SetVisibility(QORDlgShow);
    return S_OK;
  }

  // For the frame that flag notes and notes with attributes have.
  HRESULT DrawAsFlag() {
    const QORIDrwTextProperties_var look = this->Annotation;
    return look && SUCCEEDED(look->SetFrameType(QORIDrwTextProperties::FlagFrame)) ? look->Refresh() : E_FAIL;
  }

  HRESULT SetAnchorKind(int kind) {
    const QORIDrwTextProperties_var look = this->Annotation;
    return look ? look->SetAnchorKind(kind) : E_FAIL;
  }

  void ShowHandles() { manipAgent_ = QORZEQAnnotManipAgentToolbox::CreateManipAgent(this->Annotation); }
  bool IsEdition() const { return this->Mode == QORZEQModeEdition; }
  // In `Cancel`: the dialog was closed by OK.
  bool IsConfirmed(QORNotification* end) const {
    return this->Annotation && this->Panel.IsConfirmed() &&
           QORStateCancelNotification::TypeOf(end) == QORStateCancelNotification::Completed;
  }

private:
  const char* const style_;
  QORCommand* manipAgent_ = nullptr;
};
