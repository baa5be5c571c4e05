#include "geometry/UserFeatureStore.h"

#include <algorithm>

#include "component/Registration.h"
#include "geometry/ProductStore.h"
#include "geometry/UserFeature.h"

namespace host {
namespace {

constexpr Attribute<Texts> AttributeNames{"AttributeNames"};
constexpr Attribute<std::vector<int>> AttributeValues{"AttributeValues"};
const Block FaceAttributesBlock{"ApplicativeAttributes", {&AttributeNames, &AttributeValues}};

const Feature& CarrierOfAttributes(const Feature& face) {
  const Feature* source = face.Get(element::Whole) ? face.Get(element::Whole) : face.Get(element::Original);
  return source && !face.Find(AttributeNames) ? CarrierOfAttributes(*source) : face;
}

// Components of user features inside the feature count too.
Features ComponentsBelow(const Feature& feature) {
  Features components;
  for (Feature* member : feature.Items(part::Members)) {
    components.push_back(member);
    std::ranges::copy(ComponentsBelow(*member), std::back_inserter(components));
  }
  return components;
}

Feature* OutermostUserFeatureAbove(Feature* feature) {
  Feature* outermost = nullptr;
  for (; feature; feature = feature->Father())
    if (feature->Is(UserFeatureType)) outermost = feature;
  return outermost;
}

QORListValQORBaseUnknown_var ListOf(const Features& features) { return {features.begin(), features.end()}; }

Features InputsOf(const Feature& userFeature) {
  Features inputs = userFeature.Get(part::Members);
  std::erase_if(inputs, [](const Feature* each) { return !each->Is(UserFeatureType) && !each->Find(maker::Elements); });
  std::ranges::copy(userFeature.Items(udf::Taken), std::back_inserter(inputs));
  return inputs;
}

}  // namespace

const LateType UserFeatureType{
    {.name = "UdfFeature", .base = &MakerType, .keys = {&part::Members, &udf::Taken, &udf::Template}}};

Occurrence Occurrence::Of(Feature* elementOrFeature) {
  for (Feature* each = elementOrFeature; each; each = each->Get(element::Original))
    if (Feature* feature = OutermostUserFeatureAbove(MakerOf(each))) {
      const std::string prefix = each == elementOrFeature ? "" : MemberPrefixOf(*elementOrFeature);
      return {feature, prefix.substr(0, prefix.size() - (prefix.empty() ? 0 : MemberPrefixOf(*each).size()))};
    }
  return {};
}

Features Occurrence::Faces() const {
  Features faces;
  for (const Feature* component : feature ? ComponentsBelow(*feature) : Features())
    for (Feature* face : FacesOf(*component))
      if (Feature* copy = CopyOf(*face); ShapeOf(copy)) faces.push_back(copy);
  return faces;
}

Feature* Occurrence::CopyOf(Feature& element) const {
  if (Of(&element) == *this) return &element;
  for (Feature* copy : element.PointedAtBy(element::Original))
    if (Feature* found = CopyOf(*copy)) return found;
  return nullptr;
}

std::string MemberPrefixOf(const Feature& element) {
  const std::string name = element.Name().Utf8();
  return name.substr(0, name.rfind('/') + 1);
}

Features WholeFacesOf(Feature& geometry) {
  Features faces;
  if (geometry.Is(UserFeatureType))
    for (Feature* input : InputsOf(geometry)) std::ranges::copy(WholeFacesOf(*input), std::back_inserter(faces));
  for (Feature* each : geometry.Is(FaceType) ? Features{&geometry} : MadeBy(geometry))
    if (each->Is(FaceType) && !each->Get(element::Whole) && !each->Get(element::Dropped)) faces.push_back(each);
  return faces;
}

void SetFaceAttribute(Feature& face, const QORUnicodeString& name, int value) {
  Texts names = face.Get(AttributeNames);
  std::vector<int> values = face.Get(AttributeValues);
  const std::size_t place = std::ranges::find(names, name) - names.begin();
  if (place == names.size()) names.push_back(name);
  values.resize(names.size());
  values[place] = value;
  face.AddBlock(FaceAttributesBlock);
  face.Set(AttributeNames, names);
  face.Set(AttributeValues, values);
}

std::optional<int> FaceAttributeOf(const Feature& face, const QORUnicodeString& name) {
  const Texts names = FaceAttributeNamesOf(face);
  const std::vector<int> values = CarrierOfAttributes(face).Get(AttributeValues);
  const std::size_t place = std::ranges::find(names, name) - names.begin();
  return place < std::min(names.size(), values.size()) ? std::optional(values[place]) : std::nullopt;
}

Texts FaceAttributeNamesOf(const Feature& face) { return CarrierOfAttributes(face).Get(AttributeNames); }

class UserFeatureView : public FeatureView, public QORIUdfFeature, public QORIUdfFeatureUser {
public:
  QORListValQORBaseUnknown_var GetInputs() override { return ListOf(InputsOf(Self())); }
};
QOR_EXTENSION(UserFeatureView, "UdfFeature", QORIUdfFeature, QORIUdfFeatureUser)

class UserFeatureInstanceMarker : public FeatureView, public QORIUdfFeatureInstance {
public:
  static bool Answers(QORBaseUnknown* object) { return OutermostUserFeatureAbove(Feature::Of(object)); }
};
QOR_EXTENSION(UserFeatureInstanceMarker, "QORMechanicalFeature", QORIUdfFeatureInstance)

class FeatureScanView : public FeatureView, public QORISpecScan {
public:
  void ScanFeatures(QORListValQORBaseUnknown_var& features) override {
    for (Feature* component : ComponentsBelow(Self())) features.Append(component);
  }
};
QOR_EXTENSION(FeatureScanView, "QORMechanicalFeature QORFaceElement", QORISpecScan)

}  // namespace host

HRESULT QORMmrApplicativeAttributes::SetAttributesOnFaces(const std::vector<Attribute>& attributes,
                                                          QORRawCollint& failed) {
  using namespace host;
  int place = 0, written = 0;
  for (const Attribute& attribute : attributes) {
    Feature* face = Feature::Of(attribute.face, FaceType);
    ++place;
    if (!face || face->Get(element::Faulty)) {
      failed.Append(place);
    } else {
      SetFaceAttribute(*face, attribute.name, attribute.value);
      ++written;
    }
  }
  return OkIf(written > 0);
}
