/*
 * Runs a macro line by line, evaluating each statement while it is being parsed, with no tree in
 * between. Interpreter::Run opens one undo step and RunLines gives each line to a Statement, which
 * shares the interpreter's variables. Names become values through variables, constants or
 * FindNamed, and everything behind a dot ends in ReadMember or CallMember, which find the
 * operation in the ScriptInterface tables. Errors travel as Refusal up to RunLines, which adds the
 * number of the line.
 */
#include "scripting/Interpreter.h"

#include <sstream>

#include "command/Engine.h"
#include "component/Errors.h"
#include "component/Refusal.h"
#include "component/Session.h"
#include "component/Text.h"
#include "dialog/Windows.h"
#include "geometry/ProductStore.h"
#include "model/Attempt.h"
#include "model/FeatureInterfaces.h"
#include "scripting/Names.h"
#include "scripting/References.h"
#include "scripting/Tokens.h"

namespace host {
namespace {

using Arguments = QORScriptVariant::Array;

// Expression calls itself for arguments, array items and assigned values, so this bounds the
// recursion that a single line can cause.
constexpr int DeepestNesting = 32;

std::string NameOfCode(HRESULT code) {
  switch (code) {
    case E_FAIL: return "E_FAIL";
    case E_INVALIDARG: return "E_INVALIDARG";
    case E_UNEXPECTED: return "E_UNEXPECTED";
    case E_NOTIMPL: return "E_NOTIMPL";
    default: return std::to_string(code);
  }
}

ScriptValue Required(QORBaseUnknown* object, const std::string& otherwise) {
  if (!object) throw Refusal(otherwise);
  return ScriptValue::Of(object);
}

std::optional<ScriptValue> Constant(const std::string& name) {
  if (name == "true" || name == "false") return ScriptValue{{name == "true"}};
  if (name == "nothing") return ScriptValue();
  if (name == "part") return Required(PartInWork(), "no part is in work");
  if (name == "product") return Required(ProductShown(), "no document is open");
  return std::nullopt;
}

// Has to list the same names as Constant. It can't call Constant instead, since that refuses
// "part" when no part is in work, and the script would be told the wrong reason.
bool IsConstant(const std::string& name) {
  return name == "true" || name == "false" || name == "nothing" || name == "part" || name == "product";
}

ScriptValue CallFunction(const std::string& function, const Arguments& arguments) {
  const std::vector<std::string> functions{"reference", "object", "part"};
  if (!std::ranges::count(functions, function)) RefuseUnknown("function", function, functions);
  const QORScriptString* text = arguments.size() == 1 ? arguments.front().As<QORScriptString>() : nullptr;
  if (!text) throw Refusal(function + " takes one name, in quotes");
  const std::string name = text->Utf8();
  Feature& named = FindNamed(name);
  if (function == "part") return Required(PartShownBy(named), Quoted(name) + " is no instance of a part");
  if (function == "object") return ScriptValue::Of(&named);
  // The other two functions give the found feature or its part; this one needs a feature from
  // which a reference can be made, and refuses the rest.
  return Required(GetReferenceFromSpec(QORISpecObject_var(&named)), Quoted(name) + " is no geometry");
}

QORBaseUnknown* ReceiverOf(const ScriptValue& value, const std::string& member) {
  const QORBaseUnknown_var* object = value.variant.As<QORBaseUnknown_var>();
  if (!object) throw Refusal(Concat("what stands before .", member, " is no object"));
  if ((*object)->IsNull()) throw Refusal(Concat("the object before .", member, " has been deleted"));
  return *object;
}

[[noreturn]] void RefuseMember(const ScriptValue& value, const std::string& member) {
  std::vector<std::string> known;
  // Suggests the object's other interfaces as well, since any of them may stand behind the dot.
  for (const ScriptInterface* answered : ScriptInterface::AnsweredBy(ReceiverOf(value, member)))
    if (answered != value.seenAs) known.push_back(answered->name);
  if (value.seenAs)
    for (const ScriptOperation& operation : value.seenAs->operations)
      if (const std::string_view name = operation.name; !name.starts_with("put_"))
        known.emplace_back(name.substr(name.starts_with("get_") ? name.find('_') + 1 : 0));
  RefuseUnknown(value.seenAs ? Concat("member of ", value.seenAs->name, " called") : "member", member, known);
}

// The prefix is that of a property's getter or setter, or empty.
ScriptValue CallMember(const ScriptValue& value, const std::string& prefix, const std::string& member,
                       const Arguments& arguments) {
  QORBaseUnknown* receiver = ReceiverOf(value, member);
  // Without a known interface no operation is ever found, and the call ends in RefuseMember.
  const auto find = [&](const char* each) { return value.seenAs ? value.seenAs->Find(each + member) : nullptr; };
  const ScriptOperation* operation = find(prefix.c_str());
  // Reached when an operation is read or assigned like a property, as in "set.Add" without
  // brackets.
  if (!operation && find("")) throw Refusal(Concat(member, " is an operation: write ", member, "(...)"));
  // Here a getter exists but doesn't fit the use: "note.Text()" has brackets too many, and
  // "sets.Count = 3" finds get_Count but no put_Count.
  if (!operation && find("get_")) throw Refusal(member + (prefix.empty() ? " takes no brackets" : " can only be read"));
  if (!operation) RefuseMember(value, member);

  ScriptValue result;
  try {
    const HRESULT code = operation->call(receiver, arguments, result);
    if (FAILED(code)) throw Refusal("failed with " + NameOfCode(code));
  } catch (const Refusal& refusal) {
    // Puts the member in front of the reason, which is worded to follow it: "Add" and "wants a
    // text in quotes as argument 1" make one sentence. A failed HRESULT takes the same way.
    throw Refusal(Concat(member, " ", refusal.what()));
  }
  return result;
}

ScriptValue ReadMember(const ScriptValue& value, const std::string& member) {
  QORBaseUnknown* receiver = ReceiverOf(value, member);
  const ScriptInterface* other = ScriptInterface::Named(member);
  // An interface name only changes the view of the same object and calls nothing. It is tried
  // before properties; one that the object doesn't offer is looked up as a property instead.
  return other && receiver->Offers(other->iid) ? ScriptValue{value.variant, other}
                                               : CallMember(value, "get_", member, {});
}

// Runs one line while it reads it.
class Statement {
public:
  Statement(std::string_view line, Interpreter::Variables& variables) : tokens_(line), variables_(variables) {}

