#pragma once

#include "QORZEQConnectionNotifications.h"
#include "QORZEQTTRSGraphNode.h"
#include "dialog/ListControls.h"
#include "dialog/Windows.h"
#include "services/ContextServices.h"

// The repair dialog: a support as a graph, beside the annotations that its changes impact. It never picks; it tells its
// command that a connection starts, and is handed the geometry. Nothing reaches the model before OK.
class QORZEQConnectionMgtWnd : public QORDlgDialog {
public:
  static constexpr const char* RemainingLinksName = "NumberOfRemainingBrokenLink";

  // On the main support of an annotation, which alone is repaired at first; or on a TTRS, with all that rests on it.
  explicit QORZEQConnectionMgtWnd(QORIZEQ* annotation) : QORZEQConnectionMgtWnd(annotation, nullptr) {}
  explicit QORZEQConnectionMgtWnd(QORITTRS* ttrs) : QORZEQConnectionMgtWnd(nullptr, ttrs) {}

  // Constructed geometry for whose sake the TTRS is repaired: no repair is kept on which it can't be built.
  void RequireGeometry(QORBaseUnknown* geometry) { geometry_ = geometry; }
  // For an annotation that stands on more than the TTRS, as a datum with a direction does: the local scope would leave
  // it behind.
  void OfferOnlyGlobalScope() { localScopeButton_->SetSensitivity(QORDlgDisable); }

  // After OK.
  bool IsConnectionApplied() const { return applied_; }
  QORITTRS_var GetRootTTRS() const { return root_ ? root_->GetNewElement() : nullptr; }

  // The command's answers to a started connection.
  void SetPickedElement(QORBaseUnknown* element, const std::optional<QORMathPoint>& clicked);
  void RefusePick(const std::string& reason = "UnsuitablePick");

  // The automatic walk, in which the command chooses the leaves.
  void SetAutoMode(bool on);
  HRESULT SelectRGE(QORIRGE* rge);
  void TriggerOK() { SendNotification(this, GetDiaOKNotification()); }
  void TriggerCheckValidity() { OnCheckValidityButton(); }

  // Applies the repair to judge it: call it in a transaction that is taken back.
  void CheckValidity();
  void ClearHighlight();

  void OnNodeSelected(QORZEQTTRSGraphNode* node);
  void OnNodeContextMenu(QORZEQTTRSGraphNode& node);

private:
  using Node = QORZEQTTRSGraphNode;
  using Record = QORZEQImpactedAnnotation;

  QORZEQConnectionMgtWnd(QORIZEQ* annotation, QORITTRS* ttrs);

  // Controls
  void Build() override;
  QORDialog* BuildGraphFrame();
  QORDialog* BuildScopeFrame(QORDialog* parent);
  QORDialog* BuildListLabelFrame(QORDialog* parent);
  void BuildList(QORDialog* parent);
  QORDialog* BuildHighlightingFrame(QORDialog* parent);
  QORDlgRadioButton* AddChoice(QORDialog* frame, const char* name, bool chosen, std::function<void()> choose);
  void AddItem(QORDlgContextualMenu* menu, const char* name, const char* titleKey, std::function<void()> action);
  void OpenChild(QORDlgDialog* child, std::function<void()> confirmed = {});
  static QORUnicodeString Text(const std::string& key);
  static int ShowInvalidDataBox(const std::string& name, int style, const QORUnicodeString& annotations = {});
  void UpdateSensitivity();
  void OnClose(QORCommand*, QORNotification* notification, void*);

  // The graph
  void RebuildGraph();
  void SetCurrentNode(Node* node);
  void ShowConnecting();
  void StartConnection();
  void ConnectNextPendingLeaf();
  bool IsThereAlready(QORBaseUnknown* element) const;
  void ConnectAgain();
  void EndConnection();
  void EndAllConnections();
  void MarkModified(Node& node);
  void OnChanged(Node& node, bool wasModified);
  void BuildNodeMenu(Node& node);
  void BuildAutoModeMenu();
  bool IsEndOfDistance(const Node& node) const;
  void AddDeleteItem(Node& node);
  void OnGraphContextMenu();
  void OnAddComponentItem(Node& node);
  void OnDeleteItem(Node& node);
  void OnResetItem();
  void OnRenameItem(Node& node);

  // The impacted annotations
  void ComputeImpactedAnnotations(bool keepSaved);
  void FillImpactedAnnotList();
  void UpdateActualValidityColumn();
  void ResetImpactedValidity(Node& node);
  void UpdateReplacedMark(Node& node);
  void UpdateHighlight();
  void OnScopeChanged(Node::Scope scope);
  void OnImpactedAnnotListMenu();
  void OnDiagnosticItem(const QORUnicodeString& ruleIds);
  void OnCheckValidityButton();
  HRESULT ApplyConnections(const QORIZEQLinkServices::Arrival& arrival);
  void TellFailedReconnections();
  bool Confirm();
  void PostProcessTTRS();

  const QORIZEQ_var annotation_;
  std::optional<QORMathPoint> clicked_;  // on the geometry that was connected last
  const QORITTRS_var ttrs_;
  QORBaseUnknown_var geometry_;
  const QORIZEQContextServices_var context_ = QORService<QORIZEQContextServices>();

  QORGraphViewer* viewer_ = nullptr;
  QORDlgRadioButton* localScopeButton_ = nullptr;
  QORDlgRadioButton* globalScopeButton_ = nullptr;
  QORDlgPushButton* checkButton_ = nullptr;
  QORDlgMultiList* list_ = nullptr;
  QORDlgContextualMenu* listMenu_ = nullptr;
  QOROwned<QORDlgDialog> child_;  // the rename dialog or a diagnostic report

  QORZEQTTRSGraphNode_var root_;
  QORZEQTTRSGraphNode_var current_;
  QORZEQTTRSGraphNode_var connected_;                  // the leaf that was given geometry last
  std::deque<QORZEQTTRSGraphNode_var> pendingLeaves_;  // of a component that is being added
  int nodeCounter_ = 0;
  bool connecting_ = false;
  bool addingComponent_ = false;
  bool autoMode_ = false;
  bool applied_ = false;
  bool highlightsInitialGeometry_ = false;

  Node::Scope scope_;
  QORZEQImpactedAnnotations records_;
  QORZEQImpactedAnnotations saved_;  // as the last check has found them
  std::vector<Record*> rows_;

  QORZEQStartConnectionNotification startConnection_;
  QORZEQEndConnectionNotification endConnection_;
  QORZEQCheckValidityNotification checkValidity_;
  QORZEQStopAutoModeNotification stopAutoMode_;
  QORZEQSkipConnectionNotification skipConnection_;
  QORZEQDeleteConnectionNotification deleteConnection_;
};
