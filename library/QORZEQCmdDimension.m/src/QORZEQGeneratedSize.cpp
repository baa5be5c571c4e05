/*
 * Finds or makes the dimension that belongs to one parameter of a feature. The search goes through
 * the objects that point to the parameter and keeps to those that can be seen at the picked path.
 * Creation asks the feature for type and geometry, moves that geometry under the picked path and
 * lets a factory or the thread services build the dimension. After that an angle is turned into
 * the right sector, and the result is placed where the constraint stands.
 */
#include "QORZEQGeneratedSize.h"

#include "QORIZEQDimFactoryAdvanced.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQCGToolbox.h"
#include "QORZEQDimensionToolbox.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQFeatureHelpers.h"
#include "annotation/Annotation.h"
#include "annotation/Dimensions.h"
#include "component/Errors.h"
#include "constructed/ConstructedGeometry.h"
#include "drafting/Dimension.h"
#include "drafting/Drawing.h"
#include "geometry/Points.h"
#include "model/Attempt.h"
#include "model/Document.h"
#include "services/Placement.h"
#include "services/SetAccess.h"
#include "services/TTRSAgent.h"
#include "ttrs/RGE.h"

namespace {

constexpr double AngleTolerance = 0.001;
constexpr int KeepSector = -1;

// The first real geometry under the dimension: for a thread, its wall.
QORIRGE_var FirstElementOf(QORIZEQ* dimension) {
  const auto firstOf = [](QORITTRS* ttrs) -> QORIRGE_var {
    const std::vector<QORBaseUnknown_var> rges = QORZEQRGEsOf(ttrs);
    return rges.empty() ? nullptr : rges.front();
  };
  // When the first element is constructed geometry that has a TTRS of its own, the first element
  // of that one is taken instead; otherwise the first element itself.
  const QORIRGE_var first = firstOf(QORZEQSupportOf(dimension));
  const QORITTRS_var wall = ConstructionTTRSOf(Ask(first, &QORIRGE::GetGeometricElement));
  return wall ? firstOf(wall) : first;
}

bool IsSeenAt(QORIZEQ* dimension, const QORPathElement& path) {
  // In the same document there is no instance to tell apart. Across documents the connector of the
  // dimension's geometry must lead through the path, and the dimension must be within reach of the
  // product in work.
  if (QORDocument::Of(dimension) == QORDocument::Of(path.GetLeaf())) return true;
  const QORIConnector_var connector = Ask(FirstElementOf(dimension), &QORIRGE::GetGeometricElement);
  const QORIProduct_var inWork = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentProduct);
  return PrdIsConnectedThrough(connector, path) && QORIsWithinReach(inWork, dimension, path.Find<QORIProduct>());
}

QORIZEQ_var DimensionDrivenBy(const QORISpecAttrAccess_var& parameter, const QORPathElement& path) {
  // The list is handed over to the caller, so the unique_ptr deletes it. A null parameter gives no
  // list, and the loop then runs over an empty one.
  const std::unique_ptr<QORListValQORBaseUnknown_var> users(
      parameter ? parameter->ListPointingObjects(QORIZEQGenerativeParameters::InterfaceId) : nullptr);
  for (const QORIZEQGenerativeParameters_var driven : users ? *users : QORListValQORBaseUnknown_var()) {
    QORListValQORISpecObject_var driving;
    QORISpecObject_var feature;
    // The parameter must be the first of those that drive the dimension; one that drives it in a
    // later place doesn't count.
    if (!Is<QORIZEQDimVisu>(driven) && SUCCEEDED(driven->GetParameters(&driving, feature.Out())) &&
        driving[1] == parameter && !QORZEQIsClipSource(driven) && IsSeenAt(QORIZEQ_var(driven), path))
      return driven;
  }
  return nullptr;
}

// What the set has already on its wall, else a new one.
QORIXOVGeometry_var UseThreadGeometry(const QORPathElement& threaded) {
  const auto sets = QORService<QORIXOVSetAccess>();
  const auto factory = QORService<QORIXOVGeometryFactory>();
  QORIProduct_var product;
  QORPathElement_var context;
  QORIXOVSet_var set;
  if (!sets || !factory || FAILED(sets->GetElementContext(threaded, product.Out(), context.Out())) ||
      FAILED(sets->GetSetOfProduct(product, QORIXOVSetAccess::FindOrMake, set.Out(), nullptr)))
    return nullptr;
  QORSO selection;
  // The wall is selected in place of the thread, and the agent makes or finds the TTRS that the
  // thread geometry is asked for on.
  selection.AddElement(factory->FindThreadedWall(threaded));
  QORITTRS_var wall;
  if (FAILED(QORNew<QORZEQTTRSAgent>(0, product)->GetTTRS(&selection, wall.Out()))) return nullptr;
  return QORZEQCGToolbox::UseThreadOn(wall, set);
}

QORIZEQ_var CreateThreadDimension(const QORPathElement& threaded, bool isDiameter) {
  const QORIXOVGeometry_var thread = UseThreadGeometry(threaded);
  const QORISpecObject_var feature = threaded.GetLeaf();
  const QORZEQDimensionUIServices services;
  QORIZEQAdvDim_var made;
  isDiameter ? services.CreateDiamThreadDim(thread, feature, made.Out())
             : services.CreateDeptThreadDim(thread, feature, made.Out());
  return made;
}

