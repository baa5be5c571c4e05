/*
 * Offers zeq::RelationOfAreas as a service: both arguments are resolved to features first, and the
 * call fails when either is none or when no relation is found.
 */
#include "services/AreaServices.h"

#include "annotation/AreaRelation.h"
#include "component/Registration.h"

namespace host {

class AreaServices : public QORIZEQAreaRelation {
public:
  HRESULT Compute(QORITTRS* restricted, QORITTRS* restricting, QORZEQAreaRelation* relation) override {
    Feature *first = Feature::Of(restricted), *second = Feature::Of(restricting);
    const auto found = first && second ? zeq::RelationOfAreas(*first, *second) : std::nullopt;
    return found ? GiveValue(relation, *found) : E_FAIL;
  }
};
QOR_SERVICE(AreaServices, QORIZEQAreaRelation)

}  // namespace host
