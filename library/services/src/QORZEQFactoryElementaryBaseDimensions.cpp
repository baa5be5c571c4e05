// The dimensions that programs and macros make in a set.

#include "QORIZEQDimFactoryAdvanced.h"
#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQFactoryElementaryBase.h"
#include "constructed/ConstructedGeometry.h"
#include "drafting/Dimension.h"
#include "model/Attempt.h"
#include "model/Document.h"
#include "services/TTRSAgent.h"

namespace {

// The search needs an annotation, so a bare dimension stands in for the one to come. The view becomes the active one.
QORIView_var ViewForDimension(QORIXOVSet* set, QORITTRS* ttrs, QORZEQDimensionType type,
                              QORZEQLinearDimensionSubType subtype) {
  // The search works only within one document, so a missing set or TTRS, or a TTRS from another
  // document than the set's, gives no view. The callers take a null view as the sign to make
  // nothing.
  if (!set || !ttrs || QORDocument::Of(set) != QORDocument::Of(ttrs)) return nullptr;
  QORZEQDimensionUIServices services;
  QORIZEQ_var standIn;
  const bool semantic = type != QORZEQUndefinedDimension;
  if (FAILED(services.CreateDimensionWithoutAnnotation(set, nullptr, ttrs, semantic, type, subtype, standIn.Out())))
    return nullptr;
  QORIZEQView_var view;
  bool created = false, activated = false;
  services.SearchConvenientView(standIn, view.Out(), &created, &activated, false);
  return SUCCEEDED(services.DeleteDimension(standIn)) ? Ask(view, &QORIZEQView::GetDraftingView) : nullptr;
}

// `make` gets the dimension factory, a view that suits, and the place for its result.
template <class Interface, class Make>
HRESULT CreateInSuitableView(QORIXOVSet* set, QORITTRS* ttrs, int type, int subtype, QORIZEQ** dimension, Make make) {
  // Both the output pointer and the factory are checked before the attempt opens, so these
  // failures leave nothing to undo.
  const auto factory = QORService<QORIZEQDimFactoryAdvanced>();
  if (!dimension || !factory) return E_FAIL;
  QORAttempt attempt;
  // Only a chamfer dimension restricts the completion of its supports to this representation; for
  // other types null is passed.
  const QORRawCollint chamfer{QORDrwDimChamfer};
  // The completed supports serve the search for a view. Both callers' callbacks capture the TTRS
  // they were given and measure that one.
  const QORITTRS_var measured =
      QORZEQDimensionSupports::Completed(ttrs, type == QORZEQChamferDimension ? &chamfer : nullptr);
  const QORIView_var view =
      ViewForDimension(set, measured, QORZEQDimensionType(type), QORZEQLinearDimensionSubType(subtype));
  // The callbacks drop the factory's HRESULT, so this handle alone tells whether a dimension was
  // made. It stays null without a view, and KeepIf then gets the outcome of giving out null.
  QORHandle<Interface> made;
  if (view) make(*factory, view, made.Out());
  return attempt.KeepIf(Give(dimension, made));
}

// A missing component, a failed test and a count of zero all mean no, and the selection is then
// measured as it was picked.
bool IsElectricalCurve(const QORSO& selection) {
  const auto test = QORComponent<QORIElectricalTolerancingCurve>(QORIElectricalTolerancingCurve::ComponentName);
  int count = 0;
  return test && SUCCEEDED(test->IsCurve(selection, &count)) && count != 0;
}

// The pieces of an electrical curve are measured as one curve that is built on them.
QORITTRS_var SupportToMeasure(const QORSO& selection, QORIXOVSet* set) {
  QORITTRS_var picked;
  QORNew<QORZEQTTRSAgent>(0)->GetTTRS(&selection, picked.Out());
  if (!IsElectricalCurve(selection)) return picked;
  // Without the geometry factory the curve stays null. The curve is built in the set, which is why
  // the set has to be known before the support is.
  QORBaseUnknown_var curve;
  if (const auto factory = QORService<QORIXOVGeometryFactory>()) factory->CreateCurve(picked, set, curve.Out());
  return OwnTTRSOf(curve);
}

}  // namespace

HRESULT QORZEQFactoryElementaryBase::CreateNonSemanticDimension(QORITTRS* ttrs, int type, int subtype,
                                                                QORIZEQ** dimension) {
  // The type and subtype go both to the search and to the factory, so that the view suits the
  // dimension that is made in it.
  return CreateInSuitableView<QORIZEQNonSemanticDimension>(
      QORIXOVSet_var(this), ttrs, type, subtype, dimension, [&](auto& factory, QORIView* view, auto made) {
        factory.CreateDimensionOnTTRS(ttrs, view, QORAnnOtherElement, nullptr, nullptr, made, QORZEQDimensionType(type),
                                      QORZEQLinearDimensionSubType(subtype), false);
      });
}

HRESULT QORZEQFactoryElementaryBase::CreateNonSemanticDimension2(QORITTRS* ttrs, int type, int subtype,
                                                                 QORIZEQ** dimension) {
  // Differs from CreateNonSemanticDimension in the factory method that is called and in the
  // interface that holds the result, which here is QORIZEQSemanticDimension.
  return CreateInSuitableView<QORIZEQSemanticDimension>(
      QORIXOVSet_var(this), ttrs, type, subtype, dimension, [&](auto& factory, QORIView* view, auto made) {
        factory.CreateDimensionAtPosition(ttrs, view, QORAnnOtherElement, nullptr, nullptr, QORZEQDimensionType(type),
                                          QORZEQLinearDimensionSubType(subtype), made, false, nullptr);
      });
}

HRESULT QORZEQFactoryElementaryBase::CreateDimensionOnTTRS(QORSO* selection, QORIZEQ** dimension) {
  if (!selection || !dimension) return E_FAIL;
  // Opened before SupportToMeasure, because that may already build a curve in the set, which
  // belongs to the attempt as much as the dimension does.
  QORAttempt attempt;
  const QORIXOVSet_var set = this;
  const QORITTRS_var ttrs = SupportToMeasure(*selection, set);
  // The type is fixed to a linear distance here and in the creation below; the two have to agree,
  // or the view would be chosen for another kind of dimension.
  const QORIView_var view = ViewForDimension(set, ttrs, QORZEQLinearDimension, QORZEQDistanceSubType);
  // The dimension may measure only along the curve, as a curvilinear or an arc length.
  const QORRawCollint lengths{QORDrwDimLengthCurvilinear, QORDrwDimLengthOfArc};
  QORZEQDimensionUIServices services;
  services.SetResolModManufInProcess(false);
  QORIDrwDimDimension_var made;
  if (view)
    services.CreateDimensionOnTTRS(ttrs, &QORMathO, view, QORAnnOtherElement, nullptr, &lengths, false,
                                   QORZEQLinearDimension, QORZEQDistanceSubType, made.Out());
  return attempt.KeepIf(Give(dimension, made));
}
