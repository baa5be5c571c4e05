// Catalogues that somebody has made: whole, but with a value that no session would write.

#include "annotation/SetStore.h"
#include "component/Files.h"
#include "component/Settings.h"
#include "drafting/DraftingStore.h"
#include "model/Attempt.h"
#include "services/SchemaServices.h"
#include "support/HostTest.h"
#include "ttrs/RGE.h"
#include "ttrs/TTRSStore.h"

namespace {

using namespace host;

// The constructor lets a session write a real catalogue and cuts it into three pieces: the text
// before the stored document, the document, and the text after it. Apply puts them together again
// around a changed document and runs the schema on Housing.
class Catalogues : public HostTest {
protected:
  Catalogues() {
    // The schema is made from the set of Cover. Housing is opened afterwards and stays open, with
    // a frame of its own to take the place of the schema's datum.
    Play(R"(use a temporary catalogue
            open Cover
            make datum A on Lid/bottom
            make tolerance position 0.2 to A on Dowel/wall as Place
            make datum B on Dowel/wall
            start ZEQDiameterDim
            pick Dowel/wall
            type 0.05 into UpperLimit
            press OK
            select Set.1
            start ZEQCreateSchema
            press OK
            close
            open Housing
            make datum A on Body/bottom
            make tolerance perpendicularity 0.1 to A on Body/side1
            show)");
    path_ = QORGetEnv("QOR_SCHEMA_CATALOG");
    const std::string catalogue = ReadFile(path_).value();
    const std::size_t at = catalogue.find(Key) + Key.size();
    // Starts at the opening quote of the document. TakeQuoted also moves this view past the
    // closing quote, so that after_ can be taken from what is left.
    std::string_view rest = std::string_view(catalogue).substr(at);
    before_ = catalogue.substr(0, at);
    document_ = WithoutSeal(TakeQuoted(rest));
    after_ = WithoutSeal(std::string(rest));
  }

  // FNV-1a, as in every archive.
  static std::string Sealed(const std::string& text) {
    // The bytes are read as unsigned, since a negative char would be widened with its sign and
    // spoil the sum above 127. The product wraps at 64 bits, as the algorithm wants.
    std::uint64_t sum = 0xCBF29CE484222325;
    for (const unsigned char byte : text) sum = (sum ^ byte) * 0x100000001B3;
    return Concat(text, "end ", std::to_string(sum), "\n");
  }
  // Cuts before the last line that starts with "end " and keeps the line break: "a\nend 5\n"
  // becomes "a\n". Without such a line rfind returns npos, adding 1 gives 0, and the result is
  // empty.
  static std::string WithoutSeal(const std::string& text) { return text.substr(0, text.rfind("\nend ") + 1); }

  // With its datums replaced by those of the part, as the user would confirm it. All of it is taken back.
  void Apply(const std::string& document) const {
    // The document is sealed on its own, then quoted, and the whole catalogue is sealed around it.
    // Both sums thus fit the changed text, so the reader gets as far as the odd value and doesn't
    // stop at a wrong sum.
    ASSERT_FALSE(StoreFile(path_, Sealed(Concat(before_, Quoted(Sealed(document)), after_))));
    QOROpenCatalog catalogue;
    QORUnicodeString report;
    ASSERT_EQ(services_->OpenSchemaCatalog(catalogue, QORDocumentServices::Fail, report), S_OK) << report;
    QORIRGE_var rge = &FindOrMakeRGE(*Feature::Of(Named("Side/wall")));
    QORISpecObject_var feature;
    services_->FindUserFeature(rge, feature.Out());
    const QORIZEQReferenceFrame_var frame = Named("Frame.1");
    // If the changed document yields no schema in the list, the loop does nothing, and that counts
    // as refused.
    for (const QORICatalogDescription_var& entry : services_->ListSchemas(catalogue.Chapter(), "XOV-DOWEL-SEAT")) {
      const QORIXOVSet_var schema = Ask(entry, &QORICatalogDescription::GetDescribedObject);
      const QORAttempt attempt;
      QORBaseUnknown_var needed;
      QORIZEQList_var made;
      // The results of this and the next calls are not looked at: a refusal is as good as a
      // success, as long as the calls return.
      if (const QORIZEQSchemaUpdateState_var state = schema) state->GetUpdateState();
      services_->GetRerootFrame(schema, needed.Out());
      services_->InstantiateSchema(schema, feature, rge, frame, true, made.Out(), report);
      // Reading the text of each drawing makes the test use what was made and not only create it.
      for (const QORBaseUnknown_var& annotation : ItemsOf(made))
        if (const Feature* drawing = Feature::Of(annotation)->Get(zeq::Drawing)) TextOfDrawing(*drawing);
    }
  }

  const std::string& Document() const { return document_; }

private:
  // The trailing space belongs to the key, so the character after it is the opening quote.
  static constexpr std::string_view Key = "\"DocumentCopy\" ";

  const QORIZEQUdfSchemaServices_var services_ =
      QORComponent<QORIZEQUdfSchemaServices>(QORIZEQUdfSchemaServices::ComponentName);
  std::string path_, before_, document_, after_;
};

// Each value in turn becomes each of these. Taking them all lasts minutes, so these are some, spread evenly.
TEST_F(Catalogues, WithAnyValueChangedAreRefusedOrApplied) {
  constexpr const char* Odd[] = {"-1", "0", "7", "2147483647", "-1e300", "\"\"", ""};
  // As 37 and the 7 odd values have no common factor, every odd value gets its turn: count 37
  // takes "0", count 74 takes "2147483647", and so on.
  constexpr int Every = 37;
  int count = 0;
  for (std::size_t from = 0, to; (from = Document().find_first_not_of(" \n", from)) != std::string::npos; from = to) {
    // After the last value find_first_of returns npos, which min turns into the length of the
    // document.
    to = std::min(Document().find_first_of(" \n", from), Document().size());
    for (const char* odd : Odd)
      if (++count % Every == 0) Apply(Document().substr(0, from) + odd + Document().substr(to));
  }
  // Guards against a test that passes because it had nothing to change. Count grows by 7 for each
  // value, so at least 1429 values have to be found.
  EXPECT_GT(count, 10000);
}

}  // namespace
