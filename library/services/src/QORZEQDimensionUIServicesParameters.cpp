// The feature parameters that drive a dimension, and the look that one dimension takes from another.

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionTypes.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQLengthSpinner.h"
#include "annotation/Dimensions.h"
#include "annotation/FeatureDimensioning.h"
#include "annotation/Kinds.h"
#include "command/Selection.h"
#include "component/Errors.h"
#include "geometry/Product.h"
#include "parameters/Parameter.h"
#include "services/DimensionServices.h"
#include "ttrs/Respecification.h"

namespace {

constexpr double RelativeTolerance = 0.001;

// In the unit of dimensions; 0 for what is no number.
double MeasureOf(QORISpecObject* parameter) {
  const QORIParmValue_var value = Ask(parameter, &QORIVbeParm::GetValueInstance);
  const QORIParmType_var type = Ask(value, &QORIParmValue::GetType);
  const QORIParmQuantity_var quantity = Ask(type, &QORIParmType::GetQuantity);
  double real = 0;
  if (!quantity || !quantity->IsNumeric() || FAILED(value->GetReal(&real))) return 0;
  // An angle keeps the unit of its parameter. Other quantities go from metres to millimetres, so
  // 0.05 becomes 50 and can be compared with the value of a drawing.
  return QORComCmp(type, QORParmDictionary::AngleType()) ? real : real * QORZEQMillimetresPerMetre;
}

QORZEQLinearDimensionSubType SubTypeOf(QORIZEQ* dimension) {
  return static_cast<QORZEQLinearDimensionSubType>(QORZEQAttributes(dimension).GetInteger("LinearDimSubType"));
}

QORISpecObject_var DepthParameterOf(QORBaseUnknown* threadGeometry) {
  const auto geometry = QORService<QORIZEQDimensionGeometry>();
  QORISpecObject_var thread;
  if (geometry) geometry->GetThread(threadGeometry, thread.Out());
  return Ask(QORIPrtThreadStandard_var(thread), &QORIPrtThreadStandard::GetDepthParameter);
}

// The last parameter that can have a tolerance decides.
bool CarryATolerance(const QORListValQORISpecObject_var& parameters) {
  bool carry = false;
  for (const QORIParmTolerance_var tolerance : parameters)
    if (tolerance) carry = tolerance->HasTolerance();
  return carry;
}

bool IsCoordinateDimension(QORIZEQ* dimension) {
  const QORIZEQDescriptor_var descriptor = dimension;
  const IID* kind = nullptr;
  return descriptor && SUCCEEDED(descriptor->GetType(&kind)) && *kind == QORZEQKind::CoordinateDimension;
}

// The faces and edges as their part has them now. None when they lie in different instances: no parameter spans two.
QORIUnknownList_var ElementsOf(QORBaseUnknown* object) {
  QORListValQORBaseUnknown_var elements;
  std::optional<QORIProduct_var> instance;
  for (const QORBaseUnknown_var& each : QORZEQGeometryOf(object)) {
    const QORIConnector_var connector = each;
    const QORIProduct_var own = connector ? PrdGetProductOfConnector(connector) : nullptr;
    const QORIBRepAccess_var access = connector ? connector->GetDesignatedElement() : each;
    // For the first element value_or returns own itself, so the comparison passes; later ones are
    // compared with the instance before. Instances A, A are accepted, A, B are not. The optional
    // also keeps "no element yet" apart from "an element without a product": after one of those,
    // an element in A is refused.
    if (!access || own != instance.value_or(own) || !QORXHContext::Run([&] { access->Resolve(elements); }))
      return nullptr;
    instance = own;
  }
  return QORNew<QORIUnknownListImpl>(std::vector(elements.begin(), elements.end()));
}

// Each once, in the order of the elements. None at all when one element was made by no such feature.
QORList<QORIZEQFeatureDimensioning_var> GeneratorsOf(QORIUnknownList* elements) {
  QORList<QORIZEQFeatureDimensioning_var> generators;
  for (QORBaseUnknown* element : ItemsOf(elements)) {
    const QORIZEQFeatureDimensioning_var generator = Ask(element, &QORIBRepAccess::GetFeature);
    if (!generator) return QORList<QORIZEQFeatureDimensioning_var>();
    if (!generators.Locate(generator)) generators.Append(generator);
  }
  return generators;
}

// Itself or one of its members.
bool IsDefinedByNumbers(QORBaseUnknown* ttrs) {
  // The search goes down through members of members, and one hit at any depth is enough.
  return QORZEQDimensionSupports::GetRespecifiedType(ttrs) == QORITTRSCanonicityRespec::ByMathematics ||
         std::ranges::any_of(ComponentsOf(ttrs), IsDefinedByNumbers);
}

// One face can have several sizes: a cone has an angle and diameters, a torus the diameters of its ring and its tube.
bool IsOfOtherSize(QORIZEQ* dimension, QORIZEQFeatureDimensioning& generator, QORISpecObject* parameter) {
  QORZEQDimensionType type = QORZEQLinearDimension;
  QORZEQLinearDimensionSubType subtype = QORZEQDistanceSubType;
  generator.GetDimensionType(parameter, type, subtype);
  const QORIDrwDimDimension_var drawing = dimension;
  const QORDrwDimType drawn = QORZEQDimensionTypes::GetDraftingDimensionType(drawing);
  // An angle or a slope needs an angular parameter, and other drawings need one that is not
  // angular. For an angle on a cone, the parameter of a diameter gives true != false and is
  // rejected.
  if ((drawn == QORDrwDimAngle || drawn == QORDrwDimSlope) != (type == QORZEQAngularDimension)) return true;
  // Compares the drawing with the opposite kind. An associated linear parameter belongs to the
  // tube, so a drawing of the ring is of another size; for other parameters a drawing of the tube
  // is. A drawing of neither kind passes.
  return QORZEQDimensionTypes::AssociativityKindOf(drawing) == (type == QORZEQAssociatedLinearDimension
                                                                    ? QORAnnAssociativity::RingOfTorus
                                                                    : QORAnnAssociativity::TubeOfTorus);
}

// A radius may be driven by a diameter, and a diameter by a radius.
bool Shows(QORIZEQ* dimension, const QORListValQORISpecObject_var& parameters) {
  const QORIDrwDimDimension_var drawing = dimension;
  const QORIDrwDimValue_var measured = Ask(drawing, &QORIDrwDimDimension::GetValue);
  double value = 0;
  if (!measured || FAILED(measured->GetMeasuredValue(&value))) return false;
  const QORDrwDimType drawn = QORZEQDimensionTypes::GetDraftingDimensionType(drawing);
  const auto isLike = [&](QORDrwDimType type) { return QORZEQDimensionTypes::GetAuthorizedTypes(type).Locate(drawn); };
  const auto addUpTo = [&](double shown) { return QORZEQDimensionUIServices::AddUpTo(parameters, shown); };
  // A radius that measures 10 accepts a parameter of 10 or, through value * 2, a diameter of 20. A
  // diameter that measures 20 accepts 20 or, through value / 2, a radius of 10.
  return addUpTo(value) || (isLike(QORDrwDimRadius) && addUpTo(value * 2)) ||
         (isLike(QORDrwDimDiameter) && addUpTo(value / 2));
}

QORIDftAnnotation_var DrawingOf(QORIZEQ* dimension) { return Ask(dimension, &QORIZEQDrawable::GetRepresentation); }

}  // namespace

