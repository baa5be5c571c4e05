/*
 * Finds the parts of a product whose surrounding spheres come near a line. The session keeps one
 * list of placed parts for each product, filled at the first request and thrown away when an
 * instance or an outline changes.
 */
#include "geometry/PartsNear.h"

#include <algorithm>
#include <map>
#include <ranges>

#include "component/Session.h"
#include "geometry/Extent.h"
#include "geometry/PartOutline.h"
#include "geometry/ProductStore.h"
#include "model/Watcher.h"

namespace host {
namespace {

using PartsOfProduct = std::vector<PlacedPart>;

// Of each product, read once until one of its parts moves or changes.
class PlacedParts : Watcher {
public:
  const PartsOfProduct& In(const Feature& product) {
    const auto [found, isNew] = parts_.try_emplace(&product);
    // The list is entered first and filled in place, so a product without parts keeps an empty one
    // and isn't read again.
    if (isNew) Collect(product, found->second);
    return found->second;
  }

private:
  static void Collect(const Feature& product, PartsOfProduct& parts) {
    for (const Feature* instance : product.Items(product::Instances)) {
      const PartInPlace place(PartShownBy(*instance), instance);
      if (const std::optional<Shape> outline = OutlineOf(place)) parts.push_back({place, *outline});
      Collect(*instance, parts);
    }
  }

  void Changed(Feature& feature) override {
    // This also ends the references that In has given out, so a caller must not hold one across a
    // change.
    if (feature.Is(InstanceType) || feature.Is(PartOutlineType)) parts_.clear();
  }
  void Settled() override {}
  void Closing() override { parts_.clear(); }

  std::map<const Feature*, PartsOfProduct> parts_;
};

}  // namespace

PlacedPart::PlacedPart(const PartInPlace& place, const Shape& outline) : place(place), outline(outline) {
  const auto reach = [&](const QORMathVector& direction) { return ExtentAlong(outline, {QORMathO, direction}); };
  const Extent x = reach(QORMathI), y = reach(QORMathJ), z = reach(QORMathK);
  const QORMathPoint low(x.from, y.from, z.from), high(x.to, y.to, z.to);
  centre = low + (high - low) * 0.5;
  // The sphere goes through the corners of the box along the main axes and so encloses the whole
  // outline.
  radius = low.DistanceTo(high) / 2;
}

std::vector<PlacedPart> PartsNear(const QORMathLine& line, double distance, const Feature& instance) {
  std::vector<PlacedPart> near;
  // The instance needs a document with a root product. It only leads to that product and isn't
  // left out of the result itself.
  for (const PlacedPart& part : InSession<PlacedParts>().In(*RootProductOf(instance.Document())))
    if (line.Project(part.centre).DistanceTo(part.centre) < distance + part.radius) near.push_back(part);
  return near;
}

}  // namespace host
