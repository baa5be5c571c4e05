/*
 * Registers the two agent classes, which are defined in the header.
 */
#include "services/AnnotationAgents.h"

#include "component/Registration.h"

QOR_CLASS(QORPathElementAgentForXOV, QORPathElementAgent)
QOR_CLASS(QORDbcIndicationAgent, QORIndicationAgent)
