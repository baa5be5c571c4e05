/*
 * Turns picks in the model into connectors that an annotation can refer to. The point agent looks
 * for an existing connector and otherwise creates a point at the picked coordinates. The
 * lost-point agent uses that result to fill the first deleted place of an edited annotation, and
 * the geometrical-set agent gathers the connectors of a whole set at once. The filter they share
 * with their command supplies the context product for the search and the creation.
 */
#include "QORZEQDeviationAgents.h"

#include "QORZEQDeviationFields.h"
#include "QORZEQEditorUIToolbox.h"
#include "annotation/Set.h"
#include "geometry/Points.h"
#include "model/Document.h"
#include "services/TTRSServices.h"

namespace {

QORHandle<QORZEQDeviationPointFilter> FilterFor(QORIZEQ* annotation) {
  const auto filter = QORNew<QORZEQDeviationPointFilter>();
  filter->SetContextProduct(Ask(Ask(annotation, &QORIZEQ::GetSet), &QORIXOVSet::GetProduct));
  return filter;
}

// None: their number.
int FirstLostPlace(const QORIZEQPointList_var& points) {
  // With three points of which the second is deleted this gives 1. With none deleted it gives 3,
  // which callers compare with the count.
  int place = 0;
  while (place < points->GetCount() && QORZEQPointOf(points, place)) ++place;
  return place;
}

}  // namespace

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
  // The coordinates come before the search, so a pick that yields none fails before a point is
  // created for it.
  if (FAILED(ComputePoint(point, coordinates))) return E_FAIL;

  QORZEQEditorUIToolbox toolbox;
  if (SUCCEEDED(toolbox.GetPointConnector(QORDocument::Of(context), point, connector, GetValue()->Find<QORIProduct>())))
    return S_OK;
  QORILinkableObject_var made;
  toolbox.CreatePointFromCoordinates({}, context, coordinates, made.Out());
  return Give(connector, made);
}

QORZEQLostPointAgent::QORZEQLostPointAgent(QORIZEQ* annotation)
    : QORZEQDeviationPointAgent(FilterFor(annotation)), points_(annotation) {}

QORZEQLostPointAgent* QORZEQLostPointAgent::For(QORIZEQ* annotation) {
  const QORIZEQPointList_var points = annotation;
  // An annotation without a point list counts as one that has lost nothing.
  const bool hasLostOne = points && FirstLostPlace(points) < points->GetCount();
  return hasLostOne ? new QORZEQLostPointAgent(annotation) : nullptr;
}

void QORZEQLostPointAgent::ReplacePoint() {
  // Taking the last pick back opens its place again, so that the search below finds it. With
  // places 1 and 2 lost, the first pick fills 1, the second fills 2, and a third replaces the
  // second.
  if (lastPick_ && FirstLostPlace(points_) == points_->GetCount()) lastPick_->TakeBack();
  lastPick_.emplace();
  if (QORIConnector_var picked; SUCCEEDED(GetConnector(picked.Out())))
    points_->ReplaceConnector(FirstLostPlace(points_), picked);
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
    // Points without a connector are left out, and unlike in a single pick none is created for
    // them: five points of which three have one give three connectors and success.
    if (connector) connectors.Append(connector);
  }
  return OkIf(connectors.Size() > 0);
}
