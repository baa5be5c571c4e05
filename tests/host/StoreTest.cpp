/*
 * Tests the feature store together with its journal. Writes are recorded unless the journal is
 * paused or the document lies outside it; CloseStep gathers them into a named step, Undo and Redo
 * move over steps, and RollBack returns to a mark. Further tests cover how a change reaches
 * dependent features, what a deleted feature still answers, and what closing a document does to
 * links and history.
 */
#include <random>

#include "component/Log.h"
#include "component/Refusal.h"
#include "component/Services.h"
#include "model/FeatureInterfaces.h"
#include "player/core/UndoProof.h"
#include "support/Things.h"

using namespace host;
using namespace things;

namespace {

class Store : public ThingTest {
protected:
  // Makes one random change, or none if the guard of the drawn case forbids it. The two features
  // may be the same, and list positions run from 0 to 2 whatever the length of the list, so links
  // to itself and positions past the end are tried as well.
  void ChangeAtRandom() {
    Feature* a = AnyThing();
    Feature* b = AnyThing();
    switch (random() % 10) {
      case 0: Make().NameAfter("Thing"); break;
      case 1: a->Set(N, random() % 3); break;
      case 2: a->Set(Next, b); break;
      case 3: a->Insert(Friends, random() % 3, b); break;
      case 4: a->EraseAt(Friends, random() % 3); break;
      case 5: a->Set(Friends, {b, AnyThing(), a}); break;
      case 6: a->Set(Piece, &Feature::Create(document, Thing)); break;
      case 7:
        // Hanging a feature below itself would close the tree into a ring, and the climb in
        // IsAtOrBelow would not end.
        if (a != &root && !IsAtOrBelow(b, a)) b->Append(Children, a);
        break;
      case 8:
        if (a != &root) a->Remove();
        break;
      case 9:
        if (a != &root && a->Owned().size() < 3) root.Append(Children, &a->Copy(document));
        break;
    }
  }

  // Draws again on a null feature, so the document needs at least one live one; ChangeAtRandom
  // doesn't remove the root.
  Feature* AnyThing() {
    Feature* thing = document.AllFeatures()[random() % document.AllFeatures().size()];
    return thing->IsNull() ? AnyThing() : thing;
  }
  static bool IsAtOrBelow(Feature* thing, Feature* top) {
    return thing && (thing == top || IsAtOrBelow(thing->Father(), top));
  }

