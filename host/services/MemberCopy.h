#pragma once

#include <unordered_map>
#include <unordered_set>

#include "model/Feature.h"

namespace host {

// Copies members of a set into another set in two steps: first their values, then their links, each turned to its like
// in the target. So a copy never points into the source, and members may point at each other in any order.
class MemberCopy {
public:
  virtual ~MemberCopy() = default;

protected:
  explicit MemberCopy(Feature& set) : set_(set), document_(*set.Document()) {}

  // With copies of what it owns, but for the contents of a view. It has no father.
  Feature& Copy(const Feature& source);
  void CopyValues(const Feature& source, Feature& copy);
  // May be repeated when more likes are known. False when the copy lacks something without which it means nothing.
  bool CopyLinks(const Feature& source, Feature& copy);
  // A name that the host has given is given anew; one that the user chose stays.
  static void Renumber(Feature& copy);

  // Pairs the parameters of two features of the parts.
  void PairParameters(const Feature& source, const Feature& like);
  // Null for what has no like in the target.
  Feature* Like(Feature* source);
  virtual Feature* LikeTTRS(Feature& ttrs);
  // Of geometry and members that have no like so far. Either face may be split where the other is whole.
  virtual Features LikeElements(Feature& element) = 0;
  // `plain` stands on the like geometry. The answer, which may replace it, is also of the same kind and tied alike.
  Feature* SettleTTRS(Feature& source, Feature* plain);

  Feature& set_;
  QORDocument& document_;
  std::unordered_map<const Feature*, Feature*> likes_;
  std::unordered_set<Feature*> settled_;
};

}  // namespace host
