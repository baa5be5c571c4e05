#pragma once

#include "QORZEQMoreFrame.h"
#include "drafting/HyperlinkDialog.h"

// The host's hyperlink dialog, with the hidden text of a flag note behind a More button.
class QORZEQURLInsertDlg : public QORURLInsertDialog {
public:
  explicit QORZEQURLInsertDlg(QORIURLLinkable* object);

  // Fails when the object is no flag note.
  HRESULT GetHiddenText(QORUnicodeString* text) const;
  // The hyperlinks can be looked at, not changed.
  void LimitEditability();
  void HideMore() { moreFrame_->SetVisibility(QORDlgHide); }

  // A file that is missing, unreadable, binary or huge leaves the text as it is, and `reason` tells the user why.
  static HRESULT ReadTextFile(const QORUnicodeString& path, QORUnicodeString& text, QORUnicodeString* reason = nullptr);

private:
  QORZEQMoreFrame* const moreFrame_;
};
