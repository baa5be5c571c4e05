// Whole dimensions, annotation and drawing in one call: new ones, and converted ones.

#include "QORZEQAnn3D2DSelection.h"
#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionTypes.h"
#include "QORZEQDimensionUIServices.h"
#include "model/Attempt.h"
#include "services/LinkPoints.h"
#include "services/TTRSServices.h"

namespace {

// Upper limit for the elements of one TTRS that CreateDimensionOnTTRS turns into records: of five
// elements the first three are used, of two both.
constexpr int MostRecords = 3;

// A dimension is made even when one of these steps fails.
void Finish(QORIZEQ* dimension) {
  QORZEQDimensionUIServices::CalculateZ(dimension);
  QORZEQDimensionUIServices::ApplyToolbarStatus(dimension);
  QORShowNew(dimension);
}

// Keeps two outcomes apart: nullopt when the service is absent or the computation fails, an empty
// set when it succeeds but element and plane do not meet. PickInOneSection gives up on the first
// and tries a moved plane on the second.
std::optional<QORMathSetOfPoints> Intersect(QORBaseUnknown* element, const QORMathPlane& plane) {
  const auto intersection = QORService<QORIZEQLinkPoints>();
  if (!intersection) return std::nullopt;
  intersection->SetGeometry(element);
  intersection->SetPlane(plane);
  QORMathSetOfPoints points;
  if (FAILED(intersection->Compute()) || FAILED(intersection->GetPoints(&points))) return std::nullopt;
  return points;
}

// All elements of an angle or a chamfer count as picked in one section: where the first of them meets the plane.
HRESULT PickInOneSection(QORITTRS* ttrs, QORBaseUnknown* firstElement, QORMathPlane plane,
                         std::vector<QORMathPoint2D>& points) {
  // The parameter is a copy whose origin may move below. The 2D points must still be in the
  // coordinates of the caller's plane, so that one is kept for To2D.
  const QORMathPlane working = plane;
  std::optional<QORMathSetOfPoints> met = Intersect(firstElement, plane);
  if (!met) return E_FAIL;
  // A second try for an element that the plane misses, such as a cylinder from z = 10 to z = 30
  // with the plane at z = 0: the plane is moved to the origin of the geometry and intersected
  // again.
  if (const auto geometry = QORZEQDimensionSupports::GeometryOf(ttrs); geometry && met->GetCount() == 0) {
    plane.SetOrigin(QORZEQDimensionSupports::OriginOf(*geometry));
    met = Intersect(firstElement, plane);
  }
  // One point fills the whole vector, so three elements get the same pick. If the second try
  // failed or met nothing either, the points stay as the caller gave them and the result is still
  // S_OK.
  if (met && met->GetCount() > 0) std::ranges::fill(points, working.To2D(met->GetPoint(0)));
  return S_OK;
}

// Replaces the picks of GetSelectedElementsFromTTRS where the type asks for it. A chamfer with a
// position takes it for all its elements; a chamfer without one and both angular types go to
// PickInOneSection; other types keep the picks they have.
HRESULT PickByType(QORZEQDimensionType type, QORITTRS* ttrs, QORBaseUnknown* firstElement, const QORMathPoint* position,
                   const QORMathPlane& plane, std::vector<QORMathPoint2D>& points) {
  if (type == QORZEQChamferDimension && position)
    std::ranges::fill(points, plane.To2D(*position));
  else if (type == QORZEQChamferDimension || type == QORZEQAngularDimension || type == QORZEQOrientedAngularDimension)
    return PickInOneSection(ttrs, firstElement, plane, points);
  return S_OK;
}

// A dimension belongs to the set of its view, which refuses the supports of another document.
QORIXOVSet_var SetOfView(QORISpecObject_var view) {
  while (view && !Is<QORIZEQView>(view)) view = QORISpecObject_var::Take(view->GetFather());
  return Ask(view, &QORIZEQView::GetSet);
}

QORIZEQFactory_var FactoryBeside(QORIZEQ* annotation) { return Ask(annotation, &QORIZEQ::GetSet); }

// The host gives the new annotation a copy of the drawing, so that the source can be deleted.
HRESULT CopyDrawable(QORIZEQDrawable& source, QORIZEQDrawable& target) {
  const QORBaseUnknown_var drawing = Ask(&source, &QORIZEQDrawable::GetSourceDrawing);
  double depth = 0, real = 0;
  // The chain stops at the first failure and does not take back what the target has already
  // received, so the target is not usable then. The public conversions hold an attempt around this
  // call.
  return OkIf(drawing && SUCCEEDED(target.SetSourceDrawing(drawing)) && SUCCEEDED(source.GetDepth(&depth)) &&
              SUCCEEDED(target.SetDepth(depth)) && SUCCEEDED(source.GetReal(&real)) && SUCCEEDED(target.SetReal(real)));
}

}  // namespace

