// What only a set of the earlier generation has, turned into what the present one knows.

#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQDuplication.h"
#include "QORZEQProjTolZoneFrame.h"
#include "annotation/Capture.h"
#include "annotation/Tolerance.h"
#include "annotation/ToleranceZones.h"
#include "component/Settings.h"
#include "drafting/Leader.h"
#include "drafting/ToleranceFrame.h"
#include "geometry/Sketch.h"
#include "parameters/Parameter.h"
#include "services/LeaderServices.h"
#include "ttrs/Respecification.h"

namespace {

constexpr int StandsIn = 0, TiedToIt = 1;

bool SetMillimetres(const QORIVbeParm_var& parameter, double millimetres) {
  return parameter && SUCCEEDED(parameter->SetReal(millimetres * 0.001));
}

double ExtensionLengthOf(const QORIProperty_var& annotation) {
  CORBAAny length = 0.0;
  annotation->GetProperty(length, "ZEQExtLineLength");
  return std::abs(std::visit([](auto number) { return static_cast<double>(number); }, length));
}

// A leader had its extension line as a last point.
void ConvertExtensionLine(QORIZEQ* copy, QORIDrwLeader* leader, int points) {
  const double length = ExtensionLengthOf(copy);
  if (points < 2 || length <= 1e-6) return;
  QORIDftElementWithLeader_var(copy)->SetExtensionLength(leader, length);
  leader->RemovePoint(points);
}

bool IsFrameToPutOnItsDisplay(QORIZEQ* copy, QORITTRSVersionningServices* versioning) {
  constexpr int FirstVersionOnDisplay = 52000;
  int version = 0, level = 0;
  return QORGetEnv("QOR_654135_LA") && Is<QORIDftGDT>(copy) && versioning &&
         SUCCEEDED(versioning->GetVersion(copy, version, level)) && version < FirstVersionOnDisplay;
}

QORBaseUnknown_var FirstDisplayOf(QORIZEQ* owner) {
  const std::vector<QORBaseUnknown_var> displays = ItemsOf(Ask(owner, &QORIZEQDisplayList::GetDisplayList));
  return displays.empty() ? nullptr : displays.front();
}

// The ends of the zone and the line along it, in the sketch of the tolerance's view.
bool SketchZone(QORIZEQ* tolerance, QORIZEQ* dimension, const QORMathPoint (&ends)[2], const QORMathPoint (&line)[2]) {
  QORMathPlane plane;
  const QORSketchEdition edition(Ask(Ask(tolerance, &QORIZEQDrawable::GetDraftingView), &QORIView::GetSketch));
  if (!edition || FAILED(QORIZEQDrawable_var(tolerance)->GetPlane(&plane))) return false;
  QORI2DPoint_var start, end;
  QORI2DCurve_var side;
  edition->CreatePoint(plane.To2D(ends[0]), start.Out());
  edition->CreatePoint(plane.To2D(ends[1]), end.Out());
  edition->CreateLine(plane.To2D(line[0]), plane.To2D(line[1]), side.Out());
  QORZEQAttributes(tolerance).SetObject("Extremity1", start);
  QORZEQAttributes(tolerance).SetObject("Extremity2", end);
  return !side || SUCCEEDED(QORZEQProjTolZoneFrame::AddElementToDimension(dimension, side));
}

}  // namespace

bool QORZEQDuplication::ConvertAssociatedElement(QORITTRS* original, QORITTRS* copy) {
  const QORITTRS_var element = migration_->GetAssociatedElement(original);
  if (!element) return true;
  // Two may be associated with each other.
  const QORITTRS_var mapped = migration_->GetAssociatedElement(element) ? MapGeometry(element) : MapTTRS(element);
  const QORIZEQ_var tie = mapped ? Ask(factory_, &QORIZEQFactory::CreateAnnotation) : nullptr;
  Stamp(tie);
  return tie && SUCCEEDED(tie->SetTTRSList(QORCreateQORITTRSList({copy, mapped})));
}

