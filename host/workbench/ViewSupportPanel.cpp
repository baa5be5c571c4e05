/*
 * Lays out the dialog, passes each change of a control on as a request, and fills the controls
 * from a Contents. Nothing is applied to the view here: the callbacks do that. The constructor
 * builds the layout and then subscribes, after which Show can be called whenever the state has
 * changed.
 */
#include "workbench/ViewSupportPanel.h"

#include "command/Application.h"
#include "component/Registration.h"

namespace {

constexpr double FullTurn = 360;
// A full turn takes 24 of these steps.
constexpr double AngleStep = 15;

}  // namespace

QORV7KViewSupportPanel::QORV7KViewSupportPanel(Requests requests)
    : QORDlgDialog(QORMainWindow(), "ViewSupportPanel", QORDlgWndOK | QORDlgWndCancel), requests_(std::move(requests)) {
  SetVerticalAttachment(0, 1, {name_, typeFrame_, support_, linked_, angle_, inverted_});
  typeFrame_->SetHorizontalAttachment(0, 1, {types_[0], types_[1], types_[2]});
  angle_->SetRange(-FullTurn, FullTurn, AngleStep);
  Subscribe();
}

void QORV7KViewSupportPanel::Subscribe() {
  // The request is copied into the callback, so it outlives this method, and the arguments of the
  // notification are dropped.
  const auto on = [this](QORDialog* control, QORNotification* notification, auto request) {
    AddAnalyseNotificationCB(control, notification, [request](auto...) { request(); });
  };
  on(name_, name_->GetEdtModifyNotification(), [this] { requests_.rename(name_->GetText()); });
  for (const QORV7KViewType type : {QORV7KProjectionView, QORV7KSectionView, QORV7KSectionCut})
    on(types_[type], types_[type]->GetRadBModifyNotification(), [this, type] {
      // A button that reports a change while it is unchecked asks for nothing.
      if (types_[type]->IsChecked()) requests_.changeType(type);
    });
  on(linked_, linked_->GetChkBModifyNotification(), [this] { requests_.link(linked_->IsChecked()); });
  on(angle_, angle_->GetSpinModifyNotification(), [this] { requests_.turn(angle_->GetValue()); });
  on(inverted_, inverted_->GetChkBModifyNotification(), [this] { requests_.invert(inverted_->IsChecked()); });
  // However the dialog is closed, the same request is made; only OK passes true.
  for (QORNotification* closing : GetClosingNotifications())
    on(this, closing, [this, closing] { requests_.close(closing == GetDiaOKNotification()); });
}

void QORV7KViewSupportPanel::Show(const Contents& contents) {
  name_->SetText(contents.name);
  SetOKSensitivity(QORDlgEnabledIf(!contents.name.IsEmpty()));
  types_[contents.type]->SetState(QORDlgCheck);
  typeFrame_->SetSensitivity(QORDlgEnabledIf(contents.typeIsFree));
  support_->SetText(contents.support);
  linked_->SetState(QORDlgCheckedIf(contents.linked));
  // A link that is set can be removed even without a support, but without a support none can be
  // set.
  linked_->SetSensitivity(QORDlgEnabledIf(contents.linked || !contents.support.IsEmpty()));
  angle_->SetValue(contents.degrees);
  inverted_->SetState(QORDlgCheckedIf(contents.inverted));
  inverted_->SetSensitivity(QORDlgEnabledIf(contents.invertible));
}

QOR_CLASS(QORV7KViewSupportPanel, QORDlgDialog)
