#include "drafting/Covering.h"

#include <algorithm>
#include <climits>
#include <functional>
#include <map>
#include <memory>
#include <ranges>
#include <set>

#include "component/Session.h"
#include "drafting/DimensionDrawingStore.h"
#include "model/Watcher.h"

namespace host {
namespace {

// A square of the view. An area is filed in cells of its own size, and so in four at most.
struct Cell {
  auto operator<=>(const Cell&) const = default;

  int size;  // as a power of two
  int column, row;
};

// All columns and rows from the first cell to the last.
struct Cells {
  Cells(const CoveredArea& area, int size) : Cells(area, size, std::ldexp(1, -size)) {}
  Cells(const CoveredArea& area, int size, double share)
      : first{size, CountTo(area.from.x * share), CountTo(area.from.y * share)},
        last{size, CountTo(area.to.x * share), CountTo(area.to.y * share)} {}

  static Cells Of(const CoveredArea& area) {
    constexpr double Smallest = 16;
    return {area, std::ilogb(std::max({area.to.x - area.from.x, area.to.y - area.from.y, Smallest})) + 1};
  }
  static int CountTo(double place) {
    constexpr double Furthest = 1e9;
    return static_cast<int>(std::clamp(std::floor(place), -Furthest, Furthest));
  }

  Cell first, last;
};

// Covers in the order of their drawings' numbers, each once. The same covers are found again and again, and mostly in
// that order.
class Found {
public:
  void Add(unsigned number, const Cover* cover) {
    const auto place = std::ranges::lower_bound(covers_, number, {}, &Numbered::first);
    if (place == covers_.end() || place->first != number) covers_.emplace(place, number, cover);
  }
  std::size_t Size() const { return covers_.size(); }
  auto All() const { return covers_ | std::views::values; }

private:
  using Numbered = std::pair<unsigned, const Cover*>;

  std::vector<Numbered> covers_;
};

// The drawings of one view by the cells that they cover, and in each by their numbers.
class Sheet {
public:
  using Covers = std::map<unsigned, const Cover*>;

  // The cover has to live until it is withdrawn.
  void Enter(const Cover& cover) {
    all_.emplace(cover.drawing->Number(), &cover);
    ForEachCell(cover, [&](const Cell& cell) { cells_[cell].emplace(cover.drawing->Number(), &cover); });
  }
  void Withdraw(const Cover& cover) {
    all_.erase(cover.drawing->Number());
    ForEachCell(cover, [&](const Cell& cell) {
      const auto left = cells_.find(cell);
      if (left == cells_.end()) return;
      left->second.erase(cover.drawing->Number());
      if (left->second.empty()) cells_.erase(left);
    });
  }

  const Covers& All() const { return all_; }
  // Stops as soon as more than `Crowd` are found.
  void FindNear(const Area& area, Found& found) const {
    VisitNear(area, [&](const Covers& covers) {
      for (auto each = covers.begin(); each != covers.end() && found.Size() <= Crowd; ++each)
        found.Add(each->first, each->second);
      return found.Size() <= Crowd;
    });
  }
  // Tells of most crowds without a look at single drawings.
  bool HasFullCellNear(const Area& area) const {
    return !VisitNear(area, [](const Covers& covers) { return covers.size() <= Crowd; });
  }

  // Shows the cells near the area to the visitor until he answers false, and then answers false, too. Cells above and
  // below the area are skipped, and so are empty columns: an area may reach very far.
  template <class Visitor>
  bool VisitNear(const Area& area, Visitor visitor) const {
    for (auto each = cells_.begin(); each != cells_.end();) {
      const int size = each->first.size;
      const Cells cells(CoveredArea(area), size);
      each = cells_.lower_bound(cells.first);
      while (each != cells_.end() && each->first <= cells.last) {
        const Cell cell = each->first;
        if (cell.row < cells.first.row)
          each = cells_.lower_bound({size, cell.column, cells.first.row});
        else if (cell.row > cells.last.row)
          each = cells_.lower_bound({size, cell.column + 1, cells.first.row});
        else if (!visitor((each++)->second))
          return false;
      }
      each = cells_.lower_bound({size + 1, INT_MIN, INT_MIN});
    }
    return true;
  }

private:
  template <class Visit>
  static void ForEachCell(const Cover& cover, Visit visit) {
    for (const Area& area : cover.All()) {
      const auto [first, last] = Cells::Of(CoveredArea(area));
      for (int column = first.column; column <= last.column; ++column)
        for (int row = first.row; row <= last.row; ++row) visit(Cell{first.size, column, row});
    }
  }

