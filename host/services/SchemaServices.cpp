/*
 * Makes an annotation set into a reusable schema, looks up schemas in a catalogue, and applies one
 * to another user feature. CreateSchemaFromSet stamps the set with an identifier, its feature and
 * a fingerprint; SchemaView reads these back and compares the fingerprint with a fresh one. The
 * identifier, an attribute name on the faces, ties geometry to schemas, and ListSchemas matches on
 * it. InstantiateSchema leaves the copying to SchemaCopy and runs it within Reported, so that a
 * raised error ends as a failure code with a text.
 */
#include "services/SchemaServices.h"

#include <algorithm>

#include "annotation/SchemaStore.h"
#include "annotation/SetStore.h"
#include "component/Catalogues.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "geometry/ProductStore.h"
#include "geometry/UserFeatureStore.h"
#include "model/Archive.h"
#include "model/Attempt.h"
#include "model/Document.h"
#include "services/SchemaCopy.h"
#include "ttrs/RGE.h"
#include "ttrs/RGEStore.h"

namespace host {
namespace {

using Services = QORIZEQUdfSchemaServices;

// Work that is refused leaves no change, and its reason in the report.
template <class Work>
HRESULT Reported(QORUnicodeString& report, Work work) {
  // Stands outside the try so that the handler has taken the message before the attempt ends. When
  // the work raises, KeepIf is never called, and nothing tells the attempt to keep its changes.
  QORAttempt attempt;
  try {
    return attempt.KeepIf(work());
  } catch (const QORError& error) {
    report = error.GetNLSMessage();
    return E_FAIL;
  }
}

Feature* ElementOf(QORIRGE* rge) {
  // The first element stands for the whole referent; IsLost is asked first because front() needs
  // at least one.
  const Referent referent = Feature::Of(rge) ? Referent::Of(*Feature::Of(rge)) : Referent();
  return referent.IsLost() ? nullptr : referent.elements.front();
}

// The faces of the occurrence. Those that the user feature takes from other features are the same for all members of
// the pattern.
Features FacesOfCopy(const Occurrence& occurrence) {
  Features faces = WholeFacesOf(*occurrence.feature);
  // Swaps in place, so the faces keep the order of WholeFacesOf, which FindUserFeature relies on
  // when it compares lists.
  for (Feature*& face : faces)
    if (Occurrence::Of(face).feature == occurrence.feature) face = occurrence.CopyOf(*face);
  // A face for which CopyOf gives null drops out, so the result can be shorter than the feature's
  // own list, or empty.
  std::erase(faces, nullptr);
  return faces;
}

// A face that several user features share has the identifiers of all their templates, and so tells none.
QORUnicodeString IdentifierOn(const Features& faces) {
  // The sum counts the user features that take the face, plus one if it lies under a user feature.
  // Made by one and taken by none gives 0 + 1 = 1, and the face is used; made by one and taken by
  // another gives 1 + 1 = 2, and it is passed over. The first name with the prefix wins.
  for (const Feature* face : faces)
    if (face->PointedAtBy(udf::Taken).size() + (face->Ancestor(UserFeatureType) != nullptr) < 2)
      for (const QORUnicodeString& name : FaceAttributeNamesOf(*face))
        if (name.Utf8().starts_with(Services::IdentifierPrefix)) return name;
  return {};
}

// True for an empty list, so the caller has to rule that out first.
bool AllCarry(const Features& faces, const QORUnicodeString& identifier) {
  return std::ranges::all_of(faces,
                             [&](const Feature* face) { return FaceAttributeOf(*face, identifier).has_value(); });
}

// Covers the standard, the annotations and their drawings. The loop goes over the set's own list
// and not over `contents`, which grows meanwhile.
QORUnicodeString FingerprintOfSet(const Feature& set) {
  Features contents = set.Get(zeq::Annotations);
  for (const Feature* annotation : set.Items(zeq::Annotations))
    if (Feature* drawing = annotation->Get(zeq::Drawing)) contents.push_back(drawing);
  return set.Get(zeq::Standard) + FingerprintOf(contents);
}

// Works on the root product of the document and looks for a set of the schema's standard there, so
// one of another standard isn't used.
Feature& SetFor(QORDocument& document, const Feature& schema) {
  Feature& holder = *zeq::SetHolderFor(RootProductOf(&document));
  return zeq::FindOrMakeSet(holder, schema.Get(zeq::Standard));
}

}  // namespace

// Extends a set with the answers of a schema. Apart from the fresh fingerprint, they come from
// what CreateSchemaFromSet stored in the set, so they exist only once it has added the block.
class SchemaView : public FeatureView, public QORIZEQSchemaUpdateState, public QORICatalogSynchronize {
public:
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->HasBlock(zeq::SchemaBlock); }

