/*
 * Creates a chamfer dimension on a given TTRS while the graph is being built, then opens the
 * limits panel on it. The end of the panel ends the command, and Cancel keeps the dimension only
 * if the command has completed and the panel wasn't refused.
 */
#include "QORZEQChamferDimCmd.h"

#include "QORIZEQDimFactoryAdvanced.h"
#include "QORZEQDimLimitWnd.h"
#include "QORZEQDimensionToolbox.h"
#include "annotation/DimensionDepth.h"
#include "component/Registration.h"
#include "services/UIResources.h"

QORZEQChamferDimCmd::QORZEQChamferDimCmd(QORITTRS* ttrs, const QORMathPoint* point)
    : QORStateCommand("QORZEQChamferDimCmd", QORCommandModeExclusive), ttrs_(ttrs) {
  if (point) point_ = *point;
}

QORZEQChamferDimCmd::~QORZEQChamferDimCmd() = default;

HRESULT QORZEQChamferDimCmd::BuildGraph() {
  // Wired up before the dimension is tried, because a failure closes the panel holder at once.
  panel_.EndsCommandIn({GetInitialState("FirstState")});
  CreateDimension() ? CreatePanel() : panel_.Close(false);
  return S_OK;
}

bool QORZEQChamferDimCmd::CreateDimension() {
  const auto factory = QORService<QORIZEQDimFactoryAdvanced>();
  // Counted before the creation, which may add a view: 2 before and 3 after set viewCreated_.
  const int views = QORZEQDimensionToolbox::CountViews();
  QORIZEQSemanticDimension_var made;
  if (!ttrs_ || !factory ||
      FAILED(factory->CreateDimensionAtPosition(ttrs_, nullptr, QORAnnExtremity, nullptr, nullptr,
                                                QORZEQChamferDimension, QORZEQChamferDistancesSubType, made.Out(),
                                                false, point_ ? &*point_ : nullptr)))
    return false;
  dimension_ = made;
  viewCreated_ = QORZEQDimensionToolbox::CountViews() > views;
  // A straight chamfer is the same all along its edge.
  if (point_ && ClassOf(Ask(dimension_, &QORIZEQSingleTTRS::GetTTRS)) == QORClassPrismatic)
    QORIXOVDimControlZ_var(dimension_)->SetZ(*point_);
  return true;
}

void QORZEQChamferDimCmd::CreatePanel() {
  panel_ = new QORZEQDimLimitWnd;
  panel_->Build(QORIZEQAdvDim_var(dimension_));
  panel_->SetVisibility(QORDlgShow);
}

int QORZEQChamferDimCmd::Cancel(QORCommand* from, QORNotification* notification) {
  // There is no panel if the dimension couldn't be created.
  if (panel_) panel_->SendNotifOtherVBE();
  if (panel_.IsRefused() || QORStateCancelNotification::TypeOf(notification) != QORStateCancelNotification::Completed) {
    ExecuteUndoAtEnd();
  } else {
    QORZEQDimensionToolbox::TellOfOtherView(dimension_, viewCreated_);
    QORZEQUIResourcesServices::UpdateManagement(dimension_, nullptr);
  }
  return QORStateCommand::Cancel(from, notification);
}

QOR_CLASS(QORZEQChamferDimCmd, QORStateCommand)
