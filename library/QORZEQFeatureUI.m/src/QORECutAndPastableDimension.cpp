/*
 * Gives a pasted dimension its support, its set and its drawing, in that order, since each step
 * builds on the one before. Update goes through UpdateCopy of the base, which calls Paste where
 * the mode asks for it. Copied geometry supplies the supports through the map; otherwise they are
 * made from the selected destinations, after the pattern of the source. What fails ends in Refuse,
 * except that a drawing on copied geometry may be left incomplete.
 */
#include <algorithm>

#include "QORECutAndPastableAdapt.h"
#include "QOREZEQPowerCopiedDimension.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQLateTypes.h"
#include "QORZEQPasteError.h"
#include "annotation/Dimensions.h"
#include "component/Registration.h"
#include "constructed/ConstructedGeometry.h"
#include "drafting/Dimension.h"
#include "services/ContextServices.h"
#include "ttrs/CreationServices.h"

// A pasted dimension measures its new geometry in a new drawing, with the look and the limits of its source.
class QORECutAndPastableDimension : public QORECutAndPastableAdapt {
public:
  // The result is always 1; a paste that fails leaves by an error instead.
  int Update(Map& map, Destinations destinations) override {
    UpdateCopy(map, destinations);
    return 1;
  }

private:
  void Paste(Map& map, Destinations destinations, bool withGeometry) override {
    using PowerCopied = QOREZEQPowerCopiedDimension;
    ObjectCCP_EARLYSPEC::Update(map, destinations);
    // Items that were not copied along drop out of both lists.
    MapListToCopies("Elements", map);
    MapListToCopies("RelatedItems", map);
    // When a support has no like, a paste with geometry also falls back on the destinations.
    const bool keepsGeometry = withGeometry && ReplaceTTRSByCopies(map);
    if (!keepsGeometry && !RelinkTTRS(map, destinations)) Refuse(QORZEQPasteError::NoGeometryForDimension);
    if (!AppendToActiveSet()) Refuse(QORZEQPasteError::NoSetForDimension);
    // Needs the new support in place, as the origin is chosen among its components.
    CarryOriginOver(map.WasAssociatedTo(this));

    const QORITTRS_var former = QORZEQSupportOf(map.WasAssociatedTo(this));
    if (PowerCopied::CompleteDimension(QORIZEQ_var(this), former) != PowerCopied::Drawing::Sound) {
      // On destinations an unsound drawing is final and is refused. With copied geometry the
      // dimension is only marked as not completed, so that Complete can still be called on it in
      // the second pass.
      if (!keepsGeometry) Refuse(QORZEQPasteError::DimensionNotDrawn);
      QORIZEQPowerCopiedDimension_var(this)->SetCompleted(false);
    }
    // Parameters are renewed only for a dimension that now stands on other geometry than copies of
    // its own.
    if (!keepsGeometry) QORZEQDimensionUIServices::RenewGenerativeParameters(QORIZEQ_var(this));
    AttachToSet();
  }

  // Raise does not come back, so the code after a refusal can rely on what was tested.
  [[noreturn]] static void Refuse(const char* reason) { QORError::Raise(QORZEQPasteError(reason)); }

  // The new support is put together as the source's is. A chamfer is picked by its face alone, a curve by its edges.
  bool RelinkTTRS(const Map& map, Destinations destinations) {
    QORSO selection;
    BuildSelectionFromList(destinations, selection);
    QORBaseUnknown* const source = map.WasAssociatedTo(this);
    // With more than one destination, or none, a chamfer takes the general way below. An empty
    // result makes SetTTRS return false, and Paste then refuses.
    if (Is<QORIDftDimChamfer>(source) && selection.GetSize() == 1)
      return SetTTRS(ChamferOf(CreateSupport(selection, nullptr)));
    // Stays at distance for a source without the drawing interface, which is then handled like any
    // other dimension that isn't a curve.
    QORDrwDimType type = QORDrwDimDistance;
    if (const QORIDrwDimDimension_var drawing = source) drawing->GetDimType(&type);
    const bool isCurve = type == QORDrwDimLengthCurvilinear;
    return SetTTRS(isCurve ? CurveAlong(CreateSupport(selection, nullptr)) : CreateSupportLike(source, selection));
  }

