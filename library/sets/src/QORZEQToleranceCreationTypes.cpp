/*
 * Looks up the creation code of a tolerance in a table with one row for each kind and one column
 * for each sort of support. The row comes from the tolerance's descriptor and the column from the
 * canonicity and role of the support. Where they don't meet, NoType becomes an empty answer.
 */
#include "QORZEQToleranceCreationTypes.h"

#include <algorithm>

#include "annotation/Kinds.h"
#include "annotation/ToleranceOptions.h"

namespace {

constexpr int NoType = -1;

// By what the tolerance stands on.
struct CreationTypes {
  const IID* kind;
  int profile, related, support;
  int otherPinHole = NoType;
  int pattern = NoType, patternOfRelated = NoType, patternOfOtherPinHoles = NoType;
};

// Kept out of the table because the search there is by kind alone and would stop at the other
// Straightness row.
constexpr CreationTypes StraightnessOfAxis{&QORZEQKind::Straightness, 4, NoType, 3};
// Codes recur between rows: 1 is Straightness as well as Angularity on a profile. A code therefore
// means something only together with the kind.
constexpr CreationTypes TypesByKind[] = {
    {&QORZEQKind::Straightness, 1, 2, 0},
    {&QORZEQKind::Flatness, 7, 8, 6},
    {&QORZEQKind::Circularity, 10, NoType, 9},
    {&QORZEQKind::Cylindricity, 12, NoType, 11},
    {&QORZEQKind::LineProfile, 14, NoType, 13},
    {&QORZEQKind::SurfaceProfile, 16, NoType, 15},
    {&QORZEQKind::PatternPosition, NoType, NoType, NoType, NoType, 17, 18, 20},
    {&QORZEQKind::Angularity, 1, 2, 0, 31},
    {&QORZEQKind::Perpendicularity, 4, 5, 3, 27},
    {&QORZEQKind::Parallelism, 7, 8, 6, 28},
    {&QORZEQKind::Position, 10, 11, 9, 29, 12, 13, 30},
    {&QORZEQKind::Concentricity, 15, NoType, 14},
    {&QORZEQKind::Symmetry, 17, 18, 16},
    {&QORZEQKind::LineProfileWithDRF, 20, NoType, 19},
    {&QORZEQKind::SurfaceProfileWithDRF, 22, NoType, 21},
    {&QORZEQKind::CircularRunOut, 24, NoType, 23},
    {&QORZEQKind::TotalRunOut, 26, NoType, 25},
};

// A characteristic without a type for patterns applies to each member. A default tolerance may have no surface yet.
int TypeOn(const CreationTypes& types, QORBaseUnknown* support) {
  // Without a support, Flatness gives 6, while PatternPosition has no such code and gives its
  // pattern code 17.
  if (!support) return types.support != NoType ? types.support : types.pattern;
  // Asked before the role, since such a hole has a role too: Position gives 29 here. Kinds without
  // a code of their own for it go on to the role.
  if (CanonicityOf(support) == QORCanonicityOtherPinHole && types.otherPinHole != NoType) return types.otherPinHole;
  const int role = RoleOf(support);
  if (role == QORRoleProfile) return types.profile;
  if (role == QORRoleRelated) return types.related;
  if (role == QORRoleSupport) return types.support;
  const int type = role == QORRolePatternOfRelated         ? types.patternOfRelated
                   : role == QORRolePatternOfOtherPinHoles ? types.patternOfOtherPinHoles
                                                           : types.pattern;
  const std::vector<QORBaseUnknown_var> members = ComponentsOf(support);
  // Only the first member is asked: Flatness on a pattern of profiles gives 7. A support without
  // members ends the recursion with NoType.
  return members.empty() ? NoType : type != NoType ? type : TypeOn(types, members.front());
}

}  // namespace

std::optional<int> QORZEQCreationTypeOf(QORIZEQ* tolerance, QORITTRS* support) {
  const QORIZEQDescriptor_var descriptor = tolerance;
  const IID* kind = nullptr;
  if (!descriptor || FAILED(descriptor->GetType(&kind))) return std::nullopt;
  const auto types = std::ranges::find_if(TypesByKind, [&](const CreationTypes& each) { return *each.kind == *kind; });
  if (types == std::end(TypesByKind)) return std::nullopt;
  // On a profile, a cylindrical zone changes the code from 1 to 4. On a related support it leaves
  // none, where the plain row has 2.
  const bool isOfAxis = *kind == QORZEQKind::Straightness && OptionsOf(tolerance).cylindricalZone;
  const int type = TypeOn(isOfAxis ? StraightnessOfAxis : *types, support);
  return type == NoType ? std::nullopt : std::optional(type);
}
