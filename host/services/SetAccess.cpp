/*
 * Tells which product the user works in, which annotation set belongs to it, and how a picked
 * element looks from there. The answers are worked out anew on each call from the current editor
 * and its paths; the classes keep no state. QORSetInWork and QORPathInWork get the product through
 * the SetAccess service, and QORWhyNotInWork builds on the latter, while WorkbenchContext sorts
 * objects by the kind of their document.
 */
#include "services/SetAccess.h"

#include <algorithm>

#include "annotation/SetStore.h"
#include "command/Editor.h"
#include "command/InWork.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "geometry/Points.h"
#include "geometry/ProductStore.h"

namespace host {
namespace {

// The reference of the innermost instance on the path; without one, the root product of the editor's document.
Feature* ProductAt(const QORPathElement& path, const QORFrmEditor& editor) {
  const Feature* instance = InstanceIn(path);
  return instance ? instance->Get(product::Reference) : RootProductOf(editor.GetDocument());
}

}  // namespace

class SetAccess : public QORIXOVSetAccess {
public:
  HRESULT GetCurrentProduct(QORIProduct** product) override {
    const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    return Give(product, editor ? ProductAt(editor->GetUIActiveObject(), *editor) : nullptr);
  }

  HRESULT GetSetOfProduct(QORBaseUnknown* product, int mode, QORIXOVSet** set, int* created) override {
    Feature* holder = zeq::SetHolderFor(Feature::Of(product));
    if (!holder || !set) return E_FAIL;
    // Settled before anything is made, because SetOf would find the new set afterwards. With
    // FindOnly and no set, `created` becomes 0 and the set that is given is null.
    const bool isMade = !zeq::SetOf(*holder) && mode == FindOrMake;
    GiveValue(created, isMade);
    return Give(set, isMade ? &zeq::CreateSet(*holder) : zeq::SetOf(*holder));
  }

  HRESULT GetCurrentSet(QORIXOVSet** set) override {
    return GetSetOfProduct(Ask(this, &QORIXOVSetAccess::GetCurrentProduct), FindOrMake, set, nullptr);
  }

  HRESULT CompleteSet(QORIXOVSet* object) override {
    Feature* set = Feature::Of(object);
    if (!set) return E_FAIL;
    // The name comes before the announcement, so whoever hears of the change finds it in place.
    if (!set->Find(Alias)) set->NameAfter("Set");
    set->Announce(Change::Modified);
    return S_OK;
  }

  HRESULT GetElementContext(const QORPathElement& element, QORIProduct** product, QORPathElement** path) override {
    const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    if (!editor || !element.GetLeaf() || element.HoldsDeleted()) return E_FAIL;
    const QORPathElement inWork = PathOfProductInWork(*editor);
    const auto shared = QORNew<QORPathElement>();
    // Collects the common beginning of both paths. With Root/A/B in work and a pick at
    // Root/A/C/face, this is Root/A, so A's product is given with that path. A pick at
    // Root/A/B/face shares all of Root/A/B, which means the product in work and a null path.
    std::for_each(inWork.begin(), std::ranges::mismatch(inWork, element).in1,
                  [&](QORBaseUnknown* object) { shared->AddChildElement(object); });

    // A path that doesn't begin at the root, such as that of a bare TTRS, says nothing of instances.
    const bool isInWork = shared->GetSize() == 0 || *shared == inWork;
    Give(path, isInWork ? nullptr : shared);
    return Give(product, ProductAt(isInWork ? inWork : *shared, *editor));
  }

  bool AcceptsAnnotation(QORBaseUnknown* candidate) override {
    const Feature* annotation = Feature::Of(candidate, zeq::AnnotationType);
    return annotation && zeq::MainSupportOf(*annotation);
  }
};
QOR_SERVICE(SetAccess, QORIXOVSetAccess)

class WorkbenchContext : public QORIXOVContextServices {
public:
  HRESULT GetContextKind(QORBaseUnknown* object, int* kind) override {
    return object ? GiveValue(kind, KindOf(*object)) : E_FAIL;
  }

private:
  static Kind KindOf(QORBaseUnknown& object) {
    QORDocument* document = QORDocument::Of(&object);
    if (!document) return Unsettled;
    const Feature* feature = Feature::Of(&object);
    // The set itself counts as in the set, like everything below it.
    const bool isInSet = feature && (feature->Is(zeq::SetType) || feature->Ancestor(zeq::SetType));
    if (document->IsAKindOf("QORProcess")) return isInSet ? InSetOfProcess : InProcess;
    if (!PartOf(document)) return isInSet ? InSetOfProduct : InPartOfProduct;
    const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    // Reached only for part documents. A part in its own editor gives InPart; the same part seen
    // from the editor of another document gives InPartOfProduct, unless the object lies in a set.
    return isInSet || !editor || editor->GetDocument() == document ? InPart : InPartOfProduct;
  }
};
QOR_SERVICE(WorkbenchContext, QORIXOVContextServices)

}  // namespace host

QORIXOVSet_var QORSetInWork() {
  const auto service = QORService<QORIXOVSetAccess>();
  QORIXOVSet_var set;
  // FindOnly, so that merely asking never adds a set to the product.
  if (const QORIProduct_var root = Ask(service, &QORIXOVSetAccess::GetCurrentProduct))
    service->GetSetOfProduct(root, QORIXOVSetAccess::FindOnly, set.Out(), nullptr);
  return set;
}

QORPathElement_var QORPathInWork(const QORPathElement& picked) {
  using namespace host;
  const QORIProduct_var product = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentProduct);
  Feature* instance = InstanceIn(picked);
  if (!QORIsWithinReach(product, picked.GetLeaf(), QORIProduct_var(instance))) return nullptr;
  Feature* inWork = InstanceIn(PathOfProductInWork(*QORFrmEditor::GetCurrentEditor()));
  // With no instance in work, the pick already starts from the right root; it is cloned because
  // the caller gets a path of its own.
  if (!inWork) return QORPathElement_var::Take(picked.Clone());

  Feature* own = InstanceIn(*QORDocument::Of(product), instance);
  // The pick may have gone through another instance than the one in work, so the path is rebuilt
  // from the leaf and this context.
  const QORPathElement_var context = QORPathOf(own ? InstanceWithin(*inWork, *own) : inWork);
  const QORPathElement_var path = QORPathOf(picked.GetLeaf(), context);
  // The hit point goes back into the axes of the leaf and out again through the new path. If the
  // picked instance is shifted by 100 along x and the one in work by 500, a hit at 130 becomes 30
  // and then 530.
  if (const auto hit = picked.GetHitPoint(); hit && path)
    path->SetHitPoint(PlacementOf(*path) * (PlacementOf(picked).Inverse() * *hit));
  return path;
}

std::optional<QORUnicodeString> QORWhyNotInWork(const QORPathElement& picked) {
  const QORIAlias_var owner = PrdGiveDocRootProduct(QORDocument::Of(picked.GetLeaf()));
  // Nothing is said either when the leaf's document has no root product, as there would be no name
  // to put into the message.
  if (!owner || QORPathInWork(picked)) return std::nullopt;
  const QORUnicodeString name = owner->GetAlias();
  return QORMsgCatalog::BuildMessage("QORInWork", "OtherInWork", &name, 1);
}
