#include "geometry/ProductAppFactory.h"

#include "component/Registration.h"
#include "model/Document.h"

namespace host {

class ProductAppFactory : public QORIPrdAppFactory {
public:
  HRESULT CreateConnector(QORILinkableObject* geometry, QORIProduct* product, QORBaseUnknown** connector) override {
    return GetProductConnector(geometry, product, connector);
  }
  HRESULT GetApplicationObject(QORBaseUnknown* context, QORBaseUnknown** object) override {
    const QORDocument* document = QORDocument::Of(context);
    return Give(object, document ? document->Container() : nullptr);
  }
};
QOR_EXTENSION(ProductAppFactory, "QORPrdAppFactory", QORIPrdAppFactory)

}  // namespace host
