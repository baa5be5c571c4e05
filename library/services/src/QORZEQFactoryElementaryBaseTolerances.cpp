// Geometric tolerances. The caller names a category; of its types, the first that the expert proposes is made.

#include "QORZEQAnnotationHelpers.h"

#include <map>
#include "QORZEQFactoryElementaryBase.h"
#include "annotation/Tolerance.h"
#include "drafting/ToleranceFrame.h"
#include "knowledge/Expert.h"

namespace {

using namespace QORZEQExpertKind;

// Both ways of making a tolerance pass this kind to Create, so they share one toolbar bracket.
constexpr const char* ToleranceStyle = "Tolerance";

// One row entry pairs the expert's flag with the factory's number for the same type. The place in
// the row is the rank: the entry further to the left wins when several are proposed.
struct Type {
  Flag proposal;
  int code;  // for the set's factory
};
using Categories = std::map<int, std::vector<Type>>;

// clang-format off
const Categories WithoutFrame{
    {QORZEQStraightness,     {{StraightnessSupport, 0}, {StraightnessProfile, 1}, {StraightnessRelated, 2}}},
    {QORZEQAxisStraightness, {{AxisStraightnessSupport, 3}, {AxisStraightnessProfile, 4}}},
    {QORZEQFlatness,         {{FlatnessSupport, 6}, {FlatnessProfile, 7}, {FlatnessRelated, 8}}},
    {QORZEQCircularity,      {{CircularitySupport, 9}, {CircularityProfile, 10}}},
    {QORZEQCylindricity,     {{CylindricitySupport, 11}, {CylindricityProfile, 12}}},
    {QORZEQLineProfile,      {{ProfileOfALineSupport, 13}, {ProfileOfALineProfile, 14}}},
    {QORZEQSurfaceProfile,   {{ProfileOfASurfaceSupport, 15}, {ProfileOfASurfaceProfile, 16}}},
    {QORZEQPatternPosition,  {{PositionPattern, 17}, {PositionPatternOfRelated, 18},
                              {PositionPatternOfNotCylPinHole, 20}}},
};

// These codes are for CreateToleranceWithDRF and overlap with those of the other table: 0 is an
// angularity here and a straightness there, so a code must never go to the other factory method.
// In the run-out row both circular types stand before the total ones, so a total run-out is made
// only when the expert proposes no circular one.
const Categories WithFrame{
    {QORZEQAngularity,       {{AngularitySupport, 0}, {AngularityProfile, 1}, {AngularityRelated, 2},
                              {AngularityNotCylPinHole, 31}}},
    {QORZEQPerpendicularity, {{PerpendicularitySupport, 3}, {PerpendicularityProfile, 4}, {PerpendicularityRelated, 5},
                              {PerpendicularityNotCylPinHole, 27}}},
    {QORZEQParallelism,      {{ParallelismSupport, 6}, {ParallelismProfile, 7}, {ParallelismRelated, 8},
                              {ParallelismNotCylPinHole, 28}}},
    {QORZEQPosition,         {{PositionWithDRFSupport, 9}, {PositionWithDRFProfile, 10}, {PositionWithDRFRelated, 11},
                              {PositionWithDRFPattern, 12}, {PositionWithDRFPatternOfRelated, 13},
                              {PositionWithDRFNotCylPinHole, 29}, {PositionWithDRFPatternOfNotCylPinHole, 30}}},
    {QORZEQConcentricity,    {{ConcentricitySupport, 14}, {ConcentricityProfile, 15}}},
    {QORZEQSymmetry,         {{SymetrySupport, 16}, {SymetryProfile, 17}, {SymetryRelated, 18}}},
    {QORZEQLineProfileWithFrame,    {{ProfileOfALineWithDRFSupport, 19}, {ProfileOfALineWithDRFProfile, 20}}},
    {QORZEQSurfaceProfileWithFrame, {{ProfileOfASurfaceWithDRFSupport, 21}, {ProfileOfASurfaceWithDRFProfile, 22}}},
    {QORZEQRunOut,           {{CircularRunoutSupport, 23}, {CircularRunoutProfile, 24},
                              {TotalRunoutSupport, 25}, {TotalRunoutProfile, 26}}},
};
// clang-format on

std::optional<QORZEQExpertTolerances> AskExpert(QORITTRS* surface, QORITTRS* reference) {
  // No expert, a failed evaluation and unreadable proposals all give an empty result, which the
  // callers treat like a surface for which nothing is proposed.
  const auto expert = QORService<QORIZEQExpert>();
  if (!expert) return std::nullopt;
  expert->SetTTRS(surface);
  // Passed on even when null, so that the question without a frame can't be answered with a
  // reference set on the expert earlier.
  expert->SetReferenceTTRS(reference);
  QORZEQExpertTolerances proposed;
  if (FAILED(expert->Evaluate()) || FAILED(expert->GetProposedKinds(proposed))) return std::nullopt;
  return proposed;
}

std::optional<int> FirstProposed(const Categories& categories, int category,
                                 const std::optional<QORZEQExpertTolerances>& proposed) {
  // The category comes from the caller and may be unknown. It is checked first because `at` throws
  // for a missing key, and an exception is no answer for a method that returns an HRESULT.
  if (!proposed || !categories.contains(category)) return std::nullopt;
  // For flatness, with FlatnessProfile and FlatnessRelated proposed but not FlatnessSupport, the
  // first entry is passed over and 7 is returned.
  for (const auto& [proposal, code] : categories.at(category))
    if ((*proposed)[proposal]) return code;
  return std::nullopt;
}

std::optional<int> FindToleranceTypeWithoutReferenceFrame(int category, QORITTRS* surface) {
  return FirstProposed(WithoutFrame, category, AskExpert(surface, nullptr));
}

std::optional<int> FindToleranceTypeWithReferenceFrame(int category, QORITTRS* surface, QORIZEQReferenceFrame* frame) {
  // The expert judges the surface against the support of the frame, so the same category may lead
  // to another type when the frame changes.
  return FirstProposed(WithFrame, category, AskExpert(surface, QORZEQSupportOf(frame)));
}

}  // namespace

