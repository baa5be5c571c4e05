/*
 * Gives scenarios a verb that puts named objects into a catalogue. Put gets the chapter from
 * ChapterOf, finds or creates the one family used here, then has Describe add an entry for each
 * name. Opened catalogues are kept in the session by name, so later uses of a name reach the same
 * one.
 */
#include <map>

#include "component/Refusal.h"
#include "component/Session.h"
#include "model/CatalogDocument.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"

namespace player {
namespace {

using namespace host;

constexpr const char* FamilyName = "Components";
constexpr int PlainFamily = 1;

// By name. They stay open until the scenario is over, and are never saved.
struct OpenCatalogues : std::map<std::string, QOROpenCatalog> {};

QORICatalogChapter_var ChapterOf(const std::string& name) {
  // The index makes an empty entry on first use; having no document, it is then opened. Later
  // calls find the document and skip this.
  QOROpenCatalog& catalogue = InSession<OpenCatalogues>()[name];
  QORUnicodeString complaint;
  if (!catalogue.Document() && FAILED(catalogue.Open(name + ".catalog", QORDocumentServices::BeginEmpty, complaint)))
    throw Refusal(complaint.Utf8());
  return catalogue.Chapter();
}

void Describe(QORICatalogFamily& family, const QORILinkableObject_var& object, const QORUnicodeString& name) {
  QORICatalogDescription_var description;
  if (FAILED(family.AddDescription(object, description.Out()))) throw Refusal(Concat("no catalogue takes ", name));
  description->SetName(name);
}

void Put(const Act& act) {
  const QORICatalogChapter_var chapter = ChapterOf(act.Text("CATALOGUE"));
  QORICatalogFamily_var family;
  chapter->FindFamily(FamilyName, family.Out());
  // A new family is itself entered in the chapter's root entry. One that was found is not entered
  // again.
  if (!family && SUCCEEDED(chapter->CreateFamily(FamilyName, PlainFamily, family.Out())))
    Describe(*Ask(chapter, &QORICatalogChapter::GetRootEntry), family, FamilyName);
  for (const Word& name : act.All("NAMES")) Describe(*family, Find(name.text)->GetLeaf(), name.text);
}

const Verbs catalogueVerbs{"Catalogues",
                           {{"put NAMES... into catalogue CATALOGUE",
                             "Details and notes with attributes, for the catalogue browser to offer.", Put}}};

}  // namespace
}  // namespace player
