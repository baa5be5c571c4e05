// The report as a page: the verdict and a line for each rule on the first screen, then the rules in full.

#include "component/Text.h"

#include <algorithm>
#include <ranges>
#include "knowledge/RuleReport.h"

namespace host {
namespace {

using Section = RuleReport::Section;

// How many failed annotations a line of the overview names before it only gives the number of the
// others.
constexpr std::size_t NamesInSummary = 4;
// Up to this many passed names are shown openly; more are folded away under their count.
constexpr std::size_t PassedNamesUnfolded = 60;

// Goes into the page as it stands, without escaping. The classes bad, good and idle set the two
// colours that the verdict, the states and the rows use, so their names must match those in
// ClassOf and VerdictOf. Cells marked wide vanish on narrow screens, so a column's title and its
// cells must carry the mark together.
constexpr const char* Head = R"(<!DOCTYPE html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>
body { max-width: 66rem; margin: 1.75rem auto; padding: 0 1.5rem; color: #1c2430; background: #fff;
       font: 15px/1.45 system-ui, sans-serif; overflow-wrap: break-word }
h1 { margin: 0; font-size: 1.6rem }
h2 { margin: 0 0 .5rem; font-size: 1.15rem; break-after: avoid }
a { color: inherit; text-decoration-color: #b8c0cc; text-underline-offset: .2em }
header p, dt, th, .idle, .passed { color: #566070 }
header p { margin: 0 }
.bad { --ink: #b3261e; --tint: #fdeeec } .good { --ink: #1a7038; --tint: #eaf6ee } .idle { --ink: #566070; --tint: #f1f3f6 }
.verdict { margin: 1rem 0; padding: .8rem 1.1rem; border-left: .4rem solid var(--ink); background: var(--tint) }
.verdict strong { display: block; font-size: 1.3rem; color: var(--ink) }
.state { color: var(--ink); font-size: .85rem; font-weight: 600; white-space: nowrap }
h2 .state { margin-left: .6rem; padding: .1rem .5rem; border-radius: .25rem; background: var(--tint); vertical-align: .1em }
table { width: 100%; border-collapse: collapse }
th, td { padding: .35rem .6rem; border-bottom: 1px solid #dde2e9; text-align: left; vertical-align: baseline }
th { font-size: .85rem; font-weight: 600; white-space: nowrap } .rule { width: 40% }
tr { break-inside: avoid } tr.bad { background: var(--tint) }
.number { text-align: right; white-space: nowrap; font-variant-numeric: tabular-nums }
code { font: .92em ui-monospace, monospace; white-space: pre-wrap; overflow-wrap: anywhere }
section { margin-top: 2.25rem } section table { margin-bottom: .75rem; table-layout: fixed } section th { white-space: normal }
dl { display: grid; grid-template-columns: 7rem 1fr; gap: .35rem .6rem; margin: 0; break-before: avoid; break-inside: avoid }
dt { font-size: .85rem; font-weight: 600; line-height: 1.6 } dd { margin: 0; white-space: pre-line }
summary { cursor: pointer }
@media (max-width: 600px) { .wide { display: none } }
@media print {
  :root { font-size: 13px } body { margin: 0; padding: 0; max-width: none; font-size: 9.5pt } a { text-decoration: none }
  section { margin-top: 1.5rem }
}
</style>
)";

// The page is made of these alone, so that no text can enter it unescaped.
class Markup {
public:
  Markup() = default;
  // Deliberately open to implicit conversion: a string handed to Tag becomes Markup here, and is
  // escaped on the way. "A<B&C" becomes "A&lt;B&amp;C". Each character is looked at once, so the
  // ampersands written here aren't escaped again, and the bytes of UTF-8 letters pass unchanged.
  Markup(const std::string& text) {
    for (const char character : text) {
      switch (character) {
        case '&': html_ += "&amp;"; break;
        case '<': html_ += "&lt;"; break;
        case '>': html_ += "&gt;"; break;
        case '"': html_ += "&quot;"; break;
        case '\'': html_ += "&#39;"; break;
        default: html_ += character;
      }
    }
  }
  // The tag may carry attributes, and never holds a text from outside.
  template <class... Contents>
  static Markup Element(std::string_view tag, const Contents&... contents) {
    Markup element;
    // Contents that are Markup already are added as they are, strings by way of the escaping
    // constructor. The end tag takes the tag only up to its first space: "td class=number" is
    // closed by "/td".
    element.html_ = Concat("<", tag, ">");
    (element += ... += contents).html_ += Concat("</", tag.substr(0, tag.find(' ')), ">");
    return element;
  }

  Markup& operator+=(const Markup& more) {
    html_ += more.html_;
    return *this;
  }
  const std::string& Html() const { return html_; }

private:
  std::string html_;
};

template <class... Contents>
Markup Tag(std::string_view tag, const Contents&... contents) {
  return Markup::Element(tag, contents...);
}

// The same, followed by a line end.
template <class... Contents>
Markup TextLine(std::string_view tag, const Contents&... contents) {
  // The line end has to be a string, because a plain literal would need two conversions to become
  // Markup, and C++ makes only one by itself.
  return Tag(tag, contents...) += std::string("\n");
}

// A failure decides first, even for a rule of another standard. StateOf goes through the same
// cases, so colour and words agree.
const char* ClassOf(const Section& section) { return section.failedCount ? "bad" : section.IsMet() ? "good" : "idle"; }

Markup StateOf(const Section& section) {
  return Tag("span class=state", ReportText(section.failedCount ? "State.Violated"
                                            : section.IsMet()   ? "State.Met"
                                                                : "State.NotApplicable"));
}

Markup VerdictOf(const RuleReport& report) {
  using enum RuleReport::Verdict;
  // The attribute below needs quotes, as it holds two classes with a space between them.
  const char* look = report.GetVerdict() == Faulty ? "bad" : report.GetVerdict() == Sound ? "good" : "idle";
  return TextLine(Concat("div class='verdict ", look, "'"), Tag("strong", report.Headline()), report.Summary());
}

// Six findings give four names and a rest of 2; up to four are simply listed. The rest is taken
// from the list and not from the count, so an empty list gives an empty text.
std::string FirstFailedOf(const Section& section) {
  std::vector<std::string> names;
  for (const RuleReport::Finding& finding : section.failed | std::views::take(NamesInSummary))
    names.push_back(finding.name);
  const std::size_t rest = section.failed.size() - names.size();
  return rest ? ReportText("AndMore", {Join(names, ", "), std::to_string(rest)}) : Join(names, ", ");
}

Markup OverviewOf(const RuleReport& report) {
  const std::vector<const Section*> sections = report.InOrder();
  // If no section names its failures, the last column is left out of the titles and of every row
  // alike, which keeps them in step.
  const bool namesFailed = std::ranges::any_of(sections, [](const Section* each) { return !each->failed.empty(); });
  // A rule that doesn't apply gets an empty cell, as a 0 would look like a result.
  const auto count = [](const Section& section, int number) { return section.Applies() ? std::to_string(number) : ""; };
  Markup rows;
  // The numbers begin at 1 and follow InOrder, as in AsHtml. The links lead to the right section
  // only while both count in the same way.
  for (int number = 0; const Section* section : sections)
    rows += TextLine(Concat("tr class=", ClassOf(*section)), Tag("td", StateOf(*section)),
                     Tag("td", Tag(Concat("a href=#rule", ++number), section->name)),
                     Tag("td class=number", count(*section, section->failedCount)),
                     Tag("td class='number wide'", section->countsPassed ? count(*section, section->passedCount) : ""),
                     namesFailed ? Tag("td class=wide", FirstFailedOf(*section)) : Markup());
  const Markup titles =
      Tag("tr", Tag("th", ReportText("Result")), Tag("th class=rule", ReportText("Rule")),
          Tag("th class=number", ReportText("Failed")), Tag("th class='number wide'", ReportText("Passed")),
          namesFailed ? Tag("th class=wide", ReportText("Where")) : Markup());
  // Without sections there is no table, not even its titles.
  return sections.empty() ? Markup() : TextLine("table", TextLine("thead", titles), rows);
}

Markup FindingsOf(const Section& section) {
  // Empty when nothing failed, and also when the options leave the findings out; DetailsOf then
  // gives the number.
  if (section.failed.empty()) return {};
  Markup titles, rows;
  for (const char* key : {"Annotation", "Reading", "Place", "Set"}) titles += Tag("th", ReportText(key));
  for (const RuleReport::Finding& finding : section.failed)
    rows += TextLine("tr", Tag("td", finding.name), Tag("td", Tag("code", finding.reading)), Tag("td", finding.place),
                     Tag("td", finding.set));
  return TextLine("table", TextLine("thead", Tag("tr", titles)), rows);
}

// Without a text the label is left out too, so callers can pass an empty one for what doesn't
// concern a section.
Markup Entry(const char* key, const Markup& text) {
  return text.Html().empty() ? Markup() : Tag("dt", ReportText(key)) += TextLine("dd", text);
}

// Without names the bare count is shown, provided that something passed and the rule applies.
// Sixty names stand openly; sixty-one are folded under the count.
Markup PassedOf(const Section& section) {
  const std::string count = std::to_string(section.passedCount);
  if (section.passed.empty()) return section.passedCount && section.Applies() ? count : Markup();
  const Markup names = Tag("span class=passed", Join(section.passed, ", "));
  return section.passed.size() <= PassedNamesUnfolded ? names : Tag("details", Tag("summary", count), names);
}

Markup DetailsOf(const Section& section, int number) {
  // The table of findings shows the failures by itself. The number is given in the list below only
  // when there is no table for it.
  const bool onlyCounted = section.failedCount && section.failed.empty();
  return TextLine(
      Concat("section id=rule", number),
      TextLine(Concat("h2 class=", ClassOf(section)), section.name + " ", StateOf(section)), FindingsOf(section),
      Tag("dl", Entry("Failed", onlyCounted ? std::to_string(section.failedCount) : ""),
          Entry("Passed", PassedOf(section)), Entry("Help", section.help), Entry("Correction", section.correction)));
}

}  // namespace

// Document, title and all other texts pass through Markup; only Head is put in front as it is. The
// end tags of body and html are missing, which HTML allows.
std::string RuleReport::AsHtml() const {
  Markup page = TextLine("title", Concat(document, ": ", title));
  page += TextLine("header", Tag("h1", document), Tag("p", Subtitle()));
  page += VerdictOf(*this);
  page += OverviewOf(*this);
  // Numbers the sections just as OverviewOf does, so that its links find them.
  for (int number = 0; const Section* section : InOrder()) page += DetailsOf(*section, ++number);
  return Head + page.Html();
}

}  // namespace host