bool QORZEQDimensionUIServices::ContainSameElements(QORIUnknownList* first, QORIUnknownList* second) {
  const std::vector<QORBaseUnknown_var> some = ItemsOf(first), others = ItemsOf(second);
  const auto isAmongOthers = [&](const QORBaseUnknown_var& each) { return std::ranges::count(others, each) > 0; };
  // The order does not matter: {a, b} matches {b, a}. Two empty lists do not match.
  return !some.empty() && some.size() == others.size() && std::ranges::all_of(some, isAmongOthers);
}

bool QORZEQDimensionUIServices::AddUpTo(const QORListValQORISpecObject_var& parameters, double value) {
  double sum = 0;
  for (QORISpecObject* parameter : parameters) sum += MeasureOf(parameter);
  // The tolerance grows with the value: for 50 the sum may differ by less than 0.05, so 50.04
  // passes and 50.06 does not. The comparison is strict, so a value of 0 is never matched.
  return std::abs(sum - value) < std::abs(value) * RelativeTolerance;
}

HRESULT QORZEQDimensionUIServices::RecordParameters(QORIZEQ* dimension, const QORListValQORISpecObject_var& parameters,
                                                    QORISpecObject* feature) {
  const QORIZEQSetServices_var set = Ask(dimension, &QORIZEQ::GetSet);
  const QORIZEQGenerativeParameters_var driven = dimension;
  // Register stands last in the test, so it is not called when the set, the interface or the
  // feature is missing. A coordinate dimension skips the registration but still records its
  // parameters.
  if (!set || !driven || !feature || (!IsCoordinateDimension(dimension) && FAILED(set->Register(dimension))))
    return E_FAIL;
  return driven->Record(parameters, feature);
}

