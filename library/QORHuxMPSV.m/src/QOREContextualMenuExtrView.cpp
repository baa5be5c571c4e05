#include "QOREContextualMenuView.h"
#include "component/Registration.h"

// The contextual menu of an extraction view: it isn't activated, and takes no other support.
class QOREContextualMenuExtrView : public QOREContextualMenuView {
public:
  QOREContextualMenuExtrView()
      : QOREContextualMenuView({"QORXOVDisplayViewHdr", "ZEQSelectViewAnnot", "ZEQInvertNormal", "QORZEQCapMgt"}) {}

  HRESULT GetContextualMenu(QORCmdContainer*& menu) override {
    menu = &Menu;
    return Ask(GetImpl(), &QORIZEQView::GetSet) ? UpdateAvailability() : E_UNEXPECTED;
  }
};

QOR_EXTENSION(QOREContextualMenuExtrView, "QORZEQExtractionView", QORIContextualMenu)
