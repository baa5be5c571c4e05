#pragma once

#include "dialog/Windows.h"
#include "drafting/ToleranceFrame.h"

// The cells of a tolerance frame: "Symbol1", "Value1", "Reference1.2" by line and box, "Above" and "Below". It writes
// into the frame as the user types.
class QORDftGDTDialog : public QORDlgDialog {
public:
  enum OpenMode { Edition = 0, Creation = 1 };
  explicit QORDftGDTDialog(const char* name);

  void SetGDTObject(QORIDftGDT* frame) { frame_ = frame; }
  void Open(OpenMode mode);
  // After the frame got new content. There are fields for all that it holds.
  void DisplayData();

private:
  void AddSymbol(int line);
  void AddCell(const std::string& name, int line, int index, int row);

  QORIDftGDT_var frame_;
  QOROwned<QORDlgFrame> cells_;
};
