#pragma once

#include <optional>

#include "annotation/View.h"

// What the commands and extensions of views have in common. An object that doesn't answer counts as "no".
class QORZEQViewToolbox {
public:
  // An axis system gives its origin and first two axes. Any other plane passes through the projection of the model
  // origin and, with `facingViewer`, is turned so that a text reads upright in it. In the coordinates of the set.
  static std::optional<QORMathPlane> GetSupportPlane(QORITTRS* support, bool facingViewer = true);
  static QORMathPlane WithModelOrigin(QORMathPlane plane);
  static bool IsSketchLine(QORBaseUnknown* line);

  static bool IsOnAxisSystem(QORIZEQView* view);
  static bool IsSupportChangeAvailable(QORIZEQView* view);
  // The set allows its views to be inverted and linked anew.
  static bool GetSetFlag(QORIXOVSet* set);
  static bool IsNormalInvertible(QORIZEQView* view);

  // Makes it the active view of its set, and shows it.
  static void ShowNewView(QORIZEQView* view);
  // Why the annotations, or some of them, can't be transferred to the view.
  static void ShowRefusal(QORIZEQView* view, QORIZEQList* annotations);
  // Whether or not its inputs have changed. One that can't be updated stays as it is.
  static void ForceUpdate(QORBaseUnknown* feature);
};
