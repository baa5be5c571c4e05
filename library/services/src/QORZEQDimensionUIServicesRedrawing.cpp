// A new drawing for a dimension whose support or view has changed.

#include "QORZEQAnn3D2DSelection.h"
#include "QORZEQAttributes.h"
#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionTypes.h"
#include "QORZEQDimensionUIServices.h"
#include "annotation/Dimensions.h"
#include "drafting/Dimension.h"
#include "model/Attempt.h"
#include "model/Document.h"
#include "services/TTRSServices.h"

namespace {

using ContourCodes = QORZEQDimensionUIServices::ContourCodes;

constexpr int Neutral = QORAnnAssociativity::Neutral;
constexpr int OuterOutline = 4;

// 0 for a dimension that isn't semantic.
template <class Code>
Code SemanticCodeOf(QORIZEQ* dimension, const char* attribute) {
  return static_cast<Code>(Is<QORIZEQAdvDim>(dimension) ? QORZEQAttributes(dimension).GetInteger(attribute) : 0);
}

// Sides 0, 1 and 4 are extremities, with or without AlongMeasure. Any other code, Neutral
// included, counts as another element.
QORAnnInfo InfoOf(int contourCode) {
  const int side = contourCode & ~QORZEQDimensionUIServices::AlongMeasure;
  return side == 0 || side == 1 || side == OuterOutline ? QORAnnExtremity : QORAnnOtherElement;
}

bool HasProduct(QORITTRS* ttrs) {
  const auto supports = QORService<QORIZEQTTRSServices>();
  QORIProduct_var product;
  return supports && SUCCEEDED(supports->GetProduct(ttrs, product.Out()));
}

}  // namespace

// None when one of them can't be made, or when there are more than a dimension has elements.
QORListPtrQORAnnSelection QORZEQDimensionUIServices::RecordsLikeThoseOf(QORIZEQ* dimension, QORITTRS* ttrs,
                                                                        QORZEQDimensionType type,
                                                                        QORZEQLinearDimensionSubType subtype,
                                                                        QORIView* view,
                                                                        const QORMathPlane& plane) const {
  // All three codes have a value before the present drawing is asked for its own.
  ContourCodes contour{Neutral, Neutral, Neutral};
  GetAnnContour(QORIDrwDimDimension_var(dimension), contour);
  const bool isRadiusOrDistance =
      IsLinear(type) && (subtype == QORZEQRadiusSubType || subtype == QORZEQDistanceSubType);
  // On a tab slot that doesn't come from a round slot, both elements are taken at their outer
  // outline, whatever the present drawing says.
  if (isRadiusOrDistance && type == QORZEQLinearDimension && !comesFromRoundSlot_ &&
      CanonicityOf(ttrs) == QORCanonicityCylindricalTabSlot)
    contour[0] = contour[1] = OuterOutline;
  // SubstituteCircle also keeps GetSelectedElementsFromTTRS from choosing a mode, as that only
  // replaces OnGeometry.
  int mode = isRadiusOrDistance && CanonicityOf(ttrs) == QORCanonicityFillet ? SubstituteCircle : OnGeometry;

  QORListValQORBaseUnknown_var elements;
  std::vector<QORMathPoint2D> points;
  const bool onPattern = Is<QORIZEQCompositeDimension>(dimension);
  // May exchange or overwrite the codes, so InfoOf reads them only after this call. If it fails,
  // the elements stay empty and so does the list of records.
  GetSelectedElementsFromTTRS(ttrs, onPattern, nullptr, plane, elements, points, mode, &contour);
  // There is one code for each of at most three elements, and a fourth point would index past the
  // end of the contour.
  if (points.size() > contour.size()) return QORListPtrQORAnnSelection();
  const bool isOnRing =
      QORZEQDimensionTypes::AssociativityKindOf(QORIDrwDimDimension_var(dimension)) == QORAnnAssociativity::RingOfTorus;
  QORListPtrQORAnnSelection records;
  for (int each = 0; each < elements.Size(); ++each) {
    QORZEQAnn3D2DSelection_var record;
    // The element list counts from 1, the points and codes from 0: the first round pairs
    // elements[1] with points[0] and contour[0].
    if (FAILED(CreateSelectionFromTTRS(elements[each + 1], 1, points[each], view, plane, InfoOf(contour[each]),
                                       record.Out(), mode)))
      return QORListPtrQORAnnSelection();
    record->SetOnRing(isOnRing);
    records.Append(record);
  }
  return records;
}

