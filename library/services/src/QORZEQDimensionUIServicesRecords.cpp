// From a TTRS to the elements that a dimension measures, and from each of them to a selection record.

#include "QORZEQAnn3D2DSelection.h"

#include <span>
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionTypes.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQSubstituteSketch.h"
#include "command/Editor.h"
#include "constructed/ConstructedGeometry.h"
#include "model/Attempt.h"
#include "services/ContextServices.h"
#include "services/TTRSAgent.h"
#include "ttrs/Respecification.h"

namespace {

using Supports = QORZEQDimensionSupports;
using ContourCodes = QORZEQDimensionUIServices::ContourCodes;
using Search = QORRGEGeometryServices;

// A contour code is a side number to which this bit may be added. The bit asks for points far
// outside the elements, and it has to be masked off before the side is compared.
constexpr int AlongMeasure = QORZEQDimensionUIServices::AlongMeasure;
// Two neighbouring selection points nearer than this count as one, and the later is shifted by
// this much in both coordinates, which puts coincident points about 0.14 apart.
constexpr double LeastGap = 0.1;
// A factor on the distance between the two points, not a length: points 10 apart are moved by
// 1000.
constexpr double FarBeyond = 100;
constexpr int DimensionPickMode = 1;

int SideOf(int contourCode) { return contourCode & ~AlongMeasure; }

// A side on an element that has no outline belongs to the other one: the drawing had them in the other order.
void MatchOrder(ContourCodes& contour, std::span<const QORBaseUnknown_var> pair) {
  // An element counts as misplaced when it is an advanced TTRS that is no feature of size while
  // its code still names a side. The pair must hold two elements, which the caller makes sure of.
  const auto isMisplaced = [&](int each) {
    return Is<QORITTRSAdvanced>(pair[each]) && !IsFeatureOfSize(pair[each]) &&
           SideOf(contour[each]) != QORAnnAssociativity::Neutral;
  };
  // One misplaced element is enough, since the codes of a pair can only be exchanged together.
  if (!isMisplaced(0) && !isMisplaced(1)) return;
  std::swap(contour[0], contour[1]);
  // Sides 0 and 1 are relative to the direction from the first element to the second, and the
  // exchange turns that direction round. So 0 becomes 1 and 1 becomes 0, while AlongMeasure, other
  // sides and the third code stay as they are.
  for (int& code : std::span(contour).first(2))
    if (SideOf(code) < 2) code ^= 1;
}

// Of the pin or hole whose two sides, or of the slot whose two ends, the elements are.
std::optional<double> RadiusOfOutlines(QORITTRS* whole, const QORListValQORBaseUnknown_var& elements) {
  const int canonicity = CanonicityOf(whole);
  // The list counts what earlier calls added as well, so a lone cylinder qualifies once it has
  // been appended a second time. A radius therefore also guarantees that there are two points.
  if (elements.Size() != 2) return std::nullopt;
  if (canonicity != QORCanonicityCylindricalTabSlot && canonicity != QORCanonicityCylindricalPinHole)
    return std::nullopt;
  // The list counts from 1, so this is its first element. Its radius serves for both sides, and
  // anything but a cylinder gives none, which leaves points and codes untouched.
  const Search search = Supports::Search(Supports::GetRGEOfTTRSSupport(elements[1]), Search::Cylinder);
  return search.GetFoundType() == Search::Cylinder ? std::optional(search.GetRadius()) : std::nullopt;
}

// Moves each point away from the other by the radius, so that their distance grows by twice the
// radius. With radius 2, (0, 0) and (10, 0) become (-2, 0) and (12, 0).
void PushApart(QORMathPoint2D& first, QORMathPoint2D& second, double radius) {
  const QORMathVector2D joining = second - first;
  // Coincident points have no direction to normalize, so they part along the first axis: two
  // points at (5, 5) with radius 3 become (2, 5) and (8, 5).
  const QORMathVector2D push = (joining.Norm() > QORFunctionEpsg() ? joining.Normalized() : QORMathVector2D(1, 0));
  first = first - push * radius;
  second = second + push * radius;
}

void TakeOppositeOutlines(ContourCodes& contour) {
  // A dimension that holds on to an axis keeps both its codes. The comparison is with the whole
  // code, without masking AlongMeasure.
  if (contour[0] == QORAnnAssociativity::OnAxis || contour[1] == QORAnnAssociativity::OnAxis) return;
  // Overwriting the codes also drops AlongMeasure, so MoveToSides leaves the points of such a pair
  // where they are.
  contour[0] = 0;
  contour[1] = 1;
}

void MoveToSides(std::span<QORMathPoint2D> pair, const ContourCodes& contour) {
  // The flag on either code is enough to move both points, provided that each has side 0 or 1.
  if (!((contour[0] | contour[1]) & AlongMeasure)) return;
  // Taken before the loop, because the loop changes the points it is derived from. With (0, 0) and
  // (10, 0) it is (1000, 0): side 0 on the first gives (-1000, 0), side 1 on the second gives
  // (1010, 0).
  const QORMathVector2D beyond = (pair[1] - pair[0]) * FarBeyond;
  for (const int each : {0, 1})
    if (const int side = SideOf(contour[each]); side < 2) pair[each] = pair[each] + (side == 0 ? -beyond : beyond);
}

int SelectionModeFor(QORBaseUnknown* element, bool isOnlyElement) {
  // CreateSelectionFromTTRS draws a respecified element by its own path, so no substitute is asked
  // for here.
  if (Supports::GetRespecifiedType(element)) return QORZEQDimensionUIServices::OnGeometry;
  const int found = Supports::Search(Supports::GetRGEOfTTRSSupport(element), Search::Wireframe).GetFoundType();
  if (found == Search::Nothing) return QORZEQDimensionUIServices::OnGeometry;
  // A cylinder that is measured alone gets an axis-like substitute. As one of several elements it
  // gets the plain one.
  const bool axisLike = isOnlyElement && found == Search::Cylinder;
  return QORZEQDimensionUIServices::Substitute | (axisLike ? QORZEQDimensionUIServices::AxisLike : 0);
}

// A substitute is only what the dimension is drawn on: it measures, and follows, what that stands for.
QORZEQAnn3D2DSelection_var RecordOn(QORBaseUnknown* selected, QORBaseUnknown* measured, QORIView* view,
                                    const QORMathPoint2D& point, QORAnnInfo info) {
  // Lets callers pass on the result of a drawing call unchecked: nothing drawn means no record.
  if (!selected) return nullptr;
  const auto record = QORNew<QORZEQAnn3D2DSelection>(view, selected, &point, info);
  record->SetMeasuredElement(measured);
  return record;
}

QORZEQAnn3D2DSelection_var CreateSelectionFromRespecifiedTTRS(QORITTRS* ttrs, QORIView* view, const QORMathPlane& plane,
                                                              const QORMathPoint2D& point, QORAnnInfo info) {
  // A null result isn't an error here: it sends CreateSelectionFromTTRS on to the geometry itself.
  if (!Is<QORITTRSCanonicityRespec>(ttrs)) return nullptr;
  const QORZEQSubstituteSketch sketch(view, plane);
  // With a respecified type the TTRS itself is what is measured. Otherwise the sketch draws what
  // was inserted, and the record measures the geometric element of the RGE.
  if (Supports::GetRespecifiedType(ttrs)) return RecordOn(sketch.DrawRespecified(ttrs), ttrs, view, point, info);
  const QORBaseUnknown_var element = Ask(Supports::GetRGEOfTTRSSupport(ttrs), &QORIRGE::GetGeometricElement);
  return RecordOn(sketch.DrawInserted(ttrs), element, view, point, info);
}

// What the record is built on, and its body.
std::pair<QORBaseUnknown_var, QORBody_var> CarrierOf(QORIRGE* rge, QORBaseUnknown* element) {
  // The element is tried first, then the feature it points to. Either way the record is built on
  // the element, and only the body comes from whichever of the two is TTRS geometry.
  for (const QORBaseUnknown_var& each : {QORBaseUnknown_var(element), {QORCntrUtilities::GetPointedSpecFeat(element)}})
    if (Is<QORITTRSGeometry>(each)) return {element, each};
  const auto topology = Supports::KeepAccurateTopology(rge);
  // The empty pair has no body, and by that CreateSelectionFromGeometry knows that it can't make a
  // record.
  if (!topology) return {};
  return {topology->access ? QORBaseUnknown_var(topology->access) : QORBaseUnknown_var(topology->cell), topology->body};
}

}  // namespace

