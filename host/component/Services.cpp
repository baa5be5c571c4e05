#include "component/Services.h"

#include <map>

#include "component/Dictionary.h"
#include "component/Text.h"

namespace {

constexpr int InBothFamilies = 23;

std::map<std::string, const char*>& ComponentNames() {
  static auto& names = *new std::map<std::string, const char*>;
  return names;
}

std::string NameOf(QORServiceNumber service) {
  const bool ofAnnotation = service.family == QORServiceNumber::Annotation && service.number != InBothFamilies;
  return (ofAnnotation ? "Annotation" : "Workbench") + std::to_string(service.number);
}

HRESULT Instantiate(QORServiceNumber service, const IID& iid, void** component) {
  const auto found = ComponentNames().find(NameOf(service));
  const bool available = found != ComponentNames().end() && host::IsComponentAvailable(found->first);
  return QORInstantiateComponent(available ? found->second : nullptr, iid, component);
}

// The library's own factory, which the host knows by its name alone.
const host::NumberedService DimensionFactory{{QORServiceNumber::Annotation, 44}, "QORZEQDimFactoryAdvanced"};

}  // namespace

host::NumberedService::NumberedService(QORServiceNumber service, const char* componentName) {
  if (const auto [entry, isNew] = ComponentNames().try_emplace(NameOf(service), componentName); !isNew)
    Dictionary::NoteAmbiguity(Concat(entry->second, " and ", componentName, " are both the service ", entry->first));
}

std::vector<std::string> host::NumberedService::Names() {
  std::vector<std::string> names;
  for (const auto& [name, component] : ComponentNames()) names.push_back(name);
  return names;
}

HRESULT QORZEQInstantiateComponent(int number, const IID& iid, void** component) {
  return Instantiate({QORServiceNumber::Annotation, number}, iid, component);
}

HRESULT QORXOVInstantiateComponent(int number, const IID& iid, void** component) {
  return Instantiate({QORServiceNumber::Workbench, number}, iid, component);
}
