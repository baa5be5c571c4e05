/*
 * Keeps the gaps in the two extension lines of a dimension as distances along each line, and gives
 * them out as points in the view. ExtensionLinesOf builds the lines afresh from the present
 * geometry, and both InterruptionsOf and AddInterruption measure along them. Their order is that
 * of GapsOfLine, so a line's index also picks its attribute.
 */
#include "drafting/DimensionInterruptions.h"

#include <algorithm>

#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/MeasuredBox.h"
#include "math/Segment.h"
#include "model/Archive.h"

namespace host {
namespace {

// Two distances from the start of the line for each gap.
constexpr Attribute<Reals> GapsOfLine[] = {Attribute<Reals>("FirstLineGaps"), Attribute<Reals>("SecondLineGaps")};
const UndeclaredKeys archivedGaps{&GapsOfLine[0], &GapsOfLine[1]};

// None while the geometry is lost.
std::vector<Segment2D> ExtensionLinesOf(const Feature& dimension) {
  if (!FigureOf(dimension)) return {};
  // Both segments begin at the geometry. Stored distances count from there, so a segment told the
  // other way round would shift its gaps.
  const auto starts = StartsOfExtensionLines(dimension);
  const auto line = DimensionLineOf(dimension);
  return {{starts.front(), line.front()}, {starts.back(), line.back()}};
}

}  // namespace

std::vector<QORMathPoint2D> InterruptionsOf(const Feature& dimension) {
  std::vector<QORMathPoint2D> points;
  const Attribute<Reals>* gaps = GapsOfLine;
  for (const Segment2D& line : ExtensionLinesOf(dimension))
    for (const double place : dimension.Get(*gaps++)) points.push_back(line.PointAt(place));
  return points;
}

class InterruptionsView : public FeatureView, public QORIDrwDimInterruptions {
public:
  static bool Answers(QORBaseUnknown* object) {
    const Feature* dimension = DimensionDrawingBehind(object);
    return dimension && HasExtensionLines(*dimension);
  }

  HRESULT GetInterruptions(int* first, int* second) override {
    // Two numbers make one gap: four stored distances count as 2.
    const auto count = [&](int line) { return static_cast<int>(Self().Get(GapsOfLine[line]).size() / 2); };
    return SUCCEEDED(GiveValue(first, count(0))) ? GiveValue(second, count(1)) : E_FAIL;
  }

  HRESULT AddInterruption(const QORMathPoint2D& from, const QORMathPoint2D& to) override {
    const std::vector<Segment2D> lines = ExtensionLinesOf(Self());
    // The sum of both distances decides, so one line takes the whole gap even if each point is
    // nearer to a different line.
    const auto nearest = std::ranges::min_element(
        lines, {}, [&](const Segment2D& line) { return line.DistanceTo(from) + line.DistanceTo(to); });
    if (nearest == lines.end()) return E_FAIL;
    // The points may come in either order. If they fall on the same place of the line, no gap is
    // left and nothing is stored.
    const auto [begin, end] = std::minmax({nearest->PlaceNearest(from), nearest->PlaceNearest(to)});
    if (end - begin <= QORFunctionEpsg()) return E_FAIL;

    const Attribute<Reals>& key = GapsOfLine[nearest - lines.begin()];
    Reals gaps = Self().Get(key);
    // Gaps are appended as they come, neither sorted nor merged: two that overlap count as two.
    gaps.insert(gaps.end(), {begin, end});
    Self().Set(key, gaps);
    Self().Announce(Change::Modified);
    return S_OK;
  }

  HRESULT RemoveInterruptions() override {
    for (const Attribute<Reals>& key : GapsOfLine) Self().Set(key, {});
    Self().Announce(Change::Modified);
    return OkIf(!Self().IsNull());
  }
};
QOR_EXTENSION(InterruptionsView, "QORDrawingDimension", QORIDrwDimInterruptions)

}  // namespace host
