/*
 * Builds the table of annotation kinds, with the scenario lines that make each one and the texts
 * expected of it, and the helpers that inspect a plate carrying them. Four functions return one
 * family each, and AnnotationKinds joins them into a single list. The names in the scenarios are
 * those of the plate that OpenPlate writes, together with what an entry adds as its own features
 * or ground. Expected numbers follow from the sizes of that geometry, so a change to the plate has
 * to be carried through the table.
 */
#include "support/Kinds.h"

#include <algorithm>

#include "annotation/SetStore.h"
#include "drafting/DraftingStore.h"
#include "geometry/SketchStore.h"
#include "model/Document.h"
#include "player/parts/SampleParts.h"

using namespace host;

namespace {

using enum AnnotationKind::Look;
using Kinds = std::vector<AnnotationKind>;

// The name Base matters as well: the entry "Target" double-clicks it to open the datum.
constexpr const char* Datum = "make datum A on Block/bottom as Base";
// Goes beyond the datum by also making the reference frame that the deviations and the point
// distance pick as Frame.1.
constexpr const char* Frame =
    "make datum A on Block/bottom as Base\n start ZEQReferenceFrame\n type A into Editor1\n press OK";
// Three holes at x 40, 50 and 60. The first is Pin itself and the others are Pins/2 and Pins/3, so
// "Pins/1" is not a name the scenarios use.
constexpr const char* Pins =
    "hole Pin on Block/top at 40 50 diameter 4 through\npattern Pins of Pin count 3 step 10 0 0";
// Datum B stands on Pin/wall, so an entry with this ground needs Pins among its features too. The
// frame's two labels are what the entries choose as "A|B".
constexpr const char* FrameOnPin =
    "make datum A on Block/bottom as Base\n make datum B on Pin/wall\n start ZEQReferenceFrame\n type A into Editor1\n "
    "type B into Editor2\n press OK";
// Starts at x 100, where the block ends, and reaches x 130, y 20 and z 10. The coordinates
// expected after a repair, X=130 Y=20 Z=10, come from this.
constexpr const char* Lug = "pad Lug box 30 20 10 at 100 0 0";
// Gives the two holes different sizes, M12 on Bore and M10 on Drill, so the text shows which of
// them a thread dimension belongs to.
constexpr const char* Threads =
    "thread Tap on Bore diameter 12 pitch 1.75 depth 10 standard M12\n"
    "thread Tip on Drill diameter 10 pitch 1.5 depth 10 standard M10";

// A label that suits any side of the block.
AnnotationKind OnASide(const char* name, const char* making, const char* source, const char* text,
                       const char* ground = "", const char* features = "") {
  // The same text is expected on Block/side1, where the annotation is made, and on Block/side2,
  // where its copy goes. The empty braces hold the place of the repair, so that ground and
  // features land in the right members. Entries written without member names depend on that order.
  return {name, Label, making, source, {"Block/side1", text}, {"Block/side2", text}, {}, ground, features};
}

Kinds NotesAndSymbols() {
  // Most entries drive one command from its start to OK, and the source is the name that the new
  // annotation gets, such as Text.1. The note takes its name from what is typed into the dialog
  // instead. The note from the catalogue needs the longest ground: it builds a note Mark that
  // shows the detail Critical, stores it in the catalogue and deletes the original, so that the
  // making can only get it from there. The target symbol needs a datum symbol A first, to which
  // its text A1 belongs.
  return {
      OnASide("Text", "start ZEQText\n pick Block/side1\n type M6 into Text\n press OK", "Text.1", "M6"),
      OnASide("TextWithoutLeader", "start ZEQTextWithoutLeader\n pick Block/side1\n type M6 into Text\n press OK",
              "Text.1", "M6"),
      OnASide("TextOnScreen", "start ZEQTextParallelOnScreen\n pick Block/side1\n type M6 into Text\n press OK",
              "Text.1", "M6"),
      OnASide("FlagNote", "start ZEQFlagNote\n pick Block/side1\n press OK", "FlagNote.1", "1"),
      OnASide("FlagNoteWithoutLeader", "start ZEQFlagNoteWithoutLeader\n pick Block/side1\n press OK", "FlagNote.1",
              "1"),
      OnASide("Note",
              "start ZEQNoa\n pick Block/side1\n type Coating into DefFrameNoaEdt\n type Zn8 into RepFrameTextEdt\n "
              "press OK",
              "Coating", "Zn8"),
      OnASide("NoteFromCatalogue",
              "start ZEQInstantiateFromCatalog\n choose Mark in Components\n press OK\n pick Block/side1\n press OK",
              "Note.1", "◆",
              "put Critical into catalogue Notes\n start ZEQNoa\n pick Block/side3\n type Mark into DefFrameNoaEdt\n "
              "press RepFrameDittoRbt\n"
              "press RepFrameBrowser\n choose Critical in Components\n press OK\n press OK\n put Mark into catalogue "
              "Notes\n delete Mark",
              "detail Critical shows \"◆\""),
      OnASide("Roughness", "start ZEQRoughness\n pick Block/side1\n type Ra3 into Text1\n press OK", "Roughness.1",
              "Ra3"),
      OnASide("RoughnessOffset", "start ZEQRoughnessOffset\n pick Block/side1\n type Ra3 into Text1\n press OK",
              "Roughness.1", "Ra3"),
      OnASide("Weld", "start ZEQWeld\n pick Block/side1\n type a4 into Text1\n press OK", "Weld.1", "a4"),
      OnASide("DatumSymbol", "start ZEQDatumSymbol\n pick Block/side1\n press OK", "Datum.1", "A"),
      OnASide("TargetSymbol", "start ZEQTargetSymbol\n pick Block/side1\n type A1 into Lower\n press OK", "Target.1",
              "A1", "make datum symbol A on Block/side1"),
      OnASide(
          "Frame",
          "start ZEQToleranceFrame\n pick Block/side1\n choose flatness in Symbol1\n type 0.1 into Value1\n press OK",
          "Tolerance.1", "⏥|0.1"),
  };
}

Kinds DatumsAndTolerances() {
  // The advisor's buttons carry the name of the kind, and the advisor is closed by pressing
  // Window, so that the steps after it start without it. A repair lists the lines that take the
  // old geometry away, the geometry to connect to instead, and the state expected then: for the
  // target, Rest is deleted, Stop takes its place, and the text stays A1. The projected position
  // first makes a view on Block/side1, and its text gains P 10. The pattern position covers two
  // pins, hence 2x; its misfit sets the count to 1, which removes Pins/2.
  return {
      OnASide("Datum", "start ZEQAdvisor\n select Block/side1\n press DatumSupport\n press OK\n press Window",
              "Datum.1", "A"),
      {"DatumWithDisplay",
       Label,
       "start ZEQAdvisor\n select Bore/wall\n press DatumSupport\n press OK\n press Window\n select nothing\n start "
       "ZEQAddDimVisu\n pick Datum.1\n pick Bore/wall",
       "Datum.1",
       {"Bore/wall", "A"},
       {"Drill/wall", "A"}},
      {"DatumOnAnAxis",
       Label,
       "start ZEQAdvisor\n select Axis.1\n press DatumSupport\n press OK\n press Window",
       "Datum.1",
       {"Axis.1", "A"},
       {"Drill/wall", "A"},
       {"drop Bore/wall", "Drill/wall", {"Axis.1", "A"}},
       "start ZEQConstructedGeometry\n pick Bore/wall\n press QORZEQAxCBtnCGCreation\n press OK"},
      {"Target",
       Label,
       "double-click Base\n press AddButton\n pick Rest\n press OK\n press OK",
       "Target.1",
       {"Rest Block/bottom", "A1"},
       {},
       {"delete feature Rest", "Stop", {"Stop Block/bottom", "A1"}},
       Datum},
      OnASide("Flatness", "start ZEQAdvisor\n select Block/side1\n press FlatnessSupport\n press OK\n press Window",
              "Tolerance.1", "⏥|0.1"),
      {.name = "DefaultFlatness",
       .look = Label,
       .making = "start ZEQAdvisor\n select Block/side1\n press FlatnessSupport\n press OK\n press Window\n select "
                 "nothing\n start QORZEQDefAnnotHdr\n pick Tolerance.1\n press OK",
       .source = "Tolerance.1",
       .made = {"Block/side1", "⏥|0.1"},
       .pasted = {"Block/side2", "⏥|0.1"},
       .beforeDeletion = "answer WarningDeleteDefAnnot with ok\n"},
      {"Position",
       Label,
       "start ZEQAdvisor\n select Bore/wall\n choose \"A|B\" in MultiList\n press PositionWithDRFSupport\n press OK\n "
       "press "
       "Window",
       "Tolerance.1",
       {"Bore/wall", "⌖|Ø0.1|A|B"},
       {"Drill/wall", "⌖|Ø0.1|A|B"},
       {},
       FrameOnPin,
       Pins},
      {.name = "ProjectedPosition",
       .look = Label,
       .making =
           "start QORXOVViewCreationHdr\n pick Block/side1\n start ZEQAdvisor\n select Bore/wall\n choose \"A|B\" in "
           "MultiList\n press PositionWithDRFSupport\n press ZEQProjectedButton\n choose row 1 of "
           "ProjectedDirection/Selection\n pick Block/top\n press OK\n press Window",
       .source = "Tolerance.1",
       .made = {"Bore/wall", "⌖|Ø0.1 P 10|A|B"},
       .pasted = {"Drill/wall", "⌖|Ø0.1 P 10|A|B"},
       .ground = FrameOnPin,
       .features = Pins},
      {.name = "PatternPosition",
       .look = Label,
       .making = "start ZEQAdvisor\n select Pin/wall Pins/2/wall\n choose A in MultiList\n press "
                 "PositionWithDRFPattern\n press OK\n press Window",
       .source = "Tolerance.1",
       .made = {"Pin/wall Pins/2/wall", "2x\n⌖|Ø0.1|A"},
       .pasted = {"Pins/3/wall Pins/2/wall", "2x\n⌖|Ø0.1|A"},
       .ground = Frame,
       .features = Pins,
       .misfit = "set Pins count to 1"},
  };
}

Kinds Dimensions() {
  // The values can be worked out from the plate. Bore has diameter 10 and Drill 8, so the radii
  // read R5 and R4. Bore lies at x 20 and Drill at x 80, which are their distances from
  // Block/side4. The curve runs along the block's 100 and the lug's 30 to give 130; once the lug
  // is deleted, the tab of 50 makes it 150. The generated depth reads 12 down to the floor of the
  // bore and 20 after that floor is dropped and the bottom of the block replaces it. The threads
  // are numbered in the order their ground makes them, so Bore must come before Drill there.
  return {
      {"Diameter",
       Dimension,
       "start ZEQDiameterDim\n pick Bore/wall\n type 0.05 into UpperLimit\n type 0 into LowerLimit\n press OK\n"
       "click at 5 5 0\n click at 0 0 0",
       "Dimension.1",
       {"Bore/wall", "Ø10 +0.05/0"},
       {"Drill/wall", "Ø8 +0.05/0"}},
      {"Radius",
       Dimension,
       "start ZEQRadiusDim\n pick Bore/wall\n press OK\n click at 5 5 0\n click at 0 0 0",
       "Dimension.1",
       {"Bore/wall", "R5"},
       {"Drill/wall", "R4"}},
      {"Distance",
       Dimension,
       "start ZEQDimension\n pick Bore/wall\n pick Block/side4\n click at 10 70 0\n click at 0 0 0",
       "Dimension.1",
       {"Bore/wall Block/side4", "20"},
       {"Drill/wall Block/side4", "80"}},
      {"Length",
       Dimension,
       "start ZEQLengthDistanceDim\n pick Block/top+side1\n press OK\n click at 50 -10 0\n click at 0 0 0",
       "Dimension.1",
       {"Block/top+side1", "100"},
       {"Block/top+side2", "60"},
       {"delete feature Block", "Lug/top+side1", {"Lug/top+side1", "30"}},
       "",
       Lug},
      {"SlotWidth",
       Dimension,
       "start QORXOVViewCreationHdr\n pick Block/top\n start ZEQHoleDim\n pick Guide/side1\n pick Guide/side3\n press "
       "OK\n click at 70 45 0\n click at 0 0 0",
       "Dimension.1",
       {"Guide/side1 Guide/side3", "8"},
       {"Block/side1 Block/side3", "60"},
       {"delete feature Guide", "Block/side3 Block/side1", {"Block/side1 Block/side3", "60"}},
       "",
       "slot Guide on Block/top at 50 45 round length 12 width 8 depth 5"},
      {"Angle",
       Dimension,
       "start QORXOVViewCreationHdr\n pick Block/top\n start ZEQAngleDim\n pick Block/side1\n pick Block/side2\n press "
       "OK\n click at 80 20 0\n click at 0 0 0",
       "Dimension.1",
       {"Block/side1 Block/side2", "90°"},
       {"Block/side3 Block/side2", "90°"}},
      {"Chamfer",
       Dimension,
       "start ZEQChamferDim\n pick Break/flat",
       "Dimension.1",
       {"Break/flat Block/bottom Block/side3", "2 x 2"},
       {"Bevel/flat Block/bottom Block/side1", "3 x 3"},
       {"drop Break/flat\n drop Block/side3",
        "Block/side1 Bevel/flat",
        {"Bevel/flat Block/bottom Block/side1", "3 x 3"}},
       "",
       "chamfer Bevel on Block/bottom+side1 length 3 angle 45"},
      {"Curve",
       Dimension,
       "start ZEQCurvilinearDim\n pick Block/bottom+side1\n pick Lug/bottom+side1\n click at 50 -20 0\n click at 0 0 0",
       "Dimension.1",
       {"Curve.1", "130"},
       {},
       {"delete feature Lug", "Tab/bottom+side1", {"Curve.1", "150"}},
       "",
       "pad Lug box 30 20 20 at 100 0 0\npad Tab box 50 20 20 at 100 0 0"},
      {"Coordinates",
       Label,
       "start ZEQCoordinateDim\n pick Block/top+side2+side3\n click at 0 0 0\n click at 0 0 0",
       "Coordinates.1",
       {"Block/top+side2+side3", "X=100 Y=60 Z=20"},
       {"Block/top+side1+side2", "X=100 Y=0 Z=20"},
       {"delete feature Block", "Lug/top+side2+side3", {"Lug/top+side2+side3", "X=130 Y=20 Z=10"}},
       "",
       Lug},
      {"BasicDimension",
       Dimension,
       "start ZEQBasicDim\n pick Place\n press QORZEQBtnStartMode\n pick Bore/wall\n pick Block/side4\n"
       "click at 10 70 0\n press QORZEQBtnStartMode\n press OK",
       "Dimension.1",
       {"Bore/wall Block/side4", "[20]"},
       {"Drill/wall Block/side4", "[80]"},
       {},
       "make datum A on Block/side4 as Base\n make datum B on Mate/wall\n make tolerance position 0.2 to A B on "
       "Bore/wall as Place",
       "hole Mate on Block/top at 50 30 diameter 4 through"},
      {"GeneratedDepth",
       Dimension,
       "select Bore\n start ZEQGenDimension\n choose row 2 of ZEQDimList\n press OK",
       "Dimension.1",
       {"Block/top Bore/floor", "12"},
       {"Block/top Block/bottom", "20"},
       {"drop Bore/floor", "Block/bottom", {"Block/top Block/bottom", "20"}}},
      {"Thread",
       Dimension,
       "start ZEQAdvisor\n select Thread.1\n press ThreadDiameterSupport\n press OK\n press Window",
       "Dimension.1",
       {"Thread.1", "M12"},
       {"Thread.2", "M10"},
       {"drop Bore/wall", "Thread.2", {"Thread.2", "M10"}},
       "start ZEQThreadGeometry\n pick Bore/wall\n press OK\n start ZEQThreadGeometry\n pick Drill/wall\n press OK",
       Threads},
      {"PatternDiameter",
       Dimension,
       "start ZEQAdvisor\n select Pin/wall Pins/2/wall\n press DiameterPattern\n press OK\n press Window",
       "Dimension.1",
       {"Pin/wall Pins/2/wall", "2x Ø4"},
       {"Pins/3/wall Pins/2/wall", "2x Ø4"},
       {},
       "",
       Pins},
  };
}

// What rests on a reference frame is repaired through the datum of that.
Kinds UndrawnKinds() {
  // Shared by the three kinds that pick Frame.1. They stand on no geometry of their own, so their
  // state reads "none" after the repair as before it. The reference frame has its own repair,
  // because there the new face Block/top must show up as what it stands on.
  constexpr AnnotationKind::Repair OfTheDatum{"drop Block/bottom", "Block/top", {"none"}};
  // None of these kinds has a target for pasting, which is why KindsThatPaste leaves them out. The
  // restricted area depends on Spot lying in the top of the block at height 20: raising the block
  // to 26 leaves the face 6 below the top, and the area no longer fits. Patch lies at the same
  // height, 20 further along x, and so can replace Spot.
  return {
      {"ReferenceFrame",
       Undrawn,
       "start ZEQReferenceFrame\n type A into Editor1\n press OK",
       "Frame.1",
       {"Block/bottom"},
       {},
       {"drop Block/bottom", "Block/top", {"Block/top"}},
       Datum},
      {.name = "RestrictedArea",
       .look = Undrawn,
       .making = "start ZEQRestrictedArea\n pick Block/top\n choose row 1 of RestrictingAreaEditor\n pick Spot/face\n "
                 "press OK",
       .source = "Area.1",
       .made = {"Spot/face Block/top"},
       .repair = {"drop Spot/face", "Patch/face", {"Patch/face Block/top"}},
       .features = "face Patch plane 10 10 at 60 10 20",
       .misfit = "set Block height to 26"},
      {"Deviation",
       Undrawn,
       "start ZEQDeviation\n pick Rest\n pick Frame.1\n type 1 into EditorNz\n press OK",
       "Deviation.1",
       {"none"},
       {},
       OfTheDatum,
       Frame},
      {"CorrelatedDeviation",
       Undrawn,
       "start ZEQDeviationCorrelated\n pick Frame.1\n pick Rest\n pick Stop\n press OK",
       "CorrelatedDeviation.1",
       {"none"},
       {},
       OfTheDatum,
       Frame},
      {"PointDistance",
       Undrawn,
       "start ZEQDistancePtPt\n pick Frame.1\n pick Rest\n pick Stop\n press OK",
       "Distance.1",
       {"none"},
       {},
       OfTheDatum,
       Frame},
  };
}

}  // namespace

