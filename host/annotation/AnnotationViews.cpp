// What every annotation answers, and what captures share with them.

#include <ranges>

#include "annotation/Annotation.h"
#include "annotation/CountedFeatures.h"
#include "annotation/DimensionDisplays.h"
#include "annotation/DimensionStore.h"
#include "annotation/MemberView.h"
#include "annotation/SetStore.h"
#include "annotation/Traits.h"
#include "annotation/View.h"
#include "command/Behaviours.h"
#include "component/Registration.h"
#include "drafting/DrawingDepth.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// A capture is drawable only while it has a drawing.
bool IsDrawable(QORBaseUnknown* object) {
  const Feature* feature = Feature::Of(object);
  return feature->Is(AnnotationType) || feature->Get(Drawing);
}

Feature* DraftingViewOf(const Feature& drawable) {
  return drawable.Get(Drawing) ? drawable.Get(Drawing)->Father() : nullptr;
}

void FollowLinksOf(const Feature& drawable) {
  if (Feature* drawing = drawable.Get(Drawing)) FollowLinks(*drawing);
}

}  // namespace

class AnnotationView : public MemberView, public QORIZEQ, public QORIZEQSingleTTRS, public QORIZEQRelatedItems {
public:
  HRESULT SetTTRSList(QORITTRSList* list) override {
    const Features supports = FeaturesOf(list);
    const auto isForeign = [&](const Feature* support) { return support->Document() != Self().Document(); };
    if (!list || supports.size() != list->Items().size() || std::ranges::any_of(supports, isForeign)) return E_FAIL;
    return Modify([&] {
      PutOn(Self(), supports);
      CountFeatures(Self());
    });
  }
  HRESULT GetTTRSList(QORITTRSList** list) override { return Read(Supports, list); }
  HRESULT GetTTRS(QORITTRS** ttrs) override { return Give(ttrs, MainSupportOf(Self())); }
  HRESULT GetSet(QORBaseUnknown** set) override { return Give(set, Self().Father()); }
  HRESULT SetFlag(bool flag) override { return Store(Flag, flag); }
  HRESULT GetFlag(bool* flag) override { return Read(Flag, flag); }
  HRESULT GetRelatedItems(QORIZEQList** items) override { return Read(RelatedItems, items); }
};
QOR_EXTENSION(AnnotationView, "QORZEQAnnotation", QORIZEQ, QORIZEQSingleTTRS, QORIZEQRelatedItems)

class DrawableView : public MemberView, public QORIZEQDrawable {
public:
  static bool Answers(QORBaseUnknown* object) { return IsDrawable(object); }

  HRESULT SetDepth(double depth) override {
    if (!std::isfinite(depth)) return E_FAIL;
    Feature* drawing = Self().Get(Drawing);
    if (!drawing) return Store(Depth, depth);
    // First in the plane, because a change of depth makes links hold anew.
    const Features group = WithHanging(*drawing);
    for (Feature* each : group) FollowLinks(*each);
    SetDepthWithSlaves(Self(), DepthShown(*drawing, depth));
    for (Feature* each : group) SettleLinks(*each);
    return S_OK;
  }
  HRESULT GetDepth(double* depth) override { return Read(Depth, depth); }
  int IsDepthFixed() override { return PositionMasterOf(Self()) != nullptr; }

  HRESULT SetRepresentation(QORIDftAnnotation* drawing) override {
    Feature* bare = DrawingBehind(drawing);
    if (!bare || IsForeign(bare)) return E_FAIL;
    return Relocate([&] {
      Self().Set(Drawing, bare);
      CountFeatures(Self());
    });
  }
  HRESULT GetRepresentation(QORIDftAnnotation** drawing) override { return Give(drawing, Self().Get(Drawing)); }

  HRESULT SetSourceDrawing(QORBaseUnknown* drawing) override {
    const Feature* source = DrawingBehind(drawing);
    if (!source || !source->Father()) return E_FAIL;
    return Relocate([&] { Self().Set(Drawing, &DuplicateDrawing(*source, *source->Father())); });
  }
  HRESULT GetSourceDrawing(QORBaseUnknown** drawing) override { return Give(drawing, Self().Get(Drawing)); }

  HRESULT GetView(QORIZEQView** view) override { return Give(view, ViewOf(Self())); }
  HRESULT GetDraftingView(QORIDftView** view) override { return Give(view, DraftingViewOf(Self())); }
  HRESULT GetDraftingObject(QORBaseUnknown** object) override { return Give(object, DraftingViewOf(Self())); }
  HRESULT GetPlane(QORMathPlane* plane) override {
    const Feature* view = DraftingViewOf(Self());
    return view ? GiveValue(plane, view->Get(DraftingPlane).AtDepth(Self().Get(Depth))) : E_FAIL;
  }

