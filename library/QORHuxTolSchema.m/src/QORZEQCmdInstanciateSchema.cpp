/*
 * Lets the user choose a schema in a panel and applies it to the user feature of a TTRS.
 * BuildGraph first finds or makes that feature and opens the window; the state is only created
 * when this worked. ActInstantiate then applies the choice and records in isApplied_ whether it
 * succeeded, which Cancel reads to decide on an undo.
 */
#include "QORZEQCmdInstanciateSchema.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCmdSpecialTextCreation.h"
#include "QORZEQSchemaTexts.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "services/SetAccess.h"

QORZEQCmdInstanciateSchema::QORZEQCmdInstanciateSchema(QORITTRS* ttrs, bool onPattern)
    : QORStateCommand("QORZEQCmdInstanciateSchema"),
      ttrs_(ttrs),
      onPattern_(onPattern),
      services_(QORComponent<QORIZEQUdfSchemaServices>(QORIZEQUdfSchemaServices::ComponentName)) {}

HRESULT QORZEQCmdInstanciateSchema::BuildGraph() {
  if (PrepareInstantiation()) window_.EndsCommandIn({GetInitialState("PanelState")});
  return S_OK;
}

bool QORZEQCmdInstanciateSchema::PrepareInstantiation() {
  if (!ttrs_ || !services_) return false;
  // Without an RGE, rge_ stays empty and is handed to the services like that.
  if (const auto rges = QORZEQRGEsOf(ttrs_); !rges.empty()) rge_ = rges.front();
  // A feature is created only when none is found. This is the change that Cancel may have to undo.
  if (FAILED(services_->FindUserFeature(rge_, feature_.Out())) &&
      FAILED(services_->CreateUserFeature(rge_, feature_.Out())))
    return false;

  window_ = new QORZEQInstanciateSchemaWindow;
  window_->Init(QORSetInWork(), feature_);
  window_->SetVisibility(QORDlgShow);
  return true;
}

void QORZEQCmdInstanciateSchema::ActInstantiate() {
  const auto [schema, frame, schemaView] = window_->GetInstantiationInput();
  QORIZEQList_var annotations;
  QORUnicodeString report;
  isApplied_ =
      SUCCEEDED(services_->InstantiateSchema(schema, feature_, rge_, frame, schemaView, annotations.Out(), report));
  // The return leaves isApplied_ false, so a later Cancel still undoes the preparation.
  if (!isApplied_) {
    QORDlgNotify::Show("InstanciateSchemaReport", QORDlgNfyError, QORZEQSchemaText("InstanciateSchemaFailed") + report,
                       QORZEQSchemaText("InstanciateSchemaReport"));
    return;
  }
  if (!report.IsEmpty())
    QORDlgNotify::Show("InstanciateSchemaReport", QORDlgNfyWarning, report, QORZEQSchemaText("InstanciateSchemaTwins"));
  if (GetEditor()) GetEditor()->GetCSO()->Empty();
  // The counting text needs an annotation to go with, so an empty list ends here too.
  if (!onPattern_ || annotations->GetCount() == 0) return;
  auto* count = new QORZEQCmdSpecialTextCreation(ttrs_, nullptr, QORCommandModeBeside);
  count->GoWith(QORIZEQ_var(ItemsOf(annotations).front()));
  if (patternPosition_) count->SetPointAndVector(*patternPosition_);
  GetCurrentState()->AddDialogAgent(count);
}

// The preparation may have made a user feature.
int QORZEQCmdInstanciateSchema::Cancel(QORCommand*, QORNotification* notification) {
  // No undo is asked for when the editor itself is closing.
  if (!isApplied_ && QORStateCancelNotification::TypeOf(notification) != QORStateCancelNotification::EditorClosed)
    ExecuteUndoAtEnd();
  return 0;
}

QOR_COMMAND(QORZEQCmdInstanciateSchema, QORStateCommand)
