#pragma once

#include "visual/Pictures.h"

// The 2D picture of a drawing: its box and its leaders, in the coordinates of its view.
QOR_HANDLE(QORDrwCpxText2DBagRep)
class QORDrwCpxText2DBagRep : public QOR2DBagRep {
public:
  explicit QORDrwCpxText2DBagRep(std::vector<QORMathPoint2D> pointsForLeader)
      : pointsForLeader_(std::move(pointsForLeader)) {}
  // Of the points on the box where a leader may start.
  QORMathPoint2D GetNearestAnchorPoint(const QORMathPoint2D& point) const;

private:
  std::vector<QORMathPoint2D> pointsForLeader_;
};
