// The palette of a running command, and what scenarios can expect of constructed geometry besides its shape.

#include "command/Engine.h"
#include "command/Palette.h"
#include "component/Refusal.h"
#include "constructed/ConstructedStore.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "player/verbs/SupportNames.h"
#include "ttrs/TTRSStore.h"

namespace player {
namespace {

using namespace host;

// The titles are collected while searching, so that a miss can offer them in the refusal. The
// first icon with the title is used, and the return leaves the loop at once.
void ClickIcon(const Act& act) {
  std::vector<std::string> titles;
  for (QORSktCheckAgent* agent : QORSktCheckAgent::InPalette())
    if (titles.emplace_back(agent->GetTitle().Utf8()) == act.Text("ICON"))
      return TheEngine().Act([&] { agent->ValueAnew(); });
  RefuseUnknown("icon", act.Text("ICON"), titles);
}

const Verbs constructedVerbs{
    "The palette", {{"use ICON from the palette", "Clicks an icon that the running command offers.", ClickIcon}}};

const SessionDescriber paletteFacts{[](Facts& facts) {
  std::vector<QORUnicodeString> titles;
  for (QORSktCheckAgent* agent : QORSktCheckAgent::InPalette()) titles.push_back(agent->GetTitle());
  facts.Add("palette", titles);
}};

void DescribeConstructed(Feature& geometry, Facts& facts) {
  // Geometry without a father is passed over too, and since nothing has been added yet, it gets no
  // facts from here.
  if (!geometry.Is(ConstructedType) || !geometry.Father()) return;
  facts.isListed = true;
  facts.Add("kind", "constructed geometry");
  Feature* source = geometry.Get(constructed::Source);
  // A lost source gives an empty list instead of a missing fact, so a scenario can still ask for
  // it.
  facts.Add("on", NamesOfGeometry(source ? Features{source} : Features()));
  // Valid means here that a shape can be had from the geometry.
  facts.Add("valid", ShapeOf(&geometry).has_value());
  Features associated;
  for (const Feature* own : geometry.Items(constructed::OwnTTRS)) associated = own->PointedAtBy(LinkedTTRS);
  facts.AddUnlessEmpty("associated", NamesOfGeometry(associated));
}

const Describer constructedFacts{10, DescribeConstructed};

}  // namespace
}  // namespace player
