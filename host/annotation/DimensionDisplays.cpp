#include "annotation/DimensionDisplays.h"

#include "annotation/DimensionLimits.h"
#include "annotation/DimensionStore.h"
#include "annotation/Dimensions.h"
#include "annotation/PlaneDemand.h"
#include "annotation/SetStore.h"
#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/Drawing.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "model/Archive.h"
#include "model/Attempt.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

constexpr double Spacing = 10;
constexpr Attribute<bool> AtLeader{"AtLeader"};
const UndeclaredKeys archivedDisplay{&AtLeader, &MadeAsDisplay};

struct Size {
  QORDrwDimType drawn;
  QORZEQLinearDimensionSubType subtype;
};

std::optional<Size> SizeOf(Feature& support) {
  switch (CanonicityOf(TypicalMemberOf(&support))) {
    case QORCanonicityCylindricalPinHole:
    case QORCanonicitySphere: return Size{QORDrwDimDiameter, QORZEQDiameterSubType};
    case QORCanonicityTabSlot: return Size{QORDrwDimDistance, QORZEQDistanceSubType};
    default: return std::nullopt;
  }
}

bool IsPointedAtBy(const Feature& display, const Feature& owner) {
  return std::ranges::count(DrawingsLinkedTo(display), owner.Get(Drawing)) > 0;
}

void SpreadDisplays(const Feature& owner) {
  Points2D taken;
  for (const Feature* display : DisplaysOf(owner)) {
    Feature* drawing = display->Get(Drawing);
    if (!drawing) continue;
    const auto isInTheWay = [&](const QORMathPoint2D& other) {
      return other.DistanceTo(drawing->Get(DrawingPosition)) < Spacing / 2;
    };
    while (std::ranges::any_of(taken, isInTheWay)) MoveDrawing(*drawing, {0, Spacing});
    taken.push_back(drawing->Get(DrawingPosition));
  }
}

}  // namespace

Features DisplaysOf(const Feature& owner) {
  Features displays = owner.Get(DimensionsVisu);
  if (Feature* single = owner.Get(DimVisu)) displays.insert(displays.begin(), single);
  return displays;
}

Features OwnersOfDisplay(const Feature& dimension) {
  const Features owners = dimension.PointedAtBy(DimVisu);
  return owners.empty() ? dimension.PointedAtBy(DimensionsVisu) : owners;
}

bool DrawDimension(Feature& dimension, Feature& draftingView, QORDrwDimType type, const QORDimDefinition& definition) {
  Feature* part = DimensionedPartOf(dimension);
  if (!part || HasLostGeometry(*part)) return false;
  QORAttempt attempt;
  std::vector<PickedEnd> ends;
  for (Feature* member : part->Get(ttrs::Composite) ? part->Get(TTRSComponents) : Features{part}) {
    Feature& end = Feature::Create(*dimension.Document(), DimensionEndType);
    end.Set(dimend::Element, RGEsOf(*member).front()->Get(RGEElement));
    ends.push_back({&end, std::nullopt, QORAnnOtherElement});
  }
  Feature* drawing = ends.size() <= 2 ? CreateDimensionDrawing(draftingView, ends, type, definition) : nullptr;
  const std::optional<double> depth = drawing ? DepthForDimension(*drawing) : std::nullopt;
  if (!depth) return false;
  dimension.Set(Drawing, drawing);
  dimension.Set(Depth, *depth);
  RedrawDimension(dimension);
  dimension.Announce(Change::Modified);
  return SUCCEEDED(attempt.KeepIf(S_OK));
}

Feature* AddDimensionDisplay(Feature& owner, Feature& support, Feature* leader) {
  const Feature* drawing = owner.Get(Drawing);
  const std::optional<Size> size = SizeOf(support);
  const auto showsSupport = [&](const Feature* each) { return MainSupportOf(*each) == &support; };
  if (!drawing || !size || std::ranges::any_of(DisplaysOf(owner), showsSupport)) return nullptr;

  QORAttempt attempt;
  Feature& display = CreateAnnotation(*owner.Father(), DimensionType, [&](Feature& dimension) {
    dimension.Set(LinearSubType, size->subtype);
    SetTypeOfDimension(dimension, QORZEQLinearDimension);
    dimension.Set(ValueType, QORZEQInformationOnly);
    dimension.Set(MadeAsDisplay, true);
    dimension.Set(Supports, {&support});
  });
  QORDimDefinition definition;
  if (leader) definition.location = leader->Get(LeaderPoints).front();
  if (!DrawDimension(display, *drawing->Father(), size->drawn, definition)) return nullptr;
  display.Set(Depth, owner.Get(Depth));
  display.Set(AtLeader, leader != nullptr);
  owner.Append(DimensionsVisu, &display);

  SpreadDisplays(owner);
  if (leader) MakeLink(*leader, OrientationLinkType, display, QORAnchorDimensionDisplay);
  owner.Announce(Change::Modified);
  attempt.KeepIf(S_OK);
  return &display;
}

void RemoveDisplaysWithoutLeader(Feature& owner) {
  for (Feature* display : DisplaysOf(owner))
    if (display->Get(AtLeader) && !IsPointedAtBy(*display, owner)) display->Remove();
}

class DimensionDisplayMark : public FeatureView, public QORIZEQDimVisu {
public:
  static bool Answers(QORBaseUnknown* object) { return !OwnersOfDisplay(*Feature::Of(object)).empty(); }
};
QOR_EXTENSION(DimensionDisplayMark, "QORZEQAnyDimension", QORIZEQDimVisu)

}  // namespace host::zeq
