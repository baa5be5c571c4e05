// Every button that the advisor can show, pressed on geometry for which it is shown.

#include <regex>
#include <set>

#include "QORZEQAdvisorKinds.h"
#include "QORZEQAdvisorNotifications.h"
#include "QORZEQCmdTTRSNotification.h"
#include "annotation/SetStore.h"
#include "command/Engine.h"
#include "component/Text.h"
#include "dialog/Controls.h"
#include "dialog/DialogUser.h"
#include "dialog/Windows.h"
#include "player/parts/SampleParts.h"
#include "services/SetAccess.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"

namespace {

using namespace host;

// The names and places here are tied to the rows of Selections and to the script in the
// constructor, so a feature can't be renamed or moved on its own. Left and Right give an angle to
// measure because their directions 1 0 2 and -1 0 2 are neither parallel nor square to each other:
// the cosine is (4 - 1) / 5 = 0.6. Thread.1 and Thread.2, which Selections also names, don't come
// from this text.
constexpr const char* Everything = R"(part Everything
    pad     Block   box 300 200 40
    pad     Rib     box 20 20 10  at 0 0 40
    pad     Lug     box 20 20 10  at 280 0 40
    hole    Bolt    on Block/top  at 40 20  diameter 8  through
    pattern Bolts   of Bolt  count 2  step 30 0 0
    hole    Tapped  on Block/top  at 40 50  diameter 8.5  depth 20
    thread  Tap     on Tapped  diameter 10  pitch 1.5  depth 15  standard M10
    pattern Taps    of Tapped  count 2  step 30 0 0
    slot    Key     on Block/top  at 40 90  round  length 20  width 8  depth 5
    pattern Keys    of Key  count 2  step 0 30 0
    shaft   Collar  cylinder 40 10  at 200 100 40
    shaft   Pin     cylinder 20 10  at 200 100 50
    shaft   Taper   cone 20 12 20   at 200 100 60
    shaft   Stem    cylinder 8 10   at 200 100 80
    shaft   Ring    torus 50 4  at 200 100 45
    chamfer Break   on Block/top+side3  length 2  angle 45
    face    Left    plane 10 10  at 400 0 0   along 1 0 2
    face    Right   plane 10 10  at 420 0 0   along -1 0 2
    face    Left2   plane 10 10  at 400 50 0  along 1 0 2
    face    Right2  plane 10 10  at 420 50 0  along -1 0 2
    face    Blade   free 30 30  at 500 0 0
    face    Middle  plane 10 10  at 150 0 50  along 1 0 0
    face    Row     plane 10 10  at 0 20 50  along 0 1 0
    user    Plug    holds Collar Pin
    user    Seal    holds Ring)";

// What is selected, and which of its buttons are pressed there, unless an earlier line has pressed them.
constexpr struct {
  // Several names separated by spaces are selected together, and the buttons offered depend on the
  // whole group.
  const char* selection;
  // A regular expression that the whole name of a button has to match. A narrower one leaves the
  // other buttons of that row unpressed, so that a later row can still take them.
  const char* kinds = ".*";
  // The entry chosen in ZEQComboType before the buttons are read. Ring/wall stands in two rows
  // because the surface alone and its user feature are different supports.
  const char* type = "All types";
} Selections[] = {
    {"Block/bottom"},
    {"Bolt/wall"},
    {"Blade/face"},
    {"Rib/top Lug/top"},
    {"Collar/wall Pin/wall"},
    {"Block/side2 Block/side4"},
    {"Left/face Right/face", "Angular.*"},
    {"Bolt/wall Bolts/2/wall"},
    {"Key/side1"},
    {"Key/side2 Key/side4"},
    {"Key/side1 Key/side3 Keys/2/side1 Keys/2/side3"},
    {"Key/side2 Keys/2/side2", ".*(HolePattern|PatternOfNotCylPinHole)"},
    {"Left/face Right/face Left2/face Right2/face", "AngularSizePattern"},
    {"Taper/wall"},
    {"Ring/wall"},
    {"Ring/wall", ".*", "User feature"},
    {"Pin/wall", ".*", "User feature"},
    {"Break/flat", "ChamferDim"},
    {"Thread.1"},
    {"Thread.1 Thread.2"},
};

