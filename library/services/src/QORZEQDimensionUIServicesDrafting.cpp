// From selection records to the drawing of a dimension, and what a drawing tells of its elements.

#include "QORZEQAnn3D2DSelection.h"
#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionTypes.h"
#include "QORZEQDimensionUIServices.h"
#include "drafting/DimensionLook.h"
#include "geometry/Sketch.h"
#include "model/Attempt.h"

namespace {

// As many as `ContourCodes` has places.
constexpr int MostElements = 3;
constexpr int MostSketchElements = 2;

using Types = QORZEQDimensionTypes;

// Records of another class convert to null and drop out; the rest keep their order. Making
// connectors and drawing both filter this way, so that their counts can be compared and their
// places match.
QORListPtrQORAnnSelection OwnRecordsOf(const QORListPtrQORAnnSelection& records) {
  QORListPtrQORAnnSelection own;
  for (const QORZEQAnn3D2DSelection_var record : records)
    if (record) own.Append(record);
  return own;
}

QORIDrwDimDimension_var DrawOnConnectors(QORIView* view, const QORListPtrQORAnnSelection& records,
                                         const std::vector<QORBaseUnknown_var>& connectors, QORDrwDimType type,
                                         const QORDimDefinition& options) {
  // Record n takes connector n - 1, since the list counts from 1 and the vector from 0. The caller
  // must therefore pass equally many of both.
  QORDimensionDefinition definition{type, options};
  for (int each = 1; each <= records.Size(); ++each)
    definition.elements.push_back({connectors[each - 1], records[each]->Get2DPoint(), records[each]->GetInfo()});
  QORIDrwDimDimension_var dimension;
  QORDrwDimFactory(view).CreateDimension(definition, dimension.Out());
  return dimension;
}

// The records that have a body come along: without them a distance would turn into the length of one substitute.
QORIDrwDimDimension_var DrawOnSubstitutes(QORIView* view, const QORListPtrQORAnnSelection& records, QORDrwDimType type,
                                          const QORDimDefinition& definition) {
  // If every record has a body, substitutes are no answer to the missing connectors, and null
  // makes the caller fail.
  if (std::ranges::all_of(records, [](QORAnnSelection* record) { return record->GetBody(); })) return nullptr;
  // A cone has its angle by itself.
  const QORRawCollint asked{type};
  // Only a distance or an angle that the expert refuses on these records needs a second element. A
  // refused distance on a single record is then drawn as a length; on two records it stays a
  // distance.
  const bool needsTwo = (type == QORDrwDimDistance || type == QORDrwDimAngle) &&
                        !Types::Choose(view, records, definition.measuringMode, &asked);
  QORIDrwDimDimension_var dimension;
  QORDrwDimFactory(view).CreateDimensionFromSelections(
      records, needsTwo && records.Size() == 1 ? QORDrwDimLength : type, definition, dimension.Out());
  return dimension;
}

// What else a caller has put into the list stays.
void RemoveConnectors(const std::vector<QORBaseUnknown_var>& list) {
  // Entries that are no connectors convert to null and are skipped.
  for (const QORIDrwConnector_var connector : list)
    if (connector) LifeCycleObject_var(connector)->remove();
}

bool ShowsDiameterSymbol(QORIDrwDimDimension* dimension) {
  const QORIDrwDimTexts_var texts = TextsOf(dimension);
  QORUnicodeString before, after;
  // Only the text before the value is searched; without texts the answer is no.
  return texts && SUCCEEDED(texts->GetTextPair(&before, &after)) &&
         before.Utf8().find(QORIDrwDimTexts::DiameterSymbol) != std::string::npos;
}

// A distance on one axis ran between the two outlines of a cylinder: it was a diameter or a radius.
QORDrwDimType TypeLike(QORIDrwDimDimension* existing, int ttrsClass) {
  if (!existing) return QORDrwDimDistance;
  const QORDrwDimType type = Types::GetDraftingDimensionType(existing);
  // On a cylinder, a distance with the diameter symbol gives a diameter and one without it a
  // radius. Any other type, or any other class of TTRS, keeps the type of the existing drawing.
  if (type != QORDrwDimDistance || ttrsClass != QORClassCylindrical) return type;
  return ShowsDiameterSymbol(existing) ? QORDrwDimDiameter : QORDrwDimRadius;
}

// Overwrites these fields of the definition whether or not there is a drawing. For null they
// become state 0 and not cumulated, and the mode returned is automatic.
QORDrwDimMeasuringMode TakeOverOptions(QORIDrwDimDimension* existing, QORDimDefinition& definition) {
  int state = 0;
  if (existing) existing->GetExistingState(&state);
  const QORIDftDimCumulate_var cumulate = existing;
  definition.existingState = state;
  definition.cumulate = cumulate && SUCCEEDED(cumulate->GetState());
  definition.angleSector = 0;
  definition.directionAngle = 0;

  QORDrwDimMeasuringMode mode = QORDrwDimAutomatic;
  if (const auto measuring = Ask(existing, &QORIDrwDimDimension::GetMeasuringComponent))
    measuring->GetMeasuringMode(&mode, nullptr);
  return mode;
}

}  // namespace

