#pragma once

#include "annotation/View.h"

class QORFrmEditor;

// What several dimension commands do alike.
class QORZEQDimensionToolbox {
public:
  // The set of the product in work, made when there is none. The user is told when there can be none.
  static QORIXOVSet_var SetInWork();
  // The active view of that set; without one, a view that faces the viewer becomes it, which may have to be created.
  static QORIZEQView_var ActiveOrNewView(QORFrmEditor* editor, bool* created = nullptr);
  // Tells the user in which new view the dimension lies, or in which other one than the active.
  static void ShowViewMessage(QORIZEQ* dimension, bool viewCreated);
  // Tells the user so, unless the dimension lies in the active view.
  static void TellOfOtherView(QORIZEQ* dimension, bool viewCreated);
  // Of the set in work.
  static int CountViews();

  // The expert gives a semantic dimension its limits; its kind stays.
  static void Valuate(QORIZEQ* dimension);
  static bool IsAngular(int dimensionType);
  // As its parameters hold it: in metres or radians. 0 without a drawing.
  static double SizeOf(QORBaseUnknown* dimension);
  // 0 when it can't be computed.
  static int ComputeZEQStatus(QORIZEQ* annotation);
  // Deletes the former dimension. Its successor, which may be null, gets its name, its links and its captures.
  static void Replace(QORIZEQ* former, QORIZEQ* successor);
};
