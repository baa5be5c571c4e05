// The tree, and how its nodes are shown.

#include "QORZEQTTRSGraphNode.h"

#include <algorithm>
#include <ranges>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQConnectionMgtWnd.h"
#include "component/Catalogues.h"
#include "constructed/ConstructedGeometry.h"
#include "geometry/Geometry.h"
#include "model/FeatureInterfaces.h"
#include "model/Path.h"
#include "services/ContextServices.h"

namespace {

using Node = QORZEQTTRSGraphNode;

constexpr const char* Unnamed = " ? ";

}  // namespace

QORConstructionCode Node::PieceOfThread(const QORIZEQTTRSComponent_var& geometry) {
  const bool isPiece = Is<QORIZEQThreadLimits>(geometry) || Is<QORIZEQCGThreadPlane>(geometry);
  return isPiece ? geometry->GetTypeCode() : QORNoConstruction;
}

Node::QORZEQTTRSGraphNode(Kind kind, QORBaseUnknown* element)
    : kind_(kind),
      old_(element),
      picked_(Ask(element, &QORIRGE::GetGeometricElement)),
      new_(element),
      threadPiece_(PieceOfThread(picked_)) {
  ShowAsConnecting(false);
  UpdateDisplay();
}

QORZEQTTRSGraphNode_var Node::BuildTree(QORBaseUnknown* element) {
  const QORITTRS_var ttrs = element;
  const auto node = QORNew<Node>(ttrs ? TTRSNode : RGENode, element);
  for (QORBaseUnknown* component : ComponentsOf(ttrs)) node->AddChild(BuildTree(component));
  if (ttrs && node->GetChildren().empty()) node->AddPlaceholders(ttrs->IsComposite());
  return node;
}

// A TTRS that has lost all its components asks for the least that it needs.
void Node::AddPlaceholders(bool composite) {
  const auto leaf = QORNew<Node>(RGENode);
  if (composite) {
    const auto member = QORNew<Node>(TTRSNode);
    member->AddChild(leaf);
    AddChild(member);
    AddChild(member->Duplicate());
  } else {
    AddChild(leaf);
  }
  modified_ = true;
  UpdateDisplay();
}

QORZEQTTRSGraphNode_var Node::Duplicate() const {
  const auto copy = QORNew<Node>(kind_);
  copy->threadPiece_ = threadPiece_;
  for (const auto& child : Children()) copy->AddChild(child->Duplicate());
  copy->UpdateDisplay();
  return copy;
}

Node::Nodes Node::Subtree() {
  Nodes nodes;
  for (const auto& child : Children()) std::ranges::copy(child->Subtree(), std::back_inserter(nodes));
  nodes.emplace_back(this);
  return nodes;
}

Node::Nodes Node::CollectRGENodes() {
  Nodes leaves = Subtree();
  std::erase_if(leaves, [](const auto& node) { return node->kind_ != RGENode; });
  return leaves;
}

bool Node::HoldsTTRSNodes() const { return !GetChildren().empty() && Children().front()->kind_ == TTRSNode; }

bool Node::IsComplete() const {
  return kind_ == RGENode ? picked_ != nullptr : std::ranges::all_of(Children(), &Node::IsComplete);
}

QORListValQORBaseUnknown_var Node::PiecesOfFace() const {
  QORListValQORBaseUnknown_var pieces, bodies;
  if (const QORIRGETopology_var face = old_; face && !modified_) face->GetCells(pieces, bodies);
  return pieces;
}

bool Node::StandsFor(QORBaseUnknown* element) const { return picked_ == element && PiecesOfFace().Size() <= 1; }

bool Node::Holds(QORBaseUnknown* element) const {
  return picked_ == element || std::ranges::count(PiecesOfFace(), QORBaseUnknown_var(element)) > 0 ||
         (threadPiece_ != QORNoConstruction && QORZEQFirstGeometryOf(ConstructionTTRSOf(picked_)) == element);
}

void Node::SetPickedElement(QORBaseUnknown* element) {
  picked_ = element;
  modified_ = true;
  UpdateDisplay();
}

void Node::SetNumber(int number) {
  number_ = number;
  modified_ = true;
  UpdateDisplay();
}

void Node::SetReplaced(bool replaced) {
  replaced_ = replaced;
  UpdateDisplay();
}

void Node::Rename(const QORUnicodeString& name) {
  name_ = name;
  renamed_ = true;
  UpdateDisplay();
}

void Node::UpdateDisplay() {
  if (!renamed_) name_ = DefaultName();
  SetText(BuildText());
  SetMask(IsCreated() ? "I_MaskTTRSNodeCreated"
          : replaced_ ? "I_MaskTTRSNodeReplaced"
          : modified_ ? "I_MaskTTRSNodeModified"
                      : "");
}

QORUnicodeString Node::DefaultName() const {
  if (kind_ == RGENode && !picked_) return Unnamed;
  const char* key = kind_ == RGENode ? "QORMmrRGE" : HoldsTTRSNodes() ? "QORMmrTTRS.Node" : "QORMmrTTRS.Support";
  const QORUnicodeString stem = QORMsgCatalog::BuildMessage("QORTTRSModel", key);
  if (IsCreated() || replaced_) return stem + ".n" + std::to_string(number_);
  const QORIAlias_var named = old_;
  return named && !named->GetAlias().IsEmpty() ? named->GetAlias() : stem;
}

QORUnicodeString Node::BuildText() const {
  const QORPathElement_var path = QORPathOf(picked_);
  return path ? name_ + " ( " + QORZEQPathName(*path) + " )" : name_;
}

void Node::Highlight(bool initialGeometry, QORIZEQContextServices& services) const {
  if (initialGeometry || !(modified_ || replaced_ || IsCreated()))
    services.HighlightObject(old_, nullptr);
  else if (kind_ == RGENode)
    services.HighlightObject(picked_, nullptr);
  else
    for (const auto& child : Children()) child->Highlight(initialGeometry, services);
}

void Node::SendGraphNotif(Event event, QORGraphViewer& viewer) {
  auto* dialog = dynamic_cast<QORZEQConnectionMgtWnd*>(viewer.GetFatherWindow());
  if (dialog) event == Click ? dialog->OnNodeSelected(this) : dialog->OnNodeContextMenu(*this);
}
