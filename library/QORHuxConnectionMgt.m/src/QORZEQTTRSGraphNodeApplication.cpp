// What the changes of the graph impact, and how they are brought into the model.

#include <algorithm>
#include <unordered_map>

#include "QORZEQConnectionMgtServices.h"
#include "QORZEQTTRSGraphNode.h"
#include "QORZEQTTRSGraphServices.h"
#include "constructed/ConstructedGeometry.h"
#include "model/FeatureInterfaces.h"

namespace {

using Node = QORZEQTTRSGraphNode;
using Connection = QORZEQTTRSConnection;
using Services = QORZEQTTRSGraphServices;

// All TTRS that hold the element, however deep in them it lies.
void AddUsers(QORBaseUnknown* element, QORZEQIdentitySet& users) {
  for (QORBaseUnknown* user : Services::GetTTRSOfObject(element))
    if (users.Add(user)) AddUsers(user, users);
}

// The TTRS that move with this one because they hold geometry that is constructed from it, however indirectly.
void AddConstructed(QORITTRS* ttrs, QORZEQIdentitySet& moving) {
  for (QORBaseUnknown* geometry : Services::GetGeometryUsing(ttrs)) {
    QORZEQIdentitySet holders;
    if (holders.Add(OwnTTRSOf(geometry))) AddUsers(OwnTTRSOf(geometry), holders);
    for (const QORITTRS_var holder : holders)
      if (moving.Add(holder)) AddConstructed(holder, moving);
  }
}

// What else it consists of stays where it is.
void AddWithRelated(QORITTRS* ttrs, QORZEQIdentitySet& all) {
  QORZEQIdentitySet constructed;
  all.Add(ttrs);
  all.AddAll(Services::CollectRelatedTTRS(ttrs, Services::UpToTwoLinks));
  AddConstructed(ttrs, constructed);
  for (QORBaseUnknown* each : constructed) all.Add(each);
}

void AddAnnotationsOn(const QORZEQIdentitySet& all, QORZEQImpactedAnnotations& records) {
  for (const QORITTRS_var ttrs : all) Services::AddImpactedByGeometry(ttrs, records);
}

}  // namespace

// For the TTRS outside the graph that hold one of its elements, directly or through each other.
class Node::UsingConnections {
public:
  // What the graph has become stays as it is, also where it holds an element that it has replaced.
  explicit UsingConnections(const Nodes& nodes) {
    for (const auto& node : nodes) Of(node->new_).first = Connection(Connection::Kept, node->new_, node->new_);
  }

  void AddApplied(QORBaseUnknown* oldElement, QORBaseUnknown* newElement) {
    Connection& applied = Of(oldElement).first;
    applied = Connection(Connection::Kept, oldElement, newElement);
    if (!oldElement->IsEqual(newElement)) LinkUsingTTRS(oldElement, applied);
  }

  HRESULT Apply(Connection::Context& context) {
    return OkIf(
        std::ranges::all_of(connections_, [&](Connection& each) { return SUCCEEDED(each.ApplyTree(context)); }));
  }

private:
  // The second is true for one that is new.
  std::pair<Connection&, bool> Of(QORBaseUnknown* oldElement) {
    const auto [entry, isNew] = byOldElement_.try_emplace(oldElement->GetImpl());
    if (isNew) entry->second = &connections_.emplace_back(Connection::Composite, oldElement);
    return {*entry->second, isNew};
  }

  void LinkUsingTTRS(QORBaseUnknown* oldElement, Connection& used) {
    for (QORBaseUnknown* user : Services::GetTTRSOfObject(oldElement)) {
      const auto [connection, isNew] = Of(user);
      connection.AddSubConnection(used);
      if (isNew) LinkUsingTTRS(user, connection);
    }
  }

  Connections connections_;
  std::unordered_map<QORBaseUnknown*, Connection*> byOldElement_;
};

void Node::CollectTTRS(bool withChildren, QORZEQIdentitySet& all) const {
  if (!modified_ || IsCreated()) return;
  QORZEQIdentitySet changed;
  if (kind_ == TTRSNode) changed.Add(old_);
  AddUsers(old_, changed);
  for (const QORITTRS_var ttrs : changed) AddWithRelated(ttrs, all);
  if (withChildren)
    for (const auto& child : Children()) child->CollectTTRS(true, all);
}

void Node::CollectImpactedAnnotationsForScope(Scope scope, QORZEQImpactedAnnotations& records) const {
  QORZEQIdentitySet all;
  if (scope == Global)
    CollectTTRS(true, all);
  else if (modified_ && kind_ == TTRSNode)
    all.Add(old_);
  AddAnnotationsOn(all, records);
}

void Node::UpdateReplaced(QORZEQImpactedAnnotations& records) {
  // An association is no annotation's, and stays with its geometry.
  if (modified_ && QORZEQConnectionMgtServices::IsAssociated(QORITTRS_var(old_))) return SetReplaced(true);
  QORZEQIdentitySet all;
  CollectTTRS(false, all);
  // The first of thousands decides.
  if (std::ranges::any_of(all, [&](const QORITTRS_var ttrs) { return Services::CarriesOthersThan(ttrs, records); }))
    return SetReplaced(true);
  QORZEQImpactedAnnotations impacted;
  AddAnnotationsOn(all, impacted);
  Services::AddImpactedByReference(impacted);
  Services::AddImpactedByMaterial(impacted);
  SetReplaced(!std::ranges::all_of(impacted.Annotations(), [&](QORIZEQ* each) { return records.Find(each); }));
}

// In the order of `Subtree`.
Connection& Node::CreateConnections(Connections& connections) const {
  std::vector<Connection*> below;
  for (const auto& child : Children()) below.push_back(&child->CreateConnections(connections));
  if (!modified_ && !IsCreated()) return connections.emplace_back(Connection::Kept, old_, old_);

  Connection& own = connections.emplace_back(kind_ == RGENode ? Connection::Leaf : Connection::Group, old_, picked_);
  for (Connection* sub : below) own.AddSubConnection(*sub);
  if (replaced_) own.LeaveLinks();
  own.MeanThread(threadPiece_);
  return own;
}

void Node::CreateUsingConnections(UsingConnections& connections) const {
  if (IsCreated() || replaced_) return;
  for (const auto& child : Children()) child->CreateUsingConnections(connections);
  connections.AddApplied(old_, new_);
}

HRESULT Node::ApplyGraph(Connection::Context context) {
  Connections own;
  if (FAILED(CreateConnections(own).ApplyTree(context))) return E_FAIL;
  // What other TTRS share keeps its name, unless the user has given it one.
  for (auto connection = own.begin(); const auto& node : Subtree()) {
    node->new_ = connection->GetNewElement();
    if (const QORIAlias_var named = node->new_; named && (node->renamed_ || connection->HasMadeElement()))
      named->SetAlias(node->name_);
    ++connection;
  }

  UsingConnections others(Subtree());
  CreateUsingConnections(others);
  return others.Apply(context);
}
