// The built player, started as a user starts it, on input that is wrong.

#include <sys/wait.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>

#include "component/Settings.h"
#include "component/Text.h"
#include "model/Journal.h"
#include "support/HostTest.h"

namespace {

using namespace host;
namespace files = std::filesystem;

// Works in a folder of its own, so that messages name files without a path.
class Player : public HostTest {
protected:
  // The path of the test program is absolute, so the link to the player beside its folder still
  // holds after the change of folder.
  Player() {
    std::string pattern = files::temp_directory_path() / "player-XXXXXX";
    files::current_path(folder_ = mkdtemp(pattern.data()));
    files::create_symlink(files::read_symlink("/proc/self/exe").parent_path() / "../player", "player");
  }
  // Leaves the folder before removing it. Otherwise the process would stand in a folder that is
  // gone, and the next fixture couldn't ask for its current one.
  ~Player() override {
    files::current_path(former_);
    files::remove_all(folder_);
  }

  // Binary, so that marks, control characters and line ends arrive unchanged. The stream is a
  // temporary and closes at the end of the statement, before a player can read the file.
  static void Write(const char* file, const std::string& text) { std::ofstream(file, std::ios::binary) << text; }

  // What it says on the error output; it must end with exit code 1.
  static std::string ComplaintOf(const std::string& arguments) {
    // `std::system` gives a wait status, not an exit code. A player that crashes makes the shell
    // exit with more than 128, so it isn't taken for a refusal.
    const int status = std::system(Concat("./player ", arguments, " >out 2>err").c_str());
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 1) << "status " << status;
    return ReadFile("err").value_or("");
  }
  // The output of the latest run; the next run overwrites it.
  static std::string Printed() { return ReadFile("out").value_or(""); }

  // The first line break must be the last character. For an empty text both sides of that
  // comparison are `npos`, so it is the check of the beginning that catches silence.
  static void ExpectOneLine(const std::string& said, const std::string& beginning) {
    EXPECT_EQ(said.substr(0, beginning.size()), beginning);
    EXPECT_EQ(said.find('\n'), said.size() - 1) << said;
  }

private:
  // Initialised before the constructor's body changes the current folder, so it holds the one to
  // return to.
  files::path former_ = files::current_path();
  files::path folder_;
};

// One act that must be refused, with what leads up to it.
struct BadAct {
  // Becomes part of the test's name, so it must be unique and hold no spaces or punctuation.
  const char* name;
  // Lines that succeed. Each must end with a line break, since `line` is appended directly and the
  // expected line number comes from counting the breaks.
  const char* before;
  const char* line;
  const char* complaint;  // how it begins
  // The file is written for every row, so a row that leaves this out has an empty Broken.part,
  // which is what EmptyPart needs.
  const char* part = "";  // Broken.part
};

constexpr const char* WithPanel =
    "open Plate\nstart QORXOVViewCreationHdr\npick Block/top\nstart ZEQProjectedViews\n"
    "pick View.1\n";

// Two texts whose picked points lie 40 apart in X, which the drags below build on.
constexpr const char* WithTwoTexts =
    "open Plate\nstart ZEQText\npick Block/top at 50 30 20\ntype first into Text\npress OK\nselect nothing\n"
    "start ZEQText\npick Block/top at 90 30 20\ntype second into Text\npress OK\nselect nothing\n";
// Moves the second text by exactly the distance between the two points, onto the first. These
// strings must stay above `BadActs`, which keeps pointers into them and is initialised after them
// in order of definition.
const std::string WithTextOnText = Concat(WithTwoTexts, "drag Text.2 by -40 0 0\n");
// Takes the second text 40 past the first and 20 aside, so that a line, and not its text, crosses
// Text.1.
const std::string WithLineThroughText = Concat(WithTwoTexts, "drag Text.2 by -80 20 0\n");

