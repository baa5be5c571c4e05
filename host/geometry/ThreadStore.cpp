#include "geometry/ThreadStore.h"

#include <algorithm>

#include "component/Text.h"
#include "geometry/SolidBuilding.h"
#include "parameters/ParameterStore.h"

namespace host {
namespace {

using namespace solid;

struct ThreadSize {
  double diameter, pitch;  // in millimetres
};
// Of ISO 261.
constexpr ThreadSize CoarseThreads[] = {
    {1, 0.25}, {1.2, 0.25}, {1.4, 0.3}, {1.6, 0.35}, {1.8, 0.35}, {2, 0.4},  {2.5, 0.45}, {3, 0.5}, {3.5, 0.6},
    {4, 0.7},  {5, 0.8},    {6, 1},     {7, 1},      {8, 1.25},   {10, 1.5}, {12, 1.75},  {14, 2},  {16, 2},
    {18, 2.5}, {20, 2.5},   {22, 2.5},  {24, 3},     {27, 3},     {30, 3.5}, {33, 3.5},   {36, 4},  {39, 4},
    {42, 4.5}, {45, 4.5},   {48, 5},    {52, 5},     {56, 5.5},   {60, 5.5}, {64, 6}};

double CoarsePitchOf(double diameter) {
  const auto isLike = [&](const ThreadSize& each) { return std::abs(each.diameter - diameter) < Resolution; };
  const auto* coarse = std::ranges::find_if(CoarseThreads, isLike);
  return coarse == std::end(CoarseThreads) ? 0 : coarse->pitch;
}

// "M10", or "M10x1" when the pitch isn't the coarse one.
std::string DesignationOf(const ThreadSize& size) {
  const bool isCoarse = std::abs(CoarsePitchOf(size.diameter) - size.pitch) < Resolution;
  return isCoarse ? Concat("M", size.diameter) : Concat("M", size.diameter, "x", size.pitch);
}

std::optional<ThreadSize> SizeIn(const std::string& designation) {
  if (!designation.starts_with('M')) return std::nullopt;
  const std::size_t cross = std::min(designation.find('x'), designation.size());
  const double diameter = ParseNumber(designation.substr(1, cross - 1)).value_or(0);
  const double pitch =
      cross == designation.size() ? CoarsePitchOf(diameter) : ParseNumber(designation.substr(cross + 1)).value_or(0);
  return diameter > 0 && pitch > 0 ? std::optional(ThreadSize{diameter, pitch}) : std::nullopt;
}

ThreadSize SizeOf(const Feature& thread) {
  return {MillimetresOf(thread.Get(Diameter)), MillimetresOf(thread.Get(Pitch))};
}

// The designation with which the thread was built last: it tells whether the designation has changed, or the sizes.
constexpr Attribute<QORUnicodeString> BuiltAs{"BuiltAs"};

// A new designation changes the sizes, and new sizes change the designation. A designation that isn't metric stands by
// itself.
void MatchDesignation(Feature& thread) {
  const QORUnicodeString designation = TextOf(thread.Get(Standard)), former = thread.Get(BuiltAs);
  const std::optional<ThreadSize> named = SizeIn(designation.Utf8());
  if (named && !former.IsEmpty() && former != designation) {
    SetLength(thread, Diameter, named->diameter * MetresPerMillimetre);
    SetLength(thread, Pitch, named->pitch * MetresPerMillimetre);
  } else if (named && DesignationOf(SizeOf(thread)) != DesignationOf(*named)) {
    SetText(thread, Standard, DesignationOf(SizeOf(thread)));
  }
  thread.Set(BuiltAs, TextOf(thread.Get(Standard)));
}

void UpdateThread(Feature& thread) {
  for (const PartKey* key : {&Diameter, &Pitch, &Depth}) Size(thread, *key);
  MatchDesignation(thread);
  const Features made = thread.Get(Support) ? MadeBy(*thread.Get(Support)) : Features();
  const Feature* wall = made.empty() ? nullptr : ElementNamed(*thread.Get(Support), "wall");
  if (made.empty()) return;
  Require(wall && wall->Get(element::Geometry).Is(Shape::Kind::Cylinder), thread, "NoCylinder");
}

Feature* ThreadOn(const Feature& carrier) {
  const Features users = carrier.PointedAtBy(Support);
  const auto found = std::ranges::find_if(users, [](const Feature* user) { return user->Is(ThreadType); });
  return found == users.end() ? nullptr : *found;
}

// The whole wall that the element is or belongs to; of a feature, its wall.
Feature* WallOf(Feature& elementOrFeature) {
  if (elementOrFeature.Is(ThreadType))
    return elementOrFeature.Get(Support) ? WallOf(*elementOrFeature.Get(Support)) : nullptr;
  if (elementOrFeature.Is(SolidType)) return ElementNamed(elementOrFeature, "wall");
  Feature* whole = elementOrFeature.Get(element::Whole) ? elementOrFeature.Get(element::Whole) : &elementOrFeature;
  return whole->Is(FaceType) && Split(whole->Name().Utf8(), "/").back() == "wall" ? whole : nullptr;
}

}  // namespace

const LateType ThreadType{{.name = "Thread", .base = &SolidType, .keys = {&BuiltAs}, .update = UpdateThread}};
const LateType ThreadResultType{{.name = "ThreadResult", .base = &ThreadType}};

Features ThreadedWallsOf(Feature* feature) {
  if (!ThreadOf(feature)) return {};
  Features walls{WallOf(*feature)};
  for (std::size_t each = 0; each < walls.size(); ++each)
    std::ranges::copy(walls[each]->PointedAtBy(element::Original), std::back_inserter(walls));
  for (Feature*& wall : walls)
    if (!ShapeOf(wall)) wall = PiecesOf(*wall).empty() ? nullptr : PiecesOf(*wall).front();
  std::erase(walls, nullptr);
  return walls;
}

std::optional<Thread> ThreadOf(Feature* elementOrFeature) {
  Feature* wall = elementOrFeature ? WallOf(*elementOrFeature) : nullptr;
  Feature* thread = wall ? ThreadOn(*MakerOf(&OriginalOf(*wall))) : nullptr;
  if (!thread) return std::nullopt;

  // A thread runs from the mouth of a hole, and from the top of a shaft.
  const Shape face = wall->Get(element::Geometry);
  const QORMathPlane start = face.hollow ? face.frame : Reversed(face.frame.AtDepth(face.length));
  const ThreadSize size = SizeOf(*thread);
  const QORUnicodeString given = TextOf(thread->Get(Standard));
  return Thread{
      thread,        given.IsEmpty() ? DesignationOf(size) : given,
      size.diameter, size.pitch,
      face.hollow,   Hollow(Shape::Cylinder(start, size.diameter / 2, MillimetresOf(thread->Get(Depth))), face.hollow)};
}

}  // namespace host
