#pragma once

// The numbered service components. Each call makes a new one, so two callers never share inputs.

#include <vector>

#include "component/Components.h"

// Fail with a null pointer for a number that is unknown or was taken away.
HRESULT QORZEQInstantiateComponent(int number, const IID& iid, void** component);
HRESULT QORXOVInstantiateComponent(int number, const IID& iid, void** component);

// In the body of a service's interface: which component of the annotation framework, or of the workbench, answers it.
struct QORServiceNumber {
  enum Family { Annotation, Workbench } family;
  int number;
};

// `QORService<QORIZEQPlacement>()`; empty when the component is missing.
template <class Interface>
QORHandle<Interface> QORService() {
  constexpr QORServiceNumber service = Interface::Service;
  constexpr auto instantiate =
      service.family == QORServiceNumber::Annotation ? QORZEQInstantiateComponent : QORXOVInstantiateComponent;
  QORHandle<Interface> component;
  instantiate(service.number, Interface::InterfaceId, component.Out());
  return component;
}

namespace host {

// Gives a number to a registered component. A test takes it away as "Annotation25" or "Workbench23".
struct NumberedService {
  NumberedService(QORServiceNumber service, const char* componentName);
  static std::vector<std::string> Names();
};

}  // namespace host

// The registration line of a service.
#define QOR_SERVICE(Class, Interface, ...)                   \
  QOR_COMPONENT(Class, Interface __VA_OPT__(, ) __VA_ARGS__) \
  static const ::host::NumberedService Class##Numbered{Interface::Service, #Class};
