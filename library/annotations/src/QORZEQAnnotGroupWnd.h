#pragma once

#include <optional>
#include <vector>

#include "annotation/Annotation.h"
#include "dialog/ListControls.h"
#include "dialog/Windows.h"

class QORPathElement;

// The dialog of manual grouping. It places the candidate against a reference, links it, and keeps both in step with
// its controls.
class QORZEQAnnotGroupWnd : public QORDlgDialog {
public:
  QORZEQAnnotGroupWnd();
  void Build() override;

  // A candidate gives up what held it in its place, and its leaders unless it is a datum or a target.
  static void SetFree(QORIZEQ* annotation);
  void SetCandidate(QORIZEQ* annotation) { candidate_ = annotation; }
  // Notes whether the reference was picked on the value of a dimension: a tolerance then follows that value.
  void CheckDimensionPick(QORIZEQ* reference, const QORPathElement& picked);
  // Joins the list. The candidate goes there with the first spacing of its kind.
  void SetReference(QORIZEQ* annotation);

private:
  enum Side { Lower, Upper, After, Before, SideCount };

  void BuildPositioning(QORDlgFrame& frame);
  void OnReferenceChosen();
  void UseReference(QORIZEQ* reference);
  void Rearrange();
  Side ChosenSide() const;
  // Gives the middle of the reference's edge, when the candidate hangs there.
  std::optional<QORMathPoint2D> Place();
  void Link(const std::optional<QORMathPoint2D>& middle);
  int AnchorOnReference() const;

  QORDlgSelectorList* list_ = nullptr;
  QORDlgRadioButton* sides_[SideCount] = {};
  QORDlgCheckButton* middle_ = nullptr;
  QORDlgSpinner* spacing_ = nullptr;

  QORIZEQ_var candidate_;
  QORIZEQ_var reference_;
  std::vector<QORIZEQ_var> references_;
  bool pickedOnValue_ = false;
};
