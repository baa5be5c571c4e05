/*
 * Turns a picked annotation set into a schema, reports the outcome and, on OK, enters the schema
 * in the catalogue. ActCreateSchema fills schema_ and identifier_, on which all the catalogue
 * steps rest, and opens the catalogue while it writes the report. AddToCatalog later works on that
 * same open catalogue and on entry_, which says whether the schema is to be added or brought up to
 * date. If the catalogue has changed on disk meanwhile, it is opened again and the entry repeated.
 */
#include "QORZEQSchemaTexts.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "dialog/Panel.h"
#include "services/SchemaServices.h"
#include "services/SetAccess.h"

// Makes an annotation set a tolerancing schema and, when the user agrees, enters it in the catalogue.
class QORZEQCreateSchema : public QORStateCommand {
public:
  QORZEQCreateSchema() : QORStateCommand("QORZEQCreateSchema") {}
  HRESULT BuildGraph() override;

private:
  using Services = QORIZEQUdfSchemaServices;

  bool IsSchemaSet(QORPathElementAgent* agent);
  bool ActCreateSchema();
  bool OpenCatalog(QORUnicodeString& why);
  QORUnicodeString PlaceInCatalog();
  QORICatalogDescription_var FindInCatalog() const;
  bool AddToCatalog();
  HRESULT EnterAndSave(QORUnicodeString& why);
  QORICatalogFamily_var FindOrMakeFamily() const;
  bool Describe();
  static bool Refuse(const QORUnicodeString& report);

  const QORIZEQUdfSchemaServices_var services_ = QORComponent<Services>(Services::ComponentName);
  // Stays open from the report to the save, so a save can find it outdated.
  QOROpenCatalog catalog_;
  QORBaseUnknown_var schema_;
  QORUnicodeString identifier_;
  QORICatalogDescription_var entry_;  // empty while the schema isn't in the catalogue
  QOROwned<QORPathElementAgent> setAgent_;
  // The result of AddToCatalog is dropped here; it shows its own message on failure.
  host::Panel<QORDlgNotify> report_{*this, Action([this] { AddToCatalog(); })};
};

HRESULT QORZEQCreateSchema::BuildGraph() {
  // The report window needs the main window as its father, so the command fails without one.
  if (!services_ || !QORMainWindow()) return E_FAIL;
  report_ = new QORDlgNotify(QORMainWindow(), "QORZEQCreateSchemaWnd", QORDlgNfyOKCancel);

  setAgent_ = new QORPathElementAgent("SelectXOVSet", QORIXOVSet::InterfaceName);
  setAgent_->SetFilter(Filter(&QORZEQCreateSchema::IsSchemaSet));
  AddCSOClient(setAgent_);
  QORDialogState* picking = GetInitialState("GetXOVSet");
  QORDialogState* reporting = AddDialogState(" ");
  reporting->SetResourceID("Report");
  On(setAgent_, picking, reporting, &QORZEQCreateSchema::ActCreateSchema);
  report_.EndsCommandIn({reporting});
  return S_OK;
}

bool QORZEQCreateSchema::IsSchemaSet(QORPathElementAgent* agent) {
  const auto context = QORService<QORIXOVContextServices>();
  QORBaseUnknown* set = agent->GetElementValue();
  int kind = 0;
  // These two kinds are turned down by type, before the service is asked for a context.
  if (!context || set->IsAKindOf("QORIZEQLightSet") || set->IsAKindOf("QORIXOVResultSet")) return false;
  return SUCCEEDED(context->GetContextKind(set, &kind)) && kind == QORIXOVContextServices::InPart;
}

bool QORZEQCreateSchema::ActCreateSchema() {
  Services::Status status{};
  QORUnicodeString refusal;
  const QORIXOVSet_var set = setAgent_->GetElementValue();
  // On success this sets identifier_ and schema_, which FindInCatalog and Describe read later.
  if (FAILED(services_->CreateSchemaFromSet(set, status, refusal, identifier_, schema_.Out()))) {
    report_.Close(false);
    return Refuse(refusal);
  }
  // Indexed by status, so the order must follow the values of the enum: a status of 1 reads as
  // updated.
  constexpr const char* Outcomes[] = {"CreateSchema_Created", "CreateSchema_Updated", "CreateSchema_Unchanged"};
  report_->SetTitle(QORZEQSchemaText("CreateSchema_Title"));
  report_->SetText(QORZEQSchemaText(Outcomes[status]) + PlaceInCatalog());
  report_->SetVisibility(QORDlgShow);
  return true;
}

bool QORZEQCreateSchema::OpenCatalog(QORUnicodeString& why) {
  if (FAILED(services_->OpenSchemaCatalog(catalog_, QORDocumentServices::BeginEmpty, why))) return false;
  // An entry belongs to the catalogue it was found in, so it is looked up anew at each opening.
  entry_ = FindInCatalog();
  return true;
}