HRESULT QORZEQFactoryElementaryBase::CreateToleranceWithoutReferenceFrame(int category, QORITTRS* surface,
                                                                          QORIZEQ** annotation) {
  const auto make = [&](QORIZEQFactory* set, QORIZEQ** tolerance) {
    const std::optional<int> type = FindToleranceTypeWithoutReferenceFrame(category, surface);
    // The test is whether there is a type, not whether it is nonzero, since 0 is a valid code.
    // Without one, E_FAIL is returned before the factory is called.
    return type ? set->CreateToleranceWithoutDRF(tolerance, *type) : E_FAIL;
  };
  return Create(ToleranceStyle, surface, annotation, make, DrawToleranceFrame);
}

// The reference frame comes before the drawing, so that a tolerance has it even when it can't be drawn.
HRESULT QORZEQFactoryElementaryBase::CreateToleranceWithReferenceFrame(int category, QORITTRS* surface,
                                                                       QORIZEQReferenceFrame* frame,
                                                                       QORIZEQ** annotation) {
  // A frame has to be in the same set as the tolerance that refers to it. This is settled before
  // Create, so a refusal doesn't enter the toolbar bracket.
  if (!frame || Ask(frame, &QORIZEQ::GetSet) != QORIXOVSet_var(this)) return Give(annotation, nullptr);
  const auto make = [&](QORIZEQFactory* set, QORIZEQ** tolerance) {
    const std::optional<int> type = FindToleranceTypeWithReferenceFrame(category, surface, frame);
    const HRESULT result = type ? set->CreateToleranceWithDRF(tolerance, *type) : E_FAIL;
    // A tolerance that can't take its frame counts as failed, although the factory has made it by
    // then.
    return FAILED(result) ? result : QORIZEQToleranceWithDRF_var(*tolerance)->SetReferenceFrame(frame);
  };
  return Create(ToleranceStyle, surface, annotation, make, DrawToleranceFrame);
}

void QORZEQFactoryElementaryBase::DrawToleranceFrame(QORIZEQ* tolerance, QORIDrwAnnotationFactory& drafting,
                                                     const QORPlace& place) {
  // Frames come from another interface of the same drafting factory. If it lacks that, nothing is
  // drawn.
  const QORIDftAnnotationFactory_var frames = &drafting;
  QORIDftGDT_var frame;
  // The frame is created without a leader and empty, at the label position and not on the anchor
  // itself. Its content comes from the tolerance when it is linked.
  if (frames && SUCCEEDED(frames->CreateGDT(frames->WithoutLeader, {}, LabelPosition(place), nullptr, frame.Out())))
    LinkDrawingRepresentation(tolerance, frame, place.depth);
}
