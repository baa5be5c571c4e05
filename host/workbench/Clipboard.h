#pragma once

#include <cstddef>
#include <unordered_map>

#include "component/Weak.h"
#include "model/CutAndPaste.h"
#include "model/Feature.h"
#include "workbench/ClipboardLinks.h"

namespace host {

// What was copied, as it was then. It outlasts the originals.
class Clipboard {
public:
  static constexpr const char* Catalogue = "QORCCPNotify";

  // A line for the user.
  static QORUnicodeString Tell(const char* key, const Texts& parameters);

  // `Copy` raises a QORError when an object refuses, `Paste` when all do. The clipboard is then as it was; the caller
  // takes the paste back.
  void Copy(const std::vector<QORBaseUnknown_var>& objects);
  // Answers what the user should look at, a line each.
  QORUnicodeString Paste(QORDocument& document, QORICutAndPastable::Destinations destinations);

private:
  using PastePlaces = std::unordered_map<const Feature*, QORListValQORBaseUnknown_var>;  // by object on the clipboard

  QORDocument& Document();
  void Discard(std::size_t first, std::size_t end);
  Features InOrderOfPaste() const;
  // While just what was copied is selected, each copy goes beside its original. Empty when something else is.
  PastePlaces PlacesBesideOriginals(const PasteTarget& target) const;
  // Leaves out objects that refuse their places, with all that hangs on them, and answers their reasons. Raises these
  // when nothing stays of what the user has copied.
  QORUnicodeString SettleAll(Features& sources, QORBaseUnknown_Associations& map, const PasteTarget& target) const;

  QORWeak<QORDocument> document_;
  QORWeak<QORDocument> origin_;
  std::size_t first_ = 0;  // the features of the document before it are those of earlier copies
  Features objects_;
  std::unordered_map<QORBaseUnknown*, Feature*> selected_;  // what the user has copied, and the object of each
  std::vector<OuterLink> outerLinks_;
};

Clipboard& TheClipboard();

}  // namespace host
