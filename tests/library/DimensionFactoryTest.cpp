/*
 * Makes dimensions straight through the factories and services, with no command in between, and
 * compares what they read with tables of expected text. Names of faces become a selection or a
 * support, a factory call turns that into a dimension, and Reading reduces the result to one
 * string. Many test bodies run twice, in a part and in a turned instance of it, so they look up
 * their objects inside the body and not before it. Refusals are checked by the result, by the
 * output pointers staying empty and by a dump of the document that must not change.
 */
#include "QORIZEQDimFactoryAdvanced.h"
#include "QORIZEQFactoryElementary.h"
#include "annotation/FeatureDimensioning.h"
#include "constructed/ConstructedGeometry.h"
#include "geometry/SolidStore.h"
#include "model/Attempt.h"
#include "model/Document.h"
#include "parameters/Parameter.h"
#include "parameters/ParameterStore.h"
#include "player/parts/SampleParts.h"
#include "player/parts/Sizes.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"

using namespace host;

namespace {

constexpr auto Angular = QORZEQAngularDimension;
constexpr auto AsDistance = QORZEQDistanceSubType;
constexpr auto AsDiameter = QORZEQDiameterSubType;
constexpr auto AsRadius = QORZEQRadiusSubType;
constexpr auto Info = QORAnnOtherElement;

// What it reads, marked when it is non-semantic or lies in a view where it can't be read.
std::string Reading(QORBaseUnknown* dimension) {
  // The text arrives in quotes, so a suffix can't be taken for a part of it: a non-semantic
  // diameter of 20 in a readable view gives "Ø20" plain, with the quotes before the suffix. Where
  // no dimension was made, the tests expect the bare word refused.
  return Concat(FactOf(dimension, "text"), Is<QORIZEQNonSemanticDimension>(dimension) ? " plain" : "",
                FactOf(dimension, "readable") == "no" ? " askew" : "");
}

QORSO Selected(const std::string& names) {
  QORSO selection;
  // A space separates two names, so a name can't contain one. The elements are added in the order
  // in which they are written.
  for (const std::string& name : Split(names, " ")) selection.AddElement(player::Find(name));
  return selection;
}

struct DimensionFactoryTest : HostTest {
  // In the part alone, then in a turned and moved instance of it. Each time the documents begin as they were opened.
  static void InPartAndInInstance(const std::string& part, const std::function<void()>& test) {
    Play("open " + part);
    Undone(test, "in the part");
    // For Bracket this gives a product OfBracket with the instances First and Second. Second is
    // moved and turned by 70 degrees about a skew axis, so the coordinates of the part and of the
    // product differ and mixing them up can show in a reading.
    player::OpenSampleText(Concat("product Of", part, "\ninstance First of ", part, "\ninstance Second of ", part,
                                  " move 5 300 -40 turn 70 about 1 2 3"));
    // Must come before the test, whose names carry no instance: the same "Bolt/wall" has to be
    // found here as in the part alone.
    Play("work in Second");
    Undone(test, "in the instance");
  }

  static void Undone(const std::function<void()>& test, const char* where) {
    SCOPED_TRACE(where);
    // Lives until the function returns, so what the test keeps in its own local variables is
    // released before the attempt ends.
    const QORAttempt attempt;
    test();
  }

  static QORIXOVSet_var Set() { return Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet); }

  // As the generation of dimensions does it, for "Bore diameter".
  QORIZEQ_var Generate(const std::string& size) const {
    // The first space divides the feature from its size: "Sunk head diameter" is the size "head
    // diameter" of Sunk. Without a space, find gives npos, npos + 1 wraps to 0, and both parts
    // would be the whole string.
    const QORIZEQFeatureDimensioning_var feature = Named(size.substr(0, size.find(' ')));
    const QORISpecObject_var parameter = &player::SizeNamed(*Feature::Of(feature), size.substr(size.find(' ') + 1));
    QORSO paths;
    // Starting values for GetDimensionType, which may replace them. Its result isn't checked, so a
    // linear distance is asked for if it leaves them alone.
    QORZEQDimensionType type = Linear;
    QORZEQLinearDimensionSubType subtype = AsDistance;
    feature->GetDrivenGeometry(parameter, paths);
    feature->GetDimensionType(parameter, type, subtype);
    const QORListPtrQORBaseUnknown parameters{parameter};
    QORIZEQ_var made;
    // The result code is dropped here. Callers tell a refusal by the returned pointer, through
    // OkIf or Reading.
    factory->CreateDimensionWithDefinition(&paths, feature, &parameters, type, subtype, Info, nullptr, nullptr, nullptr,
                                           made.Out(), true);
    return made;
  }

