// The workbench's catalogue of headers, held against the library.

#include "command/Headers.h"
#include "component/Catalogues.h"
#include "support/HostTest.h"

namespace {

class Workbench : public HostTest {};

// A missing title, prompt or message is a logged fault.
TEST_F(Workbench, EveryHeaderStartsWithItsTextsWhateverIsSelected) {
  for (const auto& [name, definition] : *host::FindCatalogue(QORCommandHeader::Workbench)) {
    if (name.ends_with(".Title")) continue;
    for (const std::string selection : {"nothing", "Block/side1", "Tolerance.1", "View.1"}) {
      SCOPED_TRACE(name + " on " + selection);
      Play("open Plate \n make tolerance flatness 0.1 on Block/top \n select " + selection);
      QORCommandHeader* header = QORCommandHeader::GetHeaderFromList(name.c_str());
      ASSERT_TRUE(header);
      EXPECT_NE(header->GetTitle().Utf8(), name);
      if (header->IsAvailable()) Play("start " + name + " \n escape");
      Play("close");
    }
  }
}

}  // namespace
