// What scenarios see of the checking rules: the report that was written last, and the validity of an annotation.

#include "annotation/AnnotationStore.h"
#include "component/Refusal.h"
#include "knowledge/ReportCommands.h"
#include "knowledge/Validity.h"
#include "player/core/Report.h"
#include "player/verbs/Expectations.h"

namespace player {
namespace {

using namespace host;

// Turns a missing report into a refusal that says how to get one, so the acts that read it needn't
// test for it themselves.
const WrittenReport& LastReport() {
  if (!LastWrittenReport()) throw Refusal("no report was written; `start ZEQReport` writes one");
  return *LastWrittenReport();
}

// Each fact is named after the identifier of its section, as in "RULE failed". The counts come
// from the section's own fields, not from the lengths of the lists, with failures first: 2 failed
// and 5 passed give 2, 5.
void DescribeSection(const RuleReport::Section& section, Facts& facts) {
  std::vector<std::string> failed, passed;
  for (const RuleReport::Finding& finding : section.failed) failed.push_back(AsWord(finding.name));
  for (const std::string& name : section.passed) passed.push_back(AsWord(name));
  facts.Add(section.identifier + " failed", failed);
  facts.Add(section.identifier + " passed", passed);
  facts.Add(section.identifier + " met", section.IsMet());
  facts.Add(section.identifier + " counts", std::vector{section.failedCount, section.passedCount});
}

// Built anew for each expectation, so it describes whichever report is the last at that moment.
Facts FactsOfReport() {
  const auto& [path, report] = LastReport();
  Facts facts;
  facts.Add("verdict", QORUnicodeString(report.Headline()));
  facts.Add("summary", QORUnicodeString(report.Summary()));
  facts.Add("path", QORUnicodeString(path));
  // Read from disk when asked, not kept from the writing. A file that can't be read counts as
  // empty text instead of ending the act.
  facts.Add("file", QORUnicodeString(ReadFile(path).value_or("")));
  std::vector<std::string> rules;
  for (const RuleReport::Section& section : report.sections) {
    rules.push_back(section.identifier);
    DescribeSection(section, facts);
  }
  facts.Add("rules", rules);
  return facts;
}

const Verbs ruleVerbs{
    "Rule reports",
    {
        {"expect report FACT... is|are|contains|lacks VALUE...",
         "Of the last report: verdict, summary, rules, path, file (what it holds); RULE failed, RULE passed (the "
         "annotations listed), RULE counts (failed and passed), RULE met.",
         [](const Act& act) { Expect(act, "report ", FactsOfReport(), act.Text("FACT")); }},
        {"expect no report", "None was written so far.",
         [](const Act&) {
           // LastReport can't refuse here, since the condition has just found a report.
           if (LastWrittenReport()) throw Refusal("a report was written to " + LastReport().path);
         }},
        {"show report", "Prints the last report as text.",
         [](const Act&) { TheReport().Say(LastReport().report.AsText()); }},
    }};

// Any code without a case of its own reads as "rule violated", so a new kind of loss needs a case
// here to be told apart.
const char* NameOfCode(QORZEQValidityCode code) {
  switch (code) {
    case QORZEQValid: return "valid";
    case QORZEQGeometryLost: return "geometry lost";
    case QORZEQReferenceLost: return "reference lost";
    case QORZEQDatumLost: return "datum lost";
    case QORZEQPlaneUnsuitable: return "plane unsuitable";
    default: return "rule violated";
  }
}

// The cheap tests come first: the diagnosis runs only when details are wanted and the feature is
// an annotation. Otherwise no fact is added.
const Describer validityFacts{90, [](Feature& annotation, Facts& facts) {
                                if (!facts.wantsDetails || !annotation.Is(zeq::AnnotationType)) return;
                                const Diagnosis diagnosis = Diagnose(annotation);
                                facts.AddDetail("validity", NameOfCode(diagnosis.code));
                                facts.AddDetail("violated rules", diagnosis.rules);
                              }};

}  // namespace
}  // namespace player
