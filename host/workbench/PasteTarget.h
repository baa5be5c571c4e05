#pragma once

#include "model/CutAndPaste.h"

namespace host {

struct PasteTarget {
  QORDocument& document;
  QORICutAndPastable::Destinations destinations;
  bool isOrigin;  // the document from which was copied
};

}  // namespace host
