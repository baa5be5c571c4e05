/*
 * Throws the error whose text is found under the key, filled with the feature's display name and
 * the limit.
 */
#include "geometry/GeometryErrors.h"

#include "component/Catalogues.h"
#include "component/Errors.h"

void host::RefuseGeometry(const Feature& feature, const char* key, const QORUnicodeString& limit) {
  const QORUnicodeString parameters[] = {feature.DisplayName(), limit};
  throw QORError(QORMsgCatalog::BuildMessage("QORGeometry", key, parameters, 2));
}