HRESULT QORZEQDimensionUIServices::SetGenerativeParameters(QORIZEQ* dimension, QORISpecObject* feature,
                                                           const QORListValQORISpecObject_var& parameters,
                                                           bool checkValue, bool keepsLimits) {
  // The value is checked before anything is recorded, so a refused parameter leaves the dimension
  // as it was.
  if (checkValue && !(Is<QORIZEQDimensionValue>(dimension) && Shows(dimension, parameters))) return E_FAIL;
  if (FAILED(RecordParameters(dimension, parameters, feature))) return E_FAIL;
  // The interface can be used without a test because RecordParameters has just succeeded, which it
  // does not do without it. Apply is left out when the limits are to be kept or the parameters
  // carry no tolerance.
  return !keepsLimits && CarryATolerance(parameters) ? QORIZEQGenerativeParameters_var(dimension)->Apply() : S_OK;
}

// A parameter drives the elements when its geometry has as many paths as there are elements and
// the next-to-last object of the first path resolves to the same elements. In a path of four
// objects that is index 2. The counts are compared first, before anything is resolved.
bool QORZEQDimensionUIServices::Drives(QORIZEQFeatureDimensioning& generator, QORISpecObject* parameter,
                                       QORIUnknownList* elements) {
  const int count = static_cast<int>(ItemsOf(elements).size());
  QORSO paths;
  if (FAILED(generator.GetDrivenGeometry(parameter, paths)) || paths.GetSize() != count) return false;
  const QORPathElement* const path = paths.PathAt(0);
  return path && ContainSameElements(ElementsOf((*path)[path->GetSize() - 2]), elements);
}

// Without a ttrs the dimension's own support is used. E_FAIL stands for a null dimension alone: a
// support defined by numbers, or one for which no parameter is found, gives S_OK and a dimension
// that nothing drives. Callers cannot tell from the result whether a parameter was recorded.
HRESULT QORZEQDimensionUIServices::DefineGenerativeParameters(QORIZEQ* dimension, QORITTRS* ttrs, bool keepsLimits) {
  if (!dimension) return E_FAIL;
  QORITTRS_var support = ttrs;
  if (!support) GetTTRS(dimension, support.Out());
  if (IsDefinedByNumbers(support)) return S_OK;
  // When the subtype means one member, the members are tried in turn until the first success;
  // otherwise the support is tried as a whole.
  const bool isOfOne = QORZEQDimensionSupports::MeansOneMember(support, SubTypeOf(dimension));
  // A copy in a pattern has no size of its own, but a hole like it may have.
  for (const QORITTRS_var measured : isOfOne ? ComponentsOf(support) : std::vector<QORBaseUnknown_var>{support})
    if (SUCCEEDED(TakeParametersOf(measured, dimension, keepsLimits))) break;
  return S_OK;
}

