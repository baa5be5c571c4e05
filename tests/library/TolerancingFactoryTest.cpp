/*
 * Checks what the factory makes of tolerances, datums, datum targets and roughnesses: the code and
 * text they get, what they link to, and that a refused call changes nothing. Open has to come
 * first, because it plays the scenario and sets prefix_ and set_, on which Surface, DatumOn and
 * FrameOf rely. Those three turn names of geometry into arguments for the factory, whose results
 * land in made_; Fact, Made and Drawing read whatever made_ holds at that moment. The suite runs
 * once for each Setting, so the same calls are tried in a part alone and inside an assembly.
 */
#include "QORIZEQFactoryElementary.h"
#include "annotation/Tolerance.h"
#include "annotation/ToleranceStore.h"
#include "command/Editor.h"
#include "command/Selection.h"
#include "component/Dictionary.h"
#include "component/Settings.h"
#include "drafting/DraftingStore.h"
#include "drafting/TextStore.h"
#include "model/Document.h"
#include "services/SetAccess.h"
#include "services/Toolbar.h"
#include "support/HostTest.h"

namespace {

using namespace host;

// InPart opens the part alone, InInstance opens the rig and works in the part's instance, and
// InProduct opens the rig and stays at its top.
enum Setting { InPart, InInstance, InProduct };

class TolerancingFactory : public HostTest, public testing::WithParamInterface<Setting> {
protected:
  // "Plate" or "Spindle", alone or as it stands in the rig.
  void Open(const std::string& part) {
    // Any name other than "Plate" leads to the spindle's instance. In InProduct, Open("Plate")
    // makes the prefix "Plate.2/", so Surface("Block/top") looks for "Plate.2/Block/top"; in
    // InPart the prefix stays empty.
    const std::string instance = part == "Plate" ? "Plate.2" : "Spindle.1";
    prefix_ = GetParam() == InPart ? "" : instance + "/";
    Play(GetParam() == InPart      ? "open " + part
         : GetParam() == InProduct ? "open Rig"
                                   : "open Rig\n work in " + instance);
    // Fetched after the scenario has run, because the current set depends on what is open and
    // active. Tests that loop over parts call Open again and so replace the set together with the
    // prefix.
    set_ = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet);
  }

  // "A,B C,D" composes the TTRS of A and B with that of C and D.
  QORITTRS_var Surface(const std::string& names) const {
    // The TTRS is made in the container of the set's own document, so set_ must already be filled.
    const QORITTRSFactory_var factory = QORDocument::Of(set_)->Container();
    QORListValQORBaseUnknown_var groups;
    QORITTRS_var made;
    for (const std::string& group : Split(names, " ")) {
      QORSO selection;
      for (const std::string& name : Split(group, ",")) selection.AddElement(player::Find(prefix_ + name));
      // The same handle is filled anew for each group, so it has to be appended before the next
      // round overwrites it.
      factory->CreateFromSelection(selection, 1, false, made.Out());
      groups.Append(made);
    }
    // A single group is returned as it is. "Key/side1,Key/side3 Key/side2,Key/side4" gives two
    // groups of two faces, and the TTRS composed of both then replaces the last group in the
    // result.
    if (groups.Size() > 1) factory->CreateTTRS(groups, made.Out());
    return made;
  }

  // The check is an EXPECT because the fatal ASSERT macros only work in functions that return
  // void. After a failure the caller goes on with whatever the handle holds.
  QORIZEQDatum_var DatumOn(const std::string& names) const {
    QORIZEQ_var datum;
    EXPECT_EQ(set_->CreateDatumFeature(Surface(names), datum.Out()), S_OK);
    return datum;
  }

  // Only the first of the four labels is filled. A null datum is allowed and leaves that label
  // empty, which the test of an undrawable tolerance uses to get a frame without needing a datum.
  QORIZEQReferenceFrame_var FrameOf(const QORIZEQDatum_var& datum) const {
    QORReceivedText label;
    if (datum) datum->GetLabel(label.Out());
    const QORIZEQReferenceFrame_var frame = Ask(set_, &QORIZEQFactory::CreateReferenceFrame);
    frame->SetLabels(label.Get(), nullptr, nullptr, nullptr);
    return frame;
  }

  std::string Fact(const char* name) const { return FactOf(made_, name); }
  // Dereferences without a check, so made_ must hold a created annotation. That is why the tests
  // assert the result of the creating call before they read anything.
  Feature& Made() const { return *Feature::Of(made_); }
  Feature& Drawing() const { return *Made().Get(zeq::Drawing); }

  std::string prefix_;
  QORIZEQFactoryElementary_var set_;
  QORIZEQ_var made_;
};