const Kinds& AnnotationKinds() {
  // Built at the first call and kept until the program ends, so callers may hold references to the
  // entries.
  static const Kinds kinds = [] {
    Kinds all;
    // The families keep this order in the joined list, and the entries within a family keep
    // theirs.
    for (const Kinds& family : {NotesAndSymbols(), DatumsAndTolerances(), Dimensions(), UndrawnKinds()})
      all.insert(all.end(), family.begin(), family.end());
    return all;
  }();
  return kinds;
}

Kinds KindsThatPaste() {
  // A copy, since the erasing below must not touch the shared table.
  Kinds kinds = AnnotationKinds();
  // An entry without a place for its copy, such as "Target" or "Curve", leaves this member empty.
  std::erase_if(kinds, [](const AnnotationKind& each) { return !each.pasted.on; });
  return kinds;
}

void KindsTest::OpenPlate(const char* features, const std::string& name) {
  // The extra features are appended after the fixed ones, so they may refer to the block and its
  // holes: a chamfer on Block/bottom+side1, for example, needs Block to be defined already. The
  // block spans 0 to 100, 0 to 60 and 0 to 20, which puts the face Spot in its top and the points
  // Rest and Stop in its bottom.
  player::OpenSampleText(Concat("part ", name, R"(
pad     Block  box 100 60 20
hole    Bore   on Block/top  at 20 30  diameter 10  depth 12
hole    Drill  on Block/top  at 80 30  diameter 8   through
chamfer Break  on Block/bottom+side3  length 2  angle 45
face    Spot   plane 10 10  at 40 10 20
point   Rest   at 10 10 0
point   Stop   at 90 10 0
)",
                                features));
}

