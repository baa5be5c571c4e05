/*
 * Lets a document's container build TTRS and RGE for repairs, by turning interfaces into features
 * and handing these to the stores. BuildTTRS and BuildRGE work in the container's own document.
 */
#include "ttrs/Builders.h"

#include "component/Registration.h"
#include "model/Document.h"
#include "ttrs/TTRSStore.h"

namespace host {

class Builders : public QORITTRSBuilder, public QORIElementBuilder {
public:
  HRESULT BuildTTRS(const QORListValQORBaseUnknown_var& components, QORITTRS* former, QORITTRS** ttrs) override {
    Features features;
    for (QORBaseUnknown* component : components) features.push_back(Feature::Of(component));
    return Give(ttrs, RebuildTTRS(*QORDocument::Of(this), features, Feature::Of(former, TTRSType)));
  }

  HRESULT BuildStandIn(QORITTRS* geometry, QORITTRS* replaced, QORITTRS** ttrs) override {
    Feature *picked = IntactTTRS(geometry), *original = Feature::Of(replaced, TTRSType);
    // The new geometry must be intact, while the replaced TTRS need only be one: its geometry may
    // be what was lost. Both must be of one document.
    if (!picked || !original || picked->Document() != original->Document()) return E_FAIL;
    return Give(ttrs, &MakeStandIn(picked->Get(TTRSComponents), *original));
  }

  HRESULT BuildRGE(QORBaseUnknown* geometry, QORIRGE** rge) override {
    return Give(rge, FindOrMakeRGE(*QORDocument::Of(this), Feature::Of(geometry)));
  }
};
QOR_EXTENSION(Builders, "QORContainer", QORITTRSBuilder, QORIElementBuilder)

}  // namespace host
