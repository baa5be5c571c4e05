// What a user does to a part makes the same of it, wherever that stands.

#include <gtest/gtest.h>

#include <algorithm>
#include <charconv>
#include <sstream>

#include "command/Application.h"
#include "component/Catalogues.h"
#include "component/Text.h"
#include "geometry/ProductStore.h"
#include "player/core/Report.h"
#include "player/core/Scenario.h"
#include "player/parts/SampleParts.h"
#include "visual/Viewer.h"

namespace {

using namespace host;
using Lines = std::vector<std::string>;

QORMathTransformation PlacementInWork() { return PlacementOf(QORFrmEditor::GetCurrentEditor()->GetUIActiveObject()); }

// Two levels deep, each of them turned. The viewer sees the part as it would see it alone.
void OpenInProduct(const std::string& part) {
  player::OpenSampleText(Concat("product Rack\ninstance Inner of ", part, " turn 40 about 1 2 3 move 30 -20 10"));
  player::OpenSampleText("product Hall\ninstance Outer of Rack turn 75 about 2 -1 1 move -200 50 90");
  player::Scenario("", "work in Outer/Inner").Play();
  *QORViewer::GetSelectedViewer()->GetMain3DViewpoint() = {PlacementInWork() * -QORMathK, PlacementInWork() * QORMathJ};
  player::TheReport().SayWhatHappened();
}

std::string Exactly(double number) {
  char digits[32];
  return {digits, std::to_chars(digits, std::end(digits), number).ptr};
}

// The mouse moves in the space of the product. A scenario gives its places and directions in the part.
std::string WithMouseInProduct(player::Words act) {
  for (std::size_t at = 0; at + 3 < act.size(); ++at) {
    const bool isPlace = act[at].text == "at";
    const bool isDirection = std::ranges::count(Lines{"by", "along", "up", "about"}, act[at].text) > 0;
    const auto x = ParseNumber(act[at + 1].text), y = ParseNumber(act[at + 2].text), z = ParseNumber(act[at + 3].text);
    if (!(isPlace || isDirection) || !x || !y || !z) continue;
    const QORMathVector given(*x, *y, *z), turned = PlacementInWork() * given;
    const QORMathVector moved = isPlace ? PlacementInWork() * (QORMathO + given) - QORMathO : turned;
    for (const double number : {moved.x, moved.y, moved.z}) act[++at].text = Exactly(number);
  }
  return Spelt(act);
}

// All that the player tells of the acts and of the model that they leave, in the coordinates of the part. The story
// ends where the part is closed or another one opened.
Lines StoryOf(const std::string& scenario, bool inProduct) {
  Session session;
  std::stringstream story;
  player::TheReport().SetOutput(story);
  const std::string file = Concat(ResourceFolder(), "/../scenarios/", scenario, ".scenario");
  std::istringstream text(ReadFile(file).value());
  bool isOpen = false;
  for (std::string line; std::getline(text, line);) {
    const player::Words act = player::SplitAct(line);
    if (act.empty() || act[0].text == "expect") continue;
    if (act[0].text == "close" || (act[0].text == "open" && std::exchange(isOpen, true))) break;
    if (inProduct && act[0].text == "open")
      OpenInProduct(act[1].text);
    else
      player::Scenario(file, inProduct ? WithMouseInProduct(act) : line).Play();
  }
  player::TheReport().ShowModel();
  session.CloseAll();

  Lines told;
  for (std::string line; std::getline(story, line);)
    if (line.starts_with("    ")) told.push_back(line);
  return told;
}

class PartInAProduct : public testing::TestWithParam<const char*> {};

TEST_P(PartInAProduct, BecomesWhatItBecomesAlone) {
  const Lines alone = StoryOf(GetParam(), false), inProduct = StoryOf(GetParam(), true);
  const auto [a, b] = std::ranges::mismatch(alone, inProduct);
  EXPECT_EQ(b == inProduct.end() ? "" : *b, a == alone.end() ? "" : *a);
}

INSTANTIATE_TEST_SUITE_P(
    Scenarios, PartInAProduct,
    testing::Values("advisor/a-plate", "advisor/a-shaft", "captures/manage-captures", "constructed/association",
                    "constructed/planes-of-several-surfaces", "datums/default-annotations", "datums/reference-frames",
                    "datums/restricted-areas", "deviations/deviation", "dimensions/the-menu-of-a-preview",
                    "generation/generate-dimensions", "generation/sketch-constraints",
                    "generation/threads-chamfers-and-angles", "handles/compass-text", "handles/handles-leaders",
                    "handles/handles-move", "handles/handles-symbol-on-a-face", "leaders/add-leaders",
                    "leaders/leaders-stay-on-their-geometry", "leaders/links", "notes/roughness", "notes/weld-symbols",
                    "repair/respecification", "repair/repair-in-a-walk", "schemas/upgrading-a-user-feature",
                    "texts/text-on-a-dimension", "tolerances/creating-tolerances", "tolerances/tolerance-direction"));

}  // namespace
