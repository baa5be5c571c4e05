#include "services/ContentCopy.h"

#include <memory>

#include "annotation/Standards.h"
#include "annotation/ToleranceStore.h"
#include "annotation/View.h"
#include "component/Registration.h"
#include "constructed/ConstructedStore.h"
#include "drafting/DraftingStore.h"
#include "geometry/ProductStore.h"
#include "model/Path.h"
#include "services/SetCopy.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// A copy whose TTRS are found by somebody else.
class GuidedCopy : public SetCopy {
public:
  GuidedCopy(Feature& set, const QORMathTransformation& placement, const QORPathElement* context,
             QORIZEQContentCopy::Mapping mapping)
      : SetCopy(set, {.move = placement}),
        sharesGeometry_(context),
        instance_(context ? InstanceIn(*context) : nullptr),
        mapping_(std::move(mapping)) {}

  using SetCopy::CopyDrawing;
  using SetCopy::CopyLinksOfMember;
  using SetCopy::Like;

  void Pair(const Feature& source, Feature& copy) { likes_[&source] = &copy; }

  // The elements of source and copy are paired too, for the ends of dimensions.
  Feature* Complete(Feature& source, Feature* plain) {
    Feature* like = SettleTTRS(source, plain);
    CopyRespecification(source, like);
    const Features rges = RGEsOf(source), likeRGEs = RGEsOf(*like);
    for (std::size_t each = 0; each < rges.size(); ++each) {
      Feature *element = rges[each]->Get(RGEElement),
              *other = likeRGEs[std::min(each, likeRGEs.size() - 1)]->Get(RGEElement);
      if (element && other && elements_.try_emplace(element, other).second && !sharesGeometry_)
        PairGeometry(*element, {other});
    }
    return like;
  }

  Feature& CreateLike(const Feature& source) {
    Feature& copy = Copy(source);
    const bool isView = copy.Is(zeq::ViewType);
    if (isView) PlaceView(source, copy);
    TurnDirections(copy);
    set_.Append(isView ? zeq::Views : zeq::Annotations, &copy);
    copy.Announce(Change::Created);
    return copy;
  }

  void Fill(const Feature& source, Feature& copy) {
    const QORUnicodeString name = copy.Get(Alias);
    const int instance = copy.Get(zeq::Instance), code = copy.Get(zeq::ToleranceCode);
    CopyValues(source, copy);
    copy.Set(Alias, name);
    copy.Set(zeq::Instance, instance);
    copy.Set(zeq::ToleranceCode, code);
    if (copy.Is(zeq::CaptureType)) SettleCapture(copy);
  }

private:
  Feature* LikeTTRS(Feature& ttrs) override {
    return ttrs.Ancestor(ConstructedType) ? SetCopy::LikeTTRS(ttrs) : Feature::Of(mapping_(QORITTRS_var(&ttrs)));
  }

  Features LikeInPart(Feature& feature) override {
    if (!sharesGeometry_) return elements_.contains(&feature) ? Features{elements_.at(&feature)} : Features();
    Feature* seen = instance_ ? SeenThroughInstance(feature) : &feature;
    return seen ? Features{likes_[&feature] = seen} : Features();
  }

  bool HasAxesOfOriginal(Feature& like) const override { return !sharesGeometry_ && SetCopy::HasAxesOfOriginal(like); }

  // A connector leads through an instance of the source's own product.
  Feature* SeenThroughInstance(Feature& feature) const {
    if (!feature.Is(ConnectorType)) return feature.Is(ShapedType) ? &ConnectorOf(feature, *instance_) : &feature;
    Feature *element = feature.Get(connector::Element), *inner = feature.Get(connector::Instance);
    Feature* instance = inner ? InstanceWithin(*instance_, *inner) : nullptr;
    return element && instance ? &ConnectorOf(*element, *instance) : nullptr;
  }

  const bool sharesGeometry_;
  Feature* const instance_;
  const QORIZEQContentCopy::Mapping mapping_;
  std::unordered_map<const Feature*, Feature*> elements_;
};

}  // namespace

class QORZEQContentCopy : public QORIZEQContentCopy {
public:
  HRESULT Begin(QORIXOVSet* target, const QORMathTransformation& placement, const QORPathElement* context,
                Mapping mapping) override {
    Feature* set = Feature::Of(target, zeq::SetType);
    copy_ = set && mapping ? std::make_unique<GuidedCopy>(*set, placement, context, std::move(mapping)) : nullptr;
    return OkIf(copy_ != nullptr);
  }

  HRESULT PairViews(QORIZEQView* original, QORIZEQView* copy) override {
    return With(original, copy, [&](Feature& from, Feature& to) { return copy_->Pair(from, to), S_OK; });
  }
  HRESULT CompleteTTRS(QORITTRS* original, QORITTRS* plain, QORITTRS** completed) override {
    return With(original, plain,
                [&](Feature& from, Feature& to) { return Give(completed, copy_->Complete(from, &to)); });
  }
  HRESULT CopyConstructed(QORBaseUnknown* original, QORBaseUnknown** copy) override {
    Feature* source = Feature::Of(original);
    const bool isConstructed = copy_ && source && (source->Is(ConstructedType) || source->Ancestor(ConstructedType));
    return Give(copy, isConstructed ? copy_->Like(source) : nullptr);
  }

  HRESULT CreateLike(QORBaseUnknown* original, QORBaseUnknown** copy) override {
    const Feature* source = Feature::Of(original);
    const bool isMember = copy_ && source && (source->Is(zeq::AnnotationType) || source->Is(zeq::ViewType));
    return Give(copy, isMember ? &copy_->CreateLike(*source) : nullptr);
  }
  HRESULT CopyValues(QORBaseUnknown* original, QORBaseUnknown* copy) override {
    return With(original, copy, [&](Feature& from, Feature& to) {
      return &from.Type() == &to.Type() ? (copy_->Fill(from, to), S_OK) : E_FAIL;
    });
  }
  HRESULT CopyDrawing(QORBaseUnknown* drawing, QORBaseUnknown* copy, QORIZEQView* view) override {
    const Feature* source = DrawingBehind(drawing);
    return !source ? E_FAIL : With(copy, view, [&](Feature& shower, Feature& in) {
      shower.Set(zeq::Drawing, &copy_->CopyDrawing(*source, in));
      return S_OK;
    });
  }
  HRESULT CopyLinks(QORBaseUnknown* original, QORBaseUnknown* copy) override {
    return With(original, copy, [&](Feature& from, Feature& to) { return OkIf(copy_->CopyLinksOfMember(from, to)); });
  }
  bool HasLostModifier(QORBaseUnknown* original, QORBaseUnknown* copy) override {
    return SUCCEEDED(With(original, copy,
                          [](const Feature& from, const Feature& to) { return OkIf(zeq::HasLostModifier(to, from)); }));
  }

private:
  template <class Act>
  HRESULT With(QORBaseUnknown* first, QORBaseUnknown* second, Act act) {
    return copy_ && Feature::Of(first) && Feature::Of(second) ? act(*Feature::Of(first), *Feature::Of(second)) : E_FAIL;
  }

  std::unique_ptr<GuidedCopy> copy_;
};
QOR_COMPONENT(QORZEQContentCopy, QORIZEQContentCopy)

}  // namespace host
