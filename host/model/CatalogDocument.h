#pragma once

// Catalogues: documents whose descriptions name objects of other documents. They lie outside the journal.

#include "model/FeatureInterfaces.h"

class QORICatalogChapter;

// One entry of a family.
QOR_HANDLE(QORICatalogDescription)
class QORICatalogDescription : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICatalogDescription, QORBaseUnknown)
  virtual QORUnicodeString GetName() = 0;
  virtual HRESULT SetName(const QORUnicodeString& name) = 0;
  // The very object while its document is open; else its like, from the copy of that document which the catalogue
  // keeps.
  virtual HRESULT GetDescribedObject(IUnknown** object) = 0;
  // Takes that copy anew. Fails unless the object is open.
  virtual HRESULT Synchronize() = 0;
  // The storage name of that document; nothing is loaded.
  virtual HRESULT GetDocumentReference(QORUnicodeString& documentName) = 0;
  // Fails for a keyword that the family lacks.
  virtual HRESULT SetKeywordValue(const QORUnicodeString& keyword, const QORUnicodeString& text) = 0;
  // Empty without a value.
  virtual QORUnicodeString GetKeywordValue(const QORUnicodeString& keyword) = 0;
  // What stands for it in a preview; it lies in the document of the described object.
  virtual HRESULT SetAssociatedObject(IUnknown* object) = 0;
  virtual HRESULT GetChapter(QORICatalogChapter** chapter) = 0;
  // The catalogue.
  virtual QORDocument* GetDocument() = 0;
};
using QORListValQORICatalogDescription_var = QORList<QORICatalogDescription_var>;

QOR_HANDLE(QORICatalogKeyword)
class QORICatalogKeyword : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICatalogKeyword, QORBaseUnknown)
  // 1: descriptions are searched by it.
  virtual HRESULT SetFlag(int flag) = 0;
};

QOR_HANDLE(QORICatalogFamily)
class QORICatalogFamily : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICatalogFamily, QORBaseUnknown)
  virtual HRESULT AddDescription(QORILinkableObject* object, QORICatalogDescription** description) = 0;
  // Oldest first.
  virtual QORListValQORICatalogDescription_var GetDescriptions() = 0;
  virtual HRESULT FindKeyword(const QORUnicodeString& name, QORICatalogKeyword** keyword) = 0;
  virtual HRESULT CreateKeyword(const QORUnicodeString& name, const QORUnicodeString& type,
                                QORICatalogKeyword** keyword) = 0;
};

// The root of a catalogue.
QOR_HANDLE(QORICatalogChapter)
class QORICatalogChapter : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICatalogChapter, QORBaseUnknown)
  virtual QORUnicodeString GetName() = 0;
  virtual HRESULT FindFamily(const QORUnicodeString& name, QORICatalogFamily** family) = 0;
  // The root entry doesn't refer to it yet.
  virtual HRESULT CreateFamily(const QORUnicodeString& name, int type, QORICatalogFamily** family) = 0;
  // The root's descriptions name the families.
  virtual HRESULT GetRootEntry(QORICatalogFamily** entry) = 0;
};

// What an object tells a catalogue about itself. Each query may fail.
QOR_HANDLE(QORICatalogSynchronize)
class QORICatalogSynchronize : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICatalogSynchronize, QORBaseUnknown)
  virtual HRESULT GetTypeText(QORUnicodeString& text) = 0;
  virtual HRESULT GetAssociatedObject(IUnknown** object) = 0;
  virtual HRESULT GetKeywordValue(const QORUnicodeString& keyword, QORUnicodeString& text) = 0;
};

// Each opening adds a holder to the catalogue, and each `Remove` drops one; the last closes it. A failure comes with a
// sentence for the user.
class QORDocumentServices {
public:
  enum IfMissing { Fail, BeginEmpty };
  // Somebody else has saved the catalogue since it was opened.
  static constexpr HRESULT Outdated = static_cast<HRESULT>(0x80040001);

  static HRESULT OpenCatalog(const QORUnicodeString& path, IfMissing ifMissing, QORDocument** catalog,
                             QORUnicodeString& complaint);
  // Whole or not at all: a file that can't be replaced stays as it was. So does one that others have saved since the
  // catalogue was opened; the answer is `Outdated` then, and whoever opens it again has what they saved.
  static HRESULT SaveAs(QORDocument& catalog, const QORUnicodeString& path, QORUnicodeString& complaint);
  static HRESULT Remove(QORDocument& catalog);
};

// One holder of a catalogue, for as long as it lives.
class QOROpenCatalog {
public:
  QOROpenCatalog() = default;
  QOROpenCatalog(const QOROpenCatalog&) = delete;
  ~QOROpenCatalog() { Close(); }
  HRESULT Open(const QORUnicodeString& path, QORDocumentServices::IfMissing ifMissing, QORUnicodeString& complaint);
  void Close();
  // Both null while it isn't open.
  QORDocument* Document() const { return document_; }
  QORICatalogChapter_var Chapter() const;

private:
  QORDocument* document_ = nullptr;
};
