#include "component/Registration.h"
#include "drafting/DrawingPartView.h"
#include "drafting/Leader.h"
#include "drafting/LeaderStore.h"
#include "drafting/SymbolOnSurface.h"
#include "drafting/TextPlace.h"

namespace host {

class LeaderView : public DrawingPartView, public QORIDftLeader {
public:
  HRESULT GetPointCount(int* count) override { return GiveValue(count, Count()); }

  HRESULT GetPoint(int index, QORMathPoint2D* point) override {
    if (!HasPointOrTail(index)) return E_FAIL;
    return GiveValue(point, index == Tail ? TailOfLeader(Self()) : Self().Get(LeaderPoints)[index - 1]);
  }

  HRESULT SetPoint(int index, const QORMathPoint2D& point) override {
    if (!HasPointOrTail(index)) return E_FAIL;
    if (index == Tail)
      return Store(LeaderExtension, std::max(0.0, (point - AnchorOfLeader(Self())) * ExtensionDirectionOf(Self())));
    Feature* link = index == 1 ? LinkOf(Self()) : nullptr;
    return Modify([&] { link ? HoldLinkAt(*link, point) : SetLeaderPoint(Self(), index, point); });
  }

  HRESULT AddPoint(int* index, double x, double y) override {
    if (!index || !HasPointOrTail(*index)) return E_FAIL;
    Points2D points = Self().Get(LeaderPoints);
    points.emplace(points.begin() + *index, x, y);
    return Modify([&] { Renumber(points, ++*index, +1); });
  }

  HRESULT RemovePoint(int index) override {
    if (!HasPointOrTail(index) || index == Tail || Count() == 1) return E_FAIL;
    Points2D points = Self().Get(LeaderPoints);
    points.erase(points.begin() + index - 1);
    return Modify([&] { Renumber(points, index + 1, -1); });
  }

  HRESULT GetSymbol(int* symbol) override { return Read(LeaderSymbol, symbol); }
  HRESULT SetSymbol(int symbol) override {
    return Modify([&] { SetLeaderSymbol(Self(), symbol); });
  }
  HRESULT SetSetting(int value) override { return Store(LeaderSetting, value); }

  HRESULT GetAnchor(QORMathPoint2D* position, int* mode) override {
    if (!Drawing()) return E_FAIL;
    GiveValue(position, AnchorOfLeader(Self()));
    GiveValue(mode, Self().Get(LeaderAnchorLocation) != 0);
    return S_OK;
  }
  HRESULT SetAnchorMode(int mode) override {
    return Modify([&] { Self().Set(LeaderAnchorLocation, mode ? AnchorLocationOf(Self()) : 0); });
  }
  HRESULT GetAnchorLocation(int* location) override {
    return Drawing() ? GiveValue(location, AnchorLocationOf(Self())) : E_FAIL;
  }
  HRESULT SetAnchorLocation(int location) override {
    return location >= 1 && location <= LocationsRoundBox ? Store(LeaderAnchorLocation, location) : E_FAIL;
  }

  HRESULT GetPositionLink(QORIDrwAssociativePosition** link) override { return Give(link, LinkOf(Self())); }
  HRESULT GetOrientationLink(QORIDrwAssociativeOrientation** link) override { return Give(link, LinkOf(Self())); }
  HRESULT GetLink(QORIDrwAssociativeLink** link) override { return Give(link, LinkOf(Self())); }
  HRESULT GetFather(QORBaseUnknown** father) override { return Give(father, Self().Father()); }

  HRESULT AddInterruption(const QORMathPoint2D& from, const QORMathPoint2D& to) override {
    return Modify([&] { AddGap(Self(), from, to); });
  }
  HRESULT HasInterruption(int* has) override { return GiveValue(has, Self().Find(LeaderGaps) != nullptr); }
  HRESULT RemoveInterruptions() override { return Store(LeaderGaps, {}); }
  HRESULT Update() override { return UpdateDrawing(); }

private:
  static constexpr int Tail = 0;

  int Count() const { return static_cast<int>(Self().Get(LeaderPoints).size()); }
  bool HasPointOrTail(int index) const { return Drawing() && index >= Tail && index <= Count(); }