HRESULT QORZEQDimensionUIServices::GetTTRS(QORIZEQ* annotation, QORITTRS** ttrs) {
  const QORITTRS_var main = QORZEQSupportOf(annotation);
  if (!main) return E_FAIL;
  // A chamfer that goes on over further faces: its first component holds the three that are measured.
  if (QORZEQDimensionTypes::GetDraftingDimensionType(QORIDrwDimDimension_var(annotation)) == QORDrwDimChamfer) {
    const std::vector<QORBaseUnknown_var> components = ComponentsOf(main);
    // If the first component is missing or isn't itself composite, the chamfer is an ordinary one
    // and its main TTRS is handed out below.
    const QORITTRS_var first = components.empty() ? nullptr : components.front();
    if (first && first->IsComposite()) return Give(ttrs, first);
  }
  return Give(ttrs, main);
}

// Chooses the TTRS that stands for the whole and opens it by one level: a composite gives its
// components, anything else gives itself as a list of one.
std::vector<QORBaseUnknown_var> QORZEQDimensionUIServices::GetSelectedTTRSsFromTTRS(QORITTRS* ttrs, bool onPattern,
                                                                                    QORITTRS** chosen) const {
  QORITTRS_var whole = ttrs;
  if (onPattern) {
    const std::vector<QORBaseUnknown_var> members = ComponentsOf(ttrs);
    // One member stands for the whole pattern, the last or the first as the flag says. A pattern
    // without members gives a null choice and an empty list, which GetSelectedElementsFromTTRS
    // reports as a failure.
    whole = members.empty() ? nullptr : selectLastTTRSForPattern_ ? members.back() : members.front();
  }
  Give(chosen, whole);
  if (!whole) return {};
  return whole->IsComposite() ? ComponentsOf(whole) : std::vector<QORBaseUnknown_var>{whole};
}

