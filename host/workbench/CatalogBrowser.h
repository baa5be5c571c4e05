#pragma once

#include "dialog/ListControls.h"
#include "dialog/Windows.h"
#include "model/CatalogDocument.h"

// Shows what a description stands for.
class QORCuiDescriptionPreviewFrame : public QORDlgFrame {
public:
  QORCuiDescriptionPreviewFrame(QORDialog* parent, const char* name) : QORDlgFrame(parent, name) {}
  void SetDescription(QORICatalogDescription* description);

private:
  QORDlgEditor* const picture_ = new QORDlgEditor(this, "Picture", QORDlgEdtMultiline | QORDlgEdtReadOnly);
};

// Lists the components of the catalogues that are open. OK ends it with a choice, Cancel and the close box without.
class QORCatalogBrowser : public QORDlgDialog {
public:
  explicit QORCatalogBrowser(QORDialog* parent);
  // Empty without a choice.
  QORICatalogDescription_var GetSelectedDescription() const;

private:
  void List(QORICatalogFamily& family);

  QORDlgSelectorList* const list_ = new QORDlgSelectorList(this, "Components");
  std::vector<QORICatalogDescription_var> descriptions_;
};

// Answered by editors.
QOR_HANDLE(QORICatalogBrowserFactory)
class QORICatalogBrowserFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICatalogBrowserFactory, QORBaseUnknown)
  // The browser belongs to the parent, and is hidden until the caller shows it.
  virtual QORCatalogBrowser* CreateBrowser(QORDialog* parent) = 0;
};

// Asked of a component that the user takes from a catalogue into the document of the editor.
QOR_HANDLE(QORICatalogInstantiation)
class QORICatalogInstantiation : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICatalogInstantiation, QORBaseUnknown)
  // On success a command runs by itself.
  virtual HRESULT Instantiate(QORBaseUnknown* description, QORBaseUnknown* editor) = 0;
};