TEST_P(TolerancingFactory, MakesEachToleranceWithoutFrameInTheTypeOfItsSurface) {
  // The category is what the caller asks for, the code is what the annotation must carry. One
  // category can lead to several codes, depending on the surface: flatness gives 6 on the single
  // face Block/top, but 8 on Block/top and Block/bottom together.
  const struct {
    const char* part;
    int category;
    const char* surface;
    int code;
    const char *kind, *text;
  } cases[] = {
      {"Plate", QORZEQStraightness, "Block/top", 0, "straightness", "⏤|0.1"},
      {"Plate", QORZEQAxisStraightness, "Bore/wall", 3, "straightness", "⏤|Ø0.1"},
      {"Plate", QORZEQFlatness, "Block/top", 6, "flatness", "⏥|0.1"},
      {"Plate", QORZEQFlatness, "Block/top,Block/bottom", 8, "flatness", "⏥|0.1"},
      {"Plate", QORZEQLineProfile, "Block/side1", 13, "line profile", "⌒|0.1"},
      {"Plate", QORZEQSurfaceProfile, "Block/top,Block/side1,Block/side2", 16, "surface profile", "⌓|0.1"},
      {"Spindle", QORZEQCircularity, "Taper/wall", 9, "circularity", "○|0.1"},
      {"Spindle", QORZEQCircularity, "Ball/wall", 9, "circularity", "○|0.1"},
      {"Spindle", QORZEQCylindricity, "Journal/wall,Collar/wall", 12, "cylindricity", "⌭|0.1"},
      {"Spindle", QORZEQPatternPosition, "Pin/wall,Pins/2/wall,Pins/3/wall", 17, "position", "3x\n⌖|Ø0.1"},
  };
  for (const auto& [part, category, surface, code, kind, text] : cases) {
    SCOPED_TRACE(Concat(kind, " on ", surface));
    Open(part);
    ASSERT_EQ(set_->CreateToleranceWithoutReferenceFrame(category, Surface(surface), made_.Out()), S_OK);
    EXPECT_EQ(Made().Get(zeq::ToleranceCode), code);
    // Surface is called a second time here, so this holds only if the same names lead to the same
    // TTRS again and not to a second one.
    EXPECT_EQ(Ask(made_, &QORIZEQSingleTTRS::GetTTRS), Surface(surface));
    EXPECT_EQ(Fact("kind"), kind);
    // The text is shown between quotation marks while the kind is not, hence Quoted on this line
    // alone.
    EXPECT_EQ(Fact("text"), Quoted(text));
    EXPECT_EQ(Fact("leaders"), "0");
    // The caller still has to give the direction in which straight lines in a plane run.
    EXPECT_EQ(Fact("violated rules"), category == QORZEQStraightness ? "ZEQRuleZoneDirection" : "none");
  }
}

TEST_P(TolerancingFactory, MakesEachToleranceWithFrameInTheTypeOfItsSurface) {
  // Here too the surface decides about the code within one category: position gives 11 for two
  // facing sides of the key, 29 for two such pairs composed, and 12 for two pins.
  const struct {
    const char* part;
    int category;
    const char *surface, *datum;
    int code;
    const char* kind;
  } cases[] = {
      {"Plate", QORZEQParallelism, "Block/top", "Block/bottom", 6, "parallelism"},
      {"Plate", QORZEQPerpendicularity, "Bore/wall", "Block/bottom", 3, "perpendicularity"},
      {"Plate", QORZEQPerpendicularity, "Key/side1,Key/side3 Key/side2,Key/side4", "Block/top", 27, "perpendicularity"},
      {"Plate", QORZEQAngularity, "Block/top", "Block/bottom,Block/side1,Block/side2", 0, "angularity"},
      {"Plate", QORZEQPosition, "Key/side1,Key/side3", "Block/side1", 11, "position"},
      {"Plate", QORZEQPosition, "Key/side1,Key/side3 Key/side2,Key/side4", "Block/side1", 29, "position"},
      {"Plate", QORZEQSymmetry, "Bore/wall", "Block/side1,Block/side3", 16, "symmetry"},
      {"Plate", QORZEQLineProfileWithFrame, "Block/side1", "Block/top", 19, "line profile"},
      {"Spindle", QORZEQPosition, "Pin/wall,Pins/2/wall", "Journal/wall", 12, "position"},
      {"Spindle", QORZEQConcentricity, "Ball/wall", "Journal/wall", 14, "concentricity"},
      {"Spindle", QORZEQSurfaceProfileWithFrame, "Taper/wall", "Journal/wall", 21, "surface profile"},
      {"Spindle", QORZEQRunOut, "Collar/top", "Journal/wall", 23, "circular run-out"},
  };
  for (const auto& [part, category, surface, datum, code, kind] : cases) {
    SCOPED_TRACE(Concat(kind, " on ", surface));
    Open(part);
    // Made anew in each round, after Open, because the datum has to live in the document that the
    // tolerance is created in.
    const QORIZEQDatum_var reference = DatumOn(datum);
    ASSERT_EQ(set_->CreateToleranceWithReferenceFrame(category, Surface(surface), FrameOf(reference), made_.Out()),
              S_OK);
    EXPECT_EQ(Made().Get(zeq::ToleranceCode), code);
    EXPECT_EQ(Fact("kind"), kind);
    // Only the end of the text is compared, so the symbol and a possible diameter sign before the
    // value are left open. For a datum drawn as A the text must end with 0.1|A and the closing
    // quotation mark.
    EXPECT_TRUE(Fact("text").ends_with(Concat("0.1|", TextOfDrawing(*DrawingBehind(reference)), "\""))) << Fact("text");
    EXPECT_EQ(Fact("violated rules"), category == QORZEQLineProfileWithFrame ? "ZEQRuleZoneDirection" : "none");
  }
}

