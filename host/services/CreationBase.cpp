#include "services/CreationBase.h"

#include <algorithm>

#include "command/Editor.h"
#include "command/InWork.h"
#include "command/Undo.h"
#include "component/Registration.h"
#include "drafting/Drawing.h"
#include "geometry/ProductStore.h"
#include "services/ContextServices.h"
#include "services/LeaderServices.h"
#include "services/Placement.h"
#include "services/SetAccess.h"
#include "services/TTRSServices.h"
#include "services/Toolbar.h"
#include "services/UIResources.h"
#include "services/WhereSeen.h"
#include "visual/Viewer.h"

QORZEQCmdCreationBase::QORZEQCmdCreationBase(QORCommandMode commandMode)
    : QORStateCommand("QORZEQCmdCreationBase", commandMode),
      TTRSServices(QORService<QORIZEQTTRSServices>()),
      AnnotationServices(QORService<QORIZEQPlacement>()),
      EditorServices(QORService<QORIZEQContextServices>()),
      LeaderService(QORService<QORIZEQLeaderServices>()),
      LinkService(QORService<QORIZEQLinkServices>()),
      SetService(QORService<QORIXOVSetAccess>()) {
  if (const QORPathElement* selected = GetEditor() ? GetEditor()->GetCSO()->PathAt(0) : nullptr)
    QORNoteWhereSeen(*this, *selected);
}

int QORZEQCmdCreationBase::Cancel(QORCommand* from, QORNotification* notification) {
  const auto type = QORStateCancelNotification::TypeOf(notification);
  // A command that has opened a transaction by hand promises one undo step, however its dialog was closed.
  const bool isRefused = Panel.IsRefused() && !QORDiaNoEngine::Instance().HasOpenTransaction();
  if (isRefused || type == QORStateCancelNotification::Aborted) ExecuteUndoAtEnd();

  if (!IsUndoneAtEnd()) CompleteAnnotation();
  if (!IsUndoneAtEnd() && type == QORStateCancelNotification::Completed) UpdateManagement();
  QORZEQPropTBToolbox::CancelCmdUpdateTB(GetEditor());
  if (QORViewer* viewer = QORViewer::GetSelectedViewer()) viewer->SetCursor(QORViewer::UsualCursor);
  return QORStateCommand::Cancel(from, notification);
}

void QORZEQCmdCreationBase::UpdateManagement() {
  QORZEQUIResourcesServices::UpdateManagement(GetFeatureToUpdate(), GetSetOfFeatureToUpdate());
}

QORIXOVSet_var QORZEQCmdCreationBase::GetSetOfFeatureToUpdate() { return Ask(Annotation, &QORIZEQ::GetSet); }

bool QORZEQCmdCreationBase::TakeSet() {
  if (const QORIProduct_var product = Ask(SetService, &QORIXOVSetAccess::GetCurrentProduct))
    SetService->GetSetOfProduct(product, QORIXOVSetAccess::FindOrMake, Set.Out(), &SetCreated);
  if (!Set) QORZEQDisplayError::Display();
  return Set;
}

HRESULT QORZEQCmdCreationBase::PositionAnnotToAnnot(QORIDrwAnnotationComponent* moved,
                                                    QORIDrwAnnotationComponent* reference, double gap) {
  double angle = 0;
  QORMathPoint2D above[4], own[4];
  if (!moved || !reference || FAILED(reference->GetAngle(&angle)) || FAILED(moved->SetAngle(angle)) ||
      FAILED(reference->GetBox(above)) || FAILED(moved->GetBox(own)))
    return E_FAIL;
  return moved->Move(above[0] - own[2] + (above[0] - above[2]).Normalized() * gap);
}

QORMathTransformation QORZEQCmdCreationBase::IntoDocumentOf(QORBaseUnknown* object, const QORPathElement& picked) {
  return host::PlacementOf(host::InstanceShowing(QORDocument::Of(object), host::InstanceIn(picked))).Inverse();
}

std::vector<QORMathPoint> QORZEQCmdCreationBase::ClicksFor(QORBaseUnknown* object,
                                                           const std::vector<QORPathElement_var>& picked) {
  std::vector<QORMathPoint> clicks;
  for (const QORPathElement_var& path : picked)
    if (const auto hit = path->GetHitPoint()) clicks.push_back(IntoDocumentOf(object, *path) * *hit);
  return clicks;
}

// The filters

int QORZEQCmdCreationBase::FilterUIActiveObject(QORPathElementAgent* agent) {
  if (!agent || !agent->GetValue() || !GetEditor()) return 0;
  const QORPathElement active = host::PathOfProductInWork(*GetEditor());
  return std::ranges::mismatch(active, *agent->GetValue()).in1 == active.end();
}

int QORZEQCmdCreationBase::FilterModifiable(QORPathElementAgent* agent) {
  const auto permissions = agent && agent->GetValue() ? agent->GetValue()->Find<QORIZEQPermissions>() : nullptr;
  int allowed = 0;
  return permissions && SUCCEEDED(permissions->IsModificationAllowed(&allowed)) && allowed;
}

int QORZEQCmdCreationBase::FilterDefAnnotAuto(QORPathElementAgent* agent) {
  const QORIZEQDefaultAnnotation_var byDefault =
      agent && agent->GetValue() ? agent->GetValue()->Find<QORIZEQ>() : nullptr;
  int automatic = 0;
  return byDefault && SUCCEEDED(byDefault->GetAutomaticFlag(&automatic)) && automatic;
}

int QORZEQCmdCreationBase::FilterSameZEQSet(QORPathElementAgent* agent) {
  const QORIXOVSet_var own = Set ? Set : QORIXOVSet_var(Ask(Annotation, &QORIZEQ::GetSet));
  return !own || (agent && agent->GetValue() && own == agent->GetValue()->Find<QORIXOVSet>());
}

QOR_CLASS(QORZEQCmdCreationBase, QORStateCommand)
