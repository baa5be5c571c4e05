#pragma once

// Raw copies of features, and their links.

#include <functional>

#include "model/CutAndPaste.h"
#include "model/Feature.h"

namespace host {

// The feature, then all that it owns, however deep.
Features TreeOf(Feature& feature);
// The feature with its copy, then all that they own, part by part.
void ForEachPair(Feature& source, Feature& copy, const std::function<void(Feature&, Feature&)>& visit);
// What a link or a list leads to; nothing for any other value.
Features TargetsOf(const Value& value);
// The keys under which it links to features with a life of their own.
std::vector<const Key*> LinkKeysOf(const Feature& feature);
// For a link or a list. Null and deleted targets are left out.
void SetTargets(Feature& feature, const Key& key, Features targets);
// Every link of the feature gets the target that `turn` answers; null cuts it.
void TurnLinks(Feature& feature, const std::function<Feature*(const Key&, Feature&)>& turn);

// A raw copy in the map's target, paired with its source part by part.
Feature& CopyInto(QORBaseUnknown_Associations& map, Feature& source);
Feature* CopyOf(const QORBaseUnknown_Associations& map, Feature& source);
// Also those of what it owns.
void TurnLinksToCopies(Feature& copy, const QORBaseUnknown_Associations& map);
// Of a name such as "Text.12" what stands before the dot; nothing for any other name.
std::optional<QORUnicodeString> StemOfNumbered(const QORUnicodeString& name);
// A name that ends in a number gets the next free one of the document; any other only when it is taken.
void NameAnew(Feature& copy);

}  // namespace host
