/*
 * Sorts solid features by marker interfaces and lists the faces that stand for a feature. The
 * variant of a hole chooses exactly one of three markers, and for the two older variants
 * GetElements also lists less.
 */
#include "geometry/PartFeatures.h"

#include "component/Registration.h"
#include "geometry/SolidStore.h"

namespace host {
namespace {

using solid::Form;

// Shared by NewHoleMarker and FacesOfFeatureView, so the holes that aren't marked as new are the
// same ones that leave out their floor.
bool IsOlderHole(const Feature& feature) {
  return feature.Get(solid::Variant) == Form::Old || feature.Get(solid::Variant) == Form::Tapered;
}

}  // namespace

class SimpleHoleMarker : public FeatureView, public QORISimpleHole {
public:
  static bool Answers(QORBaseUnknown* hole) { return Feature::Of(hole)->Get(solid::Variant) == Form::Old; }
};
QOR_EXTENSION(SimpleHoleMarker, "Hole", QORISimpleHole)

class TaperedHoleMarker : public FeatureView, public QORITaperedHole {
public:
  static bool Answers(QORBaseUnknown* hole) { return Feature::Of(hole)->Get(solid::Variant) == Form::Tapered; }
};
QOR_EXTENSION(TaperedHoleMarker, "Hole", QORITaperedHole)

class NewHoleMarker : public FeatureView, public QORINewHole {
public:
  // Takes all the rest: a further variant would count as new unless IsOlderHole names it.
  static bool Answers(QORBaseUnknown* hole) { return !IsOlderHole(*Feature::Of(hole)); }
};
QOR_EXTENSION(NewHoleMarker, "Hole", QORINewHole)

class PrismMarker : public FeatureView, public QORIPrism {};
QOR_EXTENSION(PrismMarker, "Pad Pocket Slot", QORIPrism)
class RevolMarker : public FeatureView, public QORIRevol {};
QOR_EXTENSION(RevolMarker, "Shaft", QORIRevol)
class ChamferMarker : public FeatureView, public QORIChamfer {};
QOR_EXTENSION(ChamferMarker, "Chamfer", QORIChamfer)

class FacesOfFeatureView : public FeatureView, public QORIMfGeometryAccess {
public:
  QORListValQORBaseUnknown_var GetElements() override {
    Features faces = FacesOf(Self());
    // Only this list loses the floor; the hole keeps it as an element.
    if (IsOlderHole(Self())) std::erase(faces, ElementNamed(Self(), "floor"));
    return {faces.begin(), faces.end()};
  }
};
QOR_EXTENSION(FacesOfFeatureView, "QORSolidFeature", QORIMfGeometryAccess)

}  // namespace host
