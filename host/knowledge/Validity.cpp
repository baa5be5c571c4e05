#include "knowledge/Validity.h"

#include "annotation/Datums.h"
#include "annotation/DimensionLimits.h"
#include "annotation/PlaneDemand.h"
#include "annotation/SetStore.h"
#include "annotation/Tolerance.h"
#include "annotation/ToleranceStore.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/FrameStore.h"
#include "knowledge/Rules.h"
#include "ttrs/TTRSStore.h"
#include "ttrs/Versioning.h"

namespace host {
namespace {

// What was read from the documents, kept until one of them changes or the user turns to another.
template <class Value>
class Remembered {
public:
  Value* Current() {
    return clock_ == Feature::Clock() && editor_ == QORFrmEditor::GetCurrentEditor() ? &value_ : nullptr;
  }
  Value& Renew(Value value) {
    clock_ = Feature::Clock();
    editor_ = QORFrmEditor::GetCurrentEditor();
    return value_ = std::move(value);
  }

private:
  std::optional<std::uint64_t> clock_;
  const QORFrmEditor* editor_ = nullptr;
  Value value_;
};

using Violations = std::unordered_map<const Feature*, std::vector<std::string>>;

Violations RunRules() {
  Violations violations;
  for (const QORICheck_var& rule : ActiveRulesOf(QORNew<QORObject>("QORZEQRuleBase"))) {
    QORListValQORISpecObject_var failed;
    QORICheckReport_var(rule)->ExtractReport(QORICheckReport::Failed, failed);
    for (const QORISpecObject_var& annotation : failed)
      violations[Feature::Of(annotation)].push_back(rule->GetLateType());
  }
  return violations;
}

// A rule always judges the whole document. So the rules run only for the kinds that they are about, and one run
// answers for all of these.
std::vector<std::string> RulesViolatedBy(Feature& annotation) {
  if (!Is<QORIZEQDatumKind>(&annotation) && !Is<QORIZEQDatumTargetKind>(&annotation) &&
      !Is<QORIZEQGeometricTolerance>(&annotation))
    return {};
  auto& remembered = InSession<Remembered<Violations>>();
  return (remembered.Current() ? *remembered.Current() : remembered.Renew(RunRules()))[&annotation];
}

bool StandsOnLostGeometry(const Feature& annotation, Feature* support) {
  if (support) return HasLostGeometry(*support);
  return std::ranges::any_of(annotation.Items(zeq::Supports), [](Feature* each) { return HasLostGeometry(*each); });
}

bool NamesUnknownDatum(const Feature& frame) {
  return std::ranges::any_of(zeq::Boxes, [&](const ChildrenKey* box) {
    return std::ranges::any_of(frame.Items(*box), [](Feature* label) { return !label->Get(zeq::NamedDatum); });
  });
}

bool HasLostReference(const Feature& annotation) {
  if (annotation.Is(zeq::ReferenceFrameType)) return NamesUnknownDatum(annotation);
  if (!annotation.Is(zeq::ToleranceWithDRFType)) return false;
  const Feature* frame = annotation.Get(zeq::ReferenceFrame);
  return !frame || NamesUnknownDatum(*frame);
}

// A dimension is judged by what its drawing measures, which may be other elements than those of its support.
bool LiesInUnsuitablePlane(const Feature& annotation) {
  const Feature* drawing = annotation.Get(zeq::Drawing);
  if (!drawing) return false;
  const auto demand = drawing->Is(DimensionDrawingType) ? FigureOf(*drawing) : zeq::DemandOnPlane(annotation);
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

bool HasCrossedLimits(const Feature& annotation) {
  if (!annotation.Is(zeq::DimensionType) || annotation.Get(zeq::ValueType) != QORZEQNumericalLimits) return false;
  const zeq::Limits limits = zeq::LimitsOf(annotation);
  return limits.upper < limits.lower;
}

}  // namespace

Diagnosis Diagnose(Feature& annotation, Feature* support) {
  Diagnosis diagnosis;
  const auto note = [&](QORZEQValidityCode code, std::string rule) {
    if (diagnosis.rules.empty()) diagnosis.code = code;
    diagnosis.rules.push_back(std::move(rule));
  };
  if (StandsOnLostGeometry(annotation, support)) note(QORZEQGeometryLost, "ZEQRuleLostGeometry");
  if (HasLostReference(annotation)) note(QORZEQReferenceLost, "ZEQRuleLostReference");
  if (LiesInUnsuitablePlane(annotation)) note(QORZEQPlaneUnsuitable, "ZEQRuleAnnotationPlane");
  if (IsFrameOfEarlierVersion(annotation)) note(QORZEQRuleViolated, "ZEQRuleGeomTolDisplay");
  if (HasCrossedLimits(annotation)) note(QORZEQRuleViolated, "ZEQRuleDimLimits");
  for (std::string& rule : RulesViolatedBy(annotation)) note(QORZEQRuleViolated, std::move(rule));
  return diagnosis;
}

// The library's rule on unique labels asks the object that it extends. Each set is read once.
class DatumLabelUniqueness : public QORIZEQDatumLabelUniqueness {
public:
  HRESULT CheckUniqueness(QORIZEQ* annotation, int* status) override {
    Feature* datum = Feature::Of(annotation);
    if (!Is<QORIZEQDatum>(datum) || !datum->Father()) return E_FAIL;
    auto& bySet = uses_.Current() ? *uses_.Current() : uses_.Renew({});
    UsesOfLabels& uses = bySet[datum->Father()];
    if (uses.empty()) uses = CountLabels(*datum->Father());
    return GiveValue(status, uses[zeq::LabelOf(*datum).Wide()] > 1 ? Shared : Unique);
  }

private:
  using UsesOfLabels = std::unordered_map<std::wstring, int>;

  static UsesOfLabels CountLabels(const Feature& set) {
    UsesOfLabels uses;
    for (const LateType* type : {&zeq::DatumType, &zeq::NonSemanticDatumType})
      for (const Feature* datum : zeq::MembersOfType(set, *type)) ++uses[zeq::LabelOf(*datum).Wide()];
    return uses;
  }

  Remembered<std::unordered_map<const Feature*, UsesOfLabels>> uses_;
};
QOR_EXTENSION(DatumLabelUniqueness, "ZEQRuleDatumLabelUnicity", QORIZEQDatumLabelUniqueness)

}  // namespace host
