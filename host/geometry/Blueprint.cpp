/*
 * Gathers the faces, edges and vertices that a feature wants, then makes them as its elements or
 * brings those it has up to date. The Add methods only fill `items_`; BuildInto does the work
 * through a Builder. Faces are built before edges and vertices, which link to them by name. An
 * element moves from `former_` to `built_` when its name is asked for again, and what is left over
 * at the end is marked as gone.
 */
#include "geometry/Blueprint.h"

#include <algorithm>

#include "component/Text.h"
#include "geometry/Remains.h"

namespace host {
namespace {

// The corners of what lies behind the plane.
Points Clipped(const Points& corners, const QORMathPlane& knife) {
  Points kept;
  // A side that crosses the plane adds the crossing: with depths -1 and 3 it is -1 / (-1 - 3) =
  // 0.25 of the way. A corner right on the plane has depth 0, so it is kept once and adds no
  // crossing.
  for (std::size_t each = 0; each < corners.size(); ++each) {
    const QORMathPoint &from = corners[each], &to = corners[(each + 1) % corners.size()];
    const double a = knife.DepthOf(from), b = knife.DepthOf(to);
    if (a <= 0) kept.push_back(from);
    if (a * b < 0) kept.push_back(from + (to - from) * (a / (a - b)));
  }
  return kept;
}

// A round wall keeps half its sweep, and the second half is turned on by that much: a full circle
// gives two walls of half a turn. A flat face is cut through its centre, with the plane reversed
// for the other half.
Shape HalfOf(Shape face, int half) {
  if (face.IsRoundWall()) {
    face.sweep /= 2;
    return QORMathTransformation(face.Axis(), half * face.sweep) * face;
  }
  face.corners = Clipped(face.corners, {face.Centre(), face.frame.GetFirstDirection() * (half == 0 ? 1 : -1)});
  return face;
}

}  // namespace

// Serves a single build. A name must not be asked for twice, as the second call would no longer
// find it in `former_` and would create another element.
class Blueprint::Builder {
public:
  explicit Builder(Feature& maker) : maker_(maker) {
    for (Feature* element : maker.Items(maker::Elements)) former_[element->Name().Utf8()] = element;
  }

  void Build(const Item& item) {
    Feature& element = Make(item);
    // Nothing here clears the flag, so a face that was split once gets its pieces at each later
    // build, even when Halves is off by then.
    if (item.type == &FaceType && item.shape.IsRoundWall() && item.shape.IsClosed() && maker_.Get(maker::Halves))
      element.Set(element::Split, true);
    if (element.Get(element::Split)) MakePieces(element, item);
  }

  bool HasBuilt(const std::string& name) const { return built_.contains(name); }

  // Elements that the feature no longer has stay, so that they can come back with all that links to them.
  void HideTheRest() {
    for (const auto& [name, element] : former_) {
      element->Set(element::Gone, true);
      element->Set(element::Faces, {});
      element->Set(element::Original, nullptr);
      element->Set(element::Whole, nullptr);
    }
  }

private:
  // Writes even the values that are empty, because a kept element still has those of the last
  // build.
  Feature& Make(const Item& item) {
    Feature& element = Named(item.name, *item.type);
    element.Set(element::Gone, false);
    element.Set(element::Geometry, item.shape);
    element.Set(element::MadeAs, item.madeAs);
    element.Set(element::Rise, item.rise);
    element.Set(element::Corner, item.corner);
    element.Set(element::Original, item.original);
    Features faces;
    // A side of this feature that wasn't built is left out of the links, though it still counts in
    // the name of the edge.
    for (const Side& side : item.sides)
      if (side.foreign || built_.contains(side.name)) faces.push_back(side.foreign ? side.foreign : built_[side.name]);
    element.Set(element::Faces, faces);
    return element;
  }

  void MakePieces(Feature& whole, const Item& item) {
    // When the original was split in two, each half of the copy links to the half with the same
    // index. With any other number of pieces the halves have no original.
    const Features originals = item.original ? item.original->PointedAtBy(element::Whole) : Features();
    for (const int half : {0, 1})
      Make({&FaceType,
            Concat(item.name, ".", half + 1),
            HalfOf(item.shape, half),
            item.madeAs,
            {},
            originals.size() == 2 ? originals[half] : nullptr,
            item.rise,
            item.corner})
          .Set(element::Whole, &whole);
  }

