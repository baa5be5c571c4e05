#include "workbench/Reading.h"

#include <algorithm>

#include "annotation/DimensionLimits.h"
#include "annotation/ToleranceStore.h"
#include "component/Catalogues.h"
#include "drafting/TextStore.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "parameters/ParameterStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"
#include "workbench/Clipboard.h"

namespace host {
namespace {

QORUnicodeString Tell(const char* key, const Texts& parameters) {
  return QORMsgCatalog::BuildMessage(Clipboard::Catalogue, key, parameters.data(),
                                     static_cast<int>(parameters.size())) +
         "\n";
}

QORUnicodeString WrittenOn(const Feature& annotation) {
  const Feature* drawing = annotation.Get(zeq::Drawing);
  return drawing ? TextOfDrawing(*drawing) : QORUnicodeString();
}

Features TextLinksOf(const Feature& annotation) {
  const Feature* text = Feature::Of(annotation.Get(zeq::Drawing), TextDrawingType);
  return text ? LinksOfText(*text) : Features();
}

// What made and threaded the geometry on which an annotation stands.
struct Ground {
  const Feature* feature;
  Feature* instance;
};

std::vector<Ground> GroundsOf(const Feature& annotation) {
  std::vector<Ground> grounds;
  Feature* support = zeq::MainSupportOf(annotation);
  for (const Feature* rge : support ? RGEsOf(*support) : Features()) {
    const Referent referent = Referent::Of(*rge);
    if (referent.IsLost()) continue;
    Feature* element = referent.elements.front();
    if (const Feature* maker = MakerOf(&OriginalOf(*element))) grounds.push_back({maker, referent.instance});
    if (const std::optional<Thread> thread = ThreadOf(element)) grounds.push_back({thread->feature, referent.instance});
  }
  return grounds;
}

const LinkKey* KeyOf(const Feature& parameter, const Feature& owner) {
  for (const auto& [key, value] : owner.Attributes())
    if (key->sort == Key::Sort::Part && std::get<Feature*>(value) == &parameter)
      return static_cast<const LinkKey*>(key);
  return nullptr;
}

// In a frame, all that belongs to a value or a datum is set apart: one that says less has fewer such parts.
std::ptrdiff_t PartsOf(const QORUnicodeString& frame) {
  return std::ranges::count_if(frame.Wide(), [](wchar_t each) { return each == L' ' || each == L'|'; });
}

QORUnicodeString LetGoOfClass(Feature& dimension) {
  if (!zeq::HasClassWithoutSize(dimension) && !zeq::HasClassOfOtherSide(dimension)) return {};
  const QORUnicodeString name = TextOf(dimension.Get(zeq::TabulatedValue));
  zeq::GiveLimits(dimension, {});
  return Tell("ClassLeft", {dimension.DisplayName(), name});
}

}  // namespace

Reading::Reading(const Feature& annotation) : text_(WrittenOn(annotation)) {
  const std::vector<Ground> grounds = GroundsOf(annotation);
  for (const Feature* link : TextLinksOf(annotation)) {
    const Feature* parameter = ParameterOf(*link);
    Size& size = sizes_.emplace_back(parameter, nullptr);
    for (const Ground& ground : grounds)
      if (parameter && !size.own) size.own = KeyOf(*parameter, *ground.feature);
  }
}

QORUnicodeString Reading::PassOn(Feature& copy) const {
  if (copy.Is(zeq::DimensionType)) return LetGoOfClass(copy);
  if (copy.Is(zeq::ToleranceType) && PartsOf(WrittenOn(copy)) < PartsOf(text_))
    return Tell("SaysLess", {copy.DisplayName(), text_, WrittenOn(copy)});

  bool isWhole = true;
  const Features links = TextLinksOf(copy);
  for (std::size_t each = 0; each < std::min(links.size(), sizes_.size()); ++each) {
    for (const Ground& ground : sizes_[each].own ? GroundsOf(copy) : std::vector<Ground>())
      if (Feature* size = ground.feature->Get(*sizes_[each].own))
        ShowInstead(*links[each], ground.instance ? ConnectorOf(*size, *ground.instance) : *size);
    isWhole &= !sizes_[each].isLive || ParameterOf(*links[each]);
  }
  return isWhole ? QORUnicodeString() : Tell("SizeLeft", {copy.DisplayName()});
}

}  // namespace host
