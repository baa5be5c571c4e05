/*
 * Checks length and text parameters from their storage up to the editor that shows them. The
 * fixture publishes an upper and a lower limit of 1 mm and -1 mm on a feature of its own, and the
 * tests change them through the parameter interface and read them back through the feature. Values
 * are held in metres, while ranges and shown texts use millimetres or the current unit. The editor
 * test needs a sample part and so starts from the plain host fixture.
 */
#include "parameters/Parameter.h"

#include "dialog/ParameterEditor.h"
#include "model/Document.h"
#include "model/FeatureInterfaces.h"
#include "model/Journal.h"
#include "parameters/ParameterStore.h"
#include "parameters/Units.h"
#include "support/HostTest.h"

using namespace host;

namespace {

constexpr PartKey Upper{"Upper"};
constexpr PartKey Lower{"Lower"};
constexpr PartKey Label{"Label"};
// The order of the keys is the order in which the parameters are published, which the copy test
// relies on.
const LateType OwnerType{{.name = "ParameterOwner", .keys = {&Upper, &Lower, &Label}}};

struct ParameterTest : HostTest {
  // `act` is copied into the callback, but what it captures by reference must outlive the last
  // change of the parameter.
  void OnChange(QORBaseUnknown* parameter, std::function<void()> act) {
    QORIParmEvents_var(parameter)->AddValueChangeCallback(
        &listener, [act](auto...) { act(); }, nullptr, nullptr);
  }

  // Members are initialised in this order: the owner needs the document, and the limits need the
  // owner.
  QORDocument& document = QORDocument::Create("QORPart", "Part");
  Feature& owner = Feature::Create(document, OwnerType);
  QORIVbeParm_var upper = SetLength(owner, Upper, 0.001);
  QORIVbeParm_var lower = SetLength(owner, Lower, -0.001);
  QOREventSubscriber listener;
};

TEST_F(ParameterTest, LinkedLimitsFollowEachOtherOnceAndUndoIsSilent) {
  int changes = 0;
  // Setting upper to 0.002 sets lower to -0.002, which sets upper to 0.002 again. That is no
  // change, so the chain ends after two calls.
  OnChange(upper, [&] { ++changes, lower->SetReal(-RealOf(owner.Get(Upper))); });
  OnChange(lower, [&] { ++changes, upper->SetReal(-RealOf(owner.Get(Lower))); });
  // Set after the callbacks are in place, so the rollback takes back the values while both
  // callbacks are still listening. The count of 2 at the end shows that they weren't called.
  const Journal::Mark mark = TheJournal().SetMark();

  upper->SetReal(0.002);
  EXPECT_EQ(RealOf(owner.Get(Lower)), -0.002);
  TheJournal().RollBack(mark);

  EXPECT_EQ(RealOf(owner.Get(Lower)), -0.001);
  EXPECT_EQ(changes, 2);
}

TEST_F(ParameterTest, TheRangeBindsTheUserOnly) {
  // The limits are in millimetres, with 0 excluded and 0.7 included. The loop turns each typed
  // value into metres, so 0.7 is tested as 0.0007.
  Ask(upper, &QORIVbeParm::GetRange)->SetRange(0, QORVbe::False, 0.7, QORVbe::True);
  for (const auto& [typed, fits] : {std::pair{0.0, false}, {0.01, true}, {0.7, true}, {0.7001, false}})
    EXPECT_EQ(IsInRange(*owner.Get(Upper), typed * 0.001), fits) << typed;
  // 5 m is far outside the range, yet setting it from code works; the range is for `IsInRange` to
  // tell. What isn't a number is refused even here.
  EXPECT_EQ(upper->SetReal(5), S_OK);
  EXPECT_EQ(upper->SetReal(NAN), E_FAIL);
}

TEST_F(ParameterTest, ValuesTravelBetweenParametersOfTheirSort) {
  QORIVbeParm_var label;
  QORIVbeParmFactory_var(document.Container())->CreateString("Label", "A", label.Out());
  EXPECT_EQ(label->SetValue(Ask(upper, &QORIVbeParm::GetValueInstance)), E_FAIL);
  EXPECT_EQ(upper->SetValue(Ask(label, &QORIVbeParm::GetValueInstance)), E_FAIL);

  upper->SetReal(0.0254);
  lower->SetValue(Ask(upper, &QORIVbeParm::GetValueInstance));
  EXPECT_EQ(ShownValueOf(*owner.Get(Lower)), "25.4mm");
  // The stored value stays 0.0254 m; the unit affects just how it is shown.
  SetCurrentLengthUnit("INCH");
  EXPECT_EQ(ShownValueOf(*owner.Get(Lower)), "1in");
}

TEST_F(ParameterTest, ACopyPublishesItsOwnParametersInTheSameOrder) {
  SetText(owner, Label, "A");
  Feature& copy = owner.Copy(document);
  QORListValQORBaseUnknown_var lengths;
  QORIParmPublisher_var(&copy)->GetParameters(QORParmDictionary::LengthType(), lengths);

  // The list counts from 1. The text parameter is left out by the type filter, and the last
  // comparison makes sure that the copy doesn't publish the parameter of the original.
  ASSERT_EQ(lengths.Size(), 2);
  EXPECT_TRUE(lengths[1] == copy.Get(Upper) && lengths[2] == copy.Get(Lower) && lengths[1] != upper);
}

using ParameterEditors = HostTest;

TEST_F(ParameterEditors, AreBoundLaterAndTakeTheValueOfANamedParameter) {
  Play("open Plate");
  QORVbeParamFrame* editor = nullptr;
  ASSERT_EQ(
      QORIParameterEditorFactory_var(QORApplicationFrame::GetFrame())->CreateEditor(QORMainWindow(), "Size", &editor),
      S_OK);
  // An editor may exist without a parameter and is then empty; binding fills in the text.
  EXPECT_EQ(editor->GetText(), "");
  QORIVbeParm_var length;
  QORIVbeParmFactory_var(QORDocument::All().front()->Container())->CreateLength("Length", 0.002, length.Out());
  editor->BindParameter(length);
  EXPECT_EQ(editor->GetText(), "2mm");
  // The name is replaced by the value of the parameter it refers to, so the field shows 12mm and
  // not the name.
  editor->Enter("Bore\\Depth");
  EXPECT_EQ(editor->GetText(), "12mm");
  EXPECT_EQ(editor->Objection("Bore\\Width"), "it takes a number");
}

}  // namespace
