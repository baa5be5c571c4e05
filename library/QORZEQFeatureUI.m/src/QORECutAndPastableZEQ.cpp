#include "QORECutAndPastableZEQ.h"

#include "component/Registration.h"

QOR_EXTENSION(QORECutAndPastableZEQ,
              "QORZEQText QORZEQFlagNote QORZEQNoa QORZEQNonSemanticDatum QORZEQNonSemanticGDT QORZEQNonSemanticTarget "
              "QORZEQWeld QORZEQRoughness QORZEQDatum QORZEQTarget QORZEQToleranceWithoutDRF QORZEQToleranceWithDRF "
              "QORZEQRestrictedArea QORZEQBasicDim QORZEQCoordDim",
              QORICutAndPastable)
