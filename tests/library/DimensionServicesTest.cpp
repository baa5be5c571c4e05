/*
 * Exercises the dimension services on four small models, Plate, Bracket, Spindle and Rig, and
 * judges the result by the text that a drawn dimension shows. Most tests open a model by a played
 * script, fetch a support by the names of its geometry, turn a view to it or let a helper do so,
 * draw a dimension, and then change the model, redraw or convert. Refusals are checked by
 * comparing a dump of the document taken before the call with one taken after it. Most service
 * calls go through a fresh temporary object; where one call must remember something for a later
 * one, a test keeps a single object instead. A replaced allocation function lets the command test
 * simulate a lack of memory.
 */
#include "QORIZEQCommandServices.h"
#include "QORIZEQDimServices.h"
#include "QORZEQAnn3D2DSelection.h"
#include "QORZEQDimCmd.h"
#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionTypes.h"
#include "QORZEQPermissions.h"
#include "QORZEQSubstituteSketch.h"
#include "annotation/AnnotationStore.h"
#include "annotation/Dimensions.h"
#include "command/Engine.h"
#include "constructed/ConstructedGeometry.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLook.h"
#include "drafting/Text.h"
#include "geometry/ElementStore.h"
#include "geometry/Sketch.h"
#include "model/Attempt.h"
#include "model/Document.h"
#include "parameters/Parameter.h"
#include "parameters/ParameterStore.h"
#include "services/DimensionServices.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "ttrs/Respecification.h"
#include "ttrs/TTRSStore.h"

// Armed by a test directly before the call that is to run out of memory. The next nothrow
// allocation anywhere in the program uses it up, so nothing else that allocates this way may come
// between.
static bool nextAllocationFails = false;

// Replaces the global nothrow form for the whole test program. The exchange clears the flag while
// reading it, so one arming fails one allocation and the next succeeds again. Other requests go on
// to the ordinary operator new, so their memory is released by the ordinary operator delete.
void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
  return std::exchange(nextAllocationFails, false) ? nullptr : operator new(size);
}

namespace {

using Services = QORZEQDimensionUIServices;

// Has no field set and so stands for the defaults of a wish. The tests also use it as the base
// from which With and Semantic derive variants without touching the constant.
const Wish Distance;
// The allowed field is optional. When it is absent, a null pointer reaches the services and
// nothing is restricted by it; a collection with one entry narrows the choice to that
// representation; an empty collection leaves nothing to choose, and one of the refused cases below
// relies on that.
const Wish Radius{.subtype = QORZEQRadiusSubType, .allowed = QORRawCollint{QORDrwDimRadius}};
const Wish Angle{.type = QORZEQAngularDimension};
const Wish Chamfer{.type = QORZEQChamferDimension, .definition = {.chamferValueForm = QORDrwChfDistanceAndAngle}};
const Wish Overall{.info = QORAnnExtremity};

// What the user reads.
std::string TextOf(QORBaseUnknown* annotation) {
  const std::string quoted = FactOf(annotation, "text");
  // Removes one character at either end, and only if the fact is quoted: a fact of four
  // characters, "20" with its quotes, becomes 20. An unquoted fact passes through unchanged.
  return quoted.starts_with('"') ? quoted.substr(1, quoted.size() - 2) : quoted;
}

// The result code is dropped here, so the tests turn a view to a support or draw a dimension
// before they call this.
QORIView_var WorkingView() {
  QORIView_var view;
  Services().FindWorkingView(view.Out());
  return view;
}

// Counts what lies in the sketch of the working view. Substitutes are drawn there, so the number
// tells whether one was made, shared or left behind.
int SketchedInView() {
  QORListValQORBaseUnknown_var elements;
  Ask(WorkingView(), &QORIView::GetSketch)->ListGeometry("QORISketchElement", elements);
  return elements.Size();
}

QORIDftAnnotation_var DrawingOf(QORIZEQ* dimension) { return Ask(dimension, &QORIZEQDrawable::GetRepresentation); }

QORIDrwDimValueComponent_var MainValueOf(QORBaseUnknown* dimension) {
  return Ask(Ask(dimension, &QORIDrwDimDimension::GetValue), &QORIDrwDimValue::GetMainValue);
}

// Takes the upper limit first. The numerical kind is named before the two numbers are set. On a
// main value, 0.1 and -0.1 show as ±0.1, while 0.2 and -0.1 show as +0.2/-0.1; a dual value can be
// passed just as well.
void Tolerate(QORIDrwDimValueComponent* value, double upper, double lower) {
  const QORIDrwDimTolerance_var tolerance = Ask(value, &QORIDrwDimValueComponent::GetTolerance);
  tolerance->SetName(QORIDrwDimTolerance::NumericalName);
  tolerance->SetValues(upper, lower);
}

// Drops the result code on purpose of a short call: a failed conversion is seen by the tests as a
// null result. The source is neither changed nor deleted here, so a caller that wants to replace
// it must delete it itself.
QORIZEQ_var Converted(HRESULT (*convert)(QORIZEQ*, QORIZEQ**), QORIZEQ* source) {
  QORIZEQ_var result;
  convert(source, result.Out());
  return result;
}

struct Size {
  const char* geometry;
  Wish wish;
  const char* text;
  // A change of the part, and what the dimension shows afterwards.
  const char* change = "";
  // Must stay behind text, because members are initialised in the order of declaration and this
  // default reads that one. A row that names no other text therefore expects the dimension to show
  // the same as before, with or without a change.
  const char* textAfter = text;
};

class Dimensions : public HostTest {
protected:
  // Of both kinds: a semantic one is drawn on substitutes where the geometry is wireframe or a fillet.
  static void MeasureRedrawAndFollow(const Size& size, bool semantic) {
    // Runs one row through its whole life: draw, redraw in place, change the part, read again. A
    // failed ASSERT leaves this function only, so the remaining rows still run, and the trace says
    // which geometry and kind failed.
    SCOPED_TRACE(host::Concat(size.geometry, semantic ? ", semantic" : ""));
    // Undoes the row when the scope ends. Without it the rows would depend on each other: Block
    // height is set to 32.5 in the first row for Plate, yet the last row expects 20 again. Being
    // declared before the dimension, it is destroyed after the dimension's handle is released.
    const QORAttempt takenBack;
    const QORIZEQ_var dimension = DimensionOn(size.geometry, size.wish.With(&Wish::semantic, semantic));
    ASSERT_EQ(TextOf(dimension), size.text);
    EXPECT_EQ(FactOf(dimension, "readable"), "yes");
    // Kept as text and compared after the redraw, so that a redraw which measures correctly but
    // moves the dimension is noticed as well.
    const std::string position = FactOf(dimension, "position");
    ASSERT_EQ(Services().ReplaceDraftingDimensionWithNewTTRS(dimension, true), S_OK);
    // The parentheses are needed: they join the literal to a std::string first. Without them two
    // character pointers would be added, which does not compile.
    EXPECT_EQ(TextOf(dimension) + " at " + FactOf(dimension, "position"), size.text + (" at " + position));
    Play(size.change);
    EXPECT_EQ(TextOf(dimension), size.textAfter);
  }

