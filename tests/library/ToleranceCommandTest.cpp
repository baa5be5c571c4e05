/*
 * Starts the two tolerance commands with a code, a support and sometimes a dimension as context,
 * then drives their dialogs by script. Start builds the command, Offered probes the open dialog,
 * and Newest finds the tolerance being made. The tests cover the choices and reading for each
 * code, cancelling, hanging on a dimension, turning a displayed size, and upgrading an earlier
 * version. Start must come before Offered, since that asks about controls of the dialog now open.
 */
#include "QORZEQCmdTolWIDRFCreation.h"
#include "QORZEQTolWoDRFCmd.h"
#include "annotation/Set.h"
#include "command/Engine.h"
#include "dialog/DialogUser.h"
#include "drafting/Dimension.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "ttrs/Versioning.h"

namespace {

using namespace host;

class ToleranceCommandTest : public HostTest {
protected:
  // Frame.1 is A, B, of which B has a size.
  ToleranceCommandTest() {
    // The datums are made first because the tolerance refers to them. First is also the tolerance
    // that the last test sets back and edits.
    Play(
        "open Bracket\n make datum A on Base/bottom\n make datum B on Seat/wall\n"
        "make tolerance parallelism 0.1 to A B on Base/top as First");
  }

  // As the advisor does.
  static void Start(bool withFrame, int code, const std::string& geometry, QORBaseUnknown* context = nullptr) {
    TheEngine().Act([&] {
      const QORITTRS_var support = SupportOn(geometry);
      QORPickData pick;
      // Analyse fills in the pick, whose point both commands take, so it has to run before either
      // is built. A test therefore names only geometry.
      QORService<QORIZEQPlacementAnalysis>()->Analyse(support, pick);
      const bool onPattern = RoleOf(support) == QORRolePattern;
      if (withFrame)
        new QORZEQCmdTolWIDRFCreation(code, support, context, Named("Frame.1"), pick.point, onPattern,
                                      QORCommandModeExclusive);
      else
        new QORZEQTolWoDRFCmd(code, support, context, pick.point, onPattern, QORCommandModeExclusive);
    });
  }

  // Takes the last item of the set's list as the newest, which holds only while new annotations
  // are added at the end.
  static QORIZEQDescriptor_var Newest() { return ItemsOf(Ask(Named("Set.1"), &QORIXOVSet::GetAnnotationList)).back(); }