  // Further ends stay on their points, and the link on the end.
  void Renumber(const Points2D& points, int firstShifted, int shift) {
    const bool sameEnd = points.front().DistanceTo(Self().Get(LeaderPoints).front()) == 0;
    Self().Set(LeaderPoints, points);
    for (Feature* end : Self().Items(LeadersOf))
      if (const int branch = end->Get(LeaderBranchPoint); branch >= firstShifted)
        end->Set(LeaderBranchPoint, branch + shift);
    if (Feature* link = LinkOf(Self()); link && !sameEnd) HoldLinkAt(*link, points.front());
  }
};
QOR_EXTENSION(LeaderView, "QORDrawingLeader", QORIDftLeader)

template <class Interface>
class LeaderListView : public DrawingPartView, public Interface {
public:
  HRESULT GetLeaderCount(int* count) override { return GiveValue(count, Count()); }
  HRESULT GetLeader(int index, QORIDrwLeader** leader) override {
    return Give(leader, index >= 1 && index <= Count() ? Leaders()[index - 1] : nullptr);
  }
  HRESULT GetLeaders(QORListValQORBaseUnknown_var* leaders) override {
    return GiveValue(leaders, QORListValQORBaseUnknown_var(Leaders().begin(), Leaders().end()));
  }

  // An index above the count means the last one, 0 all.
  HRESULT RemoveLeader(int index) override {
    if (index < 0) return E_FAIL;
    const bool one = index > 0 && Count() > 0;
    return Remove(one ? Features{Leaders()[std::min(index, Count()) - 1]}
                      : Features(Leaders().begin(), Leaders().end()));
  }
  HRESULT RemoveLeader(QORIDrwLeader* leader) override {
    return OwnLeader(leader) ? Remove({OwnLeader(leader)}) : E_FAIL;
  }

protected:
  std::span<Feature* const> Leaders() const { return Self().Items(LeadersOf); }
  int Count() const { return static_cast<int>(Leaders().size()); }
  Feature* OwnLeader(QORIDrwLeader* object) const {
    Feature* leader = Feature::Of(object, LeaderType);
    return leader && leader->Father() == &Self() ? leader : nullptr;
  }

private:
  HRESULT Remove(const Features& leaders) {
    return Modify([&] {
      for (Feature* leader : leaders) leader->Remove();
      if (!leaders.empty()) PutOnTarget(Self());
    });
  }
};

class FurtherEndsView : public LeaderListView<QORIDrwEltWithLeader> {};
QOR_EXTENSION(FurtherEndsView, "QORDrawingLeader", QORIDrwEltWithLeader)

class DrawingLeadersView : public LeaderListView<QORIDftElementWithLeader> {
public:
  HRESULT SwitchLeaders(int on) override { return on ? UpdateDrawing() : OkIf(Drawing()); }

  HRESULT GetParameter(int parameter, double* value) override {
    if (parameter != ExtensionLength) return E_FAIL;
    return GiveValue(value, Count() > 0 ? Leaders().front()->Get(LeaderExtension) : 0.0);
  }
  HRESULT SetExtensionLength(QORIDrwLeader* leader, double length) override {
    return OwnLeader(leader) ? Modify([&] { OwnLeader(leader)->Set(LeaderExtension, std::max(length, 0.0)); }) : E_FAIL;
  }

  HRESULT MoveDoubleArrow(double dx, double dy) override {
    const QORMathVector2D along = DirectionOfDrawing(Self());
    const QORMathVector2D move = along * (QORMathVector2D(dx, dy) * along);
    return Modify([&] {
      for (Feature* leader : Leaders())
        leader->Set(LeaderExtension,
                    std::max(0.0, leader->Get(LeaderExtension) - move * ExtensionDirectionOf(*leader)));
      Self().Set(DrawingPosition, Self().Get(DrawingPosition) + move);
      KeepPlace(Self());
    });
  }

  HRESULT GetStandardBehavior(int* on) override { return Read(StandardLeaders, on); }
  HRESULT SetStandardBehavior(int on) override { return Store(StandardLeaders, on != 0); }
};
QOR_EXTENSION(DrawingLeadersView, "QORDrawingWithLeaders", QORIDftElementWithLeader)

}  // namespace host
