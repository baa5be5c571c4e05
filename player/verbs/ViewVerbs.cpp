// States that no command of the workbench brings about, and further facts of sets and views.

#include <algorithm>
#include <set>

#include "annotation/Annotation.h"
#include "annotation/DisplayArea.h"
#include "component/Refusal.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "player/verbs/ModelChange.h"
#include "player/verbs/Subjects.h"
#include "ttrs/TTRSStore.h"
#include "ttrs/Versioning.h"
#include "visual/Viewer.h"

namespace player {
namespace {

using namespace host;

// An RGE that several supports share is held once, so it is aged and counted once.
std::set<Feature*> RGEsIn(const Feature& set) {
  std::set<Feature*> rges;
  for (const Feature* member : set.Owned())
    for (Feature* support : member->Items(zeq::Supports))
      for (Feature* rge : RGEsOf(*support)) rges.insert(rge);
  return rges;
}

// The version goes on the set and on each RGE beneath its annotations, since DescribeAge looks at
// both. The marker is written as 0, which DescribeAge reads as not upgraded. Missing services are
// refused before the model change begins.
void Age(const Act& act) {
  Feature& set = Named(act, zeq::SetType, "annotation set");
  const int version = act.Integer("VERSION");
  const QORITTRSVersionningServices_var versions = CreateQORITTRSVersionningServices();
  if (!versions) throw Refusal("the versioning services were taken away");
  ChangeModel(Concat("Age ", set.DisplayName()), [&] {
    versions->SetVersion(&set, version, 0);
    for (Feature* rge : RGEsIn(set)) versions->SetVersion(rge, version, 0);
  });
}

void Clip(const Act& act) {
  Feature& view = Named(act, zeq::ViewType, "view");
  ChangeModel(Concat("Clip at ", view.DisplayName()), [&] { view.Set(zeq::Clip, true); });
}

// Serves both "bind" and "lock", told apart by the word "lock" in the act.
void Forbid(const Act& act) {
  Feature& annotation = Named(act, zeq::AnnotationType, "annotation");
  const int forbidden = act.Has("lock") ? zeq::MayModify | zeq::MayEdit : zeq::MayTransfer;
  // Only the bits in question are cleared and the rest stay as they were, so binding and then
  // locking an annotation leaves it with both restrictions. Nothing here grants a permission
  // again.
  ChangeModel(Concat(act.Has("lock") ? "Lock " : "Bind ", annotation.DisplayName()),
              [&] { annotation.Set(zeq::Permissions, annotation.Get(zeq::Permissions) & ~forbidden); });
}

void Restrict(const Act& act) {
  // Named has already refused whatever is not drawable, so the interface is asked of a feature of
  // that type.
  const QORIZEQManipRestriction_var annotation = &Named(act, zeq::DrawableType, "annotation");
  ChangeModel("Restrict the handles", [&] { annotation->SetRestricted(1); });
}

// "bind" and "lock" share one function, which depends on the word "lock" in the pattern; renaming
// that verb alone would turn it into the other.
const Verbs viewVerbs{
    "States that other workbenches and applications bring about",
    {
        {"age NAME to version #VERSION", "Makes a set look as if that version had stored it.", Age},
        {"clip the model at NAME", "Makes a view the clipping plane.", Clip},
        {"bind NAME to its view", "Forbids the transfer of an annotation.", Forbid},
        {"lock NAME", "Forbids the modification and the edition of an annotation.", Forbid},
        {"restrict the handles of NAME", "As an application does that draws the annotation itself.", Restrict},
    }};

// A set of the current version gets none of these facts, so their presence alone tells that a set
// is old. The version stays 0 when there are no services to ask.
void DescribeAge(Feature& set, Facts& facts) {
  int version = 0, marker = 0;
  if (const auto versions = CreateQORITTRSVersionningServices()) versions->GetVersion(&set, version, marker);
  if (version == QORITTRSVersionningServices::CurrentVersion) return;
  facts.Add("version", version);
  facts.Add("upgraded", marker == 1);
  // Counts the RGEs that offer QORIMigrateRGE, each once, however many annotations stand on it.
  facts.Add("old elements", std::ranges::count_if(RGEsIn(set), [](Feature* rge) { return Is<QORIMigrateRGE>(rge); }));
}

// Sets and views are tested separately, and other features leave without a fact from here.
const Describer viewFacts{15, [](Feature& feature, Facts& facts) {
                            if (feature.Is(zeq::SetType)) DescribeAge(feature, facts);
                            if (!feature.Is(zeq::ViewType)) return;
                            facts.AddUnlessEmpty("display area", zeq::DisplayAreaOf(feature));
                            facts.AddDetail("clipping", feature.Get(zeq::Clip));
                          }};

// All three values come from the main 3D viewpoint of the selected viewer; without a viewer they
// are left out.
const SessionDescriber sight{[](Facts& facts) {
  QORViewer* viewer = QORViewer::GetSelectedViewer();
  if (!viewer) return;
  facts.Add("sight", viewer->GetMain3DViewpoint()->GetSightDirection());
  facts.Add("up", viewer->GetMain3DViewpoint()->GetUpDirection());
  facts.Add("eye", viewer->GetMain3DViewpoint()->GetOrigin());
}};

}  // namespace
}  // namespace player
