/*
 * Collects named facts about features and about the session, and translates between names and
 * paths. The knowledge comes from describers and namers that enter themselves through constants;
 * FactsOf and SessionFacts run the describers, while the finding functions and NameOf ask the
 * namers before they turn to aliases and display names. Both directions prefer the editor's
 * current context.
 */
#include "player/core/Facts.h"

#include <algorithm>
#include <map>

#include "command/Editor.h"
#include "component/Refusal.h"
#include "geometry/ElementStore.h"
#include "player/core/Words.h"

namespace player {
namespace {

using namespace host;

struct Registered {
  // Ordered by rank, and within one rank by entry: ranks 2, 1, 2 run as 1, then the first 2, then
  // the second.
  std::multimap<int, void (*)(Feature&, Facts&)> describers;
  std::vector<void (*)(Facts&)> sessionDescribers;
  std::vector<Namer> namers;
};

Registered& TheRegistered() {
  // Made at first use, since the constants that enter functions are initialised in no fixed order
  // across files. It is never destroyed, so it outlives all of them.
  static auto& registered = *new Registered;
  return registered;
}

// The document of the current editor comes first.
std::vector<QORDocument*> DocumentsToSearch() {
  std::vector<QORDocument*> documents = QORDocument::AllJournaled();
  // Stable, so the other documents keep their order. As the first match wins, an alias used twice
  // means the object in the current document.
  if (QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor())
    std::ranges::stable_partition(documents, [&](QORDocument* each) { return each == editor->GetDocument(); });
  return documents;
}

// Without the instances that may show its document.
QORPathElement_var PathAtHome(QORBaseUnknown* object) {
  QORDocument* document = QORDocument::Of(object);
  // Starts from the first root of the object's own document. If no path leads from there, the
  // object alone makes up the path.
  const QORPathElement home(document && !document->Roots().empty() ? document->Roots().front() : nullptr);
  const QORPathElement_var path = QORPathOf(object, &home);
  return path ? path : QORNew<QORPathElement>(object);
}

// An element counts only while it has a shape, so an alias left on one without a shape finds
// nothing.
bool HasName(const Feature* feature) { return feature->Find(Alias) && (!feature->Is(ElementType) || ShapeOf(feature)); }

QORPathElement_var FindByAnyName(const std::string& name, std::vector<std::string>& known) {
  // Namers go first and can therefore shadow an alias. Each one that fails adds its names to
  // `known`, which later serves the refusal.
  for (const Namer& namer : TheRegistered().namers)
    if (QORPathElement_var path = namer.find(name, known)) return path;
  for (QORDocument* document : DocumentsToSearch())
    for (Feature* feature : document->FeaturesWithAlias(name))
      if (HasName(feature)) return PathInWork(*feature);
  return nullptr;
}

}  // namespace

Describer::Describer(int rank, void (*describe)(Feature&, Facts&)) {
  TheRegistered().describers.emplace(rank, describe);
}
SessionDescriber::SessionDescriber(void (*describe)(Facts&)) { TheRegistered().sessionDescribers.push_back(describe); }
Naming::Naming(Namer namer) { TheRegistered().namers.push_back(namer); }

const Facts::Fact* Facts::Find(const std::string& name) const {
  // If a name was added twice, the first fact is found. The pointer holds only until another fact
  // is added.
  const auto found = std::ranges::find(facts_, name, &Fact::name);
  return found == facts_.end() ? nullptr : &*found;
}

std::string Facts::WrittenObject(QORBaseUnknown* object) { return object ? AsWord(NameOf(object)) : "none"; }

Facts FactsOf(Feature& feature, bool withDetails) {
  Facts facts;
  // Set before the describers run, because they read it to decide whether to work out costly
  // details.
  facts.wantsDetails = withDetails;
  for (const auto& [rank, describe] : TheRegistered().describers) describe(feature, facts);
  if (!withDetails) return facts;
  facts.AddDetail("name", feature.DisplayName());
  facts.AddDetail("late type", feature.Type().Name());
  return facts;
}

Facts SessionFacts() {
  Facts facts;
  for (const auto describe : TheRegistered().sessionDescribers) describe(facts);
  return facts;
}

QORPathElement_var PathInWork(Feature& feature) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  const QORPathElement inWork = editor ? editor->GetUIActiveObject() : QORPathElement();
  // Tried from the active object first, so that of several instances the one being worked in is
  // meant.
  const QORPathElement_var path = QORPathOf(&feature, &inWork);
  return path ? path : PathAtHome(&feature);
}

QORPathElement_var TryFind(const std::string& name) {
  std::vector<std::string> known;
  return FindByAnyName(name, known);
}

QORPathElement_var TryFind(const std::string& name, std::vector<std::string>& known) {
  if (QORPathElement_var path = FindByAnyName(name, known)) return path;
  // Aliases are gathered only after a failure, as this goes through every feature of the
  // documents.
  for (QORDocument* document : DocumentsToSearch())
    for (const Feature* feature : document->AllFeatures())
      if (HasName(feature)) known.push_back(feature->Get(Alias).Utf8());
  return nullptr;
}

QORPathElement_var Find(const std::string& name) {
  if (!QORFrmEditor::GetCurrentEditor()) throw Refusal("no part is open; begin with `open Plate`");
  std::vector<std::string> known;
  QORPathElement_var path = TryFind(name, known);
  if (!path) RefuseUnknown("object", name, known);
  return path;
}

std::string NameOf(QORBaseUnknown* objectOrPath) {
  // Stays null when the argument is no path; then a path is made from the object. Namers have the
  // first say, then the feature's display name, then the class name, and a null or dead leaf reads
  // "deleted".
  QORPathElement_var path = objectOrPath;
  if (!path) path = PathAtHome(objectOrPath);
  for (const Namer& namer : TheRegistered().namers)
    if (std::string name = namer.name(*path); !name.empty()) return name;
  if (Feature* feature = Feature::Of(path->GetLeaf())) return feature->DisplayName().Utf8();
  return path->GetLeaf() && !path->GetLeaf()->IsNull() ? path->GetLeaf()->IsA() : "deleted";
}

}  // namespace player
