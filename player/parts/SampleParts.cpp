/*
 * Builds documents from lines of text, either given directly or found as a file by name. Loader
 * reads line by line: a beginning line creates a document, and later lines go to a PartBuilder or
 * become instances. An instance can name another file, which a nested Loader reads, linked to its
 * caller so that cycles are noticed. LoadWhole wraps this, updating the new documents at the end
 * or closing them on failure, and Open then shows the result.
 */
#include "player/parts/SampleParts.h"

#include <algorithm>
#include <filesystem>
#include <sstream>

#include "command/Application.h"
#include "command/Engine.h"
#include "component/Errors.h"
#include "component/Refusal.h"
#include "component/Text.h"
#include "geometry/Process.h"
#include "geometry/ProductStore.h"
#include "model/Journal.h"
#include "player/core/Scenario.h"
#include "player/parts/PartBuilder.h"

namespace player {
namespace {

using namespace host;
namespace files = std::filesystem;

constexpr const char* Extension = ".part";
constexpr std::size_t MostInstances = 100'000;

// As short as the current folder allows, since it stands in messages.
files::path SampleFile(const std::string& name) {
  std::vector<std::string> known;
  std::error_code unreadable;
  // The names passed over are collected on the way, so that the refusal below can offer them. With
  // the error code, a folder that can't be opened counts as empty instead of throwing.
  for (const files::path& folder : SearchedFolders("parts"))
    for (const files::path& file : files::directory_iterator(folder, unreadable))
      if (file.extension() == Extension && known.emplace_back(file.stem().string()) == name)
        return files::proximate(file, unreadable);
  RefuseUnknown("sample part", name, known);
}

QORDocument* OpenDocumentNamed(const std::string& name) {
  for (QORDocument* document : QORDocument::All())
    if (const Feature* root = RootProductOf(document); root && root->DisplayName().Utf8() == name) return document;
  return nullptr;
}

// Makes the documents of one file, and those of the files that its instances name.
class Loader {
public:
  explicit Loader(const Loader* caller = nullptr) : caller_(caller) {}

  QORDocument& Load(const std::string& name) const {
    // This must come before the lookup of open documents, which would return a half-read one. If A
    // holds B and B holds A, the loader of B finds A as its caller's document and refuses. The
    // null test matters: a loader that has begun nothing would otherwise match a name that isn't
    // open.
    for (const Loader* each = this; each; each = each->caller_)
      if (each->document_ && each->document_ == OpenDocumentNamed(name))
        throw Refusal(Concat(name, " can't hold an instance of itself"));
    if (QORDocument* open = OpenDocumentNamed(name)) return *open;
    const std::string file = SampleFile(name).string();
    // The nested loader is a temporary, but the reference it returns is to the document, which
    // outlives it.
    return Loader(this).Read(file, ReadFile(file).value_or(""), name);
  }

  // A file that is read for a name begins only documents that its lines name, and ends with that one.
  QORDocument& Read(const std::string& file, const std::string& text, const std::string& wanted = {}) {
    std::istringstream lines{std::string(WithoutByteOrderMark(text))};
    int number = 0;
    try {
      // Counting comes before reading, so the first line is 1, and blank lines count too. Errors
      // from a nested file get a prefix at each level, such as `A.part:3: B.part:2: ...`.
      for (std::string line; ++number, std::getline(lines, line);) {
        RequirePlainText(line);
        if (Words words = SplitWords(line); !words.empty()) ReadLine(std::move(words));
      }
    } catch (const QORError& error) {
      throw Refusal(Concat(file, ":", number, ": ", error.GetNLSMessage()));
    } catch (const Refusal& refusal) {
      throw Refusal(Concat(file, ":", number, ": ", refusal.what()));
    }
    // document_ is the last one begun. A file read for a name may begin helpers first, but must
    // end with the document of that name.
    if (!document_ || (!wanted.empty() && document_ != OpenDocumentNamed(wanted))) {
      const std::string name = wanted.empty() ? "NAME" : wanted;
      throw Refusal(Concat(file, ":1: the line `part ", name, "` or `product ", name, "` is missing"));
    }
    return *document_;
  }

private:
  void ReadLine(Words words) {
    // Decided before the words are moved into the PartLine, after which they can't be relied on.
    const bool begins = words[0].text == "part" || words[0].text == "product" || words[0].text == "process";
    if (!begins && !document_) throw Refusal("begin with `part NAME` or `product NAME`");
    PartLine line(std::move(words));
    if (begins)
      Begin(line);
    else if (part_)
      part_->Read(line);
    else
      ReadInstance(line);
  }

