// Every construction, with coordinates worked out by hand from the sample parts.

#include "component/Errors.h"
#include "constructed/ConstructedGeometry.h"
#include "geometry/ThreadResults.h"
#include "model/Feature.h"
#include "services/SetAccess.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"

namespace {

using namespace host;

class Constructions : public HostTest {
protected:
  static QORBaseUnknown_var Build(QORConstructionCode code, QORITTRS* ttrs, QORBaseUnknown* with = nullptr) {
    const QORIXOVSet_var set = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet);
    QORBaseUnknown_var geometry;
    QORService<QORIXOVGeometryFactory>()->CreateGeometry(ttrs, set, code, geometry.Out(), with);
    return geometry;
  }

  static std::string CodesOf(const QORITTRSCGCapability_var& ttrs) {
    std::vector<std::string> codes;
    for (int code = QORConePoint; code <= QORIntersectionCircle; ++code)
      if (ttrs->CanBuild(QORConstructionCode(code))) codes.push_back(Concat(code));
    return Join(codes, " ");
  }
};

TEST_F(Constructions, EachLiesWhereItShould) {
  constexpr const char* Pins = "Pin/wall Pins/2/wall Pins/3/wall Pins/4/wall";
  const struct {
    const char *part, *on;
    QORConstructionCode code;
    const char *facts, *reference = nullptr;
  } cases[] = {
      {"Spindle", "Taper/wall", QORConePoint, "shape is point, centre is 0 0 110"},
      {"Valve", "Slant Vent/wall", QORPlaneLinePoint, "shape is point, centre is -20 0 40"},
      {"Plate", "Bore/wall+floor", QORCirclePoint, "shape is point, centre is 20 30 8"},
      {"Spindle", "Ball/wall", QORSpherePoint, "shape is point, centre is 0 0 -6"},
      {"Spindle", "Ring/wall", QORTorusPoint, "shape is point, centre is 0 0 30"},
      {"Plate", "Bore/wall", QORCylinderLine, "shape is line, centre is 20 30 14, direction is 0 0 -1, length is 12"},
      {"Spindle", "Collar/wall Stud/wall", QORCylinderLine, "centre is 0 0 47.5, direction is 0 0 1, length is 95"},
      {"Spindle", "Taper/wall", QORConeLine, "shape is line, centre is 0 0 70, direction is 0 0 1, length is 20"},
      {"Spindle", "Ring/wall", QORTorusLine, "shape is line, centre is 0 0 30, direction is 0 0 1"},
      {"Valve", "Seat/wall Tip/wall", QORRevoluteLine, "centre is 0 0 24, direction is 0 0 1, length is 28"},
      {"Plate", "Block/top Block/side2", QORPlanePlaneLine, "shape is line, centre is 100 30 20, length is 60"},
      {"Spindle", "Taper/wall", QORConePlane, "shape is plane, centre is 0 0 70, normal is 0 0 1"},
      {"Plate", "Bore/wall Drill/wall", QORElementsPlane, "shape is plane, centre is 50 30 10, normal is 0 -1 0"},
      {"Spindle", "Collar/top Journal/bottom", QORElementsPlane, "centre is 0 0 10, normal is 0 0 1"},
      {"Plate", "Key/side1 Key/side3", QORMedianPlane, "shape is plane, centre is 50 45 17.5, normal is 0 1 0"},
      {"Plate", "Block/side1 Bore/wall", QORPlaneLinePlane, "shape is plane, centre is 20 30 14, normal is -1 0 0"},
      {"Spindle", "Ring/wall", QORTorusPlane, "shape is plane, centre is 0 0 30, normal is 0 0 1"},
      {"Spindle", Pins, QORElementsCylinder, "shape is cylinder, centre is 0 0 5, radius is 15, length is 10"},
      {"Valve", "Bolt/wall Bolts/2/wall Bolts/3/wall", QORElementsCylinder, "centre is 0 0 5.5, radius is 24"},
      {"Spindle", "Journal/wall Stud/wall", QORElementsCylinder, "centre is 0 0 52.5, radius is 10, length is 85"},
      {"Plate", "Drill/wall", QORReferenceCylinder, "centre is 20 30 10, radius is 60, length is 20", "Bore/wall"},
      {"Valve", "Bolts/2/wall", QORThreadCylinder, "centre is -12 20.7846 6.5, radius is 3, length is 7"},
      {"Valve", "Seat/wall Flange/bottom", QORIntersectionCircle, "shape is circle, centre is 0 0 0, radius is 17.5"},
      {"Valve", "Stem/wall.1 Tip/wall", QORIntersectionCircle, "centre is 0 0 38, radius is 2"},
      {"Valve", "Seat/wall Tip/wall", QORIntersectionCircle, "centre is 0 0 30, radius is 10"},
      {"Manifold", "Valve.2/Seat/wall", QORConePlane, "centre is 100 -20 0, normal is 0 -1 0"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(Concat(each.code, " on ", each.on));
    Play(Concat("open ", each.part));
    const auto geometry = Build(each.code, SupportOn(each.on), each.reference ? SupportOn(each.reference) : nullptr);
    for (const std::string& fact : Split(each.facts, ","))
      EXPECT_EQ(RefusalOf(Concat("expect ", player::NameOf(geometry), " ", fact)), "");
  }
}

TEST_F(Constructions, ASupportAllowsWhatItsGeometryDoes) {
  const struct {
    const char *part, *on, *codes;
  } cases[] = {
      {"Plate", "Block/top", "29"},
      {"Plate", "Block/top Block/bottom", "15"},
      {"Plate", "Block/top Bore/wall", "2 10 16"},
      {"Plate", "Block/top Block/top+side1", "14 16"},
      {"Plate", "Bore/wall Drill/wall", "14"},
      {"Bracket", "Bolt/wall Bolts/2/wall Bolts/3/wall", "14"},
      {"Valve", "Seat/wall", "1 8 13 21"},
      {"Valve", "Seat/wall Slant", "2 16"},
      {"Valve", "Stem/wall.2", "7 26"},
      {"Valve", "Bolt/wall Bolts/2/wall Bolts/3/wall Vent/wall", "29"},
  };
  for (const auto& each : cases) {
    Play(Concat("open ", each.part));
    EXPECT_EQ(CodesOf(SupportOn(each.on)), each.codes) << each.on;
  }
}

TEST_F(Constructions, AnImpossibleOneRaisesAndLeavesNothing) {
  Play("open Plate \n make datum A on Bore/wall");
  const QORITTRS_var bore = SupportOn("Bore/wall");
  const auto before = Feature::Clock();
  EXPECT_THROW(Build(QORConePlane, bore), QORError);
  EXPECT_THROW(Build(QORReferenceCylinder, bore, bore), QORError);
  EXPECT_EQ(Feature::Clock(), before);
}

TEST_F(Constructions, TheFacesOfAShaftCarryItsThreadAsAResult) {
  Play("open Valve");
  const auto services = QORCreateQORITerTechnoResultServices();
  QORListValQORBaseUnknown_var results;
  EXPECT_EQ(services->ListResults(*player::Find("Bolt/wall"), results), E_FAIL);
  ASSERT_EQ(services->ListResults(*player::Find("Stem/wall.2"), results), S_OK);
  EXPECT_TRUE(Is<QORITerTechRes>(Named("Stem")) && !Is<QORITerTechRes>(Named("Bolt")));

  const QORIPrtTechResThread_var thread = *results.begin();
  int type = -1;
  double pitch = 0;
  QORUnicodeString standard;
  thread->GetThreadType(&type);
  thread->GetPitch(&pitch);
  thread->GetStandardName(standard);
  EXPECT_EQ(Concat(type, " ", pitch, " ", standard), "0 0.7 M4");
}

}  // namespace
