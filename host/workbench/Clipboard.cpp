#include "workbench/Clipboard.h"

#include <algorithm>
#include <optional>

#include "annotation/SetStore.h"
#include "component/Catalogues.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "constructed/ConstructedStore.h"
#include "geometry/ElementStore.h"
#include "model/Attempt.h"
#include "model/ClipSource.h"
#include "model/Copies.h"
#include "model/Path.h"
#include "ttrs/TTRSStore.h"
#include "workbench/PastedCopies.h"
#include "workbench/PlacesOfCopies.h"

namespace host {
namespace {

[[noreturn]] void RefusePaste(const char* key) { QORError::Raise(QORError(key, Clipboard::Catalogue)); }

Features LiveFeaturesFrom(const QORDocument& document, std::size_t first) {
  Features features(document.AllFeatures().begin() + first, document.AllFeatures().end());
  std::erase_if(features, [](Feature* each) { return each->IsNull(); });
  return features;
}

// While a context lives, the copies in its document are told what to do.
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

}  // namespace

QORUnicodeString Clipboard::Tell(const char* key, const Texts& parameters) {
  return QORMsgCatalog::BuildMessage(Catalogue, key, parameters.data(), static_cast<int>(parameters.size())) + "\n";
}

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
    CutOuterLinks(LiveFeaturesFrom(Document(), first));
    Discard(first, Document().AllFeatures().size());
    throw;
  }
  TurnLinksInwards(map, first);
  outerLinks_ = CutOuterLinks(LiveFeaturesFrom(Document(), first));
  Discard(std::exchange(first_, first), first);
  objects_ = std::move(copies);
  selected_.clear();
  for (QORBaseUnknown* object : objects) selected_[object->GetImpl()] = Feature::Of(map.IsAssociatedTo(object));
  origin_ = QORDocument::Of(objects.front());
}

// The document stays open, since closing one costs a look at the whole journal.
void Clipboard::Discard(std::size_t first, std::size_t end) {
  while (end > first) Document().AllFeatures()[--end]->Remove();
}

// Geometry first, then the supports and constructed geometry that came along, then the rest, each after what it hangs
// on. The label of a capture stands in a view of the other copies, so captures come last.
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

Clipboard::PastePlaces Clipboard::PlacesBesideOriginals(const PasteTarget& target) const {
  PastePlaces places;
  if (!target.isOrigin || !target.destinations || target.destinations->Size() != std::ssize(selected_)) return places;
  for (const QORPathElement_var path : *target.destinations) {
    const auto original = selected_.find(path->GetLeaf()->GetImpl());
    if (original == selected_.end()) return {};
    places[original->second].Append(path);
  }
  return places;
}

QORUnicodeString Clipboard::SettleAll(Features& sources, QORBaseUnknown_Associations& map,
                                      const PasteTarget& target) const {
  const PastePlaces places = PlacesBesideOriginals(target);
  QORUnicodeString report;
  std::optional<QORError> refusal;
  Features leftOut;
  const auto objectionTo = [&](Feature& source, Feature& copy) {
    const Feature* master = zeq::PositionMasterOf(source);
    if (std::ranges::count(leftOut, master)) return Tell("LeftWith", {source.DisplayName(), master->DisplayName()});
    const auto own = places.find(&source);
    try {
      QORAttempt attempt;
      Settle(copy, map, own == places.end() ? target.destinations : &own->second);
      attempt.KeepIf(S_OK);
      return QORUnicodeString();
    } catch (const QORError& error) {
      if (!refusal) refusal = error;
      return Tell("Refused", {source.DisplayName(), error.GetNLSMessage()});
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

QORUnicodeString Clipboard::Paste(QORDocument& document, QORICutAndPastable::Destinations destinations) {
  if (objects_.empty()) RefusePaste("ClipboardEmpty");
  Features sources = InOrderOfPaste();
  const bool withGeometry = std::ranges::any_of(sources, IsSupport);
  const PasteTarget target{document, destinations, origin_ == &document};
  PasteContext context(document, withGeometry ? QORIIdentifyContext::StaysRaw : QORIIdentifyContext::OnDestinations);
  const std::size_t first = document.AllFeatures().size();
  const LentLinks links(outerLinks_, LiveFeaturesFrom(*document_, first_), target);
  if (links.lackGeometry) RefusePaste("GeometryIncomplete");
  if (links.emptyCapture) RefusePaste("CaptureEmpty");

  QORBaseUnknown_Associations map(document);
  LeaveOutKnownFrames(sources, map);
  for (Feature* source : sources) CreateNamedCopy(*source, map);
  for (Feature* source : sources) TurnToCopiedGeometry(*CopyOf(map, *source), map);
  const QORUnicodeString report = SettleAll(sources, map, target);
  if (withGeometry) context.SetMode(QORIIdentifyContext::WithGeometry);
  for (Feature* source : sources)
    if (const QORICutAndPastableAdvanced_var copy = CopyOf(map, *source)) copy->AdvancedUpdate(map, destinations);
  withGeometry ? DrawLikeSources(sources, map) : PlaceCopies(sources, map, target);
  LetGoOfClipboard(LiveFeaturesFrom(document, first), map);
  Feature::UpdateChanged();
  return report;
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
