// An annotation marks all kinds of its sort; the expert's table then keeps the one that is meant on this TTRS.

#include <algorithm>
#include <set>

#include "annotation/DimensionKinds.h"
#include "annotation/DimensionStore.h"
#include "annotation/SchemaStore.h"
#include "annotation/Supported.h"
#include "annotation/Tolerances.h"
#include "component/Registration.h"
#include "knowledge/ExpertTable.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/LinkState.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

using namespace QORZEQExpertKind;
using Kinds = QORZEQExpertTolerances;

void Mark(Kinds& kinds, std::initializer_list<Flag> flags) {
  for (const Flag flag : flags) kinds[flag] = 1;
}

// Both ends are marked, and all flags numbered between them, so the ranges below depend on the
// order of the expert kinds.
void MarkFrom(Kinds& kinds, Flag first, Flag last) {
  for (int flag = first; flag <= last; ++flag) kinds[flag] = 1;
}

// Works backwards: for each flag it looks up the characteristic of the tolerance that flag would
// make, and marks the flag when identifier and codes both match.
void MarkCharacteristic(Kinds& kinds, const zeq::Characteristic* characteristic) {
  for (int flag = 1; flag <= Count; ++flag)
    if (const std::optional<Tolerance> made = ToleranceOf(flag)) {
      const zeq::Characteristic* own = zeq::FindCharacteristic(
          made->withFrame ? zeq::ToleranceWithDRFType : zeq::ToleranceWithoutDRFType, made->code);
      // Or-ed, since KindsOn calls this for one characteristic after the other and a mismatch must
      // not clear an earlier mark.
      kinds[flag] |= own && own->identifier == characteristic->identifier && own->codes == characteristic->codes;
    }
}

// The dimension code decides first, and the subtype only for codes without a case of their own. A
// diameter marks support, pattern and torus alike; KindsOn later drops those that don't suit the
// TTRS.
void MarkDimension(Kinds& kinds, const Feature& dimension) {
  const int subtype = dimension.Get(zeq::LinearSubType);
  switch (dimension.Get(zeq::DimensionCode)) {
    case QORZEQAngularDimension: return Mark(kinds, {AngularSizeSupport, AngularSizeRelated, AngularSizePattern});
    case QORZEQOrientedAngularDimension: return Mark(kinds, {AngularSizeOriented});
    case QORZEQOrientedLinearDimension: return Mark(kinds, {LinearSizeOriented});
    case QORZEQChamferDimension: return Mark(kinds, {ChamferDim});
    case QORZEQAssociatedLinearDimension:
      return Mark(kinds, {subtype == QORZEQRadiusSubType ? TorusSmallRadiusSupport : TorusSmallDiameterSupport});
  }
  switch (subtype) {
    case QORZEQDiameterSubType: return Mark(kinds, {DiameterSupport, DiameterPattern, TorusHighDiameterSupport});
    case QORZEQRadiusSubType: return Mark(kinds, {RadiusSupport, RadiusPattern, TorusHighRadiusSupport});
    case QORZEQThreadSubType: return Mark(kinds, {ThreadDiameterSupport, ThreadDiameterPattern});
    default: return Mark(kinds, {LinearSizeRelated, LinearSizePattern, LinearSizeCylTabSlot});
  }
}

void MarkSymbolOrNote(Kinds& kinds, const Feature& annotation) {
  if (annotation.Is(zeq::DatumType)) MarkFrom(kinds, DatumSupport, DatumPatternOfRelated);
  if (annotation.Is(zeq::RoughnessType)) MarkFrom(kinds, RoughnessSupport, RoughnessProfile);
  if (annotation.Is(zeq::FlagNoteType)) {
    MarkFrom(kinds, FlagNoteSupport, FlagNotePattern);
    Mark(kinds, {FlagNoteSupportFeature, FlagNoteProfileFeature, FlagNoteHolePattern});
  }
  if (!annotation.Is(zeq::TextType)) return;
  // A special text marks this kind alone, so the return must come before the marks for plain
  // texts.
  if (annotation.Get(zeq::Special)) return Mark(kinds, {UDFPatternTolerance});
  MarkFrom(kinds, TextSupport, TextPattern);
  Mark(kinds, {TextSupportFeature, TextProfileFeature, TextHolePattern});
}

// Without a reference, or for a tolerance without a frame, the answer is false and the tolerance
// counts.
bool RefersElsewhere(const Feature& tolerance, const Feature* reference) {
  const Feature* frame = tolerance.Get(zeq::ReferenceFrame);
  return reference && frame && zeq::MainSupportOf(*frame) != reference;
}

bool HasDimension(const Feature* ttrs) {
  return ttrs &&
         std::ranges::any_of(zeq::AnnotationsOn(*ttrs), [](Feature* each) { return each->Is(zeq::DimensionType); });
}

