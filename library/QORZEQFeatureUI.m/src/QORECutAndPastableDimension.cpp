#include "QORECutAndPastableAdapt.h"
#include "component/Registration.h"

class QORECutAndPastableDimension : public QORECutAndPastableAdapt {};

QOR_EXTENSION(QORECutAndPastableDimension, "QORZEQNonSemanticDimension QORZEQDimension QORZEQBasicDim",
              QORICutAndPastable)
