#include "model/Copies.h"

#include <algorithm>

#include "model/Document.h"

namespace host {

Features TreeOf(Feature& feature) {
  Features tree{&feature};
  for (std::size_t next = 0; next < tree.size(); ++next)
    std::ranges::copy(tree[next]->Owned(), std::back_inserter(tree));
  return tree;
}

void ForEachPair(Feature& source, Feature& copy, const std::function<void(Feature&, Feature&)>& visit) {
  visit(source, copy);
  for (const auto& [key, value] : source.Attributes()) {
    if (!key->Owns() || !copy.Find(*key)) continue;
    const Features owned = TargetsOf(value), copies = TargetsOf(*copy.Find(*key));
    for (std::size_t each = 0; each < std::min(owned.size(), copies.size()); ++each)
      if (owned[each] && copies[each]) ForEachPair(*owned[each], *copies[each], visit);
  }
}

Features TargetsOf(const Value& value) {
  if (auto* link = std::get_if<Feature*>(&value)) return {*link};
  Features items = std::holds_alternative<Features>(value) ? std::get<Features>(value) : Features();
  std::erase(items, nullptr);
  return items;
}

std::vector<const Key*> LinkKeysOf(const Feature& feature) {
  std::vector<const Key*> keys;
  for (const auto& [key, value] : feature.Attributes())
    if ((key->sort == Key::Sort::Link || key->sort == Key::Sort::Links) && feature.Find(*key)) keys.push_back(key);
  return keys;
}

void SetTargets(Feature& feature, const Key& key, Features targets) {
  std::erase_if(targets, [](Feature* each) { return !each || each->IsNull(); });
  if (key.IsList())
    feature.Set(static_cast<const ListKey&>(key), targets);
  else
    feature.Set(static_cast<const LinkKey&>(key), targets.empty() ? nullptr : targets.front());
}

void TurnLinks(Feature& feature, const std::function<Feature*(const Key&, Feature&)>& turn) {
  for (const Key* key : LinkKeysOf(feature)) {
    Features targets = TargetsOf(*feature.Find(*key));
    for (Feature*& target : targets) target = turn(*key, *target);
    SetTargets(feature, *key, targets);
  }
}

Feature& CopyInto(QORBaseUnknown_Associations& map, Feature& source) {
  Feature& copy = source.Copy(map.GetTarget());
  ForEachPair(source, copy, [&](Feature& each, Feature& itsCopy) { map.Associate(&each, &itsCopy); });
  return copy;
}

Feature* CopyOf(const QORBaseUnknown_Associations& map, Feature& source) {
  return Feature::Of(map.IsAssociatedTo(&source));
}

void TurnLinksToCopies(Feature& copy, const QORBaseUnknown_Associations& map) {
  for (Feature* each : TreeOf(copy))
    TurnLinks(*each, [&](const Key&, Feature& target) { return CopyOf(map, target) ? CopyOf(map, target) : &target; });
}

std::optional<QORUnicodeString> StemOfNumbered(const QORUnicodeString& name) {
  const std::wstring& text = name.Wide();
  const std::size_t dot = text.find_last_not_of(L"0123456789");
  if (dot == text.npos || text[dot] != L'.' || dot + 1 == text.size()) return std::nullopt;
  return text.substr(0, dot);
}

void NameAnew(Feature& copy) {
  const QORUnicodeString name = copy.Get(Alias);
  const std::optional<QORUnicodeString> stem = StemOfNumbered(name);
  if (!stem && copy.Document()->FeaturesWithAlias(name).size() <= 1) return;
  copy.Set(Alias, {});
  copy.NameAfter(stem.value_or(name));
}

}  // namespace host
