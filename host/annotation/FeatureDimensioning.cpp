#include "annotation/FeatureDimensioning.h"

#include "annotation/Constraints.h"
#include "command/Editor.h"
#include "command/InWork.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "geometry/Blueprint.h"
#include "geometry/SketchConstraints.h"
#include "geometry/SketchStore.h"
#include "geometry/SolidStore.h"
#include "geometry/ThreadStore.h"
#include "parameters/Parameter.h"
#include "parameters/ParameterStore.h"
#include "ttrs/DerivedTTRS.h"

namespace host {
namespace {

using namespace solid;

// What a parameter measures. An element is null when the feature doesn't make it, has lost what it stood on, or is open
// there.
struct Size {
  const PartKey* key;
  Features elements;
  QORZEQLinearDimensionSubType subtype = QORZEQDistanceSubType;
  QORZEQDimensionType type = QORZEQLinearDimension;
  Feature* owner = nullptr;  // of the parameter, when that is not the feature itself

  Feature* ParameterIn(const Feature& feature) const { return (owner ? *owner : feature).Get(*key); }
};
using Sizes = std::vector<Size>;

Features Named(const Feature& feature, std::initializer_list<const char*> names) {
  Features elements;
  for (const char* name : names) elements.push_back(ElementNamed(feature, name));
  return elements;
}

Size DepthOf(const Feature& recess, const PartKey& key, const char* face) {
  return {&key, {recess.Get(Support), ElementNamed(recess, face)}};
}

Size DiameterOf(const Feature& feature, const PartKey& key, const char* element) {
  return {&key, Named(feature, {element}), QORZEQDiameterSubType};
}

// The diameter of the edge in which a face of the hole meets the face that the hole is drilled into.
Size MouthOf(const Feature& hole, const PartKey& key, const char* face) {
  return DiameterOf(hole, key, Concat(face, "+", Blueprint::Side(hole.Get(Support), "mouth").name).c_str());
}

Size AngleOf(const Feature& hole, const char* face) {
  return {&solid::Angle, Named(hole, {face}), QORZEQDistanceSubType, QORZEQAngularDimension};
}

// Between its sides, a rounded prism has corners with the even numbers: length and width reach from axis to axis of the
// corners.
Sizes SizesOfPrism(const Feature& prism) {
  const bool isPad = prism.Is(PadType), isRounded = prism.Get(Variant) == Form::Rounded;
  const Features ends = Named(prism, {isRounded ? "side7" : "side4", isRounded ? "side3" : "side2"});
  const Features sides = Named(prism, {"side1", isRounded ? "side5" : "side3"});
  Size length{&Length, isRounded ? Named(prism, {"side8", "side2"}) : ends};
  Size width{&Width, isRounded ? Named(prism, {"side2", "side4"}) : sides};
  if (!isPad && IsOnlyWidth(sides, ends)) length.elements = {nullptr};
  if (!isPad && IsOnlyWidth(ends, sides)) width.elements = {nullptr};
  const Size rise = isPad ? Size{&Height, Named(prism, {"bottom", "top"})} : DepthOf(prism, Depth, "floor");
  if (!isRounded) return {length, width, rise};
  return {length, width, {&Radius, Named(prism, {"side2"}), QORZEQRadiusSubType}, rise};
}

Sizes SizesOfShaft(const Feature& shaft) {
  const Size wall = DiameterOf(shaft, Diameter, "wall"), height{&Height, Named(shaft, {"bottom", "top"})};
  switch (shaft.Get(Variant)) {
    case Form::Sphere: return {wall};
    case Form::Torus:
      return {wall, {&TubeDiameter, wall.elements, QORZEQDiameterSubType, QORZEQAssociatedLinearDimension}};
    case Form::Cone:
      return {DiameterOf(shaft, Diameter, "wall+bottom"), DiameterOf(shaft, TopDiameter, "wall+top"), height};
    default: return {wall, height};
  }
}

Sizes SizesOfHole(const Feature& hole) {
  const Size wall = DiameterOf(hole, Diameter, "wall"), depth = DepthOf(hole, Depth, "floor");
  switch (hole.Get(Variant)) {
    case Form::Tapered: return {MouthOf(hole, Diameter, "wall"), depth, AngleOf(hole, "wall")};
    case Form::Sunk: return {wall, depth, MouthOf(hole, HeadDiameter, "sink"), AngleOf(hole, "sink")};
    case Form::Counterbored:
      return {wall, depth, DiameterOf(hole, HeadDiameter, "counter"), DepthOf(hole, HeadDepth, "seat")};
    default: return {wall, depth};
  }
}

// Along a round edge the face is a torus, and the fillet's radius that of its tube.
Size RadiusOf(const Feature& fillet) {
  const Features faces = Named(fillet, {"round"});
  const std::optional<Shape> shape = ShapeOf(faces.front());
  const bool isTube = shape && shape->Is(Shape::Kind::Torus);
  return {&Radius, faces, QORZEQRadiusSubType, isTube ? QORZEQAssociatedLinearDimension : QORZEQLinearDimension};
}

// The sizes between the chamfer's face and the two that it joins.
Sizes SizesOfChamfer(const Feature& chamfer) {
  Features faces = Named(chamfer, {"flat"});
  if (const Feature* edge = chamfer.Get(Support)) std::ranges::copy(FacesAtEdge(*edge), std::back_inserter(faces));
  return {{&Length, faces, QORZEQChamferAngleSubType, QORZEQChamferDimension},
          {&solid::Angle, faces, QORZEQChamferAngleSubType, QORZEQChamferDimension}};
}

Sizes SizesOfSketch(const Feature& sketch) {
  using Kind = constraint::Kind;
  Sizes sizes;
  for (Feature* each : sketch.Items(constraint::OfSketch))
    sizes.push_back({&constraint::Value, each->Get(constraint::Elements),
                     each->Get(constraint::Measures) == Kind::Diameter ? QORZEQDiameterSubType : QORZEQDistanceSubType,
                     each->Get(constraint::Measures) == Kind::Angle ? QORZEQAngularDimension : QORZEQLinearDimension,
                     each});
  return sizes;
}

Sizes SizesOf(const Feature& feature) {
  if (feature.Is(SketchType)) return SizesOfSketch(feature);
  if (feature.Is(PadType) || feature.Is(PocketType) || feature.Is(SlotType)) return SizesOfPrism(feature);
  if (feature.Is(ShaftType)) return SizesOfShaft(feature);
  if (feature.Is(HoleType)) return SizesOfHole(feature);
  if (feature.Is(ChamferType)) return SizesOfChamfer(feature);
  if (feature.Is(FilletType)) return {RadiusOf(feature)};
  return {};
}

// Each element as it is now: itself, or its pieces. Nothing at all when one of the elements is lost.
Features AsTheyAreNow(const Features& elements) {
  Features present;
  for (Feature* element : elements) {
    const Features pieces = AsItIsNow(element);
    if (pieces.empty()) return {};
    present.insert(present.end(), pieces.begin(), pieces.end());
  }
  return present;
}

Feature* ThreadFeatureOf(Feature& feature) {
  if (feature.Is(ThreadType)) return &feature;
  const std::optional<Thread> thread = ThreadOf(&feature);
  return thread ? thread->feature : nullptr;
}

}  // namespace

class DrivenGeometry : public QORIMfGeometryAccess {
public:
  explicit DrivenGeometry(const Features& elements) : elements_(elements.begin(), elements.end()) {}
  QORListValQORBaseUnknown_var GetElements() override { return elements_; }

private:
  QORListValQORBaseUnknown_var elements_;
};
QOR_CLASS(DrivenGeometry, QORBaseUnknown, QORIMfGeometryAccess)

class FeatureDimensioningView : public FeatureView, public QORIZEQFeatureDimensioning {
public:
  HRESULT Prepare() override {
    return OkIf(!IsNull() && QORXHContext::Run([&] { Self().Update(); }));
  }

