#include "command/Command.h"
#include "command/Decline.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "services/GroupServices.h"

// Groups the selected annotations without asking how.
class QORZEQCmdAddAutoGroupZEQ : public QORCommand {
public:
  QORZEQCmdAddAutoGroupZEQ() : QORCommand(nullptr, "QORZEQCmdAddAutoGroupZEQ") {}

  int Activate(QORCommand*, QORNotification*) override {
    const auto services = QORService<QORIXOVGroupServices>();
    if (!services || !GetEditor()) return 0;
    const QORIZEQList_var collection = QORCreateQORIZEQList();
    for (const QORPathElement_var& path : GetEditor()->GetCSO()->Paths())
      if (const QORIZEQ_var annotation = path->Find<QORIDrwAnnotation>()) collection->Append(annotation);
    QORIZEQList_var group;
    if (FAILED(services->GroupCollection(collection, group.Out())) || FAILED(services->CreateGroup(group)))
      QORDecline(*this, "NoGroup");
    return 0;
  }
};

QOR_COMMAND(QORZEQCmdAddAutoGroupZEQ, QORCommand)
