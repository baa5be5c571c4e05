#include "services/SchemaCopy.h"

#include <algorithm>

#include "annotation/CaptureContents.h"
#include "annotation/Labels.h"
#include "annotation/SchemaStore.h"
#include "annotation/SetStore.h"
#include "annotation/ToleranceStore.h"
#include "annotation/ViewPlanes.h"
#include "annotation/ViewTransfer.h"
#include "constructed/ConstructedStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DraftingStore.h"
#include "geometry/ProductStore.h"
#include "geometry/UserFeatureStore.h"
#include "model/Copies.h"
#include "parameters/ParameterStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// The face's edges and vertices that its own feature made, oldest first.
Features EdgesAndVerticesOf(Feature& face) {
  Features elements = face.PointedAtBy(element::Faces);
  std::erase_if(elements, [&](const Feature* each) { return each->Father() != face.Father(); });
  return elements;
}

QORMathAxis AxesOf(const Feature& face, const Feature* instance) {
  return QORMathAxis((PlacementOf(instance) * face.Get(element::Geometry)).frame);
}

}  // namespace

SchemaCopy::SchemaCopy(Feature& schema, const Target& target)
    : MemberCopy(target.set), identifier_(schema.Get(zeq::SchemaIdentifier)), contents_(schema), target_(target) {}

Features SchemaCopy::Make() {
  if (contents_.outerFrame && (!target_.frame || target_.frame->Father() != &target_.set)) RefuseSchema("NoFrame");
  PairFeatures();
  CopyGeometry();
  Features copies;
  for (Feature* annotation : contents_.annotations) copies.push_back(&CopyAnnotation(*annotation));
  for (std::size_t each = 0; each < copies.size(); ++each) {
    CopyLinks(*contents_.annotations[each], *copies[each]);
    if (Feature* drawing = copies[each]->Get(zeq::Drawing))
      CopyLinks(*contents_.annotations[each]->Get(zeq::Drawing), *drawing);
    if (copies[each]->Items(zeq::Supports).size() != contents_.annotations[each]->Items(zeq::Supports).size())
      RefuseSchema("MissingFace", contents_.annotations[each]->DisplayName());
  }
  for (Feature* copy : copies) Enter(*copy);
  Feature::UpdateChanged();
  return copies;
}

// Faces are paired by their numbers, and the first pair says where the feature stands. Components and their parameters
// are paired by their places.
void SchemaCopy::PairFeatures() {
  std::map<std::optional<int>, Feature*> numbered;
  for (Feature* face : WholeFacesOf(target_.feature)) numbered[FaceAttributeOf(*face, identifier_)] = face;
  numbered.erase(std::nullopt);
  for (Feature* face : WholeFacesOf(*contents_.feature)) {
    const auto like = numbered.find(FaceAttributeOf(*face, identifier_));
    if (like == numbered.end()) continue;
    if (faces_.empty()) move_ = {AxesOf(*face, nullptr), AxesOf(*like->second, target_.instance)};
    faces_[face] = like->second;
  }
  if (faces_.empty()) RefuseSchema("OtherTemplate", target_.feature.DisplayName());

  const Feature* original = Occurrence::Of(WholeFacesOf(target_.feature).front()).feature;
  const auto components = contents_.feature->Items(part::Members);
  if (!original || original->Items(part::Members).size() != components.size()) return;
  for (std::size_t each = 0; each < components.size(); ++each) {
    Feature* like = likes_[components[each]] = original->Items(part::Members)[each];
    PairParameters(*components[each], *like);
  }
}

// Geometry that the set has constructed there already serves again.
void SchemaCopy::CopyGeometry() {
  for (Feature* geometry : contents_.geometry) {
    const Feature* source = Like(geometry->Get(constructed::Source));
    if (!source) RefuseSchema("MissingFace", geometry->DisplayName());
    const Features built = source->PointedAtBy(constructed::Source);
    const auto same = std::ranges::find_if(built, [&](const Feature* each) {
      return each->Get(constructed::Code) == geometry->Get(constructed::Code) && each->Father() == &target_.set;
    });
    if (same != built.end()) {
      ForEachPair(*geometry, **same, [this](Feature& each, Feature& like) { likes_[&each] = &like; });
      continue;
    }
    Feature& copy = Copy(*geometry);
    Renumber(copy);
    CopyLinks(*geometry, copy);
    target_.set.Append(zeq::Geometry, &copy);
    copy.Update();
    copy.Announce(Change::Created);
  }
}