// The first line whose pattern fits the name of the button says what it makes.
constexpr std::pair<const char*, const char*> Results[] = {
    {"Datum.*", "datum"},
    {"Text.*", "text"},
    {"FlagNote.*", "flag note"},
    {"Roughness.*", "roughness"},
    {"(Axis)?Straightness.*", "straightness"},
    {"Flatness.*", "flatness"},
    {"Circularity.*", "circularity"},
    {"Cylindricity.*", "cylindricity"},
    {"ProfileOfALine.*", "line profile"},
    {"ProfileOfASurface.*", "surface profile"},
    {"Position.*", "position"},
    {"Angularity.*", "angularity"},
    {"Perpendicularity.*", "perpendicularity"},
    {"Parallelism.*", "parallelism"},
    {"Concentricity.*", "concentricity"},
    {"Symetry.*", "symmetry"},
    {"CircularRunout.*", "circular run-out"},
    {"TotalRunout.*", "total run-out"},
    {"AngularSize.*", "angular dimension"},
    {"ChamferDim", "chamfer dimension"},
    {".*", "linear dimension"},
};

// The pattern has to cover the whole name, not a part of it. That is why "ChamferDim" fits only
// that very name, and why the search for "Used" in an icon name needs ".*" on both sides.
bool Fits(const std::string& name, const char* pattern) { return std::regex_match(name, std::regex(pattern)); }

// The constructor leaves the advisor open on a part with three reference frames, and every test
// starts from there. Show sets the selection and the type, Buttons reads what is then offered, and
// Create presses one button, checks the result and takes it back, so that each button meets the
// same model.
class AdvisorTest : public HostTest {
protected:
  // Each kind can refer to one of these frames.
  AdvisorTest() {
    // The part has to be open before the script runs, as the datums and tolerances below are put
    // on its faces.
    player::OpenSampleText(Everything);
    // The order counts. Datums come before the tolerances that name them, and the three position
    // tolerances bring the frames A|B|C, D and E|F into the model, which the tests later choose in
    // MultiList. Six datums are made here, and a later test relies on that number for the name
    // Datum.7.
    Play(R"(follow standard ASME
            start ZEQThreadGeometry
            press ZEQRadioAll
            press OK
            make datum A on Block/top
            make datum B on Block/side1
            make datum C on Rib/side2
            make tolerance position 1 to A B C on Lug/side4
            make datum D on Stem/wall
            make tolerance position 1 to D on Lug/side2
            make datum E on Middle/face
            make datum F on Row/face
            make tolerance position 1 to E F on Lug/side2
            start ZEQAdvisor
            choose "A|B|C" in MultiList)");
  }

  // Returns names by value, so a loop over the result keeps the list it started with while presses
  // change the window. Only direct children of FrameCmd that are check buttons are taken.
  static std::vector<std::string> Buttons() {
    std::vector<std::string> names;
    for (const QORDialog* control : QORDlgUser("").Find("FrameCmd").GetChildren())
      if (dynamic_cast<const QORDlgCheckButton*>(control)) names.push_back(control->GetName());
    return names;
  }

  // The advisor shows that a kind is already on the selected geometry by another icon, so the
  // icon's name is what Create reads before and after.
  static std::string IconOf(const std::string& button) { return QORDlgUser("").Find(button).GetIconName().Utf8(); }

  // A line in a plane, and a datum along which the part could slide, need a direction from the user.
  static void Confirm(const std::string& button) {
    // Contents are typed for each kind of text before OK is pressed.
    if (button.starts_with("Text")) Play("type x into Text");
    // An empty refusal means that the expectation held, so OK is insensitive and the datum still
    // waits for a direction. If OK can already be pressed, nothing more is picked.
    if (button.starts_with("Datum") && RefusalOf("expect control OK state is insensitive").empty())
      Play("pick Block/top");
    Play("press OK");
    // If OK has ended the dialog, the engine is selecting again and nothing is left to do.
    // Otherwise the last box tells whether a plane was asked for; then side1 gives the direction
    // and OK is pressed a second time.
    if (!TheEngine().IsSelecting() && TheBoxes().shown.back().name == "NoPlaneSelected")
      Play("choose row 1 of ToleranceZone/Selection\n pick Block/side1\n press OK");
  }

