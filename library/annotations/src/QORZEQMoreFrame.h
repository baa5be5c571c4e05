#pragma once

#include <optional>

#include "dialog/Controls.h"
#include "dialog/Windows.h"

// The More button of a dialog, with the hidden text that it folds out and in.
class QORZEQMoreFrame : public QORDlgFrame {
public:
  // The frame stands in `parent`: the dialog, or a frame of it. The text comes out beside that, along the dialog's
  // `tab`. The catalogue has the titles of the button. Without a text there is no editor.
  QORZEQMoreFrame(QORDlgDialog& dialog, QORDialog& parent, int tab, const char* catalogue,
                  const std::optional<QORUnicodeString>& text);

  QORDlgEditor* GetTextEditor() const { return editor_; }

private:
  void BuildEditor(QORDlgFrame& frame, const QORUnicodeString& text);
  void ShowText(bool shown);

  QORDlgDialog& dialog_;
  QORDialog& neighbour_;
  const int tab_;
  const char* const catalogue_;
  QORDlgPushButton* const button_;
  QORDlgFrame* const hiddenFrame_;
  QORDlgEditor* editor_ = nullptr;
};
