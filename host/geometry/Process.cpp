/*
 * Creates process documents and looks up their container and product by name. A root made here
 * carries the fixed product name as its own and the document's name as its alias.
 */
#include "geometry/Process.h"

#include "geometry/ProductStore.h"

using namespace host;

namespace {

// The base is what lets RootProductOf find this root, since it searches by product type.
const LateType ProcessType{{.name = "QORProcess", .base = &ProductType}};

}  // namespace

QORDocument& host::CreateProcessDocument(const QORUnicodeString& name) {
  QORDocument& document = QORDocument::Create("QORProcess", name + ".process");
  Feature& root = Feature::Create(document, ProcessType);
  root.Set(OwnName, QORProcessProductName);
  root.Set(Alias, name);
  document.AddRoot(root);
  return document;
}

QORBaseUnknown_var QORGetApplicativeContainer(QORDocument* document, const char* name) {
  const bool exists = document && document->IsAKindOf("QORProcess") && QORString(name) == QORProcessContainerName;
  return exists ? document->Container() : nullptr;
}

QORIProduct_var PrdGetRefProductByNameInContainer(const char* name, QORBaseUnknown* container) {
  Feature* product = RootProductOf(QORDocument::Of(container));
  return product && product->Name() == QORUnicodeString(name) ? product : nullptr;
}
