/*
 * Tests how picked or selected geometry becomes a TTRS, and what that TTRS knows. Picked runs a
 * dialog command with a pick and an escape, while Selected hands a selection straight to the
 * agent. The results are asked for class, canonicity, role and size, located by their axis, and
 * held through moves, splits, deletion, undo and release.
 */
#include "ttrs/TTRS.h"

#include "command/Engine.h"
#include "command/StateCommand.h"
#include "geometry/ReferenceGeometry.h"
#include "player/parts/SampleParts.h"
#include "services/LinkPoints.h"
#include "services/TTRSAgent.h"
#include "services/TTRSServices.h"
#include "support/HostTest.h"
#include "ttrs/CreationServices.h"
#include "ttrs/PickData.h"
#include "ttrs/TTRSStore.h"

using namespace host;

namespace {

// Ends with the first pick that gives a TTRS.
class PickSupport : public QORStateCommand {
public:
  PickSupport(QORITTRS_var& picked, int mode) : QORStateCommand("PickSupport"), picked_(picked), mode_(mode) {}

  HRESULT BuildGraph() override {
    auto* agent = new QORZEQTTRSAgent(mode_);
    GetInitialState("Pick")->AddDialogAgent(agent);
    // The null target ends the command as soon as the agent has an output.
    AddTransition(GetInitialState("Pick"), nullptr, IsOutputSetCondition(agent));
    agent_ = agent;
    return S_OK;
  }
  // Hands over the result through the caller's variable, which must outlive the command; it
  // becomes null if the agent has no value. Needs agent_ to have been set by BuildGraph.
  int Cancel(QORCommand*, QORNotification*) override {
    picked_ = agent_->GetValue() ? agent_->GetValue()->Find<QORITTRS>() : nullptr;
    return 0;
  }

private:
  QORITTRS_var& picked_;
  int mode_;
  QORZEQTTRSAgent* agent_ = nullptr;
};

class Supports : public HostTest {
protected:
  static QORITTRS_var Picked(const std::string& name) {
    QORITTRS_var picked;
    TheEngine().Act([&] { new PickSupport(picked, 0); });
    // The escape ends a command whose pick gave nothing and which would otherwise go on waiting.
    Play("pick " + name + "\n escape");
    return picked;
  }

  static QORITTRS_var Selected(const std::string& names, int mode = 0) {
    QORSO selection;
    for (const std::string& name : Split(names, " ")) selection.AddElement(player::Find(name));
    QORITTRS_var ttrs;
    TheEngine().Act([&] {
      auto* agent = new QORZEQTTRSAgent(mode);
      agent->GetTTRS(&selection, ttrs.Out());
      agent->RequestDelayedDestruction();
    });
    return ttrs;
  }

  // Gives x and y of the axis origin and leaves out z, along which the bores measured here run.
  static std::string AxisOf(QORITTRS* ttrs) {
    const QORMathLine axis = ReferenceOf(*Feature::Of(ttrs)).line;
    return Concat(axis.GetOrigin().x, " ", axis.GetOrigin().y);
  }
};

}  // namespace

