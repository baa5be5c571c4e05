/*
 * Runs the rules of a rule base, adds the faults that the host finds by itself, and puts the
 * outcome into texts. RuleReport::Of reads the options into Contents, makes a section of each
 * active rule, and then goes through the annotations of the current document. Both steps share a
 * map of violations by annotation: the second looks there to avoid telling a fault twice, so it
 * must come after the first, and the size of the map is the number of faulty annotations. Verdict,
 * order, summary and text are afterwards derived from the stored strings and counts alone.
 */
#include "knowledge/RuleReport.h"

#include <ctime>
#include <unordered_map>

#include "annotation/AnnotationStore.h"
#include "annotation/DeviationStore.h"
#include "annotation/Set.h"
#include "annotation/ToleranceStore.h"
#include "command/Editor.h"
#include "component/Catalogues.h"
#include "component/Text.h"
#include "drafting/FrameStore.h"
#include "drafting/TextStore.h"
#include "knowledge/Rules.h"
#include "knowledge/Validity.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Ten names are still listed; eleven become a number.
constexpr std::size_t MostNamesInSentence = 10;

// What goes into the lists and texts of a report. The initial values, with everything in, hold for
// a rule base without options.
struct Contents {
  bool failed = true;
  bool passed = true;
  bool descriptions = true;
};

// Without results both lists are off, whatever the visualization type. With them, PassedObjects
// turns off only the failed ones, FailedObjects only the passed ones, and any other value neither.
// Descriptions don't depend on this.
Contents ContentsChosenIn(const QORIReportOptions_var& options) {
  if (!options) return {};
  const bool lists = options->GetShowResults() != 0;
  return {.failed = lists && options->GetVisualizationType() != QORIReportOptions::PassedObjects,
          .passed = lists && options->GetVisualizationType() != QORIReportOptions::FailedObjects,
          .descriptions = options->GetDescriptionLength() != 0};
}

// What the report object of each result stands for; a result without one stands for itself.
Features ReportedBy(QORICheckReport& results, QORICheckReport::ReportEnum kind) {
  QORListValQORISpecObject_var objects;
  results.ExtractReport(kind, objects);
  Features reported;
  for (const QORISpecObject_var& object : objects) {
    const QORIReportObject_var tuple = object;
    // An object that leads to no feature is dropped, so the list can be shorter than the count
    // that the rule gives.
    if (Feature* feature = Feature::Of(tuple ? tuple->GetObjectFromTuple(1) : object)) reported.push_back(feature);
  }
  return reported;
}

// A datum target is read as a symbol with its number, a frame line by line, and any other drawing
// as its text. A frame with the lines "A" and "B" reads "A; B". Without a drawing the reading is
// empty.
std::string ReadingOfDrawing(const Feature* drawing) {
  if (!drawing) return "";
  if (drawing->Is(DatumTargetDrawingType)) return SymbolText(*drawing, NumberOfLabel(*drawing)).Utf8();
  if (!drawing->Is(FrameDrawingType)) return TextOfDrawing(*drawing).Utf8();
  std::vector<std::string> lines;
  for (const FrameLine& line : LinesOfFrame(*drawing)) lines.push_back(ReadingOf(line).Utf8());
  return Join(lines, "; ");
}

// A line end in a name would let it write lines of the report.
std::string InOneLine(const QORUnicodeString& name) { return Join(Split(name.Utf8(), "\r\n\v\f"), " "); }

// Geometry without a name is passed over, and a null support gives an empty text.
std::string NamesOfGeometry(Feature* support) {
  std::vector<std::string> names;
  for (Feature* rge : support ? RGEsOf(*support) : Features())
    if (const QORUnicodeString name = NameOfGeometry(*rge); !name.IsEmpty()) names.push_back(InOneLine(name));
  return Join(names, ", ");
}

