/*
 * Creates texts, welds, dimensions and notes through the advanced and the elementary factory and
 * reads the results back as facts. Names are turned into a selection or a support first, the
 * factory is called, and the facts are then checked one by one with the same script language that
 * prepares the samples. Refusals go through a common helper that compares the documents before and
 * after, because a failed creation must not leave a set, support or view behind. Tables run
 * several samples through one body, which closes the sample before the next row opens its own.
 */
#include "QORIZEQFactoryElementary.h"
#include "QORZEQFactoryAdvanced.h"
#include "annotation/Dimensions.h"
#include "annotation/Note.h"
#include "command/Editor.h"
#include "component/Dictionary.h"
#include "drafting/Text.h"
#include "model/Journal.h"
#include "services/Toolbar.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"

namespace {

// Elements keep the order of the names. A name with a plus sign, such as Block/top+side1, contains
// no space and so stays one element.
QORSO_var Selection(const std::string& names) {
  const auto selection = QORNew<QORSO>();
  for (const std::string& name : host::Split(names, " ")) selection->AddElement(player::Find(name));
  return selection;
}

class FactoryTest : public HostTest {
protected:
  // "text is A; view is View.1"
  static void Expect(QORBaseUnknown* annotation, const std::string& facts) {
    // Stops only this helper on a null annotation; the calling test goes on with its next
    // statement.
    ASSERT_TRUE(annotation);
    // Facts are checked independently, so one that fails shows its refusal message and the rest
    // still run.
    for (const std::string& fact : host::Split(facts, ";"))
      EXPECT_EQ(RefusalOf("expect " + player::NameOf(annotation) + " " + fact), "");
  }

  // The call fails, hands out nothing, closes the toolbar's bracket and leaves all documents as they were.
  static void ExpectRefused(const std::function<HRESULT(QORIZEQ**)>& create) {
    // The dump is taken here, so whatever a test has prepared earlier belongs to the state that
    // must survive. A lambda may ignore the pointer it is given, as the one that passes null to
    // CreateFlagNote does.
    const auto before = Dump();
    QORIZEQ_var made;
    EXPECT_EQ(create(made.Out()), E_FAIL);
    EXPECT_FALSE(made);
    EXPECT_EQ(QORZEQPropTBToolbox::GetKindsShown(QORFrmEditor::GetCurrentEditor()).Size(), 0);
    EXPECT_EQ(Dump(), before);
  }

  static QORIZEQFactoryAdvanced_var Advanced() { return QORComponent<QORIZEQFactoryAdvanced>("QORZEQFactoryAdvanced"); }

  // Without a plane the factory finds the view itself.
  QORIZEQ_var TextOn(const std::string& names, const QORMathPlane* plane = nullptr) {
    QORIZEQ_var made;
    EXPECT_EQ(Advanced()->CreateTextOnGeometry(Selection(names), plane, &text, made.Out()), S_OK);
    return made;
  }

  static HRESULT Dimension(const QORSO* selection, const Wish& wish, QORIZEQ** made) {
    QORIDrwDimDimension_var drawing;
    // An empty list of allowed kinds is passed on as null, which is different from a list that
    // rules the wanted kind out.
    const HRESULT result = QORZEQFactoryAdvancedBase().CreateDimensionOnSelection(
        selection, nullptr, wish.info, &wish.definition, wish.allowed ? &*wish.allowed : nullptr, wish.semantic,
        wish.type, wish.subtype, drawing.Out(), true);
    // Runs whether or not the call succeeded, so that the refusal helper can notice a drawing left
    // over from a failure.
    Give(made, drawing);
    return result;
  }

  // The factory is the current set's own interface, so it depends on the open document and has to
  // be asked for again after another one is opened.
  static QORIZEQFactoryElementary_var Elementary() {
    return Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet);
  }

  const QORUnicodeString text = "Deburr";
  // The plane y = 7, with x to the right and z up.
  const QORMathPlane front{{0, 7, 0}, QORMathI, QORMathK};
};

