#pragma once

#include <map>
#include <set>

#include "geometry/PartOutline.h"
#include "math/Math.h"

namespace host {

// Parts as they were before the present update and what has led to that.
class FormerGeometry {
public:
  FormerGeometry();

  bool DiffersFromNow() const { return differsFromNow_; }
  // Where its instance showed them.
  std::vector<FaceOfPart> FacesIn(const PartInPlace& place) const;
  // What looks otherwise now in a view of that document, as it was and as it is: faces, and the outlines of whole
  // parts.
  std::vector<Shape> ChangesSeenIn(const QORDocument& document, const QORMathPlane& view) const;

  // Round each part that the document shows otherwise now, whether it has changed or moved.
  std::vector<Shape> OutlinesOfChanged(const QORDocument& document) const;

private:
  template <class T>
  T Get(const Feature& feature, const Attribute<T>& key) const {
    const Value* value = Find(feature, key);
    return value && value->index() != 0 ? Stored<T>::Unpack(*value) : key.Default();
  }
  const Value* Find(const Feature& feature, const Key& key) const;
  std::optional<Shape> ShapeOf(const Feature& face) const;
  QORMathTransformation PlacementOf(const Feature* instance) const;

  bool differsFromNow_ = false;
  std::map<std::pair<const Feature*, const Key*>, Value> written_;  // what it held
  std::set<const Feature*> madeOrDeleted_;
  std::map<const Feature*, std::set<Feature*>> changedFaces_;  // by their parts
};

}  // namespace host
