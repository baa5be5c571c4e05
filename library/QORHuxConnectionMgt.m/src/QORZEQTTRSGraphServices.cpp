// Who depends on a TTRS.

#include "QORZEQTTRSGraphServices.h"

#include <algorithm>
#include <functional>
#include <memory>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQCGToolbox.h"
#include "QORZEQConnectionMgtServices.h"
#include "QORZEQFeatureHelpers.h"
#include "annotation/Datum.h"
#include "annotation/Dimensions.h"
#include "annotation/Tolerance.h"
#include "constructed/ConstructedGeometry.h"
#include "services/TTRSServices.h"

namespace {

using Services = QORZEQTTRSGraphServices;
using Objects = Services::Objects;
using enum QORZEQImpactedAnnotation::ImpactType;

constexpr const char* SupportsAttribute = "TTRSList";
constexpr const char* ConstructionInputs[] = {"Source", "FirstReference", "SecondReference", "ReferencedTTRS"};

Objects AnnotationsOn(QORBaseUnknown* object) { return Services::CollectPointingObjects(object, QORIZEQ::InterfaceId); }

bool HasUser(const QORISpecAttrAccess_var& object, const std::function<bool(QORBaseUnknown*)>& counts,
             const char* attribute = nullptr) {
  return object && object->IsPointedAtBy(
                       [&](QORBaseUnknown* user) { return !QORZEQIsClipSource(user) && counts(user); }, attribute);
}

bool IsInUse(QORBaseUnknown* element, QORZEQIdentitySet& seen) {
  const auto counts = [&](QORBaseUnknown* user) { return !Is<QORITTRS>(user) || IsInUse(user, seen); };
  return seen.Add(element) && HasUser(element, counts);
}

// On that datum; for null, on its own geometry.
bool HasMaterialModifier(const QORIZEQMaterialCondition_var& tolerance, QORIZEQ* datum) {
  int code = QORZEQNoMaterialCondition;
  if (tolerance) tolerance->GetMaterialCondition(datum, &code);
  return code >= QORZEQMaximumMaterial && code <= QORZEQNoActualSize;
}

QORZEQIdentitySet AnnotationsOnDimensionedGeometry(const QORZEQImpactedAnnotations& records) {
  QORZEQIdentitySet geometry, annotations;
  for (const QORIZEQ_var& dimension : records.Annotations())
    if (Is<QORIZEQSemanticDimension>(dimension))
      Services::CollectTTRSTree(QORZEQSupportOf(dimension), geometry, Is<QORIZEQCompositeDimension>(dimension));
  for (QORBaseUnknown* ttrs : geometry) annotations.AddAll(AnnotationsOn(ttrs));
  return annotations;
}

}  // namespace

Objects Services::CollectPointingObjects(QORBaseUnknown* object, const IID& iid, const char* attribute) {
  const QORISpecAttrAccess_var attributes = object;
  const std::unique_ptr<QORListValQORBaseUnknown_var> all(attributes ? attributes->ListPointingObjects(iid, attribute)
                                                                     : nullptr);
  Objects pointing = all ? Objects(all->begin(), all->end()) : Objects();
  std::erase_if(pointing, [](QORBaseUnknown* each) { return QORZEQIsClipSource(each); });
  return pointing;
}

Objects Services::GetTTRSOfObject(QORBaseUnknown* component) {
  return CollectPointingObjects(component, QORITTRS::InterfaceId, "Components");
}

Objects Services::GetAnnotationsOfTTRS(QORITTRS* ttrs) {
  Objects annotations = AnnotationsOn(ttrs);
  std::erase_if(annotations, [&](QORBaseUnknown* each) { return QORZEQSupportOf(each) != ttrs; });
  return annotations;
}

bool Services::HasAnnotations(QORITTRS* ttrs) {
  return HasUser(
      ttrs, [&](QORBaseUnknown* user) { return QORZEQSupportOf(user) == ttrs; }, SupportsAttribute);
}