  static QORIXOVGeometry_var ThreadGeometry(const char* wall) {
    QORBaseUnknown_var geometry;
    QORService<QORIXOVGeometryFactory>()->CreateThread(SupportOn(wall), Set(), geometry.Out());
    // The conversion asks for the geometry interface, so the returned pointer is empty when
    // CreateThread has made nothing.
    return geometry;
  }

  // Makes the depth first and the diameter second, both on the same geometry, and returns them in
  // that order. The results of the two calls are dropped, so a failure shows only in the pointers.
  static std::pair<QORIZEQAdvDim_var, QORIZEQAdvDim_var> DepthAndDiameter(QORIXOVGeometry* geometry,
                                                                          const char* thread) {
    const QORZEQDimensionUIServices services;
    QORIZEQAdvDim_var depth, diameter;
    services.CreateDeptThreadDim(geometry, QORISpecObject_var(Named(thread)), depth.Out());
    services.CreateDiamThreadDim(geometry, QORISpecObject_var(Named(thread)), diameter.Out());
    return {depth, diameter};
  }

  const QORIZEQDimFactoryAdvanced_var factory = QORService<QORIZEQDimFactoryAdvanced>();
};

struct Case {
  const char* on;
  QORZEQDimensionType type;
  QORZEQLinearDimensionSubType subtype;
  std::string text;
};

// The wall of Journal appears twice to show that the subtype decides between Ø20 and R10. Taper's
// 22.62° is the full angle of the cone: its radius falls by 2 over a height of 10, and twice the
// arctangent of 0.2 is 22.62°.
const Case SpindleCases[] = {
    {"Collar/bottom Journal/top", Linear, AsDistance, "\"60\""},
    {"Journal/wall", Linear, AsDiameter, "\"Ø20\""},
    {"Journal/wall", Linear, AsRadius, "\"R10\""},
    {"Taper/wall", Angular, AsDistance, "\"22.62°\""},
    {"Ball/wall", Linear, AsDiameter, "\"SØ16\""},
    {"Pin/wall Pins/2/wall Pins/3/wall Pins/4/wall", Linear, AsDiameter, "\"4x Ø4\""},
    {"Pin/wall Pins/3/wall", Linear, AsDistance, "\"30\""},
};

TEST_F(DimensionFactoryTest, EachOperationMakesTheDimensionThatIsAskedFor) {
  InPartAndInInstance("Spindle", [&] {
    const QORIZEQFactoryElementary_var set = Set();
    for (const auto& [on, type, subtype, text] : SpindleCases) {
      SCOPED_TRACE(on);
      QORSO selection = Selected(on);
      QORIZEQSemanticDimension_var semantic;
      factory->CreateDimensionOnSelectionWithTypes(&selection, nullptr, Info, nullptr, nullptr, type, subtype,
                                                   semantic.Out(), true);
      EXPECT_EQ(Reading(semantic), text);
      // Read from the first dimension, before semantic is filled anew, and handed to
      // CreateDimensionOnTTRS so that the non-semantic dimension goes into the same view.
      const QORIView_var view = Ask(semantic, &QORIZEQDrawable::GetDraftingView);
      factory->CreateDimensionAtPosition(SupportOn(on), nullptr, Info, nullptr, nullptr, type, subtype, semantic.Out(),
                                         true, nullptr);
      EXPECT_EQ(Reading(semantic), text);
      QORIZEQNonSemanticDimension_var plain;
      factory->CreateDimensionOnTTRS(SupportOn(on), view, Info, nullptr, nullptr, plain.Out(), type, subtype, true);
      EXPECT_EQ(Reading(plain), text + " plain");

      QORIZEQ_var made;
      set->CreateNonSemanticDimension(SupportOn(on), type, subtype, made.Out());
      EXPECT_EQ(Reading(made), text + " plain");
      // In spite of its name, this operation yields a dimension that isn't non-semantic, so the
      // expected reading has no "plain" after it.
      set->CreateNonSemanticDimension2(SupportOn(on), type, subtype, made.Out());
      EXPECT_EQ(Reading(made), text);
    }
    // Each of the 7 rows leaves five dimensions, two from the selection and position calls, one on
    // the support and two from the set, which makes 35. The count has to be taken before Collar
    // adds another one.
    EXPECT_EQ(FactOf(set, "annotations"), Concat(5 * std::size(SpindleCases))) << "no stand-in has stayed";

    QORSO wall = Selected("Collar/wall");
    QORIZEQNonSemanticDimension_var plain;
    // No type is passed here, so the operation has to find by itself that a diameter suits this
    // wall.
    factory->CreateDimensionOnSelection(&wall, nullptr, Info, nullptr, nullptr, plain.Out(), true);
    EXPECT_EQ(Reading(plain), "\"Ø40\" plain");
  });
}