// Answers the TTRS that stands in for the copy, if there is one and all elements were found.
QORITTRS_var QORZEQDuplication::ConvertAttachedElements(QORITTRS* original, QORITTRS* copy) {
  const auto [elements, firstStandsIn] = migration_->GetAttachedElements(original);
  QORITTRS_var standIn;
  bool isWhole = true;
  for (const QORBaseUnknown_var& element : elements) {
    const QORITTRS_var attached = MapGeometry(element);
    const bool standsIn = firstStandsIn && &element == &elements.front();
    const bool isConverted = attached && SUCCEEDED(attached->SetLinkedTTRS(copy)) &&
                             SUCCEEDED(attached->SetLinkState(standsIn ? StandsIn : TiedToIt)) &&
                             (!standsIn || ConvertSize(element, attached));
    if (isConverted) Stamp(attached);
    if (standsIn) standIn = attached;
    isWhole &= isConverted;
  }
  return isWhole ? standIn : nullptr;
}

bool QORZEQDuplication::ConvertSize(QORBaseUnknown* element, QORITTRS* ttrs) const {
  using Respec = QORITTRSCanonicityRespec;
  if (FAILED(ttrsFactory_->PrepareRespecification(ttrs, true))) return false;
  const QORITTRSCanonicityRespec_var respecified = ttrs;
  const std::optional<double> size = migration_->GetSize(element);
  // With a size of its own it is no longer all that its geometry says.
  respecified->SetMode(size ? Respec::ByMathematics : Respec::OtherGeometry);
  QORIVbeParm_var parameter;
  respecified->GetParameter(Respec::Size, parameter.Out());
  return !size || SetMillimetres(parameter, *size);
}

bool QORZEQDuplication::ConvertAnnotation(QORIZEQ* original, QORIZEQ* copy) {
  return ConvertProjectedZone(original, copy) && ConvertProfileShift(original, copy) && ConvertDisplays(original, copy);
}

// Displays that were made go again when a later one fails, as their owner does.
bool QORZEQDuplication::ConvertDisplays(QORIZEQ* original, QORIZEQ* copy) {
  QORITTRS_var support = QORZEQSupportOf(copy);
  if (support && support->IsComposite() && IsFeatureOfSize(ComponentsOf(support).back()))
    support = ComponentsOf(support).back();
  double depth = 0;
  QORIZEQDrawable_var(original)->GetDepth(&depth);

  Objects displays;
  for (QORBaseUnknown* drawing : migration_->GetDisplayDrawings(original)) {
    const QORIZEQ_var display = displays.emplace_back(Ask(factory_, &QORIZEQFactory::CreateNonSemanticDimension));
    QORIZEQView_var view;
    migration_->GetViewOfDrawing(drawing, view.Out());
    if (!display || FAILED(display->SetTTRSList(QORCreateQORITTRSList({support}))) ||
        !Place(drawing, view, depth, display) || FAILED(contents_->CopyLinks(drawing, display))) {
      std::ranges::for_each(displays, Delete);
      return false;
    }
  }
  const QORISpecAttrAccess_var owner = copy;
  for (QORBaseUnknown* display : displays) {
    Stamp(display);
    owner->AddToList(owner->GetAttributeKey("DimensionsVisu"), display);
  }
  return true;
}

