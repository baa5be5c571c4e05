// What the scenarios of menus, painter and number formats can't reach.

#include "annotation/AnnotationStore.h"
#include "annotation/Dimensions.h"
#include "annotation/SpecialSets.h"
#include "annotation/Tolerance.h"
#include "drafting/NumberFormat.h"
#include "geometry/ProductStore.h"
#include "model/Attempt.h"
#include "model/StructureAnalyse.h"
#include "services/DocumentListeners.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "visual/Viewer.h"
#include "visual/ViewerToolbox.h"
#include "workbench/Painter.h"

namespace {

using namespace host;

class Menus : public HostTest {
protected:
  static QORBaseUnknown_var AnnotatedPlate() {
    Play("open Plate \n make datum A on Block/side1 as A \n make tolerance flatness 0.1 on Block/top as Flat");
    return Named("Set.1");
  }

  // std::get throws if the property holds something other than an unsigned, so a format stored in
  // another type fails the test.
  static unsigned FormatOf(const QORIProperty_var& set) {
    CORBAAny value;
    EXPECT_EQ(set->GetProperty(value, QORNumberFormat::SetProperty), S_OK);
    return std::get<unsigned>(value);
  }
  static QORIZEQ_var SizeOfBore() {
    return DimensionOn("Bore/wall", {.subtype = QORZEQDiameterSubType, .semantic = true});
  }
  // Closes the window but not the document, which the tests go on using through document_.
  static void CloseWindow() { Layout().Close(*Layout().GetCurrentWindow()); }
  static QORFrmLayout& Layout() { return *QORFrmLayout::GetCurrentLayout(); }

