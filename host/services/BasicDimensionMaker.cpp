#include "services/BasicDimensionMaker.h"

#include "annotation/DimensionDisplays.h"
#include "annotation/DimensionLimits.h"
#include "annotation/DimensionStore.h"
#include "annotation/Set.h"
#include "annotation/SetStore.h"
#include "annotation/ToleranceStore.h"
#include "annotation/View.h"
#include "drafting/DimensionDrawingStore.h"
#include "model/Attempt.h"
#include "services/Placement.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using namespace zeq;

// A dimension holds on one surface: of a slot, neither side is what the tolerance locates.
bool CanCarryDimension(Feature* ttrs) { return ttrs && !ttrs->Get(ttrs::Composite) && !HasLostGeometry(*ttrs); }

Features DatumSupportsOf(const Feature& annotation) {
  const Feature* frame = annotation.Is(ReferenceFrameType) ? &annotation : annotation.Get(ReferenceFrame);
  Features supports;
  if (!frame) return supports;
  for (const ChildrenKey* box : Boxes)
    for (const Feature* label : frame->Items(*box))
      if (const Feature* datum = label->Get(NamedDatum)) supports.push_back(MainSupportOf(*datum));
  std::erase_if(supports, std::not_fn(CanCarryDimension));
  return supports;
}

Features MembersOf(Feature* support) {
  Features members = TypicalMemberOf(support) == support ? Features{support} : support->Get(TTRSComponents);
  std::erase_if(members, std::not_fn(CanCarryDimension));
  return members;
}

bool IsListed(const Feature& annotation, const Features& pair) {
  return std::ranges::any_of(annotation.Items(BasicDimensions), [&](const Feature* dimension) {
    const Feature* support = MainSupportOf(*dimension);
    return support && std::ranges::is_permutation(support->Items(TTRSComponents), pair);
  });
}

bool IsImplied(const Feature& drawing) {
  const double value = MeasuredValueOf(drawing);
  return MeasureOf(drawing) == Measure::Angle ? std::abs(value - QORPI / 2) < QORFunctionEpsg()
                                              : value < QORGetDefaultTolerance().distance;
}

// The view stands across the axis, so that both coordinates of a hole can be read in it.
Feature* ViewFor(Feature& dimension, const Shape& located, bool acrossAxis) {
  if (acrossAxis) {
    for (const Feature* view : dimension.Father()->Items(Views))
      if (Feature* drafting = view->Get(DraftingView);
          drafting && drafting->Get(DraftingPlane).GetNormal().IsParallel(located.Direction()))
        return drafting;
    return CreateView(*dimension.Father(), located.frame, QORZEQFrontView).Get(DraftingView);
  }
  QORPlace place;
  if (const auto placement = QORService<QORIZEQPlacement>())
    placement->PlaceAnnotation(QORIZEQ_var(&dimension), {located.Centre()}, false, place);
  return Feature::Of(place.draftingView);
}

void Add(Feature& annotation, const Features& pair, QORDrwDimType type, QORDrwDimMeasuringMode mode) {
  QORAttempt attempt;
  Feature& dimension = CreateAnnotation(*annotation.Father(), BasicDimensionType, [&](Feature& each) {
    SetTypeOfDimension(each, type == QORDrwDimAngle ? QORZEQAngularDimension : QORZEQLinearDimension);
    each.Set(Supports, {FindOrMakeTTRS(*each.Document(), pair)});
  });
  const Shape located = ShapesOf(*pair.back()).front();
  Feature* view = ViewFor(dimension, located, mode != QORDrwDimAutomatic && located.HasAxis());
  if (!view || !DrawDimension(dimension, *view, type, {.measuringMode = mode}) || IsImplied(*dimension.Get(Drawing)))
    return;
  annotation.Append(BasicDimensions, &dimension);
  attempt.KeepIf(S_OK);
}

void Locate(Feature& annotation, Feature* from, Feature* to, bool cartesian) {
  if (from == to || IsListed(annotation, {from, to})) return;
  const Shape first = ShapesOf(*from).front(), second = ShapesOf(*to).front();
  if (!FigureOf(Measure::Distance, {{first}, {second}}))
    return Add(annotation, {from, to}, QORDrwDimAngle, QORDrwDimAutomatic);
  if (!cartesian || first.Is(Shape::Kind::Plane) || second.Is(Shape::Kind::Plane))
    return Add(annotation, {from, to}, QORDrwDimDistance, QORDrwDimAutomatic);
  for (const auto mode : {QORDrwDimHorizontal, QORDrwDimVertical}) Add(annotation, {from, to}, QORDrwDimDistance, mode);
}

}  // namespace

class BasicDimensionMaker : public QORIXOVBasicDimensionMaker {
public:
  HRESULT CreateBasicDimensions(QORIZEQ* object, bool cartesian) override {
    const QORIZEQSetServices_var set = Ask(object, &QORIZEQ::GetSet);
    if (!set || FAILED(set->PrepareBasicDimensions(object))) return E_FAIL;
    Feature& annotation = *Feature::Of(object);
    const Features datums = DatumSupportsOf(annotation);
    const bool isFrame = annotation.Is(ReferenceFrameType);
    const Features located = isFrame ? datums : MembersOf(MainSupportOf(annotation));

    // In cartesian coordinates a pattern is a chain that begins at the datums; else each member has its own radius.
    for (std::size_t each = 0; each < located.size(); ++each) {
      for (Feature* datum : datums)
        if (each == 0 || isFrame || (!cartesian && ClassOf(datum) != QORClassPlanar))
          Locate(annotation, datum, located[each], cartesian);
      if (each > 0) Locate(annotation, located[each - 1], located[each], cartesian);
    }
    annotation.Announce(Change::Modified);
    return S_OK;
  }
};
QOR_SERVICE(BasicDimensionMaker, QORIXOVBasicDimensionMaker)

}  // namespace host
