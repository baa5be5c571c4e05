/*
 * Describes each kind of annotation that the advisor offers in one constant table, and answers
 * questions from its rows. A row ties a flag to its button row, to the element of the selection
 * that it concerns, to a position and to icon names. QORZEQAdvisorDispatch fetches its row with Of
 * and its TTRS with TargetIn, while FirstOf picks one kind out of a set by a fixed precedence.
 * Nothing here changes at run time; the results depend only on the table and on the analysis
 * passed in.
 */
#include "QORZEQAdvisorKinds.h"

#include <algorithm>

namespace {

using enum QORZEQAdvisorKind::Row;
using enum QORZEQAdvisorKind::Target;
using enum QORZEQAdvisorKind::Position;

// Gives two initialisers, the flag and its spelling as text, so the two can't drift apart.
// Renaming a flag therefore changes the text too.
#define KIND(Name) QORZEQExpertKind::Name, #Name
// The initialisers go by position, so a row that names an icon must spell out its position first;
// fields left out take the defaults of the struct. The button row is more than layout:
// QORZEQAdvisorDispatch::Start sends Dimensions down a path of its own, while Notes, Tolerances
// and NoButton are told apart there by flag alone. Moving a kind into or out of Dimensions thus
// changes which command starts.
constexpr QORZEQAdvisorKind Kinds[] = {
    {KIND(UDFTolerance), Notes, Feature, Second, "UDFTol"},
    {KIND(UDFPatternTolerance), Notes, Feature, Second, "UDFTolPattern"},
    {KIND(TextSupport), Notes, Support, Second, "TextLeader"},
    {KIND(TextProfile), Notes, Selection},
    {KIND(TextRelated), Notes, Selection},
    {KIND(TextNotCylPinHole), Notes, Hole},
    {KIND(TextPattern), Notes, Selection},
    {KIND(FlagNoteSupport), Notes, Support, Second, "FlagNote", "FlagNoteUsedUsed"},
    {KIND(FlagNoteProfile), Notes, Selection},
    {KIND(FlagNoteRelated), Notes, Selection},
    {KIND(FlagNoteNotCylPinHole), Notes, Hole},
    {KIND(FlagNotePattern), Notes, Selection},
    {KIND(RoughnessSupport), Notes, Support, SecondWhileBare, "Roughness"},
    {KIND(RoughnessProfile), Notes, Selection},
    {KIND(DatumSupport), Notes, Support, Second, "Datum"},
    {KIND(DatumProfile), Notes, Selection},
    {KIND(DatumRelated), Notes, Selection},
    {KIND(DatumNotCylPinHole), Notes, Middle},
    {KIND(DatumPattern), Notes, Selection},
    {KIND(DatumPatternOfRelated), Notes, TabsSlots},
    {KIND(StraightnessSupport), Tolerances, Support, SecondWhileBare, "StraightSupport"},
    {KIND(StraightnessProfile), Tolerances, Selection, First, "StraightProfile"},
    {KIND(StraightnessRelated), Tolerances, Selection, First, "StraightRelated"},
    {KIND(AxisStraightnessSupport), Tolerances, Support, SecondWhileBare, "AxisStraightSupport"},
    {KIND(AxisStraightnessProfile), Tolerances, Selection, First, "AxisStraightProfile"},
    {KIND(FlatnessSupport), Tolerances, Support},
    {KIND(FlatnessProfile), Tolerances, Selection, SecondWhileBare, "FlatnessRelated"},
    {KIND(FlatnessRelated), Tolerances, Selection, SecondWhileBare, "FlatnessProfile"},
    {KIND(CircularitySupport), Tolerances, Support},
    {KIND(CircularityProfile), Tolerances, Selection, First},
    {KIND(CylindricitySupport), Tolerances, Support},
    {KIND(CylindricityProfile), Tolerances, Selection, First},
    {KIND(ProfileOfALineSupport), Tolerances, Support},
    {KIND(ProfileOfALineProfile), Tolerances, Selection},
    {KIND(ProfileOfASurfaceSupport), Tolerances, Support},
    {KIND(ProfileOfASurfaceProfile), Tolerances, Selection},
    {KIND(PositionPattern), Tolerances, Selection},
    {KIND(PositionPatternOfRelated), Tolerances, TabsSlots},
    {KIND(PositionPatternOfNotCylPinHole), Tolerances, HolePattern},
    {KIND(AngularitySupport), Tolerances, Support},
    {KIND(AngularityProfile), Tolerances, Selection},
    {KIND(AngularityRelated), Tolerances, Selection},
    {KIND(AngularityNotCylPinHole), Tolerances, Middle, SecondWhileBare, "AngularitySupport"},
    {KIND(PerpendicularitySupport), Tolerances, Support},
    {KIND(PerpendicularityProfile), Tolerances, Selection},
    {KIND(PerpendicularityRelated), Tolerances, Selection},
    {KIND(PerpendicularityNotCylPinHole), NoButton, Middle},
    {KIND(ParallelismSupport), Tolerances, Support},
    {KIND(ParallelismProfile), Tolerances, Selection},
    {KIND(ParallelismRelated), Tolerances, Selection},
    {KIND(ParallelismNotCylPinHole), Tolerances, Middle},
    {KIND(PositionWithDRFSupport), Tolerances, Support},
    {KIND(PositionWithDRFProfile), Tolerances, Selection},
    {KIND(PositionWithDRFRelated), Tolerances, Selection},
    {KIND(PositionWithDRFNotCylPinHole), Tolerances, Middle},
    {KIND(PositionWithDRFPattern), Tolerances, Selection, SecondWhileBare, "PositionPattern"},
    {KIND(PositionWithDRFPatternOfRelated), Tolerances, TabsSlots, SecondWhileBare, "PositionPatternOfRelated"},
    {KIND(PositionWithDRFPatternOfNotCylPinHole), Tolerances, HolePattern},
    {KIND(ConcentricitySupport), Tolerances, Support},
    {KIND(ConcentricityProfile), Tolerances, Selection},
    {KIND(SymetrySupport), Tolerances, Support, SecondWhileBare, "SymmetrySupport"},
    {KIND(SymetryProfile), Tolerances, Selection, SecondWhileBare, "SymmetryProfile"},
    {KIND(SymetryRelated), Tolerances, Selection, SecondWhileBare, "SymmetryRelated"},
    {KIND(ProfileOfALineWithDRFSupport), Tolerances, Support, SecondWhileBare, "ProfileOfALineSupport"},
    {KIND(ProfileOfALineWithDRFProfile), Tolerances, Selection, SecondWhileBare, "ProfileOfALineProfile"},
    {KIND(ProfileOfASurfaceWithDRFSupport), Tolerances, Support, SecondWhileBare, "ProfileOfASurfaceSupport"},
    {KIND(ProfileOfASurfaceWithDRFProfile), Tolerances, Selection, SecondWhileBare, "ProfileOfASurfaceProfile"},
    {KIND(CircularRunoutSupport), Tolerances, Support},
    {KIND(CircularRunoutProfile), Tolerances, Selection},
    {KIND(TotalRunoutSupport), Tolerances, Support},
    {KIND(TotalRunoutProfile), Tolerances, Selection},
    {KIND(DiameterSupport), Dimensions, Support, Second},
    {KIND(DiameterPattern), Dimensions, Selection, Second},
    {KIND(TorusSmallDiameterSupport), Dimensions, Support, Second},
    {KIND(TorusHighDiameterSupport), Dimensions, Support, Second},
    {KIND(ThreadDiameterSupport), Dimensions, Support, Second, "ThreadSupport"},
    {KIND(ThreadDiameterPattern), Dimensions, Selection, Second, "ThreadPattern"},
    {KIND(RadiusSupport), Dimensions, Support, Second},
    {KIND(RadiusPattern), Dimensions, Selection, Second},
    {KIND(TorusSmallRadiusSupport), Dimensions, Support, Second},
    {KIND(TorusHighRadiusSupport), Dimensions, Support, Second},
    {KIND(LinearSizeRelated), Dimensions, Selection, Second, "Dimension"},
    {KIND(LinearSizeOriented), Dimensions, Selection, Second},
    {KIND(LinearSizeCylTabSlot), Dimensions, Hole, Second, "LinearSize1stNotCylPinHole"},
    {KIND(LinearSize1stNotCylPinHole), Dimensions, Hole, Second},
    {KIND(LinearSize2ndNotCylPinHole), Dimensions, Hole, Second},
    {KIND(LinearSizePattern), Dimensions, TabsSlots, Second},
    {KIND(AngularSizeSupport), Dimensions, Support, Second},
    {KIND(AngularSizeRelated), Dimensions, Selection, Second},
    {KIND(AngularSizeOriented), Dimensions, Selection, Second},
    {KIND(AngularSizePattern), Dimensions, TabsSlots, Second},
    {KIND(ChamferDim), Dimensions, Derived, Second, "SemanticChamfDim"},
    {KIND(TextSupportFeature), Notes, FeatureSupport, Second, "TextLeaderFeature", "TextLeaderUsedFeature"},
    {KIND(TextProfileFeature), Notes, Feature, SecondWhileBare, "TextProfileFeature", "TextProfileUsedFeature"},
    {KIND(FlagNoteSupportFeature), Notes, FeatureSupport, Second, "FlagNoteFeature", "FlagNoteUsedUsedFeature"},
    {KIND(FlagNoteProfileFeature), Notes, Feature, SecondWhileBare, "FlagNoteProfileFeature",
     "FlagNoteProfileUsedFeature"},
    {KIND(PositionWithDRFHolePattern), Tolerances, HolePattern, SecondWhileBare, "PositionPatternOfNotCylPinHole"},
    {KIND(TextHolePattern), Notes, HolePattern},
    {KIND(FlagNoteHolePattern), Notes, HolePattern, Second},
    {KIND(LinearSize1stHolePattern), Dimensions, SideA, Second},
    {KIND(LinearSize2ndHolePattern), Dimensions, SideB, Second},
};
#undef KIND
// Catches a flag added without a row, but compares only the totals: a flag listed twice while
// another is left out still compiles.
static_assert(std::size(Kinds) == QORZEQExpertKind::Count);

// Nested calls form a longer chain: Either(a, Either(b, c)) gives the first of the three that
// isn't null, or c if none is set.
QORITTRS_var Either(const QORITTRS_var& wanted, const QORITTRS_var& standIn) { return wanted ? wanted : standIn; }

}  // namespace

