#include "services/UserSurface.h"

#include "annotation/AnnotationStore.h"
#include "component/Registration.h"
#include "ttrs/TTRSStore.h"

namespace host {

const Block ReplacedBlock{"ReplacedUserSurface", {}};

class UserSurfaceView : public FeatureView, public QORIZEQUserSurface {
public:
  void SetReplaced(bool replaced) override {
    if (replaced != Self().HasBlock(ReplacedBlock))
      replaced ? Self().AddBlock(ReplacedBlock) : Self().RemoveBlock(ReplacedBlock);
  }
  bool IsLeftOver() override {
    return Self().HasBlock(ReplacedBlock) && !IsNamedSurface(Self()) && Self().PointedAtBy(zeq::Supports).empty();
  }
  void GiveNameTo(QORBaseUnknown* object) override {
    Feature* successor = Feature::Of(object, TTRSType);
    if (!successor || !IsNamedSurface(Self())) return;
    if (!IsNamedSurface(*successor)) successor->Set(Alias, Self().Get(Alias));
    Self().NameAfter("UserSurface");
  }
};
QOR_EXTENSION(UserSurfaceView, "QORMmrTTRS", QORIZEQUserSurface)

}  // namespace host
