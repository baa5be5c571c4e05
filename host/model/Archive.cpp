/*
 * Turns features into lines of text and builds a new document from such lines. Writer gives each
 * link as the place of its target in the list of written features, and Reader creates all features
 * before it fills any, so links can lead forward as well as back. A last line with a checksum
 * closes the text and is tested before anything is created. What doesn't fit raises Refusal, which
 * DocumentFromArchive turns into a null result and a fault. Fingerprints use the same Writer but
 * are never read back.
 */
#include "model/Archive.h"

#include <algorithm>
#include <charconv>
#include <functional>
#include <map>
#include <memory>
#include <ranges>

#include "component/Log.h"
#include "component/Refusal.h"
#include "component/Text.h"
#include "model/Document.h"

namespace host {
namespace {

// The number goes up when files that are whole can't be read any more.
constexpr std::string_view HeadingOfAll = "QOR archive ";
constexpr std::string_view Heading = "QOR archive 1";
constexpr std::string_view BlocksKey = "Blocks";

// Made at the first call and never destroyed, so constants in other files can enter keys in
// whatever order they are constructed.
auto& Undeclared() {
  static auto& keys = *new std::map<std::string, const Key*, std::less<>>;
  return keys;
}

// The feature's own keys win over undeclared ones of the same name. Null when neither has it.
const Key* KeyNamed(const Feature& feature, std::string_view name) {
  if (const Key* key = feature.FindKey(name)) return key;
  const auto found = Undeclared().find(name);
  return found == Undeclared().end() ? nullptr : found->second;
}

// FNV-1a. It shows damage, not forgery.
std::string ChecksumOf(std::string_view text) {
  std::uint64_t sum = 0xCBF29CE484222325;
  // As a plain char, a byte above 127 could be negative and would flip the upper bits of the sum.
  for (const unsigned char byte : text) sum = (sum ^ byte) * 0x100000001B3;
  return std::to_string(sum);
}

std::string LastLineFor(std::string_view text) { return Concat("end ", ChecksumOf(text), "\n"); }

class Writer {
public:
  // What becomes of a link whose target isn't written: it vanishes, or it shows as # and the
  // target's number. Reader refuses the second form, so it serves fingerprints alone.
  enum OutsideLinks { LeftOut, ByNumber };

  Writer(const Features& features, OutsideLinks outside) : features_(features), outside_(outside) {
    // A place equals the position of the feature's line only while no feature comes twice, which
    // an archive needs to be read back.
    for (const Feature* feature : features) places_.emplace(feature, places_.size());
  }

  std::string Lines() const {
    std::string text;
    for (const Feature* feature : features_)
      text += Concat("feature ", feature->Type().Name(), "\n", AttributesOf(*feature));
    return text;
  }

  // From here on, one overload for each kind of value, picked by std::visit. Each word brings its
  // own leading space, and an empty result means that there is nothing to write.
  std::string operator()(std::monostate) const { return ""; }
  std::string operator()(int number) const { return " " + std::to_string(number); }
  std::string operator()(double number) const {
    // Adding 0.0 turns -0.0 into 0.0, so that both give the same text. to_chars writes the
    // shortest digits that read back as the same double, whatever the locale.
    char digits[32];
    return " " + std::string(digits, std::to_chars(digits, std::end(digits), number + 0.0).ptr);
  }
  std::string operator()(const QORUnicodeString& text) const { return " " + Quoted(text.Utf8()); }
  std::string operator()(const Feature* link) const {
    // With targets at places 3 and 5 and one outside between them, a list gives " 3 5", or " 3 #17
    // 5" by number if the outside one has number 17.
    if (const auto place = places_.find(link); place != places_.end()) return " " + std::to_string(place->second);
    return link && outside_ == ByNumber ? " #" + std::to_string(link->Number()) : "";
  }
  template <class T>
  std::string operator()(const std::vector<T>& items) const {
    std::string text;
    for (const T& item : items) text += (*this)(item);
    return text;
  }

private:
  // Blocks come first: they declare keys of the lines below.
  std::string AttributesOf(const Feature& feature) const {
    std::vector<std::string> lines;
    for (const auto& [key, value] : feature.Attributes()) {
      const std::string values = std::visit(*this, value);
      if (values.empty()) continue;
      if (key->name == BlocksKey)
        lines.push_back(Concat(" blocks", values, "\n"));
      else if (KeyNamed(feature, key->name) == key || outside_ == ByNumber)
        lines.push_back(Concat(" set ", Quoted(key->name), values, "\n"));
      else if (key == &PropertyKey(key->name))
        lines.push_back(Concat(" property ", Quoted(key->name), values, "\n"));
      else
        Log::Write(Log::Level::Warning,
                   Concat(feature.Type().Name(), " doesn't declare ", key->name, ", which is not saved"));
    }
    // Makes the text independent of the order of the attributes. It also puts blocks first, since
    // " blocks" sorts before " property" and " set".
    std::ranges::sort(lines);
    return Join(lines, "");
  }

