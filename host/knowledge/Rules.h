#pragma once

// What checking rules, their rule base and the objects in a report answer. The library supplies all three.

#include <memory>

#include "model/FeatureInterfaces.h"

QOR_HANDLE(QORIGenericRuleBaseComponent)
class QORIGenericRuleBaseComponent : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIGenericRuleBaseComponent, QORBaseUnknown)
  // One that isn't active is left out of the report.
  virtual bool GetActivate() = 0;
  virtual QORUnicodeString GetGenericRuleBaseComponentName() = 0;
};
using QORListValQORIGenericRuleBaseComponent_var = QORList<QORIGenericRuleBaseComponent_var>;

// A rule. Its identifier is its late type.
QOR_HANDLE(QORICheck)
class QORICheck : public QORIGenericRuleBaseComponent {
  QOR_INTERFACE(QORICheck, QORIGenericRuleBaseComponent)
  enum CorrectFunctionType { NoCorrection = 0, CorrectionAsText = 2 };

  virtual QORUnicodeString GetHelp() = 0;
  virtual QORUnicodeString GetCorrectFunction() = 0;
  virtual int GetCorrectFunctionType() = 0;
  virtual QORUnicodeString GetJustification() = 0;
};

// The results of a rule. The first question runs its tests.
QOR_HANDLE(QORICheckReport)
class QORICheckReport : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICheckReport, QORBaseUnknown)
  enum ReportEnum : int { Failed = 1, Succeeded = 3 };

  // Appends the objects and answers their number. Any other kind than `Succeeded` means the failed ones.
  virtual int ExtractReport(ReportEnum kind, QORListValQORISpecObject_var& list) = 0;
  virtual int NumberFailed() = 0;
  virtual int NumberSucceeded() = 0;
  // A rule of another standard than the document's lets everything pass.
  virtual bool IsOfOtherStandard() { return false; }
};

// Answered by the rule base.
QOR_HANDLE(QORIRuleSet)
class QORIRuleSet : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIRuleSet, QORBaseUnknown)
  // Replaces the contents of the list by all rules, which are made anew at each call.
  virtual void GetAllGenericRuleBaseComponents(QORListValQORIGenericRuleBaseComponent_var& list) = 0;
};
using QORRuleSet = QORIRuleSet;

// Answered by every annotation that a report can show.
QOR_HANDLE(QORIReportObject)
class QORIReportObject : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIReportObject, QORBaseUnknown)
  virtual int GetValidity() = 0;
  virtual QORUnicodeString GetFromCheck() = 0;
  // From 1.
  virtual QORISpecObject_var GetObjectFromTuple(int position) = 0;
  virtual int TupleSize() = 0;
};

// Answered by the rule base.
QOR_HANDLE(QORIReportOptions)
class QORIReportOptions : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIReportOptions, QORBaseUnknown)
  enum VisualizationType { FailedObjects = 1, PassedObjects = 2, AllObjects = 3 };
  enum OutputFormat { HtmlPage = 1, FileDialog = 2 };

  virtual void SetVisualizationType(int type) = 0;
  virtual int GetVisualizationType() = 0;
  // 1 lists the objects, 0 gives their numbers only.
  virtual void SetShowResults(int show) = 0;
  virtual int GetShowResults() = 0;
  // 1 adds help and correction to the name of a rule.
  virtual void SetDescriptionLength(int length) = 0;
  virtual int GetDescriptionLength() = 0;
  virtual void SetOutputFormat(int format) = 0;
  virtual int GetOutputFormat() = 0;
  // One path is kept; there is no list while it is empty.
  virtual void SetReportPath(const QORListValQORUnicodeString& paths) = 0;
  virtual std::unique_ptr<QORListValQORUnicodeString> GetReportPath() = 0;
};

// Answered by sets, without a look at their other members.
QOR_HANDLE(QORIZEQDatumSearch)
class QORIZEQDatumSearch : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDatumSearch, QORBaseUnknown)
  virtual std::vector<QORBaseUnknown_var> GetDatumsLabelled(const QORUnicodeString& label) = 0;
};

// Rules that are made while it lives judge these annotations, not those of the current document.
class QORRuleScope {
public:
  explicit QORRuleScope(std::vector<QORBaseUnknown_var> annotations);
  QORRuleScope(const QORRuleScope&) = delete;
  ~QORRuleScope();
  // Null when there is none.
  static const QORRuleScope* Current();

  const std::vector<QORBaseUnknown_var> annotations;

private:
  const QORRuleScope* const outer_;
};

// The active rules of a rule base, made anew, in the order of the report.
std::vector<QORICheck_var> ActiveRulesOf(QORBaseUnknown* ruleBase);
