#include "services/Newcomers.h"

#include "annotation/Labels.h"
#include "annotation/SetStore.h"
#include "component/Catalogues.h"
#include "services/ContextServices.h"
#include "services/GlobalCopy.h"

namespace host {

QORUnicodeString LineOfReport(const char* key, const Texts& parameters) {
  return QORMsgCatalog::BuildMessage(QORIZEQGlobalCopyServices::ComponentName, key, parameters.data(),
                                     static_cast<int>(parameters.size())) +
         "\n";
}

bool GiveOwnName(Feature& member) {
  QORUnicodeString name = member.Get(Alias);
  QORService<QORIZEQContextServices>()->CheckName(&member, name);
  const bool isNew = name != member.Get(Alias);
  member.Set(Alias, name);
  return isNew;
}

QORUnicodeString TellNewLabel(const Feature& set, const QORUnicodeString& label, const QORUnicodeString& now) {
  return LineOfReport(zeq::IsLabelOfOtherStandard(set, label) ? "LabelNotAdmitted" : "Relabelled",
                      {label, now, set.Get(zeq::Standard)});
}

}  // namespace host
