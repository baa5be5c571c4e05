/*
 * Drives the handles with which an annotation is dragged and checks the pictures they show, the
 * commands that own them and the annotation that results. The fixture leaves each test a plate
 * with one text and an empty selection. From there a test builds a handle, an agent or a rubber
 * band itself, or sends script lines through Play, and then reads the viewer, the handle or the
 * model. Selecting an annotation brings its handles up and selecting nothing takes them away, so
 * options have to be set before the selection that should show them.
 */
#include "QOREZEQSelectMove3D.h"
#include "QORIZEQFactoryElementary.h"
#include "QORZEQAnnotManipAgentToolbox.h"
#include "QORZEQDimAgent.h"
#include "QORZEQHandleMultiSelect.h"
#include "QORZEQRubberbandRectDA.h"
#include "annotation/Capture.h"
#include "command/Compass.h"
#include "command/Engine.h"
#include "model/FeatureInterfaces.h"
#include "services/LeaderServices.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "visual/GraphicProperties.h"
#include "visual/HandleUser.h"

namespace {

using namespace host;

// The 2D pictures of a 3D one that places a bag of them in a plane.
const std::vector<QOR2DRep_var>& PicturesIn(QOR3DRep* placed) {
  // The casts are to references, so a picture of another kind throws std::bad_cast and fails the
  // test instead of being misread. The result is a reference too, so the picture has to outlive
  // its use.
  return dynamic_cast<QOR2DBagRep&>(*dynamic_cast<QOR2DTo3DRep&>(*placed).Get2DRep()).GetChildren();
}

const std::vector<QOR2DRep_var>& PicturesOf(const QORManipulator& handle) {
  return PicturesIn(handle.GetRep()->GetChildren().at(0));
}

// The bounds start at zero, so a handle without pictures has the width 0, as the case of Invisible
// expects.
double WidthOf(const QORManipulator& handle) {
  double left = 0, right = 0, bottom = 0, top = 0;
  for (const QOR2DRep_var& picture : PicturesOf(handle)) picture->GetBoundingElement(left, right, bottom, top);
  return right - left;
}

class Handles : public HostTest {
protected:
  // Ends with an empty selection, so no handle of the text is up when a test begins. Tests that
  // need them select Text.1 first.
  Handles() {
    Play("open Plate\n start ZEQText\n pick Block/top at 30 10 20\n type M6 into Text\n press OK\n select nothing");
  }
};

TEST_F(Handles, HaveThePictureOfTheirKindInTheSizeOfTheOptions) {
  Play("setting SymbolSize is 4");
  // The large symbol is wider by the square root of two: 4 * 1.414 = 5.657.
  const struct {
    QORZEQHandle::PictureKind kind;
    double width;
    std::uint32_t rgba;
  } cases[] = {{QORZEQHandle::PlainSymbol, 4, 0},
               {QORZEQHandle::GreenSymbol, 4, 0x00FF00FF},
               {QORZEQHandle::LargeYellowSymbol, 5.657, 0xFFFF00FF},
               {QORZEQHandle::RedSymbol, 4, 0xFF0000FF},
               {QORZEQHandle::AnchorImage, 4, 0},
               {QORZEQHandle::XTranslationImage, 4, 0},
               {QORZEQHandle::Invisible, 0, 0}};
  for (const auto& [kind, width, rgba] : cases) {
    const auto handle = QORNew<QORZEQHandle>(nullptr, "Handle", QORZEQHandle::InPlane, kind);
    EXPECT_NEAR(WidthOf(*handle), width, 0.001) << kind;
    for (const QOR2DRep_var& picture : PicturesOf(*handle)) EXPECT_EQ(picture->Attributes().rgba, rgba) << kind;
  }
  // With this option at 0 the size of 4 no longer counts: the anchor is as wide as its bitmap. The
  // text is selected because Find looks among handles that are up.
  Play("setting SymbolOption is 0\n select Text.1");
  EXPECT_EQ(WidthOf(*QORNew<QORZEQHandle>(nullptr, "Handle", QORZEQHandle::InPlane, QORZEQHandle::AnchorImage)),
            ReadBMPPixelImage("S_DrwAnchor")->width);
  EXPECT_EQ(WidthOf(QORHandleUser::Find("LdrAnchorTranslator1")), 7);
}

TEST_F(Handles, AreGrabbedWhenThereIsNobodyToPassThePressOnTo) {
  const auto agent = QORNew<QORManipulatorAgent>("Agent", nullptr);
  agent->SetFather(nullptr);
  auto* handle = new QORZEQHandleMultiSelect(agent, "Handle", QORZEQHandle::InPlane, nullptr);
  handle->SetTrap();
  // The key stays held for both presses, so the father of the agent is all that differs between
  // them: without one the handle takes the press, with one it lets it through.
  TheEngine().heldKeys = MultiSelectKey;
  EXPECT_TRUE(handle->Press());
  agent->SetFather(&TheEngine().Activated());
  EXPECT_FALSE(handle->Press());
}

TEST_F(Handles, RubberBandFallsBackForALookThatCannotBeShown) {
  using Look = QORExtRubberbandRectDA::Look;
  // The first look is shown as it was asked for. In the second, 300, 64 and 56 are replaced by
  // 253, 1 and 1.
  const std::pair<Look, Look> cases[] = {{{247, 2, 55}, {247, 2, 55}}, {{300, 64, 56}, {253, 1, 1}}};
  for (const auto& [wanted, shown] : cases) {
    const QOROwned band = new QORZEQRubberbandRectDA(nullptr, "Band", {}, {{{0, 0}, {4, 0}, {4, 2}, {0, 2}}}, wanted);
    // The band was made last, so its picture is the last one in the viewer. It must hold at least
    // four pictures, or at(3) throws.
    const QORGraphicAttributes look = PicturesIn(QORViewer::GetSelectedViewer()->GetReps().back()).at(3)->Attributes();
    EXPECT_EQ(look.Get(look.Color), shown.color);
    EXPECT_EQ(look.Get(look.LineType), shown.lineType);
    EXPECT_EQ(look.Get(look.Thickness), shown.thickness);
    // Both corners fall on one point, which leaves a band without extent. Its bag stays in the
    // viewer but has to be empty.
    band->ReplaceCorner13({1, 1}, {1, 1});
    EXPECT_TRUE(PicturesIn(QORViewer::GetSelectedViewer()->GetReps().back()).empty());
  }
}

TEST_F(Handles, ToolboxRefusesWhatIsNotItsOwn) {
  EXPECT_EQ(QORZEQAnnotManipAgentToolbox::CreateManipAgent(nullptr), nullptr);
  EXPECT_TRUE(Log::Expect("ON POINTER"));
  // The active command is no agent of the toolbox. Releasing it may only log an error; the command
  // has to live on.
  QORZEQAnnotManipAgentToolbox::ReleaseManipAgent(&TheEngine().Activated());
  EXPECT_TRUE(Log::Expect("ON POINTER"));
  EXPECT_FALSE(TheEngine().Activated().IsGone());

  QORCommand* agent = QORZEQAnnotManipAgentToolbox::CreateManipAgent(Named("Block"));
  EXPECT_TRUE(Log::Expect("NULL handler"));
  Play("expect handles are none");
  QORZEQAnnotManipAgentToolbox::ReleaseManipAgent(agent);
}

TEST_F(Handles, LeaveNoPictureBehindAndNoteTheExtensionLength) {
  Play(
      "pick Text.1\n drag handle LdrTailTranslator1 by -6 0 0\n drag handle TopRight by 1 1 0\n drag handle "
      "Leader1Point1 by 5 0 0");
  // While the text is still selected one picture stays, however many drags went before. The others
  // have to be gone by now, not only after the selection ends.
  EXPECT_EQ(QORViewer::GetSelectedViewer()->GetReps().size(), 1u);
  Play("select nothing");
  EXPECT_TRUE(QORViewer::GetSelectedViewer()->GetReps().empty());
  CORBAAny length;
  // The tail was dragged by -6 along x, and the length is noted as a positive 6.
  QORIProperty_var(Named("Text.1"))->GetProperty(length, "ZEQExtLineLength");
  EXPECT_EQ(length, CORBAAny(6.0));
}

TEST_F(Handles, AreFewOnARestrictedAnnotationAndNoneOnOneThatCannotBePicked) {
  QORIZEQManipRestriction_var(Named("Text.1"))->SetRestricted(1);
  // Ends by selecting nothing, so that the next selection of Text.1 sets up its handles anew and
  // meets the changed properties.
  Play("select Text.1\n expect handles are RepTranslator Leader1Point1\n select nothing");
  QORIVisProperties_var(Named("Text.1"))->SetProperties({.pickable = 0}, QORIVisProperties::All);
  Play("select Text.1\n expect handles are none\n expect compass is none");
}

// Activates the same text twice, with a command started in between. The second activation must not
// add a second set of handles, and the first deactivation must not take the handles of the second
// away: they still turn the text by 30 degrees. Only the second deactivation removes them.
TEST_F(Handles, OfTheLastActivationSurviveTheEndOfTheFirst) {
  const QORISelectMove3D_var text = Named("Text.1");
  const auto manager = QORNew<Compass>();
  ASSERT_EQ(text->ActivateCustomHandle(manager), S_OK);
  Play("start SelectRotate");
  ASSERT_EQ(text->ActivateCustomHandle(manager), S_OK);
  const auto isMain = [](QORManipulator* each) { return each->GetName() == std::string("RepTranslator"); };
  EXPECT_EQ(std::ranges::count_if(QORManipulator::Shown(), isMain), 1);
  text->DeactivateCustomHandle();
  Play("turn handle TopRight by 30 degrees\n expect Text.1 angle is 30");
  text->DeactivateCustomHandle();
  Play("expect handles are none");
}

// The host reports an axis that leans the other way with its direction, and so its angle, reversed.
TEST_F(Handles, CompassKeepsTheSenseOfATurnWhoseAxisWobbles) {
  const auto turn = [](double lean, double degrees) {
    return QORMathTransformation(QORMathLine(QORMathO, QORMathVector(lean, 0, 1)), degrees * QORDegreeToRadian);
  };
  Play("select Text.1");
  // The axis leans to one side at 10 degrees and to the other at 40. Both turns count from the
  // start of the drag, so the text ends at 40, not at 50 or at a reversed angle.
  ASSERT_TRUE(TheCompass().Drag("Turn", {turn(0.001, 10), turn(-0.001, 40)}));
  Play("expect Text.1 angle is 40");
}

TEST_F(Handles, OfADimensionFollowTheOptions) {
  ASSERT_TRUE(DimensionOn("Block/side2 Block/side4"));
  // Deselects before the settings change, because the style word is fetched from the agent that
  // the new selection sets up. Settings stay in force from one call to the next.
  const auto styleAfter = [](const std::string& lines) {
    Play("select nothing\n" + lines + "\n select Dimension.1");
    return dynamic_cast<QORZEQDimAgent&>(*QORHandleUser::Find("Move").GetFather()).GetStyleWord();
  };
  EXPECT_EQ(styleAfter(""), 0x80218807);
  // Against the word before, 0x800 goes and 0x100000 comes. The next call adds to this: 0x80000000
  // goes and 0x800000 comes. Without the component the word has none of these four bits.
  EXPECT_EQ(styleAfter("setting HandleOption2 is 0\n setting HandleOption6 is 1"), 0x80318007);
  EXPECT_EQ(styleAfter("setting HandleOption7 is 1\n setting HandleOption8 is 0"), 0xB18007u);
  EXPECT_EQ(styleAfter("component QORZEQEditorUIXOVSettingCtrl is missing"), 0x218007u);
}

TEST_F(Handles, LeaveTheFirstLeaderOfACaptureAlone) {
  const QORIXOVCapture_var capture = Ask(Named("Set.1"), &QORIZEQCaptureFactory::CreateCapture);
  EXPECT_FALSE(QORZEQConditionsSelectMove3D(capture));
  capture->SetStoredViewpointFlag(1);
  EXPECT_TRUE(QORZEQConditionsSelectMove3D(capture));
  // The order of creation numbers the leaders: leader 1 ends at 1 2, leader 2 at 3 4. Dragging
  // both by 10 along x leaves the first where it is and takes the second to 13 4.
  for (const QORMathPoint2D& end : {QORMathPoint2D(1, 2), QORMathPoint2D(3, 4)})
    QORService<QORIZEQLeaderServices>()->CreateLeader(capture, end, -1);
  const QOROwned agent = QORZEQAnnotManipAgentToolbox::CreateManipAgent(capture);
  Play(
      "drag handle Leader1Point1 by 10 0 0\n expect Capture.1 leader 1 end is 1 2\n"
      "drag handle Leader2Point1 by 10 0 0\n expect Capture.1 leader 2 end is 13 4");
}

TEST_F(Handles, SettleTheValidityAfterALeaderEndWasDragged) {
  const QORIZEQDescriptor_var text = Named("Text.1");
  int state = 0;
  Play("select Text.1");
  // The callback reads the state while Drag runs, so the first check sees the link as moved.
  // Asking again afterwards has to give a valid annotation.
  QORHandleUser([&] { text->GetState(&state); }).Drag(QORHandleUser::Find("Leader1Point1"), {{5, 0, 0}});
  EXPECT_EQ(state, QORZEQLinkMoved);
  text->GetState(&state);
  EXPECT_EQ(state, QORZEQValid);
}

TEST_F(Handles, MenuTiesARoughnessThatLosesItsLastLeaderToItsSurface) {
  QORIZEQ_var roughness;
  QORIZEQFactoryElementary_var(Named("Set.1"))->CreateRoughness(SupportOn("Block/side3"), roughness.Out());
  // Both links are broken first, since otherwise the ties expected at the end would have been
  // there from the start. Removing one of two leaders must not bring them back; removing the last
  // one must, and undo takes that back.
  QORService<QORIZEQLeaderServices>()->BreakPositionLink(QORIZEQDrawable_var(roughness));
  QORService<QORIZEQLeaderServices>()->BreakOrientationLink(QORIZEQDrawable_var(roughness));
  Play(R"(select Roughness.1
          start ZEQAddLeader
          click at 10 60 0
          click at 20 60 0
          escape
          choose "Remove Leader" from the menu of handle Leader2Point1
          expect Roughness.1 position link is none
          choose "Remove Leader" from the menu of handle Leader1Point1
          expect Roughness.1 position link is Block/side3
          expect Roughness.1 orientation link is Block/side3
          undo
          expect Roughness.1 position link is none)");
}

}  // namespace
