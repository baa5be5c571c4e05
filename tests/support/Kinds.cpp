#include "support/Kinds.h"

#include <algorithm>

#include "annotation/SetStore.h"
#include "drafting/DraftingStore.h"
#include "geometry/SketchStore.h"
#include "model/Document.h"
#include "player/parts/SampleParts.h"

using namespace host;

const std::vector<AnnotationKind>& AnnotationKinds() {
  using enum AnnotationKind::Look;
  constexpr const char* Datum = "make datum A on Block/bottom as Base";
  constexpr const char* Frame =
      "make datum A on Block/bottom as Base\n start ZEQReferenceFrame\n type A into Editor1\n press OK";
  static const std::vector<AnnotationKind> kinds = {
      {"Text", Label, "start ZEQText\n pick Block/side1\n type M6 into Text\n press OK", "Text.1", "Block/side2"},
      {"FlagNote", Label, "start ZEQFlagNote\n pick Block/side1\n press OK", "FlagNote.1", "Block/side2"},
      {"Note", Label, "start ZEQNoa\n pick Block/side1\n type Coating into DefFrameNoaEdt\n press OK", "Coating",
       "Block/side2"},
      {"Roughness", Label, "start ZEQRoughness\n pick Block/side1\n press OK", "Roughness.1", "Block/side2"},
      {"Weld", Label, "start ZEQWeld\n pick Block/side1\n type a4 into Text1\n press OK", "Weld.1", "Block/side2"},
      {"DatumSymbol", Label, "start ZEQDatumSymbol\n pick Block/side1\n press OK", "Datum.1", "Block/side2"},
      {"TargetSymbol", Label, "start ZEQTargetSymbol\n pick Block/side1\n type A1 into Lower\n press OK", "Target.1",
       "Block/side2", nullptr, "make datum symbol A on Block/side1"},
      {"Frame", Label, "start ZEQToleranceFrame\n pick Block/side1\n choose flatness in Symbol1\n press OK",
       "Tolerance.1", "Block/side2"},
      {"Datum", Label, "start ZEQAdvisor\n select Block/side1\n press DatumSupport\n press OK\n press Window",
       "Datum.1", "Block/side2"},
      {"DatumWithDisplay", Label, "make datum A on Bore/wall\n start ZEQAddDimVisu\n pick Datum.1\n pick Bore/wall",
       "Datum.1", "Drill/wall"},
      {"Target", Label, "double-click Base\n press AddButton\n pick Rest\n press OK\n press OK", "Target.1", nullptr,
       nullptr, Datum},
      {"Flatness", Label, "start ZEQAdvisor\n select Block/side1\n press FlatnessSupport\n press OK\n press Window",
       "Tolerance.1", "Block/side2"},
      {"Position", Label,
       "start ZEQAdvisor\n select Bore/wall\n choose A in MultiList\n press PositionWithDRFSupport\n press OK\n press "
       "Window",
       "Tolerance.1", "Drill/wall", nullptr, Frame},
      {"Diameter", Dimension,
       "start ZEQDiameterDim\n pick Bore/wall\n type 0.05 into UpperLimit\n type 0 into LowerLimit\n press OK\n"
       "click at 5 5 0\n click at 0 0 0",
       "Dimension.1", "Drill/wall", "Ø8 +0.05/0"},
      {"Radius", Dimension, "start ZEQRadiusDim\n pick Bore/wall\n press OK\n click at 5 5 0\n click at 0 0 0",
       "Dimension.1", "Drill/wall", "R4"},
      {"Distance", Dimension,
       "start ZEQDimension\n pick Bore/wall\n pick Block/side4\n click at 10 70 0\n click at 0 0 0", "Dimension.1",
       "Drill/wall Block/side4", "80"},
      {"Angle", Dimension,
       "start ZEQAngleDim\n pick Block/side1\n pick Block/side2\n press OK\n click at 80 20 0\n click at 0 0 0",
       "Dimension.1", "Block/side3 Block/side2"},
      {"Chamfer", Dimension, "start ZEQChamferDim\n pick Break/flat", "Dimension.1"},
      {"Curve", Dimension, "start ZEQCurvilinearDim\n pick Block/top+side1\n click at 50 -20 0\n click at 0 0 0",
       "Dimension.1"},
      {"Coordinates", Label, "start ZEQCoordinateDim\n pick Block/top+side2+side3\n click at 0 0 0\n click at 0 0 0",
       "Coordinates.1", "Block/top+side1+side2", "X=100 Y=0 Z=20"},
      {"BasicDimension", Dimension,
       "start ZEQBasicDim\n pick Place\n press QORZEQBtnStartMode\n pick Bore/wall\n pick Block/side4\n"
       "click at 10 70 0\n press QORZEQBtnStartMode\n press OK",
       "Dimension.1", "Drill/wall Block/side4", "[80]",
       "make datum A on Block/side4 as Base\n make tolerance position 0.2 to A on Bore/wall as Place"},
      {"ReferenceFrame", Undrawn, "start ZEQReferenceFrame\n type A into Editor1\n press OK", "Frame.1", nullptr,
       nullptr, Datum},
      {"RestrictedArea", Undrawn,
       "start ZEQRestrictedArea\n pick Block/top\n choose row 1 of RestrictingAreaEditor\n pick Spot/face\n press OK",
       "Area.1"},
      {"Deviation", Undrawn, "start ZEQDeviation\n pick Rest\n pick Frame.1\n press OK", "Deviation.1", nullptr,
       nullptr, Frame},
      {"CorrelatedDeviation", Undrawn, "start ZEQDeviationCorrelated\n pick Frame.1\n pick Rest\n pick Stop\n press OK",
       "CorrelatedDeviation.1", nullptr, nullptr, Frame},
      {"PointDistance", Undrawn, "start ZEQDistancePtPt\n pick Frame.1\n pick Rest\n pick Stop\n press OK",
       "Distance.1", nullptr, nullptr, Frame},
  };
  return kinds;
}

void KindsTest::OpenPlate(const std::string& name) {
  player::OpenSampleText(Concat("part ", name, R"(
pad     Block  box 100 60 20
hole    Bore   on Block/top  at 20 30  diameter 10  depth 12
hole    Drill  on Block/top  at 80 30  diameter 8   through
chamfer Break  on Block/bottom+side3  length 2  angle 45
face    Spot   plane 10 10  at 40 10 20
point   Rest   at 10 10 0
point   Stop   at 90 10 0)"));
}

std::string KindsTest::Fact(Feature& feature, const std::string& name) {
  const player::Facts facts = player::FactsOf(feature);
  return facts.Find(name) ? facts.Find(name)->value : "";
}

std::map<std::string, int> KindsTest::Census() {
  std::map<std::string, int> census;
  for (Feature* each : FeatureNamed("Block").Document()->AllFeatures())
    if (!each->IsNull() && !each->Is(zeq::SetType) && !each->Is(zeq::ViewType) && !each->Is(DraftingViewType) &&
        !each->Is(SketchType))
      ++census[each->Type().Name()];
  return census;
}

std::vector<std::string> KindsTest::Dump() {
  std::vector<std::string> lines;
  for (const QORDocument* document : QORDocument::AllJournaled())
    std::ranges::copy(document->Dump(), std::back_inserter(lines));
  return lines;
}
