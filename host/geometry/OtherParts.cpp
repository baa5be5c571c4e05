/*
 * Keeps the placed outlines of all parts of a product for the session, to find those near a line
 * and to tell what an update has changed. A change moves the lists from parts_ to before_, and the
 * next request reads new ones. When the update has settled, the former lists are dropped. Moment
 * chooses between the two states.
 */
#include "geometry/OtherParts.h"

#include <map>
#include <ranges>

#include "component/Session.h"
#include "geometry/Extent.h"
#include "geometry/PartOutline.h"
#include "geometry/ProductStore.h"
#include "model/Watcher.h"

namespace host {
namespace {

struct PlacedPart {
  PlacedPart(const Feature& instance, const Shape& outline) : instance(&instance), outline(outline) {
    const auto reach = [&](const QORMathVector& direction) { return ExtentAlong(outline, {QORMathO, direction}); };
    const Extent x = reach(QORMathI), y = reach(QORMathJ), z = reach(QORMathK);
    const QORMathPoint low(x.from, y.from, z.from), high(x.to, y.to, z.to);
    centre = low + (high - low) * 0.5;
    // Half the diagonal of the box, so one of 30 by 40 by 0 gets a radius of 25.
    radius = low.DistanceTo(high) / 2;
  }

  const Feature* instance;
  Shape outline;
  QORMathPoint centre;  // of the sphere round it
  double radius;
};

using PartsOfProduct = std::vector<PlacedPart>;

// Of each product, read once until one of its parts moves or changes.
class PlacedParts : Watcher {
public:
  const PartsOfProduct& In(const Feature& product, Moment moment) {
    const auto former = before_.find(&product);
    // Without a former list, the present one serves for both moments.
    if (moment == Moment::Before && former != before_.end()) return former->second;
    const auto [found, isNew] = parts_.try_emplace(&product);
    if (isNew) Collect(product, found->second);
    return found->second;
  }

private:
  static void Collect(const Feature& product, PartsOfProduct& parts) {
    for (const Feature* instance : product.Items(product::Instances)) {
      const Feature* part = PartShownBy(*instance);
      const std::optional<Shape> outline = part ? OutlineOf(*part) : std::nullopt;
      if (outline) parts.emplace_back(*instance, PlacementOf(instance) * *outline);
      // Goes on below each instance whether or not it shows a part with an outline, so nested
      // products are covered.
      Collect(*instance, parts);
    }
  }

  void Changed(Feature& feature) override {
    // merge keeps a list that before_ already has. At a second change in the same update, lists
    // read in between are dropped and the first state remains.
    if (feature.Is(InstanceType) || feature.Is(PartOutlineType)) before_.merge(std::exchange(parts_, {}));
  }
  void Settled() override {
    // Read again at once, so that there is a list to set aside at the next change.
    for (const auto& [product, parts] : std::exchange(before_, {})) In(*product, Moment::Now);
  }
  void Closing() override {
    parts_.clear();
    before_.clear();
  }

  std::map<const Feature*, PartsOfProduct> parts_, before_;
};

}  // namespace

std::vector<Shape> OtherPartsNear(const QORMathLine& line, double distance, const std::set<const Feature*>& instances,
                                  Moment moment) {
  std::vector<Shape> outlines;
  const Feature* product = instances.empty() ? nullptr : RootProductOf((*instances.begin())->Document());
  if (!product) return outlines;
  for (const PlacedPart& part : InSession<PlacedParts>().In(*product, moment)) {
    // The sphere may let in a part that is slightly too far, but leaves out none that is near: at
    // distance 50 and radius 25, a centre 70 away is taken.
    const bool isNear = line.Project(part.centre).DistanceTo(part.centre) < distance + part.radius;
    if (isNear && !instances.contains(part.instance)) outlines.push_back(part.outline);
  }
  return outlines;
}

std::vector<ShapeChange> ChangesOfOutlines(const QORDocument& document) {
  const Feature* product = RootProductOf(&document);
  if (!product) return {};
  PlacedParts& all = InSession<PlacedParts>();
  const PartsOfProduct &now = all.In(*product, Moment::Now), &before = all.In(*product, Moment::Before);
  // In gives the very same list for both moments when none was set aside, so the addresses tell
  // that nothing is to be compared.
  if (&before == &now) return {};
  std::map<const Feature*, ShapeChange> changes;  // by their instances
  // An instance that is in one list only leaves the other side empty, which marks it as gone or
  // come.
  for (const PlacedPart& part : before) changes[part.instance].before = part.outline;
  for (const PlacedPart& part : now) changes[part.instance].now = part.outline;
  const auto found = changes | std::views::values;
  return {found.begin(), found.end()};
}

}  // namespace host
