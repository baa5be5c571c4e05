/*
 * Drives the editor's shared services against a sample plate and checks return codes, texts and
 * document content. The base fixture plays a script that leaves Text.1, Set.1 and View.1 behind,
 * and its helpers look these up by name to build annotations with a chosen type of drawing. The
 * migration checks compare dumps around refused calls, so that a partial change shows up. The
 * derived fixture adds a dialog and closes a loop: the tolerance frame sends its notification, the
 * dialog's callback regenerates the tolerance, and the frame redraws its preview.
 */
#include "QORZEQEditorUIServices.h"
#include "QORZEQTolFrame.h"
#include "annotation/Set.h"
#include "annotation/SetStore.h"
#include "annotation/Tolerance.h"
#include "component/Settings.h"
#include "component/Text.h"
#include "dialog/DialogUser.h"
#include "dialog/ParameterEditor.h"
#include "drafting/FrameStore.h"
#include "drafting/LeaderStore.h"
#include "drafting/TextStore.h"
#include "services/LeaderServices.h"
#include "services/Toolbar.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "visual/PreviewViewer.h"

namespace {

using namespace host;
using EditorServices = QORZEQEditorUIServices;

class EditorUIServicesTest : public HostTest {
protected:
  // Text.1 brings the set, the view and a support along.
  EditorUIServicesTest() {
    Play("open Plate\n start ZEQText\n pick Block/side2 at 100 30 10\n type A into Text\n press OK");
  }

  // The name must exist in the document, because the result is dereferenced at once.
  static Feature& Stored(const std::string& name) { return *Feature::Of(Named(name)); }

  // An annotation with a drawing of that type, and a leader that holds on the side of the plate.
  static Feature& Drawn(Feature& annotation, const LateType& drawingType) {
    // Borrows the support that the constructor picked, Block/side2, so the script of the
    // constructor has to run before this helper.
    Feature& support = *zeq::MainSupportOf(Stored("Text.1"));
    Feature& drawing = CreateDrawing(*Stored("View.1").Get(zeq::DraftingView), drawingType, {130, 10});
    annotation.Set(zeq::Supports, {&support});
    annotation.Set(zeq::Drawing, &drawing);
    // The link ties the leader's end to the face at x = 100. Without it the end would stay at 100
    // 10 when the length of the block changes.
    MakeLink(AddLeader(drawing, {100, 10}), PositionLinkType, support, 0);
    return annotation;
  }
  static QORIZEQ_var Drawn(const LateType& type, const LateType& drawingType) {
    return &Drawn(zeq::CreateAnnotation(Stored("Set.1"), type), drawingType);
  }

