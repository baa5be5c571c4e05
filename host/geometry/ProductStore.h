#pragma once

// Parts, products, and where their geometry stands.

#include "math/Math.h"
#include "model/Feature.h"

class QORPathElement;

namespace host {

// "MechanicalPart", a kind of "QORPart": the first root of a part document.
extern const LateType PartType;
// "QORProduct": the first root of a product document, the second of a part document.
extern const LateType ProductType;
// A kind of product. The instance of an assembly repeats the instances of that assembly, each of which knows its
// original: so an instance stands in one place only, and yet is one thing.
extern const LateType InstanceType;
// An element of a part as one instance shows it.
extern const LateType ConnectorType;

// Of parts and products.
inline constexpr ChildrenKey AnnotationSets{"AnnotationSets"};

namespace part {
inline constexpr ChildrenKey Members{"Members"};  // also of a geometrical set
inline constexpr ChildrenKey Outline{"Outline"};  // one: see PartOutline.h
inline constexpr ChildrenKey Remains{"Remains"};  // one: see Remains.h
}  // namespace part

namespace product {
inline constexpr ChildrenKey Instances{"Instances"};
inline constexpr LinkKey Part{"Part"};            // of the product of a part document
inline constexpr LinkKey Reference{"Reference"};  // of an instance
inline constexpr LinkKey Carrier{"Carrier"};      // the instance with which this one moves
inline constexpr LinkKey Repeated{"Repeated"};    // the same instance in the document of the assembly around it
// An instance that repeats another one has its position and its load mode there.
inline constexpr Attribute<QORMathTransformation> Position{"Position"};  // in its father
inline constexpr Attribute<bool> ForViewing{"ForViewing"};
}  // namespace product

namespace connector {
inline constexpr LinkKey Element{"Element"};
inline constexpr LinkKey Instance{"Instance"};
}  // namespace connector

// A member of a part that offers one of its features to others.
extern const LateType PublicationType;
namespace publication {
inline constexpr LinkKey Element{"Element"};
}

QORDocument& CreatePartDocument(const QORUnicodeString& name);
QORDocument& CreateProductDocument(const QORUnicodeString& name);
// Of the root product of another document.
Feature& AddInstance(Feature& father, Feature& model, const QORUnicodeString& name,
                     const QORMathTransformation& position);

Feature* RootProductOf(const QORDocument* document);
// Null for a product document.
Feature* PartOf(const QORDocument* document);
// After one of its sizes has changed. Raises QORError when the feature, or another one of its part, can't be built so.
void UpdateWithPart(Feature& changed);
// Whether it is that document, or has an instance of it.
bool Shows(const QORDocument& document, const QORDocument* other);
// The part that a product or an instance shows; null for an assembly.
Feature* PartShownBy(const Feature& product);

// The innermost instance of the path; null in a part document.
Feature* InstanceIn(const QORPathElement& path);
// The same instance as that document has it; null when it has none.
Feature* InstanceIn(const QORDocument& document, Feature* instance);
// The same instance as its own assembly has it: there it is moved, loaded and deleted.
Feature& OriginalInstance(Feature& instance);
// The same instance as it is seen within a product that holds or shows its assembly; null when it isn't seen there.
Feature* InstanceWithin(const Feature& product, Feature& instance);
// The instance, or the nearest one around it, that shows the document; null when none does.
Feature* InstanceShowing(const QORDocument* document, Feature* innermost);
// From the coordinates of the instance to those of its root product. The identity for null and for anything else.
QORMathTransformation PlacementOf(const Feature* instance);
// From the coordinates of the leaf to those of the product shown.
QORMathTransformation PlacementOf(const QORPathElement& path);
// The one connector of that element in that instance; it is made at the first call.
Feature& ConnectorOf(Feature& element, Feature& instance);
// That, or the element itself without an instance.
Feature& ElementIn(Feature* instance, Feature& element);

}  // namespace host
