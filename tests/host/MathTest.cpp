/*
 * Checks that a rotation can be taken apart again into its line and signed angle, and that two
 * planes meet in nothing, a line or a whole plane.
 */
#include <gtest/gtest.h>

#include "math/Math.h"

namespace {

TEST(Math, ARotationGivesItsLineAndSignedAngleBack) {
  struct Case {
    QORMathVector direction;
    double degrees, expected;
  };
  const QORMathPoint through(3, -4, 5);
  // The angle belongs to the direction of the line that is returned, which may be opposite to the
  // one given: 30 degrees about -Z come back as -30. At 180 degrees both directions describe the
  // same turn.
  for (const Case& each : {Case{{0, 0, 1}, 5, 5},
                           {{0, 0, 1}, -5, -5},
                           {{0, 0, -1}, 30, -30},
                           {{1, 2, 3}, 170, 170},
                           {{0, 1, 0}, 180, 180}}) {
    double angle = 0;
    QORMathLine axis;
    ASSERT_TRUE(
        QORMathTransformation({through, each.direction}, each.degrees * QORDegreeToRadian).IsRotation(0, angle, axis));
    EXPECT_NEAR(angle * QORRadianToDegree, each.expected, 1e-9);
    EXPECT_TRUE(axis.GetDirection().IsParallel(each.direction));
    EXPECT_NEAR(axis.DistanceTo(through), 0, 1e-9);
  }
  const QORMathTransformation turn({through, QORMathK}, 1), shift(QORMathK);
  // None of these is a pure rotation: no motion, a shift, a turn with a shift along its own axis,
  // which leaves no point in place, and a turn undone.
  for (const QORMathTransformation& none : {QORMathTransformation(), shift, shift * turn, turn * turn.Inverse()}) {
    double angle = 0;
    QORMathLine axis;
    EXPECT_FALSE(none.IsRotation(0, angle, axis));
  }
}

TEST(Math, PlanesMeetInOneOfThreeWays) {
  const QORMathPlane floor = QORMathPlane().AtDepth(2), slope({1, 1, 1}, QORMathVector(1, 0, 1));
  QORMathLine line;
  EXPECT_EQ(floor.Intersect(floor.AtDepth(1), line), 0);
  EXPECT_EQ(floor.Intersect(floor, line), 2);
  ASSERT_EQ(floor.Intersect(slope, line), 1);
  // The floor is z = 2 and the slope is x + z = 2, so they meet where x = 0 and z = 2, whatever y
  // is; 17 is arbitrary.
  EXPECT_NEAR(line.DistanceTo({0, 17, 2}), 0, 1e-9);
  // Three points on one line determine no plane.
  EXPECT_FALSE(QORMathPlane().Set({0, 0, 0}, {1, 1, 1}, {2, 2, 2}));
}

}  // namespace
