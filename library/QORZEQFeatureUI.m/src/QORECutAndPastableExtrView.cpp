#include "QORZEQContainerCCP.h"
#include "component/Registration.h"

// Unlike the view that it is built on, an extraction view never refuses to go.
class QORECutAndPastableExtrView : public QORZEQContainerCCP {};

QOR_EXTENSION(QORECutAndPastableExtrView, "QORZEQExtractionView", QORICutAndPastable)
