/*
 * Lets the creation command for datum targets also edit non-semantic ones.
 */
#include "QORZEQCmdTargetCreation.h"
#include "QORZEQEditBy.h"
#include "component/Registration.h"

class QOREEditNonSemanticTarget : public QORZEQEditBy<QORZEQCmdTargetCreation, QORIZEQDatumTarget> {};
QOR_EXTENSION(QOREEditNonSemanticTarget, "QORZEQNonSemanticTarget", QORIEdit)
