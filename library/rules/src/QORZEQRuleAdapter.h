#pragma once

#include <optional>
#include <set>
#include <unordered_map>

#include "annotation/Annotation.h"
#include "component/Registration.h"
#include "knowledge/KnowHow.h"

// Makes a class the rule of that late type.
#define QOR_RULE(Class, lateType) QOR_EXTENSION(Class, lateType, QORISpecObject, QORICheck, QORICheckReport)

// The base of the checking rules. It collects the annotations of the current document when it is made, and tests each
// of them once, when the results are first asked for.
class QORZEQRuleAdapter : public QORDefaultKnowHowImplementation {
public:
  static constexpr const char* Catalogue = "QORZEQRules";

  enum Outcome { Passes = 0, Fails = 1, NotApplicable = 2 };
  struct Number {
    double value;
    bool isNegative;
    bool isInDegrees;
  };
  struct TargetLabel {
    // Nothing without digits, with a leading zero, or when it is too large.
    std::optional<int> GetNumber() const;

    QORUnicodeString letters;  // all that stands before the digits at its end
    QORUnicodeString digits;
  };

  QORZEQRuleAdapter();

  bool GetActivate() override { return true; }
  QORUnicodeString GetGenericRuleBaseComponentName() override { return GetRuleText(GetLateType(), ".Name"); }
  QORUnicodeString GetHelp() override { return GetRuleText(GetLateType(), ".Help"); }
  QORUnicodeString GetCorrectFunction() override { return GetRuleText(GetLateType(), ".CorrectFunction"); }
  int GetCorrectFunctionType() override { return CorrectionAsText; }
  QORUnicodeString GetJustification() override { return "QORZEQRuleAdapter::GetJustification"; }

  int ExtractReport(ReportEnum kind, QORListValQORISpecObject_var& list) override;
  int NumberFailed() override { return static_cast<int>(Results(Failed).size()); }
  int NumberSucceeded() override { return static_cast<int>(Results(Succeeded).size()); }

  static QORUnicodeString GetRuleText(const QORString& rule, const char* suffix);

  // Each gives nothing when it can't be read.
  static std::optional<QORUnicodeString> GetStandard(QORBaseUnknown* annotation);
  static std::optional<QORUnicodeString> GetDatumLabel(QORBaseUnknown* annotation);
  static std::optional<TargetLabel> SplitTargetLabel(QORBaseUnknown* annotation);
  // Digits with at most one point or comma, perhaps behind a minus sign and before a degree sign.
  static std::optional<Number> ParseNumber(const QORUnicodeString& text);
  // The class of its first support; unknown without one.
  static QORMmrTTRSClass GetGeometryType(QORBaseUnknown* annotation);

protected:
  virtual void EvaluateAll();
  virtual Outcome EvaluateOne(QORBaseUnknown*) { return NotApplicable; }

  static Outcome PassesIf(bool met) { return met ? Passes : Fails; }
  static QORIDftAnnotation_var DrawingOf(QORBaseUnknown* annotation);

  const std::vector<QORBaseUnknown_var>& Candidates() const { return candidates_; }
  // For one of the candidates.
  void Record(QORBaseUnknown* candidate, Outcome outcome);
  // The set of the first candidate speaks for the whole document.
  bool IsStandard(const char* name) const;
  static bool HasDatumInSetOf(QORBaseUnknown* annotation, const QORUnicodeString& label);

private:
  const std::vector<QORBaseUnknown*>& Results(ReportEnum kind);

  std::vector<QORBaseUnknown_var> candidates_;
  std::vector<QORBaseUnknown*> passed_;
  std::vector<QORBaseUnknown*> failed_;
  bool evaluated_ = false;
};
