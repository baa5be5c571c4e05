/*
 * Defines the stored types of sets, views, captures and annotations, with the keys they hold and
 * the steps that run on update, removal and change. Those steps keep labels, dittos and counts in
 * line with the features and take along what would be left without an owner. A drawable is tied to
 * the rest by its drawing: the functions at the end climb from it to the view, follow its links to
 * a master, or go back from drawings to the annotations that show them.
 */
#include "annotation/AnnotationStore.h"

#include <algorithm>

#include "annotation/CaptureContents.h"
#include "annotation/CountedFeatures.h"
#include "annotation/ExtractionViews.h"
#include "annotation/Lists.h"
#include "annotation/Note.h"
#include "annotation/ToleranceStore.h"
#include "annotation/ViewPlanes.h"
#include "drafting/DittoStore.h"
#include "drafting/FindPlace.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/TextStore.h"
#include "model/DisplaysWait.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// A basic dimension that another annotation lists stays, and so does a drawing that something else still shows.
void TakeAlongWhatIsItsOwn(Feature& drawable) {
  // One pointer means that only this drawable lists the dimension.
  for (Feature* dimension : drawable.Get(BasicDimensions))
    if (dimension->PointedAtBy(BasicDimensions).size() == 1) dimension->Remove();
  Feature* drawing = drawable.Get(Drawing);
  // The drawable lets go first; otherwise its own link would still count below and the drawing
  // would never be removed.
  drawable.Set(Drawing, nullptr);
  if (drawing && drawing->PointedAtBy(Drawing).empty()) drawing->Remove();
}

void LeaveAndTakeAlong(Feature& capture) {
  // This comes before the drawing is taken away, while the capture still has all its links.
  ShowOthersAgain(capture);
  TakeAlongWhatIsItsOwn(capture);
}

// The set speaks for its members.
void AnnounceInSet(Feature& feature, Change change) {
  // A set tells of its own changes, and any other feature goes through its father. Without a
  // father nothing is told.
  if (Feature* set = feature.Is(SetType) ? &feature : feature.Father()) TellDisplays(*set, feature, change);
}

void TakeSupportsAlong(Feature& view) {
  for (Feature* extraction : view.PointedAtBy(ComponentViews)) extraction->Remove();
  // The list is kept aside because the view must let go of its supports before they are released,
  // and the loop still needs them.
  const Features supports = view.Get(Supports);
  view.Set(Supports, {});
  for (Feature* support : supports) ReleaseTTRS(*support);
}

void FollowNote(Feature& note) {
  const bool drawsDitto = note.Get(NoaKind) == QORIZEQNoaDitto::DittoKind;
  // A note of any other kind gets null here, so a ditto shown earlier disappears when the kind
  // changes.
  if (Feature* drawing = note.Get(Drawing)) drawing->Set(ShownDitto, drawsDitto ? note.Get(NoaDitto) : nullptr);
  CountFeatures(note);
}

// Of a special text: how many members its pattern had when it was last counted.
constexpr Attribute<int> Counted{"Counted"};

// Behind the number, the user may have written what he likes.
void CountPattern(Feature& text) {
  Feature *pattern = text.Get(Special) ? MainSupportOf(text) : nullptr, *drawing = text.Get(Drawing);
  const int count = pattern ? CountMembersOfPattern(*pattern).left : 0;
  if (count == 0 || !drawing) return;
  // If 4 was counted last and the text is "4 x drilled", a pattern that now has 6 members gives "6
  // x drilled". A text that doesn't begin with the former count is left as it is.
  const std::string former = std::to_string(text.Get(Counted)), shown = TextOfDrawing(*drawing).Utf8();
  if (shown.starts_with(former)) SetTextOfDrawing(*drawing, std::to_string(count) + shown.substr(former.size()));
  // The count is stored even if the text was not rewritten, so the next comparison uses the latest
  // number.
  text.Set(Counted, count);
}

void FollowFeature(Feature& text) {
  CountPattern(text);
  CountFeatures(text);
}

// A label that went with its view comes back in another one, as soon as there is one.
void ShowLabel(Feature& capture) {
  // An existing label only gets the present name and keeps its place.
  if (Feature* label = capture.Get(Drawing)) return SetTextOfDrawing(*label, capture.DisplayName());
  // Without a stored viewpoint, or in a set without views, no label is made.
  const Feature* set = capture.Get(StoredViewpoint) ? capture.Father() : nullptr;
  if (!set || set->Items(Views).empty()) return;
  // The active view is preferred, and the first view of the set stands in when none is active.
  LabelIn(*ViewToDrawIn(set->Get(ActiveView) ? set->Get(ActiveView) : set->Items(Views).front()), capture);
}

void ShowLabels(Feature& set) {
  for (Feature* capture : set.Get(Captures)) ShowLabel(*capture);
}

