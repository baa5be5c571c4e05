#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQInWork.h"
#include "QORZEQWndCanonicityRespec.h"
#include "command/Decline.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "dialog/Panel.h"
#include "model/RevocableChange.h"
#include "services/TTRSAgent.h"
#include "services/UIResources.h"

namespace {

constexpr int RespecificationPickMode = 17;
constexpr unsigned long long PickBehaviour = 0x800800;

// Planes, lines and points, in the order of the host.
QORListOfQORString PickableTypes() {
  constexpr std::string_view Wanted[] = {"QORIMfPlane",  "QORIPQNPlane", "QORIMfLine", "QORIPQNLine", "QORIMfPoint",
                                         "QORIPQNPoint", "QORPlane",     "QORLine",    "QORPoint"};
  QORListOfQORString all, types;
  QORZEQTTRSAgent::ObtainOrderedTypeList(all);
  for (const QORString& type : all)
    if (std::ranges::count(Wanted, type.Utf8())) types.Append(type);
  return types;
}

// The first of the selection, if it has a support.
QORIZEQ_var SelectedAnnotation(QORFrmEditor* editor) {
  const QORPathElement* path = editor ? editor->GetCSO()->PathAt(0) : nullptr;
  const QORIZEQ_var annotation = path ? path->Find<QORIZEQ>() : nullptr;
  return QORZEQSupportOf(annotation) ? annotation : nullptr;
}

}  // namespace

// Redefines what the support of the selected annotation counts as.
class QORZEQCmdCanonicityRespec : public QORStateCommand {
public:
  QORZEQCmdCanonicityRespec() : QORStateCommand("QORZEQCmdCanonicityRespec") {}

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  void ShowPanel();
  void ReplaceTTRS();
  void Apply();

  host::Panel<QORZEQWndCanonicityRespec> panel_{*this, Action(&QORZEQCmdCanonicityRespec::Apply)};
  QOROwned<QORZEQTTRSAgent> ttrsAgent_;
  QORIZEQ_var annotation_;
  std::optional<QORRevocableChange> byUser_;
};

// The selection is read only now: the command before may have taken its annotation back as it ended.
HRESULT QORZEQCmdCanonicityRespec::BuildGraph() {
  annotation_ = SelectedAnnotation(GetEditor());
  if (!annotation_) QORDecline(*this, "SelectFirst");
  if (!annotation_ || !QORZEQIsInWork(*this, annotation_)) return S_OK;
  ShowPanel();
  ttrsAgent_ = new QORZEQTTRSAgent(RespecificationPickMode);
  ttrsAgent_->SetBehavior(PickBehaviour);
  ttrsAgent_->AddElementTypeList(PickableTypes());
  ttrsAgent_->SetFilter(Condition([this] { return panel_->IsRedefinitionFromGeometry(); }));

  QORDialogState* defining = GetInitialState("DefineState");
  panel_.EndsCommandIn({defining});
  On(ttrsAgent_, defining, defining, &QORZEQCmdCanonicityRespec::ReplaceTTRS);
  return S_OK;
}

void QORZEQCmdCanonicityRespec::ShowPanel() {
  panel_ = new QORZEQWndCanonicityRespec(annotation_);
  panel_->Build();
  panel_->SetVisibility(QORDlgShow);
  byUser_.emplace();
}

void QORZEQCmdCanonicityRespec::ReplaceTTRS() { panel_->ReplaceTTRS(QORITTRS_var(ttrsAgent_->GetElementValue())); }

void QORZEQCmdCanonicityRespec::Apply() {
  panel_->ApplyRespecification();
  // What the panel has prepared serves only a change.
  if (byUser_->IsNone()) return ExecuteUndoAtEnd();
  QORZEQUIResourcesServices::UpdateManagement(annotation_, nullptr);
}

// Also when it is broken off: what the dialog has written so far is no finished respecification.
int QORZEQCmdCanonicityRespec::Cancel(QORCommand*, QORNotification*) {
  if (!panel_.IsConfirmed()) ExecuteUndoAtEnd();
  return 0;
}

QOR_COMMAND(QORZEQCmdCanonicityRespec, QORStateCommand)
