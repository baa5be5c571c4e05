#include "QORZEQCmdNoaInstantiation.h"
#include "component/Registration.h"
#include "workbench/CatalogBrowser.h"

// A note with attributes that the user takes from a catalogue starts the command that places its instance.
class QORECatalogInstantiationZEQ : public QORICatalogInstantiation {
public:
  HRESULT Instantiate(QORBaseUnknown* description, QORBaseUnknown* editor) override {
    const QORIZEQNoa_var reference = this;
    if (!description || !editor || !reference) return E_FAIL;
    new QORZEQCmdNoaInstantiation(reference);
    return S_OK;
  }
};

QOR_EXTENSION(QORECatalogInstantiationZEQ, "QORZEQNoa", QORICatalogInstantiation)
