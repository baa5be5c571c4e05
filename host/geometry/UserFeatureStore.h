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
  // Where the element or feature belongs; without a `feature` when it belongs to none.
  static Occurrence Of(Feature* elementOrFeature);
  // What its components make, as it can be picked.
  Features Faces() const;
  // The element that repeats one of the user feature here; null when no pattern has made it.
  Feature* CopyOf(Feature& element) const;
  explicit operator bool() const { return feature; }
  bool operator==(const Occurrence&) const = default;

  Feature* feature = nullptr;
  std::string member;  // "3/" for the third in a pattern; empty for the feature itself
};

// What stands before the names of the elements of one member of a pattern, such as "3/".
std::string MemberPrefixOf(const Feature& element);
// Of a face, a feature or a user feature, in an order that stays. A face that is split counts as the whole.
Features WholeFacesOf(Feature& geometry);

void SetFaceAttribute(Feature& face, const QORUnicodeString& name, int value);
std::optional<int> FaceAttributeOf(const Feature& face, const QORUnicodeString& name);
Texts FaceAttributeNamesOf(const Feature& face);

}  // namespace host
