#pragma once

// Runs macros. A line is one statement; `#` begins a comment.
//
//   set = part.QORIAAnnotationSets.Add("ISO")
//   top = part.QORIAUserSurfaces.Generate(reference("Block/top"))
//   note = set.QORIAAnnotationFactory.CreateEvoluateText(top, 60, -10, 0, true)
//   note.Text.Text = "4x"
//
// Behind a dot stands an operation, a property, or another interface of the same object. Values are numbers, texts in
// quotes with \" \\ \n \r, `true`, `false`, `nothing`, `[arrays]`, variables, and these:
//
//   part               the part in work          part("Plate.2")       the part that an instance shows
//   product            the product shown         object("Datum.1")     an annotation, set, view, instance ...
//   reference("Block/top")   geometry

#include <map>
#include <optional>
#include <stdexcept>

#include "scripting/Dispatch.h"

namespace host {

struct ScriptFailure : std::runtime_error {
  ScriptFailure(int line, const std::string& reason) : std::runtime_error(reason), line(line) {}
  int line;  // from 1
};

class Interpreter {
public:
  using Variables = std::map<std::string, ScriptValue, std::less<>>;

  // All or nothing, as one undo step with that title. Raises ScriptFailure at the first statement that fails.
  // Variables stay for the next run.
  void Run(const std::string& macro, const std::string& title);
  const Variables& GetVariables() const { return variables_; }

private:
  std::optional<ScriptFailure> RunLines(const std::string& macro);

  Variables variables_;
};

}  // namespace host
