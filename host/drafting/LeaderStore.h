#pragma once

// Leaders and links as they lie in the store. Both are children of their drawing.

#include <algorithm>
#include <optional>

#include "drafting/DraftingStore.h"

namespace host {

struct Way;

using Points2D = std::vector<QORMathPoint2D>;

// Of a drawing with leaders, and of a leader for its further ends.
inline constexpr ChildrenKey LeadersOf{"Leaders"};
inline constexpr Attribute<bool> StandardLeaders{"StandardBehavior"};
// Of a drawing, one of each sort at most; of a leader, one at most.
inline constexpr ChildrenKey LinksOf{"Links"};

// "QORDrawingLeader"
extern const LateType LeaderType;
inline constexpr Attribute<Points2D> LeaderPoints{"Points"};  // its end first
inline constexpr Attribute<int> LeaderSymbol{"Symbol", -1};
inline constexpr Attribute<double> LeaderExtension{"ExtensionLength"};
inline constexpr Attribute<int> LeaderAnchorLocation{"AnchorLocation"};  // 0: the nearest one
inline constexpr Attribute<int> LeaderBranchPoint{"BranchPoint", 1};     // where a further end leaves its father
inline constexpr Attribute<int> LeaderSetting{"Setting"};
// Where each gap begins and ends, as shares of the leader's length from its end: so they stay on it when it moves.
inline constexpr Attribute<Reals> LeaderGaps{"Interruptions"};
// The symbol at its bend: an index into the keys below.
inline constexpr Attribute<int> LeaderAnchorSymbol{"AnchorSymbol"};
inline constexpr const char* LeaderAnchorSymbols[] = {"WhereItPoints", "AllAround", "AllOver"};

// "QORDrawingLink", and its two sorts "QORPositionLink" and "QOROrientationLink".
extern const LateType DrawingLinkType;
extern const LateType PositionLinkType;
extern const LateType OrientationLinkType;
// An annotation, a drawing that has none, or a TTRS. Empty once that is deleted.
inline constexpr LinkKey LinkTarget{"PositionnalReference"};
inline constexpr Attribute<int> LinkAnchorCode{"Anchor", 1};
inline constexpr Attribute<bool> LinkFollows{"Subscribed", true};

// The father is a drawing or a leader. Symbol -1 is that of the drawing's style.
Feature& AddLeader(Feature& father, const QORMathPoint2D& end, int symbol = -1);
void SetLeaderSymbol(Feature& leader, int symbol);
// The index counts from 1. A link of the leader is not asked.
void SetLeaderPoint(Feature& leader, int index, const QORMathPoint2D& point);
// All leaders below a drawing or leader, each followed by its further ends.
Features AllLeadersOf(const Feature& father);
// All points of its leaders but their ends, which have links of their own.
template <class Carry>
void CarryLeaders(Feature& drawing, Carry carry) {
  for (Feature* leader : AllLeadersOf(drawing)) {
    Points2D points = leader->Get(LeaderPoints);
    std::transform(points.begin() + 1, points.end(), points.begin() + 1, carry);
    leader->Set(LeaderPoints, points);
  }
}
// Location 1 is the upper left corner, then clockwise.
inline constexpr int LocationsRoundBox = 16;
QORMathPoint2D PointAtLocation(const Feature& drawing, int location);
int NearestLocation(const Feature& drawing, const QORMathPoint2D& point);
int AnchorLocationOf(const Feature& leader);
// Where the leader starts: at the box, or for a further end on its father.
QORMathPoint2D AnchorOfLeader(const Feature& leader);
// A leader's extension line runs along the drawing, away from the box, and ends at the tail.
QORMathVector2D ExtensionDirectionOf(const Feature& leader);
QORMathPoint2D TailOfLeader(const Feature& leader);
// Between the places of the leader that are nearest to the two points.
void AddGap(Feature& leader, const QORMathPoint2D& from, const QORMathPoint2D& to);
// The lines that are drawn, from its end to its anchor: one without gaps.
std::vector<Points2D> StrokesOfLeader(const Feature& leader);

// The link of a drawing or leader, of that sort.
Feature* LinkOf(const Feature& holder, const LateType& sort = DrawingLinkType);
// The drawing's own links first, then those of its leaders.
Features AllLinksOf(const Feature& drawing);
// Replaces the holder's former link. A drawing stays where it is; a leader's end goes onto the target, near the point
// or near where it is. Null, and nothing changes, when the target depends on the holder's drawing.
Feature* MakeLink(Feature& holder, const LateType& sort, Feature& target, int anchor,
                  std::optional<QORMathPoint2D> point = {});
// Where the link holds now, on another target. False when that depends on the link's drawing.
bool RetargetLink(Feature& link, Feature& target);
// The link holds where its target is seen at the point, or nearest to it. The own position link of a drawing holds
// where its arrow does, if that points at the same geometry.
void HoldLinkAt(Feature& link, const QORMathPoint2D& point);
// The same; a drawing that also takes its angle from that target turns with the curve along which it slides.
void SlideLinkTo(Feature& link, const QORMathPoint2D& point);
// After it was moved: it keeps its distance from the side of its master on which it stands now.
void HoldBesideMaster(Feature& drawing);
// A roughness symbol without a leader stands on its geometry, outside the material. The first brings one there that is
// positioned by that, the second turns one that takes its angle from it, or gives it a leader where it couldn't be
// read. Anything else stays as it is.
void PutOnTarget(Feature& drawing);
void StandOnTarget(Feature& drawing);
// After its surface or its view has turned: it gets that leader, or loses it again unless the user has changed it.
void StandReadablyOnTarget(Feature& drawing);
// After the user has taken its leader away.
void ReturnToTarget(Feature& drawing);
// It slides along that to where it covers nothing, or gets a leader when there is no such place. False for anything
// else.
bool MakeRoomOnTarget(Feature& drawing, const QORMathVector2D& outward);
// Along the surface on which it holds, or further out on the line in which it stands. False when it has got a
// leader instead: from there no way leads back.
bool StepAsideOnLink(Feature& drawing);
QORMathPoint2D HeldPointOf(const Feature& link);
// How the view shows a way off geometry, of unit length: upwards where it doesn't.
QORMathVector2D WaySeenIn(const QORMathPlane& plane, const QORMathVector& outward);
// The way off the geometry on which the link holds.
QORMathVector2D WayOffTarget(const Feature& link);
// The same for a drawing without a link, off what its annotation is about, near the point; none when that isn't there.
QORMathVector2D WayOffSupport(const Feature& drawing, const QORMathPoint2D& point);
// The middle, as its drawing sees it, of the round face on which it holds.
std::optional<QORMathPoint2D> CentreOfHold(const Feature& link);
// On the line of a dimension, and not on its value or on the box of another drawing.
bool HoldsOnLine(const Feature& link);
// Whether a drawing has its place by that.
bool StandsInLine(const Feature& drawing);
// Whether it has its place by the value, and an arrow to the end of the line.
bool PointsPastValue(const Feature& drawing);
// Between a dimension line that runs upright and a text that begins beside it, below the value.
inline constexpr double GapToLine = 2;
// The copy stands to its own dimension as the original does to that one, whose line may run another way.
void StandToDimensionLike(const Feature& original, Feature& copy);
double HeldDepthOf(const Feature& link);
// Of a drawing that is seen from behind, with the one on which it holds: on the other side of that one's box.
void MirrorHold(Feature& link);
// Whether its target is there, with geometry or a drawing to hold on.
bool LinkResolves(const Feature& link);

// Where the drawing hangs in its view: on a dimension line, else at the end of its first arrow, else where it holds
// itself. Nothing for a dimension, and for what has its place beside another drawing.
std::optional<QORMathPoint2D> HookOf(const Feature& drawing);
// For what stands off its hook in that direction: beside it, and on the other side of the hook.
std::vector<Way> WaysAroundHook(const Feature& drawing, const QORMathVector2D& outward);
// The link that says where the drawing belongs: that of a leader, else its own.
const Feature* GuidingLinkOf(const Feature& drawing);
// The link from which the drawing takes its angle. A symbol that is lifted off its surface is read level.
const Feature* AngleLinkOf(const Feature& drawing);
// The depth at which the link holds on its geometry; nothing when that reaches the plane, parallel to its view.
std::optional<double> DepthToReachTarget(const Feature& link, const QORMathPlane& plane);
// An annotation lies at the depth of its master.
void SetDepthWithSlaves(Feature& annotation, double depth);
// The drawing on which the link holds; null when that is geometry, or gone.
Feature* MasterBehind(const Feature& link);
// The link by which the drawing itself, else one of its leaders, holds on another annotation; null without a master.
Feature* LinkToMaster(const Feature& drawing);
// The link by which it has its place beside another drawing; null without one.
Feature* OwnLinkToMaster(const Feature& drawing);
// Whether its master alone says where it is, so that it turns with that.
bool IsOneWithMaster(const Feature& drawing);
bool HasPlaceBesideMaster(const Feature& drawing);
// The drawing, then all below it that belong to their masters so.
Features GroupOf(Feature& drawing, bool (*belongs)(const Feature&));
// The same for all that hangs on it, also by a leader alone.
Features WithHanging(Feature& drawing);
// The drawings that are linked to an annotation or TTRS, themselves or by a leader: each once, oldest link first.
Features DrawingsLinkedTo(const Feature& target);

}  // namespace host
