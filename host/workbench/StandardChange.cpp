/*
 * Puts a set under another standard and reports what its members lose by that. What a member's
 * modifiers are is read before and after the change, and the difference is the loss. The messages
 * are gathered and shown in one warning at the end, or not at all when there are none.
 */
#include "workbench/StandardChange.h"

#include <vector>

#include "annotation/Datum.h"
#include "annotation/Datums.h"
#include "annotation/DimensionStore.h"
#include "annotation/Labels.h"
#include "annotation/Standards.h"
#include "annotation/ToleranceStore.h"
#include "component/Catalogues.h"
#include "dialog/Windows.h"
#include "services/GlobalCopy.h"

namespace host {

void FollowStandard(Feature& set, const QORUnicodeString& standard) {
  const char* const catalogue = QORIZEQGlobalCopyServices::ComponentName;
  QORUnicodeString report;
  const auto tell = [&](const char* key, const QORUnicodeString& what) {
    const QORUnicodeString parameters[] = {what, standard};
    report += QORMsgCatalog::BuildMessage(catalogue, key, parameters, 2) + "\n";
  };
  const Features members = set.Get(zeq::Annotations);
  // By index of members. It has to be filled before the standard is set, as the former state can't
  // be read afterwards.
  std::vector<int> former;
  for (const Feature* each : members) former.push_back(zeq::ModifiersOf(*each));
  set.Set(zeq::Standard, standard);
  for (std::size_t each = 0; each < members.size(); ++each) {
    Feature& member = *members[each];
    if (member.Is(zeq::ToleranceType) || member.Is(zeq::DimensionType)) member.SetUpToDate(false);
    // Bits that were set and are no longer: 6 before and 2 now leaves 4, which is told. Bits that
    // are new don't count.
    if (former[each] & ~zeq::ModifiersOf(member)) tell("LostModifier", member.DisplayName());
    if (Is<QORIZEQDatum>(&member) && zeq::IsLabelOfOtherStandard(set, zeq::LabelOf(member)))
      tell("UnknownLabel", zeq::LabelOf(member));
  }
  if (!report.IsEmpty())
    QORDlgNotify::Show("StandardChange", QORDlgNfyWarning, report, QORMsgCatalog::BuildMessage(catalogue, "Standard"));
}

}  // namespace host