  // The order of these two members matters: initialising set_ opens the plate, and document_ is
  // then found from it.
  const QORIProperty_var set_ = AnnotatedPlate();
  QORDocument& document_ = *QORDocument::Of(set_);
};

TEST_F(Menus, TheNumberFormatRestsInTheSetWhileItsWindowIsClosed) {
  CloseWindow();
  EXPECT_EQ(FormatOf(set_), 21006u);
  // Stored while the window is closed, the format moves out of the set when the window is shown,
  // which leaves 0 there, and comes back when it is closed. While the window is up, the document
  // counts as subscribed and another Subscribe fails.
  set_->SetProperty(QORNumberFormat::SetProperty, 31105u);
  Layout().Show(document_);
  EXPECT_EQ(FormatOf(set_), 0u);
  Play(R"(expect Flat text is "⏥|0,100")");
  EXPECT_EQ(QORIZEQSubscribeManager_var(document_.Roots().front())->Subscribe(), E_FAIL);

  CloseWindow();
  EXPECT_EQ(FormatOf(set_), 31105u);
  QORNumberFormat().WriteToSettings();
  Layout().Show(document_);
  Play(R"(expect Flat text is "⏥|0,100")");
}

TEST_F(Menus, AFormatThatIsStoredIsNeitherOverwrittenNorOverruled) {
  set_->SetProperty(QORNumberFormat::SetProperty, 30106u);
  Play(R"(expect Flat text is "⏥|.100")");
  // The format of the annotation goes before that of the set, so the text changes from .100 to
  // 0.10. Closing the window must then leave the number stored in the set alone.
  QORIProperty_var(Named("Flat"))->SetProperty("ZEQTolNumDisplay", 21106);
  Play(R"(expect Flat text is "⏥|0.10")");
  CloseWindow();
  EXPECT_EQ(FormatOf(set_), 30106u);
}

TEST_F(Menus, ADocumentThatLostItsLastSetCanBeSubscribedAgain) {
  Play("start UpdateCSOHeader \n delete Set.1");
  EXPECT_EQ(QORIZEQSubscribeManager_var(document_.Roots().front())->Subscribe(), S_OK);
}

TEST_F(Menus, AFailedSubscriptionBlocksNoLaterOne) {
  CloseWindow();
  // Fetched before the root is removed, because Roots() could not give it afterwards.
  const QORIZEQSubscribeManager_var manager = document_.Roots().front();
  {
    // Ends with the braces, and the removal of the root has to be taken back by then. The
    // Subscribe after them shows that the failed one left nothing behind.
    const QORAttempt takenBack;
    document_.Roots().front()->Remove();
    EXPECT_EQ(manager->Subscribe(), E_FAIL);
  }
  EXPECT_EQ(manager->Subscribe(), S_OK);
}

TEST_F(Menus, TheMenuOfASetIsCompletedOnceItsViewCommandIsThere) {
  // The menu is asked for twice while the component is missing: the second time must neither
  // double its entries nor take the short menu for the final one.
  Play(R"(age Set.1 to version 51799
          component QORZEQCmdCreateView is missing
          expect the menu of Set.1 holds UpdateCSOHeader ZEQUpgradeSet
          expect the menu of Set.1 holds UpdateCSOHeader ZEQUpgradeSet
          component QORZEQCmdCreateView is back
          expect the menu of Set.1 holds UpdateCSOHeader ZEQUpgradeSet QORXOVViewCreationHdr QORZEQSetVisuHdr)");
}

TEST_F(Menus, ANewWindowLoadsTheLinesOfTheAnnotations) {
  // The window is closed and shown again because the lines are loaded when a viewer is set up.
  // With the variable at 1, none are.
  QORIVisProperties_var(Named("A"))->SetProperties({.lineType = 3, .thickness = 2}, QORIVisProperties::All);
  CloseWindow();
  EXPECT_TRUE(QORHuyViewerToolbox::GetLinesOfViewer(Layout().Show(document_).GetViewer()).contains({3, 2}));
  Play("variable XOV_DISABLE_LINETYPE_THICKNESS is 1");
  CloseWindow();
  EXPECT_TRUE(QORHuyViewerToolbox::GetLinesOfViewer(Layout().Show(document_).GetViewer()).empty());
}

TEST_F(Menus, AResultSetCanOnlyBeSwitched) {
  Feature& results = Feature::Create(document_, zeq::ResultSetType);
  results.NameAfter("Results");
  PartOf(&document_)->Append(AnnotationSets, &results);
  Play("expect the menu of Results.1 holds QORZEQSetVisuHdr \n choose QORZEQSetVisuHdr from the menu of Results.1");
  EXPECT_TRUE(results.Get(zeq::Hidden));
}

TEST_F(Menus, WhatAHiddenSetHoldsCantBeMoved) {
  Play("choose QORZEQSetVisuHdr from the menu of Set.1");
  // Starts at 1, so the 0 must come from the call.
  int state = 1;
  QORIGraphicProperties_var(Named("A"))->GetGraphicState(state);
  EXPECT_EQ(state, 0);
}

TEST_F(Menus, UpdateWritesTheDrawingsOfASetAnew) {
  const QORIZEQ_var dimension = SizeOfBore();
  // Changing the limits leaves the drawn text at Ø10. It takes the Update from the menu to write
  // it again with ±0.3.
  QORIZEQDimensionValue_var(dimension)->SetLimits(0.3, -0.3);
  Play(R"(expect Dimension.1 text is "Ø10"
          choose Update from the menu of Set.1
          expect Dimension.1 text is "Ø10 ±0.3")");
}

TEST_F(Menus, ThePainterDropsTargetsThatMayNotBeEdited) {
  Play("lock Flat");
  QORSO targets;
  // Flat is locked and Block/top is a face, so A alone may stay among the targets. The call still
  // reports success.
  for (const char* name : {"Flat", "A", "Block/top"}) targets.AddElement(player::Find(name));
  const QORIDrwPainterProperties_var painter = Named("A");
  EXPECT_EQ(painter->ApplyProperties(&targets), S_OK);
  ASSERT_EQ(targets.GetSize(), 1);
  EXPECT_TRUE(Named("A")->IsEqual(targets.PathAt(0)->GetLeaf()));
}

TEST_F(Menus, TheChildrenOfASupportAreItsAnnotations) {
  QORListValQORBaseUnknown_var children;
  QORIStructureAnalyse_var(Ask(Named("Flat"), &QORIZEQSingleTTRS::GetTTRS))->GetChildren(children);
  ASSERT_EQ(children.Size(), 1);
  // These lists count from 1, unlike PathAt, which counts from 0.
  EXPECT_TRUE(children[1] == Named("Flat"));
}

TEST_F(Menus, ASizeHasTheTolerancesThatNameItsDatumWithAMaterialCondition) {
  Play("make datum B on Bore/wall as B \n make tolerance position 0.2 to A B on Drill/wall as Position");
  const QORIStructureAnalyse_var size = SizeOfBore();
  QORListValQORBaseUnknown_var children;
  size->GetChildren(children);
  // The tolerance already names B here, but without a material condition, so it is no child of the
  // size yet.
  EXPECT_EQ(children.Size(), 0);
  QORIZEQMaterialCondition_var(Named("Position"))->SetMaterialCondition(QORIZEQ_var(Named("B")), QORZEQLeastMaterial);
  size->GetChildren(children);
  ASSERT_EQ(children.Size(), 1);
  EXPECT_TRUE(children[1] == Named("Position"));
}

}  // namespace
