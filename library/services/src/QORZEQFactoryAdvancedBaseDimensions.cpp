/*
 * Creates dimensions on a TTRS or on a selection, and finds a view in which they can be read. The
 * selection route goes by product and TTRS, completes the TTRS for the allowed types and looks for
 * a view if the caller gave none. Both routes set the in-process mode on the service just before
 * creating, then seek a free place for the value, all under a QORAttempt. SetGenerativeParameters
 * stands apart and works on a dimension that already exists.
 */
#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQFactoryAdvancedBase.h"
#include "annotation/Dimensions.h"
#include "command/Selection.h"
#include "drafting/Dimension.h"
#include "model/Attempt.h"
#include "model/Document.h"
#include "services/Options.h"
#include "services/Placement.h"

namespace {

constexpr int ElementsOfChamfer = 3;
constexpr int Sectors = 8;

// An angle above half a turn is shown from its other side.
void PreferSmallerAngle(QORIDrwDimDimension& dimension) {
  const QORIDrwDimValue_var value = Ask(&dimension, &QORIDrwDimDimension::GetValue);
  QORDrwDimType type = QORDrwDimUndecided;
  double angle = 0;
  int sector = 0;
  dimension.GetDimType(&type);
  // The type starts as undecided, so a failed query also ends here. An angle of exactly QORPI is
  // left alone.
  if (type != QORDrwDimAngle || !value || FAILED(value->GetMeasuredValue(&angle)) || angle <= QORPI) return;
  if (FAILED(dimension.GetAngleSector(&sector))) return;
  // Half of the eight sectors further on is the opposite side: sector 1 becomes 5, and sector 6
  // becomes 10 % 8 = 2. A number outside 0 to 7 is set back unchanged.
  dimension.SetAngleSector(sector >= 0 && sector < Sectors ? (sector + Sectors / 2) % Sectors : sector);
  if (const QORISpecObject_var feature = &dimension) feature->Update();
}

// Whoever says where the value stands has it there.
void PlaceClear(QORIDrwDimDimension* dimension, const QORDimDefinition* definition) {
  const auto placement = QORService<QORIZEQPlacement>();
  // Looks for a place only if the definition is missing or names no location.
  if (placement && !(definition && definition->location)) placement->FindPlaceFor(QORIZEQ_var(dimension));
}

// Replaces the dimension's support by one TTRS made of both. If that cannot be made or is not
// valid, the dimension silently keeps the support it was measured on.
void JoinSupports(const QORIZEQ_var& dimension, QORITTRS* measured, QORITTRS* further) {
  const QORITTRSFactory_var factory = QORISpecObject_var(measured)->GetFeatContainer();
  QORITTRS_var both;
  if (dimension && factory && SUCCEEDED(factory->CreateTTRS({measured, further}, both.Out())) && both->IsValid())
    dimension->SetTTRSList(QORCreateQORITTRSList({both}));
}

}  // namespace

HRESULT QORZEQFactoryAdvancedBase::CreateDimensionWithoutAnnotation(QORITTRS* ttrs, QORZEQDimensionUIServices* services,
                                                                    bool semantic, QORZEQDimensionType type,
                                                                    QORZEQLinearDimensionSubType subtype,
                                                                    QORIZEQ** dimension) {
  const auto sets = QORService<QORIXOVSetAccess>();
  // The root product of the document that holds the TTRS, not the product in work, decides which
  // set is used.
  const QORIProduct_var product = PrdGiveDocRootProduct(QORDocument::Of(ttrs));
  if (!product || !services || !sets) return E_FAIL;
  QORIXOVSet_var set;
  if (FAILED(sets->GetSetOfProduct(product, QORIXOVSetAccess::FindOrMake, set.Out(), nullptr))) return E_FAIL;
  return services->CreateDimensionWithoutAnnotation(set, product, ttrs, semantic, type, subtype, dimension);
}

HRESULT QORZEQFactoryAdvancedBase::CreateViewForDimension(QORITTRS* ttrs, QORZEQDimensionUIServices* services,
                                                          bool semantic, QORZEQDimensionType type,
                                                          QORZEQLinearDimensionSubType subtype, QORIView** view) {
  // The view search needs an annotation to work on, so a temporary dimension takes that part and
  // is deleted again below.
  QORIZEQ_var standIn;
  // Only a semantic one says what it will measure. A distance goes without saying, and is no size of a slot.
  const bool isPlain = type == QORZEQLinearDimension && subtype == QORZEQDistanceSubType;
  // Not semantic, a linear distance or an undefined type gives false, while another linear subtype
  // or another defined type gives true. Semantic gives true whatever the type.
  const bool tellsMeasure = semantic || (type != QORZEQUndefinedDimension && !isPlain);
  if (FAILED(CreateDimensionWithoutAnnotation(ttrs, services, tellsMeasure, type, subtype, standIn.Out())))
    return E_FAIL;
  // Without pick data the search depends on the geometry and the viewpoint; QORMathK is the up
  // direction only when there is no viewer.
  const QORIZEQView_var found = SearchView(standIn, std::nullopt, QORMathK);
  // Comes after the search, which still needs the dimension, and before the result is given, so it
  // goes whether or not a view was found.
  services->DeleteDimension(standIn);
  return Give(view, Ask(found, &QORIZEQView::GetDraftingView));
}

