#include "services/MemberCopy.h"

#include "annotation/DeviationStore.h"
#include "annotation/DimensionStore.h"
#include "annotation/ToleranceStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DittoStore.h"
#include "drafting/LeaderStore.h"
#include "model/CatalogDocument.h"
#include "model/Copies.h"
#include "ttrs/SidesOfPrism.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

bool IsContentOfView(const Key* key) { return key == &DrawingsOfView || key == &SketchesOfView; }

bool IsLink(const Key* key) { return key->sort == Key::Sort::Link || key->sort == Key::Sort::Links; }

// A leader may end in the air, and a width lie in no such hole; a tolerance can't do without its supports or its frame.
bool IsNeeded(const Key* key, const Feature& target) {
  if (key == &LinkTarget || key == &LinkedTTRS || key == &zeq::MeasuredHole) return false;
  return target.Is(TTRSType) || key == &zeq::ReferenceFrame || key == &zeq::FrameDatums || key == &zeq::DatumLabel ||
         key == &dimend::Element || key == &zeq::statistical::Point;
}

}  // namespace

Feature& MemberCopy::Copy(const Feature& source) {
  Feature& copy = Feature::Create(document_, source.Type());
  CopyValues(source, copy);
  if (copy.Is(zeq::AnnotationType)) copy.Set(zeq::Instance, static_cast<int>(copy.Number()));
  return copy;
}

void MemberCopy::CopyValues(const Feature& source, Feature& copy) {
  likes_[&source] = &copy;
  for (const auto& [key, value] : std::vector(copy.Attributes()))
    if (!key->Owns() && !IsLink(key) && !source.Find(*key)) copy.Write(*key, Value());
  for (const auto& [key, value] : source.Attributes()) {
    if (IsLink(key) || IsContentOfView(key)) continue;
    if (!key->Owns()) copy.Write(*key, value);
    for (const Feature* owned : TargetsOf(value)) {
      if (key->IsList())
        copy.Append(static_cast<const ListKey&>(*key), &Copy(*owned));
      else if (Feature* present = copy.Get(static_cast<const LinkKey&>(*key)))
        CopyValues(*owned, *present);
      else
        copy.Set(static_cast<const LinkKey&>(*key), &Copy(*owned));
    }
  }
}

bool MemberCopy::CopyLinks(const Feature& source, Feature& copy) {
  bool isWhole = true;
  for (const auto& [key, value] : source.Attributes()) {
    if (value.index() == 0 || IsContentOfView(key)) continue;
    Features likes;
    for (Feature* target : TargetsOf(value)) {
      Feature* like = Like(target);
      if (like) likes.push_back(like);
      isWhole &= like ? !key->Owns() || CopyLinks(*target, *like) : !IsNeeded(key, *target);
    }
    if (key->sort == Key::Sort::Links) copy.Set(static_cast<const ListKey&>(*key), likes);
    if (key->sort == Key::Sort::Link) copy.Set(static_cast<const LinkKey&>(*key), likes.empty() ? nullptr : likes[0]);
  }
  return isWhole;
}

void MemberCopy::Renumber(Feature& copy) {
  const std::optional<QORUnicodeString> stem = StemOfNumbered(copy.Get(Alias));
  if (!stem) return;
  copy.Set(Alias, {});
  copy.NameAfter(*stem);
}

void MemberCopy::PairParameters(const Feature& source, const Feature& like) {
  const SidesOfPrism sides(source), likeSides(like);
  for (const auto& [key, value] : source.Attributes())
    if (key->sort == Key::Sort::Part && value.index() != 0)
      likes_[std::get<Feature*>(value)] = like.Get(sides.LikeOn(likeSides, static_cast<const PartKey&>(*key)));
}

Feature* MemberCopy::Like(Feature* source) {
  if (!source) return nullptr;
  if (const auto known = likes_.find(source); known != likes_.end()) return Feature::Of(known->second);
  if (source->Is(TTRSType)) return LikeTTRS(*source);
  if (source->Is(RGEType)) {
    Feature* element = Like(source->Get(RGEElement));
    return element ? &FindOrMakeRGE(*element) : nullptr;
  }
  if (Is<QORICatalogDescription>(source)) return source;
  if (source->Is(DittoType)) {
    Feature& copy = Copy(*source);
    zeq::DittoSketchOf(set_).Append(DittosOfSketch, &copy);
    return &copy;
  }
  const Features elements = LikeElements(*source);
  return elements.empty() ? nullptr : elements.front();
}

Feature* MemberCopy::LikeTTRS(Feature& ttrs) {
  const bool isComposite = ttrs.Get(ttrs::Composite);
  Features components;
  for (Feature* component : ttrs.Items(TTRSComponents)) {
    Feature* element = component->Get(RGEElement);
    const Features likes = isComposite ? Features{Like(component)} : element ? LikeElements(*element) : Features();
    if (likes.empty() || !likes.front()) return nullptr;
    components.insert(components.end(), likes.begin(), likes.end());
  }
  return SettleTTRS(ttrs, isComposite ? FindOrMakeTTRS(document_, components, ttrs.Get(ttrs::Kind))
                                      : FindOrMakeFlatTTRS(document_, components));
}

Feature* MemberCopy::SettleTTRS(Feature& source, Feature* plain) {
  if (!plain) return nullptr;
  Feature* derived = source.Get(ttrs::Kind) != QORKindDerived ? nullptr
                     : source.Get(ttrs::Composite)
                         ? FindOrMakeTTRS(document_, plain->Get(TTRSComponents), QORKindDerived)
                         : FindOrMakeSupportOf(*plain);
  Feature* like = likes_[&source] = derived ? derived : plain;
  settled_.insert(like);
  if (!settled_.contains(plain)) ReleaseTTRS(*plain);
  if (!like->Get(LinkedTTRS) && source.Get(LinkedTTRS)) {
    like->Set(LinkedTTRS, Like(source.Get(LinkedTTRS)));
    if (like->Get(LinkedTTRS)) like->Set(ttrs::LinkState, source.Get(ttrs::LinkState));
  }
  return like;
}

}  // namespace host
