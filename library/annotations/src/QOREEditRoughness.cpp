/*
 * Makes the creation command for roughness symbols serve their editing as well.
 */
#include "QORZEQCmdRoughnessCreation.h"
#include "QORZEQEditBy.h"
#include "component/Registration.h"

class QOREEditRoughness : public QORZEQEditBy<QORZEQCmdRoughnessCreation, QORIZEQRoughness> {};
QOR_EXTENSION(QOREEditRoughness, "QORZEQRoughness", QORIEdit)
