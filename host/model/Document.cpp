#include "model/Document.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <ranges>

#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"
#include "component/Weak.h"
#include "model/Feature.h"
#include "model/Journal.h"
#include "model/Watcher.h"

using namespace host;

namespace {

struct OpenDocuments {
  std::vector<QORDocument_var> documents;
};

struct FeatureContainer : QORObject {
  FeatureContainer(QORDocument& document, const char* lateType) : QORObject(lateType), document(&document) {}
  QORWeak<QORDocument> document;
};

[[maybe_unused]] const bool containerTypesDeclared =
    (Dictionary::Type("QORPartContainer").SetBase(Dictionary::Type("QORContainer")), true);

// Tests compare whole documents after every step, so a line is written in one piece of memory, without temporaries.
class DumpLine {
public:
  std::string Of(const Feature& feature) {
    length_ = 0;
    Write(&feature, " ", feature.Type().Name(), " in ", feature.Father(), " used by (");
    const Feature* last = nullptr;
    for (const Feature::Pointer& pointer : feature.Pointers())
      if (std::exchange(last, pointer.from) != pointer.from && last->Document() == feature.Document()) Write(last, " ");
    Write(")");
    keys_.clear();
    for (const auto& slot : feature.Attributes()) keys_.push_back(slot.key);
    std::ranges::sort(keys_, [](const Key* a, const Key* b) { return std::strcmp(a->name, b->name) < 0; });
    for (const Key* key : keys_)
      if (const Value* value = feature.Find(*key)) Write(" ", key->name, "=", *value);
    return {room_.data(), length_};
  }

private:
  template <class... Pieces>
  void Write(const Pieces&... pieces) {
    (Put(pieces), ...);
  }
  void Put(const char* text, std::size_t length) {
    if (length_ + length > room_.size()) room_.resize(2 * (length_ + length));
    std::memcpy(room_.data() + length_, text, length);
    length_ += length;
  }
  void Put(const char* text) { Put(text, std::strlen(text)); }
  void Put(const std::string& text) { Put(text.data(), text.size()); }
  void Put(const QORUnicodeString& text) { Put(Quoted(text.Utf8())); }
  void Put(std::monostate) {}
  template <class Number>
  requires std::is_arithmetic_v<Number>
  void Put(Number number) {
    char digits[32];
    Put(digits, std::to_chars(digits, digits + sizeof digits, number + Number()).ptr - digits);
  }
  void Put(const Feature* link) { link ? Write("#", link->Number()) : Put("-"); }
  template <class T>
  void Put(const std::vector<T>& items) {
    Put("(");
    for (const T& item : items) Write(item, " ");
    Put(")");
  }
  void Put(const Value& value) {
    std::visit([this](const auto& each) { Put(each); }, value);
  }

  std::vector<char> room_ = std::vector<char>(1);
  std::size_t length_ = 0;
  std::vector<const Key*> keys_;
};

}  // namespace

QORDocument::QORDocument(std::string kind, QORUnicodeString storageName, Recording recording)
    : QORObject("QORDocument"),
      kind_(std::move(kind)),
      storageName_(std::move(storageName)),
      recording_(recording),
      container_(QORNew<FeatureContainer>(*this, kind_ == "QORPart" ? "QORPartContainer" : "QORContainer")) {}

QORDocument& QORDocument::Create(std::string kind, QORUnicodeString storageName, Recording recording) {
  return *InSession<OpenDocuments>().documents.emplace_back(
      QORDocument_var::Take(new QORDocument(std::move(kind), std::move(storageName), recording)));
}

std::vector<QORDocument*> QORDocument::All() {
  const auto& documents = InSession<OpenDocuments>().documents;
  return {documents.begin(), documents.end()};
}

std::vector<QORDocument*> QORDocument::AllJournaled() {
  std::vector<QORDocument*> documents = All();
  std::erase_if(documents, std::not_fn(&QORDocument::IsJournaled));
  return documents;
}

