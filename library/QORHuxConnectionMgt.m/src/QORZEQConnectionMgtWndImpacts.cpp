// The annotations that the changes impact, the check of their validity, and the repair itself.

#include <algorithm>
#include <optional>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCGToolbox.h"
#include "QORZEQConnectionMgtServices.h"
#include "QORZEQConnectionMgtWnd.h"
#include "QORZEQLabels.h"
#include "QORZEQTTRSGraphServices.h"
#include "QORZEQWndDiagnosticReport.h"
#include "annotation/Datum.h"
#include "command/Editor.h"
#include "constructed/ConstructedGeometry.h"
#include "knowledge/RuleReport.h"
#include "model/Attempt.h"
#include "services/Membership.h"

namespace {

using Wnd = QORZEQConnectionMgtWnd;
using Services = QORZEQTTRSGraphServices;
using Impacted = QORZEQImpactedAnnotation;

enum Column { NameColumn, ImpactColumn, InitialColumn, ActualColumn };
constexpr int NoticeStyle = 0x8100000, QuestionStyle = QORDlgNfyQuestion | QORDlgNfyYesNo;

const char* KeyOf(Impacted::ImpactType type) {
  return type == Impacted::ByGeometry ? "ByGeometry" : type == Impacted::ByReference ? "ByReference" : "ByMaterial";
}

const char* KeyOf(const Impacted::Validity& validity) {
  if (validity.code == Impacted::NotAvailable) return "StatusUnknown";
  return validity.code == QORZEQValid ? "StatusOK" : "StatusKO";
}

// The dimensions that an annotation shows; of such a display, its owner. They go everywhere together.
Services::Objects CompanionsOf(QORIZEQ* annotation) {
  return ItemsOf(Ask(annotation, &QORIZEQDisplayList::GetDisplayList));
}

bool IsDimensionDisplay(QORIZEQ* annotation) {
  return !Is<QORIZEQDimVisuOwner>(annotation) && !CompanionsOf(annotation).empty();
}

// The support rests on constructed geometry that can't be built on what it was given.
bool IsImpossible(const QORITTRSCGCapability_var& ttrs) { return ttrs && ttrs->HoldsImpossibleGeometry(); }

void AddIndirectImpacts(QORZEQImpactedAnnotations& records) {
  Services::AddImpactedByMaterial(records);
  Services::AddImpactedByReference(records);
}

bool HaveSomeFailed(QORZEQImpactedAnnotations& records) { return std::ranges::any_of(records, &Impacted::HasFailed); }

// No annotation has gone to the new geometry.
bool HaveAllFailed(QORZEQImpactedAnnotations& records) {
  const auto hasGone = [](const Impacted& each) {
    return each.GetImpactType() == Impacted::ByGeometry && !each.HasFailed();
  };
  return HaveSomeFailed(records) && std::ranges::none_of(records, hasGone);
}

}  // namespace

void Wnd::ComputeImpactedAnnotations(bool keepSaved) {
  records_ = {};
  if (!keepSaved) saved_ = {};
  if (root_ && root_->IsModified() && scope_ == Node::Unique) {
    records_.Add(annotation_, Record::ByGeometry);
    for (QORBaseUnknown* companion : CompanionsOf(annotation_)) records_.Add(companion, Record::ByGeometry);
  } else if (root_) {
    root_->CollectImpactedAnnotationsForScope(scope_, records_);
  }
  AddIndirectImpacts(records_);
  for (Record& record : records_) {
    record.RecordInitialValidity();
    if (const Record* checked = saved_.Find(record.GetAnnotation()))
      record.SetActualValidity(checked->GetActualValidity());
  }
  FillImpactedAnnotList();
}