// The father of an annotation is its set, and the father of the set is what holds it; the set is
// given as "holder / set". If either is missing, that text stays empty.
RuleReport::Finding FindingOn(Feature& annotation) {
  Feature* set = annotation.Father();
  return {.name = NameWithPart(annotation),
          .reading = ReadingOfDrawing(annotation.Get(zeq::Drawing)),
          .place = NamesOfGeometry(zeq::MainSupportOf(annotation)),
          .set = set && set->Father() ? InOneLine(set->Father()->DisplayName() + " / " + set->DisplayName()) : ""};
}

// The section of a fault that the host itself finds in annotations.
RuleReport::Section& DiagnosisOf(const std::string& rule, const Contents& contents, RuleReport& report) {
  // There is one section for each fault, made when the fault first occurs. Hence a section in
  // diagnoses has at least one failure, on which ViolatedRuleCount relies.
  const auto found = std::ranges::find(report.diagnoses, rule, &RuleReport::Section::identifier);
  if (found != report.diagnoses.end()) return *found;
  const auto text = [&](const char* key) {
    return QORMsgCatalog::BuildMessage("QORZEQRules", (rule + key).c_str()).Utf8();
  };
  // The texts come from keys such as "ZEQRuleLostPoint.Name". Passed annotations aren't counted,
  // since only faults are gathered here.
  RuleReport::Section section{.identifier = rule, .name = text(".Name"), .countsPassed = false};
  if (contents.descriptions) {
    section.help = text(".Help");
    section.correction = text(".CorrectFunction");
  }
  // The reference points into a vector that may move at the next new fault, so it must be used
  // before the next call.
  return report.diagnoses.emplace_back(std::move(section));
}

// The rules that each annotation violates, by their identifiers.
using Violations = std::unordered_map<Feature*, std::vector<std::string>>;

// Deviations refer to frames, too.
bool IsUsed(const Feature& frame) {
  return !frame.PointedAtBy(zeq::ReferenceFrame).empty() ||
         !frame.PointedAtBy(zeq::statistical::PositioningSystem).empty();
}

// Whether a rule of the list has told of the same fault. What uses a frame tells of the frame's datums.
bool IsTold(const std::string& fault, Feature& annotation, const Violations& violations) {
  static const std::map<std::string, std::string> Likes{{"ZEQRuleLostReference", "ZEQRuleGDTRefExist"},
                                                        {"ZEQRuleToleranceGeometry", "ZEQRuleGDTPlnConsist"}};
  // For a reference frame, use alone decides, not its violations: a frame in use is left to its
  // users, while an unused one has nobody else to tell of its fault.
  if (annotation.Is(zeq::ReferenceFrameType)) return IsUsed(annotation);
  // An annotation that already violates ZEQRuleGDTRefExist isn't reported for ZEQRuleLostReference
  // again. If it violates only ZEQRuleGDTPlnConsist, it is, and so is a fault that has no entry in
  // Likes.
  const auto violated = violations.find(&annotation);
  const auto like = Likes.find(fault);
  return violated != violations.end() && like != Likes.end() && std::ranges::count(violated->second, like->second) > 0;
}

// The key of the sentence on the fault; null for a fault that is told like a rule of the list.
const char* KeyOfSentenceOn(const std::string& fault) {
  if (fault == "ZEQRuleLostGeometry" || fault == "ZEQRuleLostPoint") return "Lost";
  return fault == "ZEQRuleLostReference" ? "Unreferenced" : nullptr;
}