  // The copy that a catalogue keeps was up to date when it was taken, and never changes.
  int GetUpdateState() override {
    // The journal is asked first, which spares a document without one the walk through all
    // annotations; the answer is then 0.
    return IsNull() ||
           (Self().Document()->IsJournaled() && Self().Get(zeq::SchemaFingerprint) != FingerprintOfSet(Self()));
  }

  HRESULT GetAssociatedObject(IUnknown** object) override { return Give(object, Self().Get(zeq::SchemaFeature)); }

  HRESULT GetTypeText(QORUnicodeString& text) override {
    // The template is read from the feature on each call, not stored with the schema, so this
    // fails once the link to the feature is empty.
    const Feature* feature = Self().Get(zeq::SchemaFeature);
    return feature ? GiveValue(&text, feature->Get(udf::Template)) : E_FAIL;
  }

  HRESULT GetKeywordValue(const QORUnicodeString& keyword, QORUnicodeString& text) override {
    return keyword == Services::IdentifierKeyword ? GiveValue(&text, Self().Get(zeq::SchemaIdentifier)) : E_FAIL;
  }
};
QOR_EXTENSION(SchemaView, "QORZEQSet", QORIZEQSchemaUpdateState, QORICatalogSynchronize)

class QOREZEQUdfSchemaServices : public QORIZEQUdfSchemaServices {
public:
  HRESULT FindUserFeature(QORIRGE* rge, QORISpecObject** feature) override {
    const Occurrence occurrence = Occurrence::Of(ElementOf(rge));
    // Without a member the geometry is no copy in a pattern, and its own user feature is the
    // answer. For a copy, only a feature that takes its faces will do.
    if (occurrence.member.empty()) return Give(feature, occurrence.feature);
    const Features faces = FacesOfCopy(occurrence);
    // Whatever takes the whole list also takes its first face, so the features pointing at that
    // one are candidates enough. The full comparison then drops those that share just some faces.
    for (Feature* made : faces.empty() ? Features() : faces.front()->PointedAtBy(udf::Taken))
      if (made->Get(udf::Taken) == faces) return Give(feature, made);
    return E_FAIL;
  }

  HRESULT CreateUserFeature(QORIRGE* rge, QORISpecObject** feature) override {
    const Occurrence occurrence = Occurrence::Of(ElementOf(rge));
    if (!occurrence) return E_FAIL;
    Feature& made = Feature::Create(*occurrence.feature->Document(), UserFeatureType);
    made.NameAfter(occurrence.feature->DisplayName());
    made.Set(udf::Template, occurrence.feature->Get(udf::Template));
    // Has to be the list that FindUserFeature builds, or the new feature would not be found again.
    made.Set(udf::Taken, FacesOfCopy(occurrence));
    occurrence.feature->Father()->Append(part::Members, &made);
    return Give(feature, &made);
  }

  HRESULT GetGeometryIdentifier(QORBaseUnknown* geometry, QORUnicodeString& identifier) override {
    const Features faces = Feature::Of(geometry) ? WholeFacesOf(*Feature::Of(geometry)) : Features();
    if (faces.empty()) return E_FAIL;
    // A text passed in stays as it is, even when no face carries it.
    if (identifier.IsEmpty()) identifier = IdentifierOn(faces);
    // If two of three faces carry the identifier, the result is S_FALSE, which SUCCEEDED accepts
    // as well; a caller that needs all faces must compare with S_OK.
    return AllCarry(faces, identifier) ? S_OK : S_FALSE;
  }

  HRESULT GetFaces(QORBaseUnknown* geometry, QORListValQORBaseUnknown_var& faces) override {
    const Features found = Feature::Of(geometry) ? WholeFacesOf(*Feature::Of(geometry)) : Features();
    for (Feature* face : found) faces.Append(face);
    return OkIf(!found.empty());
  }

  HRESULT GetRerootFrame(QORIXOVSet* schema, IUnknown** frame) override {
    QORUnicodeString ignored;
    if (!Feature::Of(schema)) return E_FAIL;
    // An error raised while the schema is read becomes E_FAIL; its text is dropped because this
    // method has no report.
    return Reported(ignored, [&] { return Give(frame, SchemaContents(*Feature::Of(schema)).outerFrame); });
  }