TEST_F(DimensionFactoryTest, ADimensionOfAProductFollowsItsInstances) {
  Play("open Rig");
  QORSO faces = Selected("Plate.1/Block/top Plate.2/Block/bottom");
  QORIZEQSemanticDimension_var gap;
  factory->CreateDimensionOnSelectionWithTypes(&faces, nullptr, Info, nullptr, nullptr, Linear, AsDistance, gap.Out(),
                                               true);
  QORIZEQ_var bore;
  QORIZEQFactoryElementary_var(Set())->CreateNonSemanticDimension(SupportOn("Plate.2/Bore/wall"), Linear, AsDiameter,
                                                                  bore.Out());
  const auto [depth, thread] = DepthAndDiameter(ThreadGeometry("Spindle.1/Stud/wall"), "Spindle.1/Screw");
  EXPECT_EQ(Reading(gap), "\"80\"");
  EXPECT_EQ(Reading(bore), "\"Ø10\" plain");
  EXPECT_EQ(Reading(depth), "\"12\"");
  EXPECT_EQ(Reading(thread), "\"M10\"");

  // Raising Plate.2 by 5 widens the gap from 80 to 85. The end of the thread has to go along with
  // Spindle.1 in the same way.
  Play("move instance Plate.2 by 0 0 5\n move instance Spindle.1 by 0 0 7\n expect ThreadEnd.1 centre is 200 0 90");
  EXPECT_EQ(Reading(gap), "\"85\"");
}

