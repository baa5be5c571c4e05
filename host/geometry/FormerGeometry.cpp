/*
 * Rebuilds how faces and instances were before the changes that the journal lists since the last
 * update. The constructor goes through those entries once and keeps the values first held, what
 * was made or deleted, and the changed faces by part. Former shapes and placements are then read
 * through Find, which prefers a kept value to the present one, so that both states can be set side
 * by side.
 */
#include "geometry/FormerGeometry.h"

#include <algorithm>
#include <functional>
#include <ranges>
#include <tuple>

#include "geometry/PartsNear.h"
#include "geometry/ProductStore.h"
#include "model/Journal.h"

namespace host {
namespace {

// Where all points are shown alike. In a view they may lie at other depths, or reach deeper.
template <class Show>
bool LookAlike(const Shape& one, const Shape& other, Show show) {
  const auto formOf = [](const Shape& shape) {
    return std::tuple(shape.kind, shape.radius, shape.secondRadius, shape.sweep, shape.corners.size());
  };
  // The length counts only through the end point here, not as a number, so a cylinder that grows
  // straight along the line of sight still looks alike in a view. The point along the first
  // direction shows a turn about the axis.
  const auto seen = [&](const Shape& shape) {
    Points points = shape.corners;
    for (const QORMathPoint& each : {shape.Origin(), shape.Origin() + shape.frame.GetFirstDirection(),
                                     shape.Origin() + shape.Direction() * shape.length})
      points.push_back(each);
    return points;
  };
  const auto isSame = [&](const QORMathPoint& a, const QORMathPoint& b) {
    return QORIsNoLength(show(a).DistanceTo(show(b)));
  };
  return formOf(one) == formOf(other) && std::ranges::equal(seen(one), seen(other), isSame);
}

using FormerFathers = std::map<const Feature*, const Feature*>;

// Also round what was deleted, alone or with the feature that had made it.
const Feature* PartAround(const Feature* feature, const FormerFathers& fathers) {
  if (feature->Is(PartType)) return feature->IsNull() ? nullptr : feature;
  if (feature->Father()) return PartAround(feature->Father(), fathers);
  // What has left its father is followed through the journal's record instead, step by step, until
  // a part is found or the trail ends.
  const auto former = fathers.find(feature);
  return former == fathers.end() ? nullptr : PartAround(former->second, fathers);
}

template <class Show>
std::vector<Shape> BeforeAndNow(const std::vector<ShapeChange>& changes, Show show) {
  std::vector<Shape> shapes;
  for (const auto& [before, now] : changes) {
    if (before && now && LookAlike(*before, *now, show)) continue;
    if (before) shapes.push_back(*before);
    if (now) shapes.push_back(*now);
  }
  return shapes;
}

}  // namespace

FormerGeometry::FormerGeometry() {
  using Sort = Journal::Entry::Sort;
  FormerFathers fathers;
  std::set<Feature*> faces;
  for (const Journal::Entry& entry : TheJournal().SinceUpdated()) {
    Feature* feature = entry.feature;
    // Has to come before the filter by type, since a face may have gone with a feature of another
    // type.
    if (entry.sort == Sort::ItemLeft && entry.key->Owns()) fathers[std::get<Feature*>(entry.other)] = feature;
    if (!feature->Is(FaceType) && !feature->Is(InstanceType)) continue;
    differsFromNow_ = true;
    // A second entry takes the first one back: a face that was made and then deleted ends up
    // outside the set.
    if (entry.sort == Sort::Life && !madeOrDeleted_.insert(feature).second) madeOrDeleted_.erase(feature);
    // Only the first entry is kept: a value that went from 5 to 7 to 9 is remembered as 5.
    if (entry.sort == Sort::Value) written_.try_emplace({feature, entry.key}, entry.other);
    if (feature->Is(FaceType)) faces.insert(feature);
  }
  // Parts are looked for only now, as `fathers` has to be complete. A face for which none is found
  // is left out.
  for (Feature* face : faces)
    if (const Feature* part = PartAround(face, fathers)) changedFaces_[part].insert(face);
}

std::vector<FaceOfPart> FormerGeometry::FacesIn(const PartInPlace& place) const {
  const auto [part, instance] = place;
  if (!part) return {};
  const Features present = AllFacesOf(*part);
  std::set<Feature*> faces(present.begin(), present.end());
  // Brings in faces that are no longer there. New ones come along too, but the former ShapeOf
  // gives nothing for them below.
  if (const auto changed = changedFaces_.find(part); changed != changedFaces_.end())
    faces.insert(changed->second.begin(), changed->second.end());
  const QORMathTransformation placement = PlacementOf(instance);
  std::vector<FaceOfPart> shapes;
  for (const Feature* face : faces)
    if (const std::optional<Shape> shape = ShapeOf(*face))
      shapes.push_back({placement * *shape, Get(*face, element::Rise)});
  return shapes;
}

std::vector<Shape> FormerGeometry::ChangesSeenIn(const QORDocument& document, const QORMathPlane& view) const {
  if (!differsFromNow_) return {};
  std::vector<ShapeChange> changes = ChangesOfOutlines(document);
  const auto collect = [&](const std::set<Feature*>& faces, const Feature* instance) {
    for (const Feature* face : faces) {
      ShapeChange& change = changes.emplace_back(ShapeOf(*face), host::ShapeOf(face));
      if (change.before) change.before = PlacementOf(instance) * *change.before;
      if (change.now) change.now = host::PlacementOf(instance) * *change.now;
    }
  };
  for (const auto& [part, faces] : changedFaces_) {
    if (part->Document() == &document) collect(faces, nullptr);
    for (const Feature* instance : RootProductOf(part->Document())->PointedAtBy(product::Reference))
      if (instance->Document() == &document) collect(faces, instance);
  }
  return BeforeAndNow(changes, [&](const QORMathPoint& point) { return view.To2D(point); });
}

std::vector<Shape> FormerGeometry::OutlinesOfChanged(const QORDocument& document) const {
  if (!differsFromNow_) return {};
  std::vector<Shape> outlines = BeforeAndNow(ChangesOfOutlines(document), std::identity());
  for (const Feature* part : changedFaces_ | std::views::keys) {
    for (const Feature* instance : RootProductOf(part->Document())->PointedAtBy(product::Reference)) {
      const auto outline = instance->Document() == &document ? OutlineOf({part, instance}) : std::nullopt;
      // Added even if the outline is as before, since faces of the part have changed.
      if (outline) outlines.push_back(*outline);
    }
  }
  return outlines;
}

// What is deleted keeps its values for an undo.
const Value* FormerGeometry::Find(const Feature& feature, const Key& key) const {
  // Without a kept value nothing was written since, so what the feature holds now is what it held
  // then. Null makes Get fall back on the key's default.
  if (const auto written = written_.find({&feature, &key}); written != written_.end()) return &written->second;
  const auto& held = feature.Attributes();
  const auto found = std::ranges::find_if(held, [&](const auto& slot) { return slot.key == &key; });
  return found == held.end() ? nullptr : &found->value;
}

std::optional<Shape> FormerGeometry::ShapeOf(const Feature& face) const {
  // Being in the set reverses what holds now: a deleted face in it existed before, a living one in
  // it is new. A deleted face outside it was not there before either.
  const bool existed = face.IsNull() == madeOrDeleted_.contains(&face);
  const bool wasThere = existed && !Get(face, element::Dropped) && !Get(face, element::Gone) &&
                        !Get(face, element::Split) && !Get(face, element::Swallowed);
  return wasThere ? std::optional(Get(face, element::Geometry)) : std::nullopt;
}

QORMathTransformation FormerGeometry::PlacementOf(const Feature* instance) const {
  if (!instance) return {};
  const Feature& original = OriginalInstance(const_cast<Feature&>(*instance));
  // Positions are relative to the carrier, so the carrier's own placement goes on the left, up to
  // the instance that has none.
  return PlacementOf(instance->Get(product::Carrier)) * Get(original, product::Position);
}

}  // namespace host
