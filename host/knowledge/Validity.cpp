#include "knowledge/Validity.h"

#include "annotation/AreaRelation.h"
#include "annotation/Datums.h"
#include "annotation/DeviationStore.h"
#include "annotation/DimensionLimits.h"
#include "annotation/GeneralTolerances.h"
#include "annotation/Labels.h"
#include "annotation/SetStore.h"
#include "annotation/Tolerance.h"
#include "annotation/ToleranceStore.h"
#include "annotation/ToleranceZoneStore.h"
#include "annotation/Tolerances.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/Masters.h"
#include "drafting/TextStore.h"
#include "knowledge/Objections.h"
#include "knowledge/Rules.h"
#include "model/Document.h"
#include "parameters/ParameterStore.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/TTRSStore.h"
#include "ttrs/Versioning.h"

namespace host {
namespace {

// Targets with the same letters may be numbered through several sets, so they are judged together.
std::vector<QORBaseUnknown_var> JudgedWith(Feature& annotation) {
  std::vector<QORBaseUnknown_var> judged{&annotation};
  if (!Is<QORIZEQDatumTargetKind>(&annotation)) return judged;
  for (const Feature* set : annotation.Document()->FeaturesOfType(zeq::SetType))
    for (Feature* target : zeq::TargetsLetteredLike(*set, annotation))
      if (target != &annotation) judged.push_back(target);
  return judged;
}

std::vector<std::string> RulesViolatedBy(Feature& annotation) {
  if (!Is<QORIZEQDatumKind>(&annotation) && !Is<QORIZEQDatumTargetKind>(&annotation) &&
      !Is<QORIZEQGeometricTolerance>(&annotation))
    return {};
  const QORRuleScope scope(JudgedWith(annotation));
  std::vector<std::string> violated;
  for (const QORICheck_var& rule : ActiveRulesOf(QORNew<QORObject>("QORZEQRuleBase"))) {
    QORListValQORISpecObject_var failed;
    QORICheckReport_var(rule)->ExtractReport(QORICheckReport::Failed, failed);
    if (failed.Locate(&annotation)) violated.push_back(rule->GetLateType());
  }
  return violated;
}

// Whether the annotation is a dimension, or hangs on a dimension that isn't the size of something round.
bool IsAboutLength(const Feature& annotation) {
  if (annotation.Is(zeq::AnyDimensionType)) return true;
  const Feature* drawing = annotation.Is(zeq::AnnotationType) ? annotation.Get(zeq::Drawing) : nullptr;
  const Feature* link = drawing ? LinkToMaster(*drawing) : nullptr;
  const Feature* master = link ? MasterBehind(*link) : nullptr;
  return master && master->Is(DimensionDrawingType) && !IsSizeOfRound(*master);
}

// Only a length holds where other solids cover its face. The direction of a zone may be that of any face.
bool StandsOnLostGeometry(const Feature& annotation, Feature* support) {
  const auto isLost = [&](Feature* each) {
    return HasLostGeometry(*each) || (!IsAboutLength(annotation) && HasLostSurface(*zeq::WithoutDirection(each)));
  };
  if (support) return isLost(support);
  if (annotation.Is(zeq::StatisticalType)) return zeq::HasLostPoint(annotation);
  return std::ranges::any_of(annotation.Items(zeq::Supports), isLost);
}

// Each of these rules tells how the loss is mended.
const char* RuleOfLostGeometry(const Feature& annotation) {
  return annotation.Is(zeq::StatisticalType) ? "ZEQRuleLostPoint" : "ZEQRuleLostGeometry";
}

bool HasLostZoneGeometry(const Feature& annotation) {
  const auto isLost = [&](const LinkKey& key) { return annotation.Get(key) && HasLostGeometry(*annotation.Get(key)); };
  return annotation.Is(zeq::ToleranceType) && (isLost(zeq::ZoneDirection) || isLost(zeq::ProjectedZoneReference));
}

bool ShowsLostAttribute(const Feature& annotation) {
  return annotation.Get(zeq::Drawing) && ShowsLostParameter(*annotation.Get(zeq::Drawing));
}

// Whether a label of the frame names no datum, or one that stands on nothing or has lost its geometry.
bool LacksDatum(const Feature& frame) {
  const auto isLacking = [](const Feature* label) {
    const Feature* datum = label->Get(zeq::NamedDatum);
    return !datum || !zeq::MainSupportOf(*datum) || StandsOnLostGeometry(*datum, nullptr);
  };
  return std::ranges::any_of(zeq::BoxLabelsOf(frame), isLacking);
}

// A dimension is judged by what its drawing measures, which may be other elements than those of its support. The sketch
// of a projected zone may stand in another view than its frame.
bool LiesInUnsuitablePlane(const Feature& annotation) {
  const Feature* drawing = annotation.Get(zeq::Drawing);
  if (!drawing) return false;
  const auto demand = drawing->Is(DimensionDrawingType) ? FigureOf(*drawing)
                                                        : DimensionFigure{.inPlane = zeq::DirectionOfZone(annotation)};
  return demand && !demand->Suits(PlaneOfDrawing(*drawing).GetNormal());
}

bool IsFrameOfEarlierVersion(Feature& annotation) {
  constexpr int FirstCurrentVersion = 51804, UpgradedLevel = 4;
  const Feature* drawing = annotation.Get(zeq::Drawing);
  if (drawing && drawing->Is(EarlierFrameDrawingType)) return true;
  const auto versions = annotation.Is(zeq::ToleranceType) ? CreateQORITTRSVersionningServices() : nullptr;
  int version = 0, level = 0;
  return versions && SUCCEEDED(versions->GetVersion(&annotation, version, level)) && version < FirstCurrentVersion &&
         level < UpgradedLevel;
}

// Whether a line of the frame states no zone. A tabulated value needs a name, and only a material condition lets a zone
// grow from nothing.
bool HasEmptyLine(const Feature& tolerance) {
  const int condition = tolerance.Get(zeq::MaterialCondition);
  const bool growsFromNothing = zeq::Admits(tolerance, &zeq::Characteristic::materialCondition) &&
                                (condition == QORModifierMaximumMaterial || condition == QORModifierLeastMaterial);
  const auto isEmpty = [&](const zeq::ValueKeys& line) {
    if (zeq::IsTabulated(tolerance, line)) return Trimmed(TextOf(tolerance.Get(line.tabulated)).Utf8()).empty();
    return !growsFromNothing && RealOf(tolerance.Get(line.numerical)) == 0;
  };
  return isEmpty(zeq::MainValue) || (tolerance.Get(zeq::HasRefinement) && isEmpty(zeq::Refinement)) ||
         (tolerance.Get(zeq::HasRestrictiveValue) && isEmpty(zeq::RestrictiveValue));
}

// Whether the tolerance is projected over no length, or stated per no length or area.
bool HoldsOverNothing(const Feature& tolerance) {
  const auto isNothing = [&](const PartKey& length) { return RealOf(tolerance.Get(length)) == 0; };
  const PartKey* secondSide = zeq::SecondUnitLengthOf(tolerance);
  return (tolerance.Get(zeq::UnitBasis) &&
          (isNothing(zeq::UnitBasisLength1) || (secondSide && isNothing(*secondSide)))) ||
         (tolerance.Get(zeq::HasProjectedZone) && zeq::Admits(tolerance, &zeq::Characteristic::projectedZone) &&
          isNothing(zeq::ProjectedZoneLength));
}

bool HasEmptyZone(const Feature& annotation) {
  return annotation.Is(zeq::ToleranceType) && (HasEmptyLine(annotation) || HoldsOverNothing(annotation));
}

bool HasCrossedLimits(const Feature& annotation) {
  if (!annotation.Is(zeq::DimensionType) || annotation.Get(zeq::ValueType) != QORZEQNumericalLimits) return false;
  const zeq::Limits limits = zeq::LimitsOf(annotation);
  return limits.upper < limits.lower;
}

bool HasUnknownFitClass(const Feature& annotation) {
  return annotation.Is(zeq::DimensionType) && annotation.Get(zeq::ValueType) == QORZEQTabulatedClass &&
         !zeq::IsFitClass(Trimmed(TextOf(annotation.Get(zeq::TabulatedValue)).Utf8()));
}

bool HasNoGeneralTolerance(const Feature& annotation) {
  return annotation.Is(zeq::DimensionType) && annotation.Get(zeq::ValueType) == QORZEQGeneralTolerance &&
         !zeq::GeneralDeviationOf(annotation);
}

// An angle may well be limited at 0. The part is made to its nominal size, so the nominal size lies on the right side
// of the limit.
bool HasNoSingleLimit(const Feature& annotation) {
  constexpr int Maximum = 1;
  if (!annotation.Is(zeq::DimensionType) || annotation.Get(zeq::ValueType) != QORZEQSingleLimit) return false;
  const double limit = zeq::SingleLimitOf(annotation);
  const double excess = zeq::ValueOfDimension(annotation).value_or(limit) - limit;
  const bool isMaximum = annotation.Get(zeq::SimpleLimitType) == Maximum;
  return (limit <= 0 && !zeq::IsAngular(annotation)) || (isMaximum ? excess : -excess) > QORFunctionEpsg();
}

// The distance of two steps may change its sign, and two axes may meet; a diameter, a width or an edge can't vanish.
bool HasImpossibleSize(const Feature& annotation) {
  if (!annotation.Is(zeq::DimensionType) || annotation.Get(zeq::ValueType) != QORZEQNumericalLimits) return false;
  const Feature* drawing = Feature::Of(annotation.Get(zeq::Drawing), DimensionDrawingType);
  if (!drawing || MeasureOf(*drawing) == Measure::Angle) return false;
  const double smallest = MeasuredValueOf(*drawing) + zeq::LimitsOf(annotation).lower;
  Feature* feature = TypicalMemberOf(zeq::MainSupportOf(annotation));
  const bool isWithinFeature = IsFeatureOfSize(feature) && CountSurfacesOf(*feature) >= EndsOf(*drawing).size();
  if (MeasureOf(*drawing) != Measure::Distance || isWithinFeature) return smallest < QORFunctionEpsg();
  const auto isStep = [](const Feature* end) {
    const std::optional<Shape> shape = MeasuredShapeOf(end->Get(dimend::Element));
    return !shape || shape->Is(Shape::Kind::Plane);
  };
  return smallest < -QORFunctionEpsg() && !std::ranges::all_of(EndsOf(*drawing), isStep);
}

}  // namespace

bool HasLostReference(const Feature& annotation) {
  if (annotation.Is(zeq::ReferenceFrameType))
    return LacksDatum(annotation) || StandsOnLostGeometry(annotation, nullptr);
  const bool isStatistical = annotation.Is(zeq::StatisticalType);
  if (!isStatistical && !annotation.Is(zeq::ToleranceWithDRFType)) return false;
  const Feature* frame = annotation.Get(isStatistical ? zeq::statistical::PositioningSystem : zeq::ReferenceFrame);
  return !frame || LacksDatum(*frame);
}

bool HasLostSomething(const Feature& annotation) {
  return StandsOnLostGeometry(annotation, nullptr) || HasLostReference(annotation) || HasLostZoneGeometry(annotation) ||
         ShowsLostAttribute(annotation);
}

void Diagnosis::Note(QORZEQValidityCode fault, std::string rule) {
  if (rules.empty()) code = fault;
  if (!std::ranges::count(rules, rule)) rules.push_back(std::move(rule));
}

Diagnosis DiagnoseByHost(Feature& annotation, Feature* support) {
  Diagnosis diagnosis;
  const auto note = std::bind_front(&Diagnosis::Note, &diagnosis);
  const bool isFrame = annotation.Is(zeq::ReferenceFrameType);
  if (!isFrame && StandsOnLostGeometry(annotation, support)) note(QORZEQGeometryLost, RuleOfLostGeometry(annotation));
  if (HasLostReference(annotation)) note(isFrame ? QORZEQDatumLost : QORZEQReferenceLost, "ZEQRuleLostReference");
  if (HasLostZoneGeometry(annotation)) note(QORZEQReferenceLost, "ZEQRuleLostZoneGeometry");
  if (ShowsLostAttribute(annotation)) note(QORZEQReferenceLost, "ZEQRuleLostAttribute");
  if (LiesInUnsuitablePlane(annotation)) note(QORZEQPlaneUnsuitable, "ZEQRuleAnnotationPlane");
  if (IsFrameOfEarlierVersion(annotation)) note(QORZEQRuleViolated, "ZEQRuleGeomTolDisplay");
  for (const char* rule : ObjectionsTo(annotation, support)) note(QORZEQRuleViolated, rule);
  if (zeq::RestrictsNothing(annotation) || zeq::StandsOnFaultyArea(annotation))
    note(QORZEQRuleViolated, "ZEQRuleRestrictedArea");
  if (HasEmptyZone(annotation)) note(QORZEQRuleViolated, "ZEQRuleEmptyZone");
  if (HasCrossedLimits(annotation)) note(QORZEQRuleViolated, "ZEQRuleDimLimits");
  if (HasUnknownFitClass(annotation)) note(QORZEQRuleViolated, "ZEQRuleDimFitClass");
  if (HasNoGeneralTolerance(annotation)) note(QORZEQRuleViolated, "ZEQRuleDimGeneralClass");
  if (zeq::HasClassOfOtherSide(annotation)) note(QORZEQRuleViolated, "ZEQRuleDimFitSide");
  if (HasNoSingleLimit(annotation)) note(QORZEQRuleViolated, "ZEQRuleDimSingleLimit");
  if (HasImpossibleSize(annotation)) note(QORZEQRuleViolated, "ZEQRuleDimPositive");
  return diagnosis;
}

Diagnosis Diagnose(Feature& annotation, Feature* support) {
  Diagnosis diagnosis = DiagnoseByHost(annotation, support);
  for (std::string& rule : RulesViolatedBy(annotation)) diagnosis.Note(QORZEQRuleViolated, std::move(rule));
  return diagnosis;
}

// The library's rule on unique labels asks the object that it extends.
class DatumLabelUniqueness : public QORIZEQDatumLabelUniqueness {
public:
  HRESULT CheckUniqueness(QORIZEQ* annotation, int* status) override {
    Feature* datum = Feature::Of(annotation);
    if (!Is<QORIZEQDatum>(datum) || !datum->Father()) return E_FAIL;
    const std::size_t bearers = zeq::AllDatumsLabelled(*datum->Father(), zeq::LabelOf(*datum)).size();
    return GiveValue(status, bearers > 1 ? Shared : Unique);
  }
};
QOR_EXTENSION(DatumLabelUniqueness, "ZEQRuleDatumLabelUnicity", QORIZEQDatumLabelUniqueness)

class DatumSearchView : public FeatureView, public QORIZEQDatumSearch {
public:
  std::vector<QORBaseUnknown_var> GetDatumsLabelled(const QORUnicodeString& label) override {
    const Features datums = zeq::AllDatumsLabelled(Self(), label);
    return {datums.begin(), datums.end()};
  }
};
QOR_EXTENSION(DatumSearchView, "QORZEQSet", QORIZEQDatumSearch)

}  // namespace host
