/*
 * Appends to the current script the statements that make a text or a datum again. Their order
 * matters, as later statements use the results of earlier ones: first the set, then the user
 * surface with its further references, then the annotation and last its content. All of them go
 * through Record. JournalSetAndSurface checks whether a macro is recorded and otherwise returns an
 * empty surface, on which the two creation methods fail without writing.
 * RemoveFeatureWithoutFather stands apart: it changes the model, not the script.
 */
#include "QORZEQJournalingServices.h"

#include <ranges>

#include "QORUserSurfaceImpl.h"
#include "QORZEQAnnotationHelpers.h"
#include "annotation/Note.h"
#include "annotation/Set.h"
#include "drafting/Text.h"
#include "geometry/Product.h"
#include "model/Document.h"
#include "scripting/Recording.h"
#include "scripting/References.h"

namespace {

QORIScriptManager_var ScriptManager() {
  QORIScriptManager_var manager;
  GetScriptManager(manager.Out());
  return manager;
}

HRESULT Record(const QORIStatement::Object& receiver, const char* member, const QORScriptVariant::Array& arguments,
               const QORIStatement::Object& result = {}) {
  const QORIScript_var script = Ask(ScriptManager(), &QORIScriptManager::GetCurrentScript);
  const QORIStatement_var statement = Ask(script, &QORIScript::CreateStatement);
  // The receiver is empty when, for example, PartOf has found no part; nothing is appended then.
  if (!statement || !receiver.object) return E_FAIL;
  statement->SetReceiver(receiver);
  statement->SetMemberText(member);
  for (const QORScriptVariant& argument : arguments) statement->AddArgument(argument);
  statement->SetResult(result);
  return script->Append(statement);
}

QORScriptVariant ObjectArgument(QORBaseUnknown* object) { return {QORBaseUnknown_var(object)}; }

// Empty for what belongs to a product.
QORISpecObject_var PartOf(QORBaseUnknown* object) {
  const QORDocument* document = QORDocument::Of(object);
  const QORIPrtContainer_var container = document ? document->Container() : nullptr;
  return container ? container->GetPart() : nullptr;
}

QORBaseUnknown_var SetOf(QORIZEQ* annotation) { return Ask(annotation, &QORIZEQ::GetSet); }

HRESULT RecordSet(QORIZEQ* annotation, const char* member, const QORScriptString& argument) {
  // The set is recorded as the result of "Add" or "Item", so that the creation of the annotation
  // can use it as its receiver.
  return Record(QORIAAnnotationSets_var(PartOf(annotation)), member, {{argument}},
                QORIAAnnotationSet_var(SetOf(annotation)));
}

HRESULT RecordCreation(QORIZEQ* annotation, const char* member, const QORScriptVariant::Array& arguments,
                       const char* property, const QORScriptString& content) {
  const QORIAAnnotation_var made = annotation;
  const HRESULT result = Record(QORIAAnnotationFactory_var(SetOf(annotation)), member, arguments, made);
  // The property text ends in " = ", so together with its argument it reads as an assignment. It
  // needs `made` as receiver and is therefore written only after the creation has been recorded.
  return FAILED(result) ? result : Record(made, property, {{content}});
}

// An empty one for each element that has none.
std::vector<QORIAReference_var> ReferencesOf(QORITTRS* ttrs) {
  std::vector<QORIAReference_var> references;
  // Empty references keep their place, so the caller can tell whether the first element has one.
  for (const QORISpecObject_var element : QORZEQGeometryOf(ttrs)) references.push_back(GetReferenceFromSpec(element));
  return references;
}

}  // namespace

void QORZEQJournalingServices::JournalText(QORIZEQ* text, bool madeSet) const {
  JournalTextCreation(JournalSetAndSurface(text, madeSet), text);
}

void QORZEQJournalingServices::JournalDatum(QORIZEQ* datum, bool madeSet) const {
  JournalDatumCreation(JournalSetAndSurface(datum, madeSet), datum);
}

