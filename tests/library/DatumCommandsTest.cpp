// What only stored documents, schemas and the clipboard bring to the dialogs of targets and default annotations.

#include "annotation/Datum.h"
#include "annotation/SchemaStore.h"
#include "annotation/ToleranceStore.h"
#include "player/verbs/ModelChange.h"
#include "support/HostTest.h"
#include "ttrs/Versioning.h"

namespace {

class DatumCommandsTest : public HostTest {
protected:
  // A is the datum that gets a target in the first test, and Rough the default annotation of the
  // other two. Names are given because the tests look both up by name.
  DatumCommandsTest() { Play("open Plate\n make datum A on Block/bottom as A\n make roughness on Block/top as Rough"); }

  static host::Feature& FeatureNamed(const std::string& name) { return *host::Feature::Of(Named(name)); }
};

TEST_F(DatumCommandsTest, AnOldTargetLosesAFormThatItsFaceDoesNotAdmitAndIsUpgraded) {
  Play("double-click A\n press AddButton\n pick Block/bottom\n press OK\n press OK");
  const auto versions = CreateQORITTRSVersionningServices();
  // The two versions are neighbours on either side of a limit: a target stored as 51804 is raised
  // to level 1 when the dialog is confirmed, and one stored as 51805 stays at 0.
  for (const auto& [stored, upgraded] : {std::pair{51805, 0}, {51804, 1}}) {
    // The form is written straight into the model, since the dialog wouldn't offer it for this
    // face. It is set anew in each round because OK in the round before has removed it.
    player::ChangeModel("Load", [&, version = stored] {
      FeatureNamed("Target.1").Set(host::zeq::TargetForm, QORZEQCircularForm);
      versions->SetVersion(Named("Target.1"), version, 0);
    });
    // The text shows the size of the circle until OK, and only the label A1 afterwards.
    Play(R"(expect Target.1 text is "Ø5\nA1"
            double-click Target.1
            expect control OldTargetForm state is sensitive
            expect control DiameterButton state is insensitive
            press OK
            expect Target.1 text is A1)");
    int version = 0, level = 0;
    versions->GetVersion(Named("Target.1"), version, level);
    EXPECT_EQ(level, upgraded);
  }
}

TEST_F(DatumCommandsTest, ADefaultAnnotationTakesNoSurfaceFromItsOwnCopy) {
  Play("make roughness on Block/side1 as Copy");
  // Sharing the instance is what makes Copy count as a copy of Rough, though it was made as a
  // separate annotation.
  player::ChangeModel(
      "Paste", [] { FeatureNamed("Copy").Set(host::zeq::Instance, FeatureNamed("Rough").Get(host::zeq::Instance)); });
  // Picking Copy gives no surface, and Block/side1 is refused because the copy already stands on
  // it, so Rough stays on Block/top alone.
  Play(R"(select Rough
          start QORZEQDefAnnotHdr
          pick Copy
          pick Block/side1
          expect box InfoTTRSNotAllowed
          expect Rough on is Block/top)");
}

TEST_F(DatumCommandsTest, TheDefaultAnnotationOfASchemaStaysAsTheSchemaMadeIt) {
  // This block alone marks the annotation as made by a schema; the rest of it stays as the user
  // made it.
  player::ChangeModel("Apply", [] { FeatureNamed("Rough").AddBlock(host::zeq::FromSchemaBlock); });
  // Both ways are tried: the dialog shows its controls as insensitive, and the command for removal
  // leaves the annotation manual and selected.
  Play(R"(select Rough
          start QORZEQDefAnnotHdr
          choose row 1 of QORZEQTTRSMultiListDefAnnot
          expect control QORZEQButRemoveDefAnnot state is insensitive
          expect control QORZEQRaButAutomaticDefAnnot state is insensitive
          press OK
          start QORZEQDefAnnotRmv
          expect Rough default is manual
          expect selection is Rough)");
}

}  // namespace
