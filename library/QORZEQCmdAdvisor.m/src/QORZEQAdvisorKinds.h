#pragma once

#include <span>
#include <string>

#include "QORZEQSelectionAnalysis.h"
#include "knowledge/Expert.h"

// One kind of annotation as the advisor offers it: its button, and where its annotation goes.
struct QORZEQAdvisorKind {
  enum Row { NoButton = 0, Notes = 1, Tolerances = 2, Dimensions = 3 };
  enum Target {
    Selection,
    Support,
    TabsSlots,
    Hole,
    Middle,
    Derived,
    Feature,
    FeatureSupport,
    HolePattern,
    SideA,
    SideB
  };
  enum Position { First, Second, SecondWhileBare };

  // In the order of the buttons.
  static std::span<const QORZEQAdvisorKind> All();
  static const QORZEQAdvisorKind& Of(QORZEQExpertKind::Flag flag);
  // The one to create when several are asked for.
  static std::optional<QORZEQExpertKind::Flag> FirstOf(const QORZEQExpertTolerances& kinds);

  std::string Icon(bool used) const;
  // Which has to suit it. Most annotations go there too.
  QORITTRS_var SubjectIn(const QORZEQSelectionAnalysis& analysis) const;
  // Where the selection has no such TTRS, the one that stands in for it.
  QORITTRS_var TargetIn(const QORZEQSelectionAnalysis& analysis) const;

  QORZEQExpertKind::Flag flag;
  const char* name;
  Row row;
  Target target;
  Position position = SecondWhileBare;
  const char* icon = name;         // without its prefix
  const char* usedIcon = nullptr;  // where it isn't the other one with "Used"
};
