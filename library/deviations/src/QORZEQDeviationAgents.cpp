#include "QORZEQDeviationAgents.h"

#include "QORZEQEditorUIToolbox.h"
#include "geometry/Points.h"
#include "model/Document.h"
#include "services/TTRSServices.h"

QORZEQDeviationPointAgent::QORZEQDeviationPointAgent(QORZEQDeviationPointFilter* filter)
    : QORSelectPathAgent("AquisPoint", QORListOfQORString{"QORPoint", "QORIMfPoint"}), filter_(filter) {
  SetFilter(filter);
}

HRESULT QORZEQDeviationPointAgent::ComputePoint(QORBaseUnknown* point, QORMathPoint& coordinates) {
  const auto service = QORService<QORIZEQPointCoordinates>();
  return service ? service->GetPointCoordinates(point, &coordinates) : E_FAIL;
}

HRESULT QORZEQDeviationPointAgent::GetConnector(QORIConnector** connector) {
  const QORILinkableObject_var point = GetValue() ? QORPointIn(*GetValue()) : nullptr;
  QORIProduct* const context = filter_->GetContextProduct();
  QORMathPoint coordinates;
  if (FAILED(ComputePoint(point, coordinates))) return E_FAIL;

  QORZEQEditorUIToolbox toolbox;
  if (SUCCEEDED(toolbox.GetPointConnector(QORDocument::Of(context), point, connector, GetValue()->Find<QORIProduct>())))
    return S_OK;
  QORILinkableObject_var made;
  toolbox.CreatePointFromCoordinates({}, context, coordinates, made.Out());
  return Give(connector, made);
}

QORZEQDeviationOpenBodyAgent::QORZEQDeviationOpenBodyAgent(QORZEQDeviationPointFilter* filter)
    : QORSelectPathAgent("AquisOpenBody", "QORIPQNTool"), filter_(filter) {
  SetFilter(filter);
}

HRESULT QORZEQDeviationOpenBodyAgent::CollectPoints(QORListValQORISpecObject_var& connectors) {
  connectors.RemoveAll();
  QORListValQORISpecObject_var points;
  if (const QORIDescendants_var set = GetElementValue()) set->GetAllChildren("QORIMfPoint", &points);
  for (const QORILinkableObject_var point : points) {
    QORIConnector_var connector;
    QORZEQEditorUIToolbox().GetPointConnector(QORDocument::Of(filter_->GetContextProduct()), point, connector.Out(),
                                              GetValue()->Find<QORIProduct>());
    if (connector) connectors.Append(connector);
  }
  return OkIf(connectors.Size() > 0);
}
