#include "services/Membership.h"

#include "annotation/AnnotationStore.h"
#include "component/Registration.h"
#include "drafting/LeaderStore.h"
#include "model/Copies.h"

namespace host {

class Membership : public QORIZEQRegistration {
public:
  HRESULT Attach(QORIZEQ* object) override {
    Feature* annotation = Feature::Of(object);
    if (!annotation || !annotation->Father()) return E_FAIL;
    NameAnew(*annotation);
    annotation->Set(zeq::Instance, static_cast<int>(annotation->Number()));
    annotation->Announce(Change::Created);
    return S_OK;
  }

  HRESULT Detach(QORIZEQ* object) override {
    const Feature* master = Feature::Of(object);
    if (!master) return E_FAIL;
    for (Feature* link : master->PointedAtBy(LinkTarget)) FallBackOnGeometry(*link);
    return S_OK;
  }

private:
  // The angle of an annotation says nothing of the geometry, so a drawing that was only turned with it is free.
  static void FallBackOnGeometry(Feature& link) {
    Feature& drawing = DrawingAbove(link);
    const Feature* follower = ShownBy(drawing);
    Feature* support = follower ? zeq::MainSupportOf(*follower) : nullptr;
    const bool turnsDrawing = link.Is(OrientationLinkType) && link.Father() == &drawing;
    if (support && !turnsDrawing)
      MakeLink(*link.Father(), PositionLinkType, *support, QORAnchorOwnPoint);
    else
      link.Remove();
    drawing.Announce(Change::Modified);
  }
};
QOR_SERVICE(Membership, QORIZEQRegistration)

}  // namespace host
