#include "geometry/ThreadStore.h"

#include <algorithm>

#include "component/Text.h"
#include "geometry/SolidBuilding.h"
#include "geometry/ThreadDesignation.h"
#include "parameters/ParameterStore.h"

namespace host {
namespace {

using namespace solid;

// Of a thread, as it was built last: tells whether its designation has changed, or its sizes.
constexpr Attribute<QORUnicodeString> BuiltAs{"BuiltAs"};

// A new designation changes the sizes, and new sizes change the designation. One of another standard stands by itself.
void MatchDesignation(Feature& thread) {
  const std::string designation = TextOf(thread.Get(Standard)).Utf8();
  const std::optional<NamedThread> named = NamedThread::Named(designation);
  const std::string known = thread.Get(BuiltAs).Utf8();
  NamedThread present = named.value_or(NamedThread());
  present.diameter = MillimetresOf(thread.Get(Diameter));
  present.pitch = MillimetresOf(thread.Get(Pitch));
  if (named && !known.empty() && known != designation) {
    SetLength(thread, Diameter, named->diameter * MetresPerMillimetre);
    SetLength(thread, Pitch, named->pitch * MetresPerMillimetre);
  } else if (named && present.Designation() != named->Designation()) {
    SetText(thread, Standard, present.Designation());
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
  const QORUnicodeString designation = TextOf(thread.Get(Standard));
  Require(NamesPossibleClass(designation.Utf8(), wall->Get(element::Geometry).hollow), thread, "ThreadClass",
          designation);
}

Feature* ThreadOn(const Feature& carrier) {
  const Features users = carrier.PointedAtBy(Support);
  const auto found = std::ranges::find_if(users, [](const Feature* user) { return user->Is(ThreadType); });
  return found == users.end() ? nullptr : *found;
}

// The whole wall that the element is or belongs to, or that of the feature.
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
  const double diameter = MillimetresOf(thread->Get(Diameter)), pitch = MillimetresOf(thread->Get(Pitch));
  const QORUnicodeString given = TextOf(thread->Get(Standard));
  return Thread{
      thread,      given.IsEmpty() ? NamedThread{diameter, pitch}.Designation() : given,
      diameter,    pitch,
      face.hollow, Hollow(Shape::Cylinder(start, diameter / 2, MillimetresOf(thread->Get(Depth))), face.hollow)};
}

}  // namespace host
