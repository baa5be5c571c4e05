#include "QORZEQDeviationAcquisitionCmd.h"

#include "component/Registration.h"

HRESULT QORZEQDeviationAcquisitionCmd::BuildGraph() {
  if (!IsEdition) {
    pointFilter_->AskAlso([this](const QORPathElement& picked) { return !Dialog || Dialog->CanTake(picked); });
    ProductAgent = new QORZEQDeviationProductAgent;
    PointAgent = new QORZEQDeviationPointAgent(pointFilter_);
    OpenBodyAgent = new QORZEQDeviationOpenBodyAgent(pointFilter_);
    AddCSOClient(ProductAgent);
  }
  return QORZEQDeviationRootCmd::BuildGraph();
}

QORDiaAction QORZEQDeviationAcquisitionCmd::ProductAction() {
  return Action([this] { OnProductSelected(); }, [this] { UndoProductSelection(); },
                [this] { RedoProductSelection(); });
}

QORDiaAction QORZEQDeviationAcquisitionCmd::PointAction() {
  return Action([this] { OnPointSelected(); }, [this] { UndoPointSelection(); }, [this] { RedoPointSelection(); });
}

QORDiaAction QORZEQDeviationAcquisitionCmd::OpenBodyAction() {
  return Action([this] { OnOpenBodySelected(); }, [this] { UndoPointSelection(); }, [this] { RedoPointSelection(); });
}

// The product

void QORZEQDeviationAcquisitionCmd::OnProductSelected() {
  BeginPick();
  CreateAnnotationIn(ProductAgent->GetProduct());
  if (FAILED(ShowPanel())) return Abort();
  pointFilter_->SetContextProduct(Ask(Ask(Annotation, &QORIZEQ::GetSet), &QORIXOVSet::GetProduct));
  Dialog->SetElement(ProductAgent->GetProduct());
}

void QORZEQDeviationAcquisitionCmd::UndoProductSelection() {
  Dialog->ClearElement();
  Dialog->SetVisibility(QORDlgShownIf(Dialog->GetElementCount() > 0));
  TakeBackPick();
}

void QORZEQDeviationAcquisitionCmd::RedoProductSelection() {
  PutBackPick();
  Dialog->SetElement(ProductAgent->GetProduct());
  Dialog->SetVisibility(QORDlgShow);
}

// The points

void QORZEQDeviationAcquisitionCmd::OnPointSelected() {
  Pick& pick = BeginPick();
  if (QORIConnector_var connector; SUCCEEDED(PointAgent->GetConnector(connector.Out())))
    pick.connectors.Append(connector);
  HandOverPoints();
}

void QORZEQDeviationAcquisitionCmd::OnOpenBodySelected() {
  OpenBodyAgent->CollectPoints(BeginPick().connectors);
  HandOverPoints();
}

// A click on a point of a geometrical set has valued both agents.
void QORZEQDeviationAcquisitionCmd::HandOverPoints() {
  Dialog->SetPointList(picks_.back().connectors, false);
  PointAgent->InitializeAcquisition();
  if (OpenBodyAgent) OpenBodyAgent->InitializeAcquisition();
}

void QORZEQDeviationAcquisitionCmd::UndoPointSelection() {
  for (int left = picks_[standing_ - 1].connectors.Size(); left > 0; --left) Dialog->RemovePoint();
  TakeBackPick();
}

void QORZEQDeviationAcquisitionCmd::RedoPointSelection() { Dialog->SetPointList(PutBackPick().connectors, true); }

// The history

auto QORZEQDeviationAcquisitionCmd::BeginPick() -> Pick& {
  picks_.resize(standing_++);
  return picks_.emplace_back();
}

void QORZEQDeviationAcquisitionCmd::TakeBackPick() { picks_[--standing_].change.TakeBack(); }

auto QORZEQDeviationAcquisitionCmd::PutBackPick() -> Pick& {
  Pick& pick = picks_[standing_++];
  pick.change.PutBack();
  return pick;
}

QOR_CLASS(QORZEQDeviationAcquisitionCmd, QORZEQDeviationRootCmd)
