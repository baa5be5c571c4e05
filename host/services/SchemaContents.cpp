#include "services/SchemaContents.h"

#include <algorithm>
#include <map>

#include "annotation/Datums.h"
#include "annotation/Labels.h"
#include "annotation/Supported.h"
#include "component/Catalogues.h"
#include "component/Errors.h"
#include "component/Text.h"
#include "constructed/ConstructedStore.h"
#include "drafting/FrameStore.h"
#include "geometry/UserFeatureStore.h"
#include "model/Document.h"
#include "ttrs/RGEStore.h"
#include "ttrs/Respecification.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Constructed geometry counts as what it is built on.
Features ElementsBehind(Feature* ttrs) {
  Features elements;
  for (const Feature* rge : ttrs ? RGEsOf(*ttrs) : Features())
    for (Feature* element : Referent::Of(*rge).elements) {
      const Feature* constructed = element->Ancestor(ConstructedType) ? element->Ancestor(ConstructedType) : element;
      const Features behind = element->Is(ConstructedType) ? ElementsBehind(constructed->Get(constructed::Source))
                                                           : Features{&WholeOf(*element)};
      elements.insert(elements.end(), behind.begin(), behind.end());
    }
  return elements;
}

bool IsDatumOrFrame(const Feature& annotation) {
  return annotation.Is(zeq::DatumType) || annotation.Is(zeq::TargetType) || annotation.Is(zeq::ReferenceFrameType);
}

// A datum gets a new label where the schema is applied, and what is only written can't follow it.
bool NamesDatumInWriting(const Feature& annotation, const Feature& set) {
  std::vector<std::string> words;
  if (annotation.Is(zeq::NonSemanticTargetType)) words = Split(zeq::LabelOf(annotation).Utf8(), "0123456789");
  if (const Feature* frame = Feature::Of(annotation.Get(zeq::Drawing), FrameDrawingType);
      frame && annotation.Is(zeq::NonSemanticGDTType))
    for (const FrameLine& line : LinesOfFrame(*frame))
      for (const QORUnicodeString& box : line.boxes)
        for (const std::string& datum : Split(box.Utf8(), "-")) words.push_back(datum.substr(0, datum.find(' ')));
  return std::ranges::any_of(words, [&](const std::string& word) { return zeq::DatumLabelled(set, word); });
}

// Geometry that is given by numbers holds for this part alone.
bool IsGivenByNumbers(Feature* support) {
  const QORITTRSCanonicityRespec_var respecification = support;
  int mode = QORITTRSCanonicityRespec::FromGeometry;
  if (respecification) respecification->GetMode(&mode);
  return mode == QORITTRSCanonicityRespec::ByMathematics;
}

}  // namespace

void RefuseSchema(const char* key, const QORUnicodeString& parameter) {
  throw QORError(QORMsgCatalog::BuildMessage("QORZEQUdfSchemaServices", key, &parameter, 1));
}

SchemaContents::SchemaContents(Feature& set) {
  FindFeature(set);
  for (Feature* face : WholeFacesOf(*feature)) {
    allFaces_.insert(face);
    if (Occurrence::Of(face).feature == feature) ownFaces_.insert(face);
  }
  for (Feature* annotation : set.Items(zeq::Annotations)) {
    if (StaysBehind(*annotation)) continue;
    for (Feature* support : annotation->Items(zeq::Supports)) {
      if (HasLostGeometry(*support)) RefuseSchema("LostGeometry", annotation->DisplayName());
      if (!LiesOn(support, allFaces_)) RefuseSchema("BesideFeature", annotation->DisplayName());
      if (IsGivenByNumbers(support)) RefuseSchema("Respecified", annotation->DisplayName());
    }
    if (NamesDatumInWriting(*annotation, set)) RefuseSchema("WrittenDatum", annotation->DisplayName());
    NoteFrameOf(*annotation);
    annotations.push_back(annotation);
  }
  for (Feature* constructed : set.Items(zeq::Geometry))
    if (LiesOn(constructed->Get(constructed::Source), allFaces_)) geometry.push_back(constructed);
}

// A datum may lie on another user feature, so datums are asked last.
void SchemaContents::FindFeature(const Feature& set) {
  std::map<std::pair<bool, unsigned>, Feature*> inTurn;
  for (Feature* ttrs : set.Document()->FeaturesOfType(TTRSType))
    for (Feature* element : ElementsBehind(ttrs))
      if (const Occurrence occurrence = Occurrence::Of(element))
        for (const Feature* annotation : zeq::AnnotationsOn(*ttrs))
          if (annotation->Father() == &set && zeq::MainSupportOf(*annotation) == ttrs)
            inTurn.try_emplace({IsDatumOrFrame(*annotation), annotation->Number()}, occurrence.feature);
  if (inTurn.empty()) RefuseSchema("NoUserFeature", set.DisplayName());
  feature = inTurn.begin()->second;
}

// An edge or vertex lies on the faces when one of those that its own feature makes meets there.
bool SchemaContents::LiesOn(Feature* ttrs, const std::set<Feature*>& faces) const {
  const Features elements = ElementsBehind(ttrs);
  const auto isOwn = [&](Feature* face) { return ownFaces_.contains(face); };
  return !elements.empty() && std::ranges::all_of(elements, [&](Feature* element) {
    return faces.contains(element) || std::ranges::any_of(element->Items(element::Faces), isOwn);
  });
}

bool SchemaContents::StaysBehind(const Feature& annotation) const {
  if (!IsDatumOrFrame(annotation)) return false;
  if (const Feature* datum = annotation.Is(zeq::TargetType) ? zeq::DatumOfTarget(annotation) : nullptr)
    return StaysBehind(*datum);
  if (!annotation.Is(zeq::ReferenceFrameType)) return !LiesOn(zeq::MainSupportOf(annotation), ownFaces_);
  const auto datums = annotation.Items(zeq::FrameDatums);
  return datums.empty() || std::ranges::any_of(datums, [&](const Feature* datum) { return StaysBehind(*datum); });
}

void SchemaContents::NoteFrameOf(const Feature& tolerance) {
  Feature* frame = tolerance.Get(zeq::ReferenceFrame);
  if (!frame || !StaysBehind(*frame)) return;
  if (!std::ranges::all_of(frame->Items(zeq::FrameDatums), [&](const Feature* datum) { return StaysBehind(*datum); }))
    RefuseSchema("MixedFrame", tolerance.DisplayName());
  if (outerFrame && outerFrame->Get(zeq::FrameDatums) != frame->Get(zeq::FrameDatums))
    RefuseSchema("SecondFrame", tolerance.DisplayName());
  outerFrame = frame;
}

}  // namespace host
