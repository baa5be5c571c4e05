/*
 * Builds the displayed path of an element from the inside out: each step along product::Carrier
 * puts one more instance name and a slash in front.
 */
#include "geometry/GeometryName.h"

#include "geometry/ProductStore.h"

namespace host {

QORUnicodeString GeometryName(const Feature& geometry) {
  const Feature* shown = geometry.Get(connector::Element);
  return GeometryName(shown ? *shown : geometry, geometry.Get(connector::Instance));
}

QORUnicodeString GeometryName(const Feature& element, const Feature* instance) {
  QORUnicodeString name = element.DisplayName();
  for (; instance; instance = instance->Get(product::Carrier)) name = instance->DisplayName() + "/" + name;
  return name;
}

}  // namespace host