TEST_F(DimensionFactoryTest, WhatIsRefusedLeavesTheDocumentAsItWas) {
  InPartAndInInstance("Bracket", [&] {
    const QORIZEQFactoryElementary_var set = Set();
    const QORITTRS_var face = SupportOn("Base/top");
    // Made before the dump is taken, as it adds to the document. It also has to exist for one of
    // the refused calls, which asks for a second thread geometry on this same wall.
    const QORIXOVGeometry_var thread = ThreadGeometry("Tapped/wall");
    const QORISpecObject_var tap = Named("Tap");
    // Allows angles alone, a form that the wall of Bolt can't be given.
    const QORRawCollint anglesOnly{QORDrwDimAngle};
    QORSO nothing, plane = Selected("Wall/top"), wall = Selected("Bolt/wall");
    const QORZEQDimensionUIServices services;
    QORIZEQNonSemanticDimension_var plain;
    QORIZEQSemanticDimension_var semantic;
    QORIZEQAdvDim_var ofThread;
    QORIZEQ_var made;
    // Wraps a call so that it runs while a component can't be had. The component is brought back
    // before the result is returned, because otherwise the calls after it would fail for the wrong
    // reason.
    const auto without = [](const char* component, auto call) {
      return [=] {
        Play(Concat("component ", component, " is missing"));
        const HRESULT result = call();
        Play(Concat("component ", component, " is back"));
        return result;
      };
    };
    // The calls share the output pointers declared above and are run in turn. They cover an empty
    // selection, a null support or output, a size that the face doesn't have, an unknown type and
    // a component that is away.
    const std::function<HRESULT()> refused[] = {
        [&] {
          return factory->CreateDimensionOnSelection(&nothing, nullptr, Info, nullptr, nullptr, plain.Out(), true);
        },
        [&] {
          return factory->CreateDimensionOnSelection(&wall, nullptr, Info, nullptr, &anglesOnly, plain.Out(), true);
        },
        [&] { return factory->CreateDimensionOnSelection(&wall, nullptr, Info, nullptr, nullptr, nullptr, true); },
        [&] {
          return factory->CreateDimensionOnTTRS(face, nullptr, Info, nullptr, nullptr, plain.Out(), Linear, AsDiameter,
                                                true);
        },
        [&] {
          return factory->CreateDimensionOnSelectionWithTypes(&plane, nullptr, Info, nullptr, nullptr, Linear, AsRadius,
                                                              semantic.Out(), true);
        },
        [&] {
          return factory->CreateDimensionAtPosition(face, nullptr, Info, nullptr, nullptr, Linear, AsDiameter,
                                                    semantic.Out(), true, nullptr);
        },
        [&] {
          return factory->CreateDimensionAtPosition(nullptr, nullptr, Info, nullptr, nullptr, Linear, AsDiameter,
                                                    semantic.Out(), true, nullptr);
        },
        [&] { return OkIf(Generate("Bolt depth")); },
        [&] { return set->CreateNonSemanticDimension(face, Linear, AsDiameter, made.Out()); },
        [&] { return set->CreateNonSemanticDimension(nullptr, Linear, AsDiameter, made.Out()); },
        [&] { return set->CreateNonSemanticDimension2(face, 99, AsDiameter, made.Out()); },
        [&] { return set->CreateDimensionOnTTRS(&plane, made.Out()); },
        [&] { return set->CreateDimensionOnTTRS(&nothing, made.Out()); },
        [&] { return services.CreateDeptThreadDim(nullptr, tap, ofThread.Out()); },
        [&] { return services.CreateDiamThreadDim(thread, nullptr, ofThread.Out()); },
        [&] { return OkIf(ThreadGeometry("Tapped/wall") || ThreadGeometry("Base/top")); },
        without("Workbench40", [&] { return services.CreateDeptThreadDim(thread, tap, ofThread.Out()); }),
        without("Annotation44", [&] { return services.CreateDiamThreadDim(thread, tap, ofThread.Out()); }),
        without("Annotation4", [&] { return services.CreateDeptThreadDim(thread, tap, ofThread.Out()); }),
        without(
            "Annotation4",
            [&] { return set->CreateNonSemanticDimension(SupportOn("Tapped/wall"), Linear, AsDiameter, made.Out()); }),
    };
    const auto before = Dump();
    for (const auto& call : refused) {
      // The distance from the start of the array is the index of the call, which is all that tells
      // these unnamed lambdas apart in a failure message.
      SCOPED_TRACE(&call - refused);
      EXPECT_EQ(call(), E_FAIL);
      EXPECT_FALSE(plain || semantic || ofThread || made);
      // Ends this run of the lambda at the first change, since each later comparison with the same
      // dump would fail as well.
      ASSERT_EQ(Dump(), before);
    }
  });
}

TEST_F(DimensionFactoryTest, GeneratesTheDimensionOfEachSizeOfAFeature) {
  const std::pair<const char*, const char*> cases[] = {
      {"Base length", "\"120\""},        {"Base width", "\"80\""},
      {"Wall height", "\"50\""},         {"Bolt diameter", "\"Ø6.6\""},
      {"Tapped depth", "\"9\""},         {"Sunk angle", "\"90°\""},
      {"Sunk head diameter", "\"Ø10\""}, {"Seat head diameter", "\"Ø30\""},
      {"Seat head depth", "\"4\""},      {"Tray width", "\"25\""},
      {"Guide length", "\"12\""},        {"Guide width", "\"8\""},
      {"Round radius", "\"R3\""},        {"Break length", "\"2 x 45°\" plain"},
  };
  InPartAndInInstance("Bracket", [&] {
    for (const auto& [size, reading] : cases) {
      const QORIZEQ_var made = Generate(size);
      EXPECT_EQ(Reading(made), reading) << size;
      // The dimension must be tied to the very parameter it was generated from, so the name that
      // was asked for is also the expected answer.
      EXPECT_EQ(FactOf(made, "driven by"), size);
    }
    // The size of the pattern Bolts is shown on the wall of Bolt itself. This dimension is the one
    // added to the 14 rows in the count below, which makes 15.
    EXPECT_EQ(FactOf(Generate("Bolts diameter"), "on"), "Bolt/wall");
    EXPECT_EQ(FactOf(Set(), "annotations"), Concat(std::size(cases) + 1)) << "never both forms side by side";
  });
}

