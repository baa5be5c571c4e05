/*
 * Keeps one session-wide list of the buttons that commands have put up and narrows it to the
 * current editor when it is read. InPalette skips entries that have died; ShowInPalette sweeps
 * them out.
 */
#include "command/Palette.h"

#include "command/Editor.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"

namespace {

struct Palette {
  std::vector<QORWeak<QORSktCheckAgent>> agents;
};

}  // namespace

std::vector<QORSktCheckAgent*> QORSktCheckAgent::InPalette() {
  std::vector<QORSktCheckAgent*> shown;
  for (QORSktCheckAgent* agent : host::InSession<Palette>().agents)
    if (agent && !agent->IsGone() && agent->GetEditor() == QORFrmEditor::GetCurrentEditor()) shown.push_back(agent);
  return shown;
}

void QORSktCheckAgent::ShowInPalette(bool shown) {
  auto& agents = host::InSession<Palette>().agents;
  // Taking itself out first keeps a button from being listed twice. Showing it again moves it to
  // the end.
  std::erase_if(agents, [&](const auto& agent) { return !agent || agent == this; });
  if (shown) agents.emplace_back(this);
}

QORUnicodeString QORSktCheckAgent::GetTitle() {
  // For the name "Pad" this looks up "Pad.Title" in the father. Without a father or such a text
  // the name is the title.
  const auto title = GetFather() ? GetFather()->FindResource(host::Concat(GetName(), ".Title")) : std::nullopt;
  return title.value_or(GetName());
}

QOR_CLASS(QORSktCheckAgent, QORDialogAgent)
