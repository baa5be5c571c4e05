#pragma once

#include "ttrs/TTRS.h"

// Finds or makes what else the geometry of a TTRS can be toleranced as. Each answer is empty, and nothing is made,
// when the geometry is no such thing.
class QORTTRSCreationServices {
public:
  // The two widths of the holes of a pattern, each as a pattern of its own.
  struct HolePattern {
    QORITTRS_var pattern, sideA, sideB;
  };

  explicit QORTTRSCreationServices(QORITTRS* ttrs) : ttrs_(ttrs) {}

  // The one plane, cylinder, cone or sphere on which all members of a composite lie.
  QORITTRS_var CreateSupportTTRS() const;
  // The selected planes in pairs of one width or angle.
  QORITTRS_var CreateTabsSlotsPattern() const;
  // An elongated or rectangular hole or pin, as its widths. One side of a slot stands for the slot.
  QORITTRS_var CreateHoleTTRS() const;
  // The width of a hole that is open on one side, as a keyway is to its bore: only the width has a middle plane.
  QORITTRS_var GetOnlyWidth() const;
  // Several equal holes. A TTRS that is such a pattern already gives itself.
  HolePattern CreateHolePattern() const;
  // Several surfaces as the hole, holes, tabs or slots that they make together.
  QORITTRS_var CreateFeatureOfSize() const;
  // The surfaces that have one size together, also where they make no feature of size, as with equal cones.
  QORITTRS_var CreatePatternOfMembers() const;

private:
  QORITTRS_var ttrs_;
};