// Appends to the elements and keeps the points in step, so that points[i] belongs to elements[i +
// 1]. The contour is corrected in place, and callers must read their codes from it afterwards. On
// failure nothing has been appended.
HRESULT QORZEQDimensionUIServices::GetSelectedElementsFromTTRS(QORITTRS* ttrs, bool onPattern,
                                                               const QORMathPoint* position, const QORMathPlane& plane,
                                                               QORListValQORBaseUnknown_var& elements,
                                                               std::vector<QORMathPoint2D>& points, int& selectionMode,
                                                               ContourCodes* contour) const {
  QORITTRS_var whole;
  const std::vector<QORBaseUnknown_var> added = GetSelectedTTRSsFromTTRS(ttrs, onPattern, whole.Out());
  if (!whole) return E_FAIL;
  const std::size_t first = elements.Size();
  for (const QORBaseUnknown_var& element : added) elements.Append(element);
  // Counts the whole list after appending, so an element added to an earlier one is never the only
  // one.
  const bool isOnlyElement = elements.Size() == 1;
  const bool hasSides = contour && added.size() == 2;
  const std::optional<double> radius = RadiusOfOutlines(whole, elements);
  // The codes must be final before the loop below, because each selection point is calculated from
  // its code.
  if (hasSides) MatchOrder(*contour, added);
  if (contour && radius) TakeOppositeOutlines(*contour);

  // Keeps one point for each element that was there before, so the new points line up with the new
  // elements.
  points.resize(first);
  int code = QORAnnAssociativity::OnAxis;
  for (std::size_t each = 0; each < added.size(); ++each) {
    // Elements beyond the end of the contour reuse the last code read. Without a contour, all of
    // them take OnAxis.
    if (contour && each < contour->size()) code = (*contour)[each];
    points.push_back(
        Supports::CalculateSelectionPointOfTTRS(QORITTRS_var(added[each]), position, isOnlyElement, plane, code));
    // Only a mode that is still OnGeometry is replaced: the first element that needs a substitute
    // decides for all, and a mode the caller asked for stays.
    if (checkPQNGeometry_ && selectionMode == OnGeometry) selectionMode = SelectionModeFor(added[each], isOnlyElement);
  }
  // Without codes to tell the sides apart, the two outlines are told apart by moving the points.
  if (radius && !contour) PushApart(points[0], points[1], *radius);
  // Starts at the first new point that has a predecessor, since the point at index 0 has nothing
  // to be compared with.
  for (std::size_t each = std::max<std::size_t>(first, 1); each < points.size(); ++each)
    if (points[each].DistanceTo(points[each - 1]) < LeastGap)
      points[each] = points[each] + QORMathVector2D(LeastGap, LeastGap);
  // Comes after the gap is made, because coincident points would give no direction to move in.
  if (hasSides) MoveToSides(std::span(points).subspan(first), *contour);
  return S_OK;
}

// Adds each cylinder to the list again, so that one pin or hole offers two elements to measure
// between. The null contour makes GetSelectedElementsFromTTRS push the two points out to opposite
// sides.
HRESULT QORZEQDimensionUIServices::DuplicateSelectedElementsForPQNGeometry(const QORMathPoint* position,
                                                                           const QORMathPlane& plane,
                                                                           QORListValQORBaseUnknown_var& elements,
                                                                           std::vector<QORMathPoint2D>& points,
                                                                           int& selectionMode) const {
  // Stays a failure when no element is a cylinder that can be duplicated, which tells the caller
  // that the lists are unchanged.
  HRESULT result = E_FAIL;
  // Runs over a copy, because the call in the loop appends to the list and the loop would
  // otherwise meet its own additions.
  for (const QORITTRS_var element : QORListValQORBaseUnknown_var(elements)) {
    const Search search = Supports::Search(Supports::GetRGEOfTTRSSupport(element), Search::Cylinder);
    if (Supports::GetRespecifiedType(element) || search.GetFoundType() != Search::Cylinder) continue;
    result = GetSelectedElementsFromTTRS(element, false, position, plane, elements, points, selectionMode, nullptr);
    if (FAILED(result)) break;
  }
  return result;
}

