/*
 * Refills the menu on each request: earlier entries go out, reconnecting and captures come in, and
 * a diagnostic follows when it applies.
 */
#include "QORZEQLateTypes.h"
#include "QORZEQMenuEntries.h"
#include "QORZEQMenuToolbox.h"
#include "annotation/Annotation.h"
#include "command/Behaviours.h"
#include "component/Registration.h"

using namespace QORZEQMenuEntry;
using namespace QORZEQMenuToolbox;

// The contextual menu of constructed geometry.
class QOREContextualMenuZEQGeom : public QORExtIContextualMenu {
public:
  HRESULT GetContextualMenu(QORCmdContainer*& menu) override {
    menu = &Menu;
    // The diagnostic may be left over from the last selection, and nothing below would take it
    // out.
    Remove(Menu, {AssociatedGeometry, ManageCaptures, Diagnostic});
    AddSeparator(Menu);
    Add(AddSubMenu(Menu, AssociatedGeometry, AssociatedGeometryTitle), Reconnect);
    Add(Menu, ManageCaptures);
    // The diagnostic concerns one object, so a selection of several gets none.
    if (const auto selected = SelectedObjects(); selected.size() == 1 && HasDiagnostic(selected.front()))
      Add(Menu, Diagnostic);
    return S_OK;
  }

private:
  // Geometry that nobody has judged has none.
  static bool HasDiagnostic(QORBaseUnknown* geometry) {
    const int state = ValidityOf(geometry).value_or(0);
    return state != 0 && state != QORZEQValid;
  }
};

QOR_EXTENSION(QOREContextualMenuZEQGeom, QOR_CONSTRUCTED_GEOMETRY, QORIContextualMenu)
