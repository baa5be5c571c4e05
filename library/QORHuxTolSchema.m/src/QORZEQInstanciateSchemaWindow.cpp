/*
 * Lists the catalogue's schemas for a user feature and keeps OK disabled until the chosen one can
 * be applied. Init loads the schemas, builds the controls, fills them and selects the first line.
 * Each selection runs OnSchemaSelected, which sets three flags; UpdateOKState turns these into the
 * state of OK, and Objections puts them into words. GetInstantiationInput relies on OK: it gives
 * an empty input while OK is disabled.
 */
#include "QORZEQInstanciateSchemaWindow.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQLabels.h"
#include "QORZEQSchemaPreviewViewer.h"
#include "QORZEQSchemaTexts.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "geometry/Product.h"

namespace {

constexpr const char* Name = "QORZEQInstanciateSchemaWindow";
constexpr int DialogStyle = 0x2440201;
constexpr int PlainFrame = 0x80001, TitledFrame = 1, ListOnly = 0x40000, OneRowList = 0x80000;

}  // namespace

QORZEQInstanciateSchemaWindow::QORZEQInstanciateSchemaWindow()
    : QORDlgDialog(QORMainWindow(), Name, DialogStyle),
      services_(QORComponent<QORIZEQUdfSchemaServices>(QORIZEQUdfSchemaServices::ComponentName)) {}

// Build creates the controls, so it must come before the lists are filled. The target is set first
// because the frame list is read from it.
void QORZEQInstanciateSchemaWindow::Init(QORIXOVSet* target, QORISpecObject* feature) {
  target_ = target;
  LoadSchemas(feature);
  Build();
  for (const QORICatalogDescription_var& schema : schemas_) schemaCombo_->SetLine(schema->GetName());
  FillReferenceFrameList();
  schemaCombo_->SetSelect(0, 1);
}

void QORZEQInstanciateSchemaWindow::Build() {
  auto* global = QORDlgAt(0, 0, new QORDlgFrame(this, "GlobalFrame", PlainFrame));
  auto* schemas = QORDlgAt(0, 0, new QORDlgFrame(global, "SchemaFrame", TitledFrame));
  schemaCombo_ = QORDlgAt(0, 0, new QORDlgCombo(schemas, "SchemaCombo", ListOnly));
  schemaCombo_->SetVisibleTextWidth(16);

  auto* datumsAndView = QORDlgAt(1, 0, new QORDlgFrame(global, "DatumViewFrame", PlainFrame));
  datumFrame_ = QORDlgAt(0, 0, new QORDlgFrame(datumsAndView, "DatumFrame", TitledFrame));
  datumList_ = QORDlgAt(0, 0, new QORDlgMultiList(datumFrame_, "DatumList", OneRowList));
  const QORUnicodeString titles[] = {QORMsgCatalog::BuildMessage(Name, "Column1"),
                                     QORMsgCatalog::BuildMessage(Name, "Column2")};
  datumList_->SetColumnTitles(2, titles);
  datumList_->SetVisibleColumnCount(2);
  datumList_->SetColumnTextWidth(0, 6);
  datumList_->SetColumnTextWidth(1, 16);
  datumList_->SetVisibleLineCount(4);

  auto* view = QORDlgAt(0, 1, new QORDlgFrame(datumsAndView, "ViewFrame", TitledFrame));
  view->SetGridColumnResizable(2, 1);
  QORDlgAt(0, 0, new QORDlgLabel(view, "ViewIcon"))->SetIconName("I_ZEQAnnotPln");
  QORDlgAt(0, 1, new QORDlgRadioButton(view, "ExistingViewRdBtn"));
  schemaView_ = QORDlgAt(1, 1, new QORDlgRadioButton(view, "SchemaViewRdBtn"));
  schemaView_->SetState(QORDlgCheck);
  preview_ = QORDlgAt(2, 0, new QORZEQSchemaPreviewViewer(global));

  AddAnalyseNotificationCB(schemaCombo_, schemaCombo_->GetComboSelectNotification(),
                           [this](auto...) { OnSchemaSelected(); });
  // Choosing a frame changes no flag, only whether OK may be pressed, so the objections aren't
  // repeated.
  AddAnalyseNotificationCB(datumList_, datumList_->GetListSelectNotification(), [this](auto...) { UpdateOKState(); });
}

