#pragma once

// The identifiers that QORIZEQDescriptor answers, and the codes from which the factory makes a kind.

#include "annotation/DimensionKinds.h"
#include "component/IID.h"

namespace QORZEQKind {

inline constexpr IID Annotation = IID::Parse("F4A2D390-3DDC-11D3-A929-006094B99C4B");
inline constexpr IID Text = IID::Parse("F4A2D394-3DDC-11D3-A929-006094B99C4B");
inline constexpr IID FlagNote = IID::Parse("75A60F98-4006-11D3-A92C-006094B99C4B");
inline constexpr IID Noa = IID::Parse("7011EB28-75CD-11D5-9EE4-00508B13182D");
inline constexpr IID Roughness = IID::Parse("75A60F9A-4006-11D3-A92C-006094B99C4B");
inline constexpr IID Weld = IID::Parse("3DCCD85D-CCB2-11D3-9474-0004AC96129F");
inline constexpr IID NonSemanticDatum = IID::Parse("75A60F7F-4006-11D3-A92C-006094B99C4B");
inline constexpr IID NonSemanticTarget = IID::Parse("A78A75CB-3C88-11D4-94B1-0004AC96129F");
inline constexpr IID NonSemanticGDT = IID::Parse("75A60F80-4006-11D3-A92C-006094B99C4B");
inline constexpr IID NonSemanticDimension = IID::Parse("53CE38E6-93B9-11D4-907C-0004AC96DF1D");
inline constexpr IID Datum = IID::Parse("75A60F95-4006-11D3-A92C-006094B99C4B");
inline constexpr IID Target = IID::Parse("75A60F96-4006-11D3-A92C-006094B99C4B");
inline constexpr IID ReferenceFrame = IID::Parse("335352E6-432A-11D3-A92D-006094B99C4B");
inline constexpr IID RestrictedArea = IID::Parse("44433030-5D8F-11D6-BE95-0002B341DD3A");

// Dimensions
inline constexpr IID LinearDimension = IID::Parse("75A60F90-4006-11D3-A92C-006094B99C4B");
inline constexpr IID AngularDimension = IID::Parse("75A60F91-4006-11D3-A92C-006094B99C4B");
inline constexpr IID AssociatedLinearDimension = IID::Parse("75A60F92-4006-11D3-A92C-006094B99C4B");
inline constexpr IID ChamferDimension = IID::Parse("17F49A80-EC07-4A8A-875D-CCAC19A5CDA9");
inline constexpr IID BasicDimension = IID::Parse("75A60F99-4006-11D3-A92C-006094B99C4B");
inline constexpr IID CoordinateDimension = IID::Parse("75A60F94-4006-11D3-A92C-006094B99C4B");

// Tolerances without a reference frame
inline constexpr IID Straightness = IID::Parse("75A60F81-4006-11D3-A92C-006094B99C4B");
inline constexpr IID Flatness = IID::Parse("75A60F82-4006-11D3-A92C-006094B99C4B");
inline constexpr IID Circularity = IID::Parse("75A60F83-4006-11D3-A92C-006094B99C4B");
inline constexpr IID Cylindricity = IID::Parse("75A60F84-4006-11D3-A92C-006094B99C4B");
inline constexpr IID LineProfile = IID::Parse("75A60F85-4006-11D3-A92C-006094B99C4B");
inline constexpr IID SurfaceProfile = IID::Parse("75A60F86-4006-11D3-A92C-006094B99C4B");
inline constexpr IID PatternPosition = IID::Parse("75A60F87-4006-11D3-A92C-006094B99C4B");

// Tolerances with one
inline constexpr IID Parallelism = IID::Parse("75A60F88-4006-11D3-A92C-006094B99C4B");
inline constexpr IID Perpendicularity = IID::Parse("75A60F89-4006-11D3-A92C-006094B99C4B");
inline constexpr IID Angularity = IID::Parse("75A60F8A-4006-11D3-A92C-006094B99C4B");
inline constexpr IID Position = IID::Parse("75A60F8B-4006-11D3-A92C-006094B99C4B");
inline constexpr IID Concentricity = IID::Parse("75A60F8C-4006-11D3-A92C-006094B99C4B");
inline constexpr IID Symmetry = IID::Parse("75A60F8D-4006-11D3-A92C-006094B99C4B");
inline constexpr IID TotalRunOut = IID::Parse("75A60F8E-4006-11D3-A92C-006094B99C4B");
inline constexpr IID CircularRunOut = IID::Parse("75A60F8F-4006-11D3-A92C-006094B99C4B");
inline constexpr IID LineProfileWithDRF = IID::Parse("10BDBB71-7A36-11D3-A93F-006094B99C4B");
inline constexpr IID SurfaceProfileWithDRF = IID::Parse("10BDBB70-7A36-11D3-A93F-006094B99C4B");

// Families; any other kind is its own
inline constexpr IID FormFamily = IID::Parse("75A60F7A-4006-11D3-A92C-006094B99C4B");
inline constexpr IID OrientationFamily = IID::Parse("75A60F7B-4006-11D3-A92C-006094B99C4B");
inline constexpr IID LocationFamily = IID::Parse("75A60F7C-4006-11D3-A92C-006094B99C4B");
inline constexpr IID RunOutFamily = IID::Parse("75A60F7D-4006-11D3-A92C-006094B99C4B");
inline constexpr IID DimensionFamily = IID::Parse("75A60F7E-4006-11D3-A92C-006094B99C4B");

}  // namespace QORZEQKind
