/*
 * Editing a flag note runs the same command that creates one.
 */
#include "QORZEQCmdFlagNoteCreation.h"
#include "QORZEQEditBy.h"
#include "component/Registration.h"

class QOREEditFlagNote : public QORZEQEditBy<QORZEQCmdFlagNoteCreation, QORIZEQFlagNote> {};
QOR_EXTENSION(QOREEditFlagNote, "QORZEQFlagNote", QORIEdit)
