#pragma once

#include "dialog/ListControls.h"

class QORITTRS;

// A field that names a picked reference, and asks for another when it is clicked. At first it is insensitive.
class QORZEQCGFrameSelect : public QORDlgFrame {
public:
  QORZEQCGFrameSelect(QORDialog* parent, const char* name, int style);

  QORDlgSelectorList* GetSelectorList() const { return list_; }
  void SetSelectorSensitivity(int sensitivity) { list_->SetSensitivity(sensitivity); }
  // Without an object that has a path, it says that nothing is selected.
  void SetSelectedObject(QORBaseUnknown* object);
  // Names the first element of the TTRS and highlights it.
  void SetFromTTRS(QORITTRS* ttrs);

private:
  QORDlgSelectorList* list_;
};
