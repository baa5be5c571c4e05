// Import and duplication of whole sets, and the migration of a set of the earlier generation.

#include <filesystem>

#include "QORIZEQDuplicator.h"
#include "annotation/Capture.h"
#include "annotation/DimensionDisplays.h"
#include "annotation/DimensionStore.h"
#include "annotation/EarlierGeneration.h"
#include "annotation/SetStore.h"
#include "annotation/ToleranceStore.h"
#include "annotation/ToleranceZoneStore.h"
#include "annotation/Tolerances.h"
#include "annotation/ViewPlanes.h"
#include "command/Editor.h"
#include "component/Catalogues.h"
#include "component/Settings.h"
#include "constructed/ConstructedStore.h"
#include "dialog/Windows.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "geometry/Motion.h"
#include "geometry/ProductStore.h"
#include "model/Archive.h"
#include "model/Document.h"
#include "parameters/ParameterStore.h"
#include "player/core/Scenario.h"
#include "player/parts/SampleParts.h"
#include "services/GlobalCopy.h"
#include "services/Migration.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "ttrs/Respecification.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"
#include "ttrs/Versioning.h"

namespace {

using namespace host;

// Fixture for copying a whole set. A test takes a reading of the source as sorted lines of text,
// copies the set through the global copy services or through duplicator_, and compares that
// reading with one of the copy. Where the copy stands elsewhere, the source is read through the
// Motion that leads there, so both sides are in the same coordinates.
class Duplication : public HostTest {
protected:
  using Lines = std::vector<std::string>;

  // The result is dereferenced, so the name has to exist at the moment of the call. Copies keep
  // names: "Set.1" is both a source and its imported copy, which is why tests fetch the source
  // before they import.
  static Feature& The(const std::string& name) { return *Feature::Of(Named(name)); }
  static std::string ImportFile(const std::string& name) {
    return ReadFile(Concat(ResourceFolder(), "/../scenarios/import/", name)).value();
  }

  static Feature& SetOfEveryKind() {
    Play(ImportFile("every-kind.scenario"));
    Feature& set = The("Set.1");
    // Datum D is made on this constructed axis by its display name, so the set also holds an
    // annotation that stands on constructed geometry and not directly on a face.
    Feature& axis = *Construct(set, QORCylinderLine, *Feature::Of(SupportOn("Drill/wall")));
    Play("make datum D on " + axis.DisplayName().Utf8());
    // Made directly, without a command, to have a member with two supports; the reading lists the
    // shapes of both.
    zeq::CreateAnnotation(set, zeq::RestrictedAreaType)
        .Set(zeq::Supports, {Feature::Of(SupportOn("Key/floor")), Feature::Of(SupportOn("Block/top"))});
    const QORIXOVCapture_var capture = &zeq::CreateCapture(set);
    capture->SetAnnotations(QORCreateQORIZEQList({Named("flat"), Named("bore")}));
    // The origin 10 20 300 is what the reading of the capture shows after "eye". It lies far from
    // the plate, so a capture copied without its viewpoint cannot pass unnoticed.
    capture->SetViewpointPlane({{10, 20, 300}, -QORMathK, -QORMathI});
    capture->SetStoredViewpointFlag(1);
    // Values were set directly on features above, so the changed ones are brought up to date
    // before a caller reads or copies the set.
    Feature::UpdateChanged();
    return set;
  }

  // A product in which the plate stands turned and lifted.
  static Feature& SetOfAProduct() {
    // The quarter turn about x takes (x, y, z) to (x, -z, y) and the move then adds (5, 0, 100). A
    // point at (30, 40, 20) in the part thus stands at (35, -20, 140) in the product.
    return zeq::CreateSet(*RootProductOf(
        &player::OpenSampleText("product Press\ninstance Plate.1 of Plate turn 90 about 1 0 0 move 5 0 100")));
  }
  // The product has to be open first, since the placement is taken from its instance Plate.1 by
  // name.
  static Motion IntoProduct() { return {.move = PlacementOf(&The("Plate.1"))}; }

  static std::string Written(const QORMathPoint& p) { return Concat("(", p.x, " ", p.y, " ", p.z, ")"); }

  // What a reader sees of each member, and where; without names.
  static Lines ReadingOf(const Feature& set, const Motion& motion = {}) {
    Lines lines;
    for (const ChildrenKey* members : {&zeq::Annotations, &zeq::Captures})
      for (const Feature* member : set.Items(*members)) lines.push_back(ReadingOfMember(*member, motion));
    // A view is read by its type, its number of component views and its direction. Its origin is
    // left out, so a test that cares where a view stands has to check that by itself.
    for (const Feature* view : set.Items(zeq::Views))
      lines.push_back(Concat(view->Type().Name(), " of ", view->Items(zeq::ComponentViews).size(), " from ",
                             Written(QORMathO + motion(zeq::PlaneOfView(*view).GetNormal()))));
    // Members may be copied in another order, so order is taken out of the comparison. Equal lines
    // are kept, and a member copied twice or lost still shows.
    std::ranges::sort(lines);
    return lines;
  }

