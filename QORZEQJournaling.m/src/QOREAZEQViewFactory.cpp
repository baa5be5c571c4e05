/*
 * Turns a script's reference to a planar face into a view: the reference is resolved, the plane
 * and the kind are read, and the factory of the set makes the view. Everything is checked before
 * that, so a refused call creates nothing.
 */
#include "QORZEQResolvedReference.h"
#include "annotation/View.h"
#include "component/Registration.h"
#include "geometry/Geometry.h"
#include "scripting/BaseObject.h"

// Lets scripts make views in a set.
class QOREAZEQViewFactory : public QORBaseObject, public QORIAZEQViewFactory {
public:
  HRESULT CreateView(QORIAReference* planarFace, const QORScriptVariant& kind, QORIAZEQView** created) override;
};

namespace {

// 2 gives a section view and 3 a section cut; every other number, such as 1 or 2.5, gives a front
// view.
QORZEQViewKind KindNumbered(double number) {
  return number == 2 ? QORZEQSectionView : number == 3 ? QORZEQSectionCutView : QORZEQFrontView;
}

}  // namespace

HRESULT QOREAZEQViewFactory::CreateView(QORIAReference* planarFace, const QORScriptVariant& kind,
                                        QORIAZEQView** created) {
  const QORZEQResolvedReference resolved(planarFace, ScPlanarFace, QORScriptSelectionSubElementServices::InPartInWork);
  if (!resolved.Geometry()) return resolved.Failure();
  if (!QORZEQShareDocument(resolved.Geometry(), this)) return E_FAIL;
  const QORPlane_var face = resolved.Geometry();
  const QORIZEQViewFactory_var factory = this;
  QORMathPlane plane;
  double number = 0;
  if (!created || !face || !factory || FAILED(face->GetMathPlane(plane)) || FAILED(ConvertVariant(kind, number)))
    return E_FAIL;

  QORIZEQView_var view;
  if (FAILED(factory->CreateView(view.Out(), plane, KindNumbered(number)))) return E_FAIL;
  // A view without this interface is still handed out.
  if (const QORIZEQDisplayUpdate_var display = view) {
    display->Build();
    display->Show();
  }
  return Give(created, view);
}

QOR_EXTENSION(QOREAZEQViewFactory, "QORZEQSet", QORIAZEQViewFactory)