// Of the two ends of the earlier line, the one nearer to the zone's start comes first, and the dimension at the other.
bool QORZEQDuplication::ConvertProjectedZone(QORIZEQ* original, QORIZEQ* copy) {
  auto zone = migration_->GetProjectedZone(original);
  if (!zone) return true;
  const QORIZEQProjectedZone_var projected = copy;
  const QORITTRS_var reference = MapTTRS(zone->reference);
  const QORZEQAttributes attributes(copy);
  attributes.SetObject("ProjTolZoneReference", reference);
  QORMathPoint start;
  QORMathVector direction;
  double length = 0;
  if (!reference || !projected || FAILED(projected->GetOriginAndDirection(&start, &direction)) ||
      FAILED(projected->GetLength(&length)))
    return false;

  QORMathPoint line[] = {placement_ * zone->points[0], placement_ * zone->points[1]};
  if (start.DistanceTo(line[0]) > start.DistanceTo(line[1]))
    std::swap(line[0], line[1]);
  else
    std::swap(zone->dimensions[0], zone->dimensions[1]);
  const QORIZEQ_var first = list_.FindCopy<QORIZEQ>(zone->dimensions[0]);
  if (!first) return true;
  attributes.SetObject("Dimension1", first);
  attributes.SetObject("Dimension2", list_.FindCopy(zone->dimensions[1]));
  return SketchZone(copy, first, {start, start + direction * length}, line);
}

// The shift told how much of the zone lies inside the material, with a sign that only said in which direction it was
// measured. Now it tells where the middle of the zone lies.
bool QORZEQDuplication::ConvertProfileShift(QORIZEQ* original, QORIZEQ* copy) {
  const QORIZEQProfileShift_var profile = original;
  if (!profile) return true;
  double shift = 0, width = 0;
  profile->GetShift(&shift);
  QORIZEQToleranceValue_var(original)->GetValue(&width);
  return SetMillimetres(QORZEQAttributes(copy).GetObject("ProfNumValue"), width / 2 - std::abs(shift));
}

// Showing a capture activated the first of its views.
void QORZEQDuplication::KeepFirstView(QORIXOVCapture* copy) {
  const Objects views = ItemsOf(Ask(copy, &QORIXOVCapture::GetViews));
  if (!views.empty() && SUCCEEDED(QORIZEQCapture_var(copy)->SetActiveViewState(true)))
    copy->SetCurrentView(QORIZEQView_var(views.front()));
}

// The drawing gets links to what it stood on: another annotation, its own dimension display, or its support. A
// failure only leaves it unlinked.
void QORZEQDuplication::ConvertDraftingData(QORBaseUnknown* original, QORIZEQ* copy) const {
  const auto links = QORService<QORIZEQLinkServices>();
  const QORIDrwEltWithLeader_var drawing = copy;
  const auto data = links && drawing ? migration_->GetDraftingData(original) : std::nullopt;
  if (!data) return;
  const QORIDrwMarkupable_var markup = data->carrier     ? list_.FindCopy(data->carrier)
                                       : data->onDisplay ? FirstDisplayOf(copy)
                                                         : nullptr;
  const QORIZEQTTRSTarget_var support = markup ? nullptr : QORZEQSupportOf(copy);
  if (!markup && !support) return;
  int anchor = markup || !(data->carrier || data->onDisplay) ? data->leaderAnchor : QORAnchorInPlane;

  QORListValQORBaseUnknown_var leaders;
  if (data->hasLeader) drawing->GetLeaders(&leaders);
  if (const QORIDrwLeader_var only = leaders.Size() == 1 ? leaders[1] : nullptr) {
    int points = 0;
    only->GetPointCount(&points);
    if (data->onDisplay && points >= 2) anchor = QORAnchorDimensionDisplay;
    ConvertExtensionLine(copy, only, points);
  }
  const bool isOnDisplay = anchor == QORAnchorDimensionDisplay;
  if (data->onDisplay && isOnDisplay && markup && IsFrameToPutOnItsDisplay(copy, versioning_))
    links->LinkElement(copy, {.anchor = QORAnchorDimension, .master = markup});
  for (const QORIDftLeader_var leader : leaders)
    links->LinkLeader(copy, {.leader = leader,
                             .anchor = anchor,
                             .master = markup,
                             .surface = support,
                             .sort = QORIZEQLinkServices::Orientation});
  if (!isOnDisplay) links->LinkElement(copy, {.anchor = data->ownAnchor, .master = markup, .surface = support});
  if (const QORIDrwProperties_var properties = copy) properties->Refresh();
}
