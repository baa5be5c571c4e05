// What scenarios can expect of sets, views, captures and annotations. Drawings add their facts after these.

#include "annotation/CaptureContents.h"
#include "annotation/Datums.h"
#include "annotation/SetStore.h"
#include "annotation/View.h"
#include "drafting/DraftingStore.h"
#include "player/core/Facts.h"
#include "player/verbs/SupportNames.h"
#include "services/Placement.h"

namespace player {
namespace {

using namespace host;
using namespace host::zeq;

// Turns annotation sets, views, captures and annotations into named facts. DescribeFeature is the
// entry: it picks one describer by type, marks the feature as listed and lets it fill the Facts,
// then adds visibility. Features without a father are passed over, and DescribeAnnotation relies
// on that when it asks the father for its active view. Some values go in through Add, others
// through AddDetail or AddUnlessEmpty.
const char* NameOfViewKind(int kind) {
  switch (kind) {
    case QORZEQLeftView: return "left view";
    case QORZEQRightView: return "right view";
    case QORZEQTopView: return "top view";
    case QORZEQBottomView: return "bottom view";
    case QORZEQRearView: return "rear view";
    case QORZEQSectionView: return "section view";
    case QORZEQSectionCutView: return "section cut";
    default: return "front view";
  }
}

void DescribeSet(const Feature& set, Facts& facts) {
  facts.Add("kind", "annotation set");
  facts.Add("of", set.Father());
  facts.Add("standard", set.Get(Standard).Utf8());
  facts.Add("active view", set.Get(ActiveView));
  facts.AddDetail("annotations", set.Items(Annotations).size());
  // The argument would be fetched even if AddDetail had no use for it, so the test spares getting
  // the list.
  if (facts.wantsDetails) facts.AddDetail("order of annotations", set.Get(Annotations));
  facts.AddDetail("views", set.Get(Views));
  facts.AddDetail("captures", set.Get(Captures));
}

void DescribeView(const Feature& view, Facts& facts) {
  facts.Add("kind", NameOfViewKind(view.Get(ViewKind)));
  // A view without a drafting view has no plane to read, so its origin and directions are left
  // out, while the facts below are still given.
  if (const Feature* drafting = view.Get(DraftingView)) {
    const QORMathPlane plane = drafting->Get(DraftingPlane);
    facts.Add("origin", plane.GetOrigin());
    facts.Add("normal", plane.GetNormal());
    facts.Add("up", plane.GetSecondDirection());
    facts.AddDetail("right", plane.GetFirstDirection());
  }
  facts.AddUnlessEmpty("on", NamesOfGeometry(view.Get(Supports)));
  facts.AddUnlessEmpty("built on", view.Get(ComponentViews));
  facts.AddDetail("linked", view.Get(LinkToSupport));
  facts.AddDetail("annotations", AnnotationsIn(view));
}

void DescribeCapture(const Feature& capture, Facts& facts) {
  facts.Add("kind", "capture");
  facts.AddUnlessEmpty("annotations", ContentsOf(capture, CapturedAnnotations));
  facts.AddUnlessEmpty("views", ContentsOf(capture, CapturedViews));
  facts.AddUnlessEmpty("captures", ContentsOf(capture, CapturedCaptures));
  facts.AddUnlessEmpty("geometry", ContentsOf(capture, CapturedGeometry));
  facts.AddDetail("hidden text", capture.Get(HiddenText));
  // The current view counts only while the capture's active view state is on; otherwise the fact
  // is given a null pointer.
  facts.AddDetail("active view", capture.Get(ActiveViewState) ? capture.Get(CurrentView) : nullptr);
  facts.AddDetail("current", capture.Get(Current));
  facts.AddDetail("stored viewpoint", capture.Get(StoredViewpoint));
}

// Adds what depends on the type of tolerancing. The tests are independent, so an annotation of
// several of these types gets the facts of each, and one of none gets nothing.
void DescribeTolerancing(const Feature& annotation, Facts& facts) {
  if (annotation.Is(DatumType) || annotation.Is(TargetType)) facts.Add("label", LabelOf(annotation));
  if (annotation.Is(DatumType)) facts.AddUnlessEmpty("targets", annotation.Get(Targets));
  if (annotation.Is(TargetType)) facts.Add("datum", DatumOfTarget(annotation));
  if (annotation.Is(ToleranceWithDRFType)) facts.Add("reference frame", annotation.Get(ReferenceFrame));
  if (!annotation.Is(ReferenceFrameType)) return;
  Texts boxes;
  // Empty boxes are skipped and the rest keep the order of DatumBoxes, so a frame with only its
  // first and third box filled yields two texts, not three.
  for (const ChildrenKey* box : DatumBoxes)
    if (!annotation.Items(*box).empty()) boxes.push_back(TextOfBox(annotation, *box));
  facts.Add("boxes", boxes);
  facts.AddDetail("datums", annotation.Get(FrameDatums));
}

void DescribeAnnotation(const Feature& annotation, Facts& facts) {
  facts.Add("kind", KindOf(annotation).name);
  DescribeTolerancing(annotation, facts);
  facts.Add("on", NamesOfGeometry(annotation.Get(Supports)));
  facts.AddDetail("set", annotation.Father());
  facts.AddDetail("master", MasterOf(annotation));
  facts.AddDetail("slaves", SlavesOf(annotation));
  // An annotation without a drawing ends here. The lines below dereference the drawing, so they
  // must stay behind this test.
  if (!annotation.Get(Drawing)) return facts.AddDetail("view", "none");

  facts.Add("view", ViewOf(annotation));
  facts.Add("depth", annotation.Get(Depth));
  const Feature& drawing = *annotation.Get(Drawing);
  // The position is given in the plane of the drawing; To3D turns it into a point in space.
  facts.AddDetail("place in space", PlaneOfDrawing(drawing).To3D(drawing.Get(DrawingPosition)));
  const auto filter = QORService<QORIZEQViewFilter>();
  // Greyed needs the filter service to be there, its state to be on, and the annotation to lie in
  // another view than the active one of its set. Without the service the answer is false.
  facts.AddDetail("greyed", filter && filter->GetState() && ViewOf(annotation) != annotation.Father()->Get(ActiveView));
}

void DescribeVisibility(const Feature& member, Facts& facts) {
  // Not every feature has the Hidden key, so it is looked up before it is read. A hidden feature
  // says so as a plain fact, a visible one only as a detail.
  if (member.FindKey(Hidden.name)) member.Get(Hidden) ? facts.Add("hidden", true) : facts.AddDetail("hidden", false);
}

void DescribeFeature(Feature& feature, Facts& facts) {
  // The first type that fits decides. Other features get no describer and aren't listed here, but
  // with a father they still reach DescribeVisibility.
  const auto describe = feature.Is(SetType)          ? DescribeSet
                        : feature.Is(ViewType)       ? DescribeView
                        : feature.Is(CaptureType)    ? DescribeCapture
                        : feature.Is(AnnotationType) ? DescribeAnnotation
                                                     : nullptr;
  if (!feature.Father()) return;
  if (describe) {
    facts.isListed = true;
    describe(feature, facts);
  }
  DescribeVisibility(feature, facts);
}

// DescribeFeature is handed over while this constant is built; nothing else here calls it.
const Describer annotationFacts{10, DescribeFeature};

}  // namespace
}  // namespace player
