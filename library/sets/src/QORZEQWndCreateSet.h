#pragma once

#include "annotation/Set.h"
#include "dialog/Controls.h"
#include "dialog/Windows.h"

// Names an annotation set. The set carries the name while it is being typed.
class QORZEQWndCreateSet : public QORDlgDialog {
public:
  QORZEQWndCreateSet();
  using QORDlgDialog::Build;
  void Build(QORIXOVSet* set);

  QORUnicodeString GetTypedName() const { return editor_ ? editor_->GetText() : QORUnicodeString(); }
  void ApplyName();

private:
  void OnNameModified(QORCommand*, QORNotification*, void*) { ApplyName(); }

  QORIXOVSet_var set_;
  QORDlgEditor* editor_ = nullptr;
};
