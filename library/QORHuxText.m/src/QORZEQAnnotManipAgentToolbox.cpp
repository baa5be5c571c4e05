/*
 * Creates an annotation's manipulation agent and ends it, model callback first, then by delayed
 * destruction.
 */
#include "QORZEQAnnotManipAgentToolbox.h"

#include "QORZEQAnnotManipAgent.h"
#include "component/Log.h"

QORCommand* QORZEQAnnotManipAgentToolbox::CreateManipAgent(QORBaseUnknown* annotation) {
  if (!QORAssertPointer(annotation)) return nullptr;
  return new QORZEQAnnotManipAgent(annotation, QORZEQAnnotManipAgent::CommandMode);
}

void QORZEQAnnotManipAgentToolbox::ReleaseManipAgent(QORBaseUnknown* object) {
  auto* agent = dynamic_cast<QORZEQAnnotManipAgent*>(object);
  // Null leaves before the assertion, so only an object of another type trips it.
  if (!object || !QORAssertPointer(agent)) return;
  agent->RemoveModelEventsCallback();
  agent->RequestDelayedDestruction();
}