TEST_F(FactoryTest, TextsAndWeldsStandOffTheirGeometryWithALeaderOnIt) {
  // Texts stand 20 away from the leader's end: the top face is met at 50 30 20 and its text stands
  // at 50 50 20. With two faces the first one decides, so side2 at x = 100 gives 120. The same
  // face of Plate.2 yields 50 -20 10 while working in that part, but 20 50 110 from the Rig or
  // from Plate.1, because the coordinates are those of the place being worked in.
  const struct {
    const char *start, *geometry, *facts;
  } cases[] = {
      {"open Plate", "Block/top", "place in space is 50 50 20; leader 1 end in space is 50 30 20"},
      {"open Plate", "Block/side1", "place in space is 50 -20 10; leader 1 end in space is 50 0 10"},
      {"open Plate", "Block/top+side1", "leader 1 end in space is 50 0 20; on is Block/top+side1"},
      {"open Plate", "Block/side2 Block/side4", "place in space is 120 30 10; on is Block/side2 Block/side4"},
      {"open Spindle", "Journal/wall", "place in space is 30 0 35; leader 1 link is Journal/wall"},
      {"open Spindle", "Taper/wall", "position is 27.692 0; leader 1 link is Taper/wall"},
      {"open Spindle", "Ball/wall", "place in space is 28 0 -6; leader 1 end in space is 8 0 -6"},
      {"open Spindle", "Centre", "leader 1 end in space is 0 0 35"},
      {"open Rig", "Plate.2/Block/side1", "place in space is 20 50 110; on is Plate.2/Block/side1"},
      {"open Rig\n work in Plate.2", "Plate.2/Block/side1", "place in space is 50 -20 10"},
      {"open Rig\n work in Plate.1", "Plate.2/Block/side1", "place in space is 20 50 110"},
  };
  for (const auto& [start, geometry, facts] : cases) {
    SCOPED_TRACE(host::Concat(start, ": ", geometry));
    Play(start);
    const auto before = Dump();
    Expect(TextOn(geometry), host::Concat("kind is text; text is Deburr; ", facts));
    QORIZEQ_var weld;
    Advanced()->CreateWeld(Selection(geometry), nullptr, weld.Out());
    Expect(weld, host::Concat("kind is weld; ", facts));
    // One undo has to take back both the text and the weld.
    Play("undo");
    EXPECT_EQ(Dump(), before);
    Play("close");
  }
}

TEST_F(FactoryTest, ATextFollowsItsFace) {
  // Looking along y with z up puts the text above the top face instead of beside it. Raising the
  // block from 20 to 30 must then move text and leader end together, keeping the 20 between them.
  Play("open Plate\n look along 0 1 0 up 0 0 1");
  const QORIZEQ_var made = TextOn("Block/top");
  Play("set Block height to 30");
  Expect(made, "place in space is 50 30 50; leader 1 end in space is 50 30 30");
}

TEST_F(FactoryTest, APlaneChoosesTheViewByItsDirectionsAndTheActiveViewStays) {
  Play("open Plate");
  TextOn("Block/top");
  Expect(TextOn("Block/top", &front), "view is View.2");
  Play("expect View.2 origin is 0 7 0\n expect View.2 up is 0 0 1\n expect Set.1 active view is View.1");

  // The first plane differs from front only in depth and so shares View.2, which keeps its depth
  // of 7. The second has the same normal but is rotated by a quarter turn, and that is enough to
  // need a new view.
  const QORMathPlane elsewhere = front.AtDepth(30), turned{QORMathO, QORMathK, -QORMathI};
  Expect(TextOn("Block/side1", &elsewhere), "view is View.2; depth is 7; leader 1 end in space is 50 0 10");
  Expect(TextOn("Block/top", &turned), "view is View.3");

  // Two views now fit the plane, View.2 and this twin. The twin is taken until View.2 is made the
  // active view.
  QORIZEQView_var twin;
  QORIZEQViewFactory_var(Named("Set.1"))->CreateView(twin.Out(), front, QORZEQFrontView);
  Expect(TextOn("Block/top", &front), "view is View.4");
  QORIXOVSet_var(Named("Set.1"))->SetActiveView(QORIZEQView_var(Named("View.2")));
  Expect(TextOn("Block/top", &front), "view is View.2");
}

