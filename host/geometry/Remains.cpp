#include "geometry/Remains.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>

#include "geometry/Body.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "geometry/UserFeatureStore.h"

namespace host {
namespace {

constexpr ListKey Makers{"Makers"};

// Divides a face until each piece lies within one body, or one shows that something is left.
class FaceAmongBodies {
public:
  FaceAmongBodies(Feature& face, const Bodies& all) : face_(face.Get(element::Geometry)), all_(all) {
    const Box box = BoxOf([&](const QORMathLine& line) { return ExtentAlong(face_, line); });
    for (const Body& body : all) {
      if (!body.box.Touches(box) || !body.Meets(face)) continue;
      around_.push_back(body.BesideFace(face));
      if (body.isCut && !around_.back().wasThereBefore) cuts_.push_back(body);
    }
  }

  bool IsCutAway() const { return IsLost(Loss::CutAway); }
  // Some of it may be cut away, and something stand on the rest.
  bool IsHidden() const { return IsLost(Loss::Hidden); }

  // Whether the joint with what stands on the face comes to the surface of the part.
  bool IsSeenAsJoint() const {
    if (!face_.Is(Shape::Kind::Plane)) return false;
    for (int sector = 0; sector < Sectors(); ++sector)
      if (IsJointOpenAt(At(sector + 0.5, 1 / WithinEdge))) return true;
    return false;
  }

private:
  enum class Loss { CutAway, Hidden };
  // Of a flat face: between two spokes, from so near its middle to so far off. Of a round one: so far along its axis.
  struct Piece {
    double from, to, low, high;
  };

  bool IsLost(Loss loss) const {
    const bool canBeDivided = face_.Is(Shape::Kind::Plane) || face_.IsRoundWall();
    if (!canBeDivided || (loss == Loss::CutAway ? cuts_ : around_).empty()) return false;
    for (int sector = 0; sector < Sectors(); ++sector)
      if (!IsLost({sector + 0.0, sector + 1.0, 0, 1}, loss)) return false;
    return true;
  }

  bool IsLost(const Piece& piece, Loss loss) const {
    constexpr double LeastShare = 1e-7;  // of a sector: the largest faces take no longer
    const auto [from, to, low, high] = piece;
    const double turn = (from + to) / 2, place = (low + high) / 2;
    if (!IsLost(At(turn, place), loss)) return false;
    const double width = std::max(At(from, low).DistanceTo(At(to, low)), At(from, high).DistanceTo(At(to, high)));
    const double height = At(turn, low).DistanceTo(At(turn, high)), size = std::max(width, height);
    if (size < Narrowest || (to - from) * (high - low) < LeastShare || LiesInOneBody(piece, size, loss)) return true;
    return width > height ? IsLost({from, turn, low, high}, loss) && IsLost({turn, to, low, high}, loss)
                          : IsLost({from, to, low, place}, loss) && IsLost({from, to, place, high}, loss);
  }

  bool IsLost(const QORMathPoint& point, Loss loss) const {
    return std::ranges::any_of(cuts_, [&](const Body& cut) { return cut.Hides(face_, point, cuts_); }) ||
           (loss == Loss::Hidden && CoverAt(face_, around_, point));
  }

  bool LiesInOneBody(const Piece& piece, double size, Loss loss) const {
    constexpr double Small = 1;
    const auto [from, to, low, high] = piece;
    // What is round lies between its corners when these are pushed out so far.
    const double reach = face_.corners.empty() ? 1 / std::cos((to - from) * Sector() / 2) : 1;
    const Points corners{At(from, low, reach), At(to, low, reach), At(to, high, reach), At(from, high, reach)};
    const auto holdsAll = [&](const Body& body) {
      return (body.IsConvex() || size < Small) && std::ranges::all_of(corners, [&](const QORMathPoint& corner) {
               return body.Hides(face_, corner, around_);
             });
    };
    return std::ranges::any_of(cuts_, holdsAll) || (loss == Loss::Hidden && std::ranges::any_of(around_, holdsAll));
  }

  // Where one solid reaches past the face on both sides, the part has at most an edge: none where its wall goes on.
  bool IsJointOpenAt(const QORMathPoint& rim) const {
    constexpr double Beside = 10 * Resolution, Further = 1;
    const QORMathVector outward = (rim - face_.Centre()).Normalized(), up = face_.Direction();
    const auto isFilled = [&](double aside, double depth) {
      return HaveMaterialAt(all_, rim + outward * aside + up * depth);
    };
    const auto isWall = [&](double depth) { return isFilled(-Beside, depth) && !isFilled(Beside, depth); };
    const auto reachesPast = [&](const Body& body) {
      const QORMathPoint inside = rim - outward * Beside;
      return !body.isCut && body.Holds(inside + up * Beside, body.outline) &&
             body.Holds(inside - up * Beside, body.outline);
    };
    if (isFilled(Beside, Beside) && isFilled(Beside, -Beside)) return false;
    return !isWall(Further) || !isWall(-Further) || std::ranges::none_of(all_, reachesPast);
  }

