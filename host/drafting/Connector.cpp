/*
 * Leads from the end of a dimension, or from a connector, to the feature behind the geometry it
 * holds on, and hands out the stored values that tell where that is.
 */
#include "drafting/Connector.h"

#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"

using namespace host;

QORISpecObject_var QORCntrUtilities::GetPointedSpecFeat(QORBaseUnknown* object) {
  Feature* element = Feature::Of(object);
  // Comes before the next step because the element of a dimension's end may be a connector itself.
  if (element && element->Is(DimensionEndType)) element = element->Get(dimend::Element);
  if (element && element->Is(ConnectorType)) element = element->Get(connector::Element);
  Feature* maker = MakerOf(element);
  return maker ? maker : element;
}

class DimensionEndView : public FeatureView, public QORIDrwConnector {
public:
  HRESULT GetAssociativity(QORAnnAssociativity* associativity) override {
    return GiveValue(associativity, QORAnnAssociativity{Self().Get(dimend::Code), Self().Get(dimend::Kind),
                                                        Self().Get(dimend::Classification)});
  }
};
QOR_EXTENSION(DimensionEndView, "QORDrawingConnector", QORIDrwConnector)
