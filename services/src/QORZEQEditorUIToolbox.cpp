/*
 * Defines the toolbox's virtual destructor out of line, with the default behaviour.
 */
#include "QORZEQEditorUIToolbox.h"

QORZEQEditorUIToolbox::~QORZEQEditorUIToolbox() = default;
