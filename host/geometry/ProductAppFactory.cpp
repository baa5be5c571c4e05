/*
 * Finds the publication of an element in the part that a product shows, by going back over the
 * links from publications to the element.
 */
#include "geometry/ProductAppFactory.h"

#include "component/Registration.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"

namespace host {

class PublicationMark : public FeatureView, public QORIPrdPublication {};
QOR_EXTENSION(PublicationMark, "QORPublication", QORIPrdPublication)

class ProductAppFactory : public QORIPrdAppFactory {
public:
  HRESULT GetPublication(QORILinkableObject* element, QORIProduct* product, QORBaseUnknown** publication) override {
    const Feature *published = Feature::Of(element), *publisher = Feature::Of(product);
    if (!published || !publisher) return E_FAIL;
    // More than one publication may point at the element; the father tells which part it belongs
    // to, and the first match is given.
    for (Feature* each : published->PointedAtBy(publication::Element))
      if (each->Father() == PartShownBy(*publisher)) return Give(publication, each);
    return E_FAIL;
  }
};
QOR_EXTENSION(ProductAppFactory, "QORPrdAppFactory", QORIPrdAppFactory)

}  // namespace host