  // The old selection is dropped first, so the buttons answer to the given geometry alone. The
  // type is chosen last, on the new selection.
  static void Show(const std::string& selection, const char* type) {
    Play(Concat("select nothing\n select ", selection, "\n choose \"", type, "\" in ZEQComboType"));
  }

  // One full round for a button: unused before, pressed and confirmed, checked, shown as used,
  // undone. The undo at the end matters to the following rounds, which expect their own button to
  // be unused again.
  static void Create(const std::string& selection, const char* type, const std::string& button) {
    SCOPED_TRACE(button + " on " + selection);
    // Annotations are counted from 0 and a new one goes to the end, so the old count is the index
    // of the one about to be made. With 9 in the set, indices 0 to 8 are taken and the new one is
    // found at 9.
    const int before = QORSetInWork()->GetAnnotationCount();
    Show(selection, type);
    EXPECT_FALSE(Fits(IconOf(button), ".*Used.*"));
    Play("press " + button);
    Confirm(button);
    // The checks below make sense only if the dialog has closed; a button that needs more input
    // than Confirm gives stops the round here.
    ASSERT_TRUE(TheEngine().IsSelecting());

    QORIZEQ_var made;
    ASSERT_EQ(QORSetInWork()->GetAnnotation(before, made.Out()), S_OK);
    // The rows are tried from the top and the last one fits any name, so a row is always found.
    // AngularSizePattern, for example, passes by "Angularity.*", stops at "AngularSize.*" and has
    // to be an angular dimension; moving ".*" up would hide the rows below it.
    const auto result = std::ranges::find_if(Results, [&](const auto& each) { return Fits(button, each.first); });
    EXPECT_STREQ(zeq::KindOf(*Feature::Of(made)).name, result->second);
    EXPECT_EQ(RefusalOf(Concat("expect ", player::NameOf(made), " validity is valid")), "");
    // The names with WithDRF and those of orientation, concentricity, symmetry and run-out need a
    // frame. The next check works both ways: these must have one, and all the others, such as a
    // position without WithDRF, must not.
    const bool needsFrame = Fits(button, ".*WithDRF.*|(Angularity|Perp|Parallel|Concentr|Symetry|.*Runout).*");
    EXPECT_EQ(player::FactsOf(*Feature::Of(made)).Find("reference frame") != nullptr, needsFrame);

    // The selection is made anew, because the icon has to be read for the same geometry as before
    // the press.
    Show(selection, type);
    EXPECT_TRUE(Fits(IconOf(button), ".*Used.*"));
    Play("undo");
  }
};

TEST_F(AdvisorTest, EveryKindEndsInItsAnnotationAndThenCountsAsUsed) {
  // The two of schemas have their scenarios, and the third has no button.
  std::set<std::string> pressed{"UDFTolerance", "UDFPatternTolerance", "PerpendicularityNotCylPinHole"};
  // Frames are the outer loop, so whatever can be made with A|B|C is made there, and the later
  // frames only add the buttons that have not been offered before.
  for (const char* frame : {"A|B|C", "D", "E|F"}) {
    Play(Concat("choose \"", frame, "\" in MultiList"));
    for (const auto& [selection, kinds, type] : Selections) {
      // The buttons are read after this call, since they depend on the selection. A name enters
      // the set only if it fits the row's pattern, and a name already there is not pressed again.
      Show(selection, type);
      for (const std::string& button : Buttons())
        if (Fits(button, kinds) && pressed.insert(button).second) Create(selection, type, button);
    }
  }
  // Closes the circle from the other side: a kind that no row has brought up is reported by name.
  // The three names put into the set at the start pass here without a press.
  for (const QORZEQAdvisorKind& kind : QORZEQAdvisorKind::All()) EXPECT_TRUE(pressed.contains(kind.name)) << kind.name;
}

