#pragma once

// Drafting views and their drawings as they lie in the store. Leaders and links: LeaderStore.h.

#include <array>
#include <optional>

#include "math/Math.h"
#include "model/Feature.h"

namespace host {

// "QORDraftingView"
extern const LateType DraftingViewType;
inline constexpr Attribute<QORMathPlane> DraftingPlane{"Plane"};
inline constexpr Attribute<int> DraftingViewKind{"Kind", 1};
inline constexpr ChildrenKey DrawingsOfView{"Drawings"};
inline constexpr ChildrenKey SketchesOfView{"Sketches"};  // one at most

// "QORDrawing", the base of every drawing. A kind with an update of its own ends it with `FollowLinks`.
extern const LateType DrawingType;
inline constexpr Attribute<QORMathPoint2D> DrawingPosition{"Position"};
inline constexpr Attribute<double> DrawingAngle{"Angle"};  // degrees
inline constexpr Attribute<double> TextSize{"TextSize", 3.5};
inline constexpr Attribute<QORUnicodeString> TextFont{"Font"};  // empty: the standard's
inline constexpr Attribute<int> TextFrameKind{"FrameType"};
// Which point of its box the position is: with 5, 6 and 8 the middle of the lower edge, else the lower left corner.
inline constexpr Attribute<int> TextAnchorKind{"AnchorKind", 4};
// The user has put the drawing where it is: no search moves it.
inline constexpr Attribute<bool> PutByHand{"PutByHand"};
inline constexpr Attribute<int> TextLeaderSide{"LeaderSide"};
inline constexpr Attribute<int> ComponentCode{"ComponentCode"};
inline constexpr Attribute<int> DrawingColor{"Color"};  // 0xRRGGBB
inline constexpr Attribute<int> DrawingLineType{"LineType", 1};
inline constexpr Attribute<int> DrawingThickness{"Thickness", 1};
inline constexpr Attribute<int> DrawingPointSymbol{"PointSymbol"};
inline constexpr Attribute<int> DrawingPickable{"Pickable", 1};

// "QORDrawingWithLeaders", the base of every drawing but dimensions.
extern const LateType DrawingWithLeadersType;

// What differs between the kinds of drawing. A constant of this type enters itself, for derived late types too:
//
//   const DrawingKind FrameKind{{.type = &FrameType, .style = "Tolerance", .text = &LinesOfFrame}};
class DrawingKind {
public:
  struct Declaration {
    const LateType* type;
    // The style's name in the standard and the properties toolbar.
    const char* style;
    // What the user reads, with "\n" between lines. The box is made to fit.
    QORUnicodeString (*text)(const Feature&);
    // The position is the middle of the box's lower edge, whatever the anchor kind.
    bool centred = false;
    // The drawing marks the place where its arrow ends. That end doesn't slide to find a better place for the drawing.
    bool marksPlace = false;
    // The arrow tells in which direction a surface is measured, and so is square to the surface.
    bool pointsSquare = false;
    // Where on the geometry of a TTRS the leaders end. Without this function: where the user has put them.
    std::optional<QORMathPoint> (*endOn)(Feature& ttrs) = nullptr;
  };

  explicit DrawingKind(Declaration declaration);
  static const Declaration& Of(const Feature& drawing);
};

Feature& CreateDraftingView(QORDocument& document, const QORMathPlane& plane, int kind);
// Made at the first call.
Feature& SketchOfView(Feature& view);
// The last drawing of the view.
Feature& CreateDrawing(Feature& view, const LateType& type, const QORMathPoint2D& position);
// A full copy in that view, which may lie in another document. Its links point where the source's do.
Feature& DuplicateDrawing(const Feature& drawing, Feature& view);
// The same in its own view, as a drawing of another late type: the migration of an earlier drawing.
Feature& DuplicateDrawingAs(const Feature& drawing, const LateType& type);

// The drawing behind an annotation, a bare drawing or any of their interfaces; null when there is none.
Feature* DrawingBehind(QORBaseUnknown* object);
// The drawing that a leader or link belongs to.
Feature& DrawingAbove(const Feature& leaderOrLink);
// The first annotation or capture that shows the drawing, or null.
Feature* ShownBy(const Feature& drawing);
// The plane of its view, at the depth of its annotation.
QORMathPlane PlaneOfDrawing(const Feature& drawing);

QORUnicodeString TextOfDrawing(const Feature& drawing);
// Lower left, lower right, upper left, upper right; turned with the drawing.
using DrawingBox = std::array<QORMathPoint2D, 4>;
DrawingBox BoxOfDrawing(const Feature& drawing);
QORMathPoint2D MiddleOf(const Feature& drawing);
// Whether the position is the middle of its lower edge.
bool IsCentred(const Feature& drawing);
// Width and height of the box.
QORMathVector2D ExtentOfDrawing(const Feature& drawing);
// While an object of this class lives, only places are tried for these drawings: their texts aren't measured anew.
class TextsStay {
public:
  explicit TextsStay(const Features& drawings);
  TextsStay(const TextsStay&) = delete;
  ~TextsStay();

private:
  std::vector<const Feature*> measured_;  // those that no other one had measured
};
// The unit vector along which the drawing is read.
QORMathVector2D DirectionOfDrawing(const Feature& drawing);

// The ends of its leaders stay; their other points go along. Neither sends the model event.
void MoveDrawing(Feature& drawing, const QORMathVector2D& move);
void TurnDrawingTo(Feature& drawing, double degrees);
// Only to try that place or angle: the next update takes the drawing back.
void ShiftDrawing(Feature& drawing, const QORMathVector2D& move);
void TurnOnly(Feature& drawing, double degrees);

// A view that goes with its support has to be there before its drawings look where their geometry is.
void BringViewUpToDate(const Feature& drawing);
// Brings the drawing and its leader ends back onto what they are linked to.
void FollowLinks(Feature& drawing);
// After the drawing got another view or depth and was placed there: the drawing stays, and only its leader ends follow.
void SettleLinks(Feature& drawing);

}  // namespace host
