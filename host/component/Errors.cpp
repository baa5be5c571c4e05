#include "component/Errors.h"

#include "component/Catalogues.h"
#include "component/Lists.h"
#include "component/Log.h"
#include "component/Text.h"

namespace {

// Faults of the caller are logged where they are raised, so that a guard can't hide them.
[[noreturn]] void RaiseFault(const std::string& text) {
  QORSysLogError(text.c_str());
  throw QORError(text);
}

}  // namespace

QORError::QORError(const char* messageId, const char* catalogue)
    : text_(QORMsgCatalog::BuildMessage(catalogue, messageId, nullptr, 0, messageId)) {}

void QORError::Flush() const { host::Log::Write(host::Log::Level::Trace, host::Concat("Flushed: ", text_)); }

void QORRaiseNullHandle() { RaiseFault("An empty handle was used as an object"); }

void QORRaiseOutOfRange(int position, int size) {
  RaiseFault(host::Concat("Position ", position, " was asked of a list of ", size));
}
