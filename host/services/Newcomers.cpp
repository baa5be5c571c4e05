#include "services/Newcomers.h"

#include <algorithm>
#include <iterator>

#include "annotation/DefaultSurfaces.h"
#include "annotation/Labels.h"
#include "annotation/SetStore.h"
#include "component/Catalogues.h"
#include "constructed/OneFeature.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/TextStore.h"
#include "services/ContextServices.h"
#include "services/GlobalCopy.h"
#include "services/PlaceOnSize.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Of the same geometry: two equal sizes, two datums, or two tolerances of one kind, be it that only one is about more
// of a slot than its width. Anything else has the same text.
bool SayTheSame(const Feature& annotation, const Feature& other) {
  const Feature *drawing = annotation.Get(zeq::Drawing), *otherDrawing = other.Get(zeq::Drawing);
  if (!drawing || !otherDrawing || zeq::KindOf(annotation).name != zeq::KindOf(other).name) return false;
  if (drawing->Is(DimensionDrawingType)) return ShowOneSize(*drawing, *otherDrawing);
  if (annotation.Get(zeq::Supports) != other.Get(zeq::Supports))
    return annotation.Is(zeq::ToleranceType) && ShareSize(zeq::MainSupportOf(annotation), zeq::MainSupportOf(other));
  return annotation.Is(zeq::DatumType) || annotation.Is(zeq::ToleranceType) ||
         TextOfDrawing(*drawing) == TextOfDrawing(*otherDrawing);
}

// The size of a pattern is that of each member.
Features AnnotationsOn(Feature& support) {
  Features annotations;
  for (Feature* holder : HoldersOfSurfacesOf(support))
    if (ShareSize(&support, holder))
      std::ranges::copy(holder->PointedAtBy(zeq::Supports), std::back_inserter(annotations));
  for (Feature* whole : support.PointedAtBy(TTRSComponents))
    if (TypicalMemberOf(whole) != whole)
      std::ranges::copy(whole->PointedAtBy(zeq::Supports), std::back_inserter(annotations));
  return annotations;
}

const Feature* TwinOf(const Feature& newcomer, unsigned lastFormer) {
  Feature* support = zeq::MainSupportOf(newcomer);
  for (const Feature* each : support ? AnnotationsOn(*support) : zeq::SearchingLike(newcomer))
    if (each->Father() == newcomer.Father() && each->Number() <= lastFormer && SayTheSame(*each, newcomer)) return each;
  return nullptr;
}

}  // namespace

QORUnicodeString LineOfReport(const char* key, const Texts& parameters) {
  return QORMsgCatalog::BuildMessage(QORIZEQGlobalCopyServices::ComponentName, key, parameters.data(),
                                     static_cast<int>(parameters.size())) +
         "\n";
}

bool GiveOwnName(Feature& member) {
  QORUnicodeString name = member.Get(Alias);
  QORService<QORIZEQContextServices>()->CheckName(&member, name);
  const bool isNew = name != member.Get(Alias);
  member.Set(Alias, name);
  return isNew;
}

QORUnicodeString TellTwins(std::span<Feature* const> annotations, unsigned lastFormer) {
  QORUnicodeString lines;
  for (Feature* each : annotations) {
    const Feature* twin = each->Number() > lastFormer ? TwinOf(*each, lastFormer) : nullptr;
    if (!twin) continue;
    GiveOwnName(*each);
    lines += LineOfReport("Repeated", {twin->DisplayName(), each->DisplayName()});
  }
  return lines;
}

QORUnicodeString TellNewLabel(const Feature& set, const QORUnicodeString& label, const QORUnicodeString& now) {
  return LineOfReport(zeq::IsLabelOfOtherStandard(set, label) ? "LabelNotAdmitted" : "Relabelled",
                      {label, now, set.Get(zeq::Standard)});
}

}  // namespace host
