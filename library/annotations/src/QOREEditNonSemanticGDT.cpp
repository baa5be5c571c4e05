/*
 * Connects the editing of a non-semantic geometric tolerance with its creation command.
 */
#include "QORZEQCmdNonSemanticGDTCreation.h"
#include "QORZEQEditBy.h"
#include "component/Registration.h"

class QOREEditNonSemanticGDT : public QORZEQEditBy<QORZEQCmdNonSemanticGDTCreation, QORIZEQGeometricTolerance> {};
QOR_EXTENSION(QOREEditNonSemanticGDT, "QORZEQNonSemanticGDT", QORIEdit)
