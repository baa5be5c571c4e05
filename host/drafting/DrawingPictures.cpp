#include "drafting/DrawingPictures.h"

#include <algorithm>

#include "component/Registration.h"
#include "drafting/Dimension.h"
#include "drafting/LeaderStore.h"
#include "drafting/ShowerKeys.h"
#include "visual/GeoVisu.h"
#include "visual/GraphicProperties.h"

using namespace host;

namespace {

void AddPolyline(QOR2DBagRep& bag, const Points2D& points) {
  for (std::size_t next = 1; next < points.size(); ++next)
    bag.AddChild(QORNew<QOR2DLineRep>(points[next - 1], points[next]));
}

QOR2DRep_var PictureOf(Feature& drawing) {
  Points2D locations;
  for (int location = 1; location <= LocationsRoundBox; ++location)
    locations.push_back(PointAtLocation(drawing, location));
  const auto picture = QORNew<QORDrwCpxText2DBagRep>(TextOfDrawing(drawing), std::move(locations));

  const DrawingBox box = BoxOfDrawing(drawing);
  AddPolyline(*picture, {box[0], box[1], box[3], box[2], box[0]});
  for (const Feature* leader : AllLeadersOf(drawing))
    for (const Points2D& stroke : StrokesOfLeader(*leader)) AddPolyline(*picture, stroke);
  if (const QORIDrwDimLine_var line = Ask(&drawing, &QORIDrwDimDimension::GetDimensionLine))
    if (Points2D points(3); SUCCEEDED(line->GetPoints(points.data()))) AddPolyline(*picture, points);
  return picture;
}

struct LookField {
  const Attribute<int>& key;
  std::optional<int> QORVisPropertiesValues::*value;
  QORIVisProperties::Property property;
};
constexpr LookField LookFields[] = {
    {DrawingColor, &QORVisPropertiesValues::color, QORIVisProperties::Color},
    {DrawingLineType, &QORVisPropertiesValues::lineType, QORIVisProperties::All},
    {DrawingThickness, &QORVisPropertiesValues::thickness, QORIVisProperties::All},
    {DrawingPointSymbol, &QORVisPropertiesValues::symbol, QORIVisProperties::Symbol},
    {DrawingPickable, &QORVisPropertiesValues::pickable, QORIVisProperties::All},
};

bool IsPartOf(const LookField& field, QORIVisProperties::Property property) {
  return property == QORIVisProperties::All || property == field.property;
}

}  // namespace

QORMathPoint2D QORDrwCpxText2DBagRep::GetNearestAnchorPoint(const QORMathPoint2D& point) const {
  return std::ranges::min(pointsForLeader_, {}, [&](const QORMathPoint2D& each) { return each.DistanceTo(point); });
}

class DrawingPictureView : public FeatureView, public QORI2DGeoVisu, public QORExtIVisu {
public:
  HRESULT Get2DRepresentation(QOR2DRep** rep) override { return Give(rep, PictureOf(Self())); }

protected:
  QOR3DRep_var BuildRep() override { return QORNew<QOR2DTo3DRep>(PictureOf(Self()), PlaneOfDrawing(Self())); }
};

class DrawingGraphicsView : public FeatureView, public QORIVisProperties, public QORIGraphicProperties {
public:
  HRESULT GetProperties(QORVisPropertiesValues& values, Property property) override {
    for (const LookField& field : LookFields)
      if (IsPartOf(field, property)) values.*field.value = Self().Get(field.key);
    return S_OK;
  }

  HRESULT SetProperties(const QORVisPropertiesValues& values, Property property) override {
    for (const LookField& field : LookFields)
      if (IsPartOf(field, property) && values.*field.value) Self().Set(field.key, *(values.*field.value));
    return S_OK;
  }

  HRESULT GetGraphicState(int& state) override {
    const Feature* annotation = ShownBy(Self());
    const auto isHidden = [](const Feature* each) { return each && each->Get(shower::Hidden); };
    const bool hidden = annotation && (isHidden(annotation) || isHidden(annotation->Father()));
    return GiveValue(&state, Self().Get(DrawingPickable) && !hidden);
  }
};

QOR_EXTENSION(DrawingPictureView, "QORDrawing", QORI2DGeoVisu, QORI3DGeoVisu)
QOR_EXTENSION(DrawingGraphicsView, "QORDrawing", QORIVisProperties, QORIGraphicProperties)
