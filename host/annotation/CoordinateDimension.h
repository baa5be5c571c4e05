#pragma once

// Coordinate dimensions: where the anchor point of a support lies, in the axes of its set.

#include <optional>

#include "component/Lists.h"
#include "math/Math.h"

class QORIDrwCoordDimension;
class QORITTRS;

// The point itself, a sphere's centre, else the mean of four points of the boundary. Nothing when it has fewer.
std::optional<QORMathPoint> QORAnchorPointOf(QORITTRS* support);

// Answered by drafting views.
QOR_HANDLE(QORIDrwCoordDimensionFactory)
class QORIDrwCoordDimensionFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwCoordDimensionFactory, QORBaseUnknown)

  // With a leader to the anchor. It shows the coordinates once it is the drawing of an annotation.
  virtual HRESULT CreateCoordDimension(const QORMathPoint2D& anchor, const QORMathPoint2D& text,
                                       QORIDrwCoordDimension** created) = 0;
};

namespace host {
class Feature;
namespace zeq {

// The annotation's update. While the geometry is lost, the last coordinates stay.
void FollowCoordinates(Feature& annotation);

}  // namespace zeq
}  // namespace host