TEST_F(FactoryTest, ATextOnADimensionStandsBehindItsValueAndGoesWithIt) {
  Play("open Plate");
  const QORIZEQ_var dimension = DimensionOn("Block/side1 Block/side3");
  QORIZEQ_var made;
  EXPECT_EQ(Advanced()->CreateTextOnDimension(dimension, &text, made.Out()), S_OK);
  Expect(made, "text is Deburr; master is Dimension.1; on is Block/side1 Block/side3; view is View.1; leaders are 0");

  // Measures from the text's position to one corner of the value's box, reading both afresh so
  // that it can be used before and after the move.
  const auto gap = [&] {
    QORMathPoint2D box[4], position;
    QORIDrwAnnotationComponent_var(dimension)->GetBox(box);
    QORIDrwAnnotation_var(made)->GetPosition(&position);
    return position.DistanceTo(box[1]);
  };
  EXPECT_NEAR(gap(), 2, 1e-6);
  QORIDrwAnnotation_var(dimension)->Move({15, 4});
  // The text is brought along when the dimension is shown again, so this comes before the second
  // measurement.
  QORIZEQDisplayUpdate_var(dimension)->Show();
  EXPECT_NEAR(gap(), 2, 1e-6);
}

TEST_F(FactoryTest, AFailedTextLeavesNoSetSupportViewOrOtherActiveView) {
  Play("open Plate");
  // The plane calls for a view that the document does not have yet, so a failure has a view to
  // clean up as well.
  const auto onTop = [&](QORIZEQ** made) {
    return Advanced()->CreateTextOnGeometry(Selection("Block/top"), &front, &text, made);
  };
  // Takes away one component at a time, and puts it back so that the next round misses only its
  // own.
  const auto withoutEach = [&] {
    for (const char* component : {"Annotation4", "Annotation25", "Annotation26", "Annotation27", "Annotation28",
                                  "Workbench23", "Workbench46"}) {
      SCOPED_TRACE(component);
      host::SetComponentAvailable(component, false);
      ExpectRefused(onTop);
      ExpectRefused([&](QORIZEQ** made) { return Advanced()->CreateWeld(Selection("Bore/wall"), &front, made); });
      host::SetComponentAvailable(component, true);
    }
  };
  withoutEach();
  // The first round ran without a set, so anything it created would be new. This text now provides
  // set, support and view, and the second round checks that existing ones stay untouched.
  const QORIZEQ_var first = TextOn("Block/side1");
  withoutEach();

  const QORUnicodeString empty;
  // Created before the refusals, so that it is part of their starting state.
  const QORIZEQ_var undrawn = Ask(Named("Set.1"), &QORIZEQFactory::CreateNonSemanticDimension);
  ExpectRefused(
      [&](QORIZEQ** made) { return Advanced()->CreateTextOnGeometry(Selection("Block/top"), nullptr, &empty, made); });
  ExpectRefused([&](QORIZEQ** made) { return Advanced()->CreateTextOnGeometry(Selection(""), nullptr, &text, made); });
  ExpectRefused([&](QORIZEQ** made) { return Advanced()->CreateWeld(Selection("View.1"), nullptr, made); });
  ExpectRefused([&](QORIZEQ** made) { return Advanced()->CreateTextOnDimension(first, &empty, made); });
  ExpectRefused([&](QORIZEQ** made) { return Advanced()->CreateTextOnDimension(undrawn, &text, made); });
}

TEST_F(FactoryTest, ADimensionOnASelectionGetsAViewInWhichItReadsRight) {
  const Wish angle{QORZEQAngularDimension}, diameter{.subtype = QORZEQDiameterSubType};
  // The expected numbers follow from the samples: the block is 20 high, and in the Rig the top of
  // Plate.1 at z = 20 faces the bottom of Plate.2 at z = 100, which gives 80. Working in another
  // part does not change a distance, hence 60 in both of the last rows.
  const struct {
    const char *start, *geometry;
    Wish wish;
    const char* text;
  } cases[] = {
      {"open Plate", "Block/top Block/bottom", {}, "20"},
      {"open Plate", "Bore/wall Drill/wall", {}, "60"},
      {"open Plate", "Block/top Block/side2", angle, "90°"},
      {"open Plate", "Block/top Block/side2", angle.With(&Wish::definition, QORDimDefinition{.angleSector = 6}), "90°"},
      {"open Spindle", "Journal/wall", diameter, "Ø20"},
      {"open Spindle", "Taper/wall", angle, "22.62°"},
      {"open Rig", "Plate.1/Block/top Plate.2/Block/bottom", {}, "80"},
      {"open Rig\n work in Plate.2", "Plate.2/Block/side1 Plate.2/Block/side3", {}, "60"},
      {"open Rig\n work in Plate.1", "Plate.2/Block/side1 Plate.2/Block/side3", {}, "60"},
  };
  // Runs the row plain and semantic; only the semantic dimension offers the advanced interface.
  for (const auto& [start, geometry, wish, shown] : cases)
    for (const Wish& each : {wish, wish.Semantic()}) {
      SCOPED_TRACE(host::Concat(start, ": ", geometry, each.semantic ? ", semantic" : ""));
      Play(start);
      QORIZEQ_var made;
      EXPECT_EQ(Dimension(Selection(geometry), each, made.Out()), S_OK);
      Expect(made, host::Concat("name is Dimension.1; text is ", shown));
      EXPECT_EQ(Is<QORIZEQAdvDim>(made), each.semantic);
      // Starts as false, so a check that writes nothing cannot pass as readable.
      bool readable = false;
      QORZEQDimensionUIServices::CheckAnnotationPlane(made, &readable, false);
      EXPECT_TRUE(readable);
      Play("undo\n close");
    }
}

