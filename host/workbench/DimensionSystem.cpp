/*
 * Holds a group of dimensions at fixed distances by lining them up again whenever their system is
 * updated. StackIntoSystem sorts them by measured value, takes them out of their former systems
 * and creates a feature whose update function is KeepStacked. That function compares the present
 * positions with those stored by the previous update, takes the dimension that has moved as the
 * fixed one, and stores the positions that result. The view class at the end lets the whole group
 * answer as one object, by way of its members.
 */
#include "workbench/DimensionSystem.h"

#include <algorithm>

#include "annotation/AnnotationStore.h"
#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/LeaderStore.h"
#include "model/Document.h"
#include "visual/GraphicProperties.h"
#include "workbench/Painter.h"

namespace host {
namespace {

constexpr ListKey SystemMembers{"Dimensions"};
constexpr Attribute<Points2D> LastPlaces{"LastPlaces"};  // tell which dimension was moved and takes the others along
constexpr ChildrenKey SystemsOfSet{"DimensionSystems"};
const Block SystemsBlock{"DimensionSystems", {&SystemsOfSet}};

Points2D PlacesOf(const Features& drawings) {
  Points2D places;
  for (const Feature* drawing : drawings) places.push_back(drawing->Get(DrawingPosition));
  return places;
}

// The first dimension that has moved; the innermost one when none has, or when the system has gained or lost members.
std::size_t FirstMoved(const Points2D& former, const Points2D& present) {
  const auto isSame = [](const auto& a, const auto& b) { return a.DistanceTo(b) <= QORFunctionEpsg(); };
  // The index of the first difference: if only the second of three has moved, it is 1. If none
  // has, it is 3, which equals the size and therefore turns into 0. Differences within the
  // tolerance do not count as moves.
  const std::size_t moved = std::ranges::mismatch(former, present, isSame).in2 - present.begin();
  return former.size() == present.size() && moved < present.size() ? moved : 0;
}

void KeepStacked(Feature& system) {
  constexpr double SpacingInTextSizes = 2;
  Features drawings;
  // Running distances from the innermost dimension, each step being twice the text size of the
  // drawing before it. Text sizes 3, 3 and 5 give 0, 6, 12 and 22; the last entry has no drawing
  // and is not read.
  std::vector<double> offsets{0};
  for (Feature* member : system.Items(SystemMembers))
    if (Feature* drawing = DimensionDrawingBehind(member)) {
      drawings.push_back(drawing);
      offsets.push_back(offsets.back() + SpacingInTextSizes * drawing->Get(TextSize));
    }
  if (drawings.empty()) return;
  const std::size_t moved = FirstMoved(system.Get(LastPlaces), PlacesOf(drawings));
  // Offsets count from the moved drawing, which gets 0 itself. With 0, 6 and 12 and the second one
  // moved, they are -6, 0 and 6.
  for (std::size_t each = 0; each < drawings.size(); ++each)
    LineUp(*drawings[each], *drawings[moved], offsets[each] - offsets[moved]);
  // Read again after the lining up; otherwise the shifts made here would look like moves of the
  // user at the next update.
  system.Set(LastPlaces, PlacesOf(drawings));
}

}  // namespace

const LateType DimensionSystemType{
    {.name = "QORDimensionSystem", .keys = {&SystemMembers, &LastPlaces}, .update = KeepStacked}};

void StackIntoSystem(Features dimensions) {
  std::ranges::stable_sort(dimensions, {},
                           [](Feature* each) { return MeasuredValueOf(*DimensionDrawingBehind(each)); });
  Feature& set = *dimensions.front()->Father();
  // Must come before the new system points at them, since SystemOf answers only the first system
  // it finds.
  for (Feature* each : dimensions)
    if (Feature* former = SystemOf(*each)) former->Erase(SystemMembers, each);
  // A system of three that has just lost two members goes here.
  RemoveIdleSystems(*set.Document());

  Feature& system = Feature::Create(*set.Document(), DimensionSystemType);
  system.NameAfter("System");
  system.Set(SystemMembers, dimensions);
  set.AddBlock(SystemsBlock);
  set.Append(SystemsOfSet, &system);
  // LastPlaces is still empty at this first update, so FirstMoved answers 0 and the innermost
  // dimension stays in place.
  system.Update();
}

Feature* SystemOf(const Feature& dimension) {
  const Features systems = dimension.PointedAtBy(SystemMembers);
  return systems.empty() ? nullptr : systems.front();
}

Features MembersOfSystem(Feature& object) {
  return object.Is(DimensionSystemType) ? object.Get(SystemMembers) : Features{&object};
}

void RemoveIdleSystems(const QORDocument& document) {
  for (Feature* system : document.FeaturesOfType(DimensionSystemType))
    if (system->Items(SystemMembers).size() < 2) system->Remove();
}

class DimensionSystemView : public FeatureView, public QORIDrwDimSystem, public QORIVisProperties {
public:
  HRESULT GetDimensionList(QORListValQORBaseUnknown_var* dimensions) override {
    const Features members = Self().Get(SystemMembers);
    return GiveValue(dimensions, QORListValQORBaseUnknown_var(members.begin(), members.end()));
  }

  HRESULT GetProperties(QORVisPropertiesValues& values, Property property) override {
    // Returns in the first pass, so the innermost dimension answers for the whole system; without
    // members it fails.
    for (const QORIVisProperties_var member : Self().Get(SystemMembers)) return member->GetProperties(values, property);
    return E_FAIL;
  }
  HRESULT SetProperties(const QORVisPropertiesValues& values, Property property) override {
    for (const QORIVisProperties_var member : Self().Get(SystemMembers)) member->SetProperties(values, property);
    return S_OK;
  }
};
QOR_EXTENSION(DimensionSystemView, "QORDimensionSystem", QORIDrwDimSystem, QORIVisProperties)

}  // namespace host