void Wnd::FillImpactedAnnotList() {
  list_->ClearLine();
  rows_.clear();
  for (int row = 0; Record & record : records_) {
    if (IsDimensionDisplay(record.GetAnnotation())) continue;
    rows_.push_back(&record);
    list_->SetColumnItem(NameColumn, record.GetDisplayName(), row);
    list_->SetColumnItem(ImpactColumn, Text(KeyOf(record.GetImpactType())), row);
    list_->SetColumnItem(InitialColumn, Text(KeyOf(record.GetInitialValidity())), row++);
  }
  UpdateActualValidityColumn();
}

void Wnd::UpdateActualValidityColumn() {
  for (int row = 0; const Record* record : rows_)
    list_->SetColumnItem(ActualColumn, Text(KeyOf(record->GetActualValidity())), row++);
}

// A node that the repair creates impacts what the nearest one above it does that was there before.
void Wnd::ResetImpactedValidity(Node& node) {
  if (node.IsCreated()) return ResetImpactedValidity(*node.Parent());
  const auto reset = [&](QORZEQImpactedAnnotations& impacted) {
    for (const Record& each : impacted)
      for (QORZEQImpactedAnnotations* records : {&records_, &saved_})
        if (Record* record = records->Find(each.GetAnnotation())) record->SetActualValidity({});
  };
  if (scope_ != Node::Global) reset(records_);
  if (std::ranges::any_of(records_, &Record::IsChecked) || std::ranges::any_of(saved_, &Record::IsChecked)) {
    QORZEQImpactedAnnotations impacted;
    node.CollectImpactedAnnotationsForScope(Node::Global, impacted);
    AddIndirectImpacts(impacted);
    reset(impacted);
  }
  UpdateActualValidityColumn();
}

void Wnd::UpdateReplacedMark(Node& node) {
  scope_ == Node::Global ? node.SetReplaced(false) : node.UpdateReplaced(records_);
}

void Wnd::OnScopeChanged(Node::Scope scope) {
  if (std::exchange(scope_, scope) == scope || !root_) return;
  ComputeImpactedAnnotations(true);
  for (const auto& node : root_->Subtree()) UpdateReplacedMark(*node);
  UpdateSensitivity();
  UpdateHighlight();
}

void Wnd::ClearHighlight() {
  if (!GetEditor()) return;
  GetEditor()->GetHSO()->Empty();
  GetEditor()->GetISO()->Empty();
}

void Wnd::UpdateHighlight() {
  if (!context_) return;
  ClearHighlight();
  if (current_) current_->Highlight(highlightsInitialGeometry_, *context_);
  for (int row : list_->GetSelectedRows()) {
    context_->HighlightObject(rows_[row]->GetAnnotation(), nullptr);
    for (QORBaseUnknown* each : CompanionsOf(rows_[row]->GetAnnotation())) context_->HighlightObject(each, nullptr);
  }
}

void Wnd::OnImpactedAnnotListMenu() {
  if (const int clicked = list_->GetContextualLine(); clicked >= 0) list_->SetSelect(&clicked, 1);
  if (list_->GetSelectCount() != 1) return;
  const Record& record = *rows_[list_->GetSelectedRows().front()];
  const auto offer = [&](const char* name, const char* titleKey, const QORUnicodeString& ruleIds) {
    if (!ruleIds.IsEmpty()) AddItem(listMenu_, name, titleKey, [this, ruleIds] { OnDiagnosticItem(ruleIds); });
  };
  offer("InitialDiagnostic", "Menu.InitialDiagnostic", record.GetInitialValidity().diagnostic);
  offer("ActualDiagnostic", "Menu.ActualDiagnostic", record.GetActualValidity().diagnostic);
  UpdateHighlight();
}

void Wnd::OnDiagnosticItem(const QORUnicodeString& ruleIds) {
  if (!autoMode_) EndAllConnections();
  auto* report = new QORZEQWndDiagnosticReport(this);
  report->BuildWithRuleIds(ruleIds.Wide().c_str());
  OpenChild(report);
}

void Wnd::OnCheckValidityButton() {
  EndAllConnections();
  SendNotification(GetFather(), &checkValidity_);
}

