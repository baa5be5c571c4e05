#include "services/LinkPoints.h"

#include <optional>

#include "annotation/Annotation.h"
#include "component/Registration.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"
#include "visual/Pictures.h"

namespace host {

class LinkPoints : public QORIZEQLinkPoints {
public:
  void SetAnnotation(QORIZEQ* annotation) override { annotation_ = annotation; }
  void SetGeometry(QORBaseUnknown* ttrs) override { ttrs_ = ttrs; }
  void SetPlane(const QORMathPlane& plane) override { plane_ = plane; }

  HRESULT Compute() override {
    points_.reset();
    Feature* ttrs = Feature::Of(ttrs_ ? ttrs_ : FirstOf(Ask(annotation_, &QORIZEQ::GetTTRSList)));
    const std::optional<QORMathPlane> plane = plane_ ? plane_ : PlaneOfAnnotation();
    if (ttrs && plane) points_ = QORMathSetOfPoints{PointsInPlane(*ttrs, *plane)};
    return OkIf(points_.has_value());
  }

  HRESULT GetPoints(QORMathSetOfPoints* points) override { return points_ ? GiveValue(points, *points_) : E_FAIL; }
  HRESULT GetRepresentation(QOR3DRep** representation) override {
    return points_ ? Give(representation, QORNew<QOR3DPointsRep>(points_->points)) : E_FAIL;
  }

private:
  std::optional<QORMathPlane> PlaneOfAnnotation() const {
    const QORIZEQDrawable_var drawable = annotation_;
    QORMathPlane plane;
    return drawable && SUCCEEDED(drawable->GetPlane(&plane)) ? std::optional(plane) : std::nullopt;
  }

  QORIZEQ_var annotation_;
  QORITTRS_var ttrs_;
  std::optional<QORMathPlane> plane_;
  std::optional<QORMathSetOfPoints> points_;
};
QOR_SERVICE(LinkPoints, QORIZEQLinkPoints)

}  // namespace host
