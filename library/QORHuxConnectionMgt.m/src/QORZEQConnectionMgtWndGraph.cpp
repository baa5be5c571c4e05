// What the user does in the graph.

#include <algorithm>

#include "QORZEQConnectionMgtWnd.h"
#include "QORZEQRenameWnd.h"
#include "QORZEQTTRSGraphServices.h"
#include "annotation/Dimensions.h"
#include "constructed/ConstructedGeometry.h"

using Wnd = QORZEQConnectionMgtWnd;

void Wnd::RebuildGraph() {
  connected_ = nullptr;
  root_ = ttrs_ ? Node::BuildTree(ttrs_) : nullptr;
  viewer_->SetTree(root_);
  ComputeImpactedAnnotations(false);
  UpdateSensitivity();
}

void Wnd::SetCurrentNode(Node* node) {
  if (current_) current_->setHighlight(false);
  current_ = node;
  if (current_) current_->setHighlight(true);
  UpdateHighlight();
}

void Wnd::OnNodeSelected(Node* node) {
  if (autoMode_) return;
  if (current_ != node) EndAllConnections();
  SetCurrentNode(node);
}

// Connections

void Wnd::ShowConnecting() {
  connecting_ = true;
  current_->ShowAsConnecting(true);
}

void Wnd::StartConnection() {
  if (connecting_) return;
  ShowConnecting();
  SendNotification(GetFather(), &startConnection_);
}

void Wnd::EndConnection() {
  if (!std::exchange(connecting_, false)) return;
  current_->ShowAsConnecting(false);
  if (!autoMode_) SendNotification(GetFather(), &endConnection_);
}

void Wnd::EndAllConnections() {
  pendingLeaves_.clear();
  addingComponent_ = false;
  EndConnection();
}

void Wnd::ConnectNextPendingLeaf() {
  addingComponent_ = !pendingLeaves_.empty();
  if (!addingComponent_) return;
  SetCurrentNode(pendingLeaves_.front());
  pendingLeaves_.pop_front();
  StartConnection();
}

// What is added would change nothing then. Members may share a face, as the depths of holes do, but not all.
bool Wnd::IsThereAlready(QORBaseUnknown* element) const {
  if (!current_->IsCreated()) return false;
  const auto isHeldBy = [&](const Node::Nodes& leaves, const Node& own) {
    QORBaseUnknown* picked = &own == current_ ? element : own.GetPickedElement();
    return picked && std::ranges::any_of(leaves, [&](const auto& leaf) {
             return leaf != &own && leaf->IsLikePieceOfThread(own) && leaf->Holds(picked);
           });
  };
  Node* member = current_;
  while (member->Parent() && member->Parent() != root_ && member->Parent()->IsCreated()) member = member->Parent();
  const Node::Nodes own = member->CollectRGENodes();
  if (own.size() < 2) return isHeldBy(root_->CollectRGENodes(), *current_);
  const auto isLikeMember = [&](const auto& other) {
    const Node::Nodes leaves = other->CollectRGENodes();
    return other != member && std::ranges::all_of(own, [&](const auto& leaf) { return isHeldBy(leaves, *leaf); });
  };
  return isHeldBy(own, *current_) || std::ranges::any_of(member->Parent()->Children(), isLikeMember);
}

void Wnd::SetPickedElement(QORBaseUnknown* element, const std::optional<QORMathPoint>& clicked) {
  if (!connecting_) return;
  if (!current_->StandsFor(element) && IsThereAlready(element)) return RefusePick("PresentPick");
  clicked_ = clicked;
  if (!current_->StandsFor(element)) {
    const bool wasModified = current_->IsModified();
    current_->SetPickedElement(element);
    OnChanged(*current_, wasModified);
    connected_ = current_;
  }
  EndConnection();
  ConnectNextPendingLeaf();
}

// The user may pick other geometry at once.
void Wnd::ConnectAgain() {
  if (!connected_) return;
  SetCurrentNode(connected_);
  StartConnection();
}

void Wnd::RefusePick(const std::string& reason) {
  EndAllConnections();
  ShowInvalidDataBox(reason, QORDlgNfyWarning);
}

void Wnd::MarkModified(Node& node) {
  if (node.GetNumber() == 0) node.SetNumber(++nodeCounter_);
}

void Wnd::OnChanged(Node& node, bool wasModified) {
  for (Node* each = &node; each; each = each->Parent()) MarkModified(*each);
  if (!wasModified) ComputeImpactedAnnotations(false);
  for (Node* each = &node; each; each = each->Parent()) UpdateReplacedMark(*each);
  ResetImpactedValidity(node);
  UpdateSensitivity();
  UpdateHighlight();
}

// The automatic walk

void Wnd::SetAutoMode(bool on) {
  EndAllConnections();
  autoMode_ = on;
  SetTitle(Text(on ? "TitleAutoMode" : "TitleNoAutoMode"));
  if (on) globalScopeButton_->SetState(QORDlgCheck, 1);
}

