/*
 * Shows the relatives of a picked object in a panel with two lists. Picking the object leads to
 * the second state and opens the panel, where AddList asks the object for its parents and then for
 * its children. Each list keeps its own features, so that a chosen row can be turned back into a
 * path and put into the selection.
 */
#include <set>

#include "command/Application.h"
#include "component/Registration.h"
#include "dialog/ListControls.h"
#include "dialog/Panel.h"
#include "model/Feature.h"
#include "model/StructureAnalyse.h"

// Lists what the picked object depends on and what depends on it. A line that is chosen becomes the selection.
class QORParentsChildrenCmd : public QORStateCommand {
public:
  QORParentsChildrenCmd() : QORStateCommand("QORParentsChildrenCmd") {}

  HRESULT BuildGraph() override {
    object_ = new QORPathElementAgent("Object", QORIStructureAnalyse::InterfaceName);
    AddCSOClient(object_);
    QORDialogState* first = GetInitialState("SelectObject");
    QORDialogState* second = AddDialogState("PanelState");
    first->AddDialogAgent(object_);
    AddTransition(first, second, IsOutputSetCondition(object_), Action(&QORParentsChildrenCmd::Open));
    dialog_.EndsCommandIn({second});
    return S_OK;
  }

private:
  void Open() {
    dialog_ = new QORDlgDialog(QORMainWindow(), "ParentsChildren", QORDlgWndOnlyClose);
    dialog_->SetTitle(FindResource("Title").value_or(""));
    AddList("Parents", &QORIStructureAnalyse::GetParents);
    AddList("Children", &QORIStructureAnalyse::GetChildren);
    dialog_->SetVisibility(QORDlgShow);
  }

  // The member pointer selects the question, so both lists share the code that fills them and
  // reacts to them.
  void AddList(const char* name, void (QORIStructureAnalyse::*relatives)(QORListValQORBaseUnknown_var&)) {
    QORListValQORBaseUnknown_var found;
    (QORIStructureAnalyse_var(object_->GetElementValue()).Get()->*relatives)(found);
    auto* list = new QORDlgSelectorList(dialog_, name);
    list->SetTitle(FindResource(std::string(name) + ".Title").value_or(name));
    // Only guards against duplicates; the order comes from lines. If A, B and A are found, the
    // list shows A and B. Objects that are no features are left out.
    std::set<host::Feature*> seen;
    host::Features lines;
    for (QORBaseUnknown* object : found)
      if (host::Feature* each = host::Feature::Of(object); each && seen.insert(each).second) lines.push_back(each);
    for (const host::Feature* each : lines) list->SetLine(each->DisplayName());
    // A row number is used as an index into lines, so the rows must be added in exactly that
    // order. The callback runs after this method has returned and therefore holds its own copy of
    // lines.
    AddAnalyseNotificationCB(list, list->GetListSelectNotification(), [this, list, lines](auto...) {
      QORSO chosen;
      for (const int row : list->GetSelectedRows())
        if (const QORPathElement_var path = QORPathOf(lines[row], object_->GetValue())) chosen.AddElement(path);
      GetEditor()->GetCSO()->Replace(chosen);
    });
  }

  QOROwned<QORPathElementAgent> object_;
  host::Panel<QORDlgDialog> dialog_{*this};
};

QOR_COMMAND(QORParentsChildrenCmd, QORStateCommand)
