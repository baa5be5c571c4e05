#include "workbench/ClipboardLinks.h"

#include <algorithm>

#include "annotation/Datums.h"
#include "annotation/SetStore.h"
#include "constructed/ConstructedStore.h"
#include "drafting/TextStore.h"
#include "geometry/ElementStore.h"
#include "geometry/PartOutline.h"
#include "geometry/ProductStore.h"
#include "model/CatalogDocument.h"
#include "model/ClipSource.h"
#include "model/Copies.h"
#include "parameters/ParameterStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Whether the clipboard keeps a copy of the target, which a paste reads whatever has become of the original.
bool IsKeptOnClipboard(const Key& key, const Feature& target) {
  return IsSupport(&target) || &key == &zeq::Drawing || &key == &zeq::TemporaryLink || &key == &zeq::NoaDitto ||
         &key == &zeq::DimVisu || &key == &zeq::DimensionsVisu;
}

Feature& KeepOnClipboard(QORBaseUnknown_Associations& map, Feature& original) {
  Feature& kept = CopyInto(map, original);
  if (const Feature* view = Feature::Of(original.Father(), DraftingViewType))
    CreateDraftingView(map.GetTarget(), view->Get(DraftingPlane), view->Get(DraftingViewKind))
        .Append(DrawingsOfView, &kept);
  return kept;
}

// Whether the feature can go onto the clipboard. Supports, and the axes, threads and the like that are built on them,
// need all the geometry behind them there.
bool TravelsWithGeometry(const QORBaseUnknown_Associations& map, Feature& feature) {
  if (!IsSupport(&feature) && !feature.Is(ConstructedType)) return CopyOf(map, feature);
  for (const Key* key : LinkKeysOf(feature))
    for (Feature* target : TargetsOf(*feature.Find(*key)))
      if (!target || !TravelsWithGeometry(map, *target)) return false;
  return true;
}

// The constructed geometry to which the feature belongs, as a piece or the support does; null for any other feature.
Feature* ConstructedAround(Feature& feature) {
  Feature* whole = nullptr;
  for (Feature* each = &feature; each; each = each->Father())
    if (each->Is(ConstructedType)) whole = each;
  return whole;
}

}  // namespace

bool IsSupport(const Feature* feature) { return feature->Is(TTRSType) || feature->Is(RGEType); }

// The list of features grows while it is walked: what the clipboard keeps has links too.
void TurnLinksInwards(QORBaseUnknown_Associations& map, std::size_t first) {
  const Features& features = map.GetTarget().AllFeatures();
  for (std::size_t each = first; each < features.size(); ++each) {
    Feature& copy = *features[each];
    if (copy.Is(zeq::TargetType)) SetText(copy, zeq::FreeLabel, zeq::LabelOf(*Feature::Of(map.WasAssociatedTo(&copy))));
    TurnLinks(copy, [&](const Key& key, Feature& target) {
      if (QORSpecIsClipSource(&target)) return &target;
      if (Feature* known = CopyOf(map, target)) return known;
      if (Feature* whole = ConstructedAround(target); whole && TravelsWithGeometry(map, *whole)) {
        KeepOnClipboard(map, *whole);
        return CopyOf(map, target);
      }
      return IsKeptOnClipboard(key, target) ? &KeepOnClipboard(map, target) : &target;
    });
  }
}

OuterTarget::OuterTarget(Feature* feature)
    : object(feature), element(feature->Get(connector::Element)), instance(feature->Get(connector::Instance)) {}

// Without their inputs the features would compute something else, so they count as up to date.
std::vector<OuterLink> CutOuterLinks(const Features& copies) {
  std::vector<OuterLink> cut;
  for (Feature* holder : copies)
    for (const Key* key : LinkKeysOf(*holder)) {
      Features targets = TargetsOf(*holder->Find(*key)), inner;
      // Each copy finds the outline of its own part.
      std::erase_if(targets, [](const Feature* each) { return each->Is(PartOutlineType); });
      std::ranges::copy_if(targets, std::back_inserter(inner), QORSpecIsClipSource);
      if (inner.size() < targets.size()) cut.push_back({holder, key, {targets.begin(), targets.end()}});
      SetTargets(*holder, *key, inner);
    }
  for (Feature* each : copies) each->SetUpToDate(true);
  return cut;
}

LentLinks::LentLinks(const std::vector<OuterLink>& links, const Features& copies, const PasteTarget& target)
    : copies_(copies), target_(target) {
  for (const OuterLink& link : links) {
    const Features targets = TargetsHere(link);
    SetTargets(*link.holder, *link.key, targets);
    IsolateUnlessShown(*link.holder);
    const bool ofGeometry = link.holder->Is(MakerType) || link.holder->Ancestor(MakerType);
    lackGeometry |= ofGeometry && targets.size() < link.targets.size();
    emptyCapture |= link.key == &zeq::CapturedAnnotations && targets.empty();
  }
  for (Feature* each : copies) each->SetUpToDate(true);
}

Features LentLinks::TargetsHere(const OuterLink& link) const {
  Features targets;
  for (const auto& [object, element, instance] : link.targets)
    if (IsHere(object) || QORSpecIsClipSource(object))
      targets.push_back(Feature::Of(object));
    else if (!Feature::Of(object) && IsHere(instance) && Feature::Of(element))
      targets.push_back(&ConnectorOf(*Feature::Of(element), *Feature::Of(instance)));
  return targets;
}

bool LentLinks::IsHere(QORBaseUnknown* object) const {
  return Feature::Of(object) &&
         (target_.isOrigin || QORDocument::Of(object) == &target_.document || Is<QORICatalogDescription>(object));
}

}  // namespace host