  // Opens the part once for all rows, which works because each row takes its own changes back.
  // Every row runs twice, first with an ordinary dimension and then with a semantic one, and both
  // must show the same text.
  static void MeasureAll(const std::string& part, std::initializer_list<Size> sizes) {
    Play("open " + part);
    for (const Size& size : sizes)
      for (const bool semantic : {false, true}) MeasureRedrawAndFollow(size, semantic);
  }
};

// The four holes of one pattern, separated by blanks as the support lookup expects. The first
// carries the plain name and the others are numbered from 2.
const char* const Bolts = "Bolt/wall Bolts/2/wall Bolts/3/wall Bolts/4/wall";

TEST_F(Dimensions, MeasurePlanesHolesAndEdges) {
  // The diagonal between opposite corners is the root of 100² + 60² = 13600, shown as 116.62,
  // while the horizontal mode reads 100 from the same two corners. The overall length of the slot
  // is the distance of its end centres plus its width: 20 + 8 = 28, and 20 + 10 = 30 after the
  // change. The last row splits the top face before changing the height, so the dimension has to
  // follow a face that is no longer whole.
  const std::initializer_list<Size> sizes = {
      {"Block/top Block/bottom", Distance, "20", "set Block height to 32.5", "32.5"},
      {"Block/top Bore/floor", Distance, "12", "set Bore depth to 7", "7"},
      {"Block/side4 Bore/wall", Distance, "20"},
      {"Bore/wall Drill/wall", Distance, "60"},
      {"Key/side1 Key/side3", Distance, "8"},
      {"Key/side2 Key/side4", Overall, "28", "set Key width to 10", "30"},
      {"Block/top+side1", Distance, "100", "set Block length to 110", "110"},
      {"Block/top+side1 Block/top+side3", Distance, "60"},
      {"Block/top+side1+side2 Block/top+side3+side4", Distance, "116.62"},
      {"Block/top+side1+side2 Block/top+side3+side4", {.definition = {.measuringMode = QORDrwDimHorizontal}}, "100"},
      {"Bore/wall", Diameter, "Ø10", "set Bore diameter to 12", "Ø12"},
      {"Bore/wall", Radius, "R5"},
      {"Block/top Block/bottom", Distance, "20", "split Block/top\nset Block height to 25", "25"},
  };
  MeasureAll("Plate", sizes);
}

TEST_F(Dimensions, MeasurePatternsChamfersAndFillets) {
  // The two angles between the same faces belong to different sectors and add up to 180: 135 by
  // default and 45 in sector 1. The prefix of a pattern is the number of holes in the support,
  // hence 4x for all of them and 2x for a pair taken from the same pattern.
  const std::initializer_list<Size> sizes = {
      {"Bolt/wall Bolts/3/wall", Distance, "60"},
      {"Sunk/sink", Angle, "90°"},
      {"Break/flat Base/top", Angle, "135°"},
      {"Break/flat Base/top", Angle.With(&Wish::definition, QORDimDefinition{.angleSector = 1}), "45°"},
      {"Break/flat Base/top Base/side1", Chamfer, "2 x 45°", "set Break length to 3", "3 x 45°"},
      {"Round/round", Radius, "R3", "set Round radius to 4", "R4"},
      {Bolts, Diameter, "4x Ø6.6", "set Bolt diameter to 9", "4x Ø9"},
      {"Bolt/wall Bolts/2/wall", Diameter, "2x Ø6.6"},
  };
  MeasureAll("Bracket", sizes);
}

TEST_F(Dimensions, MeasureTurnedShapesAndWireframe) {
  // The type decides which circle of the ring is measured: the oriented type keeps Ø22, the
  // associated type gives Ø2 for the section. The collar is 10 high, so setting it to 12 brings
  // its top 2 nearer to the gauge plane and 60 becomes 58. The arc length 31.42 is 10 times π,
  // rounded to two decimals.
  const std::initializer_list<Size> sizes = {
      {"Collar/wall+top", Diameter, "Ø40"},
      {"Stud/wall+bottom", {.allowed = QORRawCollint{QORDrwDimLengthOfArc}}, "31.42"},
      {"Ball/wall", Diameter, "SØ16", "set Ball diameter to 18", "SØ18"},
      {"Ball/wall Collar/top", Distance, "16"},
      {"Ring/wall", Diameter, "Ø22"},
      {"Ring/wall", Diameter.With(&Wish::type, QORZEQOrientedLinearDimension), "Ø22"},
      {"Ring/wall", Diameter.With(&Wish::type, QORZEQAssociatedLinearDimension), "Ø2"},
      {"Taper/wall", Angle, "22.62°"},
      {"Lead/flat Stud/wall Stud/top", Chamfer, "1 x 45°"},
      {"Gauge Collar/top", Distance, "60", "set Collar height to 12", "58"},
      {"Centre Collar/top", Distance, "25"},
      {"Axis Pin/wall", Distance, "15"},
  };
  MeasureAll("Spindle", sizes);
}

TEST_F(Dimensions, MeasureGeometryInInstances) {
  // Moving an instance changes distances between instances but no size within one: the hole stays
  // Ø10. The holes are 50 apart in one direction and 10 in the other, giving the root of 2600, or
  // 50.99; moving Plate.2 by 10 removes the offset and leaves 50. Likewise 80 + 40 = 120 and 200 +
  // 5 = 205.
  const std::initializer_list<Size> sizes = {
      {"Plate.2/Block/side2 Plate.2/Block/side4", Distance, "100"},
      {"Plate.2/Bore/wall", Diameter, "Ø10", "move instance Plate.2 by 5 0 0", "Ø10"},
      {"Plate.1/Block/top Plate.2/Block/bottom", Distance, "80", "move instance Plate.2 by 0 0 40", "120"},
      {"Plate.1/Bore/wall Plate.2/Bore/wall", Distance, "50.99", "move instance Plate.2 by 0 10 0", "50"},
      {"Plate.1/Block/side1 Plate.2/Block/side1", Angle, "90°"},
      {"Spindle.1/Axis Plate.1/Block/side4", Distance, "200", "move instance Spindle.1 by 5 0 0", "205"},
  };
  MeasureAll("Rig", sizes);
}

TEST_F(Dimensions, OnlyASemanticLengthThatIsMovedToASlotIsRedrawnOverItsEnds) {
  Play("open Plate");
  for (const bool semantic : {false, true}) {
    // Drawn on the slot from the start, the length runs between the end centres and stays 20 when
    // redrawn, for both kinds.
    const QORIZEQ_var dimension = DimensionOn("Key/side2 Key/side4", Distance.With(&Wish::semantic, semantic));
    EXPECT_EQ(TextOf(dimension), "20");
    Services().ReplaceDraftingDimensionWithNewTTRS(dimension, true);
    EXPECT_EQ(TextOf(dimension), "20");

    const QORIZEQ_var moved = DimensionOn("Bore/wall Drill/wall", Distance.With(&Wish::semantic, semantic));
    // Only the support is exchanged here; the drawing still measures the two holes until the
    // redraw. The redraw then gives 20 + 8 = 28 over the ends for a semantic dimension and 20
    // between the centres for the other. This differs from the case above, so the result depends
    // on where the dimension came from.
    moved->SetTTRSList(QORCreateQORITTRSList({SupportOn("Key/side2 Key/side4")}));
    Services().ReplaceDraftingDimensionWithNewTTRS(moved, true);
    EXPECT_EQ(TextOf(moved), semantic ? "28" : "20");
  }
}

TEST_F(Dimensions, ADistanceEndsOnTheOutlineThatWasPickedAlsoWhenRedrawn) {
  Play("open Plate");
  const QORITTRS_var whole = SupportOn("Block/side4 Bore/wall");
  // Gives the services a working view. Its plane is read next, because picked points are handed
  // over in the coordinates of that plane.
  TurnTo(whole);
  const QORIView_var view = WorkingView();
  QORMathPlane plane;
  Ask(view, &QORIView::GetGeometry)->GetPlane(&plane);
  // The hole has its centre 20 from the side and a radius of 5. A pick at 15 means the near
  // outline, 20 - 5, and a pick at 25 the far one, 20 + 5.
  const struct {
    double pickedX;
    bool holeFirst;
    const char* text;
  } cases[] = {{15, false, "15"}, {25, false, "25"}, {15, true, "15"}, {25, true, "25"}};
  for (const auto& [pickedX, holeFirst, text] : cases) {
    SCOPED_TRACE(host::Concat(pickedX, holeFirst ? " hole first" : ""));
    Services services;
    QORZEQAnn3D2DSelection_var side, hole;
    services.CreateSelectionFromTTRS(whole, 1, {}, view, plane, QORAnnOtherElement, side.Out(), 0);
    // Members of a support are counted from 1, so 2 is the hole. It is recorded with a point on
    // its outline and as an extremity; the side has neither, since a straight side has no near or
    // far end.
    services.CreateSelectionFromTTRS(whole, 2, plane.To2D(QORMathPoint(pickedX, 30, 20)), view, plane, QORAnnExtremity,
                                     hole.Out(), 0);
    // The same two records in either order must give the same distance, so the pick has to stay
    // with the hole and not with the first or second place.
    const QORListPtrQORAnnSelection records =
        holeFirst ? QORListPtrQORAnnSelection{hole, side} : QORListPtrQORAnnSelection{side, hole};
    const QORDimDefinition definition;
    QORIDrwDimDimension_var made;
    ASSERT_EQ(services.DimensionFactory(view, records, whole, false, {}, {}, &definition, QORDrwDimDistance, made.Out(),
                                        false),
              S_OK);
    EXPECT_EQ(TextOf(made), text);
    // The records are not passed again. The redraw has to find out from the dimension itself which
    // outline was meant, or it would fall back to another end.
    ASSERT_EQ(services.ReplaceDraftingDimensionWithNewTTRS(QORIZEQ_var(made), true), S_OK);
    EXPECT_EQ(TextOf(made), text);
  }
}

TEST_F(Dimensions, ADimensionOnLostGeometryKeepsItsValueAndTakesANewSupport) {
  Play("open Plate");
  const QORIZEQ_var dimension = DimensionOn("Bore/wall", Diameter);
  // Both supports are fetched while the hole still exists, so that the later comparisons have a
  // support that has truly lost its geometry.
  const QORITTRS_var lost = SupportOn("Bore/wall"), other = SupportOn("Drill/wall");
  Tolerate(MainValueOf(dimension), 0.1, -0.1);
  EXPECT_TRUE(Services().HaveSameGeometryForDftDimCreation(lost, lost, false));
  EXPECT_FALSE(Services().HaveSameGeometryForDftDimCreation(lost, other, false));
  Play("delete feature Bore");
  EXPECT_EQ(TextOf(dimension), "Ø10 ±0.1");
  // Once its geometry is gone, a support does not even count as equal to itself, so callers cannot
  // use this comparison as a plain identity test.
  EXPECT_FALSE(Services().HaveSameGeometryForDftDimCreation(lost, lost, false));

  // A redraw without geometry has to fail before it touches anything: the old drawing, its value
  // and its limits are still the only record of the size.
  const auto before = Dump();
  EXPECT_EQ(Services().ReplaceDraftingDimensionWithNewTTRS(dimension, true), E_FAIL);
  EXPECT_EQ(Dump(), before);

  // With false as the second argument the redraw leaves the former drawing in place, and the
  // handle kept here proves it. With true, as in the next test, the former drawing is deleted. The
  // limits move to the new drawing, so the new hole shows Ø8 ±0.1.
  const QORIDftAnnotation_var former = DrawingOf(dimension);
  dimension->SetTTRSList(QORCreateQORITTRSList({other}));
  ASSERT_EQ(Services().ReplaceDraftingDimensionWithNewTTRS(dimension, false), S_OK);
  EXPECT_EQ(TextOf(dimension), "Ø8 ±0.1");
  EXPECT_FALSE(former->IsNull());
}

TEST_F(Dimensions, ARedrawnDimensionKeepsTheTextThatStandsOnIt) {
  Play("open Plate");
  const QORIZEQ_var dimension = DimensionOn("Block/top+side1");
  // The command attaches the text to the dimension, which becomes its master. The redraw replaces
  // the drawing under that dimension, so the link must be carried over and the text must not move.
  Play("start ZEQTextWithoutLeader\n pick Dimension.1\n type coated into Text\n press OK");
  const std::string position = FactOf(Named("Text.1"), "position");
  const QORIDftAnnotation_var former = DrawingOf(dimension);
  ASSERT_EQ(Services().ReplaceDraftingDimensionWithNewTTRS(dimension, true), S_OK);
  EXPECT_TRUE(former->IsNull());
  Play("expect Text.1 master is Dimension.1\n expect Text.1 position is " + position);
  // Shows that the link is live and not just recorded: when the edge grows from 100 to 120, the
  // dimension moves and takes the text along.
  Play("set Block length to 120\n expect Dimension.1 value is 120");
  EXPECT_NE(FactOf(Named("Text.1"), "position"), position);
}

TEST_F(Dimensions, WhatHasNoSuchSizeIsRefusedAndLeavesNothing) {
  constexpr double Infinity = std::numeric_limits<double>::infinity();
  Play("open Spindle");
  // Each row is refused for its own reason: too few or too many elements, a type that does not
  // suit the geometry, an empty choice of representations, a mode that a diameter does not have,
  // or a number that is not finite in the location, the position or the direction. Some are
  // noticed late, after parts of the dimension exist, and those parts must be removed again.
  const struct {
    const char* geometry;
    Wish wish;
  } cases[] = {
      {"Collar/top", Distance},
      {"Centre", Distance.Semantic()},  // its substitute is drawn first
      {"Collar/top Collar/bottom", Diameter},
      {"Collar/wall", {.allowed = QORRawCollint()}},
      {"Collar/wall", Diameter.With(&Wish::definition, QORDimDefinition{.measuringMode = QORDrwDimVertical})},
      {"Collar/wall", Diameter.With(&Wish::definition, QORDimDefinition{.location = QORMathPoint2D(0, Infinity)})},
      {"Collar/wall", Diameter.With(&Wish::position, QORMathPoint(0, Infinity, 0))},
      {"Taper/wall", Diameter.With(&Wish::position, QORMathPoint(0, Infinity, 0))},
      {"Collar/top Collar/bottom",
       Distance.With(&Wish::definition,
                     QORDimDefinition{.measuringMode = QORDrwDimAlongDirection, .directionAngle = Infinity})},
      {"Collar/top Collar/bottom Stud/top", Distance},
      // The connectors and the substitutes are there when the set refuses the type.
      {"Collar/wall", Diameter.Semantic().With(&Wish::type, QORZEQUndefinedDimension)},
      {"Gauge Collar/top", Distance.Semantic().With(&Wish::subtype, static_cast<QORZEQLinearDimensionSubType>(99))},
  };
  // The support is fetched before the dump is taken, so that whatever fetching it adds to the
  // document is not blamed on the refused dimension. The loop below keeps the same order.
  const QORITTRS_var first = SupportOn("Collar/wall");
  const auto empty = Dump();
  EXPECT_FALSE(DimensionInView(first, Diameter)) << "there is no view yet";
  EXPECT_EQ(Dump(), empty);

  // From here on a view exists, so the rows are refused for their own reasons and not for the lack
  // of a view.
  TurnTo(first);
  for (const auto& [geometry, wish] : cases) {
    const QORITTRS_var ttrs = SupportOn(geometry);
    const auto before = Dump();
    EXPECT_FALSE(DimensionInView(ttrs, wish)) << geometry;
    EXPECT_EQ(Dump(), before) << geometry;
  }
}

TEST_F(Dimensions, MoreRecordsThanADimensionHasElementsAreRefused) {
  Play("open Bracket");
  const QORITTRS_var pattern = SupportOn(Bolts);
  TurnTo(pattern, Diameter);
  Services services;
  QORListPtrQORAnnSelection records;
  // Members are counted from 1. Each record stands for one hole of the pattern, and together they
  // are more than a distance can use.
  for (int member = 1; member <= 4; ++member) {
    QORZEQAnn3D2DSelection_var record;
    ASSERT_EQ(services.CreateSelectionFromTTRS(pattern, member, {}, nullptr, {}, QORAnnOtherElement, record.Out(), 0),
              S_OK);
    records.Append(record);
  }
  // Taken before the connectors are made, so the equal dump at the end shows that the failed
  // creation also removes connectors which the caller had made earlier and passed in.
  const auto before = Dump();
  const auto connectors = QORNew<QORIUnknownListImpl>();
  ASSERT_EQ(services.CreateConnectors(WorkingView(), records, connectors), S_OK);
  EXPECT_EQ(ItemsOf(connectors).size(), 4);
  // The face stands in the same list as the connectors but belongs to the model. If the clean-up
  // deleted whatever it finds in the list, the face would be gone and the dumps would differ.
  connectors->Add(4, Named("Base/top"));  // only connectors go with the failure
  const QORDimDefinition definition;
  QORIDrwDimDimension_var made;
  EXPECT_EQ(
      Services::CreateDftDimension(WorkingView(), records, connectors, QORDrwDimDistance, &definition, made.Out()),
      E_FAIL);
  EXPECT_EQ(Dump(), before);
}

TEST_F(Dimensions, AConvertedDimensionOutlivesItsSource) {
  Play("open Spindle");
  const struct {
    const char* geometry;
    Wish wish;
    const char* text;
    QORZEQDimensionType type;
    QORZEQLinearDimensionSubType subtype;
  } cases[] = {
      {"Collar/top Collar/bottom", Distance, "10", QORZEQLinearDimension, QORZEQDistanceSubType},
      {"Journal/wall", Diameter, "Ø20", QORZEQLinearDimension, QORZEQDiameterSubType},
      {"Ball/wall", Radius, "SR8", QORZEQLinearDimension, QORZEQRadiusSubType},
      {"Ring/wall", Radius.With(&Wish::type, QORZEQAssociatedLinearDimension), "R1", QORZEQAssociatedLinearDimension,
       QORZEQRadiusSubType},
      {"Taper/wall", Angle, "22.62°", QORZEQAngularDimension, QORZEQDistanceSubType},
  };
  for (const auto& [geometry, wish, text, type, subtype] : cases) {
    SCOPED_TRACE(geometry);
    QORIZEQ_var dimension = DimensionOn(geometry, wish);
    // Position and depth get values that a new dimension would hardly have by itself, so the
    // results below show that they were carried over by the conversion.
    QORIDrwAnnotation_var(dimension)->SetPosition({33, 44});
    QORIZEQDrawable_var(dimension)->SetDepth(7);
    // Converts the current dimension, puts the result in its place and deletes the old one, which
    // the exchange returns. The text is read after the deletion, so a result that still leaned on
    // its source would show it. As the variable now holds the result, the next call converts that
    // one: ordinary to semantic, back again, then to basic.
    const auto replaceBy = [&](auto convert) {
      Services::DeleteDimension(std::exchange(dimension, Converted(convert, dimension)));
      return TextOf(dimension) + " at " + FactOf(dimension, "position") + " " + FactOf(dimension, "depth");
    };

    ASSERT_EQ(replaceBy(&Services::CreateSemanticFromNonSemantic), host::Concat(text, " at 33 44 7"));
    // The type and subtype are read from the semantic stage, where they are stored as attributes.
    // The angle has no subtype of its own and is expected to report the distance subtype.
    const QORISpecAttrAccess_var attributes = dimension;
    EXPECT_EQ(attributes->GetInteger(attributes->GetAttributeKey("DimensionType")), type);
    EXPECT_EQ(attributes->GetInteger(attributes->GetAttributeKey("LinearDimSubType")), subtype);
    ASSERT_EQ(replaceBy(&Services::CreateNonSemanticFromSemantic), host::Concat(text, " at 33 44 7"));
    EXPECT_TRUE(Is<QORIZEQNonSemanticDimension>(dimension));
    EXPECT_EQ(replaceBy(&Services::CreateBasicFromNonSemantic), host::Concat("[", text, "] at 33 44 7"));
  }
}

TEST_F(Dimensions, AConversionKeepsTheLimitsAndWhatDrivesTheSize) {
  Play("open Plate");
  const QORIZEQ_var source = DimensionOn("Bore/wall", Diameter);
  Tolerate(MainValueOf(source), 0.2, -0.1);
  const QORIZEQ_var semantic = Converted(&Services::CreateSemanticFromNonSemantic, source);
  const QORIZEQ_var basic = Converted(&Services::CreateBasicFromNonSemantic, source);
  // Without this the text could simply be a copy of the old one. After regenerating, the limits
  // have to be part of the semantic dimension itself.
  QORIZEQRegenerate_var(semantic)->Regenerate();
  EXPECT_EQ(TextOf(semantic), "Ø10 +0.2/-0.1");
  // A basic dimension is framed and drops the limits, while the source keeps them: a conversion
  // works on a copy.
  EXPECT_EQ(TextOf(basic), "[Ø10]");
  EXPECT_EQ(TextOf(source), "Ø10 +0.2/-0.1");

  // Asks the semantic dimension which feature controls its size. The support alone is a hole wall;
  // the answer has to be the feature Bore, whose diameter can be edited.
  QORListValQORISpecObject_var parameters;
  QORISpecObject_var feature;
  QORIZEQGenerativeParameters_var(semantic)->GetParameters(&parameters, feature.Out());
  EXPECT_EQ(feature, Named("Bore"));
}

TEST_F(Dimensions, AConversionThatFailsLeavesNothing) {
  Play("open Plate");
  // Two sources that cannot be converted: the length of a single edge, which has no semantic form
  // here, and a dimension without a drawing, which has nothing to copy. Both are made before the
  // dump.
  const QORIZEQ_var edgeLength = DimensionOn("Block/top+side1");
  QORIZEQ_var undrawn;
  Services().CreateDimensionWithoutAnnotation(nullptr, nullptr, SupportOn("Bore/wall"), false, {}, {}, undrawn.Out());
  const auto before = Dump();
  EXPECT_FALSE(Converted(&Services::CreateSemanticFromNonSemantic, edgeLength));
  for (const auto convert : {&Services::CreateSemanticFromNonSemantic, &Services::CreateNonSemanticFromSemantic,
                             &Services::CreateBasicFromNonSemantic}) {
    EXPECT_FALSE(Converted(convert, undrawn));
    EXPECT_FALSE(Converted(convert, nullptr));
    // A missing place for the result is refused as well. The source is valid for some of these
    // conversions, so a result made before that check would remain in the document and show in the
    // final dump.
    EXPECT_EQ(convert(edgeLength, nullptr), E_FAIL);
  }
  EXPECT_EQ(Dump(), before);
}

TEST_F(Dimensions, ASubstituteGoesWithTheLastDimensionDrawnOnIt) {
  Play("open Bracket");
  // A semantic radius on a fillet is drawn on a substitute in the sketch, the ordinary one on the
  // fillet itself. The two flags tell them apart, and the ordinary dimension adds nothing to the
  // count below.
  const QORIZEQ_var semantic = DimensionOn("Round/round", Radius.Semantic());
  bool onSketch = false;
  Services::IsDimensionOnSketchElement(DimensionOn("Round/round", Radius), &onSketch);
  EXPECT_FALSE(onSketch);
  Services::IsDimensionOnSketchElement(semantic, &onSketch);
  EXPECT_TRUE(onSketch);

  // The redraw must not leave a second substitute behind. The copy then shares the one that
  // remains, so deleting the source keeps the count at 1 and deleting the copy, the last user,
  // brings it to 0.
  Services().ReplaceDraftingDimensionWithNewTTRS(semantic, true);
  const QORIZEQ_var copy = Converted(&Services::CreateNonSemanticFromSemantic, semantic);
  Services::DeleteDimension(semantic);
  EXPECT_EQ(SketchedInView(), 1);
  EXPECT_EQ(TextOf(copy), "R3");
  Services::DeleteDimension(copy);
  EXPECT_EQ(SketchedInView(), 0);
}

TEST_F(Dimensions, ARespecifiedSupportIsMeasuredAsWhatItWasDeclared) {
  Play("open Plate");
  // Gives a support a declared size or place that differs from its geometry. The mode is switched
  // to the mathematical definition before the value is written, and the update at the end lets
  // dimensions already drawn take up the new value. Values are in metres while dimensions show
  // millimetres: 0.011 reads as 11.
  const auto declare = [](const char* geometry, int index, double metres) {
    const QORITTRS_var ttrs = SupportOn(geometry);
    QORITTRSFactory_var(QORDocument::Of(ttrs)->Container())->PrepareRespecification(ttrs, false);
    const QORITTRSCanonicityRespec_var respecified = ttrs;
    QORIVbeParm_var parameter;
    respecified->GetParameter(index, parameter.Out());
    respecified->SetMode(QORITTRSCanonicityRespec::ByMathematics);
    host::WriteReal(*host::Feature::Of(parameter), metres);
    host::Feature::UpdateChanged();
  };
  declare("Bore/wall", QORITTRSCanonicityRespec::Size, 0.011);
  const QORIZEQ_var endOn = DimensionOn("Bore/wall", Diameter.Semantic());
  EXPECT_EQ(TextOf(endOn), "Ø11");
  declare("Bore/wall", QORITTRSCanonicityRespec::Size, 0.0115);
  EXPECT_EQ(TextOf(endOn), "Ø11.5");

  // One end on a substitute, the other on the face itself.
  declare("Block/top", QORITTRSCanonicityRespec::Origin + 2, 0.021);
  EXPECT_EQ(TextOf(DimensionOn("Block/top Block/bottom", Distance.Semantic())), "21");
  EXPECT_EQ(TextOf(DimensionOn("Bore/wall", Diameter.Semantic())), "Ø11.5") << "seen from the side";
  // An ordinary dimension measures the real wall and ignores the declaration, so the same support
  // shows Ø10 here and Ø11.5 above.
  EXPECT_EQ(TextOf(DimensionOn("Bore/wall", Diameter)), "Ø10");
}

TEST_F(Dimensions, InsertedGeometryIsMeasuredOnSubstitutes) {
  // The rows below hold references to these types. Being static, the types outlive the elements
  // made from them in this test body.
  static const host::LateType point{{.name = "InsPoint", .base = &host::ElementType}},
      line{{.name = "InsLine", .base = &host::ElementType}}, circle{{.name = "InsCircle", .base = &host::ElementType}},
      sphere{{.name = "InsSphere", .base = &host::ElementType}},
      cylinder{{.name = "InsCylinder", .base = &host::ElementType}},
      cone{{.name = "InsCone", .base = &host::ElementType}}, plane{{.name = "InsPlane", .base = &host::ElementType}};
  const struct {
    const host::LateType& type;
    const char *shapedLike, *from;
    Wish wish;
    const char* text;
  } cases[] = {
      {point, "Centre", "Collar/top", Distance, "25"}, {line, "Axis", "Collar/top", Angle, "90°"},
      {plane, "Gauge", "Collar/top", Distance, "60"},  {circle, "Collar/wall+top", nullptr, Diameter, "Ø40"},
      {sphere, "Ball/wall", nullptr, Radius, "SR8"},   {cylinder, "Journal/wall", nullptr, Diameter, "Ø20"},
      {cone, "Taper/wall", nullptr, Angle, "22.62°"},
  };
  Play("open Spindle");
  QORDocument& document = *QORDocument::Of(Named("Collar"));
  for (const auto& [type, shapedLike, from, wish, text] : cases) {
    SCOPED_TRACE(shapedLike);
    // Takes back the element, the support and the drawing of each row, so that the single
    // substitute counted at its end is its own.
    const QORAttempt takenBack;
    host::Features elements{&host::Feature::Create(document, type)};
    // The new element borrows the shape of a known one and differs in its type alone, so the
    // expected text is the one the known geometry has.
    elements[0]->Set(host::element::Geometry, *host::ShapeOf(host::Feature::Of(Named(shapedLike))));
    // The slot changes its meaning: first it holds the element, from here on the support made for
    // it. That support is the first end of the pair built below, or the whole support when the row
    // has no second end.
    elements[0] = host::FindOrMakeTTRS(document, elements);
    QORITTRSFactory_var(document.Container())->PrepareRespecification(QORITTRS_var(elements[0]), false);
    if (from) elements.push_back(host::Feature::Of(SupportOn(from)));
    const QORITTRS_var ttrs = from ? host::FindOrMakeTTRS(document, elements) : elements[0];
    TurnTo(ttrs, wish);
    EXPECT_EQ(TextOf(DimensionInView(ttrs, wish.Semantic())), text);
    // Holds for the pairs too: just the inserted end needs a substitute, while the other is
    // measured on its own face.
    EXPECT_EQ(SketchedInView(), 1);
  }
}

TEST_F(Dimensions, DimensionsOnSketchElementsFollowThem) {
  Play("open Plate");
  const QORITTRS_var ttrs = SupportOn("Bore/wall");
  TurnTo(ttrs, Diameter);
  // Keeps the sketch open for editing while elements are added to it; it lives until the end of
  // the test.
  const QORSketchEdition sketch(Ask(WorkingView(), &QORIView::GetSketch));
  QORI2DCurve_var base, slope, circle;
  QORI2DPoint_var point;
  sketch->CreateLine({0, 0}, {30, 0}, base.Out());
  sketch->CreateLine({0, 0}, {10, 10}, slope.Out());
  sketch->CreateCircle({5, 12}, 4, circle.Out());
  sketch->CreatePoint({3, 7}, point.Out());
  // Passes the hole wall as support for every dimension, whatever the elements are. A text such as
  // 30 or 45° can therefore come from the sketch elements alone. A refusal is seen as a null
  // result.
  const auto dimensionOn = [&](const QORListValQORBaseUnknown_var& elements, const Wish& wish = {}) {
    QORIZEQ_var made;
    Services().CreateDimensionOnSketchElements(ttrs, &elements, WorkingView(), &wish.definition,
                                               wish.allowed ? &*wish.allowed : nullptr, wish.semantic, wish.type,
                                               wish.subtype, made.Out());
    return made;
  };

  EXPECT_EQ(TextOf(dimensionOn({base})), "30");
  EXPECT_EQ(TextOf(dimensionOn({base, slope})), "45°");
  EXPECT_EQ(TextOf(dimensionOn({circle})), "Ø8");
  EXPECT_EQ(TextOf(dimensionOn({circle}, Radius.Semantic())), "R4");
  // The distance from a line to a circle ends at the centre, which lies at a height of 12, and not
  // at the outline 4 nearer or farther.
  EXPECT_EQ(TextOf(dimensionOn({base, circle})), "12");
  // The arc is made with 7 and shows 7 as its length, which is what a radius of 7 gives over an
  // angle of one radian.
  const QORBaseUnknown_var radian = QORZEQSubstituteSketch(WorkingView(), {}).CreateArcOfCircleInSketch({}, 7, true);
  EXPECT_EQ(TextOf(dimensionOn({radian}, {.allowed = QORRawCollint{QORDrwDimLengthOfArc}})), "7");
  const QORIZEQ_var height = dimensionOn({base, point});
  point->SetCoordinates({3, 9});
  // Moving the point does not redraw by itself. The update passes the change on, and the height
  // goes from 7 to 9.
  host::Feature::UpdateChanged();
  EXPECT_EQ(TextOf(height), "9");
  Services::DeleteDimension(height);
  EXPECT_FALSE(point->IsNull()) << "it is no substitute";

  // Three elements, a lone point, an empty list and an undefined type are each refused. The last
  // one asks for a semantic dimension, so what was prepared for it has to be removed too.
  const auto before = Dump();
  EXPECT_FALSE(dimensionOn({base, slope, circle}));
  EXPECT_FALSE(dimensionOn({point}));
  EXPECT_FALSE(dimensionOn(QORListValQORBaseUnknown_var()));
  EXPECT_FALSE(dimensionOn({base}, Distance.Semantic().With(&Wish::type, QORZEQUndefinedDimension)));
  EXPECT_EQ(Dump(), before);
}

TEST_F(Dimensions, TheLookIsCopiedAsFarAsItFits) {
  Play("open Plate");
  const QORIZEQ_var source = DimensionOn("Bore/wall", Diameter);
  const QORIDrwDimValue_var value = Ask(source, &QORIDrwDimDimension::GetValue);
  TextsOf(QORIDrwDimDimension_var(source))->SetAssociatedTexts({"2x ", " THRU"});
  // The precision is a rounding step. The target has a radius of 4, and the nearest multiple of 3
  // is 3, which is why it reads R3 after the copy and R4 again once the plain look is copied over
  // it.
  Ask(MainValueOf(source), &QORIDrwDimValueComponent::GetFormat)->SetPrecision(3);
  const QORIDrwDimTolerance_var fit = Ask(MainValueOf(source), &QORIDrwDimValueComponent::GetTolerance);
  fit->SetName(QORIDrwDimTolerance::AlphanumericName);
  QORIDrwDimToleranceAlphaNum_var(fit)->SetTexts("H7", "");
  // Gives the source a dual value as well. Its tolerance never shows in the text compared below
  // and is therefore read back directly.
  Tolerate(Ask(value, &QORIDrwDimValue::CreateDualValue), 0.25, 0);
  Ask(value, &QORIDrwDimSettings::GetSubComponent)->SetDouble(2, 1.5);
  Ask(source, &QORIDrwDimDimension::GetSettings)->SetInteger(1, 6);
  const QORIZEQ_var plain = DimensionOn("Drill/wall", Radius);

  // Tries the two switches in all four combinations, with a new target each time. The shown text
  // is the same for all; the switches matter for the settings read further down.
  for (const bool full : {false, true})
    for (const bool semantic : {false, true}) {
      const QORIZEQ_var target = DimensionOn("Drill/wall", Radius);
      ASSERT_EQ(Services::CopyDraftingDimensionProperties(DrawingOf(source), false, DrawingOf(target), semantic, full),
                S_OK);
      EXPECT_EQ(TextOf(target), "2x R3 H7 THRU");
      const QORIDrwDimValue_var copied = Ask(target, &QORIDrwDimDimension::GetValue);
      // Preset, because a setting that was not copied may leave its variable untouched.
      double upper = 0, lower = 0, ofSubComponent = 0;
      int ofDimension = 0;
      Ask(Ask(copied, &QORIDrwDimValue::GetDualValue), &QORIDrwDimValueComponent::GetTolerance)
          ->GetValues(&upper, &lower);
      Ask(copied, &QORIDrwDimSettings::GetSubComponent)->GetDouble(2, &ofSubComponent);
      Ask(target, &QORIDrwDimDimension::GetSettings)->GetInteger(1, &ofDimension);
      // The limit of the dual value is always copied. The setting of the sub-component is left out
      // for a semantic target, and the setting of the dimension itself is copied only with the
      // full flag; otherwise it reads -1.
      EXPECT_EQ(std::tuple(upper, ofSubComponent, ofDimension), std::tuple(0.25, semantic ? 0 : 1.5, full ? 6 : -1));

      Services::CopyDraftingDimensionProperties(DrawingOf(plain), false, DrawingOf(target), false, false);
      EXPECT_EQ(TextOf(target), "R4") << "a source without tolerance takes it away";
    }

  // A text is an annotation but no dimension, so there is nothing to receive the look and the call
  // has to fail.
  QORIDrwText_var text;
  QORIDrwAnnotationFactory_var(WorkingView())->CreateText(text.Out());
  EXPECT_EQ(
      Services::CopyDraftingDimensionProperties(DrawingOf(source), false, QORIDftAnnotation_var(text), false, false),
      E_FAIL);
}

TEST_F(Dimensions, TheSearchActivatesAViewThatSuitsAndCanGoBack) {
  Play("open Plate");
  // One object serves the whole test, because it remembers which view was active before the search
  // changed it.
  Services services;
  // Searches with a dimension that has no drawing, since its support is enough to choose a view.
  // The answer is the name of the view followed by what had to be done for it, for example "View.1
  // created".
  const auto search = [&](const char* geometry) {
    QORIZEQ_var trial;
    QORIZEQView_var view;
    bool created = false, activated = false;
    services.CreateDimensionWithoutAnnotation(nullptr, nullptr, SupportOn(geometry), false, {}, {}, trial.Out());
    services.SearchConvenientView(trial, view.Out(), &created, &activated, true);
    return host::Concat(player::NameOf(view), created ? " created" : "", activated ? " activated" : "");
  };
  // Restoring when nothing has been changed yet succeeds and does nothing harmful to the searches
  // that follow.
  EXPECT_EQ(services.RestoreActiveView(), S_OK);
  EXPECT_EQ(search("Block/side2 Block/side4"), "View.1 created");
  EXPECT_EQ(search("Block/side1 Block/side3"), "View.1");
  // Forces a height into a view that looks along it. The dimension exists but cannot be read
  // there, and the check reports this by its result and by the flag.
  const QORIZEQ_var unreadable = DimensionInView(SupportOn("Block/top Block/bottom"));
  bool valid = false;
  EXPECT_EQ(Services::CheckAnnotationPlane(unreadable, &valid, false), E_FAIL);
  EXPECT_FALSE(valid);
  // The top lies at 20 and the floor of the hole 12 below it, at 8. The depth of 14 is halfway
  // between them, where the dimension meets the hole although the plane of the view does not.
  EXPECT_EQ(FactOf(DimensionInView(SupportOn("Bore/wall"), Diameter), "depth"), "14") << "the plane misses the hole";

  // The existing view does not suit a height, so a second one is made and becomes the active one.
  // Restoring brings back the first.
  EXPECT_EQ(search("Block/top Block/bottom"), "View.2 created activated");
  Play("expect Set.1 active view is View.2");
  services.RestoreActiveView();
  Play("expect Set.1 active view is View.1");
}

TEST_F(Dimensions, ASupportIsRebuiltOnNewGeometryAfterItsModel) {
  Play("open Bracket");
  // Builds a support from names alone, the way a selection would, with the model as an optional
  // pattern for how to combine them. A failure is seen as a null result.
  const auto rebuilt = [](const char* model, const std::string& geometry) {
    QORSO selection;
    for (const std::string& name : host::Split(geometry, " ")) selection.AddElement(player::Find(name));
    QORITTRS_var ttrs;
    Services().CreateTTRSWithPattern(&selection, model ? SupportOn(model) : nullptr, ttrs.Out());
    return ttrs;
  };
  const char* const three = "Bolts/2/wall Bolts/3/wall Bolts/4/wall";
  // The comparison is by identity: rebuilding on geometry that has a support must yield that very
  // support and no duplicate.
  EXPECT_EQ(rebuilt("Bolt/wall Tapped/wall", three), SupportOn(three));
  EXPECT_EQ(rebuilt(nullptr, three), SupportOn(three));
  EXPECT_EQ(rebuilt("Bolt/wall", "Tapped/wall"), SupportOn("Tapped/wall"));
  const auto before = Dump();
  EXPECT_FALSE(rebuilt("Bolt/wall Tapped/wall", "Seat/wall"));
  EXPECT_FALSE(rebuilt("Bolt/wall", "Seat/wall Sunk/wall"));
  EXPECT_EQ(Dump(), before);
}

TEST_F(Dimensions, TheEndsOfASlotArePickedOneRadiusFurtherOutEach) {
  Play("open Plate");
  QORListValQORBaseUnknown_var elements;
  std::vector<QORMathPoint2D> points;
  // A variable and not a constant, because the call can change it; the second call below continues
  // with what the first one left there.
  int mode = Services::OnGeometry;
  Services().GetSelectedElementsFromTTRS(SupportOn("Key/side2 Key/side4"), false, nullptr, {}, elements, points, mode,
                                         nullptr);
  ASSERT_EQ(points.size(), 2);
  // The end centres are 20 apart and the radius is 4, so points on the far ends are 4 + 20 + 4 =
  // 28 apart.
  EXPECT_NEAR(points[0].DistanceTo(points[1]), 28, 1e-9);

  elements = {SupportOn("Bore/wall")};
  // One point at the centre of the hole goes in and two on opposite sides of its wall come out, 10
  // apart as its diameter.
  points = {{20, 30}};
  ASSERT_EQ(Services().DuplicateSelectedElementsForPQNGeometry(nullptr, {}, elements, points, mode), S_OK);
  ASSERT_EQ(points.size(), 2);
  EXPECT_NEAR(points[0].DistanceTo(points[1]), 10, 1e-9);
}

TEST_F(Dimensions, ARecordKnowsTheInstanceOfItsGeometry) {
  Play("open Rig");
  const QORITTRS_var ttrs = SupportOn("Plate.2/Bore/wall");
  TurnTo(ttrs, Diameter);
  QORZEQAnn3D2DSelection_var record;
  ASSERT_EQ(Services().CreateSelectionFromTTRS(ttrs, 1, {1, 2}, nullptr, {}, QORAnnExtremity, record.Out(), 0), S_OK);
  // The copy is taken before the product is removed from the original. It must keep its product,
  // its element and its placement, 100 up for Plate.2, so the two records may not share them.
  const QORZEQAnn3D2DSelection_var copy = record->Copy();
  record->SetProduct(nullptr);
  EXPECT_FALSE(Ask(record, &QORZEQAnn3D2DSelection::GetProduct));
  EXPECT_EQ(Ask(copy, &QORZEQAnn3D2DSelection::GetProduct), Named("Plate.2"));
  EXPECT_EQ(Ask(copy, &QORZEQAnn3D2DSelection::GetSelectedElement), ttrs);
  EXPECT_NEAR(copy->GetAssemblyTransfo().GetVector().z, 100, 1e-9);

  Play("drop Plate.2/Bore/wall");
  // The handle still holds the earlier record when it is passed. A failed call has to leave it
  // empty, so that no one goes on with the old one.
  EXPECT_EQ(Services().CreateSelectionFromTTRS(ttrs, 1, {}, nullptr, {}, QORAnnExtremity, record.Out(), 0), E_FAIL);
  EXPECT_FALSE(record);
}

TEST_F(Dimensions, GeometryIsPlacedByItsInstanceUnlessAReferenceProductIsSet) {
  Play("open Rig");
  Services services;
  // Starts with a placement of 7 in each direction, a value no case expects, so a service that
  // succeeds without writing the placement is noticed.
  const auto placeOf = [&](QORITTRS* ttrs) {
    QORIProduct_var product;
    QORMathTransformation placement(QORMathVector(7, 7, 7));
    if (FAILED(services.GetProductOfGeometry(QORZEQDimensionSupports::GetRGEOfTTRSSupport(ttrs), product.Out(),
                                             &placement)))
      return std::string("refused");
    return host::Concat(player::NameOf(product), " at ", placement.GetVector().x);
  };
  QORBaseUnknown_var thread;
  const QORIXOVSet_var set = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet);
  QORService<QORIXOVGeometryFactory>()->CreateThread(SupportOn("Spindle.1/Stud/wall"), set, thread.Out());
  EXPECT_EQ(placeOf(SupportOn("Spindle.1/Stud/wall")), "Spindle.1 at 200");
  EXPECT_EQ(placeOf(SupportOn("Spindle.1/Origin")), "Spindle.1 at 0") << "an axis system has no topology to ask";
  // A thread added to the geometry belongs to the annotation set and not to the instance whose
  // wall it lies on, so it is placed by the root product.
  EXPECT_EQ(placeOf(FirstOf(Ask(thread, &QORIZEQTTRSComponent::GetTTRSList))), "Rig at 0");

