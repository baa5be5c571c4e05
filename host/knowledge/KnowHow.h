#pragma once

#include "knowledge/Rules.h"

// The base of rules, rule bases and report objects: a component that lies in no document, is inactive and has no
// results. Which of its interfaces a derived class answers is said by that class's registration alone.
class QORDefaultKnowHowImplementation : public QORISpecObject, public QORICheck, public QORICheckReport {
public:
  void SetUpToDate(int) override {}
  HRESULT Update(const QORIDomain_var&) override { return S_OK; }
  QORISpecObject* GetFather() override { return nullptr; }
  QORBaseUnknown_var GetFeatContainer() override { return nullptr; }
  void Refresh() override {}
  QORUnicodeString GetName() override { return GetLateType(); }
  QORUnicodeString GetDisplayName() override { return GetGenericRuleBaseComponentName(); }
  void SetDisplayName(const QORUnicodeString&) override {}

  bool GetActivate() override { return false; }
  QORUnicodeString GetGenericRuleBaseComponentName() override { return {}; }
  QORUnicodeString GetHelp() override { return {}; }
  QORUnicodeString GetCorrectFunction() override { return {}; }
  int GetCorrectFunctionType() override { return NoCorrection; }
  QORUnicodeString GetJustification() override { return {}; }

  int ExtractReport(ReportEnum, QORListValQORISpecObject_var&) override { return 0; }
  int NumberFailed() override { return 0; }
  int NumberSucceeded() override { return 0; }
};
