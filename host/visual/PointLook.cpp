/*
 * Reads and writes the colour and symbol of a point feature through QORIVisProperties, each held
 * in one attribute of the feature.
 */
#include "component/Registration.h"
#include "geometry/PointStore.h"
#include "visual/GraphicProperties.h"

namespace host {

// A point has a colour and a symbol, and no more.
class PointLookView : public FeatureView, public QORIVisProperties {
public:
  HRESULT GetProperties(QORVisPropertiesValues& values, Property property) override {
    // Each test rules out only the other property, so a request for All passes both, and a value
    // that wasn't asked for stays as the caller left it.
    if (property != Symbol) values.color = Self().Get(coordinate_point::Color);
    if (property != Color) values.symbol = Self().Get(coordinate_point::Symbol);
    return OkIf(!IsNull());
  }
  HRESULT SetProperties(const QORVisPropertiesValues& values, Property property) override {
    if (values.color && property != Symbol) Self().Set(coordinate_point::Color, *values.color);
    if (values.symbol && property != Color) Self().Set(coordinate_point::Symbol, *values.symbol);
    return OkIf(!IsNull());
  }
};
QOR_EXTENSION(PointLookView, "PQNPointCoord", QORIVisProperties)

}  // namespace host
