/*
 * Runs a change as one titled act, keeps it only if it returned normally, and then updates what
 * changed.
 */
#include "player/verbs/ModelChange.h"

#include "command/Engine.h"
#include "component/Errors.h"
#include "component/Refusal.h"
#include "model/Attempt.h"
#include "model/Feature.h"
#include "model/Settling.h"

namespace player {

using namespace host;

void ChangeModel(const std::string& title, const std::function<void()>& change) {
  TheEngine().ActAsVisitor(title, [&] {
    const FullUpdate full;
    try {
      QORAttempt attempt;
      change();
      attempt.KeepIf(S_OK);
    } catch (const QORError& error) {
      // The attempt has gone out of scope here, so the change is taken back before the refusal.
      throw Refusal(error.GetNLSMessage().Utf8());
    }
    TheEngine().Act(Feature::UpdateChanged);
  });
}

}  // namespace player
