/*
 * Provides the clipboard and deletion verbs, and names for the sub-nodes of the tree. The verbs
 * all go through RunEditCommand, which first makes the named objects the selection and then starts
 * the command by its header. The naming pair at the end works both ways: one function turns
 * "Set.1/Notes" into a path, the other turns such a path back into its name.
 */
#include "annotation/SubNode.h"
#include "command/Editor.h"
#include "command/Engine.h"
#include "command/User.h"
#include "component/Refusal.h"
#include "model/Feature.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "player/verbs/Subjects.h"

namespace player {
namespace {

using namespace host;

void RunEditCommand(const char* header, const Act& act) {
  QORCSO& selection = *Editor().GetCSO();
  QORSO paths;
  for (const Word& name : act.All("NAMES")) paths.AddElement(Find(name.text));
  // The point goes to the first path only; the pattern of `paste` allows `at` only after names, so
  // there is one.
  if (act.Has("at")) paths.PathAt(0)->SetHitPoint(act.Point());
  // Without names the selection stays as it is, and the command works on that.
  if (act.Has("NAMES"))
    TheEngine().Act([&] {
      // Emptying, filling and noting the choice form one act, which must be over before the
      // command starts, since the command receives no objects except through the selection.
      selection.Empty(0);
      selection.AddSO(paths);
      TheEngine().NoteChoice();
    });
  user::Start(*QORCommandHeader::GetHeaderFromList(header));
}

void Paste(const Act& act) { RunEditCommand("Paste", act); }

const Verbs editVerbs{
    "Clipboard and deletion (without names: of what is selected)",
    {
        {"delete [NAMES...]", "Selects and deletes. `Set.1/Notes` is a node of the tree.",
         [](const Act& act) { RunEditCommand("Delete", act); }},
        {"cut|copy [NAMES...]", "Selects annotations or features of a part, and puts them on the clipboard.",
         [](const Act& act) { RunEditCommand(act.Has("cut") ? "Cut" : "Copy", act); }},
        {"paste [onto NAMES... [at #X #Y #Z]]", "Pastes onto geometry or onto an annotation of the part in work.",
         Paste},
    }};

QORPathElement_var FindSubNode(const std::string& name, std::vector<std::string>&) {
  // Splits at the last slash, so that the part before it may contain slashes itself: "A/B/Notes"
  // looks for "Notes" below "A/B". Without a slash there is no path to search under.
  const std::size_t slash = name.rfind('/');
  const QORPathElement_var path = slash == name.npos ? nullptr : TryFind(name.substr(0, slash));
  for (QORIZEQSubNode* node : QORSubNodesOf(path ? path->GetLeaf() : nullptr))
    if (name.substr(slash + 1) == node->GetName() && path->AddChildElement(node->GetImpl())) return path;
  return nullptr;
}

// Rebuilds the name from the object that the node belongs to, and is empty for a leaf that is no
// sub-node.
std::string NameOfSubNode(const QORPathElement& path) {
  const QORIZEQSubNode_var node = path.GetLeaf();
  return node ? Concat(NameOf(Ask(node, &QORIZEQSubNode::GetNodeObject)), "/", node->GetName()) : "";
}

const Naming subNodeNames{{FindSubNode, NameOfSubNode}};

}  // namespace
}  // namespace player
