#include "services/Membership.h"

#include <algorithm>

#include "annotation/CaptureContents.h"
#include "annotation/Datums.h"
#include "annotation/Labels.h"
#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/TextStore.h"
#include "parameters/ParameterStore.h"
#include "ttrs/TTRSGeometry.h"

namespace host {

class Membership : public QORIZEQRegistration {
public:
  HRESULT Attach(QORIZEQ* object) override {
    Feature* annotation = Feature::Of(object);
    if (!annotation || !annotation->Father()) return E_FAIL;
    annotation->Set(zeq::Instance, static_cast<int>(annotation->Number()));
    if (annotation->Is(zeq::DatumType)) KeepLabelUnique(*annotation);
    if (annotation->Is(zeq::TargetType)) JoinDatum(*annotation);
    if (annotation->Is(zeq::ReferenceFrameType)) FindMissingDatums(*annotation);
    StandAsSourceDid(*annotation);
    annotation->Set(zeq::TemporaryLink, nullptr);
    annotation->Set(zeq::Hidden, false);
    annotation->Set(zeq::Permissions, zeq::Permissions.Default());
    if (!annotation->Is(zeq::ReferenceFrameType)) zeq::JoinOpenCaptures(*annotation);
    annotation->Announce(Change::Created);
    return S_OK;
  }

  HRESULT Detach(QORIZEQ* object) override {
    const Feature* master = Feature::Of(object);
    if (!master) return E_FAIL;
    for (Feature* link : master->PointedAtBy(LinkTarget)) FallBackOnGeometry(*link);
    return S_OK;
  }

private:
  // Tolerances that name its label would no longer say which datum they mean.
  static void KeepLabelUnique(Feature& datum) {
    const Feature& set = *datum.Father();
    const QORUnicodeString label = zeq::LabelOf(datum);
    if (std::ranges::any_of(zeq::AllDatumsLabelled(set, label), [&](Feature* each) { return each != &datum; }))
      SetText(datum, zeq::LabelBloc, zeq::FreeDatumLabel(set, nullptr, "A"));
  }

  // It rests on the support of its datum too, and gets its number from its place among the datum's targets.
  static void JoinDatum(Feature& target) {
    Feature* datum = zeq::DatumOfTarget(target);
    if (!datum || !target.PointedAtBy(zeq::Targets).empty()) return;
    datum->Append(zeq::Targets, &target);
    Feature* support = zeq::MainSupportOf(*datum);
    if (support && support->Document() == target.Document() &&
        !std::ranges::count(target.Items(zeq::Supports), support))
      target.Append(zeq::Supports, support);
  }

  // By their labels, among the datums of its new set.
  static void FindMissingDatums(Feature& frame) {
    Features datums;
    for (const ChildrenKey* box : zeq::Boxes)
      for (Feature* label : frame.Items(*box)) {
        if (!label->Get(zeq::NamedDatum))
          label->Set(zeq::NamedDatum, zeq::DatumLabelled(*frame.Father(), label->Get(zeq::TypedLabel)));
        if (label->Get(zeq::NamedDatum)) datums.push_back(label->Get(zeq::NamedDatum));
      }
    frame.Set(zeq::FrameDatums, datums);
  }

  // Back on its own place in every respect. Elsewhere the value of a dimension keeps its distance from the geometry.
  static void StandAsSourceDid(Feature& annotation) {
    Feature* drawing = annotation.Get(zeq::Drawing);
    const Feature* former = Feature::Of(annotation.Get(zeq::TemporaryLink), DrawingType);
    const auto place = drawing ? PlaceOnGeometry(*drawing) : std::nullopt;
    const auto formerPlace = former ? PlaceOnGeometry(*former) : std::nullopt;
    if (!place || !formerPlace) return;
    const bool isBack = place->DistanceTo(*formerPlace) < QORFunctionEpsg() && ShareView(*drawing, *former);
    const QORMathVector2D distance = former->Get(DrawingPosition) - PlaneOfDrawing(*former).To2D(*formerPlace);
    if (isBack || drawing->Is(DimensionDrawingType))
      drawing->Set(DrawingPosition, PlaneOfDrawing(*drawing).To2D(*place) + distance);
    if (isBack) annotation.Set(zeq::Depth, ShownBy(*former)->Get(zeq::Depth));
  }

  // The middle of what a dimension measures; where anything else holds on its geometry.
  static std::optional<QORMathPoint> PlaceOnGeometry(const Feature& drawing) {
    if (drawing.Is(DimensionDrawingType)) return drawing.Get(dim::LastMiddle);
    const Feature* link = GuidingLinkOf(drawing);
    return link ? std::optional(PlaneOfDrawing(drawing).To3D(HeldPointOf(*link))) : std::nullopt;
  }

  static bool ShareView(const Feature& drawing, const Feature& other) {
    const QORMathPlane plane = drawing.Father()->Get(DraftingPlane), otherPlane = other.Father()->Get(DraftingPlane);
    const auto isSame = [](const QORMathVector& a, const QORMathVector& b) {
      return (a - b).Norm() < QORFunctionEpsg();
    };
    return isSame(plane.GetOrigin() - QORMathO, otherPlane.GetOrigin() - QORMathO) &&
           isSame(plane.GetNormal(), otherPlane.GetNormal()) &&
           isSame(plane.GetFirstDirection(), otherPlane.GetFirstDirection());
  }

  // What hung on an annotation had no need of a leader.
  static void PointAt(Feature& support, Feature& drawing) {
    const std::optional<QORPickData> place = PickDataOf(support);
    if (!place || !drawing.Is(DrawingWithLeadersType) || drawing.Is(RoughnessDrawingType) ||
        !drawing.Items(LeadersOf).empty())
      return;
    Feature& leader = AddLeader(drawing, PlaneOfDrawing(drawing).To2D(place->point));
    MakeLink(leader, PositionLinkType, support, QORAnchorOwnPoint);
  }

  // The angle of an annotation says nothing of the geometry, so a drawing that was only turned with it is free.
  static void FallBackOnGeometry(Feature& link) {
    Feature &holder = *link.Father(), &drawing = DrawingAbove(link);
    const Feature* follower = ShownBy(drawing);
    Feature* support = follower ? zeq::MainSupportOf(*follower) : nullptr;
    const bool turnsDrawing = link.Is(OrientationLinkType) && &holder == &drawing;
    if (!support || turnsDrawing) {
      link.Remove();
    } else {
      MakeLink(holder, PositionLinkType, *support, QORAnchorOwnPoint);
      if (&holder == &drawing) PointAt(*support, drawing);
    }
    drawing.Announce(Change::Modified);
  }
};
QOR_SERVICE(Membership, QORIZEQRegistration)

}  // namespace host
