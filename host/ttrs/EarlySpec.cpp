/*
 * Looks up the reference geometry of a TTRS by name and hands it out as six plain numbers, taken
 * from ReferenceOf at each call.
 */
#include "ttrs/EarlySpec.h"

#include "component/Registration.h"
#include "ttrs/TTRSStore.h"

namespace host {

class EarlySpecView : public FeatureView, public QORIEarlySpec {
public:
  HRESULT GetValues(const char* name, std::array<double, 6>& values) override {
    const QORRGEObject reference = ReferenceOf(Self());
    // A string_view can't be built from null, hence the check. A name that matches nothing leaves
    // values untouched.
    const std::string_view wanted = name ? name : "";
    if (wanted == "MRGEPoint" && reference.HasPoint())
      values = Numbers(reference.point, {});
    else if (wanted == "MRGELine" && reference.HasLine())
      values = Numbers(reference.line.GetOrigin(), reference.line.GetDirection());
    else if (wanted == "MRGEPlane" && reference.HasPlane())
      values = Numbers(reference.plane.GetOrigin(), reference.plane.GetNormal());
    else
      return E_FAIL;
    return S_OK;
  }

private:
  // The unit vector (0, 0, 1) goes out as (0, 0, 1000).
  static std::array<double, 6> Numbers(const QORMathPoint& point, const QORMathVector& unit) {
    const QORMathVector direction = unit * 1000;
    return {point.x, point.y, point.z, direction.x, direction.y, direction.z};
  }
};
QOR_EXTENSION(EarlySpecView, "QORMmrTTRS", QORIEarlySpec)

}  // namespace host
