/*
 * Turns script lines about commands, picks, selection, visibility, undo and the viewpoint into the
 * steps a user would take, and describes the running command afterwards. The verb table binds each
 * pattern to a handler, which reads its words from the act, resolves names through Find or
 * HeaderNamed, and then works through the user functions, the engine or the model. A handler that
 * can't go on, or an expectation that isn't met, ends in a thrown Refusal whose text tells the
 * script what was found instead. The session describer at the end reads its facts from the engine,
 * the journal and the current editor.
 */
#include <algorithm>

#include "annotation/Visibility.h"
#include "command/Application.h"
#include "command/StateCommand.h"
#include "command/User.h"
#include "component/Catalogues.h"
#include "component/Refusal.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "player/core/Report.h"
#include "player/verbs/Holding.h"
#include "player/verbs/ModelChange.h"
#include "player/verbs/Subjects.h"
#include "services/AnnotationAgents.h"
#include "visual/Viewer.h"

namespace player {
namespace {

using namespace host;

// Tells two failures apart. A name that the workbench texts define but that yields no header is
// refused with the first word of its definition, as the class that isn't registered; a name that
// has neither is refused together with the names on offer. The reference returned is thus never
// null.
QORCommandHeader& HeaderNamed(const std::string& name) {
  Editor();
  QORCommandHeader* header = QORCommandHeader::GetHeaderFromList(name.c_str());
  if (const auto definition = FindText(QORCommandHeader::Workbench, name); !header && definition)
    throw Refusal(Concat("the header ", name, " starts ", Split(definition->Utf8(), " ").front(),
                         ", and no QOR_COMMAND line registers that class"));
  if (!header) RefuseUnknown("header", name, QORCommandHeader::OfferedNames());
  return *header;
}

// Availability is tested before the start, so a header that is greyed out throws and no command
// begins. Going through HeaderNamed first means that an unknown header and an unavailable one give
// different refusals.
void StartHeader(QORCommandHeader& header, std::optional<QORString> argument = std::nullopt) {
  if (!header.IsAvailable())
    throw Refusal(
        Concat(Quoted(header.GetTitle().Utf8()), " is greyed out; it does not apply to what is selected or in work"));
  user::Start(header, std::move(argument));
}

void Start(const Act& act) {
  StartHeader(HeaderNamed(act.Text("HEADER")),
              act.Has("OPTION") ? std::optional<QORString>(act.Text("OPTION")) : std::nullopt);
}

// A mouse can't hit a face where it isn't.
QORMathPoint HitOn(const QORPathElement& path, const QORMathPoint& aim) {
  // Distance up to which the aim counts as being on the face. With the nearest point 0.4 away the
  // aim itself is returned unchanged; with it 3 away the nearest point is returned and the report
  // says so.
  constexpr double Reach = 1;
  const std::optional<Shape> shape = ShapeOf(Feature::Of(path.GetLeaf(), FaceType));
  // The shape is moved by the placement of its path first, so that it is compared with the aim
  // where the face really stands. Without a shape the aim stands in for the hit, the distance is
  // 0, and the aim comes back as given.
  const QORMathPoint hit = shape ? (PlacementOf(path) * *shape).NearestWithin(aim) : aim;
  if (hit.DistanceTo(aim) <= Reach) return aim;
  TheReport().Say(Concat("that point is not on the face; the nearest one is taken: ", hit.x, " ", hit.y, " ", hit.z));
  return hit;
}

void Pick(const Act& act) {
  const QORPathElement_var path = Find(act.Text("NAME"));
  // Only objects with the visibility interface can be refused here; for others the cast gives null
  // and the pick goes on.
  if (const QORIZEQVisibility_var picked = path->GetLeaf(); picked && !picked->IsShown())
    throw Refusal(Concat(act.Text("NAME"), " is hidden; `select` reaches it in the tree"));
  // The hit point has to be on the path before the pick, which receives nothing but the path.
  if (act.Has("at")) path->SetHitPoint(HitOn(*path, act.Point()));
  // A named object, so that it lives until the function returns and spans the pick; an unnamed
  // temporary would be gone before the click.
  const Holding keys(act);
  user::Pick(*path);
}

// All names are looked up before the selection is touched, so a name that ends the act leaves the
// old selection in place. For `select nothing` the set of paths stays empty, and replacing the
// selection with it clears it.
void Select(const Act& act) {
  QORSO paths;
  if (!act.Has("nothing"))
    for (const Word& name : act.All("NAMES")) paths.AddElement(Find(name.text));
  QORCSO& selection = *Editor().GetCSO();
  // The replacement and the note of the choice belong to one act of the engine, in this order, so
  // that the choice is noted when the selection already holds the new paths.
  TheEngine().Act([&] {
    selection.Replace(paths);
    TheEngine().NoteChoice();
  });
}

// Serves both verbs: the word `hide` decides the title of the model change and the flag that is
// set, and its absence means reveal.
void HideOrReveal(const Act& act) {
  const QORIZEQVisibility_var object = Find(act.Text("NAME"))->GetLeaf();
  if (!object) throw Refusal(act.Text("NAME") + " is no annotation, view or capture");
  ChangeModel(act.Has("hide") ? "Hide" : "Show", [&] { object->SetShown(!act.Has("hide")); });
}

void ExpectHeader(const Act& act) {
  Editor();
  const QORCommandHeader* header = QORCommandHeader::GetHeaderFromList(act.Text("HEADER").c_str());
  const char* state = !header ? "absent" : header->IsAvailable() ? "available" : "unavailable";
  // The state found is itself one of the words of the pattern, so asking whether the act has it is
  // the comparison. A header that isn't found gives "absent", which passes for `is absent` and is
  // refused for the other two.
  if (!act.Has(state)) throw Refusal(Concat("the header ", act.Text("HEADER"), " is ", state));
}

void ExpectIcon(const Act& act) {
  Editor();
  const QORCommandHeader* header = QORCommandHeader::GetHeaderFromList(act.Text("HEADER").c_str());
  // A missing header is treated like one without an icon name, so the refusal speaks of the icon
  // and not of the header.
  const std::string icon = header ? header->GetIconName() : "";
  if (icon != act.Text("ICON")) throw Refusal(Concat("the icon of ", act.Text("HEADER"), " is ", Quoted(icon)));
}

void UndoOrRedo(const Act& act) {
  const char* verb = act.Has("undo") ? "undo" : "redo";
  const std::optional<std::string> title = act.Has("undo") ? TheEngine().Undo() : TheEngine().Redo();
  // No title means that nothing was undone or redone. That is a refusal only while the engine is
  // selecting; while a command runs it is merely reported, and the script goes on.
  if (!title && TheEngine().IsSelecting()) throw Refusal(Concat("there is nothing to ", verb));
  // The ending completes either verb: "undo" gives "undone: " and "redo" gives "redone: ",
  // followed by the title.
  TheReport().Say(title ? Concat(verb, "ne: ", *title) : Concat("the running command has nothing to ", verb));
}

void Look(const Act& act) {
  Editor();
  // A length within the tolerance is no direction, so it is refused before the viewpoint changes.
  if (act.Vector().Norm() <= QOREpsg) throw Refusal("the direction of sight can't be 0 0 0");
  QOR3DViewpoint& viewpoint = *QORViewer::GetSelectedViewer()->GetMain3DViewpoint();
  // The whole viewpoint is replaced at once. Its new parts are worked out before the assignment,
  // so an omitted `up` or `from` keeps what the viewer has now.
  viewpoint = {act.Vector(), act.Has("up") ? act.Vector("U") : viewpoint.GetUpDirection(),
               act.Has("from") ? act.Point("E") : viewpoint.GetOrigin()};
}

// Several patterns may share a handler, which then tells them apart by asking the act for a
// literal word, as Select does with `nothing`. Rewording a pattern therefore means changing the
// handler too.
const Verbs commandVerbs{
    "Commands and picks",
    {
        {"start HEADER [with OPTION]", "Starts a command by its header, or by the name of its class.", Start},
        {"pick NAME [at #X #Y #Z] [with shift|control]", "Clicks on a face, an edge, an annotation, a view ...", Pick},
        {"click at #X #Y #Z [with shift|control]", "Clicks in empty space, on the line of sight through that point.",
         [](const Act& act) {
           // Declared before the click for the same reason as in Pick: it must outlive it.
           const Holding keys(act);
           user::ClickInSpace(act.Point());
         }},
        {"double-click NAME", "Edits or activates an object.",
         [](const Act& act) { user::DoubleClick(*Find(act.Text("NAME"))); }},
        {"select NAMES...", "Makes these objects the selection, as in the tree.", Select},
        {"select nothing", "Empties the selection.", Select},
        {"hide|reveal NAME", "Takes an annotation, view or capture off the screen, or puts it back.", HideOrReveal},
        {"expect header HEADER is available|unavailable|absent", "Looks at a header of the workbench.", ExpectHeader},
        {"expect header HEADER has icon ICON", "The one that its menu entry was given last.", ExpectIcon},
        {"escape", "Breaks the running command off.", [](const Act&) { TheEngine().Escape(); }},
        {"repeat", "Keeps the running command going, round after round.",
         [](const Act&) {
           if (!TheEngine().Repeat()) throw Refusal("the running command can't be repeated");
         }},
        {"undo|redo", "The last step or, while a command runs, its last act.", UndoOrRedo},
        {"look along #X #Y #Z [up #UX #UY #UZ] [from #EX #EY #EZ]",
         "Turns the viewer. At first it looks along 0 0 -1, with 0 1 0 up.", Look},
    }};

// The viewer's refusing cursor wins over the agents. After that the first listening agent that
// takes indications decides between "OK" and "cross", and later ones aren't asked; "usual" is left
// when there is none.
const char* Cursor() {
  const QORViewer* viewer = QORViewer::GetSelectedViewer();
  if (viewer && viewer->GetCursor() == QORViewer::RefusingCursor) return "refusing";
  for (QORDialogAgent* agent : TheEngine().ListeningAgents())
    if (const auto* click = dynamic_cast<QORDbcIndicationAgent*>(agent))
      return click->GetIndicationAgentStyle() == QORDbcIndicationAgent::MeansOK ? "OK" : "cross";
  return "usual";
}

const SessionDescriber commandFacts{[](Facts& facts) {
  QORCommand& command = TheEngine().Activated();
  // While the engine is selecting the command goes by its name, otherwise by its class.
  facts.Add("command", TheEngine().IsSelecting() ? command.GetName() : command.IsA());
  auto* graph = dynamic_cast<QORStateCommand*>(&command);
  // The fact is added in any case, and is empty for a command without a state graph or one that
  // has no current state.
  facts.Add("state", graph && graph->GetCurrentState() ? AsWord(graph->GetCurrentState()->GetName()) : "");
  facts.Add("prompt", TheEngine().Prompt());
  facts.AddDetail("cursor", Cursor());
  facts.Add("undo steps", TheJournal().StepCount());
  // Without a current editor these three facts are missing altogether, not empty.
  if (QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor()) {
    facts.Add("workshop", editor->GetWorkshop().Utf8());
    facts.Add("selection", editor->GetCSO()->Paths());
    facts.Add("highlighted", editor->GetHSO()->Paths());
  }
}};

}  // namespace
}  // namespace player
