#pragma once

#include <map>
#include <optional>
#include <string>

#include "component/Strings.h"

namespace host {

// A file `<name>.txt` of `key = text` lines. A text in double quotes keeps its outer blanks.
using Catalogue = std::map<std::string, QORUnicodeString, std::less<>>;

void SetResourceFolder(std::string folder);
const std::string& ResourceFolder();

// Read when it is first needed; null when there is no such file.
const Catalogue* FindCatalogue(const std::string& name, const std::string& folder = ResourceFolder());
std::optional<QORUnicodeString> FindText(const std::string& catalogue, std::string_view key);

}  // namespace host

class QORMsgCatalog {
public:
  // The text with {1}, {2} ... replaced by the parameters. An absent text is logged and gives the default.
  static QORUnicodeString BuildMessage(const char* catalogue, const char* key,
                                       const QORUnicodeString* parameters = nullptr, int count = 0,
                                       const QORUnicodeString& defaultText = {});

  // 0 when the catalogue doesn't exist.
  int LoadMsgCatalog(const char* name, const char* folder = nullptr);
  QORUnicodeString GetCatValue(const char* key, const QORUnicodeString& defaultText = {}) const;

private:
  const host::Catalogue* catalogue_ = nullptr;
};