QORIAUserSurface_var QORZEQJournalingServices::JournalSetAndSurface(QORIZEQ* annotation, bool madeSet) const {
  QORIAUserSurface_var surface;
  if (!Ask(ScriptManager(), &QORIScriptManager::GetRecording)) return surface;
  // A set that the command has just made doesn't exist yet when the macro is replayed and must be
  // added; one that was there before is looked up by its name.
  madeSet ? JournalAnnotationSetAdd(annotation) : JournalAnnotationSetItem(annotation);
  // Only the first TTRS of the annotation is recorded. If it is no user surface, `surface` stays
  // empty and the caller writes no annotation.
  JournalUserSurfaceCreation(FirstOf(Ask(annotation, &QORIZEQ::GetTTRSList)), surface.Out());
  return surface;
}

HRESULT QORZEQJournalingServices::JournalAnnotationSetAdd(QORIZEQ* annotation) const {
  const QORIXOVSet_var set = SetOf(annotation);
  QORReceivedText standard;
  if (!set || FAILED(set->GetStandardName(standard.Out()))) return E_FAIL;
  return RecordSet(annotation, "Add", standard.Text());
}

HRESULT QORZEQJournalingServices::JournalAnnotationSetItem(QORIZEQ* annotation) const {
  const QORIAlias_var set = SetOf(annotation);
  return set ? RecordSet(annotation, "Item", set->GetAlias()) : E_FAIL;
}

HRESULT QORZEQJournalingServices::JournalUserSurfaceCreation(QORITTRS* ttrs, QORIAUserSurface** surface) const {
  if (!surface || !QORUserSurfaceImpl::IsUserSurface(ttrs)) return E_FAIL;
  const std::vector<QORIAReference_var> references = ReferencesOf(ttrs);
  // "Generate" can't do without the first reference, whereas further ones that are empty are just
  // left out below.
  if (references.empty() || !references.front()) return E_FAIL;

  // Made directly and not by Wrap, which would also reset the replaced mark: recording leaves the
  // TTRS as it is.
  const QORIAUserSurface_var made = QORNew<QORUserSurfaceImpl>(ttrs);
  const QORIAUserSurfaces_var collection = PartOf(ttrs);
  if (FAILED(Record(collection, "Generate", {ObjectArgument(references.front())}, made))) return E_FAIL;
  // Elements a, b and c become Generate(a), AddReference(b) and AddReference(c). As AddReference
  // puts new elements last, the replay ends in the same order.
  for (const QORIAReference_var& further : references | std::views::drop(1))
    if (further) Record(made, "AddReference", {ObjectArgument(further)});
  return Give(surface, made);
}

HRESULT QORZEQJournalingServices::JournalDatumCreation(QORIAUserSurface* surface, QORIZEQ* datum) const {
  constexpr int LabelText = 1;
  const QORIDrwSimpleText_var drawing = datum;
  QORUnicodeString label;
  if (!surface || !drawing || FAILED(drawing->GetString(LabelText, &label))) return E_FAIL;
  return RecordCreation(datum, "CreateDatum", {ObjectArgument(surface)}, "DatumSimple.Label = ", label);
}

HRESULT QORZEQJournalingServices::JournalTextCreation(QORIAUserSurface* surface, QORIZEQ* text) const {
  const QORIZEQText_var note = text;
  const QORIDftAnnotation_var drawing = Ask(text, &QORIZEQDrawable::GetRepresentation);
  QORReceivedText content;
  QORMathPoint2D position;
  if (!surface || !note || !drawing) return E_FAIL;
  if (FAILED(note->GetText(content.Out())) || FAILED(drawing->GetPosition(&position))) return E_FAIL;

  // The depth isn't required, unlike text and position: a failing GetDepth doesn't stop the
  // recording.
  double depth = 0;
  QORIZEQDrawable_var(text)->GetDepth(&depth);
  // The last argument only says whether there is a leader: a count of 3 is recorded as true.
  return RecordCreation(text, "CreateEvoluateText",
                        {ObjectArgument(surface), {position.x}, {position.y}, {depth}, {QORZEQLeaderCountOf(text) > 0}},
                        "Text.Text = ", content.Text());
}

HRESULT QORZEQJournalingServices::RemoveFeatureWithoutFather(const QORBaseUnknown_var& object) const {
  if (!object) return E_INVALIDARG;
  const QORISpecObject_var feature = object;
  if (!feature) return E_FAIL;
  // S_FALSE counts as success for SUCCEEDED, so a caller that must know whether the feature was
  // removed has to compare with S_OK.
  if (QORISpecObject_var::Take(feature->GetFather())) return S_FALSE;
  const LifeCycleObject_var removable = object;
  if (removable) removable->remove();
  return OkIf(removable);
}