  // Which of the dialog's choices the user can reach.
  static std::string Offered() {
    // The order here is the order of the words in the result, so expected strings must follow it:
    // "size datums direction", not "datums size direction".
    constexpr std::pair<const char*, const char*> Choices[] = {
        {"MaterialCondition", "size"},       {"DatumMaxMaterial", "datums"},           {"ZEQTangentPlane", "tangent"},
        {"CompositeTol", "composite"},       {"ToleranceZone/Selection", "direction"}, {"ZEQUnBasApp", "unit"},
        {"ZEQProjectedButton", "projected"}, {"ZEQShiftedButton", "shifted"}};
    std::vector<std::string> offered;
    // An empty refusal means that the step held. A refusal for whatever cause counts as not
    // offered.
    for (const auto& [control, word] : Choices)
      if (RefusalOf(Concat("expect control ", control, " state is sensitive")).empty()) offered.push_back(word);
    return Join(offered, " ");
  }
};

// The two commands number their codes separately: 9 is circularity without a frame but position
// with one. Codes in one row must give the same choices and the same reading.
TEST_F(ToleranceCommandTest, EachKindOffersWhatItAllowsAndMakesASoundFrame) {
  constexpr const char *Face = "Wall/top", *Hole = "Bolt/wall", *Holes = "Bolt/wall Bolts/2/wall";
  constexpr const char *Width = "Tray/side1 Tray/side3", *Coaxial = "Seat/counter";
  const struct {
    bool withFrame;
    std::vector<int> codes;
    const char *on, *reading, *offered;
    // Set for kinds whose first OK is refused with NoPlaneSelected until a direction is picked.
    // Line profile without a frame offers a direction too, but goes through without one.
    bool needsDirection = false;
  } kinds[] = {
      {false, {0, 1}, Face, "straightness, 0.1", "direction unit", true},
      {false, {0, 2}, Hole, "straightness, 0.1", "unit"},
      {false, {3, 4}, Hole, "straightness, Ø0.1", "size direction unit"},
      {false, {6, 7}, Face, "flatness, 0.1", "unit"},
      {false, {8}, Width, "flatness, 0.1", "size unit"},
      {false, {9, 10}, Hole, "circularity, 0.1", ""},
      {false, {11, 12}, Hole, "cylindricity, 0.1", ""},
      {false, {13, 14}, Face, "line profile, 0.1", "direction unit"},
      {false, {15, 16}, Face, "surface profile, 0.1", "unit shifted"},
      {false, {17, 18, 20}, Holes, "position, Ø0.1", "size direction projected"},
      {true, {0, 1}, "Break/flat", "angularity, 0.1, A, B", "datums tangent"},
      {true, {2, 31}, Width, "angularity, 0.1, A, B", "size datums"},
      {true, {3, 4, 5, 27}, Hole, "perpendicularity, Ø0.1, A, B", "size datums direction projected"},
      {true, {6, 7, 8, 28}, Face, "parallelism, 0.1, A, B", "datums tangent"},
      {true, {9, 10}, Hole, "position, Ø0.1, A, B", "size datums composite direction projected"},
      {true, {11, 29}, Width, "position, 0.1, A, B", "size datums composite"},
      {true, {12, 13, 30}, Holes, "position, Ø0.1, A, B", "size datums composite direction projected"},
      {true, {14, 15}, Coaxial, "concentricity, Ø0.1, A, B", "size datums"},
      {true, {16, 17, 18}, Coaxial, "symmetry, 0.1, A, B", "size datums"},
      {true, {19, 20}, Face, "line profile, 0.1, A, B", "datums composite direction unit", true},
      {true, {21, 22}, Face, "surface profile, 0.1, A, B", "datums composite unit shifted"},
      {true, {23, 24}, Coaxial, "circular run-out, 0.1, A, B", ""},
      {true, {25, 26}, Coaxial, "total run-out, 0.1, A, B", ""},
  };
  for (const auto& kind : kinds)
    for (const int code : kind.codes) {
      SCOPED_TRACE(Concat(kind.reading, " by code ", code));
      Start(kind.withFrame, code, kind.on);
      EXPECT_EQ(Offered(), kind.offered);
      if (kind.needsDirection)
        Play("press OK\n expect box NoPlaneSelected\n choose row 1 of ToleranceZone/Selection\n pick Base/side2");
      // Newest() is evaluated before the script runs, so the tolerance already has to exist while
      // its dialog is open, ahead of OK.
      Play(
          Concat("press OK\n expect no box\n expect ", player::NameOf(Newest()), " reading is ", Quoted(kind.reading)));
      int validity = 0;
      Newest()->GetValidity(nullptr, &validity);
      EXPECT_EQ(validity, QORZEQValid);
      // One undo has to take the whole creation back, so that the next code starts from the same
      // document.
      Play("undo");
    }
}

TEST_F(ToleranceCommandTest, ACancelledCreationAndAnUnknownCodeLeaveNothing) {
  // Asking for the support once before the dump puts whatever that leaves in the document into
  // both dumps.
  SupportOn("Bolt/wall");
  const auto before = Dump();
  Start(true, 9, "Bolt/wall");
  // The refusal must not be empty: a negative value is not accepted. The direction is then changed
  // as well, so Cancel has real edits to drop.
  EXPECT_NE(RefusalOf("type -0.1 into TolNumValue"), "");
  Play("choose row 1 of ToleranceZone/Selection\n pick Wall/top+side2\n press Cancel");
  // Code 5 is in no row without a frame in the table above, and it must not open a dialog.
  Start(false, 5, "Bolt/wall");
  Play("expect dialogs are none");
  EXPECT_EQ(Dump(), before);
}

// A direction that does not suit brings up a box, yet OK still completes the frame. The first case
// checks that the dimension becomes its master, the second that no view is added beside View.1.
TEST_F(ToleranceCommandTest, AFrameOnADimensionHangsOnItAndKeepsItsView) {
  Start(true, 9, "Bolt/wall", DimensionOn("Bolt/wall", Wish().With(&Wish::subtype, QORZEQDiameterSubType).Semantic()));
  Play(
      Concat("choose row 1 of ToleranceZone/Selection\n pick Wall/top\n expect box BadDirection\n press OK\n"
             "expect ",
             player::NameOf(Newest()), " master is Dimension.1"));
  Start(false, 13, "Tapped/wall Sunk/wall", DimensionOn("Tapped/wall Sunk/wall"));
  Play(
      "choose row 1 of ToleranceZone/Selection\n pick Wall/top\n expect box DirectionOutOfPlane\n press OK\n"
      "expect Set.1 views are View.1");
}

TEST_F(ToleranceCommandTest, TheDisplayedSizeTurnsWithTheDirectionOfTheZone) {
  Play(
      "make tolerance position 0.2 to A on Bolt/wall as Located\n select Located\n start ZEQAddDimVisu\n pick "
      "Bolt/wall");
  const auto measuring = Ask(Named("Dimension.1"), &QORIDrwDimDimension::GetMeasuringComponent);
  // Starting from horizontal makes the first pick, side1, a real change to vertical; side2 then
  // has to turn it back.
  measuring->SetMeasuringMode(QORDrwDimHorizontal, nullptr);
  Play("double-click Located");
  for (const auto& [face, expected] :
       {std::pair("Base/side1", QORDrwDimVertical), {"Base/side2", QORDrwDimHorizontal}}) {
    Play(Concat("choose row 1 of ToleranceZone/Selection\n pick ", face));
    QORDrwDimMeasuringMode mode = QORDrwDimModeNone;
    measuring->GetMeasuringMode(&mode, nullptr);
    EXPECT_EQ(mode, expected) << face;
  }
  // 0.6 and 0.8 make a vector of length 1 that lies along neither axis, so picking side1 must
  // replace the direction itself.
  const QORMathVector2D askew(0.6, 0.8);
  measuring->SetMeasuringMode(QORDrwDimAlongDirection, &askew);
  Play("choose row 1 of ToleranceZone/Selection\n pick Base/side1");
  QORMathVector2D direction;
  measuring->GetMeasuringMode(nullptr, &direction);
  // Either sense along y will do, hence the absolute value: 0 1 and 0 -1 both pass, while the
  // askew 0.8 does not.
  EXPECT_NEAR(std::abs(direction.y), 1, 1e-9);
}

TEST_F(ToleranceCommandTest, EditingAFrameOfAnEarlierVersionUpgradesIt) {
  const QORIZEQDescriptor_var tolerance = Named("First");
  // Setting the version back makes the tolerance break a rule, which the first check confirms.
  // Opening it and pressing OK with nothing changed must be enough to make it valid again.
  CreateQORITTRSVersionningServices()->SetVersion(tolerance, 51700, 0);
  int validity = 0;
  tolerance->GetValidity(nullptr, &validity);
  EXPECT_EQ(validity, QORZEQRuleViolated);
  Play("double-click First\n press OK");
  tolerance->GetValidity(nullptr, &validity);
  EXPECT_EQ(validity, QORZEQValid);
}

}  // namespace