  // Builds one line for a member: its type, the sizes of its lists, then places and texts. Each
  // point goes through the motion before it is written, and parts the member lacks add nothing.
  static std::string ReadingOfMember(const Feature& member, const Motion& motion) {
    // The counts are written one after the other without separators. That is enough because lines
    // are only compared with lines built here, never taken apart.
    std::string line = Concat(member.Type().Name(), " ", member.Get(zeq::HiddenText), member.Get(zeq::Targets).size(),
                              zeq::DisplaysOf(member).size(), member.Get(zeq::BasicDimensions).size(),
                              member.Get(zeq::CapturedAnnotations).size(), member.Get(zeq::DimensionElements).size());
    for (Feature* support : member.Items(zeq::Supports))
      for (const Shape& shape : ShapesOf(*support)) line += " on " + Written(motion(shape.Centre()));
    if (member.Get(zeq::CatalogDescriptionDitto)) line += " from a catalogue";
    if (member.Is(zeq::CaptureType)) line += " eye " + Written(motion(member.Get(zeq::ViewpointPlane).GetOrigin()));
    if (member.Get(zeq::Extremity1)) line += " zone " + Written(motion(ShapeOf(member.Get(zeq::Extremity1))->Origin()));
    const Feature* drawing = member.Get(zeq::Drawing);
    // A member without a drawing, such as one that has only supports, ends here; what follows
    // needs the plane and the box of the drawing.
    if (!drawing) return line;

    const QORMathPlane plane = PlaneOfDrawing(*drawing);
    const DrawingBox box = BoxOfDrawing(*drawing);
    // The place of the text is the middle between two corners of its box, lifted from the plane of
    // the drawing into space and then moved. The normal is a vector, so the motion turns or
    // mirrors it without shifting it; it is added to the origin only because Written takes a
    // point.
    line += Concat(" reads ", TextOfDrawing(*drawing), " at ",
                   Written(motion(plane.To3D(box[0] + (box[3] - box[0]) * 0.5))), " from ",
                   Written(QORMathO + motion(plane.GetNormal())));
    if (drawing->Is(DimensionDrawingType)) line += FigureOf(*drawing) ? " measures" : " measures nothing";
    // Only the first point of each leader is read, so a change in its later points does not show
    // in the comparison.
    for (const Feature* leader : AllLeadersOf(*drawing))
      line += " to " + Written(motion(plane.To3D(leader->Get(LeaderPoints).front())));
    for (const Feature* link : AllLinksOf(*drawing)) line += LinkResolves(*link) ? " linked" : " loose";
    return line;
  }

  // Coordinates are rightly others in another place.
  static Lines WithoutCoordinates(Lines lines) {
    // Exactly one line has to go, so this serves only sets with one coordinate dimension. The
    // lines come by value, and the caller's list stays whole.
    EXPECT_EQ(std::erase_if(lines, [](const std::string& each) { return each.starts_with("QORZEQCoordDim"); }), 1u);
    return lines;
  }

  // All that the document has outside the source's part is of its own.
  static void ExpectNothingShared(const Feature& target, const Feature& source) {
    // Goes from each live feature of the source's document to its users and picks those in the
    // target's document. Such a user may point at plain geometry, but not at anything within a set
    // nor at a TTRS. It needs two different documents: within one, the source's own members would
    // be found as users.
    for (const Feature* feature : LiveFeaturesOf(*source.Document()))
      for (const Feature* user : feature->PointedAtBy())
        if (user->Document() == target.Document()) {
          EXPECT_FALSE(feature->Ancestor(zeq::SetType) || feature->Is(TTRSType)) << feature->DisplayName().Utf8();
        }
  }

  // The copy goes into the root object of the current editor, so the part that is to receive it
  // must be opened just before. A null mirror asks for a plain copy.
  static HRESULT Import(Feature& source, const QORMathPlane* mirror, QORUnicodeString& report) {
    return QORComponent<QORIZEQGlobalCopyServices>(QORIZEQGlobalCopyServices::ComponentName)
        ->CopySet(QORIXOVSet_var(&source), QORIPrtPart_var(QORFrmEditor::GetCurrentEditor()->GetRootObject()), mirror,
                  &report);
  }
  HRESULT Duplicate(Feature& source, Feature& target) {
    return duplicator_->Duplicate(QORIXOVSet_var(&source), QORIXOVSet_var(&target), true, true);
  }
  // Here faces maps the name of a support in the source to the path of the face that takes its
  // place in the target. A support whose name is not in the map finds no place, and its annotation
  // is not copied.
  HRESULT DuplicateByNames(Feature& source, Feature& target, const std::map<std::string, std::string>& faces) {
    // The list of paths takes pointers, so this vector holds the elements until the call has
    // returned. Names and paths are appended in step: the name at one position belongs to the path
    // at the same position.
    std::vector<QORPathElement_var> kept;
    QORListPtrQORBaseUnknown paths;
    QORListValQORUnicodeString names;
    for (const auto& [name, face] : faces) {
      names.Append(name);
      paths.Append(kept.emplace_back(player::Find(face)));
    }
    return duplicator_->DuplicateWithOptions(QORIXOVSet_var(&source), QORIXOVSet_var(&target), true, false, &paths,
                                             names, QORIZEQDuplicator::ByNames, 1);
  }
  static Features Members(const Feature& set, const LateType& type) { return zeq::MembersOfType(set, type); }

