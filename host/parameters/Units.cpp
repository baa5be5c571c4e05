#include "parameters/Units.h"

#include "component/Session.h"

namespace host {
namespace {

const QORLengthUnit* LengthUnitNamed(std::string_view name) {
  const auto found = std::ranges::find(QORLengthUnits, name, &QORLengthUnit::name);
  return found == std::end(QORLengthUnits) ? nullptr : found;
}

struct UnitsInForce {
  const QORLengthUnit* length = LengthUnitNamed("MM");
};

}  // namespace

const QORLengthUnit& CurrentLengthUnit() { return *InSession<UnitsInForce>().length; }

bool SetCurrentLengthUnit(std::string_view name) {
  const QORLengthUnit* unit = LengthUnitNamed(name);
  if (unit) InSession<UnitsInForce>().length = unit;
  return unit;
}

}  // namespace host
