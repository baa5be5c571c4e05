#pragma once

// What marks the sets that are schemas, and the annotations that were made from one.

#include "model/Feature.h"

namespace host::zeq {

extern const Block SchemaBlock;
inline constexpr Attribute<QORUnicodeString> SchemaIdentifier{"SchemaIdentifier"};  // that of its template
inline constexpr Attribute<QORUnicodeString> SchemaFingerprint{
    "SchemaFingerprint"};  // of its contents, when it was made
inline constexpr LinkKey SchemaFeature{"SchemaFeature"};

extern const Block FromSchemaBlock;

}  // namespace host::zeq