// The dimensions of a hole stand on its widths, and those of a pattern of holes on the patterns of their widths.
void MarkWidths(Kinds& kinds, Feature& ttrs) {
  // The flags of the second width must directly follow those of the first, as index is added to
  // them.
  for (const int index : {0, 1}) {
    kinds[LinearSize1stNotCylPinHole + index] =
        WidthOfHole(ttrs, index) && HasDimension(ttrs.Items(TTRSComponents)[index]);
    // Goes from the width of one member to the TTRSs that have it as a component, and asks whether
    // one of them bears a dimension.
    if (const Feature* width = WidthOfHole(*TypicalMemberOf(&ttrs), index))
      kinds[LinearSize1stHolePattern + index] = std::ranges::any_of(width->PointedAtBy(TTRSComponents), HasDimension);
  }
}

bool BearsSchema(Feature& ttrs) {
  // Searches all TTRSs that hold one of its RGEs, so a schema annotation on another TTRS over the
  // same geometry is found too.
  for (const Feature* rge : RGEsOf(ttrs))
    for (const Feature* holder : TTRSHolding(*rge))
      for (const Feature* annotation : zeq::AnnotationsOn(*holder))
        if (annotation->HasBlock(zeq::FromSchemaBlock)) return true;
  return false;
}

// A datum with a direction stands on a TTRS of its own, which stands in for the given one. What means the middle of a
// keyway stands on the width of the keyway.
Features AnnotationsMeaning(const Feature& ttrs) {
  Features annotations = zeq::AnnotationsOn(ttrs);
  if (const Feature* width = OnlyWidthOf(ttrs))
    std::ranges::copy(zeq::AnnotationsOn(*width), std::back_inserter(annotations));
  for (const Feature* other : ttrs.PointedAtBy(LinkedTTRS))
    if (other->Get(ttrs::LinkState) == QORLinkStandsIn)
      std::ranges::copy(zeq::AnnotationsOn(*other), std::back_inserter(annotations));
  return annotations;
}

Kinds KindsOn(Feature& ttrs, const Feature* reference) {
  Kinds kinds, suitable = KindsFor(ttrs, nullptr);
  // A set, so that tolerances sharing a characteristic cost one pass through all flags.
  std::set<const zeq::Characteristic*> characteristics;
  for (const Feature* annotation : AnnotationsMeaning(ttrs)) {
    if (annotation->Is(zeq::DimensionType))
      MarkDimension(kinds, *annotation);
    else if (!annotation->Is(zeq::ToleranceType))
      MarkSymbolOrNote(kinds, *annotation);
    else if (!RefersElsewhere(*annotation, reference))
      characteristics.insert(&zeq::CharacteristicOf(*annotation));
  }
  for (const zeq::Characteristic* each : characteristics) MarkCharacteristic(kinds, each);
  MarkWidths(kinds, ttrs);
  kinds[UDFTolerance] = suitable[UDFTolerance] && BearsSchema(ttrs);
  // Set whatever KindsFor says, so that the mark of a chamfer dimension outlasts the restriction.
  suitable[ChamferDim] = 1;
  // Has to come last: the steps above mark whole sorts, such as RadiusSupport, RadiusPattern and
  // TorusHighRadiusSupport for one radius, and only the suitable ones may stay.
  kinds.RestrictTo(suitable);
  return kinds;
}

}  // namespace

// In this class Feature is a geometric type, so the class of that name has to be written
// host::Feature.
class UsedKinds : public QORIZEQUsedKinds {
public:
  Kinds GetUsedKinds(QORITTRS* ttrs, QORITTRS* reference) override {
    return IntactTTRS(ttrs) ? KindsOn(*IntactTTRS(ttrs), host::Feature::Of(reference)) : Kinds();
  }

  // The TTRS's own type comes first and AllTypes last; Feature stands between them only when user
  // features lie in it.
  std::vector<int> GetGeometricTypes(QORITTRS* object) override {
    host::Feature* ttrs = IntactTTRS(object);
    if (!ttrs) return {};
    if (CountUserFeaturesIn(*ttrs) == 0) return {GeometricTypeOf(*ttrs), AllTypes};
    return {GeometricTypeOf(*ttrs), Feature, AllTypes};
  }

  void RestrictToType(int type, Kinds& kinds) override {
    if (type != AllTypes) kinds.RestrictTo(KindsOfType(type));
  }

  // What isn't a tolerance is admitted at once; a tolerance needs an intact TTRS that can bear it.
  bool AdmitsCharacteristicOf(QORBaseUnknown* annotation, QORITTRS* ttrs) override {
    const host::Feature* tolerance = host::Feature::Of(annotation, zeq::ToleranceType);
    return !tolerance || (IntactTTRS(ttrs) && CanBear(*IntactTTRS(ttrs), *tolerance));
  }
};
QOR_SERVICE(UsedKinds, QORIZEQUsedKinds)

}  // namespace host
