#pragma once

#include <set>

#include "model/Feature.h"

namespace host {

// Raises a QORError with that text of "QORZEQUdfSchemaServices".
[[noreturn]] void RefuseSchema(const char* key, const QORUnicodeString& parameter = {});

// What of a set goes into its schema: all that lies on its one user feature. Datums beside the feature stay behind,
// and their frame is replaced when the schema is applied.
class SchemaContents {
public:
  // Raises QORError, with the reason, for a set that can be no schema.
  explicit SchemaContents(Feature& set);

  Feature* feature = nullptr;
  Features annotations;
  Features geometry;  // what the set has constructed on the feature
  Feature* outerFrame = nullptr;

private:
  void FindFeature(const Feature& set);
  bool LiesOn(Feature* ttrs, const std::set<Feature*>& faces) const;
  bool StaysBehind(const Feature& annotation) const;
  void NoteFrameOf(const Feature& tolerance);

  std::set<Feature*> ownFaces_, allFaces_;
};

}  // namespace host
