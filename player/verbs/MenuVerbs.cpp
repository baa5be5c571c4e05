// What the entries of contextual menus depend on, and what they change.

#include "annotation/AnnotationStore.h"
#include "command/User.h"
#include "component/Refusal.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionInterruptions.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "player/verbs/ModelChange.h"

namespace player {
namespace {

using namespace host;

void LockAnnotation(const Act& act) {
  Feature* annotation = Feature::Of(Find(act.Text("NAME"))->GetLeaf(), zeq::AnnotationType);
  if (!annotation) throw Refusal(Concat(act.Text("NAME"), " is no annotation"));
  ChangeModel(Concat("Lock ", annotation->DisplayName()), [&] {
    annotation->Set(zeq::Permissions, annotation->Get(zeq::Permissions) & ~(zeq::MayModify | zeq::MayEdit));
  });
}

void ExpectWholeMenu(const Act& act) {
  std::vector<std::string> found;
  for (const MenuEntry& entry : user::RightClick(*Find(act.Text("NAME")))) {
    const char* mark = !entry.isAvailable ? "-" : entry.header && entry.header->GetCmdState() ? "*" : "";
    found.push_back(mark + entry.name);
  }
  user::CloseMenu();
  const std::string read = found.empty() ? "nothing" : Join(found, " ");
  const bool fits = act.Has("ends") ? read.ends_with(" " + act.Text("HEADERS")) : read == act.Text("HEADERS");
  if (!fits) throw Refusal(Concat("the menu of ", act.Text("NAME"), " holds ", read));
}

const Verbs menuVerbs{
    "Contextual menus",
    {
        {"expect the menu of NAME holds HEADERS...",
         "All entries in order, or nothing. - marks one that is greyed out, * one that is ticked.", ExpectWholeMenu},
        {"expect the menu of NAME ends with HEADERS...", "The same for its last entries.", ExpectWholeMenu},
        {"lock NAME", "Forbids the modification and the edition of an annotation.", LockAnnotation},
    }};

void DescribeForMenus(Feature& feature, Facts& facts) {
  if (feature.Is(zeq::SetType) && facts.wantsDetails) {
    facts.AddDetail("order of annotations", feature.Get(zeq::Annotations));
    facts.AddDetail("order of views", feature.Get(zeq::Views));
    facts.AddDetail("order of captures", feature.Get(zeq::Captures));
  }
  if (const Feature* dimension = DimensionDrawingBehind(&feature))
    facts.AddUnlessEmpty("interruptions", InterruptionsOf(*dimension));
}

const Describer menuFacts{32, DescribeForMenus};

}  // namespace
}  // namespace player