  int Sectors() const { return face_.corners.empty() ? 8 : static_cast<int>(face_.corners.size()); }
  double Sector() const { return face_.sweep / Sectors(); }

  QORMathPoint At(double turn, double place, double reach = 1) const {
    if (!face_.corners.empty()) {
      const auto side = static_cast<std::size_t>(turn);
      const QORMathPoint &from = face_.corners[side % face_.corners.size()],
                         &to = face_.corners[(side + 1) % face_.corners.size()], middle = face_.Centre();
      return middle + (from + (to - from) * (turn - side) - middle) * (place * WithinEdge);
    }
    const double angle = turn * Sector();
    const QORMathVector spoke =
        (face_.frame.GetFirstDirection() * std::cos(angle) + face_.frame.GetSecondDirection() * std::sin(angle)) *
        reach;
    if (face_.Is(Shape::Kind::Plane))
      return face_.Origin() + spoke * std::lerp(face_.secondRadius, face_.radius, place * WithinEdge);
    return face_.Axis().GetPoint(face_.length * place) + spoke * face_.RadiusAt(face_.length * place);
  }

  static constexpr double WithinEdge = 0.999;

  const Shape face_;
  const Bodies& all_;
  Bodies around_, cuts_;
};

// What is there of a part. A solid is there while any of it is seen, and a recess while any of its walls is. Where two
// solids join, a face of each is covered. It can be measured all the same while the other shows where it lies.
class Remains {
public:
  explicit Remains(const Features& faces) {
    Bodies bodies;
    for (Feature* face : faces)
      if (const auto body = Body::Of(*face)) bodies.push_back(*body);
    for (Feature* face : faces) Look(*face, bodies);
  }

  bool Include(Feature& face) const {
    const Feature* edge = MakerOf(&face)->Get(solid::Support);  // of a chamfer or a fillet
    // A slot that opens into a bore has no end there, and is a slot all the same.
    return (cutAway_.contains(&face) ? IsSideOfSlot(face) : !IsBuried(face)) && IsOfWhatIsThere(&face) &&
           (!edge || std::ranges::all_of(edge->Items(element::Faces), [&](Feature* each) {
             return IsOfWhatIsThere(each) && !within_.contains(each);
           }));
  }

  // Nor can anybody touch the end of a slot that opens into a bore.
  bool Cover(const Feature& face) const { return covered_.contains(&face); }

private:
  // A feature, and which member of a pattern.
  using Member = std::pair<const Feature*, std::string>;
  static Member MemberWith(Feature& face) { return {MakerOf(&face), MemberPrefixOf(face)}; }

  void Look(Feature& face, const Bodies& bodies) {
    const FaceAmongBodies among(face, bodies);
    if (among.IsCutAway()) cutAway_.insert(&face);
    if (among.IsHidden()) {
      covered_.insert(&face);
      if (!among.IsSeenAsJoint()) within_.insert(&face);
      return;
    }
    seen_.push_back(face.Get(element::Geometry));
    if (AddsMaterial(*MakerOf(&face)) || !face.Name().Utf8().ends_with("floor")) there_.insert(MemberWith(face));
  }

  bool IsBuried(const Feature& face) const {
    if (!within_.contains(&face)) return false;
    const Shape shape = face.Get(element::Geometry);
    return std::ranges::none_of(seen_, [&](const Shape& seen) {
      return AreFacing(shape, seen) && AreCoplanar(shape, seen) &&
             std::ranges::any_of(shape.Boundary(), [&](const QORMathPoint& corner) { return seen.Holds(corner); });
    });
  }

  bool IsOfWhatIsThere(Feature* face) const { return there_.contains(MemberWith(*face)); }

  std::set<const Feature*> cutAway_, covered_, within_;
  std::vector<Shape> seen_;
  std::set<Member> there_;
};

void MarkFaces(Feature& remains) {
  const Features faces = FacesMadeIn(*remains.Ancestor(PartType));
  const Remains present(faces);
  for (Feature* face : faces) {
    face->Set(element::Swallowed, !present.Include(*face));
    face->Set(element::Covered, present.Cover(*face));
  }
}

}  // namespace

const LateType RemainsType{{.name = "QORPartRemains", .keys = {&Makers}, .update = &MarkFaces, .incidental = true}};

void NoteMaker(Feature& maker) {
  const Feature* part = maker.Ancestor(PartType);
  if (part && maker.PointedAtBy(Makers).empty()) part->Items(part::Remains).front()->Append(Makers, &maker);
}

}  // namespace host
