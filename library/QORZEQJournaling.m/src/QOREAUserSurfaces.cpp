/*
 * Gives scripts the user surfaces of a part by place or name, and makes new ones from references
 * or from existing surfaces. Every lookup lists the part's container afresh and filters it, so a
 * place is good only until the part changes. The generating methods resolve a reference to
 * geometry, make a TTRS from it in the context of the product in work or of a given product, and
 * wrap that for the script. Combining methods work on the TTRS behind the surfaces they are given.
 */
#include "QORUserSurfaceImpl.h"
#include "QORZEQResolvedReference.h"
#include "command/Editor.h"
#include "command/InWork.h"
#include "component/Registration.h"
#include "services/UserSurface.h"

// The user surfaces of a part. It keeps nothing: places follow what the part holds now.
class QOREAUserSurfaces : public QORBaseCollection<QORIAUserSurfaces> {
public:
  HRESULT get_Parent(IUnknown** part) override { return Give(part, QORIAPart_var(this)); }
  // Counts the same filtered list that Item indexes, so the count is also the highest valid place.
  HRESULT get_Count(int* count) override { return GiveValue(count, YoungestFirst().size()); }
  HRESULT Reserved() override { return E_FAIL; }
  HRESULT Item(const QORScriptVariant& index, QORIAUserSurface** surface) override;
  HRESULT GetItem(const QORScriptString& name, QORIAUserSurface** surface) override;

  HRESULT Generate(QORIAReference* reference, QORIAUserSurface** surface) override;
  HRESULT GenerateInProduct(QORIAProduct* context, QORIAProduct* instance, QORIAReference* reference,
                            QORIAUserSurface** surface) override;
  HRESULT GenerateFromTwo(QORIAUserSurface* first, QORIAUserSurface* second, QORIAUserSurface** surface) override;
  HRESULT GenerateFromList(const QORScriptVariant& surfaces, QORIAUserSurface** surface) override;

private:
  using Selection = QORScriptSelectionSubElementServices;

  std::vector<QORITTRS_var> YoungestFirst();
};

std::vector<QORITTRS_var> QOREAUserSurfaces::YoungestFirst() {
  QORListValQORBaseUnknown_var members;
  if (const QORIContainer_var container = QORISpecObject_var(this)->GetFeatContainer())
    container->ListMembers("QORMmrTTRS", members);
  std::vector<QORITTRS_var> surfaces;
  // The container's list is walked from its end, and what is no user surface, or only left over,
  // is passed by. The order of the test matters, as the second call relies on the first.
  for (const QORITTRS_var ttrs : members | std::views::reverse)
    if (QORUserSurfaceImpl::IsUserSurface(ttrs) && !QORIZEQUserSurface_var(ttrs)->IsLeftOver())
      surfaces.push_back(ttrs);
  return surfaces;
}

HRESULT QOREAUserSurfaces::Item(const QORScriptVariant& index, QORIAUserSurface** surface) {
  const std::vector<QORITTRS_var> surfaces = YoungestFirst();
  int place = 0;
  // Places start at 1. With three surfaces 1 to 3 are valid, and place 1 is element 0, the last
  // suitable member of the container; 0 and 4 fail.
  if (FAILED(ConvertVariant(index, place)) || place < 1 || place > std::ssize(surfaces)) return E_FAIL;
  return QORUserSurfaceImpl::Wrap(surfaces[place - 1], surface);
}

HRESULT QOREAUserSurfaces::GetItem(const QORScriptString& name, QORIAUserSurface** surface) {
  for (const QORITTRS_var& ttrs : YoungestFirst())
    if (QORIAlias_var(ttrs)->GetAlias() == name) return QORUserSurfaceImpl::Wrap(ttrs, surface);
  // An unknown name hands out null, and the return value is whatever Give answers for it.
  return Give(surface, nullptr);
}

HRESULT QOREAUserSurfaces::Generate(QORIAReference* reference, QORIAUserSurface** surface) {
  const QORZEQResolvedReference resolved(reference, ScBoundary, Selection::InPartInWork);
  const QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  if (!resolved.Geometry() || !editor) return resolved.Failure();
  // The surface is made relative to the product in work, so its path goes along with the geometry.
  const QORPathElement inWork = host::PathOfProductInWork(*editor);
  return QORUserSurfaceImpl::Wrap(resolved.MakeTTRS(nullptr, &inWork), surface);
}

HRESULT QOREAUserSurfaces::GenerateInProduct(QORIAProduct* context, QORIAProduct* instance, QORIAReference* reference,
                                             QORIAUserSurface** surface) {
  const QORIProduct_var product = Ask(context, &QORIProduct::GetReferenceProduct);
  if (!product || !instance) return E_FAIL;
  const QORZEQResolvedReference resolved(reference, ScBoundary, Selection::InInstance);
  if (!resolved.Geometry()) return resolved.Failure();
  // The geometry must be seen through the given instance; otherwise the path built below would not
  // lead to it.
  if (!resolved.IsShownBy(instance)) return E_FAIL;

  // The path is cut from the top until it begins at the context: Root, Context, Sub, Instance
  // becomes Context, Sub, Instance. If the context isn't on it, the path ends up empty.
  const QORPathElement_var path = QORPathOf(instance);
  while (path && path->GetSize() > 0 && !context->IsEqual((*path)[0])) path->RemoveTopElement();
  return QORUserSurfaceImpl::Wrap(resolved.MakeTTRS(product, path), surface);
}

HRESULT QOREAUserSurfaces::GenerateFromTwo(QORIAUserSurface* first, QORIAUserSurface* second,
                                           QORIAUserSurface** surface) {
  const QORITTRS_var one = QORUserSurfaceImpl::TTRSOf(first), other = QORUserSurfaceImpl::TTRSOf(second);
  // The first surface serves both as the base of the combination and as one of its components.
  return one && other ? QORUserSurfaceImpl::Wrap(QORUserSurfaceImpl::Combine(one, {one, other}), surface) : E_FAIL;
}

HRESULT QOREAUserSurfaces::GenerateFromList(const QORScriptVariant& surfaces, QORIAUserSurface** surface) {
  const std::vector<QORBaseUnknown_var> objects = ConvertSafeArrayVariant(surfaces);
  // The first object must be a user surface, since the combination is based on it. An empty list
  // fails here too.
  const QORITTRS_var first = objects.empty() ? nullptr : QORUserSurfaceImpl::TTRSOf(objects.front());
  if (!first) return E_FAIL;
  std::vector<QORBaseUnknown_var> components;
  // Later objects without a TTRS are skipped silently: a surface, something else and a surface
  // give two components. Repeated surfaces are not filtered out.
  for (const QORBaseUnknown_var& object : objects)
    if (const QORITTRS_var ttrs = QORUserSurfaceImpl::TTRSOf(object)) components.push_back(ttrs);
  return QORUserSurfaceImpl::Wrap(QORUserSurfaceImpl::Combine(first, components), surface);
}

QOR_EXTENSION(QOREAUserSurfaces, "MechanicalPart", QORIAUserSurfaces)