  const QORMathTransformation moved(QORMathVector(3, 0, 0));
  // While a reference product is set, it answers for any geometry, here for a wall of another
  // instance, and with the placement that was passed. The setting stays in the object until two
  // null pointers clear it.
  services.SetReferenceProductContext(QORIProduct_var(Named("Plate.1")), &moved);
  EXPECT_EQ(placeOf(SupportOn("Spindle.1/Stud/wall")), "Plate.1 at 3");
  services.SetReferenceProductContext(nullptr, nullptr);
  EXPECT_EQ(placeOf(SupportOn("Spindle.1/Stud/wall")), "Spindle.1 at 200");
}

TEST_F(Dimensions, APathGetsTheProductsOfAnotherOneOnlyInAnAssembly) {
  Play("open Plate");
  // In a single part there are no products to take over, so the path keeps its one element and the
  // call still succeeds.
  QORPathElement path(Named("Bore"));
  EXPECT_EQ(Services::ModifyPathFromContext(player::Find("Block"), &path), S_OK);
  EXPECT_EQ(path.GetSize(), 1);
  Play("open Rig");
  // The result is E_FAIL, yet the path has gained the product in front of its leaf. Removing the
  // leaf leaves exactly the path to Plate.2, so the path and not the result code tells what
  // happened.
  EXPECT_EQ(Services::ModifyPathFromContext(player::Find("Plate.2/Block/top"), &path), E_FAIL);
  path.RemoveLeaf();
  EXPECT_TRUE(path == *player::Find("Plate.2"));
}