  // The fixture is built anew for each test, so all duplications within one test go through this
  // one object. A test can thus show that a second run is not disturbed by the first.
  const QORIZEQDuplicator_var duplicator_ = QORComponent<QORIZEQDuplicator>(QORIZEQDuplicator::ComponentName);
};

TEST_F(Duplication, AnImportedSetReadsTheSameAndOutlivesItsSource) {
  Feature& source = SetOfEveryKind();
  // Both are taken before the import: the reading is what the copy must show, and the dump proves
  // afterwards that the source's document was not touched.
  const Lines wanted = ReadingOf(source), before = source.Document()->Dump();
  std::string twin = ReadFile(Concat(ResourceFolder(), "/../scenarios/parts/Plate.part")).value();
  // The twin is the same part text with only its name changed, the 10 characters of "part Plate".
  // It has the same faces under the same names, so the readings can be equal without any motion.
  player::OpenSampleText(twin.replace(twin.find("part Plate"), 10, "part Twin"));

  QORUnicodeString report;
  ASSERT_EQ(Import(source, nullptr, report), S_OK);
  EXPECT_EQ(report.Utf8(), "");
  EXPECT_EQ(source.Document()->Dump(), before);
  const Feature& copy = The("Set.1");
  ExpectNothingShared(copy, source);
  // Plate is closed before the copy is read again, so whatever still leaned on the source's
  // document would now be missing.
  Play("open Plate\n close\n open Twin");
  EXPECT_EQ(ReadingOf(copy), wanted);
  // The change of the twin's own Drill must reach the copied dimension, which proves that it
  // measures the twin and does not just carry over a text.
  Play("set Drill diameter to 9\n expect Dimension.3 text contains Ø9");
}

TEST_F(Duplication, AMirroredSetStandsOnTheMirroredFacesAndCanBeRead) {
  Feature& source = SetOfEveryKind();
  player::OpenSampleText(ImportFile("PlateLeft.part"));
  // The mirror stands at x = 50, so x becomes 100 - x while y and z stay. A point at x = 100 in
  // the source comes to x = 0, as the coordinates expected at the end show.
  const QORMathPlane middle({50, 0, 0}, QORMathI);
  QORUnicodeString report;
  ASSERT_EQ(Import(source, &middle, report), S_OK);
  EXPECT_EQ(report.Utf8(), "");
  Feature::UpdateChanged();
  EXPECT_EQ(WithoutCoordinates(ReadingOf(The("Set.1"))), WithoutCoordinates(ReadingOf(source, {.mirror = middle})));
  Play("expect Coordinates.1 text is \"X=0 Y=60 Z=20\"");
}

TEST_F(Duplication, ADuplicatedSetReadsTheSameOnATurnedInstance) {
  Feature& source = SetOfEveryKind();
  Feature& target = SetOfAProduct();
  // The target product has been opened above, because the motion is read from its instance. The
  // coordinate dimension is left out, as its text rightly names other numbers in the product.
  const Lines wanted = WithoutCoordinates(ReadingOf(source, IntoProduct())), before = source.Document()->Dump();
  ASSERT_EQ(Duplicate(source, target), S_OK);
  Play("expect no box");
  EXPECT_EQ(source.Document()->Dump(), before);
  ExpectNothingShared(target, source);
  // The copy is read only after the source has gone and an update has run, so it must stand on its
  // own links.
  source.Remove();
  Feature::UpdateChanged();
  EXPECT_EQ(WithoutCoordinates(ReadingOf(target)), wanted);
}

TEST_F(Duplication, ADuplicatedSectionFollowsTheSketchInItsInstance) {
  player::OpenSampleText(ImportFile("Stepped.part"));
  Play("select Cut\n start ZEQOffsetSection\n press InvertDirection\n press OK");
  Feature& source = The("Set.1");
  Feature& target = zeq::CreateSet(*RootProductOf(
      &player::OpenSampleText("product Press\ninstance Stepped.1 of Stepped turn 90 about 1 0 0 move 5 0 100")));
  ASSERT_EQ(Duplicate(source, target), S_OK);
  // The origin is (30, 40, 20) in the part, placed by the turn and the move. Shifting the instance
  // by 1 in x must then take the view from 35 to 36, so the copy follows the instance and is not
  // frozen where it was made.
  Play(R"(expect View.2 origin is 35 -20 140
          move instance Stepped.1 by 1 0 0
          expect View.2 origin is 36 -20 140
          expect View.2 normal is 0 0 1)");
}

TEST_F(Duplication, ASizeInATextIsThatOfThePartInItsInstance) {
  // The diameter is changed after the link was made, so 12mm shows that the link carries the
  // current value. In the product the link leads through the instance, and deleting the instance
  // has to be reported as a lost attribute.
  Play(R"(open Plate
          start ZEQText
          pick Block/top
          choose "Attribute Link" from the menu of control Text
          pick Bore/wall
          choose "Bore\\Diameter" in Attributes
          press OK
          press OK
          set Bore diameter to 12)");
  Feature& source = The("Set.1");
  ASSERT_EQ(Duplicate(source, SetOfAProduct()), S_OK);
  Play(R"(open Press
          expect Text.1 text is "12mm"
          expect Text.1 validity is valid
          delete instance Plate.1
          expect Text.1 violated rules contains ZEQRuleLostAttribute)");
}

TEST_F(Duplication, TheSetOfAnInnerAssemblyReadsTheSameInTheProductAround) {
  Play(R"(open Cabinet
          work in Door.1
          make datum A on Door.1/Panel.2/Block/top as Seat
          make tolerance parallelism 0.1 to A on Door.1/Plate.1/Block/top
          start ZEQDeviation
          pick Door.1/Panel.2/Clip
          pick Door.1/Frame.1
          type 1 into EditorNz
          press OK
          start ZEQDiameterDim
          pick Door.1/Plate.1/Bore/wall
          click at 240 530 14
          escape
          start ZEQText
          pick Door.1/Plate.1/Block/top
          choose "Attribute Link" from the menu of control Text
          pick Door.1/Panel.1/Block/top
          choose "Block\\Height" in Attributes
          press OK
          press OK)");
  // The set is reached through the datum it owns, since the sets of the door and of the cabinet
  // cannot be told apart here by a known name.
  Feature& source = *The("Seat").Father();
  Feature& target = zeq::CreateSet(*The("Cabinet").Document()->Roots().front());
  // The source is already read in the coordinates of the door, panels and plate included, so only
  // the placement of the door itself is added.
  const Lines wanted = ReadingOf(source, {.move = PlacementOf(&The("Door.1"))});
  ASSERT_EQ(Duplicate(source, target), S_OK);
  Play("expect no box");
  EXPECT_EQ(ReadingOf(target), wanted);
  Play(R"(work in Cabinet
          expect Text.1 text is "2mm"
          delete instance Door.1/Panel.1
          expect Text.1 violated rules are ZEQRuleLostAttribute)");
}

TEST_F(Duplication, ADeviationTurnsWithItsInstanceAndInAMirror) {
  Play(R"(open Panel
          make datum A on Block/top
          make tolerance parallelism 0.1 to A on Block/bottom
          start ZEQDeviation
          pick Clip
          pick Frame.1
          type Gap into EditorZEQName
          type 2 into EditorNz
          press OK)");
  Feature& source = The("Set.1");
  // The deviation points along (0, 0, 2) in the panel. A quarter turn about x takes z to -y, hence
  // the (0, -2, 0) expected in the product.
  Feature& target = zeq::CreateSet(
      *RootProductOf(&player::OpenSampleText("product Press\ninstance Panel.1 of Panel turn 90 about 1 0 0")));
  ASSERT_EQ(Duplicate(source, target), S_OK);
  Play("expect Gap direction is 0 -2 0");

  player::OpenSampleText("part Turned\npad Block box 100 60 2\npoint Clip at 50 30 0");
  // The plane z = 1 halves the plate of thickness 2: height 2 goes to 0 and the top face changes
  // places with the bottom one. The direction, a vector, turns from 2 to -2 in z.
  const QORMathPlane middle({0, 0, 1}, QORMathK);
  QORUnicodeString report;
  ASSERT_EQ(Import(source, &middle, report), S_OK);
  Play("expect Gap direction is 0 0 -2");
}

TEST_F(Duplication, AssociatedTolerancesAreAssociatedWithTheirCopies) {
  Play(R"(open Plate
          make tolerance flatness 0.1 on Block/top as upper
          make tolerance flatness 0.2 on Block/bottom as lower)");
  Feature& source = The("Set.1");
  Feature& upper = The("upper");
  // The association is prepared on the tolerance first; only then is the list of associates set
  // through its own interface.
  ASSERT_EQ(QORIZEQSetServices_var(&source)->PrepareAssociatedAnnotations(QORIZEQ_var(&upper)), S_OK);
  ASSERT_EQ(QORIZEQAssociatedAnnotations_var(&upper)->SetAnnotations(QORCreateQORIZEQList({Named("lower")})), S_OK);
  Feature& target = zeq::CreateSet(*source.Father());
  ASSERT_EQ(Duplicate(source, target), S_OK);

  Features associates;
  for (const Feature* copy : target.Owned())
    std::ranges::copy(copy->Items(zeq::AssociatedAnnotations), std::back_inserter(associates));
  ASSERT_EQ(associates.size(), 1u);
  // The associate must belong to the new set. A link carried over unchanged would still lead to
  // "lower" in the source, which lies in the same part and would otherwise look right.
  EXPECT_EQ(associates.front()->Father(), &target);
}

TEST_F(Duplication, ASecondSetOfThePartSharesOnlyGeometry) {
  Feature& source = SetOfEveryKind();
  const Lines wanted = ReadingOf(source);
  Feature& target = zeq::CreateSet(*source.Father());
  ASSERT_EQ(Duplicate(source, target), S_OK);
  Play("expect no box");
  // Source and copy now stand on the same faces of one part, so the source is read again to show
  // that the copy took nothing away from it. Removing the source then shows the reverse.
  EXPECT_EQ(ReadingOf(source), wanted);
  source.Remove();
  Feature::UpdateChanged();
  EXPECT_EQ(ReadingOf(target), wanted);
}

// What other scenarios leave behind: patterns, threads, chamfers, directions, respecified supports ...
class SetOfScenario : public Duplication, public testing::WithParamInterface<std::string> {};

TEST_P(SetOfScenario, ReadsTheSameDuplicatedAndImported) {
  const std::string path = Concat(ResourceFolder(), "/../scenarios/", GetParam());
  player::Scenario(path, ReadFile(path).value()).Play();
  // A scenario may end with a command still running, so it is left before any set is copied.
  Play("escape\n escape");
  Features sets;
  for (const QORDocument* document : QORDocument::AllJournaled())
    if (const Feature* part = PartOf(document); part && zeq::SetOf(*part)) sets.push_back(zeq::SetOf(*part));
  Feature& source = *sets.at(0);
  const Lines wanted = ReadingOf(source);
  // The twin is restored from an archive of the source's document and so brings its own copy of
  // the set. That one is removed, and what is read later can only come from the import.
  Feature& twin = *DocumentFromArchive(ArchiveOf(*source.Document()), "Twin.part")->FeaturesOfType(PartType).at(0);
  zeq::SetOf(twin)->Remove();
  // Calls the service directly, because the twin is not the root of the current editor, where
  // Import would put the copy. No report is asked for either.
  ASSERT_EQ(QORComponent<QORIZEQGlobalCopyServices>(QORIZEQGlobalCopyServices::ComponentName)
                ->CopySet(QORIXOVSet_var(&source), QORIPrtPart_var(&twin), nullptr, nullptr),
            S_OK);
  EXPECT_EQ(ReadingOf(*zeq::SetOf(twin)), wanted);
  Feature& second = zeq::CreateSet(*source.Father(), source.Get(zeq::Standard));
  ASSERT_EQ(Duplicate(source, second), S_OK);
  EXPECT_EQ(ReadingOf(second), wanted);
}

INSTANTIATE_TEST_SUITE_P(
    , SetOfScenario,
    testing::Values("advisor/a-shaft.scenario", "advisor/a-hole-pattern.scenario",
                    "generation/threads-chamfers-and-angles.scenario", "datums/datum-direction.scenario",
                    "datums/default-annotations.scenario", "constructed/plane-of-a-cone.scenario",
                    "tolerances/tolerance-composite.scenario", "views/sections-along-a-profile.scenario",
                    "captures/create-a-capture.scenario", "deviations/correlated-deviations.scenario",
                    "deviations/deviation.scenario", "deviations/distance-between-points.scenario"));

TEST_F(Duplication, WhatFailsIsCountedCollectedAndLeavesNothing) {
  // "lost" fails because its face is dropped. "first" has its own face still, but refers to datum
  // B and fails with it. Datum A and the flatness remain, which gives 1 of 2 for each kind.
  Play(R"(open Plate
          make datum A on Block/top
          make datum B on Drill/wall as lost
          make tolerance position 0.2 to A B on Bore/wall as first
          make tolerance flatness 0.1 on Block/top
          drop Drill/wall)");
  Feature& source = The("Set.1");
  Feature& target = SetOfAProduct();
  // A partial copy still returns S_OK; what was left out is told by the warning box, the report
  // and a capture in the target.
  ASSERT_EQ(Duplicate(source, target), S_OK);
  const std::string warning = TheBoxes().shown.back().message.Utf8();
  EXPECT_NE(warning.find("1 of 2 datums\n1 of 2 geometric tolerances\nIn a product"), warning.npos) << warning;
  EXPECT_EQ(target.Items(zeq::Annotations).size(), 2u);
  const Feature& capture = *target.Items(zeq::Captures).back();
  EXPECT_EQ(capture.DisplayName().Utf8(), "Not imported from Set.1");
  EXPECT_EQ(capture.Get(zeq::CapturedAnnotations), (Features{&The("lost"), &The("first")}));
  EXPECT_EQ(QORZEQG7G9MigrationReport::Lines().at(2).Utf8(), "KO DatumSimple: lost");

  // The same duplicator begins anew.
  Play("expect box WarningPartialMigration\n open Plate\n restore Drill/wall");
  // With the face restored nothing fails. A box here would mean that the counts of the first run
  // were carried into the second.
  EXPECT_EQ(Duplicate(source, zeq::CreateSet(*source.Father())), S_OK);
  Play("expect no box");
}

TEST_F(Duplication, AViewThatFailsStopsAllThatFollows) {
  Play("open Plate\n make datum A on Block/top");
  Feature &source = The("Set.1"), &view = The("View.1");
  // This kind makes the copy of the view fail. Unlike a failed annotation it ends the whole
  // duplication with E_FAIL: no annotation follows and no box is shown.
  view.Set(zeq::ViewKind, 7);
  Feature& target = SetOfAProduct();
  EXPECT_EQ(Duplicate(source, target), E_FAIL);
  Play("expect no box");
  EXPECT_EQ(target.Items(zeq::Annotations).size(), 0u);
  // The capture in the target points at the source's own view, so the user can find what was not
  // copied.
  EXPECT_EQ(target.Get(zeq::Captures).at(0)->Get(zeq::CapturedViews), Features{&view});
}

TEST_F(Duplication, WhatIsDrawnInAViewOfAnotherSetGetsAViewOfItsOwn) {
  Play("open Plate\n make datum A on Block/side1 as datum\n start QORXOVViewCreationHdr\n pick Block/top");
  Feature &source = The("Set.1"), &datum = The("datum");
  // The view in which the datum is drawn is now listed in a second set, while the datum stays in
  // the first. Copying the first set alone would therefore not bring the view along.
  zeq::CreateSet(*source.Father()).Append(zeq::Views, zeq::ViewOf(datum));
  Feature& target = SetOfAProduct();
  ASSERT_EQ(Duplicate(source, target), S_OK);
  const Feature& copy = *target.Get(zeq::Annotations).at(0);
  EXPECT_EQ(zeq::ViewOf(copy)->Father(), &target);
  EXPECT_EQ(ReadingOfMember(copy, {}), ReadingOfMember(datum, IntoProduct()));
}

TEST_F(Duplication, ASourceOutsideTheProductNeedsNames) {
  Play(R"(open Plate
          make datum A on Bore/wall as named
          make datum B on Block/top
          start ZEQText
          pick Bore/wall at 25 30 20
          type "reamed" into Text
          press OK)");
  Feature& source = The("Set.1");
  const std::string name = zeq::MainSupportOf(The("named"))->DisplayName().Utf8();
  Feature& target = zeq::CreateSet(*PartOf(&player::OpenSampleText(ImportFile("PlateLeft.part"))));
  const Lines before = Dump();
  // PlateLeft holds no instance of Plate, so there is no way from the source's faces to the
  // target's. A set is also refused as its own target. Neither call may leave a trace, which the
  // equal dumps show.
  EXPECT_EQ(Duplicate(source, target), E_FAIL);
  EXPECT_EQ(Duplicate(source, source), E_FAIL);
  EXPECT_EQ(Dump(), before);

  // Only the name of the bore's support is given. The datum and the text on the bore are copied,
  // while datum B on Block/top has no counterpart: hence 1 of 2 datums and 2 annotations.
  ASSERT_EQ(DuplicateByNames(source, target, {{name, "Blind/wall"}}), S_OK);
  EXPECT_EQ(QORZEQG7G9MigrationReport::Lines().back().Utf8(), "KO The set is partly inactive: Set.1 -> Set.1");
  // The leader moves with its support: picked at x = 25 on the source, it ends at x = 85 here, 60
  // further along, with y still 30. Plate is closed first, so the copy must do without it.
  Play(R"(expect box WarningPartialMigration saying "1 of 2 datums"
          open Plate
          close
          expect named on is Blind/wall
          expect Text.1 leader 1 end is 85 30
          expect Set.1 annotations is 2)");
}

TEST_F(Duplication, TheListIsDumpedOnlyIntoItsFolder) {
  Play("open Plate\n make datum A on Block/top");
  Feature& source = The("Set.1");
  const std::filesystem::path outer = std::filesystem::temp_directory_path() / "duplicated-list", folder = outer / "in";
  // Clears what an interrupted run may have left, as an old file would spoil the checks below.
  std::filesystem::remove_all(outer);
  std::filesystem::create_directories(folder);
  const std::string longName(200, 'x');
  // The first name leads out of the folder, the second folder does not exist, and the third is a
  // long but usable name. The duplication has to succeed in all three cases, and only the last
  // writes a list.
  for (const auto& [in, name] :
       {std::pair(folder, std::string("../escaped")), {folder / "absent", "list"}, {folder, longName}}) {
    SetEnvironment("VRK_HPZ_OUT", in.string());
    SetEnvironment("DUMP_DUPLICATED_LIST_OUTFILE", name);
    EXPECT_EQ(Duplicate(source, zeq::CreateSet(*source.Father())), S_OK) << name;
  }
  EXPECT_FALSE(std::filesystem::exists(outer / "escaped"));
  // The copied set is Set.4 because each turn of the loop makes a new set, Set.2 to Set.4, and the
  // list is written in the third.
  EXPECT_TRUE(
      ReadFile(folder / longName)
          .value()
          .starts_with(
              "                         Duplicated List\n\n  Original set                         Copied set\n\n"
              "QORZEQSet           Set.1            ->  QORZEQSet    Set.4          \nQORZEQView "));
  std::filesystem::remove_all(outer);
}

// The annotations are made as ever; then they get what the earlier generation had in the place of links.
class Migration : public Duplication {
protected:
  // The set of the earlier type is put into the part before a test makes anything, so the
  // annotations a test makes afterwards go into it and not into a new set.
  Migration() {
    Play("open Plate");
    source_ = &Feature::Create(*The("Block").Document(), earlier::SetType);
    source_->Set(zeq::Standard, "ISO");
    source_->NameAfter("Old");
    PartOf(source_->Document())->Append(AnnotationSets, source_);
  }

