#include "services/ContextServices.h"

#include <algorithm>

#include "command/Editor.h"
#include "component/Registration.h"
#include "geometry/ProductStore.h"
#include "geometry/Sketch.h"
#include "services/WhereSeen.h"
#include "ttrs/Builders.h"
#include "ttrs/ChamferSupport.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

QORFrmEditor* OrCurrent(QORFrmEditor* editor) { return editor ? editor : QORFrmEditor::GetCurrentEditor(); }

QORIProduct_var ProductInWork(const QORFrmEditor& editor) {
  const QORIProduct_var instance = InstanceIn(editor.GetUIActiveObject());
  return instance ? instance : PrdGiveDocRootProduct(editor.GetDocument());
}

QORPathElement ContextOf(const QORFrmEditor& editor, QORBaseUnknown* object) {
  const QORPathElement_var seen = QORContextWhereSeen(object);
  return seen ? *seen : editor.GetUIActiveObject();
}

// In the instance that is in work, where the object lies in it.
QORPathElement_var PathIn(const QORFrmEditor& editor, QORBaseUnknown* object) {
  if (QORPathElement_var path = object) return path;
  const QORPathElement context = ContextOf(editor, object);
  const QORPathElement_var path = QORPathOf(object, &context);
  return path ? path : QORPathOf(object);
}

// A TTRS is seen as its geometry.
std::vector<QORPathElement_var> PathsShowing(const QORFrmEditor& editor, QORBaseUnknown* object) {
  const QORPathElement context = ContextOf(editor, object);
  if (Feature* support = Feature::Of(object); support && (support->Is(TTRSType) || support->Is(RGEType)))
    return PathsOf(*support, &context);
  if (QORPathElement_var path = PathIn(editor, object)) return {path};
  return {};
}

HRESULT ChangeHighlight(QORFrmEditor* editor, QORBaseUnknown* object, void (QORSO::*change)(QORBaseUnknown*, int)) {
  if (!editor || !object) return E_FAIL;
  for (const QORPathElement_var& path : PathsShowing(*editor, object)) (editor->GetHSO()->*change)(path, 1);
  return S_OK;
}

}  // namespace

class ContextServices : public QORIZEQContextServices {
public:
  HRESULT GetContextTransformation(QORMathTransformation& transformation) override {
    const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    return editor ? GiveValue(&transformation, PlacementOf(editor->GetUIActiveObject())) : E_FAIL;
  }

  HRESULT GetTTRSFactory(QORFrmEditor* editor, QORIProduct* product, QORITTRSFactory** factory, IUnknown** container,
                         IUnknown** owner, int*) override {
    editor = OrCurrent(editor);
    const QORIProduct_var asked = product || !editor ? QORIProduct_var(product) : ProductInWork(*editor);
    const QORIProduct_var reference = Ask(asked, &QORIProduct::GetReferenceProduct);
    const QORDocument* document = QORDocument::Of(reference);
    if (!document) return E_FAIL;
    Give(container, document->Container());
    Give(owner, reference);
    return Give(factory, document->Container());
  }

  HRESULT GetSketchFactory(QORISketchFactory** factory) override {
    QORITTRSFactory_var container;
    GetTTRSFactory(nullptr, nullptr, container.Out(), nullptr, nullptr, nullptr);
    return Give(factory, container);
  }

  HRESULT GetReconnectionContext(QORFrmEditor* editor, QORITTRSBuilder** ttrsBuilder,
                                 QORIElementBuilder** elementBuilder) override {
    QORITTRSFactory_var container;
    GetTTRSFactory(editor, nullptr, container.Out(), nullptr, nullptr, nullptr);
    return SUCCEEDED(Give(ttrsBuilder, container)) ? Give(elementBuilder, container) : E_FAIL;
  }

  HRESULT BuildTTRSGroup(QORITTRSList* list, QORSO** group) override {
    const auto selection = QORNew<QORSO>();
    for (const QORBaseUnknown_var& ttrs : ItemsOf(list)) selection->AddElement(QORNew<QORPathElement>(ttrs));
    return selection->GetSize() > 0 ? Give(group, selection) : E_FAIL;
  }

  HRESULT GetDerivedTTRS(QORITTRS* ttrs, QORITTRS** derived) override {
    Feature* face = Feature::Of(ttrs, TTRSType);
    return Give(derived, face && derived ? ChamferAround(*face) : nullptr);
  }

  HRESULT CheckPath(QORPathElement* path) override { return OkIf(path && path->GetLeaf() && !path->HoldsDeleted()); }

  HRESULT Select(QORBaseUnknown* object, QORFrmEditor* editor) override {
    editor = OrCurrent(editor);
    const QORPathElement_var path = editor ? PathIn(*editor, object) : nullptr;
    if (!path) return E_FAIL;
    QORSO selection;
    selection.AddElement(path);
    editor->GetCSO()->Replace(selection);
    return S_OK;
  }

  HRESULT SetDisplayMode(QORBaseUnknown* object, const QORUnicodeString& mode) override {
    if (FAILED(CheckActivation(object))) return E_FAIL;
    if (mode == QORIProduct::VisuMode) return S_OK;
    const QORPathElement_var path = PathIn(*QORFrmEditor::GetCurrentEditor(), object);
    const QORIProduct_var instance = path ? InstanceIn(*path) : nullptr;
    return instance ? instance->ChangeWorkMode(mode) : OkIf(mode == QORIProduct::BRepMode);
  }

  // Handles move in the coordinates of the product in work, so they fit its own objects only.
  HRESULT CheckActivation(QORBaseUnknown* object) override {
    const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    if (!editor || !Feature::Of(object)) return E_FAIL;
    return OkIf(QORDocument::Of(object) ==
                QORDocument::Of(Ask(ProductInWork(*editor), &QORIProduct::GetReferenceProduct)));
  }

  HRESULT CheckName(QORBaseUnknown* object, QORUnicodeString& name) override {
    const Feature* member = Feature::Of(object);
    if (!member) return E_FAIL;
    const auto isRival = [&](const Feature* each) { return each != member && each->Father() == member->Father(); };
    if (!name.IsEmpty() && std::ranges::any_of(member->Document()->FeaturesWithAlias(name), isRival))
      name = member->Document()->NextAlias(name);
    return S_OK;
  }

  HRESULT HighlightObject(QORBaseUnknown* object, QORFrmEditor* editor) override {
    return ChangeHighlight(OrCurrent(editor), object, &QORSO::AddElement);
  }
  HRESULT HighlightTTRS(QORITTRS* ttrs, QORFrmEditor* editor) override { return HighlightObject(ttrs, editor); }
  HRESULT UnhighlightTTRS(QORITTRS* ttrs, QORFrmEditor* editor) override {
    return ChangeHighlight(OrCurrent(editor), ttrs, &QORSO::RemoveElement);
  }
};
QOR_SERVICE(ContextServices, QORIZEQContextServices)

}  // namespace host
