/*
 * Checks the limits of dimensions at two levels. Fit classes are computed directly, first against
 * a table of known deviations and then against formulae, so that a mistyped entry stands out
 * between the cases of the table. The panel is then opened on real dimensions and worked by script
 * lines, which read back both its controls and the text that is drawn. A last test covers the
 * helper that extends a path from a hole to its wall.
 */
#include <algorithm>
#include <cmath>
#include <ranges>

#include "QORZEQDimLimitWnd.h"
#include "QORZEQFeatureHelpers.h"
#include "annotation/FitClasses.h"
#include "drafting/DimensionLook.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"

namespace {

TEST(FitClassesTest, GiveTheDeviationsOfTheStandard) {
  const struct {
    const char* name;
    double size;
    const char* micrometres;
  } cases[] = {
      {"H7", 10, "15 0"},      {"H7", 10.01, "18 0"},    {"g6", 25, "-7 -20"},  {"h6", 3, "0 -6"},
      {"f7", 50, "-25 -50"},   {"c11", 45, "-130 -290"}, {"D10", 20, "149 65"}, {"E9", 100, "159 72"},
      {"js6", 20, "6.5 -6.5"}, {"k6", 40, "18 2"},       {"k8", 40, "39 0"},    {"n6", 12, "23 12"},
      {"p6", 60, "51 32"},     {"r6", 70, "62 43"},      {"s6", 60, "72 53"},   {"K7", 25, "6 -15"},
      {"K7", 2, "0 -10"},      {"M7", 40, "0 -25"},      {"M6", 300, "-9 -41"}, {"N7", 8, "-4 -19"},
      {"N9", 8, "0 -36"},      {"N9", 3, "-4 -29"},      {"M9", 8, "-6 -42"},   {"P7", 25, "-14 -35"},
      {"P9", 8, "-15 -51"},    {"S7", 110, "-66 -101"},  {"H13", 500, "970 0"}, {"h14", 8, "0 -360"},
      {"h14", 1, ""},          {"H7", 501, ""},          {"H7", 0, ""},         {"K9", 8, ""},
      {"N9", 1, ""},           {"u6", 20, ""},           {"H", 10, ""},         {"7", 10, ""},
      {"H7x", 10, ""},         {"H19", 10, ""},          {"", 10, ""},
  };
  for (const auto& each : cases) {
    // The limits are in millimetres, hence the factor of 1000. A class or size without limits
    // gives no value, which is compared as an empty text and not dereferenced.
    const auto limits = host::zeq::LimitsOfFitClass(each.name, each.size);
    EXPECT_EQ(limits ? host::Concat(limits->upper * 1000, " ", limits->lower * 1000) : "", each.micrometres)
        << each.name << " at " << each.size;
  }
}

// The standard rounds what its formulae give. It doesn't follow them up to 3 mm, and for c only roughly up to 40 mm.
TEST(FitClassesTest, StayNearTheFormulaeOfTheStandard) {
  const std::vector<double> steps{3, 6, 10, 18, 30, 50, 80, 120, 180, 250, 315, 400, 500};
  const std::vector<double> fineSteps{3,   6,   10,  18,  30,  40,  50,  65,  80,  100, 120, 140,
                                      160, 180, 200, 225, 250, 280, 315, 355, 400, 450, 500};
  // The first end is dropped because meanIn reads the end before the one it finds, and 3 has none
  // before it.
  for (const double size : fineSteps | std::views::drop(1)) {
    const auto meanIn = [&](const std::vector<double>& ends) {
      // Finds the first end that is not below the size, so a size on an end belongs to the range
      // under it. For 40 the coarse steps give sqrt(30 * 50) = 38.7, the fine ones sqrt(30 * 40) =
      // 34.6.
      const auto end = std::ranges::lower_bound(ends, size);
      return std::sqrt(end[-1] * end[0]);
    };
    const auto tabled = [&](const std::string& name, double below = 0) {
      const host::zeq::Limits limits = host::zeq::LimitsOfFitClass(name, size - below).value();
      // Picks the deviation that the formulae describe and makes it positive: f7 at 50 has -25 and
      // -50, which gives 25. H has to be asked for first, because capitals also sort before 'h'.
      return 1000 * (name[0] == 'H' ? limits.upper : name[0] < 'h' ? -limits.upper : limits.lower);
    };
    const auto expect = [&](const std::string& name, double formula, double slack = 1) {
      // The slack is a floor in micrometres; for large values 3 percent of the formula takes over.
      // The second check makes sure that a size 1 mm smaller, still in the same range, has the
      // same deviation.
      EXPECT_NEAR(tabled(name), formula, std::max(slack, 0.03 * formula)) << name << " at " << size;
      EXPECT_EQ(tabled(name, 1), tabled(name)) << name << " just below " << size;
    };
    const double mean = meanIn(steps), unit = 0.45 * std::cbrt(mean) + 0.001 * mean;
    expect("H4", std::pow(0.8 + 0.02 * mean, 0.25) * std::pow(tabled("H5"), 0.75));
    // The grade counts up with the units, from H5 with 7 to H11 with 100. At 10 mm the mean is
    // 7.75 and the unit 0.898, so H7 should be near 16 * 0.898 = 14.4; the table has 15.
    for (int grade = 5; const int units : {7, 10, 16, 25, 40, 64, 100})
      expect(host::Concat("H", grade++), units * unit, 1.2);
    if (size > 40) expect("c9", 95 + 0.8 * meanIn(fineSteps));
    expect("d9", 16 * std::pow(mean, 0.44));
    expect("e8", 11 * std::pow(mean, 0.41));
    expect("f7", 5.5 * std::pow(mean, 0.41));
    expect("g6", 2.5 * std::pow(mean, 0.34));
    expect("k6", 0.6 * std::cbrt(mean));
    expect("m6", tabled("H7") - tabled("H6"), 0.1);
    expect("n6", 5 * std::pow(mean, 0.34));
    // Centred on 2.5 with a slack of 2.6, this lets p6 lie from 0 to 5 above H7.
    expect("p6", tabled("H7") + 2.5, 2.6);
    expect("r6", std::sqrt(tabled("p6") * tabled("s6")));
    // Above 50 mm the fine ranges count. For 65 that is 30 + 0.4 * sqrt(50 * 65) = 52.8, and the
    // table has 53.
    expect("s6", size > 50 ? tabled("H7") + 0.4 * meanIn(fineSteps) : tabled("H8") + 2.5, 1.6);
  }
}

class LimitsTest : public HostTest {
protected:
  // The panel is built on its dimension before it is shown. It is kept in panel_ so that it stays
  // up for the script lines that follow; opening another one replaces it.
  void OpenPanelOn(const QORIZEQ_var& dimension) {
    panel_ = new QORZEQDimLimitWnd;
    panel_->Build(QORIZEQAdvDim_var(dimension));
    panel_->SetVisibility(QORDlgShow);
  }

