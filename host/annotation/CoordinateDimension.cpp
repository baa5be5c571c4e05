/*
 * Keeps a point in space on a drawing and states it there as X, Y and Z. `FollowCoordinates` takes
 * the point from the annotation's main support and stores it in the drawing, from where
 * `TextOfCoordinates` reads it. The leader's end comes from the same `QORAnchorPointOf`, so arrow
 * and text mean one place. The factory makes the drawing and its leader but stores no coordinates.
 */
#include "annotation/CoordinateDimension.h"

#include "annotation/AnnotationStore.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "drafting/DraftingStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/NumberFormat.h"
#include "drafting/Text.h"
#include "geometry/Shape.h"
#include "parameters/Units.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

using namespace host;

namespace {

constexpr Attribute<QORMathPoint> Coordinates{"Coordinates"};

QORUnicodeString TextOfCoordinates(const Feature& drawing) {
  const QORNumberFormat format = NumberFormatOf(drawing);
  const auto shown = [step = format.Step()](double value) { return DrawnLength(value, step); };
  const QORMathPoint point = drawing.Get(Coordinates);
  // The format is applied once, to the joined text, and not to each number.
  return format.Applied(Concat("X=", shown(point.x), " Y=", shown(point.y), " Z=", shown(point.z)));
}

const LateType CoordinateDrawingType{
    {.name = "QORCoordinateDrawing", .base = &DrawingWithLeadersType, .keys = {&Coordinates}}};
// A coordinate dimension points at the place whose coordinates it states.
std::optional<QORMathPoint> StatedPointOn(Feature& ttrs) { return QORAnchorPointOf(QORITTRS_var(&ttrs)); }

const DrawingKind CoordinateKind{{.type = &CoordinateDrawingType,
                                  .style = "DistanceLengthDimension",
                                  .text = &TextOfCoordinates,
                                  .endOn = &StatedPointOn}};

}  // namespace

std::optional<QORMathPoint> QORAnchorPointOf(QORITTRS* support) {
  constexpr int Corners = 4;
  Feature* ttrs = Feature::Of(support, TTRSType);
  if (!ttrs || HasLostGeometry(*ttrs)) return std::nullopt;
  // Only the first shape counts, even when the support has several.
  const Shape shape = ShapesOf(*ttrs).front();
  if (shape.IsPointLike()) return shape.Origin();

  const Points boundary = shape.Boundary();
  if (boundary.size() < Corners) return std::nullopt;
  QORMathVector sum;
  // Points are summed as vectors from the origin. Corners (0,0,0), (4,0,0), (4,2,0) and (0,2,0)
  // give (8,4,0), and a quarter of that is (2,1,0). Points after the fourth are ignored.
  for (const QORMathPoint& corner : boundary | std::views::take(Corners)) sum = sum + (corner - QORMathO);
  return QORMathO + sum * (1.0 / Corners);
}

void zeq::FollowCoordinates(Feature& annotation) {
  Feature* drawing = Feature::Of(annotation.Get(Drawing), CoordinateDrawingType);
  const std::optional<QORMathPoint> point = QORAnchorPointOf(QORITTRS_var(MainSupportOf(annotation)));
  // A drawing of another type is left alone.
  if (drawing && point) drawing->Set(Coordinates, *point);
}

class CoordinateDrawingView : public QORIDrwCoordDimension {};
QOR_EXTENSION(CoordinateDrawingView, "QORCoordinateDrawing", QORIDrwCoordDimension)

class CoordinateFactoryView : public FeatureView, public QORIDrwCoordDimensionFactory {
public:
  HRESULT CreateCoordDimension(const QORMathPoint2D& anchor, const QORMathPoint2D& text,
                               QORIDrwCoordDimension** created) override {
    // Checked before anything is made, so that a refused call leaves no drawing behind.
    if (!created || IsNull()) return E_FAIL;
    Feature& drawing = CreateDrawing(Self(), CoordinateDrawingType, text);
    // The anchor places only the leader: it has two coordinates, and the text needs three.
    AddLeader(drawing, anchor);
    return Give(created, &drawing);
  }
};
QOR_EXTENSION(CoordinateFactoryView, "QORDraftingView", QORIDrwCoordDimensionFactory)
