/*
 * Asks the drafting expert which dimension types a set of selection records can carry, and maps
 * drafting types to the semantic type and subtype they stand for. Whoever redraws a dimension
 * widens its type with `GetAuthorizedTypes` and passes that list to `Choose`, where its order
 * settles which fit wins. The way to semantics runs from a dimension through its elements to the
 * associativity of the first one, whose kind decides what a plain radius or diameter means. No
 * state is kept between calls.
 */
#include "QORZEQDimensionTypes.h"

std::optional<QORDrwDimType> QORZEQDimensionTypes::Choose(QORIView* view, const QORListPtrQORAnnSelection& records,
                                                          QORDrwDimMeasuringMode mode, const QORRawCollint* allowed) {
  auto expert = QORAnnDecisionExpert::sCreateInstance(view, records);
  QORRawCollint offered;
  int preferred = 1;
  // Modes beyond `QORDrwDimTrueDimension` reach the expert as automatic. An empty offer ends here
  // too, so the list has at least one entry below.
  if (!expert || FAILED(expert->SetMeasuringMode(mode > QORDrwDimTrueDimension ? QORDrwDimAutomatic : mode)) ||
      FAILED(expert->GetTypeList(offered, preferred)) || offered.Size() == 0)
    return std::nullopt;
  // Places count from 1. With three types offered, a preferred place of 0 or 4 falls back to the
  // first.
  if (!allowed)
    return static_cast<QORDrwDimType>(offered[preferred >= 1 && preferred <= offered.Size() ? preferred : 1]);
  // The caller's order wins over the expert's: allowed {distance, length} against offered {length,
  // distance} gives distance. An empty list allows nothing, unlike null.
  for (const int type : *allowed)
    if (offered.Locate(type)) return static_cast<QORDrwDimType>(type);
  return std::nullopt;
}

QORRawCollint QORZEQDimensionTypes::GetAuthorizedTypes(QORDrwDimType type) {
  const QORRawCollint groups[] = {
      {QORDrwDimDistance, QORDrwDimDistanceMin, QORDrwDimDistanceOffset},
      {QORDrwDimLength, QORDrwDimLengthCurvilinear, QORDrwDimLengthOfArc},
      {QORDrwDimRadius, QORDrwDimRadiusTangent, QORDrwDimRadiusCylinder, QORDrwDimRadiusEdge},
      {QORDrwDimDiameter, QORDrwDimDiameterTangent, QORDrwDimDiameterCylinder, QORDrwDimDiameterCone,
       QORDrwDimDiameterEdge}};
  QORRawCollint types{type};
  // The group brings the type in a second time, hence the removal of duplicates. A type in no
  // group, such as an angle, stays alone.
  for (const QORRawCollint& group : groups)
    if (group.Locate(type))
      for (const int member : group) types.Append(member);
  types.RemoveDuplicates();
  return types;
}

auto QORZEQDimensionTypes::ConvertDraftingDimTypeToSemanticDimType(QORDrwDimType type, int kind)
    -> std::optional<Semantic> {
  // Kinds 1 and 2 have no semantic counterpart, 4 and 5 give an associated dimension, and any
  // other kind, 0 included, a plain linear one.
  const auto byKind = [kind](QORZEQLinearDimensionSubType subtype) -> std::optional<Semantic> {
    if (kind == 1 || kind == 2) return std::nullopt;
    return Semantic{kind == 4 || kind == 5 ? QORZEQAssociatedLinearDimension : QORZEQLinearDimension, subtype};
  };
  switch (type) {
    case QORDrwDimDistance: return Semantic{QORZEQLinearDimension, QORZEQDistanceSubType};
    case QORDrwDimAngle: return Semantic{QORZEQAngularDimension, QORZEQDistanceSubType};
    case QORDrwDimRadius: return byKind(QORZEQRadiusSubType);
    case QORDrwDimRadiusTangent:
    case QORDrwDimRadiusCylinder: return Semantic{QORZEQLinearDimension, QORZEQRadiusSubType};
    case QORDrwDimDiameter: return byKind(QORZEQDiameterSubType);
    case QORDrwDimDiameterTangent:
    case QORDrwDimDiameterCylinder:
    case QORDrwDimDiameterCone: return Semantic{QORZEQLinearDimension, QORZEQDiameterSubType};
    default: return std::nullopt;
  }
}

auto QORZEQDimensionTypes::SemanticTypeOf(QORIDrwDimDimension* dimension) -> std::optional<Semantic> {
  // Null comes through as undecided with kind 0, which ends in the default case and yields
  // nothing.
  return ConvertDraftingDimTypeToSemanticDimType(GetDraftingDimensionType(dimension), AssociativityKindOf(dimension));
}

QORDrwDimType QORZEQDimensionTypes::GetDraftingDimensionType(QORIDrwDimDimension* dimension) {
  QORDrwDimType type = QORDrwDimUndecided;
  if (dimension) dimension->GetDimType(&type);
  return type;
}

QORListValQORBaseUnknown_var QORZEQDimensionTypes::ElementsOf(QORIDrwDimDimension* dimension) {
  QORListValQORBaseUnknown_var elements;
  if (const auto definition = Ask(dimension, &QORIDrwDimDimension::GetElementDefinition))
    definition->GetElements(&elements);
  return elements;
}

QORAnnAssociativity QORZEQDimensionTypes::AssociativityOf(QORBaseUnknown* element) {
  QORAnnAssociativity associativity;
  if (const QORIDrwConnector_var connector = element) connector->GetAssociativity(&associativity);
  return associativity;
}

int QORZEQDimensionTypes::AssociativityKindOf(QORIDrwDimDimension* dimension) {
  const QORListValQORBaseUnknown_var elements = ElementsOf(dimension);
  return elements.Size() ? AssociativityOf(elements[1]).kind : 0;
}