TEST_F(Dimensions, TheSwitchesOfTheServicesTakeEffect) {
  Play("open Bracket");
  const QORITTRS_var pattern = SupportOn(Bolts);
  TurnTo(pattern, Diameter);
  // Draws a new dimension on the pattern with the given object and returns the connector of its
  // second element, whose flag shows how it was resolved.
  const auto connectorMadeBy = [&](Services& services) {
    QORIDrwDimDimension_var made;
    services.SetResolModManufInProcess(false);
    services.CreateDimensionOnTTRS(pattern, nullptr, nullptr, QORAnnOtherElement, nullptr, nullptr, false, {}, {},
                                   made.Out());
    return host::Feature::Of(QORZEQDimensionTypes::ElementsOf(made)[1]);
  };
  Services services;
  EXPECT_TRUE(connectorMadeBy(services)->Get(host::dimend::ResolvedInWorkObject));
  // The same object is used before and after, so the variable has to be read during a call and not
  // once when the object is made.
  Play("variable XOV_IGNORE_IWO is 1");
  EXPECT_FALSE(connectorMadeBy(services)->Get(host::dimend::ResolvedInWorkObject));

  // Shares only its last hole with the pattern of four. The two supports count as different until
  // the object is told to go by the last member.
  const QORITTRS_var sameLast = SupportOn("Bolts/3/wall Bolts/4/wall");
  EXPECT_FALSE(services.HaveSameGeometryForDftDimCreation(pattern, sameLast, true));
  services.SetSelectLastTTRSForPattern(true);
  EXPECT_TRUE(services.HaveSameGeometryForDftDimCreation(pattern, sameLast, true));
}

