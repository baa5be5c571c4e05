#pragma once

#include "drafting/SelectionRecord.h"
#include "geometry/Product.h"
#include "ttrs/TTRS.h"

// The selection record of a 3D dimension: it also knows the TTRS, the body and the product of the picked element.
QOR_HANDLE(QORZEQAnn3D2DSelection)
class QORZEQAnn3D2DSelection : public QORAnn3D2DSelection {
public:
  using QORAnn3D2DSelection::QORAnn3D2DSelection;
  explicit QORZEQAnn3D2DSelection(const QORAnn3D2DSelection& record) : QORAnn3D2DSelection(record) {}
  QORAnnSelection_var Copy() const override { return QORNew<QORZEQAnn3D2DSelection>(*this); }
  bool CanBeOneOfTwo() const override { return RoleOf(selectedElement_) != QORRolePattern; }

  // Each fails, and writes nothing, when the record holds none.
  HRESULT GetSelectedElement(QORITTRS** ttrs);
  HRESULT GetBody(QORBody** body);
  HRESULT GetProduct(QORIProduct** product);

  HRESULT SetSelectedElement(QORITTRS* ttrs);
  // Null leaves the base its body.
  HRESULT SetBody(QORBody* body);
  HRESULT SetProduct(QORIProduct* product);

private:
  QORITTRS_var selectedElement_;
  QORBody_var body_;
  QORIProduct_var product_;
};
