/*
 * Wraps the geometry of a part in an object that scripts can hold, and finds the way back from it.
 * GetReferenceFromSpec makes the wrapper, and the functions after it unwrap it through
 * ScriptReference::GeometryOf, whose null result each of them has to deal with.
 */
#include "scripting/References.h"

#include "component/Registration.h"
#include "geometry/ElementStore.h"
#include "scripting/BaseObject.h"
#include "scripting/Names.h"

namespace host {

class ScriptReference : public QORBaseObject, public QORIAReference {
public:
  explicit ScriptReference(Feature& geometry) : geometry_(&geometry) {}

  // Null for another object, and once the geometry is deleted.
  static Feature* GeometryOf(QORBaseUnknown* object) {
    const QORHandle<ScriptReference> reference = object;
    return reference ? Feature::Of(reference->geometry_) : nullptr;
  }

  // The name is asked of the geometry at each call and not stored, so it fails once the geometry
  // is deleted.
  HRESULT get_Name(QORScriptString* name) override {
    return geometry_->IsNull() ? E_FAIL : GiveValue(name, geometry_->DisplayName());
  }

private:
  QORHandle<Feature> geometry_;
};
QOR_CLASS(ScriptReference, QORBaseObject, QORIAReference)

}  // namespace host

using namespace host;

QORIAReference_var GetReferenceFromSpec(QORISpecObject* geometry) {
  Feature* feature = Feature::Of(geometry);
  // A feature without a father is refused too, whatever its type.
  if (!feature || !feature->Father() || !(feature->Is(ShapedType) || feature->Is(MakerType))) return nullptr;
  return QORNew<ScriptReference>(*feature);
}

HRESULT GetObjectFromReference(IUnknown* referenceOrObject, QORBaseUnknown_var& object) {
  Feature* designated = ScriptReference::GeometryOf(referenceOrObject);
  // What is no reference is tried as a feature itself. The output is overwritten even when the
  // call fails.
  object = ElementFor(designated ? designated : Feature::Of(referenceOrObject));
  return OkIf(object);
}

HRESULT QORScriptSelectionSubElementServices::sSpecTypeDetermination(QORIAReference* reference, int& kind) {
  const Feature* geometry = ScriptReference::GeometryOf(reference);
  if (!geometry) return E_FAIL;
  // A wire is an element by type, yet counts as a whole feature.
  kind = geometry->Is(ElementType) && !geometry->Is(WireType) ? SubElement : WholeFeature;
  return S_OK;
}

HRESULT QORScriptSelectionSubElementServices::sDetermineSelectionObject(QORIAReference* reference,
                                                                        QORScriptSelectionFilter filter, Mode mode,
                                                                        IUnknown** object) {
  Feature* element = ScriptReference::GeometryOf(reference);
  const std::optional<Shape> shape = ShapeOf(element);
  if (!shape) return E_FAIL;
  // Only the planar filter restricts the shape; ScBoundary lets each one pass.
  if (filter == ScPlanarFace && !shape->Is(Shape::Kind::Plane)) return E_INVALIDARG;
  const Feature* part = PartInWork();
  if (mode == InPartInWork && (!part || part->Document() != element->Document())) return E_INVALIDARG;
  return Give(object, element);
}