  std::mt19937 random{7};
};

TEST_F(Store, AnyHistoryIsUndoneRedoneAndRolledBackExactly) {
  // Holds the dump at the start and one more for each closed step, so the last entry is the state
  // in which a round begins.
  std::vector<std::vector<std::string>> states{Dump()};
  for (int round = 0; round < 200; ++round) {
    const Journal::Mark mark = journal.SetMark();
    for (int changes = random() % 6; changes > 0; --changes) {
      ChangeAtRandom();
      if (random() % 4 == 0) journal.SetMark();
    }
    const std::vector<std::string> changed = Dump();
    // Changes may cancel out, such as setting a number and setting it back. The journal must
    // report no change exactly when the dumps agree.
    ASSERT_EQ(journal.IsUnchangedSince(mark), changed == states.back()) << "round " << round;
    if (round % 5 == 0) {
      journal.RollBack(mark);
      ASSERT_EQ(Dump(), states.back());
    } else if (journal.CloseStep({"step"})) {
      states.push_back(changed);
    }
  }
  // Undo runs before the step is counted down: with three states the first undo must give
  // states[1], the second states[0]. One undo too many makes at() throw; one too few fails the
  // check after the loop.
  for (std::size_t step = states.size() - 1; journal.Undo();) ASSERT_EQ(Dump(), states.at(--step));
  EXPECT_EQ(Dump(), states.front());
  for (std::size_t step = 0; journal.Redo();) ASSERT_EQ(Dump(), states.at(++step));
  EXPECT_EQ(Dump(), states.back());
}

TEST_F(Store, WhatLeavesNoTraceMakesNoStepAndKeepsTheRedo) {
  root.Set(N, 1);
  journal.Undo();
  // These three lines together change nothing, so no step is closed and the undone write of 1 can
  // still be redone.
  root.Set(N, 5);
  Make().Remove();
  root.Set(N, 0);
  EXPECT_FALSE(journal.CloseStep({"nothing"}));
  EXPECT_TRUE(journal.Redo());
  EXPECT_EQ(root.Get(N), 1);

  journal.Undo();
  // A write that has an effect ends the redo at once, even before its step is closed.
  root.Set(N, 2);
  EXPECT_FALSE(journal.Redo());
}

TEST_F(Store, ADeletedFeatureIsANullObjectUntilUndoBringsItBack) {
  Feature& thing = Make();
  thing.NameAfter("Thing");
  root.Set(Next, &thing);
  journal.CloseStep({"made"});
  const QORIAlias_var held = &thing;

  thing.Remove();
  EXPECT_EQ(root.Get(Next), nullptr);
  EXPECT_FALSE(QORIAlias_var(&thing));
  EXPECT_TRUE(QORISpecObject_var(&thing));
  // The handle taken before the deletion can still be called, but the write must be lost: after
  // the undo the alias is Thing.1 again.
  held->SetAlias("lost");
  EXPECT_EQ(document.NextAlias("Thing"), "Thing.1");

  journal.Undo();
  EXPECT_EQ(root.Get(Next), &thing);
  EXPECT_EQ(held->GetAlias(), "Thing.1");
  EXPECT_EQ(document.NextAlias("Thing"), "Thing.2");
}

TEST_F(Store, ChangesReachWhatDependsOnThem) {
  Feature &a = Make(), &b = Make(), &c = Make();
  a.Set(Next, &b);
  b.Set(Next, &c);
  Feature::UpdateChanged();
  c.Set(N, 4);
  Feature::UpdateChanged();
  EXPECT_EQ(a.Get(Sum), 4);
  // This time a is updated by itself, without a pass over the changed features, and must still
  // fetch the value from two links away.
  c.Set(N, 6);
  a.Update();
  EXPECT_EQ(a.Get(Sum), 6);
}

TEST_F(Store, AShallowInputCountsOnlyWhenItIsWrittenItself) {
  static constexpr Attribute<int> Updates{"Updates"};
  static const LateType Counter{{.name = "Counter",
                                 .keys = {&Updates, &Next},
                                 .update = [](Feature& counter) { counter.Set(Updates, counter.Get(Updates) + 1); },
                                 .shallowInput = &Thing}};
  Feature &counter = Make(Counter), &input = Make(), &behind = Make();
  counter.Set(Next, &input);
  input.Set(Next, &behind);
  Feature::UpdateChanged();
  // Neither write may run the counter again, so it stays at 1. With N set behind it, the input's
  // own Sum goes from 0 to 4, and that does count.
  behind.Set(Friends, {&root});
  input.Set(Alias, "Renamed");
  Feature::UpdateChanged();
  counter.Update();
  EXPECT_EQ(counter.Get(Updates), 1);
  behind.Set(N, 4);
  Feature::UpdateChanged();
  EXPECT_EQ(counter.Get(Updates), 2);
}

TEST_F(Store, CheckingWhatAnUndoRestoredCostsNeitherTheRedoNorAnUpdate) {
  Feature &a = Make(), &b = Make();
  a.Set(Next, &b);
  b.Set(N, 4);
  journal.CloseStep({"Not updated"});
  Feature::UpdateChanged();
  journal.Undo();
  // The undo took back the update alone, so N is still 4 while Sum is 0 again. The check must not
  // compute Sum, as that write would end the redo, yet it must leave the feature outdated so that
  // a later update brings 4.
  Feature::CheckRestored();
  EXPECT_EQ(a.Get(Sum), 0);
  EXPECT_TRUE(journal.Redo());
  journal.Undo();
  Feature::CheckRestored();
  Feature::UpdateChanged();
  EXPECT_EQ(a.Get(Sum), 4);
}

TEST_F(Store, AttributesByNameAnswerWhatIsDeclaredNotWhatIsFilled) {
  static constexpr Attribute<bool> Pitch{"Pitch"};
  static const Block Thread{"ThreadOfThing", {&Pitch}};
  const QORISpecAttrAccess_var access = &root;
  EXPECT_TRUE(access->TestAttribute(access->GetAttributeKey("Next")));
  // Next is declared for root though empty, whereas Pitch becomes known to it with the added
  // block.
  EXPECT_FALSE(access->GetAttributeKey("Pitch"));
  root.AddBlock(Thread);
  access->SetBoolean(access->GetAttributeKey("Pitch"), 1);
  EXPECT_TRUE(root.Get(Pitch));
  EXPECT_EQ(access->SetSpecObject(access->GetAttributeKey("N"), &root), E_FAIL);
  EXPECT_FALSE(access->GetAttributeKey("Pich"));
  EXPECT_TRUE(Log::Expect("nothing has an attribute Pich"));
}

TEST_F(Store, ClosingADocumentEmptiesLinksIntoItAndLeavesHandlesSafe) {
  QORDocument& other = QORDocument::Create("QORPart", "Other");
  Feature& foreign = Feature::Create(other, Thing);
  root.Set(Next, &foreign);
  const QORISpecObject_var held = &foreign;
  other.Close();
  EXPECT_EQ(root.Get(Next), nullptr);
  EXPECT_TRUE(held->IsNull());
  EXPECT_FALSE(held->GetFeatContainer());
}

TEST_F(Store, ClosingADocumentKeepsTheHistoryOfTheOthers) {
  const auto atFirst = document.Dump();
  QORDocument& other = QORDocument::Create("QORPart", "Other");
  Feature& foreign = Feature::Create(other, Thing);
  journal.CloseStep({"Only there"});
  Feature& deleted = Make();
  deleted.Set(Next, &foreign);
  root.Set(Next, &foreign);
  root.Set(Friends, {&foreign, &deleted});
  journal.CloseStep({"Links"});
  deleted.Remove();
  root.Set(Next, nullptr);
  journal.CloseStep({"Deletion"});
  foreign.Set(N, 1);
  journal.CloseStep({"Only there"});
  const Journal::Mark inCommand = journal.SetMark();
  root.Set(N, 2);

  // Steps that touched the other document alone vanish, and links to foreign drop out of the
  // remaining ones. The mark stays good, so the open command can still be rolled back.
  other.Close();
  journal.RollBack(inCommand);
  EXPECT_EQ(root.Get(N), 0);
  EXPECT_EQ(journal.Undo(), "Deletion");
  EXPECT_EQ(root.Get(Friends), Features{&deleted});
  EXPECT_FALSE(root.Find(Next) || deleted.Find(Next));
  EXPECT_EQ(journal.Undo(), "Links");
  EXPECT_EQ(journal.Undo(), std::nullopt);
  EXPECT_EQ(document.Dump(), atFirst);
  EXPECT_EQ(journal.Redo(), "Links");
}

TEST_F(Store, ACatalogueLivesOutsideTheJournalAndMayCloseUnderAPause) {
  QORDocument& catalogue = QORDocument::Create("Catalogue", "Notes", QORDocument::OutsideJournal);
  Feature& entry = Feature::Create(catalogue, Thing);
  journal.SetMark();
  entry.Set(N, 1);
  EXPECT_FALSE(journal.CloseStep({"Nothing"}));
  root.Set(Friends, {&entry});
  root.Set(N, 1);
  journal.CloseStep({"Use"});
  journal.Undo();
  EXPECT_EQ(entry.Get(N), 1);
  {
    // Recording is off, yet the undone step still refers to the entry. Closing has to clear it
    // from there, so that the redo brings back N but no link.
    const Journal::Pause unrecorded;
    catalogue.Close();
  }
  EXPECT_EQ(journal.Redo(), "Use");
  EXPECT_EQ(root.Get(N), 1);
  EXPECT_TRUE(root.Items(Friends).empty());
}

TEST_F(Store, TheUndoProofFindsAWriteThatBypassesTheJournal) {
  player::UndoProof proof;
  proof.Observe();
  Feature& thing = Make();
  journal.CloseStep({"Make"});
  proof.Observe();
  root.Set(N, 1);
  {
    const Journal::Pause unrecorded;
    // Unrecorded, so undoing Change can't restore the state observed after Make; the proof has to
    // notice.
    thing.Set(N, 1);
  }
  journal.CloseStep({"Change"});
  proof.Observe();
  EXPECT_THROW(proof.Conclude(), Refusal);
}

// In a process of its own, since the registry can't forget.
TEST(Loading, ANameOrServiceNumberGivenTwiceIsReported) {
  const auto declareTwice = [] {
    // Both declarations clash with ones the program already has. The report goes to std::cerr
    // because the exit test matches what is printed there.
    const LateType second{{.name = "QORZEQText"}};
    const NumberedService placement{{QORServiceNumber::Annotation, 27}, "Usurper"};
    std::cerr << Join(Dictionary::Ambiguities(), "; ");
    std::_Exit(0);
  };
  EXPECT_EXIT(declareTwice(), testing::ExitedWithCode(0),
              "two late types are called QORZEQText; LeaderServices and Usurper are both the service Annotation27");
}

}  // namespace
