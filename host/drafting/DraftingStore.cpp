/*
 * Declares the late types of views and drawings, creates and copies them, and works out where a
 * drawing lies. A view's update runs FollowLinks on its drawings. The box of a drawing comes from
 * its text, text size, angle and position, together with the scale and angle of a ditto shown in
 * place of the text. Sizes go through a session-wide table that TextsStay fills, so its entries
 * outrank a fresh measurement.
 */
#include "drafting/DraftingStore.h"

#include <algorithm>
#include <map>

#include "component/Session.h"
#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DittoStore.h"
#include "drafting/DrawingDepth.h"
#include "drafting/LeaderStore.h"
#include "drafting/ShowerKeys.h"
#include "drafting/SizePlace.h"
#include "drafting/TextPlace.h"
#include "geometry/SketchStore.h"

namespace host {
namespace {

// In units of the text size.
constexpr double CharacterWidth = 0.8;
constexpr double LineSpacing = 1.5;

// Created at the first call, since DrawingKind constants in other files may enter themselves
// before this file's own constants are set up. It is never destroyed, so it also outlasts them.
std::vector<DrawingKind::Declaration>& Kinds() {
  static auto& kinds = *new std::vector<DrawingKind::Declaration>;
  return kinds;
}

// The key by which an annotation's type points to its drawing, taken from a base type if need be;
// null for types that have none.
const LinkKey* DrawingKeyOf(const Feature& feature) {
  return feature.Type().Inherited(&LateType::Declaration::delegate);
}

void FollowInView(Feature& view) {
  for (Feature* drawing : view.Get(DrawingsOfView)) FollowLinks(*drawing);
}

void FollowView(Feature& sketch) { PlaceSketch(sketch, sketch.Father()->Get(DraftingPlane)); }

const LateType ViewSketchType{
    {.name = "QORViewSketch", .base = &SketchType, .update = &FollowView, .incidental = true}};

// A drawing has no events of its own: whatever happens to it changes its annotation.
void AnnounceOnAnnotation(Feature& drawing, Change change) {
  if (Feature* annotation = ShownBy(drawing); annotation && change == Change::Modified) annotation->Announce(change);
}

// An empty text counts as one character, so that the box is never flat.
QORMathVector2D ExtentOf(const std::wstring& text) {
  std::size_t lines = 1, longest = 1, length = 0;
  for (const wchar_t character : text) {
    length = character == L'\n' ? 0 : length + 1;
    lines += character == L'\n';
    longest = std::max(longest, length);
  }
  // The first line is 1 high and each further one adds 1.5. "AB\nCDE" has 2 lines and at most 3
  // characters: 2.4 by 2.5, which at text size 3.5 becomes 8.4 by 8.75.
  return {longest * CharacterWidth, 1 + (lines - 1) * LineSpacing};
}

// Keyed by address, so a drawing must not be deleted while its entry is here.
struct MeasuredTexts {
  std::map<const Feature*, QORMathVector2D> extents;
};

}  // namespace

const LateType DraftingViewType{{.name = "QORDraftingView",
                                 .keys = {&DraftingPlane, &DraftingViewKind, &DrawingsOfView, &SketchesOfView},
                                 .update = &FollowInView}};

const LateType DrawingType{
    {.name = "QORDrawing",
     .keys = {&DrawingPosition, &DrawingAngle, &TextSize, &TextFont, &TextFrameKind, &TextAnchorKind, &TextLeaderSide,
              &ComponentCode, &DrawingColor, &DrawingLineType, &DrawingThickness, &DrawingPointSymbol, &DrawingPickable,
              &GivenDepth, &GivenOffset, &TakenDepth, &PutByHand, &LinksOf},
     .update = &FollowLinks,
     .announce = &AnnounceOnAnnotation,
     .isDelegate = true}};

const LateType DrawingWithLeadersType{
    {.name = "QORDrawingWithLeaders", .base = &DrawingType, .keys = {&LeadersOf, &StandardLeaders}}};

DrawingKind::DrawingKind(Declaration declaration) { Kinds().push_back(declaration); }

// The result can point into the list of kinds, which may move when another kind is entered. Don't
// hold on to it across that.
const DrawingKind::Declaration& DrawingKind::Of(const Feature& drawing) {
  static const Declaration plain{&DrawingType, "Text", [](const Feature&) { return QORUnicodeString(); }};
  const Declaration* nearest = &plain;
  for (const Declaration& kind : Kinds())
    if (drawing.Is(*kind.type) && kind.type->IsKindOf(*nearest->type)) nearest = &kind;
  return *nearest;
}

Feature& CreateDraftingView(QORDocument& document, const QORMathPlane& plane, int kind) {
  Feature& view = Feature::Create(document, DraftingViewType);
  view.Set(DraftingPlane, plane);
  view.Set(DraftingViewKind, kind);
  WatchNewView(view);
  return view;
}

Feature& SketchOfView(Feature& view) {
  if (!view.Items(SketchesOfView).empty()) return *view.Items(SketchesOfView).front();
  Feature& made = Feature::Create(*view.Document(), ViewSketchType);
  view.Append(SketchesOfView, &made);
  made.Set(sketch::Carrier, &view);
  // Comes after Append, because FollowView reads the plane from the sketch's father.
  FollowView(made);
  return made;
}

Feature& CreateDrawing(Feature& view, const LateType& type, const QORMathPoint2D& position) {
  Feature& drawing = Feature::Create(*view.Document(), type);
  drawing.Set(DrawingPosition, position);
  view.Append(DrawingsOfView, &drawing);
  return drawing;
}

Feature& DuplicateDrawing(const Feature& drawing, Feature& view) {
  Feature& copy = drawing.Copy(*view.Document());
  view.Append(DrawingsOfView, &copy);
  SettleLinks(copy);
  return copy;
}

Feature& DuplicateDrawingAs(const Feature& drawing, const LateType& type) {
  // The default position is only a start: a position stored in the source is written over it
  // below.
  Feature& copy = CreateDrawing(*drawing.Father(), type, {});
  for (const auto& [key, value] : drawing.Attributes()) {
    if (key->sort == Key::Sort::Children) {
      const auto& children = static_cast<const ListKey&>(*key);
      for (Feature* child : drawing.Items(children)) copy.Append(children, &child->Copy(*copy.Document()));
    } else if (!key->Owns() && !key->IsList()) {
      copy.Write(*key, value);
    }
  }
  return copy;
}

Feature* DrawingBehind(QORBaseUnknown* object) {
  if (Feature* drawing = Feature::ReadBy(object, DrawingType)) return drawing;
  Feature* annotation = Feature::Of(object);
  return annotation && DrawingKeyOf(*annotation) ? Feature::Of(annotation->Get(*DrawingKeyOf(*annotation)), DrawingType)
                                                 : nullptr;
}

Feature& DrawingAbove(const Feature& leaderOrLink) { return *leaderOrLink.Ancestor(DrawingType); }

// Other features may point to the drawing as well. A pointer counts only if its key is the one by
// which that feature's type names its drawing.
Feature* ShownBy(const Feature& drawing) {
  for (const Feature::Pointer& pointer : drawing.Pointers())
    if (pointer.key == DrawingKeyOf(*pointer.from)) return pointer.from;
  return nullptr;
}

QORMathPlane PlaneOfDrawing(const Feature& drawing) {
  const Feature* annotation = ShownBy(drawing);
  const double depth = annotation ? annotation->Get(shower::Depth) : 0;
  // A drawing that isn't in a view yet gets the default plane.
  return drawing.Father() ? drawing.Father()->Get(DraftingPlane).AtDepth(depth) : QORMathPlane();
}

QORUnicodeString TextOfDrawing(const Feature& drawing) { return DrawingKind::Of(drawing).text(drawing); }

QORMathVector2D DirectionOfDrawing(const Feature& drawing) {
  return QORMathVector2D(1, 0).Turned(drawing.Get(DrawingAngle) * QORDegreeToRadian);
}

bool IsCentred(const Feature& drawing) {
  constexpr int Standing = 5, StandingSymbol = 6, CentredInGroup = 8;
  const int anchor = drawing.Get(TextAnchorKind);
  return DrawingKind::Of(drawing).centred || anchor == Standing || anchor == StandingSymbol || anchor == CentredInGroup;
}

TextsStay::TextsStay(const Features& drawings) {
  // Only the entries that this object added are noted. With nested objects the inner one so leaves
  // the outer one's measurements in place when it ends.
  for (const Feature* drawing : drawings)
    if (InSession<MeasuredTexts>().extents.emplace(drawing, ExtentOfDrawing(*drawing)).second)
      measured_.push_back(drawing);
}

TextsStay::~TextsStay() {
  for (const Feature* drawing : measured_) InSession<MeasuredTexts>().extents.erase(drawing);
}

// While a TextsStay holds the drawing, changes to its text, text size or ditto scale don't show
// here.
QORMathVector2D ExtentOfDrawing(const Feature& drawing) {
  const auto& measured = InSession<MeasuredTexts>().extents;
  if (const auto known = measured.find(&drawing); known != measured.end()) return known->second;
  const Feature* ditto = drawing.Get(ShownDitto);
  return ExtentOf(TextOfDrawing(drawing).Wide()) * (drawing.Get(TextSize) * (ditto ? ditto->Get(DittoScale) : 1));
}

DrawingBox BoxOfDrawing(const Feature& drawing) {
  const Feature* ditto = drawing.Get(ShownDitto);
  const QORMathVector2D extent = ExtentOfDrawing(drawing);
  const QORMathVector2D along = DirectionOfDrawing(drawing).Turned(ditto ? ditto->Get(DittoAngle) : 0);
  const QORMathVector2D width = along * extent.x;
  // The reading direction turned left by a quarter, so the height stays square to the width at any
  // angle.
  const QORMathVector2D height = QORMathVector2D(-along.y, along.x) * extent.y;
  // A centred box 10 wide at position (0, 0) and angle 0 runs from x = -5 to 5; otherwise it runs
  // from 0 to 10.
  const QORMathPoint2D corner = drawing.Get(DrawingPosition) - width * (IsCentred(drawing) ? 0.5 : 0);
  return {corner, corner + width, corner + height, corner + width + height};
}

QORMathPoint2D MiddleOf(const Feature& drawing) {
  const DrawingBox box = BoxOfDrawing(drawing);
  // Entries 0 and 3 are opposite corners, so this relies on the order in which BoxOfDrawing lists
  // them.
  return box[0] + (box[3] - box[0]) * 0.5;
}

// Goes two levels up, past the view that holds the drawing to that view's own father, and runs the
// update of its type. Does nothing if either level or the update is absent.
void BringViewUpToDate(const Feature& drawing) {
  Feature* view = drawing.Father() ? drawing.Father()->Father() : nullptr;
  if (const auto update = view ? view->Type().Inherited(&LateType::Declaration::update) : nullptr) update(*view);
}

void MoveDrawing(Feature& drawing, const QORMathVector2D& move) {
  // The shift comes first, so that the new position is the one kept. Without the KeepPlace step
  // the next update would take the drawing back.
  ShiftDrawing(drawing, move);
  if (drawing.Is(DimensionDrawingType)) KeepPlaceOfSize(drawing);
  KeepPlace(drawing);
}

void ShiftDrawing(Feature& drawing, const QORMathVector2D& move) {
  drawing.Set(DrawingPosition, drawing.Get(DrawingPosition) + move);
  CarryLeaders(drawing, [&](const QORMathPoint2D& point) { return point + move; });
}

void TurnDrawingTo(Feature& drawing, double degrees) {
  TurnOnly(drawing, degrees);
  KeepPlace(drawing);
}

void TurnOnly(Feature& drawing, double degrees) {
  // The leader points already stand at the old angle, so they are turned by the difference alone:
  // from 30 to 90 degrees they turn by 60.
  const double turn = (degrees - drawing.Get(DrawingAngle)) * QORDegreeToRadian;
  if (turn == 0) return;
  // The turn is about the position, not the middle of the box, so the position itself never
  // changes.
  const QORMathPoint2D centre = drawing.Get(DrawingPosition);
  drawing.Set(DrawingAngle, degrees);
  CarryLeaders(drawing, [&](const QORMathPoint2D& point) { return centre + (point - centre).Turned(turn); });
}

}  // namespace host
