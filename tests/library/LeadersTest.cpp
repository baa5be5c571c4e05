// Leaders and groups, where no scenario reaches.

#include "QORZEQLengthSpinner.h"
#include "annotation/Capture.h"
#include "dialog/Controls.h"
#include "parameters/Units.h"
#include "services/GroupServices.h"
#include "support/HostTest.h"

namespace {

class Leaders : public HostTest {
protected:
  Leaders() { Play("open Plate\n start ZEQText\n pick Block/side1 at 40 0 10\n type M6 into Text\n press OK"); }
};

TEST_F(Leaders, OfACaptureEndAtTheOriginOfItsPlane) {
  const QORIXOVCapture_var capture = Ask(Named("Set.1"), &QORIZEQCaptureFactory::CreateCapture);
  capture->SetStoredViewpointFlag(1);
  // The two commands end differently: the first waits in ReferenceState for another pick, the
  // second returns to Select. Each has added one leader by then.
  Play(R"(select nothing
          start ZEQAddLeader
          pick Capture.1
          expect state is ReferenceState
          start QORZEQCmdAddLeader
          pick Capture.1
          expect command is Select
          expect Capture.1 leaders is 2
          expect Capture.1 leader 1 end is 0 0
          expect Capture.1 leader 2 end is 0 0)");
}

TEST_F(Leaders, AGroupIsSpacedInTheDisplayUnit) {
  ASSERT_TRUE(host::SetCurrentLengthUnit("INCH"));
  // Typing 1 moves A by 15.4, from -33.5 to -48.9. That fits a gap that grows from 10 to 25.4 mm,
  // so the 1 was read as an inch.
  Play(R"(make datum symbol A on Block/side1 as A
          select Text.1
          start ZEQManualGroup
          pick A
          expect A position is 42.8 -33.5
          type 1 into EditorOfSet
          expect A position is 42.8 -48.9
          press OK)");
}

TEST_F(Leaders, AnAnnotationThatIsThereTwiceIsNoGroup) {
  QORIZEQList_var group;
  // The same annotation is passed twice and has to be in the group once.
  QORService<QORIXOVGroupServices>()->GroupCollection(QORCreateQORIZEQList({Named("Text.1"), Named("Text.1")}),
                                                      group.Out());
  EXPECT_EQ(group->GetCount(), 1);
}

TEST_F(Leaders, ASpinnerConvertsOnlyLengths) {
  const auto spinner = QORNew<QORDlgSpinner>(nullptr, "Spinner");
  // A spinner that has no length unit yet, like a null one, gives 0 and not the unconverted value.
  // Once the unit is set, the same call gives 1 / 0.0254 = 39.37.
  EXPECT_EQ(QORZEQSpinnerValueToLength(spinner, 1), 0);
  EXPECT_EQ(QORZEQLengthToSpinnerValue(nullptr, 1), 0);
  spinner->SetUnit(47);
  EXPECT_NEAR(QORZEQSpinnerValueToLength(spinner, 1), 39.370078740157, 1e-9);
}

}  // namespace
