// The dimension commands as the advisor starts them: on a given support.

#include "QORZEQAngleDimCmd.h"
#include "QORZEQChamferDimCmd.h"
#include "QORZEQDiameterDimCmd.h"
#include "QORZEQHoleDimCmd.h"
#include "QORZEQLengthDistanceDimCmd.h"
#include "QORZEQRadiusDimCmd.h"
#include "command/Engine.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "visual/Manipulator.h"

namespace {

using Start = std::function<void(QORITTRS*)>;
constexpr QORCommandMode Mode = QORCommandModeExclusive;

// Returns a closure instead of making the command, so that a table can hold it until a support is
// at hand. The arguments are copied into it, which keeps it valid after DiameterOf has returned.
Start DiameterOf(QORZEQDimensionType type = Linear, bool onPattern = false) {
  return [=](QORITTRS* ttrs) {
    new QORZEQDiameterDimCmd(nullptr, ttrs, nullptr, onPattern, type, QORZEQDiameterSubType, true, Mode, false);
  };
}

Start SizeOfHole(int index) {
  return [=](QORITTRS* ttrs) { new QORZEQHoleDimCmd(nullptr, ttrs, index, nullptr, false, Mode, false); };
}

// Has no options to bind, so its name converts to Start by itself, while DiameterOf and SizeOfHole
// have to be called to get one.
void RadiusOf(QORITTRS* ttrs) { new QORZEQRadiusDimCmd(nullptr, ttrs, nullptr, false, Linear, Mode, false); }
void AngleOf(QORITTRS* ttrs) {
  new QORZEQAngleDimCmd(nullptr, ttrs, nullptr, false, QORZEQAngularDimension, Mode, false);
}
void DistanceOf(QORITTRS* ttrs) {
  new QORZEQLengthDistanceDimCmd(nullptr, ttrs, nullptr, false, Linear, false, Mode, false);
}
void ChamferOf(QORITTRS* ttrs) { new QORZEQChamferDimCmd(ttrs, nullptr); }

class DimensionCommands : public HostTest {
protected:
  // Both arguments are captured by reference, so Act has to run the closure before it returns.
  static void StartOn(QORITTRS* support, const Start& start) {
    host::TheEngine().Act([&] { start(support); });
  }

  // Joins the members into one support. The factory comes from the container of members[1], so the
  // list needs an element there.
  static QORITTRS_var Composed(const QORListValQORBaseUnknown_var& members) {
    QORITTRS_var whole;
    QORITTRSFactory_var(QORISpecObject_var(members[1])->GetFeatContainer())->CreateTTRS(members, whole.Out());
    return whole;
  }
};

TEST_F(DimensionCommands, MeasureTheirSupportInAViewThatSuits) {
  const struct {
    const char *part, *support;
    Start start;
    const char* text;
  } cases[] = {
      {"Bracket", "Seat/wall", DiameterOf(), "Ø20"},
      {"Bracket", "Bolt/wall Bolts/2/wall Bolts/3/wall", DiameterOf(Linear, true), "3x Ø6.6"},
      {"Bracket", "Round/round", RadiusOf, "R3"},
      {"Bracket", "Base/top Base/bottom", DistanceOf, "10"},
      {"Bracket", "Sunk/sink", AngleOf, "90°"},
      {"Bracket", "Break/flat Base/top", AngleOf, "135°"},
      {"Bracket", "Break/flat", ChamferOf, "2 x 2"},
      {"Spindle", "Ring/wall", DiameterOf(QORZEQAssociatedLinearDimension), "Ø2"},
      {"Spindle", "Ring/wall", DiameterOf(), "Ø22"},
      {"Rig", "Plate.2/Block/side1 Plate.2/Block/side3", DistanceOf, "60"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.support);
    Play(host::Concat("open ", each.part));
    StartOn(SupportOn(each.support), each.start);
    // A single undo has to remove Set.1 along with the dimension, so creating the set must belong
    // to the same step as the command.
    Play(host::Concat("press OK\n expect command is Select\n expect Dimension.1 readable is yes\n",
                      "expect Dimension.1 text is \"", each.text, "\"\n expect no box\n undo\n expect no Set.1"));
  }
}

TEST_F(DimensionCommands, ChooseOneSizeOfASlot) {
  Play("open Plate");
  // Two supports of two sides each make one slot with two sizes: index 1 measures 28 and index 2
  // measures 8.
  const QORITTRS_var slot = Composed({SupportOn("Key/side1 Key/side3"), SupportOn("Key/side2 Key/side4")});
  StartOn(slot, SizeOfHole(1));
  Play(
      "click at 50 60 0\n expect command is Select\n expect Dimension.1 value is 28\n expect Dimension.1 position is "
      "50 60");
  StartOn(slot, SizeOfHole(2));
  Play("press OK\n expect Dimension.2 value is 8");
}

TEST_F(DimensionCommands, TellOfAnotherViewAndLeaveTheActiveOne) {
  Play("open Plate");
  StartOn(SupportOn("Bore/wall"), DiameterOf());
  Play("press OK");
  StartOn(SupportOn("Block/top Block/bottom"), DistanceOf);
  Play("press Cancel\n expect no box\n expect no View.2");
  // The order counts: the first round creates View.2, the second finds it and uses it again.
  // View.1 has to stay active in both.
  for (const char* message : {"a new one was created", "created in View.2"}) {
    StartOn(SupportOn("Block/top Block/bottom"), DistanceOf);
    Play(host::Concat("press OK\n expect box ViewCreatedOrChanged saying \"", message, "\""));
    Play("expect Set.1 active view is View.1");
  }
}

TEST_F(DimensionCommands, EndAtOnceOnASupportWithoutSuchASize) {
  Play("open Plate");
  // The elements of the list must be of one type, so the plain functions are wrapped in Start,
  // which DiameterOf() already returns.
  for (const Start& start : {DiameterOf(), Start(AngleOf), Start(ChamferOf)}) {
    StartOn(SupportOn("Block/top"), start);
    Play("expect command is Select\n expect no Set.1");
  }
}

TEST_F(DimensionCommands, TakeThePlaceOfADisplay) {
  Play("open Plate\n make datum A on Bore/wall as datum\n select datum\n start ZEQAddDimVisu\n pick Bore/wall");
  StartOn(SupportOn("Bore/wall"), DiameterOf());
  // With no Dimension.2, the diameter must have taken the place of the display as Dimension.1, and
  // the datum has to be linked to it.
  Play("press OK\n expect no Dimension.2\n expect datum position link is Dimension.1");
  Play("double-click Dimension.1\n expect command is QORZEQDimCmd\n press OK");
}

TEST_F(DimensionCommands, AHandleThatIsTurnedAboutAnAxisAgainstTheNormalGoesClockwise) {
  Play("open Plate\n start ZEQDimension\n pick Bore/wall at 25 30 20");
  host::TheEngine().Act([] {
    QORManipulator* const move = QORManipulator::Shown().front();
    move->Press();
    // The axis points along -Z, so a positive quarter turn runs clockwise when seen from above.
    // The picked point (25, 30) lies 5 along X from the axis at (20, 30) and lands 5 below it in
    // Y, at (20, 25). A counterclockwise turn would give (20, 35).
    move->Step(QORMathTransformation(QORMathLine(QORMathPoint(20, 30, 0), -QORMathK), QORPI / 2));
  });
  Play("expect Dimension.1 position is 20 25\n escape");
}

}  // namespace