bool Services::IsUnderAnnotation(QORBaseUnknown* component) {
  return std::ranges::any_of(GetTTRSOfObject(component), [](const QORITTRS_var holder) {
    return QORZEQCarriesAnnotations(holder) || IsUnderAnnotation(holder);
  });
}

bool Services::CarriesOthersThan(QORITTRS* ttrs, QORZEQImpactedAnnotations& records) {
  const auto isOther = [&](QORBaseUnknown* user) {
    return Is<QORIZEQ>(user) && !Is<QORIZEQReferenceFrame>(user) && !records.Find(user);
  };
  return HasUser(ttrs, isOther, SupportsAttribute);
}

void Services::CollectTTRSTree(QORITTRS* ttrs, QORZEQIdentitySet& tree, bool dropRoot) {
  const Objects members = ttrs && ttrs->IsComposite() ? ComponentsOf(ttrs) : Objects();
  if ((!dropRoot || members.empty()) && !tree.Add(ttrs)) return;
  for (const QORITTRS_var member : members) CollectTTRSTree(member, tree);
}

Objects Services::CollectRelatedTTRS(QORITTRS* ttrs, Relation relation) {
  QORITTRSList_var related;
  if (const auto supports = QORService<QORIZEQTTRSServices>()) supports->GetRelatedTTRS(ttrs, relation, related.Out());
  return ItemsOf(related);
}

Objects Services::GetGeometryUsing(QORITTRS* ttrs) {
  QORZEQIdentitySet users;
  for (const char* input : ConstructionInputs)
    users.AddAll(CollectPointingObjects(ttrs, QORITTRSGeometry::InterfaceId, input));
  return {users.begin(), users.end()};
}

bool Services::IsInUse(QORBaseUnknown* element) {
  QORZEQIdentitySet seen;
  return ::IsInUse(element, seen);
}

void Services::AddImpactedByGeometry(QORITTRS* ttrs, QORZEQImpactedAnnotations& records) {
  for (QORBaseUnknown* annotation : AnnotationsOn(ttrs))
    if (!Is<QORIZEQReferenceFrame>(annotation)) records.Add(annotation, ByGeometry);
}

void Services::AddImpactedByReference(QORZEQImpactedAnnotations& records) {
  QORZEQIdentitySet frames;
  for (const QORIZEQ_var& annotation : records.Annotations()) {
    const QORIZEQ_var datum =
        Is<QORIZEQDatum>(annotation) ? annotation : Ask(annotation, &QORIZEQDatumTarget::GetDatum);
    frames.AddAll(CollectPointingObjects(datum, QORIZEQReferenceFrame::InterfaceId));
    for (QORBaseUnknown* target : ItemsOf(Ask(annotation, &QORIZEQDatum::GetTargetList)))
      records.Add(target, ByReference);
  }
  for (QORBaseUnknown* frame : frames) {
    records.Add(frame, ByReference);
    for (QORBaseUnknown* user : AnnotationsOn(frame)) records.Add(user, ByReference);
  }
}

void Services::AddImpactedByMaterial(QORZEQImpactedAnnotations& records) {
  QORZEQImpactedAnnotations references;
  for (QORBaseUnknown* annotation : AnnotationsOnDimensionedGeometry(records))
    if (HasMaterialModifier(annotation, nullptr))
      records.Add(annotation, ByMaterial);
    else if (Is<QORIZEQDatum>(annotation) || Is<QORIZEQReferenceFrame>(annotation))
      references.Add(annotation, ByReference);
  AddImpactedByReference(references);

  for (const QORIZEQ_var& frame : references.Annotations()) {
    const Objects datums = ItemsOf(Ask(frame, &QORIZEQReferenceFrame::GetDatumList));
    if (datums.empty()) continue;
    for (QORBaseUnknown* user : AnnotationsOn(frame))
      if (HasMaterialModifier(user, QORIZEQ_var(datums.front()))) records.Add(user, ByMaterial);
  }
}
