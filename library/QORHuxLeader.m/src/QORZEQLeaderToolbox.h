#pragma once

#include <optional>

#include "annotation/Annotation.h"

class QORPathElement;

// What the commands for leaders, links and groups have in common. A target is a TTRS or another annotation.
class QORZEQLeaderToolbox {
public:
  enum Use { ForLeader, ForLink };

  static bool TakesLeaders(QORBaseUnknown* annotation);
  // Whether the other is the annotation itself, its master, or a master of that.
  static bool DependsOn(QORBaseUnknown* annotation, QORBaseUnknown* other);

  // What the pick stands for; empty when the annotation can't be tied to it.
  static QORBaseUnknown_var FindTarget(QORBaseUnknown* annotation, const QORPathElement& picked, Use use);
  // Where the user clicked, else where the target meets the annotation's plane. In the annotation's document.
  static std::optional<QORMathPoint> ComputeEndPoint(QORBaseUnknown* annotation, const QORPathElement& picked,
                                                     QORBaseUnknown* target);

  // Empty when none was made. The end snaps to the grid. With a `trunk` it is a further end, from that one's point.
  static QORIDftLeader_var CreateLeader(QORBaseUnknown* annotation, QORMathPoint2D end, QORIDrwLeader* trunk = nullptr,
                                        int point = 0);
  static bool LinkLeader(QORBaseUnknown* annotation, QORIDftLeader* leader, QORBaseUnknown* target);

  // What hangs on the annotation goes along; the answer is the number of these.
  static int SetDepthWithSlaves(QORBaseUnknown* annotation, double depth);
  // Annotations that are tied together lie in one plane. The user is told when others had to move too.
  static void TakeDepthOf(QORBaseUnknown* annotation, QORBaseUnknown* target);
  static void Refresh(QORBaseUnknown* annotation);
};
