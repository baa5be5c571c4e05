/*
 * Builds two types of the earlier generation on the present set and TTRS types.
 */
#include "annotation/EarlierGeneration.h"

#include "annotation/AnnotationStore.h"
#include "ttrs/TTRSStore.h"

namespace host::earlier {

const LateType SetType{{.name = "QORElement", .base = &zeq::SetType}};
const LateType TargetSupportType{{.name = "QORTTRSTarget", .base = &TTRSType}};

}  // namespace host::earlier
