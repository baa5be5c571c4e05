/*
 * Marks the faces of a picked user feature with a common identifier and running numbers.
 * ActUpgrade first selects the faces made outside the feature, then classifies the inputs, writes
 * the attributes only for a creation or an update, and reports. One Status value runs through
 * these steps, and its numeric order decides which finding wins. Faces that need the user's
 * attention are put into the editor's selection along the way.
 */
#include "QORZEQSchemaTexts.h"
#include "command/Editor.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "component/Uuid.h"
#include "dialog/Windows.h"
#include "geometry/UserFeature.h"
#include "services/SchemaServices.h"

// Gives the faces of a user feature the identifier and the numbers by which tolerancing schemas find them.
class QORZEQUpgradeUdf : public QORStateCommand {
public:
  QORZEQUpgradeUdf() : QORStateCommand("QORZEQUpgradeUdf") {}
  HRESULT BuildGraph() override;

private:
  using Inputs = QORListValQORBaseUnknown_var;
  // Of several, the highest is reported.
  enum Status { InternalError, NothingToDo, Creation, Update, Invalid, Partial };

  void ActUpgrade();
  QORUnicodeString CheckUdfInputs(const Inputs& inputs);
  Status ClassifyGeometry(const Inputs& inputs, QORUnicodeString& identifier) const;
  Status SetFaceIdentifiers(const Inputs& inputs, const QORUnicodeString& identifier, Status status);
  void AddFaceToCSO(QORBaseUnknown* face);
  static void Report(Status status, const QORUnicodeString& warning);

  const QORIZEQUdfSchemaServices_var services_ =
      QORComponent<QORIZEQUdfSchemaServices>(QORIZEQUdfSchemaServices::ComponentName);
  QOROwned<QORPathElementAgent> agent_;
};

HRESULT QORZEQUpgradeUdf::BuildGraph() {
  // Every later step uses services_ without a test, so the command doesn't start without it.
  if (!services_) return E_FAIL;
  agent_ = new QORPathElementAgent("SelectUdf", QORIUdfFeature::InterfaceName);
  AddCSOClient(agent_);
  QORDialogState* state = GetInitialState("GetUdf");
  On(agent_, state, nullptr, &QORZEQUpgradeUdf::ActUpgrade);
  return S_OK;
}

void QORZEQUpgradeUdf::ActUpgrade() {
  const Inputs inputs = QORIUdfFeatureUser_var(agent_->GetElementValue())->GetInputs();
  const QORUnicodeString warning = CheckUdfInputs(inputs);
  QORUnicodeString identifier;
  Status status = ClassifyGeometry(inputs, identifier);
  // Only a creation needs a new identifier. An update keeps the one found on the geometry, so that
  // the schemas entered under it still fit.
  if (status == Creation) identifier = QORIZEQUdfSchemaServices::IdentifierPrefix + QORNewUuid();
  // An invalid input outranks both, so one of them is enough to leave all the faces unmarked.
  if (status == Creation || status == Update) status = SetFaceIdentifiers(inputs, identifier, status);
  Report(status, warning);
}

// Selects the faces that features outside it have made, and answers the warning about them.
QORUnicodeString QORZEQUpgradeUdf::CheckUdfInputs(const Inputs& inputs) {
  // Begins with the inputs themselves and grows by the features scanned in them; a face made by
  // any of these isn't foreign.
  QORListValQORBaseUnknown_var own = inputs, faces;
  for (const QORBaseUnknown_var& input : inputs) {
    if (const QORISpecScan_var scan = input) scan->ScanFeatures(own);
    services_->GetFaces(input, faces);
  }
  QORUnicodeString warning;
  for (const QORBaseUnknown_var& face : faces) {
    const QORISpecObject_var maker = Ask(face, &QORIBRepAccess::GetFeature);
    // A face whose maker is unknown is passed over without a warning.
    if (!maker || own.Locate(maker)) continue;
    AddFaceToCSO(face);
    // Each find replaces the text: of three foreign faces all are selected, but the warning names
    // only the maker of the last.
    warning = QORZEQSchemaText("UpgradeUdf_UncompleteWarning", maker->GetDisplayName());
  }
  return warning;
}

