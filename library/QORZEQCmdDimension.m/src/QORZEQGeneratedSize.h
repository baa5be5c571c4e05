#pragma once

#include "annotation/Annotation.h"
#include "annotation/Constraints.h"
#include "annotation/FeatureDimensioning.h"
#include "command/Selection.h"
#include "model/Path.h"

// One parameter of a picked feature, and the way to its dimension.
struct QORZEQGeneratedSize {
  // The one that states it already, in its own part or on the picked instance; or none.
  QORIZEQ_var FindDimension() const;
  // Whether the part still has all faces that it measures. A bore that comes through has lost its floor.
  bool HasGeometry() const { return GetGeometry().GetSize() > 0; }
  // Where its constraint lies. Empty, and nothing has changed, when that is not possible.
  QORIZEQ_var CreateDimension() const;
  // Whether the dimension says more than a generated one would, such as limits or a count that the user has set or the
  // size of several features, or carries other annotations.
  static bool IsSpecified(QORIZEQ* dimension);

  QORIZEQFeatureDimensioning_var feature;
  QORPathElement_var path;  // of the feature
  QORISpecObject_var parameter;
  QORIDimCst_var constraint;

private:
  QORIZEQ_var FindSharedDimension() const;
  // As the instance that was picked has it; nothing when a part of it is lost.
  QORSO GetGeometry() const;
};