// Another library may ask for several kinds at once, as the window never does.
TEST_F(AdvisorTest, OfSeveralKindsTheFirstIsCreated) {
  using namespace QORZEQExpertKind;
  // Sets the given flags to 1, leaves the rest as constructed, and returns the number of the kind
  // that wins.
  const auto first = [](std::initializer_list<int> flags) {
    QORZEQExpertTolerances kinds;
    for (const int flag : flags) kinds[flag] = 1;
    return QORZEQAdvisorKind::FirstOf(kinds);
  };
  // With no flag set the answer counts as false, which is possible because the kinds are numbered
  // from 1.
  EXPECT_FALSE(first({}));
  for (int flag = 1; flag <= Count; ++flag) EXPECT_EQ(first({flag}), flag);
  // When several are asked for, neither the order of the arguments nor the more general kind
  // decides: the text on a feature goes before the plain text and the datum.
  EXPECT_EQ(first({DatumSupport, TextSupport, TextSupportFeature}), TextSupportFeature);
  EXPECT_EQ(first({FlatnessSupport, DiameterSupport}), DiameterSupport);
  EXPECT_EQ(first({ConcentricitySupport, TotalRunoutSupport, CircularRunoutSupport}), TotalRunoutSupport);

  Show("Bolt/wall", "All types");
  QORZEQExpertTolerances kinds;
  // Datum and cylindricity both suit the wall of a hole, so the outcome shows which of the two was
  // preferred.
  kinds[DatumSupport] = kinds[CylindricitySupport] = 1;
  QORZEQToleranceToCreateNotif asked;
  EXPECT_EQ(asked.SetExpertTolerances(kinds), S_OK);
  QORDlgWindow* window = QORDlgUser("QORZEQAdvisorWind").Windows().front();
  // The notification goes to the father of the window, as a press in the window would, and inside
  // Act so that the engine handles it like a step of the user.
  TheEngine().Act([&] { window->SendNotification(window->GetFather(), &asked); });
  // The constructor has made the datums A to F, so a seventh proves that the datum was chosen and
  // not the cylindricity.
  Play("press OK\n expect Datum.7 on is Bolt/wall");
}

TEST_F(AdvisorTest, NotificationsSayWhatTheyLack) {
  const QORIZEQReferenceFrame_var frame = Named("Frame.1");
  QORIZEQReferenceFrame_var held;
  QORZEQRefFrameEditNotif edit;
  EXPECT_EQ(edit.GetReferenceFrame(held.Out()), E_FAIL);
  EXPECT_EQ(edit.SetReferenceFrame(frame), S_OK);
  // A null frame is refused and the frame set before stays, as the next two checks show.
  EXPECT_EQ(edit.SetReferenceFrame(nullptr), E_FAIL);
  EXPECT_EQ(edit.GetReferenceFrame(held.Out()), S_OK);
  EXPECT_EQ(held, frame);
  QORZEQRefFrameSelectedNotif selected;
  selected.SetReferenceFrame(frame);
  // Here null is refused too, but the frame set before is lost: the next call finds none and also
  // empties held, which still had the frame from above.
  EXPECT_EQ(selected.SetReferenceFrame(nullptr), E_FAIL);
  EXPECT_EQ(selected.GetReferenceFrame(held.Out()), E_FAIL);
  EXPECT_FALSE(held);

  const QORITTRS_var ttrs = SupportOn("Bolt/wall");
  QORITTRS_var pattern, sideA, sideB;
  QORZEQCmdTTRSNotification result;
  EXPECT_EQ(result.Get(&QORZEQSelectionAnalysis::support, sideA.Out()), E_FAIL);
  EXPECT_EQ(result.Set(&QORZEQSelectionAnalysis::support, ttrs), S_OK);
  EXPECT_EQ(result.Get(&QORZEQSelectionAnalysis::support, sideA.Out()), S_OK);
  EXPECT_EQ(sideA, ttrs);
  // Only the third of the three holes is given. The call reports failure for the lack of the
  // others but still hands out what there is: sideA, which held the support from the check above,
  // becomes null, and sideB receives it.
  EXPECT_EQ(result.Set(&QORZEQSelectionAnalysis::holes, {nullptr, nullptr, ttrs}), S_OK);
  EXPECT_EQ(result.GetHolePattern(pattern.Out(), sideA.Out(), sideB.Out()), E_FAIL);
  EXPECT_FALSE(sideA);
  EXPECT_EQ(sideB, ttrs);
}

}  // namespace
