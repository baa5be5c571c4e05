/*
 * Builds part and product documents and answers where an instance stands and which part it shows.
 * Placing an assembly copies its tree of instances, as it stands at that call, into the receiving
 * document. Two links then lead on from a copy: Carrier goes outwards to the instance it moves
 * with, Repeated goes inwards to the instance it copies. Placement follows both, taking the
 * position from the end of Repeated and multiplying along Carrier.
 */
#include "geometry/ProductStore.h"

#include "geometry/PartOutline.h"
#include "geometry/Remains.h"
#include "model/Document.h"
#include "model/Path.h"

namespace host {
namespace {

const LateType PartRootType{{.name = "QORPart", .keys = {&AnnotationSets}}};

Feature* RootOfType(const QORDocument* document, const LateType& type) {
  if (document)
    for (Feature* root : document->Roots())
      if (root->Is(type)) return root;
  return nullptr;
}

Feature& AddRoot(QORDocument& document, const LateType& type, const QORUnicodeString& name) {
  Feature& root = Feature::Create(document, type);
  root.Set(Alias, name);
  document.AddRoot(root);
  return root;
}

// A repetition is itself an instance, so removing it takes the repetitions in assemblies further
// out with it.
void RemoveRepetitions(Feature& instance) {
  for (Feature* each : instance.PointedAtBy(product::Repeated)) each->Remove();
}

// Only the position of the innermost original counts; what a repetition holds itself is not read.
QORMathTransformation PositionOf(const Feature& instance) {
  const Feature* inner = instance.Get(product::Repeated);
  return inner ? PositionOf(*inner) : instance.Get(product::Position);
}

}  // namespace

const LateType PartType{
    {.name = "MechanicalPart", .base = &PartRootType, .keys = {&part::Members, &part::Outline, &part::Remains}}};
const LateType ProductType{
    {.name = "QORProduct", .keys = {&AnnotationSets, &product::Instances, &product::Part, &product::ForViewing}}};
const LateType InstanceType{{.name = "QORProductInstance",
                             .base = &ProductType,
                             .keys = {&product::Reference, &product::Carrier, &product::Repeated, &product::Position},
                             .removing = RemoveRepetitions}};
const LateType PublicationType{{.name = "QORPublication", .keys = {&publication::Element}}};
const LateType ConnectorType{
    {.name = "QORProductConnector", .keys = {&connector::Element, &connector::Instance}, .incidental = true}};

QORDocument& CreatePartDocument(const QORUnicodeString& name) {
  QORDocument& document = QORDocument::Create("QORPart", name + ".part");
  Feature& part = AddRoot(document, PartType, name);
  part.Append(part::Outline, &Feature::Create(document, PartOutlineType));
  // NoteMaker takes the first of these without asking whether there is one, so a part gets it at
  // birth.
  part.Append(part::Remains, &Feature::Create(document, RemainsType));
  AddRoot(document, ProductType, name).Set(product::Part, &part);
  return document;
}

QORDocument& CreateProductDocument(const QORUnicodeString& name) {
  QORDocument& document = QORDocument::Create("QORProduct", name + ".product");
  AddRoot(document, ProductType, name);
  return document;
}

// Example: assembly A holds B1. Placing A in P as A1 also makes a B1 in P, with A1 as its Carrier
// and A's B1 as its Repeated.
Feature& AddInstance(Feature& father, Feature& model, const QORUnicodeString& name,
                     const QORMathTransformation& position) {
  Feature& instance = Feature::Create(*father.Document(), InstanceType);
  instance.Set(Alias, name);
  // In the recursion the model is itself an instance; its reference is taken, so that Reference
  // leads to a product and not to another instance.
  instance.Set(product::Reference, model.Is(InstanceType) ? model.Get(product::Reference) : &model);
  instance.Set(product::Carrier, father.Is(InstanceType) ? &father : nullptr);
  instance.Set(product::Position, position);
  father.Append(product::Instances, &instance);
  for (Feature* inner : model.Get(product::Instances))
    AddInstance(instance, *inner, inner->DisplayName(), {}).Set(product::Repeated, inner);
  return instance;
}

Feature* RootProductOf(const QORDocument* document) { return RootOfType(document, ProductType); }

Feature* PartOf(const QORDocument* document) { return RootOfType(document, PartType); }

// A flat search is enough, since nested instances are repeated in this document too.
bool Shows(const QORDocument& document, const QORDocument* other) {
  return &document == other || std::ranges::any_of(document.FeaturesOfType(InstanceType), [&](const Feature* instance) {
    return QORDocument::Of(instance->Get(product::Reference)) == other;
  });
}

Feature* PartShownBy(const Feature& product) {
  const Feature* reference = product.Get(product::Reference);
  return (reference ? *reference : product).Get(product::Part);
}

// The feature goes first, so that the members are rebuilt on its new state. Outside a part it is
// the only one updated.
void UpdateWithPart(Feature& changed) {
  changed.Update();
  if (const Feature* whole = changed.Ancestor(PartType))
    for (Feature* each : whole->Items(part::Members)) each->Update();
}

Feature* InstanceIn(const QORPathElement& path) {
  for (int index = path.GetSize() - 1; index >= 0; --index)
    if (Feature* instance = Feature::Of(path[index], InstanceType)) return instance;
  return nullptr;
}

Feature* InstanceIn(const QORDocument& document, Feature* instance) {
  while (instance && instance->Document() != &document) instance = instance->Get(product::Repeated);
  return instance;
}

// Depth first. When A's B1 is sought within P, A1 has no counterpart in A's document and doesn't
// match; the B1 below it leads there through Repeated and is returned.
Feature* InstanceWithin(const Feature& product, Feature& instance) {
  for (Feature* each : product.Items(product::Instances)) {
    if (InstanceIn(*instance.Document(), each) == &instance) return each;
    if (Feature* inner = InstanceWithin(*each, instance)) return inner;
  }
  return nullptr;
}

Feature& OriginalInstance(Feature& instance) {
  Feature* inner = instance.Get(product::Repeated);
  return inner ? OriginalInstance(*inner) : instance;
}

Feature* InstanceShowing(const QORDocument* document, Feature* innermost) {
  while (innermost && QORDocument::Of(innermost->Get(product::Reference)) != document)
    innermost = innermost->Get(product::Carrier);
  return innermost;
}

// The outer placement stands on the left, so the inner one applies first: with A1 at x = 100 and
// B1 at x = 20 in it, both unturned, x = 5 in B1 becomes 125.
QORMathTransformation PlacementOf(const Feature* instance) {
  return instance ? PlacementOf(instance->Get(product::Carrier)) * PositionOf(*instance) : QORMathTransformation();
}

QORMathTransformation PlacementOf(const QORPathElement& path) { return PlacementOf(InstanceIn(path)); }

// The connector is made in the instance's document, which need not be the element's. Searching
// first keeps it to one for the pair.
Feature& ConnectorOf(Feature& element, Feature& instance) {
  for (Feature* each : element.PointedAtBy(connector::Element))
    if (each->Get(connector::Instance) == &instance) return *each;
  Feature& made = Feature::Create(*instance.Document(), ConnectorType);
  made.Set(connector::Element, &element);
  made.Set(connector::Instance, &instance);
  return made;
}

Feature& ElementIn(Feature* instance, Feature& element) { return instance ? ConnectorOf(element, *instance) : element; }

}  // namespace host