// Of an annotation without its geometry nothing else can be told.
void ReadAnnotations(QORDocument* document, Violations& violations, const Contents& contents, RuleReport& report) {
  for (QORBaseUnknown* each : ItemsOf(Ask(document, &QORIXOVDocument::GetSetList))) {
    const Feature& set = *Feature::Of(each);
    const std::string standard = InOneLine(set.Get(zeq::Standard));
    const Features& annotations = set.Get(zeq::Annotations);
    // The first set with annotations gives the standard, and empty sets are ignored. Any later set
    // with annotations and another standard raises hasOtherStandards, which changes the wording in
    // Subtitle.
    if (!annotations.empty() && report.standard.empty()) report.standard = standard;
    report.hasOtherStandards |= !annotations.empty() && report.standard != standard;
    for (Feature* annotation : annotations) {
      // Notes demand nothing. A document that has only notes can't get the verdict Sound.
      report.hasDemands |= !zeq::IsNote(*annotation);
      const Diagnosis diagnosis = DiagnoseByHost(*annotation);
      const bool isLost = diagnosis.code == QORZEQGeometryLost || diagnosis.code == QORZEQDatumLost;
      bool isNamed = false;
      // For lost geometry or a lost datum only the first fault is taken, and it skips the IsTold
      // check. Otherwise all faults are gone through.
      for (const std::string& fault : diagnosis.rules | std::views::take(isLost ? 1 : diagnosis.rules.size())) {
        if (!isLost && IsTold(fault, *annotation, violations)) continue;
        // Counts the annotation as faulty, once however many faults follow, and lets IsTold see
        // this fault for the next ones.
        violations[annotation].push_back(fault);
        // The first fault with a key takes the annotation's only place in unsound; exchange isn't
        // reached for faults without a key. If the options leave names out, an empty string is
        // added instead, so that the number stays right.
        if (const char* key = KeyOfSentenceOn(fault); key && !std::exchange(isNamed, true))
          report.unsound[key].push_back(contents.failed ? NameWithPart(*annotation) : "");
        RuleReport::Section& section = DiagnosisOf(fault, contents, report);
        // Counted even when the findings are left out, since verdict and summary rest on the
        // number.
        ++section.failedCount;
        if (contents.failed) section.failed.push_back(FindingOn(*annotation));
      }
    }
  }
}

RuleReport::Section SectionOf(QORICheck& rule, const Contents& contents, Violations& violations) {
  const QORICheckReport_var results = &rule;
  // The counts are taken from the rule and not from the lists, which the options may keep empty.
  RuleReport::Section section{.identifier = rule.GetLateType(),
                              .name = rule.GetGenericRuleBaseComponentName().Utf8(),
                              .failedCount = results->NumberFailed(),
                              .passedCount = results->NumberSucceeded(),
                              .isOfOtherStandard = results->IsOfOtherStandard()};
  if (contents.descriptions) {
    // The correction is given only when something failed and the rule describes it as text.
    section.help = rule.GetHelp().Utf8();
    if (section.failedCount && rule.GetCorrectFunctionType() == QORICheck::CorrectionAsText)
      section.correction = rule.GetCorrectFunction().Utf8();
  }
  for (Feature* annotation : ReportedBy(*results, QORICheckReport::Failed)) {
    // Recorded whatever the options say, because IsTold and the number of faulty annotations need
    // it.
    violations[annotation].push_back(section.identifier);
    if (contents.failed) section.failed.push_back(FindingOn(*annotation));
  }
  // A rule that failed nowhere and is of another standard, or passed nowhere, doesn't apply and
  // gets no names.
  if (contents.passed && section.Applies())
    for (Feature* annotation : ReportedBy(*results, QORICheckReport::Succeeded))
      section.passed.push_back(NameWithPart(*annotation));
  return section;
}

std::string Now() {
  const std::time_t now = std::time(nullptr);
  char text[32];
  // The length that strftime returns becomes the length of the string. A four-digit year makes 16
  // characters, well within the buffer.
  return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M", std::localtime(&now))};
}

// Only 1 takes the singular; 0 takes ".Many" like the larger numbers.
std::string Counted(const std::string& key, int count) {
  return ReportText(key + (count == 1 ? ".One" : ".Many"), {std::to_string(count)});
}

// An empty text leaves no line at all, not even the label. Further lines of a longer text are
// indented by four spaces, to stand below the first.
std::string Labelled(const char* key, const std::string& text) {
  return text.empty() ? "" : Concat("  ", ReportText(key), ": ", Join(Split(text, "\n"), "\n    "), "\n");
}

