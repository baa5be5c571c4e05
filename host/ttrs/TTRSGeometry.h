#pragma once

// Where a TTRS lies, in the coordinates of its set, whatever instances its elements stand in. Lost elements don't
// count.

#include <optional>
#include <vector>

#include "geometry/Body.h"
#include "math/Math.h"
#include "ttrs/PickData.h"

QOR_HANDLE(QORPathElement)

namespace host {

class Feature;
struct Shape;

// The shapes of all RGE of the TTRS, in order.
std::vector<Shape> ShapesOf(Feature& ttrs);
// The shapes that the TTRS has, or had before its geometry was lost.
std::vector<Shape> FormerShapesOf(Feature& ttrs);
// The shape that comes nearest to the point within its limits; null without shapes.
const Shape* NearestOf(const std::vector<Shape>& shapes, const QORMathPoint& point);
// Where the TTRS meets the plane, shape by shape; the first point is the place for a leader end. May be empty.
std::vector<QORMathPoint> PointsInPlane(Feature& ttrs, const QORMathPlane& plane);
// Whether the geometry of the TTRS is there at the point.
bool HoldsPoint(Feature& ttrs, const QORMathPoint& point);
// Whether the part really has a face there: where a slot is open, it has no end.
bool IsShownAt(Feature& ttrs, const QORMathPoint& point);
// The point of the geometry or, where that is cut away or covered, one where the view shows the geometry.
QORMathPoint OnMaterial(Feature& ttrs, const QORMathPoint& point, const QORMathPlane& view);
// Whether the geometry has material where the plane shows the point, and isn't only seen there.
bool ReachesPlane(Feature& ttrs, const QORMathPlane& plane, const QORMathPoint& point);
// Like `OnMaterial`, but not behind what stands before the geometry in its own part, either.
QORMathPoint InSight(Feature& ttrs, const QORMathPoint& point, const QORMathPlane& view);
// Where a new arrow ends: in sight past other parts, too, and clear of what stands beside the geometry.
QORMathPoint ClearInSight(Feature& ttrs, const QORMathPoint& point, const QORMathPlane& view);
// The same for an arrow that has ended at the point, on something else: the middle of the nearest face; of a round one,
// on the side where the view shows the point.
QORMathPoint MiddleInSight(Feature& ttrs, const QORMathPoint& point, const QORMathPlane& view);
// The point or, where it lies on the outline of a face, one well within the face: on the outline the arrow could be
// about the neighbouring side.
QORMathPoint WithinFace(Feature& ttrs, const QORMathPoint& point);
// The nearest of the places near the point where its shapes meet the plane.
std::optional<QORMathPoint> PointMetInPlane(Feature& ttrs, const QORMathPlane& plane, const QORMathPoint& near);
// The nearest place where a symbol in the plane can stand on the TTRS. Nothing where the surface is inclined to the
// plane.
std::optional<QORMathPoint> FootholdInPlane(Feature& ttrs, const QORMathPlane& plane, const QORMathPoint& near);
// Where the wall of a hole or pin faces the viewer, an arrow would end on no line, or seem to mean the axis. Instead of
// such a point: that on the outline of the wall. From before the axis, it is the right or upper one.
QORMathPoint BesideAxis(const Shape& shape, const QORMathPlane& plane, const QORMathPoint& point);
// For a point on the wall of a hole, slot or pocket that the shapes are: the one across. Nothing for any other.
std::optional<QORMathPoint> PointAcrossHole(const std::vector<Shape>& shapes, const QORMathPoint& point);
// For a point that lies on the shape.
QORPickData PickAt(const Shape& shape, const QORMathPoint& point);
// Pick data at the point of the geometry that is nearest to `near`; without one, in the middle of its first shape.
std::optional<QORPickData> PickDataOf(Feature& ttrs, const std::optional<QORMathPoint>& near = {});
// Across an edge there are two ways. The faces beside it tell which one leads away from the material.
QORMathVector OutwardAcross(const Shape& edge, const std::vector<Shape>& faces, const QORMathPoint& point,
                            const QORMathVector& sight);
// How a leader runs off an edge in the plane, so that the leader doesn't lie on the edge: of unit length.
QORMathVector2D WayOffEdge(const Shape& edge, const std::vector<Shape>& faces, const QORMathPoint& point,
                           const QORMathPlane& plane);
// How a leader runs off the edge of a TTRS on which the point lies; nothing when there is none.
std::optional<QORMathVector2D> WayOffEdge(Feature& ttrs, const QORMathPoint& point, const QORMathPlane& plane);
// The paths of its elements. The context chooses the instance for the TTRS of a part that is there several times.
std::vector<QORPathElement_var> PathsOf(Feature& ttrs, const QORPathElement* context = nullptr);

}  // namespace host
