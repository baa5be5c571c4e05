#include "QORZEQRuleBase.h"

#include "QORZEQRuleAdapter.h"
#include "component/Catalogues.h"
#include "component/Settings.h"
#include "dialog/SavedSettings.h"

namespace {

constexpr const char* VisualizationKey = "Visualization_Type_setting";
constexpr const char* ShowResultsKey = "Show_Results_setting";
constexpr const char* DescriptionKey = "description_length_setting";
constexpr const char* OutputKey = "output_format_setting";
constexpr const char* PathKey = "Report_Path_setting";

template <class T>
T Read(const QORSettingRepository* repository, const char* key, T preset) {
  if (repository) repository->ReadSetting(key, &preset);
  return preset;
}

template <class T>
void Write(QORSettingRepository* repository, const char* key, const T& value) {
  if (repository) repository->WriteSetting(key, &value);
}

}  // namespace

QORZEQRuleBase::QORZEQRuleBase() : repository_(QORSettingRepository::GetRepository("QORZEQRuleBaseRepository", 1)) {}

QORZEQRuleBase::~QORZEQRuleBase() { QORSaveSettings(repository_); }

QORUnicodeString QORZEQRuleBase::GetGenericRuleBaseComponentName() {
  return QORMsgCatalog::BuildMessage(QORZEQRuleAdapter::Catalogue, "ZEQRuleBaseName");
}

void QORZEQRuleBase::SetVisualizationType(int type) { Write(repository_, VisualizationKey, type); }
int QORZEQRuleBase::GetVisualizationType() { return Read<int>(repository_, VisualizationKey, AllObjects); }

void QORZEQRuleBase::SetShowResults(int show) { Write(repository_, ShowResultsKey, show); }
int QORZEQRuleBase::GetShowResults() { return Read(repository_, ShowResultsKey, 1); }

void QORZEQRuleBase::SetDescriptionLength(int length) { Write(repository_, DescriptionKey, length); }
int QORZEQRuleBase::GetDescriptionLength() { return Read(repository_, DescriptionKey, 1); }

void QORZEQRuleBase::SetOutputFormat(int format) { Write(repository_, OutputKey, format); }
int QORZEQRuleBase::GetOutputFormat() { return Read<int>(repository_, OutputKey, HtmlPage); }

void QORZEQRuleBase::SetReportPath(const QORListValQORUnicodeString& paths) {
  if (paths.Size() > 0) Write(repository_, PathKey, paths[1]);
}

std::unique_ptr<QORListValQORUnicodeString> QORZEQRuleBase::GetReportPath() {
  const QORUnicodeString path = Read(repository_, PathKey, QORUnicodeString());
  return path.IsEmpty() ? nullptr : std::make_unique<QORListValQORUnicodeString>(QORListValQORUnicodeString{path});
}

QOR_CLASS(QORZEQRuleBase, QORBaseUnknown, QORICheckReport, QORIReportOptions, QORIGenericRuleBaseComponent)