  const Features& features_;
  OutsideLinks outside_;
  std::map<const Feature*, std::size_t> places_;
};

// The words of one line. What is wrong with it raises Refusal.
class Line {
public:
  // Keeps a view, so the text must outlive the line. Trimming removes the indent of attribute
  // lines.
  explicit Line(std::string_view text) : rest_(Trimmed(text)) {}
  bool IsOver() const { return rest_.empty(); }

  // Empty when the line is over, which Number then refuses.
  std::string Word() {
    const std::string word = rest_.starts_with('"') ? TakeQuoted(rest_) : Bare();
    rest_ = Trimmed(rest_);
    return word;
  }

  template <class T>
  T Number() {
    const std::string word = Word();
    T number{};
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // The whole word must be the number: "12x", a value out of range and a minus sign before an
    // unsigned one are all refused.
    if (error != std::errc() || end != word.data() + word.size()) throw Refusal("no number");
    return number;
  }

  // Each call of take must use up a word, or the loop wouldn't end.
  template <class T, class Take>
  std::vector<T> Rest(Take take) {
    std::vector<T> items;
    while (!IsOver()) items.emplace_back(std::invoke(take, *this));
    return items;
  }

private:
  std::string Bare() {
    const std::string word(rest_.substr(0, rest_.find(' ')));
    rest_.remove_prefix(word.size());
    return word;
  }

  std::string_view rest_;
};

template <class T>
T& There(T* found) {
  if (!found) throw Refusal("missing");
  return *found;
}

// A name that another version has declared.
struct UnknownName : Refusal {
  using Refusal::Refusal;
};

// Kept apart from There, so that a name from elsewhere is reported as another version and not as
// damage.
template <class T>
T& Known(T* declared) {
  if (!declared) throw UnknownName("unknown");
  return *declared;
}

class Reader {
public:
  // When it throws, the document stays half filled, and the caller has to close it.
  Reader(QORDocument& document, const std::vector<std::string>& lines) {
    for (Line line : lines | std::views::transform([](const std::string& each) { return Line(each); }))
      if (line.Word() == "feature")
        features_.push_back(&Feature::Create(document, Known(LateType::Named(line.Word()))));
    Feature* feature = nullptr;
    // Features come in the same order as in the first pass, so counting is enough to find the one
    // a line belongs to. Lines with other first words, such as the heading and the kind, are
    // passed over.
    std::size_t next = 0;
    for (const std::string& text : lines) {
      Line line(text);
      const std::string verb = line.Word();
      if (verb == "feature") feature = features_[next++];
      if (verb == "root") document.AddRoot(Linked(line));
      if (verb == "set") Set(There(feature), Known(KeyNamed(There(feature), line.Word())), line);
      if (verb == "property") Set(There(feature), PropertyKey(line.Word().c_str()), line);
      while (verb == "blocks" && !line.IsOver()) There(feature).AddBlock(Known(Block::Named(line.Word())));
    }
    // Comes after all lines, when the links that a check may follow are in place.
    for (const Feature* each : features_)
      if (const auto isSound = each->Type().Inherited(&LateType::Declaration::isSound); isSound && !isSound(*each))
        throw Refusal("impossible");
    // All was up to date when it was written, and an update would trust what only a session can know to be sound.
    for (Feature* each : features_) each->SetUpToDate(true);
  }

private:
  Feature& Linked(Line& line) const {
    const auto place = line.Number<std::size_t>();
    return There(place < features_.size() ? features_[place] : nullptr);
  }

  // For keys that own, climbs from the holder through its fathers. Meeting the target there would
  // close a ring, as when feature 0 names place 0 as its part, and a target with a father already
  // belongs to another. Plain links skip the loop.
  Feature* TargetFor(const Feature& holder, const Key& key, Line& line) const {
    Feature& target = Linked(line);
    for (const Feature* above = &holder; above && key.Owns(); above = above->Father())
      if (above == &target || target.Father()) throw Refusal("owned twice");
    return &target;
  }