void QORZEQFactoryAdvancedBase::ApplyConstantOffsetSetting(QORIDrwDimDimension* dimension) {
  // The offset is touched only when the option is off; otherwise the dimension keeps what it has.
  if (dimension && !QORBooleanOption("DIMENSION_CONST_OFFSET_SETTING", true)) dimension->SetConstantOffset(0);
}

HRESULT QORZEQFactoryAdvancedBase::CreateDimensionOnTTRS(QORITTRS* ttrs, QORIView* view, QORAnnInfo info,
                                                         const QORDimDefinition* definition,
                                                         const QORRawCollint* allowedTypes, bool semantic,
                                                         QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                                         QORIDrwDimDimension** dimension, bool resolveInProcess,
                                                         const QORMathPoint* position) {
  const auto services = QORZEQDimensionUIServices::GetDimensionUIServices();
  if (!ttrs || !dimension || !services) return E_FAIL;
  QORAttempt attempt;
  // The mode is held by the service and is no argument of the creation, so it must be set anew
  // before each one.
  services->SetResolModManufInProcess(resolveInProcess);
  // The result is kept in a variable because the adjustments below need a finished dimension,
  // while KeepIf has to see a failure as well.
  const HRESULT result =
      services->CreateDimensionOnTTRS(QORZEQDimensionSupports::Completed(ttrs, allowedTypes), position, view, info,
                                      definition, allowedTypes, semantic, type, subtype, dimension);
  if (SUCCEEDED(result)) {
    ApplyConstantOffsetSetting(*dimension);
    PlaceClear(*dimension, definition);
  }
  return attempt.KeepIf(result);
}

HRESULT QORZEQFactoryAdvancedBase::CreateDimensionOnSelection(
    const QORSO* selection, QORIView* view, QORAnnInfo info, const QORDimDefinition* definition,
    const QORRawCollint* allowedTypes, bool semantic, QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
    QORIDrwDimDimension** dimension, bool resolveInProcess) const {
  const auto services = QORZEQDimensionUIServices::GetDimensionUIServices();
  if (!selection || !dimension || !services) return E_FAIL;
  QORSO measured, further;
  // With five elements, a chamfer is measured on indexes 0 to 2, and 3 and 4 go into further. For
  // other types further stays empty.
  for (int index = 0; index < selection->GetSize(); ++index)
    (type == QORZEQChamferDimension && index >= ElementsOfChamfer ? further : measured).AddElement((*selection)[index]);

  QORAttempt attempt;
  QORIProduct_var product;
  QORPathElement_var path;
  QORITTRS_var ttrs;
  QORPickData pick;
  // Only the measured elements decide the product; the further ones are later resolved with the
  // same product and path.
  if (FAILED(GetProductOfSelection(&measured, product.Out(), path.Out()))) return E_FAIL;
  if (FAILED(CreateTTRSFromSelection(&measured, product, path, ttrs.Out(), pick))) return E_FAIL;

  ttrs = QORZEQDimensionSupports::Completed(ttrs, allowedTypes);
  QORIView_var used = view;
  // A view made here falls under the attempt, so it does not stay if the dimension then fails.
  if (!used && FAILED(CreateViewForDimension(ttrs, services.get(), semantic, type, subtype, used.Out()))) return E_FAIL;
  services->SetResolModManufInProcess(resolveInProcess);
  // The picked point on the first element serves as the position of the new dimension.
  if (FAILED(services->CreateDimensionOnTTRS(ttrs, &pick.point, used, info, definition, allowedTypes, semantic, type,
                                             subtype, dimension)))
    return E_FAIL;

  // The sector is settled before a place is sought, so that the search sees the dimension as it
  // will be shown.
  PreferSmallerAngle(**dimension);
  PlaceClear(*dimension, definition);
  // pick can be overwritten here, as its point has already been used. If the further elements give
  // no TTRS, the dimension is still kept and the call succeeds.
  if (QORITTRS_var rest;
      further.GetSize() && SUCCEEDED(CreateTTRSFromSelection(&further, product, path, rest.Out(), pick)))
    JoinSupports(*dimension, ttrs, rest);
  return attempt.KeepIf(S_OK);
}

HRESULT QORZEQFactoryAdvancedBase::SetGenerativeParameters(QORIZEQ* dimension, QORBaseUnknown* feature,
                                                           const QORListPtrQORBaseUnknown* elements) {
  const QORIZEQSetServices_var set = Ask(dimension, &QORIZEQ::GetSet);
  const QORIZEQGenerativeParameters_var driven = dimension;
  const QORISpecObject_var generator = feature;
  // All requirements are checked before Register, so a missing one leaves the set unchanged.
  if (!set || !driven || !generator || !elements) return E_FAIL;
  set->Register(dimension);
  QORListValQORISpecObject_var parameters;
  // Elements that are no QORISpecObject turn into empty handles and are left out, so the recorded
  // list can be shorter than the given one.
  for (const QORISpecObject_var parameter : *elements)
    if (parameter) parameters.Append(parameter);
  // Apply runs only on parameters that were recorded.
  return SUCCEEDED(driven->Record(parameters, generator)) ? driven->Apply() : E_FAIL;
}
