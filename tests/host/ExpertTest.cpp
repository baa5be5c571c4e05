/*
 * Checks, row by row, which kinds the expert proposes for surfaces of the sample parts. A row
 * holds names as text: `Support` turns them into a TTRS, and `Proposed` hands that to the expert
 * with an optional reference, evaluates, and reads the record back as a list of kinds. Names are
 * looked up when `Support` runs, so the part has to be opened by `Play` first. The last test goes
 * through the derived TTRS instead, and then checks that the expert fails when it has no support
 * or when the support's feature has been dropped.
 */
#include "knowledge/Expert.h"

#include "component/Text.h"
#include "support/HostTest.h"
#include "ttrs/TTRSStore.h"

namespace {

using namespace host;
using namespace QORZEQExpertKind;
using Kinds = std::vector<int>;

class Expert : public HostTest {
protected:
  // "A,B C,D" composes the TTRS of A and B with that of C and D, as a frame does with its boxes.
  static QORITTRS_var Support(const std::string& names) {
    // Spaces separate groups and commas separate the elements within a group. "Key/side1,Key/side3
    // Key/side2,Key/side4" therefore makes two TTRS of two elements each, and then a third one
    // over both. A `+` is not split here; it goes to `Named` as part of the name.
    Features groups;
    for (const std::string& group : Split(names, " ")) {
      Features elements;
      for (const std::string& name : Split(group, ",")) elements.push_back(Feature::Of(Named(name)));
      groups.push_back(FindOrMakeTTRS(*elements[0]->Document(), elements));
    }
    // Null stands for "no reference" when `Proposed` passes the result on.
    if (groups.empty()) return nullptr;
    // A single group is returned as it is. Wrapping it in a derived TTRS would ask the expert
    // about another support than the one the row names.
    return groups.size() == 1 ? groups[0] : FindOrMakeTTRS(*groups[0]->Document(), groups, QORKindDerived);
  }

  // The kinds that are proposed, from `first` to `last`.
  Kinds Proposed(const std::string& names, int first, int last, const std::string& reference = "") {
    // A new record for each call, so a kind set by an earlier row can't show up in this one.
    QORZEQExpertTolerances record;
    expert_->SetTTRS(Support(names));
    // Set even when the row names no reference, because the same expert serves every call of a
    // test and would otherwise still hold the reference of the row before.
    expert_->SetReferenceTTRS(Support(reference));
    EXPECT_EQ(expert_->Evaluate(), S_OK);
    expert_->GetProposedKinds(record);
    Kinds kinds;
    // Both ends are included and the kinds come out in ascending order. The comparisons with the
    // tables look at order too, so the expected lists have to follow the order of the kinds'
    // values.
    for (int kind = first; kind <= last; ++kind)
      if (record[kind]) kinds.push_back(kind);
    return kinds;
  }

