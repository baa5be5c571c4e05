#pragma once

#include <map>

#include "model/Feature.h"
#include "player/parts/PartLine.h"

namespace player {

// Adds to a part the features that lines describe.
class PartBuilder {
public:
  explicit PartBuilder(host::Feature& part);
  // May also raise QORError, for sizes that make no shape.
  void Read(PartLine& line);

  // Adds the feature that the line names.
  host::Feature& Add(PartLine& line, const host::LateType& type);
  // An earlier feature, or one of its elements; `what` says in a refusal what was looked for.
  host::Feature& Named(const std::string& name, const host::LateType& type, const char* what) const;

private:
  host::Feature& part_;
  std::map<std::string, host::Feature*> features_;
};

// Whether both name the same element: the faces of an edge or vertex may come in any order.
bool IsSameElementName(const std::string& a, const std::string& b);

}  // namespace player
