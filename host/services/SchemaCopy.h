#pragma once

#include <map>

#include "math/Math.h"
#include "services/MemberCopy.h"
#include "services/SchemaContents.h"

namespace host {

// One application of a schema: copies of its annotations on the like faces of another feature.
class SchemaCopy : MemberCopy {
public:
  struct Target {
    Feature& set;
    Feature& feature;
    Feature* instance;  // in which the set sees the feature; null in the set's own part
    Feature* frame;     // in the place of the schema's outer one
  };

  SchemaCopy(Feature& schema, const Target& target);
  // The new annotations, in new views. Raises QORError when the feature lacks a face or the frame is missing.
  Features Make();
  // Takes them into the older views of the set that are parallel to the new ones, and deletes those.
  void MoveIntoOlderViews();

private:
  void PairFeatures();
  void CopyGeometry();
  Feature& CopyAnnotation(Feature& annotation);
  Feature& ViewFor(Feature& view);
  void Enter(Feature& annotation);

  Features LikeElements(Feature& element) override;
  Feature* LikeEdge(Feature& edge) const;

  const QORUnicodeString identifier_;
  const SchemaContents contents_;
  const Target target_;
  QORMathTransformation move_;  // from the schema's feature onto the target's
  std::map<Feature*, Feature*> faces_;
  Features newViews_;
};

}  // namespace host
