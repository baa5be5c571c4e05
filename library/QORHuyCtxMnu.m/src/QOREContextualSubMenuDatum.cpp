/*
 * Builds a chain of entries that hangs on `Head`, which this object keeps; null means that there
 * is nothing to offer. The reorder entry comes first, and the display area submenu is linked
 * behind it.
 */
#include "QOREContextualMenuView.h"
#include "QORZEQMenuToolbox.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "workbench/Reordering.h"

using namespace QORZEQMenuToolbox;

// Datums, targets, captures and views can be put into another order; a view may have a display area.
class QOREContextualSubMenuDatum : public QORExtIContextualSubMenu {
public:
  QORCmdAccess* GetContextualSubMenu() override {
    constexpr const char* Reorder = "ZEQReorderObjects";
    Head.reset();
    QORListValQORISpecObject_var selected;
    for (const QORBaseUnknown_var& each : SelectedObjects()) selected.Append(each);
    // The list counts from 1, so this is the first selected object; the set of its father decides
    // for the whole selection.
    if (!selected.Size() || !QOREContextualMenuView::GetFatherSetFlag(selected[1])) return nullptr;

    Head = std::make_unique<QORCmdStarter>(Reorder);
    // Zero is the answer for a selection that can be reordered.
    MakeAvailableIf(Reorder, QORCommandAvailabilityToolbox::QORDbcReorderObjectCommandAvailable(selected) == 0);
    if (QORGetEnv("QOR_XOV_M52_Reframe_Area") && Is<QORIZEQView>(GetImpl())) AddDisplayArea();
    return Head.get();
  }

private:
  void AddDisplayArea() {
    std::unique_ptr<QORCmdContainer> subMenu = MakeSubMenu("DisplayArea");
    for (const char* entry : {"QORXOVCaptureDisplayAreaHdr", "QORXOVRemoveDisplayAreaHdr"}) {
      Add(*subMenu, entry);
      MakeAvailableIf(entry, true);
    }
    // The order becomes reorder entry, separator, submenu. `SetNext` takes raw pointers, hence the
    // `release`.
    Head->SetNext(new QORCmdSeparator("ZEQSeparator"));
    Head->GetNext()->SetNext(subMenu.release());
  }
};

QOR_EXTENSION(QOREContextualSubMenuDatum,
              "QORZEQDatum QORZEQNonSemanticDatum QORZEQNonSemanticTarget QORZEQTarget QORZEQCapture QORZEQView "
              "QORZEQExtractionView",
              QORIContextualSubMenu)
