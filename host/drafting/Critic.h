#pragma once

// What a reader has against the place of a text. Each complaint counts as many mm as the text had rather stand further
// off than give rise to it.

#include <optional>

#include "drafting/Cover.h"
#include "drafting/PartInView.h"

namespace host {

// Up to so many a text stays where it is; and it goes elsewhere only if that saves so many.
inline constexpr double MostBearable = 26, LeastRelief = 15;

// He looks round the end of an arrow, and knows all that stands there but what hangs on its drawing.
class Critic {
public:
  Critic(const Feature& drawing, const QORMathPoint2D& arrowEnd);

  // There, no place is good.
  bool IsInCrowd() const { return isInCrowd_; }
  bool SeesTextIn(const Area& room) const;
  bool SeesEdgeAtArrowOf(const Feature& drawing);
  // Whether he would have so many complaints about the text there, however its leader runs. Its arrow has to end where
  // he has last been asked about it.
  bool RulesOut(const Area& text, double tooMany);
  // To the first drawing and what stands beside it, where they are now. Once there are too many, he counts no further:
  // infinite.
  double ComplaintsAbout(const Features& group, double tooMany = QORMathInfinite);

private:
  void LookUnder(const Cover& own);

  std::vector<Cover> others_;
  bool isInCrowd_ = false;
  std::optional<Cover> own_;  // of which the ends of arrows alone decide what of the part counts
  PartInView part_, withoutBodies_;
  double leastAboutArrow_ = 0;  // wherever the text stands
};

// About the one drawing beside the other.
double ComplaintsAbout(const Cover& own, const Cover& other);

}  // namespace host
