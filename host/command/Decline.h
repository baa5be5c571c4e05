#pragma once

class QORCommand;

// Tells the user why the command doesn't do what was asked: shows its text of that key in a box of that name.
void QORDecline(QORCommand& command, const char* key);