Feature& SchemaCopy::CopyAnnotation(Feature& annotation) {
  Feature& copy = Copy(annotation);
  Renumber(copy);
  Feature* view = zeq::ViewOf(annotation);
  if (!view || likes_.contains(annotation.Get(zeq::Drawing))) return copy;
  Feature& drawing = Copy(*annotation.Get(zeq::Drawing));
  ViewFor(*view).Get(zeq::DraftingView)->Append(DrawingsOfView, &drawing);
  return copy;
}

Feature& SchemaCopy::ViewFor(Feature& view) {
  if (likes_.contains(&view)) return *likes_[&view];
  Feature& made = zeq::CreateView(target_.set, move_ * zeq::PlaneOfView(view), view.Get(zeq::ViewKind));
  if (!target_.set.Get(zeq::ActiveView)) target_.set.Set(zeq::ActiveView, &made);
  return *newViews_.emplace_back(likes_[&view] = &made);
}

// A material condition belongs to a datum, and goes with one that stays behind.
void SchemaCopy::Enter(Feature& annotation) {
  for (Feature* modifier : annotation.Get(zeq::DatumModifiers))
    if (!modifier->Get(zeq::NamedDatum)) modifier->Remove();
  if (annotation.Is(zeq::DatumType))
    SetText(annotation, zeq::LabelBloc, zeq::FreeDatumLabel(target_.set, nullptr, "A"));
  annotation.AddBlock(zeq::FromSchemaBlock);
  target_.set.Append(zeq::Annotations, &annotation);
  zeq::JoinOpenCaptures(annotation);
  annotation.Announce(Change::Created);
}

Features SchemaCopy::LikeElements(Feature& element) {
  if (const auto known = likes_.find(&element); known != likes_.end()) return {known->second};
  if (element.Is(zeq::ReferenceFrameType)) return {target_.frame};
  const auto face = faces_.find(&WholeOf(element));
  Feature* like = face != faces_.end() ? face->second : LikeEdge(element);
  Features elements = AsItIsNow(like);
  for (Feature*& each : elements)
    if (target_.instance) each = &ConnectorOf(*each, *target_.instance);
  return elements;
}

// An edge's like has the same place among the edges and vertices of a face.
Feature* SchemaCopy::LikeEdge(Feature& edge) const {
  for (Feature* face : edge.Items(element::Faces)) {
    if (!faces_.contains(face)) continue;
    const Features own = EdgesAndVerticesOf(*face), likes = EdgesAndVerticesOf(*faces_.at(face));
    const std::size_t place = std::ranges::find(own, &edge) - own.begin();
    if (place < own.size() && own.size() == likes.size()) return likes[place];
  }
  return nullptr;
}

// Each annotation stays in its plane in space.
void SchemaCopy::MoveIntoOlderViews() {
  Features older = target_.set.Get(zeq::Views);
  std::erase_if(older, [&](Feature* view) { return std::ranges::count(newViews_, view); });
  std::ranges::stable_partition(older, [&](Feature* view) { return view == target_.set.Get(zeq::ActiveView); });
  for (Feature* view : newViews_) {
    const QORMathPlane plane = zeq::PlaneOfView(*view);
    const auto parallel = std::ranges::find_if(
        older, [&](Feature* each) { return zeq::PlaneOfView(*each).GetNormal().IsParallel(plane.GetNormal()); });
    if (parallel == older.end()) continue;
    const Features annotations = zeq::AnnotationsIn(*view);
    zeq::TransferToView(annotations, **parallel);
    for (Feature* annotation : annotations) {
      if (zeq::ViewOf(*annotation) == view) continue;
      annotation->Set(zeq::Depth,
                      zeq::PlaneOfView(**parallel).DepthOf(plane.AtDepth(annotation->Get(zeq::Depth)).GetOrigin()));
      SettleLinks(*annotation->Get(zeq::Drawing));
    }
    if (!zeq::AnnotationsIn(*view).empty()) continue;
    if (target_.set.Get(zeq::ActiveView) == view) target_.set.Set(zeq::ActiveView, *parallel);
    view->Remove();
  }
}

}  // namespace host