QORDocument* QORDocument::Of(QORBaseUnknown* object) {
  if (!object) return nullptr;
  if (Feature* feature = Feature::Of(object)) return feature->Document();
  if (auto* container = dynamic_cast<FeatureContainer*>(object->GetImpl())) return container->document;
  return dynamic_cast<QORDocument*>(object->GetImpl());
}

void QORDocument::Close() {
  if (std::ranges::count(All(), this) == 0) return;
  const Journal::Pause unrecorded;
  for (Feature* feature : features_ | std::views::reverse)
    if (!feature->IsNull()) feature->SwapLife();
  for (Feature* feature : features_)
    while (!feature->pointers_.empty())
      feature->pointers_.rbegin()->from->DropLink(*feature->pointers_.rbegin()->key, feature);
  Feature::ForgetChanged(*this);
  Watcher::TellClosing();
  for (Feature* feature : features_) {
    feature->document_ = nullptr;
    feature->attributes_.clear();
  }
  TheJournal().NoteClosing(features_);
  for (Feature* feature : std::exchange(features_, {})) feature->Release();
  featuresByType_.clear();
  roots_.clear();
  const QORDocument_var untilTheEnd = this;
  std::erase(InSession<OpenDocuments>().documents, untilTheEnd);
}

QORUnicodeString QORDocument::GetDisplayName() const {
  return storageName_.Wide().substr(storageName_.Wide().find_last_of(L"/\\") + 1);
}

int QORDocument::IsAKindOf(const char* name) { return (name && kind_ == name) || QORObject::IsAKindOf(name); }

Features QORDocument::FeaturesOfType(const LateType& type) const {
  Features live;
  if (const auto found = featuresByType_.find(&type); found != featuresByType_.end())
    std::ranges::remove_copy_if(found->second, std::back_inserter(live), &Feature::IsNull);
  return live;
}

Features QORDocument::FeaturesOfKind(const LateType& type) const {
  Features live;
  for (const auto& [each, features] : featuresByType_)
    if (each->IsKindOf(type)) std::ranges::remove_copy_if(features, std::back_inserter(live), &Feature::IsNull);
  std::ranges::sort(live, {}, &Feature::Number);
  return live;
}

Features QORDocument::FeaturesWithAlias(const QORUnicodeString& alias) const {
  Features found;
  for (auto each = featuresByAlias_.lower_bound({alias.Wide(), 0});
       each != featuresByAlias_.end() && each->first.first == alias.Wide(); ++each)
    found.push_back(each->second);
  return found;
}

QORUnicodeString QORDocument::NextAlias(const QORUnicodeString& stem) const {
  const auto used = aliasNumbers_.find(stem.Wide());
  return stem + "." +
         std::to_string(used == aliasNumbers_.end() || used->second.empty() ? 1 : *used->second.rbegin() + 1);
}

void QORDocument::NoteAlias(Feature& feature, const QORUnicodeString& alias, bool inUse) {
  constexpr std::size_t MostDigits = 9;
  const std::wstring& text = alias.Wide();
  if (inUse)
    featuresByAlias_[{text, feature.Number()}] = &feature;
  else
    featuresByAlias_.erase({text, feature.Number()});

  const std::size_t dot = text.find_last_not_of(L"0123456789");
  if (dot == text.npos || text[dot] != '.' || dot + 1 == text.size() || text.size() - dot - 1 > MostDigits) return;

  const int number = std::stoi(text.substr(dot + 1));
  std::multiset<int>& numbers = aliasNumbers_[text.substr(0, dot)];
  if (inUse)
    numbers.insert(numbers.end(), number);
  else
    numbers.erase(numbers.find(number));
}

std::vector<std::string> QORDocument::Dump() const {
  std::vector<std::string> lines;
  lines.reserve(features_.size());
  DumpLine line;
  for (Feature* feature : features_)
    if (!feature->IsNull()) lines.push_back(line.Of(*feature));
  return lines;
}

QOR_CLASS(QORDocument, QORBaseUnknown)
