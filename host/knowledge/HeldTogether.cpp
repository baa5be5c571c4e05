#include "knowledge/HeldTogether.h"

#include <algorithm>

#include "annotation/SetStore.h"
#include "annotation/Standards.h"
#include "annotation/Tolerances.h"
#include "drafting/FrameStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

bool IsHeldApart(const Feature& tolerance) {
  return std::ranges::any_of(zeq::SlavesOf(tolerance), [](const Feature* note) {
    return zeq::TextOfAnnotation(*note).Utf8().find("SEP REQT") != std::string::npos;
  });
}

FrameLine FirstLineOf(const Feature& tolerance) {
  const Feature* frame = Feature::Of(tolerance.Get(zeq::Drawing), FrameDrawingType);
  const FrameLines lines = frame ? LinesOfFrame(*frame) : FrameLines();
  return lines.empty() ? FrameLine() : lines.front();
}

// In the same order, with the same material conditions. Thousands may have others, which is seen at a glance.
bool HaveSameDatums(const Feature& a, const Feature& b) {
  const Feature *first = a.Get(zeq::ReferenceFrame), *second = b.Get(zeq::ReferenceFrame);
  return first && second && std::ranges::equal(first->Items(zeq::FrameDatums), second->Items(zeq::FrameDatums)) &&
         FirstLineOf(a).boxes == FirstLineOf(b).boxes;
}

bool IsPosition(const Feature& tolerance) { return zeq::CharacteristicOf(tolerance).symbol == QORSymbolPosition; }

}  // namespace

Feature* NextHeldTogetherWith(const Feature& tolerance, const Feature* after) {
  if (!zeq::FollowsAsme(tolerance) || !tolerance.Is(zeq::ToleranceWithDRFType) || !IsPosition(tolerance) ||
      IsHeldApart(tolerance))
    return nullptr;
  const Features all = zeq::MembersOfType(*tolerance.Father(), zeq::ToleranceWithDRFType);
  const auto first = after ? std::next(std::ranges::find(all, after)) : all.begin();
  const auto found = std::find_if(first, std::ranges::find(all, &tolerance), [&](const Feature* other) {
    return HaveSameDatums(*other, tolerance) && IsPosition(*other) && IntactTTRS(zeq::MainSupportOf(*other)) &&
           !IsHeldApart(*other);
  });
  return found == all.end() || *found == &tolerance ? nullptr : *found;
}

}  // namespace host