  // The test framework builds a new fixture for each test, so nothing set through this handle in
  // one test is counted on in the next.
  QORIZEQExpert_var expert_ = QORService<QORIZEQExpert>();
};

// The same face gives other kinds alone than in company: Block/top alone gets the `Support` kinds
// for straightness and flatness, with Block/bottom the `Related` ones and a linear size, and with
// Block/side1 an angular size in place of the linear one.
TEST_F(Expert, ProposesTheFormTolerancesAndSizesOfEachShape) {
  const struct {
    const char *part, *support;
    Kinds forms, sizes;
  } cases[] = {
      {"Plate", "Block/top", {StraightnessSupport, FlatnessSupport}, {}},
      {"Plate", "Block/top+side1", {StraightnessSupport}, {}},
      {"Plate",
       "Bore/wall",
       {StraightnessSupport, AxisStraightnessSupport, CircularitySupport, CylindricitySupport},
       {DiameterSupport, RadiusSupport}},
      {"Plate",
       "Block/top,Block/bottom",
       {StraightnessRelated, FlatnessRelated},
       {LinearSizeRelated, LinearSizeOriented}},
      {"Plate", "Block/top,Block/side1", {StraightnessRelated}, {AngularSizeRelated, AngularSizeOriented}},
      {"Plate", "Bore/wall,Drill/wall", {}, {LinearSizeRelated, LinearSizeOriented}},
      {"Plate", "Key/side2,Key/side4", {}, {LinearSizeCylTabSlot}},
      {"Plate",
       "Key/side1,Key/side3 Key/side2,Key/side4",
       {},
       {LinearSize1stNotCylPinHole, LinearSize2ndNotCylPinHole}},
      {"Spindle", "Taper/wall", {StraightnessSupport, CircularitySupport}, {AngularSizeSupport}},
      {"Spindle", "Ball/wall", {CircularitySupport}, {DiameterSupport, RadiusSupport}},
      {"Spindle",
       "Ring/wall",
       {CircularitySupport},
       {TorusSmallDiameterSupport, TorusSmallRadiusSupport, TorusHighDiameterSupport, TorusHighRadiusSupport}},
      {"Spindle",
       "Journal/wall,Collar/wall",
       {StraightnessProfile, AxisStraightnessProfile, CircularityProfile, CylindricityProfile},
       {}},
      {"Spindle", "Pin/wall,Pins/2/wall,Pins/3/wall", {}, {DiameterPattern, RadiusPattern}},
  };
  // Each row is asked twice, once per range of kinds. A kind outside both ranges would go
  // unnoticed here.
  for (const auto& [part, support, forms, sizes] : cases) {
    SCOPED_TRACE(support);
    Play(Concat("open ", part));
    EXPECT_EQ(Proposed(support, StraightnessSupport, CylindricityProfile), forms);
    EXPECT_EQ(Proposed(support, DiameterSupport, TorusHighRadiusSupport), sizes);
  }
}

// Rows may end early: the lists left out are empty, which means that nothing of that sort may be
// proposed. Ball/wall to Pin/wall, for example, expects no orientation, no location and no
// run-out. A reference of "" means none at all, and then Block/top keeps all three orientations,
// as there is nothing yet to rule one out.
TEST_F(Expert, LeavesOutWhatCannotReferToTheReference) {
  const struct {
    const char *part, *support, *reference;
    Kinds orientations, locations, runOuts;
  } cases[] = {
      {"Plate",
       "Block/top",
       "",
       {AngularitySupport, PerpendicularitySupport, ParallelismSupport},
       {},
       {CircularRunoutSupport, TotalRunoutSupport}},
      {"Plate", "Block/top", "Block/bottom", {ParallelismSupport}},
      {"Plate", "Block/top", "Block/side1", {PerpendicularitySupport}},
      {"Plate", "Block/top", "Block/bottom Block/side1 Block/side2", {AngularitySupport, ParallelismSupport}},
      {"Plate", "Block/side1", "Block/bottom Block/side3", {PerpendicularitySupport}},
      {"Plate", "Block/side2", "Block/bottom Block/side1", {PerpendicularitySupport}},
      {"Plate", "Bore/wall", "Block/bottom Block/side1", {PerpendicularitySupport}},
      {"Bracket", "Break/flat", "Base/bottom Base/side1", {AngularitySupport}},
      {"Bracket", "Break/flat", "Base/side1 Base/bottom", {AngularitySupport}},
      {"Bracket", "Break/flat", "Base/side2 Base/bottom", {AngularitySupport, PerpendicularitySupport}},
      {"Plate", "Bore/wall", "Block/bottom Drill/wall", {PerpendicularitySupport}},
      {"Bracket",
       "Seat/counter",
       "Seat/wall Base/bottom",
       {ParallelismSupport},
       {ConcentricitySupport, SymetrySupport},
       {CircularRunoutSupport, TotalRunoutSupport}},
      {"Plate", "Bore/wall", "Drill/wall", {ParallelismSupport}},
      {"Plate", "Bore/wall", "Block/side1,Block/side3", {ParallelismSupport}, {SymetrySupport}},
      {"Plate", "Key/side1,Key/side3 Key/side2,Key/side4", "Block/top", {PerpendicularityNotCylPinHole}},
      {"Bracket", "Break/flat", "Base/bottom", {AngularitySupport}},
      {"Spindle",
       "Stud/wall",
       "Journal/wall",
       {ParallelismSupport},
       {ConcentricitySupport, SymetrySupport},
       {CircularRunoutSupport, TotalRunoutSupport}},
      {"Spindle",
       "Collar/top",
       "Journal/wall",
       {PerpendicularitySupport},
       {},
       {CircularRunoutSupport, TotalRunoutSupport}},
      {"Spindle", "Ball/wall", "Journal/wall", {}, {ConcentricitySupport}, {CircularRunoutSupport}},
      {"Spindle", "Ball/wall", "Pin/wall"},
      {"Spindle", "Stud/wall", "Journal/wall,Pin/wall", {ParallelismSupport}, {SymetrySupport}},
      {"Spindle", "Pin/wall", "Pin/wall,Pins/2/wall", {ParallelismSupport}, {SymetrySupport}},
      {"Spindle",
       "Stud/wall",
       "Journal/wall Collar/top Pin/wall",
       {AngularitySupport, ParallelismSupport},
       {ConcentricitySupport, SymetrySupport},
       {CircularRunoutSupport, TotalRunoutSupport}},
      {"Spindle", "Pin/wall", "Journal/wall Pin/wall", {ParallelismSupport}, {SymetrySupport}},
  };
  // In the reference, too, a space and a comma differ. "Block/side1,Block/side3" is one TTRS of
  // two faces and allows symmetry for Bore/wall, while "Block/bottom Block/side1" is a derived
  // TTRS of two groups and leaves perpendicularity alone.
  for (const auto& [part, support, reference, orientations, locations, runOuts] : cases) {
    SCOPED_TRACE(Concat(support, " to ", reference));
    Play(Concat("open ", part));
    EXPECT_EQ(Proposed(support, AngularitySupport, ParallelismNotCylPinHole, reference), orientations);
    EXPECT_EQ(Proposed(support, ConcentricitySupport, SymetryRelated, reference), locations);
    EXPECT_EQ(Proposed(support, CircularRunoutSupport, TotalRunoutProfile, reference), runOuts);
  }
}

// Faces give a profile of a line, a profile of a surface and a roughness. Two names joined by `+`
// leave just the profile of a line, and three names of three faces each leave nothing.
TEST_F(Expert, AsksForASurfaceOnlyWhereThereIsOne) {
  const struct {
    const char* support;
    Kinds profiles, roughnesses;
  } cases[] = {
      {"Block/top,Block/side1,Block/side2", {ProfileOfALineProfile, ProfileOfASurfaceProfile}, {RoughnessProfile}},
      {"Block/top+side1,Block/top+side2", {ProfileOfALineProfile}, {}},
      {"Block/top+side1+side2,Block/top+side2+side3,Block/top+side3+side4", {}, {}},
  };
  // Opened once, since the rows differ in their support and not in the part.
  Play("open Plate");
  for (const auto& [support, profiles, roughnesses] : cases) {
    EXPECT_EQ(Proposed(support, ProfileOfALineSupport, ProfileOfASurfaceProfile), profiles) << support;
    EXPECT_EQ(Proposed(support, RoughnessSupport, RoughnessProfile), roughnesses) << support;
  }
}

TEST_F(Expert, KnowsAChamferAndFailsWithoutGeometry) {
  Play("open Bracket");
  QORZEQExpertTolerances record;
  // The record is shared by both faces on purpose of the check: Break/flat sets `ChamferDim`, so
  // the second round passes only if the entry is cleared again for Base/top.
  for (const auto& [face, isChamfer] : {std::pair{"Break/flat", true}, {"Base/top", false}}) {
    expert_->SetDerivedTTRS(Support(face));
    expert_->EvaluateDerived();
    expert_->GetProposedKinds(record);
    EXPECT_EQ(record[ChamferDim], isChamfer) << face;
  }

  // `SetTTRS` has not been called in this test. The derived TTRS set above doesn't count as a
  // support for `Evaluate`.
  EXPECT_EQ(expert_->Evaluate(), E_FAIL);
  // The support is valid when it is set and loses its feature afterwards, so the failure has to be
  // found at evaluation. Once that has failed, the kinds can't be read either, rather than those
  // of an earlier evaluation being handed out.
  expert_->SetTTRS(Support("Tray/floor"));
  Play("drop Tray/floor");
  EXPECT_EQ(expert_->Evaluate(), E_FAIL);
  EXPECT_EQ(expert_->GetProposedKinds(record), E_FAIL);
}

}  // namespace