// Oldest first.
Features AnnotationsShowing(std::span<Feature* const> drawings) {
  // Goes backwards from each drawing to what points at it by the Drawing key. Captures use the
  // same key for their labels but are not annotations, so they drop out, as do annotations without
  // a father.
  Features annotations;
  for (const Feature* drawing : drawings)
    for (const Feature::Pointer& pointer : drawing->Pointers(Drawing.name))
      if (pointer.from->Is(AnnotationType) && pointer.from->Father()) annotations.push_back(pointer.from);
  std::ranges::sort(annotations, {}, &Feature::Number);
  return annotations;
}

// Objects without a live feature are skipped, so the result can be shorter than the list and
// positions need not match.
Features LiveFeatures(const std::vector<QORBaseUnknown_var>& objects) {
  Features features;
  for (QORBaseUnknown* object : objects)
    if (Feature* feature = Feature::Of(object)) features.push_back(feature);
  return features;
}

}  // namespace

// Each update of the set goes through its captures, which is how a missing label returns once the
// set has a view.
const LateType SetType{
    {.name = "QORZEQSet",
     .keys = {&Annotations, &Views, &Captures, &Geometry, &DittoSketch, &ActiveView, &Standard, &Hidden},
     .update = ShowLabels,
     .announce = AnnounceInSet}};

// Removing a view also removes the extraction views that list it as a component, and releases its
// supports.
const LateType ViewType{{.name = "QORZEQView",
                         .keys = {&DraftingView, &ViewKind, &Supports, &LinkToSupport, &Inverted, &Clip,
                                  &HasDisplayArea, &SupportPlaneSeen, &Hidden},
                         .update = FollowSupport,
                         .removing = TakeSupportsAlong,
                         .announce = AnnounceInSet}};

const LateType DrawableType{{.name = "QORZEQDrawable",
                             .keys = {&Drawing, &Depth, &FurtherReal, &Permissions, &Restricted, &Hidden},
                             .removing = TakeAlongWhatIsItsOwn,
                             .announce = AnnounceInSet,
                             .delegate = &Drawing}};

// The removal step here calls the one of DrawableType itself, after the hidden objects have been
// shown again.
const LateType CaptureType{{.name = "QORZEQCapture",
                            .base = &DrawableType,
                            .keys = {&CapturedAnnotations, &CapturedViews, &CapturedCaptures, &CapturedGeometry,
                                     &LeftOutOfCapture, &HiddenByCapture, &CurrentView, &StoredViewpoint,
                                     &ViewpointPlane, &Current, &ActiveViewState, &HiddenText},
                            .update = ShowLabel,
                            .removing = LeaveAndTakeAlong,
                            .onlyLists = true}};

const LateType AnnotationType{
    {.name = "QORZEQAnnotation",
     .base = &DrawableType,
     .keys = {&Supports, &Status, &Flag, &Instance, &TemporaryLink, &DimVisu, &DimensionsVisu, &RelatedItems}}};
// These two blocks stand apart from the keys of AnnotationType, as an annotation has their data
// only while it plays that part.
const Block AssociatedAnnotationsBlock{"AssociatedAnnotations", {&AssociatedAnnotations}};
const Block DefaultAnnotationBlock{"DefaultAnnotation", {&DefaultRadius, &Automatic, &Family}};

const LateType WithLeadersType{{.name = "QORZEQWithLeaders",
                                .base = &AnnotationType,
                                .keys = {&BearingArea, &GeometryOfLostArea},
                                .update = CountFeatures,
                                .shallowInput = &TTRSType}};
// FollowFeature covers the pattern count of special texts and then calls CountFeatures, the update
// step of the base type.
const LateType TextType{
    {.name = "QORZEQText", .base = &WithLeadersType, .keys = {&Special, &Counted}, .update = FollowFeature}};
const LateType FlagNoteType{
    {.name = "QORZEQFlagNote", .base = &WithLeadersType, .keys = {&HiddenText, &HyperlinkAlias, &Hyperlinks}}};
const LateType RoughnessType{{.name = "QORZEQRoughness", .base = &WithLeadersType}};
const LateType WeldType{{.name = "QORZEQWeld", .base = &WithLeadersType}};
const LateType NonSemanticDatumType{{.name = "QORZEQNonSemanticDatum", .base = &WithLeadersType}};
const LateType NonSemanticTargetType{{.name = "QORZEQNonSemanticTarget", .base = &WithLeadersType}};
const LateType NonSemanticGDTType{{.name = "QORZEQNonSemanticGDT", .base = &WithLeadersType}};
// FollowNote sets the ditto of the drawing and also calls CountFeatures, as the base type does.
const LateType NoaType{
    {.name = "QORZEQNoa",
     .base = &WithLeadersType,
     .keys = {&NoaReference, &NoaInstCommentsEditable, &NoaModifiableOnInstances, &NoaTypeText, &NoaText, &NoaComments,
              &NoaKind, &NoaAssociative, &NoaDitto, &CatalogDescriptionDitto, &HyperlinkAlias, &Hyperlinks},
     .update = FollowNote}};

