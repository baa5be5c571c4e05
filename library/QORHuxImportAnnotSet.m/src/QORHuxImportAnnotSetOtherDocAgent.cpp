/*
 * Names the command to run in the other window and keeps the part that this command asks for
 * through GetPart.
 */
#include "QORHuxImportAnnotSetOtherDocAgent.h"

#include "component/Registration.h"

QORHuxImportAnnotSetOtherDocAgent::QORHuxImportAnnotSetOtherDocAgent(QORIPrtPart* part)
    : QOROtherDocumentAgent("QORHuxImportAnnotSetOtherDocAgent", "QORHuxImportAnnotSetMultiDocCmd"), part_(part) {}

QOR_CLASS(QORHuxImportAnnotSetOtherDocAgent, QOROtherDocumentAgent)
