#pragma once

// Where the user works.

#include "model/Feature.h"
#include "model/Path.h"

class QORFrmEditor;

namespace host {

// Null while a product is in work, or nothing is open.
Feature* PartInWork();
// The path of the part or product in work, also while the user has entered something inside it, such as a capture.
QORPathElement PathOfProductInWork(const QORFrmEditor& editor);
// Of several instances that show the object, through the one in work. Empty when it has no path.
QORPathElement_var PathThroughWork(QORBaseUnknown* object);
// The root product of the document that is shown.
Feature* ProductShown();

}  // namespace host
