#include "QOREZEQSelectMove3DText.h"
#include "component/Registration.h"

// The label of a capture moves and turns as a text does.
class QORESelectMove3DCapture : public QOREZEQSelectMove3DText {};

QOR_EXTENSION(QORESelectMove3DCapture, "QORZEQCapture", QORI3DCompassSnap, QORISelectMove3D, QORIAsmSelectMove3D)
