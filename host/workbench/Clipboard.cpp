#include "workbench/Clipboard.h"

#include <algorithm>
#include <optional>
#include <ranges>
#include <set>

#include "annotation/Capture.h"
#include "annotation/Datums.h"
#include "annotation/LikeSource.h"
#include "annotation/SetStore.h"
#include "annotation/Tolerances.h"
#include "component/Catalogues.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"
#include "constructed/ConstructedStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/TextStore.h"
#include "geometry/ElementStore.h"
#include "geometry/PartOutline.h"
#include "geometry/ProductStore.h"
#include "model/Attempt.h"
#include "model/CatalogDocument.h"
#include "model/ClipSource.h"
#include "model/Copies.h"
#include "model/Path.h"
#include "parameters/ParameterStore.h"
#include "services/Newcomers.h"
#include "ttrs/TTRSStore.h"
#include "workbench/Spreading.h"

namespace host {
namespace {

[[noreturn]] void RefusePaste(const char* key) { QORError::Raise(QORError(key, Clipboard::Catalogue)); }

Features LiveFeaturesFrom(const QORDocument& document, std::size_t first) {
  Features features(document.AllFeatures().begin() + first, document.AllFeatures().end());
  std::erase_if(features, [](Feature* each) { return each->IsNull(); });
  return features;
}

// A note may well be said again.
Features DemandsFrom(const QORDocument& document, std::size_t first) {
  Features demands = LiveFeaturesFrom(document, first);
  std::erase_if(demands, [](const Feature* each) { return !each->Is(zeq::AnnotationType) || zeq::IsNote(*each); });
  return demands;
}

bool IsSupport(const Feature* feature) { return feature->Is(TTRSType) || feature->Is(RGEType); }

// A paste reads these, whatever has become of the originals.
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

// Supports, and the axes, threads and the like that are built on them, need all the geometry behind them.
bool TravelsWithGeometry(const QORBaseUnknown_Associations& map, Feature& feature) {
  if (!IsSupport(&feature) && !feature.Is(ConstructedType)) return CopyOf(map, feature);
  for (const Key* key : LinkKeysOf(feature))
    for (Feature* target : TargetsOf(*feature.Find(*key)))
      if (!target || !TravelsWithGeometry(map, *target)) return false;
  return true;
}

// What it is a piece of, or the support of; null for anything else.
Feature* ConstructedAround(Feature& feature) {
  Feature* whole = nullptr;
  for (Feature* each = &feature; each; each = each->Father())
    if (each->Is(ConstructedType)) whole = each;
  return whole;
}

// The list grows while it is walked: what is kept has links too.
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

// While it lives, the copies in a document are told what to do.
class PasteContext {
public:
  using Mode = QORIIdentifyContext::Mode;
  struct State {
    const QORDocument* copies = nullptr;
    Mode mode = QORIIdentifyContext::OntoClipboard;
  };
  PasteContext(const QORDocument& copies, Mode mode) { InSession<State>() = {&copies, mode}; }
  PasteContext(const PasteContext&) = delete;
  ~PasteContext() { InSession<State>() = {}; }
  void SetMode(Mode mode) { InSession<State>().mode = mode; }
};

// What a feature has made is called after it.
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
  if (!part) RefusePaste("NoPartInWork");
  part->Append(part::Members, &geometry);
  NameWithElements(geometry);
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

// Before anything is updated: a copied support that nothing uses yet would be given up.
void TurnToCopiedGeometry(Feature& copy, const QORBaseUnknown_Associations& map) {
  if (IsSupport(&copy) || copy.Is(ConstructedType) || copy.Is(MakerType)) return TurnLinksToCopies(copy, map);
  TurnLinks(copy, [&](const Key& key, Feature& target) {
    return &key == &zeq::Supports && CopyOf(map, target) ? CopyOf(map, target) : &target;
  });
}

Feature& SetIn(QORDocument* document) { return zeq::FindOrMakeSet(*zeq::SetHolderFor(RootProductOf(document))); }

void EnterSet(Feature& capture) {
  Feature& set = SetIn(capture.Document());
  if (const Feature* source = capture.Get(zeq::Drawing)) {
    Feature& label = DuplicateDrawing(*source, *zeq::ViewForLabelOf(capture, set).Get(zeq::DraftingView));
    capture.Set(zeq::Drawing, &label);
    zeq::KeepLabelClear(label);
  }
  set.Append(zeq::Captures, &capture);
  // One that activates a view has left that behind in its part, and takes the one that is active here.
  QORIZEQCapture_var(&capture)->SetActiveViewState(capture.Get(zeq::ActiveViewState));
  capture.Announce(Change::Created);
}

// A tolerance that was copied with its frame hangs on the like of that, where there is one.
void LeaveOutKnownFrames(Features& sources, QORBaseUnknown_Associations& map) {
  const Feature* set = zeq::SetOf(*zeq::SetHolderFor(RootProductOf(&map.GetTarget())));
  std::erase_if(sources, [&](Feature* source) {
    const bool isAlone = source->PointedAtBy(zeq::ReferenceFrame).empty();
    Feature* known = set && !isAlone ? zeq::FrameLike(*set, *source) : nullptr;
    if (known) map.Associate(source, known);
    return known != nullptr;
  });
}

// What the host's own features need in their new document. Annotations see to themselves.
void Settle(Feature& copy, QORBaseUnknown_Associations& map, QORICutAndPastable::Destinations destinations) {
  if (const QORICutAndPastable_var pasted = &copy) pasted->Update(map, destinations);
  if (copy.Is(MakerType)) copy.Update();
  if (copy.Is(ConstructedType)) SetIn(copy.Document()).Append(zeq::Geometry, &copy);
  if (copy.Is(zeq::CaptureType)) EnterSet(copy);
}

// A material condition whose datum stays behind, and whose tolerance has no frame that keeps the label.
bool IsModifierOfNothing(const Feature& feature) {
  if (!feature.Is(zeq::DatumModifierType) || feature.Get(zeq::NamedDatum)) return false;
  const Feature* frame = feature.Father() ? feature.Father()->Get(zeq::ReferenceFrame) : nullptr;
  return !frame || !zeq::LabelModifiedBy(feature, *frame);
}

// Nothing that was made may lean on the clipboard, and nothing stays that has found no use.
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

bool IsClicked(QORICutAndPastable::Destinations destinations) {
  if (!destinations) return false;
  for (const QORPathElement_var path : *destinations)
    if (path->GetHitPoint()) return true;
  return false;
}

QORUnicodeString TellLacking(const char* key, const Feature& source, Feature* element) {
  const QORUnicodeString parameters[] = {source.DisplayName(), MakerOf(element)->DisplayName()};
  return QORMsgCatalog::BuildMessage(Clipboard::Catalogue, key, parameters, 2) + "\n";
}

// An exact dimension whose tolerance was copied with it: on other geometry that gets its own.
bool TellsPlaceOfAnother(const Feature* source) { return !source->PointedAtBy(zeq::BasicDimensions).empty(); }

QORUnicodeString TellRefused(const Feature& source, const QORError& error) {
  const QORUnicodeString parameters[] = {source.DisplayName(), error.GetNLSMessage()};
  return QORMsgCatalog::BuildMessage(Clipboard::Catalogue, "Refused", parameters, 2) + "\n";
}

QORUnicodeString TellLeftWith(const Feature& source, const Feature& master) {
  const QORUnicodeString parameters[] = {source.DisplayName(), master.DisplayName()};
  return QORMsgCatalog::BuildMessage(Clipboard::Catalogue, "LeftWith", parameters, 2) + "\n";
}

}  // namespace

// The outer links, back on the clipboard for one paste.
class Clipboard::Loan {
public:
  Loan(Clipboard& clipboard, const QORDocument& target, QORICutAndPastable::Destinations destinations)
      : clipboard_(clipboard) {
    const auto isThere = [&](QORBaseUnknown* object) {
      return Feature::Of(object) &&
             (clipboard.origin_ == &target || QORDocument::Of(object) == &target || Is<QORICatalogDescription>(object));
    };
    for (const OuterLink& link : clipboard.outerLinks_) {
      Features targets;
      for (const OuterTarget& each : link.targets)
        if (isThere(each.object) || QORSpecIsClipSource(each.object))
          targets.push_back(Feature::Of(each.object));
        else if (!Feature::Of(each.object) && isThere(each.instance) && Feature::Of(each.element))
          targets.push_back(&ConnectorOf(*Feature::Of(each.element), *Feature::Of(each.instance)));
      if (link.holder->Is(TextLinkType) && targets.empty())
        targets = {SeenFromAround(link.targets.front(), target, destinations)};
      SetTargets(*link.holder, *link.key, targets);
      IsolateUnlessShown(*link.holder);
      const bool ofGeometry = link.holder->Is(MakerType) || link.holder->Ancestor(MakerType);
      lacksGeometry |= ofGeometry && targets.size() < link.targets.size();
      emptiesCapture |= link.key == &zeq::CapturedAnnotations && targets.empty();
    }
    for (Feature* each : LiveFeaturesFrom(*clipboard.document_, clipboard.first_)) each->SetUpToDate(true);
  }
  Loan(const Loan&) = delete;
  ~Loan() { clipboard_.CutOuterLinks(clipboard_.first_); }

