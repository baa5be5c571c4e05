#include "QORZEQGeneratedSize.h"

#include "QORIZEQDimFactoryAdvanced.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQCGToolbox.h"
#include "QORZEQDimensionToolbox.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQFeatureHelpers.h"
#include "annotation/Annotation.h"
#include "annotation/Dimensions.h"
#include "component/Errors.h"
#include "constructed/ConstructedGeometry.h"
#include "drafting/Dimension.h"
#include "drafting/DimensionLook.h"
#include "drafting/Drawing.h"
#include "geometry/Points.h"
#include "knowledge/Expert.h"
#include "model/Attempt.h"
#include "model/Document.h"
#include "services/Placement.h"
#include "services/SetAccess.h"
#include "services/TTRSAgent.h"
#include "ttrs/CreationServices.h"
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
  const QORIRGE_var first = firstOf(QORZEQSupportOf(dimension));
  const QORITTRS_var wall = ConstructionTTRSOf(Ask(first, &QORIRGE::GetGeometricElement));
  return wall ? firstOf(wall) : first;
}

bool IsSeenAt(QORIZEQ* dimension, const QORPathElement& path) {
  if (QORDocument::Of(dimension) == QORDocument::Of(path.GetLeaf())) return true;
  const QORIConnector_var connector = Ask(FirstElementOf(dimension), &QORIRGE::GetGeometricElement);
  const QORIProduct_var inWork = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentProduct);
  return PrdIsConnectedThrough(connector, path) && QORIsWithinReach(inWork, dimension, path.Find<QORIProduct>());
}

QORIZEQ_var DimensionDrivenBy(const QORISpecAttrAccess_var& parameter, const QORPathElement& path) {
  const std::unique_ptr<QORListValQORBaseUnknown_var> users(
      parameter ? parameter->ListPointingObjects(QORIZEQGenerativeParameters::InterfaceId) : nullptr);
  for (const QORIZEQGenerativeParameters_var driven : users ? *users : QORListValQORBaseUnknown_var()) {
    QORListValQORISpecObject_var driving;
    QORISpecObject_var feature;
    if (!Is<QORIZEQDimVisu>(driven) && SUCCEEDED(driven->GetParameters(&driving, feature.Out())) &&
        driving[1] == parameter && !QORZEQIsClipSource(driven) && IsSeenAt(QORIZEQ_var(driven), path))
      return driven;
  }
  return nullptr;
}

bool IsOfThread(const QORSO& driven) { return driven.GetSize() && Is<QORIPrtThreadable>(driven.PathAt(0)->GetLeaf()); }

bool IsDiameterOfThread(QORIZEQFeatureDimensioning& feature, QORISpecObject* parameter) {
  QORZEQDimensionType type = QORZEQLinearDimension;
  QORZEQLinearDimensionSubType subtype = QORZEQDistanceSubType;
  return SUCCEEDED(feature.GetDimensionType(parameter, type, subtype)) && subtype == QORZEQThreadSubType;
}

QORSO WallOfThread(const QORPathElement& threaded) {
  QORSO wall;
  if (const auto factory = QORService<QORIXOVGeometryFactory>()) wall.AddElement(factory->FindThreadedWall(threaded));
  return wall;
}

// Of the wall and its copies in a pattern: what the set has already, else new ones.
std::vector<QORIXOVGeometry_var> UseThreadGeometry(const QORPathElement& threaded) {
  const auto sets = QORService<QORIXOVSetAccess>();
  QORIProduct_var product;
  QORPathElement_var context;
  QORIXOVSet_var set;
  if (!sets || FAILED(sets->GetElementContext(threaded, product.Out(), context.Out())) ||
      FAILED(sets->GetSetOfProduct(product, QORIXOVSetAccess::FindOrMake, set.Out(), nullptr)))
    return {};
  const QORSO selection = WallOfThread(threaded);
  QORITTRS_var wall;
  if (FAILED(QORNew<QORZEQTTRSAgent>(0, product)->GetTTRS(&selection, wall.Out()))) return {};
  const QORITTRS_var pattern = QORTTRSCreationServices(wall).CreatePatternOfCopies();
  std::vector<QORIXOVGeometry_var> threads;
  for (const QORITTRS_var each : pattern ? ComponentsOf(pattern) : std::vector<QORBaseUnknown_var>{wall})
    threads.push_back(QORZEQCGToolbox::UseThreadOn(QORITTRS_var(each), set));
  return threads;
}