TEST_P(TolerancingFactory, AFailureLeavesTheDocumentAsItWas) {
  Open("Plate");
  // The TTRS of Bore/floor is taken while the face still exists. Once the face is dropped below,
  // the handle stands for a surface that has lost its geometry.
  const QORITTRS_var top = Surface("Block/top"), bore = Surface("Bore/wall"), lost = Surface("Bore/floor");
  const QORIZEQReferenceFrame_var bottom = FrameOf(DatumOn("Block/bottom"));
  Play(Concat("drop ", prefix_, "Bore/floor"));
  const auto without = [&](int category, QORITTRS* surface) {
    return set_->CreateToleranceWithoutReferenceFrame(category, surface, made_.Out());
  };
  const auto with = [&](int category, QORITTRS* surface, QORIZEQReferenceFrame* frame) {
    return set_->CreateToleranceWithReferenceFrame(category, surface, frame, made_.Out());
  };
  // Taken after the surfaces, the datum and the frame are made and the face is dropped, since
  // those steps change the document themselves.
  const std::vector<std::string> before = Dump();

  // A braced list is evaluated from left to right, so the calls run in the order written. They
  // cover categories that the call doesn't take, surfaces that don't suit the category, such as
  // flatness on a bore or perpendicularity between the parallel top and bottom, the surface that
  // lost its face, and null for surface, frame or result.
  std::vector<HRESULT> results{without(0, top),
                               without(9, top),
                               without(QORZEQFlatness, bore),
                               without(QORZEQPatternPosition, bore),
                               without(QORZEQFlatness, lost),
                               without(QORZEQFlatness, nullptr),
                               with(0, top, bottom),
                               with(10, top, bottom),
                               with(QORZEQPerpendicularity, top, bottom),
                               with(QORZEQRunOut, bore, bottom),
                               with(QORZEQParallelism, top, nullptr),
                               set_->CreateDatumFeature(nullptr, made_.Out()),
                               set_->CreateDatumTarget(top, nullptr, nullptr),
                               set_->CreateRoughness(nullptr, made_.Out())};
  // Flatness on Block/top succeeds in the first test, so here the absent component alone makes it
  // fail. It comes last so that the refusals above owe nothing to it.
  SetComponentAvailable("Annotation18", false);
  results.push_back(without(QORZEQFlatness, top));

  // Comparing with a list of equal length reports the position of a call that returned something
  // else.
  EXPECT_EQ(results, std::vector<HRESULT>(results.size(), E_FAIL));
  EXPECT_FALSE(made_);
  EXPECT_EQ(Dump(), before);
  EXPECT_EQ(QORZEQPropTBToolbox::GetKindsShown(QORFrmEditor::GetCurrentEditor()).Size(), 0);
}

TEST_P(TolerancingFactory, AToleranceThatCannotBeDrawnStillHasItsFrame) {
  Open("Plate");
  // Made while the component is still there, so that only the creation of the tolerance meets its
  // absence.
  const QORIZEQReferenceFrame_var frame = FrameOf(nullptr);
  SetComponentAvailable("Annotation4", false);
  // Being unable to draw is no failure: the call still returns S_OK, and the tolerance has no view
  // but keeps the frame it was given.
  ASSERT_EQ(set_->CreateToleranceWithReferenceFrame(QORZEQAngularity, Surface("Block/top"), frame, made_.Out()), S_OK);
  EXPECT_EQ(Fact("view"), "none");
  EXPECT_EQ(Ask(made_, &QORIZEQToleranceWithDRF::GetReferenceFrame), frame);
}