  // Holds one reference for as long as the fixture lives, and the counts in the first test build
  // on it.
  const EditorServices::Reference services;
};

TEST_F(EditorUIServicesTest, CountsItsReferencesAndIgnoresOneReleaseTooMany) {
  // The fixture's reference makes the count one, so this call raises it to two and the releases
  // below return 1, 0 and again 0. The two later calls and one release bring it back to one, which
  // is the reference that the fixture still holds.
  EXPECT_EQ(EditorServices::GetEditorUIServices(), services.operator->());
  EXPECT_EQ(EditorServices::FreeEditorUIServices(), 1);
  EXPECT_EQ(EditorServices::FreeEditorUIServices(), 0);
  EXPECT_EQ(EditorServices::FreeEditorUIServices(), 0);
  EXPECT_NE(EditorServices::GetEditorUIServices(), nullptr);
  EditorServices::GetEditorUIServices();
  EXPECT_EQ(EditorServices::FreeEditorUIServices(), 1);
}

TEST_F(EditorUIServicesTest, SnapsToTheNearestPointOfTheGrid) {
  QORMathPoint2D nearOrigin(-0.1, 0.1);
  // Rounding -0.1 to the nearest step can yield a negative zero, which compares equal to zero, so
  // the sign bit has to be tested separately.
  EXPECT_TRUE(SUCCEEDED(EditorServices::SnapOnGrid(nearOrigin)) && !std::signbit(nearOrigin.x));
  constexpr double Infinity = std::numeric_limits<double>::infinity();
  // The step is spacing divided by graduations: 10 / 4 gives 2.5, and 3.8 is 1.52 steps, which
  // rounds to 2 and lands on 5. Halves go away from zero, so 5 becomes 10 and -15 becomes -20. The
  // value 3e10 + 4 lies about 3e9 steps out, more than a 32-bit integer holds. A spacing or
  // graduation count that is zero or negative leaves the point where it is.
  const struct {
    double spacing;
    int graduations;
    double from, to;
  } cases[] = {{100, 10, 14.9, 10},       {100, 10, -15, -20},           {100, 10, 5, 10}, {100, 10, -4.9, 0},
               {100, 10, 3e10 + 4, 3e10}, {100, 10, Infinity, Infinity}, {10, 4, 3.8, 5},  {0, 10, 14.9, 14.9},
               {-100, 10, 14.9, 14.9},    {100, 0, 14.9, 14.9}};
  for (const auto& [spacing, graduations, from, to] : cases) {
    Play(Concat("setting GridSpacing is ", spacing, "\n setting GridGraduations is ", graduations));
    QORMathPoint2D point(from, -from);
    // Success is expected even where the grid is unusable and the point stays unchanged.
    EXPECT_EQ(EditorServices::SnapOnGrid(point), S_OK);
    EXPECT_EQ(std::pair(point.x, point.y), std::pair(to, -to)) << from << " on " << spacing << " / " << graduations;
  }
}

TEST_F(EditorUIServicesTest, ShiftInvertsTheGridOptionAndWithoutOptionsNothingSnaps) {
  for (const int option : {0, 1})
    for (const int shift : {0, 1}) {
      Play(Concat("setting GridSnap is ", option));
      // Snapping is wanted when exactly one of the two is set: option 1 without shift snaps,
      // option 1 with shift does not.
      EXPECT_EQ(EditorServices::MustSnapOnGrid(nullptr, nullptr, shift), OkIf(option != shift));
    }
  // Without the settings component both calls fail, and the point must keep its 14.9 instead of
  // being rounded with some default step.
  Play("component QORZEQEditorUIXOVInfraSettingCtrl is missing");
  QORMathPoint2D point(14.9, 0);
  EXPECT_EQ(EditorServices::MustSnapOnGrid(nullptr, nullptr, 0), E_FAIL);
  EXPECT_EQ(EditorServices::SnapOnGrid(point), E_FAIL);
  EXPECT_EQ(point.x, 14.9);
}

TEST_F(EditorUIServicesTest, MigratesEarlierDrawingsOnceAndTheirLeadersGoOnFollowing) {
  const QORIZEQ_var frame = Drawn(zeq::NonSemanticGDTType, EarlierFrameDrawingType);
  const QORIZEQ_var roughness = Drawn(zeq::RoughnessType, EarlierRoughnessDrawingType);
  WriteFrame(*DrawingBehind(frame), {{QORSymbolFlatness, "0.1"}});
  // Becomes Text.2, a related item of the tolerance that must be gone once the frame is migrated.
  Feature::Of(frame)->Append(zeq::RelatedItems, Feature::Of(Drawn(zeq::TextType, TextDrawingType)));

  // Each migration gets the other's annotation here, and one gets null. The dump shows that
  // refusing them changes nothing.
  std::vector<std::string> before = Dump();
  EXPECT_EQ(services->MigrateGDT(roughness), E_FAIL);
  EXPECT_EQ(services->MigrateRoughness(frame), E_FAIL);
  EXPECT_EQ(services->MigrateGDT(nullptr), E_FAIL);
  EXPECT_EQ(Dump(), before);

  EXPECT_EQ(services->MigrateGDT(frame), S_OK);
  EXPECT_EQ(services->MigrateRoughness(roughness), S_OK);
  EXPECT_TRUE(Is<QORIDftGDT>(frame));
  // The longer block moves side2 from x = 100 to 110. Leader ends at 110 10 therefore prove that
  // the links came through the migration, not just the coordinates.
  Play(R"(expect Tolerance.1 text contains 0.1
          expect no Text.2
          set Block length to 110
          expect Tolerance.1 leader 1 end is 110 10
          expect Roughness.1 leader 1 end is 110 10)");

  // The drawings are of the current type by now, so a second migration is refused and must not
  // touch them.
  before = Dump();
  EXPECT_EQ(services->MigrateGDT(frame), E_FAIL);
  EXPECT_EQ(services->MigrateRoughness(roughness), E_FAIL);
  EXPECT_EQ(Dump(), before);
}

TEST_F(EditorUIServicesTest, ASemanticToleranceWithAnEarlierDrawingIsMigratedByItsEdition) {
  constexpr int Flatness = 6;
  QORIZEQ_var tolerance;
  QORIZEQFactory_var(Named("Set.1"))->CreateToleranceWithoutDRF(tolerance.Out(), Flatness);
  Drawn(*Feature::Of(tolerance), EarlierFrameDrawingType);
  // No migration is called directly: confirming the dialog has to do it, together with writing the
  // new value and keeping the leader's link.
  Play(R"(double-click Tolerance.1
          type 0.3 into TolNumValue
          press OK
          expect Tolerance.1 reading is "flatness, 0.3"
          expect Tolerance.1 leader 1 link is Block/side2)");
  EXPECT_TRUE(Is<QORIDftGDT>(tolerance));
}

TEST_F(EditorUIServicesTest, TheEventsOfAnAnnotationComeFromItsSet) {
  QORIModelEvents_var events;
  EXPECT_EQ(services->GiveZEQEventDispatcher(nullptr, events.Out()), E_FAIL);
  ASSERT_EQ(services->GiveZEQEventDispatcher(QORIZEQDrawable_var(Named("Text.1")), events.Out()), S_OK);
  // The dispatcher is the set's own feature, not a separate object, so identity is compared.
  EXPECT_EQ(Feature::Of(events), &Stored("Set.1"));
}

TEST_F(EditorUIServicesTest, AnEditorGetsNoHelpUnlessBothTextsAreThere) {
  QORListValQORBaseUnknown_var parameters;
  QORIParmPublisher_var(Named("Bore"))->GetParameters(nullptr, parameters);
  const QORIVbeParm_var parameter = parameters[1];
  auto* editor = new QORVbeParamFrame(QORMainWindow(), "Editor", parameter);
  EXPECT_EQ(EditorServices::SetParmEditorHelp("", "QORZEQTolFrame", parameter, editor), E_INVALIDARG);
  EXPECT_EQ(EditorServices::SetParmEditorHelp("TolNumValue", "QORZEQTolFrame", nullptr, editor), E_INVALIDARG);
  EXPECT_EQ(EditorServices::SetParmEditorHelp("Tolerance", "QORZEQTolFrame", parameter, editor), E_FAIL);
  // Read after the three refusals, so a help text written halfway by one of them would show.
  EXPECT_EQ(editor->GetShortHelp(), "");
}

TEST_F(EditorUIServicesTest, TellsWhereADimensionWasPicked) {
  QORIDrwAnnotation_var(DimensionOn("Block/side4 Block/side2"))->SetPosition({50, -20});
  const QORPathElement_var path = player::Find("Dimension.1");
  // The dimension line runs at y = -20 from x = 0 to x = 100. Hits at 1 and 99 therefore count as
  // its ends, 25 as the line itself, -18 in the middle as the value above it, and 100 -10 as an
  // extension line between part and dimension. Without a hit point the answer is the dimension
  // line.
  const std::pair<std::optional<QORMathPoint>, QORAssProjectingMode> cases[] = {
      {std::nullopt, QORAnchorDimensionLine},       {{{50, -18, 10}}, QORAnchorDimensionValue},
      {{{25, -20, 10}}, QORAnchorDimensionLine},    {{{1, -20, 10}}, QORAnchorDimensionLineEnd},
      {{{99, -20, 10}}, QORAnchorDimensionLineEnd}, {{{100, -10, 10}}, QORAnchorExtensionLine}};
  for (const auto& [hit, wanted] : cases) {
    QORAssProjectingMode mode = -1;
    path->SetHitPoint(hit);
    EXPECT_EQ(EditorServices::GetProjectModFromSel(path, mode), S_OK);
    EXPECT_EQ(mode, wanted) << hit.value_or(QORMathO).x;
  }
}

TEST_F(EditorUIServicesTest, ADimensionTakesTheToolbarsPrefixButNoToleranceFrame) {
  // Created before the toolbar gets its prefix, so the 2x can only arrive through the apply call
  // below.
  const QORIZEQ_var dimension = DimensionOn("Block/side4 Block/side2", Wish().Semantic());
  Play("toolbar prefix is 2x");
  EXPECT_EQ(QORZEQPropTBToolbox::ApplyTBOnObject(QORFrmEditor::GetCurrentEditor(), dimension, 5), S_OK);
  Play("expect Dimension.1 text contains 2x");
  QORDlgFrame* frame = nullptr;
  EXPECT_EQ(services->GetToleranceValueFrame(dimension, QORMainWindow(), &frame), E_FAIL);
}

// A dialog that regenerates the tolerance and its picture whenever the frame asks for that.
class ToleranceFrameTest : public EditorUIServicesTest {
protected:
  ToleranceFrameTest() {
    constexpr int Flatness = 6;
    QORIZEQFactory_var(Named("Set.1"))->CreateToleranceWithoutDRF(tolerance.Out(), Flatness);
    Drawn(*Feature::Of(tolerance), CurrentFrameDrawingType);
    QORIZEQRegenerate_var(tolerance)->Regenerate();
    QORDlgFrame* made = nullptr;
    // The dialog already exists here, because member initializers run before the constructor's
    // body.
    EXPECT_EQ(services->GetToleranceValueFrame(tolerance, dialog, &made), S_OK);
    frame = dynamic_cast<QORZEQTolFrame*>(made);
    // The order matters: the preview shows the tolerance's drawing, so that has to be regenerated
    // first. The callback captures the fixture, which must still be alive whenever the
    // notification arrives.
    dialog->AddAnalyseNotificationCB(frame, frame->GetGenerateVisuNotif(), [this](auto...) {
      QORIZEQRegenerate_var(tolerance)->Regenerate();
      frame->RefreshPreview();
    });
    dialog->SetVisibility(QORDlgShow);
  }

