#include "knowledge/FormerDimensions.h"

#include <algorithm>
#include <utility>

#include "annotation/CaptureContents.h"
#include "annotation/DimensionStore.h"
#include "annotation/ToleranceStore.h"
#include "constructed/ConstructedStore.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "knowledge/ExactDimensions.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Of the same elements, in one view.
bool SaysTheLike(const Feature& former, const Feature& made) {
  const Feature *before = former.Get(zeq::Drawing), *now = made.Get(zeq::Drawing);
  const Feature *support = zeq::MainSupportOf(former), *other = zeq::MainSupportOf(made);
  if (!before || !support || before->Father() != now->Father() || MeasureOf(*before) != MeasureOf(*now)) return false;
  return support == other ||
         (support->Get(ttrs::Composite) &&
          std::ranges::is_permutation(support->Items(TTRSComponents), other->Items(TTRSComponents)));
}

double AlignmentOf(const Feature& made, const Feature& former) {
  const auto before = FigureOf(*former.Get(zeq::Drawing)), now = FigureOf(*made.Get(zeq::Drawing));
  return before && now ? std::abs(before->inPlane * now->inPlane) : 0;
}

// It measures what the new one does, and stands where that stands.
void MeasureLike(Feature& dimension, Feature& made) {
  Feature &drawing = *dimension.Get(zeq::Drawing), &model = *made.Get(zeq::Drawing);
  for (const PartKey& end : dim::Ends) {
    if (Feature* former = drawing.Get(end)) former->Remove();
    drawing.Set(end, model.Get(end));
  }
  for (const Key* key : std::initializer_list<const Key*>{&dim::Type, &dim::Mode, &dim::Direction, &dim::Sector,
                                                          &dim::ValueOffset, &DrawingPosition})
    drawing.Write(*key, model.Find(*key) ? *model.Find(*key) : Value());
  Feature& support = *zeq::MainSupportOf(dimension);
  dimension.Set(zeq::Supports, made.Get(zeq::Supports));
  ReleaseSupport(support);
  dimension.Set(zeq::Depth, made.Get(zeq::Depth));
  ForgetPutByHand(drawing);
  RememberFigure(drawing);
}

// Null when there is none.
Feature* FormerLike(const Feature& made, Features former) {
  std::erase_if(former, [&](const Feature* each) {
    return !each->PointedAtBy(zeq::BasicDimensions).empty() || !SaysTheLike(*each, made);
  });
  const auto best = std::ranges::max_element(former, {}, [&](const Feature* each) { return AlignmentOf(made, *each); });
  return best == former.end() ? nullptr : *best;
}

void KeepInPlaceOf(Feature*& made, Feature& former, Feature& annotation) {
  MeasureLike(former, *made);
  Features listed = annotation.Get(zeq::BasicDimensions);
  std::ranges::replace(listed, made, &former);
  annotation.Set(zeq::BasicDimensions, listed);
  std::exchange(made, &former)->Remove();
}

bool ShowsAny(const Features& annotations, const Feature* capture) {
  return std::ranges::any_of(annotations, [&](const Feature* each) {
    return std::ranges::count(each->PointedAtBy(zeq::CapturedAnnotations), capture) > 0;
  });
}

}  // namespace

FormerDimensions::FormerDimensions(Feature& annotation)
    : annotation_(annotation), dimensions_(annotation.Get(zeq::BasicDimensions)) {
  Features owners = annotation.PointedAtBy(zeq::ReferenceFrame);
  owners.push_back(&annotation);
  for (const Feature* owner : owners)
    for (Feature* capture : owner->PointedAtBy(zeq::CapturedAnnotations))
      if (dimensions_.empty() || ShowsAny(dimensions_, capture)) captures_.push_back(capture);
}

void FormerDimensions::GiveWayTo(Features& made) const {
  for (Feature*& each : made)
    if (Feature* former = FormerLike(*each, dimensions_)) KeepInPlaceOf(each, *former, annotation_);
  RemoveUnlisted(dimensions_);
  for (Feature* each : annotation_.Get(zeq::BasicDimensions))
    if (!std::ranges::count(dimensions_, each))
      for (Feature* capture : captures_) zeq::JoinCapture(*capture, *each);
}

}  // namespace host