TEST_F(Dimensions, TheExpertFindsTheSizeThatASupportHasByItself) {
  Play("open Spindle");
  const struct {
    const char* geometry;
    Wish wish;
    // Two numbers as stored in the attributes. A cylinder asked for as a distance ends as "1 1", a
    // diameter, so the expert corrects the subtype. Three pins have a size and two have none.
    const char* verdict;  // type and subtype afterwards
  } cases[] = {
      {"Collar/top Collar/bottom", Distance, "1 0"},
      {"Collar/top Stud/top", Distance, "no size"},
      {"Collar/top Stud/top", {.type = QORZEQOrientedLinearDimension}, "5 0"},
      {"Journal/wall", Distance, "1 1"},
      {"Pin/wall Pins/2/wall Pins/3/wall", Distance, "1 1"},
      {"Pin/wall Pins/2/wall", Distance, "no size"},
      {"Ring/wall", Radius, "3 2"},
      {"Taper/wall", Distance, "2 0"},
      {"Lead/flat Stud/wall Stud/top", Chamfer, "4 5"},
  };
  for (const auto& [geometry, wish, verdict] : cases) {
    const QORISpecAttrAccess_var dimension = DimensionOn(geometry, wish.Semantic());
    const auto expert = QORService<QORIZEQExpertValuateFromAnnot>();
    bool valuated = false, toleranced = false;
    expert->SetAnnotation(QORIZEQ_var(dimension));
    // Finding no size is not a failure: the call still succeeds and says so through the flag.
    ASSERT_EQ(expert->Valuate(&valuated, &toleranced), S_OK) << geometry;
    const auto integer = [&](const char* name) { return dimension->GetInteger(dimension->GetAttributeKey(name)); };
    EXPECT_EQ(valuated ? host::Concat(integer("DimensionType"), " ", integer("LinearDimSubType")) : "no size", verdict)
        << geometry;
  }

  // Returns the picked geometry in the order of the support, although a semantic dimension on a
  // plane is drawn on a substitute.
  QORIUnknownList_var elements;
  QORService<QORIZEQDimensionGeometry>()->GetGeometricElements(DimensionOn("Gauge Collar/top", Distance.Semantic()),
                                                               elements.Out());
  EXPECT_EQ(ItemsOf(elements), (std::vector{Named("Gauge"), Named("Collar/top")}));
}

