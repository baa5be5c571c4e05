#include "services/SaidTwice.h"

#include <algorithm>

#include "component/Catalogues.h"
#include "dialog/Windows.h"

void QORTellIfSaidTwice(std::span<const QORIZEQ_var> made) {
  for (const std::string rule : {"ZEQRuleDimOtherLimits", "ZEQRuleSaidOnce"}) {
    const auto isViolatedBy = [&](const QORIZEQValidity_var& validity) {
      QORListValQORString violated;
      int status = 0;
      return validity && SUCCEEDED(validity->Check(&status, violated)) && violated.Locate(rule);
    };
    if (std::ranges::none_of(made, isViolatedBy)) continue;
    const auto text = [&](const char* key) { return QORMsgCatalog::BuildMessage("QORZEQRules", (rule + key).c_str()); };
    return void(QORDlgNotify::Show("InfoSaidTwice", QORDlgNfyInformation, text(".Help"), text(".Name")));
  }
}
