#include "workbench/StandardChange.h"

#include <vector>

#include "annotation/DimensionStore.h"
#include "annotation/Standards.h"
#include "annotation/ToleranceStore.h"
#include "component/Catalogues.h"
#include "dialog/Windows.h"
#include "services/GlobalCopy.h"

namespace host {

void FollowStandard(Feature& set, const QORUnicodeString& standard) {
  Features written = set.Get(zeq::Annotations);
  std::erase_if(written,
                [](const Feature* each) { return !each->Is(zeq::ToleranceType) && !each->Is(zeq::DimensionType); });
  std::vector<int> former;
  for (const Feature* each : written) former.push_back(zeq::ModifiersOf(*each));
  set.Set(zeq::Standard, standard);

  const char* const catalogue = QORIZEQGlobalCopyServices::ComponentName;
  QORUnicodeString losses;
  for (std::size_t each = 0; each < written.size(); ++each) {
    written[each]->SetUpToDate(false);
    if (!(former[each] & ~zeq::ModifiersOf(*written[each]))) continue;
    const QORUnicodeString parameters[] = {written[each]->DisplayName(), standard};
    losses += QORMsgCatalog::BuildMessage(catalogue, "LostModifier", parameters, 2) + "\n";
  }
  if (!losses.IsEmpty())
    QORDlgNotify::Show("StandardChange", QORDlgNfyWarning, losses, QORMsgCatalog::BuildMessage(catalogue, "Standard"));
}

}  // namespace host
