#pragma once

// What a dimension measures on shapes. Sizes are taken in space: a view that shows one askew doesn't shorten it.

#include <array>

#include "drafting/DimensionDefinition.h"
#include "geometry/Shape.h"

namespace host {

enum class Measure { Distance, Length, Angle, Radius, Diameter, Chamfer };
// Nothing for a code that is no dimension's type.
std::optional<Measure> MeasureOf(int type);

struct MeasuredElement {
  Shape shape;
  int side = 0;       // a distance ends on the outline before (-1) or behind (1) the axis, seen from the first element
  bool ring = false;  // of a torus the circle through the middle of its tube counts, not the tube
  double place = 0;   // on the axis of a cone: where its diameter is taken
  int lead = 0;       // which way the leg of an angle runs, as `leads` of a figure had it; 0 is towards the middle
  bool isRounding = false;  // its axis shows only where it is seen as an arc
};
using MeasuredElements = std::vector<MeasuredElement>;

struct MeasuringManner {
  QORMathPlane plane;
  std::optional<QORMathVector> direction;  // only the share of a distance or length along it counts
  int sector = 0;
  QORMathVector2D sideways{1, 0};  // off an axis that is seen end on
  // Where the value stands: the line of what is round leads there.
  std::optional<QORMathPoint2D> value = {};
};

struct DimensionFigure {
  // Whether it can be read in a plane with that normal.
  bool Suits(const QORMathVector& normal) const;
  // Of such normals the one nearest to the wanted one; nothing when all suit.
  std::optional<QORMathVector> NearestNormal(const QORMathVector& wanted) const;

  double value = 0;
  double secondValue = 0;  // the other distance of a chamfer
  double slope = 0;        // and its angle
  QORMathPoint from, middle, to;
  std::optional<QORMathPoint> vertex;      // of an angle, whose three points lie on an arc
  std::array<int, 2> leads{};              // of an angle between two elements: 1 or -1, along their traces
  bool isBetweenSpokes = false;            // of an angle between planes that lead from one axis to a feature each
  std::vector<QORMathPoint> corners = {};  // of an open chain

  // Zero where there is no such demand.
  QORMathVector inPlane;  // the plane contains it
  QORMathVector across;   // the plane stands across it
  QORMathVector axis;     // the plane does the one or the other
};

// Whether it has a diameter.
bool IsRound(const Shape& shape);
// As the distance of coaxial walls, of axes that meet, or of faces in one plane: it is 0. Points may part again.
bool SaysNothing(const DimensionFigure& distance, const MeasuredElements& elements);
// The types of dimension that the elements can carry, the most natural first.
std::vector<QORDrwDimType> TypesOffered(const MeasuredElements& elements);
// Those that the element can carry together with another one.
std::vector<QORDrwDimType> TypesWithAnother(const Shape& element);
// Nothing when the elements have no such size.
std::optional<DimensionFigure> FigureOf(Measure measure, const MeasuredElements& elements,
                                        const MeasuringManner& manner = {});
// What is round shows a circle there, or a part of one.
bool IsSeenEndOn(const Shape& round, const QORMathPlane& plane);
// The direction in which one steps off an axis without leaving the plane.
QORMathVector SidewaysOf(const Shape& shape, const MeasuringManner& manner);

}  // namespace host
