/*
 * Keeps two counters for each category, attempts and successes, and derives every answer from
 * comparing them. Count feeds them during the duplication, and the notes on formats and modifiers
 * are kept beside them. ShowWarning comes last and builds one message from the differences and the
 * notes.
 */
#include "QORZEQDuplicationTally.h"

#include <algorithm>
#include <string>

#include "component/Catalogues.h"
#include "dialog/Windows.h"

namespace {

// Indexed by Category, so the rows must stay in the order of the enumeration. A category added
// there without a row here would have null texts.
constexpr struct {
  const char *reportText, *warningKey;
} CategoryTexts[QORZEQDuplicationTally::CategoryCount] = {
    {"View", "DetailCountView"},
    {"DatumSimple", "DetailCountDatumSimple"},
    {"DatumTarget", "DetailCountDatumTarget"},
    {"Text", "DetailCountText"},
    {"FlagNote", "DetailCountFlagNote"},
    {"Noa", "DetailCountNOA"},
    {"Roughness", "DetailCountRoughness"},
    {"NonSemanticDimension", "DetailCountNonSemanticDim"},
    {"Dimension", "DetailCountSemDimension"},
    {"SemanticGeomTol", "DetailCountSemGeomTol"},
    {"Annotation", "DetailCountOther"},
};

}  // namespace

const char* QORZEQDuplicationTally::ReportTextOf(Category category) { return CategoryTexts[category].reportText; }

void QORZEQDuplicationTally::Count(Category category, bool isCopied) {
  ++attempts_[category];
  // The bool adds 1 or 0, so successes can't exceed attempts.
  successes_[category] += isCopied;
}

bool QORZEQDuplicationTally::IsComplete() const { return successes_ == attempts_; }

// With nothing tried the counters are equal and this is false. With 3 tried it is true at 0 copied
// and false at 1.
bool QORZEQDuplicationTally::HasFailed() const { return !IsComplete() && std::ranges::max(successes_) == 0; }

void QORZEQDuplicationTally::ShowWarning(bool isOutsidePart) const {
  if (IsComplete() && !hasConvertedFormat_ && withoutModifier_.empty()) return;
  const auto text = [](const char* key) { return QORMsgCatalog::BuildMessage(Catalogue, key); };
  // A complete duplication can still get here for its format or modifiers, and then the message
  // doesn't open with the partial text.
  QORUnicodeString message = IsComplete() ? QORUnicodeString() : text("WarningPartialMigrationMessage");
  for (int category = 0; category < CategoryCount; ++category) {
    // With 5 tried and 3 copied, the line is given "2" and "5".
    const int missing = attempts_[category] - successes_[category];
    const QORUnicodeString counts[] = {std::to_string(missing), std::to_string(attempts_[category])};
    if (missing > 0) message += QORMsgCatalog::BuildMessage(Catalogue, CategoryTexts[category].warningKey, counts, 2);
  }
  if (hasConvertedFormat_) message += text("WarningFormat");
  for (const QORUnicodeString& annotation : withoutModifier_)
    message += QORMsgCatalog::BuildMessage(Catalogue, "WarningModifier", &annotation, 1);
  if (isOutsidePart && !IsComplete()) message += text("Conclusion");
  QORDlgNotify::Show("WarningPartialMigration", QORDlgNfyWarning, message, text("WarningPartialMigrationTitle"));
}
