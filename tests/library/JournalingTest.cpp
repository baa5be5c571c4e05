/*
 * Checks what the journaling services write into a macro that is being recorded, and which return
 * codes they and the annotation factory give for input they can't use. There is no fixture of its
 * own, so each test opens the plate itself and starts recording where it needs to. What was
 * recorded is judged by replaying it on a fresh plate or by counting its lines.
 */
#include "QORUserSurfaceImpl.h"
#include "QORZEQJournalingServices.h"
#include "model/Document.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "ttrs/TTRSStore.h"

using namespace host;

using Journaling = HostTest;

TEST_F(Journaling, ADatumReplaysWithItsLabel) {
  // After C++ unescaping the script reads "B\"", so the label is a B followed by a quote. It has
  // to survive being written into the macro and read back.
  Play("open Plate\n record macro\n make datum symbol \"B\\\"\" on Block/top Block/bottom");
  const QORIZEQ_var datum = Named("Datum.1");
  QORZEQJournalingServices().JournalDatum(datum, true);
  Play(R"(stop recording
          close
          open Plate
          replay macro
          expect Datum.1 label is "B\""
          expect Datum.1 on is Block/top Block/bottom)");
}

TEST_F(Journaling, ASupportThatIsNoUserSurfaceIsNotRecorded) {
  // Recording starts after the datum is made, so the macro holds just what the two calls below
  // write. The first writes one line; the second fails and must add none.
  Play("open Plate\n make datum A on Block/top\n record macro");
  Feature* face = Feature::Of(Named("Block/top"));
  const QORITTRS_var derived = FindOrMakeTTRS(*face->Document(), {face}, QORKindDerived);
  QORIAUserSurface_var surface;
  EXPECT_EQ(QORZEQJournalingServices().JournalAnnotationSetItem(QORIZEQ_var(Named("Datum.1"))), S_OK);
  EXPECT_EQ(QORZEQJournalingServices().JournalUserSurfaceCreation(derived, surface.Out()), E_FAIL);
  Play(R"(recorded: annotationSet1 = part.QORIAAnnotationSets.Item("Set.1")
          expect macro lines is 1)");
}

TEST_F(Journaling, ATextThatHasNoPlaceIsNotMade) {
  Play("open Plate\n make datum A on Block/top");
  const QORIAUserSurface_var top = QORNew<QORUserSurfaceImpl>(SupportOn("Block/top"));
  const QORIAAnnotationFactory_var factory = Named("Set.1");
  // Taken right before the call, so that the comparison shows whether a failed creation left
  // anything behind in the model.
  const auto before = Dump();
  QORIAAnnotation_var text;
  EXPECT_EQ(factory->CreateEvoluateText(top, 0, std::numeric_limits<double>::quiet_NaN(), 0, false, text.Out()),
            E_FAIL);
  EXPECT_EQ(Dump(), before);
}

TEST_F(Journaling, OnlyAFeatureWithoutFatherIsRemoved) {
  Play("open Plate");
  const QORBaseUnknown_var face = Named("Block/top");
  const QORBaseUnknown_var copy = &Feature::Of(face)->Copy(*QORDocument::Of(face));
  const QORZEQJournalingServices journaling;
  EXPECT_EQ(journaling.RemoveFeatureWithoutFather(nullptr), E_INVALIDARG);
  EXPECT_EQ(journaling.RemoveFeatureWithoutFather(QORDocument::Of(face)), E_FAIL);
  // S_FALSE counts as a success for SUCCEEDED, so a caller has to compare with S_OK to know that
  // the feature is gone.
  EXPECT_EQ(journaling.RemoveFeatureWithoutFather(face), S_FALSE);
  EXPECT_EQ(journaling.RemoveFeatureWithoutFather(copy), S_OK);
  // The copy is still referenced here, so its removal shows in IsNull. The face it was made from
  // has to be untouched.
  EXPECT_TRUE(copy->IsNull() && !face->IsNull());
}
