#pragma once

#include <optional>

#include "annotation/Annotation.h"
#include "annotation/DimensionKinds.h"
#include "drafting/DimensionFactory.h"

// Which drafting type a dimension gets, and what it means as a semantic one.
class QORZEQDimensionTypes {
public:
  struct Semantic {
    QORZEQDimensionType type;
    QORZEQLinearDimensionSubType subtype;
  };

  // The first of the allowed types that the records can carry; without such a list, the expert's own choice.
  static std::optional<QORDrwDimType> Choose(QORIView* view, const QORListPtrQORAnnSelection& records,
                                             QORDrwDimMeasuringMode mode, const QORRawCollint* allowed);
  // The type itself, then those that can stand in for it.
  static QORRawCollint GetAuthorizedTypes(QORDrwDimType type);
  // Nothing for what has no semantic counterpart, such as the length of an edge.
  static std::optional<Semantic> ConvertDraftingDimTypeToSemanticDimType(QORDrwDimType type, int associativityKind);
  static std::optional<Semantic> SemanticTypeOf(QORIDrwDimDimension* dimension);

  // `QORDrwDimUndecided` for null.
  static QORDrwDimType GetDraftingDimensionType(QORIDrwDimDimension* dimension);
  // The dimension's connectors or sketch elements; none for null.
  static QORListValQORBaseUnknown_var ElementsOf(QORIDrwDimDimension* dimension);
  // Neutral for what is no connector.
  static QORAnnAssociativity AssociativityOf(QORBaseUnknown* element);
  // Of its first element: which diameter of a torus it measures, for example. 0 for null.
  static int AssociativityKindOf(QORIDrwDimDimension* dimension);
};
