/*
 * Works out what a TTRS stands for when it is dimensioned: its RGE, its mathematical geometry, the
 * cell behind it, and the point at which the drafting side should take it. A TTRS is unfolded into
 * components, the first of which speaks for it where one RGE is enough. For patterns further rules
 * decide whether one member is measured or the whole, and whether a changed support still has the
 * same width. The last method rebuilds a TTRS from new elements after the structure of an existing
 * one.
 */
#include "QORZEQDimensionSupports.h"

#include <algorithm>

#include "QORZEQDimensionUIServices.h"
#include "component/Errors.h"
#include "constructed/ConstructedGeometry.h"
#include "drafting/Connector.h"
#include "services/ContextServices.h"
#include "ttrs/Respecification.h"

namespace {

// Further from an axis than the outline of most things.
constexpr double BesideAxis = 100;

template <class Object>
std::optional<QORMathGeometry> AskGeometry(Object* object) {
  QORMathGeometry geometry{QORRGEObject()};
  return object && SUCCEEDED(object->GetGeometry(&geometry)) ? std::optional(geometry) : std::nullopt;
}

// Tests a bit, so the code may carry others beside it. The comparisons elsewhere with 1, OnAxis
// and Neutral look at the whole number.
bool IsAlongMeasure(int contourCode) { return contourCode & QORZEQDimensionUIServices::AlongMeasure; }

QORMathVector OffsetDirection(const QORMathVector& axis, const QORMathPlane& plane, int contourCode) {
  // The cross product lies in the plane and square to the axis, but vanishes when the axis runs
  // along the normal; then the plane's first direction serves. With normal (0,0,1) and axis
  // (1,0,0) the side is (0,1,0), and code 1 turns it to (0,-1,0).
  const QORMathVector side = axis.IsParallel(plane.GetNormal()) ? plane.GetFirstDirection() : plane.GetNormal() ^ axis;
  return side.Normalized() * (contourCode == 1 ? -1 : 1);
}

// On the circle that runs through the middle of the tube.
QORMathPoint PointOnTorus(const QORMathLine& axis, double radius, const QORMathPoint* point, const QORMathPlane& plane,
                          int contourCode) {
  QORMathPoint picked = axis.GetOrigin();
  if (point) {
    const QORMathVector outward = *point - axis.Project(*point);
    // For an axis along z through the origin, radius 50 and point (3,4,7), outward is (3,4,0) with
    // length 5, and the result is (30,40,0). A point on the axis has no outward direction to
    // normalize, hence the tolerance.
    if (outward.Norm() >= QORFunctionEpsg()) return picked + outward.Normalized() * radius;
    picked = axis.GetPoint(radius);
  }
  return IsAlongMeasure(contourCode) ? picked
                                     : picked + OffsetDirection(axis.GetDirection(), plane, contourCode) * radius;
}

}  // namespace

QORIRGE_var QORZEQDimensionSupports::GetRGEOfTTRSSupport(QORBaseUnknown* ttrs) {
  const std::vector<QORBaseUnknown_var> components = ComponentsOf(ttrs);
  return components.empty() ? nullptr : components.front();
}

QORIRGE_var QORZEQDimensionSupports::GetSelectedRGEFromTTRS(QORITTRS* ttrs, int component) {
  if (!ttrs || !ttrs->IsComposite()) return GetRGEOfTTRSSupport(ttrs);
  const std::vector<QORBaseUnknown_var> members = ComponentsOf(ttrs);
  // Members are counted from 1: of three, 2 gives the second, while 0 and 4 give nothing. A TTRS
  // that isn't composite ignores the number.
  return component >= 1 && component <= std::ssize(members) ? GetRGEOfTTRSSupport(members[component - 1]) : nullptr;
}

QORITTRS_var QORZEQDimensionSupports::Completed(QORITTRS* ttrs, const QORRawCollint* allowedTypes) {
  const bool wantsChamfer = allowedTypes && allowedTypes->Locate(QORDrwDimChamfer);
  const auto context = wantsChamfer ? QORService<QORIZEQContextServices>() : nullptr;
  QORITTRS_var chamfer;
  // When no chamfer is wanted or none can be derived, the given TTRS comes back as it is.
  return context && SUCCEEDED(context->GetDerivedTTRS(ttrs, chamfer.Out())) ? chamfer : QORITTRS_var(ttrs);
}

