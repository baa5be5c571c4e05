/*
 * Takes a TTRS from the current selection, opens the datum command on it with the annotation found
 * on the first selected path, and then asks for its own destruction.
 */
#include "QORZEQCmdDatumSimpleCreation.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "services/TTRSAgent.h"

// Starts the datum command on the selection, as the advisor does.
class QORZEQDatumStandIn : public QORCommand {
public:
  int Activate(QORCommand*, QORNotification*) override {
    const QOROwned<QORZEQTTRSAgent> agent = new QORZEQTTRSAgent(0);
    QORITTRS_var support;
    const QORCSO* selection = GetEditor()->GetCSO();
    if (FAILED(agent->GetTTRS(selection, support.Out()))) return 0;
    // A support in the profile role gets the ProfileDatum mode; any other gets 0.
    const int mode = RoleOf(support) == QORRoleProfile ? QORZEQCmdDatumSimpleCreation::ProfileDatum : 0;
    new QORZEQCmdDatumSimpleCreation(support, selection->PathAt(0)->Find<QORIZEQ>(), &mode, QORCommandModeExclusive);
    RequestDelayedDestruction();
    return 0;
  }
};

QOR_COMMAND(QORZEQDatumStandIn, QORCommand)
