#pragma once

// The sizes of a part as the viewer can show them. That of a sketch is the father of its parameter; that of any other
// feature is the parameter itself.

#include <vector>

#include "math/Math.h"
#include "parameters/Parameter.h"

// A constraint answers QORIVisProperties, for its colour and whether it can be picked, and QORIEdit. Its look is no
// part of the document.
QOR_HANDLE(QORIDimCst)
class QORIDimCst : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDimCst, QORBaseUnknown)
  virtual HRESULT GetParameter(QORIVbeParm** parameter) = 0;
  // Of its value, in its part. Fails when what it measures is lost.
  virtual HRESULT GetPosition(QORMathPoint* position) = 0;
  // Hidden at first.
  virtual void SetShown(bool shown) = 0;
};

// Answered by the container of a part.
QOR_HANDLE(QORIDimProvider)
class QORIDimProvider : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDimProvider, QORBaseUnknown)
  // Fails for a parameter that is no length or angle of a feature.
  virtual HRESULT GetConstraint(QORIVbeParm* parameter, QORIDimCst** constraint) = 0;
};

namespace host {

class Feature;

// Null for a parameter that has none.
Feature* ConstraintOf(Feature& parameter);
// The constraints that the viewer shows, oldest first.
std::vector<Feature*> ShownConstraints();

}  // namespace host
