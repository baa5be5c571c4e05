/*
 * Keeps three optional references beside those of the base record, each set and read independently
 * of the others.
 */
#include "QORZEQAnn3D2DSelection.h"

#include "component/Registration.h"

HRESULT QORZEQAnn3D2DSelection::GetSelectedElement(QORITTRS** ttrs) {
  return selectedElement_ ? Give(ttrs, selectedElement_) : E_FAIL;
}

HRESULT QORZEQAnn3D2DSelection::GetBody(QORBody** body) { return body_ ? Give(body, body_) : E_FAIL; }

HRESULT QORZEQAnn3D2DSelection::GetProduct(QORIProduct** product) {
  return product_ ? Give(product, product_) : E_FAIL;
}

HRESULT QORZEQAnn3D2DSelection::SetSelectedElement(QORITTRS* ttrs) { return GiveValue(&selectedElement_, ttrs); }

HRESULT QORZEQAnn3D2DSelection::SetBody(QORBody* body) {
  // The body is held both by the base and here. After a null, GetBody fails although the base
  // keeps the former body.
  if (body) QORAnnAnnotable::SetBody(body);
  return GiveValue(&body_, body);
}

HRESULT QORZEQAnn3D2DSelection::SetProduct(QORIProduct* product) { return GiveValue(&product_, product); }

QOR_CLASS(QORZEQAnn3D2DSelection, QORAnn3D2DSelection)