  QORListValQORISpecObject_var GetParameters() override {
    QORListValQORISpecObject_var parameters;
    for (const Size& size : AllSizes()) parameters.Append(size.ParameterIn(Original()));
    return parameters;
  }

  HRESULT GetConstraint(QORISpecObject* parameter, QORIDimCst** constraint) override {
    return Give(constraint, SizeFor(parameter) ? ConstraintOf(*Feature::Of(parameter)) : nullptr);
  }

  HRESULT GetDrivenGeometry(QORISpecObject* parameter, QORSO& paths) override {
    const std::optional<Size> size = SizeFor(parameter);
    if (!size) return E_FAIL;
    const bool isOfThread = size->owner && size->owner->Is(ThreadType);
    const Features elements = isOfThread ? size->elements : AsTheyAreNow(size->elements);
    const auto above = QORNew<DrivenGeometry>(isOfThread ? Features() : elements);
    for (Feature* element : elements) {
      const QORPathElement_var path = PathThroughWork(element->Father());
      path->AddChildElement(above);
      path->AddChildElement(element);
      paths.AddElement(path);
    }
    return OkIf(!elements.empty());
  }

  HRESULT GetDimensionType(QORISpecObject* parameter, QORZEQDimensionType& type,
                           QORZEQLinearDimensionSubType& subtype) override {
    const std::optional<Size> size = SizeFor(parameter);
    if (size) std::tie(type, subtype) = std::tie(size->type, size->subtype);
    return OkIf(size.has_value());
  }

private:
  Feature& Original() const { return Self().Is(PatternType) && Self().Get(Support) ? *Self().Get(Support) : Self(); }

