// What the scenarios of the repair can't reach.

#include "QORZEQConnectionMgtCmd.h"
#include "QORZEQConnectionMgtServices.h"
#include "QORZEQTTRSGraphServices.h"
#include "annotation/Tolerance.h"
#include "command/Engine.h"
#include "component/Text.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "ttrs/Respecification.h"
#include "ttrs/TTRSStore.h"
#include "ttrs/Versioning.h"

namespace {

using namespace host;
using Links = QORZEQConnectionMgtServices;

// The constructor opens Plate before each test body, so tests that work on Bracket first close it.
class Repair : public HostTest {
protected:
  Repair() { Play("open Plate"); }
};

// Runs the repair again and again, each time on what the last run has given.
class Driver : public QORStateCommand {
public:
  // The reference is kept, not a copy: each result lands in the caller's own variable, which must
  // live as long as the command runs.
  explicit Driver(QORITTRS_var& ttrs) : QORStateCommand("Driver"), ttrs_(ttrs) {}

  // One state carries the repair as its agent, and its one transition leads back to the same
  // state. The graph has no final state, so the command goes on until it is ended from outside, as
  // the escape in the first test does.
  HRESULT BuildGraph() override {
    repair_ = new QORZEQConnectionMgtCmd(QORCommandModeBeside);
    repair_->SetInputObject(ttrs_);
    QORDialogState* repairing = GetInitialState("Repairing");
    repairing->AddDialogAgent(repair_);
    // The result is read before the repair is armed again. Without InitializeAcquisition the
    // output would stay set from the last run, and a second press of OK could not be told from the
    // first.
    AddTransition(repairing, repairing, IsOutputSetCondition(repair_), Action([this] {
                    // A run that gives no result leaves the former support in place, so the next
                    // run starts from that again and never from null.
                    if (const QORITTRS_var result = Result()) ttrs_ = result;
                    repair_->SetInputObject(ttrs_);
                    repair_->InitializeAcquisition();
                  }));
    return S_OK;
  }

private:
  QORITTRS_var Result() const {
    QORITTRS_var result;
    repair_->GetResultObject(result.Out());
    return result;
  }