HRESULT QORZEQDimensionUIServices::CreateConnectors(QORIView* view, const QORListPtrQORAnnSelection& records,
                                                    QORIUnknownList* connectors) const {
  if (!view || !connectors) return E_FAIL;
  while (SUCCEEDED(connectors->Remove(0))) continue;
  QORAttempt attempt;
  // Connectors are gathered here and enter the caller's list only once all are made, so a failure
  // midway leaves that list empty.
  std::vector<QORIDrwConnector_var> made;
  for (const QORZEQAnn3D2DSelection_var record : OwnRecordsOf(records)) {
    QORBody_var body;
    QORIProduct_var product;
    QORITTRS_var ttrs;
    // A record without body, product or TTRS gets no connector but isn't an error. Two records,
    // one of them without a body, give one connector, and that difference makes
    // `CreateDftDimension` draw on substitutes.
    if (FAILED(record->GetBody(body.Out())) || FAILED(record->GetProduct(product.Out())) ||
        FAILED(record->GetSelectedElement(ttrs.Out())))
      continue;
    QORAnnAssociativity associativity;
    record->GetAssociativity(associativity);
    if (FAILED(QORDrwDimServices::CreateConnectorFromSelection(*record, associativity, product, view,
                                                               QORZEQDimensionSupports::IsTTRSOnTTRSGeom(ttrs),
                                                               resolutionInWorkObject_, made.emplace_back().Out())))
      return E_FAIL;
  }
  for (unsigned place = 0; place < made.size(); ++place) connectors->Add(place, made[place]);
  return attempt.KeepIf(S_OK);
}

HRESULT QORZEQDimensionUIServices::CreateDftDimension(QORIView* view, const QORListPtrQORAnnSelection& records,
                                                      QORIUnknownList* connectorList, QORDrwDimType type,
                                                      const QORDimDefinition* definition,
                                                      QORIDrwDimDimension** dimension) {
  // Read before the arguments are checked, because the connectors are used up even when a check
  // fails.
  const std::vector<QORBaseUnknown_var> connectors = ItemsOf(connectorList);
  const QORListPtrQORAnnSelection own = OwnRecordsOf(records);
  // Fewer connectors than records means that some record has no geometry to connect to.
  const bool onConnectors = std::ssize(connectors) == own.Size();
  QORIDrwDimDimension_var drawn;
  // The limit applies to all records given, while the drawing uses only the own ones: three own
  // records and one of another class are refused.
  if (view && connectorList && definition && dimension && own.Size() > 0 && records.Size() <= MostElements)
    drawn = onConnectors ? DrawOnConnectors(view, own, connectors, type, *definition)
                         : DrawOnSubstitutes(view, own, type, *definition);
  // Connectors survive only as the elements of a drawing made on them. A drawing on substitutes
  // doesn't use them, so they go even when it succeeds.
  if (!drawn || !onConnectors) RemoveConnectors(connectors);
  return drawn ? Give(dimension, drawn) : E_FAIL;
}

HRESULT QORZEQDimensionUIServices::CreateAndSetDftDim(QORIView* view, const QORListPtrQORAnnSelection& records,
                                                      QORIUnknownList* connectors, QORDrwDimType type,
                                                      const QORDimDefinition* definition, QORIZEQ* annotation) {
  const QORIZEQDrawable_var drawable = annotation;
  QORIDrwDimDimension_var drawing;
  if (!drawable || FAILED(CreateDftDimension(view, records, connectors, type, definition, drawing.Out())))
    return E_FAIL;
  return drawable->SetRepresentation(QORIDftAnnotation_var(drawing));
}

