#include "command/Behaviours.h"
#include "component/Registration.h"

// The curve of a dimension has nothing to edit: a double-click opens nothing.
class QOREEditZEQCurve : public QORExtIEdit {};

QOR_EXTENSION(QOREEditZEQCurve, "ZEQCurve", QORIEdit)