std::string LineOf(const RuleReport::Finding& finding) {
  std::string line = "    " + finding.name;
  if (!finding.reading.empty()) line += " " + Quoted(finding.reading);
  if (!finding.place.empty()) line += " " + ReportText("OnPlace", {finding.place});
  return Concat(line, " (", finding.set, ")\n");
}

std::string TextOf(const RuleReport::Section& section) {
  // Ends with two spaces, the indent of whichever line comes next: the one on not applying, or the
  // one with the failures.
  std::string text = Concat("\n", section.name, "\n  ");
  if (!section.Applies()) return Concat(text, ReportText("State.NotApplicable"), "\n", Labelled("Help", section.help));
  text += Concat(ReportText("Failed"), ": ", section.failedCount, "\n");
  for (const RuleReport::Finding& finding : section.failed) text += LineOf(finding);
  if (section.countsPassed) text += Concat("  ", ReportText("Passed"), ": ", section.passedCount, "\n");
  if (!section.passed.empty()) text += Concat("    ", Join(section.passed, ", "), "\n");
  return text + Labelled("Help", section.help) + Labelled("Correction", section.correction);
}

// The annotations by name, while they are few enough to be read. The options may have left the names out.
std::string ByNameOrNumber(const std::vector<std::string>& names, int count) {
  // Looking at the first name is enough, since the options leave out all names or none. The count
  // comes separately, because the list may be empty while the count isn't: an empty list with a
  // count of 12 gives the text for 12 annotations.
  const bool areReadable = !names.empty() && !names.front().empty() && names.size() <= MostNamesInSentence;
  return areReadable ? Join(names, ", ") : Counted("Annotations", count);
}

std::string SentenceOnViolated(const RuleReport::Section& rule) {
  std::vector<std::string> names;
  for (const RuleReport::Finding& finding : rule.failed) names.push_back(finding.name);
  return ReportText("Violated", {ByNameOrNumber(names, rule.failedCount), rule.name});
}

}  // namespace

std::string ReportText(const std::string& key, const std::vector<std::string>& parameters) {
  // BuildMessage takes a pointer and a count, so the converted texts must live until it returns.
  const Texts texts(parameters.begin(), parameters.end());
  return QORMsgCatalog::BuildMessage("QORGeneReport", key.c_str(), texts.data(), static_cast<int>(texts.size())).Utf8();
}

// The holder's name is put in front only if its document isn't the one in the current editor, as
// in "Bracket/Text.1". Without an editor or a holder the plain name is used.
std::string NameWithPart(const Feature& annotation) {
  const Feature* holder = annotation.Father() ? annotation.Father()->Father() : nullptr;
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  const bool isElsewhere = holder && editor && holder->Document() != editor->GetDocument();
  return InOneLine((isElsewhere ? holder->DisplayName() + "/" : "") + annotation.DisplayName());
}

std::string ByNameOrNumber(const std::vector<std::string>& names) {
  return ByNameOrNumber(names, static_cast<int>(names.size()));
}

// Twelve names with the key "Lost" give the text "Lost.Many" with a number in it; a single name
// gives "Lost.One" with that name.
std::string SentenceOn(const std::string& key, const std::vector<std::string>& names) {
  return ReportText(Concat(key, names.size() == 1 ? ".One" : ".Many"), {ByNameOrNumber(names)});
}

RuleReport RuleReport::Of(QORBaseUnknown& ruleBase) {
  RuleReport report{.date = Now()};
  // A rule base that doesn't offer this interface leaves the title empty.
  if (const QORIGenericRuleBaseComponent_var named = &ruleBase)
    report.title = named->GetGenericRuleBaseComponentName().Utf8();

  const Contents contents = ContentsChosenIn(&ruleBase);
  Violations violations;
  for (const QORICheck_var& rule : ActiveRulesOf(&ruleBase))
    report.sections.push_back(SectionOf(*rule, contents, violations));
  // Without an editor there are no demands, so the verdict is Unchecked unless a rule failed.
  if (QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor()) {
    report.document = InOneLine(editor->GetDocument()->GetDisplayName());
    ReadAnnotations(editor->GetDocument(), violations, contents, report);
  }
  report.faultyAnnotationCount = static_cast<int>(violations.size());
  return report;
}