HRESULT QORZEQDimensionUIServices::TakeParametersOf(QORITTRS* measured, QORIZEQ* dimension, bool keepsLimits) {
  // The depth of a thread is decided here for good: if its parameter does not show the value of
  // the dimension, the failure is returned and the features below are not tried.
  if (const QORISpecObject_var thread = FindThreadOfDepth(measured))
    return SetGenerativeParameters(dimension, thread, {DepthParameterOf(thread)}, true, keepsLimits);
  HRESULT result = E_FAIL;
  const QORIUnknownList_var elements = ElementsOf(measured);
  for (const QORIZEQFeatureDimensioning_var& generator : GeneratorsOf(elements)) {
    if (FAILED(generator->Prepare())) continue;
    const QORListValQORISpecObject_var parameters = generator->GetParameters();
    const auto driving = std::ranges::find_if(parameters, [&](QORISpecObject* each) {
      return Drives(*generator, each, elements) && !IsOfOtherSize(dimension, *generator, each);
    });
    // The value is compared when there are several elements, not for a single one, where the
    // checks in Drives and IsOfOtherSize have to do. The loop goes on after a success, so the
    // other generators are tried too, and one success makes the result S_OK.
    if (driving != parameters.end() &&
        SUCCEEDED(SetGenerativeParameters(dimension, QORISpecObject_var(generator), {*driving},
                                          ItemsOf(elements).size() > 1, keepsLimits)))
      result = S_OK;
  }
  return result;
}

void QORZEQDimensionUIServices::RenewGenerativeParameters(QORIZEQ* dimension) {
  const QORIZEQGenerativeParameters_var driven = dimension;
  if (!driven) return;
  driven->Forget();
  if (const QORZEQAttributes attributes(dimension); attributes.GetInteger("LinearDimSubType") == QORZEQThreadSubType) {
    // A dimension that is still on a thread is complete after the analysis and needs no search for
    // feature parameters.
    if (AnalyseIfDimensionIsOnAThread(dimension)) return void(QORZEQRedraw(dimension));
    // The class of a thread says nothing of a plain diameter.
    attributes.SetInteger("LinearDimSubType", QORZEQDiameterSubType);
    QORIZEQDimensionValue_var(dimension)->SetLimits(0, 0);
    QORIZEQRegenerate_var(dimension)->Regenerate();
  }
  // The subtype must be corrected before this call, which reads it to choose between the members
  // and the whole support. The null pointer makes it fetch the support again, and true keeps the
  // tolerance of a parameter from replacing the limits of the dimension.
  DefineGenerativeParameters(dimension, nullptr, true);
}

HRESULT QORZEQDimensionUIServices::CopyDimensionProperties(QORIZEQ* source, QORIZEQ* target) {
  const QORIDftAnnotation_var from = DrawingOf(source), to = DrawingOf(target);
  // The last argument asks for a partial copy: the measuring direction, the numbered settings of
  // the dimension, its angle sector and the takeover by a successor are left out.
  if (!from || !to ||
      FAILED(CopyDraftingDimensionProperties(from, Is<QORIZEQAdvDim>(source), to, Is<QORIZEQAdvDim>(target), false)))
    return E_FAIL;
  if (const QORIZEQGenerativeParameters_var driven = target) driven->Synchronize(source);
  return S_OK;
}

HRESULT QORZEQDimensionUIServices::CopyDimensionProperties(QORIZEQ* source, QORIDftAnnotation* target) {
  const QORIDftAnnotation_var from = DrawingOf(source);
  const bool isSemantic = Is<QORIZEQAdvDim>(source);
  // The target is a drawing without an annotation to ask, so it counts as semantic when the source
  // is. The sub-component of the value thus goes over just for a non-semantic source.
  return from && target ? CopyDraftingDimensionProperties(from, isSemantic, target, isSemantic, false) : E_FAIL;
}