HRESULT QORZEQDimensionUIServices::CreateSelectionFromTTRS(QORBaseUnknown* object, int component,
                                                           const QORMathPoint2D& point, QORIView* view,
                                                           const QORMathPlane& plane, QORAnnInfo info,
                                                           QORZEQAnn3D2DSelection** record, int selectionMode) const {
  const QORITTRS_var ttrs = object;
  if (!ttrs || !record) return Give(record, nullptr);
  QORIView_var inView = view;
  if (!inView) FindWorkingView(inView.Out());
  // Respecified and inserted elements come first. Only when they give no record is the geometry of
  // the chosen component tried.
  auto made = checkPQNGeometry_ ? CreateSelectionFromRespecifiedTTRS(ttrs, inView, plane, point, info) : nullptr;
  // What was declared by numbers is never what its geometry is, not even where the view can't show it.
  if (!made && !(checkPQNGeometry_ && Supports::GetRespecifiedType(ttrs) == QORITTRSCanonicityRespec::ByMathematics))
    made = CreateSelectionFromGeometry(Supports::GetSelectedRGEFromTTRS(ttrs, component), inView, plane, point, info,
                                       selectionMode);
  // The record now knows three things: what it is drawn on, what it measures, and the TTRS it was
  // asked for.
  if (made) made->SetSelectedElement(ttrs);
  return Give(record, made);
}

QORZEQAnn3D2DSelection_var QORZEQDimensionUIServices::CreateSelectionFromGeometry(QORIRGE* rge, QORIView* view,
                                                                                  const QORMathPlane& plane,
                                                                                  const QORMathPoint2D& point,
                                                                                  QORAnnInfo info, int mode) const {
  const QORBaseUnknown_var element = Ask(rge, &QORIRGE::GetGeometricElement);
  if (!element) return nullptr;
  // The mode can ask for a substitute, and projected PQN geometry needs one whatever the mode
  // says.
  const bool needsSubstitute = (mode & (Substitute | SubstituteCircle)) ||
                               (checkPQNGeometry_ && Supports::Search(rge, Search::Wireframe).IsProjectedPQNGeometry());
  // When no mark can be drawn, control goes on to a record on the geometry itself.
  if (needsSubstitute)
    if (const auto mark = QORZEQSubstituteSketch(view, plane).DrawMark(rge, point, mode))
      return RecordOn(mark, element, view, point, info);

  const auto [carrier, body] = CarrierOf(rge, element);
  if (!body) return nullptr;
  const QORZEQAnn3D2DSelection_var record = RecordOn(carrier, element, view, point, info);
  // Unlike a record on a substitute, this one also carries the body, the product and the product's
  // placement.
  record->SetBody(body);
  QORIProduct_var product;
  QORMathTransformation placement;
  GetProductOfGeometry(rge, product.Out(), &placement);
  record->SetProduct(product);
  record->SetAssemblyTransfo(placement);
  return record;
}

HRESULT QORZEQDimensionUIServices::CreateTTRSWithPattern(const QORSO* selection, QORITTRS* pattern,
                                                         QORITTRS** ttrs) const {
  if (!selection || !ttrs) return E_FAIL;
  const auto agent = QORNew<QORZEQTTRSAgent>(DimensionPickMode, referenceProduct_);
  // Without a pattern the agent makes one TTRS of the whole selection, and no attempt is needed.
  if (!pattern) return agent->GetTTRS(selection, ttrs);

  QORAttempt attempt;
  QORListValQORBaseUnknown_var elements;
  for (int each = 0; each < selection->GetSize(); ++each) {
    // Each element is handed over alone, so that it gets a TTRS of its own instead of one shared
    // with the others. Their components are gathered in the order of the selection.
    QORSO alone;
    alone.AddElement((*selection)[each]);
    QORITTRS_var ofElement;
    agent->GetTTRS(&alone, ofElement.Out());
    for (const QORBaseUnknown_var& component : ComponentsOf(ofElement)) elements.Append(component);
  }
  const auto context = QORService<QORIZEQContextServices>();
  QORITTRSFactory_var factory;
  if (!context || FAILED(context->GetTTRSFactory(QORFrmEditor::GetCurrentEditor(), nullptr, factory.Out())))
    return E_FAIL;
  int next = 1;
  // The only place that asks for the attempt to be kept, so an early return above leaves it
  // unkept.
  return attempt.KeepIf(Give(ttrs, Supports::CreateTTRSOrRGEWithPattern(elements, next, true, pattern, *factory)));
}
