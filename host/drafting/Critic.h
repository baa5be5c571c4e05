#pragma once

// What a reader has against the place of a text: how much further off, in mm, that had rather stand.

#include "drafting/Covering.h"
#include "drafting/PartInView.h"

namespace host {

// He looks round the end of an arrow, and knows all that stands there but what hangs on its drawing.
class Critic {
public:
  Critic(const Feature& drawing, const QORMathPoint2D& arrowEnd);

  // There, no place is good.
  bool IsInCrowd() const { return isInCrowd_; }
  bool SeesTextIn(const Area& room) const;
  // To the first drawing and what stands beside it, where they are now.
  double ObjectionsTo(const Features& group);

private:
  double ObjectionsToPart(const Cover& own);

  std::vector<Cover> others_;
  bool isInCrowd_ = false;
  PartsInView parts_;
};

}  // namespace host