  HRESULT SetReal(double value) override { return Store(FurtherReal, value); }
  HRESULT GetReal(double* value) override { return Read(FurtherReal, value); }

private:
  // A change of plane: the drawing stays where it is, and its leader ends follow.
  template <class Write>
  HRESULT Relocate(Write write) {
    return Modify([&] {
      write();
      if (Feature* drawing = Self().Get(Drawing)) SettleLinks(*drawing);
    });
  }
};
QOR_EXTENSION(DrawableView, "QORZEQDrawable", QORIZEQDrawable)

class PermissionsView : public MemberView,
                        public QORIZEQPermissions,
                        public QORIZEQManipRestriction,
                        public QORIEditGuard {
public:
  HRESULT IsModificationAllowed(int* allowed) override { return Has(MayModify, allowed); }
  HRESULT IsEditionAllowed(int* allowed) override { return Has(MayEdit, allowed); }
  bool ForbidsEdition() override { return !(Self().Get(Permissions) & MayEdit); }
  // The dimensions of a projected zone stay with the sketch that they measure.
  HRESULT IsViewTransferAllowed(int* allowed) override {
    return Self().Items(DimensionElements).empty() ? Has(MayTransfer, allowed) : Answer(allowed, 0);
  }
  HRESULT IsRelinkAllowed(int* allowed) override { return Has(MayRelink, allowed); }

  HRESULT SetRestricted(int flag) override { return Store(Restricted, flag != 0); }
  HRESULT GetRestricted(bool* flag) override { return Read(Restricted, flag); }

private:
  HRESULT Has(Permission permission, int* allowed) const {
    return Answer(allowed, (Self().Get(Permissions) & permission) != 0);
  }
};
QOR_EXTENSION(PermissionsView, "QORZEQDrawable", QORIZEQPermissions, QORIZEQManipRestriction, QORIEditGuard)

// Pictures are derived from the store whenever they are asked for, so to show is to bring the store up to date.
class DisplayView : public MemberView, public QORIZEQDisplayUpdate {
public:
  HRESULT Build() override { return Self().Is(AnnotationType) && !Self().Get(Drawing) ? E_FAIL : Show(); }
  HRESULT Show() override {
    Feature::UpdateChanged();
    return S_OK;
  }
  HRESULT Redisplay() override { return Show(); }
  HRESULT Refresh(int contents) override {
    if (const QORIZEQRegenerate_var annotation = contents ? &Self() : nullptr) annotation->Regenerate();
    return Show();
  }
  HRESULT GetEventObject(QORBaseUnknown** object) override {
    return Give(object, Self().Is(SetType) ? &Self() : Self().Father());
  }
};
QOR_EXTENSION(DisplayView, "QORZEQDrawable QORZEQView QORZEQSet", QORIZEQDisplayUpdate)

// The kinds that write their drawing do so in their update.
class RegenerationView : public MemberView, public QORIZEQRegenerate {
public:
  HRESULT Regenerate() override {
    return Modify([&] {
      Self().SetUpToDate(false);
      Feature::UpdateChanged();
    });
  }
};
QOR_EXTENSION(RegenerationView, "QORZEQAnnotation", QORIZEQRegenerate)

// Links find their places on their targets by themselves, so the bracket has nothing to keep until it closes.
class AssociativeView : public MemberView, public QORIZEQAssociativeVisu {
public:
  static bool Answers(QORBaseUnknown* object) { return IsDrawable(object); }

  HRESULT Open(QORITTRS*) override { return OkIf(!IsNull()); }
  HRESULT Close(int) override { return SetMode(1); }
  HRESULT SetMode(int mode) override {
    if (mode) FollowLinksOf(Self());
    return OkIf(!IsNull());
  }

  HRESULT GetMaster(QORBaseUnknown** master, int* byPosition, int* positioned) override {
    if (!master || IsNull()) return E_FAIL;
    const Feature* link = MasterOf(Self()) ? LinkToMaster(*Self().Get(Drawing)) : nullptr;
    Give(master, MasterOf(Self()));
    GiveValue(byPosition, link && link->Is(PositionLinkType));
    GiveValue(positioned, link && link->Father() == Self().Get(Drawing));
    return S_OK;
  }
};
QOR_EXTENSION(AssociativeView, "QORZEQDrawable", QORIZEQAssociativeVisu)

