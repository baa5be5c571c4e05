#pragma once

#include "component/Strings.h"
#include "visual/Pictures.h"

// The 2D picture of a drawing: its text, its box and its leaders, in the coordinates of its view.
QOR_HANDLE(QORDrwCpxText2DBagRep)
class QORDrwCpxText2DBagRep : public QOR2DBagRep {
public:
  QORDrwCpxText2DBagRep(QORUnicodeString text, std::vector<QORMathPoint2D> pointsForLeader)
      : text_(std::move(text)), pointsForLeader_(std::move(pointsForLeader)) {}
  const QORUnicodeString& GetText() const { return text_; }
  // Of the points on the box where a leader may start.
  QORMathPoint2D GetNearestAnchorPoint(const QORMathPoint2D& point) const;

private:
  QORUnicodeString text_;
  std::vector<QORMathPoint2D> pointsForLeader_;
};
