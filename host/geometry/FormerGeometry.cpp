#include "geometry/FormerGeometry.h"

#include <algorithm>

#include "geometry/OtherParts.h"
#include "geometry/ProductStore.h"
#include "model/Journal.h"

namespace host {

FormerGeometry::FormerGeometry() {
  for (const Journal::Entry& entry : TheJournal().SinceUpdated()) {
    Feature* feature = entry.feature;
    const bool isFace = feature->Is(FaceType);
    if (!isFace && !feature->Is(InstanceType)) continue;
    differsFromNow_ = true;
    if (feature->IsNull()) continue;
    if (entry.sort == Journal::Entry::Sort::Life) made_.insert(feature);
    if (entry.sort == Journal::Entry::Sort::Value) written_.try_emplace({feature, entry.key}, entry.other);
    if (isFace) changedFaces_[feature->Ancestor(PartType)].insert(feature);
  }
}

std::vector<FaceOfPart> FormerGeometry::FacesAround(Feature& element) const {
  const auto [part, instance] = PartShowing(element);
  if (!part) return {};
  const Features present = AllFacesOf(*part);
  std::set<Feature*> faces(present.begin(), present.end());
  if (const auto changed = changedFaces_.find(part); changed != changedFaces_.end())
    faces.insert(changed->second.begin(), changed->second.end());
  const QORMathTransformation placement = PlacementOf(instance);
  std::vector<FaceOfPart> shapes;
  for (const Feature* face : faces)
    if (const std::optional<Shape> shape = ShapeOf(*face))
      shapes.push_back({placement * *shape, Get(*face, element::Rise)});
  return shapes;
}

std::vector<Shape> FormerGeometry::ChangesIn(const QORDocument& document) const {
  if (!differsFromNow_) return {};
  std::vector<Shape> shapes = OutlinesOfChangedParts(document);
  const auto collect = [&](const std::set<Feature*>& faces, const Feature* instance) {
    for (const Feature* face : faces) {
      if (const std::optional<Shape> former = ShapeOf(*face)) shapes.push_back(PlacementOf(instance) * *former);
      if (const std::optional<Shape> now = host::ShapeOf(face)) shapes.push_back(host::PlacementOf(instance) * *now);
    }
  };
  for (const auto& [part, faces] : changedFaces_) {
    if (!part) continue;
    if (part->Document() == &document) collect(faces, nullptr);
    for (const Feature* instance : RootProductOf(part->Document())->PointedAtBy(product::Reference))
      if (instance->Document() == &document) collect(faces, instance);
  }
  return shapes;
}

std::optional<Shape> FormerGeometry::ShapeOf(const Feature& face) const {
  const bool wasThere =
      !made_.contains(&face) && !Get(face, element::Dropped) && !Get(face, element::Gone) && !Get(face, element::Split);
  return wasThere ? std::optional(Get(face, element::Geometry)) : std::nullopt;
}

QORMathTransformation FormerGeometry::PlacementOf(const Feature* instance) const {
  if (!instance) return {};
  const Feature& original = OriginalInstance(const_cast<Feature&>(*instance));
  return PlacementOf(instance->Get(product::Carrier)) * Get(original, product::Position);
}

}  // namespace host
