#include "annotation/SchemaStore.h"

namespace host::zeq {

const Block SchemaBlock{"Schema", {&SchemaIdentifier, &SchemaFingerprint, &SchemaFeature}};
const Block FromSchemaBlock{"FromSchema", {}};

}  // namespace host::zeq
