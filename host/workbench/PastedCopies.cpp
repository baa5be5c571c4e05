#include "workbench/PastedCopies.h"

#include <algorithm>
#include <ranges>

#include "annotation/Capture.h"
#include "annotation/Datums.h"
#include "annotation/SetStore.h"
#include "annotation/Tolerances.h"
#include "component/Errors.h"
#include "component/Text.h"
#include "constructed/ConstructedStore.h"
#include "drafting/LeaderStore.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "model/ClipSource.h"
#include "model/Copies.h"
#include "ttrs/TTRSStore.h"
#include "workbench/Clipboard.h"
#include "workbench/ClipboardLinks.h"

namespace host {
namespace {

// Gives the feature a new name, and its elements too, which are called after it.
void NameWithElements(Feature& maker) {
  const std::string former = maker.DisplayName().Utf8();
  std::vector<std::pair<Feature*, std::string>> endings;
  for (Feature* element : maker.Get(maker::Elements))
    if (const std::string name = element->DisplayName().Utf8(); name.starts_with(former)) {
      endings.emplace_back(element, name.substr(former.size()));
      element->Set(Alias, {});
    }
  NameAnew(maker);
  for (const auto& [element, ending] : endings) element->Set(Alias, Concat(maker.DisplayName(), ending));
}

void EnterPart(Feature& geometry) {
  Feature* part = PartOf(geometry.Document());
  if (!part) QORError::Raise(QORError("NoPartInWork", Clipboard::Catalogue));
  part->Append(part::Members, &geometry);
  NameWithElements(geometry);
}

// The set of the root product of the document, a new one at need.
Feature& SetIn(QORDocument* document) { return zeq::FindOrMakeSet(*zeq::SetHolderFor(RootProductOf(document))); }

void EnterSet(Feature& capture) {
  Feature& set = SetIn(capture.Document());
  if (const Feature* source = capture.Get(zeq::Drawing)) {
    Feature& label = DuplicateDrawing(*source, *zeq::ViewForLabelOf(capture, set).Get(zeq::DraftingView));
    capture.Set(zeq::Drawing, &label);
    zeq::KeepLabelClear(label);
  }
  set.Append(zeq::Captures, &capture);
  // A capture that activates a view has left the view behind in its part, and takes the one that is active here.
  QORIZEQCapture_var(&capture)->SetActiveViewState(capture.Get(zeq::ActiveViewState));
  capture.Announce(Change::Created);
}

// A material condition whose datum stays behind, and whose tolerance has no frame that keeps the label.
bool IsModifierOfNothing(const Feature& feature) {
  if (!feature.Is(zeq::DatumModifierType) || feature.Get(zeq::NamedDatum)) return false;
  const Feature* frame = feature.Father() ? feature.Father()->Get(zeq::ReferenceFrame) : nullptr;
  return !frame || !zeq::LabelModifiedBy(feature, *frame);
}

}  // namespace

void LeaveOutKnownFrames(Features& sources, QORBaseUnknown_Associations& map) {
  const Feature* set = zeq::SetOf(*zeq::SetHolderFor(RootProductOf(&map.GetTarget())));
  std::erase_if(sources, [&](Feature* source) {
    const bool isAlone = source->PointedAtBy(zeq::ReferenceFrame).empty();
    Feature* known = set && !isAlone ? zeq::FrameLike(*set, *source) : nullptr;
    if (known) map.Associate(source, known);
    return known != nullptr;
  });
}

void CreateNamedCopy(Feature& source, QORBaseUnknown_Associations& map) {
  if (const QORICutAndPastable_var object = &source)
    object->Create(map);
  else
    CopyInto(map, source);
  Feature& copy = *CopyOf(map, source);
  if (copy.Is(MakerType)) return EnterPart(copy);
  for (Feature* each : copy.Is(ConstructedType) ? TreeOf(copy) : Features{&copy}) NameAnew(*each);
}

void TurnToCopiedGeometry(Feature& copy, const QORBaseUnknown_Associations& map) {
  if (IsSupport(&copy) || copy.Is(ConstructedType) || copy.Is(MakerType)) return TurnLinksToCopies(copy, map);
  TurnLinks(copy, [&](const Key& key, Feature& target) {
    return &key == &zeq::Supports && CopyOf(map, target) ? CopyOf(map, target) : &target;
  });
}

// Annotations see to themselves, the host's own features are seen to here.
void Settle(Feature& copy, QORBaseUnknown_Associations& map, QORICutAndPastable::Destinations destinations) {
  if (const QORICutAndPastable_var pasted = &copy) pasted->Update(map, destinations);
  if (copy.Is(MakerType)) copy.Update();
  if (copy.Is(ConstructedType)) SetIn(copy.Document()).Append(zeq::Geometry, &copy);
  if (copy.Is(zeq::CaptureType)) EnterSet(copy);
}

void LetGoOfClipboard(const Features& made, const QORBaseUnknown_Associations& map) {
  for (Feature* each : made)
    TurnLinks(*each, [&](const Key&, Feature& target) {
      return QORSpecIsClipSource(&target) ? CopyOf(map, target) : &target;
    });
  // A tolerance was drawn while its modifiers still pointed at the clipboard.
  for (Feature* each : made)
    if (each->Is(zeq::DatumModifierType) && each->Father()) each->Father()->SetUpToDate(false);
  for (Feature* each : made | std::views::reverse) {
    if (each->Is(DrawingLinkType) && !each->Get(LinkTarget)) each->Remove();
    if (IsModifierOfNothing(*each)) each->Remove();
    if (IsSupport(each)) ReleaseTTRS(*each);
    if (each->Is(ConnectorType) && each->Pointers().empty()) each->Remove();
  }
}

}  // namespace host