TEST_F(Dimensions, OtherLibrariesReachTheServicesByName) {
  Play("open Plate");
  // Reached by the registered name through an interface, without the class that the other tests
  // use directly.
  const auto services = QORComponent<QORIZEQDimServices>("QORZEQDimensionServices");
  const QORITTRS_var ttrs = SupportOn("Bore/wall");
  TurnTo(ttrs, Diameter);
  QORIDrwDimDimension_var made;
  QORIZEQ_var basic;
  ASSERT_EQ(services->CreateDimensionOnTTRS(ttrs, nullptr, nullptr, QORAnnOtherElement, nullptr, nullptr, false, {}, {},
                                            made.Out()),
            S_OK);
  ASSERT_EQ(services->CreateBasicFromNonSemantic(QORIZEQ_var(made), basic.Out()), S_OK);
  services->DeleteDimension(made);
  EXPECT_EQ(TextOf(basic), "[Ø10]");
  // The source is deleted after the conversion, so the one annotation left is the basic dimension.
  Play("expect Set.1 annotations is 1");

  // The two permissions are independent: with this value the dimension may be edited but not
  // modified. A support and a null pointer get no permission at all.
  host::Feature::Of(basic)->Set(host::zeq::Permissions, host::zeq::MayEdit);
  EXPECT_EQ(std::pair(QORZEQModificationAllowed(basic), QORZEQEditionAllowed(basic)), std::pair(0, 1));
  EXPECT_EQ(std::pair(QORZEQEditionAllowed(ttrs), QORZEQEditionAllowed(nullptr)), std::pair(0, 0));
}

