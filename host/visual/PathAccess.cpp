#include "visual/PathAccess.h"

#include "command/Editor.h"
#include "component/Registration.h"
#include "geometry/ElementStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {

class PathAccessView : public FeatureView, public QORIPathAccess {
public:
  HRESULT GetPath(QORPathElement** path) override {
    Feature* shown = Self().Is(RGEType) ? Self().Get(RGEElement) : &Self();
    const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    const QORPathElement inWork = editor ? editor->GetUIActiveObject() : QORPathElement();
    const QORPathElement_var throughInWork = QORPathOf(shown, &inWork);
    return Give(path, throughInWork ? throughInWork : QORPathOf(shown));
  }
};
QOR_EXTENSION(PathAccessView, "QORFeature", QORIPathAccess)

}  // namespace host