// The view refers to the constant table, so it stays valid for the whole run, and it yields the
// kinds in the order of the rows.
std::span<const QORZEQAdvisorKind> QORZEQAdvisorKind::All() { return Kinds; }

// Searches by flag, so the order of the rows is free. The result of the search is dereferenced
// untested, which requires a row for every flag passed in. The reference points into the constant
// table and may be kept, as QORZEQAdvisorDispatch does.
const QORZEQAdvisorKind& QORZEQAdvisorKind::Of(QORZEQExpertKind::Flag flag) {
  return *std::ranges::find(Kinds, flag, &QORZEQAdvisorKind::flag);
}

// Goes through the ranges in the order listed, and within a range by rising flag, both ends
// included; the first flag set in kinds wins. With TextPattern and TextNotCylPinHole both set, the
// result is TextPattern, since its range comes earlier. The order of the ranges is thus the
// precedence, not the order of the table. A new flag is found only if some range covers it, and a
// range whose first flag is greater than its last covers nothing.
std::optional<QORZEQExpertKind::Flag> QORZEQAdvisorKind::FirstOf(const QORZEQExpertTolerances& kinds) {
  using namespace QORZEQExpertKind;
  // clang-format off
  static constexpr std::pair<Flag, Flag> Precedence[] = {
    {TextSupportFeature, FlagNoteProfileFeature}, {TextSupport, TextRelated}, {TextPattern, TextPattern},
    {TextNotCylPinHole, TextNotCylPinHole}, {FlagNoteSupport, FlagNoteRelated}, {FlagNotePattern, FlagNotePattern},
    {FlagNoteNotCylPinHole, FlagNoteNotCylPinHole}, {RoughnessSupport, RoughnessProfile},
    {DatumSupport, DatumRelated}, {DatumPattern, DatumPatternOfRelated}, {DatumNotCylPinHole, DatumNotCylPinHole},
    {DiameterSupport, DiameterPattern}, {ThreadDiameterSupport, TorusSmallDiameterSupport},
    {TorusHighDiameterSupport, TorusHighDiameterSupport}, {RadiusSupport, RadiusPattern},
    {TorusSmallRadiusSupport, TorusSmallRadiusSupport}, {TorusHighRadiusSupport, TorusHighRadiusSupport},
    {LinearSizeRelated, LinearSizeOriented}, {LinearSizePattern, LinearSizePattern},
    {LinearSizeCylTabSlot, LinearSize2ndNotCylPinHole}, {AngularSizeSupport, AngularSizePattern},
    {StraightnessSupport, PositionWithDRFPatternOfNotCylPinHole}, {SymetrySupport, ProfileOfALineWithDRFProfile},
    {TotalRunoutSupport, TotalRunoutProfile}, {ConcentricitySupport, ConcentricityProfile},
    {ProfileOfASurfaceWithDRFSupport, CircularRunoutProfile}, {UDFTolerance, ChamferDim},
    {PositionWithDRFHolePattern, LinearSize2ndHolePattern},
  };
  // clang-format on
  for (const auto& [first, last] : Precedence)
    for (int flag = first; flag <= last; ++flag)
      if (kinds[flag]) return static_cast<Flag>(flag);
  // No kind is set, or none that a range covers.
  return std::nullopt;
}

