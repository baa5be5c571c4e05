#pragma once

#include <array>
#include <vector>

#include "component/Strings.h"

// What a duplication has tried and what it has copied, and the warning that tells the difference.
class QORZEQDuplicationTally {
public:
  static constexpr const char* Catalogue = "QORZEQWarningPartialMigration";
  // In the order of the warning.
  enum Category {
    View,
    Datum,
    Target,
    Text,
    FlagNote,
    Noa,
    Roughness,
    NonSemanticDimension,
    Dimension,
    Tolerance,
    Other,
    CategoryCount
  };

  // What the lines of the migration report call it.
  static const char* ReportTextOf(Category category);

  void Count(Category category, bool isCopied);
  void NoteConvertedFormat() { hasConvertedFormat_ = true; }
  void NoteLostModifier(const QORUnicodeString& annotation) { withoutModifier_.push_back(annotation); }
  bool IsComplete() const;
  // Something was tried, and nothing copied.
  bool HasFailed() const;
  // Nothing is shown when all was copied as it was.
  void ShowWarning(bool isOutsidePart) const;

private:
  std::array<int, CategoryCount> attempts_{}, successes_{};
  bool hasConvertedFormat_ = false;
  std::vector<QORUnicodeString> withoutModifier_;
};
