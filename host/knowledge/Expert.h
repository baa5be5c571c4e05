#pragma once

// The tolerancing expert: which kinds of annotation suit a TTRS.

#include <array>
#include <optional>

#include "component/Services.h"
#include "ttrs/TTRS.h"

// Most kinds are named after a characteristic and the role of the geometry.
namespace QORZEQExpertKind {
// clang-format off
enum Flag {
  DatumSupport = 1, DatumProfile, DatumRelated, DatumNotCylPinHole, DatumPattern, DatumPatternOfRelated,
  StraightnessSupport = 7, StraightnessProfile, StraightnessRelated,
  AxisStraightnessSupport = 10, AxisStraightnessProfile,
  FlatnessSupport = 12, FlatnessProfile, FlatnessRelated,
  CircularitySupport = 15, CircularityProfile,
  CylindricitySupport = 17, CylindricityProfile,
  ProfileOfALineSupport = 19, ProfileOfALineProfile,
  ProfileOfASurfaceSupport = 21, ProfileOfASurfaceProfile,
  PositionPattern = 23, PositionPatternOfRelated, PositionPatternOfNotCylPinHole,
  AngularitySupport = 26, AngularityProfile, AngularityRelated, AngularityNotCylPinHole,
  PerpendicularitySupport = 30, PerpendicularityProfile, PerpendicularityRelated, PerpendicularityNotCylPinHole,
  ParallelismSupport = 34, ParallelismProfile, ParallelismRelated, ParallelismNotCylPinHole,
  PositionWithDRFSupport = 38, PositionWithDRFProfile, PositionWithDRFRelated, PositionWithDRFNotCylPinHole,
  PositionWithDRFPattern = 42, PositionWithDRFPatternOfRelated, PositionWithDRFPatternOfNotCylPinHole,
  ConcentricitySupport = 45, ConcentricityProfile,
  SymetrySupport = 47, SymetryProfile, SymetryRelated,
  ProfileOfALineWithDRFSupport = 50, ProfileOfALineWithDRFProfile,
  ProfileOfASurfaceWithDRFSupport = 52, ProfileOfASurfaceWithDRFProfile,
  CircularRunoutSupport = 54, CircularRunoutProfile,
  TotalRunoutSupport = 56, TotalRunoutProfile,
  DiameterSupport = 58, DiameterPattern,
  RadiusSupport = 60, RadiusPattern,
  LinearSizeRelated = 62, LinearSizeOriented, LinearSizeCylTabSlot,
  LinearSize1stNotCylPinHole = 65, LinearSize2ndNotCylPinHole, LinearSizePattern,
  AngularSizeSupport = 68, AngularSizeRelated, AngularSizeOriented, AngularSizePattern,
  ThreadDiameterSupport = 72, ThreadDiameterPattern,
  TorusSmallDiameterSupport = 74, TorusSmallRadiusSupport,
  TorusHighDiameterSupport = 76, TorusHighRadiusSupport,
  RoughnessSupport = 78, RoughnessProfile,
  TextSupport = 80, TextProfile, TextRelated, TextNotCylPinHole, TextPattern,
  FlagNoteSupport = 85, FlagNoteProfile, FlagNoteRelated, FlagNoteNotCylPinHole, FlagNotePattern,
  UDFTolerance = 90, UDFPatternTolerance, ChamferDim,
  TextSupportFeature = 93, TextProfileFeature, FlagNoteSupportFeature, FlagNoteProfileFeature,
  PositionWithDRFHolePattern = 97, TextHolePattern, FlagNoteHolePattern,
  LinearSize1stHolePattern = 100, LinearSize2ndHolePattern,
};
// clang-format on
inline constexpr int Count = LinearSize2ndHolePattern;

// What the annotation factory takes to make a geometric tolerance.
struct Tolerance {
  bool withFrame;
  int code;
};
// Nothing for a kind that is no geometric tolerance.
std::optional<Tolerance> ToleranceOf(int flag);
}  // namespace QORZEQExpertKind

// One byte for each kind.
class QORZEQExpertTolerances {
public:
  // Kinds count from 1.
  unsigned char& operator[](int flag) { return flags_.at(flag - 1); }
  unsigned char operator[](int flag) const { return flags_.at(flag - 1); }

  // Sets the kinds that the other sets, and clears none.
  void MergeWith(const QORZEQExpertTolerances& other);
  // Clears the kinds that the other doesn't set.
  void RestrictTo(const QORZEQExpertTolerances& other);
  bool operator==(const QORZEQExpertTolerances&) const = default;

private:
  std::array<unsigned char, QORZEQExpertKind::Count> flags_{};
};

QOR_HANDLE(QORIZEQExpert)
class QORIZEQExpert : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQExpert, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 18};

  virtual HRESULT SetTTRS(QORITTRS* ttrs) = 0;
  // The TTRS of a reference frame, or null. Kinds that can't refer to it are left out.
  virtual HRESULT SetReferenceTTRS(QORITTRS* reference) = 0;
  // Fails without a TTRS and for one that lost its geometry. That nothing suits is no failure.
  virtual HRESULT Evaluate() = 0;
  // `SetTTRS` and `Evaluate` for a TTRS that was derived from a chamfer.
  virtual HRESULT SetDerivedTTRS(QORITTRS* ttrs) = 0;
  virtual HRESULT EvaluateDerived() = 0;
  // What the last evaluation found; fails when the evaluation did.
  virtual HRESULT GetProposedKinds(QORZEQExpertTolerances& kinds) = 0;
};

// Which kinds stand on a TTRS already, and as what its geometry can be seen.
QOR_HANDLE(QORIZEQUsedKinds)
class QORIZEQUsedKinds : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQUsedKinds, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 29};
  // clang-format off
  enum Type {
    Plane = 1, Cylinder, Cone, Sphere, Torus, Thread, Line, Circle, Point, ParallelPlanes, InclinedPlanes, NotCylPinHole,
    AllTypes = 13, Pattern, PatternOfRelated, HolePattern, Profile, Related, Feature,
  };
  // clang-format on
  // With the TTRS of a reference frame, tolerances that refer to other frames don't count.
  virtual QORZEQExpertTolerances GetUsedKinds(QORITTRS* ttrs, QORITTRS* reference) = 0;
  // The TTRS's own type first, `AllTypes` last; none for a TTRS without geometry.
  virtual std::vector<int> GetGeometricTypes(QORITTRS* ttrs) = 0;
  virtual void RestrictToType(int type, QORZEQExpertTolerances& kinds) = 0;
  // Whether the tolerance makes sense on the TTRS, against its reference frame. True for other annotations.
  virtual bool AdmitsCharacteristicOf(QORBaseUnknown* annotation, QORITTRS* ttrs) = 0;
};
