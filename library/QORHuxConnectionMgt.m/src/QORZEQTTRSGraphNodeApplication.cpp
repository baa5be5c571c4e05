// What the changes of the graph impact, and how they are brought into the model.

#include <algorithm>
#include <unordered_map>

#include "QORZEQAnnotationHelpers.h"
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

// The TTRS, and those that change with it because they hold it.
QORZEQIdentitySet WithUsers(QORITTRS* ttrs) {
  QORZEQIdentitySet all;
  all.Add(ttrs);
  AddUsers(ttrs, all);
  return all;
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

using Remainder = QORIZEQTTRSServices::Remainder;
std::vector<Remainder> RemaindersWithout(const QORListValQORBaseUnknown_var& lost) {
  const auto supports = QORService<QORIZEQTTRSServices>();
  return supports ? supports->GetRemaindersWithout(lost) : std::vector<Remainder>();
}

// One of them stands on it, or on the circle that is built on it.
bool Carries(QORITTRS* ttrs, QORZEQImpactedAnnotations& records) {
  return !records.StandingOn(ttrs).empty() ||
         std::ranges::any_of(Services::GetGeometryUsing(ttrs),
                             [&](QORBaseUnknown* each) { return !records.StandingOn(OwnTTRSOf(each)).empty(); });
}

// Null when it can't be built.
QORITTRS_var SurfaceOn(QORBaseUnknown* face, Connection::Context& context) {
  QORIRGE_var rge;
  QORITTRS_var surface;
  if (SUCCEEDED(context.elementBuilder.BuildRGE(face, rge.Out())))
    context.ttrsBuilder.BuildTTRS({rge}, nullptr, surface.Out());
  return surface;
}

bool TakeOff(const Remainder& remainder, Connection::Context& context) {
  const auto& [ttrs, present] = remainder;
  if (!Carries(ttrs, context.records)) return true;
  std::deque<Connection> kept;
  Connection rest(Connection::Group, ttrs);
  for (QORBaseUnknown* each : present) rest.AddSubConnection(kept.emplace_back(Connection::Kept, each, each));
  return SUCCEEDED(rest.ApplyTree(context));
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

  // Others that hold the old component keep it.
  void AddWithin(QORBaseUnknown* user, QORBaseUnknown* oldComponent, QORBaseUnknown* newComponent) {
    Connection& applied = connections_.emplace_back(Connection::Kept, oldComponent, newComponent);
    const auto [connection, isNew] = Of(user);
    connection.AddSubConnection(applied);
    if (isNew) LinkUsingTTRS(user, connection);
  }

  // Others go on using the old element, but not these annotations.
  void AddReplaced(QORBaseUnknown* oldElement, QORBaseUnknown* newElement, QORZEQImpactedAnnotations& leaving) {
    Connection& applied = connections_.emplace_back(Connection::Kept, oldElement, newElement);
    for (QORBaseUnknown* user : Services::GetTTRSOfObject(oldElement))
      if (!leaving.StandingOn(user).empty()) Of(user).first.AddSubConnection(applied);
  }

  // From now on, those are added that the user hasn't picked himself.
  void BeginOptional() { areOptional_ = true; }

  HRESULT Apply(Connection::Context& context) {
    return OkIf(
        std::ranges::all_of(connections_, [&](Connection& each) { return SUCCEEDED(each.ApplyTree(context)); }));
  }

private:
  // The second is true for one that is new.
  std::pair<Connection&, bool> Of(QORBaseUnknown* oldElement) {
    const auto [entry, isNew] = byOldElement_.try_emplace(oldElement->GetImpl());
    if (isNew) entry->second = &connections_.emplace_back(Connection::Composite, oldElement);
    if (isNew && areOptional_) entry->second->LetAnnotationsStay();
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
  bool areOptional_ = false;
};

// Of the root, when nothing has taken their place. A bolt hole that is gone is lost to its counterbore, thread and
// depth as well: all that is said of those goes on without it, too. Others can only join what still stands on several.
QORListValQORBaseUnknown_var Node::TakenOff() {
  const Nodes leaves = CollectRGENodes(), members = Children();
  const auto hasOther = [](const auto& leaf) { return leaf->IsModified() && !leaf->IsCreated(); };
  const auto joining = std::ranges::count_if(members, &Node::IsCreated);
  const bool leavesOne = joining > 0 && std::ssize(members) - joining < 2;
  QORListValQORBaseUnknown_var taken;
  if (Parent() || kind_ != TTRSNode || leavesOne || std::ranges::any_of(leaves, hasOther)) return taken;
  QORZEQIdentitySet kept;
  for (const auto& leaf : leaves) kept.Add(leaf->old_);
  for (QORBaseUnknown* rge : QORZEQRGEsOf(old_))
    if (kept.Add(rge)) taken.Append(rge);
  return taken;
}

// Of a lost hole that goes to another one, the counterbore and the floor go, too; of an instance, all its faces.
Node::FacesInPlace Node::OtherFacesInPlace() const {
  const auto supports = QORService<QORIZEQTTRSServices>();
  if (!supports || kind_ != RGENode || !modified_ || !old_ || !picked_) return {};
  return supports->GetOtherFacesInPlace(QORIRGE_var(old_), picked_);
}

// Of the root, when holes have left it or joined it, or one has taken the place of another.
Node::Exchange Node::ExchangeOfHoles() const {
  Exchange exchange;
  QORZEQIdentitySet staying;
  if (Parent() || kind_ != TTRSNode) return exchange;
  for (const auto& child : Children())
    if (child->modified_ || !staying.Add(child->old_))
      for (const auto& leaf : child->CollectRGENodes()) exchange.joining.Append(leaf->picked_);
  for (QORBaseUnknown* component : ComponentsOf(old_))
    if (staying.Add(component))
      for (QORBaseUnknown* rge : QORZEQRGEsOf(component))
        exchange.leaving.Append(Ask(QORIRGE_var(rge), &QORIRGE::GetGeometricElement));
  return exchange;
}

std::vector<Node::PatternBeside> Node::PatternsBeside(const QORITTRS_var& pattern, const Exchange& exchange) {
  const auto supports = QORService<QORIZEQTTRSServices>();
  const auto& [leaving, joining] = exchange;
  if (!supports || !pattern || (leaving.Size() == 0 && joining.Size() == 0)) return {};
  return supports->GetPatternsBeside(pattern, leaving, joining);
}

void Node::CollectTTRS(bool withChildren, QORZEQIdentitySet& all) const {
  if (!modified_ || IsCreated()) return;
  QORZEQIdentitySet changed;
  if (kind_ == TTRSNode) changed.Add(old_);
  AddUsers(old_, changed);
  for (const auto& [other, present] : OtherFacesInPlace()) AddUsers(other, changed);
  for (const QORITTRS_var ttrs : changed) AddWithRelated(ttrs, all);
  if (withChildren)
    for (const auto& child : Children()) child->CollectTTRS(true, all);
}

void Node::CollectImpactedAnnotationsForScope(Scope scope, QORZEQImpactedAnnotations& records) {
  QORZEQIdentitySet all;
  if (scope == Global) {
    CollectTTRS(true, all);
    for (const auto& [ttrs, present] : RemaindersWithout(TakenOff())) AddWithRelated(ttrs, all);
    for (const auto& beside : PatternsBeside(old_, ExchangeOfHoles()))
      for (const QORITTRS_var ttrs : WithUsers(beside.pattern)) AddWithRelated(ttrs, all);
  } else if (modified_ && kind_ == TTRSNode) {
    all.AddAll(Services::WithDirected(QORITTRS_var(old_)));
  }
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

// The depth of a hole is that of the one in its place, unless the user has picked another face to measure from.
// Whatever else stands on the former one stays there.
void Node::ExchangeGrounds(Connection::Context& context) {
  const auto supports = QORService<QORIZEQTTRSServices>();
  const Nodes nodes = Subtree();
  for (const auto& node : nodes) node->ground_ = nullptr;
  for (const auto& leaf : CollectRGENodes()) {
    if (!supports || !leaf->modified_ || !leaf->old_ || !leaf->picked_) continue;
    for (const auto& [ttrs, former, face] : supports->GetGroundsInPlace(QORIRGE_var(leaf->old_), leaf->picked_))
      for (const auto& node : nodes)
        if (node->old_ == former && !node->modified_ && node->Parent() && node->Parent()->old_ == ttrs)
          node->ground_ = SurfaceOn(face, context);
  }
}

// In the order of `Subtree`.
Connection& Node::CreateConnections(Connections& connections) const {
  std::vector<Connection*> below;
  for (const auto& child : Children()) below.push_back(&child->CreateConnections(connections));
  if (!modified_ && !IsCreated()) return connections.emplace_back(Connection::Kept, old_, ground_ ? ground_ : old_);

  Connection& own = connections.emplace_back(kind_ == RGENode ? Connection::Leaf : Connection::Group, old_, picked_);
  for (Connection* sub : below) own.AddSubConnection(*sub);
  if (replaced_) own.LeaveLinks();
  own.MeanThread(threadPiece_);
  return own;
}

void Node::CreateUsingConnections(UsingConnections& connections, QORZEQImpactedAnnotations& leaving) const {
  if (IsCreated() || ground_) return;
  if (replaced_) return connections.AddReplaced(old_, new_, leaving);
  for (const auto& child : Children()) child->CreateUsingConnections(connections, leaving);
  connections.AddApplied(old_, new_);
}

// Made of them as the former element is made of the like ones.
void Node::AddLike(QORBaseUnknown* element, const std::vector<JoiningFace>& faces, Connections& connections,
                   Connection& whole) {
  if (Is<QORITTRS>(element)) {
    Connection& group = connections.emplace_back(Connection::Group, nullptr);
    for (QORBaseUnknown* component : ComponentsOf(element)) AddLike(component, faces, connections, group);
    return whole.AddSubConnection(group);
  }
  for (const auto& [like, face] : faces) {
    if (like != element) continue;
    Connection& leaf = connections.emplace_back(Connection::Leaf, nullptr, face);
    leaf.MeanThread(PieceOfThread(Ask(like, &QORIRGE::GetGeometricElement)));
    whole.AddSubConnection(leaf);
  }
}

// By now, they have lost or exchanged what the root had lost.
HRESULT Node::ChangeBeside(const Exchange& exchange, Connection::Context& former) {
  const auto isOnRoot = [&](const auto& record) { return QORZEQSupportOf(record.GetAnnotation()) == new_; };
  if (std::ranges::all_of(former.records, isOnRoot)) return S_OK;
  QORZEQImpactedAnnotations records;
  for (const auto& each : former.records) records.Add(each.GetAnnotation(), each.GetImpactType());
  Connection::Context context{former.ttrsBuilder, former.elementBuilder, records, former.arrival};
  UsingConnections connections(Subtree());
  connections.BeginOptional();
  for (const auto& [pattern, staying, joining] : PatternsBeside(new_, exchange)) {
    // A reference frame has its support from its datums.
    const auto goesAlong = [](const auto* record) { return record->GetImpactType() == record->ByGeometry; };
    const auto isMeant = [&](QORBaseUnknown* ttrs) {
      return std::ranges::any_of(context.records.StandingOn(ttrs), goesAlong);
    };
    const bool isOther = !joining.empty() || staying.size() < ComponentsOf(pattern).size();
    if (pattern == old_ || !isOther || std::ranges::none_of(WithUsers(pattern), isMeant)) continue;
    Connections parts;
    Connection whole(Connection::Group, pattern);
    whole.LetAnnotationsStay();
    for (QORBaseUnknown* member : staying) whole.AddSubConnection(parts.emplace_back(Connection::Kept, member, member));
    for (const auto& [like, faces] : joining) AddLike(like, faces, parts, whole);
    if (FAILED(whole.ApplyTree(context))) return E_FAIL;
    connections.AddApplied(pattern, whole.GetNewElement());
  }
  return connections.Apply(context);
}

// What the graph holds itself goes where the user has said.
void Node::AddOtherFaces(UsingConnections& connections, Connection::Context& context) {
  const auto supports = QORService<QORIZEQTTRSServices>();
  QORZEQIdentitySet known;
  known.AddAll(QORZEQRGEsOf(old_));
  connections.BeginOptional();
  std::vector<FacesInPlace> others;
  for (const auto& leaf : replaced_ ? Nodes() : CollectRGENodes())
    if (!leaf->replaced_) others.push_back(leaf->OtherFacesInPlace());
  // A hole that goes elsewhere does so whatever becomes of the rest of its instance.
  std::ranges::stable_sort(others, {}, &FacesInPlace::size);
  for (const FacesInPlace& faces : others)
    for (const auto& [lost, present] : faces) {
      QORIRGE_var rge;
      if (!known.Add(lost) || FAILED(context.elementBuilder.BuildRGE(present, rge.Out()))) continue;
      connections.AddApplied(lost, rge);
      for (const auto& [ttrs, former, ground] : supports->GetGroundsInPlace(lost, present))
        if (const QORITTRS_var surface = SurfaceOn(ground, context)) connections.AddWithin(ttrs, former, surface);
    }
}

HRESULT Node::ApplyGraph(Connection::Context context) {
  std::vector<Remainder> alike = RemaindersWithout(TakenOff());
  std::erase_if(alike, [&](const Remainder& each) { return each.ttrs == old_; });
  const Exchange exchange = ExchangeOfHoles();
  ExchangeGrounds(context);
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
  CreateUsingConnections(others, context.records);
  AddOtherFaces(others, context);
  if (FAILED(others.Apply(context))) return E_FAIL;
  return OkIf(std::ranges::all_of(alike, [&](const Remainder& each) { return TakeOff(each, context); }) &&
              SUCCEEDED(ChangeBeside(exchange, context)));
}