HRESULT Wnd::ApplyConnections(const QORIZEQLinkServices::Arrival& arrival) {
  QORITTRSBuilder_var ttrsBuilder;
  QORIElementBuilder_var elementBuilder;
  if (!root_ || !context_ || FAILED(context_->GetReconnectionContext(nullptr, ttrsBuilder.Out(), elementBuilder.Out())))
    return E_FAIL;
  for (Record& record : records_)
    if (record.HasFailed()) record.SetActualValidity({});
  const auto membership = QORService<QORIZEQRegistration>();
  if (!membership) return E_FAIL;

  std::vector<QORIZEQ_var> leaving;
  for (const Record& record : records_)
    if (record.GetImpactType() == Record::ByGeometry) leaving.emplace_back(record.GetAnnotation());
  const auto apply = [&] { return root_->ApplyGraph({*ttrsBuilder, *elementBuilder, records_, arrival}); };
  if (FAILED(membership->Move(leaving, apply))) return E_FAIL;

  for (const QORIZEQ_var& annotation : records_.Annotations()) {
    // A frame finds its datums again, and composes its support of theirs.
    if (Is<QORIZEQReferenceFrame>(annotation)) QORZEQSetBoxes(annotation, QORZEQBoxesOf(annotation));
    if (const QORIZEQSlaveAnnotations_var master = annotation) master->Refresh();
    Services::Update(annotation);
  }
  for (Record& record : records_)
    if (record.GetImpactType() == Record::ByGeometry && IsImpossible(QORZEQSupportOf(record.GetAnnotation())))
      record.SetActualValidity({Record::ReconnectionFailed});
  return IsImpossible(OwnTTRSOf(geometry_)) ? E_FAIL : S_OK;
}

void Wnd::TellFailedReconnections() {
  std::vector<std::string> failed;
  for (const Record& record : records_)
    if (record.HasFailed()) failed.push_back(record.GetDisplayName().Utf8());
  if (!failed.empty()) ShowInvalidDataBox("AddGeometry", NoticeStyle, host::ByNameOrNumber(failed));
}

// The annotations are back on their former geometry before the user hears how they would fare.
void Wnd::CheckValidity() {
  saved_ = {};
  std::optional<QORAttempt> trial(std::in_place);
  if (FAILED(ApplyConnections({annotation_, clicked_}))) {
    ShowInvalidDataBox("CheckValidity", NoticeStyle);
    return ConnectAgain();
  }
  for (Record& record : records_) record.ComputeValidity();
  saved_ = records_;
  trial.reset();
  UpdateActualValidityColumn();
  if (!HaveSomeFailed(records_)) return;
  TellFailedReconnections();
  ConnectAgain();
}

// Whether the dialog may close. Annotations that can't go to the new geometry stay where they are, and are named here
// when some of those concerned haven't been checked.
bool Wnd::Confirm() {
  const bool areKnown = std::ranges::all_of(records_, &Record::IsChecked);
  QORAttempt attempt;
  if (FAILED(ApplyConnections({annotation_, clicked_})) || HaveAllFailed(records_))
    return ShowInvalidDataBox("TTRSUpdate", QuestionStyle) != QORDlgNotify::No;
  PostProcessTTRS();
  attempt.KeepIf(S_OK);
  if (!areKnown) TellFailedReconnections();
  return applied_ = true;
}

// What the repair has left behind goes, unless something still rests on it or the new support holds it.
void Wnd::PostProcessTTRS() {
  const QORITTRS_var result = GetRootTTRS();
  if (ttrs_ == result) return;
  QORZEQIdentitySet former, left;
  Services::CollectTTRSTree(ttrs_, former);
  for (QORBaseUnknown* ttrs : former)
    for (QORBaseUnknown* holder : Services::GetTTRSOfObject(ttrs))
      if (QORZEQConnectionMgtServices::HasBrokenLinks(holder)) left.Add(holder);
  left.Add(ttrs_);
  for (const QORITTRS_var ttrs : left)
    if (ttrs != result) QORZEQCGToolbox::UpdateOrRelease(ttrs);
}