TEST_F(DimensionFactoryTest, TheUsersOptionsDecideTheFormOfAGeneratedDimension) {
  Play("open Bracket\n tolerate Bolt diameter from 0 to 0.2\n setting NonSemanticAllowed is 0");
  const auto before = Dump();
  EXPECT_EQ(Reading(Generate("Break length")), "refused") << "a chamfer has no semantic form";
  // Now neither form is open to the hole: non-semantic dimensions are already forbidden, and this
  // turns the semantic one off. The dump below covers both refusals.
  Play("setting SemanticUpgrade is 0");
  EXPECT_EQ(Reading(Generate("Bolt diameter")), "refused");
  EXPECT_EQ(Dump(), before);

  Play("setting NonSemanticAllowed is 1");
  EXPECT_EQ(Reading(Generate("Bolt diameter")), "\"Ø6.6 +0.2/0\" plain");
  Play("setting SemanticUpgrade is 1");
  const QORIZEQ_var semantic = Generate("Bolt diameter");
  // Changes the parameter after the dimension was made: the semantic one has to follow to Ø9 and
  // keep its limits.
  Play("set Bolt diameter to 9");
  EXPECT_EQ(Reading(semantic), "\"Ø9 +0.2/0\"");
}

TEST_F(DimensionFactoryTest, ANewDimensionFindsTheParameterThatDrivesItAndTakesItsTolerance) {
  // The same faces of Base give a driven dimension with a tolerance when it is semantic and a bare
  // 10 when it isn't. A value must fit as well: from the floor of Tapped it is 9 to the top, which
  // is the depth, but 1 to the bottom, which no parameter explains. A radius halves both size and
  // limits, so Ø6.6 +0.2/0 becomes R3.3 +0.1/0.
  const struct {
    const char* on;
    Wish wish;
    const char *drivenBy, *text;
  } cases[] = {
      {"Base/top Base/bottom", Wish().Semantic(), "Base height", "\"10 ±0.1\""},
      {"Base/side1 Base/side3", Wish().Semantic(), "Base width", "\"80\""},
      {"Tapped/floor Base/top", Wish().Semantic(), "Tapped depth", "\"9\""},
      {"Tapped/floor Base/bottom", Wish().Semantic(), "none", "\"1\""},
      {"Base/top Base/bottom", Wish(), "none", "\"10\""},
      {"Middle Base/side2", Wish().Semantic(), "none", "\"60\""},
      {"Bolt/wall", {.subtype = AsDiameter}, "Bolt diameter", "\"Ø6.6 +0.2/0\""},
      {"Bolt/wall",
       {.subtype = AsRadius, .allowed = QORRawCollint{QORDrwDimRadius}},
       "Bolt diameter",
       "\"R3.3 +0.1/0\""},
      {"Bolt/wall Bolts/2/wall Bolts/3/wall Bolts/4/wall",
       {.subtype = AsDiameter, .semantic = true},
       "Bolt diameter",
       "\"4x Ø6.6 +0.2/0\""},
      {"Bolt/wall Bolts/2/wall", Wish().Semantic(), "none", "\"30\""},
      // Between the outlines it is 20, which the length of 12 between the axes doesn't explain.
      {"Guide/side2 Guide/side4", {.semantic = true, .info = QORAnnExtremity}, "none", "\"20\""},
  };
  InPartAndInInstance("Bracket", [&] {
    // Tolerances are stored in metres, so 0.0001 reads as 0.1 mm. They are set before the
    // dimensions are made, which take them over from the parameter, and set again in each run
    // because the run before was undone.
    Feature::Of(Named("Base"))->Get(solid::Height)->Set(ParameterTolerance, {-0.0001, 0.0001});
    Feature::Of(Named("Bolt"))->Get(solid::Diameter)->Set(ParameterTolerance, {0, 0.0002});
    for (const auto& [on, wish, drivenBy, text] : cases) {
      const QORIZEQ_var made = DimensionOn(on, wish);
      EXPECT_EQ(FactOf(made, "driven by"), drivenBy) << on;
      EXPECT_EQ(FactOf(made, "text"), text) << on;
    }
  });
}

