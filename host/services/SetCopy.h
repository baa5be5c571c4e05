#pragma once

#include "geometry/Motion.h"
#include "services/MemberCopy.h"

namespace host {

// What import and duplication share. Whatever a member uses of its set comes along when it is first asked for:
// constructed geometry, dittos, and what is sketched in a view.
class SetCopy : public MemberCopy {
protected:
  SetCopy(Feature& set, const Motion& motion) : MemberCopy(set), motion_(motion) {}

  // Before anything is copied into it, so that this makes room where geometry lies elsewhere.
  void PlaceView(const Feature& source, Feature& copy) const;
  // The last of that view. A drawing that several annotations show is copied once.
  Feature& CopyDrawing(const Feature& drawing, Feature& view);
  // With those of its drawing, which stays where it is, leaders and all.
  bool CopyLinksOfMember(const Feature& source, Feature& copy);
  // A capture looks at the copy as it did at the source, and nobody works in it.
  void SettleCapture(Feature& copy) const;
  // A deviation has directions; other members have none.
  void TurnDirections(Feature& copy) const;
  // What the user has said of the geometry of a TTRS, unless something was said of its like already.
  void CopyRespecification(Feature& source, Feature* like);
  void PairConstraint(const Feature& constraint);
  void PairByElements(const Feature& maker);
  // Renumbers what has a name that the document has already.
  void MakeNamesUnique(Feature& copy) const;

  Feature* LikeTTRS(Feature& ttrs) override;
  Features LikeElements(Feature& element) final;
  // For what lies outside all sets: geometry, features and their parameters.
  virtual Features LikeInPart(Feature& feature) = 0;
  // What lies elsewhere may be turned, and takes along what holds on it. In the same place, it only has other axes.
  void PairGeometry(Feature& element, const Features& likes, bool lieElsewhere = false);
  // A place on the like can be told in the same numbers as on its original, however large it is and wherever it lies.
  virtual bool HasAxesOfOriginal(Feature& like) const;

  const Motion motion_;

private:
  bool FollowsGeometry(const Feature& drawing) const;
  void CopyConstructed(Feature& geometry);
  void CopySketched(Feature& element);
  // The features that made and threaded two like elements are alike too, and so are their sizes, which drive
  // dimensions.
  void PairMakers(Feature& element, Feature& like);

  std::unordered_set<const Feature*> turned_;  // likes whose axes are not those of the original
};

}  // namespace host
