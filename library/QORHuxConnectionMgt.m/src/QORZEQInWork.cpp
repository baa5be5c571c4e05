#include "QORZEQInWork.h"

#include "command/Command.h"
#include "component/Catalogues.h"
#include "dialog/Windows.h"
#include "geometry/Product.h"
#include "model/Document.h"
#include "services/ContextServices.h"

bool QORZEQIsInWork(QORCommand& command, QORBaseUnknown* object) {
  const auto context = QORService<QORIZEQContextServices>();
  if (!context || SUCCEEDED(context->CheckActivation(object))) return true;
  if (const QORIAlias_var product = PrdGiveDocRootProduct(QORDocument::Of(object))) {
    const QORUnicodeString name = product->GetAlias();
    QORDlgNotify::Show("InfoNotInWork", QORDlgNfyInformation,
                       QORMsgCatalog::BuildMessage("QORZEQConnectionMgtCmd", "NotInWork", &name, 1),
                       command.FindResource("Title").value_or(""));
  }
  return false;
}
