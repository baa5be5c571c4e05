/*
 * Starts a manipulator agent on an annotation and gives it up by requesting delayed destruction.
 */
#include "QORZEQAnnotManipAgentToolbox.h"

#include "component/Log.h"
#include "visual/Manipulator.h"

QORCommand* QORZEQAnnotManipAgentToolbox::CreateManipAgent(QORBaseUnknown* annotation) {
  return QORAssertPointer(annotation) ? new QORManipulatorAgent("AnnotManipAgent", annotation) : nullptr;
}

void QORZEQAnnotManipAgentToolbox::ReleaseManipAgent(QORBaseUnknown* object) {
  if (!object) return;
  // An object of another type fails the assertion and is left alone.
  if (auto* agent = dynamic_cast<QORManipulatorAgent*>(object); QORAssertPointer(agent))
    agent->RequestDelayedDestruction();
}
