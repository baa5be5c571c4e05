#include "model/ModificationLog.h"

#include "component/Log.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "model/Feature.h"

namespace host {

// This host has no data management, so the session's log takes the notes.
class ModificationLog : public QORIPDMLog {
public:
  HRESULT LogModification(QORBaseUnknown* root, int kind, const QORUnicodeString& text) override {
    const Feature* feature = Feature::Of(root);
    if (feature) Log::Write(Log::Level::Trace, Concat("Change ", kind, " of ", feature->DisplayName(), " ", text));
    return OkIf(feature);
  }
};
QOR_EXTENSION(ModificationLog, "QORDocument", QORIPDMLog)

}  // namespace host
