/*
 * Runs scenario lines for the tests, reads facts and dumps back, and checks at the end of each
 * test that no fault was logged and no object leaked.
 */
#include "support/HostTest.h"

#include "component/Refusal.h"
#include "model/Feature.h"
#include "player/core/Scenario.h"

std::string FactOf(QORBaseUnknown* annotation, const char* name) {
  if (!host::Feature::Of(annotation)) return "refused";
  const player::Facts facts = player::FactsOf(*host::Feature::Of(annotation));
  return facts.Find(name) ? facts.Find(name)->value : "no such fact";
}

HostTest::~HostTest() {
  // The order counts: closing may still log faults, so the log is read afterwards, and live
  // objects are counted only once the session is gone.
  session_->CloseAll();
  EXPECT_EQ(host::Log::Faults(), std::vector<std::string>());
  session_.reset();
  EXPECT_EQ(QORBaseUnknown::LiveCount() + QORTracking::Count(), liveAtStart_) << "objects were never released";
}

void HostTest::Play(const std::string& lines) { player::Scenario("test", lines).Play(); }

std::string HostTest::RefusalOf(const std::string& lines) {
  try {
    Play(lines);
    return "";
  } catch (const host::Refusal& refusal) {
    return refusal.what();
  }
}

std::vector<std::string> HostTest::Dump() {
  std::vector<std::string> lines;
  for (QORDocument* document : QORDocument::All()) std::ranges::move(document->Dump(), std::back_inserter(lines));
  return lines;
}
