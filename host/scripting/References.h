#pragma once

// Between the references of scripts and the geometry that they designate.

#include "scripting/Automation.h"

class QORISpecObject;

// Empty for what is no geometry of a part.
QORIAReference_var GetReferenceFromSpec(QORISpecObject* geometry);
// The geometry behind a reference or a selection object. Fails when it is gone.
HRESULT GetObjectFromReference(IUnknown* referenceOrObject, QORBaseUnknown_var& object);

enum QORScriptSelectionFilter { ScPlanarFace, ScBoundary };

class QORScriptSelectionSubElementServices {
public:
  enum Kind { SubElement = 0, WholeFeature = 1 };
  enum Mode { InPartInWork = 1, InProduct = 2, InInstance = 3 };

  static HRESULT sSpecTypeDetermination(QORIAReference* reference, int& kind);
  // The face, edge or vertex to select. E_INVALIDARG when the filter or the mode refuses it.
  static HRESULT sDetermineSelectionObject(QORIAReference* reference, QORScriptSelectionFilter filter, Mode mode,
                                           IUnknown** object);
};
