#pragma once

class QORBaseUnknown;
class QORCommand;

// Only what belongs to the part or product in work can be given other geometry. For anything else the user is told
// which one has to be in work.
bool QORZEQIsInWork(QORCommand& command, QORBaseUnknown* object);