HRESULT Wnd::SelectRGE(QORIRGE* rge) {
  EndAllConnections();
  const Node::Nodes leaves = root_ ? root_->CollectRGENodes() : Node::Nodes();
  const auto leaf = std::ranges::find_if(
      leaves, [&](const auto& each) { return !each->GetPickedElement() && rge->IsEqual(each->GetOldElement()); });
  if (leaf == leaves.end()) return E_UNEXPECTED;
  SetCurrentNode(*leaf);
  viewer_->CenterOn(*leaf);
  ShowConnecting();
  return S_OK;
}

// Menus

void Wnd::OnNodeContextMenu(Node& node) {
  if (autoMode_) return BuildAutoModeMenu();
  if (addingComponent_) return;
  OnNodeSelected(&node);
  BuildNodeMenu(node);
}

// Constructed geometry is repaired in what it is built on.
void Wnd::BuildNodeMenu(Node& node) {
  QORDlgContextualMenu* menu = viewer_->GetGraphContextualMenu();
  const bool isConstructed = Is<QORITTRSGeometry>(Ask(node.GetOldElement(), &QORIRGE::GetGeometricElement));
  if (node.GetKind() == Node::TTRSNode)
    AddItem(menu, "AddComponent", node.HoldsTTRSNodes() ? "Menu.AddTTRS" : "Menu.AddRGE",
            [this, &node] { OnAddComponentItem(node); });
  else if (!isConstructed)
    AddItem(menu, "Connect", "Menu.Connect", [this] { StartConnection(); });
  AddDeleteItem(node);
  if (root_ == &node && node.IsModified()) AddItem(menu, "Reset", "Menu.Reset", [this] { OnResetItem(); });
  if (node.CanBeRenamed()) AddItem(menu, "Rename", "Menu.Rename", [this, &node] { OnRenameItem(node); });
}

// The menu is about the leaf that the walk has reached, whichever node was clicked.
void Wnd::BuildAutoModeMenu() {
  if (!current_) return;
  QORDlgContextualMenu* menu = viewer_->GetGraphContextualMenu();
  AddDeleteItem(*current_);
  if (reinterpret_cast<std::uintptr_t>(GetFather()->SendCommandSpecificObject(RemainingLinksName, nullptr)) > 1)
    AddItem(menu, "SkipConnection", "Menu.SkipConnection", [this] { SendNotification(GetFather(), &skipConnection_); });
  AddItem(menu, "StopAutoMode", "Menu.StopAutoMode", [this] { SendNotification(GetFather(), &stopAutoMode_); });
}

// The size that a pattern shares lies between the ends of each member.
bool Wnd::IsEndOfDistance(const Node& node) const {
  if (node.GetKind() != Node::TTRSNode) return false;
  return QORZEQTTRSGraphServices::NeedsBothEnds(annotation_) ||
         (Is<QORIZEQCompositeDimension>(annotation_) && node.Parent() != root_);
}

// A composite keeps two members, unless one of them is lost, and any other TTRS one element. A distance needs both its
// ends. In the walk, what can't go alone takes its TTRS along.
void Wnd::AddDeleteItem(Node& node) {
  Node* parent = node.Parent();
  if (!parent) return;
  const bool needsOther = node.GetKind() == Node::TTRSNode && (node.IsComplete() || IsEndOfDistance(node));
  if (parent->GetChildren().size() > (needsOther ? 2 : 1))
    AddItem(viewer_->GetGraphContextualMenu(), "Delete", autoMode_ ? "Menu.DeleteConnection" : "Menu.Delete",
            [this, &node] { OnDeleteItem(node); });
  else if (autoMode_)
    AddDeleteItem(*parent);
}

void Wnd::OnGraphContextMenu() {
  QORDlgContextualMenu* menu = viewer_->GetGraphContextualMenu();
  if (current_) AddItem(menu, "CenterGraph", "Menu.CenterGraph", [this] { viewer_->CenterOn(current_); });
  AddItem(menu, "ReframeGraph", "Menu.ReframeGraph", [this] { viewer_->Reframe(); });
}

void Wnd::OnAddComponentItem(Node& node) {
  EndAllConnections();
  const QORZEQTTRSGraphNode_var component = node.Children().front()->Duplicate();
  node.AddChild(component);
  for (const auto& each : component->Subtree()) MarkModified(*each);
  OnChanged(node, node.IsModified());
  std::ranges::copy(component->CollectRGENodes(), std::back_inserter(pendingLeaves_));
  ConnectNextPendingLeaf();
}

void Wnd::OnDeleteItem(Node& node) {
  EndAllConnections();
  SetCurrentNode(nullptr);
  connected_ = nullptr;
  Node& parent = *node.Parent();
  parent.RemoveChild(&node);
  OnChanged(parent, parent.IsModified());
  if (autoMode_) SendNotification(GetFather(), &deleteConnection_);
}

void Wnd::OnResetItem() {
  EndAllConnections();
  RebuildGraph();
  SetCurrentNode(nullptr);
}

void Wnd::OnRenameItem(Node& node) {
  EndAllConnections();
  auto* dialog = new QORZEQRenameWnd(node.GetName(), this);
  OpenChild(dialog, [this, dialog, renamed = QORZEQTTRSGraphNode_var(&node)] {
    renamed->Rename(dialog->GetTypedName());
    UpdateSensitivity();
  });
}