  void Run() {
    if (tokens_.AtEnd()) return;
    const std::optional<std::string> variable = TakeVariable();
    // The value is complete before the variable is set, so "a = a.Text" still reads the old a.
    const ScriptValue value = Expression();
    if (!tokens_.AtEnd()) tokens_.Miss("the end of the statement");
    if (variable) variables_[*variable] = value;
  }

private:
  std::optional<std::string> TakeVariable() {
    // Looks ahead on a copy. In "note.Text = 1" the name is followed by a dot, so the copy is
    // dropped and the statement is read again from "note".
    Tokens ahead = tokens_;
    std::optional<std::string> name = ahead.TakeName();
    if (!name || !ahead.Take('=')) return std::nullopt;
    if (IsConstant(*name)) throw Refusal(*name + " can't be given a value; choose another name");
    tokens_ = ahead;
    return name;
  }

  ScriptValue Expression() {
    // The outermost expression has depth 1, so the thirty-third level is refused.
    if (++depth_ > DeepestNesting) throw Refusal("the statement is nested too deeply");
    ScriptValue value = Primary();
    while (tokens_.Take('.')) value = MemberOf(value);
    --depth_;
    return value;
  }

  ScriptValue MemberOf(const ScriptValue& value) {
    const std::optional<std::string> member = tokens_.TakeName();
    if (!member) tokens_.Miss("a name behind the dot");
    if (tokens_.Take('(')) return CallMember(value, "", *member, ListUpTo(')'));
    // Depth 1 limits assignment to the statement itself. Inside brackets or on the right of
    // another assignment the depth is at least 2, and an "=" there is left for the caller to
    // refuse.
    if (depth_ == 1 && tokens_.Take('=')) return CallMember(value, "put_", *member, {Expression().variant});
    return ReadMember(value, *member);
  }

  ScriptValue Primary() {
    if (const std::optional<double> number = tokens_.TakeNumber()) return {{*number}};
    if (const std::optional<std::string> text = tokens_.TakeText()) return {{QORScriptString(*text)}};
    if (tokens_.Take('[')) return {{ListUpTo(']')}};
    const std::optional<std::string> name = tokens_.TakeName();
    if (!name) tokens_.Miss("a value");
    // The bracket tells the function part("Plate.2") from the constant part.
    return tokens_.Take('(') ? CallFunction(*name, ListUpTo(')')) : ValueOf(*name);
  }

  ScriptValue ValueOf(const std::string& name) const {
    if (const auto found = variables_.find(name); found != variables_.end()) return found->second;
    if (const std::optional<ScriptValue> constant = Constant(name)) return *constant;
    std::vector<std::string> known{"part", "product"};
    for (const auto& [each, value] : variables_) known.push_back(each);
    RefuseUnknown("variable", name, known);
  }

  // Expects the opening bracket to be taken already. Only the variants are kept, so an object
  // passed on loses the interface it was seen through. After a comma another value must follow.
  Arguments ListUpTo(char end) {
    Arguments items;
    if (tokens_.Take(end)) return items;
    do items.push_back(Expression().variant);
    while (tokens_.Take(','));
    tokens_.Require(end);
    return items;
  }

  Tokens tokens_;
  Interpreter::Variables& variables_;
  int depth_ = 0;
};

}  // namespace

void Interpreter::Run(const std::string& macro, const std::string& title) {
  if (!TheEngine().IsSelecting()) throw Refusal("a script can't run while a command does; end the command first");
  std::optional<ScriptFailure> failure;
  // The failure leaves both lambdas as a value and is thrown only once the step has ended, so no
  // script error unwinds through the engine.
  TheEngine().ActAsOneStep(title, [&] { TheEngine().Act([&] { failure = RunLines(macro); }); });
  if (failure) throw *failure;
}

std::optional<ScriptFailure> Interpreter::RunLines(const std::string& macro) {
  // Both catches return before KeepIf, which leaves the attempt unkept when any line fails.
  QORAttempt attempt;
  std::istringstream lines{std::string(WithoutByteOrderMark(macro))};
  int number = 0;
  try {
    // Counts before reading, so the first line is 1, and blank lines count too.
    for (std::string line; ++number, std::getline(lines, line);) Statement(line, variables_).Run();
  } catch (const Refusal& refusal) {
    return ScriptFailure(number, refusal.what());
  } catch (const QORError& error) {
    return ScriptFailure(number, error.GetNLSMessage().Utf8());
  }
  Feature::UpdateChanged();
  attempt.KeepIf(S_OK);
  return std::nullopt;
}

}  // namespace host
