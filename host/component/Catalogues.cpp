/*
 * Reads catalogues of `key = text` lines, keeps them in the session and builds messages from them.
 * FindCatalogue loads a file at its first request, and FindText looks up a key in the result.
 * QORMsgCatalog offers two ways in: BuildMessage finds the catalogue by name at each call, puts
 * parameters in and logs absent texts, while LoadMsgCatalog remembers one catalogue for
 * GetCatValue, which does neither.
 */
#include "component/Catalogues.h"

#include "component/Log.h"
#include "component/Session.h"
#include "component/Text.h"

namespace host {
namespace {

// An empty optional records that the file couldn't be read, so it isn't tried again while this
// store lasts.
struct LoadedCatalogues {
  std::map<std::string, std::optional<Catalogue>> byPath;
};

std::string& TheResourceFolder() {
  static std::string folder = "resources";
  return folder;
}

QORUnicodeString ReadText(std::string_view written) {
  // The size test keeps a lone quote from counting as both the opening and the closing one.
  if (written.size() >= 2 && written.starts_with('"') && written.ends_with('"'))
    written = written.substr(1, written.size() - 2);
  std::string text(written);
  // Each written backslash and n becomes one line break. The search can go on from the same place,
  // as a line break never matches the pattern.
  for (std::size_t at = 0; (at = text.find("\\n", at)) != text.npos;) text.replace(at, 2, "\n");
  return text;
}

std::optional<Catalogue> ReadCatalogue(const std::string& path) {
  const std::optional<std::string> file = ReadFile(path);
  if (!file) return std::nullopt;
  Catalogue catalogue;
  for (const std::string& written : Split(WithoutByteOrderMark(*file), "\n")) {
    const std::string_view line = Trimmed(written);
    if (line.empty() || line.starts_with('#')) continue;
    // Only the first equals sign divides the line: "a = b = c" gives key "a" and text "b = c". For
    // a repeated key emplace keeps the first text.
    if (const std::size_t equals = line.find('='); equals != line.npos)
      catalogue.emplace(Trimmed(line.substr(0, equals)), ReadText(Trimmed(line.substr(equals + 1))));
    else
      Log::Write(Log::Level::Warning, Concat(path, ": ", Quoted(line), " is not of the form key = text"));
  }
  return catalogue;
}

// One pass, so that what is put in is never read as a pattern.
QORUnicodeString WithParameters(std::wstring_view pattern, const QORUnicodeString* parameters, int count) {
  std::wstring text;
  while (!pattern.empty()) {
    // A placeholder is one digit in braces, so at most {9}. With the parameters "10" and "3", "{2}
    // of {1}" gives "3 of 10"; {0}, or a number above count, is copied as it stands.
    const int number = pattern.size() >= 3 && pattern[0] == '{' && pattern[2] == '}' ? pattern[1] - '0' : 0;
    const bool isParameter = parameters && number >= 1 && number <= count;
    text += isParameter ? parameters[number - 1].Wide() : pattern.substr(0, 1);
    pattern.remove_prefix(isParameter ? 3 : 1);
  }
  return text;
}

}  // namespace

void SetResourceFolder(std::string folder) { TheResourceFolder() = std::move(folder); }
const std::string& ResourceFolder() { return TheResourceFolder(); }

const Catalogue* FindCatalogue(const std::string& name, const std::string& folder) {
  // The folder is part of the key, so a changed resource folder leads to other entries. Map nodes
  // don't move, so pointers handed out earlier survive the loading of further catalogues.
  const auto [entry, isNew] = InSession<LoadedCatalogues>().byPath.try_emplace(Concat(folder, "/", name, ".txt"));
  if (isNew) entry->second = ReadCatalogue(entry->first);
  return entry->second ? &*entry->second : nullptr;
}

std::optional<QORUnicodeString> FindText(const std::string& catalogue, std::string_view key) {
  const Catalogue* texts = FindCatalogue(catalogue);
  if (!texts) return std::nullopt;
  const auto found = texts->find(key);
  return found == texts->end() ? std::nullopt : std::optional(found->second);
}

}  // namespace host

QORUnicodeString QORMsgCatalog::BuildMessage(const char* catalogue, const char* key, const QORUnicodeString* parameters,
                                             int count, const QORUnicodeString& defaultText) {
  using namespace host;
  if (!catalogue || !key) return defaultText;
  if (const auto text = FindText(catalogue, key)) return WithParameters(text->Wide(), parameters, count);
  // An absent text weighs more when the caller has given no default to show instead. The default
  // is returned as it is, without parameters put in.
  Log::Write(defaultText.IsEmpty() ? Log::Level::Warning : Log::Level::Note,
             Concat("No text ", Quoted(key), " in ", ResourceFolder(), "/", catalogue, ".txt"));
  return defaultText;
}

int QORMsgCatalog::LoadMsgCatalog(const char* name, const char* folder) {
  // A failed load also drops the catalogue that was loaded before, and GetCatValue then gives its
  // defaults.
  catalogue_ = name ? host::FindCatalogue(name, folder ? folder : host::ResourceFolder()) : nullptr;
  return catalogue_ != nullptr;
}

QORUnicodeString QORMsgCatalog::GetCatValue(const char* key, const QORUnicodeString& defaultText) const {
  if (!catalogue_ || !key) return defaultText;
  const auto found = catalogue_->find(key);
  return found == catalogue_->end() ? defaultText : found->second;
}
