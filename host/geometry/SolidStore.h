#pragma once

// The features that make the faces of a part. The update of each builds its elements from its sizes, or raises
// QORError with the reason why it can't.

#include "geometry/ElementStore.h"

namespace host {

// "QORSolidFeature", the base of the following.
extern const LateType SolidType;
extern const LateType PadType;
extern const LateType PocketType;
extern const LateType SlotType;
extern const LateType ShaftType;
extern const LateType HoleType;
extern const LateType ThreadType;
extern const LateType ThreadResultType;  // a kind of it
extern const LateType PatternType;
extern const LateType FilletType;
extern const LateType ChamferType;
extern const LateType SingleFaceType;

// Beyond this size, in millimetres, nothing can be computed to the geometric resolution.
inline constexpr double LargestSize = 1e9;

namespace solid {

enum class Form { Plain, Cone, Sphere, Torus, Old, Tapered, Sunk, Counterbored, Round, Rounded, Free, Swept };

inline constexpr Attribute<Form> Variant{"Variant"};
// Where the solid stands, unless it stands on a face or an edge.
inline constexpr Attribute<QORMathPlane> Place{"Place"};
// The face or edge on which the solid stands, and without which it has no elements; the feature that a thread or a
// pattern is about.
inline constexpr LinkKey Support{"Support"};
inline constexpr Attribute<QORMathPoint2D> Spot{"Spot"};  // on the support, from its first corner
inline constexpr Attribute<QORMathVector> Step{"Step"};   // of a straight pattern

// Parameters.
inline constexpr PartKey Length{"Length"};
inline constexpr PartKey Width{"Width"};
inline constexpr PartKey Height{"Height"};
inline constexpr PartKey Depth{"Depth"};  // 0 for a hole through the part
inline constexpr PartKey Diameter{"Diameter"};
inline constexpr PartKey TopDiameter{"TopDiameter"};
inline constexpr PartKey TubeDiameter{"TubeDiameter"};
inline constexpr PartKey HeadDiameter{"HeadDiameter"};
inline constexpr PartKey HeadDepth{"HeadDepth"};
inline constexpr PartKey Radius{"Radius"};
inline constexpr PartKey Angle{"Angle"};
inline constexpr PartKey Pitch{"Pitch"};
inline constexpr PartKey Standard{"Standard"};
inline constexpr PartKey Count{"Count"};

}  // namespace solid

// The element of that name, also when it is dropped or split; null when the feature makes none.
Feature* ElementNamed(const Feature& maker, const QORUnicodeString& name);
// Whether the outline of the part grows with the feature. What is cut away may reach beyond the part, and a rounded
// edge lies within it.
bool AddsMaterial(const Feature& feature);
// A face that is lost for a while leaves its solid as large as it was.
std::vector<Shape> FaceShapesOf(const Feature& solid);
bool IsSideOfSlot(Feature& face);  // and not its floor
bool IsCutOut(Feature& face);      // as the wall of a hole or the floor of a pocket
// The faces that meet in an edge. Round a shaft or a hole the flat one comes first. The length of a chamfer lies in the
// first face, and its angle is taken against that face.
Features FacesAtEdge(const Feature& edge);

}  // namespace host
