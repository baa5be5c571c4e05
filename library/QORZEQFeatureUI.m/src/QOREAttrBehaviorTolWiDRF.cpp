#include "annotation/Datum.h"
#include "component/Registration.h"
#include "model/AttrBehavior.h"

// A tolerance has one role that others may fill: that of its reference frame.
class QOREAttrBehaviorTolWiDRF : public QORIAttrBehavior {
public:
  HRESULT GetAllowedTypes(const QORUnicodeString* role, Alternatives& types) override {
    if (!role || *role != "ReferenceFrame") return E_FAIL;
    types = {{&QORIZEQReferenceFrame::InterfaceId}};
    return S_OK;
  }
};

QOR_EXTENSION(QOREAttrBehaviorTolWiDRF, "QORZEQToleranceWithDRF", QORIAttrBehavior)
