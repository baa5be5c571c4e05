// The object itself, its product context, and dimensions as bare annotations.

#include "QORZEQDimensionUIServices.h"

#include <ranges>

#include "annotation/Dimensions.h"
#include "command/Editor.h"
#include "component/Log.h"
#include "component/Settings.h"
#include "constructed/ConstructedGeometry.h"
#include "geometry/Process.h"
#include "model/Attempt.h"
#include "services/Placement.h"
#include "ttrs/RGE.h"

namespace {

bool CanSwitchResolution() { return QORGetEnv("XOV_IGNORE_IWO"); }

// Constructed geometry of a part that an annotation of the product stands on: the instance in work shows it.
// Constructed geometry of a process belongs to the process's own product.
QORIProduct_var GetProductOfNewCG(QORIRGE* rge, QORBaseUnknown* geometry) {
  // Both kinds are needed to decide; a missing service or editor, or a failed query, means that no
  // product is known.
  const auto context = QORService<QORIXOVContextServices>();
  QORFrmEditor* const editor = QORFrmEditor::GetCurrentEditor();
  int ofRGE = 0, ofGeometry = 0;
  if (!context || !editor || FAILED(context->GetContextKind(rge, &ofRGE)) ||
      FAILED(context->GetContextKind(geometry, &ofGeometry)))
    return nullptr;
  const auto isAnyOf = [](int kind, std::initializer_list<int> kinds) { return std::ranges::count(kinds, kind) > 0; };
  // This pair must be tested before the next condition, which refuses geometry of kind 3 or 6.
  // Kinds 3 and 6 give the process product, kinds 3 and 2 go on to the path, and an RGE of kind 1
  // gives null.
  if (isAnyOf(ofRGE, {3, 6}) && isAnyOf(ofGeometry, {3, 6}))
    return PrdGetRefProductByNameInContainer(
        QORProcessProductName, QORGetApplicativeContainer(editor->GetDocument(), QORProcessContainerName));
  if (!isAnyOf(ofRGE, {2, 3, 5, 6}) || !isAnyOf(ofGeometry, {1, 2, 4, 5})) return nullptr;
  const QORPathElement active = editor->GetUIActiveObject();
  // The path is built with the active object as its context, so the instance found depends on what
  // is active in the editor at the time of the call.
  const QORPathElement_var path = QORPathOf(geometry, &active);
  return path ? path->Find<QORIProduct>() : nullptr;
}

QORIProduct_var InstanceOf(QORIRGE* rge, QORBaseUnknown* element) {
  // A connector knows its product by itself; only constructed geometry needs the contexts
  // compared. Null for anything else makes `GetProductOfGeometry` fall back to the root product.
  if (const QORIConnector_var connector = element) return PrdGetProductOfConnector(connector);
  return Is<QORITTRSGeometry>(element) ? GetProductOfNewCG(rge, element) : nullptr;
}

}  // namespace

std::unique_ptr<QORZEQDimensionUIServices> QORZEQDimensionUIServices::GetDimensionUIServices() {
  return std::make_unique<QORZEQDimensionUIServices>();
}

QORZEQDimensionUIServices::QORZEQDimensionUIServices()
    : sets_(QORService<QORIXOVSetAccess>()), resolutionInWorkObject_(!CanSwitchResolution()) {
  // The destructor pops the same object, so each push has its counterpart.
  QORTracking::Push(this);
}

QORZEQDimensionUIServices::~QORZEQDimensionUIServices() { QORTracking::Pop(this); }

void QORZEQDimensionUIServices::SetResolModManufInProcess(bool resolve) {
  // Passing false has an effect only while the environment variable is set; otherwise the flag
  // stays true, as the constructor left it.
  resolutionInWorkObject_ = resolve || !CanSwitchResolution();
}

bool QORZEQDimensionUIServices::NeedsGeometryCheck(QORZEQDimensionType type) {
  return IsLinear(type) || type == QORZEQAngularDimension || type == QORZEQOrientedAngularDimension;
}

void QORZEQDimensionUIServices::SetReferenceProductContext(QORIProduct* product,
                                                           const QORMathTransformation* transformation) {
  referenceProduct_ = product;
  // Null puts back the default transformation, so the placement of an earlier product can't linger
  // with the new one.
  referenceTransformation_ = transformation ? *transformation : QORMathTransformation();
}

HRESULT QORZEQDimensionUIServices::GetReferenceProductContext(QORIProduct** product) const {
  // A product set by the caller takes precedence; the set service is asked only without one.
  if (referenceProduct_) return Give(product, referenceProduct_);
  return sets_ ? sets_->GetCurrentProduct(product) : E_FAIL;
}