// Reads type and subtype from the dimension, makes selection records from its TTRS as it is now,
// and draws a new dimension on them. The new drawing is only handed out: attaching it is left to
// the caller.
HRESULT QORZEQDimensionUIServices::CreateDraftingDimensionWithNewTTRSAndView(QORIZEQ* dimension, QORIView* givenView,
                                                                             QORIDftAnnotation** drawing) {
  if (!dimension || !drawing) return E_FAIL;
  const auto type = SemanticCodeOf<QORZEQDimensionType>(dimension, "DimensionType");
  const auto subtype = SemanticCodeOf<QORZEQLinearDimensionSubType>(dimension, "LinearDimSubType");
  // This member steers both the choice of mode and the making of records, so it must be set before
  // RecordsLikeThoseOf runs.
  checkPQNGeometry_ = NeedsGeometryCheck(type);
  const QORIDrwDimDimension_var present = dimension;
  QORMathPlane plane;
  const QORIView_var view = ViewOrWorkingView(givenView, plane);
  QORITTRS_var ttrs;
  if (!present || !view || FAILED(GetTTRS(dimension, ttrs.Out())) || !HasProduct(ttrs)) return E_FAIL;
  // The drawing is made in the view, so the view has to belong to the same document as the
  // dimension.
  if (QORDocument::Of(view) != QORDocument::Of(dimension)) return E_FAIL;

  QORAttempt attempt;
  const QORListPtrQORAnnSelection records = RecordsLikeThoseOf(dimension, ttrs, type, subtype, view, plane);
  const auto connectors = QORNew<QORIUnknownListImpl>();
  QORDimDefinition definition;
  QORDrwDimType draftingType;
  QORIDrwDimDimension_var drawn;
  // The order matters: the first call fills in the drafting type and the definition, the second
  // the connectors, and the third needs them all. The first failure skips the rest.
  if (FAILED(
          GetDimensionTypeToCreate(present, view, type, subtype, records, definition, &draftingType, ClassOf(ttrs))) ||
      FAILED(CreateConnectors(view, records, connectors)) ||
      FAILED(CreateDftDimension(view, records, connectors, draftingType, &definition, drawn.Out())))
    return E_FAIL;
  const bool semantic = type != QORZEQUndefinedDimension;
  // The representation is still the former one here, so its properties can be carried over to the
  // new drawing.
  CopyDraftingDimensionProperties(Ask(dimension, &QORIZEQDrawable::GetRepresentation), semantic,
                                  QORIDftAnnotation_var(drawn), semantic, true);
  return attempt.KeepIf(Give(drawing, drawn));
}

HRESULT QORZEQDimensionUIServices::ReplaceDraftingDimensionWithNewTTRS(QORIZEQ* dimension, bool deleteOld) {
  // Must be fetched before SetRepresentation, after which the dimension would answer with the new
  // drawing.
  const QORIDftAnnotation_var former = Ask(dimension, &QORIZEQDrawable::GetRepresentation);
  const QORIView_var view = Ask(Ask(dimension, &QORIZEQDrawable::GetView), &QORIZEQView::GetDraftingView);
  if (!former || !view) return E_FAIL;
  // Encloses the attempt made inside the creation, so that drawing and attaching are kept together
  // or not at all.
  QORAttempt attempt;
  QORIDftAnnotation_var drawing;
  if (FAILED(CreateDraftingDimensionWithNewTTRSAndView(dimension, view, drawing.Out())) ||
      FAILED(QORIZEQDrawable_var(dimension)->SetRepresentation(drawing)))
    return E_FAIL;
  // The former drawing goes only once the new one is in place, so a failure above never deletes
  // it.
  if (deleteOld) DeleteDimension(former);
  return attempt.KeepIf(S_OK);
}

// Compares the chosen elements pair by pair and in order, each by the RGE of its first component.
// Lists of different length, such as two elements against three, are never the same.
bool QORZEQDimensionUIServices::HaveSameGeometryForDftDimCreation(QORITTRS* first, QORITTRS* second,
                                                                  bool onPattern) const {
  const auto haveSameRGE = [](const QORITTRS_var& a, const QORITTRS_var& b) {
    const QORIRGE_var rge = QORZEQDimensionSupports::GetSelectedRGEFromTTRS(a, 1);
    // Lost geometry is like nothing else, not even itself.
    return Ask(rge, &QORIRGE::GetGeometricElement) && rge == QORZEQDimensionSupports::GetSelectedRGEFromTTRS(b, 1);
  };
  QORITTRS_var ofFirst, ofSecond;
  const std::vector<QORBaseUnknown_var> a = GetSelectedTTRSsFromTTRS(first, onPattern, ofFirst.Out());
  const std::vector<QORBaseUnknown_var> b = GetSelectedTTRSsFromTTRS(second, onPattern, ofSecond.Out());
  // Two patterns without members would both give empty lists, which compare as equal. Requiring
  // both choices rules that out.
  return ofFirst && ofSecond && std::ranges::equal(a, b, haveSameRGE);
}
