/*
 * Gives the picture path of a feature, as `PathThroughWork` finds it.
 */
#include "visual/PathAccess.h"

#include "command/InWork.h"
#include "component/Registration.h"
#include "geometry/ElementStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {

class PathAccessView : public FeatureView, public QORIPathAccess {
public:
  HRESULT GetPath(QORPathElement** path) override {
    // An RGE is replaced by the element stored on it, so its path is that element's.
    return Give(path, PathThroughWork(Self().Is(RGEType) ? Self().Get(RGEElement) : &Self()));
  }
};
QOR_EXTENSION(PathAccessView, "QORFeature", QORIPathAccess)

}  // namespace host
