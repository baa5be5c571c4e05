#pragma once

// Exact dimensions that no longer tell where the feature of their annotation lies. Datums are TTRS.

#include "drafting/DimensionFigure.h"
#include "model/Feature.h"

namespace host {

// Some may be lost.
Features SurfacesOfDatums(const Feature& annotation);
// Whether all that the element is, or is constructed on, belongs to those features.
bool RestsOnAll(Feature* element, const Features& features);
// Of a listed dimension that leads from one axis or centre straight to another one beside it.
std::optional<DimensionFigure> DirectDistanceOf(const Feature& dimension);
// Whether it is measured in a direction that was one of the datums before these were turned. What the user has placed
// is what he wants.
bool IsMeasuredAskew(const Feature& dimension, const Features& datums);
// Whether it is an angle about an axis that leads from a feature to where there is none.
bool EndsBesideFeatures(const Feature& annotation, const Feature& dimension);
// Whether it is all that is told of a place, and slants, so that nothing says in which direction that lies.
bool SlantsAlone(const Feature& annotation, const Feature& dimension, const Features& datums);
// Whether the feature or a part of it is level with the element, or on the circle or line that this is.
bool IsInLineWith(Feature* element, Feature* feature, const Feature& dimension);
// Whether a datum tells places in that direction, and neither the feature nor a part of it is level with any.
bool LiesBeside(Feature* feature, const Features& datums, const QORMathVector& direction);
// Whether it is measured between datums and what the feature is in line with, and so can tell the place of that.
bool CanTellPlace(const Feature& annotation, const Feature& dimension);
// Whether it tells the place of something else, from which no other one leads on to the feature.
bool LeadsElsewhere(const Feature& annotation, const Feature& dimension, const Features& datums);
// Whether no other dimension of the annotation goes on from there, and the element has no place of its own.
bool EndsChain(const Feature& annotation, Feature* element);
// Whether it begins at what is no datum of the annotation, or is none any more. That, too, the user may want.
bool BeginsBesideDatums(const Feature& annotation, const Feature& dimension, const Features& datums);
// Whether it runs along a slot of which the frame holds only the place across.
bool RunsPastTolerance(const Feature& annotation, const Feature& dimension, const Features& datums);

}  // namespace host
