#pragma once

#include <functional>
#include <map>

#include "drafting/DraftingStore.h"
#include "geometry/OtherParts.h"
#include "geometry/PartOutline.h"
#include "math/Segment.h"

namespace host {

class FormerGeometry;
struct Cover;

// What a drawing lies over: the parts that it is about and those beside them, as its view shows them.
struct PartInView {
  struct Bore {
    QORMathPoint2D centre;
    double radius;
    bool looksAlike;
  };

  PartInView() = default;
  explicit PartInView(const Feature& drawing);

  // Under an arc, chords of the rims about its centre; else all. Under a straight line, circles seen end on don't
  // count.
  std::vector<Segment2D> edges;
  // What has to stay off them: the text, and the line of a dimension unless that crosses them.
  bool concernsText = true, concernsLine = false;
  // For a dimension, boxes round those that it doesn't measure. Slots, pockets and pads count as such, unless it
  // measures something in or on them. For others, what all round ones that are seen end on take up with their rims, and
  // boxes round slots and pockets that their arrows don't point into. For these and the size of a circle, boxes round
  // other parts too, but not where the arrow ends or the circle lies on one.
  std::vector<DrawingBox> holes;
  // For the size of a circle, its centre and the bores beside it. Its line runs through none of them, and its value
  // stands nearer to its own circle than to one that looks alike, or it would be read as the size of that.
  QORMathPoint2D centre;
  std::vector<Bore> otherBores;
};

// The same for many drawings, each part read once: for as long as the parts stay as they are.
class PartsInView {
public:
  PartsInView();
  // As the parts were before they changed.
  explicit PartsInView(const FormerGeometry& former);

  // Valid until the next question.
  const PartInView& Under(const Cover& place);

private:
  using PartInPlace = std::pair<const Feature*, const Feature*>;  // with its instance
  using PartsUnder = std::map<PartInPlace, Feature*>;             // by an element of each

  static PartsUnder PartsOf(const Feature& drawing);
  const std::vector<FaceOfPart>& FacesAround(Feature& element);
  PartInView LookUnderDimension(const Feature& dimension);
  PartInView LookUnderText(const Feature& drawing, const PartsUnder& parts);
  // Not those on which one of these places lies.
  void AddPartsBeside(const Points2D& places, double reach, const PartsUnder& parts, const QORMathPlane& plane,
                      std::vector<DrawingBox>& areas) const;

  Moment moment_ = Moment::Now;
  std::function<std::vector<FaceOfPart>(Feature& element)> readFaces_;
  std::map<PartInPlace, std::vector<FaceOfPart>> faces_;
  std::map<std::pair<const Feature*, std::vector<PartInPlace>>, PartInView> underTexts_;  // by their views
  PartInView underOther_;
};

}  // namespace host
