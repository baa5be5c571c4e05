#include "command/Behaviours.h"
#include "component/Registration.h"

// A capture has no command that edits it: a double click enters it.
class QOREEditCapture : public QORExtIEdit {};

QOR_EXTENSION(QOREEditCapture, "QORZEQCapture", QORIEdit)
