/*
 * Answers for a dimension from its feature: the modes it has, those its type permits, and whether
 * it may become a diameter. A new representation is checked against the same list that
 * GetPossibleModes hands out, so what a caller is offered and what is accepted stay the same.
 */
#include "drafting/DimensionModel.h"

#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "model/Archive.h"

namespace host {
namespace {

using dim::Representation;
const UndeclaredKeys archivedModel{&Representation};

}  // namespace

class DimensionModelView : public FeatureView, public QORIDrwDimDimensionMdl {
public:
  HRESULT GetModes(int* measuring, int* representation) override {
    return SUCCEEDED(GiveValue(measuring, Self().Get(dim::Mode))) ? GiveValue(representation, RepresentationOf(Self()))
                                                                  : E_FAIL;
  }

  HRESULT GetPossibleModes(QORRawCollint& measuring, QORRawCollint& representation) override {
    // Both lists are written over, whatever the caller had in them. A type that no branch below
    // names keeps the automatic mode and no representation.
    measuring = {QORDrwDimAutomatic};
    representation.RemoveAll();
    // Has to come before the test for Measure::Length: a dimension of type QORDrwDimLength gets
    // the horizontal and vertical modes here, and no representations.
    if (MeasureOf(Self()) == Measure::Distance || Self().Get(dim::Type) == QORDrwDimLength) {
      measuring = {QORDrwDimAutomatic, QORDrwDimHorizontal, QORDrwDimVertical, QORDrwDimTrueDimension};
    } else if (MeasureOf(Self()) == Measure::Length) {
      measuring = {QORDrwDimAutomatic, QORDrwDimTrueDimension};
      representation = {QORDrwDimRepOffset, QORDrwDimRepParallel, QORDrwDimRepLinear, QORDrwDimRepHorizontal,
                        QORDrwDimRepVertical};
    }
    return OkIf(!Self().IsNull());
  }

  HRESULT SetRepresentationMode(int mode) override {
    QORRawCollint measuring, possible;
    // The list is empty for all but the length of a curve, so any mode fails there.
    // QORDrwDimRepIsometric is never in it.
    if (FAILED(GetPossibleModes(measuring, possible)) || !possible.Locate(mode)) return E_FAIL;
    Self().Set(Representation, mode);
    return S_OK;
  }

  bool IsWithoutSectors() override { return MeasureOf(Self()) != Measure::Angle; }

  bool CanBecomeDiameter() override {
    return MeasureOf(Self()) == Measure::Radius && Self().Get(dim::Type) != QORDrwDimRadiusFillet &&
           Self().Get(dim::SymbolBefore) != "CR";
  }

  HRESULT Update() override {
    // Measured before it is announced, so that listeners find the new state.
    Self().Update();
    Self().Announce(Change::Modified);
    return OkIf(!Self().IsNull());
  }
};
QOR_EXTENSION(DimensionModelView, "QORDrawingDimension", QORIDrwDimDimensionMdl)

}  // namespace host
