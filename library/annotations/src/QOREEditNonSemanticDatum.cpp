/*
 * Editing a non-semantic datum goes through the command that creates datums.
 */
#include "QORZEQCmdDatumCreation.h"
#include "QORZEQEditBy.h"
#include "component/Registration.h"

class QOREEditNonSemanticDatum : public QORZEQEditBy<QORZEQCmdDatumCreation, QORIZEQDatum> {};
QOR_EXTENSION(QOREEditNonSemanticDatum, "QORZEQNonSemanticDatum", QORIEdit)