  QORITTRS_var CreateSupport(const QORSO& selection, QORITTRS* model) {
    QORZEQDimensionUIServices services;
    services.SetReferenceProductContext(QOREZEQPowerCopiedDimension::GetRootProduct(this), nullptr);
    QORITTRS_var ttrs;
    services.CreateTTRSWithPattern(&selection, model, ttrs.Out());
    return ttrs;
  }

  // One surface, be it in halves, or several that are equal. What differs has no size in common.
  QORITTRS_var CreateSupportOfEqual(const QORSO& selection) {
    const QORITTRS_var ttrs = CreateSupport(selection, nullptr);
    // An empty support is passed on for SetTTRS to turn down. A single surface or an existing
    // pattern needs nothing more; any other combination has to become a pattern of its members.
    if (!ttrs || RoleOf(ttrs) == QORRoleSupport || RoleOf(ttrs) == QORRolePattern) return ttrs;
    const QORITTRS_var pattern = QORTTRSCreationServices(ttrs).CreatePatternOfMembers();
    if (!pattern || RoleOf(pattern) != QORRolePattern) Refuse(QORZEQPasteError::DimensionNotDrawn);
    return pattern;
  }

  // What all members of a pattern share, one more can have by itself.
  QORITTRS_var CreateSupportLike(QORBaseUnknown* source, const QORSO& selection) {
    const QORZEQLinearDimensionSubType subtype{QORZEQAttributes(source).GetInteger("LinearDimSubType")};
    const auto isOnOneSurface = [&](QORITTRS* ttrs) {
      return RoleOf(QORZEQDimensionSupports::MeantBy(ttrs, subtype)) == QORRoleSupport;
    };
    // The former support as a whole tells whether the source is on one surface; its member serves
    // as the model for a new support of any other kind.
    const QORITTRS_var former = QORZEQSupportOf(source), member = QORZEQDimensionSupports::MeantBy(former, subtype);
    // A single destination may itself be an annotation, and then its support is taken over.
    const QORITTRS_var ofAnnotation =
        selection.GetSize() == 1 ? QORZEQSupportOf(selection.PathAt(0)->GetLeaf()) : nullptr;
    // Both must be of one kind. A source on one surface, pasted on an annotation between two
    // elements, gets an empty support and is refused.
    if (ofAnnotation) return isOnOneSurface(ofAnnotation) == isOnOneSurface(former) ? ofAnnotation : nullptr;
    return isOnOneSurface(former) ? CreateSupportOfEqual(selection) : CreateSupport(selection, member);
  }

  static QORITTRS_var ChamferOf(QORITTRS* face) {
    QORITTRS_var chamfer;
    if (const auto context = QORService<QORIZEQContextServices>()) context->GetDerivedTTRS(face, chamfer.Out());
    return chamfer;
  }

  QORITTRS_var CurveAlong(QORITTRS* edges) {
    QORBaseUnknown_var curve;
    const auto factory = QORService<QORIXOVGeometryFactory>();
    // Edges that already have a feature serve as the support themselves, and so they do when there
    // is no factory.
    if (!factory || SUCCEEDED(factory->GetFeatureOfTTRS(edges, curve.Out()))) return edges;
    // The new curve goes into the active set, which is made here if there is none, before the
    // dimension is added to it.
    factory->CreateCurve(edges, GetActiveSet(), curve.Out());
    return OwnTTRSOf(curve);
  }

  // An oriented dimension starts at the same end as its source.
  void CarryOriginOver(QORBaseUnknown* source) {
    const QORBaseUnknown_var origin = QORZEQAttributes(source).GetObject("BasedTTRS");
    const auto former = ComponentsOf(QORZEQSupportOf(source)), present = ComponentsOf(QORZEQSupportOf(this));
    // The origin is carried over by its position. If the source stands on A and B with B as
    // origin, the place is 1 and the second component of the new support is taken. An origin not
    // found gives place 2, which a new support of two doesn't have, so the attribute is set to
    // null.
    const std::size_t place = std::ranges::find(former, origin) - former.begin();
    QORZEQAttributes(this).SetObject("BasedTTRS", origin && place < present.size() ? present[place] : nullptr);
  }
};

QOR_EXTENSION(QORECutAndPastableDimension, QOR_DIMENSIONS, QORICutAndPastable)