  static host::Reals RealsFor(const Key& key, Line& line) {
    host::Reals reals = line.Rest<double>(&Line::Number<double>);
    // Unpacking copies the full size of the type without a further check. A type of three doubles
    // takes exactly 3 reals, a vector of them 0, 3, 6 and so on.
    if (!key.count.Allows(reals.size())) throw Refusal("too short or too long");
    return reals;
  }

  // The sort of the key decides how the words are read. The casts need keys of the sorts Link and
  // Part to be LinkKeys, and the remaining ones ListKeys.
  void Set(Feature& feature, const Key& key, Line& line) const {
    using enum Key::Sort;
    switch (key.sort) {
      case Integer: return feature.Write(key, line.Number<int>());
      case Real: return feature.Write(key, line.Number<double>());
      case Text: return feature.Write(key, QORUnicodeString(line.Word()));
      case Reals: return feature.Write(key, RealsFor(key, line));
      case Texts: return feature.Write(key, line.Rest<QORUnicodeString>(&Line::Word));
      case Link:
      case Part: return feature.Set(static_cast<const LinkKey&>(key), TargetFor(feature, key, line));
      default:
        while (!line.IsOver()) feature.Append(static_cast<const ListKey&>(key), TargetFor(feature, key, line));
    }
  }

  Features features_;
};

}  // namespace

UndeclaredKeys::UndeclaredKeys(std::initializer_list<const Key*> keys) {
  for (const Key* key : keys) Undeclared()[key->name] = key;
}

const Attribute<Reals>& PropertyKey(const char* name) {
  static auto& keys = *new std::map<std::string, std::unique_ptr<Attribute<Reals>>, std::less<>>;
  // The key's name points into the string in the map, whose nodes never move. A null name counts
  // as an empty one.
  auto& [storedName, key] = *keys.try_emplace(name ? name : "").first;
  if (!key) key = std::make_unique<Attribute<Reals>>(storedName.c_str());
  return *key;
}

Features LiveFeaturesOf(const QORDocument& document) {
  Features features = document.AllFeatures();
  std::erase_if(features, [](Feature* each) { return each->IsNull(); });
  return features;
}

std::string ArchiveOf(const QORDocument& document, const Features& features) {
  const Writer writer(features, Writer::LeftOut);
  std::string text = Concat(Heading, "\n", document.GetDocumentKind(), "\n", writer.Lines());
  // A root that isn't among the features would leave this line without a number, and reading would
  // refuse the archive.
  for (const Feature* root : document.Roots()) text += Concat("root", writer(root), "\n");
  return text + LastLineFor(text);
}

QORDocument* DocumentFromArchive(std::string_view text, const QORUnicodeString& storageName, ArchiveFault* fault) {
  // The newline before "end " belongs to the body, as the checksum covers it. Without such a line,
  // rfind gives npos, the sum wraps to 0 and the body is empty, so the heading can't match.
  const std::string_view body = text.substr(0, text.rfind("\nend ") + 1);
  const std::vector<std::string> lines = Split(body, "\n");
  // Only the start of the heading counts here, so a whole file headed "QOR archive 2" is told from
  // a damaged one below.
  const bool isWhole =
      lines.size() > 1 && lines[0].starts_with(HeadingOfAll) && text.substr(body.size()) == LastLineFor(body);
  const auto refuse = [fault](ArchiveFault found) {
    if (fault) *fault = found;
    return nullptr;
  };
  if (!isWhole) return refuse(ArchiveFault::Damaged);
  if (lines[0] != Heading) return refuse(ArchiveFault::OfOtherVersion);
  QORDocument& document = QORDocument::Create(lines[1], storageName, QORDocument::OutsideJournal);
  // UnknownName is a Refusal too, so its handler has to stand first.
  try {
    const Reader reader(document, lines);
    return &document;
  } catch (const UnknownName&) {
    document.Close();
    return refuse(ArchiveFault::OfOtherVersion);
  } catch (const Refusal&) {
    document.Close();
    return refuse(ArchiveFault::Damaged);
  }
}

std::string FingerprintOf(const Features& features) {
  Features all = features;
  // Goes by index because the list grows while it is walked, which also brings in what the owned
  // features own. Sorting by number then makes the order of the argument irrelevant.
  for (std::size_t each = 0; each < all.size(); ++each) std::ranges::copy(all[each]->Owned(), std::back_inserter(all));
  std::ranges::sort(all, {}, &Feature::Number);
  return ChecksumOf(Writer(all, Writer::ByNumber).Lines());
}

}  // namespace host
