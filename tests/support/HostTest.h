#pragma once

#include <gtest/gtest.h>

#include <optional>

#include "command/Application.h"
#include "component/Log.h"
#include "player/core/Facts.h"

// What the player shows of an annotation under this name.
std::string FactOf(QORBaseUnknown* annotation, const char* name);

// A fresh session. The test fails when it logs a fault that it doesn't expect, or leaves objects alive. Members of a
// derived fixture go before the session does, so they may hold handles.
class HostTest : public testing::Test {
protected:
  HostTest() = default;
  ~HostTest() override;

  // Lines of a scenario, played in this session: `Play("open Plate\n pick Block/top")`.
  static void Play(const std::string& lines);
  // The one line with which the player refuses them; empty when it doesn't.
  static std::string RefusalOf(const std::string& lines);
  // An object by the name that a scenario would use.
  static QORBaseUnknown_var Named(const std::string& name) { return player::Find(name)->GetLeaf(); }
  // All open documents, to compare before and after.
  static std::vector<std::string> Dump();

private:
  long liveAtStart_ = QORBaseUnknown::LiveCount() + QORTracking::Count();
  std::optional<host::Session> session_{std::in_place};
};