std::string QORZEQAdvisorKind::Icon(bool used) const {
  const std::string prefix = "I_ZEQ";
  // TextSupport gives "I_ZEQTextLeader", and "I_ZEQTextLeaderUsed" once used. FlagNoteSupport has
  // a used icon of its own, which replaces the whole name after the prefix:
  // "I_ZEQFlagNoteUsedUsed", with no further suffix.
  return !used ? prefix + icon : usedIcon ? prefix + usedIcon : prefix + icon + "Used";
}

// Differs from TargetIn for three targets only. For a Middle it passes over onlyWidth and gives
// the hole, and for either side it gives the whole pattern; the rest is handed on to TargetIn.
QORITTRS_var QORZEQAdvisorKind::SubjectIn(const QORZEQSelectionAnalysis& analysis) const {
  switch (target) {
    case Middle: return Either(analysis.hole, analysis.selection);
    case SideA:
    case SideB: return analysis.holes.pattern;
    default: return TargetIn(analysis);
  }
}

// Chooses the TTRS on which the command is started. Most cases prefer the special element and fall
// back on the whole selection when the analysis has none.
QORITTRS_var QORZEQAdvisorKind::TargetIn(const QORZEQSelectionAnalysis& analysis) const {
  switch (target) {
    case Support: return Either(analysis.support, analysis.selection);
    case TabsSlots: return Either(analysis.tabsSlots, analysis.selection);
    // With both a width and a hole in the analysis, DatumNotCylPinHole is created on the width,
    // although SubjectIn names the hole. Without a width the two agree.
    case Middle: return Either(analysis.onlyWidth, Either(analysis.hole, analysis.selection));
    case Hole: return Either(analysis.hole, analysis.selection);
    case Derived: return Either(analysis.derived, analysis.selection);
    case HolePattern: return Either(analysis.holes.pattern, analysis.selection);
    case SideA: return analysis.holes.sideA;
    case SideB: return analysis.holes.sideB;
    case Feature: return analysis.feature;
    // Falls back on the feature and not on the selection, so this can be null as well.
    case FeatureSupport: return Either(analysis.featureSupport, analysis.feature);
    // Selection ends here; so would a new target without a case of its own.
    default: return analysis.selection;
  }
}
