#include "annotation/MemberView.h"
#include "annotation/Tolerance.h"
#include "annotation/Tolerances.h"
#include "component/Registration.h"
#include "parameters/ParameterStore.h"

namespace host::zeq {

// Interfaces speak millimetres; parameters hold metres.
class ToleranceLengthsView : public MemberView {
protected:
  HRESULT WriteLength(const PartKey& key, double millimetres) const {
    return std::isfinite(millimetres) ? Modify([&] { SetLength(Self(), key, millimetres * MetresPerMillimetre); })
                                      : E_FAIL;
  }
  HRESULT ReadLength(const PartKey& key, double* millimetres) const {
    return Answer(millimetres, MillimetresOf(Self().Get(key)));
  }
};

class GeometricToleranceMark : public FeatureView, public QORIZEQGeometricTolerance {};
QOR_EXTENSION(GeometricToleranceMark, "QORZEQTolerance QORZEQNonSemanticGDT", QORIZEQGeometricTolerance)

class WithoutFrameMark : public FeatureView, public QORIZEQToleranceWithoutDRF {};
QOR_EXTENSION(WithoutFrameMark, "QORZEQToleranceWithoutDRF", QORIZEQToleranceWithoutDRF)
QOR_OTHER_NAME(QORIZEQUnreferencedTolerance, QORIZEQToleranceWithoutDRF)

class ToleranceView : public ToleranceLengthsView,
                      public QORIZEQToleranceValue,
                      public QORIZEQToleranceZone,
                      public QORIZEQFreeState,
                      public QORIZEQToleranceModifier {
public:
  HRESULT SetValue(double value) override { return WriteLength(MainValue.numerical, value); }
  HRESULT GetValue(double* value) override { return ReadLength(MainValue.numerical, value); }
  // A zone kind that the tolerance has by itself isn't written.
  HRESULT SetZoneKind(int kind) override { return kind == ZoneKindOf(Self()) ? S_OK : Store(ZoneKind, kind); }
  HRESULT GetZoneKind(int* kind) override { return Answer(kind, ZoneKindOf(Self())); }

  HRESULT SetFreeState(int state) override { return Store(FreeState, state == 0); }
  HRESULT GetFreeState(int* state) override { return Answer(state, !Self().Get(FreeState)); }
};
QOR_EXTENSION(ToleranceView, "QORZEQTolerance", QORIZEQToleranceValue, QORIZEQToleranceZone, QORIZEQFreeState,
              QORIZEQToleranceModifier)

class MaterialConditionView : public MemberView, public QORIZEQMaterialCondition {
public:
  HRESULT SetMaterialCondition(QORIZEQ* datum, int code) override {
    if (!datum && code == ClearDatums) return Modify([&] { RemoveDatumModifiers(); });
    if (code < QORZEQNoMaterialCondition || code > QORZEQNoActualSize) return E_FAIL;
    if (!datum) return Store(MaterialCondition, code);
    Feature* named = Feature::Of(datum, DatumType);
    if (!named || !Self().Is(ToleranceWithDRFType)) return E_FAIL;
    return Modify([&] { SetDatumModifier(*named, code); });
  }

  HRESULT GetMaterialCondition(QORIZEQ* datum, int* code) override {
    if (!datum) return Admits(Self(), &Characteristic::materialCondition) ? Read(MaterialCondition, code) : E_FAIL;
    const Feature* modifier = ModifierOfDatum(Self(), Feature::Of(datum));
    return Answer(code, modifier ? modifier->Get(MaterialCondition) : QORZEQNoMaterialCondition);
  }

  std::vector<int> GetDatumConditions() override {
    std::vector<int> codes;
    for (const Feature* modifier : Self().Items(DatumModifiers)) codes.push_back(modifier->Get(MaterialCondition));
    return codes;
  }

private:
  static constexpr int ClearDatums = -1;

  // The modifiers are children, whose changes don't put the tolerance out of date by themselves.
  void RemoveDatumModifiers() {
    for (Feature* modifier : Self().Get(DatumModifiers)) modifier->Remove();
    Self().SetUpToDate(false);
  }