void LabelIn(const Feature& view, Feature& capture) {
  // Without a drafting view the capture stays without a label, and ShowLabel tries again at a
  // later update.
  if (!view.Get(DraftingView)) return;
  Feature& label = CreateDrawing(*view.Get(DraftingView), TextDrawingType, {});
  SetTextOfDrawing(label, capture.DisplayName());
  capture.Set(Drawing, &label);
  KeepLabelClear(label);
}

void KeepLabelClear(Feature& label) { FindPlace(label); }

// The view is not stored with the drawable but found by climbing from its drawing, so it follows
// wherever the drawing is put.
Feature* ViewOf(const Feature& drawable) {
  Feature* drawing = drawable.Get(Drawing);
  return drawing ? drawing->Ancestor(ViewType) : nullptr;
}

QORUnicodeString TextOfAnnotation(const Feature& annotation) {
  const Feature* drawing = annotation.Get(Drawing);
  return drawing ? TextOfDrawing(*drawing) : QORUnicodeString();
}

Feature* MasterOf(const Feature& drawable) {
  const Feature* link = drawable.Get(Drawing) ? LinkToMaster(*drawable.Get(Drawing)) : nullptr;
  // A link can also end on geometry; the type check then gives null, as for a drawable without a
  // link.
  return link ? Feature::Of(link->Get(LinkTarget), DrawableType) : nullptr;
}

Feature* PositionMasterOf(const Feature& drawable) {
  // Only the position link of the drawing itself is asked here, so an annotation reached just by a
  // leader is no position master.
  const Feature* link = drawable.Get(Drawing) ? LinkOf(*drawable.Get(Drawing), PositionLinkType) : nullptr;
  return link ? Feature::Of(link->Get(LinkTarget), DrawableType) : nullptr;
}

// If A stands on B and B on C, the answer is 2 for A, 1 for B and 0 for C. The recursion ends only
// at a drawable without a position master, so masters must never form a circle.
int MastersAbove(const Feature* drawable) {
  const Feature* master = PositionMasterOf(*drawable);
  return master ? 1 + MastersAbove(master) : 0;
}

// Finds the drawings linked to the master and then the annotations that show them.
Features SlavesOf(const Feature& master) { return AnnotationsShowing(DrawingsLinkedTo(master)); }

Features AnnotationsIn(const Feature& view) {
  // The drawings of the component views are gathered before the search, so that the age order
  // holds across all of them and not view by view.
  Features drawings = DrawingsIn(view);
  for (const Feature* component : view.Items(ComponentViews))
    std::ranges::copy(DrawingsIn(*component), std::back_inserter(drawings));
  return AnnotationsShowing(drawings);
}

// Stops at the first annotation that counts, and an empty function accepts every one. Component
// views are searched by recursion, so a view without a drafting view can still answer true.
bool HoldsAnnotations(const Feature& view, const std::function<bool(QORBaseUnknown*)>& counts) {
  const Feature* drafting = view.Get(DraftingView);
  const auto isShown = [&](Feature* drawing) {
    return std::ranges::any_of(AnnotationsShowing({&drawing, 1}),
                               [&](Feature* each) { return !counts || counts(each); });
  };
  return (drafting && std::ranges::any_of(drafting->Items(DrawingsOfView), isShown)) ||
         std::ranges::any_of(view.Items(ComponentViews),
                             [&](const Feature* each) { return HoldsAnnotations(*each, counts); });
}

// Asking for the sketch can change the document, as the first call creates it; later calls return
// the same one.
Feature& DittoSketchOf(Feature& set) {
  if (!set.Get(DittoSketch)) set.Set(DittoSketch, &Feature::Create(*set.Document(), DittoSketchType));
  return *set.Get(DittoSketch);
}

// Roughness, welds and the non-semantic kinds carry leaders too, but are not notes here.
bool IsNote(const Feature& annotation) {
  return annotation.Is(TextType) || annotation.Is(FlagNoteType) || annotation.Is(NoaType);
}

// The order of the supports matters, since the first is taken as the main one; an empty list gives
// null.
Feature* MainSupportOf(const Feature& annotationOrView) {
  const auto supports = annotationOrView.Items(Supports);
  return supports.empty() ? nullptr : supports.front();
}

HRESULT GiveList(QORIZEQList** out, std::span<Feature* const> features) {
  return Give(out, QORCreateQORIZEQList({features.begin(), features.end()}));
}

HRESULT GiveList(QORITTRSList** out, std::span<Feature* const> features) {
  return Give(out, QORCreateQORITTRSList({features.begin(), features.end()}));
}

Features FeaturesOf(QORIZEQList* list) { return LiveFeatures(ItemsOf(list)); }

Features FeaturesOf(QORITTRSList* list) { return LiveFeatures(ItemsOf(list)); }

}  // namespace host::zeq