TEST_F(Supports, KnowWhatTheyStandOn) {
  // Class and size are independent: top with bottom and top with the bore's floor are both planar,
  // but the first pair alone has a size. The edge top+side1 is cylindrical, since a line can turn
  // about itself and slide along itself unchanged. Three planes that meet in a corner leave no
  // such freedom, hence the complex class.
  const struct {
    const char *part, *selection;
    QORMmrTTRSClass kind;
    QORTTRSCanonicity canonicity;
    QORTTRSRole role;
    bool hasSize;
  } cases[] = {
      {"Plate", "Block/top", QORClassPlanar, QORCanonicityPlane, QORRoleSupport, false},
      {"Plate", "Bore/wall", QORClassCylindrical, QORCanonicityCylindricalPinHole, QORRoleSupport, true},
      {"Plate", "Block/top+side1", QORClassCylindrical, QORCanonicityUndefined, QORRoleSupport, false},
      {"Plate", "Block/top Block/bottom", QORClassPlanar, QORCanonicityTabSlot, QORRoleRelated, true},
      {"Plate", "Block/top Bore/floor", QORClassPlanar, QORCanonicityOther, QORRoleRelated, false},
      {"Plate", "Block/top Block/side1", QORClassPrismatic, QORCanonicityAngularTabSlot, QORRoleRelated, false},
      {"Plate", "Bore/wall Drill/wall", QORClassPrismatic, QORCanonicityOther, QORRoleRelated, false},
      {"Plate", "Key/side2 Key/side4", QORClassPrismatic, QORCanonicityCylindricalTabSlot, QORRoleRelated, true},
      {"Plate", "Block/top Block/side1 Block/side2", QORClassComplex, QORCanonicityOther, QORRoleProfile, false},
      {"Bracket", "Round/round", QORClassCylindrical, QORCanonicityFillet, QORRoleSupport, false},
      {"Bracket", "Bolt/wall Bolts/2/wall Bolts/3/wall", QORClassPrismatic, QORCanonicityOther, QORRolePattern, true},
      {"Spindle", "Taper/wall", QORClassRevolute, QORCanonicityCone, QORRoleSupport, false},
      {"Spindle", "Ball/wall", QORClassSpherical, QORCanonicitySphere, QORRoleSupport, true},
      {"Spindle", "Collar/wall Journal/wall", QORClassCylindrical, QORCanonicityOther, QORRoleProfile, false},
      {"Spindle", "Axis", QORClassCylindrical, QORCanonicityAxis, QORRoleSupport, false},
      {"Spindle", "Centre", QORClassSpherical, QORCanonicityPoint, QORRoleSupport, false},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.selection);
    player::OpenSample(each.part);
    const QORITTRS_var ttrs = Selected(each.selection);
    EXPECT_EQ(ClassOf(ttrs), each.kind);
    EXPECT_EQ(CanonicityOf(ttrs), each.canonicity);
    EXPECT_EQ(RoleOf(ttrs), each.role);
    EXPECT_EQ(IsFeatureOfSize(ttrs), each.hasSize);
  }
}

TEST_F(Supports, MakeHolesAndTheirPatternsOnlyOfWhatBelongsTogether) {
  // Key and Twin differ in depth alone, which doesn't matter for a pattern. Wide differs in width,
  // Long in length, Softer in radius, length and width. Boss has the outline of Short, 20 by 8,
  // but stands on the block instead of being cut into it.
  player::OpenSampleText(R"(part Slots
      pad  Block  box 200 100 20
      pad  Boss   box 20 8 5  at 0 85 20
      hole Bore   on Block/top  at 150 20  diameter 5  through
      slot Key    on Block/top  at 20 20   round   length 20  width 8   depth 5
      slot Twin   on Block/top  at 60 20   round   length 20  width 8   depth 3
      slot Wide   on Block/top  at 100 20  round   length 20  width 12  depth 5
      slot Short  on Block/top  at 20 60   square  length 20  width 8   depth 5
      slot Long   on Block/top  at 60 60   square  length 30  width 8   depth 5
      slot Soft   on Block/top  at 110 60  rounded 2  length 20  width 8  depth 5
      slot Softer on Block/top  at 150 60  rounded 3  length 18  width 6  depth 5)");
  const auto services = [](const char* names) { return QORTTRSCreationServices(Selected(names)); };
  EXPECT_TRUE(services("Key/side1 Twin/side1").CreateHolePattern().pattern);
  for (const char* unequal : {"Key/side1 Wide/side1", "Short/side1 Long/side1", "Soft/side1 Softer/side1",
                              "Short/side1 Boss/side1 Boss/side2 Boss/side3 Boss/side4"})
    EXPECT_FALSE(services(unequal).CreateHolePattern().pattern) << unequal;

  EXPECT_EQ(CanonicityOf(services("Soft/side1").CreateHoleTTRS()), QORCanonicityRoundedRectangularPinHole);
  // Each selection mixes faces of different features. Even two complete slots don't pass for one
  // hole, nor do halves of Key and Twin, although those are equally long and wide.
  for (const char* strangers :
       {"Block/side1 Block/side3 Key/side2 Key/side4", "Block/side1 Block/side2 Block/side3 Block/side4 Bore/wall",
        "Key/side1 Key/side2 Key/side3 Key/side4 Twin/side1 Twin/side2 Twin/side3 Twin/side4",
        "Key/side1 Key/side3 Twin/side2 Twin/side4", "Short/side1 Short/side3 Long/side2 Long/side4"})
    EXPECT_FALSE(services(strangers).CreateHoleTTRS()) << strangers;
}

