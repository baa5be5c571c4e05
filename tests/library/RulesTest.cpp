/*
 * Tests how drafting rules are chosen, evaluated and reported, from the parsing of numbers in
 * annotation text up to the validity code that an annotation returns. The fixture keeps rule lists
 * in a temporary folder; a test writes a list, points the environment at it with TestRulesOf, and
 * then reads back which rules a new rule base holds. CountingRule and ScriptedAnalysis are
 * registered under names that the library looks up, so tests talk to them through static members,
 * which must be set before the call that uses them. Most other tests play commands on a sample
 * part and compare the code and the rule names that come back.
 */
#include <filesystem>
#include <fstream>

#include "QORZEQRuleGDTAdapter.h"
#include "QORZEQWndDiagnosticReport.h"
#include "annotation/AnnotationStore.h"
#include "annotation/Dimensions.h"
#include "component/Settings.h"
#include "drafting/FrameStore.h"
#include "knowledge/RuleReport.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "ttrs/Versioning.h"

using namespace host;

// Counts its tests, and fails what is no datum.
class CountingRule : public QORZEQRuleAdapter {
public:
  // Static because the rule is created by its registered name and the test holds no more than its
  // report interface.
  static inline int tests = 0;

private:
  // The count goes up on each evaluation, which lets a test tell a result that was worked out
  // again from one that was kept.
  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    ++tests;
    return PassesIf(Is<QORIZEQDatumKind>(candidate));
  }
};
QOR_RULE(CountingRule, "CountingRule")

// The analysis of a frame whose box names two datums, with whatever codes the test gives it.
const LateType ScriptedFrameType{{.name = "ScriptedFrame", .base = &CurrentFrameDrawingType}};
// Bound to a frame type derived from the current one, so a frame redrawn as that type is still a
// current frame but has its boxes analysed by this class.
class ScriptedAnalysis : public QORIDftGDTCheck {
public:
  static inline QORRawCollint codes{0}, lastCodes{0};

  // Row and box numbers are ignored: the answer is two labels, A and B, with the codes the test
  // has set last. The code lists may be shorter than the labels, which is the case under test.
  HRESULT AnalyseReference(int, int, QORIStringList** labels, QORRawCollint* first, QORRawCollint* last) override {
    *first = codes;
    *last = lastCodes;
    return Give(labels, QORNew<QORIStringListImpl>(QORListValQORUnicodeString{"A", "B"}));
  }
  // Accepts each code but that of no modifier, so a refusal in the test comes from how the adapter
  // combines codes and asks about them.
  HRESULT CheckModifier(int code, int* accepted) override { return GiveValue(accepted, code != QORModifierNone); }
  // The remaining calls fail, so that a result can rest on nothing but the two answers above.
  HRESULT AnalyseLine(int, QORUnicodeString*, QORRawCollint*) override { return E_FAIL; }
  HRESULT SplitValue(const QORUnicodeString&, int*, QORIStringList**) override { return E_FAIL; }
  HRESULT CheckToleranceModifiers(int, int*, QORRawCollint*) override { return E_FAIL; }
};
QOR_EXTENSION(ScriptedAnalysis, "ScriptedFrame", QORIDftGDTCheck)

namespace {

class Rules : public HostTest {
protected:
  // The rule path will point at inner, which leaves its parent as a place for lists that exist but
  // lie outside.
  Rules() { std::filesystem::create_directories(folder_ / "inner"); }
  ~Rules() override { std::filesystem::remove_all(folder_); }

