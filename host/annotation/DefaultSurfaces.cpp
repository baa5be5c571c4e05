/*
 * Decides which surfaces suit an annotation, by their shapes. CanHaveFormOf tests whether a
 * tolerance of form fits its support. The search view stores the family of a default annotation
 * and, when asked for the faces, gathers those of the document and of the parts that it shows,
 * then drops the ones outside the family. The result is computed anew at each call and is not
 * stored.
 */
#include "annotation/DefaultSurfaces.h"

#include <algorithm>

#include "annotation/DefaultSearch.h"
#include "annotation/Kinds.h"
#include "annotation/MemberView.h"
#include "annotation/SetStore.h"
#include "component/Registration.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"
#include "parameters/ParameterStore.h"
#include "ttrs/RespecificationStore.h"
#include "ttrs/TTRSGeometry.h"

namespace host::zeq {
namespace {

using enum Shape::Kind;

bool BelongsTo(int family, const Feature& face, double radius) {
  const std::optional<Shape> shape = ShapeOf(&face);
  // A face without a shape belongs to no family, not even to the one of all faces.
  if (!shape) return false;
  const bool isFillet = face.Get(element::MadeAs) == Modelling::Fillet;
  // A torus has two radii, and the rounding of a fillet in that form is the second, that of its
  // tube.
  const double rounding = shape->Is(Torus) ? shape->secondRadius : shape->radius;
  switch (family) {
    case QORZEQAllFaces: return true;
    case QORZEQPlanarFaces: return shape->Is(Plane);
    case QORZEQCylindricalFaces: return shape->Is(Cylinder) && !isFillet;
    case QORZEQSphericalFaces: return shape->Is(Sphere);
    case QORZEQNonCanonicalFaces: return shape->Is(FreeForm);
    case QORZEQFillets: return isFillet;
    case QORZEQFilletsOfRadius: return isFillet && std::abs(rounding - radius) <= QORGetDefaultTolerance().distance;
    default: return false;
  }
}

Features FacesShownBy(const QORDocument& document) {
  std::vector<const QORDocument*> documents{&document};
  // A part that is placed three times is added once, so its faces are not repeated. The document
  // itself comes first.
  for (const Feature* instance : document.FeaturesOfType(InstanceType))
    if (const Feature* part = PartShownBy(*instance); part && !std::ranges::count(documents, part->Document()))
      documents.push_back(part->Document());
  Features faces;
  for (const QORDocument* each : documents)
    std::ranges::copy(each->FeaturesOfType(FaceType), std::back_inserter(faces));
  return faces;
}

bool CanHaveForm(const Shape& shape, const IID& kind) {
  if (kind == QORZEQKind::Flatness) return shape.Is(Plane);
  if (kind == QORZEQKind::Cylindricity) return shape.Is(Cylinder);
  // A circular section needs a sphere or a shape with an axis, and a line is excluded although it
  // may have one. Kinds other than these three pass with any shape.
  return kind != QORZEQKind::Circularity || shape.Is(Sphere) || (shape.HasAxis() && !shape.Is(Line));
}

}  // namespace

bool CanHaveFormOf(const Feature& annotation, Feature& support) {
  // A shape declared by numbers takes the place of those found on the geometry. Otherwise each
  // shape of the support has to fit, and a support without shapes passes.
  const std::optional<Shape> declared = ShapeByNumbers(support);
  return std::ranges::all_of(declared ? std::vector{*declared} : ShapesOf(support),
                             [&](const Shape& shape) { return CanHaveForm(shape, *KindOf(annotation).identifier); });
}

class DefaultSearchView : public MemberView, public QORIZEQDefaultAnnotationSearch {
public:
  // Annotations without the default block don't offer the interface at all.
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->HasBlock(DefaultAnnotationBlock); }

  HRESULT SetFamily(int family) override { return Store(Family, family); }
  HRESULT GetFamily(int* family) override { return Read(Family, family); }

  HRESULT GetFoundFaces(QORIZEQList** found) override {
    Features faces = Self().Get(Automatic) ? FacesShownBy(*Self().Document()) : Features();
    // Converted to millimetres for the comparison in BelongsTo, where only the family of fillets
    // of one radius uses it.
    const double radius = MillimetresOf(Self().Get(DefaultRadius));
    std::erase_if(faces, [&](const Feature* face) { return !BelongsTo(Self().Get(Family), *face, radius); });
    return Answer(found, faces);
  }
};
QOR_EXTENSION(DefaultSearchView, "QORZEQAnnotation", QORIZEQDefaultAnnotationSearch)

}  // namespace host::zeq
