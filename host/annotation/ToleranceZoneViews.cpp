/*
 * Exposes the projected zone and profile shift of a tolerance, and the elements of a dimension,
 * through extension interfaces. The two tolerance views have a static Answers that tests the
 * feature's state for whether the interface applies. The views keep no data of their own: a call
 * reads the feature or asks the zone store for the value as it is now.
 */
#include "annotation/DimensionStore.h"
#include "annotation/MemberView.h"
#include "annotation/ToleranceZoneStore.h"
#include "annotation/ToleranceZones.h"
#include "annotation/Tolerances.h"
#include "component/Registration.h"
#include "parameters/ParameterStore.h"
#include "ttrs/TTRSGeometry.h"

namespace host::zeq {

class ProjectedZoneView : public MemberView, public QORIZEQProjectedZone {
public:
  static bool Answers(QORBaseUnknown* object) { return Admits(*Feature::Of(object), &Characteristic::projectedZone); }

  HRESULT GetLength(double* length) override { return ReadLength(ProjectedZoneLength, length); }
  HRESULT GetPosition(double* position) override { return ReadLength(ProjectedZonePosition, position); }
  HRESULT GetOriginAndDirection(QORMathPoint* origin, QORMathVector* direction) override {
    // Without an axis neither output is written. The direction is given only once the origin has
    // been, so a failure can leave the origin filled alone.
    const std::optional<QORMathLine> axis = AxisOfProjectedZone(Self());
    return axis && SUCCEEDED(GiveValue(origin, axis->GetOrigin())) ? GiveValue(direction, axis->GetDirection())
                                                                   : E_FAIL;
  }

private:
  // A missing length fails rather than reading as 0, which would be a valid position.
  HRESULT ReadLength(const PartKey& key, double* millimetres) const {
    return Self().Get(key) ? GiveValue(millimetres, MillimetresOf(Self().Get(key))) : E_FAIL;
  }
};
QOR_EXTENSION(ProjectedZoneView, "QORZEQTolerance", QORIZEQProjectedZone)

class ProfileShiftView : public MemberView, public QORIZEQProfileShift {
public:
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->Get(HasShiftedProfile); }

  // A tabulated shift also comes back as 0, so 0 alone doesn't prove an unshifted profile.
  HRESULT GetShift(double* shift) override { return Answer(shift, ShiftOfProfile(Self())); }
};
QOR_EXTENSION(ProfileShiftView, "QORZEQTolerance", QORIZEQProfileShift)

class DimensionElementsView : public MemberView, public QORIZEQDimensionElements {
public:
  HRESULT SetElements(QORIZEQList* elements) override { return Store(DimensionElements, FeaturesOf(elements)); }
  HRESULT GetElements(QORIZEQList** elements) override { return Read(DimensionElements, elements); }
};
QOR_EXTENSION(DimensionElementsView, "QORZEQAnyDimension", QORIZEQDimensionElements)

}  // namespace host::zeq
