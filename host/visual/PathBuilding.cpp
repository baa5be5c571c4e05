#include "component/Registration.h"
#include "model/Feature.h"
#include "visual/Path.h"

namespace host {

// The path of a feature leads through its fathers.
class BuildPathView : public FeatureView, public QORIBuildPath {
public:
  HRESULT BuildPath(const QORPathElement*, QORPathElement** path) override {
    if (IsNull()) return E_FAIL;
    const auto built = QORNew<QORPathElement>();
    for (Feature* each = &Self(); each; each = each->Father()) built->AddTopElement(each);
    return Give(path, built);
  }
};
QOR_EXTENSION(BuildPathView, "QORFeature", QORIBuildPath)

}  // namespace host
