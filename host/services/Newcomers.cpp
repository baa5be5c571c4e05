#include "services/Newcomers.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <set>
#include <string_view>

#include "annotation/DefaultSurfaces.h"
#include "annotation/Labels.h"
#include "annotation/SetStore.h"
#include "annotation/ToleranceStore.h"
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

// Its text, unless that doesn't matter: on the same geometry two datums are twins, and so are two tolerances of one
// kind, whatever they say. Sizes are compared by what they measure.
QORUnicodeString ToldBy(const Feature& annotation) {
  const Feature* drawing = annotation.Get(zeq::Drawing);
  const bool isTold = drawing && !drawing->Is(DimensionDrawingType) && !annotation.Is(zeq::DatumType) &&
                      !annotation.Is(zeq::ToleranceType);
  return isTold ? TextOfDrawing(*drawing) : "";
}

std::string_view KindOf(const Feature& annotation) { return zeq::KindOf(annotation).name; }

// Be it that only one of two tolerances is about more of a slot than its width.
bool SayTheSame(const Feature& annotation, const Feature& other) {
  const Feature *drawing = annotation.Get(zeq::Drawing), *otherDrawing = other.Get(zeq::Drawing);
  if (!drawing || !otherDrawing || KindOf(annotation) != KindOf(other) || ToldBy(annotation) != ToldBy(other))
    return false;
  if (drawing->Is(DimensionDrawingType)) return ShowOneSize(*drawing, *otherDrawing);
  return annotation.Get(zeq::Supports) == other.Get(zeq::Supports) ||
         (annotation.Is(zeq::ToleranceType) && ShareSize(zeq::MainSupportOf(annotation), zeq::MainSupportOf(other)));
}

// The size of a pattern is that of each member. One with hundreds comes for each of these, and takes long to compare.
Features AnnotationsOn(Feature& support) {
  Features annotations;
  std::set<const Feature*> known;
  for (Feature* holder : HoldersOfSurfacesOf(support)) {
    const Features there = known.insert(holder).second ? holder->PointedAtBy(zeq::Supports) : Features();
    if (!there.empty() && ShareSize(&support, holder)) std::ranges::copy(there, std::back_inserter(annotations));
  }
  for (Feature* whole : support.PointedAtBy(TTRSComponents))
    if (TypicalMemberOf(whole) != whole)
      std::ranges::copy(whole->PointedAtBy(zeq::Supports), std::back_inserter(annotations));
  return annotations;
}

// Those up to a number. Thousands may stand on one face, so a newcomer is only compared with those that state the same,
// and only what is of its kind is read for that.
class FormerAnnotations {
public:
  explicit FormerAnnotations(unsigned last) : last_(last) {}

  const Feature* TwinOf(const Feature& newcomer) {
    Feature* support = zeq::MainSupportOf(newcomer);
    for (const Feature* each :
         support ? OfItsKindOn(*support, newcomer)[ToldBy(newcomer)] : zeq::SearchingLike(newcomer))
      if (each->Father() == newcomer.Father() && each->Number() <= last_ && SayTheSame(*each, newcomer)) return each;
    return nullptr;
  }

private:
  using ByText = std::map<QORUnicodeString, Features>;

  ByText& OfItsKindOn(Feature& support, const Feature& newcomer) {
    const std::string_view kind = KindOf(newcomer);
    const auto [known, isNew] = onSupports_.try_emplace({&support, kind});
    for (Feature* each : isNew ? AnnotationsOn(support) : Features())
      if (each->Number() <= last_ && KindOf(*each) == kind) known->second[ToldBy(*each)].push_back(each);
    return known->second;
  }

  const unsigned last_;
  std::map<std::pair<const Feature*, std::string_view>, ByText> onSupports_;
};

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
  FormerAnnotations former(lastFormer);
  for (Feature* each : annotations) {
    const Feature* twin = each->Number() > lastFormer ? former.TwinOf(*each) : nullptr;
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