QORITTRS_var Composed(const std::vector<QORBaseUnknown_var>& members) {
  const QORITTRSFactory_var factory = QORISpecObject_var(members.front())->GetFeatContainer();
  QORITTRS_var ttrs;
  if (factory) factory->CreateTTRS({members.begin(), members.end()}, ttrs.Out());
  return ttrs;
}

QORITTRS_var LimitsOf(QORIXOVGeometry* thread) {
  QORITTRSList_var planes;
  QORZEQDimensionUIServices::GetThreadPlanesTTRS(thread, planes.Out());
  return Composed(ItemsOf(planes));
}

QORIZEQ_var CreateThreadDimension(const QORPathElement& threaded, bool isDiameter) {
  const std::vector<QORIXOVGeometry_var> threads = UseThreadGeometry(threaded);
  if (threads.empty()) return nullptr;
  const QORISpecObject_var feature = threaded.GetLeaf();
  const QORZEQDimensionUIServices services;
  QORIZEQAdvDim_var made;
  isDiameter ? services.CreateDiamThreadDim(threads.front(), feature, made.Out())
             : services.CreateDeptThreadDim(threads.front(), feature, made.Out());
  const QORIZEQ_var dimension = made;
  if (!dimension || threads.size() == 1) return dimension;
  std::vector<QORBaseUnknown_var> members;
  for (QORIXOVGeometry* thread : threads) members.push_back(isDiameter ? OwnTTRSOf(thread) : LimitsOf(thread));
  dimension->SetTTRSList(QORCreateQORITTRSList({Composed(members)}));
  return dimension;
}

// Turns the angle until it measures what its parameter says; its present sector is tried first.
void OrientAngleDimension(const QORIDrwDimDimension_var& dimension, const QORIVbeParm_var& parameter) {
  const QORIDrwDimValue_var value = Ask(dimension, &QORIDrwDimDimension::GetValue);
  double wanted = 0, measured = 0;
  if (!value || FAILED(parameter->GetReal(&wanted))) return;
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
  if (!view || FAILED(view->GetPlane(&plane))) return;
  QORMathTransformation intoSet;
  if (const QORIRGETopology_var element = FirstElementOf(dimension)) element->GetPlacement(&intoSet);
  QORIDrwAnnotation_var(dimension)->SetPosition(plane.To2D(intoSet * point));
  drawable->SetDepth(plane.DepthOf(intoSet * point));
  if (const auto placement = QORService<QORIZEQPlacement>()) placement->MakeRoom(dimension);
}

// As its count.
bool HasTextBesideValue(QORIZEQ* dimension) {
  const QORIDrwDimTexts_var texts = TextsOf(QORIDrwDimDimension_var(dimension));
  QORIDrwDimTexts::Associated beside;
  return texts && SUCCEEDED(texts->GetAssociatedTexts(&beside)) &&
         std::ranges::any_of(beside, [](const QORUnicodeString& text) { return !text.IsEmpty(); });
}

bool CarriesOthers(QORIZEQ* dimension) {
  return !ItemsOf(Ask(QORIZEQSlaveAnnotations_var(dimension), &QORIZEQSlaveAnnotations::GetSlaveAnnotations)).empty();
}

}  // namespace

// The diameter of a thread is driven by its designation, when it has one.
QORIZEQ_var QORZEQGeneratedSize::FindDimension() const {
  if (const QORIZEQ_var dimension = DimensionDrivenBy(parameter, *path)) return dimension;
  QORIVbeParm_var designation, diameter, pitch;
  if (const QORIPrtThreadStandard_var thread = feature)
    thread->GetDiameterParameters(designation.Out(), diameter.Out(), pitch.Out());
  const QORIZEQ_var ofThread = diameter == parameter ? DimensionDrivenBy(designation, *path) : nullptr;
  return ofThread ? ofThread : FindSharedDimension();
}