TEST_F(DimensionFactoryTest, ParametersMustAddUpToTheValueWhateverItsSign) {
  Play("open Bracket");
  // Makes a new parameter in the document of Base and writes the number as it stands, with no
  // conversion of units: a length is in metres here, while AddUpTo is given its target in
  // millimetres.
  const auto holding = [](Quantity quantity, double value) {
    Feature& parameter = CreateParameter(*QORDocument::Of(Named("Base")), quantity, "Size");
    WriteReal(parameter, value);
    return QORISpecObject_var(&parameter);
  };
  const auto length = std::bind_front(holding, Quantity::Length);
  const auto addUp = &QORZEQDimensionUIServices::AddUpTo;
  // 0.02 m and 0.005 m are 20 and 5 mm and make 25; the text parameter doesn't spoil the sum.
  // Below, 25.1 mm is too far from 25, a negative sum meets a negative target, and a length of
  // zero isn't accepted even for a target of zero. An angle is compared without scaling.
  EXPECT_TRUE(addUp({length(0.02), length(0.005), holding(Quantity::Text, 0)}, 25));
  EXPECT_FALSE(addUp({length(0.0251)}, 25));
  EXPECT_TRUE(addUp({length(-0.025)}, -25));
  EXPECT_FALSE(addUp({length(0)}, 0));
  EXPECT_TRUE(addUp({holding(Quantity::Angle, 0.5)}, 0.5));
}

TEST_F(DimensionFactoryTest, CopiedPropertiesBringTheirLimitsAlong) {
  Play("open Bracket\n tolerate Bolt diameter from -0.1 to 0.2");
  const QORIZEQ_var source = DimensionOn("Bolt/wall", {.subtype = AsDiameter});
  const QORIZEQ_var plain = DimensionOn("Seat/wall", {.subtype = AsDiameter});
  const QORIZEQ_var semantic = DimensionOn("Seat/wall", {.subtype = AsDiameter, .semantic = true});
  using Services = QORZEQDimensionUIServices;
  // A non-semantic target receives the properties through its drawing, the semantic one below
  // through the dimension itself. In both cases the size stays at 20 and just the limits come from
  // the source.
  EXPECT_EQ(Services::CopyDimensionProperties(source, Ask(plain, &QORIZEQDrawable::GetRepresentation).Get()), S_OK);
  EXPECT_EQ(Reading(plain), "\"Ø20 +0.2/-0.1\" plain");
  EXPECT_EQ(Services::CopyDimensionProperties(source, semantic.Get()), S_OK);
  // The semantic dimension has to be redrawn before its text shows the copied limits.
  QORIZEQRegenerate_var(semantic)->Regenerate();
  EXPECT_EQ(Reading(semantic), "\"Ø20 +0.2/-0.1\"");

  QORIZEQ_var bare;
  // Makes a dimension without a drawing. Copying must fail whether such a dimension is the source
  // or the target.
  Services().CreateDimensionWithoutAnnotation(nullptr, nullptr, SupportOn("Seat/wall"), false, Linear, AsDiameter,
                                              bare.Out());
  EXPECT_EQ(Services::CopyDimensionProperties(bare, plain.Get()), E_FAIL);
  EXPECT_EQ(Services::CopyDimensionProperties(source, bare.Get()), E_FAIL);
}