HRESULT QORZEQDimensionUIServices::DimensionFactory(QORIView* view, const QORListPtrQORAnnSelection& records,
                                                    QORITTRS* ttrs, bool semantic, QORZEQDimensionType type,
                                                    QORZEQLinearDimensionSubType subtype,
                                                    const QORDimDefinition* definition, QORDrwDimType draftingType,
                                                    QORIDrwDimDimension** dimension,
                                                    bool defineGenerativeParameters) const {
  const auto supports = QORService<QORIZEQTTRSServices>();
  QORIProduct_var product;
  if (!dimension || !ttrs || !supports || FAILED(supports->GetProduct(ttrs, product.Out()))) return E_FAIL;

  // A return between here and KeepIf is a failure that leaves the attempt unkept. A new step that
  // creates objects belongs inside this stretch.
  QORAttempt attempt;
  const auto connectors = QORNew<QORIUnknownListImpl>();
  QORIZEQ_var annotation;
  // The order matters: the connectors are filled before the drawing that is built with them, and
  // the annotation must exist before CreateAndSetDftDim can use it.
  if (FAILED(CreateConnectors(view, records, connectors)) ||
      FAILED(CreateDimensionWithoutAnnotation(SetOfView(view), product, ttrs, semantic, type, subtype,
                                              annotation.Out())) ||
      FAILED(CreateAndSetDftDim(view, records, connectors, draftingType, definition, annotation)))
    return E_FAIL;
  // Needs the finished drawing, because the search for a parameter compares its type and value
  // with those of the drawing. The result is ignored: a dimension for which no parameter is found
  // is kept.
  if (defineGenerativeParameters) DefineGenerativeParameters(annotation, ttrs);
  Finish(annotation);
  return attempt.KeepIf(Give(dimension, annotation));
}

HRESULT QORZEQDimensionUIServices::CreateDimensionOnTTRS(QORITTRS* ttrs, const QORMathPoint* position,
                                                         QORIView* givenView, QORAnnInfo info,
                                                         const QORDimDefinition* givenDefinition,
                                                         const QORRawCollint* allowedTypes, bool semantic,
                                                         QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                                         QORIDrwDimDimension** dimension) {
  if (!ttrs || !dimension) return E_FAIL;
  checkPQNGeometry_ = semantic && NeedsGeometryCheck(type);
  QORMathPlane plane;
  const QORIView_var view = ViewOrWorkingView(givenView, plane);
  const bool isFilletRadius =
      semantic && IsLinear(type) && subtype == QORZEQRadiusSubType && CanonicityOf(ttrs) == QORCanonicityFillet;
  int mode = isFilletRadius ? SubstituteCircle : OnGeometry;
  QORListValQORBaseUnknown_var elements;
  std::vector<QORMathPoint2D> points;
  // The order of the tests counts: the elements are gathered, then the list is checked for being
  // empty, then elements[1] is read. Without a position the search uses the origin, but PickByType
  // gets the null pointer itself, which tells it that a chamfer has no chosen place.
  if (!view ||
      FAILED(GetSelectedElementsFromTTRS(ttrs, QORZEQDimensionSupports::MeansOneMember(ttrs, subtype),
                                         position ? position : &QORMathO, plane, elements, points, mode, nullptr)) ||
      elements.Size() == 0 || FAILED(PickByType(type, ttrs, elements[1], position, plane, points)))
    return E_FAIL;

  QORAttempt attempt;
  QORListPtrQORAnnSelection records;
  // The elements count from 1 and the points from 0: element 1 goes with points[0], element 3 with
  // points[2].
  for (int each = 1; each <= std::min(elements.Size(), MostRecords); ++each) {
    QORZEQAnn3D2DSelection_var record;
    // Without one of its elements the dimension would show some other size.
    if (FAILED(CreateSelectionFromTTRS(elements[each], 1, points[each - 1], view, plane, info, record.Out(), mode)))
      return E_FAIL;
    record->SetOnRing(IsLinear(type));
    records.Append(record);
  }
  QORDimDefinition definition = givenDefinition ? *givenDefinition : QORDimDefinition();
  // A substitute overrides the measuring mode of the caller, in the local copy of the definition.
  // This has to come before Choose, which is given the mode.
  if (mode & (Substitute | SubstituteCircle)) definition.measuringMode = QORDrwDimAutomatic;
  const auto draftingType = QORZEQDimensionTypes::Choose(view, records, definition.measuringMode, allowedTypes);
  if (!draftingType) return E_FAIL;
  return attempt.KeepIf(
      DimensionFactory(view, records, ttrs, semantic, type, subtype, &definition, *draftingType, dimension, true));
}