HRESULT QORZEQDimensionUIServices::CreateDimensionOnSketchElementsWithoutZEQ(
    QORITTRS* ttrs, const QORListValQORBaseUnknown_var* elements, QORIView* view, const QORDimDefinition* definition,
    const QORRawCollint* allowedTypes, QORIDftAnnotation** drawing) {
  if (!ttrs || !elements || !view || !drawing || elements->Size() > MostSketchElements) return E_FAIL;
  QORListPtrQORAnnSelection records;
  for (QORBaseUnknown* element : *elements)
    records.Append(QORNew<QORAnn3D2DSelection>(view, element, nullptr, QORAnnNotRead));
  // Of the definition, only the measuring mode counts, and only for the choice of the type; the
  // drawing itself is made with default options. Without allowed types the expert's preference
  // decides.
  const auto type =
      Types::Choose(view, records, definition ? definition->measuringMode : QORDrwDimAutomatic, allowedTypes);
  QORIDrwDimDimension_var drawn;
  if (!type || FAILED(QORDrwDimFactory(view).CreateDimensionFromSelections(records, *type, {}, drawn.Out())))
    return E_FAIL;
  return Give(drawing, drawn);
}

HRESULT QORZEQDimensionUIServices::GetDimensionTypeToCreate(QORIDrwDimDimension* existing, QORIView* view,
                                                            QORZEQDimensionType type,
                                                            QORZEQLinearDimensionSubType subtype,
                                                            const QORListPtrQORAnnSelection& records,
                                                            QORDimDefinition& definition, QORDrwDimType* draftingType,
                                                            int ttrsClass) {
  if (!view || records.Size() == 0) return E_FAIL;
  const bool isRound = IsLinear(type) && (subtype == QORZEQDiameterSubType || subtype == QORZEQRadiusSubType);
  // A round size on two records is drawn as the distance between them; on one it is a true radius
  // or diameter. What isn't round follows the existing drawing.
  const QORDrwDimType wanted = !isRound                         ? TypeLike(existing, ttrsClass)
                               : records.Size() > 1             ? QORDrwDimDistance
                               : subtype == QORZEQRadiusSubType ? QORDrwDimRadius
                                                                : QORDrwDimDiameter;
  // The wanted type comes first and so wins if the expert offers it; otherwise a relative steps
  // in, such as `QORDrwDimRadiusEdge` for a radius.
  const QORRawCollint authorized = Types::GetAuthorizedTypes(wanted);
  // The mode of the existing drawing is tried first, then automatic. `TakeOverOptions` runs once,
  // while the list is built, so the definition is filled in even if no type fits. On success its
  // mode is the one that the chosen type was found with.
  for (const QORDrwDimMeasuringMode mode : {TakeOverOptions(existing, definition), QORDrwDimAutomatic}) {
    definition.measuringMode = mode;
    if (const auto chosen = Types::Choose(view, records, mode, &authorized)) return GiveValue(draftingType, *chosen);
  }
  return E_FAIL;
}

HRESULT QORZEQDimensionUIServices::GetAnnContour(QORIDrwDimDimension* dimension, ContourCodes& contour) {
  constexpr int Neutral = QORAnnAssociativity::Neutral;
  if (!Ask(dimension, &QORIDrwDimDimension::GetElementDefinition)) return E_FAIL;
  const QORListValQORBaseUnknown_var elements = Types::ElementsOf(dimension);
  // A dimension on fewer than two elements has no side to tell. Only the first code is set then;
  // the others stay as the caller left them.
  contour[0] = Neutral;
  if (elements.Size() < 2) return S_OK;
  for (int each = 0; each < elements.Size(); ++each) {
    const auto [code, kind, classification] = Types::AssociativityOf(elements[each + 1]);
    // A neutral classification leaves the code as it is, a side in the view. Otherwise the result
    // is marked as lying along the measure: a classification from 0 to below neutral replaces the
    // code, while a negative one with code 2 gives 0x42.
    const bool namesSide = classification >= 0 && classification < Neutral;
    contour.at(each) = classification == Neutral ? code : (namesSide ? classification : code) | AlongMeasure;
  }
  return S_OK;
}

HRESULT QORZEQDimensionUIServices::IsDimensionOnSketchElement(QORIZEQ* annotation, bool* onSketch) {
  const QORIDrwDimDimension_var dimension = annotation;
  if (!dimension || !onSketch) return E_FAIL;
  // One sketch element is enough. A dimension without elements succeeds too and leaves the flag
  // alone, so the caller must start it as false.
  for (QORBaseUnknown* element : Types::ElementsOf(dimension))
    if (Is<QORISketchElement>(element)) *onSketch = true;
  return S_OK;
}
