/*
 * Shows the restricted and the restricting area in two like rows and passes the user's wishes on,
 * without changing any area itself. A click in a row moves the focus there and sends the row's
 * notification to the father, which is expected to answer through ShowArea. The Area value serves
 * as the index of the controls and as the line of the layout.
 */
#include "QORZEQWndRestrictedArea.h"

#include "QORZEQFeatureHelpers.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"

namespace {

constexpr int AreaWindowStyle = 0x1440C01, AreaFrameStyle = 0xC0001, AreaLabelStyle = 0x100000;
constexpr int FieldWidth = 9;

}  // namespace

QORZEQWndRestrictedArea::QORZEQWndRestrictedArea()
    : QORDlgDialog(QORMainWindow(), "QORZEQWndRestrictedArea", AreaWindowStyle) {
  auto* frame = new QORDlgFrame(this, "QORZEQFrameRestrictedArea", AreaFrameStyle);
  BuildRow(*frame, Restricted, "RestrictedArea", &firstChosen_, &reconnectFirst_);
  BuildRow(*frame, Restricting, "RestrictingArea", &secondChosen_, &reconnectSecond_);
  Attach4Sides(frame);
}

// The name is the resource key of both label and button; the field adds "Editor" to it. The
// notifications are members of the window, so the callbacks may keep their addresses.
void QORZEQWndRestrictedArea::BuildRow(QORDialog& frame, Area area, const QORString& name, QORNotification* chosen,
                                       QORNotification* reconnect) {
  auto* label = new QORDlgLabel(&frame, name, AreaLabelStyle);
  QORDlgSelectorList* field = fields_[area] = new QORDlgSelectorList(&frame, name + "Editor");
  field->SetVisibleTextWidth(FieldWidth);
  QORDlgPushButton* button = buttons_[area] = new QORDlgPushButton(&frame, name);
  button->SetIconName("I_ZEQConnectionManagement");
  frame.SetHorizontalAttachment(area, 0, {label, field, button});
  // Starts the row as empty, which needs the field and the button to be stored already.
  ShowArea(area, nullptr);

  // The focus moves before the father hears of it, so its answer finds the right field chosen.
  const auto tell = [=, this](QORNotification* notification) {
    return [=, this](auto...) {
      Focus(area);
      SendNotification(GetFather(), notification);
    };
  };
  AddAnalyseNotificationCB(field, field->GetListSelectNotification(), tell(chosen));
  AddAnalyseNotificationCB(button, button->GetPushBActivateNotification(), tell(reconnect));
}

void QORZEQWndRestrictedArea::ShowArea(Area area, QORITTRS* ttrs) {
  // Null reads as no selection, a TTRS with one component or none shows its own name, and one with
  // three shows "3 Elements".
  const std::size_t count = ComponentsOf(ttrs).size();
  fields_[area]->SetLine(!ttrs        ? FindResource("NoSelStr").value_or(" No Selection")
                         : count <= 1 ? QORZEQNameOf(ttrs)
                                      : std::to_string(count) + " " + FindResource("SelElemStr").value_or("Elements"),
                         0);
  buttons_[area]->SetSensitivity(QORDlgEnabledIf(ttrs));
}

void QORZEQWndRestrictedArea::Focus(Area area) {
  fields_[area]->SelectLine(fields_[area]->GetLine(0));
  fields_[area == Restricted ? Restricting : Restricted]->ClearSelect();
}

QOR_CLASS(QORZEQWndRestrictedArea, QORDlgDialog)
QOR_CLASS(QORZEQUIRestrictedAreaFirstNotification, QORNotification)
QOR_CLASS(QORZEQUIRestrictedAreaSecondNotification, QORNotification)
QOR_CLASS(QORZEQUIConnectionMgtFirstNotification, QORNotification)
QOR_CLASS(QORZEQUIConnectionMgtSecondNotification, QORNotification)