TEST_F(FactoryTest, AChamferIsMeasuredOnThreeElementsAndTheCallerKeepsItsSelection) {
  Play("open Bracket");
  const QORSO_var selection = Selection("Break/flat Base/top Base/side1 Base/bottom");
  QORIZEQ_var made;
  EXPECT_EQ(Dimension(selection, {QORZEQChamferDimension, QORZEQDistanceSubType, {{QORDrwDimChamfer}}}, made.Out()),
            S_OK);
  // The dimension uses fewer elements than were selected, but the caller's selection must still
  // hold its four.
  EXPECT_EQ(selection->GetSize(), 4);
  Expect(made, "text is \"2 x 2\"; on contains Break/flat; on contains Base/bottom");
}

TEST_F(FactoryTest, AFailedDimensionLeavesNoView) {
  Play("open Plate");
  // A single plane offers no distance. The pair below does, but only a radius is allowed there,
  // which two parallel faces cannot give.
  ExpectRefused([&](QORIZEQ** made) { return Dimension(Selection("Block/top"), {}, made); });
  ExpectRefused([&](QORIZEQ** made) {
    return Dimension(Selection("Block/top Block/bottom"), {.allowed = {{QORDrwDimRadius}}}, made);
  });
}

TEST_F(FactoryTest, OnlyTheSettingZeroSwitchesTheConstantOffsetOff) {
  Play("open Plate");
  const QORITTRS_var support = SupportOn("Block/top Block/bottom");
  TurnTo(support);
  // The first row leaves the setting alone and has to stay first, because the values played by the
  // later rows would otherwise hide the default.
  for (const auto& [setting, expected] : {std::pair("", 1), {"0", 0}, {"1", 1}}) {
    if (*setting) Play(host::Concat("setting DIMENSION_CONST_OFFSET_SETTING is ", setting));
    QORIDrwDimDimension_var made;
    QORZEQFactoryAdvancedBase::CreateDimensionOnTTRS(support, nullptr, QORAnnOtherElement, nullptr, nullptr, false,
                                                     QORZEQLinearDimension, QORZEQDistanceSubType, made.Out(), true,
                                                     nullptr);
    int mode = -1;
    made->GetConstantOffset(&mode);
    EXPECT_EQ(mode, expected) << setting;
  }
}

TEST_F(FactoryTest, TheElementaryFactoryMakesNotesInAPartAndInAProduct) {
  const struct {
    const char *sample, *face, *anchor, *beside;
  } cases[] = {{"Plate", "Block/side1", "50 0 10", "50 -5 10"}, {"Rig", "Plate.2/Block/side1", "0 50 110", "0 45 110"}};
  // The flag note stands on the anchor itself, the text 5 away from it: 50 0 10 becomes 50 -5 10
  // in the part, and 0 50 110 becomes 0 45 110 in the product.
  for (const auto& [sample, face, anchor, beside] : cases) {
    Play(host::Concat("open ", sample));
    const QORITTRS_var surface = SupportOn(face);
    const std::string placed = host::Concat("view is View.1; on is ", face, ";");
    QORIZEQ_var made;
    Elementary()->CreateFlagNote(surface, made.Out());
    Expect(made, placed + "kind is flag note; text is 1; frame type is 7; place in space is " + anchor);
    Elementary()->CreateText(surface, made.Out());
    Expect(made, placed + "kind is text; text is \"\"; leaders are 0; place in space is " + beside);
    Elementary()->CreateNoa(surface, made.Out());
    Expect(made, placed + "kind is note with attributes");
    Elementary()->CreateFlagNote(surface, made.Out());
    // Numbering counts flag notes only, since the text and the note made in between do not raise
    // it.
    Expect(made, "text is 2");
    Elementary()->CreateAnnotationOnSet(made.Out());
    Expect(made, "kind is annotation; view is none; on is none");
    Play("close");
  }
}

