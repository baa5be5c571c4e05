/*
 * Has an existing Noa edited by its creation command.
 */
#include "QORZEQCmdNoaCreation.h"
#include "QORZEQEditBy.h"
#include "component/Registration.h"

class QOREEditNoa : public QORZEQEditBy<QORZEQCmdNoaCreation, QORIZEQNoa> {};
QOR_EXTENSION(QOREEditNoa, "QORZEQNoa", QORIEdit)