  // Opens the product and duplicates the old set into it, so tests must finish preparing the
  // source before they call this.
  Feature& Migrate() {
    Feature& target = SetOfAProduct();
    EXPECT_EQ(Duplicate(*source_, target), S_OK);
    return target;
  }
  // The drawing of a dimension, without its annotation.
  static Feature& BareDimensionOn(const std::string& names, const Wish& wish) {
    Feature& dimension = *Feature::Of(DimensionOn(names, wish));
    Feature& drawing = *dimension.Get(zeq::Drawing);
    // The drawing is taken off the dimension before the dimension is removed, so that it stays
    // behind for use as a display.
    dimension.Set(zeq::Drawing, nullptr);
    dimension.Remove();
    return drawing;
  }

  Feature* source_;
};

TEST_F(Migration, SupportsBringTheirElements) {
  Play("make datum A on Block/top as plain\n make datum B on Bore/wall as replaced");
  Feature& top = *zeq::MainSupportOf(The("plain"));
  // The datum was made on one face; the associated element adds a second, and the migrated copy
  // must list both as supports.
  top.Set(earlier::AssociatedElement, Feature::Of(SupportOn("Block/side1")));
  Feature& bore = *zeq::MainSupportOf(The("replaced"));
  // Two elements are attached to the bore's support, and the flag lets the first take its place.
  // The datum therefore ends on Drill/wall, with the size 7.5 stored on that element, not on the
  // bore where it was made.
  bore.Set(earlier::AttachedElements, {&The("Drill/wall"), &The("Key/floor")});
  bore.Set(earlier::FirstStandsIn, true);
  The("Drill/wall").Set(earlier::ElementSize, 7.5);

  const Feature& target = Migrate();
  ASSERT_EQ(Members(target, zeq::AnnotationType).size(), 1u);
  EXPECT_EQ(Members(target, zeq::AnnotationType).front()->Items(zeq::Supports).size(), 2u);
  Play("expect replaced on is Plate.1/Drill/wall");
  Feature& standIn = *zeq::MainSupportOf(The("replaced"));
  double size = 0;
  QORITTRSCanonicityRespec_var(&standIn)->GetValue(QORITTRSCanonicityRespec::Size, &size);
  EXPECT_NEAR(size, 7.5, 1e-9);
  EXPECT_EQ(standIn.Get(ttrs::LinkState), 0);
  EXPECT_EQ(standIn.Get(LinkedTTRS)->PointedAtBy(LinkedTTRS).size(), 2u);
}

TEST_F(Migration, DisplaysBecomeDimensionsAndDrawingsGetLinks) {
  Play("make datum A on Bore/wall as datum\n make tolerance flatness 0.1 on Block/top as flat");
  Feature &datum = The("datum"), &flat = The("flat");
  datum.Set(earlier::DisplayDrawings, {&BareDimensionOn("Bore/wall", {.subtype = QORZEQDiameterSubType})});
  for (Feature* annotation : {&datum, &flat}) {
    annotation->Set(earlier::HasDraftingData, true);
    annotation->Set(earlier::HasLeader, true);
  }
  // Only the datum is marked as standing on its display. Its copy must therefore have the new
  // dimension as its master.
  datum.Set(earlier::OnDisplay, true);
  // Of the two points only the first, 50 30, is left after migration. The end at the text now
  // comes from the link, and the -4 among the three numbers below comes out as an extension of 4.
  flat.Get(zeq::Drawing)->Items(LeadersOf).front()->Set(LeaderPoints, {{50, 30}, {45, 40}});
  flat.Set(PropertyKey("ZEQExtLineLength"), {3, -4, 1});

  const Feature& target = Migrate();
  const Features displays = zeq::DisplaysOf(The("datum"));
  ASSERT_EQ(displays.size(), 1u);
  EXPECT_EQ(displays.front()->Father(), &target);
  EXPECT_EQ(TextOfDrawing(*displays.front()->Get(zeq::Drawing)).Utf8(), "Ø10");
  EXPECT_EQ(zeq::MasterOf(The("datum")), displays.front());
  EXPECT_FALSE(The("datum").Get(earlier::HasDraftingData));
  Play(R"(expect Tolerance.1 leader 1 extension is 4
          expect Tolerance.1 leader 1 points are 50 30
          expect Tolerance.1 leader 1 link kind is orientation
          expect box WarningPartialMigration saying "earlier format")");
}

TEST_F(Migration, AnOldFrameGoesOntoItsDisplayOnlyWhenTheEnvironmentAsks) {
  Play("make tolerance circularity 0.1 on Bore/wall as round");
  Feature& round = The("round");
  round.Set(earlier::DisplayDrawings, {&BareDimensionOn("Bore/wall", {.subtype = QORZEQDiameterSubType})});
  for (const auto* key : {&earlier::HasDraftingData, &earlier::HasLeader, &earlier::OnDisplay}) round.Set(*key, true);
  round.Get(zeq::Drawing)->Items(LeadersOf).front()->Set(LeaderPoints, {{25, 30}, {45, 40}});
  // Gives the source a version, duplicates it into a fresh set and tells whether the copied
  // tolerance is positioned on its first display. It runs once for each case, so the source keeps
  // the version of the last call.
  const auto standsOnItsDisplay = [&](int version) {
    CreateQORITTRSVersionningServices()->SetVersion(&round, version, 0);
    Feature& target = zeq::CreateSet(*source_->Father());
    EXPECT_EQ(Duplicate(*source_, target), S_OK);
    const Feature& copy = *Members(target, zeq::ToleranceWithoutDRFType).at(0);
    return zeq::PositionMasterOf(copy) == zeq::DisplaysOf(copy).at(0);
  };
  EXPECT_FALSE(standsOnItsDisplay(51999));
  // The variable stays set for both calls that follow. Version 51999 then gets the display as
  // master, while 52000 does not, so both the variable and a version below 52000 are needed.
  SetEnvironment("QOR_654135_LA", "1");
  EXPECT_TRUE(standsOnItsDisplay(51999));
  EXPECT_FALSE(standsOnItsDisplay(52000));
}

TEST_F(Migration, ACaptureActivatesItsFirstView) {
  Play("make datum A on Block/top\n start ZEQSectionCut\n pick Block/side4");
  // The old capture lists two views and names none as active; the migration has to choose the
  // first.
  zeq::CreateCapture(*source_).Set(zeq::CapturedViews, {&The("View.1"), &The("View.2")});
  Migrate();
  Play("expect Capture.1 active view is View.1");
}

TEST_F(Migration, TheSupportOfATargetIsKnownByTheNameOfItsElement) {
  Play("make target A1 on Block/top as target");
  Feature &target = The("target"), &support = Feature::Create(*target.Document(), earlier::TargetSupportType);
  // The components are read from the present support, so this comes before the target is given the
  // new one.
  support.Set(TTRSComponents, zeq::MainSupportOf(target)->Get(TTRSComponents));
  target.Set(zeq::Supports, {&support});
  Feature& set = zeq::CreateSet(*PartOf(&player::OpenSampleText(ImportFile("PlateLeft.part"))));
  // The key is the name of the element, Block/top, and not the display name of a support as with a
  // set of the current type.
  ASSERT_EQ(DuplicateByNames(*source_, set, {{"Block/top", "Blind/wall"}}), S_OK);
  Play("expect target on is Blind/wall");
}

TEST_F(Migration, ZonesAreSketchedAndShiftsMeasuredAnew) {
  Play(R"(make datum A on Block/bottom
          start QORXOVViewCreationHdr
          pick Block/side1
          make tolerance position 0.2 to A on Bore/wall as bolt
          make tolerance flatness 0.4 on Block/top as profile)");
  const QORIZEQSetServices_var set = source_;
  Feature &bolt = The("bolt"), &profile = The("profile");
  set->PrepareProjectedZone(QORIZEQ_var(&bolt));
  bolt.Set(zeq::HasProjectedZone, true);
  bolt.Set(earlier::ZoneReference, Feature::Of(SupportOn("Block/top")));
  // Both points lie on the axis of the bore, at y = 30. The migrated zone is sketched in the plane
  // of the view on Block/side1, which brings them to y = 0.
  bolt.Set(earlier::ZonePoints[0], {20, 30, 30});
  bolt.Set(earlier::ZonePoints[1], {20, 30, 20});
  bolt.Set(earlier::ZoneObjects[0], Feature::Of(DimensionOn("Block/top Block/bottom")));
  profile.Set(zeq::ToleranceCode, 15);
  set->PrepareShiftedProfile(QORIZEQ_var(&profile));
  profile.Set(zeq::HasShiftedProfile, true);
  // Lengths are stored in metres, so the shift of -0.05 mm is converted first.
  SetLength(profile, zeq::ProfileShift.numerical, -0.05 * MetresPerMillimetre);
  Feature& second = zeq::CreateSet(*source_->Father());
  ASSERT_EQ(Duplicate(*source_, second), S_OK);
  // Half of the width 0.4 is 0.2, and 0.05 less gives 0.15. The later run with +0.05 must end at
  // the same value.
  EXPECT_NEAR(zeq::ShiftOfProfile(*Members(second, zeq::ToleranceWithoutDRFType).at(0)), 0.15, 1e-9);
  SetLength(profile, zeq::ProfileShift.numerical, 0.05 * MetresPerMillimetre);

  const Feature& target = Migrate();
  EXPECT_NEAR(zeq::ShiftOfProfile(*Members(target, zeq::ToleranceWithoutDRFType).at(0)), 0.15, 1e-9);
  const Feature& zone = *Members(target, zeq::ToleranceWithDRFType).at(0);
  ASSERT_TRUE(zone.Get(zeq::Dimension1) && zone.Get(zeq::Extremity1) && zone.Get(zeq::ProjectedZoneReference));
  EXPECT_EQ(zone.Get(zeq::Dimension1)->Items(zeq::DimensionElements).size(), 1u);
  // The point (20, 0, 30) is the first zone point in the plane of the view. In the product it
  // stands at (25, -30, 100).
  EXPECT_EQ(Written(ShapeOf(zone.Get(zeq::Extremity2))->Origin()), Written(IntoProduct()(QORMathPoint(20, 0, 30))));
}

}  // namespace
