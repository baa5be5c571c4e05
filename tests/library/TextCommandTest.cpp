// The text commands as other commands start them, with the objects handed over.

#include "QORZEQCmdSpecialTextCreation.h"
#include "QORZEQCmdTextCreation.h"
#include "annotation/AnnotationStore.h"
#include "command/Engine.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"

namespace {

// The objects that the tests below name, such as Base/side2 and Bolts/2/wall, come from Bracket,
// which is opened before each test body runs.
class TextCommandTest : public HostTest {
protected:
  TextCommandTest() { Play("open Bracket"); }
};

// The leader ends at the x and y of the given point, 120 25, and the text stands 20 further along
// x, at 140 25. Starting, typing and OK together must add up to a single undo step.
TEST_F(TextCommandTest, OnASupportItStartsAtThePointThatTheCallerGives) {
  host::TheEngine().Act([] {
    // The test never deletes the command. The pointer is kept only to give it the pick point
    // before the script goes on.
    auto* command = new QORZEQCmdTextCreation(SupportOn("Base/side2"), nullptr, QORCommandModeExclusive);
    command->SetPointAndVector({{120, 25, 5}, QORPickData::OutwardNormal, QORMathI});
  });
  Play(R"(type Flat into Text
          press OK
          expect Text.1 leader 1 end is 120 25
          expect Text.1 position is 140 25
          expect undo steps is 1)");
}

// With no support and Text.1 handed over instead, the new text is placed relative to Text.1.
// Dragging Text.1 by 5 in y takes Text.2 from 14.8 50 to 14.8 55.
TEST_F(TextCommandTest, OnAnAnnotationItHasNoLeaderAndFollows) {
  Play("start ZEQText\n pick Base/top at 10 30 10\n type A into Text\n press OK");
  host::TheEngine().Act([] { new QORZEQCmdTextCreation(nullptr, Named("Text.1"), QORCommandModeExclusive); });
  Play(R"(type B into Text
          press OK
          expect Text.2 leaders is 0
          expect Text.2 position is 14.8 50
          select Text.1
          drag Text.1 by 0 5 0
          expect Text.2 position is 14.8 55)");
}

// The text stands 10 below the value: -20 gives -30. After the move by 5 -5 the value is at 65
// -25, so the text is expected at 65 -35.
TEST_F(TextCommandTest, OnADimensionItStandsBelowTheValueAndFollowsThat) {
  const QORIDrwAnnotation_var dimension = DimensionOn("Base/side4 Base/side2");
  dimension->SetPosition({60, -20});
  Play(R"(start ZEQText
          pick Dimension.1
          type "after coating" into Text
          press OK
          expect Text.1 master is Dimension.1
          expect Text.1 position is 60 -30)");
  dimension->Move({5, -5});
  // The move is made directly on the dimension, outside any script step, and the refresh comes
  // before the text's position is read.
  QORIDrwProperties_var(dimension)->Refresh();
  Play("expect Text.1 position is 65 -35");
}

// Given neither a support nor an annotation, the command must end at once, back at Select, with a
// dump equal to the one taken before.
TEST_F(TextCommandTest, WithoutASupportNothingStays) {
  const std::vector<std::string> before = Dump();
  host::TheEngine().Act([] { new QORZEQCmdTextCreation(nullptr, nullptr, QORCommandModeExclusive); });
  Play("expect command is Select");
  EXPECT_EQ(Dump(), before);
}

TEST_F(TextCommandTest, TheCountTextCountsThePatternAndEndsByItself) {
  // Text.1 takes the first name, and Base/top is left selected so that the later check for an
  // empty selection has something to clear.
  Play("start ZEQText\n pick Base/top\n type A into Text\n press OK\n select Base/top");
  host::TheEngine().Act([] {
    // The text is made by the set beforehand and handed over. The four walls then give "4x", with
    // no OK pressed.
    const QORIZEQ_var text = Ask(Named("Set.1"), &QORIZEQSet::CreateSpecialText);
    new QORZEQCmdSpecialTextCreation(SupportOn("Bolt/wall Bolts/2/wall Bolts/3/wall Bolts/4/wall"), text,
                                     QORCommandModeExclusive);
  });
  Play(R"(expect Text.2 text is "4x"
          expect Text.2 leader 1 link contains Bolt/wall
          expect command is Select
          expect selection is none)");

  // Two faces of Base give no count, and no text is handed over. Text.3 is still made, but stays
  // empty.
  host::TheEngine().Act(
      [] { new QORZEQCmdSpecialTextCreation(SupportOn("Base/top Base/bottom"), nullptr, QORCommandModeExclusive); });
  Play(R"(expect Text.3 text is "")");
}

class NoteSymbols : public HostTest {};

TEST_F(NoteSymbols, ACataloguedDittoGivesTheNoteANewOneOfItsDetail) {
  // Needs the dialog of Mark to be open, by its creation or a double-click, and closes it again.
  // Returns the ditto that Mark holds afterwards.
  const auto choose = [](const std::string& component) {
    Play("press RepFrameBrowser\n choose " + component + " in Components\n press OK\n press OK");
    return host::Feature::Of(Named("Mark"))->Get(host::zeq::NoaDitto);
  };
  Play(R"(open Symbols
          put Critical into catalogue Notes
          start ZEQNoa
          pick Card/side2
          type Mark into DefFrameNoaEdt
          press RepFrameDittoRbt)");
  host::Feature* first = choose("Critical");
  // The alias marks the first ditto, so that the script can tell at the end whether it is still
  // there.
  first->Set(host::Alias, "Stamp");
  Play("put Stamp into catalogue Notes\n double-click Mark");
  // Choosing Stamp must not reuse the ditto it was catalogued from. Only the pointers are
  // compared, since the first one is expected to be gone by now.
  EXPECT_NE(choose("Stamp"), first);
  Play("expect no Stamp\n expect Mark text is ◆");
}

}  // namespace
