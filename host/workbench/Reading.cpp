/*
 * Keeps what an annotation said when it was copied, and later holds a copy of it against that
 * record. The constructor takes down the facts of the source. PassOn adapts the copy's count,
 * text, limits and exact dimensions, then looks for missing datums and objections that the source
 * didn't have. The steps that can find a loss answer with a text for the user, empty when there is
 * nothing to tell, and PassOn joins these texts. It leaves the record as it is.
 */
#include "workbench/Reading.h"

#include <algorithm>

#include "annotation/Datums.h"
#include "annotation/DimensionLimits.h"
#include "annotation/OwnSizes.h"
#include "annotation/ToleranceStore.h"
#include "annotation/Tolerances.h"
#include "component/Catalogues.h"
#include "drafting/DimensionText.h"
#include "drafting/TextStore.h"
#include "knowledge/BasicDimensionMaker.h"
#include "knowledge/Objections.h"
#include "knowledge/Validity.h"
#include "parameters/ParameterStore.h"
#include "services/TypedNumber.h"
#include "workbench/Clipboard.h"

namespace host {
namespace {

// In its reference frame, the labels that no datum of its set has.
Texts LabelsWithoutDatum(const Feature& tolerance) {
  // Without a frame the list is empty.
  const Feature* frame = tolerance.Get(zeq::ReferenceFrame);
  Texts labels;
  for (const Feature* label : frame ? zeq::BoxLabelsOf(*frame) : Features())
    if (!label->Get(zeq::NamedDatum)) labels.push_back(zeq::ShownLabelOf(*label));
  return labels;
}

bool HasLostFrame(const Feature& copy) { return copy.Is(zeq::ToleranceWithDRFType) && !copy.Get(zeq::ReferenceFrame); }

QORUnicodeString LetGoOfClass(Feature& dimension) {
  if (zeq::CanHaveItsClass(dimension)) return {};
  // The name is read before the class goes, because the message still has to name it.
  const QORUnicodeString name = TextOf(dimension.Get(zeq::TabulatedValue));
  zeq::LetGoOfClass(dimension);
  return Clipboard::Tell("ClassLeft", {dimension.DisplayName(), name});
}

}  // namespace

// What doesn't apply to the annotation keeps its default: measured_ is 0 without the drawing of a
// dimension, counted_ is 0 without a main support, exactPlace_ is empty without the block of basic
// dimensions.
Reading::Reading(Feature& annotation)
    : text_(zeq::TextOfAnnotation(annotation)),
      objections_(ObjectionsTo(annotation)),
      labelsWithoutDatum_(LabelsWithoutDatum(annotation)),
      hasDirection_(annotation.Get(zeq::HasZoneDirection)),
      hasPlaneOfZone_(annotation.Get(zeq::ProjectedZoneReference)),
      narrowing_(NarrowingLike(annotation)) {
  if (const Feature* drawing = Feature::Of(annotation.Get(zeq::Drawing), DimensionDrawingType))
    measured_ = MeasuredValueOf(*drawing);
  if (annotation.HasBlock(zeq::BasicDimensionsBlock)) exactPlace_ = MannerOfPlaces(annotation);
  if (Feature* support = zeq::MainSupportOf(annotation)) counted_ = CountFeaturesUnder(annotation, *support);
  // One entry for each link, in the order of the links, because PassOnText compares by index.
  for (const Feature* link : zeq::TextLinksOf(annotation)) showsSize_.push_back(ParameterOf(*link));
}

QORUnicodeString Reading::PassOn(Feature& copy) const {
  RestateNumber(copy, counted_);
  // A statement of its own, so that the text and the place of the copy are settled before its
  // objections are looked for.
  const QORUnicodeString lost = PassOnText(copy) + PassOnPlace(copy);
  return lost + TellNewObjections(copy);
}

// A copy that already has basic dimensions is left alone. One that has lost a reference gets a
// message in place of the dimensions.
QORUnicodeString Reading::PassOnPlace(Feature& copy) const {
  if (!exactPlace_ || !copy.Items(zeq::BasicDimensions).empty()) return {};
  if (HasLostReference(copy)) return Clipboard::Tell("NoExactPlace", {copy.DisplayName()});
  QORService<QORIXOVBasicDimensionMaker>()->CreateBasicDimensions(QORIZEQ_var(&copy),
                                                                  *exactPlace_ == PlacesByCoordinates);
  return {};
}

QORUnicodeString Reading::TellNewObjections(Feature& copy) const {
  QORUnicodeString lines;
  // When the source lacked datum B and the copy lacks B and C, the user hears of C alone.
  for (const QORUnicodeString& label : LabelsWithoutDatum(copy))
    if (!std::ranges::count(labelsWithoutDatum_, label))
      lines += Clipboard::Tell("NoDatum", {copy.DisplayName(), label});
  // As a std::string the rule is compared by its characters. Two const char* would be compared by
  // address.
  for (const std::string rule : ObjectionsTo(copy))
    if (!std::ranges::count(objections_, rule))
      lines += Clipboard::Tell(
          "Objection", {copy.DisplayName(), QORMsgCatalog::BuildMessage("QORZEQRules", (rule + ".Help").c_str())});
  return lines;
}

QORUnicodeString Reading::PassOnText(Feature& copy) const {
  // The limit moves by the difference of the sizes: measured 20 there and 30 here, the shift is
  // 10.
  if (const Feature* drawing = Feature::Of(copy.Get(zeq::Drawing), DimensionDrawingType);
      drawing && SingleLimitIn(*drawing))
    zeq::RestateLimits(copy, 1, MeasuredValueOf(*drawing) - measured_);
  // Dimensions end here; the checks below are for other annotations. Of those the first that finds
  // a loss answers, so a copy gets one line at most from this method.
  if (copy.Is(zeq::DimensionType)) return LetGoOfClass(copy);
  const bool hasLostDirection = hasDirection_ && !copy.Get(zeq::HasZoneDirection);
  if (copy.Is(zeq::ToleranceType) && (hasLostDirection || zeq::SaysLessThan(copy, text_)))
    return Clipboard::Tell(HasLostFrame(copy) ? "FrameLeft" : "SaysLess",
                           {copy.DisplayName(), text_, zeq::TextOfAnnotation(copy)});
  if (hasPlaneOfZone_ && copy.Get(zeq::HasProjectedZone) && !copy.Get(zeq::ProjectedZoneReference))
    return Clipboard::Tell("NoProjectedZone", {copy.DisplayName()});

  zeq::TellOwnSizes(copy);
  bool isWhole = true;
  const Features links = zeq::TextLinksOf(copy);
  // The copy may have another number of links, so the shorter list sets the end. A loss is a link
  // that led to a parameter in the source and leads to none in the copy.
  for (std::size_t each = 0; each < std::min(links.size(), showsSize_.size()); ++each)
    isWhole &= !showsSize_[each] || ParameterOf(*links[each]);
  return isWhole ? QORUnicodeString() : Clipboard::Tell("SizeLeft", {copy.DisplayName()});
}

}  // namespace host
