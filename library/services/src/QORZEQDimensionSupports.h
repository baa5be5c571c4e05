#pragma once

#include <optional>

#include "annotation/DimensionKinds.h"
#include "geometry/Geometry.h"
#include "geometry/ReferenceGeometry.h"
#include "ttrs/RGE.h"
#include "ttrs/TTRS.h"

// What dimensions need to know of a TTRS and its RGE. Whatever is null, or of another kind, has nothing to tell.
class QORZEQDimensionSupports {
public:
  struct Topology {
    QORCell_var cell;
    QORBody_var body;
    QORIBRepAccess_var access;  // may be empty
  };

  static QORIRGE_var GetRGEOfTTRSSupport(QORBaseUnknown* ttrs);
  // The first RGE of the TTRS or, of a composite, of its component at that place from 1.
  static QORIRGE_var GetSelectedRGEFromTTRS(QORITTRS* ttrs, int component);
  // What a dimension of the allowed types, which may be null, stands on: a chamfer face needs its two neighbours.
  static QORITTRS_var Completed(QORITTRS* ttrs, const QORRawCollint* allowedTypes);
  // Whether it lies on constructed geometry.
  static bool IsTTRSOnTTRSGeom(QORITTRS* ttrs);
  // 0 unless the user has said what the geometry is to count as.
  static int GetRespecifiedType(QORBaseUnknown* ttrs);

  static std::optional<QORMathGeometry> GeometryOf(QORITTRS* ttrs);
  static std::optional<QORMathGeometry> GeometryOf(QORIRGE* rge);
  static QORMathPoint OriginOf(const QORMathGeometry& geometry);
  static QORRGEGeometryServices Search(QORIRGE* rge, QORRGEGeometryServices::Type type);
  static std::optional<double> GetTorusMajorRadius(QORITTRS* ttrs);
  // The first face of the RGE, else its first edge, else its first vertex.
  static std::optional<Topology> KeepAccurateTopology(QORIRGE* rge);

  // Two equal holes have a distance; more of them, or their diameter, can only mean the size that all share.
  static bool MeansOneMember(QORITTRS* ttrs, QORZEQLinearDimensionSubType subtype);
  // That member; what means all is its own.
  static QORITTRS_var MeantBy(QORITTRS* ttrs, QORZEQLinearDimensionSubType subtype);
  // The width of a slot doesn't become the way from a wall of another one to the axis of its round end. With one wall
  // kept, the user may want that. What equal slots share doesn't become the way between two.
  static bool IsStillWidth(QORITTRS* former, QORITTRS* present);
  // Where the TTRS counts as picked. The point may be null; it is taken as it is for the only element of a dimension.
  static QORMathPoint2D CalculateSelectionPointOfTTRS(QORITTRS* ttrs, const QORMathPoint* point, bool isOnlyElement,
                                                      const QORMathPlane& plane, int contourCode);

  // Builds what the model is on the elements from `next` on, which it moves past those used. A pattern takes all that
  // are left, repeating the model's last component.
  static QORBaseUnknown_var CreateTTRSOrRGEWithPattern(const QORListValQORBaseUnknown_var& elements, int& next,
                                                       bool isPattern, QORBaseUnknown* model, QORITTRSFactory& factory);
};
