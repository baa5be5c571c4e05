#pragma once

#include <deque>

#include "QORZEQTTRSConnection.h"
#include "dialog/GraphViewer.h"

class QORIZEQContextServices;

// A TTRS or an RGE in the graph of the repair dialog. The graph is edited without touching the model, then applied.
QOR_HANDLE(QORZEQTTRSGraphNode)
class QORZEQTTRSGraphNode : public QORGraphNode {
public:
  enum Kind { TTRSNode = 1, RGENode = 2 };
  enum Scope { Unique = 0, Local = 1, Global = 2 };
  using Nodes = std::vector<QORZEQTTRSGraphNode_var>;

  // Without an element it is a placeholder, which the repair creates.
  explicit QORZEQTTRSGraphNode(Kind kind, QORBaseUnknown* element = nullptr);
  // The node of a TTRS or an RGE, with all below it.
  static QORZEQTTRSGraphNode_var BuildTree(QORBaseUnknown* element);
  // Placeholders in the shape of its subtree.
  QORZEQTTRSGraphNode_var Duplicate() const;

  Kind GetKind() const { return kind_; }
  QORZEQTTRSGraphNode* Parent() const { return static_cast<QORZEQTTRSGraphNode*>(GetParent()); }
  Nodes Children() const { return {GetChildren().begin(), GetChildren().end()}; }
  // Depth first, children before their parent.
  Nodes Subtree();
  Nodes CollectRGENodes();
  bool HoldsTTRSNodes() const;

  QORBaseUnknown* GetOldElement() const { return old_; }
  // The old one, until the graph is applied.
  QORBaseUnknown* GetNewElement() const { return new_; }
  // Of an RGE node: its present geometry, until other is picked.
  QORBaseUnknown* GetPickedElement() const { return picked_; }
  // For that alone: a face that was split stands for all its pieces, of which the user may want one.
  bool StandsFor(QORBaseUnknown* element) const;
  // Also as a piece of its face that was split, or as the wall of its thread. Both ends of a thread have one wall.
  bool Holds(QORBaseUnknown* element) const;
  bool IsLikePieceOfThread(const QORZEQTTRSGraphNode& other) const { return threadPiece_ == other.threadPiece_; }
  void SetPickedElement(QORBaseUnknown* element);
  // Every leaf below it has geometry.
  bool IsComplete() const;

  bool IsModified() const { return modified_; }
  bool IsCreated() const { return !old_; }
  int GetNumber() const { return number_; }
  // Marks it as modified; the number goes into its default name.
  void SetNumber(int number);
  void SetReplaced(bool replaced);
  void ShowAsConnecting(bool connecting) { SetIconName(connecting ? "I_RGEConnect" : "I_TTRSNode"); }

  const QORUnicodeString& GetName() const { return name_; }
  bool CanBeRenamed() const { return kind_ == TTRSNode || picked_; }
  bool IsRenamed() const { return renamed_; }
  void Rename(const QORUnicodeString& name);

  void Highlight(bool initialGeometry, QORIZEQContextServices& services) const;
  void SendGraphNotif(Event event, QORGraphViewer& viewer) override;

  // Adds the annotations on what has changed: on its own TTRS, or in the global scope on all that is tied to its tree.
  void CollectImpactedAnnotationsForScope(Scope scope, QORZEQImpactedAnnotations& records) const;
  // A node is replaced when it impacts an annotation that the repair leaves where it is.
  void UpdateReplaced(QORZEQImpactedAnnotations& records);
  // On the root. What a failure leaves behind is for the caller to take back.
  HRESULT ApplyGraph(QORZEQTTRSConnection::Context context);

private:
  using Connections = std::deque<QORZEQTTRSConnection>;
  class UsingConnections;

  static QORConstructionCode PieceOfThread(const QORIZEQTTRSComponent_var& geometry);
  void AddPlaceholders(bool composite);
  QORListValQORBaseUnknown_var PiecesOfFace() const;
  void UpdateDisplay();
  QORUnicodeString DefaultName() const;
  QORUnicodeString BuildText() const;

  void CollectTTRS(bool withChildren, QORZEQIdentitySet& all) const;
  QORZEQTTRSConnection& CreateConnections(Connections& connections) const;
  void CreateUsingConnections(UsingConnections& connections) const;

  Kind kind_;
  QORBaseUnknown_var old_;
  QORBaseUnknown_var picked_;
  QORBaseUnknown_var new_;
  QORUnicodeString name_;
  int number_ = 0;
  bool modified_ = false;
  bool replaced_ = false;
  bool renamed_ = false;
  QORConstructionCode threadPiece_;  // of a leaf that is one, or is added beside such
};
