// Datums, tolerances and symbols straight from the host's factories. No dialog looks at them, so they may be unsound.

#include "annotation/DimensionStore.h"
#include "annotation/SetStore.h"
#include "annotation/Tolerance.h"
#include "annotation/Tolerances.h"
#include "command/Selection.h"
#include "component/Refusal.h"
#include "drafting/FrameStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/Text.h"
#include "drafting/TextStore.h"
#include "model/Document.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "player/verbs/ModelChange.h"
#include "services/LeaderServices.h"
#include "services/Placement.h"
#include "services/SetAccess.h"
#include "ttrs/TTRSGeometry.h"

namespace player {
namespace {

using namespace host;

// Multiplies the direction of a place to set a symbol off its anchor: anchor (20, 30) with
// direction (0, 1) puts it at (20, 40).
constexpr double LabelOffset = 10;

Feature& CurrentSet() {
  const auto access = QORService<QORIXOVSetAccess>();
  Feature* set = Feature::Of(Ask(access, &QORIXOVSetAccess::GetCurrentSet));
  if (!set) throw Refusal("no part is open; begin with `open Plate`");
  return *set;
}

// Gathers the named elements into one selection, from which the factory of the set's document
// makes a single TTRS. Success is judged by whether a support came out, not by the returned code.
Feature& SupportNamed(const Words& names, const Feature& set) {
  QORSO selection;
  for (const Word& name : names) selection.AddElement(Find(name.text));
  QORITTRS_var support;
  QORITTRSFactory_var(set.Document()->Container())->CreateFromSelection(selection, 1, false, support.Out());
  if (!support) throw Refusal(Spelt(names) + " is no geometry of what is in work");
  return *Feature::Of(support);
}

// An annotation on the geometry that the act names, with its place in a view. It has no drawing yet.
struct Placed {
  // The steps build on each other: the support must exist before the annotation can be given its
  // list, and the view is sought for the annotation on that support. Create goes through
  // std::invoke, so it can be a member function of the factory or a lambda that takes the factory
  // first.
  template <class Create>
  Placed(const Act& act, Create create) {
    Feature& set = CurrentSet();
    Feature& support = SupportNamed(act.All("GEOMETRY"), set);
    std::invoke(create, *QORIZEQFactory_var(&set), annotation.Out());
    annotation->SetTTRSList(QORCreateQORITTRSList({&support}));
    // NAME is read only where the optional "as" was written.
    if (act.Has("as")) Feature::Of(annotation)->Set(Alias, act.Text("NAME"));
    const auto placement = QORService<QORIZEQPlacement>();
    if (!placement || FAILED(placement->PlaceAnnotation(annotation, *PickDataOf(support), place)))
      throw Refusal("no view can be found or made");
  }

  QORMathPoint2D Position() const { return place.anchor + place.direction * LabelOffset; }

  // Attaches a finished drawing and ties it to the geometry. The symbol and each of its leaders
  // get a position link to the main support, which is found through the list that the constructor
  // set; a roughness symbol also gets an orientation link.
  void Show(const QORIDftAnnotation_var& drawing) const {
    const QORIZEQDrawable_var drawable = annotation;
    drawable->SetRepresentation(drawing);
    drawable->SetDepth(place.depth);
    Feature& symbol = *DrawingBehind(drawing);
    Feature& support = *zeq::MainSupportOf(*Feature::Of(annotation));
    for (Feature* leader : symbol.Get(LeadersOf)) MakeLink(*leader, PositionLinkType, support, QORAnchorOwnPoint);
    MakeLink(symbol, PositionLinkType, support, QORAnchorOwnPoint);
    if (symbol.Is(RoughnessDrawingType)) MakeLink(symbol, OrientationLinkType, support, QORAnchorOwnPoint);
  }

  Feature& ShowWithLeader(const LateType& type) const {
    Feature& drawing = CreateDrawing(*Feature::Of(place.draftingView), type, Position());
    // The leader has to be there before Show, which links the leaders that it finds on the symbol
    // at that moment.
    AddLeader(drawing, place.anchor);
    Show(&drawing);
    return drawing;
  }

