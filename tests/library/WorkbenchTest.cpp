// The workbench's catalogue of headers, held against the library.

#include "command/Headers.h"
#include "component/Catalogues.h"
#include "component/Text.h"
#include "support/HostTest.h"

namespace {

using namespace host;

class Workbench : public HostTest, public testing::WithParamInterface<std::string> {};

// A missing prompt or message is a logged fault.
TEST_P(Workbench, EveryHeaderStartsWithItsTexts) {
  for (const auto& [name, definition] : *FindCatalogue(QORCommandHeader::Workbench)) {
    // Entries with a dot, such as a name followed by ".Title", are properties of a header and not
    // headers themselves.
    if (name.find('.') != name.npos) continue;
    SCOPED_TRACE(name);
    // A title may also stand under the first word of the header's definition.
    EXPECT_TRUE(FindText(QORCommandHeader::Workbench, name + ".Title") ||
                FindText(Split(definition.Utf8(), " ").front(), "Title"));
    // The plate is opened anew for each header, so what one command leaves behind can't affect the
    // next.
    Play("open Plate \n make tolerance flatness 0.1 on Block/top \n select " + GetParam());
    const QORCommandHeader* header = QORCommandHeader::GetHeaderFromList(name.c_str());
    ASSERT_TRUE(header);
    if (header->IsAvailable()) Play("start " + name + " \n escape");
    Play("close");
  }
}

INSTANTIATE_TEST_SUITE_P(Selected, Workbench, testing::Values("nothing", "Block/side1", "Tolerance.1", "View.1"));

}  // namespace
