#include "services/TypedNumber.h"

#include <utility>
#include <vector>

#include "annotation/AnnotationStore.h"
#include "annotation/CountedFeatures.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/NumberOfFeatures.h"
#include "drafting/TextStore.h"
#include "geometry/SolidStore.h"
#include "geometry/UserFeatureStore.h"
#include "services/Propagation.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// The texts of the drawing that can begin with a number; none for one that is a text itself.
std::vector<const Attribute<QORUnicodeString>*> TextsBeside(const Feature& drawing) {
  if (drawing.Is(DimensionDrawingType)) return {&dim::TextBefore, &dim::TextAbove};
  if (drawing.Is(FrameDrawingType)) return {&TextAboveFrame};
  return {};
}

QORUnicodeString Restated(const QORUnicodeString& written, int former, int present) {
  const TypedNumber typed = NumberBefore(written, former);
  if (typed.number != former) return written;
  return present > 0 ? std::to_string(present) + typed.behind : typed.counted;
}

bool TellsOtherSize(const Feature& drawing) {
  if (!drawing.Is(DimensionDrawingType)) return false;
  const Measure measure = MeasureOf(drawing);
  return measure != Measure::Diameter && measure != Measure::Radius;
}

// A countersink is counted by its hole.
Feature* WallOfHole(Feature& element) {
  const std::optional<Shape> shape = element.Is(FaceType) ? ShapeOf(&element) : std::nullopt;
  if (!shape || !shape->Is(Shape::Kind::Cone) || !shape->hollow) return &element;
  return ElementNamed(*MakerOf(&element), MemberPrefixOf(element) + "wall");
}

// Whether what stands on a single hole or pin is said of more than its part has. In a product, other parts may have
// them too.
bool LacksOthersAsLarge(const Feature& drawing, Feature& support, int written) {
  const Features rges = RGEsOf(support);
  if (TellsOtherSize(drawing) || rges.size() != 1) return false;
  const Referent referent = Referent::Of(*rges.front());
  Feature* wall = WallOfHole(*referent.elements.front());
  const std::optional<Shape> shape = ShapeOf(wall);
  return !referent.instance && shape && shape->Is(Shape::Kind::Cylinder) && std::cmp_less(CountAlike(*wall), written);
}

}  // namespace

std::optional<Miscount> MiscountOf(const Feature& annotation) {
  const Feature* drawing = annotation.Get(zeq::Drawing);
  const int written = drawing ? NumberTypedInto(*drawing) : 0;
  Feature* support = written > 0 ? IntactTTRS(zeq::MainSupportOf(annotation)) : nullptr;
  if (!support) return std::nullopt;
  if (LacksOthersAsLarge(*drawing, *support, written)) return Miscount{written, 1};
  const int there = CountFeaturesUnder(annotation, *support);
  return there > 0 && there != written ? std::optional(Miscount{written, there}) : std::nullopt;
}

int CountFeaturesUnder(const Feature& annotation, Feature& support) {
  const MembersOfPattern members = zeq::FeaturesCountedBy(annotation, support);
  return members.left + members.lost;
}

void RestateNumber(Feature& annotation, int former) {
  zeq::CountFeatures(annotation);
  Feature *drawing = annotation.Get(zeq::Drawing), *support = zeq::MainSupportOf(annotation);
  if (!drawing || !support || former == 0) return;
  const int present = CountFeaturesUnder(annotation, *support);
  for (const auto* text : TextsBeside(*drawing)) drawing->Set(*text, Restated(drawing->Get(*text), former, present));
  if (!drawing->Is(TextDrawingType)) return;
  const QORUnicodeString written = TextOfDrawing(*drawing), text = Restated(written, former, present);
  // One that says nothing but the number would be gone without it.
  SetTextOfDrawing(*drawing, text.IsEmpty() ? Restated(written, former, 1) : text);
}

QORUnicodeString WithNumberOf(const QORUnicodeString& own, const QORUnicodeString& other) {
  const TypedNumber kept = NumberBefore(own), left = NumberBefore(other);
  const std::string number = kept.number ? std::to_string(kept.number) + kept.behind : "";
  return number.substr(0, number.size() - kept.counted.size()) + (left.number ? left.counted : other.Utf8());
}

}  // namespace host
