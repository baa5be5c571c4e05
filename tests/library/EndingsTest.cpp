// Each way in which commands hold their work, left in each way that the user has.

#include "annotation/SetStore.h"
#include "command/Editor.h"
#include "command/Engine.h"
#include "component/Text.h"
#include "model/Document.h"
#include "support/Kinds.h"

using namespace host;

namespace {

// One way of leaving a command. The script for OK is empty, because each course brings its own
// confirmation.
struct Ending {
  const char* name;
  const char* acts;
};

constexpr Ending Endings[] = {
    {"OK", ""},
    {"Cancel", "press Cancel"},
    {"CloseBox", "press Window"},
    {"Escape", "escape"},
    {"AnotherCommand", "start ZEQNoa\n escape"},
    {"DoubleClick", "double-click A\n press Cancel"},
    {"WindowCloses", "close"},
};

// The last three are the texts that are new on the part then.
struct Course {
  // The name is joined with that of an ending to form the test name, so it may hold only letters,
  // digits and underscores.
  const char* name;
  const char* acts;
  const char* confirmed;
  const char* refused = "";
  // Expected after an ending that is neither OK, Cancel nor CloseBox. An empty text means that
  // nothing is kept and no undo step is recorded.
  const char* left = "";
  // Played instead of the ending's script for OK. The dimension courses add clicks, as the one in
  // hand still needs a place.
  const char* confirm = "press OK";
};

// Ends inside Plate.1 of the Rig, so the courses pick by product paths.
constexpr const char* Ground =
    "open Plate\n make datum A on Block/bottom as A\n make datum B on Block/side1\n make datum C on Block/side4\n"
    "make tolerance position 0.2 to A B C on Bore/wall as Bolt\n start ZEQWeld\n pick Block/side3\n type a4 into "
    "Text1\n"
    "press OK\n select nothing\n open Rig\n work in Plate.1";

// In DimensionInHand the Ø10 is already placed while the Ø8 is not, so Cancel drops only the Ø8.
// In DimensionPlaced, Cancel drops the single dimension but Escape keeps it.
constexpr Course Courses[] = {
    {"Creation", "start ZEQText\n pick Plate.1/Block/top\n type Ream into Text", "Ream"},
    {"Edition", "double-click Bolt\n press MaterialCondition", "⌖|Ø0.2 M|A|B|C"},
    {"EditionWithItsOwnStep", "double-click Weld.1\n type a6 into Text1", "a6"},
    {"DimensionInHand",
     "start ZEQDiameterDim\n pick Plate.1/Bore/wall\n press OK\n click at 30 50 0\n pick Plate.1/Drill/wall", "Ø10, Ø8",
     "Ø10", "Ø10", "press OK\n click at 80 50 0\n click at 0 0 0"},
    {"DimensionPlaced", "start ZEQDiameterDim\n pick Plate.1/Bore/wall\n type 0.1 into UpperLimit\n click at 30 50 0",
     "Ø10 +0.1/0", "", "Ø10 +0.1/0", "press OK\n click at 0 0 0"},
    {"BasicDimensions", "start ZEQBasicDim\n pick Bolt\n press QORZEQBtnBDAutomation", "[30], [20]", "", "[30], [20]"},
};

class Leaving : public KindsTest, public testing::WithParamInterface<std::tuple<Course, Ending>> {
protected:
  // Quotes are stripped so that the texts compare with the plain ones in the courses.
  static std::vector<std::string> Texts() {
    std::vector<std::string> texts;
    for (Feature* each : FeatureNamed("Set.1").Items(zeq::Annotations))
      std::erase(texts.emplace_back(Fact(*each, "text")), '"');
    return texts;
  }
};

TEST_P(Leaving, KeepsWhatIsFinishedAndNothingElse) {
  const auto& [course, ending] = GetParam();
  const std::string end = ending.name;
  const std::string kept = end == "OK"                            ? course.confirmed
                           : end == "Cancel" || end == "CloseBox" ? course.refused
                                                                  : course.left;
  Play(Ground);
  const QORDocument& part = *FeatureNamed("A").Document();
  // Taken after the ground script, so its own annotations and steps do not count.
  const std::vector<std::string> before = part.Dump(), texts = Texts();
  const std::size_t steps = TheJournal().StepCount();

  Play(course.acts);
  Play(end == "OK" ? course.confirm : ending.acts);
  EXPECT_TRUE(TheEngine().IsSelecting());
  for (QORFrmEditor* editor : QORFrmEditor::All()) EXPECT_EQ(editor->GetHSO()->GetSize(), 0);
  std::vector<std::string> made = Texts();
  // Removes one match per earlier text, so a new annotation that repeats an old text still counts
  // as new.
  for (const std::string& text : texts)
    if (const auto old = std::ranges::find(made, text); old != made.end()) made.erase(old);
  EXPECT_EQ(Join(made, ", "), kept);
  // Whatever is kept forms a single step, even the two dimensions of one course, and one undo
  // restores the part.
  EXPECT_EQ(TheJournal().StepCount(), steps + !kept.empty());
  if (!kept.empty()) TheEngine().Undo();
  EXPECT_EQ(part.Dump(), before);
}

INSTANTIATE_TEST_SUITE_P(, Leaving, testing::Combine(testing::ValuesIn(Courses), testing::ValuesIn(Endings)),
                         [](const auto& cell) {
                           return Concat(std::get<Course>(cell.param).name, std::get<Ending>(cell.param).name);
                         });

}  // namespace
