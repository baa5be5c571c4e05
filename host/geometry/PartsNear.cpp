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
  const PartsOfProduct& In(const Feature& product, Moment moment) {
    const auto former = before_.find(&product);
    if (moment == Moment::Before && former != before_.end()) return former->second;
    const auto [found, isNew] = parts_.try_emplace(&product);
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
    if (feature.Is(InstanceType) || feature.Is(PartOutlineType)) before_.merge(std::exchange(parts_, {}));
  }
  void Settled() override {
    for (const auto& [product, parts] : std::exchange(before_, {})) In(*product, Moment::Now);
  }
  void Closing() override {
    parts_.clear();
    before_.clear();
  }

  std::map<const Feature*, PartsOfProduct> parts_, before_;
};

}  // namespace

PlacedPart::PlacedPart(const PartInPlace& place, const Shape& outline) : place(place), outline(outline) {
  const auto reach = [&](const QORMathVector& direction) { return ExtentAlong(outline, {QORMathO, direction}); };
  const Extent x = reach(QORMathI), y = reach(QORMathJ), z = reach(QORMathK);
  const QORMathPoint low(x.from, y.from, z.from), high(x.to, y.to, z.to);
  centre = low + (high - low) * 0.5;
  radius = low.DistanceTo(high) / 2;
}

std::vector<PlacedPart> PartsNear(const QORMathLine& line, double distance, const PartsInPlace& parts, Moment moment) {
  std::vector<PlacedPart> near;
  const auto shown = std::ranges::find_if(parts, &PartInPlace::second);
  const Feature* product = shown == parts.end() ? nullptr : RootProductOf(shown->second->Document());
  if (!product) return near;
  for (const PlacedPart& part : InSession<PlacedParts>().In(*product, moment))
    if (line.Project(part.centre).DistanceTo(part.centre) < distance + part.radius) near.push_back(part);
  return near;
}

std::vector<Shape> OutlinesIn(const QORDocument& document, Moment moment) {
  std::vector<Shape> outlines;
  if (const Feature* part = PartOf(&document)) {
    if (const std::optional<Shape> outline = OutlineOf({part, nullptr})) outlines.push_back(*outline);
  } else if (const Feature* product = RootProductOf(&document)) {
    std::ranges::transform(InSession<PlacedParts>().In(*product, moment), std::back_inserter(outlines),
                           &PlacedPart::outline);
  }
  return outlines;
}

std::vector<ShapeChange> ChangesOfOutlines(const QORDocument& document) {
  const Feature* product = RootProductOf(&document);
  if (!product) return {};
  PlacedParts& all = InSession<PlacedParts>();
  const PartsOfProduct &now = all.In(*product, Moment::Now), &before = all.In(*product, Moment::Before);
  if (&before == &now) return {};
  std::map<const Feature*, ShapeChange> changes;  // by their instances
  for (const PlacedPart& part : before) changes[part.place.second].before = part.outline;
  for (const PlacedPart& part : now) changes[part.place.second].now = part.outline;
  const auto found = changes | std::views::values;
  return {found.begin(), found.end()};
}

}  // namespace host
