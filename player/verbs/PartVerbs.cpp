/*
 * Opens, changes and closes parts and products, finds the things in them by name and tells the
 * facts of their geometry. A name is a path with slashes: FindInParts follows it down from the
 * root product and then tries the part in work, while NameInProduct builds it from a path. The
 * verbs that change features check the act first and then run through ChangeModel, so that each is
 * one undo step and a failure is taken back. Closing and choosing the part in work change no
 * feature and do without it.
 */
#include <algorithm>
#include <set>

#include "annotation/AnnotationStore.h"
#include "annotation/WeldSeam.h"
#include "command/Application.h"
#include "command/Engine.h"
#include "component/Errors.h"
#include "component/Refusal.h"
#include "geometry/Blueprint.h"
#include "geometry/Product.h"
#include "geometry/ProductStore.h"
#include "geometry/SketchStore.h"
#include "geometry/SolidStore.h"
#include "parameters/ParameterStore.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "player/parts/PartBuilder.h"
#include "player/parts/SampleParts.h"
#include "player/parts/Sizes.h"
#include "player/verbs/ModelChange.h"
#include "player/verbs/Subjects.h"

namespace player {
namespace {

using namespace host;

// An element without a shape, as a dropped or split face is. Features that are no elements don't
// count as hidden.
bool IsHidden(const Feature& feature) { return feature.Is(ElementType) && !ShapeOf(&feature); }

// A plane, line or point is picked by its geometry. What was dropped or split can't be picked.
Feature* FindInDocument(const QORDocument& document, const std::string& name, const std::string& prefix,
                        std::vector<std::string>& known) {
  // An exact alias goes first. Only then are the elements of the part's features compared by
  // IsSameElementName, which may accept another spelling.
  for (Feature* feature : document.FeaturesWithAlias(name))
    if (!IsHidden(*feature)) return ElementFor(feature);
  if (const Feature* part = PartOf(&document))
    for (const Feature* maker : part->Items(part::Members))
      for (Feature* element : maker->Items(maker::Elements))
        if (!IsHidden(*element) && IsSameElementName(element->Get(Alias).Utf8(), name)) return ElementFor(element);
  // Without a prefix, the search through all documents that comes last tells the names.
  if (prefix.empty()) return nullptr;
  // Fills the suggestions for a refusal, with the prefix, so that each can be typed as it stands.
  for (const Feature* feature : document.AllFeatures())
    if (feature->Find(Alias) && !IsHidden(*feature)) known.push_back(prefix + feature->Get(Alias).Utf8());
  return nullptr;
}

QORPathElement_var FindBelow(Feature& product, const std::string& name, const std::string& prefix,
                             std::vector<std::string>& known) {
  // Takes one instance name off the path at each level: `Arm.1/Bolt.2/Bore` goes to Arm.1 with
  // `Bolt.2/Bore`, then to Bolt.2 with `Bore`. The slash belongs to the comparison, or Arm.1 would
  // also match `Arm.10/Bore`. Once an instance matches, its siblings aren't tried any more.
  for (Feature* instance : product.Items(product::Instances)) {
    const std::string own = instance->DisplayName().Utf8();
    if (name == own) return QORPathOf(instance);
    if (name.starts_with(own + "/"))
      return FindBelow(*instance, name.substr(own.size() + 1), prefix + own + "/", known);
    known.push_back(prefix + own);
  }
  // No instance has the name, so it may be something in the document that this product refers to.
  const Feature* reference = product.Get(product::Reference);
  Feature* found = reference ? FindInDocument(*reference->Document(), name, prefix, known) : nullptr;
  // The path is put below that of the product, so it leads to this instance of the part and not to
  // another one.
  return found ? QORPathOf(found, QORPathOf(&product)) : nullptr;
}

QORPathElement_var FindInParts(const std::string& name, std::vector<std::string>& known) {
  // Without an editor or a root product there is nothing to search, and null lets the caller go
  // on.
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  Feature* root = editor ? RootProductOf(editor->GetDocument()) : nullptr;
  if (!root) return nullptr;
  if (QORPathElement_var path = FindBelow(*root, name, "", known)) return path;
  const Feature* part = Feature::Of(editor->GetUIActiveObject().Find<QORIPrtPart>());
  Feature* found = part ? FindInDocument(*part->Document(), name, "", known) : nullptr;
  // The part in work is searched without a prefix, and only its elements are taken from there.
  return found && found->Is(ElementType) ? PathInWork(*found) : nullptr;
}

// The counterpart of FindBelow: the names of the instances along the path, then that of the leaf,
// as in `Arm.1/Bore`. An empty result means that the path leads through no instance.
std::string NameInProduct(const QORPathElement& path) {
  const Feature* leaf = Feature::Of(path.GetLeaf());
  if (!leaf || !InstanceIn(path)) return "";
  std::vector<std::string> names;
  for (const QORBaseUnknown_var& object : path)
    if (const Feature* instance = Feature::Of(object, InstanceType)) names.push_back(instance->DisplayName().Utf8());
  // An instance at the end is in the list already.
  if (!leaf->Is(InstanceType)) names.push_back(NameOf(path.GetLeaf()));
  return Join(names, "/");
}

const Naming namingInParts{{FindInParts, NameInProduct}};

Feature& SizeNamed(const Act& act) {
  // The qualifier is needed: this function hides the one of the same name that it calls.
  return player::SizeNamed(Named(act, MakerType, "feature of a part"), act.Text("SIZE"));
}

void SetSize(const Act& act) {
  Feature& size = SizeNamed(act);
  Feature& feature = *size.Father();
  const double value = act.Number("VALUE");
  // Checked before the change: 2.5 is refused for a count, while 3 and 3.0 pass.
  if (QuantityOf(size) == Quantity::Integer && value != std::trunc(value))
    throw Refusal(Concat("the ", SpokenName(size), " of ", feature.DisplayName(), " is a whole number"));
  ChangeModel(Concat("Change ", feature.DisplayName()), [&] {
    // The scenario's number is scaled to the stored unit; DescribeGeometry divides by the same
    // factor. A value that can't be written raises QORError, so the change is taken back and
    // refused.
    if (!WriteReal(size, value * RangeScaleOf(size)))
      throw QORError(Concat("the ", SpokenName(size), " of ", feature.DisplayName(), " can't be ", act.Text("VALUE")));
    UpdateWithPart(feature);
  });
}

void TolerateSize(const Act& act) {
  Feature& size = SizeNamed(act);
  const double lower = act.Number("LOWER"), upper = act.Number("UPPER");
  // Equal deviations pass; `from 0.1 to 0` is refused.
  if (lower > upper) throw Refusal("the lower deviation comes first");
  ChangeModel(Concat("Change ", size.Father()->DisplayName()), [&] {
    // Deviations are given in the unit of the size, so they are scaled as its value is.
    size.Set(ParameterTolerance, {lower * RangeScaleOf(size), upper * RangeScaleOf(size)});
  });
}

void Own(const Act& act) {
  Feature& weld = Named(act, WeldSeamType, "weld", "WELD");
  Feature& annotation = Named(act, zeq::AnnotationType, "annotation", "ANNOTATION");
  // Appended, so annotations that the weld owns already stay.
  ChangeModel(Concat("Change ", weld.DisplayName()), [&] { weld.Append(seam::Annotations, &annotation); });
}

// An instance is tried first and replaced by its original; anything else has to be a feature of a
// part. The name in the title is read before the feature is removed.
void Delete(const Act& act) {
  Feature* instance = Feature::Of(Find(act.Text("NAME"))->GetLeaf(), InstanceType);
  Feature& feature =
      instance ? OriginalInstance(*instance) : Named(act, MakerType, "feature of a part, and no instance");
  ChangeModel(Concat("Delete ", feature.DisplayName()), [&] { feature.Remove(); });
}

// A dropped face has no name of its own any more, so its feature is asked.
Feature& DroppedFace(const std::string& name) {
  // Gathers the dropped faces seen on the way, for the refusal.
  std::vector<std::string> dropped;
  // Any slash may end the name of the feature, so each is tried: for `Arm.1/Pad.1/Face.3` first
  // `Arm.1`, then `Arm.1/Pad.1`. A part of the name that leads nowhere is skipped. Each dropped
  // face is added under its full name and compared in the same step.
  for (std::size_t slash = name.find('/'); slash != name.npos; slash = name.find('/', slash + 1))
    if (const QORPathElement_var path = TryFind(name.substr(0, slash)))
      for (Feature* face : Feature::Of(path->GetLeaf())->Items(maker::Elements))
        if (face->Get(element::Dropped) &&
            dropped.emplace_back(Concat(name.substr(0, slash + 1), face->Name())) == name)
          return *face;
  RefuseUnknown("dropped face", name, dropped);
}

// The mark is set on the face, but the feature that made the face has to apply it. So its father
// is marked as out of date, and the update at the end of ChangeModel builds it again.
void Mark(Feature& face, const char* title, const Attribute<bool>& mark, bool value) {
  ChangeModel(Concat(title, " ", face.DisplayName()), [&] {
    face.Set(mark, value);
    face.Father()->SetUpToDate(false);
  });
}

void SplitFace(const Act& act) {
  Feature& face = Named(act, FaceType, "face");
  // A face that has a Whole is a half already and can't be split again.
  if (face.Get(element::Whole) || !CanBeSplit(face.Get(element::Geometry)))
    throw Refusal("only a whole face with corners, a cylinder or a cone can be split");
  Mark(face, "Split", element::Split, true);
}

void Move(const Act& act) {
  Feature& instance = OriginalInstance(Named(act, InstanceType, "instance"));
  ChangeModel(Concat("Move ", instance.DisplayName()), [&] {
    // Multiplied from the left, so the vector is one in the axes of the product, however the
    // instance is turned.
    instance.Set(product::Position, QORMathTransformation(act.Vector()) * instance.Get(product::Position));
  });
}

void TurnInstance(const Act& act) {
  Feature& instance = OriginalInstance(Named(act, InstanceType, "instance"));
  if (act.Vector().Norm() <= QOREpsg) throw Refusal("the axis can't be 0 0 0");
  ChangeModel(Concat("Turn ", instance.DisplayName()), [&] {
    // The axis goes through the origin of the instance where it stands now. One at 100 0 0 that is
    // turned by 90 degrees about 0 0 1 therefore stays at 100 0 0 and only changes its direction.
    const QORMathTransformation position = instance.Get(product::Position);
    const QORMathLine axis(position * QORMathO, act.Vector());
    instance.Set(product::Position, QORMathTransformation(axis, act.Number("ANGLE") * QORDegreeToRadian) * position);
  });
}

void Load(const Act& act) {
  Feature& instance = Named(act, InstanceType, "instance");
  ChangeModel(Concat("Load ", instance.DisplayName()), [&] {
    // Acts on the instance as named, whereas Move and TurnInstance go to its original.
    QORIProduct_var(&instance)->ChangeWorkMode(act.Has("viewing") ? QORIProduct::VisuMode : QORIProduct::BRepMode);
  });
}

void WorkIn(const Act& act) {
  const QORPathElement_var path = Find(act.Text("NAME"));
  const Feature* leaf = Feature::Of(path->GetLeaf());
  if (!leaf || !(leaf->Is(ProductType) || leaf->Is(PartType)))
    throw Refusal(Concat(act.Text("NAME"), " is no part, product or instance"));
  // The path has to end in the part or product itself, not in the instance that shows it.
  path->AddChildElement(PartShownBy(*leaf));
  // What has a window of its own is worked on there.
  if (const QORFrmEditor* own = QORAfrGetEditorFromDocument(QORDocument::Of((*path)[0])))
    QORFrmLayout::GetCurrentLayout()->Show(*own->GetDocument());
  // Comes after the window is shown, because the current editor is asked only now and may be
  // another one than before.
  TheEngine().Act([&] { QORFrmEditor::GetCurrentEditor()->SetUIActiveObject(*path); });
}

// Those of its instances at all levels, also of the deleted ones: an undo would bring them back.
std::set<QORDocument*> DocumentsUsedBy(const QORDocument& document) {
  // Reads all attributes of all features and keeps the documents that a Reference leads to. The
  // set takes care of parts that are used several times.
  std::set<QORDocument*> used;
  for (const Feature* feature : document.AllFeatures())
    for (const auto& [key, value] : feature->Attributes())
      if (auto* model = std::get_if<Feature*>(&value); model && key == &product::Reference)
        used.insert((*model)->Document());
  return used;
}

// Those that were open only for it close too.
void CloseWithUsed(QORDocument& document) {
  // Starts with the document and all it uses, then takes out whatever an editor still shows or
  // uses. What remains is needed by nobody and is closed.
  std::set<QORDocument*> closing = DocumentsUsedBy(document);
  closing.insert(&document);
  for (const QORFrmEditor* editor : QORFrmEditor::All()) {
    // An editor that is still there keeps its own document, so the window of the one to be closed
    // has to go first, as Close does.
    closing.erase(editor->GetDocument());
    for (QORDocument* used : DocumentsUsedBy(*editor->GetDocument())) closing.erase(used);
  }
  for (QORDocument* each : QORDocument::All())
    if (closing.contains(each)) each->Close();
}

void Close(const Act&) {
  QORFrmLayout* layout = QORFrmLayout::GetCurrentLayout();
  QORFrmWindow* window = layout ? layout->GetCurrentWindow() : nullptr;
  if (!window) throw Refusal("no part is open");
  // Held in a variable of its own, since the window through which it was reached closes before the
  // document does.
  const QORDocument_var document = window->GetEditor()->GetDocument();
  // A product that refers to the root of this document would lose it, so closing is refused while
  // such a reference exists.
  if (!RootProductOf(document)->PointedAtBy(product::Reference).empty())
    throw Refusal(Concat(document->GetDisplayName(), " is used by an open product"));
  layout->Close(*window);
  TheEngine().Act([&] { CloseWithUsed(*document); });
}

// Drop, restore, split, fault and mend all end in Mark and differ only in the flag and its value.
// Restore can't look the face up by its name as the others do, so it goes through DroppedFace.
const Verbs partVerbs{
    "Parts and products",
    {
        {"open NAME", "Opens the sample part or product NAME.part, from beside the scenario or from scenarios/parts.",
         [](const Act& act) { OpenSample(act.Text("NAME")); }},
        {"close", "Closes the document that is shown, without saving it.", Close},
        {"work in NAME", "Makes the part of an instance, or a product, the one in work.", WorkIn},
        {"set NAME SIZE... to #VALUE", "Changes a size of a feature: `set Bore diameter to 12`.", SetSize},
        {"tolerate NAME SIZE... from #LOWER to #UPPER",
         "Gives a size deviations: `tolerate Bore diameter from 0 to 0.1`.", TolerateSize},
        {"let WELD own ANNOTATION",
         "From now on the weld is asked before the annotation is edited, repaired or deleted.", Own},
        {"delete feature|instance NAME", "Deletes a feature of a part with its faces, or an instance.", Delete},
        {"drop NAME", "Makes a face disappear.",
         [](const Act& act) { Mark(Named(act, FaceType, "face"), "Drop", element::Dropped, true); }},
        {"restore NAME", "Brings a dropped face back.",
         [](const Act& act) { Mark(DroppedFace(act.Text("NAME")), "Restore", element::Dropped, false); }},
        {"split NAME", "Replaces a face by its halves, NAME.1 and NAME.2.", SplitFace},
        {"fault|mend NAME", "Makes the analysis of a face raise an error, or no longer.",
         [](const Act& act) {
           // One flag for both verbs: `fault` sets it, `mend` clears it.
           Mark(Named(act, FaceType, "face"), act.Has("fault") ? "Fault" : "Mend", element::Faulty, act.Has("fault"));
         }},
        {"move instance NAME by #X #Y #Z", "Moves an instance in its product.", Move},
        {"turn instance NAME by #ANGLE about #X #Y #Z", "Turns an instance about its origin.", TurnInstance},
        {"load NAME for viewing|design", "Loads an instance for viewing only, or with its exact geometry.", Load},
    }};

void DescribeShape(const Shape& shape, Facts& facts) {
  // Indexed by the kind of the shape, so the order has to follow that of Shape::Kind; a new kind
  // needs its name here.
  constexpr const char* Names[] = {"point", "line", "circle", "plane", "cylinder", "cone", "sphere", "torus", "free"};
  facts.Add("shape", Names[static_cast<int>(shape.kind)]);
  facts.Add("centre", shape.Centre());
  if (shape.Is(Shape::Kind::Plane)) facts.Add("normal", shape.Direction());
  if (shape.HasAxis()) facts.Add("direction", shape.Direction());
  // A radius or length of 0 means that the shape has none, and then the fact is missing rather
  // than 0.
  if (shape.radius > 0) facts.Add("radius", shape.radius);
  if (shape.length > 0) facts.Add("length", shape.length);
  if (shape.Is(Shape::Kind::Cone)) facts.Add("angle", shape.ConeAngle() * QORRadianToDegree);
  // Only curved surfaces can be hollow; for points, curves and planes the fact is left out.
  if (shape.Dimension() == 2 && !shape.Is(Shape::Kind::Plane)) facts.Add("hollow", shape.hollow);
}

// Shapes are told in the coordinates of their own part.
void DescribeGeometry(Feature& feature, Facts& facts) {
  // A dropped or split element has no shape, so it is tested before it is described.
  if (feature.Is(ShapedType) && ShapeOf(&feature)) DescribeShape(*ShapeOf(&feature), facts);
  if (feature.Is(InstanceType)) {
    // The place of the instance's own origin, after its placement.
    facts.Add("origin", PlacementOf(&feature) * QORMathO);
    const bool isOnlyViewed = QORIProduct_var(&feature)->GetWorkMode() == QORIProduct::VisuMode;
    facts.Add("loaded for", isOnlyViewed ? "viewing" : "design");
  }
  if (feature.Is(SketchType)) facts.Add("elements", feature.Get(maker::Elements));
  if (feature.Is(WeldSeamType)) facts.Add("owns", feature.Get(seam::Annotations));
  // Sizes and faces belong to solids only; the facts above don't depend on it.
  if (!feature.Is(SolidType)) return;
  // Divided by the factor that SetSize multiplies with, so a diameter set to 12 reads as 12 again.
  for (Feature* size : SizesOf(feature)) facts.Add(SpokenName(*size), RealOf(size) / RangeScaleOf(*size));
  facts.Add("faces", FacesOf(feature));
}

const Describer geometryFacts{50, DescribeGeometry};

// Without an editor the fact is left out altogether.
const SessionDescriber inWork{[](Facts& facts) {
  if (QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor())
    facts.Add("in work", QORNew<QORPathElement>(editor->GetUIActiveObject()));
}};

}  // namespace
}  // namespace player