// Complaints are compared by their beginning, so a row can stop before a list of suggestions that
// may grow. An error in Broken.part carries that file's own line number after the one of the
// scenario, as in "a.scenario:1: Broken.part:3: ".
const BadAct BadActs[] = {
    {"NoPart", "", "pick Block/top", "no part is open; begin with `open Plate`"},
    {"UnknownPart", "", "open Plat", R"(there is no sample part "Plat"; try Plate, )"},
    {"UnknownFace", "open Plate\n", "pick Block/tpo", R"(there is no object "Block/tpo"; try Block/top, )"},
    {"UnknownHeader", "open Plate\n", "start ZEQTxet", R"(there is no header "ZEQTxet"; try ZEQText, )"},
    {"UnknownButton", WithPanel, "press TopVeiw", R"(there is no button "TopVeiw"; try TopView, )"},
    {"InsensitiveButton", WithPanel, "press OK", "the button OK is insensitive; try Cancel, "},
    {"GreyedEntry", "open Plate\nstart QORXOVViewCreationHdr\npick Block/top\n",
     R"(choose "Select Annotations" from the menu of View.1)", R"("Select Annotations" is greyed out; try ")"},
    {"GreyedField", "open Plate\nstart ZEQDiameterDim\npick Bore/wall\n", "toolbar tolerance is 0.1 0",
     "the field is greyed out, "},
    {"ImpossibleSize", "open Plate\n", "set Block height to -5", "The height of Block must be greater than 0."},
    {"TooThinForAHead", "open Bracket\n", "set Base height to 2.5",
     "The depth of Sunk must be greater than that of its head, 2.5 mm."},
    {"FailedExpectation", "open Plate\n", "expect Block height is 21", "expected Block height to be 21, but it is 20"},
    {"TextOnText", WithTextOnText.c_str(), "expect Text.1 is clear", "Text.1 lies on the text of Text.2"},
    {"LineThroughText", WithLineThroughText.c_str(), "expect Text.1 is clear",
     "Text.1 has a line through its text, of "},
    {"ArrowElsewhere", WithTwoTexts, "expect Text.1 points at Bore/wall", "no arrow of Text.1 ends on Bore/wall"},
    {"NotBeside", WithTwoTexts, "expect Text.1 is beside Block/top", "Text.1 lies on Block/top"},
    {"UnknownFeature", "", "open Broken", R"(Broken.part:3: there is no kind of feature "hoel"; try hole, )",
     "part Broken\npad Block box 9 9 9\nhoel Bore on Block/top"},
    {"NoNumber", "open Plate\nset Block height to 30\n", "open Broken",
     R"(Broken.part:2: `box` takes 3 numbers, and "wide" is none)", "part Broken\npad Block box 9 wide 9"},
    {"InstanceOfItself", "", "open Broken", "Broken.part:3: Broken can't hold an instance of itself",
     "product Broken\ninstance A of Plate\ninstance B of Broken"},
    {"EmptyPart", "", "open Broken", "Broken.part:1: the line `part Broken` or `product Broken` is missing"},
};

class ActThatCannotBeDone : public Player, public testing::WithParamInterface<BadAct> {};

// Every row runs twice: in the built player, for the message and exit code, and then in this
// process, where the model and the undo steps can be compared.
TEST_P(ActThatCannotBeDone, IsRefusedInOneLineAndChangesNothing) {
  const BadAct& act = GetParam();
  Write("Broken.part", act.part);
  // The extra act at the end would add to the output if the player went on after the refusal.
  Write("a.scenario", Concat(act.before, act.line, "\nshow session\n"));
  const auto number = std::ranges::count(std::string_view(act.before), '\n') + 1;
  ExpectOneLine(ComplaintOf("a.scenario"), Concat("a.scenario:", number, ": ", act.complaint));
  // The player prints an act before doing it, so the refused line must be the last thing printed.
  EXPECT_TRUE(Printed().ends_with(Concat(act.line, "\n"))) << Printed();

  Play(act.before);
  const std::vector<std::string> before = Dump();
  // Compared apart from the dump, because an act that is rolled back could leave the model as it
  // was and still add an undo step.
  const std::size_t undoSteps = TheJournal().StepCount();
  EXPECT_NE(RefusalOf(act.line), "");
  EXPECT_EQ(TheJournal().StepCount(), undoSteps);
  EXPECT_EQ(Dump(), before);
}

INSTANTIATE_TEST_SUITE_P(Player, ActThatCannotBeDone, testing::ValuesIn(BadActs),
                         [](const auto& each) { return each.param.name; });

