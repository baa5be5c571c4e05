#pragma once

#include "annotation/Annotation.h"
#include "annotation/Constraints.h"
#include "annotation/FeatureDimensioning.h"
#include "command/Selection.h"
#include "model/Path.h"

// One parameter of a picked feature, and the way to its dimension.
struct QORZEQGeneratedSize {
  // The one that the parameter drives already, in its own part or on the picked instance; or none.
  QORIZEQ_var FindDimension() const;
  // Where its constraint lies. Empty, and nothing has changed, when that is not possible.
  QORIZEQ_var CreateDimension() const;

  QORIZEQFeatureDimensioning_var feature;
  QORPathElement_var path;  // of the feature
  QORISpecObject_var parameter;
  QORIDimCst_var constraint;
};
