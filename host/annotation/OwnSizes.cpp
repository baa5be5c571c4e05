#include "annotation/OwnSizes.h"

#include <algorithm>
#include <optional>

#include "annotation/AnnotationStore.h"
#include "drafting/TextStore.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "geometry/ThreadStore.h"
#include "parameters/ParameterStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

struct Size {
  QORUnicodeString name;  // the same for any feature
  Feature* parameter;
  Feature* instance;
};

void AddSizesOf(const Feature& maker, const QORUnicodeString& prefix, Feature* instance, std::vector<Size>& sizes) {
  for (Feature* each : maker.Owned())
    if (each->Is(ParameterType)) sizes.push_back({prefix + each->Name(), each, instance});
}

std::vector<Size> SizesUnder(const Feature& annotation) {
  std::vector<Size> sizes;
  Feature* support = MainSupportOf(annotation);
  for (const Feature* rge : support ? RGEsOf(*support) : Features()) {
    const Referent referent = Referent::Of(*rge);
    if (referent.IsLost()) continue;
    Feature* element = referent.elements.front();
    if (const Feature* maker = MakerOf(&OriginalOf(*element))) AddSizesOf(*maker, "", referent.instance, sizes);
    if (const std::optional<Thread> thread = ThreadOf(element))
      AddSizesOf(*thread->feature, "Thread ", referent.instance, sizes);
  }
  return sizes;
}

}  // namespace

Features TextLinksOf(const Feature& annotation) {
  const Feature* text = Feature::Of(annotation.Get(Drawing), TextDrawingType);
  return text ? LinksOfText(*text) : Features();
}

void NoteOwnSizes(const Feature& annotation) {
  const Features links = TextLinksOf(annotation);
  if (links.empty()) return;
  const std::vector<Size> sizes = SizesUnder(annotation);
  for (Feature* link : links) {
    const auto own = std::ranges::find(sizes, ParameterOf(*link), &Size::parameter);
    if (own != sizes.end()) link->Set(OwnSizeShown, own->name);
  }
}

void TellOwnSizes(const Feature& annotation) {
  const Features links = TextLinksOf(annotation);
  if (links.empty()) return;
  const std::vector<Size> sizes = SizesUnder(annotation);
  for (Feature* link : links) {
    const auto own = std::ranges::find(sizes, link->Get(OwnSizeShown), &Size::name);
    if (own == sizes.end()) continue;
    ShowInstead(*link, ElementIn(own->instance, *own->parameter));
  }
}

}  // namespace host::zeq