  void Begin(const PartLine& line) {
    // No option has been asked for yet, so any word after the name is refused, before a document
    // is created.
    line.RequireAllRead();
    if (OpenDocumentNamed(line.Name())) throw Refusal(Concat(line.Name(), " is open already"));
    document_ = line.Kind() == "part"      ? &CreatePartDocument(line.Name())
                : line.Kind() == "process" ? &CreateProcessDocument(line.Name())
                                           : &CreateProductDocument(line.Name());
    // Without the reset, the lines of a product that follows a part would still go to the builder
    // of that part.
    part_.reset();
    if (Feature* part = PartOf(document_)) part_.emplace(*part);
  }

  // An instance is turned about the origin, then moved.
  void ReadInstance(PartLine& line) const {
    if (line.Kind() != "instance") throw Refusal("a product holds only lines such as `instance Plate.1 of Plate`");
    Feature& root = *RootProductOf(document_);
    if (std::ranges::count(root.Items(product::Instances), QORUnicodeString(line.Name()), &Feature::DisplayName))
      throw Refusal(Concat("the name ", line.Name(), " is taken"));
    const std::string model = line.Text("of");
    QORMathTransformation position(line.Vector("move", {}));
    if (line.Offers("turn")) {
      const double angle = line.Number("turn") * QORDegreeToRadian;
      // The turn is the right factor, so it acts first: with `move 10 0 0 turn 90`, the point 1 0
      // 0 goes to 0 1 0, then to 10 1 0. `about` is asked for only here, so without `turn` it is
      // left over and refused.
      position = position * QORMathTransformation({QORMathO, line.Direction("about", QORMathK)}, angle);
    }
    // Checked before Load, so a misspelt option is refused before another file is read.
    line.RequireAllRead();
    const QORDocument& shown = Load(model);
    // The sum is tested only if the shown document is no part, and before the instance is added:
    // 60,000 and 50,000 features make 110,000 and are refused.
    if (!PartOf(&shown) && document_->AllFeatures().size() + shown.AllFeatures().size() > MostInstances)
      throw Refusal(Concat("a product holds at most ", MostInstances, " instances, over all its levels"));
    AddInstance(root, *RootProductOf(&shown), line.Name(), position);
  }

  const Loader* caller_;
  QORDocument* document_ = nullptr;
  std::optional<PartBuilder> part_;
};

// Loading is no change that could be undone.
template <class Load>
QORDocument& LoadWhole(Load load) {
  const Journal::Pause unrecorded;
  // Documents beyond this count are the ones made by this load. They are updated only once all
  // lines are read; on failure they are closed from the newest back, so those open before stay
  // open.
  const std::size_t before = QORDocument::All().size();
  try {
    QORDocument& document = load();
    for (std::size_t each = before; each < QORDocument::All().size(); ++each)
      for (Feature* root : QORDocument::All()[each]->Roots()) root->Update();
    return document;
  } catch (...) {
    while (QORDocument::All().size() > before) QORDocument::All().back()->Close();
    throw;
  }
}

// The mark and the layout come after LoadWhole, so a refused sample reaches neither.
template <class Load>
QORDocument& Open(Load load) {
  QORDocument& document = LoadWhole(load);
  TheJournal().SetMark();
  TheEngine().Act([&] { QORApplicationFrame::Open().GetLayout().Show(document); });
  return document;
}

}  // namespace

QORDocument& OpenSample(const std::string& name) {
  // The return type is spelled out because a lambda would otherwise deduce a document by value.
  return Open([&]() -> QORDocument& { return Loader().Load(name); });
}

QORDocument& OpenSampleText(const std::string& lines) {
  return Open([&]() -> QORDocument& { return Loader().Read("sample", lines); });
}

}  // namespace player