// Turns the angle until it measures what its parameter says; its present sector is tried first.
void OrientAngleDimension(const QORIDrwDimDimension_var& dimension, const QORIVbeParm_var& parameter) {
  const QORIDrwDimValue_var value = Ask(dimension, &QORIDrwDimDimension::GetValue);
  double wanted = 0, measured = 0;
  if (!value || FAILED(parameter->GetReal(&wanted))) return;
  // Signs are ignored. If 60 is wanted and the present sector measures 120, sector 4 is tried;
  // should that measure -60, the difference is 0 and the search stops. When none fits, the
  // dimension stays in the last one tried, 2.
  for (const int sector : {KeepSector, 4, 1, 6, 3, 5, 0, 7, 2}) {
    dimension->SetAngleSector(sector);
    value->GetMeasuredValue(&measured);
    if (std::abs(std::abs(measured) - std::abs(wanted)) < AngleTolerance) break;
  }
  QORXHContext::Run([&] { QORISpecUpdate_var(dimension)->Update(); });
}

void PositionDimension(QORIZEQ* dimension, const QORMathPoint& point) {
  const QORIZEQDrawable_var drawable = dimension;
  const QORIZEQView_var view = Ask(drawable, &QORIZEQDrawable::GetView);
  QORMathPlane plane;
  // Without a view or its plane the dimension stays where it is.
  if (!view || FAILED(view->GetPlane(&plane))) return;
  QORMathTransformation intoSet;
  // The point is carried over by the placement of the first element; without one the
  // transformation keeps its initial value. The plane then splits the result into a position in
  // the view and a depth.
  if (const QORIRGETopology_var element = FirstElementOf(dimension)) element->GetPlacement(&intoSet);
  QORIDrwAnnotation_var(dimension)->SetPosition(plane.To2D(intoSet * point));
  drawable->SetDepth(plane.DepthOf(intoSet * point));
  if (const auto placement = QORService<QORIZEQPlacement>()) placement->FindPlaceFor(dimension);
}

}  // namespace

// The diameter of a thread is driven by its designation, when it has one.
QORIZEQ_var QORZEQGeneratedSize::FindDimension() const {
  if (const QORIZEQ_var dimension = DimensionDrivenBy(parameter, *path)) return dimension;
  QORIVbeParm_var designation, diameter, pitch;
  // A feature that is no standard thread leaves the three null; the designation then has no users,
  // and the answer is empty.
  if (const QORIPrtThreadStandard_var thread = feature)
    thread->GetDiameterParameters(designation.Out(), diameter.Out(), pitch.Out());
  return diameter == parameter ? DimensionDrivenBy(designation, *path) : nullptr;
}

QORIZEQ_var QORZEQGeneratedSize::CreateDimension() const {
  const auto factory = QORService<QORIZEQDimFactoryAdvanced>();
  QORZEQDimensionType type = QORZEQLinearDimension;
  QORZEQLinearDimensionSubType subtype = QORZEQDistanceSubType;
  if (!factory || FAILED(feature->Prepare()) || FAILED(feature->GetDimensionType(parameter, type, subtype)))
    return nullptr;
  QORSO driven, geometry;
  if (FAILED(feature->GetDrivenGeometry(parameter, driven))) return nullptr;
  // The feature names the geometry in its own terms; its leaves are put under the picked path, so
  // that the dimension lies on that instance.
  for (const QORPathElement_var& each : driven.Paths()) geometry.AddElement(QORPathOf(each->GetLeaf(), path));

  // Opened before anything is built. KeepIf is reached only with a dimension in hand, so the
  // return for an empty `made` leaves the attempt unkept.
  QORAttempt attempt;
  QORIZEQ_var made;
  const bool isAngle = QORZEQDimensionToolbox::IsAngular(type);
  QORMathPoint place;
  const bool hasPlace = constraint && SUCCEEDED(constraint->GetPosition(&place));
  // Others would make room for it twice: where the factory puts it, and where it stands in its view.
  QORDimDefinition definition;
  if (hasPlace) definition.location = QORMathPoint2D();
  // Threads go another way: their dimension lies on constructed geometry over the wall, made from
  // the picked path and not from `geometry`.
  if (const QORListPtrQORBaseUnknown parameters{parameter}; !Is<QORIPrtThreadable>(driven.PathAt(0)->GetLeaf()))
    factory->CreateDimensionWithDefinition(&geometry, feature, &parameters, type, subtype,
                                           isAngle ? QORAnnExtremity : QORAnnOtherElement, &definition, nullptr,
                                           nullptr, made.Out(), false);
  else
    made = CreateThreadDimension(*path, subtype == QORZEQThreadSubType);
  if (!made) return nullptr;
  // Orientation comes before the placing, which then works on the angle in its final sector.
  if (type == QORZEQAngularDimension) OrientAngleDimension(made, parameter);
  if (hasPlace) PositionDimension(made, place);
  attempt.KeepIf(S_OK);
  return made;
}
