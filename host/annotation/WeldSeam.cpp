#include "annotation/WeldSeam.h"

#include "annotation/Annotation.h"
#include "annotation/AnnotationStore.h"
#include "component/Registration.h"
#include "component/Text.h"

namespace host {

const LateType WeldSeamType{
    {.name = "WeldSeam", .base = &MakerType, .keys = {&seam::Edge, &seam::Annotations, &seam::Type, &seam::Objection}}};

class WeldSeamView : public FeatureView, public QORIZEQAnnotationOwner {
public:
  HRESULT GetOwnedAnnotations(QORIZEQList** annotations) override {
    return zeq::GiveList(annotations, Self().Items(seam::Annotations));
  }

  HRESULT GetMessagePrefix(const char* actionKey, QORUnicodeString* prefix) override {
    const std::string action = actionKey ? actionKey : "";
    return action == "Delete" || action == "Reconnect" ? GiveValue(prefix, QORUnicodeString("Weld" + action)) : E_FAIL;
  }

  bool IsEditionAllowed(QORBaseUnknown*, QORUnicodeString* message) override {
    if (!Self().Find(seam::Objection)) return true;
    GiveValue(message, Self().Get(seam::Objection));
    return false;
  }

  HRESULT GetWeldType(int* type) override { return GiveValue(type, Self().Get(seam::Type)); }
};
QOR_EXTENSION(WeldSeamView, "WeldSeam", QORIZEQAnnotationOwner)

}  // namespace host