  Sizes AllSizes() const {
    Sizes sizes = SizesOf(Original());
    if (Feature* thread = ThreadFeatureOf(Self())) {
      sizes.push_back({&Diameter, {&Self()}, QORZEQThreadSubType, QORZEQLinearDimension, thread});
      sizes.push_back({&Depth, {&Self()}, QORZEQDistanceSubType, QORZEQLinearDimension, thread});
    }
    return sizes;
  }

  std::optional<Size> SizeFor(QORISpecObject* parameter) const {
    for (const Size& size : AllSizes())
      if (Feature::Of(parameter) && size.ParameterIn(Original()) == Feature::Of(parameter)) return size;
    return std::nullopt;
  }
};
QOR_EXTENSION(FeatureDimensioningView, "Pad Pocket Slot Shaft Hole Pattern Fillet Chamfer Sketch",
              QORIZEQFeatureDimensioning)

class ThreadableMarker : public FeatureView, public QORIPrtThreadable {};
QOR_EXTENSION(ThreadableMarker, "Hole Shaft", QORIPrtThreadable)

class ThreadStandardView : public FeatureView, public QORIPrtThreadStandard {
public:
  static bool Answers(QORBaseUnknown* object) { return ThreadFeatureOf(*Feature::Of(object)); }

  HRESULT GetToleranceClasses(QORListValQORUnicodeString& names) override {
    static const QORListValQORUnicodeString Internal{"4H", "5H", "6H", "7H", "8H"}, External{"4h", "6g", "8g"};
    const std::optional<Thread> thread = ThreadOf(&Self());
    return thread ? GiveValue(&names, thread->internal ? Internal : External) : E_FAIL;
  }
  HRESULT GetDepthParameter(QORIVbeParm** depth) override { return Give(depth, Parameter(Depth)); }
  HRESULT GetDiameterParameters(QORIVbeParm** designation, QORIVbeParm** diameter, QORIVbeParm** pitch) override {
    Give(diameter, Parameter(Diameter));
    Give(pitch, Parameter(Pitch));
    return Give(designation, Parameter(Standard));
  }

private:
  Feature* Parameter(const PartKey& key) const {
    const Feature* thread = ThreadFeatureOf(Self());
    return thread ? thread->Get(key) : nullptr;
  }
};
QOR_EXTENSION(ThreadStandardView, "Thread Hole Shaft", QORIPrtThreadStandard)

}  // namespace host