bool QORZEQDimensionSupports::IsTTRSOnTTRSGeom(QORITTRS* ttrs) {
  return Is<QORITTRSGeometry>(Ask(GetRGEOfTTRSSupport(ttrs), &QORIRGE::GetGeometricElement));
}

int QORZEQDimensionSupports::GetRespecifiedType(QORBaseUnknown* ttrs) {
  // Stays 0 for a TTRS without respecification, which the caller can't tell from one whose mode is
  // 0.
  int mode = 0;
  if (const QORITTRSCanonicityRespec_var respecified = ttrs) respecified->GetMode(&mode);
  return mode;
}

std::optional<QORMathGeometry> QORZEQDimensionSupports::GeometryOf(QORITTRS* ttrs) { return AskGeometry(ttrs); }

std::optional<QORMathGeometry> QORZEQDimensionSupports::GeometryOf(QORIRGE* rge) { return AskGeometry(rge); }

QORMathPoint QORZEQDimensionSupports::OriginOf(const QORMathGeometry& geometry) {
  // The first form that can be filled wins, so a geometry with both a plane and a line gives the
  // plane's origin.
  if (QORMathPlane plane; SUCCEEDED(geometry.FillPlane(plane))) return plane.GetOrigin();
  if (QORMathLine line; SUCCEEDED(geometry.FillLine(line))) return line.GetOrigin();
  QORMathPoint point;
  geometry.FillPoint(point);
  return point;
}

QORRGEGeometryServices QORZEQDimensionSupports::Search(QORIRGE* rge, QORRGEGeometryServices::Type type) {
  QORRGEGeometryServices search;
  search.SetSearchedType(type);
  search.Search(rge);
  return search;
}

std::optional<double> QORZEQDimensionSupports::GetTorusMajorRadius(QORITTRS* ttrs) {
  const std::optional<Topology> topology = KeepAccurateTopology(GetRGEOfTTRSSupport(ttrs));
  const QORFace_var face = topology ? topology->cell : nullptr;
  const QORSurface_var surface = face ? face->GetSurface() : nullptr;
  QORTorus_var torus = surface;
  // A torus may be stored as a general surface. Its canonical form is computed only when the
  // direct cast has failed.
  if (surface && !torus) QORXHContext::Run([&] { torus = surface->ComputeCanonicalSurface(); });
  return torus ? std::optional(torus->GetMajorRadius()) : std::nullopt;
}

auto QORZEQDimensionSupports::KeepAccurateTopology(QORIRGE* rge) -> std::optional<Topology> {
  QORListValQORBaseUnknown_var cells, bodies;
  if (const QORIRGETopology_var topology = rge) topology->GetCells(cells, bodies);
  Topology best;
  // Cells and bodies are parallel lists counted from 1. The cell of highest dimension wins and the
  // first one keeps a tie: dimensions 1, 2, 2 give the second cell.
  for (int each = 1; each <= cells.Size(); ++each)
    if (const QORCell_var cell = cells[each]; cell && (!best.cell || cell->GetDimension() > best.cell->GetDimension()))
      best = {cell, bodies[each]};
  if (!best.body) return std::nullopt;
  QORXHContext::Run([&] { best.access = QORBRepDecodeCellInBody(best.cell, best.body); });
  return best;
}

QORMathPoint2D QORZEQDimensionSupports::CalculateSelectionPointOfTTRS(QORITTRS* ttrs, const QORMathPoint* point,
                                                                      bool isOnlyElement, const QORMathPlane& plane,
                                                                      int contourCode) {
  const std::optional<QORMathGeometry> geometry = GeometryOf(ttrs);
  if (!geometry) return {};
  QORMathLine axis;
  const bool hasAxis = SUCCEEDED(geometry->FillLine(axis));
  // Comes before the picked point is considered, because a pick on a torus has to be moved to the
  // circle through its tube. Without an axis the origin of space is used.
  if (const auto radius = GetTorusMajorRadius(ttrs))
    return plane.To2D(hasAxis ? PointOnTorus(axis, *radius, point, plane, contourCode) : QORMathO);
  // A pick counts as it is only when this is the sole element; otherwise the contour code decides
  // the place.
  if (point && isOnlyElement) return plane.To2D(*point);

  const bool staysOnAxis = IsAlongMeasure(contourCode) || contourCode == QORAnnAssociativity::OnAxis ||
                           contourCode == QORAnnAssociativity::Neutral;
  if (!hasAxis || staysOnAxis) return plane.To2D(OriginOf(*geometry));
  // Puts the point 100 to one side of the axis, so that its side tells which contour is meant.
  // With the plane normal to z and an axis along x, code 1 gives (0,-100,0) from the axis origin.
  return plane.To2D(axis.GetOrigin() + OffsetDirection(axis.GetDirection(), plane, contourCode) * BesideAxis);
}

