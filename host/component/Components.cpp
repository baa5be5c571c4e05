/*
 * Makes components by name: a plain QORObject of the late type is built first, and if it answers
 * QORICreateInstance, that maker supplies the real instance, which is then asked for the wanted
 * interface.
 */
#include "component/Components.h"

#include "component/Registration.h"

QORObject::QORObject(const char* lateType) : type_(host::Dictionary::Type(lateType ? lateType : "")) {}

HRESULT QORInstantiateComponent(const char* name, const IID& iid, void** out) {
  if (!out) return E_FAIL;
  *out = nullptr;
  if (!name || !host::IsComponentAvailable(name)) return E_FAIL;

  QORBaseUnknown_var component = QORNew<QORObject>(name);
  // What the maker delivers takes the plain object's place; if it leaves the handle empty, the
  // call fails.
  if (const QORICreateInstance_var maker = component) maker->CreateInstance(component.Out());
  return component ? component->QueryInterface(iid, out) : E_FAIL;
}

QOR_CLASS(QORBaseUnknown, QORBaseUnknown)
QOR_CLASS(QORObject, QORBaseUnknown)
QOR_OTHER_NAME(QORBaseUnknown, QORBaseUnknown)
QOR_OTHER_NAME(IUnknown, QORBaseUnknown)
