#pragma once

#include <vector>

#include "component/Services.h"
#include "math/Math.h"
#include "ttrs/TTRS.h"

// Where geometry was picked, in the part's coordinates.
struct QORPickData {
  enum Side { Unknown = -1, OutwardNormal = 0, Axis = 1 };

  QORMathPoint point;
  int side = Unknown;  // says what the direction is
  QORMathVector direction;
  bool isClicked = false;                 // else any point of the geometry will do
  std::vector<QORMathPoint> clicks = {};  // of several surfaces, on each that the user has clicked
};

// Pick data of a TTRS that nobody picked.
QOR_HANDLE(QORIZEQPlacementAnalysis)
class QORIZEQPlacementAnalysis : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQPlacementAnalysis, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 3};

  virtual HRESULT Analyse(QORITTRS* ttrs, QORPickData& pick) = 0;
  // As near to that point as an arrow still tells which surface it means.
  virtual HRESULT AnalyseNear(QORITTRS* ttrs, const QORMathPoint& near, QORPickData& pick) = 0;
};