TEST_F(FactoryTest, ACopiedNoteStandsToItsOwnSurfaceAsItsSourceDoes) {
  Play("open Plate");
  QORIZEQ_var source, copy;
  Elementary()->CreateNoa(SupportOn("Block/side1"), source.Out());
  QORIZEQNoa_var(source)->SetComments(L"After hardening");
  QORIDrwText_var(source)->SetString("Ra 0.8");
  QORIDrwAnnotation_var(source)->SetPosition({60, -15});
  source->SetFlag(false);
  // Without a leader the copy goes to 60 -20, just 5 below its source, although its position link
  // already names side2.
  Elementary()->CreateNoaFromAnnotation(source, SupportOn("Block/side2"), copy.Out());
  Expect(copy, "text is \"Ra 0.8\"; position is 60 -20; leaders are 0; position link is Block/side2");

  // With a leader the offset from its end is carried over. The source stands at 60 -15 with its
  // end at 50 0, an offset of 10 -15, so the copy, whose leader ends at 100 30, stands at 110 15.
  Play("select Note.1\n start ZEQAddLeader\n click at 50 0 0\n escape");
  Elementary()->CreateNoaFromAnnotation(source, SupportOn("Block/side2"), copy.Out());
  Expect(copy, "position is 110 15; leaders are 1; leader 1 end is 100 30; leader 1 link is Block/side2");
  Expect(source, "position is 60 -15; leader 1 end is 50 0");
  QORReceivedText comments;
  QORIZEQNoa_var(copy)->GetComments(comments.Out());
  EXPECT_EQ(comments.Text(), "After hardening");
  // Set to true beforehand, so that the false must come from the copy.
  bool flag = true;
  copy->GetFlag(&flag);
  EXPECT_FALSE(flag);
}

TEST_F(FactoryTest, TheElementaryFactoryRefusesWithoutATraceButNeedsNoView) {
  Play("open Spindle");
  // Taken from the Spindle before the Plate is opened, which makes it a support from another
  // document than the set's.
  const QORITTRS_var foreign = SupportOn("Journal/wall");
  Play("open Plate");
  const QORITTRS_var surface = SupportOn("Block/top");
  // A text rather than a note with attributes, so it cannot serve as the source of a copy.
  const QORIZEQ_var noNote = TextOn("Block/top");
  ExpectRefused([&](QORIZEQ** made) { return Elementary()->CreateText(nullptr, made); });
  ExpectRefused([&](QORIZEQ**) { return Elementary()->CreateFlagNote(surface, nullptr); });
  ExpectRefused([&](QORIZEQ** made) { return Elementary()->CreateNoa(foreign, made); });
  ExpectRefused([&](QORIZEQ** made) { return Elementary()->CreateNoaFromAnnotation(nullptr, surface, made); });
  ExpectRefused([&](QORIZEQ** made) { return Elementary()->CreateNoaFromAnnotation(noNote, surface, made); });

  // The advanced factory refuses when this component is missing, while the elementary one still
  // creates the text and leaves it without a view.
  Play("component Annotation4 is missing");
  QORIZEQ_var made;
  EXPECT_EQ(Elementary()->CreateText(surface, made.Out()), S_OK);
  Expect(made, "on is Block/top; view is none");

  // Fetched before closing, as the current set could not be asked afterwards. The held factory
  // must then fail cleanly, with its document gone.
  const QORIZEQFactoryElementary_var kept = Elementary();
  Play("close");
  EXPECT_EQ(kept->CreateText(surface, made.Out()), E_FAIL);
}

}  // namespace