  QORIZEQ_var annotation;
  QORPlace place;
};

void MakeDatum(const Act& act) {
  // The two factory methods share a signature, so one pointer can hold either.
  const Placed datum(act, act.Has("symbol") ? &QORIZEQFactory::CreateNonSemanticDatum : &QORIZEQFactory::CreateDatum);
  const QORUnicodeString label = act.Text("LABEL");
  QORIDrwDatumFeature_var symbol;
  QORIDrwAnnotationFactory_var(datum.place.draftingView)
      ->CreateDatumFeature(datum.place.anchor, datum.Position(), label, symbol.Out());
  datum.Show(symbol);
  // The label is kept twice, as text in the drawing and in the annotation itself.
  QORIZEQDatum_var(datum.annotation)->SetLabel(label.Wide().c_str());
}

// Unlike a datum's, the label is handed to the drawing alone.
void MakeTarget(const Act& act) {
  const Placed target(act, &QORIZEQFactory::CreateNonSemanticDatumTarget);
  QORIDrwDatumTarget_var symbol;
  QORIDrwAnnotationFactory_var(target.place.draftingView)
      ->CreateDatumTarget(target.place.anchor, target.Position(), {}, act.Text("LABEL"), symbol.Out());
  target.Show(symbol);
}

void MakeWeld(const Act& act) { Placed(act, &QORIZEQFactory::CreateWeld).ShowWithLeader(WeldDrawingType); }

void MakeRoughness(const Act& act) {
  Placed(act, &QORIZEQFactory::CreateRoughness)
      .ShowWithLeader(act.Has("earlier") ? EarlierRoughnessDrawingType : RoughnessDrawingType);
}

// The position in the list is returned as the symbol's number. "no symbol" fills place 0 and the
// first real one lands at 1, so this holds only while QORSymbolStraightness is 1 and the symbols
// follow without a gap. A refusal gets the whole list, to show what is known.
int SymbolNamed(const std::string& name) {
  std::vector<std::string> names{"no symbol"};
  for (int symbol = QORSymbolStraightness; symbol <= QORSymbolTotalRunOut; ++symbol)
    names.push_back(NameOfSymbol(symbol));
  const auto found = std::ranges::find(names, name);
  if (found == names.end()) RefuseUnknown("characteristic", name, names);
  return static_cast<int>(found - names.begin());
}

// The cells stand between ", "; a comma alone may be part of a number.
FrameLine LineReading(const std::string& text) {
  // "position, 0.1 M, A, B M" splits into four cells: the symbol, the value "0.1 M" and the boxes
  // "A" and "B M". "0,1" stays in one cell.
  std::vector<std::string> cells;
  for (const auto cell : std::views::split(std::string_view(text), std::string_view(", ")))
    cells.emplace_back(cell.begin(), cell.end());
  // An empty text splits into no cells at all and gives an empty line.
  if (cells.empty()) return {};
  // A lone cell such as "flatness" gets an empty value beside it, so that cells[1] and the start
  // of the boxes exist.
  cells.resize(std::max<std::size_t>(cells.size(), 2));
  return {.symbol = SymbolNamed(cells[0]), .value = cells[1], .boxes = {cells.begin() + 2, cells.end()}};
}

// Hands back the drawing so that MakeFrame can write its lines into it; MakeTolerance has no use
// for it.
Feature& DrawFrame(const Placed& tolerance) {
  QORIDftGDT_var frame;
  QORIDftAnnotationFactory_var(tolerance.place.draftingView)
      ->CreateGDT(QORIDftAnnotationFactory::WithLeader, tolerance.place.anchor, tolerance.Position(), nullptr,
                  frame.Out());
  tolerance.Show(frame);
  return *DrawingBehind(frame);
}

void MakeFrame(const Act& act) {
  FrameLines lines;
  // All lines are read before the annotation is made, so an unknown characteristic is refused
  // while there is nothing to undo.
  for (const Word& line : act.All("LINES")) lines.push_back(LineReading(line.text));
  const Placed frame(act, &QORIZEQFactory::CreateNonSemanticTolerance);
  WriteFrame(act.Has("earlier") ? frame.ShowWithLeader(EarlierFrameDrawingType) : DrawFrame(frame), lines);
}

// The lowest, which is that of a single surface.
int CodeOfCharacteristic(const std::string& name, bool withFrame) {
  // Tries the codes upwards from 0 to 31 and takes the first whose symbol fits. Codes without a
  // characteristic are passed over. An unknown name is already refused by SymbolNamed, so reaching
  // the end means that the name is known but not with, or not without, a reference frame.
  constexpr int HighestCode = 31;
  const LateType& type = withFrame ? zeq::ToleranceWithDRFType : zeq::ToleranceWithoutDRFType;
  for (int code = 0, symbol = SymbolNamed(name); code <= HighestCode; ++code)
    if (const auto* found = zeq::FindCharacteristic(type, code); found && found->symbol == symbol) return code;
  throw Refusal(Concat(name, withFrame ? " refers to no datums" : " needs datums: `to A B`"));
}

// "A B-C" fills the boxes with "A", "B-C" and an empty text. The number of words is checked first,
// since the copy would otherwise run past the third box.
QORIZEQReferenceFrame_var MakeReferenceFrame(const Words& words) {
  std::array<std::wstring, 3> boxes;
  if (words.size() > boxes.size()) throw Refusal("a reference frame has three boxes at most");
  std::ranges::transform(words, boxes.begin(), [](const Word& box) { return QORUnicodeString(box.text).Wide(); });
  const QORIZEQReferenceFrame_var frame = Ask(&CurrentSet(), &QORIZEQFactory::CreateReferenceFrame);
  frame->SetLabels(boxes[0].c_str(), boxes[1].c_str(), boxes[2].c_str(), nullptr);
  return frame;
}

// The characteristic and the reference frame are settled before Placed makes the annotation, so a
// wrong name or a fourth box is refused before a tolerance exists. Whether "to" was given decides
// the table of codes, the factory method and the frame set at the end, and these must agree.
void MakeTolerance(const Act& act) {
  const int code = CodeOfCharacteristic(act.Text("CHARACTERISTIC"), act.Has("to"));
  const QORIZEQReferenceFrame_var frame = act.Has("to") ? MakeReferenceFrame(act.All("BOXES")) : nullptr;
  const Placed tolerance(act, [&](QORIZEQFactory& factory, QORIZEQ** made) {
    frame ? factory.CreateToleranceWithDRF(made, code) : factory.CreateToleranceWithoutDRF(made, code);
  });
  DrawFrame(tolerance);
  QORIZEQToleranceValue_var(tolerance.annotation)->SetValue(act.Number("VALUE"));
  if (frame) QORIZEQToleranceWithDRF_var(tolerance.annotation)->SetReferenceFrame(frame);
}

// The name is checked before the model is touched, and case counts: "iso" is refused. Tolerances
// and dimensions are then marked as not up to date, while other annotations of the set keep their
// state.
void FollowStandard(const Act& act) {
  const std::vector<std::string> known{"ISO", "ASME", "ANSI"};
  if (!std::ranges::count(known, act.Text("NAME"))) RefuseUnknown("standard", act.Text("NAME"), known);
  ChangeModel("Tolerancing", [&] {
    CurrentSet().Set(zeq::Standard, act.Text("NAME"));
    for (Feature* member : CurrentSet().Get(zeq::Annotations))
      if (member->Is(zeq::ToleranceType) || member->Is(zeq::DimensionType)) member->SetUpToDate(false);
  });
}

// Wraps a function in a model change. The function is a template argument, so each instance is
// itself a plain function of an Act and fits the table below. FollowStandard opens its own change
// and goes without.
template <void (*make)(const Act&)>
void Make(const Act& act) {
  ChangeModel("Tolerancing", [&] { make(act); });
}

// The words in these patterns are the keys that the functions ask for, such as "symbol",
// "GEOMETRY" or "to", so both must be changed together.
const Verbs tolerancingVerbs{
    "Tolerancing without a command, in the set that is in work",
    {
        {"make datum [symbol] LABEL on GEOMETRY... [as NAME]",
         "A datum; a symbol is one that no reference frame can name.", Make<MakeDatum>},
        {"make target LABEL on GEOMETRY... [as NAME]", "The symbol of a datum target.", Make<MakeTarget>},
        {"make tolerance CHARACTERISTIC #VALUE [to BOXES...] on GEOMETRY... [as NAME]",
         "A geometric tolerance, with a reference frame of its own: `make tolerance position 0.2 to A B-C on "
         "Bore/wall`.",
         Make<MakeTolerance>},
        {"make [earlier] frame LINES... on GEOMETRY... [as NAME]",
         "A tolerance frame that holds whatever is written, a line in each text: \"position, 0.1 M, A, B M\".",
         Make<MakeFrame>},
        {"make weld on GEOMETRY... [as NAME]", "A weld symbol with its leader.", Make<MakeWeld>},
        {"make [earlier] roughness on GEOMETRY... [as NAME]", "A roughness symbol with a leader.", Make<MakeRoughness>},
        {"follow standard NAME", "ISO, ASME or ANSI.", FollowStandard},
    }};

}  // namespace
}  // namespace player