  QORITTRS_var& ttrs_;
  QOROwned<QORZEQConnectionMgtCmd> repair_;
};

// The driver writes through its reference into area, which is why area can be compared after each
// run. Cancel must leave the links broken and the command alive; OK on Block/bottom then makes
// area the support of that face. Node 1.1 showing bottom afterwards proves that the result was fed
// back in as the new input.
TEST_F(Repair, AnotherCommandDrivesItAndGetsTheResult) {
  QORITTRS_var area = SupportOn("Key/floor");
  Play("drop Key/floor");
  TheEngine().Act([&] { new Driver(area); });
  Play("pick Bore/floor \n press Cancel");
  EXPECT_TRUE(Links::HasBrokenLinks(area));
  Play("expect node 1.1 icon is I_RGEConnect \n pick Block/bottom \n press OK");
  EXPECT_EQ(area, SupportOn("Block/bottom"));
  Play("expect node 1.1 text contains bottom \n escape \n expect dialogs are none");
}

// The datum carries a tolerance that refers to it, and its face also serves a dimension, so the
// check has dependants to try out.
TEST_F(Repair, ACheckLeavesNoTrace) {
  Play("make datum A on Key/floor \n make tolerance position 0.2 to A on Bore/wall");
  ASSERT_TRUE(DimensionOn("Key/floor Block/bottom"));
  Play("drop Key/floor \n select Datum.1 \n setting BrokenLinksAutoReconnectionModeSetting is 2");
  Play("start ZEQConnectionMgtCmd \n pick Block/top");
  // Taken after the pick, so that the press of the check button is all that lies between the two
  // dumps.
  const auto before = Dump();
  Play("press CheckValidityButton \n expect control ImpactAnnotList row 1 contains Valid");
  EXPECT_EQ(Dump(), before);
}

// The return code alone wouldn't show a dimension left half moved, so the whole dump is compared
// as well. The dimension runs between two opposite faces and is offered a support of two faces
// that form a corner.
TEST_F(Repair, AFailedReconnectionChangesNothing) {
  const QORIZEQ_var dimension = DimensionOn("Block/top Block/bottom");
  const QORITTRS_var corner = SupportOn("Block/top Block/side1");
  const auto before = Dump();
  EXPECT_EQ(QORZEQTTRSGraphServices::ReconnectAnnotation(dimension, corner), E_FAIL);
  EXPECT_EQ(Dump(), before);
}

// The size of Bore/wall moves to Drill/wall. One modifier rests on the toleranced bore itself,
// another on the datum made of it, and the third tolerance has no modifier. The count of 3 with
// OnFeature and OnDatum in rows 2 and 3 leaves no row for the tolerance named Without.
TEST_F(Repair, ASizeImpactsTheTolerancesWhoseMaterialModifiersRestOnIt) {
  Play(R"(make datum A on Bore/wall as First
          make datum B on Block/bottom
          make tolerance position 0.2 to B on Bore/wall as OnFeature
          make tolerance position 0.2 to A on Drill/wall as OnDatum
          make tolerance position 0.3 to A on Drill/wall as Without)");
  ASSERT_TRUE(DimensionOn("Bore/wall", Wish().With(&Wish::subtype, QORZEQDiameterSubType).Semantic()));
  // A null datum puts the modifier on the toleranced feature; the next call names the datum that
  // its modifier belongs to.
  QORIZEQMaterialCondition_var(Named("OnFeature"))->SetMaterialCondition(nullptr, QORZEQMaximumMaterial);
  QORIZEQMaterialCondition_var(Named("OnDatum"))
      ->SetMaterialCondition(QORIZEQ_var(Named("First")), QORZEQLeastMaterial);
  Play(R"(select Dimension.1
          start ZEQConnectionMgtCmd
          choose Connect from the menu of node 1.1
          pick Drill/wall
          expect control ImpactAnnotList count is 3
          expect control ImpactAnnotList row 2 contains "OnFeature" "Material"
          expect control ImpactAnnotList row 3 contains "OnDatum" "Material"
          press OK
          expect Dimension.1 value is 8)");
}

// The lost member is the first of three. After Bolts/4/wall is picked, a change of the diameter to
// 7 must reach the dimension, which shows that it measures living geometry and doesn't just keep
// its old number.
TEST_F(Repair, APatternIsMeasuredOnItsNewFirstMember) {
  Play("close \n open Bracket");
  const Wish diameter = Wish().With(&Wish::subtype, QORZEQDiameterSubType).Semantic();
  ASSERT_TRUE(DimensionOn("Bolt/wall Bolts/2/wall Bolts/3/wall", diameter));
  Play(R"(drop Bolt/wall
          select Dimension.1
          start ZEQConnectionMgtCmd
          pick Bolts/4/wall
          press OK
          set Bolt diameter to 7
          expect Dimension.1 value is 7
          expect Dimension.1 validity is valid)");
}

TEST_F(Repair, WhatAnEarlierVersionHasStoredIsUpgradedOnTheWay) {
  const QORITTRSVersionningServices_var versions = CreateQORITTRSVersionningServices();
  // Stamps the annotation with a version and level 0, repairs it, and reads the level back. A
  // result of 0 means that the repair has left the level alone.
  const auto levelAfterRepair = [&](const char* name, int version, const char* repair) {
    int level = 0;
    versions->SetVersion(Named(name), version, level);
    Play(Concat("select ", name, "\n start ZEQConnectionMgtCmd \n", repair, "\n press OK"));
    versions->GetVersion(Named(name), version, level);
    return level;
  };
  Play("close \n open Bracket \n make target A1 on Tray/floor \n drop Tray/floor");
  // The pairs of versions lie on either side of a limit: a target keeps level 0 at 51805 and rises
  // to 1 at 51804, a dimension keeps 0 at 51800 and rises to 2 at 51799.
  EXPECT_EQ(levelAfterRepair("Target.1", 51805, "pick Guide/floor"), 0);
  // The face given by the first repair is dropped in turn, so that the second pass has a broken
  // link to mend.
  Play("drop Guide/floor");
  EXPECT_EQ(levelAfterRepair("Target.1", 51804, "pick Base/top"), 1);

  const Wish diameter = Wish().With(&Wish::subtype, QORZEQDiameterSubType).Semantic();
  ASSERT_TRUE(DimensionOn("Bolt/wall Bolts/2/wall", diameter));
  Play("drop Bolt/wall");
  EXPECT_EQ(levelAfterRepair("Dimension.1", 51800, "pick Bolts/3/wall"), 0);
  Play("drop Bolts/3/wall");
  EXPECT_EQ(levelAfterRepair("Dimension.1", 51799, "pick Bolts/4/wall"), 2);
  Play("set Bolt diameter to 7 \n expect Dimension.1 value is 7 \n expect Dimension.1 validity is valid");
}

// The support itself stays while its components go. With one component the node to connect is 1.1;
// with two, each has a node of its own, 1.1.1 and 1.2.1, and gets its own pick. Finish is deleted
// at the end of each pass because the next case uses the name again.
TEST_F(Repair, ASupportWithoutComponentsIsGivenGeometryAgain) {
  const struct {
    const char *former, *picks, *present;
  } cases[] = {{"Key/floor", "choose Connect from the menu of node 1.1 \n pick Block/top", "Block/top"},
               {"Key/side1 Key/side2",
                "choose Connect from the menu of node 1.1.1 \n pick Block/side1 \n"
                "choose Connect from the menu of node 1.2.1 \n pick Block/side3",
                "Block/side1 Block/side3"}};
  for (const auto& [former, picks, present] : cases) {
    SCOPED_TRACE(former);
    Play(Concat("make roughness on ", former, " as Finish"));
    // Removing the components in one step makes the loss a single entry to undo, however many
    // there are.
    TheEngine().ActAsOneStep("Loss", [&] {
      for (Feature* component : Feature::Of(SupportOn(former))->Get(TTRSComponents)) component->Remove();
    });
    Play("expect Finish validity is geometry lost \n select Finish \n start ZEQConnectionMgtCmd");
    Play(Concat(picks, "\n press OK \n expect Finish on is ", present, "\n expect Finish leader 1 link is ", present));
    Play("expect Finish validity is valid \n delete Finish");
  }
}

// The dialog may show the class of a locked support, but its controls take no input, and OK must
// leave the mode as it was.
TEST_F(Repair, ALockedSupportCanBeReadButNotRedefined) {
  const QORITTRS_var wall = SupportOn("Bore/wall");
  QORITTRSFactory_var(QORDocument::Of(wall)->Container())->PrepareRespecification(wall, false);
  QORITTRSCanonicityRespec_var(wall)->SetMode(QORITTRSCanonicityRespec::Locked);
  Play(R"(make roughness on Bore/wall as Finish
          select Finish
          start ZEQCanonicityRespecificationCmd
          expect control QORZEQCanonicityEditRespec is "Thread"
          expect control QORZEQFromGeomRespec state is insensitive
          expect control QORZEQClassComboRespec state is insensitive
          expect control Size state is insensitive
          press OK)");
  int mode = 0;
  QORITTRSCanonicityRespec_var(wall)->GetMode(&mode);
  EXPECT_EQ(mode, QORITTRSCanonicityRespec::Locked);
}

}  // namespace