bool QORZEQDimensionSupports::MeansOneMember(QORITTRS* ttrs, QORZEQLinearDimensionSubType subtype) {
  const int role = RoleOf(ttrs);
  if (role == QORRolePatternOfRelated || role == QORRolePatternOfOtherPinHoles) return true;
  const bool isRound =
      subtype == QORZEQDiameterSubType || subtype == QORZEQRadiusSubType || subtype == QORZEQThreadSubType;
  // Two parallel faces that form a feature of size are measured as a whole for a distance, but
  // three members, or any round subtype, mean one member.
  return role == QORRolePattern && (isRound || !IsFeatureOfSize(ttrs) || ComponentsOf(ttrs).size() > 2);
}

QORITTRS_var QORZEQDimensionSupports::MeantBy(QORITTRS* ttrs, QORZEQLinearDimensionSubType subtype) {
  // Expects a pattern to have at least one component.
  return MeansOneMember(ttrs, subtype) ? QORITTRS_var(ComponentsOf(ttrs).front()) : QORITTRS_var(ttrs);
}

bool QORZEQDimensionSupports::IsStillWidth(QORITTRS* former, QORITTRS* present) {
  const QORITTRS_var measuredThere = MeantBy(former, QORZEQDistanceSubType),
                     measured = MeantBy(present, QORZEQDistanceSubType);
  const bool isShared = RoleOf(former) == QORRolePatternOfRelated;
  // If one member of a related pattern was measured and that member is now itself a pattern, the
  // old width no longer has a counterpart.
  if (isShared && RoleOf(measured) == QORRolePattern && RoleOf(measuredThere) != QORRolePattern) return false;
  // Past this line the former support was a feature of size and the measured one no longer is.
  if (!IsFeatureOfSize(former) || IsFeatureOfSize(measured)) return true;
  const std::vector<QORBaseUnknown_var> before = ComponentsOf(former), now = ComponentsOf(present);
  // Looks for two neighbours of different class; finding none means that all are alike. Two planes
  // pass at once, while a plane and a cylinder need a component in common with the former support.
  const bool hasLikeEnds = std::ranges::adjacent_find(now, std::not_equal_to(), &ClassOf) == now.end();
  return !isShared && (hasLikeEnds || std::ranges::find_first_of(before, now) != before.end());
}

// Walks the model and the flat list of elements together. The position counts from 1 and is shared
// by the whole recursion: an RGE in the model uses up one element, a TTRS as many as its
// components need. After a failure it stays where it got to, so the caller can't simply try again
// with it.
QORBaseUnknown_var QORZEQDimensionSupports::CreateTTRSOrRGEWithPattern(const QORListValQORBaseUnknown_var& elements,
                                                                       int& next, bool isPattern, QORBaseUnknown* model,
                                                                       QORITTRSFactory& factory) {
  if (next > elements.Size()) return nullptr;
  if (!Is<QORITTRS>(model)) return Is<QORIRGE>(model) ? elements[next++] : nullptr;

  const std::vector<QORBaseUnknown_var> components = ComponentsOf(model);
  const int wanted = static_cast<int>(components.size());
  QORListValQORBaseUnknown_var rebuilt;
  while (wanted > 0 && (isPattern || rebuilt.Size() < wanted)) {
    // A pattern may grow beyond its model, and the last component then serves for the extra
    // members. Five elements on a model of two RGE use components 0, 1, 1, 1, 1.
    QORBaseUnknown* const like = components[std::min(rebuilt.Size(), wanted - 1)];
    const QORBaseUnknown_var component = CreateTTRSOrRGEWithPattern(elements, next, false, like, factory);
    // This is how a pattern's loop ends: once the elements are used up, the call returns nothing.
    if (!component) break;
    rebuilt.Append(component);
  }
  // A pattern whose model has several members may change in number but must keep at least two. In
  // other cases the count must match exactly, so a model of one member and three elements gives
  // nothing.
  const bool fits = isPattern && wanted > 1 ? rebuilt.Size() > 1 : rebuilt.Size() == wanted;
  QORITTRS_var ttrs;
  if (fits && (!isPattern || next >= elements.Size())) factory.CreateTTRS(rebuilt, ttrs.Out());
  return ttrs;
}