  bool lacksGeometry = false;
  bool emptiesCapture = false;

private:
  // A text still shows the size of a part in the product around, in the assembly that it is pasted onto.
  static Feature* SeenFromAround(const OuterTarget& outer, const QORDocument& target,
                                 QORICutAndPastable::Destinations destinations) {
    Feature *element = Feature::Of(outer.element), *instance = Feature::Of(outer.instance);
    if (!element || !instance) return nullptr;
    const QORPathElement_var path = destinations && destinations->Size() ? (*destinations)[1] : nullptr;
    const Feature* assembly = path ? InstanceShowing(instance->Document(), InstanceIn(*path)) : nullptr;
    Feature* around = InstanceWithin(assembly ? *assembly : *RootProductOf(&target), *instance);
    return around ? &ConnectorOf(*element, *around) : nullptr;
  }

  Clipboard& clipboard_;
};

Clipboard::OuterTarget::OuterTarget(Feature* feature)
    : object(feature), element(feature->Get(connector::Element)), instance(feature->Get(connector::Instance)) {}

Clipboard& TheClipboard() { return InSession<Clipboard>(); }

QORDocument& Clipboard::Document() {
  if (!document_) document_ = &QORDocument::Create(QORClipboardKind, "Clipboard", QORDocument::OutsideJournal);
  return *document_;
}

void Clipboard::Copy(const std::vector<QORBaseUnknown_var>& objects) {
  QORBoundary boundary;
  for (QORBaseUnknown* object : objects) boundary.Append(object);
  for (const QORICutAndPastable_var object : objects) object->BoundaryExtract(boundary);

  QORBaseUnknown_Associations map(Document());
  const std::size_t first = Document().AllFeatures().size();
  Features copies;
  const PasteContext context(Document(), QORIIdentifyContext::OntoClipboard);
  try {
    for (const QORICutAndPastable_var object : boundary.Objects())
      if (object && object->Create(map)) copies.push_back(Feature::Of(map.IsAssociatedTo(object)));
    for (const QORICutAndPastable_var copy : copies) copy->Update(map, nullptr);
  } catch (const QORError&) {
    CutOuterLinks(first);
    Discard(first, Document().AllFeatures().size());
    throw;
  }
  TurnLinksInwards(map, first);
  outerLinks_ = CutOuterLinks(first);
  Discard(std::exchange(first_, first), first);
  objects_ = std::move(copies);
  selected_.clear();
  for (QORBaseUnknown* object : objects) selected_[object->GetImpl()] = Feature::Of(map.IsAssociatedTo(object));
  readings_.clear();
  onSolids_ = {};
  for (Feature* copy : objects_)
    if (copy->Is(zeq::AnnotationType)) {
      Feature& source = *Feature::Of(map.WasAssociatedTo(copy));
      readings_.emplace(copy, source);
      if (!TellsPlaceOfAnother(copy)) onSolids_.Add(*copy, source);
    }
  origin_ = QORDocument::Of(objects.front());
}

// Without their inputs the features would compute something else, so they count as up to date.
std::vector<Clipboard::OuterLink> Clipboard::CutOuterLinks(std::size_t first) {
  std::vector<OuterLink> cut;
  const Features features = LiveFeaturesFrom(Document(), first);
  for (Feature* holder : features)
    for (const Key* key : LinkKeysOf(*holder)) {
      Features targets = TargetsOf(*holder->Find(*key)), inner;
      // Each copy finds the outline of its own part.
      std::erase_if(targets, [](const Feature* each) { return each->Is(PartOutlineType); });
      std::ranges::copy_if(targets, std::back_inserter(inner), QORSpecIsClipSource);
      if (inner.size() < targets.size()) cut.push_back({holder, key, {targets.begin(), targets.end()}});
      SetTargets(*holder, *key, inner);
    }
  for (Feature* each : features) each->SetUpToDate(true);
  return cut;
}

// The document stays open, since closing one costs a look at the whole journal.
void Clipboard::Discard(std::size_t first, std::size_t end) {
  while (end > first) Document().AllFeatures()[--end]->Remove();
}

// Geometry, then what else came along with it, then the rest, each after what it hangs on. The label of a capture
// stands in a view of the others.
Features Clipboard::InOrderOfPaste() const {
  Features order = objects_;
  const auto rest = std::ranges::stable_partition(order, [](Feature* each) { return each->Is(MakerType); });
  Features along = LiveFeaturesFrom(*document_, first_);
  std::erase_if(along, [](Feature* each) {
    const bool isSound = each->Is(ConstructedType) || (IsSupport(each) && !HasLostGeometry(*each));
    return !isSound || each->Father();
  });
  order.insert(rest.begin(), along.begin(), along.end());
  std::ranges::stable_sort(order, {}, &zeq::MastersAbove);
  std::ranges::stable_partition(order, [](Feature* each) { return !each->Is(zeq::CaptureType); });
  return order;
}

PastePlaces Clipboard::PlacesBesideOriginals(const QORDocument& target,
                                             QORICutAndPastable::Destinations destinations) const {
  PastePlaces places;
  if (origin_ != &target || !destinations || destinations->Size() != std::ssize(selected_)) return places;
  for (const QORPathElement_var path : *destinations) {
    const auto original = selected_.find(path->GetLeaf()->GetImpl());
    if (original == selected_.end()) return {};
    places[original->second].destinations.Append(path);
  }
  return places;
}

QORUnicodeString Clipboard::LeaveOutWithoutPlace(Features& sources, const PastePlaces& places) {
  const auto hasNone = [&](const Feature* source) {
    const auto own = places.find(source);
    return own != places.end() && own->second.destinations.Size() == 0;
  };
  QORUnicodeString report;
  for (const Feature* source : sources)
    if (const auto own = places.find(source); own != places.end())
      for (Feature* element : own->second.lacking)
        report += TellLacking(hasNone(source) ? "NothingLike" : "NothingLikeThere", *source, element);
  std::erase_if(sources, hasNone);
  return report;
}

QORUnicodeString Clipboard::SettleAll(Features& sources, QORBaseUnknown_Associations& map,
                                      QORICutAndPastable::Destinations destinations, const PastePlaces& places) const {
  QORUnicodeString report;
  std::optional<QORError> refusal;
  Features leftOut;
  const auto objectionTo = [&](Feature& source, Feature& copy) {
    const Feature* master = zeq::PositionMasterOf(source);
    if (std::ranges::count(leftOut, master)) return TellLeftWith(source, *master);
    const auto own = places.find(&source);
    try {
      QORAttempt attempt;
      Settle(copy, map, own == places.end() ? destinations : &own->second.destinations);
      attempt.KeepIf(S_OK);
      return QORUnicodeString();
    } catch (const QORError& error) {
      if (!refusal) refusal = error;
      return TellRefused(source, error);
    }
  };
  std::erase_if(sources, [&](Feature* source) {
    Feature* copy = CopyOf(map, *source);
    const QORUnicodeString objection = copy ? objectionTo(*source, *copy) : QORUnicodeString();
    if (objection.IsEmpty()) return false;
    report += objection;
    leftOut.push_back(source);
    copy->Remove();
    return true;
  });
  const auto isPasted = [&](const auto& selected) { return std::ranges::count(sources, selected.second) > 0; };
  if (refusal && std::ranges::none_of(selected_, isPasted)) QORError::Raise(*refusal);
  return report;
}

QORUnicodeString Clipboard::Paste(QORDocument& target, QORICutAndPastable::Destinations destinations) {
  if (objects_.empty()) RefusePaste("ClipboardEmpty");
  Features sources = InOrderOfPaste();
  const bool withGeometry = std::ranges::any_of(sources, IsSupport);
  if (!withGeometry) std::erase_if(sources, TellsPlaceOfAnother);
  PastePlaces places = PlacesBesideOriginals(target, destinations);
  if (places.empty() && !withGeometry) places = onSolids_.For(destinations, {target, origin_ == &target});
  QORUnicodeString report = LeaveOutWithoutPlace(sources, places);
  PasteContext context(target, withGeometry ? QORIIdentifyContext::StaysRaw : QORIIdentifyContext::OnDestinations);
  const std::size_t first = target.AllFeatures().size();
  const Loan loan(*this, target, destinations);
  if (loan.lacksGeometry) RefusePaste("GeometryIncomplete");
  if (loan.emptiesCapture) RefusePaste("CaptureEmpty");

  QORBaseUnknown_Associations map(target);
  LeaveOutKnownFrames(sources, map);
  for (Feature* source : sources) CreateNamedCopy(*source, map);
  for (Feature* source : sources) TurnToCopiedGeometry(*CopyOf(map, *source), map);
  report += SettleAll(sources, map, destinations, places);
  if (withGeometry)
    context.SetMode(QORIIdentifyContext::WithGeometry);
  else
    Spread(sources, map, readings_, IsClicked(destinations), origin_ == &target);
  for (Feature* source : sources)
    if (const QORICutAndPastableAdvanced_var copy = CopyOf(map, *source)) copy->AdvancedUpdate(map, destinations);
  for (Feature* source : sources)
    if (Feature* copy = withGeometry ? CopyOf(map, *source) : nullptr) zeq::StandLikeSource(*copy, *source);
  LetGoOfClipboard(LiveFeaturesFrom(target, first), map);
  Feature::UpdateChanged();
  for (Feature* source : objects_)
    if (Feature* copy = CopyOf(map, *source); copy && readings_.contains(source))
      report += readings_.at(source).PassOn(*copy);
  Feature::UpdateChanged();
  return report + TellTwins(DemandsFrom(target, first), target.AllFeatures()[first - 1]->Number());
}

class PasteContextView : public QORIIdentifyContext {
public:
  static bool Answers(QORBaseUnknown* container) {
    return InSession<PasteContext::State>().copies == QORDocument::Of(container);
  }
  Mode GetMode() override { return InSession<PasteContext::State>().mode; }
};
QOR_EXTENSION(PasteContextView, "QORContainer", QORIIdentifyContext)

}  // namespace host