// As the report says it.
QORUnicodeString QORZEQCreateSchema::PlaceInCatalog() {
  // A catalogue that can't be opened doesn't stop the command: the schema is made already, and the
  // reason goes into the report.
  if (QORUnicodeString why; !OpenCatalog(why)) return QORZEQSchemaText("CreateSchema_NoCatalog") + why;
  return QORZEQSchemaText(entry_ ? "CreateSchema_AlreadyInCatalog" : "CreateSchema_ToAddInCatalog") +
         catalog_.Document()->GetDisplayName();
}

// The documents of the other schemas aren't loaded.
QORICatalogDescription_var QORZEQCreateSchema::FindInCatalog() const {
  for (const QORICatalogDescription_var& description : services_->ListSchemas(catalog_.Chapter(), identifier_)) {
    QORUnicodeString document;
    // An entry whose reference can't be read isn't skipped; it goes on to the comparison by object
    // below.
    if (SUCCEEDED(description->GetDocumentReference(document)) &&
        document != QORDocument::Of(schema_)->GetStorageName())
      continue;
    if (Ask(description, &QORICatalogDescription::GetDescribedObject) == schema_) return description;
  }
  return nullptr;
}

// What others have saved since the report was shown stays: the schema is entered again, beside it.
bool QORZEQCreateSchema::AddToCatalog() {
  // PlaceInCatalog has already told the user that there is no catalogue, so this isn't a second
  // failure.
  if (!catalog_.Document()) return true;
  QORUnicodeString why;
  // While the save answers Outdated, the catalogue is opened again. That also renews entry_, so
  // the next try synchronizes an entry someone else has added, or describes the schema again if
  // there is none. Any other result ends the loop.
  HRESULT result = EnterAndSave(why);
  while (result == QORDocumentServices::Outdated) result = OpenCatalog(why) ? EnterAndSave(why) : E_FAIL;
  return SUCCEEDED(result) || Refuse(QORZEQSchemaText("CreateSchema_NotSaved") + why);
}

// An entry that is there gets the schema as it is now, for the runs in which its part isn't open.
HRESULT QORZEQCreateSchema::EnterAndSave(QORUnicodeString& why) {
  const bool isEntered = entry_ ? SUCCEEDED(entry_->Synchronize()) : Describe();
  QORDocument* const catalog = catalog_.Document();
  // If the entry couldn't be made or synchronized, nothing is saved; E_FAIL also keeps the caller
  // from trying again.
  return isEntered ? QORDocumentServices::SaveAs(*catalog, catalog->GetStorageName(), why) : E_FAIL;
}

QORICatalogFamily_var QORZEQCreateSchema::FindOrMakeFamily() const {
  const QORICatalogChapter_var chapter = catalog_.Chapter();
  QORICatalogFamily_var family;
  // Only a catalogue without the family gets a new one, which is then hung under the root entry.
  // The description made for that isn't needed, so it goes to a temporary.
  if (FAILED(chapter->FindFamily(Services::Family, family.Out()))) {
    const QORICatalogFamily_var root = Ask(chapter, &QORICatalogChapter::GetRootEntry);
    if (!root || FAILED(chapter->CreateFamily(Services::Family, 1, family.Out()))) return nullptr;
    root->AddDescription(QORILinkableObject_var(family), QORICatalogDescription_var().Out());
  }
  QORICatalogKeyword_var keyword;
  // Existing keywords are kept, and missing ones are created as strings. The identifier must stay
  // last in this list, because the flag below goes to whatever keyword the loop ends on.
  for (const char* name : {"Name", "UF Type", Services::IdentifierKeyword})
    if (FAILED(family->FindKeyword(name, keyword.Out())) &&
        FAILED(family->CreateKeyword(name, "String", keyword.Out())))
      return nullptr;
  keyword->SetFlag(1);
  return family;
}

bool QORZEQCreateSchema::Describe() {
  const QORICatalogFamily_var family = FindOrMakeFamily();
  const QORICatalogSynchronize_var schema = schema_;
  // A success fills entry_, so from then on the schema counts as entered.
  if (!family || !schema || FAILED(family->AddDescription(QORILinkableObject_var(schema_), entry_.Out()))) return false;
  entry_->SetName(QORIAlias_var(schema_)->GetAlias());
  // The type is optional: if it can't be read, the keyword is left unset and the entry is still
  // good.
  if (QORUnicodeString type; SUCCEEDED(schema->GetTypeText(type))) entry_->SetKeywordValue("UF Type", type);
  entry_->SetAssociatedObject(Ask(schema, &QORICatalogSynchronize::GetAssociatedObject));
  QORUnicodeString identifier;
  // The identifier decides the result, since FindInCatalog lists the entries by it and would miss
  // one without it.
  return SUCCEEDED(schema->GetKeywordValue(Services::IdentifierKeyword, identifier)) &&
         SUCCEEDED(entry_->SetKeywordValue(Services::IdentifierKeyword, identifier));
}

// The answer is false so that callers can show the message and fail in one expression.
bool QORZEQCreateSchema::Refuse(const QORUnicodeString& report) {
  QORDlgNotify::Show("CreateSchemaReport", QORDlgNfyError, report, QORZEQSchemaText("CreateSchemaReport"));
  return false;
}

QOR_COMMAND(QORZEQCreateSchema, QORStateCommand)
