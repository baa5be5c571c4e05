#pragma once

// A part may be shown in several instances, and the user may reach it in another than the one in work.

#include "command/Command.h"
#include "model/Path.h"

// While the command lives, what lies in the part at the end of the path is seen there.
void QORNoteWhereSeen(QORCommand& command, const QORPathElement& path);
// From the coordinates of the object's document to those of the product shown: through the instance in which the
// running command met it, else that in which it is selected, else the one in work.
QORMathTransformation QORPlacementWhereSeen(QORBaseUnknown* object);
// Whether the path reaches the object's document in that same instance. Two instances are apart, and their document
// doesn't know how far: nothing can be measured or built between them.
bool QORIsSeenBeside(QORBaseUnknown* object, const QORPathElement& path);
// The path to the instance in which the running command has met the object's document; empty when there is none.
QORPathElement_var QORContextWhereSeen(QORBaseUnknown* object);
