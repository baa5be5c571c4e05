#pragma once

#include "QORZEQFrameWind.h"
#include "QORZEQLabels.h"
#include "annotation/Set.h"
#include "dialog/Windows.h"
#include "knowledge/Rules.h"

// The three boxes of a reference frame, typed or put together from the frames and datums of the set.
class QORZEQReferenceFrameWind : public QORDlgDialog {
public:
  // With the labels of the frame, when there is one.
  explicit QORZEQReferenceFrameWind(QORIZEQReferenceFrame* frame);

  // Until then every label is unknown.
  void FillLists(QORIXOVSet* set);
  // Warns, and fails, unless there is a primary box and every box names datums of the set.
  HRESULT CheckLabels();
  QORZEQBoxes GetLabels() const;
  void ShowLabels(const QORZEQBoxes& boxes);

private:
  enum class Verdict { Unknown, Undecided, Valid };

  QORZEQFrameWind* BuildList(QORDialog& parent, const char* name, QORZEQFrameWind::Kind kind,
                             void (QORZEQReferenceFrameWind::*onSelected)(QORBaseUnknown*));
  void BuildEditor(QORDialog& parent, int box);
  void ShowLabel(int box, const QORUnicodeString& text);
  void OfferEditorAfter(int box, bool offered);

  bool IsKnown(const QORUnicodeString& label) const;
  Verdict ValidateLabel(const QORUnicodeString& text) const;
  void WarnOfInvalidLabel();

  void OnInput(int box);
  void OnFocusOut(int box);
  void OnFrameSelected(QORBaseUnknown* frame);
  void OnDatumSelected(QORBaseUnknown* datum);

  QORIZEQDatumSearch_var set_;
  QORZEQFrameWind* frames_;
  QORZEQFrameWind* datums_;
  std::array<QORDlgEditor*, 3> editors_;
  QORZEQBoxes accepted_;  // what comes back when a label is refused
  int active_ = 0;        // the box that takes a datum from the list
};