// Three failed rules and one fault found by the host make 4. A rule counts once, however many
// annotations violate it.
int RuleReport::ViolatedRuleCount() const {
  return static_cast<int>(std::ranges::count_if(sections, &Section::failedCount) + diagnoses.size());
}

// Any fault outweighs the rest. Without faults, Sound also needs a demand to judge, so that a
// document without any isn't praised.
RuleReport::Verdict RuleReport::GetVerdict() const {
  if (ViolatedRuleCount() > 0) return Verdict::Faulty;
  return hasDemands ? Verdict::Sound : Verdict::Unchecked;
}

std::string RuleReport::Headline() const {
  const Verdict verdict = GetVerdict();
  return ReportText(verdict == Verdict::Sound ? "Sound" : verdict == Verdict::Faulty ? "Faulty" : "Unchecked");
}

// Faults of the host come first, then failed rules, then the others; the stable partition keeps
// the order of the list within each group. The pointers lead into this report, and hold only while
// it lives and its sections don't change.
std::vector<const RuleReport::Section*> RuleReport::InOrder() const {
  std::vector<const Section*> order;
  for (const std::vector<Section>* part : {&diagnoses, &sections})
    for (const Section& section : *part) order.push_back(&section);
  std::ranges::stable_partition(order, [](const Section* section) { return section->failedCount > 0; });
  return order;
}

std::string RuleReport::Summary() const {
  if (sections.empty()) return ReportText("NoRules");
  std::vector<std::string> sentences;
  // The sentence with the numbers needs a failed rule of the list, though its count of rules
  // includes the faults of the host. If only the host found something, the sentences further below
  // tell of it alone.
  if (std::ranges::any_of(sections, &Section::failedCount)) {
    sentences.push_back(ReportText(
        "Faulty.Summary", {Counted("Violators", faultyAnnotationCount), Counted("Rules", ViolatedRuleCount())}));
    for (const Section& rule : sections)
      if (rule.failedCount) sentences.push_back(SentenceOnViolated(rule));
  }
  // Rules that don't apply aren't counted as met. If none applies, the summary gives the number of
  // rules in the list instead.
  const int applying = static_cast<int>(std::ranges::count_if(sections, &Section::Applies));
  if (GetVerdict() != Verdict::Faulty)
    sentences.push_back(applying ? Counted("Sound.Summary", applying)
                                 : ReportText("Unchecked.Summary", {Counted("Rules", std::ssize(sections))}));
  for (const char* key : {"Lost", "Unreferenced"})
    if (const auto names = unsound.find(key); names != unsound.end())
      sentences.push_back(SentenceOn(key, names->second));
  // Faults with a key have had their sentence from unsound just before.
  for (const Section& fault : diagnoses)
    if (!KeyOfSentenceOn(fault.identifier)) sentences.push_back(SentenceOnViolated(fault));
  return Join(sentences, " ");
}

// The second separator belongs to the standard, so that a report without one doesn't show two in a
// row.
std::string RuleReport::Subtitle() const {
  return Concat(
      title, " · ",
      standard.empty() ? "" : ReportText(hasOtherStandards ? "Standard.OfFirst" : "Standard", {standard}) + " · ",
      date);
}

std::string RuleReport::AsText() const {
  std::string text = Concat(document, "\n", Subtitle(), "\n\n", Headline(), ". ", Summary(), "\n");
  // A section's text begins with a line end, which puts an empty line before it.
  for (const Section* section : InOrder()) text += TextOf(*section);
  return text;
}

}  // namespace host