  std::map<Cell, Covers> cells_;
  Covers all_;
};

// A view is read whole once, at best while it is empty; from then on, after each update, only those of its drawings
// that may have changed.
class PlaceIndex : Watcher {
public:
  void WatchNew(const Feature& view) { sheets_.try_emplace(&view); }

  const Cover& Now(const Feature& drawing) {
    SheetOf(*drawing.Father());
    return *filed_.at(&drawing).cover;
  }

  std::optional<std::vector<const Cover*>> Near(const Feature& drawing, const Areas& areas) {
    const Sheet& sheet = SheetOf(*drawing.Father());
    if (std::ranges::any_of(areas, std::bind_front(&Sheet::HasFullCellNear, &sheet))) return std::nullopt;
    Found found;
    for (const Area& area : areas) sheet.FindNear(area, found);
    if (found.Size() > Crowd) return std::nullopt;
    std::vector<const Cover*> covers;
    for (const Cover* each : found.All())
      if (each->drawing != &drawing) covers.push_back(each);
    return covers;
  }

  std::optional<std::vector<const Cover*>> Few(const Feature& drawing) {
    const Sheet::Covers& all = SheetOf(*drawing.Father()).All();
    if (all.size() > Crowd) return std::nullopt;
    std::vector<const Cover*> covers;
    for (const Cover* each : all | std::views::values)
      if (each->drawing != &drawing) covers.push_back(each);
    return covers;
  }
  // A few drawings are looked through sooner than the cells.
  std::optional<std::vector<const Cover*>> Round(const Feature& drawing) {
    const Cover& own = Now(drawing);
    std::optional<std::vector<const Cover*>> few = Few(drawing);
    if (!few) return Near(drawing, own.All());
    std::erase_if(*few, [&](const Cover* each) { return LieFarApart(own.whole, each->whole); });
    return few;
  }

private:
  using SharedCover = std::shared_ptr<const Cover>;
  struct Filed {
    const Feature* view;
    SharedCover cover;
  };

  const Sheet& SheetOf(const Feature& view) {
    if (sheets_.try_emplace(&view).second)
      for (Feature* each : view.Items(DrawingsOfView)) doubtful_.insert(each);
    RefileDoubtful();
    return sheets_.at(&view);
  }

  // The text of a drawing may be written in the number format of its annotation.
  void Changed(Feature& feature) override {
    if (sheets_.empty()) return;
    const LinkKey* ofAnnotation = feature.Type().Inherited(&LateType::Declaration::delegate);
    Feature* drawing = ofAnnotation ? feature.Get(*ofAnnotation) : &feature;
    if (drawing && !drawing->Is(DrawingType)) drawing = drawing->Ancestor(DrawingType);
    if (drawing) doubtful_.insert(drawing);
  }
  void Settled() override {}
  // The views of other documents are read anew when somebody asks.
  void Closing() override {
    sheets_.clear();
    filed_.clear();
    doubtful_.clear();
  }

  void RefileDoubtful() {
    for (Feature* drawing : std::exchange(doubtful_, {})) Refile(*drawing);
  }

  void Refile(Feature& drawing) {
    if (const auto former = filed_.find(&drawing); former != filed_.end()) {
      sheets_.at(former->second.view).Withdraw(*former->second.cover);
      filed_.erase(former);
    }
    const auto sheet = drawing.IsNull() ? sheets_.end() : sheets_.find(drawing.Father());
    if (sheet == sheets_.end()) return;
    const auto cover = std::make_shared<const Cover>(drawing);
    filed_.emplace(&drawing, Filed{sheet->first, cover});
    sheet->second.Enter(*cover);
  }

  std::map<const Feature*, Sheet> sheets_;
  std::map<const Feature*, Filed> filed_;
  std::set<Feature*> doubtful_;
};

}  // namespace

void WatchNewView(const Feature& view) { InSession<PlaceIndex>().WatchNew(view); }

std::optional<std::vector<const Cover*>> CoversRound(const Feature& drawing) {
  return InSession<PlaceIndex>().Round(drawing);
}

std::optional<std::vector<const Cover*>> FewInView(const Feature& drawing) {
  return InSession<PlaceIndex>().Few(drawing);
}

const Cover& CoverNow(const Feature& drawing) { return InSession<PlaceIndex>().Now(drawing); }

}  // namespace host
