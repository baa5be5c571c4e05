#pragma once

#include "model/FeatureInterfaces.h"

// Where on its element a dimension holds. As constructed it is neutral: at the axis, centre or plane.
struct QORAnnAssociativity {
  static constexpr int OnAxis = 2;
  static constexpr int Neutral = 3;
  static constexpr int TubeOfTorus = 4;
  static constexpr int RingOfTorus = 6;

  int code = Neutral;  // of a round element 0 or 1, the side of its outline in the view, or `OnAxis`
  int kind = 0;
  int classification = Neutral;  // on the outline 0 or 1: before or behind the axis, seen from the first element
};

// The link from a dimension to 3D geometry.
QOR_HANDLE(QORIDrwConnector)
class QORIDrwConnector : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwConnector, QORBaseUnknown)
  virtual HRESULT GetAssociativity(QORAnnAssociativity* associativity) = 0;
};

class QORCntrUtilities {
public:
  // The feature behind geometry, or behind a connector of either kind; empty when there is none.
  static QORISpecObject_var GetPointedSpecFeat(QORBaseUnknown* object);
};
