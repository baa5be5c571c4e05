#include "player/parts/PartBuilder.h"

#include <algorithm>

#include "annotation/WeldSeam.h"
#include "component/Refusal.h"
#include "component/Text.h"
#include "drafting/DittoStore.h"
#include "geometry/Chain.h"
#include "geometry/ProductStore.h"
#include "geometry/SketchConstraints.h"
#include "geometry/SketchStore.h"
#include "geometry/SolidStore.h"
#include "geometry/ThreadStore.h"
#include "geometry/UserFeatureStore.h"
#include "geometry/WireframeStore.h"
#include "parameters/ParameterStore.h"

namespace player {
namespace {

using namespace host;
using namespace host::solid;

// Planes and lines have no bounds; this much of them is shown.
constexpr double WireSize = 100;

void ReadSizes(Feature& feature, PartLine& line, const char* keyword, std::initializer_list<const PartKey*> keys) {
  auto key = keys.begin();
  for (const double number : line.Numbers(keyword, keys.size())) {
    if (*key == &solid::Angle)
      SetAngle(feature, **key, number * QORDegreeToRadian);
    else
      SetLength(feature, **key, number * MetresPerMillimetre);
    ++key;
  }
}

QORMathPlane ReadPlace(PartLine& line) {
  const QORMathPoint origin = QORMathO + line.Vector("at", {});
  const QORMathVector normal = line.Direction("along", QORMathK);
  if (!line.Offers("first")) return {origin, normal};
  const QORMathVector second = normal ^ line.Direction("first", {});
  if (second.Norm() <= QOREpsg) throw Refusal("`first` must point across `along`");
  return {origin, second ^ normal, second};
}

Feature& AddPlaced(PartBuilder& part, PartLine& line, const LateType& type) {
  Feature& feature = part.Add(line, type);
  feature.Set(Place, ReadPlace(line));
  feature.Set(maker::Halves, line.Flag("halves"));
  return feature;
}

Feature& AddOnFace(PartBuilder& part, PartLine& line, const LateType& type) {
  Feature& face = part.Named(line.Text("on"), FaceType, "face");
  const std::vector<double> spot = line.Numbers("at", 2);
  Feature& feature = part.Add(line, type);
  feature.Set(Support, &face);
  feature.Set(Spot, {spot[0], spot[1]});
  feature.Set(maker::Halves, line.Flag("halves"));
  return feature;
}

void RequireTouch(const Feature& recess, const Feature& face) {
  if (MadeBy(recess).empty())
    throw Refusal(Concat(recess.DisplayName(), " would lie beside ", face.DisplayName(),
                         "; `at` counts from the first corner of a face, or from the centre of a round one"));
}

Feature& AddOnEdge(PartBuilder& part, PartLine& line, const LateType& type) {
  Feature& edge = part.Named(line.Text("on"), EdgeType, "edge");
  Feature& feature = part.Add(line, type);
  feature.Set(Support, &edge);
  return feature;
}

void ReadPad(PartBuilder& part, PartLine& line) {
  ReadSizes(AddPlaced(part, line, PadType), line, "box", {&Length, &Width, &Height});
}

void ReadPocket(PartBuilder& part, PartLine& line) {
  ReadSizes(AddOnFace(part, line, PocketType), line, "box", {&Length, &Width, &Depth});
}

void ReadShaft(PartBuilder& part, PartLine& line) {
  Feature& shaft = AddPlaced(part, line, ShaftType);
  const std::string form = line.OneOf({"cylinder", "cone", "sphere", "torus"});
  if (form == "cylinder") ReadSizes(shaft, line, "cylinder", {&Diameter, &Height});
  if (form == "cone") ReadSizes(shaft, line, "cone", {&Diameter, &TopDiameter, &Height});
  if (form == "sphere") ReadSizes(shaft, line, "sphere", {&Diameter});
  if (form == "torus") ReadSizes(shaft, line, "torus", {&Diameter, &TubeDiameter});
  if (form != "cylinder")
    shaft.Set(Variant, form == "cone" ? Form::Cone : form == "sphere" ? Form::Sphere : Form::Torus);
}

void ReadHole(PartBuilder& part, PartLine& line) {
  Feature& hole = AddOnFace(part, line, HoleType);
  ReadSizes(hole, line, "diameter", {&Diameter});
  if (line.OneOf({"depth", "through"}) == "depth")
    ReadSizes(hole, line, "depth", {&Depth});
  else if (line.Flag("through"))
    SetLength(hole, Depth, 0);

  const auto readForm = [&](const char* keyword, Form form, std::initializer_list<const PartKey*> keys) {
    if (hole.Find(Variant) || !line.Offers(keyword)) return;
    hole.Set(Variant, form);
    ReadSizes(hole, line, keyword, keys);
  };
  readForm("old", Form::Old, {});
  readForm("taper", Form::Tapered, {&solid::Angle});
  readForm("sink", Form::Sunk, {&HeadDiameter, &solid::Angle});
  readForm("counter", Form::Counterbored, {&HeadDiameter, &HeadDepth});
}

void ReadSlot(PartBuilder& part, PartLine& line) {
  Feature& slot = AddOnFace(part, line, SlotType);
  const std::string form = line.OneOf({"round", "square", "rounded"});
  if (form == "rounded")
    ReadSizes(slot, line, "rounded", {&Radius});
  else
    line.Flag(form);
  slot.Set(Variant, form == "round" ? Form::Round : form == "rounded" ? Form::Rounded : Form::Plain);
  ReadSizes(slot, line, "length", {&Length});
  ReadSizes(slot, line, "width", {&Width});
  ReadSizes(slot, line, "depth", {&Depth});
}

void ReadThread(PartBuilder& part, PartLine& line) {
  Feature& carrier = part.Named(line.Text("on"), SolidType, "hole or shaft");
  if (ThreadOf(&carrier)) throw Refusal(Concat(carrier.DisplayName(), " has a thread already"));
  Feature& thread = part.Add(line, line.Flag("result") ? ThreadResultType : ThreadType);
  thread.Set(Support, &carrier);
  ReadSizes(thread, line, "diameter", {&Diameter});
  ReadSizes(thread, line, "pitch", {&Pitch});
  ReadSizes(thread, line, "depth", {&Depth});
  SetText(thread, Standard, line.Offers("standard") ? line.Text("standard") : "");
}

void ReadPattern(PartBuilder& part, PartLine& line) {
  Feature& original = part.Named(line.Text("of"), SolidType, "solid feature");
  Feature& pattern = part.Add(line, PatternType);
  pattern.Set(Support, &original);
  pattern.Set(maker::Halves, original.Get(maker::Halves));
  const double count = line.Number("count");
  if (count != std::trunc(count)) throw Refusal("`count` takes a whole number");
  SetInteger(pattern, Count, static_cast<int>(count));
  if (line.OneOf({"step", "turn"}) == "step")
    pattern.Set(Step, line.Direction("step", {}));
  else
    ReadSizes(pattern, line, "turn", {&solid::Angle});
}

void ReadFillet(PartBuilder& part, PartLine& line) {
  ReadSizes(AddOnEdge(part, line, FilletType), line, "radius", {&Radius});
}

void ReadChamfer(PartBuilder& part, PartLine& line) {
  Feature& chamfer = AddOnEdge(part, line, ChamferType);
  ReadSizes(chamfer, line, "length", {&Length});
  ReadSizes(chamfer, line, "angle", {&solid::Angle});
}

void ReadFace(PartBuilder& part, PartLine& line) {
  Feature& face = AddPlaced(part, line, SingleFaceType);
  const std::string form = line.OneOf({"plane", "swept", "free"});
  face.Set(Variant, form == "free" ? Form::Free : form == "swept" ? Form::Swept : Form::Plain);
  ReadSizes(face, line, form.c_str(), {&Length, &Width});
}

Shape PlaneAbout(const QORMathPlane& place) {
  Points corners;
  for (const QORMathPoint2D& corner : {QORMathPoint2D(-1, -1), {1, -1}, {1, 1}, {-1, 1}})
    corners.push_back(place.To3D(QORMathPoint2D(corner.x * WireSize / 2, corner.y * WireSize / 2)));
  return Shape::Polygon(place, corners);
}

void ReadPlane(PartBuilder& part, PartLine& line) {
  SetWire(part.Add(line, PlaneFeatureType), PlaneAbout(ReadPlace(line)));
}

void ReadLine(PartBuilder& part, PartLine& line) {
  const QORMathPoint from = QORMathO + line.Vector("at", {});
  const QORMathVector along = line.Direction("along", QORMathK).Normalized();
  SetWire(part.Add(line, LineFeatureType), Shape::Line(from, from + along * WireSize));
}

void ReadPoint(PartBuilder& part, PartLine& line) {
  SetWire(part.Add(line, PointFeatureType), Shape::Point(QORMathO + line.Vector("at", {})));
}

void ReadCable(PartBuilder& part, PartLine& line) {
  Points stations;
  for (const std::string& name : line.Names("through"))
    stations.push_back(ShapeOf(&part.Named(name, PointFeatureType, "point"))->Origin());
  const Shape cable = ChainThrough(stations);
  if (!IsChain(cable)) throw Refusal("a cable needs two points that lie apart");
  SetWire(part.Add(line, CableFeatureType), cable);
}

void ReadAxes(PartBuilder& part, PartLine& line) {
  part.Add(line, AxisSystemType).Set(element::Geometry, PlaneAbout(ReadPlace(line)));
}

void ReadFolder(PartBuilder& part, PartLine& line) { part.Add(line, FolderType); }

void ReadSketch(PartBuilder& part, PartLine& line) {
  Feature& support = part.Named(line.Text("on"), ElementType, "plane or face");
  if (!support.Get(element::Geometry).Is(Shape::Kind::Plane))
    throw Refusal(Concat("a sketch needs a plane or a planar face, and ", support.DisplayName(), " is none"));
  part.Add(line, SketchType).Set(sketch::Carrier, &support);
}

void ReadDrawing(PartBuilder& part, PartLine& line) {
  Feature& sketch = part.Named(line.Name(), SketchType, "sketch");
  const std::string form = line.OneOf({"point", "line", "circle"});
  const std::vector<double> numbers = line.Numbers(form, form == "point" ? 2 : form == "circle" ? 3 : 4);
  const QORMathPoint2D first(numbers[0], numbers[1]);
  if (form == "point") DrawPoint(sketch, first);
  if (form == "line" && !DrawLine(sketch, first, {numbers[2], numbers[3]}))
    throw Refusal("a line needs two different ends");
  if (form == "circle" && !DrawArc(sketch, first, numbers[2], 0, 2 * QORPI))
    throw Refusal("a circle needs a radius above 0");
}

void ReadPublication(PartBuilder& part, PartLine& line) {
  Feature& published = part.Named(line.Name(), MakerType, "feature");
  Feature& publication = Feature::Create(*published.Document(), PublicationType);
  publication.Set(publication::Element, &published);
  published.Ancestor(PartType)->Append(part::Members, &publication);
}

void ReadDetail(PartBuilder& part, PartLine& line) { part.Add(line, DetailType).Set(DetailFigure, line.Text("shows")); }

void ReadConstraint(PartBuilder& part, PartLine& line) {
  using enum constraint::Kind;
  const std::map<std::string, constraint::Kind> kinds{
      {"length", Length}, {"diameter", Diameter}, {"distance", Distance}, {"angle", Angle}};
  const std::string kind = line.OneOf({"length", "diameter", "distance", "angle"});
  Features curves{&part.Named(line.Text(kind), SketchElementType, "curve of a sketch")};
  if (line.Offers("to")) curves.push_back(&part.Named(line.Text("to"), SketchElementType, "curve of a sketch"));
  if (!Constrain(part.Add(line, SketchConstraintType), kinds.at(kind), curves))
    throw Refusal(Concat("no ", kind, " can drive these curves: they have none, or are held already"));
}

void ReadWeld(PartBuilder& part, PartLine& line) {
  Feature& edge = part.Named(line.Text("on"), EdgeType, "edge");
  Feature& weld = part.Add(line, WeldSeamType);
  weld.Set(seam::Edge, &edge);
  if (line.Offers("type")) weld.Set(seam::Type, static_cast<int>(std::clamp(line.Number("type"), 1.0, 99.0)));
  if (line.Offers("refuses")) weld.Set(seam::Objection, line.Text("refuses"));
}

// A template that has an identifier brings it along on every face, with the face's running number.
void ReadUserFeature(PartBuilder& part, PartLine& line) {
  const QORUnicodeString kind = line.Offers("template") ? line.Text("template") : line.Name();
  const QORUnicodeString identifier = line.Offers("identifier") ? line.Text("identifier") : "";
  Feature& feature = part.Add(line, UserFeatureType);
  feature.Set(udf::Template, kind);
  for (const std::string& name : line.Offers("takes") ? line.Names("takes", "holds") : std::vector<std::string>())
    feature.Append(udf::Taken, &part.Named(name, FaceType, "face"));
  for (const std::string& name : line.Names("holds")) {
    Feature& component = part.Named(name, MakerType, "feature");
    if (Occurrence::Of(&component).feature == &feature || component.Ancestor(UserFeatureType))
      throw Refusal(Concat(name, " belongs to a user feature already"));
    feature.Append(part::Members, &component);
  }
  if (identifier.IsEmpty()) return;
  for (int number = 0; Feature * face : WholeFacesOf(feature)) SetFaceAttribute(*face, identifier, number++);
}

const std::map<std::string, void (*)(PartBuilder&, PartLine&)> Readers{
    {"pad", ReadPad},
    {"pocket", ReadPocket},
    {"shaft", ReadShaft},
    {"hole", ReadHole},
    {"slot", ReadSlot},
    {"thread", ReadThread},
    {"pattern", ReadPattern},
    {"fillet", ReadFillet},
    {"chamfer", ReadChamfer},
    {"face", ReadFace},
    {"plane", ReadPlane},
    {"line", ReadLine},
    {"point", ReadPoint},
    {"cable", ReadCable},
    {"axes", ReadAxes},
    {"folder", ReadFolder},
    {"sketch", ReadSketch},
    {"draw", ReadDrawing},
    {"weld", ReadWeld},
    {"detail", ReadDetail},
    {"user", ReadUserFeature},
    {"constraint", ReadConstraint},
    {"publish", ReadPublication},
};

}  // namespace

PartBuilder::PartBuilder(Feature& part) : part_(part) {}

void PartBuilder::Read(PartLine& line) {
  const auto reader = Readers.find(line.Kind());
  if (reader == Readers.end()) {
    std::vector<std::string> kinds;
    for (const auto& [kind, read] : Readers) kinds.push_back(kind);
    RefuseUnknown("kind of feature", line.Kind(), kinds);
  }
  reader->second(*this, line);
  line.RequireAllRead();
  Feature& feature = *features_.at(line.Name());
  feature.Update();
  if (const Feature* support = feature.Get(Support); support && support->Is(FaceType)) RequireTouch(feature, *support);
}

Feature& PartBuilder::Add(PartLine& line, const LateType& type) {
  if (features_.contains(line.Name()) || part_.DisplayName().Utf8() == line.Name())
    throw Refusal(Concat("the name ", line.Name(), " is taken"));
  Feature& father = line.Offers("in") ? Named(line.Text("in"), FolderType, "folder") : part_;
  Feature& feature = Feature::Create(*part_.Document(), type);
  feature.Set(Alias, line.Name());
  father.Append(part::Members, &feature);
  return *(features_[line.Name()] = &feature);
}

Feature& PartBuilder::Named(const std::string& name, const LateType& type, const char* what) const {
  if (const auto found = features_.find(name.substr(0, name.find('/'))); found != features_.end()) {
    if (found->first == name && found->second->Is(type)) return *found->second;
    for (Feature* element : found->second->Items(maker::Elements))
      if (element->Is(type) && IsSameElementName(element->DisplayName().Utf8(), name)) return *element;
  }
  std::vector<std::string> known;
  for (const auto& [featureName, feature] : features_) {
    if (feature->Is(type)) known.push_back(featureName);
    for (Feature* element : feature->Items(maker::Elements))
      if (element->Is(type)) known.push_back(element->DisplayName().Utf8());
  }
  RefuseUnknown(what, name, known);
}

bool IsSameElementName(const std::string& a, const std::string& b) {
  const std::size_t start = a.rfind('/') + 1;
  if (a.size() != b.size() || a.compare(0, start, b, 0, start) != 0) return false;
  return std::ranges::is_permutation(Split(a.substr(start), "+"), Split(b.substr(start), "+"));
}

}  // namespace player
