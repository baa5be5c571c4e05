// What scenarios can expect of the drawing of an annotation or capture. Points are in the coordinates of its view.

#include "annotation/Note.h"
#include "drafting/LeaderStore.h"
#include "drafting/Styles.h"
#include "model/FeatureInterfaces.h"
#include "player/core/Facts.h"
#include "player/verbs/SupportNames.h"
#include "ttrs/TTRSStore.h"

namespace player {
namespace {

using namespace host;

// An annotation, or the geometry of a TTRS.
std::string TargetOf(const Feature* link) {
  // Keeps two cases apart: "none" means that there is no link, "lost" that the link is there but
  // its target isn't.
  Feature* target = link ? link->Get(LinkTarget) : nullptr;
  if (!target) return link ? "lost" : "none";
  return target->Is(TTRSType) ? Join(NamesOfGeometry({target}), " ") : NameOf(target);
}

std::string SymbolOf(const Feature& leader) {
  int code = leader.Get(LeaderSymbol);
  // A negative code means that the leader has no symbol of its own, so the one of its drawing's
  // style is used.
  if (code < 0) code = LeaderSymbolOfStyle(DrawingKind::Of(DrawingAbove(leader)).style);
  for (const QORLeaderSymbol& symbol : QORLeaderSymbols)
    if (symbol.code == code) return std::string(symbol.key).substr(std::strlen("Leader"));
  return std::to_string(code);
}

std::string ColorOf(const Feature& drawing) {
  QORUnicodeString digits;
  // Six hexadecimal digits, filled up with zeros: 255 becomes "0000FF".
  digits.BuildFromNum(drawing.Get(DrawingColor), "%06X");
  return digits.Utf8();
}

// The name, such as "leader 1", is put before each fact, so the leaders of one drawing don't mix.
// The leader must have at least one point, as the first is read as its end.
void DescribeLeader(const Feature& leader, const std::string& name, Facts& facts) {
  const Feature* link = LinkOf(leader);
  facts.Add(name + " points", leader.Get(LeaderPoints));
  facts.Add(name + " symbol", SymbolOf(leader));
  facts.Add(name + " link", TargetOf(link));
  // Of an existing link only the position type is tested; everything else counts as orientation.
  facts.AddDetail(name + " link kind", !link ? "none" : link->Is(PositionLinkType) ? "position" : "orientation");
  facts.AddDetail(name + " end", leader.Get(LeaderPoints).front());
  // Leader points lie in the plane of the drawing, so that plane is needed to lift the end into
  // space.
  facts.AddDetail(name + " end in space", PlaneOfDrawing(DrawingAbove(leader)).To3D(leader.Get(LeaderPoints).front()));
  facts.AddDetail(name + " tail", TailOfLeader(leader));
  facts.AddDetail(name + " anchor", AnchorLocationOf(leader));
  facts.AddDetail(name + " extension", leader.Get(LeaderExtension));
  facts.AddDetail(name + " applies", LeaderAnchorSymbols[leader.Get(LeaderAnchorSymbol)]);
  // Two entries make one interruption, so 4 entries count as 2.
  facts.AddDetail(name + " interruptions", leader.Get(LeaderGaps).size() / 2);
  const std::vector<Points2D> strokes = StrokesOfLeader(leader);
  for (std::size_t each = 0; each < strokes.size(); ++each)
    facts.AddDetail(Concat(name, " stroke ", each + 1), strokes[each]);
}

// Features without a drawing behind them get nothing from here. The leaders come last and are
// numbered from 1, in the order in which the drawing lists them.
void DescribeDrawing(Feature& feature, Facts& facts) {
  const Feature* drawing = DrawingBehind(&feature);
  if (!drawing) return;
  facts.Add("text", TextOfDrawing(*drawing));
  facts.Add("position", drawing->Get(DrawingPosition));
  facts.Add("angle", drawing->Get(DrawingAngle));
  facts.Add("size", drawing->Get(TextSize));
  const DrawingBox box = BoxOfDrawing(*drawing);
  facts.AddDetail("lower edge", Points2D{box[0], box[1]});
  facts.AddDetail("font", drawing->Get(TextFont));
  facts.AddDetail("color", ColorOf(*drawing));
  facts.AddDetail("parallel to screen", QORIProperty_var(&feature)->HasProperty(QORIZEQText::ParallelToScreen) != 0);
  facts.AddDetail("frame type", drawing->Get(TextFrameKind));
  facts.AddDetail("leader side", drawing->Get(TextLeaderSide));
  facts.Add("position link", TargetOf(LinkOf(*drawing, PositionLinkType)));
  const Feature* orientation = LinkOf(*drawing, OrientationLinkType);
  // An orientation link is a main fact when there is one and a detail when there isn't, whereas
  // the position link above is a main fact even if it is "none".
  orientation ? facts.Add("orientation link", TargetOf(orientation)) : facts.AddDetail("orientation link", "none");

  const Features leaders = AllLeadersOf(*drawing);
  facts.Add("leaders", leaders.size());
  for (std::size_t each = 0; each < leaders.size(); ++each)
    DescribeLeader(*leaders[each], Concat("leader ", each + 1), facts);
}

const Describer drawingFacts{20, DescribeDrawing};

}  // namespace
}  // namespace player
