// Leaders and gaps straight from the host, as a document that was drawn elsewhere would bring them.

#include "component/Errors.h"
#include "component/Refusal.h"
#include "drafting/Leader.h"
#include "drafting/LeaderStore.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "player/verbs/ModelChange.h"
#include "ttrs/TTRSStore.h"

namespace player {
namespace {

using namespace host;

// Refuses when no drawing is behind the object, so callers get a reference they needn't test.
Feature& DrawingNamed(const std::string& name) {
  Feature* drawing = DrawingBehind(Find(name)->GetLeaf());
  if (!drawing) throw Refusal(name + " is no drawn annotation");
  return *drawing;
}

// The TTRS of geometry, else the drawing of an annotation.
Feature& TargetNamed(const std::string& name, QORDocument& document) {
  // May make a feature in the document, so it belongs inside ChangeModel, where a failure takes it
  // back.
  Feature* ttrs = FindOrMakeTTRS(document, {Feature::Of(Find(name)->GetLeaf())});
  return ttrs ? *ttrs : DrawingNamed(name);
}

// Further ends count too, each behind its leader.
Feature& LeaderOf(const Act& act) {
  // Leaders are numbered from 1 in the order of AllLeadersOf. With two leaders, 0 and 3 are
  // refused and 2 gives index 1.
  const Features leaders = AllLeadersOf(DrawingNamed(act.Text("NAME")));
  if (act.Integer("N") < 1 || act.Integer("N") > std::ssize(leaders))
    throw Refusal(Concat(act.Text("NAME"), " has no leader ", act.Text("N"), "; it has ", leaders.size()));
  return *leaders[act.Integer("N") - 1];
}

// With the prefix "E" it reads EX and EY, the second point of an act.
QORMathPoint2D PointOf(const Act& act, const std::string& prefix = {}) {
  return {act.Number(prefix + "X"), act.Number(prefix + "Y")};
}

void GiveLeader(const Act& act) {
  Feature& father = act.Has("N") ? LeaderOf(act) : DrawingNamed(act.Text("NAME"));
  // With an N the father is itself a leader, and the new one becomes a further end of it. The
  // check comes before ChangeModel, so a refusal touches nothing.
  if (!father.Is(LeaderType) && !father.Is(DrawingWithLeadersType)) throw Refusal("a dimension takes no leader");
  ChangeModel("Add a leader", [&] {
    // Resolved before the leader is added, so a wrong target name is refused first.
    Feature* target = act.Has("on") ? &TargetNamed(act.Text("TARGET"), *father.Document()) : nullptr;
    Feature& leader = AddLeader(father, PointOf(act));
    // By now the leader exists. The QORError makes ChangeModel take it back and refuse with this
    // text.
    if (target && !MakeLink(leader, PositionLinkType, *target, 1)) throw QORError("the target follows this annotation");
  });
}

void Interrupt(const Act& act) {
  // Looked up before the change, so a wrong number is refused without starting one.
  const QORIDrwLeader_var leader = &LeaderOf(act);
  ChangeModel("Interrupt a leader", [&] { leader->AddInterruption(PointOf(act), PointOf(act, "E")); });
}

const Verbs verbs{"Leaders without a command",
                  {
                      {"give NAME a leader to #X #Y [on TARGET]",
                       "A further leader, free or on another annotation. Points are those of the view.", GiveLeader},
                      {"give leader #N of NAME an end at #X #Y [on TARGET]", "A further end of a leader.", GiveLeader},
                      {"interrupt leader #N of NAME from #X #Y to #EX #EY", "A gap in a leader.", Interrupt},
                  }};

}  // namespace
}  // namespace player