TEST_F(Player, FindsASlipInTheLastLineBeforeAnythingIsDone) {
  using namespace std::string_literals;
  // The lines are `std::string` and the last one has the suffix `s` because it contains a zero
  // character, at which a plain C string would end.
  const std::pair<std::string, const char*> cases[] = {
      {"pik Block/top", R"(there is no verb "pik"; try pick, )"},
      {"pick Block/top at 1 2", R"(this is no way to say "pick"; write `pick NAME [at X Y Z])"},
      {"click at 1 2 1e999", R"(Z must be a number, not "1e999")"},
      {R"(type "open into Text)", "a quote is not closed; write"},
      {"\x1B[2J\0\x7F"s, "this line holds a control character; write plain text"},
  };
  for (const auto& [line, complaint] : cases) {
    Write("a.scenario", "open Plate\n\n# a comment\n" + line);
    ExpectOneLine(ComplaintOf("a.scenario"), Concat("a.scenario:4: ", complaint));
    EXPECT_EQ(Printed(), "");
  }
}

TEST_F(Player, NamesTheFileThatIsMissingAndPlaysNothing) {
  Write("a.scenario", "open Plate");
  // The scenario itself is fine, so the argument alone is to blame. Where the complaint stops
  // after the file name, just the name is compared; libm.so.6 is a real library, but not the one
  // asked for.
  const std::pair<const char*, const char*> cases[] = {
      {"b.scenario", "b.scenario: there is no such scenario; the examples are in scenarios/"},
      {"--library ./gone.so a.scenario", "./gone.so: "},
      {"--library ./a.scenario a.scenario", "./a.scenario: "},
      {"--library libm.so.6 a.scenario", "libm.so.6: this is not the editing library; --library names"},
      {"--resources gone a.scenario", "gone: the catalogue QORZEQWorkbench.txt is not there; --resources names"},
      {"--libary a.scenario", R"(player: "--libary" is not understood; give one scenario, or --help)"},
  };
  for (const auto& [arguments, complaint] : cases) {
    ExpectOneLine(ComplaintOf(arguments), complaint);
    EXPECT_EQ(Printed(), "");
  }
}

TEST_F(Player, ReadsFilesThatBeginWithAByteOrderMark) {
  const std::string mark = "\xEF\xBB\xBF";
  files::copy(ResourceFolder(), "texts", files::copy_options::recursive);
  // The old text is read before `Write` opens and so empties the file. The new title goes into the
  // very first line, where a mark that wasn't skipped would become part of the word "Title" and
  // the title wouldn't be found.
  Write("texts/QORZEQCmdCreationSet.txt", mark + "Title = Marked\n" + *ReadFile("texts/QORZEQCmdCreationSet.txt"));
  Write("Cube.part", mark + "part Cube");
  Write("a.macro", mark + "n = 1");
  Write("a.scenario", mark + "open Cube\nrun macro a.macro\nexpect n is 1\nstart QORZEQNewPrdXOVHdr");
  EXPECT_EQ(std::system("./player --resources texts a.scenario >out 2>&1"), 0) << Printed();
  EXPECT_NE(Printed().find("Marked starts"), std::string::npos) << Printed();
}

TEST_F(Player, NamesTheCatalogueThatAnActLacks) {
  Write("Plate.part", "part Plate");
  Write("a.scenario", "open Plate\nstart QORZEQNewPrdXOVHdr\ntype \"\" into AliasEdt\npress OK");
  const std::pair<const char*, const char*> cases[] = {
      {"QORZEQCmdCreationSet", R"(a.scenario:2: there is no text "Title" in texts/QORZEQCmdCreationSet.txt)"},
      {"QORZEQWndCreateSet", R"(a.scenario:2: there is no text "Title" in texts/QORZEQWndCreateSet.txt)"},
      {"QORZEQCommand", "a.scenario:4: this act logged a fault"},
  };
  for (const auto& [catalogue, complaint] : cases) {
    // Brings back the catalogue that the previous round removed, so that one is missing at a time.
    // Without `skip_existing` the copy would fail on the files already there.
    files::copy(ResourceFolder(), "texts", files::copy_options::recursive | files::copy_options::skip_existing);
    files::remove(Concat("texts/", catalogue, ".txt"));
    const std::string said = ComplaintOf("--resources texts a.scenario");
    ExpectOneLine(said, complaint);
    EXPECT_NE(said.find(Concat("texts/", catalogue, ".txt")), said.npos) << said;
  }
}

