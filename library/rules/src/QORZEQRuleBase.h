#pragma once

#include "knowledge/KnowHow.h"

class QORSettingRepository;

// The root of a rule report. It keeps the report's options, and saves them when it goes.
class QORZEQRuleBase : public QORDefaultKnowHowImplementation, public QORIReportOptions {
public:
  QORZEQRuleBase();
  ~QORZEQRuleBase() override;

  bool GetActivate() override { return true; }
  QORUnicodeString GetGenericRuleBaseComponentName() override;

  void SetVisualizationType(int type) override;
  int GetVisualizationType() override;
  void SetShowResults(int show) override;
  int GetShowResults() override;
  void SetDescriptionLength(int length) override;
  int GetDescriptionLength() override;
  void SetOutputFormat(int format) override;
  int GetOutputFormat() override;
  void SetReportPath(const QORListValQORUnicodeString& paths) override;
  std::unique_ptr<QORListValQORUnicodeString> GetReportPath() override;

private:
  QORSettingRepository* repository_;  // may be missing
};
