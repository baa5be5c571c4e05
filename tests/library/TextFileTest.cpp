/*
 * Writes small, large and unusual files to a temporary folder and checks for each whether
 * ReadTextFile accepts it, which text results and which reason it gives.
 */
#include <sys/stat.h>

#include <filesystem>
#include <fstream>

#include "QORZEQURLInsertDlg.h"
#include "support/HostTest.h"

using TextFileTest = HostTest;

TEST_F(TextFileTest, ARefusedFileSaysWhyAndLeavesTheText) {
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "text-files";
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder / "folder");
  // A plain blocking open of a pipe waits for a writer, and none comes here, so the reader has to
  // refuse it without waiting.
  mkfifo((folder / "pipe").c_str(), 0600);
  // 1 << 20 is 1,048,576 bytes, the largest size accepted; "huge" is one byte longer.
  const std::string largest(1 << 20, 'x');
  // The length 3 keeps the zero byte in the string. "\xD8" is split from "4" because the escape
  // would otherwise take the digit in.
  for (const auto& [name, bytes] : {std::pair("empty", std::string()),
                                    {"largest", largest},
                                    {"huge", largest + "x"},
                                    {"binary", std::string("a\0b", 3)},
                                    {"latin",
                                     "\xD8"
                                     "4"}})
    std::ofstream(folder / name, std::ios::binary) << bytes;

  const struct {
    const char* name;
    std::string text;
    std::string reason;
  } cases[] = {
      {"empty", "", ""},
      {"largest", largest, ""},
      {"latin", "Ø4", ""},
      {"huge", "before", "larger than"},
      {"binary", "before", "not a plain text"},
      {"folder", "before", "can't be read"},
      {"pipe", "before", "can't be read"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    // Starting from "before" shows that a refusal leaves the text alone and that an empty file
    // clears it.
    QORUnicodeString text = "before", reason;
    const HRESULT result = QORZEQURLInsertDlg::ReadTextFile((folder / each.name).string(), text, &reason);
    EXPECT_EQ(SUCCEEDED(result), each.reason.empty());
    EXPECT_TRUE(text.Utf8() == each.text);
    // An empty expected reason is found in any string, so this line tests only the refusals.
    EXPECT_NE(reason.Utf8().find(each.reason), std::string::npos);
  }
}
