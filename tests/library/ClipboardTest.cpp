/*
 * Copies, cuts and pastes annotations, views and captures, and compares the model before and
 * after. The base fixture offers the two acts that the tests share: a paste that must succeed and
 * one that must be refused without a trace. The parameterized fixture runs the same two tests for
 * each kind in a table; it builds what the kind needs, counts the features, and only then makes
 * the annotation, so that a cut can be measured against that count. The other tests prepare single
 * cases, often by changing the model directly, where a paste or a deletion has to fail or needs
 * something else to go along.
 */
#include <map>

#include "QORIZEQPowerCopiedDimension.h"
#include "annotation/Annotation.h"
#include "annotation/Datum.h"
#include "annotation/SetStore.h"
#include "annotation/ToleranceStore.h"
#include "command/Engine.h"
#include "component/Dictionary.h"
#include "component/Errors.h"
#include "drafting/DraftingStore.h"
#include "model/Copies.h"
#include "model/Document.h"
#include "services/SetAccess.h"
#include "support/Kinds.h"
#include "workbench/Clipboard.h"

namespace {

using namespace host;

class ClipboardTest : public KindsTest {
protected:
  static Feature& Paste(const std::string& destination) {
    Feature* set = Feature::Of(QORSetInWork());
    // The pasted annotation goes to the end, so the old number is its index. Without a set in work
    // that index is 0, and the paste has to bring the set itself.
    const std::size_t before = set ? set->Items(zeq::Annotations).size() : 0;
    Play("paste onto " + destination + "\n expect no box");
    return *Feature::Of(QORSetInWork())->Get(zeq::Annotations).at(before);
  }

  // The dump of the model has to be the same after the box, so a paste that fails halfway must
  // have taken back what it had begun.
  static void ExpectRefusedPaste(const std::string& act, const std::string& saying) {
    const auto before = Dump();
    Play(act + "\n expect box Paste saying \"" + saying + "\"");
    EXPECT_EQ(Dump(), before) << act;
  }
};

class EveryKindOnClipboard : public ClipboardTest, public testing::WithParamInterface<AnnotationKind> {
protected:
  EveryKindOnClipboard() {
    OpenPlate(kind.features);
    Play(kind.ground);
    // Counted when the ground is there but the annotation isn't yet. A cut has to come back to
    // exactly this.
    bare = Census();
    Play(kind.making);
    sourceKind = Fact(FeatureNamed(kind.source), "kind");
  }

  // Beside its source, a datum takes the next label, and the symbol of a target the next number.
  void ExpectStandsOnItsOwn(Feature& copy, bool besideSource = false) const {
    // Works because the source is labelled A and the target A1, so the next free ones are B and
    // A2. Other kinds keep their text beside the source.
    const char* next = Is<QORIZEQDatum>(&copy) ? "B" : copy.Is(zeq::NonSemanticTargetType) ? "A2" : kind.pasted.text;
    EXPECT_EQ(Fact(copy, "on"), kind.pasted.on);
    EXPECT_EQ(Fact(copy, "kind"), sourceKind);
    EXPECT_EQ(Fact(copy, "text"), Quoted(besideSource ? next : kind.pasted.text));
    Feature& drawing = *copy.Get(zeq::Drawing);
    // Only the copy may point at its drawing; a drawing shared with the source would vanish with
    // either of them.
    EXPECT_EQ(drawing.PointedAtBy(zeq::Drawing), Features{&copy});
    EXPECT_EQ(zeq::ViewOf(copy)->Father(), copy.Father());
    // Goes through every link of every feature, so a target left in the document of the source is
    // found wherever it hangs.
    for (Feature* each : copy.Document()->AllFeatures())
      for (const Key* key : LinkKeysOf(*each))
        for (Feature* target : TargetsOf(*each->Find(*key)))
          EXPECT_EQ(target->Document(), copy.Document()) << key->name;
    // The facts are copied so that they last through the loop, whatever becomes of the object that
    // FactsOf returns. Each link has to lead to the new place, unless it is empty or names a
    // dimension.
    for (const auto& fact : std::vector(player::FactsOf(copy).All()))
      if (fact.name.ends_with(" link") && fact.value != "none" && !fact.value.starts_with("Dimension")) {
        EXPECT_EQ(fact.value, kind.pasted.on) << fact.name;
      }
  }

