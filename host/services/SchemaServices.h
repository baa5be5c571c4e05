#pragma once

// Tolerancing schemas: the annotations of one user feature, kept in a catalogue for all features of its template.

#include "annotation/Datum.h"
#include "annotation/Set.h"
#include "model/CatalogDocument.h"

class QORIRGE;

// Answered by a set that was made a schema.
QOR_HANDLE(QORIZEQSchemaUpdateState)
class QORIZEQSchemaUpdateState : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQSchemaUpdateState, QORBaseUnknown)
  // 0 until the set is changed again.
  virtual int GetUpdateState() = 0;
};

// The faces of a template carry an attribute whose name is the template's identifier, and whose value is the running
// number of the face.
QOR_HANDLE(QORIZEQUdfSchemaServices)
class QORIZEQUdfSchemaServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQUdfSchemaServices, QORBaseUnknown)
  static constexpr const char* ComponentName = "QOREZEQUdfSchemaServices";
  static constexpr const char* IdentifierPrefix = "XOV";
  static constexpr const char* Family = "Tolerancing Schema";
  static constexpr const char* IdentifierKeyword = "XOV Identifier";
  enum Status { Created = 0, Updated = 1, Unchanged = 2 };

  // Fails for geometry that no user feature has made, and for its copies in a pattern.
  virtual HRESULT FindUserFeature(QORIRGE* rge, QORISpecObject** feature) = 0;
  // One that holds nothing and takes the faces of such a copy.
  virtual HRESULT CreateUserFeature(QORIRGE* rge, QORISpecObject** feature) = 0;
  // S_OK when all its faces carry the identifier, S_FALSE when some or none do, a failure without faces. An empty text
  // gets the identifier that is found; any other stays, and is the one looked for.
  virtual HRESULT GetGeometryIdentifier(QORBaseUnknown* geometry, QORUnicodeString& identifier) = 0;
  // Succeeds when the schema refers to datums beside its feature, for which the target set must give a frame.
  virtual HRESULT GetRerootFrame(QORIXOVSet* schema, IUnknown** frame) = 0;
  // Appends them in the order on which the running numbers rest; fails without faces.
  virtual HRESULT GetFaces(QORBaseUnknown* geometry, QORListValQORBaseUnknown_var& faces) = 0;
  // Copies the annotations onto the faces with the same numbers, in the instance and the document of the RGE. Without
  // `schemaView` they go into views that the set has, where one is parallel. A failure changes nothing and says why; a
  // success reports what the set has twice now.
  virtual HRESULT InstantiateSchema(QORIXOVSet* schema, QORISpecObject* feature, QORIRGE* context,
                                    QORIZEQReferenceFrame* frame, bool schemaView, QORIZEQList** result,
                                    QORUnicodeString& report) = 0;
  // The file that the variable "QOR_SCHEMA_CATALOG" names, else "Schemas.catalog" in the folder of the settings.
  virtual HRESULT OpenSchemaCatalog(QOROpenCatalog& catalog, QORDocumentServices::IfMissing ifMissing,
                                    QORUnicodeString& report) = 0;
  // In the order of the catalogue.
  virtual QORListValQORICatalogDescription_var ListSchemas(QORICatalogChapter* chapter,
                                                           const QORUnicodeString& identifier) = 0;
  // The schema is the set itself, as it is now. On failure the report says why it can't be one.
  virtual HRESULT CreateSchemaFromSet(QORIXOVSet* set, Status& status, QORUnicodeString& report,
                                      QORUnicodeString& identifier, IUnknown** schema) = 0;
  // Whether it belongs to a schema, or was made from one.
  virtual HRESULT IsInSchema(QORIZEQ* annotation, int* flag) = 0;
};
