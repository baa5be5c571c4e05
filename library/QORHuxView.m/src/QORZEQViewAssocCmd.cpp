/*
 * Puts a new view in the place of an existing one. The plane is read from the former view, the
 * factory of the set in work builds the successor with the requested kind and supports, and the
 * former is retired once that has worked. The support comes from a TTRS agent, is highlighted
 * through the context services, and is placed by its position relative to the root of its path.
 */
#include "QORZEQViewAssocCmd.h"

#include "QORZEQViewToolbox.h"
#include "component/Registration.h"
#include "services/ContextServices.h"
#include "services/SetAccess.h"
#include "services/TTRSAgent.h"
#include "services/ViewServices.h"

namespace {

// Kinds other than section view and section cut fall back to a front view.
int KindOf(QORV7KViewType type) {
  return type == QORV7KSectionView  ? QORZEQSectionView
         : type == QORV7KSectionCut ? QORZEQSectionCutView
                                    : QORZEQFrontView;
}

}  // namespace

QORPathElementAgent* QORZEQViewAssocCmd::CreateSupportAgent() {
  return new QORZEQTTRSAgent(QORZEQTTRSAgent::FeatureMode);
}

HRESULT QORZEQViewAssocCmd::MarkSupport(const QORBaseUnknown_var& element, bool marked) {
  const QORITTRS_var ttrs = element;
  const auto services = QORService<QORIZEQContextServices>();
  if (!ttrs || !services) return E_FAIL;
  if (marked)
    services->HighlightTTRS(ttrs, GetEditor());
  else
    services->UnhighlightTTRS(ttrs, GetEditor());
  return S_OK;
}

HRESULT QORZEQViewAssocCmd::CreateViewOnSupport(QORBaseUnknown_var& view, const QORBaseUnknown_var& support,
                                                bool withTTRS, QORV7KViewType type) {
  // Taken before `view` is overwritten at the end, since the plane and the retirement both need
  // the old view.
  const QORIZEQView_var former = view;
  const QORIZEQViewFactory_var factory = QORSetInWork();
  QORMathPlane plane;
  if (!former || !factory || FAILED(former->GetPlane(&plane))) return E_FAIL;

  const QORITTRSList_var supports = withTTRS && Is<QORITTRS>(support) ? QORCreateQORITTRSList({support}) : nullptr;
  QORIZEQView_var created;
  const HRESULT result = factory->CreateView(created.Out(), plane, KindOf(type), supports);
  // Leaving here keeps the former view in place and `view` unchanged.
  if (FAILED(result)) return result;
  if (const auto services = QORService<QORIZEQViewServices>()) services->RetireView(former);
  QORZEQViewToolbox::ShowNewView(created);
  view = created;
  return result;
}

HRESULT QORZEQViewAssocCmd::GetSupportTransformation(const QORPathElement* path,
                                                     QORMathTransformation& transformation) {
  if (!path) return E_FAIL;
  transformation = {};
  const auto movable = path->Find<QORIMovable>();
  // Without a movable object on the path the transformation keeps its default value, which counts
  // as success.
  if (!movable) return S_OK;
  const QORIProduct_var root = (*path)[0];
  return root ? movable->GetRelativePosition(QORIMovable_var(root), transformation) : E_FAIL;
}

QOR_COMMAND(QORZEQViewAssocCmd, QORV7KViewChangeViewSupportCmd)
