/*
 * Checks how macros fail and what they leave behind, on the sample part Plate. One test hands
 * faulty macros straight to an Interpreter and catches ScriptFailure; the other plays scripts
 * around an undo and a redo, with variables that live on from one script line to the next.
 */
#include "scripting/Interpreter.h"
#include "support/HostTest.h"

using namespace host;

using Scripts = HostTest;

TEST_F(Scripts, AFaultyMacroSaysWhereAndWhyAndLeavesNothing) {
  // A reason is the beginning of the expected message. The number 1e999 is beyond the range of a
  // double, and the 100,000 brackets must be refused by a limit on nesting instead of exhausting
  // the stack.
  const struct {
    std::string statement, reason;
  } cases[] = {
      {"set.Nmae", "there is no member of QORIAAnnotationSet called \"Nmae\"; try Name,"},
      {"sett.Name", "there is no variable \"sett\"; try set,"},
      {"refrence(\"Block/top\")", "there is no function \"refrence\"; try reference,"},
      {"reference(\"Block/tpo\")", "there is no object \"Block/tpo\"; try Block/top,"},
      {"reference(\"Set.1\")", "\"Set.1\" is no geometry"},
      {"reference(7)", "reference takes one name, in quotes"},
      {"part(\"Bore\")", "\"Bore\" is no instance of a part"},
      {"part = set", "part can't be given a value"},
      {"set.Parent = part", "Parent can only be read"},
      {"set.Name()", "Name takes no brackets"},
      {"set.Name.Name", "what stands before .Name is no object"},
      {"set.Name = 3", "Name wants a text in quotes as argument 1"},
      {"part.QORIAAnnotationSets.Add", "Add is an operation: write Add(...)"},
      {"part.QORIAAnnotationSets.Add()", "Add takes 1 argument, not 0"},
      {"part.QORIAAnnotationSets.Item(2)", "Item failed with E_FAIL"},
      {"part.QORIAUserSurfaces.Generate(set)", "Generate wants a QORIAReference as argument 1"},
      {"part.QORIAAnnotationSets.Item(1", "expected `)` at the end of the line"},
      {"set.Name set.Name", "expected the end of the statement in the place of `set.Name`"},
      {"set.Name = \"open", "a quote is not closed"},
      {"x = 1e999", "expected a number that can be computed with"},
      {"x = " + std::string(100'000, '['), "the statement is nested too deeply"},
  };
  Play("open Plate");
  const auto before = Dump();
  for (const auto& [statement, reason] : cases) {
    try {
      Interpreter().Run("set = part.QORIAAnnotationSets.Add(\"ISO\")  # a set\n\n" + statement, "Macro");
      ADD_FAILURE() << statement << " ran";
    } catch (const ScriptFailure& failure) {
      EXPECT_EQ(failure.line, 3) << statement;
      EXPECT_EQ(std::string(failure.what()).substr(0, reason.size()), reason);
    }
    EXPECT_EQ(Dump(), before) << statement;
  }
}

// One undo takes away both the view and the surface while gone and top still hold them. Reading
// such a variable, passing it as an argument or calling a method on it must fail; after the redo
// the same variables work again without being assigned anew.
TEST_F(Scripts, WhatAnUndoHasTakenAwayIsRefusedNotUsed) {
  Play(R"(open Plate
          script: kept = part.QORIAAnnotationSets.Add("ISO")
          script: gone = kept.QORIAZEQViewFactory.CreateView(reference("Block/side1"), 1)
          script: top = part.QORIAUserSurfaces.Generate(reference("Block/top"))
          undo
          fails: gone.Name
          expect script failure is "the object before .Name has been deleted"
          fails: kept.QORIAAnnotationFactory.CreateText(top)
          fails: top.AddReference(reference("Block/bottom"))
          fails: top.Name
          redo
          script: gone.Name = "Back"
          script: kept.QORIAAnnotationFactory.CreateText(top))");
}