  void WriteRuleList(const std::string& catalogue, const std::string& list) const {
    std::ofstream(folder_ / (catalogue + ".txt")) << "RuleList = " << list << "\n";
  }
  // The catalogue name is joined to the inner folder, so a name such as ../Outside leads to a file
  // that is really there.
  void TestRulesOf(const std::string& catalogue) const {
    SetEnvironment("VRK_HPZ_IN", "1");
    SetEnvironment("ZEQ_RULE_PATH", folder_ / "inner");
    SetEnvironment("ZEQ_TESTED_RULE", catalogue);
  }
  // A new rule base is made on each call, so that the environment set just before can take effect.
  static std::vector<std::string> RulesInForce() {
    std::vector<std::string> names;
    for (const QORICheck_var& rule : ActiveRulesOf(QORNew<QORObject>("QORZEQRuleBase")))
      names.push_back(rule->GetLateType());
    return names;
  }
  // Swaps the drawing for a duplicate of another type, while the annotation itself stays the same
  // feature.
  static void RedrawAs(const std::string& name, const LateType& type) {
    Feature& annotation = *Feature::Of(Named(name));
    annotation.Set(zeq::Drawing, &DuplicateDrawingAs(*annotation.Get(zeq::Drawing), type));
  }

private:
  // The process number keeps test processes that run at the same time from removing each other's
  // lists.
  std::filesystem::path folder_ = std::filesystem::temp_directory_path() / Concat("rule-lists-", getpid());
};

// Flags left out of a row are false. The sign is reported apart from the value because -0 equals 0
// and would lose it. A point alone reads as 0, and 400 nines exceed the largest double, so they
// give HUGE_VAL.
TEST_F(Rules, ReadNumbersWithSignSeparatorAndDegrees) {
  const struct {
    std::string text;
    double value;
    bool isNegative, isInDegrees;
  } cases[] = {
      {"12.5", 12.5}, {"-0,5", -0.5, true}, {"90°", 90, false, true},         {"-45°", -45, true, true}, {".", 0},
      {"5.", 5},      {"-0", 0, true},      {std::string(400, '9'), HUGE_VAL}};
  for (const auto& [text, value, isNegative, isInDegrees] : cases) {
    const auto number = QORZEQRuleAdapter::ParseNumber(text);
    ASSERT_TRUE(number) << text;
    EXPECT_EQ(std::tie(number->value, number->isNegative, number->isInDegrees),
              std::tie(value, isNegative, isInDegrees));
  }
  // Refused are a sign or degree mark without a number, a second separator, an exponent, a plus
  // sign, a leading blank, and other characters before or after the number.
  for (const char* malformed : {"", "-", "°", "-°", "1.2.3", "1,2.3", "12a", "5-3", "1e3", "+1", " 1"})
    EXPECT_FALSE(QORZEQRuleAdapter::ParseNumber(malformed)) << malformed;
}

// The rule is made when datum A and its two targets exist, so datum B, made later, isn't counted:
// two targets fail, one datum passes.
TEST_F(Rules, TestOnceTheAnnotationsThatWereThereWhenTheyWereMade) {
  Play("open Plate\n make datum A on Block/top\n make target A1 on Block/top\n make target A2 on Block/top");
  const QORICheckReport_var rule = QORNew<QORObject>("CountingRule");
  Play("make datum B on Block/bottom");
  // Reset after the last annotation is made, so that the count covers the queries below and
  // nothing before them.
  CountingRule::tests = 0;

  QORListValQORISpecObject_var listed;
  EXPECT_EQ(rule->NumberFailed(), 2);
  EXPECT_EQ(rule->NumberSucceeded(), 1);
  EXPECT_EQ(rule->ExtractReport(QORICheckReport::Succeeded, listed), 1);
  // Extraction adds to the list without clearing it: one entry is there already and two follow,
  // which puts Target.2 at position 3, counted from 1. Four queries have still cost just three
  // evaluations.
  EXPECT_EQ(rule->ExtractReport(QORICheckReport::ReportEnum(4), listed), 2);
  EXPECT_EQ(listed.Locate(Named("Target.2")), 3);
  EXPECT_EQ(CountingRule::tests, 3);
}

TEST_F(Rules, ComeFromACatalogueUnderTestButNotFromOutsideItsFolder) {
  // The list mixes in a blank after a comma, a name that is no rule, a name that doesn't come into
  // force, and a comma at the end; the two that remain keep their order.
  WriteRuleList("inner/Two", "ZEQRuleTargetNumber,NoRule, ZEQRuleGDTRefExist,ZEQRuleDatumUpperCase,");
  WriteRuleList("Outside", "ZEQRuleTargetNumber");
  TestRulesOf("Two");
  EXPECT_EQ(RulesInForce(), (std::vector<std::string>{"ZEQRuleTargetNumber", "ZEQRuleDatumUpperCase"}));
  for (const char* name : {"Missing", "../Outside", ""}) {
    TestRulesOf(name);
    EXPECT_TRUE(RulesInForce().empty()) << name;
  }
  Play("open Plate\n start ZEQReport\n expect report summary is \"The rule list names no rule.\"");
}

TEST_F(Rules, CountAMissingModifierCodeAsNone) {
  Play("open Plate\n make frame \"position, 0.1, A-B\" on Bore/wall as Frame");
  // From here on the codes come from ScriptedAnalysis and no longer from the text of the frame.
  RedrawAs("Frame", ScriptedFrameType);
  using enum QORZEQRuleGDTAdapter::ModifierState;
  // The lists run parallel to the labels A and B. In the third row, {1} gives A a code and B none,
  // and the missing entry must count as none instead of spoiling the result.
  const struct {
    QORRawCollint codes, lastCodes;
    QORZEQRuleGDTAdapter::ModifierState state;
  } cases[] = {{QORRawCollint(), QORRawCollint(), NoModifier},
               {{0, 0}, QORRawCollint(), NoModifier},
               {{1}, QORRawCollint(), Accepted},
               {QORRawCollint(), {2}, Accepted},
               {{0, 1}, {0}, Refused},   // 10 is asked about as no modifier
               {{0, 1}, {2}, Refused}};  // 12 is not asked about
  for (int row = 0; const auto& [codes, lastCodes, state] : cases) {
    ScriptedAnalysis::codes = codes;
    ScriptedAnalysis::lastCodes = lastCodes;
    EXPECT_EQ(QORZEQRuleGDTAdapter::GetReferenceModifierState(Named("Frame"), 1), state) << "row " << row++;
  }
}

TEST_F(Rules, AnnotationsOfEarlierVersionsAndMovedLinksAreNotValid) {
  Play(
      "open Plate\n make frame \"flatness, 0.1\" on Block/top as Drawn\n"
      "make tolerance flatness 0.1 on Block/top as Stored\n make datum A on Block/top as Moved");
  RedrawAs("Drawn", EarlierFrameDrawingType);
  // The version is the same both times and the level alone differs: 3 still breaks the display
  // rule, 4 is the first that passes here.
  CreateQORITTRSVersionningServices()->SetVersion(Named("Stored"), 51803, 3);
  Play(
      "expect Drawn violated rules contains ZEQRuleGeomTolDisplay\n expect Stored violated rules is "
      "ZEQRuleGeomTolDisplay");
  CreateQORITTRSVersionningServices()->SetVersion(Named("Stored"), 51803, 4);
  Play("expect Stored validity is valid");

  const QORIZEQValidity_var moved = Named("Moved");
  // A moved link shows in the state, while the validity code of the same annotation still reads
  // valid; callers have to ask for both.
  Feature::Of(moved)->Set(zeq::Status, QORZEQLinkMoved);
  int state = 0, code = 0;
  moved->GetState(&state);
  moved->GetValidity(nullptr, &code);
  EXPECT_EQ(state, QORZEQLinkMoved);
  EXPECT_EQ(code, QORZEQValid);
}

TEST_F(Rules, ADimensionIsNotValidWithCrossedLimitsOrInAPlaneThatHidesIt) {
  Play("open Plate");
  const QORIZEQValidity_var height = DimensionOn("Block/top Block/bottom", Wish().Semantic());
  using Verdict = std::pair<int, std::string>;
  // Packs the code and the rule names into one value, so that a mismatch in either shows both.
  const auto check = [&] {
    int code = 0;
    QORListValQORString rules;
    height->Check(&code, rules);
    std::vector<std::string> names;
    for (const QORString& rule : rules) names.push_back(rule.Utf8());
    return Verdict(code, Join(names, " "));
  };
  // The upper limit comes first: 0.1 and -0.1 are in order, while -0.1 and 0.1 are crossed.
  QORIZEQDimensionValue_var(height)->SetLimits(0.1, -0.1);
  EXPECT_EQ(check(), Verdict(QORZEQValid, ""));
  QORIZEQDimensionValue_var(height)->SetLimits(-0.1, 0.1);
  EXPECT_EQ(check(), Verdict(QORZEQRuleViolated, "ZEQRuleDimLimits"));
  // The plane stands square to the measured height, which therefore has no length in it. The code
  // for the plane wins over the one for the broken rule, yet both rules are listed.
  QORIGenerSpec_var(Ask(height, &QORIZEQDrawable::GetDraftingView))->SetPlane(QORMathPlane(QORMathO, QORMathK));
  EXPECT_EQ(check(), Verdict(QORZEQPlaneUnsuitable, "ZEQRuleAnnotationPlane ZEQRuleDimLimits"));
}

TEST_F(Rules, OtherDialogsOpenTheDiagnosticWithTheirOwnIdentifiers) {
  Play("open Plate");
  // The opener is held for the whole test because the diagnostic window is built as its child.
  const QOROwned<QORDlgDialog> opener = new QORDlgDialog(QORMainWindow(), "Opener");
  opener->SetVisibility(QORDlgShow);
  (new QORZEQWndDiagnosticReport(opener))->BuildWithRuleIds(L" ZEQRuleDimLimits  ZEQRuleTargetNumber ");
  Play("expect control ZEQErrorList count is 2\n expect control DescripEditor contains \"Exchange the deviations\"");
}

// A1 and A3 leave a gap at 2, which A1 is blamed for; B1 has no datum B. Once A2 exists the
// numbers run 1, 2, 3 and A1 is sound, while B1 stays at fault.
TEST_F(Rules, JudgeOneAnnotationByItselfAndThoseThatShareItsLabel) {
  Play(
      "open Plate\n make datum A on Block/top as A\n make target A1 on Block/top as A1\n"
      "make target A3 on Block/top as A3\n make target B1 on Block/top as B1\n"
      "make tolerance parallelism 0.1 to A on Block/bottom as Parallel");
  // Goes through the descriptor of the one annotation, without a report over the whole document.
  const auto violatedBy = [](const char* name) {
    int code = 0;
    QORReceivedText rules;
    QORIZEQDescriptor_var(Named(name))->GetValidity(rules.Out(), &code);
    return rules.Text().Utf8();
  };
  EXPECT_EQ(violatedBy("A1"), "ZEQRuleTargetSequentialNumbers");
  EXPECT_EQ(violatedBy("B1"), "ZEQRuleTargetReference");
  EXPECT_EQ(violatedBy("Parallel"), "");

  // Another window in front changes nothing: the document in it is not read.
  Play("make target A2 on Block/top\n open Bracket");
  EXPECT_EQ(violatedBy("A1"), "");
  EXPECT_EQ(violatedBy("B1"), "ZEQRuleTargetReference");
}

}  // namespace