// Several features have it in common, each with a parameter of its own, so none of these drives it. It may lie in the
// set in work or in that of the part.
QORIZEQ_var QORZEQGeneratedSize::FindSharedDimension() const {
  const auto usage = QORService<QORIZEQUsedKinds>();
  QORSO geometry = GetGeometry();
  const bool isOfThread = IsOfThread(geometry);
  if (!usage) return nullptr;

  const QORAttempt lent;
  if (isOfThread) {
    geometry.Empty();
    if (IsDiameterOfThread(*feature, parameter))
      for (QORIXOVGeometry* thread : UseThreadGeometry(*path) | std::views::take(1))
        geometry.AddElement(QORPathOf(thread));
  }
  for (const QORIProduct_var& holder : {QORIProduct_var(), path->Find<QORIProduct>()}) {
    QORITTRS_var support;
    if (FAILED(QORNew<QORZEQTTRSAgent>(0, holder)->GetTTRS(&geometry, support.Out()))) continue;
    for (const QORIZEQ_var dimension : usage->GetDimensions(support))
      if (!Is<QORIZEQDimVisu>(dimension) && QORZEQDimensionUIServices::ShowsParameter(dimension, *feature, parameter))
        return dimension;
  }
  return nullptr;
}

QORSO QORZEQGeneratedSize::GetGeometry() const {
  QORSO driven, geometry;
  if (FAILED(feature->GetDrivenGeometry(parameter, driven))) return geometry;
  for (const QORPathElement_var& each : driven.Paths()) geometry.AddElement(QORPathOf(each->GetLeaf(), path));
  return geometry;
}

// The parameter's own tolerance comes again with the next dimension.
bool QORZEQGeneratedSize::IsSpecified(QORIZEQ* dimension) {
  const QORZEQAttributes attributes(dimension);
  if (CarriesOthers(dimension) || HasTextBesideValue(dimension)) return true;
  if (!dimension->IsAKindOf("QORZEQDimension") || attributes.GetInteger("ValueType") != QORZEQNumericalLimits ||
      attributes.GetBoolean("EnvelopCondition") != QORZEQFollowsAsme(dimension) ||
      attributes.GetBoolean("ControlRadius") || attributes.GetBoolean("Pitch"))
    return true;

  const QORIZEQDimensionValue_var size = dimension;
  const auto limits = [&] {
    std::pair<double, double> both;
    size->GetLimits(&both.first, &both.second);
    return both;
  };
  const auto present = limits();
  const QORAttempt attempt;
  size->SetLimits(0, 0);
  return FAILED(QORIZEQGenerativeParameters_var(dimension)->Apply()) || limits() != present;
}

QORIZEQ_var QORZEQGeneratedSize::CreateDimension() const {
  const auto factory = QORService<QORIZEQDimFactoryAdvanced>();
  QORZEQDimensionType type = QORZEQLinearDimension;
  QORZEQLinearDimensionSubType subtype = QORZEQDistanceSubType;
  if (!factory || FAILED(feature->Prepare()) || FAILED(feature->GetDimensionType(parameter, type, subtype)))
    return nullptr;
  QORSO geometry = GetGeometry();
  if (!geometry.GetSize()) return nullptr;

  QORAttempt attempt;
  QORIZEQ_var made;
  const bool isAngle = QORZEQDimensionToolbox::IsAngular(type);
  QORMathPoint place;
  const bool hasPlace = constraint && SUCCEEDED(constraint->GetPosition(&place));
  // Others would make room for it twice: where the factory puts it, and where it stands in its view.
  QORDimDefinition definition;
  if (hasPlace) definition.location = QORMathPoint2D();
  if (const QORListPtrQORBaseUnknown parameters{parameter}; !IsOfThread(geometry))
    factory->CreateDimensionWithDefinition(&geometry, feature, &parameters, type, subtype,
                                           isAngle ? QORAnnExtremity : QORAnnOtherElement, &definition, nullptr,
                                           nullptr, made.Out(), false);
  else
    made = CreateThreadDimension(*path, subtype == QORZEQThreadSubType);
  if (!made) return nullptr;
  if (type == QORZEQAngularDimension) OrientAngleDimension(made, parameter);
  if (hasPlace) PositionDimension(made, place);
  attempt.KeepIf(S_OK);
  return made;
}
