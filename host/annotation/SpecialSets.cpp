#include "annotation/SpecialSets.h"

#include "annotation/AnnotationStore.h"
#include "component/Registration.h"

namespace host::zeq {

const LateType ResultSetType{{.name = "QORZEQResultSet", .base = &SetType}};
const LateType LightSetType{{.name = "QORZEQLightSet", .base = &SetType}};

class ResultSetMarker : public FeatureView, public QORIXOVResultSet {};
QOR_EXTENSION(ResultSetMarker, "QORZEQResultSet", QORIXOVResultSet)

class LightSetMarker : public FeatureView, public QORIZEQLightSet {};
QOR_EXTENSION(LightSetMarker, "QORZEQLightSet", QORIZEQLightSet)

class EarlierSetMarker : public FeatureView, public QORIConvertEntity {};
QOR_EXTENSION(EarlierSetMarker, "QORElement", QORIConvertEntity)

}  // namespace host::zeq
