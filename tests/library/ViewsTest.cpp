// What the scenarios of views can't reach.

#include "annotation/AnnotationStore.h"
#include "command/User.h"
#include "support/Dimensioning.h"
#include "support/HostTest.h"
#include "workbench/ChangeViewSupport.h"

namespace {

using namespace host;

class Views : public HostTest {
protected:
  // The commands leave View.1 on Block/top, which the tests below refer to by that name.
  Views() { Play("open Plate \n start QORXOVViewCreationHdr \n pick Block/top"); }
};

TEST_F(Views, OneThatIsPlacedOnASupportDoesNotFollowIt) {
  const QORIV7KChangeViewSupport_var view = Named("View.1");
  ASSERT_EQ(view->PlaceOnSupport(SupportOn("Block/side2")), S_OK);
  EXPECT_EQ(view->IsAssociative(), S_FALSE);
  // Block/side2 moves to 120 with the new length, while the view stays at 100, where the side was
  // when the view was placed.
  Play("set Block length to 120 \n expect View.1 origin is 100 0 0");
}

TEST_F(Views, OnlyANumberTurnsOne) {
  const QORIV7KChangeViewSupport_var view = Named("View.1");
  const auto before = Dump();
  EXPECT_EQ(view->SetRotationAngle(std::numeric_limits<double>::quiet_NaN()), E_INVALIDARG);
  EXPECT_EQ(Dump(), before);
}

TEST_F(Views, OneThatCarriesAnExtractionViewIsBoundToItsPlane) {
  Feature& mother = *Feature::Of(Named("View.1"));
  // The extraction view is built directly as a feature that lists View.1 among its components,
  // since only that link matters to the menu and the command.
  Feature::Create(*mother.Document(), zeq::ExtractionViewType).Append(zeq::ComponentViews, &mother);
  Play(R"(expect the menu of View.1 greys "Invert Normal"
          expect the menu of View.1 lacks "Change View Support"
          start ZEQSetViewAssociativity
          pick View.1
          expect dialogs are none)");
}

TEST_F(Views, ASecondRightClickAddsNoEntry) {
  Play("clip the model at View.1");
  // Counted after a first right click, so an entry that each click adds anew would make the second
  // count larger.
  const std::size_t entries = user::RightClick(*player::Find("View.1")).size();
  EXPECT_EQ(user::RightClick(*player::Find("View.1")).size(), entries);
}

TEST_F(Views, ADimensionGoesOnlyWhereItCanBeRead) {
  ASSERT_TRUE(DimensionOn("Block/side2 Block/side4"));
  // View.2 looks along the length that the dimension measures, so the transfer is refused and the
  // dimension stays in View.1. View.3 on Block/side1 shows the 100 in its plane and takes it.
  Play(R"(start QORXOVViewCreationHdr
          pick Block/side2
          start QORXOVViewCreationHdr
          pick Block/side1
          select Dimension.1
          start ZEQTransferToView
          pick View.2
          expect box QORZEQDisplayError
          expect Dimension.1 view is View.1
          select Dimension.1
          start ZEQTransferToView
          pick View.3
          expect Dimension.1 view is View.3
          expect Dimension.1 text contains 100)");
}

}  // namespace