TEST_F(Supports, TheSameGeometryGivesTheSameOne) {
  Play("open Plate");
  EXPECT_EQ(Picked("Bore/wall"), Selected("Bore/wall"));
  // Neither the order of the faces nor a repeated one makes a different TTRS.
  EXPECT_EQ(Selected("Block/top Block/bottom"), Selected("Block/bottom Block/top Block/bottom"));
  EXPECT_FALSE(Selected("Bore"));
  // The name of a feature gives nothing in mode 0, but in FeatureMode it stands for its wall and
  // floor.
  EXPECT_EQ(Selected("Bore", QORZEQTTRSAgent::FeatureMode), Selected("Bore/wall Bore/floor"));
}

TEST_F(Supports, APickInAProductKnowsItsInstance) {
  Play("open Rig");
  const QORITTRS_var lower = Picked("Plate.1/Bore/wall"), upper = Picked("Plate.2/Bore/wall");
  EXPECT_EQ(AxisOf(lower), "20 30");
  // Plate.2 is turned by a quarter, which takes 20 30 to -30 20. The move by 5 then gives -25 20
  // through the same handle, without a new pick.
  EXPECT_EQ(AxisOf(upper), "-30 20");
  Play("move instance Plate.2 by 5 0 0");
  EXPECT_EQ(AxisOf(upper), "-25 20");

  const auto points = QORService<QORIZEQLinkPoints>();
  points->SetGeometry(upper);
  points->SetPlane({{0, 0, 115}, QORMathI, QORMathJ});
  QORMathSetOfPoints cut;
  ASSERT_TRUE(SUCCEEDED(points->Compute()) && SUCCEEDED(points->GetPoints(&cut)) && !cut.points.empty());
  // The plane at z = 115 cuts the bore in a circle, so a point of the cut lies one radius, 5, from
  // the axis.
  EXPECT_NEAR(cut.points.front().DistanceTo({-25, 20, 115}), 5, 1e-9);

  Play("work in Plate.2");
  // With the part in work its own coordinates count again, and a face of another part can't be
  // picked.
  EXPECT_EQ(AxisOf(Picked("Plate.2/Bore/wall")), "20 30");
  EXPECT_FALSE(Picked("Spindle.1/Collar/wall"));
}

TEST_F(Supports, AnAssemblyInWorkSeesItsOwnInstances) {
  player::OpenSampleText("product Line\n instance Rig.1 of Rig\n instance Rig.2 of Rig move 500 0 0");
  // Seen from Line, the bore lies at -30 + 500 = 470; with Rig.2 in work, the move of Rig.2 itself
  // drops out.
  EXPECT_EQ(AxisOf(Picked("Rig.2/Plate.2/Bore/wall")), "470 20");
  Play("work in Rig.2");
  EXPECT_EQ(AxisOf(Picked("Rig.2/Plate.2/Bore/wall")), "-30 20");
}

TEST_F(Supports, OutliveASplitAndKeepTheirClassWhenTheFaceIsLost) {
  Play("open Plate");
  const QORITTRS_var bore = Picked("Bore/wall");
  Play("split Bore/wall");
  EXPECT_TRUE(bore->IsValid());
  EXPECT_EQ(CanonicityOf(bore), QORCanonicityCylindricalPinHole);
  EXPECT_EQ(CanonicityOf(Selected("Bore/wall.1 Bore/wall.2")), QORCanonicityCylindricalPinHole);

  Play("delete feature Bore");
  // Without its face the TTRS is invalid and can't be analysed, but it still knows its class. The
  // undo makes the same handle valid again.
  EXPECT_FALSE(bore->IsValid());
  EXPECT_EQ(ClassOf(bore), QORClassCylindrical);
  QORPickData pick;
  EXPECT_EQ(QORService<QORIZEQPlacementAnalysis>()->Analyse(bore, pick), E_FAIL);
  Play("undo");
  EXPECT_TRUE(bore->IsValid());
}

TEST_F(Supports, AreReleasedOnlyAsFarAsNobodyUsesThem) {
  Play("open Plate");
  const QORITTRS_var top = Selected("Block/top"), corner = Selected("Block/top Block/side1");
  // Taken after top and corner but before thickness. Releasing top must change nothing, as corner
  // is built on it; releasing thickness must remove it with whatever it brought along, yet spare
  // the top it shares with corner.
  const auto before = Dump();
  const QORITTRS_var thickness = Selected("Block/top Block/bottom");
  const auto services = QORService<QORIZEQTTRSServices>();
  services->ReleaseTTRS(top);
  services->ReleaseTTRS(thickness);
  EXPECT_EQ(Dump(), before);
}