HRESULT QORZEQDimensionUIServices::CreateDimensionOnSketchElements(
    QORITTRS* ttrs, const QORListValQORBaseUnknown_var* elements, QORIView* view, const QORDimDefinition* definition,
    const QORRawCollint* allowedTypes, bool semantic, QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
    QORIZEQ** dimension) const {
  if (!dimension) return E_FAIL;
  QORAttempt attempt;
  QORIDftAnnotation_var drawing;
  QORIZEQ_var annotation;
  // Drawing and annotation are made apart and then joined by SetRepresentation. Unlike in
  // DimensionFactory, the annotation gets no product and no generative parameters are looked for.
  if (FAILED(
          CreateDimensionOnSketchElementsWithoutZEQ(ttrs, elements, view, definition, allowedTypes, drawing.Out())) ||
      FAILED(CreateDimensionWithoutAnnotation(SetOfView(view), nullptr, ttrs, semantic, type, subtype,
                                              annotation.Out())) ||
      FAILED(QORIZEQDrawable_var(annotation)->SetRepresentation(drawing)))
    return E_FAIL;
  Finish(annotation);
  return attempt.KeepIf(Give(dimension, annotation));
}

HRESULT QORZEQDimensionUIServices::CreateNonSemanticFromSemantic(QORIZEQ* source, QORIZEQ** result) {
  QORAttempt attempt;
  const QORIZEQ_var bare = Ask(FactoryBeside(source), &QORIZEQFactory::CreateNonSemanticDimension);
  return attempt.KeepIf(CreateDimensionFromExistingDimension(source, bare, result));
}

bool QORZEQDimensionUIServices::IsValid(QORIZEQ* dimension) {
  const QORIZEQValidity_var validity = dimension;
  int code = 0;
  return validity && SUCCEEDED(validity->GetValidity(nullptr, &code)) && code == QORZEQValid;
}

HRESULT QORZEQDimensionUIServices::CreateSemanticFromNonSemantic(QORIZEQ* source, QORIZEQ** result) {
  const auto meaning = QORZEQDimensionTypes::SemanticTypeOf(QORIDrwDimDimension_var(source));
  const QORIZEQFactory_var factory = FactoryBeside(source);
  if (!meaning || !factory) return E_FAIL;
  QORAttempt attempt;
  QORIZEQ_var bare;
  factory->CreateSemanticDimension(bare.Out(), meaning->type, meaning->subtype);
  return attempt.KeepIf(CreateDimensionFromExistingDimension(source, bare, result));
}

HRESULT QORZEQDimensionUIServices::CreateBasicFromNonSemantic(QORIZEQ* source, QORIZEQ** result) {
  QORAttempt attempt;
  const QORIZEQ_var bare = Ask(FactoryBeside(source), &QORIZEQFactory::CreateBasicDimension);
  QORIZEQ_var basic;
  // The new dimension goes to a local handle first, so that result is written only after
  // Regenerate has succeeded too.
  if (!result || FAILED(CreateDimensionFromExistingDimension(source, bare, basic.Out()))) return E_FAIL;
  const QORIZEQRegenerate_var drawing = basic;
  return drawing && SUCCEEDED(drawing->Regenerate()) ? attempt.KeepIf(Give(result, basic)) : E_FAIL;
}

// The common part of the three conversions, which supply the empty annotation and hold the
// attempt. Supports and drawing must go over or the call fails; the results of copying look and
// parameters are ignored. The source is not removed here.
HRESULT QORZEQDimensionUIServices::CreateDimensionFromExistingDimension(QORIZEQ* source, const QORIZEQ_var& bare,
                                                                        QORIZEQ** result) {
  if (!bare || !result || !Is<QORIDrwDimDimension>(source) ||
      FAILED(bare->SetTTRSList(Ask(source, &QORIZEQ::GetTTRSList))) ||
      FAILED(CopyDrawable(*QORIZEQDrawable_var(source), *QORIZEQDrawable_var(bare))))
    return E_FAIL;
  CopyDimensionProperties(source, bare);
  TransGenerativeParameters(source, bare);
  QORShowNew(bare);
  return Give(result, bare);
}
