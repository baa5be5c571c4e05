/*
 * Welds are edited with the command that creates them.
 */
#include "QORZEQCmdWeldCreation.h"
#include "QORZEQEditBy.h"
#include "component/Registration.h"

class QOREEditWeld : public QORZEQEditBy<QORZEQCmdWeldCreation, QORIZEQWeld> {};
QOR_EXTENSION(QOREEditWeld, "QORZEQWeld", QORIEdit)