  Feature& Named(const std::string& name, const LateType& type) {
    // Taking the entry out of `former_` is what spares the element from HideTheRest. A kept
    // element keeps its type.
    if (const auto kept = former_.extract(name)) return *(built_[name] = kept.mapped());
    Feature& element = Feature::Create(*maker_.Document(), type);
    element.Set(OwnName, name);
    element.Set(Alias, Concat(maker_.DisplayName(), "/", name));
    element.Set(element::Maker, &maker_);
    maker_.Append(maker::Elements, &element);
    return *(built_[name] = &element);
  }

  Feature& maker_;
  std::map<std::string, Feature*> former_, built_;
};

// Only what follows the last slash counts: a face named "a/wall" gives "wall".
Blueprint::Side::Side(Feature* foreign, const char* nameWhenGone)
    : name(foreign ? Split(foreign->Name().Utf8(), "/").back() : nameWhenGone), foreign(foreign) {}

void Blueprint::AddFace(std::string name, Shape shape, Modelling madeAs) {
  items_.push_back({&FaceType, std::move(name), std::move(shape), madeAs});
}

// The name stays empty until BuildInto, since NameOf has to know all faces of the plan.
void Blueprint::AddBetween(std::vector<Side> sides, Shape shape) {
  const LateType* type = shape.Dimension() == 0 ? &VertexType : &EdgeType;
  items_.push_back({type, "", std::move(shape), Modelling::Plain, std::move(sides)});
}

void Blueprint::AddBase(std::string name, Shape shape, double rise) {
  AddFace(std::move(name), std::move(shape));
  items_.back().rise = rise;
}

void Blueprint::AddCorner(std::string name, Shape shape, Modelling madeAs, Shape corner) {
  AddFace(std::move(name), std::move(shape), madeAs);
  items_.back().corner = std::move(corner);
}

// In the floor of a pocket, a hole has two edges between its wall and a floor.
std::string Blueprint::NameOf(const Item& item) const {
  if (!item.name.empty()) return item.name;
  // An own "wall" that meets a foreign "floor" gives "wall+mouth" if the plan has a "floor" too,
  // and "wall+floor" if not.
  const auto isOwnFace = [&](const std::string& name) { return std::ranges::count(items_, name, &Item::name) > 0; };
  std::vector<std::string> names;
  for (const Side& side : item.sides) names.push_back(side.foreign && isOwnFace(side.name) ? "mouth" : side.name);
  return Join(names, "+");
}

void Blueprint::AddCopy(Feature& original, const std::string& prefix, const QORMathTransformation& move) {
  std::vector<Side> sides;
  // Faces of the same feature are expected to be copied with the same prefix, so they are named
  // and not linked; others are linked as they are.
  for (Feature* face : original.Items(element::Faces))
    sides.push_back(face->Father() == original.Father() ? Side(prefix + face->Name().Utf8()) : Side(face, ""));
  items_.push_back({&original.Type(), prefix + original.Name().Utf8(), move * original.Get(element::Geometry),
                    original.Get(element::MadeAs), std::move(sides), &original, original.Get(element::Rise),
                    move * original.Get(element::Corner)});
}

void Blueprint::BuildInto(Feature& maker) const {
  Builder builder(maker);
  for (const Item& item : items_)
    if (item.type == &FaceType) builder.Build(item);
  // Works on a copy of each item, because the name is filled in while the plan itself stays
  // unchanged.
  for (Item item : items_)
    if (item.type != &FaceType) {
      item.name = NameOf(item);
      // A chamfer may lie between the first side of a pad and that of a pocket.
      if (builder.HasBuilt(item.name)) item.name += ".2";
      builder.Build(item);
    }
  builder.HideTheRest();
  NoteMaker(maker);
}

// These are the two cases that HalfOf can divide: by sweep or by corners.
bool CanBeSplit(const Shape& face) { return face.IsRoundWall() || !face.corners.empty(); }

}  // namespace host
