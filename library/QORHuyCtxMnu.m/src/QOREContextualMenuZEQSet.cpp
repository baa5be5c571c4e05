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

// The contextual menu of an annotation set. It is built once; each click looks after the upgrade entry.
class QOREContextualMenuZEQSet : public QORExtIContextualMenu {
public:
  QOREContextualMenuZEQSet() {
    Menu.AddChild(new QORCmdStarter("UpdateCSOHeader"), "OpenProperty");
    AddSeparator(Menu);
  }

  HRESULT GetContextualMenu(QORCmdContainer*& menu) override {
    menu = &Menu;
    if (!built_) Build();
    RefreshUpgrade();
    return S_OK;
  }

private:
  // An undo makes the set an old one again, and brings the entry back.
  void RefreshUpgrade() {
    const std::optional<bool> outdated = IsSelectedSetOutdated();
    if (outdated == false) Menu.RemoveChild(Upgrade);
    if (outdated == true && !Menu.GetChild(Upgrade) && IsHeaderAvailable(Upgrade))
      Menu.AddChild(new QORCmdStarter(Upgrade), "ZEQSeparator");
    if (Menu.GetChild(Upgrade)) MakeAvailableIf(Upgrade, outdated.has_value());
  }

  void Build() {
    if (!HasHeader(CreateView)) return;
    Add(AddSubMenu(Menu, "ZEQViews"), CreateView);
    Add(Menu, QORZEQMenuEntry::SwitchSet);
    built_ = true;
  }

  bool built_ = false;
};

QOR_EXTENSION(QOREContextualMenuZEQSet, "QORZEQSet", QORIContextualMenu)
