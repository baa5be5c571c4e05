/*
 * Checks that storing a file either replaces its whole content or leaves the former one, with no
 * extra file beside it. Each test gets a temporary folder holding one file with the text "former",
 * and `LeftBehind` counts what else is there. `StoreFile` and `LoadFile` return an error that is
 * false on success, hence the many `EXPECT_FALSE` on calls that should work.
 */
#include "component/Files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>
#include <filesystem>

#include "component/Text.h"

namespace {

using namespace host;
namespace files = std::filesystem;

class StoredFiles : public testing::Test {
protected:
  StoredFiles() { EXPECT_FALSE(StoreFile(file, "former")); }
  ~StoredFiles() override { files::remove_all(folder); }

  // Beside the file itself.
  std::ptrdiff_t LeftBehind() const {
    // The one subtracted is `file`, so this suits tests that add nothing else of their own to the
    // folder.
    return std::distance(files::directory_iterator(folder), files::directory_iterator()) - 1;
  }

  // `mkdtemp` writes the final name into `pattern` and returns a pointer into it; the return type
  // makes a path of its own before the string is gone. `folder` must stay declared before `file`,
  // which is built from it.
  const files::path folder = []() -> files::path {
    std::string pattern = files::temp_directory_path() / "files-XXXXXX";
    return mkdtemp(pattern.data());
  }();
  const std::string file = folder / "file";
};

TEST_F(StoredFiles, KeepTheirModeAndAreFoundThroughLinks) {
  files::permissions(file, files::perms(0640));
  // Link targets are relative to the folder of the link. "new" doesn't exist yet, so storing
  // through "ahead" has to create the target rather than replace the link.
  files::create_symlink("file", folder / "link");
  files::create_symlink("new", folder / "ahead");
  EXPECT_FALSE(StoreFile(folder / "link", "changed"));
  EXPECT_FALSE(StoreFile(folder / "ahead", "made"));
  EXPECT_EQ(ReadFile(file), "changed");
  EXPECT_EQ(files::status(file).permissions(), files::perms(0640));
  EXPECT_TRUE(files::is_symlink(folder / "link"));
  EXPECT_EQ(ReadFile(folder / "new"), "made");
}

TEST_F(StoredFiles, StayAsTheyWereWhenTheDiskIsFull) {
  // Writing past the size limit raises SIGXFSZ, which would end the process by default. Ignored,
  // it lets the write fail with an error, as on a full disk.
  const auto former = std::signal(SIGXFSZ, SIG_IGN);
  rlimit limit;
  getrlimit(RLIMIT_FSIZE, &limit);
  // Just the soft limit is lowered, to 1024 bytes against the 5000 written. With the hard limit
  // kept, it can be raised again without privileges.
  const rlimit tight{1024, limit.rlim_max};
  setrlimit(RLIMIT_FSIZE, &tight);
  EXPECT_TRUE(StoreFile(file, std::string(5000, 'x')));
  setrlimit(RLIMIT_FSIZE, &limit);
  std::signal(SIGXFSZ, former);
  EXPECT_EQ(ReadFile(file), "former");
  EXPECT_EQ(LeftBehind(), 0);
}

TEST_F(StoredFiles, WhatAKilledProcessLeftIsClearedAway) {
  const files::path left = folder / ".file.being-written";
  ASSERT_FALSE(StoreFile(left, "half of the ne"));
  // Read-only, so that opening the leftover for writing is no way to get past it.
  files::permissions(left, files::perms::owner_read);
  EXPECT_FALSE(StoreFile(file, "new"));
  EXPECT_EQ(ReadFile(file), "new");
  EXPECT_EQ(LeftBehind(), 0);
}

TEST_F(StoredFiles, NothingIsReadOrWrittenButRegularFilesThatMayBeWritten) {
  std::optional<std::string> text;
  ASSERT_EQ(mkfifo((folder / "pipe").c_str(), 0600), 0);
  // Opening a pipe that has no other end can block and /dev/zero never ends, so a missing check
  // would show as a hang instead of a failed expectation.
  for (const std::string& path : {std::string(folder / "pipe"), std::string("/dev/zero"), folder.string()}) {
    EXPECT_TRUE(LoadFile(path, text)) << path;
    EXPECT_TRUE(StoreFile(path, "text")) << path;
  }
  files::permissions(file, files::perms::owner_read);
  // The folder itself is writable, so a replacement by renaming would succeed; the mode of the
  // file has to be respected all the same.
  EXPECT_EQ(StoreFile(file, "new"), std::errc::permission_denied);
  // An absent file is no error but gives an empty optional. A path that runs through a regular
  // file is an error.
  EXPECT_FALSE(LoadFile(folder / "absent", text));
  EXPECT_EQ(text, std::nullopt);
  EXPECT_TRUE(LoadFile(file + "/below", text));
}

}  // namespace
