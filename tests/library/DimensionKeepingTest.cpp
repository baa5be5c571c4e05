// What a dimension must keep when it is converted, copied or redrawn, and where it may be made.

#include "QORIZEQFactoryElementary.h"
#include "annotation/Datum.h"
#include "annotation/DimensionLimits.h"
#include "annotation/Dimensions.h"
#include "annotation/SetStore.h"
#include "annotation/Tolerance.h"
#include "constructed/ConstructedGeometry.h"
#include "drafting/DimensionLook.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "support/Kinds.h"

namespace {

using namespace host;
using Services = QORZEQDimensionUIServices;

// Redraws the dimension if it can be redrawn, updates what has changed and returns the text
// without its quotes, so "Ø10" comes back as Ø10. The text must not be empty, because substr(1)
// would then throw.
std::string TextAfterRefresh(const QORIZEQ_var& dimension) {
  if (const QORIZEQRegenerate_var drawing = dimension) drawing->Regenerate();
  Feature::UpdateChanged();
  const std::string quoted = FactOf(dimension, "text");
  return quoted.substr(1, quoted.size() - 2);
}

using DimensionKeepingTest = HostTest;

TEST_F(DimensionKeepingTest, ADimensionJoinsTheSetOfItsView) {
  Play("open Plate\n run macro plate-sizes.macro");
  // A second set is needed for the check to mean something: with a single one, each dimension
  // would be in the right set by default.
  zeq::CreateSet(*Feature::Of(Named("Set.1"))->Father());
  Play(R"(script: factory = part.QORIAAnnotationSets.Item("Set.2").QORIAAnnotationFactory
          script: factory.CreateNonSemanticDimension2(part.QORIAUserSurfaces.Generate(reference("Bore/wall")), 1, 1))");
  const auto setOf = [](const char* name) { return Ask(Named(name), &QORIZEQ::GetSet); };
  // Dimension.4 comes from the factory of Set.2. The two sets have to differ, and each dimension
  // has to be in the set that owns its view.
  EXPECT_TRUE(setOf("Dimension.1") != setOf("Dimension.4"));
  for (const char* name : {"Dimension.1", "Dimension.4"})
    EXPECT_TRUE(setOf(name) == Ask(Ask(Named(name), &QORIZEQDrawable::GetView), &QORIZEQView::GetSet)) << name;
}

TEST_F(DimensionKeepingTest, TextualLimitsSurviveConversionAndCopy) {
  // Gives the bore numeric limits as well, so that the expected texts show the written limit in
  // place of +0.1/0.
  Play("open Plate\n tolerate Bore diameter from 0 to 0.1");
  for (const std::string limit : {"H7", "H7/g6", "10.2 MAX", "9.9 MIN"}) {
    const QORIZEQ_var source = DimensionOn("Bore/wall", Diameter),
                      other = DimensionOn("Bore/wall", Diameter.Semantic());
    const auto tolerance = Ask(Ask(Ask(source, &QORIDrwDimDimension::GetValue), &QORIDrwDimValue::GetMainValue),
                               &QORIDrwDimValueComponent::GetTolerance);
    tolerance->SetName(QORIDrwDimTolerance::AlphanumericName);
    QORIDrwDimToleranceAlphaNum_var(tolerance)->SetTexts(limit, "");
    QORIZEQ_var converted;
    // The limit travels in a chain, from source to converted and from there to other, so a loss in
    // the conversion would show in the copy too.
    ASSERT_EQ(Services::CreateSemanticFromNonSemantic(source, converted.Out()), S_OK);
    ASSERT_EQ(Services::CopyDimensionProperties(converted, other), S_OK);
    for (const QORIZEQ_var& each : {converted, other}) {
      // A class stands after the size, so H7 gives Ø10 H7. A single limit takes the place of the
      // size, so 10.2 MAX gives Ø10.2 MAX and not Ø10 10.2 MAX.
      EXPECT_EQ(TextAfterRefresh(each), (limit[0] == 'H' ? "Ø10 " : "Ø") + limit);
      EXPECT_EQ(Feature::Of(each)->Get(zeq::ValueType), limit[0] == 'H' ? QORZEQTabulatedClass : QORZEQSingleLimit);
    }
  }
}

TEST_F(DimensionKeepingTest, ACopiedGeneralToleranceGoesByTheSizeOfItsTarget) {
  Play("open Plate");
  const QORIZEQ_var source = DimensionOn("Bore/wall", Diameter.Semantic());
  const QORIZEQ_var target = DimensionOn("Block/side2 Block/side4", Wish().Semantic());
  QORIZEQSetServices_var(QORSetInWork())->PrepareGeneralTolerance(source);
  QORIZEQGeneralTolerance_var(source)->SetClass("ISO 2768-m");
  Feature::Of(source)->Set(zeq::ValueType, QORZEQGeneralTolerance);
  EXPECT_EQ(TextAfterRefresh(source), "Ø10 ±0.2");
  // What is carried over is the class and not the number: the same class gives ±0.2 for the
  // diameter of 10 and ±0.3 for the distance of 100.
  Services::CopyDimensionProperties(source, target);
  EXPECT_EQ(TextAfterRefresh(target), "100 ±0.3");
}

TEST_F(DimensionKeepingTest, ADimensionOfAProductIsDrivenUnlessItSpansTwoInstances) {
  Play("open Rig\n tolerate Plate.2/Bore diameter from 0 to 0.1\n move instance Plate.2 by 0 0 -100");
  EXPECT_EQ(TextAfterRefresh(DimensionOn("Plate.2/Bore/wall", Diameter.Semantic())), "Ø10 +0.1/0");
  // Counts the driving parameters of a new dimension between two faces. Both faces in Plate.2 give
  // exactly one; faces of two different instances must not be tied to a parameter of either.
  const auto isDriven = [](const char* faces) {
    return Feature::Of(DimensionOn(faces, Wish().Semantic()))->Items(zeq::DrivingParameters).size() == 1;
  };
  EXPECT_TRUE(isDriven("Plate.2/Block/top Plate.2/Block/bottom"));
  EXPECT_FALSE(isDriven("Plate.2/Block/top Plate.1/Block/bottom"));
}

TEST_F(DimensionKeepingTest, ARedrawnDimensionReadsTheSameAndStaysInPlace) {
  // Notes text and position, gives the dimension a new support and expects both to be unchanged
  // after an update. The assertions end this lambda alone, so the other cases of the test still
  // run.
  const auto expectSame = [](const QORIZEQ_var& dimension, const std::string& text) {
    ASSERT_EQ(TextAfterRefresh(dimension), text);
    const std::string before = FactOf(dimension, "text") + FactOf(dimension, "position");
    ASSERT_EQ(Services().ReplaceDraftingDimensionWithNewTTRS(dimension, true), S_OK);
    Feature::UpdateChanged();
    EXPECT_EQ(FactOf(dimension, "text") + FactOf(dimension, "position"), before);
  };
  Play("open Spindle\n look along 0 1 0 up 0 0 1");
  // On a cone the position decides where the diameter is taken: 10 from the axis at height 60
  // gives Ø20, and 8 at height 70 gives Ø16. A redraw that forgot the position would change the
  // reading.
  expectSame(DimensionOn("Taper/wall", Diameter.With(&Wish::position, QORMathPoint(10, 0, 60))), "Ø20");
  expectSame(DimensionOn("Taper/wall", Diameter.With(&Wish::position, QORMathPoint(8, 0, 70))), "Ø16");

  // Given the shaft, not its thread.
  QORBaseUnknown_var geometry;
  QORService<QORIXOVGeometryFactory>()->CreateThread(SupportOn("Stud/wall"), QORSetInWork(), geometry.Out());
  QORIZEQAdvDim_var diameter, depth;
  Services().CreateDiamThreadDim(QORIXOVGeometry_var(geometry), QORISpecObject_var(Named("Stud")), diameter.Out());
  Services().CreateDeptThreadDim(QORIXOVGeometry_var(geometry), QORISpecObject_var(Named("Stud")), depth.Out());
  // The services were given Stud, yet the parameter has to be found on its thread, Screw.
  EXPECT_EQ(FactOf(depth, "driven by"), "Screw depth");
  expectSame(diameter, "M10");

  Play("open Plate\n look along 0 0 -1");
  // The sides are 100 apart, and measuring along a direction at 60 degrees leaves 100 times cos
  // 60°, which is 50. The redraw has to keep mode and angle to arrive at the same number.
  expectSame(DimensionOn("Block/side2 Block/side4",
                         {.allowed = QORRawCollint{QORDrwDimDistanceMin},
                          .definition = {.measuringMode = QORDrwDimAlongDirection, .directionAngle = QORPI / 3}}),
             "50");
}

TEST_F(KindsTest, WhatACommandHasMadeReadsTheSameWhenRedrawnOrConverted) {
  // Puts text, place in space and dimension line into one string, so that a dimension that keeps
  // its number but shifts or turns is noticed too.
  const auto reading = [](const QORIZEQ_var& dimension) {
    return TextAfterRefresh(dimension) + " at " + FactOf(dimension, "place in space") + " along " +
           FactOf(dimension, "dimension line");
  };
  for (const AnnotationKind& kind : AnnotationKinds()) {
    if (kind.look != AnnotationKind::Dimension) continue;
    SCOPED_TRACE(kind.name);
    OpenPlate(kind.features);
    Play(Concat(kind.ground, "\n select nothing\n", kind.making));
    const QORIZEQ_var source = Named(kind.source);
    const std::string before = reading(source);
    QORIZEQ_var plain, semantic;
    EXPECT_EQ(Services::CreateNonSemanticFromSemantic(source, plain.Out()), S_OK);
    // The result isn't checked, because a kind may have no semantic form. The pointer then stays
    // empty and the comparison below falls back on plain.
    Services::CreateSemanticFromNonSemantic(plain, semantic.Out());
    EXPECT_EQ(Services().ReplaceDraftingDimensionWithNewTTRS(source, true), S_OK);
    EXPECT_EQ(reading(source), before);
    // The first round changes nothing and compares the fresh conversions. The second alters the
    // sizes, so source and conversions have to follow them alike.
    for (const char* change : {"", "set Block length to 120\n set Bore diameter to 12\n set Break length to 3"}) {
      Play(change);
      EXPECT_EQ(reading(plain), reading(source));
      EXPECT_EQ(reading(semantic ? semantic : plain), reading(source));
    }
    Play("close");
  }
}

TEST_F(DimensionKeepingTest, WhatBelongsToAnotherDocumentIsRefused) {
  Play("open Plate\n make datum A on Block/bottom as Foreign\n make tolerance parallelism 0.1 to A on Block/top");
  // Datum, frame and view are fetched while Plate is the document in work. Once Bracket is open,
  // the same lookups would search there.
  const QORIZEQDatum_var datum = Named("Foreign");
  const QORIZEQReferenceFrame_var frame = ItemsOf(Ask(QORSetInWork(), &QORIXOVSet::GetReferenceFrameList)).at(0);
  const QORIView_var view = Ask(Ask(datum, &QORIZEQDrawable::GetView), &QORIZEQView::GetDraftingView);
  Play("open Bracket");
  const QORIZEQ_var own = DimensionOn("Tapped/wall", Diameter);
  const QORITTRS_var face = SupportOn("Base/top"), wall = SupportOn("Tapped/wall");
  const QORIZEQFactoryElementary_var factory = QORSetInWork();

  // Taken after the dimension and supports of Bracket exist. Each call below mixes them with one
  // object from Plate, a datum, a frame or a view, and must fail without a trace in the dump.
  const auto before = Dump();
  QORIZEQ_var made;
  QORIDrwDimDimension_var dimension;
  QORIDftAnnotation_var drawing;
  EXPECT_EQ(factory->CreateDatumTarget(face, datum, made.Out()), E_FAIL);
  EXPECT_EQ(factory->CreateToleranceWithReferenceFrame(QORZEQParallelism, face, frame, made.Out()), E_FAIL);
  EXPECT_EQ(Services().CreateDimensionOnTTRS(wall, nullptr, view, QORAnnOtherElement, nullptr, nullptr, true,
                                             QORZEQLinearDimension, QORZEQDiameterSubType, dimension.Out()),
            E_FAIL);
  EXPECT_EQ(Services().CreateDraftingDimensionWithNewTTRSAndView(own, view, drawing.Out()), E_FAIL);
  EXPECT_EQ(Dump(), before);
}

}  // namespace
