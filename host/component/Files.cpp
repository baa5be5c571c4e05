#include "component/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <thread>
#include <utility>

namespace host {
namespace {

namespace files = std::filesystem;

// What the system refuses ends the whole act.
template <class Result>
Result Checked(Result result) {
  if (result < 0) throw std::system_error(errno, std::generic_category());
  return result;
}

[[noreturn]] void Refuse(std::errc reason) { throw std::system_error(std::make_error_code(reason)); }

class OpenFile {
public:
  explicit OpenFile(int number) : number_(Checked(number)) {}
  OpenFile(OpenFile&& other) : number_(std::exchange(other.number_, -1)) {}
  ~OpenFile() {
    if (number_ >= 0) close(number_);
  }
  operator int() const { return number_; }

private:
  int number_;
};

void RefuseIrregular(const struct stat& status) {
  if (S_ISDIR(status.st_mode)) Refuse(std::errc::is_a_directory);
  if (!S_ISREG(status.st_mode)) Refuse(std::errc::not_supported);
}

std::optional<std::string> Read(const std::string& path) {
  const int number = open(path.c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
  if (number < 0 && errno == ENOENT) return std::nullopt;
  const OpenFile file(number);
  struct stat status;
  Checked(fstat(file, &status));
  RefuseIrregular(status);
  std::string text;
  char piece[1 << 16];
  while (const auto length = Checked(read(file, piece, sizeof piece))) text.append(piece, length);
  return text;
}

// The file at the end of the links, which may not be there yet.
files::path Followed(files::path path) {
  constexpr int MostLinks = 40;
  for (int links = 0; files::is_symlink(path); ++links) {
    if (links == MostLinks) Refuse(std::errc::too_many_symbolic_link_levels);
    path = path.parent_path() / files::read_symlink(path);
  }
  return path;
}

// The next version of a file. It lies beside it, and is locked for as long as one process is at work on it; another one
// waits, and removes what a killed one has left.
class Draft {
public:
  explicit Draft(const std::string& path)
      : target_(Followed(path)),
        path_(target_.parent_path() / ("." + target_.filename().string() + ".being-written")),
        file_(Begin()) {}

  ~Draft() {
    if (!isPublished_) unlink(path_.c_str());
  }

  const files::path& Target() const { return target_; }

  void Publish(std::string_view text) {
    TakeOwnerAndMode();
    while (!text.empty()) text.remove_prefix(Checked(write(file_, text.data(), text.size())));
    Checked(fsync(file_));
    files::rename(path_, target_);
    isPublished_ = true;
    // Not every drive can flush a folder; then it does so by itself.
    const int folder = open(target_.has_parent_path() ? target_.parent_path().c_str() : ".", O_RDONLY | O_CLOEXEC);
    if (folder >= 0) fsync(OpenFile(folder));
  }

private:
  OpenFile Begin() const {
    constexpr auto Pause = std::chrono::milliseconds(10);
    constexpr int MostPauses = 1000;
    for (int pauses = 0; pauses < MostPauses; ++pauses) {
      const int number = open(path_.c_str(), O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
      if (number >= 0) {
        OpenFile file(number);
        if (IsLockedHere(file)) return file;
      } else if (errno == EEXIST) {
        RemoveIfAbandoned();
      } else {
        Checked(number);
      }
      std::this_thread::sleep_for(Pause);
    }
    Refuse(std::errc::device_or_resource_busy);
  }

  // By the time that the lock is there, the name may stand for another file, or for none.
  bool IsLockedHere(int file) const {
    struct stat locked, named;
    return flock(file, LOCK_EX | LOCK_NB) == 0 && fstat(file, &locked) == 0 && lstat(path_.c_str(), &named) == 0 &&
           locked.st_ino == named.st_ino && locked.st_dev == named.st_dev;
  }

  // One of another user may only be readable.
  void RemoveIfAbandoned() const {
    int number = open(path_.c_str(), O_RDWR | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (number < 0) number = open(path_.c_str(), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (number < 0) return;
    if (const OpenFile file(number); IsLockedHere(file)) unlink(path_.c_str());
  }

  // Where the owner can't stay, because another member of the group saves, the group does.
  void TakeOwnerAndMode() const {
    struct stat former;
    const int found = stat(target_.c_str(), &former);
    if (found < 0 && errno == ENOENT) return;
    Checked(found);
    RefuseIrregular(former);
    if (!(former.st_mode & S_IWUSR)) Refuse(std::errc::permission_denied);
    Checked(faccessat(AT_FDCWD, target_.c_str(), W_OK, AT_EACCESS));
    if (fchown(file_, former.st_uid, former.st_gid) < 0) Checked(fchown(file_, -1, former.st_gid));
    Checked(fchmod(file_, former.st_mode & ALLPERMS));
  }

  files::path target_;
  files::path path_;
  OpenFile file_;
  bool isPublished_ = false;
};

template <class Work>
std::error_code Attempt(Work work) {
  try {
    work();
    return {};
  } catch (const std::system_error& error) {
    return error.code();
  }
}

}  // namespace

std::error_code LoadFile(const std::string& path, std::optional<std::string>& text) {
  return Attempt([&] { text = Read(path); });
}

std::error_code StoreFile(const std::string& path, std::string_view text) {
  return Attempt([&] { Draft(path).Publish(text); });
}

std::error_code ReviseFile(const std::string& path, const Revision& revise) {
  return Attempt([&] {
    Draft draft(path);
    if (const std::optional<std::string> text = revise(Read(draft.Target()))) draft.Publish(*text);
  });
}

std::error_code HeldFolder::Take(const std::string& stem) {
  constexpr int MostFolders = 1000;
  std::error_code unreadable;
  if (lock_ >= 0 && files::is_directory(path_, unreadable)) return {};
  Release();
  for (int number = 1; number <= MostFolders; ++number) {
    path_ = stem + "-" + std::to_string(number);
    if (mkdir(path_.c_str(), 0700) < 0 && errno != EEXIST) return {errno, std::generic_category()};
    lock_ = open(path_.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC);
    struct stat status;
    if (lock_ >= 0 && fstat(lock_, &status) == 0 && status.st_uid == geteuid() &&
        !(status.st_mode & (S_IWGRP | S_IWOTH)) && flock(lock_, LOCK_EX | LOCK_NB) == 0)
      return {};
    Release();
  }
  return std::make_error_code(std::errc::device_or_resource_busy);
}

void HeldFolder::Release() {
  if (lock_ >= 0) close(std::exchange(lock_, -1));
}

}  // namespace host
