#pragma once

#include "QORZEQRestrictedAreaNotifications.h"
#include "dialog/ListControls.h"
#include "dialog/Windows.h"
#include "ttrs/TTRS.h"

// One row for each of the two areas: a field that shows it and asks for the next pick, and a reconnection button.
class QORZEQWndRestrictedArea : public QORDlgDialog {
public:
  enum Area { Restricted, Restricting };

  QORZEQWndRestrictedArea();

  // By its name, or by the number of its elements. Null is none, and can't be reconnected.
  void ShowArea(Area area, QORITTRS* ttrs);
  // The area's field is the chosen one.
  void Focus(Area area);

private:
  void BuildRow(QORDialog& frame, Area area, const QORString& name, QORNotification* chosen,
                QORNotification* reconnect);

  QORDlgSelectorList* fields_[2];
  QORDlgPushButton* buttons_[2];
  QORZEQUIRestrictedAreaFirstNotification firstChosen_;
  QORZEQUIRestrictedAreaSecondNotification secondChosen_;
  QORZEQUIConnectionMgtFirstNotification reconnectFirst_;
  QORZEQUIConnectionMgtSecondNotification reconnectSecond_;
};