TEST_F(Player, LeavesOneReportOfEachPartAndTouchesNoneOfARunningSession) {
  const auto pages = [] {
    std::set<std::string> found;
    for (const auto& entry : files::recursive_directory_iterator("."))
      if (entry.path().extension() == ".html") found.insert(entry.path());
    return found;
  };
  using Pages = std::set<std::string>;
  // Plate is reported twice, yet one page of it may remain.
  Write("a.scenario", "open Panel\nstart ZEQReport\nopen Plate\nstart ZEQReport\nstart ZEQReport\n");
  const auto play = [] { return std::system("TMPDIR=. ./player a.scenario >out 2>&1"); };
  // Two finished runs in a row: the second must end with the same two pages and not add a folder
  // of its own.
  EXPECT_EQ(play() + play(), 0) << Printed();
  EXPECT_EQ(pages(), (Pages{"./rule-reports-1/Panel.part.html", "./rule-reports-1/Plate.part.html"}));

  // From here this process is the running session and keeps its reports in the same place as the
  // players it starts.
  SetEnvironment("TMPDIR", ".");
  Play("open Plate\nmake datum b on Block/top\nstart ZEQReport");
  EXPECT_EQ(play(), 0) << Printed();
  // The player has just reported an empty-handed Plate, without a datum. Finding Block/top shows
  // that the session's own page wasn't overwritten.
  Play("expect report path is ./rule-reports-1/Plate.part.html\nexpect report file contains Block/top");
  // Two more than before, so the player put its pair apart from the session's.
  EXPECT_EQ(pages().size(), 4);
}

// The first has its dialog open while the second saves; it waits for a part that comes through a pipe.
TEST_F(Player, WhoSavesInTurnsLosesNothingOfTheOther) {
  // `meanwhile` is played between opening the dialog and pressing OK, so the other player can save
  // while this one already shows the old state.
  const auto schema = [](const char* value, const char* meanwhile) {
    return Concat("open Cover\nmake datum A on Lid/bottom\nmake tolerance position ", value,
                  " to A on Dowel/wall\nselect Set.1\nstart ZEQCreateSchema\n", meanwhile, "press OK\nexpect no box\n");
  };
  // As above, with the choice made after the wait, so that each player changes one option and must
  // keep the other's.
  const auto options = [](const char* choice, const char* meanwhile) {
    return Concat("open Plate\nstart ZEQReportSettings\n", meanwhile, choice, "\npress OK\n");
  };
  Write("1.scenario", schema("0.1", "open Late\nopen Cover\n"));
  Write("2.scenario", schema("0.3", ""));
  Write("3.scenario", options("choose Failed in Objects", "open Late\nopen Plate\n"));
  Write("4.scenario", options("press Descriptions", ""));
  // Run last, on its own: both changes must have been saved, the one of scenario 3 and the one of
  // scenario 4.
  Write("look.scenario",
        "open Plate\nstart ZEQReportSettings\nexpect control Objects is Failed\nexpect control Descriptions is off\n");
  // Opening the pipe for writing blocks until the first player opens Late, with its dialog already
  // up. Then the second player runs to its end, and after that the part is sent, which lets the
  // first go on to OK. `wait` yields the first player's exit status, and a failure ends the script
  // at once.
  EXPECT_EQ(std::system("export QOR_SETTINGS_FOLDER=. && mkfifo Late.part && "
                        "for first in 1 3; do ./player $first.scenario >out 2>&1 & "
                        "{ ./player $((first + 1)).scenario >out2 2>&1; printf 'part Late\\npad Block box 9 9 9\\n'; } "
                        ">Late.part; wait $! || exit; done && "
                        "./player look.scenario >out 2>&1"),
            0)
      << Printed();
  // A missing catalogue reads as empty and fails for both values.
  const std::string catalogue = ReadFile("Schemas.catalog").value_or("");
  for (const char* value : {"Ø0.1", "Ø0.3"}) EXPECT_NE(catalogue.find(value), catalogue.npos) << value;
}

}  // namespace
