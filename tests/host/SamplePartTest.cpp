/*
 * Feeds the sample reader texts that describe parts and products, then checks either the refusal
 * it gives or the model it builds. Faulty texts go through RefusalOfSample, which turns a thrown
 * Refusal into a string; good ones are opened and then changed by commands given to Play. States
 * of the model are compared as dumps taken before and after a step, places as numbers within 1e-9.
 */
#include <random>

#include "command/Editor.h"
#include "command/Engine.h"
#include "component/Catalogues.h"
#include "component/Refusal.h"
#include "component/Text.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"
#include "parameters/ParameterStore.h"
#include "player/core/Scenario.h"
#include "player/parts/SampleParts.h"
#include "player/parts/Sizes.h"
#include "support/HostTest.h"

using namespace host;

namespace {

struct SamplePartTest : HostTest {
  // Gives the text of the refusal, or an empty string if the sample opened. An opened document
  // stays open, so a caller whose text may succeed has to close it. Exceptions other than Refusal
  // pass through and fail the test.
  static std::string RefusalOfSample(const std::string& lines) {
    try {
      player::OpenSampleText(lines);
      return "";
    } catch (const Refusal& refusal) {
      return refusal.what();
    }
  }
};

TEST_F(SamplePartTest, ABrokenOneSaysWhereAndWhatWouldFitAndLeavesNothing) {
  const std::string block = "part P\npad B box 10 20 30\n";
  const std::pair<std::string, std::string> cases[] = {
      {"", "sample:1: the line `part NAME` or `product NAME` is missing"},
      {"pad B box 1 2 3", "sample:1: begin with `part NAME` or `product NAME`"},
      {block + "hoel H", "sample:3: there is no kind of feature \"hoel\"; try hole,"},
      {block + "pad B box 1 2 3", "sample:3: the name B is taken"},
      {block + "pad C box 1 2", "sample:3: pad C needs `box` with 3 numbers"},
      {block + "pad C box 1 2 x", "sample:3: `box` takes 3 numbers, and \"x\" is none"},
      {block + "pad C box 1 2 0", "sample:3: The height of C must be greater than 0."},
      {block + "pad C box 1 2 3 alnog 0 0 1", "sample:3: there is no option of this pad \"alnog\"; try along,"},
      {block + "pad C box 1 2 3 along 0 0 0", "sample:3: `along` takes a direction, and 0 0 0 is none"},
      {block + "\n# a hole\nhole H on B/tpo at 1 1 diameter 1 through",
       "sample:5: there is no face \"B/tpo\"; try B/top,"},
      {block + "hole H on B/top at 1 1 diameter 1", "sample:3: hole H needs `depth` or `through`"},
      {block + "hole H on B/top at 50 50 diameter 5 through", "sample:3: H would lie beside B/top; `at` counts from"},
      {block + "thread T on B diameter 1 pitch 1 depth 1",
       "sample:3: T can only be cut into a cylindrical hole or shaft."},
      {block + "pattern Q of B count 2.5 step 1 0 0", "sample:3: `count` takes a whole number"},
      {block + "pattern Q of B count 30 step 1 0 0\npattern R of Q count 1000 step 0 1 0",
       "sample:4: The number of members of R must lie between 1 and 663."},
      {"\xEF\xBB\xBF" + block + "\x01\xFF", "sample:3: "},
      {block + "sketch S on B/top\ndraw S line 1 1 1 1", "sample:4: a line needs two different ends"},
      {"part P\npoint A\npoint B\ncable C through A B", "sample:4: a cable needs two points that lie apart"},
      {block + "weld W on B/top+side1 refuses \"open", "sample:3: "},
      {"product R\ninstance A of Plaet", "sample:2: there is no sample part \"Plaet\"; try Plate,"},
      {"product R\ninstance A of Plate\ninstance B of R", "sample:3: R can't hold an instance of itself"},
  };
  for (const auto& [lines, refusal] : cases) {
    EXPECT_EQ(RefusalOfSample(lines).substr(0, refusal.size()), refusal);
    // Many faults come after the part has been begun, so the reader must take back what it had
    // already built.
    EXPECT_TRUE(QORDocument::All().empty()) << lines;
  }
}

// Building everything anew would show what has missed a change.
TEST_F(SamplePartTest, WhatIsDerivedFromAFeatureHearsOfEachOfItsSizes) {
  const QORDocument& document = player::OpenSampleText(R"(part Derived
pad     Boss   box 40 40 15
hole    Bore   on Boss/top  at 20 20  diameter 8  through  counter 12 3
thread  Tap    on Bore  diameter 10  pitch 1.5  depth 8  standard M10
pattern Bores  of Bore  count 2  step 10 0 0
pocket  Tray   on Boss/side1  at 5 2  box 10 6 4
hole    Pin    on Tray/floor  at 5 3  diameter 2  through
user    Dowel  holds Pin
chamfer Break  on Tray/mouth+side1  length 0.5  angle 45
fillet  Round  on Boss/top+side3  radius 2
sketch  Marks  on Tray/floor
draw    Marks  line 1 1 5 1
pad     Plate  box 100 60 20  at -20 50 0  along 0 0 -1)");
  const Features all = document.AllFeatures();
  // Nothing is undone between two changes, so each starts from the sizes left by those before it.
  for (const Feature* feature : all)
    for (const Feature* size : player::SizesOf(*feature)) {
      const double value = RealOf(size) / RangeScaleOf(*size);
      // A count must stay whole, so 2 becomes 3. Other sizes shrink by a twentieth, as 40 to 38.
      const double changed = QuantityOf(*size) == Quantity::Integer ? value + 1 : value * 0.95;
      Play(Concat("set ", feature->DisplayName(), " ", player::SpokenName(*size), " to ", changed));
      const std::vector<std::string> followed = Dump();
      // Marking the features as outdated makes the engine compute them again, whatever the change
      // itself had reached. A dependent that the change missed would differ in the second dump.
      for (Feature* each : document.AllFeatures()) each->SetUpToDate(false);
      TheEngine().Act(Feature::UpdateChanged);
      EXPECT_EQ(Dump(), followed) << feature->DisplayName().Utf8() << " " << size->Name().Utf8();
    }
}

TEST_F(SamplePartTest, NoSlipOfThePenCrashesTheReaderOrMakesAShapeThatIsNoNumber) {
  const char* slips[] = {
      "0",      "-1",   "1e9",       "1e-9",           "nan",         "180",           "90",    "",
      "on",     "Base", "Base/top",  "Wall/top+side1", "Collar/wall", "Stud/wall+top", "Bolts", "Tap",
      "Middle", "Ball", "Ball/wall", "through",        "halves"};
  // The fixed seed gives the same slips in each run, so a failure can be repeated.
  std::mt19937 random(1);
  for (const char* sample : {"Bracket", "Spindle"}) {
    // The text is split at spaces alone, so a line break stays inside a word and a slip can
    // swallow it, joining two lines. Empty words are erased before the slip is put in, so that the
    // empty slip survives and drops a word.
    const auto words = Split(*ReadFile(Concat(ResourceFolder(), "/../scenarios/parts/", sample, ".part")), " ");
    for (int round = 0; round < 150; ++round) {
      std::vector<std::string> changed(words.begin(), words.end());
      std::erase(changed, "");
      changed[random() % changed.size()] = slips[random() % std::size(slips)];
      const std::string refusal = RefusalOfSample(Join(changed, " "));
      EXPECT_TRUE(refusal.empty() || refusal.starts_with("sample:")) << refusal;
      for (QORDocument* document : QORDocument::All()) {
        // A feature without a shape is measured by a default Shape. The distance from the origin
        // turns infinite or into no number as soon as one coordinate does, so one test covers all
        // three.
        for (const Feature* feature : document->AllFeatures())
          EXPECT_TRUE(std::isfinite(ShapeOf(feature).value_or(Shape()).PointOn().DistanceTo(QORMathO)))
              << Join(changed, " ");
        // A slip may leave a readable sample, whose document would otherwise still be open in the
        // next round.
        document->Close();
      }
    }
  }
}

TEST_F(SamplePartTest, AChangeThatMakesNoShapeIsRefusedAndTakenBack) {
  Play("open Bracket");
  const auto before = Dump();
  // The changes share one open Bracket, so anything a refused one leaves behind shows in the dump
  // right after it.
  for (const char* change :
       {"set Base height to 0", "set Sunk head diameter to 4", "set Bolts count to 1e12", "set Bolts count to 2.5",
        "set Base colour to 1", "split Sunk/wall+sink", "restore Base/top"}) {
    EXPECT_NE(RefusalOf(change), "") << change;
    EXPECT_EQ(Dump(), before) << change;
  }
}

TEST_F(SamplePartTest, PlacesComposeOverTheLevelsOfAProduct) {
  player::OpenSampleText("product Hall\ninstance Rig.1 of Rig\ninstance Rig.2 of Rig move 1000 0 0 turn 180");
  const QORPathElement_var path = player::Find("Rig.2/Plate.2/Bore/floor");
  Feature& connector = ConnectorOf(*Feature::Of(path->GetLeaf()), *InstanceIn(*path));
  // Inside Rig the floor of this bore is centred at -30 20 108. The half turn of Rig.2 makes that
  // 30 -20 108, and its move by 1000 gives 1030 -20 108.
  EXPECT_LT(ShapeOf(&connector)->Centre().DistanceTo({1030, -20, 108}), 1e-9);
  EXPECT_TRUE(*QORPathOf(&connector) == *path);

  // The connector was made before the move and has to follow it, from 108 to 113. With the plate
  // in work, the short name Bore/floor must lead to the same full path.
  Play("move instance Rig.2 by 0 0 5\n work in Rig.2/Plate.2");
  EXPECT_LT(ShapeOf(&connector)->Centre().DistanceTo({1030, -20, 113}), 1e-9);
  EXPECT_TRUE(*player::Find("Bore/floor") == *path);
}

}  // namespace
