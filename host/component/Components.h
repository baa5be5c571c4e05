#pragma once

#include "component/Handle.h"
#include "component/Strings.h"

// A plain object of any late type; what it answers comes from extensions alone.
class QORObject : public virtual QORBaseUnknown {
public:
  explicit QORObject(const char* lateType);

protected:
  host::TypeEntry& DictionaryType() override { return type_; }

private:
  host::TypeEntry& type_;
};

QOR_HANDLE(QORICreateInstance)
class QORICreateInstance : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICreateInstance, QORBaseUnknown)
  // A new instance, as QORBaseUnknown*, with one reference.
  virtual HRESULT CreateInstance(void** out) = 0;
};

// A new instance of a registered component, else a plain object of that late type, asked for the interface.
HRESULT QORInstantiateComponent(const char* name, const IID& iid, void** out);

// The same; empty when the component is missing.
template <class Interface>
QORHandle<Interface> QORComponent(const char* name) {
  QORHandle<Interface> component;
  QORInstantiateComponent(name, Interface::InterfaceId, component.Out());
  return component;
}
