#pragma once

// The drawings of dimensions and their connectors, as they lie in the store.

#include "drafting/DimensionFigure.h"
#include "drafting/DimensionModel.h"
#include "drafting/DraftingStore.h"

namespace host {

// "QORDrawingConnector": one end of a dimension.
extern const LateType DimensionEndType;
namespace dimend {
// Geometry of a part or sketch, the connector of an element in an instance, or a respecified TTRS.
inline constexpr LinkKey Element{"Element"};
// The element of the view's sketch on which the dimension is drawn, if it is. A substitute was drawn for the dimension
// alone, and goes with the last end that shows it.
inline constexpr LinkKey Drawn{"Drawn"};
inline constexpr Attribute<bool> IsSubstitute{"IsSubstitute"};
inline constexpr Attribute<int> Code{"Code", 3};
inline constexpr Attribute<int> Kind{"Kind"};
inline constexpr Attribute<int> Classification{"Classification", 3};
inline constexpr Attribute<double> Place{"Place"};
// Which way the leg of an angle ran when the dimension was put there: 1, -1, or 0 while the way isn't known.
inline constexpr Attribute<int> Lead{"Lead"};
inline constexpr Attribute<int> Measured{"Measured"};  // the identity of what the last update has found there
inline constexpr Attribute<bool> ResolvedInWorkObject{"ResolvedInWorkObject", true};
}  // namespace dimend

// "QORDrawingDimension"
extern const LateType DimensionDrawingType;
namespace dim {
inline constexpr PartKey Ends[] = {PartKey("FirstEnd"), PartKey("SecondEnd"), PartKey("ThirdEnd")};
inline constexpr Attribute<QORDrwDimType> Type{"DimType"};
inline constexpr Attribute<QORDrwDimMeasuringMode> Mode{"MeasuringMode", QORDrwDimAutomatic};
inline constexpr Attribute<QORMathVector2D> Direction{"MeasuringDirection"};
// The way in which the line runs of a round element that is seen along its axis and has its value in the centre, once
// anything was turned.
inline constexpr Attribute<QORMathVector2D> Sideways{"Sideways"};
inline constexpr Attribute<int> Representation{"RepresentationMode"};  // 0 until one is chosen
inline constexpr Attribute<int> Sector{"Sector"};
inline constexpr Attribute<bool> ExistingState{"ExistingState"};
inline constexpr Attribute<bool> Cumulated{"Cumulated"};
inline constexpr Attribute<int> ConstantOffset{"ConstantOffset", 1};
inline constexpr Attribute<QORDrwDimChfValueForm> ChamferForm{"ChamferForm", QORDrwChfTwoDistances};
inline constexpr Attribute<QORDrwDimChfRepType> ChamferRep{"ChamferRep", QORDrwChfOneRepresentation};
// From the dimension line to the value, where the value stands beside the line.
inline constexpr Attribute<QORMathVector2D> ValueOffset{"ValueOffset"};
// How much of the line is drawn, from its second end: less for a half dimension and for a foreshortened radius.
inline constexpr Attribute<double> ShownShare{"ShownShare", 1};
// Of each extension line: how far it runs beyond the dimension line, and its gap to the geometry.
inline constexpr Attribute<double> Overruns[] = {{"FirstOverrun", 2}, {"SecondOverrun", 2}};
inline constexpr Attribute<double> Blankings[] = {{"FirstBlanking", 1}, {"SecondBlanking", 1}};
// How many extension lines, from the second one, bend outward to make room for the value, and how far.
inline constexpr Attribute<int> FunnelCount{"FunnelCount"};
inline constexpr Attribute<double> FunnelWidth{"FunnelWidth"};
// What the last update found; it stays when the geometry is lost.
inline constexpr Attribute<double> LastValue{"LastValue"};
inline constexpr Attribute<double> LastSecondValue{"LastSecondValue"}, LastSlope{"LastSlope"};  // of a chamfer
inline constexpr Attribute<bool> MeasuresSphere{"MeasuresSphere"};

// How the value is shown. The dimension holds these for its main value, the part `DualValue` for the second one.
inline constexpr PartKey DualValue{"DualValue"};
inline constexpr Attribute<QORUnicodeString> FormatName{"FormatName"};
inline constexpr Attribute<double> Precision{"Precision", 0.01};  // unless it is set, that of the number format
inline constexpr Attribute<int> DisplayIndex{"DisplayIndex"};
inline constexpr Attribute<QORUnicodeString> SymbolBefore{"SymbolBefore"}, SymbolAfter{"SymbolAfter"};
inline constexpr Attribute<QORUnicodeString> Designation{"Designation"};  // "M10", in the place of symbol and value
inline constexpr Attribute<QORUnicodeString> Requirement{"Requirement"};  // "Ⓔ", behind the tolerance
inline constexpr Attribute<bool> Auxiliary{"Auxiliary"};                  // for information only: in brackets
// The end of the dimension line that has the origin circle instead of an arrow: 1, 2, or 0 for neither.
inline constexpr Attribute<int> OriginEnd{"OriginEnd"};
inline constexpr Attribute<QORUnicodeString> TextBefore{"TextBefore"}, TextAfter{"TextAfter"};
inline constexpr Attribute<QORUnicodeString> TextAbove{"TextAbove"}, TextBelow{"TextBelow"};
inline constexpr Attribute<QORUnicodeString> ToleranceName{"ToleranceName"};
inline constexpr Attribute<double> UpperTolerance{"UpperTolerance"}, LowerTolerance{"LowerTolerance"};
inline constexpr Attribute<QORUnicodeString> ToleranceText{"ToleranceText"}, SecondToleranceText{"SecondToleranceText"};
inline constexpr Attribute<double> LimitedSize{"LimitedSize"};  // the value to which a single limit was given

// The `TextFrameKind` of a theoretically exact value.
inline constexpr int BoxedValue = 27;
}  // namespace dim

// An end that no dimension owns yet, and how its element was picked.
struct PickedEnd {
  Feature* end;
  std::optional<QORMathPoint2D> point;
  QORAnnInfo info;
};
// Takes the ends over. Null, and nothing changes, when the ends have no size of this type.
Feature* CreateDimensionDrawing(Feature& view, const std::vector<PickedEnd>& ends, QORDrwDimType type,
                                const QORDimDefinition& definition);

// The drawing of an annotation, a bare drawing or any of their interfaces; null when that is no dimension.
Feature* DimensionDrawingBehind(QORBaseUnknown* object);
Features EndsOf(const Feature& dimension);
// The shape of an element, of the first piece that a split has left of it, or of a respecified TTRS.
std::optional<Shape> MeasuredShapeOf(const Feature* element);
// The same for a surface, which tells on which side the part has its material. Nothing for anything else.
std::optional<Shape> MeasuredSurfaceOf(const Feature* element);
// Nothing while an element is lost.
std::optional<MeasuredElements> MeasuredElementsOf(const Features& ends);
MeasuringManner MannerOf(const Feature& dimension);
// Whether two dimensions show the same size. Two features can lie as far apart horizontally as vertically, and a right
// angle has others beside it, which shrink when it grows: those are different sizes.
bool ShowOneSize(const Feature& a, const Feature& b);
// The direction, in the view of the dimension, that the user or a command has told: only the share of a distance along
// it counts.
std::optional<QORMathVector2D> ToldDirectionOf(const Feature& dimension);
// The direction is given as the view of the dimension shows it. Only the share of a distance along it counts from now
// on.
void MeasureAlong(Feature& dimension, const QORMathVector2D& direction);
// Of the angles between two crossing lines, the dimension measures the one in which the place lies.
void MeasureAngleAt(Feature& dimension, const QORMathPoint2D& place);
// Keeps in mind which way the legs of an angle run: so the angle stays what it was when an element grows beyond the
// vertex.
void ChooseLeads(const Feature& dimension);
// Two faces enclose one angle, as their material tells.
bool IsBetweenFaces(const Feature& dimension);
// Of the angles between two lines, the dimension measures the one that comes nearest to the former value; between two
// faces only one that is as large. Between features about an axis there is no other.
void MeasureAngleLike(Feature& dimension, double former);
// Geometry to which an end has gone since the last update may lead the other way: the angle stays what it was then.
void KeepAngle(Feature& dimension);
// A direction that the dimension was told belongs to the product that holds all measured elements: a view that shows
// the product says how the direction runs there now.
void TellDirection(Feature& dimension);
Measure MeasureOf(const Feature& dimension);
// A radius or a diameter.
bool IsSizeOfRound(const Feature& dimension);
// The size of a round element has extension lines where the dimension line stands off the element.
bool HasExtensionLines(const Feature& dimension);
// Nothing while an element is lost, or when the elements have no such size any more.
std::optional<DimensionFigure> FigureOf(const Feature& dimension);
// The same, but on the side of the value: the opposite sector of an angle is as large, and a round element has a radius
// to all sides.
std::optional<DimensionFigure> DrawnFigureOf(const Feature& dimension);
double MeasuredValueOf(const Feature& dimension);
// Whether the dimension still says something: a distance that has become 0 doesn't.
bool HasSize(const Feature& dimension);
// Without this call, the next update takes what the caller has changed for a change of the geometry, and moves the
// value.
void RememberFigure(Feature& dimension);
// Where the value stands on the dimension line, or the leader from it ends.
QORMathPoint2D FootOfValue(const Feature& dimension);
// One end, the middle, the other end.
std::array<QORMathPoint2D, 3> DimensionLineOf(const Feature& dimension);
// Of a round element that is seen end on: the centre through which the dimension line runs to wherever the value is.
std::optional<QORMathPoint2D> CentreOfLine(const Feature& dimension);
// Whether the dimension line runs through the centre of a circle. A place beside such a line says nothing of one beside
// the same cylinder seen from the side.
bool ShowsCircle(const Feature& drawing);
// Unless the user has chosen another, the line follows an arc and is straight for all else.
int RepresentationOf(const Feature& dimension);
// The depth at which the dimension lies best; nothing when it can't be read in its view.
std::optional<double> DepthForDimension(const Feature& dimension);

}  // namespace host
