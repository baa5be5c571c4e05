/*
 * Exercises the editor toolbox on the Bracket sample: questions and warnings about owned
 * annotations, parameter editors inside a dialog, reading the plane of a TTRS, and sketching the
 * outline of a hole. The fixture opens the sample before each test and holds the toolbox that the
 * calls go through. Scenario lines set up the model and queue the answers to message boxes, and
 * the results are read back from the features, editors and sketches. The failing cases also check
 * that nothing is left behind.
 */
#include "QORZEQEditorUIToolbox.h"
#include "annotation/Annotation.h"
#include "annotation/AnnotationStore.h"
#include "component/Text.h"
#include "dialog/ParameterEditor.h"
#include "dialog/Windows.h"
#include "geometry/ElementStore.h"
#include "geometry/Sketch.h"
#include "model/Document.h"
#include "model/FeatureInterfaces.h"
#include "parameters/Units.h"
#include "support/HostTest.h"
#include "ttrs/TTRSStore.h"

using namespace host;

namespace {

struct ToolboxTest : HostTest {
  // The base class has already opened the session when this body runs, so a scenario can be played
  // here.
  ToolboxTest() { Play("open Bracket"); }

  static Feature& MakeText(const char* name) {
    // Created directly in the document of Base, without a command. The alias lets scenario lines
    // such as "let Seam own Owned" find it.
    Feature& text = Feature::Create(*QORDocument::Of(Named("Base")), zeq::TextType);
    text.Set(Alias, name);
    return text;
  }

  // Each curve by its ends and a point between; a circle by its centre and radius.
  static std::vector<std::string> CurvesOf(QORISketch* sketch) {
    const auto written = [](const QORMathPoint& p) { return Concat(p.x, " ", p.y, " ", p.z); };
    QORListValQORBaseUnknown_var curves;
    sketch->ListGeometry("QORI2DCurve", curves);
    std::vector<std::string> lines;
    for (const QORI2DCurve_var curve : curves) {
      const Shape shape = *ShapeOf(Feature::Of(curve));
      // The two ends are used only for open curves. The top line of a slot is written as "10 55 7,
      // 0 55 7, -10 55 7": one end, the point between, the other end.
      const Points ends = shape.Boundary();
      // Adding the direction to the origin turns it into a point, which is what the helper above
      // can write.
      lines.push_back(curve->IsClosed() ? Concat(written(shape.Origin()), " radius ", shape.radius, " about ",
                                                 written(QORMathO + shape.Direction()))
                                        : Join({written(ends[0]), written(shape.PointOn()), written(ends[1])}, ", "));
    }
    return lines;
  }