  HRESULT InstantiateSchema(QORIXOVSet* schemaSet, QORISpecObject* userFeature, QORIRGE* context,
                            QORIZEQReferenceFrame* frame, bool schemaView, QORIZEQList** result,
                            QORUnicodeString& report) override {
    Feature *schema = Feature::Of(schemaSet), *feature = Feature::Of(userFeature), *rge = Feature::Of(context);
    return Reported(report, [&] {
      // Checked inside the work, so that the refusal reaches the report. It must not return, since
      // the pointers are followed right after.
      if (!schema || !feature || !rge) RefuseSchema("Gone");
      Feature& set = SetFor(*rge->Document(), *schema);
      SchemaCopy copy(*schema, {set, *feature, Referent::Of(*rge).instance, Feature::Of(frame)});
      const Features annotations = copy.Make();
      // Make has to come first: it puts the copies into new views, and this step moves them on
      // into parallel older ones.
      if (!schemaView) copy.MoveIntoOlderViews();
      Feature::UpdateChanged();
      return zeq::GiveList(result, annotations);
    });
  }

  HRESULT OpenSchemaCatalog(QOROpenCatalog& catalog, QORDocumentServices::IfMissing ifMissing,
                            QORUnicodeString& report) override {
    const char* const named = QORGetEnv("QOR_SCHEMA_CATALOG");
    // A variable that is set but empty counts as not set, and the settings file is tried instead.
    if (const auto path = named && *named ? named : QORSettingsFile("Schemas.catalog"))
      return catalog.Open(*path, ifMissing, report);
    report = QORMsgCatalog::BuildMessage("QORZEQUdfSchemaServices", "NoCatalog");
    return E_FAIL;
  }

  QORListValQORICatalogDescription_var ListSchemas(QORICatalogChapter* chapter,
                                                   const QORUnicodeString& identifier) override {
    QORListValQORICatalogDescription_var schemas;
    // Without a chapter, or when it lacks the family, the list stays empty; the caller can't tell
    // this from a family without a match.
    if (QORICatalogFamily_var family; chapter && SUCCEEDED(chapter->FindFamily(Family, family.Out())))
      for (const QORICatalogDescription_var& description : family->GetDescriptions())
        if (description->GetKeywordValue(IdentifierKeyword) == identifier) schemas.Append(description);
    return schemas;
  }

  HRESULT CreateSchemaFromSet(QORIXOVSet* object, Status& status, QORUnicodeString& report,
                              QORUnicodeString& identifier, IUnknown** schema) override {
    Feature* set = Feature::Of(object);
    return Reported(report, [&] {
      if (!set) RefuseSchema("Gone");
      // Brings pending changes in before anything is read, so that the fingerprint describes the
      // updated set.
      Feature::UpdateChanged();
      Feature* feature = SchemaContents(*set).feature;
      // GetGeometryIdentifier keeps a text that isn't empty, so a value left by the caller would
      // be looked for instead of the one on the faces.
      identifier = {};
      if (GetGeometryIdentifier(feature, identifier) != S_OK) RefuseSchema("NoIdentifier", feature->DisplayName());
      const QORUnicodeString fingerprint = FingerprintOfSet(*set);
      // Decided before the block and the fingerprint are written; afterwards every set would look
      // Unchanged.
      status = !set->HasBlock(zeq::SchemaBlock)                  ? Created
               : set->Get(zeq::SchemaFingerprint) == fingerprint ? Unchanged
                                                                 : Updated;
      // These writes also follow for Unchanged, so a new identifier or feature is recorded even
      // when the fingerprint is the same.
      set->AddBlock(zeq::SchemaBlock);
      set->Set(zeq::SchemaIdentifier, identifier);
      set->Set(zeq::SchemaFeature, feature);
      set->Set(zeq::SchemaFingerprint, fingerprint);
      return Give(schema, set);
    });
  }

  HRESULT IsInSchema(QORIZEQ* object, int* flag) override {
    const Feature* annotation = Feature::Of(object);
    if (!annotation) return E_FAIL;
    // The second test asks the annotation's father for the interface that SchemaView adds, so it
    // holds as soon as that set has become a schema.
    return GiveValue(flag,
                     annotation->HasBlock(zeq::FromSchemaBlock) || Is<QORIZEQSchemaUpdateState>(annotation->Father()));
  }
};
QOR_COMPONENT(QOREZEQUdfSchemaServices, QORIZEQUdfSchemaServices)

}  // namespace host
