#include "QOREZEQ3DCustomHandleText.h"

#include "QORZEQAnnotManipAgent.h"
#include "QORZEQAnnotManipAgentToolbox.h"
#include "command/Headers.h"
#include "component/Registration.h"

QORCommand* QOREZEQ3DCustomHandleText::CreateAgent(QORBaseUnknown* annotation) {
  if (!Is<QORIDrwAnnotationComponent>(annotation)) return nullptr;
  const QORCommandHeader* rotate = QORCommandHeader::GetHeaderFromList("SelectRotate");
  const bool rotates = rotate && rotate->GetCmdState() == 1;
  return new QORZEQAnnotManipAgent(annotation,
                                   rotates ? QORZEQAnnotManipAgent::RotateMode : QORZEQAnnotManipAgent::MoveMode);
}

void QOREZEQ3DCustomHandleText::ReleaseAgent(QORCommand* agent) {
  QORZEQAnnotManipAgentToolbox::ReleaseManipAgent(agent);
}

QOR_CLASS(QOREZEQ3DCustomHandleText, QORBaseUnknown, QORI3DCustomHandle)