  QORIZEQ_var tolerance;
  QORDlgDialog* const dialog = new QORDlgDialog(QORMainWindow(), "Dialog");
  QORZEQTolFrame* frame = nullptr;
};

TEST_F(ToleranceFrameTest, WritesTheNumericalOrTheTabulatedValue) {
  // The input is converted to millimetres: 0.01 in is 0.254 mm. The numerical and the tabulated
  // field exclude each other, so the script returns to the numerical one before the refusal below.
  Play(R"(expect control ZEQNumValue is on
          expect control TolTabValue state is insensitive
          type 0.01in into TolNumValue
          expect control TolNumValue is "0.254mm"
          expect Tolerance.1 text contains 0.254
          press ZEQTabValue
          expect control TolNumValue state is insensitive
          type IT7 into TolTabValue
          expect Tolerance.1 text contains IT7
          press ZEQNumValue)");
  EXPECT_NE(RefusalOf("type -1 into TolNumValue").find("out of range"), std::string::npos);
  // The first line still shows 0.254mm, so neither the detour over IT7 nor the refused -1 has
  // replaced the value.
  EXPECT_EQ(QORDlgUser().Find("TolNumValue").GetShortHelp(), "0.254mm\nType the size of the tolerance zone");
}

TEST_F(ToleranceFrameTest, FramesItsPictureAndSavesItsSizeOnEverySecondRefresh) {
  const auto& viewer = dynamic_cast<QORNavigation2DViewer&>(QORDlgUser().Find("ZEQViewer"));
  double xmin = 0, xmax = 0, ymin = 0, ymax = 0;
  viewer.GetRep()->GetBoundingElement(xmin, xmax, ymin, ymax);
  // The margin on each side is one fortieth of the picture's extent, so a width of 40 gets 1 on
  // the left and 1 on the right.
  EXPECT_DOUBLE_EQ(viewer.GetLimits().xmin, xmin - (xmax - xmin) / 40);
  EXPECT_DOUBLE_EQ(viewer.GetLimits().ymax, ymax + (ymax - ymin) / 40);

  // The setting is put back to 0 before each refresh, which makes a refresh that saves nothing
  // visible: the first and third write 90, the second leaves the 0.
  for (const int saved : {90, 0, 90}) {
    Play("setting ZEQ_TOLX_FRAME2DVISU_SETTING is 0");
    frame->RefreshPreview();
    int width = -1;
    QORSettingRepository::GetRepository("QORZEQEditor")->ReadSetting("ZEQ_TOLX_FRAME2DVISU_SETTING", &width);
    EXPECT_EQ(width, saved);
  }
}

TEST_F(ToleranceFrameTest, ThePlainFormEditsTheAttributesThatItIsGiven) {
  QORIZEQ_var profile;
  constexpr int SurfaceProfile = 15;
  QORIZEQFactory_var(Named("Set.1"))->CreateToleranceWithoutDRF(profile.Out(), SurfaceProfile);
  ASSERT_EQ(QORIZEQSetServices_var(Named("Set.1"))->PrepareShiftedProfile(profile), S_OK);
  // The controls take the names of the attributes passed in, which is why the script can type into
  // ProfNumValue. Unlike TolNumValue this field accepts a negative value, and the form has no
  // preview to refresh.
  auto* offset = new QORZEQTolFrame(dialog, "Offset", profile, "ProfNumValue", "ProfTabValue", "ProfTolValueType", 0);
  Play("type -0.5 into ProfNumValue\n expect control ProfNumValue is \"-0.5mm\"");
  EXPECT_EQ(offset->RefreshPreview(), E_FAIL);
}

}  // namespace
