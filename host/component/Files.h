#pragma once

// The files that must outlast whatever happens while they are written: a kill, a full disk, a drive that fails for a
// moment, a colleague who saves at the same time. Only regular files are read and written.

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>

namespace host {

// Nothing when there is no such file. Any other obstacle is an error, and tells nothing about the file.
std::error_code LoadFile(const std::string& path, std::optional<std::string>& text);

// Replaces the file, or leaves it as it was. Its owner and mode stay, and links are followed.
std::error_code StoreFile(const std::string& path, std::string_view text);

// The same with a text that is made from the present one, while all others who store the file wait. Nothing leaves the
// file alone.
using Revision = std::function<std::optional<std::string>(const std::optional<std::string>& present)>;
std::error_code ReviseFile(const std::string& path, const Revision& revise);

// A folder for files that outlast the session. No other user can write there, and no other session does meanwhile.
class HeldFolder {
public:
  HeldFolder() = default;
  HeldFolder(const HeldFolder&) = delete;
  ~HeldFolder() { Release(); }

  // Takes the first of STEM-1, STEM-2 ... that is free, unless it holds one that is still there.
  std::error_code Take(const std::string& stem);
  const std::string& Path() const { return path_; }

private:
  void Release();

  std::string path_;
  int lock_ = -1;
};

}  // namespace host
