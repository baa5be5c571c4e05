#include "command/SelectMove.h"
#include "component/Registration.h"
#include "model/Path.h"

// What moves is the picked capture itself, not the part that holds it.
class QORESelectMoveSelectorZEQCapture : public QORISelectMoveSelector {
public:
  HRESULT GetObjectToMove(QORPathElement* path, QORBaseUnknown** object) override {
    return path && path->GetLeaf() ? GiveValue(object, path->GetLeaf()) : E_FAIL;
  }
};

QOR_EXTENSION(QORESelectMoveSelectorZEQCapture, "QORZEQCapture", QORISelectMoveSelector)
