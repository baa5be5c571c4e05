#pragma once

#include "model/Document.h"

// The kind of the document that holds what was copied.
inline constexpr const char* QORClipboardKind = "QORClipboard";

// True for the clipboard's container and every feature in it; not for the objects that were copied.
inline int QORSpecIsClipSource(QORBaseUnknown* object) {
  QORDocument* const document = QORDocument::Of(object);
  return document && document->IsAKindOf(QORClipboardKind);
}