  QOROwned<QORZEQDimLimitWnd> panel_;
};

TEST_F(LimitsTest, AnglesAreEditedInTheUnitOfTheirFormat) {
  Play("open Plate");
  const struct {
    const char *format, *typed, *shown, *drawn;
  } cases[] = {{"ANGLEDEC", "0.5", "0.5deg", "90° +0.5°/0°"},
               {"NUM.ADMS", "0.5", "0°30′0″", "90°0′0″ +0°30′/0°0′"},
               {"NUM.ADMS", "1d20m", "1°20′0″", "90°0′0″ +1°20′/0°0′"},
               {"ANGLERAD", "0.01", "0.01rad", "1.57rad +0.01rad/0rad"}};
  for (const auto& [format, typed, shown, drawn] : cases) {
    const QORIZEQ_var angle = DimensionOn("Block/top Block/side1", {.type = QORZEQAngularDimension, .semantic = true});
    const auto value = Ask(Ask(angle, &QORIDrwDimDimension::GetValue), &QORIDrwDimValue::GetMainValue);
    // The format has to be set before the panel opens, since it decides how the typed number is
    // read: 0.5 becomes 30 minutes, while 0.01 is taken as radians.
    Ask(value, &QORIDrwDimValueComponent::GetFormat)->SetName(format);
    OpenPanelOn(angle);
    Play(host::Concat("type ", typed, " into UpperLimit\n expect control UpperLimit is ", shown));
    // Each pass makes another dimension in the same part, so the name is asked for and not written
    // out.
    Play(host::Concat("expect ", QORIAlias_var(angle)->GetAlias(), " text is \"", drawn, "\""));
  }
}

TEST_F(LimitsTest, AChamferHasItsOwnTableAndRemembersItsOwnForm) {
  const Wish chamfer{.type = QORZEQChamferDimension, .subtype = QORZEQChamferDistancesSubType, .semantic = true};
  Play(R"(open Bracket
          setting QORXOVChamferGeneralTolClassSetting is 2
          setting QORXOVUseLastTolerancesSetting is 1)");
  OpenPanelOn(DimensionOn("Break/flat Base/top Base/side1", chamfer));
  Play(R"(press ToleranceGeneral
          expect Dimension.1 text is "2 x 2 ±0.4"
          choose "ISO 2768-m" in ZEQStandardList
          press ChamferValueDistButton
          expect Dimension.1 text is "2 ±0.2"
          press ChamferValueDistAngleButton
          press ChamferTwoRepButton
          press OK)");
  // An ordinary dimension is accepted between the two chamfers. If both kinds shared one memory,
  // Dimension.3 would come up in its form and not as 2 x 45° with two symbols.
  OpenPanelOn(DimensionOn("Base/top Base/bottom", Wish().Semantic()));
  Play("press OK");
  OpenPanelOn(DimensionOn("Break/flat Base/top Base/side1", chamfer));
  Play(R"(expect Dimension.3 text is "2 x 45° ±0.2"
          expect Dimension.3 symbols is 2
          expect control ChamferValueDistAngleButton is on
          press Cancel
          follow standard ASME
          setting QORXOVUseLastTolerancesSetting is 0
          setting QORXOVChamferGeneralTolASMEClassSetting is 3)");
  OpenPanelOn(DimensionOn("Break/flat Base/top Base/side1", chamfer));
  Play(R"(expect control ZEQStandardList is "ISO 2768-v")");

  // What another library proposes goes before the settings, until there is a class.
  const QORIZEQ_var proposed = DimensionOn("Break/flat Base/top Base/side1", chamfer);
  const QORIZEQGeneralTolerance_var general = proposed;
  general->SetDefaultIndex(0);
  OpenPanelOn(proposed);
  Play("press ToleranceGeneral\n expect control ZEQStandardList is \"ISO 2768-f\"");
  // Starts at 0, the index proposed above, so that a call that leaves it alone would fail the
  // check. Pressing ToleranceGeneral gave the dimension a class, and with that the proposal is
  // used up and reads -1.
  int index = 0;
  EXPECT_EQ(general->GetDefaultIndex(&index), S_OK);
  EXPECT_EQ(index, -1);
}

TEST_F(LimitsTest, AnOrientedDimensionShowsItsOriginUnlessItOnlyInforms) {
  Play("open Plate");
  OpenPanelOn(DimensionOn("Block/top Bore/floor", {.type = QORZEQOrientedLinearDimension, .semantic = true}));
  // The steps build on each other in one panel. Turning the dimension into an informative one
  // hides the origin but keeps the inversion, so going back shows "second" again, and inverting
  // once more gives "first".
  const std::pair<const char*, const char*> steps[] = {{"InvertOriented", "second"},
                                                       {"InformationButtonISO", "none"},
                                                       {"NumericalValueButton", "second"},
                                                       {"InvertOriented", "first"}};
  for (const auto& [button, origin] : steps)
    Play(host::Concat("press ", button, "\n expect Dimension.1 origin is ", origin));
}

TEST_F(LimitsTest, AHoleIsReachedThroughItsWall) {
  Play("open Bracket");
  const std::pair<const char*, const char*> cases[] = {
      {"Tapped", "Tapped/wall"}, {"Sunk", "Sunk/wall"}, {"Seat", "Seat/wall"}, {"Tray", "Tray"}, {"Tap", "Tap"}};
  for (const auto& [feature, leaf] : cases) {
    const QORPathElement_var path = player::Find(feature);
    // Success is expected just where the leaf differs from the feature. For Tray and Tap the call
    // has to fail and leave the path as it was.
    EXPECT_EQ(SUCCEEDED(QORZEQAddHoleFaceToPath(path)), std::string(feature) != leaf) << feature;
    EXPECT_TRUE(Named(leaf) == path->GetLeaf()) << feature;
  }
}

}  // namespace
