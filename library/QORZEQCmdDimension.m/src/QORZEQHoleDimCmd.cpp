/*
 * Picks one element of a hole by its index and hands it to the general dimension command as the
 * support of a linear dimension. The types offered are then cut down to length and distance.
 */
#include "QORZEQHoleDimCmd.h"

#include "component/Registration.h"
#include "ttrs/TTRS.h"

namespace {

constexpr int Corners = 3;

// Empty when the hole has no such size.
QORITTRS_var ElementOf(QORITTRS* hole, int index) {
  std::vector<QORBaseUnknown_var> members = ComponentsOf(hole);
  const auto putFirst = [&](int canonicity) {
    // The partition is stable, so the other members keep their order. In an elongated hole with
    // members plane, slot, index 1 gives the slot and 2 the plane.
    std::ranges::stable_partition(members, [&](QORBaseUnknown* each) { return CanonicityOf(each) == canonicity; });
  };
  switch (CanonicityOf(hole)) {
    case QORCanonicityCylindricalTabSlot: return hole;
    case QORCanonicityElongatedPinHole: putFirst(QORCanonicityCylindricalTabSlot); break;
    case QORCanonicityRoundedRectangularPinHole: putFirst(QORCanonicityTabSlot); break;
    case QORCanonicityRectangularPinHole: break;
    default: return nullptr;
  }
  return index >= 1 && index <= std::ssize(members) ? members[index - 1] : nullptr;
}

}  // namespace

// The third index is measured as a pattern, whatever the caller asked for.
QORZEQHoleDimCmd::QORZEQHoleDimCmd(QORDrwDimMode* mode, QORITTRS* hole, int index, const QORMathPoint* point,
                                   bool onPattern, QORCommandMode commandMode, bool resolveInWorkObject)
    : QORZEQDimCmd(mode, ElementOf(hole, index), point, onPattern || index == Corners, QORZEQLinearDimension,
                   commandMode, resolveInWorkObject) {}

void QORZEQHoleDimCmd::Virtual_FilterDimensionDefinition(QORRawCollint& types) {
  KeepTypes(types, {QORDrwDimLength, QORDrwDimDistance});
}

QOR_COMMAND(QORZEQHoleDimCmd, QORZEQDimCmd)