void QORZEQInstanciateSchemaWindow::LoadSchemas(QORISpecObject* feature) {
  QORUnicodeString identifier;
  // Without services the identifier stays empty, and the test below returns before services_ is
  // used.
  if (services_) services_->GetGeometryIdentifier(feature, identifier);
  // The reason is set ahead of each step that may end the search: first no identifier, then what
  // the opening writes, and at last no schema.
  whyNoSchema_ = QORZEQSchemaText("InstanciateSchemaNoIdentifier");
  if (identifier.IsEmpty() || FAILED(services_->OpenSchemaCatalog(catalog_, QORDocumentServices::Fail, whyNoSchema_)))
    return;
  schemas_ = services_->ListSchemas(catalog_.Chapter(), identifier);
  // Set even when schemas were found; Objections reads it only for an empty list.
  whyNoSchema_ = QORZEQSchemaText("InstanciateSchemaNoSchema") + catalog_.Document()->GetDisplayName();
}

void QORZEQInstanciateSchemaWindow::FillReferenceFrameList() {
  frames_ = ItemsOf(Ask(target_, &QORIXOVSet::GetReferenceFrameList));
  for (int row = 0; row < std::ssize(frames_); ++row) {
    // Rows follow the order of frames_, so a selected row serves as its index later.
    datumList_->SetColumnItem(0, QORZEQTextOfBoxes(frames_[row]), row);
    datumList_->SetColumnItem(1, QORIAlias_var(frames_[row])->GetAlias(), row);
  }
}

QORIXOVSet_var QORZEQInstanciateSchemaWindow::SelectedSchema() const {
  const int line = schemaCombo_->GetSelect();
  return line < 0 ? nullptr : Ask(schemas_[line + 1], &QORICatalogDescription::GetDescribedObject);
}

void QORZEQInstanciateSchemaWindow::OnSchemaSelected() {
  const QORIXOVSet_var schema = SelectedSchema();
  const QORIZEQSchemaUpdateState_var state = schema;
  preview_->ShowPartOf(schema);

  QORBaseUnknown_var frame;
  // Without a schema, or with one that has no update state, this is false and OK stays disabled.
  upToDate_ = state && state->GetUpdateState() == 0;
  // Only whether there is such a frame matters; the frame itself is dropped. A schema can only
  // have come from services_, so that isn't null here.
  rerootNeeded_ = schema && SUCCEEDED(services_->GetRerootFrame(schema, frame.Out()));
  // A part without a set has no standard to conflict with, so it takes a schema of either
  // standard.
  compatibleStandard_ = !schema || !target_ || QORZEQStandardOf(schema) == QORZEQStandardOf(target_);
  UpdateOKState();

  if (const QORUnicodeString objections = Objections(); !objections.IsEmpty())
    QORDlgNotify::Show("InstanciateSchemaReport", QORDlgNfyWarning, objections,
                       QORZEQSchemaText("InstanciateSchemaReport"));
}

void QORZEQInstanciateSchemaWindow::UpdateOKState() {
  // A schema that needs a new frame wants exactly one selected row: with 0 or 2 rows OK is
  // disabled. The other schemas ignore the list, which is then hidden.
  SetOKSensitivity(
      QORDlgEnabledIf(upToDate_ && compatibleStandard_ && (!rerootNeeded_ || datumList_->GetSelectCount() == 1)));
  datumFrame_->SetVisibility(QORDlgShownIf(rerootNeeded_));
}

QORUnicodeString QORZEQInstanciateSchemaWindow::Objections() const {
  // The order matters: with no schemas, or an unreadable one, the flags say nothing useful, so
  // just the root reason is given.
  if (schemas_.Size() == 0) return whyNoSchema_;
  if (!SelectedSchema()) return QORZEQSchemaText("InstanciateSchemaUnreadable");
  QORUnicodeString text;
  if (!upToDate_) text += QORZEQSchemaText("InstanciateSchemaNoUpToDate");
  if (!compatibleStandard_) text += QORZEQSchemaText("InstanciateSchemaNoCompatibleStd");
  // Frames that are there but not yet chosen are no objection; only an empty list leaves the user
  // no way on.
  if (rerootNeeded_ && frames_.empty()) text += QORZEQSchemaText("InstanciateSchemaNoDRFForReroot");
  return text;
}

QORZEQInstanciateSchemaWindow::Input QORZEQInstanciateSchemaWindow::GetInstantiationInput() const {
  // This test also guards the access below: with rerootNeeded_ set, OK is enabled only while one
  // row is selected, so front() exists.
  if (GetOKSensitivity() != QORDlgEnable) return {};
  return {SelectedSchema(), rerootNeeded_ ? frames_[datumList_->GetSelectedRows().front()] : nullptr,
          schemaView_->IsChecked()};
}

QOR_CLASS(QORZEQInstanciateSchemaWindow, QORDlgDialog)
