#pragma once

#include <map>

#include "math/Math.h"
#include "services/SchemaContents.h"

namespace host {

// One application of a schema: raw copies of its annotations, with every link turned to its like in the target.
class SchemaCopy {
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
  void PairTrees(Feature& source, Feature& copy);
  Feature& Copy(Feature& source);
  void CopyGeometry();
  Feature& CopyAnnotation(Feature& annotation);
  Feature& ViewFor(Feature& view);
  void Relink(Feature& copy);
  void Enter(Feature& annotation);

  // Null for what has no like in the target.
  Feature* Like(Feature* source);
  Feature* LikeTTRS(Feature& ttrs);
  Features LikeElements(Feature& element);
  Feature* LikeEdge(Feature& edge) const;

  const QORUnicodeString identifier_;
  const SchemaContents contents_;
  const Target target_;
  QORDocument& document_;
  QORMathTransformation move_;  // from the schema's feature onto the target's
  std::map<Feature*, Feature*> faces_, likes_;
  Features newViews_;
};

}  // namespace host
