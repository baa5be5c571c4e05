/*
 * Gives a scenario a schema catalogue in a temporary folder, damages its file on request and
 * checks later that it stayed as it was. The acts share one session object, which holds the paths
 * and the content remembered after the damage. The order matters: the catalogue is put to use,
 * saved by the host, damaged, and only then expected to be untouched. Apart from that, a describer
 * lists the TTRS features that have no pointers.
 */
#include <filesystem>
#include <fstream>

#include "component/Refusal.h"
#include "component/Session.h"
#include "component/Settings.h"
#include "component/Uuid.h"
#include "model/Document.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "ttrs/TTRSStore.h"

namespace player {
namespace {

using namespace host;
namespace files = std::filesystem;

// In a folder of its own, which goes with the session.
struct TemporaryCatalogue {
  TemporaryCatalogue() { files::create_directory(folder); }
  // Errors are swallowed because a destructor must not throw, least of all while another failure
  // is being passed on.
  ~TemporaryCatalogue() {
    std::error_code ignored;
    files::remove_all(folder, ignored);
  }
  // The new identifier keeps sessions that run side by side out of each other's files. The folder
  // must be declared before file, which is built from it.
  const files::path folder = files::temp_directory_path() / QORNewUuid();
  const files::path file = folder / "Schemas.catalog";
  std::optional<std::string> asLeft;
};

// Only the folder exists at this point; the variable names a file that is still to be written.
void UseTemporaryCatalogue(const Act&) {
  SetEnvironment("QOR_SCHEMA_CATALOG", InSession<TemporaryCatalogue>().file.string());
}

void Spoil(const Act& act) {
  TemporaryCatalogue& catalogue = InSession<TemporaryCatalogue>();
  // Garbage can be written without a saved catalogue, since opening the stream creates the file;
  // the other kinds of damage need one.
  if (!act.Has("garbage") && !files::exists(catalogue.file)) throw Refusal("no temporary catalogue has been saved yet");
  if (act.Has("read-only")) files::permissions(catalogue.file, files::perms::owner_read);
  if (act.Has("short")) files::resize_file(catalogue.file, files::file_size(catalogue.file) / 2);
  // The stream is a temporary and closes at the end of the statement, so the content is on disk
  // before it is read below.
  if (act.Has("garbage")) std::ofstream(catalogue.file) << "\x7F\xFF no catalogue\n";
  if (act.Has("missing")) files::remove(catalogue.file);
  // Remembered after the damage, as this is what must survive. When the file was removed there is
  // nothing to read, and its absence is expected later.
  catalogue.asLeft = ReadFile(catalogue.file.string());
}

void ExpectUntouched(const Act&) {
  const TemporaryCatalogue& catalogue = InSession<TemporaryCatalogue>();
  if (ReadFile(catalogue.file.string()) != catalogue.asLeft) throw Refusal("the catalogue's file has changed");
  // Catches leftovers such as a temporary copy from a save that was given up.
  for (const files::path& file : files::directory_iterator(catalogue.folder))
    if (file != catalogue.file) throw Refusal("beside the catalogue lies " + file.filename().string());
}

const Verbs schemaVerbs{
    "Tolerancing schemas",
    {
        {"use a temporary catalogue", "Schemas go into a new catalogue, which is deleted at the end.",
         UseTemporaryCatalogue},
        {"make the catalogue missing|read-only|short|garbage", "Spoils the file of the temporary catalogue.", Spoil},
        {"expect the catalogue untouched", "Its file is as that act left it, and alone in its folder.",
         ExpectUntouched},
    }};

const SessionDescriber unusedSupports{[](Facts& facts) {
  Features unused;
  for (const QORDocument* document : QORDocument::AllJournaled())
    for (Feature* ttrs : document->FeaturesOfType(TTRSType))
      if (ttrs->Pointers().empty()) unused.push_back(ttrs);
  facts.AddDetail("unused supports", unused);
}};

}  // namespace
}  // namespace player
