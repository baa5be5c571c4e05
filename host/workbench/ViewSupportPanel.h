/*
 * Keeps the two directions of the dialog apart: the state goes in as Contents through Show, and
 * the user's wishes come out through the callbacks in Requests. The panel stores the callbacks but
 * not the Contents, so its user has to hold the state and call Show again after a change.
 */
#pragma once

#include "dialog/Controls.h"
#include "dialog/Windows.h"
#include "workbench/ChangeViewSupport.h"

// The dialog of the command that changes a view's support.
class QORV7KViewSupportPanel : public QORDlgDialog {
public:
  struct Contents {
    QORUnicodeString name;
    QORV7KViewType type = QORV7KProjectionView;
    bool typeIsFree = false;
    QORUnicodeString support;  // empty: none
    bool linked = false;
    double degrees = 0;
    bool inverted = false;
    bool invertible = false;
  };
  // What the user can ask for.
  struct Requests {
    // None of the callbacks is tested before its call, so each must be set: an empty std::function
    // throws.
    std::function<void(const QORUnicodeString&)> rename;
    std::function<void(QORV7KViewType)> changeType;
    std::function<void(bool)> link;
    std::function<void(double)> turn;
    std::function<void(bool)> invert;
    std::function<void(bool confirmed)> close;
  };

  explicit QORV7KViewSupportPanel(Requests requests);
  void Show(const Contents& contents);

private:
  void Subscribe();

  Requests requests_;
  QORDlgEditor* name_ = new QORDlgEditor(this, "Name");
  QORDlgFrame* typeFrame_ = new QORDlgFrame(this, "Type");
  // Indexed with a QORV7KViewType, so the buttons must stand in the order of its values.
  // typeFrame_ has to be declared before them, as it is their parent.
  std::array<QORDlgRadioButton*, 3> types_{new QORDlgRadioButton(typeFrame_, "FrontView"),
                                           new QORDlgRadioButton(typeFrame_, "SectionView"),
                                           new QORDlgRadioButton(typeFrame_, "SectionCut")};
  QORDlgEditor* support_ = new QORDlgEditor(this, "Support", QORDlgEdtReadOnly);
  QORDlgCheckButton* linked_ = new QORDlgCheckButton(this, "Linked");
  QORDlgSpinner* angle_ = new QORDlgSpinner(this, "Angle");
  QORDlgCheckButton* inverted_ = new QORDlgCheckButton(this, "Inverted");
};
