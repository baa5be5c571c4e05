// What the scenarios of deviations can't reach.

#include <cmath>

#include "QORZEQDeviationDlgAnnotTasBase.h"
#include "QORZEQDlgDistancePtPt.h"
#include "annotation/DeviationStore.h"
#include "annotation/Deviations.h"
#include "command/Engine.h"
#include "command/User.h"
#include "geometry/ElementStore.h"
#include "model/Document.h"
#include "parameters/LawStore.h"
#include "parameters/StatisticalLaws.h"
#include "parameters/Units.h"
#include "services/CreationSequence.h"
#include "support/HostTest.h"
#include "visual/GraphicProperties.h"

// Declared here by hand with C linkage, so the name has to agree exactly with the library's, and
// the linker checks nothing but the name.
extern "C" QORCommand* fctCreateQORZEQCmdDistancePtPt(void* edited);

namespace {

using namespace host;

class Deviations : public HostTest {
protected:
  Deviations() {
    Play("open Panel \n make datum A on Block/top \n make tolerance parallelism 0.1 to A on Block/bottom");
  }

  // Returns the feature of the law itself, so a test can change or remove it behind the back of
  // the dialogs.
  static Feature& LawOf(const char* annotation) { return *Feature::Of(Named(annotation))->Get(zeq::statistical::Law); }
};

TEST_F(Deviations, LawsHaveTheStatisticsOfTheTextbook) {
  // An empty mean or variance says that the call has to fail. Uniform from 8 to 2 shows that the
  // limits may be swapped: the mean is 10 / 2 = 5 and the variance 6 * 6 / 12 = 3. Snedecor with 5
  // and 10 has the mean 10 / 8 = 1.25 and the variance 2 * 100 * 13 / (5 * 64 * 6) = 65 / 48. Its
  // mean exists only for a DOF_n above 2 and its variance only above 4, hence the last two of its
  // rows.
  const struct {
    const char* name;
    int type;
    std::vector<std::pair<const char*, double>> parameters;
    std::optional<double> mean, variance;
  } cases[] = {
      {"SDNormal", QORStatLawNormal, {{"Mean", 3}, {"StandardDeviation", -2}}, 3, 4},
      {"SDNormal", QORStatLawNormal, {}, {}, {}},
      {"SDConstant", QORStatLawConstant, {{"Constant", 7}}, 7, 0},
      {"Uniform", QORStatLawUniform, {{"MinLimit", 8}, {"MaxLimit", 2}}, 5, 3},
      {"Pearson", QORStatLawPearson, {{"Nu", 8}}, 8, 16},
      {"Pearson", QORStatLawPearson, {{"Nu", -1}}, -1, {}},
      {"Poisson", QORStatLawPoisson, {{"Lambda", 9}}, 9, 9},
      {"Poisson", QORStatLawPoisson, {{"Lambda", -1}}, -1, {}},
      {"Snedecor", QORStatLawSnedecor, {{"DOF_m", 5}, {"DOF_n", 10}}, 1.25, 65.0 / 48},
      {"Snedecor", QORStatLawSnedecor, {{"DOF_m", 0}, {"DOF_n", 10}}, 1.25, {}},
      {"Snedecor", QORStatLawSnedecor, {{"DOF_m", 5}, {"DOF_n", 4}}, 2, {}},
      {"Snedecor", QORStatLawSnedecor, {{"DOF_m", 5}, {"DOF_n", 2}}, {}, {}},
      {"SDSampleMV", QORStatLawSample, {{"VariableCount", 3}}, {}, {}},
  };
  const QORIStatLawFactory_var factory = QORDocument::Of(Named("Block"))->Container();
  QORIStatLawParam_var law;
  for (const auto& each : cases) {
    SCOPED_TRACE(testing::Message() << each.name << ", row " << &each - cases + 1);
    ASSERT_EQ(factory->CreateLaw(each.name, each.type, law.Out()), S_OK);
    for (const auto& [name, value] : each.parameters) law->SetParameter(name, value);
    // Both start at 0 and are compared with 0 where no value is expected, so a call that fails
    // must not leave a number behind.
    double mean = 0, deviation = 0;
    EXPECT_EQ(QORIStatValues_var(law)->GetMean(&mean), OkIf(each.mean.has_value()));
    EXPECT_EQ(QORIStatValues_var(law)->GetStandardDeviation(&deviation), OkIf(each.variance.has_value()));
    EXPECT_NEAR(mean, each.mean.value_or(0), 1e-12);
    // The table gives variances, and the law the root of them: a StandardDeviation of -2 counts as
    // 4 there and comes back as 2.
    EXPECT_NEAR(deviation, std::sqrt(each.variance.value_or(0)), 1e-12);
  }
  // Name and type have to belong together; either of them would be good alone.
  EXPECT_EQ(factory->CreateLaw("Poisson", QORStatLawNormal, law.Out()), E_FAIL);
}

TEST_F(Deviations, AnotherLibraryStartsTheEditionOfADistance) {
  Play("start ZEQDistancePtPt \n pick Frame.1 \n pick Clip \n pick Stop \n type 5 into EditorNz \n press OK");
  const QORIZEQDistancePtPt_var distance = Named("Distance.1");
  // The command gets the distance to edit as a plain pointer and runs inside Act. That no
  // Distance.2 appears below proves that it edits and doesn't create.
  TheEngine().Act([&] { fctCreateQORZEQCmdDistancePtPt(distance.Get()); });
  Play("press OK \n expect command is Select");
  EXPECT_TRUE(distance);
  EXPECT_FALSE(player::TryFind("Distance.2"));
}

TEST_F(Deviations, LengthsAreTypedInTheUsersUnitAndPlainNumbersAreNot) {
  // The constant is a length, so 2 typed in inches is stored as 2 * 25.4 = 50.8 millimetres. Nu is
  // a plain number and still shows as 1.
  SetCurrentLengthUnit("INCH");
  Play(R"(start ZEQDeviation
          pick Clip
          pick Frame.1
          choose Pearson in ComboStatLaw
          expect control EditorNu is 1
          choose Constant in ComboStatLaw
          type 2 into EditorConstant
          expect control EditorMean is 2
          type 1 into EditorNz
          press OK
          expect Deviation.1 parameters are 50.8)");
}

TEST_F(Deviations, DifferentValuesOutlastAnEditionThatLeavesThemAlone) {
  Play("start ZEQDeviationCorrelated \n pick Frame.1 \n pick Clip \n pick Stop \n press OK");
  // The dialog has one field for the value and shows the first, 5. Confirming another change must
  // not write that 5 over the 7 of the second point.
  QORIZEQDeviationCorrelated_var(Named("CorrelatedDeviation.1"))->SetValues({5, 7});
  Play(R"(double-click CorrelatedDeviation.1
          expect control EditorIT is 5
          choose Local in ComboDevType
          press OK
          expect CorrelatedDeviation.1 values are 5 7)");
}

TEST_F(Deviations, ALawWithoutAFrameIsNoObstacleButAMissingLawIs) {
  Play("start ZEQDeviation \n pick Clip \n pick Frame.1 \n type 2 into EditorNy \n press OK");
  // Turns the law into one of percentage directly in the model. The dialog has to show it and let
  // the edition through.
  LawOf("Deviation.1").Set(law::Code, QORStatLawPercentage);
  Play(R"(double-click Deviation.1
          expect control ComboStatLaw is Percentage
          type 1 into EditorNy
          press OK
          expect no box)");
  // Now the law is gone altogether, so the edition can't be written and ends in a box.
  LawOf("Deviation.1").Remove();
  Play(R"(double-click Deviation.1
          type 9 into EditorNy
          press OK
          expect box QORZEQDisplayError
          expect Deviation.1 direction is 0 1 0)");
}

TEST_F(Deviations, AFailedEditionOfADistanceIsReportedAndChangesNothing) {
  Play("start ZEQDistancePtPt \n pick Frame.1 \n pick Clip \n pick Stop \n press OK");
  LawOf("Distance.1").Remove();
  // Taken after the law is removed, so the comparison covers just what the failed edition does.
  const auto before = Dump();
  Play("double-click Distance.1 \n type 9 into EditorNy \n press OK \n expect box QORZEQDisplayError");
  EXPECT_EQ(Dump(), before);
}

TEST_F(Deviations, APointWithoutANameCounts) {
  Play("start ZEQDistancePtPt \n pick Frame.1 \n pick Clip");
  // The path is looked up while the point still has its name, because after SetAlias it can only
  // be picked by the path.
  const QORPathElement_var stop = player::Find("Stop");
  QORIAlias_var(stop->GetLeaf())->SetAlias("");
  user::Pick(*stop);
  Play("expect control OK state is sensitive \n press OK \n expect Distance.1 validity is valid");
}

// No command of the workbench asks for these pages.
TEST_F(Deviations, TheDialogHasPagesForTwoPointsAndForAList) {
  using Dialog = QORZEQDeviationDlgAnnotTasBase;
  Play("start ZEQDeviation \n pick Clip \n pick Frame.1 \n type 1 into EditorNz \n press OK");
  // Each entry holds the pages to add to the page of the definition, and what a dialog with them
  // must show.
  const std::pair<int, const char*> cases[] = {
      {Dialog::TwoPoints | Dialog::StatLaw,
       "expect control EditorEnd is \"\" \n expect control SampleMVFrm controls are none"},
      {Dialog::ListOfPoints, "expect control MultiListData count is 0"},
  };
  for (const auto& [pages, expectation] : cases) {
    // The pages are bits joined into one number. The dialog is owned by this pass of the loop and
    // has to be built and shown before the script can look at its controls.
    const QOROwned<Dialog> dialog = new Dialog(Dialog::Definition | pages, QORZEQModeEdition, "QORZEQDlgDeviation",
                                               QORIZEQ_var(Named("Deviation.1")));
    dialog->Build();
    dialog->SetVisibility(QORDlgShow);
    Play(expectation);
  }
}

TEST_F(Deviations, ADialogWithoutACommandAppliesAndClosesItself) {
  Play("start ZEQDistancePtPt \n pick Frame.1 \n pick Clip \n pick Stop \n press OK");
  // Made without a command that would own it, and never deleted here: ApplyAndClose has to see to
  // that, and the last line checks that no dialog is left.
  auto* dialog = new QORZEQDlgDistancePtPt(QORIZEQ_var(Named("Distance.1")), QORZEQDeviationRootDlg::Edition);
  dialog->SetVisibility(QORDlgShow);
  dialog->CheckSetAsDefault();
  // Only the direction counts and not the length, so 0 0 5 is read back as 0 0 1.
  dialog->SetDirection({0, 0, 5});
  Play("expect control CBSetAsDefault is on");
  TheEngine().Act([&] { dialog->ApplyAndClose(); });
  Play("expect Distance.1 direction is 0 0 1 \n expect dialogs are none");
}

TEST_F(Deviations, ThePointForAVertexLiesThereAndIsMarked) {
  Play("start ZEQDeviationCorrelated \n pick Frame.1 \n pick Block/top+side2+side3 \n press OK");
  // The vertex is named by the three faces that meet there, and the new point has to lie on it
  // within 1e-9.
  EXPECT_NEAR((ShapeOf(Feature::Of(Named("Point.1")))->Origin() - QORMathPoint(100, 60, 2)).Norm(), 0, 1e-9);
  QORVisPropertiesValues look;
  QORIVisProperties_var(MakerOf(Feature::Of(Named("Point.1"))))->GetProperties(look, QORIVisProperties::All);
  EXPECT_EQ(look.symbol, 5);
  // Three values of one byte are packed into one number, the first in the highest place: 235 *
  // 65536 + 245 * 256 + 125 = 15463805.
  EXPECT_EQ(look.color, 235 << 16 | 245 << 8 | 125);
}

TEST_F(Deviations, AnInnerAssemblyLinksThroughItsOwnInstances) {
  // With Door.1 in work the point is named from there, so the path starts at Panel.2 although the
  // pick came through Door.1.
  Play(R"(open Cabinet
          work in Door.1
          start ZEQDeviation
          pick Door.1/Panel.2/Clip
          expect Deviation.1 points is Panel.2/Clip)");
  const Feature& deviation = *Feature::Of(Named("Deviation.1"));
  // The link has to stay inside the document of the deviation. One that led through the outer
  // assembly would be lost when the door is used without it.
  EXPECT_EQ(deviation.Items(zeq::statistical::Places)[0]->Get(zeq::statistical::Point)->Document(),
            deviation.Document());
  EXPECT_FALSE(zeq::HasLostPoint(deviation));
}

}  // namespace
