/*
 * Migrates the elements under the supports of one selected set, then writes a marker beside its
 * version. A selection through the agent starts the work, which goes from the set to its TTRS
 * list, from there to the elements, and to those among them that can migrate. The marker comes
 * last, so it goes only onto a set whose elements were gone through or needed nothing.
 */
#include "annotation/Set.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"
#include "services/TTRSServices.h"
#include "ttrs/Versioning.h"

namespace {

void Migrate(QORBaseUnknown* element) {
  const QORIMigrateRGE_var old = element;
  if (!old) return;
  old->Migrate();
  if (const QORISpecObject_var feature = element) feature->SetUpToDate(0);
}

// False when it could not run.
bool MigrateElementsOf(QORIXOVSet* set) {
  const QORITTRSList_var supports = Ask(set, &QORIXOVSet::GetTTRSList);
  if (!supports) return false;
  const auto services = QORService<QORIZEQTTRSServices>();
  for (QORBaseUnknown* ttrs : ItemsOf(supports)) {
    // Looked at inside the loop, so a set without supports counts as migrated even where the
    // service is missing.
    if (!services) return false;
    QORIUnknownList_var elements;
    services->GetElements(ttrs, QORIZEQTTRSServices::RGE, elements.Out());
    for (QORBaseUnknown* element : ItemsOf(elements)) Migrate(element);
  }
  return true;
}

}  // namespace

// Brings a set that an earlier version has stored up to the present model.
class QORZEQCmdUpgradeSet : public QORStateCommand {
public:
  QORZEQCmdUpgradeSet() : QORStateCommand("ZEQUpgradeSet") {}
  HRESULT BuildGraph() override;

private:
  void ActUpgrade();

  QOROwned<QORPathElementAgent> agent_;
};

HRESULT QORZEQCmdUpgradeSet::BuildGraph() {
  agent_ = new QORPathElementAgent("AgentZEQSet", QORIXOVSet::InterfaceName, QORAgentList);
  AddCSOClient(agent_);
  QORDialogState* state = GetInitialState("ZEQUpgradeSet");
  On(agent_, state, nullptr, &QORZEQCmdUpgradeSet::ActUpgrade);
  return S_OK;
}

void QORZEQCmdUpgradeSet::ActUpgrade() {
  const QORIXOVSet_var set = agent_->GetListOfValues()->GetSize() == 1 ? agent_->GetElementValue() : nullptr;
  int state = 0;
  if (!set || FAILED(set->GetState(&state)) || state != QORIXOVSet::UpgradableState) return;
  const QORITTRSVersionningServices_var versions = CreateQORITTRSVersionningServices();
  if (!versions) return;

  int version = 0, marker = 0;
  versions->GetVersion(set, version, marker);
  // The version that was read is written back unchanged, and only the marker is new. When the
  // migration can't run nothing is written, so the set can be upgraded another time.
  const bool needsMigration = QORITTRSVersionningServices::NeedsMigration(version, marker);
  // A set that bears the marker is never looked at again.
  if (!needsMigration || MigrateElementsOf(set))
    versions->SetVersion(set, version, QORITTRSVersionningServices::UpgradedMarker);
}

QOR_COMMAND(QORZEQCmdUpgradeSet, QORStateCommand)
