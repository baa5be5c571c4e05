#pragma once

// What the commands that work on the features of a part share.

#include "component/Handle.h"

class QORPathElement;

// Brings the object up to date, with whatever else has changed. Fails only for null.
HRESULT QORZEQUpdateObjectManagement(QORBaseUnknown* object);
// Whether it is a feature that lies on the clipboard.
bool QORZEQIsClipSource(QORBaseUnknown* object);
// Adds the wall of the hole at which the path ends. Fails for any other path, and for a hole without one such face.
HRESULT QORZEQAddHoleFaceToPath(QORPathElement* path);