class SlavesView : public MemberView, public QORIZEQSlaveAnnotations {
public:
  HRESULT GetGroup(QORIZEQList** members) override {
    Features group{&Self()};
    for (std::size_t next = 0; next < group.size(); ++next)
      for (Feature* slave : SlavesOf(*group[next]))
        if (PositionMasterOf(*slave) == group[next]) group.push_back(slave);
    return Answer(members, group);
  }
  HRESULT GetSlaveAnnotations(QORIZEQList** slaves) override { return Answer(slaves, SlavesOf(Self())); }
  HRESULT Refresh() override {
    for (const Feature* slave : SlavesOf(Self())) FollowLinksOf(*slave);
    return OkIf(!IsNull());
  }
};
QOR_EXTENSION(SlavesView, "QORZEQAnnotation", QORIZEQSlaveAnnotations)

// Switches the links of an annotation, or of all annotations of a set.
class SubscriberView : public MemberView, public QORIZEQSubscriber {
public:
  HRESULT Subscribe() override { return Switch(true); }
  HRESULT Unsubscribe() override { return Switch(false); }

private:
  HRESULT Switch(bool follows) {
    for (const Feature* annotation : Self().Is(SetType) ? Self().Get(Annotations) : Features{&Self()})
      if (const Feature* drawing = annotation->Get(Drawing))
        for (Feature* link : AllLinksOf(*drawing)) link->Set(LinkFollows, follows);
    return OkIf(!IsNull());
  }
};
QOR_EXTENSION(SubscriberView, "QORZEQAnnotation QORZEQSet", QORIZEQSubscriber)

class AssociatedAnnotationsView : public MemberView, public QORIZEQAssociatedAnnotations {
public:
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->HasBlock(AssociatedAnnotationsBlock); }

  HRESULT SetAnnotations(QORIZEQList* list) override {
    return Modify([&] {
      Self().Set(AssociatedAnnotations, FeaturesOf(list));
      if (!Self().Find(AssociatedAnnotations)) Self().RemoveBlock(AssociatedAnnotationsBlock);
    });
  }
  HRESULT GetAnnotations(QORIZEQList** list) override { return Read(AssociatedAnnotations, list); }
};
QOR_EXTENSION(AssociatedAnnotationsView, "QORZEQAnnotation", QORIZEQAssociatedAnnotations)

class DefaultAnnotationView : public MemberView, public QORIZEQDefaultAnnotation {
public:
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->HasBlock(DefaultAnnotationBlock); }

  HRESULT GetAutomaticFlag(int* flag) override { return Read(Automatic, flag); }
  HRESULT SetAutomaticFlag(int flag) override { return Store(Automatic, flag != 0); }
  // The annotation stays on its first surface.
  HRESULT RemoveDefaultBehavior() override {
    return Modify([&] {
      const Features surfaces = Self().Get(Supports);
      if (surfaces.size() > 1) PutOn(Self(), {surfaces.front()});
      for (Feature* surface : surfaces | std::views::drop(1)) ReleaseTTRS(*surface);
      if (Feature* radius = Self().Get(DefaultRadius)) radius->Remove();
      Self().Set(Automatic, false);
      Self().Set(Family, 0);
      Self().RemoveBlock(DefaultAnnotationBlock);
    });
  }
};
QOR_EXTENSION(DefaultAnnotationView, "QORZEQAnnotation", QORIZEQDefaultAnnotation)

class DisplayOwnerView : public MemberView, public QORIZEQDimVisuOwner {
public:
  // The size of a feature of size: the distance of a slot's two planes, else a diameter.
  HRESULT GetPossibleDisplay(int* possible, int* type, int* subtype) override {
    Feature* support = MainSupportOf(Self());
    const int canonicity = CanonicityOf(support);
    const bool isRound = canonicity == QORCanonicityCylindricalPinHole || canonicity == QORCanonicitySphere;
    const bool hasSize = IsFeatureOfSize(support) && (isRound || canonicity == QORCanonicityTabSlot);
    GiveValue(type, hasSize ? QORZEQLinearDimension : QORZEQUndefinedDimension);
    GiveValue(subtype, isRound ? QORZEQDiameterSubType : QORZEQDistanceSubType);
    return Answer(possible, hasSize);
  }
};
QOR_EXTENSION(DisplayOwnerView, "QORZEQWithLeaders", QORIZEQDimVisuOwner)

class DisplayListView : public MemberView, public QORIZEQDisplayList {
public:
  static bool Answers(QORBaseUnknown* object) {
    const Feature& annotation = *Feature::Of(object);
    return annotation.Is(WithLeadersType) || !OwnersOfDisplay(annotation).empty();
  }

  HRESULT GetDisplayList(QORIZEQList** list) override {
    return Answer(list, Self().Is(WithLeadersType) ? DisplaysOf(Self()) : OwnersOfDisplay(Self()));
  }
};
QOR_EXTENSION(DisplayListView, "QORZEQAnnotation", QORIZEQDisplayList)

}  // namespace host::zeq
