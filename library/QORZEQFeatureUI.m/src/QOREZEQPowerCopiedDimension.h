#pragma once

#include "QORIZEQPowerCopiedDimension.h"
#include "geometry/Product.h"
#include "ttrs/TTRS.h"

class QORIZEQ;

class QOREZEQPowerCopiedDimension : public QORIZEQPowerCopiedDimension {
public:
  enum class Drawing { None, OutOfPlane, Sound };

  HRESULT Complete(bool removeOnFailure) override;
  HRESULT SetCompleted(bool completed) override;

  // Of the document that holds the object.
  static QORIProduct_var GetRootProduct(QORBaseUnknown* object);
  // Gives a pasted dimension a drawing of its own, in a view that suits it. The active view stays. `former` is what its
  // source measures, if that is known.
  static Drawing CompleteDimension(QORIZEQ* dimension, QORITTRS* former = nullptr);

private:
  bool completed_ = true;
};
