#pragma once

// From selection records to the drawing of a dimension.

#include "drafting/Dimension.h"
#include "drafting/SelectionRecord.h"

QOR_HANDLE(QORIProduct)
QOR_HANDLE(QORIView)

// Knows which types of dimension the picked elements can carry.
class QORAnnDecisionExpert {
public:
  // Nothing without a view, or when a record names no geometry.
  static std::optional<QORAnnDecisionExpert> sCreateInstance(QORIView* view, const QORListPtrQORAnnSelection& records);

  // Fails for an unknown mode.
  HRESULT SetMeasuringMode(int mode);
  // Empty when none fits. The default counts from 1.
  HRESULT GetTypeList(QORRawCollint& types, int& defaultIndex) const;

private:
  std::vector<QORDrwDimType> offered_;
  int mode_ = QORDrwDimAutomatic;
};

class QORDrwDimServices {
public:
  // A connector that lasts; it belongs to the dimension that is made with it. The product is the instance in which the
  // element was picked; constructed geometry lies in none.
  static HRESULT CreateConnectorFromSelection(const QORAnnSelection& record, const QORAnnAssociativity& associativity,
                                              QORIProduct* product, QORIView* view, bool onConstructedGeometry,
                                              bool resolutionInWorkObject, QORIDrwConnector** connector);
};

// A dimension on connectors, as the modeler takes it.
struct QORDimensionDefinition {
  struct Element {
    QORIDrwConnector_var connector;
    std::optional<QORMathPoint2D> point;
    QORAnnInfo info = QORAnnNotRead;
  };

  QORDrwDimType type = QORDrwDimUndecided;
  QORDimDefinition options;
  std::vector<Element> elements;
};

// Makes dimensions in one drafting view. Both operations fail, and make nothing, when the elements have no such size.
class QORDrwDimFactory {
public:
  explicit QORDrwDimFactory(QORBaseUnknown* view) : view_(view) {}

  HRESULT CreateDimension(const QORDimensionDefinition& definition, QORIDrwDimDimension** dimension) const;
  // Without connectors, as on the elements of a sketch.
  HRESULT CreateDimensionFromSelections(const QORListPtrQORAnnSelection& records, QORDrwDimType type,
                                        const QORDimDefinition& definition, QORIDrwDimDimension** dimension) const;

private:
  QORBaseUnknown_var view_;
};
