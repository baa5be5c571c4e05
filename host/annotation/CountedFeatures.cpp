#include "annotation/CountedFeatures.h"

#include "annotation/AnnotationStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/NumberOfFeatures.h"

namespace host::zeq {
namespace {

bool SaysNumber(const Feature& drawing) { return drawing.Is(DimensionDrawingType) || drawing.Is(FrameDrawingType); }

// A distance lies between two features.
bool MeasuresBetween(const Feature& drawing, const Feature& support) {
  return drawing.Is(DimensionDrawingType) && CountSurfacesOf(support) <= EndsOf(drawing).size();
}

}  // namespace

MembersOfPattern FeaturesCountedBy(const Feature& annotation, Feature& support) {
  const Feature* drawing = annotation.Get(Drawing);
  return drawing && !MeasuresBetween(*drawing, support) ? CountMembersOfPattern(support) : MembersOfPattern();
}

void CountFeatures(Feature& annotation) {
  Feature *drawing = annotation.Get(Drawing), *support = MainSupportOf(annotation);
  if (!drawing || !support || !SaysNumber(*drawing)) return;
  const MembersOfPattern members = FeaturesCountedBy(annotation, *support);
  if (members.left > 0 || members.lost == 0) drawing->Set(EqualFeatures, members.left);
}

}  // namespace host::zeq
