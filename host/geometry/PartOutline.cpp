#include "geometry/PartOutline.h"

#include <algorithm>

#include "geometry/Extent.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"

namespace host {
namespace {

constexpr ListKey Solids{"Solids"};
constexpr Attribute<Shape> Box{"Box"};

// What is cut away may reach beyond the part, and a rounded edge lies within it.
bool AddsMaterial(const Feature& feature) {
  const Feature* original = feature.Is(PatternType) ? feature.Get(solid::Support) : nullptr;
  return feature.Is(PadType) || feature.Is(ShaftType) || (original && AddsMaterial(*original));
}

void CollectSolids(const Feature& holder, Features& solids) {
  for (Feature* member : holder.Items(part::Members)) {
    if (AddsMaterial(*member)) solids.push_back(member);
    CollectSolids(*member, solids);
  }
}

// A face that is lost for a while leaves the part as large as it was.
void MeasureBox(Feature& outline) {
  const QORMathVector axes[] = {QORMathI, QORMathJ, QORMathK};
  Extent extents[] = {
      {QORMathInfinite, -QORMathInfinite}, {QORMathInfinite, -QORMathInfinite}, {QORMathInfinite, -QORMathInfinite}};
  for (const Feature* solid : outline.Items(Solids))
    for (const Feature* element : MadeBy(*solid))
      for (int axis = 0; element->Is(FaceType) && axis < 3; ++axis)
        extents[axis].Include(ExtentAlong(element->Get(element::Geometry), {QORMathO, axes[axis]}));
  if (extents[0].from > extents[0].to) return;
  Points corners;
  for (const double x : {extents[0].from, extents[0].to})
    for (const double y : {extents[1].from, extents[1].to})
      for (const double z : {extents[2].from, extents[2].to}) corners.emplace_back(x, y, z);
  outline.Set(Box, Shape::Polygon({}, corners));
}

}  // namespace

const LateType PartOutlineType{
    {.name = "QORPartOutline", .keys = {&Solids, &Box}, .update = &MeasureBox, .incidental = true}};

Feature* OutlineAround(Feature& element) {
  const Feature* whole = element.Is(ConnectorType) ? element.Get(connector::Element) : &element;
  const Feature* part = whole ? whole->Ancestor(PartType) : nullptr;
  Features solids;
  if (part) CollectSolids(*part, solids);
  if (solids.empty()) return nullptr;
  Feature& outline = *part->Items(part::Outline).front();
  if (!std::ranges::equal(outline.Items(Solids), solids)) {
    outline.Set(Solids, solids);
    MeasureBox(outline);
  }
  return &outline;
}

std::optional<Shape> BoxAround(Feature& element) {
  const Feature* outline = OutlineAround(element);
  return outline ? std::optional(PlacementOf(element.Get(connector::Instance)) * outline->Get(Box)) : std::nullopt;
}

}  // namespace host