HRESULT QORZEQDimensionUIServices::GetProductOfGeometry(QORIRGE* rge, QORIProduct** product,
                                                        QORMathTransformation* placement) const {
  if (!rge || !product || !placement || !sets_) return E_FAIL;
  // With a reference product the geometry isn't looked at: product and placement come as a pair
  // from `SetReferenceProductContext`.
  if (referenceProduct_) {
    *placement = referenceTransformation_;
    return Give(product, referenceProduct_);
  }
  const QORBaseUnknown_var element = Ask(rge, &QORIRGE::GetGeometricElement);
  if (!element) return E_FAIL;

  *placement = {};
  const QORIProduct_var instance = InstanceOf(rge, element);
  // Without an instance, the root product of the RGE's document counts, and the placement stays
  // the default one.
  if (!instance) return Give(product, PrdGiveDocRootProduct(QORDocument::Of(rge)));
  // Only an RGE with topology can tell a placement; for any other the default set above remains.
  if (const QORIRGETopology_var topology = rge) topology->GetPlacement(placement);
  return Give(product, instance);
}

HRESULT QORZEQDimensionUIServices::ModifyPathFromContext(const QORPathElement* path, QORPathElement* result) {
  QORFrmEditor* const editor = QORFrmEditor::GetCurrentEditor();
  if (!path || !result || !editor || !editor->GetDocument()) return E_FAIL;
  if (editor->GetDocument()->IsAKindOf("QORPart")) return S_OK;
  // Each element goes on top of the one before, so walking backwards keeps the order: A, B, C are
  // added as C, B, A and read A, B, C again. What `result` held already ends up below them.
  if (const auto context = QORPathElement_var::Take(path->GetSubPath(QORIProduct::InterfaceId)))
    for (QORBaseUnknown* element : *context | std::views::reverse) result->AddTopElement(element);
  return E_FAIL;
}

QORIXOVSet_var QORZEQDimensionUIServices::SetOf(QORIProduct* given) const {
  QORIProduct_var product = given;
  // The outcome needs no check here: on failure the product stays null, and the condition below
  // then leaves the set empty.
  if (!product) GetReferenceProductContext(product.Out());
  QORIXOVSet_var set;
  if (sets_ && product) sets_->GetSetOfProduct(product, QORIXOVSetAccess::FindOrMake, set.Out(), nullptr);
  return set;
}

HRESULT QORZEQDimensionUIServices::CreateDimensionWithoutAnnotation(QORIXOVSet* set, QORIProduct* product,
                                                                    QORITTRS* ttrs, bool semantic,
                                                                    QORZEQDimensionType type,
                                                                    QORZEQLinearDimensionSubType subtype,
                                                                    QORIZEQ** dimension) const {
  if (!ttrs || !dimension || !sets_) return E_FAIL;
  // Opened before `SetOf`, which may make a set, so that the attempt spans everything created
  // here. Only the last line keeps it; every earlier return leaves it unkept.
  QORAttempt attempt;
  const QORIZEQFactory_var factory = set ? QORIXOVSet_var(set) : SetOf(product);
  if (!factory) return E_FAIL;
  QORIZEQ_var made;
  // Neither result is read; a failure shows as an empty `made` in the next check.
  semantic ? factory->CreateSemanticDimension(made.Out(), type, subtype)
           : factory->CreateNonSemanticDimension(made.Out());
  if (!made || FAILED(made->SetTTRSList(QORCreateQORITTRSList({ttrs})))) return E_FAIL;
  return attempt.KeepIf(Give(dimension, made));
}

HRESULT QORZEQDimensionUIServices::DeleteDimension(IUnknown* dimension) {
  const auto annotations = QORService<QORIZEQPlacement>();
  return annotations ? annotations->Delete(dimension) : E_FAIL;
}

HRESULT QORZEQDimensionUIServices::TransGenerativeParameters(QORIZEQ* source, QORIZEQ* target) {
  const QORIZEQGenerativeParameters_var from = source, to = target;
  const QORIZEQSetServices_var set = Ask(target, &QORIZEQ::GetSet);
  QORListValQORISpecObject_var parameters;
  QORISpecObject_var feature;
  // The parameters are read last, once both interfaces and the set are known, so nothing has been
  // changed when this fails.
  if (!from || !to || !set || FAILED(from->GetParameters(&parameters, feature.Out()))) return E_FAIL;
  // The target is registered with its set before it records anything, and the parameters are
  // applied only once they are recorded.
  set->Register(target);
  return SUCCEEDED(to->Record(parameters, feature)) ? to->Apply() : E_FAIL;
}
