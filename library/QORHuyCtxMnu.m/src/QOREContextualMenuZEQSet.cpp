#include "QORZEQMenuEntries.h"
#include "QORZEQMenuToolbox.h"
#include "annotation/Set.h"
#include "command/Behaviours.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "ttrs/Versioning.h"

using namespace QORZEQMenuToolbox;

namespace {

constexpr const char* Upgrade = "ZEQUpgradeSet";
constexpr const char* CreateView = "QORXOVViewCreationHdr";

// Nothing unless the selection is a single object of a set that can be upgraded.
std::optional<bool> IsSelectedSetOutdated() {
  const QORPathElement* path = SelectionSize() == 1 ? QORFrmEditor::GetCurrentEditor()->GetCSO()->PathAt(0) : nullptr;
  const QORIXOVSet_var set = path ? path->Find<QORIXOVSet>() : nullptr;
  const QORITTRSVersionningServices_var versions = CreateQORITTRSVersionningServices();
  int state = 0, version = 0, marker = 0;
  if (!set || FAILED(set->GetState(&state)) || state != QORIXOVSet::UpgradableState) return std::nullopt;
  if (!versions || FAILED(versions->GetVersion(set, version, marker))) return std::nullopt;
  return QORITTRSVersionningServices::NeedsMigration(version, marker);
}

}  // namespace

// The contextual menu of an annotation set. It is built once; later clicks only look after the upgrade entry.
class QOREContextualMenuZEQSet : public QORExtIContextualMenu {
public:
  QOREContextualMenuZEQSet() { Menu.AddChild(new QORCmdStarter("UpdateCSOHeader"), "OpenProperty"); }

  HRESULT GetContextualMenu(QORCmdContainer*& menu) override {
    menu = &Menu;
    const std::optional<bool> outdated = IsSelectedSetOutdated();
    if (!built_) Build(outdated.value_or(false));
    if (outdated == false) Menu.RemoveChild(Upgrade);
    if (Menu.GetChild(Upgrade)) MakeAvailableIf(Upgrade, outdated.has_value());
    return S_OK;
  }

private:
  void Build(bool outdated) {
    Menu.RemoveChild(Upgrade);
    AddSeparator(Menu);
    if (outdated && IsHeaderAvailable(Upgrade)) Add(Menu, Upgrade);
    if (!HasHeader(CreateView)) return;
    Add(AddSubMenu(Menu, "ZEQViews"), CreateView);
    Add(Menu, QORZEQMenuEntry::SwitchSet);
    built_ = true;
  }

  bool built_ = false;
};

QOR_EXTENSION(QOREContextualMenuZEQSet, "QORZEQSet", QORIContextualMenu)