TEST_P(TolerancingFactory, DatumsTakeTheNextLabelAndTheirTargetsTheNextNumber) {
  Open("Spindle");
  made_ = DatumOn("Collar/wall");
  EXPECT_EQ(Fact("text"), "\"A\"");
  QORMathPoint2D end;
  QORIDrwLeader_var leader;
  ASSERT_EQ(QORIDrwEltWithLeader_var(made_)->GetLeader(1, leader.Out()), S_OK);
  // The first point of the leader has to lie 10 away from the position of the drawn datum.
  leader->GetPoint(1, &end);
  EXPECT_NEAR(end.DistanceTo(Drawing().Get(DrawingPosition)), 10, 1e-9);
  // The separate handle is needed because the loop below overwrites made_ with each target, while
  // the targets go on referring to this datum.
  const QORIZEQDatum_var datum = made_ = DatumOn("Journal/wall");
  EXPECT_EQ(Fact("label"), "\"B\"");
  EXPECT_EQ(Fact("text"), "\"B\"");

  // Targets of datum B count up as B1, B2, B3 in the order of the rows. The point Centre gets the
  // point form only when it belongs to a datum; without one it shows a bare A and no form.
  const struct {
    const char* surface;
    QORIZEQDatum* datum;
    const char* label;
    int form;
  } cases[] = {{"Stud/wall", datum, "B1", QORZEQNoForm},
               {"Centre", datum, "B2", QORZEQPointForm},
               {"Ball/wall", datum, "B3", QORZEQNoForm},
               {"Centre", nullptr, "A", QORZEQNoForm}};
  for (const auto& [surface, owner, label, form] : cases) {
    SCOPED_TRACE(label);
    ASSERT_EQ(set_->CreateDatumTarget(Surface(surface), owner, made_.Out()), S_OK);
    EXPECT_EQ(SymbolText(Drawing(), NumberOfLabel(Drawing())).Utf8(), label);
    EXPECT_EQ(Made().Get(zeq::TargetForm), form);
    EXPECT_EQ(Made().Get(zeq::DatumLabel), owner ? Feature::Of(owner)->Get(zeq::LabelBloc) : nullptr);
    // A target is supported by its own surface first and then by that of its datum, here
    // Journal/wall. Without a datum its own surface is the only support.
    Features supports{Feature::Of(Surface(surface))};
    if (owner) supports.push_back(Feature::Of(Surface("Journal/wall")));
    EXPECT_EQ(Made().Get(zeq::Supports), supports);
  }
}

TEST_P(TolerancingFactory, ARoughnessStandsOnItsSurfaceAndFollowsIt) {
  Open("Plate");
  // Both rounds put a roughness on the same side. The one made last, with the switch off, stays in
  // made_ and is the one whose movement is measured below.
  for (const bool isCurrent : {true, false}) {
    SetFeatureSwitch("ZEQVJX13", isCurrent);
    ASSERT_EQ(set_->CreateRoughness(Surface("Block/side2"), made_.Out()), S_OK);
    EXPECT_EQ(Fact("kind"), "roughness");
    EXPECT_EQ(SymbolText(Drawing(), 6).Utf8(), isCurrent ? "" : " ");
    EXPECT_EQ(Drawing().Get(TextAnchorKind), 6);
    EXPECT_EQ(Ask(Ask(made_, &QORIDrwAnnotation::GetOrientationLink), &QORIDrwAssociativeLink::GetTarget),
              Surface("Block/side2"));
  }
  // Works out the place in space afresh at each call, from the plane of the drawing and its
  // position in that plane, so it can be compared before and after the change.
  const auto place = [&] { return PlaneOfDrawing(Drawing()).To3D(Drawing().Get(DrawingPosition)); };
  const QORMathPoint before = place();
  Play(Concat("set ", prefix_, "Block length to 130"));
  // Lengthening the block from 100 to 130 moves its side by 30, and the symbol has to move by the
  // same amount.
  EXPECT_NEAR(place().DistanceTo(before), 30, 1e-6);
}

// The function at the end names the runs after their setting, so a failure reads as InProduct and
// not as a bare index.
INSTANTIATE_TEST_SUITE_P(, TolerancingFactory, testing::Values(InPart, InInstance, InProduct), [](const auto& each) {
  return each.param == InPart ? "InPart" : each.param == InInstance ? "InInstance" : "InProduct";
});

}  // namespace