  const AnnotationKind& kind = GetParam();
  std::map<std::string, int> bare;
  std::string sourceKind;
};

TEST_P(EveryKindOnClipboard, ACopyLeavesItsSourceAloneAndCanBeDeletedAndUndone) {
  Feature& source = FeatureNamed(kind.source);
  const auto before = Dump();
  const auto facts = player::FactsOf(source, false).All();
  const auto census = Census();
  Play(Concat("copy ", kind.source));
  // Copying alone must not touch the model, so the dump is compared before anything is pasted.
  EXPECT_EQ(Dump(), before);

  Feature& copy = Paste(kind.pasted.on);
  ExpectStandsOnItsOwn(copy, true);
  EXPECT_NE(copy.DisplayName(), source.DisplayName());
  EXPECT_EQ(Fact(copy, "leaders"), Fact(source, "leaders"));
  EXPECT_EQ(copy.Items(zeq::DimensionsVisu).size(), source.Items(zeq::DimensionsVisu).size());
  EXPECT_TRUE(player::FactsOf(source, false).All() == facts);

  Play(Concat(kind.beforeDeletion, "delete ", copy.DisplayName()));
  EXPECT_EQ(Census(), census);
  // One step back for the deletion and one for the paste.
  Play("undo\n undo");
  EXPECT_EQ(Dump(), before);
}

TEST_P(EveryKindOnClipboard, ACutLeavesNothingBehindAndCanBePastedAnywhere) {
  const auto before = Dump();
  Play(Concat(kind.beforeDeletion, "cut ", kind.source));
  // Only kinds with something to do before their deletion bring up this warning; for the others
  // the string is empty.
  if (*kind.beforeDeletion) Play("expect box WarningDeleteDefAnnot");
  EXPECT_EQ(Census(), bare);
  ExpectStandsOnItsOwn(Paste(kind.pasted.on));
  Play("undo\n undo");
  EXPECT_EQ(Dump(), before);

  if (*kind.ground) return;  // what it refers to stays behind
  // In a new document the annotation can't fall back on its old surface, so a paste without a
  // destination is refused. The paste after it also shows that the refusal hasn't emptied the
  // clipboard.
  Play("close");
  OpenPlate(kind.features);
  ExpectRefusedPaste("paste", "has no geometry");
  ExpectStandsOnItsOwn(Paste(kind.pasted.on));
}

// The name of the kind becomes part of the test's name, so it must be unique and made of letters,
// digits and underscores, as GoogleTest demands.
INSTANTIATE_TEST_SUITE_P(, EveryKindOnClipboard, testing::ValuesIn(KindsThatPaste()),
                         [](const auto& each) { return each.param.name; });

TEST_F(ClipboardTest, ARefusedPasteLeavesNoTrace) {
  Play("open Plate");
  ExpectRefusedPaste("paste onto Block/top", "is empty");
  Play("make datum A on Block/top\n make tolerance position 0.1 to A on Bore/wall\n make roughness on Block/side1");
  Play("copy Roughness.1");
  for (const char* destination : {"Block/top+side1", "Set.1", "View.1", "Frame.1"})
    ExpectRefusedPaste(Concat("paste onto ", destination), "has no geometry");

  Play("make tolerance flatness 0.1 on Block/side1 as Flat\n copy Flat");
  // Flatness needs a plane, and the wall of the bore is none.
  ExpectRefusedPaste("paste onto Bore/wall", "suitable surface");
  Play("copy Roughness.1");

  // With this component switched off even a good destination fails. It is switched on again
  // because the last paste of the test has to succeed.
  SetComponentAvailable("Annotation25", false);
  ExpectRefusedPaste("paste onto Block/side2", "has no geometry");
  SetComponentAvailable("Annotation25", true);

  // A copy that fails keeps what the clipboard held.
  FeatureNamed("Datum.1").Set(zeq::Permissions, zeq::MayModify);
  // The tolerance could be cut but the datum, which may only be modified, can't. The cut is all or
  // nothing, so the tolerance stays too.
  Play(
      "cut Tolerance.1 Datum.1\n expect box Cut saying \"bound to its geometry\"\n expect Tolerance.1 on is Bore/wall");
  // The kind is that of Roughness.1, copied before the failed cut, and not that of the tolerance.
  EXPECT_EQ(Fact(Paste("Block/side2"), "kind"), "roughness");
}

TEST_F(ClipboardTest, ANoteThatLostItsSymbolIsNotPasted) {
  Play(R"(open Symbols
          put Critical into catalogue Notes
          start ZEQNoa
          pick Card/side2
          type "Mark" into DefFrameNoaEdt
          press RepFrameDittoRbt
          press RepFrameBrowser
          choose Critical in Components
          press OK
          press OK)");
  // The symbol goes after the note is finished, so the note itself is still there to be copied.
  FeatureNamed("Mark").Get(zeq::NoaDitto)->Remove();
  Play("copy Mark");
  ExpectRefusedPaste("paste onto Card/side1", "symbol of the note");
}

TEST_F(ClipboardTest, ADimensionThatNoSetTakesIsNotPasted) {
  Play("open Plate\n start ZEQDiameterDim\n pick Bore/wall\n press OK\n click at 5 5 0\n click at 0 0 0");
  Play("copy Dimension.1 Bore");
  SetComponentAvailable("Workbench23", false);
  try {
    // The clipboard is called directly, so the error arrives here as an exception and its message
    // can be read.
    TheClipboard().Paste(*FeatureNamed("Bore").Document(), nullptr);
    ADD_FAILURE() << "pasted";
  } catch (const QORError& error) {
    EXPECT_TRUE(error.GetNLSMessage().Utf8().starts_with("The dimension can't be put into an annotation set"));
  }
}

TEST_F(ClipboardTest, AViewStaysWhileAnExtractionViewOrACurrentCaptureNeedsIt) {
  Play("open Plate\n start QORXOVViewCreationHdr\n pick Block/top");
  Feature &view = FeatureNamed("View.1"), &set = *view.Father();
  // Built by hand and linked to the view as one of its components, which is the tie that must stop
  // the deletion of the view alone.
  Feature& extraction = Feature::Create(*set.Document(), zeq::ExtractionViewType);
  extraction.Set(Alias, "Extraction");
  extraction.Append(zeq::ComponentViews, &view);
  set.Append(zeq::Views, &extraction);
  // Gives the changes made by hand a step of their own, so that each undo below takes back one
  // deletion and leaves the extraction view in place.
  TheEngine().MakeStep("Extraction");
  Play("delete View.1\n expect box WarningViewCompCantDelete");
  Play("delete Set.1\n expect no box\n expect no Set.1\n undo");
  // The view may go when the view that needs it goes in the same deletion. The capture below
  // follows the same rule, with another box.
  Play("delete View.1 Extraction\n expect no box\n expect no View.1\n expect unused supports are none\n undo");

  Feature& capture = zeq::CreateCapture(set);
  capture.Set(zeq::Drawing, &CreateDrawing(*view.Get(zeq::DraftingView), DrawingType, {}));
  capture.Set(zeq::Current, true);
  Play("delete View.1 Extraction\n expect box WarningViewNotEmptyCantDelete");
  Play("copy Capture.1\n paste\n expect Set.1 captures are Capture.1 Capture.2");
  // The copied capture gets a drawing of its own; otherwise changes to one would show in the
  // other.
  EXPECT_NE(FeatureNamed("Capture.2").Get(zeq::Drawing), capture.Get(zeq::Drawing));
  Play("delete View.1 Set.1/Captures\n expect no box\n expect no View.1");
}

TEST_F(ClipboardTest, ADimensionThatCanNotBeCompletedGoesOnRequest) {
  Play("open Plate\n start ZEQDiameterDim\n pick Bore/wall\n press OK\n click at 5 5 0\n click at 0 0 0");
  const QORIZEQPowerCopiedDimension_var dimension = Named("Dimension.1");
  Play("drop Bore/wall");
  EXPECT_EQ(dimension->Complete(true), S_OK);
  // The first call succeeds although the bore is already gone. Only after this mark is taken away
  // is the dimension really worked out again, and then it fails.
  dimension->SetCompleted(false);
  // With false a failure leaves the dimension where it is; with true, as below, the same failure
  // removes it and reports why.
  EXPECT_EQ(dimension->Complete(false), E_FAIL);
  EXPECT_FALSE(dimension->IsNull());
  EXPECT_EQ(dimension->Complete(true), E_FAIL);
  Play("expect no Dimension.1\n expect box QORZEQPasteError saying \"has no size\"");
}

}  // namespace
