#pragma once

#include <source_location>
#include <string>
#include <vector>

namespace host {

// What the session has logged. A warning or worse that a test didn't ask for is a fault.
class Log {
public:
  enum class Level { Trace, Note, Warning, Error, Abend };
  struct Line {
    Level level;
    std::string text;
    bool expected = false;
  };

  static void Write(Level level, std::string text);
  static const std::vector<Line>& Lines();
  // Marks the lines that contain the text as asked for; false when there is no new one.
  static bool Expect(const std::string& part);
  static std::vector<std::string> Faults();
};

}  // namespace host

// True when the environment variable "QOR_DEVELOPMENT_STAGE" is set.
int QORDevelopmentStage();
void QORSysLogAbend(const char* line);
void QORSysLogError(const char* line);

// Checks that log when they fail and are never fatal: `if (!QORAssertPointer(view)) return E_FAIL;`.
bool QORAssertPointer(const void* pointer, const char* message = "NULL handler",
                      std::source_location where = std::source_location::current());
bool QORAssert(bool condition, const char* message = "", std::source_location where = std::source_location::current());

// Brings objects that don't derive from QORBaseUnknown into the count of live objects.
class QORTracking {
public:
  static void Push(void* object);
  static void Pop(void* object);
  static long Count();
};
