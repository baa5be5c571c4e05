#include "services/Membership.h"

#include <algorithm>

#include "annotation/CaptureContents.h"
#include "annotation/Datums.h"
#include "annotation/Labels.h"
#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "parameters/ParameterStore.h"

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
    KeepDistanceToGeometry(*annotation);
    annotation->Set(zeq::TemporaryLink, nullptr);
    annotation->Set(zeq::Hidden, false);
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

  // The value of a dimension stands beside what it measures as that of its source did.
  static void KeepDistanceToGeometry(Feature& annotation) {
    Feature* drawing = DimensionDrawingBehind(&annotation);
    const Feature* former = Feature::Of(annotation.Get(zeq::TemporaryLink), DimensionDrawingType);
    if (!drawing || !former) return;
    const auto middleOf = [](const Feature& each) { return PlaneOfDrawing(each).To2D(each.Get(dim::LastMiddle)); };
    drawing->Set(DrawingPosition, middleOf(*drawing) + (former->Get(DrawingPosition) - middleOf(*former)));
  }

  // The angle of an annotation says nothing of the geometry, so a drawing that was only turned with it is free.
  static void FallBackOnGeometry(Feature& link) {
    Feature& drawing = DrawingAbove(link);
    const Feature* follower = ShownBy(drawing);
    Feature* support = follower ? zeq::MainSupportOf(*follower) : nullptr;
    const bool turnsDrawing = link.Is(OrientationLinkType) && link.Father() == &drawing;
    if (support && !turnsDrawing)
      MakeLink(*link.Father(), PositionLinkType, *support, QORAnchorOwnPoint);
    else
      link.Remove();
    drawing.Announce(Change::Modified);
  }
};
QOR_SERVICE(Membership, QORIZEQRegistration)

}  // namespace host
