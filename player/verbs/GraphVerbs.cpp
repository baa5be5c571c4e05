// The graph in a dialog. A node is named by its place: 1 is the root, 1.2 its second child.

#include "command/Engine.h"
#include "component/Refusal.h"
#include "dialog/DialogUser.h"
#include "dialog/GraphViewer.h"
#include "player/core/Report.h"
#include "player/verbs/Expectations.h"

namespace player {
namespace {

using namespace host;

using Places = std::vector<std::pair<std::string, QORGraphNode*>>;

// Searches depth first, children in their order, and returns the first viewer found. Where the
// cast fails, `viewer` is reused for the result of the search below that child.
QORGraphViewer* ViewerIn(QORDialog& parent) {
  for (QORDialog* child : parent.GetChildren()) {
    auto* viewer = dynamic_cast<QORGraphViewer*>(child);
    if (viewer || (viewer = ViewerIn(*child))) return viewer;
  }
  return nullptr;
}

// Refuses instead of returning null, so callers can use the reference at once. With several
// dialogs open, the first one shown that has a graph wins.
QORGraphViewer& Viewer() {
  for (QORDlgWindow* window : QORDlgWindow::Shown())
    if (QORGraphViewer* viewer = ViewerIn(*window)) return *viewer;
  throw Refusal("no dialog with a graph is open");
}

// Adds a node before its children, so the list reads from the root downwards. A null root gives an
// empty list.
void AppendPlaces(QORGraphNode* node, const std::string& place, Places& places) {
  if (!node) return;
  places.emplace_back(place, node);
  // The number is raised before it is used, so children count from 1: the first child of 1.2
  // becomes 1.2.1.
  for (int number = 0; QORGraphNode * child : node->GetChildren())
    AppendPlaces(child, Concat(place, ".", ++number), places);
}

// Built anew for each call, since places shift when the graph changes; don't keep them across an
// act.
Places AllPlaces() {
  Places places;
  AppendPlaces(Viewer().GetFirstNode(), "1", places);
  return places;
}

// Null for an act on the background.
QORGraphNode* NodeOf(const Act& act) {
  // `click beside the nodes` has no NODE word and gets null here. A place that doesn't exist is
  // refused with all the places there are, rather than taken for the background.
  if (!act.Has("NODE")) return nullptr;
  std::vector<std::string> known;
  for (const auto& [place, node] : AllPlaces()) {
    if (place == act.Text("NODE")) return node;
    known.push_back(place);
  }
  RefuseUnknown("node", act.Text("NODE"), known);
}

Facts FactsOfNode(const QORGraphNode& node) {
  Facts facts;
  facts.Add("text", node.GetText());
  facts.Add("icon", node.GetIconName().Utf8());
  facts.Add("mask", node.GetMask().Utf8());
  facts.Add("current", node.IsHighlighted());
  // Needs the open viewer, as the node itself isn't asked whether it is the centre. Facts added as
  // details are left out by ShowGraph.
  facts.AddDetail("centred", Viewer().GetCentre() == &node);
  facts.AddDetail("children", node.GetChildren().size());
  return facts;
}

void ShowGraph(const Act&) {
  for (const auto& [place, node] : AllPlaces()) {
    std::vector<std::string> said;
    const Facts facts = FactsOfNode(*node);
    for (const Facts::Fact& fact : facts.All())
      if (!fact.isDetail) said.push_back(fact.name + " " + fact.value);
    TheReport().Say(Concat(place, ": ", Join(said, ", ")));
  }
}

// Node and viewer are looked up before the engine acts, so a wrong place is refused without any
// click. A null node is passed on as a click on the background.
void ClickInGraph(const Act& act) {
  QORGraphNode* node = NodeOf(act);
  QORGraphViewer& viewer = Viewer();
  TheEngine().Act([&] { viewer.Click(node); });
}

// The menu is open for the time of one act only.
QORDlgContextualMenu& OpenMenu(const Act& act) {
  QORGraphNode* node = NodeOf(act);
  QORGraphViewer& viewer = Viewer();
  TheEngine().Act([&] { viewer.OpenMenu(node); });
  // Hidden as soon as it has been opened; the callers still read its items and notify them.
  viewer.GetGraphContextualMenu()->SetVisibility(QORDlgHide);
  return *viewer.GetGraphContextualMenu();
}

void Choose(const Act& act) {
  // Opens the menu first and then looks for the entry in it.
  QORDlgPushItem& item = QORDlgUser::ItemOf(OpenMenu(act), act.Text("ENTRY"));
  // Sends the notification of a pressed item from the item itself, so that whatever listens to it
  // reacts as to a click.
  TheEngine().Act([&] { item.SendNotification(&item, item.GetPushIActivateNotification()); });
}

// Turns the titles into one fact called "entries", so that Expect can judge `is`, `contains` and
// `lacks` on a menu as on any other fact.
void ExpectMenu(const Act& act) {
  std::vector<QORUnicodeString> titles;
  for (const auto& [title, item] : QORDlgUser::ItemsOf(OpenMenu(act))) titles.emplace_back(title);
  Facts facts;
  facts.Add("entries", titles);
  Expect(act, "the menu's ", facts, "entries");
}

// The pattern of this verb requires NODE, so NodeOf gives a node or refuses, and the dereference
// holds.
void ExpectNode(const Act& act) {
  Expect(act, Concat("node ", act.Text("NODE"), " "), FactsOfNode(*NodeOf(act)), act.Text("FACT"));
}

// Both click verbs share one handler, which tells them apart by whether the act has a NODE.
const Verbs graphVerbs{"The graph in a dialog",
                       {
                           {"click node NODE", "1 is the root, 1.2 its second child.", ClickInGraph},
                           {"click beside the nodes", "On the background of the graph.", ClickInGraph},
                           {"choose ENTRY from the menu of node NODE", "Right-clicks a node.", Choose},
                           {"expect the menu of node NODE is|contains|lacks VALUE...",
                            "Right-clicks a node and reads all entries.", ExpectMenu},
                           {"expect node NODE FACT is|are|contains|lacks VALUE...",
                            "Its text, icon, mask, current, centred or children.", ExpectNode},
                           {"show graph", "Prints all nodes.", ShowGraph},
                       }};

}  // namespace
}  // namespace player
