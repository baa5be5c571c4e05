#include "services/SaidTwice.h"

#include <algorithm>

#include "component/Catalogues.h"
#include "dialog/Windows.h"

void QORTellIfSaidTwice(std::span<const QORIZEQ_var> made) {
  const std::string rule = "ZEQRuleSaidOnce";
  const auto isSaidTwice = [&](const QORIZEQValidity_var& validity) {
    QORListValQORString violated;
    int status = 0;
    return validity && SUCCEEDED(validity->Check(&status, violated)) && violated.Locate(rule);
  };
  if (std::ranges::none_of(made, isSaidTwice)) return;
  const auto text = [&](const char* key) { return QORMsgCatalog::BuildMessage("QORZEQRules", (rule + key).c_str()); };
  QORDlgNotify::Show("InfoSaidTwice", QORDlgNfyInformation, text(".Help"), text(".Name"));
}
