#include "drafting/DimensionSuccessor.h"

#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"

namespace host {

class DimensionSuccessorView : public FeatureView, public QORIDrwDimSuccessor {
public:
  HRESULT TakeOverFrom(QORIDrwDimDimension* object) override {
    const Feature* former = DimensionDrawingBehind(object);
    if (!former || Self().IsNull()) return E_FAIL;
    for (const PartKey& key : dim::Ends)
      if (Self().Get(key) && former->Get(key))
        Self().Get(key)->Set(dimend::Place, former->Get(key)->Get(dimend::Place));
    Self().Set(dim::Designation, former->Get(dim::Designation));
    Self().Set(dim::Requirement, former->Get(dim::Requirement));
    Self().Set(dim::OriginEnd, former->Get(dim::OriginEnd));
    // Else the next update would take the changed measure for geometry that has moved, and shift the value.
    if (const std::optional<DimensionFigure> figure = FigureOf(Self())) {
      Self().Set(dim::LastValue, figure->value);
      Self().Set(dim::LastMiddle, figure->middle);
    }
    return S_OK;
  }
};
QOR_EXTENSION(DimensionSuccessorView, "QORDrawingDimension", QORIDrwDimSuccessor)

}  // namespace host
