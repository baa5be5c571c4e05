/*
 * Collects log lines in the session's Written and turns failed checks into such lines. A failed
 * check becomes an error, or in the development stage is also printed and becomes an abend; either
 * way the check returns its result and the caller decides what follows. The tracked objects are
 * kept apart, in one set for the whole process.
 */
#include "component/Log.h"

#include <cstdio>
#include <unordered_set>

#include "component/Session.h"
#include "component/Settings.h"

namespace host {
namespace {

struct Written {
  std::vector<Log::Line> lines;
};

}  // namespace

void Log::Write(Level level, std::string text) { InSession<Written>().lines.push_back({level, std::move(text)}); }

const std::vector<Log::Line>& Log::Lines() { return InSession<Written>().lines; }

bool Log::Expect(const std::string& part) {
  bool found = false;
  // Doesn't stop at the first match: one call marks every new line with the text. A second call
  // answers false until another such line is written.
  for (Line& line : InSession<Written>().lines)
    if (!line.expected && line.text.find(part) != std::string::npos) found = line.expected = true;
  return found;
}

std::vector<std::string> Log::Faults() {
  std::vector<std::string> faults;
  for (const Line& line : Lines())
    if (line.level >= Level::Warning && !line.expected) faults.push_back(line.text);
  return faults;
}

}  // namespace host

namespace {

void LogFailedCheck(const char* kind, const char* message, const std::source_location& where) {
  // The precisions cap the three texts at 32, 40 and 128 characters, so the line fits with its
  // number and fixed words.
  char line[287];
  std::snprintf(line, sizeof line, ">> ASSERTION FAILED %.32s: %.40s [File: %.128s:%4d].<<\n", kind, message,
                where.file_name(), static_cast<int>(where.line()));
  if (!QORDevelopmentStage()) return QORSysLogError(line);
  std::fputs(line, stdout);
  QORSysLogAbend(line);
}

std::unordered_set<void*>& Tracked() {
  // Never destroyed, so objects that go while the program ends can still be popped.
  static auto& tracked = *new std::unordered_set<void*>;
  return tracked;
}

}  // namespace

int QORDevelopmentStage() { return QORGetEnv("QOR_DEVELOPMENT_STAGE") != nullptr; }
void QORSysLogAbend(const char* line) { host::Log::Write(host::Log::Level::Abend, line); }
void QORSysLogError(const char* line) { host::Log::Write(host::Log::Level::Error, line); }

bool QORAssertPointer(const void* pointer, const char* message, std::source_location where) {
  if (!pointer) LogFailedCheck("ON POINTER ", message, where);
  return pointer;
}

bool QORAssert(bool condition, const char* message, std::source_location where) {
  if (!condition) LogFailedCheck("BOOL IS FALSE", message, where);
  return condition;
}

// A set, so an object pushed twice counts once and a single Pop removes it.
void QORTracking::Push(void* object) { Tracked().insert(object); }
void QORTracking::Pop(void* object) { Tracked().erase(object); }
long QORTracking::Count() { return static_cast<long>(Tracked().size()); }
