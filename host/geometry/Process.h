#pragma once

// Process documents: the manufacture of the parts that stand in them. A process is annotated as a product is.

#include "geometry/Product.h"
#include "model/Document.h"

// The container of a process document, and in it the product that holds the process's own sets and geometry.
inline constexpr const char* QORProcessContainerName = "QORWDJWNQCont";
inline constexpr const char* QORProcessProductName = "WNQProduct";

// Both empty when there is none of that name.
QORBaseUnknown_var QORGetApplicativeContainer(QORDocument* document, const char* name);
QORIProduct_var PrdGetRefProductByNameInContainer(const char* name, QORBaseUnknown* container);

namespace host {

// The document's root has the late type "QORProcess", a kind of product.
QORDocument& CreateProcessDocument(const QORUnicodeString& name);

}  // namespace host