TEST_F(Dimensions, OtherLibrariesAreHandedDimensionCommands) {
  Play("open Plate");
  const auto services = QORComponent<QORIZEQCommandServices>("QORZEQCommandServices");
  const QORIZEQAdvDim_var dimension = DimensionOn("Bore/wall", Diameter.Semantic());
  QORSO selection;
  selection.AddElement(player::Find("Drill/wall"));
  QORCommand* command = nullptr;
  const auto createDiameter = [&](const QORSO* on) {
    return services->CreateDiameterDimCmd(&command, nullptr, on, nullptr, false, QORZEQLinearDimension,
                                          QORCommandModeExclusive);
  };
  // A missing selection is refused before anything is made, and the command pointer stays null.
  EXPECT_EQ(createDiameter(nullptr), E_FAIL);
  EXPECT_EQ(command, nullptr);
  // The command is allocated with the nothrow form, so a null pointer has to turn into a failed
  // result. The flag is spent by that allocation and must be set again for the other service
  // below.
  nextAllocationFails = true;
  EXPECT_EQ(createDiameter(&selection), E_FAIL);
  nextAllocationFails = true;
  EXPECT_EQ(services->CreateDimCmd(&command, dimension, QORCommandModeExclusive), E_FAIL);
  // Both the creation and the look at the command run inside one action of the engine. A failed
  // ASSERT leaves the lambda before the pointer is used, and a command of another class would
  // throw in the cast to a reference.
  host::TheEngine().Act([&] {
    ASSERT_EQ(createDiameter(&selection), S_OK);
    EXPECT_EQ(dynamic_cast<QORZEQDimCmd&>(*command).GetLinearDimensionSubType(), QORZEQDiameterSubType);
  });
  host::TheEngine().Act([&] {
    ASSERT_EQ(services->CreateDimCmd(&command, dimension, QORCommandModeExclusive), S_OK);
    // Opened on a dimension that exists, the command edits it and must not behave as if it were
    // making a new one.
    EXPECT_FALSE(dynamic_cast<QORZEQDimCmd&>(*command).IsInCreation());
  });
}

}  // namespace