  void SetDatumModifier(Feature& datum, int code) {
    Feature* modifier = ModifierOfDatum(Self(), &datum);
    if (!modifier && code == QORZEQNoMaterialCondition) return;
    if (!modifier) modifier = &Feature::Create(*Self().Document(), DatumModifierType);
    modifier->Set(NamedDatum, &datum);
    modifier->Set(MaterialCondition, code);
    Self().Append(DatumModifiers, modifier);
    Self().SetUpToDate(false);
  }
};
QOR_EXTENSION(MaterialConditionView, "QORZEQTolerance", QORIZEQMaterialCondition)

class WithFrameView : public MemberView, public QORIZEQToleranceWithDRF, public QORIZEQCompositeTolerance {
public:
  // The modifiers of datums that the new frame doesn't name go with the old one.
  HRESULT SetReferenceFrame(QORIZEQReferenceFrame* object) override {
    Feature* frame = Feature::Of(object);
    if (IsForeign(frame)) return E_FAIL;
    for (Feature* modifier : Self().Get(DatumModifiers))
      if (!frame || !LabelModifiedBy(*modifier, *frame)) modifier->Remove();
    return Store(ReferenceFrame, frame);
  }
  HRESULT GetReferenceFrame(QORIZEQReferenceFrame** frame) override { return Give(frame, Self().Get(ReferenceFrame)); }

  HRESULT HasRefinement(int* flag) override { return Read(zeq::HasRefinement, flag); }
  HRESULT SetReferencedDatumCount(int count) override {
    return count >= 0 && count <= std::ssize(DatumBoxes) ? Store(RefinedDatums, count) : E_FAIL;
  }
  HRESULT GetReferencedDatumCount(int* count) override { return Answer(count, RefinedBoxCountOf(Self())); }
};
QOR_EXTENSION(WithFrameView, "QORZEQToleranceWithDRF", QORIZEQToleranceWithDRF, QORIZEQCompositeTolerance)
QOR_OTHER_NAME(QORIZEQAssociatedRefFrame, QORIZEQToleranceWithDRF)

class UnitBasisView : public ToleranceLengthsView, public QORIZEQUnitBasis {
public:
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->Get(UnitBasis); }

  HRESULT SetLengths(double first, double second) override {
    if (FAILED(WriteLength(UnitBasisLength1, first))) return E_FAIL;
    if (second < 0) return S_OK;
    if (second != first) Store(UnitBasisSquareArea, false);
    return WriteLength(UnitBasisLength2, second);
  }
  HRESULT GetLengths(double* first, double* second) override {
    if (FAILED(ReadLength(UnitBasisLength1, first))) return E_FAIL;
    const PartKey* side = SecondUnitLengthOf(Self());
    return side ? ReadLength(*side, second) : GiveValue(second, -1);
  }
};
QOR_EXTENSION(UnitBasisView, "QORZEQTolerance", QORIZEQUnitBasis)

// A further value of the tolerance, which is answered while it is switched on.
template <class Interface, const Attribute<bool>& IsOn, const ValueKeys& Keys>
class FurtherValueView : public ToleranceLengthsView, public Interface {
public:
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->Get(IsOn); }

  HRESULT SetValue(double value) override { return WriteLength(Keys.numerical, value); }
  HRESULT GetValue(double* value) override { return ReadLength(Keys.numerical, value); }
};
using RestrictiveValueView = FurtherValueView<QORIZEQRestrictiveValue, HasRestrictiveValue, RestrictiveValue>;
using RefinementView = FurtherValueView<QORIZEQToleranceRefinement, HasRefinement, Refinement>;
QOR_EXTENSION(RestrictiveValueView, "QORZEQTolerance", QORIZEQRestrictiveValue)
QOR_EXTENSION(RefinementView, "QORZEQToleranceWithDRF", QORIZEQToleranceRefinement)

class TangentPlaneMark : public FeatureView, public QORIZEQTangentPlane {
public:
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->Get(TangentPlane) == 1; }
};
QOR_EXTENSION(TangentPlaneMark, "QORZEQToleranceWithDRF", QORIZEQTangentPlane)

class BasicDimensionsView : public MemberView, public QORIZEQBasicDimensions {
public:
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->HasBlock(BasicDimensionsBlock); }

  // An exact dimension that nothing lists any more has lost its purpose.
  HRESULT SetBasicDimensions(QORIZEQList* list) override {
    return Modify([&] {
      const Features former = Self().Get(BasicDimensions);
      Self().Set(BasicDimensions, FeaturesOf(list));
      for (Feature* dimension : former)
        if (dimension->PointedAtBy(BasicDimensions).empty()) dimension->Remove();
    });
  }
  HRESULT GetBasicDimensions(QORIZEQList** list) override { return Read(BasicDimensions, list); }
};
QOR_EXTENSION(BasicDimensionsView, "QORZEQTolerance QORZEQReferenceFrame", QORIZEQBasicDimensions)

}  // namespace host::zeq
