#pragma once

// The picks of the commands of deviations and distances.

#include "QORZEQDeviationFilters.h"
#include "annotation/Deviations.h"
#include "model/RevocableChange.h"

class QORZEQDeviationProductAgent : public QORSelectPathAgent {
public:
  QORZEQDeviationProductAgent() : QORSelectPathAgent("AquisProduct", "QORIProduct") {}
  QORIProduct_var GetProduct() { return GetValue() ? GetValue()->Find<QORIProduct>() : nullptr; }
};

class QORZEQDeviationPointAgent : public QORSelectPathAgent {
public:
  explicit QORZEQDeviationPointAgent(QORZEQDeviationPointFilter* filter);
  // In a part, a vertex or another point that is no point feature gets one in its place.
  HRESULT GetConnector(QORIConnector** connector);

private:
  HRESULT ComputePoint(QORBaseUnknown* point, QORMathPoint& coordinates);
  const QORHandle<QORZEQDeviationPointFilter> filter_;
};

// In the edition of a deviation: gives it another point in the place of a lost one. When none is lost any more, a
// further pick stands in for the last one.
class QORZEQLostPointAgent : public QORZEQDeviationPointAgent {
public:
  // Null when it has all its points: those can't be exchanged.
  static QORZEQLostPointAgent* For(QORIZEQ* annotation);
  void ReplacePoint();

private:
  explicit QORZEQLostPointAgent(QORIZEQ* annotation);

  const QORIZEQPointList_var points_;
  std::optional<QORRevocableChange> lastPick_;
};

// Takes a geometrical set.
class QORZEQDeviationOpenBodyAgent : public QORSelectPathAgent {
public:
  explicit QORZEQDeviationOpenBodyAgent(QORZEQDeviationPointFilter* filter);
  // The connectors of its points, in the order of the model. Fails when there is none.
  HRESULT CollectPoints(QORListValQORISpecObject_var& connectors);

private:
  const QORHandle<QORZEQDeviationPointFilter> filter_;
};
