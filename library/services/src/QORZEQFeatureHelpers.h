#pragma once

// What the commands that work on the features of a part share.

#include "component/Handle.h"
#include "component/Strings.h"

class QORPathElement;

// What the user calls it: a surface that has no name of its own is called by its geometry.
QORUnicodeString QORZEQNameOf(QORBaseUnknown* object);
// Brings the object up to date, with whatever else has changed. Fails only for null.
HRESULT QORZEQUpdateObjectManagement(QORBaseUnknown* object);
// Whether it is a feature that lies on the clipboard.
bool QORZEQIsClipSource(QORBaseUnknown* object);
// Adds the wall of the hole at which the path ends. Fails for any other path, and for a hole without one such face.
HRESULT QORZEQAddHoleFaceToPath(QORPathElement* path);
