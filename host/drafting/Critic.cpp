#include "drafting/Critic.h"

#include <algorithm>
#include <functional>

#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/TextStore.h"

namespace host {
namespace {

// About its own leader.
constexpr double LeaderBent = 8, OffLineOfSize = 200, LeaderWithoutCorner = 60;
// About the lines of others that it crosses: least where these are long and many anyway.
constexpr double OverExtensionLine = 5, OverSize = 10, OverLeader = 60;
// About what would be taken for something else.
constexpr double OverArrow = 60, ArrowAtExtensionLine = 40, BesideSize = 30, BesideFrame = 20;
// About the part under it. A body is a pad or shaft seen from the side.
constexpr double TextOnEdge = 30, TextAtValueOnEdge = 15, TextInHole = 90, TextOnBody = 30;
constexpr double LeaderAlongEdge = 40, LeaderThroughHole = 25, LeaderOverBody = 25;

double ComplaintAbout(Contact contact) {
  switch (contact) {
    case Contact::None:
    case Contact::ReadWithSize: return 0;  // counted as `BesideSize`
    case Contact::ExtensionAlongLine:
    case Contact::TextNearText: return 10;
    case Contact::ExtensionLine: return 45;
    case Contact::LineNearText: return 20;
    case Contact::Line: return 40;
    case Contact::LineThroughText: return 150;
    case Contact::Text: return 400;
  }
  return 0;
}

constexpr double UsualLength = 20;  // of a leader

double ComplaintAboutLength(const Cover& own) {
  if (own.arrowEnds.empty()) return 0;
  double length = 0;
  for (const Area& line : own.slimLines) length += MiddleOf(line).Length() / own.arrowEnds.size();
  return length < UsualLength ? (UsualLength - length) / 2 : length - UsualLength;
}

// To the line of its size.
double ComplaintAboutSlant(const Feature& drawing) {
  // However slight, a slant would make the arrow mean the surface.
  if (PointsAlongLine(drawing)) return SlantToLine(drawing) * 800;
  return OffLineOfSize;
}

// A leader is bent so close to the text that it runs on aslant.
bool LacksRoomForCorner(const Feature& drawing) {
  const auto runsOnAslant = [](const Feature* leader) {
    const Segment2D first = FirstStretchOf(*leader);
    return IsBentToBeSquare(*leader) && !QORIsNoLength((TailOfLeader(*leader) - first.to) * (first.to - first.from));
  };
  return std::ranges::any_of(drawing.Get(LeadersOf), runsOnAslant);
}

bool RunsOverArrow(const Areas& lines, const Points2D& arrowEnds) {
  constexpr double Apart = 1.5;
  return std::ranges::any_of(lines, [&](const Area& line) {
    return std::ranges::any_of(
        arrowEnds, [&](const QORMathPoint2D& end) { return MiddleOf(line).DistanceTo(end) < Apart - Resolution; });
  });
}

bool RunsAlongEdge(const Area& line, const std::vector<Segment2D>& edges) {
  return std::ranges::any_of(edges, [&, covered = CoveredArea(line)](const Segment2D& edge) {
    return !covered.LiesBeside(edge) && !MayCross(line, AreaOf(edge)) && Overlap(line, AreaOf(edge));
  });
}

// Its line would look like that of the frame on which it hangs.
bool RunsAlongMaster(const Cover& own) {
  const Feature* link = LinkToMaster(*own.drawing);
  const Feature* master = link ? MasterBehind(*link) : nullptr;
  if (!master || master->Is(DimensionDrawingType)) return false;
  const DrawingBox box = BoxOfDrawing(*master);
  const std::vector<Segment2D> edges{{box[0], box[1]}, {box[1], box[3]}, {box[3], box[2]}, {box[2], box[0]}};
  return std::ranges::any_of(own.slimLines, [&](const Area& line) { return RunsAlongEdge(line, edges); });
}

double ComplaintsAboutText(const Cover& own, const PartInView& part, const PartInView& withoutBodies) {
  const double onEdge = own.hangsOnValue ? TextAtValueOnEdge : TextOnEdge;
  double sum = LiesInHole(withoutBodies, own) ? TextInHole : LiesOn(withoutBodies, own) ? onEdge : 0;
  for (const Areas* bodies : {&part.bodies, &part.ownBodies})
    sum += TextOnBody * std::ranges::count_if(*bodies, std::bind_front(&Overlap, own.text));
  return sum;
}

double ComplaintsAboutLeaders(const Cover& own, const PartInView& part) {
  double sum = RunsThroughHole(part, own) ? LeaderThroughHole : 0;
  if (RunsAlongMaster(own)) sum += LeaderAlongEdge;
  const bool goesOnWithLine = StandsInLine(*own.drawing);  // of a size
  for (const Area& line : own.slimLines) {
    if (!goesOnWithLine && RunsAlongEdge(line, part.edges)) sum += LeaderAlongEdge;
    // Over the body that it points into it has to run: there only the length counts.
    for (const Area& body : part.ownBodies) sum += LengthWithin(body, MiddleOf(line)) / 2;
    for (const Area& body : part.bodies)
      if (Overlap(AreaOf(MiddleOf(line)), body)) sum += LeaderOverBody + LengthWithin(body, MiddleOf(line));
  }
  return sum;
}

// Its own arrow or that of the other would seem to be about something else.
double ComplaintsAboutArrows(const Cover& own, const Cover& other) {
  const bool isOver = !other.drawing->Is(DimensionDrawingType) &&
                      (RunsOverArrow(own.slimLines, other.arrowEnds) || RunsOverArrow(other.slimLines, own.arrowEnds));
  return (LeadsPastArrowOf(other, own) ? ArrowAtExtensionLine : 0) + (isOver ? OverArrow : 0);
}

// Where the lines of others run over the very end of its arrow, that stays so wherever the text goes. What stands in
// line with a size has an arrow that may go, too.
double LeastAboutArrow(Cover own, const std::vector<Cover>& others) {
  if (StandsInLine(*own.drawing)) return 0;
  own.slimLines.clear();
  for (Area& tip : own.tips) tip = AreaOf(tip[0] + (tip[3] - tip[0]) * 0.5);
  double sum = 0;
  for (const Cover& other : others) {
    const auto isFar = [&](const QORMathPoint2D& end) { return LieFarApart(AreaOf(end), other.whole); };
    const double complaints = std::ranges::all_of(own.arrowEnds, isFar) ? 0 : ComplaintsAboutArrows(own, other);
    if (complaints > 0 && &HeadOfFamily(*own.drawing) != &HeadOfFamily(*other.drawing)) sum += complaints;
  }
  return sum;
}

// The other one soon goes on where the leader ends, and points back; or it does so beyond its text, which would seem to
// hang on both.
bool SeemsToGoOnIn(const Segment2D& leader, const Cover& other) {
  constexpr double Soon = 5;
  const QORMathVector2D way = (leader.to - leader.from).Normalized();
  const Segment2D ahead{leader.from, leader.to + way * Soon};
  const auto [end, start] = other.line;
  const bool pointsBack = QORIsNoLength(way * (start - end).Normalized() + 1);
  const bool isInLine = std::abs((start - leader.from) * way.Turned(QORPI / 2)) < 1;
  return pointsBack && isInLine && (ahead.DistanceTo(start) < 1 || Overlap(AreaOf(ahead), other.text));
}

// Two leaders would look like one that leads to both.
bool LooksLikeOneLeader(const Cover& own, const Cover& other) {
  constexpr double Briefly = 3;
  const auto isShared = [](const Area& line, const Area& each) {
    return !MayCross(line, each) && LengthWithin(each, MiddleOf(line)) > Briefly;
  };
  if (other.drawing->Is(DimensionDrawingType)) return false;
  return SeemsToGoOnIn(own.line, other) || std::ranges::any_of(own.slimLines, [&](const Area& line) {
           return std::ranges::any_of(other.slimLines, std::bind_front(isShared, line));
         });
}

// Two frames, or a frame and a datum, would be read as one, about the same feature.
bool LookStacked(const Cover& own, const Cover& other) {
  constexpr double CloseBy = 2;
  const auto isFrame = [](const Cover& each) { return each.drawing->Is(FrameDrawingType); };
  const auto isDatum = [](const Cover& each) { return each.drawing->Is(DatumFeatureDrawingType); };
  const bool isRead = isFrame(own) ? isFrame(other) || isDatum(other) : isDatum(own) && isFrame(other);
  return isRead && Overlap(WithMargin(own.text, CloseBy), other.text);
}

}  // namespace

double ComplaintsAbout(const Cover& own, const Cover& other) {
  if (LieFarApart(own.whole, other.whole)) return 0;
  double sum = ComplaintAbout(ContactOf(own, other));
  // A text close by counts as a worse contact, and disturbs less.
  const double unsaid = std::max(ComplaintAbout(Contact::Line) - sum, 0.0);
  for (const Area& line : own.slimLines) {
    if (CrossesAny(line, other.slimLines)) sum += other.drawing->Is(DimensionDrawingType) ? OverSize : OverLeader;
    if (CrossesAny(line, other.extensionLines)) sum += OverExtensionLine;
  }
  const bool isBesideSize = other.drawing->Is(DimensionDrawingType) && ReadsWithSize(own.text, other);
  const double asStrangers = (isBesideSize ? BesideSize : 0) + (LookStacked(own, other) ? BesideFrame : 0) +
                             ComplaintsAboutArrows(own, other) +
                             (unsaid > 0 && LooksLikeOneLeader(own, other) ? unsaid : 0);
  // All that hangs on one end of a size meets there.
  const bool isFamily = asStrangers > 0 && &HeadOfFamily(*own.drawing) == &HeadOfFamily(*other.drawing);
  return isFamily ? sum : sum + asStrangers;
}

Critic::Critic(const Feature& drawing, const QORMathPoint2D& arrowEnd) {
  constexpr double Sight = 90;
  const auto near = CoversIn(RoomRound(arrowEnd, arrowEnd, Sight), drawing);
  isInCrowd_ = !near;
  for (const Cover* each : near.value_or(std::vector<const Cover*>()))
    if (!IsOrHangsOn(*each->drawing, drawing)) others_.push_back(*each);
}

bool Critic::SeesTextIn(const Area& room) const {
  return std::ranges::any_of(others_, [&](const Cover& each) { return Overlap(room, each.text); });
}

bool Critic::SeesEdgeAtArrowOf(const Feature& drawing) {
  const Cover own(drawing);
  LookUnder(own);
  return HasArrowAtEdge(part_.edges, own);
}

bool Critic::RulesOut(const Area& text, double tooMany) {
  const Features leaders = AllLeadersOf(*own_->drawing);
  if (leaders.size() != 1 || StandsInLine(*own_->drawing) || !leaders.front()->Get(LeaderGaps).empty()) return false;
  const double length = DistanceTo(text, leaders.front()->Get(LeaderPoints).front());
  const double least = std::max(length - UsualLength, 0.0) + leastAboutArrow_;
  if (least > tooMany + Resolution) return true;
  own_->text = text;
  return least + ComplaintsAboutText(*own_, part_, withoutBodies_) > tooMany + Resolution;
}

double Critic::ComplaintsAbout(const Features& group, double tooMany) {
  const Cover first(*group.front());
  double sum = ComplaintAboutLength(first);
  const double aboutSlant = StandsInLine(*group.front()) ? ComplaintAboutSlant(*group.front()) : 0;
  if (sum + aboutSlant >= tooMany) return QORMathInfinite;
  LookUnder(first);
  sum += ComplaintsAboutText(first, part_, withoutBodies_);
  if (sum >= tooMany) return QORMathInfinite;
  sum += ComplaintsAboutLeaders(first, part_);
  if (!LeadsStraight(*group.front())) sum += LeaderBent;
  if (LacksRoomForCorner(*group.front())) sum += LeaderWithoutCorner;
  sum += aboutSlant;
  for (const Feature* member : group) {
    if (sum >= tooMany) return QORMathInfinite;
    const Cover own = member == first.drawing ? first : Cover(*member);
    for (const Cover& each : others_) {
      if (sum >= tooMany) return QORMathInfinite;
      sum += host::ComplaintsAbout(own, each);
    }
  }
  return sum;
}

void Critic::LookUnder(const Cover& own) {
  const auto isSame = [](const QORMathPoint2D& one, const QORMathPoint2D& other) { return one.DistanceTo(other) == 0; };
  if (own_ && std::ranges::equal(own_->arrowEnds, own.arrowEnds, isSame)) return;
  own_ = own;
  part_ = PartInView(own);
  withoutBodies_ = part_.WithoutBodies();
  leastAboutArrow_ = LeastAboutArrow(own, others_);
}

}  // namespace host
