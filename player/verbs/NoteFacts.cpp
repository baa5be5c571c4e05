// What scenarios can expect of flag notes and notes with attributes.

#include "annotation/AnnotationStore.h"
#include "annotation/Note.h"
#include "drafting/DittoStore.h"
#include "player/core/Facts.h"

namespace player {
namespace {

using namespace host;
using namespace host::zeq;

// Tells reference and instance apart once and uses it twice, for the role and for which attribute
// answers.
void DescribeAttributes(const Feature& note, Facts& facts) {
  const bool isReference = note.Get(NoaReference);
  facts.Add("role", isReference ? "reference" : "instance");
  facts.Add("type", note.Get(NoaTypeText));
  facts.Add("comments", note.Get(NoaComments));
  // A reference tells whether its instances may modify the comments, an instance whether its own
  // can be edited.
  facts.AddDetail("comments editable", note.Get(isReference ? NoaModifiableOnInstances : NoaInstCommentsEditable));
  facts.AddDetail("associative", note.Get(NoaAssociative));
  facts.AddDetail("catalogue entry", note.Get(CatalogDescriptionDitto) != nullptr);
  const Feature* ditto = note.Get(NoaDitto);
  // Ends here without a ditto, since figure, scale and angle are read from it.
  if (!ditto) return facts.AddDetail("ditto", "none");
  facts.Add("ditto", FigureOfDetail(*ditto));
  facts.Add("ditto scale", ditto->Get(DittoScale));
  // Stored in radians, told in degrees.
  facts.Add("ditto angle", ditto->Get(DittoAngle) * QORRadianToDegree);
}

// Features of other types get no facts here; the hyperlinks at the end are common to both kinds of
// note.
void DescribeNote(Feature& note, Facts& facts) {
  if (note.Is(FlagNoteType))
    facts.Add("hidden text", note.Get(HiddenText));
  else if (note.Is(NoaType))
    DescribeAttributes(note, facts);
  else
    return;
  facts.AddDetail("hyperlink name", note.Get(HyperlinkAlias));
  facts.AddUnlessEmpty("hyperlinks", note.Get(Hyperlinks));
}

const Describer noteFacts{30, DescribeNote};

}  // namespace
}  // namespace player