TEST_F(DimensionFactoryTest, AThreadGetsItsDepthAndThenItsDiameterFromOneGeometry) {
  InPartAndInInstance("Bracket", [&] {
    const QORIXOVGeometry_var geometry = ThreadGeometry("Tapped/wall");
    const auto [depth, diameter] = DepthAndDiameter(geometry, "Tap");
    // This is the depth of the thread, 8, and not that of the hole, which is 9.
    EXPECT_EQ(Reading(depth), "\"8\"");
    EXPECT_EQ(FactOf(depth, "driven by"), "Tap depth");
    EXPECT_EQ(Reading(diameter), "\"M10\"");
    EXPECT_EQ(FactOf(diameter, "value"), "10") << "the thread's, not the drill's";
    EXPECT_EQ(FactOf(diameter, "driven by"), "Tap standard");
    // A missing thread is an invalid argument, while Base, a feature that isn't a thread, is a
    // failure. The two codes must stay distinct.
    EXPECT_EQ(QORZEQDimensionUIServices::SetDiameterThreadDimensionParameters(QORIZEQ_var(diameter), nullptr,
                                                                              QORISpecObject_var(geometry)),
              E_INVALIDARG);
    EXPECT_EQ(QORZEQDimensionUIServices::SetDiameterThreadDimensionParameters(QORIZEQ_var(diameter), Named("Base"),
                                                                              QORISpecObject_var(geometry)),
              E_FAIL);
  });
}

TEST_F(DimensionFactoryTest, TheDimensionsOfAThreadFollowItAndNoticeWhenItGoes) {
  player::OpenSampleText("part Stud\nshaft Rod cylinder 8 30 halves\nthread Fine on Rod diameter 8 pitch 1 depth 20");
  // The shaft is made in halves, so both pieces of its wall go into the support. This thread is
  // driven by a diameter and a pitch, where Tap is driven by its standard.
  auto [depth, diameter] = DepthAndDiameter(ThreadGeometry("Rod/wall.1 Rod/wall.2"), "Fine");
  EXPECT_EQ(FactOf(diameter, "driven by"), "Fine diameter Fine pitch");
  // The pitch of 0.75 has to enter the text, giving M8x0.75, and the depth has to follow to 16.
  Play("set Fine pitch to 0.75\n set Fine depth to 16");
  EXPECT_EQ(Reading(diameter), "\"M8x0.75\"");
  EXPECT_EQ(Reading(depth), "\"16\"");

  const auto validity = [depth = depth] {
    int code = 0;
    QORIZEQDescriptor_var(depth)->GetValidity(nullptr, &code);
    return code;
  };
  // The dimension outlives its thread and reports lost geometry. The undo must make the same
  // dimension valid again, without a new one being made.
  Play("delete feature Fine");
  EXPECT_EQ(validity(), QORZEQGeometryLost);
  Play("undo");
  EXPECT_EQ(validity(), QORZEQValid);
}

TEST_F(DimensionFactoryTest, MeasuresTheLengthOfAnEdgeOrOfAWholeElectricalCurve) {
  const auto lengthOf = [](const char* edges) {
    QORSO selection = Selected(edges);
    QORIZEQ_var made;
    QORIZEQFactoryElementary_var(Set())->CreateDimensionOnTTRS(&selection, made.Out());
    return made;
  };
  InPartAndInInstance("Bracket", [&] {
    EXPECT_EQ(Reading(lengthOf("Base/top+side2")), "\"80\" plain");
    // The end of the slot is a half circle across its width of 8, so its length is 4 times pi, or
    // 12.57.
    EXPECT_EQ(Reading(lengthOf("Guide/floor+side2")), "\"12.57\" plain");
  });

  player::OpenSampleText(R"(part Loom
      point A at 0 0 0
      point B at 30 0 0
      point C at 30 50 0
      point D at 90 50 0
      point E at 90 90 0
      cable Feed through A B
      cable Branch through B C
      cable Apart through D E)");
  // Feed runs 30 from A to B and Branch 50 from B to C. They meet at B, so they are measured as
  // one curve of 80.
  const QORIZEQ_var whole = lengthOf("Feed Branch");
  EXPECT_EQ(FactOf(whole, "on"), "Curve.1");
  EXPECT_EQ(Reading(whole), "\"80\" plain");
  const auto before = Dump();
  // Feed ends at B and Apart begins at D, so there is no single curve to measure. The curve that
  // joins them must not be left in the document either.
  EXPECT_FALSE(lengthOf("Feed Apart"));
  EXPECT_EQ(Dump(), before);
}

}  // namespace
