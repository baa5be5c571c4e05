#pragma once

// User features and the attributes of faces, as they lie in the store.

#include "geometry/ElementStore.h"

namespace host {

// "UdfFeature". Its components are its `part::Members`, so it stands above them in every path.
extern const LateType UserFeatureType;

namespace udf {
inline constexpr ListKey Taken{"Taken"};                            // faces that other features have made
inline constexpr Attribute<QORUnicodeString> Template{"Template"};  // what the user calls features of this kind
}  // namespace udf

// A user feature, or one of the copies that patterns make of its components.
struct Occurrence {
  // The occurrence to which the element or feature belongs; without a `feature` when it belongs to none.
  static Occurrence Of(Feature* elementOrFeature);
  // The faces that the components make, as they can be picked.
  Features Faces() const;
  // The element of this occurrence that repeats the given one of the user feature; null when no pattern has made one.
  Feature* CopyOf(Feature& element) const;
  explicit operator bool() const { return feature; }
  bool operator==(const Occurrence&) const = default;

  Feature* feature = nullptr;
  std::string member;  // "3/" for the third in a pattern; empty for the feature itself
};

// The text before the names of the elements of one member of a pattern, such as "3/".
std::string MemberPrefixOf(const Feature& element);
// The faces of a face, a feature or a user feature, in an order that stays. A face that is split counts as the whole.
Features WholeFacesOf(Feature& geometry);

void SetFaceAttribute(Feature& face, const QORUnicodeString& name, int value);
std::optional<int> FaceAttributeOf(const Feature& face, const QORUnicodeString& name);
Texts FaceAttributeNamesOf(const Feature& face);

}  // namespace host
