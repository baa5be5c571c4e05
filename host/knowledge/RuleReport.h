#pragma once

// What a report says, as plain texts: it stays readable whatever becomes of the document.

#include <map>
#include <string>
#include <vector>

class QORBaseUnknown;

namespace host {

class Feature;

struct RuleReport {
  struct Finding {
    std::string name;
    std::string reading;  // the annotation's label, or the lines of its frame
    std::string place;    // the geometry that the annotation stands on
    std::string set;
  };
  // Texts and lists that the options leave out are empty; the two numbers are always there.
  struct Section {
    bool IsMet() const { return !failedCount && passedCount && !isOfOtherStandard; }
    bool Applies() const { return failedCount || IsMet(); }

    std::string identifier;
    std::string name;
    std::string help;
    std::string correction;
    int failedCount = 0;
    int passedCount = 0;
    bool isOfOtherStandard = false;
    bool countsPassed = true;  // false for faults that the host finds by itself
    std::vector<Finding> failed;
    std::vector<std::string> passed;
  };
  enum class Verdict { Sound, Faulty, Unchecked };

  // Runs the rules of the rule base on the current document.
  static RuleReport Of(QORBaseUnknown& ruleBase);

  int ViolatedRuleCount() const;
  Verdict GetVerdict() const;
  // What is to be mended comes first.
  std::vector<const Section*> InOrder() const;
  // The verdict in a few words, and in a sentence with the numbers.
  std::string Headline() const;
  std::string Summary() const;
  // Title, standard and date.
  std::string Subtitle() const;
  std::string AsText() const;
  // A page that needs no other file.
  std::string AsHtml() const;

  std::string title;
  std::string document;
  std::string date;
  std::string standard;  // of the first set, by which all are judged; empty without annotations
  bool hasOtherStandards = false;
  bool hasDemands = false;  // sizes, for example, which only the host judges
  int faultyAnnotationCount = 0;
  std::vector<Section> sections;   // a rule each
  std::vector<Section> diagnoses;  // faults that no rule of the list looks at, such as lost geometry
  // The names of the annotations of whose fault the summary tells in a sentence of its own. Each annotation stands
  // once, for the gravest of these faults. The names are empty when the options leave them out.
  std::map<std::string, std::vector<std::string>> unsound;
};

// A text of the catalogue "QORGeneReport".
std::string ReportText(const std::string& key, const std::vector<std::string>& parameters = {});
// The name of the annotation; in a product, with the part in which it is.
std::string NameWithPart(const Feature& annotation);
// "Text.1, Text.2", or "100 annotations".
std::string ByNameOrNumber(const std::vector<std::string>& names);
// The text with the key for one annotation or for many, as in "Text.1 has lost its geometry".
std::string SentenceOn(const std::string& key, const std::vector<std::string>& names);

}  // namespace host
