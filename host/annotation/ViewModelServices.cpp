#include "annotation/ViewModelServices.h"

#include "annotation/ViewPlanes.h"
#include "component/Registration.h"

namespace {

using namespace host;

std::optional<QORMathPlane> Projected(const QORMathPlane& front, int kind) {
  const QORMathVector right = front.GetFirstDirection(), up = front.GetSecondDirection(), out = front.GetNormal();
  switch (kind) {
    case QORZEQLeftView: return QORMathPlane(front.GetOrigin(), out, up);
    case QORZEQRightView: return QORMathPlane(front.GetOrigin(), -out, up);
    case QORZEQTopView: return QORMathPlane(front.GetOrigin(), right, -out);
    case QORZEQBottomView: return QORMathPlane(front.GetOrigin(), right, out);
    case QORZEQRearView: return QORMathPlane(front.GetOrigin(), -right, up);
    default: return std::nullopt;
  }
}

}  // namespace

class QORZEQViewModelServices : public QORIZEQViewModelServices {
public:
  HRESULT CreateProjectedView(QORIZEQView* mother, int kind, QORIZEQView** view, QORIXOVSet* set) override {
    const Feature* front = Feature::Of(mother, zeq::ViewType);
    const QORIZEQViewFactory_var factory = set;
    if (!front || !factory || front->Get(zeq::ViewKind) != QORZEQFrontView) return E_FAIL;
    const std::optional<QORMathPlane> plane = Projected(zeq::PlaneOfView(*front), kind);
    return plane ? factory->CreateView(view, *plane, kind) : E_FAIL;
  }

  HRESULT IsOnAxisSystem(QORIZEQView* view, int* flag) override {
    const Feature* feature = Feature::Of(view, zeq::ViewType);
    return feature ? GiveValue(flag, zeq::IsLinkedToAxisSystem(*feature)) : E_FAIL;
  }
};

QOR_COMPONENT(QORZEQViewModelServices, QORIZEQViewModelServices)
