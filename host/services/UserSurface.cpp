#include "services/UserSurface.h"

#include "annotation/AnnotationStore.h"
#include "component/Registration.h"

namespace host {

const Block ReplacedBlock{"ReplacedUserSurface", {}};

class UserSurfaceView : public FeatureView, public QORIZEQUserSurface {
public:
  void SetReplaced(bool replaced) override {
    if (replaced != Self().HasBlock(ReplacedBlock))
      replaced ? Self().AddBlock(ReplacedBlock) : Self().RemoveBlock(ReplacedBlock);
  }
  bool IsLeftOver() override {
    const bool isNamed = !Self().Get(Alias).Utf8().starts_with("UserSurface.");
    return Self().HasBlock(ReplacedBlock) && !isNamed && Self().PointedAtBy(zeq::Supports).empty();
  }
};
QOR_EXTENSION(UserSurfaceView, "QORMmrTTRS", QORIZEQUserSurface)

}  // namespace host
