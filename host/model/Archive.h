#pragma once

// Documents as text: a line for each feature, and below it one for each attribute.

#include <string>
#include <string_view>

#include "model/Feature.h"

namespace host {

// Of those features of the document, in that order; its roots are among them. Links that lead elsewhere are left out.
std::string ArchiveOf(const QORDocument& document, const Features& features);
Features LiveFeaturesOf(const QORDocument& document);
inline std::string ArchiveOf(const QORDocument& document) { return ArchiveOf(document, LiveFeaturesOf(document)); }
// A new document outside the journal; null, and nothing stays, when the text is no whole archive, or names what this
// version doesn't know.
enum class ArchiveFault { Damaged, OfOtherVersion };
QORDocument* DocumentFromArchive(std::string_view text, const QORUnicodeString& storageName,
                                 ArchiveFault* fault = nullptr);
// Changes whenever the features, or what they own, change. It holds for this run only.
std::string FingerprintOf(const Features& features);

// A constant of this type enters keys that no late type declares, so that an archive can name them.
struct UndeclaredKeys {
  UndeclaredKeys(std::initializer_list<const Key*> keys);
};

// A property is an attribute whose key is made at its first use. It holds its sort and its number; a third real
// marks one that was converted from an earlier format, for which reading answers S_FALSE.
const Attribute<Reals>& PropertyKey(const char* name);

}  // namespace host
