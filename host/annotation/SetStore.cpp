#include "annotation/SetStore.h"

#include <algorithm>
#include <map>

#include "annotation/CaptureContents.h"
#include "annotation/DeviationStore.h"
#include "annotation/Deviations.h"
#include "annotation/DimensionStore.h"
#include "annotation/Kinds.h"
#include "annotation/Labels.h"
#include "annotation/Tolerances.h"
#include "annotation/View.h"
#include "annotation/ViewPlanes.h"
#include "command/InWork.h"
#include "component/Session.h"
#include "component/Settings.h"
#include "drafting/DraftingStore.h"
#include "drafting/FrameStore.h"
#include "drafting/NumberFormat.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"
#include "model/FeatureInterfaces.h"
#include "visual/Viewer.h"

namespace host::zeq {
namespace {

namespace Id = QORZEQKind;

struct Sort {
  const LateType* type;
  const char* stem;  // of its default name
  AnnotationKind kind;
};

// The most general last.
constexpr Sort Sorts[] = {
    {&TextType, "Text", {"text", &Id::Text}},
    {&FlagNoteType, "FlagNote", {"flag note", &Id::FlagNote}},
    {&NoaType, "Note", {"note with attributes", &Id::Noa}},
    {&RoughnessType, "Roughness", {"roughness", &Id::Roughness}},
    {&WeldType, "Weld", {"weld", &Id::Weld}},
    {&DatumType, "Datum", {"datum", &Id::Datum}},
    {&TargetType, "Target", {"datum target", &Id::Target}},
    {&ReferenceFrameType, "Frame", {"reference frame", &Id::ReferenceFrame}},
    {&RestrictedAreaType, "Area", {"restricted area", &Id::RestrictedArea}},
    {&DeviationType, "Deviation", {"deviation", &QORIZEQDeviation::InterfaceId}},
    {&CorrelatedDeviationType,
     "CorrelatedDeviation",
     {"correlated deviation", &QORIZEQDeviationCorrelated::InterfaceId}},
    {&PointDistanceType, "Distance", {"distance between points", &QORIZEQDistancePtPt::InterfaceId}},
    {&ToleranceType, "Tolerance", {}},
    {&DimensionType, "Dimension", {}},
    {&BasicDimensionType, "Dimension", {"basic dimension", &Id::BasicDimension, &Id::DimensionFamily}},
    {&CoordinateDimensionType, "Coordinates", {"coordinate dimension", &Id::CoordinateDimension}},
    {&NonSemanticDimensionType, "Dimension", {"non-semantic dimension", &Id::NonSemanticDimension}},
    {&NonSemanticDatumType, "Datum", {"non-semantic datum", &Id::NonSemanticDatum}},
    {&NonSemanticTargetType, "Target", {"non-semantic datum target", &Id::NonSemanticTarget}},
    {&NonSemanticGDTType, "Tolerance", {"non-semantic tolerance", &Id::NonSemanticGDT}},
    {&FeatureType, "Annotation", {"annotation", &Id::Annotation}},
};

struct Sights : std::map<unsigned, QORMathVector> {};  // by the numbers of the views

const Sort& SortOf(const Feature& annotation) {
  return *std::ranges::find_if(Sorts, [&](const Sort& sort) { return annotation.Is(*sort.type); });
}

AnnotationKind KindOfDimension(int code) {
  switch (code) {
    case QORZEQAngularDimension:
    case QORZEQOrientedAngularDimension: return {"angular dimension", &Id::AngularDimension, &Id::DimensionFamily};
    case QORZEQAssociatedLinearDimension:
      return {"linear dimension", &Id::AssociatedLinearDimension, &Id::DimensionFamily};
    case QORZEQChamferDimension: return {"chamfer dimension", &Id::ChamferDimension, &Id::DimensionFamily};
    default: return {"linear dimension", &Id::LinearDimension, &Id::DimensionFamily};
  }
}

Feature& Enter(Feature& father, const ChildrenKey& key, Feature& member, const char* stem) {
  member.NameAfter(stem);
  father.Append(key, &member);
  member.Announce(Change::Created);
  return member;
}

}  // namespace

Feature* SetHolderFor(Feature* productOrPart) {
  if (!productOrPart || !productOrPart->Is(ProductType)) return Feature::Of(productOrPart, PartType);
  if (Feature* part = PartShownBy(*productOrPart)) return part;
  return productOrPart->Is(InstanceType) ? productOrPart->Get(product::Reference) : productOrPart;
}

Feature* SetOf(const Feature& holder) {
  const auto sets = holder.Items(AnnotationSets);
  return sets.empty() ? nullptr : sets.front();
}

QORUnicodeString UsersStandard() {
  QORUnicodeString standard = "ISO";
  if (const QORSettingRepository* settings = QORSettingRepository::GetRepository("QORZEQEditor"))
    settings->ReadSetting("AnnotationStandard", &standard);
  return standard;
}

Feature& CreateSet(Feature& holder, const QORUnicodeString& standard) {
  Feature& set = Feature::Create(*holder.Document(), SetType);
  set.Set(Standard, standard);
  QORIProperty_var(&set)->SetProperty(QORNumberFormat::SetProperty, 0u);
  KeepTrackOfLabels(set);
  return Enter(holder, AnnotationSets, set, "Set");
}

Feature& FindOrMakeSet(Feature& holder, const QORUnicodeString& standard) {
  return SetOf(holder) ? *SetOf(holder) : CreateSet(holder, standard);
}

QORMathVector SightWhenChosen(const Feature& view) {
  const auto& sights = InSession<Sights>();
  const auto noted = sights.find(view.Number());
  return noted == sights.end() ? QORMathVector() : noted->second;
}

QORMathVector SightOf(Feature& view) {
  QORViewer* viewer = QORViewer::GetSelectedViewer();
  if (!viewer) return {};
  const QORMathVector sight = viewer->GetMain3DViewpoint()->GetSightDirection();
  const QORPathElement_var path = PathThroughWork(&view);
  return path ? PlacementOf(*path).Inverse() * sight : sight;
}

void NoteSight(Feature& view) { InSession<Sights>()[view.Number()] = SightOf(view); }

Feature& CreateView(Feature& set, const QORMathPlane& plane, int kind, const Features& supports) {
  Feature& view = Feature::Create(*set.Document(), ViewType);
  view.Set(DraftingView, &CreateDraftingView(*set.Document(), plane, kind));
  view.Set(ViewKind, kind);
  view.Set(Supports, supports);
  view.Set(LinkToSupport, !supports.empty());
  NoteSupportPlane(view);
  JoinCaptureInWork(Enter(set, Views, view, "View"));
  NoteSight(view);
  return view;
}

Feature& CreateCapture(Feature& set) {
  Feature& capture = Feature::Create(*set.Document(), CaptureType);
  capture.Set(Restricted, true);
  return Enter(set, Captures, capture, "Capture");
}

Feature& ViewForLabelOf(const Feature& capture, Feature& set) {
  const QORMathPlane eye = capture.Get(ViewpointPlane);
  const QORMathPlane facing{QORMathO, -eye.GetSecondDirection(), eye.GetNormal()};
  if (!set.Get(ActiveView)) {
    Feature* view = FindView(set, facing);
    set.Set(ActiveView, view ? view : &CreateView(set, facing, QORZEQFrontView));
  }
  return *set.Get(ActiveView);
}

Feature& CreateAnnotation(Feature& set, const LateType& type, const std::function<void(Feature&)>& complete) {
  Feature& annotation = Feature::Create(*set.Document(), type);
  annotation.Set(Instance, static_cast<int>(annotation.Number()));
  if (complete) complete(annotation);
  Enter(set, Annotations, annotation, SortOf(annotation).stem);
  JoinOpenCaptures(annotation);
  return annotation;
}

Features MembersOfType(const Feature& set, const LateType& type) {
  Features members = set.Document() ? set.Document()->FeaturesOfType(type) : Features();
  std::erase_if(members, [&](const Feature* each) { return each->Father() != &set; });
  return members;
}

AnnotationKind KindOf(const Feature& annotation) {
  if (annotation.Is(DimensionType)) return KindOfDimension(annotation.Get(DimensionCode));
  if (!annotation.Is(ToleranceType)) return SortOf(annotation).kind;
  const Characteristic& characteristic = CharacteristicOf(annotation);
  return {NameOfSymbol(characteristic.symbol), characteristic.identifier, characteristic.family};
}

}  // namespace host::zeq