  QORZEQEditorUIToolbox toolbox;
};

TEST_F(ToolboxTest, OnlyAnOwnedAnnotationWarnsAndAsks) {
  Feature &owned = MakeText("Owned"), &free = MakeText("Free");
  Play("let Seam own Owned");
  QORIZEQAnnotationOwner_var owner;
  EXPECT_EQ(toolbox.GetOwnerOfAnnotation(&free, owner.Out()), E_FAIL);
  EXPECT_EQ(toolbox.GetOwnerOfAnnotation(Named("Wall/bottom+side1"), owner.Out()), E_FAIL) << "it only points there";
  ASSERT_EQ(toolbox.GetOwnerOfAnnotation(&owned, owner.Out()), S_OK);
  EXPECT_TRUE(owner == Named("Seam"));

  const auto proceeds = [&](Feature& annotation, const QORListValQORBaseUnknown_var& objects) {
    // Starts at a value that is neither yes nor no, so a call that left it untouched would show.
    unsigned char proceed = 7;
    EXPECT_EQ(toolbox.ConfirmActionOnOwnedAnnotation(&annotation, "Delete", &proceed, &objects), S_OK);
    return proceed;
  };
  EXPECT_EQ(proceeds(free, {&free}), 1);
  // Nothing is asked when the owner is among the objects of the action as well.
  EXPECT_EQ(proceeds(owned, {&owned, Named("Seam")}), 1);
  // Renaming must pass without a box, which the next scenario line checks. The same call for
  // "Reconnect" further down does show one.
  toolbox.WarnIfOwnedAnnotation(&owned, "Rename");
  // The two answers are used up in this order, so the first question below yields 0 and the second
  // yields 1.
  Play("expect no box\n answer WarningModifyOwnedZEQ with cancel\n answer WarningModifyOwnedZEQ with ok");
  EXPECT_EQ(proceeds(owned, {&owned}), 0);
  EXPECT_EQ(proceeds(owned, {&owned}), 1);
  toolbox.WarnIfOwnedAnnotation(&owned, "Reconnect");

  const auto& boxes = TheBoxes().shown;
  // Two questions about deletion and the one warning about reconnecting. The question and the
  // plain warning differ in their style value.
  ASSERT_EQ(boxes.size(), 3u);
  EXPECT_EQ(boxes[0].style, 0x8200000);
  EXPECT_TRUE(boxes[0].message.Utf8().ends_with("Delete it all the same?"));
  EXPECT_EQ(boxes[2].style, 0x8000000);
  EXPECT_EQ(boxes[2].title, "Annotation of a Weld");
}

TEST_F(ToolboxTest, AParameterEditorWritesItsParameterAndTellsItsDialog) {
  const auto dialog = QORNew<QORDlgDialog>(QORMainWindow(), "Sizes");
  const QORISpecAttrAccess_var hole = Named("Bolt");
  QORIVbeParm_var parameter, again;
  QORVbeParamFrame *editor = nullptr, *keeping = nullptr;
  int identifier = 0, changes = 0;
  // The bolt yields no parameter "Pitch", so the call fails, and it must not leave a half-made
  // editor in the dialog.
  EXPECT_EQ(toolbox.CreateParmEditor(dialog, hole, "Pitch", "Field", dialog, {}, parameter.Out(), &editor, nullptr, 0),
            E_FAIL);
  EXPECT_TRUE(dialog->GetChildren().empty());

  ASSERT_EQ(toolbox.CreateParmEditor(
                dialog, hole, "Diameter", "Field", dialog, [&](auto...) { ++changes; }, parameter.Out(), &editor,
                &identifier, 0),
            S_OK);
  // A second editor on the same parameter: no object is given, and the parameter is handed over as
  // the last argument. Its display option keeps it in millimetres when the current unit changes.
  ASSERT_EQ(toolbox.CreateParmEditor(dialog, nullptr, "Diameter", "Kept", dialog, {}, again.Out(), &keeping, nullptr,
                                     QORVbeDisplayWithUserDefinedUnit, parameter),
            S_OK);
  EXPECT_EQ(editor->GetText(), "6.6mm");
  SetCurrentLengthUnit("INCH");
  // The entry is read in the current unit, so 0.5 inch reaches the parameter as 12.7 mm, which the
  // other editor then shows.
  editor->Enter("0.5");
  EXPECT_EQ(keeping->GetText(), "12.7mm");
  EXPECT_EQ(changes, 1);
  // With the callback removed, the next entry still updates the first editor, to 1in for 25.4 mm,
  // but the counter stays at 1.
  QORIParmEvents_var(parameter)->RemoveCallback(identifier);
  keeping->Enter("25.4");
  EXPECT_EQ(editor->GetText(), "1in");
  EXPECT_EQ(changes, 1);
}

TEST_F(ToolboxTest, AParameterEditorTakesLabelAndHelpFromTheCatalogueOfItsDialog) {
  // The dialog borrows the texts of the tolerance frame.
  struct Dialog : QORDlgDialog {
    Dialog() : QORDlgDialog(QORMainWindow(), "QORZEQTolFrame") {}
    // Level 0 names the dialog's own catalogue; the empty name returned for other levels adds no
    // further one.
    QORString GetResourceFilename(int level) override { return level == 0 ? GetName() : ""; }
  };
  const auto dialog = QORNew<Dialog>();
  const QORISpecAttrAccess_var hole = Named("Bolt");
  const QORIVbeParm_var diameter = hole->GetSpecObject(hole->GetAttributeKey("Diameter"));
  const auto textsOf = [&](const char* attribute, const char* key) {
    QORIVbeParm_var parameter;
    QORVbeParamFrame* editor = nullptr;
    // The object is null and the bolt's diameter is passed as the parameter, so attribute and key
    // only serve to find texts.
    toolbox.CreateParmEditor(dialog, nullptr, attribute, key, dialog, {}, parameter.Out(), &editor, nullptr, 0,
                             diameter);
    return editor ? Join({editor->GetTitle().Utf8(), editor->GetShortHelp().Utf8(), editor->GetHelp().Utf8()}, " | ")
                  : "no editor";
  };
  // The short help carries the current value, 6.6mm, on its first line. A key without texts
  // becomes the title itself, and both helps stay empty.
  EXPECT_EQ(textsOf("RefTolNumValue", "ZEQNumValue"),
            "Numerical value | 6.6mm\nType the size of the refined zone | The smaller zone of a composite tolerance, "
            "which holds the features to each other. The value takes effect as soon as it is entered.");
  EXPECT_EQ(textsOf("Diameter", "Unlisted"), "Unlisted |  | ");
}

TEST_F(ToolboxTest, ReferenceGeometryIsReadInMetresWithAUnitDirection) {
  Feature* plane = FindOrMakeTTRS(*QORDocument::Of(Named("Base")), {Feature::Of(Named("Wall/top"))});
  // The sevens show whether a refused call has written to its outputs.
  double v[6] = {7, 7, 7, 7, 7, 7};
  const auto read = [&](QORBaseUnknown* object, const char* name) {
    return toolbox.GetEarlySpecValues(object, name, v, v + 1, v + 2, v + 3, v + 4, v + 5);
  };
  // An unknown name fails on the right object, and the right name fails on the bare face, since
  // only the TTRS gives its plane.
  EXPECT_EQ(read(plane, "MRGEPoint"), E_FAIL);
  EXPECT_EQ(read(Named("Wall/top"), "MRGEPlane"), E_FAIL);
  EXPECT_EQ(v[0], 7);
  ASSERT_EQ(read(plane, "MRGEPlane"), S_OK);
  // A height of 60 mm is read as 0.06. The first two coordinates are left out because a point
  // anywhere at that height describes the same plane.
  EXPECT_EQ(Concat(v[2], " ", v[3], " ", v[4], " ", v[5]), "0.06 0 0 1");
}

TEST_F(ToolboxTest, SketchesTheOutlineOfAHole) {
  // The first three numbers are the normal. For 8 the centre and radius follow: 1 2 3 and 4. For
  // 15 and 17 come the long direction, the centre, a corner radius, the width and the length.
  // Length 20 and width 10 around 0 50 7 give lines at y 55 and 45 from x -10 to 10, with arcs out
  // to x -15 and 15. With corner radius 2 the outline grows to x 12 and y 7, and a corner arc
  // passes 10 + 1.4142 and 5 + 1.4142. Each open curve brings two end points: 8 or 16.
  const struct {
    int canonicity;
    double numbers[12];
    std::vector<std::string> curves;
    int points;
  } cases[] = {
      {8, {0, 0, 1, 1, 2, 3, 4}, {"1 2 3 radius 4 about 0 0 1"}, 0},
      {8, {-1, 0, 0, 1, 2, 3, 4}, {"1 2 3 radius 4 about -1 0 0"}, 0},
      {15,
       {0, 0, 1, 1, 0, 0, 0, 50, 7, 0, 10, 20},
       {"10 55 7, 0 55 7, -10 55 7", "-10 45 7, 0 45 7, 10 45 7", "-10 55 7, -15 50 7, -10 45 7",
        "10 45 7, 15 50 7, 10 55 7"},
       8},
      {17,
       {0, 0, 1, 1, 0, 0, 0, 0, 0, 2, 10, 20},
       {"10 7 0, 0 7 0, -10 7 0", "-10 -7 0, 0 -7 0, 10 -7 0", "-12 5 0, -12 0 0, -12 -5 0", "12 -5 0, 12 0 0, 12 5 0",
        "-10 7 0, -11.4142 6.4142 0, -12 5 0", "-12 -5 0, -11.4142 -6.4142 0, -10 -7 0",
        "10 -7 0, 11.4142 -6.4142 0, 12 -5 0", "12 5 0, 11.4142 6.4142 0, 10 7 0"},
       16},
  };
  // The last entry works on in the rig that the one before it opened, so their order matters.
  for (const char* place : {"open Bracket", "open Rig", "work in Plate.2"}) {
    Play(place);
    for (const auto& [canonicity, numbers, curves, points] : cases) {
      QORISketch_var sketch;
      ASSERT_EQ(toolbox.CreateSketchForGeometryType(canonicity, numbers, sketch.Out()), S_OK) << place;
      EXPECT_EQ(CurvesOf(sketch), curves);
      QORListValQORBaseUnknown_var ends;
      sketch->ListGeometry("QORI2DPoint", ends);
      EXPECT_EQ(ends.Size(), points);
      EXPECT_FALSE(Is<QORI2DWFFactory>(sketch)) << "it is still open";
    }
  }
}

TEST_F(ToolboxTest, AnOutlineThatCannotBeDrawnLeavesNoSketch) {
  // In turn: a canonicity that is not drawn, a normal of length zero, a long direction parallel to
  // the normal, and a corner radius of zero. Shorter lists are filled up with zeros.
  const std::pair<int, std::array<double, 12>> cases[] = {
      {9, {0, 0, 1, 1, 2, 3, 4}},
      {8, {0, 0, 0, 1, 2, 3, 4}},
      {15, {0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 10, 20}},
      {17, {0, 0, 1, 1, 0, 0, 0, 0, 0, 0, 10, 20}},
  };
  const auto before = Dump();
  for (const auto& [canonicity, numbers] : cases) {
    QORISketch_var sketch;
    EXPECT_EQ(toolbox.CreateSketchForGeometryType(canonicity, numbers.data(), sketch.Out()), E_FAIL);
    EXPECT_FALSE(sketch);
    // Compared after each case, so that a leftover is reported with the case that caused it.
    EXPECT_EQ(Dump(), before);
  }
}

}  // namespace