// All inputs are searched for an identifier before any is judged: one that is replaced would lose its schemas.
QORZEQUpgradeUdf::Status QORZEQUpgradeUdf::ClassifyGeometry(const Inputs& inputs, QORUnicodeString& identifier) const {
  for (const QORBaseUnknown_var& input : inputs) services_->GetGeometryIdentifier(input, identifier);
  // The lowest value, so it remains only when there are no inputs.
  Status status = InternalError;
  for (const QORBaseUnknown_var& input : inputs) {
    const HRESULT result = services_->GetGeometryIdentifier(input, identifier);
    // With an identifier known, whatever isn't S_OK is an update; without one, S_FALSE means a
    // creation and the rest is invalid. Two inputs that give NothingToDo (1) and Update (3) make
    // Update.
    status = std::max(status, result == S_OK          ? NothingToDo
                              : !identifier.IsEmpty() ? Update
                              : result == S_FALSE     ? Creation
                                                      : Invalid);
  }
  return status;
}

QORZEQUpgradeUdf::Status QORZEQUpgradeUdf::SetFaceIdentifiers(const Inputs& inputs, const QORUnicodeString& identifier,
                                                              Status status) {
  QORListValQORBaseUnknown_var faces;
  for (const QORBaseUnknown_var& input : inputs)
    if (FAILED(services_->GetFaces(input, faces))) {
      // The faces of the other inputs are still marked.
      status = Partial;
      AddFaceToCSO(agent_->GetElementValue());  // what is lost can't be shown, but what misses it can
    }
  std::vector<QORMmrApplicativeAttributes::Attribute> attributes;
  // Numbers run on across the inputs: if the first has 3 faces, they get 0 to 2 and the next input
  // starts at 3. They follow the order of the inputs and their faces, so a change in that order
  // changes the numbers.
  for (int number = 0; const QORBaseUnknown_var& face : faces) attributes.push_back({face, identifier, number++});

  QORRawCollint failed;
  const HRESULT result = QORMmrApplicativeAttributes::SetAttributesOnFaces(attributes, failed);
  // The attributes were pushed in the order of faces, so a failed place is also an index into
  // faces.
  for (const int place : failed) AddFaceToCSO(faces[place]);
  // A failed call outranks everything. Otherwise a single failed face makes the result partial,
  // and status may be partial already from the loop above.
  return FAILED(result) ? InternalError : failed.Size() > 0 ? Partial : status;
}

void QORZEQUpgradeUdf::AddFaceToCSO(QORBaseUnknown* face) {
  // Without an editor nothing is selected, but the report still comes.
  if (GetEditor()) GetEditor()->GetCSO()->AddElement(QORPathOf(face, agent_->GetValue()));
}

void QORZEQUpgradeUdf::Report(Status status, const QORUnicodeString& warning) {
  // Indexed by Status, so the rows must keep the order of the enum: Update, with the value 3,
  // takes the fourth row.
  constexpr struct {
    const char* key;
    int style;
  } Reports[] = {
      {"UpgradeUdf_InternalError", QORDlgNfyError},        {"UpgradeUdf_NothingToDo", QORDlgNfyInformation},
      {"UpgradeUdf_CreationSuccessful", QORDlgNfyWarning}, {"UpgradeUdf_UpdateSuccessful", QORDlgNfyWarning},
      {"UpgradeUdf_InvalidSelection", QORDlgNfyError},     {"UpgradeUdf_UpdatePartial", QORDlgNfyWarning},
  };
  QORUnicodeString message = QORZEQSchemaText(Reports[status].key) + warning;
  // The closing text is added when faces were left out or a foreign one was found, even if the
  // status is a plain success.
  if (status == Partial || !warning.IsEmpty()) message += QORZEQSchemaText("UpgradeUdf_uptoyou");
  QORDlgNotify::Show("UpgradeUdfReport", Reports[status].style, message, QORZEQSchemaText("QORZEQUpgradeUdf"));
}

QOR_COMMAND(QORZEQUpgradeUdf, QORStateCommand)