std::string KindsTest::Fact(Feature& feature, const std::string& name) { return Fact(player::FactsOf(feature), name); }

std::string KindsTest::Fact(const player::Facts& facts, const std::string& name) {
  const player::Facts::Fact* fact = facts.Find(name);
  // A fact that is not there reads as empty, whereas FactOf answers "no such fact".
  return fact ? fact->value : "";
}

// Counts the features of each type over the journaled documents, so that a comparison shows which
// type has gained or lost some. Null features are passed over, and so are sets, views, drafting
// views and sketches, whose number may differ without an annotation having been added or lost.
std::map<std::string, int> KindsTest::Census() {
  std::map<std::string, int> census;
  for (const QORDocument* document : QORDocument::AllJournaled())
    for (Feature* each : document->AllFeatures())
      if (!each->IsNull() && !each->Is(zeq::SetType) && !each->Is(zeq::ViewType) && !each->Is(DraftingViewType) &&
          !each->Is(SketchType))
        ++census[each->Type().Name()];
  return census;
}

std::vector<std::string> KindsTest::Dump() {
  std::vector<std::string> lines;
  // Takes only the journaled documents, unlike HostTest::Dump, which goes through all of them. The
  // lines follow the order in which the documents are listed, so two dumps are comparable only
  // while that order holds.
  for (const QORDocument* document : QORDocument::AllJournaled())
    std::ranges::move(document->Dump(), std::back_inserter(lines));
  return lines;
}
