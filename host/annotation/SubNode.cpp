#include "annotation/SubNode.h"

#include <map>

#include "annotation/DimensionStore.h"
#include "annotation/ToleranceStore.h"
#include "component/Components.h"
#include "component/Registration.h"
#include "component/Session.h"

namespace host::zeq {
namespace {

constexpr const char* SubNodeNames[] = {"Views", "Captures", "Datums", "Tolerances", "Dimensions", "Notes"};

std::string_view SubNodeOf(const Feature& member) {
  const std::pair<const LateType*, const char*> families[] = {
      {&ViewType, "Views"},
      {&CaptureType, "Captures"},
      {&DatumType, "Datums"},
      {&TargetType, "Datums"},
      {&ReferenceFrameType, "Datums"},
      {&NonSemanticDatumType, "Datums"},
      {&NonSemanticTargetType, "Datums"},
      {&ToleranceType, "Tolerances"},
      {&NonSemanticGDTType, "Tolerances"},
      {&AnyDimensionType, "Dimensions"},
      {&CoordinateDimensionType, "Dimensions"},
      {&WithLeadersType, "Notes"},
  };
  for (const auto& [type, name] : families)
    if (member.Is(*type)) return name;
  return {};
}

struct SubNodeObject : QORObject {
  SubNodeObject(QORBaseUnknown* set, const char* name) : QORObject("QORZEQSubNode"), set(set), name(name) {}
  QORBaseUnknown_var set;
  const char* name;
};

struct SubNodesBySet : std::map<const Feature*, std::vector<QORIZEQSubNode_var>> {};

}  // namespace

class SubNodeView : public QORIZEQSubNode {
public:
  const char* GetName() override { return Node().name; }
  HRESULT GetNodeObject(QORBaseUnknown** object) override { return Give(object, Feature::Of(Node().set)); }
  HRESULT GetChildren(QORIZEQList** objects) override {
    const Feature* set = Feature::Of(Node().set);
    if (!set) return E_FAIL;
    Features members = set->Owned();
    std::erase_if(members, [&](const Feature* each) { return SubNodeOf(*each) != Node().name; });
    return GiveList(objects, members);
  }

private:
  SubNodeObject& Node() { return dynamic_cast<SubNodeObject&>(*GetImpl()); }
};
QOR_EXTENSION(SubNodeView, "QORZEQSubNode", QORIZEQSubNode)

}  // namespace host::zeq

std::vector<QORIZEQSubNode_var> QORSubNodesOf(QORBaseUnknown* object) {
  using namespace host;
  Feature* set = Feature::Of(object, zeq::SetType);
  if (!set) return {};
  std::vector<QORIZEQSubNode_var>& nodes = InSession<zeq::SubNodesBySet>()[set];
  if (nodes.empty())
    for (const char* name : zeq::SubNodeNames) nodes.emplace_back(QORNew<zeq::SubNodeObject>(set, name));
  return nodes;
}
