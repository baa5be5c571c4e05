#pragma once

#include <functional>
#include <map>
#include <set>
#include <tuple>

#include "drafting/Silhouette.h"

namespace host {

class FormerGeometry;
struct Cover;

// What a drawing lies over: the parts that it is about and those beside them, as its view shows them.
struct PartInView {
  struct Bore {
    QORMathPoint2D centre;
    double radius;
  };

  PartInView() = default;
  explicit PartInView(const Feature& drawing);
  explicit PartInView(const Cover& place);
  PartInView WithoutEdges() const;
  PartInView WithoutBodies() const;
  // Without what only lines keep off.
  PartInView WithoutOthers() const;
  bool HasOthers() const { return !otherBores.empty() || !otherPockets.empty() || !gapsInWall.empty(); }

  // Under an arc, chords of the rims about its centre; else all. Under a straight line, circles seen end on don't
  // count.
  std::vector<Segment2D> edges;
  // What has to stay off them: the text, and the line of a dimension unless that crosses them.
  bool concernsText = true, concernsLine = false;
  // For a dimension, boxes round those that it doesn't measure. Slots, pockets and pads count as such, unless it
  // measures something in or on them; from the side, pads and shafts apart from what it measures, and holes along which
  // a distance runs. For others, what all round ones that are seen end on take up with their rims, and boxes round
  // slots and pockets that their arrows don't point into. Also what other parts take up; but where an arrow ends on
  // one, or something measured lies on it, its edges and holes count as their own.
  std::vector<DrawingBox> holes;
  // For others than dimensions, the pads and shafts, seen from the side, that their arrows don't point into, and the
  // parts beside those that they are about.
  std::vector<DrawingBox> bodies;
  // Those that they do point into.
  std::vector<DrawingBox> ownBodies;
  // For the size of a circle, its centre; for a diameter seen from the side and the width of a slot or tab, the line
  // along the middle of that. The value stands nearer to it than to one that looks alike, or it would be read as the
  // size of that.
  Segment2D measured;
  std::vector<Segment2D> likes;
  // Beside these, what such a size runs through neither with its line nor on the way to that: also where a keyway opens
  // the measured circle, and what lies close by in line with a width, as the eyes at the ends of a web. For others, the
  // bores, slots and pockets that their leaders keep off; of their own bore, they reach the rim.
  std::vector<Bore> otherBores;
  std::vector<DrawingBox> otherPockets;
  // Seen from the side, the measured wall has no outline there. Its size may end on that, but no arrow in line with it.
  std::vector<DrawingBox> gapsInWall;
};

using FacesInView = std::vector<std::reference_wrapper<const FaceOfPart>>;

// The same for many drawings, each part read once: for as long as the parts stay as they are.
class PartsInView {
public:
  PartsInView();
  // As the parts were before they changed.
  explicit PartsInView(const FormerGeometry& former);

  // Valid until the next question.
  const PartInView& Under(const Cover& place);
  // Also without an arrow.
  const PartInView& UnderText(const Cover& place);
  // For who asks for nothing else: none is copied.
  const std::vector<Segment2D>& EdgesUnderText(const Cover& place);
  // Whatever the drawing is about.
  bool HaveAnyUnder(const Cover& place);

private:
  // What a drawing is about, and the rest of what its view shows around that.
  struct PartsAround {
    PartsInPlace own = {};
    PartsInPlace below = {};                     // on which it means a place, too
    std::vector<const Silhouette*> beside = {};  // all others
    const std::vector<Silhouette>* shown = nullptr;
  };
  struct FacesUnder {
    FacesInView faces;
    Areas bodies;  // seen from the side
    PartInView part;
  };

  const FacesUnder& FacesUnderText(const Feature& drawing, const PartsAround& parts);
  static PartsInPlace PartsOf(const Feature& drawing);
  PartsAround LookAround(const Feature& drawing, const QORMathPlane& plane, const Points2D& places,
                         const PartsInPlace& own);
  const std::vector<FaceOfPart>& FacesIn(const PartInPlace& part);
  std::vector<Shape> AllIn(const QORDocument& document);
  // But for those below that another part hides.
  FacesInView FacesSeen(const PartsAround& parts);
  PartInView LookUnderDimension(const Feature& dimension);

  Moment moment_ = Moment::Now;
  std::function<std::vector<FaceOfPart>(const PartInPlace& part)> readFaces_;
  std::map<PartInPlace, std::vector<FaceOfPart>> faces_;
  std::map<std::tuple<const Feature*, PartsInPlace, PartsInPlace>, FacesUnder> underTexts_;  // by their views and parts
  std::map<std::pair<const Feature*, PartsInPlace>, std::vector<Silhouette>> shown_;         // by views and own parts
  PartInView answer_;
};

}  // namespace host
