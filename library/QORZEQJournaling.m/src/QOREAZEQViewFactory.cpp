/*
 * Makes a view of the set from a planar face that a script refers to. The reference is resolved to
 * geometry, a placement carries that geometry's coordinates into those of the set, and the placed
 * plane goes to the set's own view factory together with the kind of view. The resolved reference
 * must outlive these steps, because its destructor may remove the feature behind the geometry.
 */
#include "QORZEQResolvedReference.h"
#include "annotation/View.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "geometry/Geometry.h"
#include "model/Document.h"
#include "scripting/BaseObject.h"
#include "services/ContextServices.h"
#include "services/UIResources.h"

// Lets scripts make views in a set.
class QOREAZEQViewFactory : public QORBaseObject, public QORIAZEQViewFactory {
public:
  HRESULT CreateView(QORIAReference* planarFace, const QORScriptVariant& kind, QORIAZEQView** created) override;
};

namespace {

QORZEQViewKind KindNumbered(double number) {
  // Numbers other than 2 and 3 give a front view, so 1, 0 and 2.5 all do.
  return number == 2 ? QORZEQSectionView : number == 3 ? QORZEQSectionCutView : QORZEQFrontView;
}

// From the coordinates of the geometry to those of the set. A reference names no instance, so the set of the product
// shown takes only geometry of the part in work.
std::optional<QORMathTransformation> PlacementInSet(QORBaseUnknown* geometry, QORBaseUnknown* set) {
  QORMathTransformation placement;
  if (QORZEQShareDocument(geometry, set)) return placement;
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  const QORIPrtContainer_var inWork = QORZEQUIResourcesServices::GetMechanicalContainer();
  // The transformation of the current context fits only if the editor shows the set's document and
  // the geometry lies in the part in work; with another pair the view would land in a wrong place.
  if (!editor || editor->GetDocument() != QORDocument::Of(set)) return std::nullopt;
  if (!inWork || !QORZEQShareDocument(geometry, inWork->GetPart())) return std::nullopt;
  const auto context = QORService<QORIZEQContextServices>();
  return context && SUCCEEDED(context->GetContextTransformation(placement)) ? std::optional(placement) : std::nullopt;
}

}  // namespace

HRESULT QOREAZEQViewFactory::CreateView(QORIAReference* planarFace, const QORScriptVariant& kind,
                                        QORIAZEQView** created) {
  const QORZEQResolvedReference resolved(planarFace, ScPlanarFace, QORScriptSelectionSubElementServices::InPartInWork);
  if (!resolved.Geometry()) return resolved.Failure();
  const std::optional<QORMathTransformation> placement = PlacementInSet(resolved.Geometry(), this);
  if (!placement) return E_FAIL;
  const QORPlane_var face = resolved.Geometry();
  const QORIZEQViewFactory_var factory = this;
  QORMathPlane plane;
  double number = 0;
  // All inputs, `created` included, are checked before the factory runs, so a bad argument leaves
  // no view behind.
  if (!created || !face || !factory || FAILED(face->GetMathPlane(plane)) || FAILED(ConvertVariant(kind, number)))
    return E_FAIL;

  QORIZEQView_var view;
  if (FAILED(factory->CreateView(view.Out(), *placement * plane, KindNumbered(number)))) return E_FAIL;
  QORShowNew(view);
  return Give(created, view);
}

QOR_EXTENSION(QOREAZEQViewFactory, "QORZEQSet", QORIAZEQViewFactory)
