#pragma once

// What lies on the clipboard has no link to any document, so it keeps nothing alive there. Links that led outside are
// only remembered; a paste has them back while it runs, as far as they mean something in its target.

#include "model/Feature.h"
#include "workbench/PasteTarget.h"

namespace host {

// The target of a link that led outside. A connector goes with the last annotation that stands on it, so its element
// and instance are noted: it can be made again from these.
struct OuterTarget {
  explicit OuterTarget(Feature* feature);
  QORBaseUnknown_var object, element, instance;
};
struct OuterLink {
  Feature* holder;
  const Key* key;
  std::vector<OuterTarget> targets;
};

// A TTRS, or the tie of one to its geometry.
bool IsSupport(const Feature* feature);
// Gives the copies, from that number of features on, drawings and supports of their own.
void TurnLinksInwards(QORBaseUnknown_Associations& map, std::size_t first);
std::vector<OuterLink> CutOuterLinks(const Features& copies);

class LentLinks {
public:
  LentLinks(const std::vector<OuterLink>& links, const Features& copies, const PasteTarget& target);
  LentLinks(const LentLinks&) = delete;
  ~LentLinks() { CutOuterLinks(copies_); }

  bool lackGeometry = false;
  bool emptyCapture = false;

private:
  Features TargetsHere(const OuterLink& link) const;
  bool IsHere(QORBaseUnknown* object) const;

  const Features copies_;
  const PasteTarget& target_;
};

}  // namespace host
