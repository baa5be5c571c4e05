/*
 * Keeps the labels of datums and targets, the boxes of reference frames and the supports behind
 * them in step. SetBoxes turns three texts into box labels, links them to datums and has
 * ComposeSupport build the frame's support from those of the datums. A label without a datum keeps
 * its typed text, and a hook in the journal looks for its datum again later. The redraw functions
 * carry labels and sizes into the drawings, and FollowDatums refreshes what a frame remembers of
 * its datums.
 */
#include "annotation/Datums.h"

#include <algorithm>
#include <ranges>

#include "annotation/CountedFeatures.h"
#include "annotation/Datum.h"
#include "annotation/Labels.h"
#include "annotation/SetStore.h"
#include "annotation/Traits.h"
#include "component/Text.h"
#include "drafting/TextStore.h"
#include "model/ClipSource.h"
#include "model/Document.h"
#include "model/Journal.h"
#include "parameters/ParameterStore.h"
#include "parameters/Units.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

constexpr double NewTargetSize = 5 * MetresPerMillimetre;
constexpr int UpperTextOfTarget = 1;

Feature* SymbolOf(const Feature& annotation) { return Feature::Of(annotation.Get(Drawing), SymbolDrawingType); }

// An automatic label is the datum's label and the target's place, counted from 1: the second
// target of datum A has index 1 and reads "A2". Without a datum, or with the automatic label off,
// the free text counts.
QORUnicodeString LabelOfTarget(const Feature& target) {
  const Feature* datum = DatumOfTarget(target);
  if (!datum || !target.Get(AutomaticLabel)) return TextOf(target.Get(FreeLabel));
  const auto targets = datum->Items(Targets);
  return LabelOf(*datum) + std::to_string(std::ranges::find(targets, &target) - targets.begin() + 1);
}

// A form other than circular or rectangular has no size text, so the upper text of its symbol
// becomes empty.
QORUnicodeString SizeOfTarget(const Feature& target) {
  const auto size = [&](const PartKey& key) { return DrawnLength(MillimetresOf(target.Get(key))); };
  switch (target.Get(TargetForm)) {
    case QORZEQCircularForm: return Concat("Ø", size(FirstDim));
    case QORZEQRectangularForm: return Concat(size(FirstDim), "x", size(SecondDim));
    default: return {};
  }
}

// In a paste, raw copies of a datum and of its targets share the clipboard's drawings, and don't agree on numbers yet.
void Write(Feature& symbol, int number, const QORUnicodeString& text) {
  // Equal text returns before the announcement, so a redraw that changes nothing reports no
  // modification.
  if (SymbolText(symbol, number) == text || QORSpecIsClipSource(&symbol)) return;
  SetSymbolText(symbol, number, text);
  symbol.Announce(Change::Modified);
}

// Labels that are there already are written over, so that setting what was read changes nothing.
Feature& LabelAt(Feature& frame, const ChildrenKey& box, std::size_t place) {
  // Appends only when the place is the one right behind the last label. Callers therefore have to
  // go through the places in order from 0, or the index below would run past the end.
  if (place == frame.Items(box).size()) frame.Append(box, &Feature::Create(*frame.Document(), BoxLabelType));
  return *frame.Items(box)[place];
}

// Two datums may have one label. A box that still reads as it did means the datum that it has meant so far.
Feature* DatumMeantBy(const Feature& boxLabel, const QORUnicodeString& typed, const Feature& frame,
                      const Features& named) {
  const auto isLabelled = [&](const Feature* datum) { return datum && LabelOf(*datum) == typed; };
  if (isLabelled(boxLabel.Get(NamedDatum))) return boxLabel.Get(NamedDatum);
  // The frame's former datums come before the rest of the set, so a label that moves from one box
  // to another keeps its datum even if a second datum has the same label.
  const auto former = std::ranges::find_if(named, isLabelled);
  if (former != named.end()) return *former;
  return frame.Father() ? DatumLabelled(*frame.Father(), typed) : nullptr;
}

Feature* TogetherOf(QORDocument& document, const Features& supports, QORTTRSKind kind) {
  // One support stands for itself, so no composite of a single component is made.
  return supports.size() == 1 ? supports.front() : FindOrMakeTTRS(document, supports, kind);
}

void FindMissingDatumsOfAll() {
  // A frame without a father is passed over, because FindMissingDatums searches the father for
  // datums and dereferences it.
  for (const QORDocument* document : QORDocument::AllJournaled())
    for (const Feature* label : document->FeaturesOfType(BoxLabelType))
      if (Feature* frame = label->Father(); !label->Get(NamedDatum) && frame->Father()) FindMissingDatums(*frame);
}

// Constructing this object hooks the search into the journal. A label typed before its datum
// exists is thus linked once a datum with that label is there.
const Journal::BeforeEachStep lookForDatums{&FindMissingDatumsOfAll};

// The datums of a box act as one, like the surfaces of one datum; the boxes one after the other.
void ComposeSupport(Feature& frame) {
  // The list of used supports spans the boxes, so a support counts once, where it is named first.
  // With "A" in the first box and "A-B" in the second, the second contributes B alone.
  Features supports, used;
  for (const ChildrenKey* box : DatumBoxes) {
    Features inBox;
    for (const Feature* label : frame.Items(*box))
      if (Feature* support = label->Get(NamedDatum) ? MainSupportOf(*label->Get(NamedDatum)) : nullptr;
          support && !std::ranges::count(used, support)) {
        inBox.push_back(support);
        used.push_back(support);
      }
    if (!inBox.empty()) supports.push_back(TogetherOf(*frame.Document(), inBox, QORKindUserSurface));
  }
  // Read before the new supports are set, as it serves below both as the fallback and as the
  // composite to release.
  Feature* former = MainSupportOf(frame);
  // While a datum is lost, the frame keeps what they were together.
  if (used.size() > 1) {
    // A null among the boxes means that one of them couldn't be composed, so no whole is tried. If
    // "A-B" fills one box and the others are empty, there is one entry here, and that box's
    // composite is already the whole.
    Feature* whole =
        std::ranges::count(supports, nullptr) ? nullptr : TogetherOf(*frame.Document(), supports, QORKindDerived);
    supports = {whole ? whole : former};
  }
  // The fallback is null if the frame had no support before.
  std::erase(supports, nullptr);
  // As a default annotation it lists further surfaces behind its own.
  if (frame.HasBlock(DefaultAnnotationBlock))
    for (Feature* listed : frame.Items(Supports))
      if (!std::ranges::count(supports, listed)) supports.push_back(listed);
  frame.Set(Supports, supports);
  // The former support is released after the frame has its new ones, and only if it is no longer
  // the first of them.
  if (former && former != MainSupportOf(frame)) ReleaseTTRS(*former);
}

// Constructed and respecified supports have a link too, but never to a component of their own.
bool HasDirection(const Feature* support) {
  return support && support->Items(TTRSComponents).size() == 2 &&
         support->Items(TTRSComponents).front() == support->Get(LinkedTTRS);
}

}  // namespace

// The label starts out empty. Whether this parameter is there is what WriteLabel goes by to tell a
// semantic datum from a non-semantic one.
void CompleteDatum(Feature& datum) { SetText(datum, LabelBloc, {}); }

// Both dimensions get a value, though a circular target shows just the first, so a rectangular
// form finds its second one set.
void CompleteTarget(Feature& target) {
  SetText(target, FreeLabel, {});
  SetLength(target, FirstDim, NewTargetSize);
  SetLength(target, SecondDim, NewTargetSize);
}

QORUnicodeString LabelOf(const Feature& datumOrTarget) {
  if (datumOrTarget.Is(DatumType)) return TextOf(datumOrTarget.Get(LabelBloc));
  if (datumOrTarget.Is(TargetType)) return LabelOfTarget(datumOrTarget);
  const Feature* symbol = SymbolOf(datumOrTarget);
  return symbol ? SymbolText(*symbol, NumberOfLabel(*symbol)) : QORUnicodeString();
}

Feature* DatumOfTarget(const Feature& target) {
  // A datum that lists the target wins. Otherwise the target's link leads to a label parameter,
  // whose father is the datum.
  if (const Features datums = target.PointedAtBy(Targets); !datums.empty()) return datums.front();
  return target.Get(DatumLabel) ? target.Get(DatumLabel)->Father() : nullptr;
}

Feature* WithoutDirection(Feature* support) { return HasDirection(support) ? support->Get(LinkedTTRS) : support; }

Feature* SurfaceOfDatum(const Feature& datum) { return WithoutDirection(MainSupportOf(datum)); }

Feature* DirectionOfDatum(const Feature& datum) {
  const Feature* support = MainSupportOf(datum);
  return HasDirection(support) ? support->Items(TTRSComponents).back() : nullptr;
}

// The direction is taken off first, since the size is a matter of the surface and not of the
// composite.
bool IsDatumOfSize(const Feature* datum) { return datum && IsFeatureOfSize(TypicalMemberOf(SurfaceOfDatum(*datum))); }

bool DirectDatum(Feature& datum, Feature* direction) {
  Feature* const former = MainSupportOf(datum);
  Feature* const surface = SurfaceOfDatum(datum);
  // Composes from the bare surface and not from the present support, so a new direction replaces
  // the old one instead of being added to it. Without a direction the surface itself becomes the
  // support.
  Feature* const support = surface && direction ? MakeDirectedTTRS(*surface, *direction) : surface;
  if (!support) return false;
  // The targets refer to the datum's support too, so they have to move to the new one together
  // with the datum.
  Features standing = datum.Get(Targets);
  standing.push_back(&datum);
  for (Feature* annotation : standing) {
    Features supports = annotation->Get(Supports);
    // A target's first support is its own.
    const auto ofDatum = supports | std::views::drop(annotation == &datum ? 0 : 1);
    std::ranges::replace(ofDatum, former, support);
    PutOn(*annotation, supports);
  }
  // Released after the datum and its targets have moved off it. It can't be null here: a datum
  // without a support has no surface either, and the function has returned false by then.
  ReleaseTTRS(*former);
  return true;
}

Texts SetBoxes(Feature& frame, const std::array<QORUnicodeString, 3>& boxes) {
  // DatumMeantBy searches this list while the labels are being rewritten; the frame's own list is
  // replaced after the loop.
  const Features former = frame.Get(FrameDatums);
  Features named;
  Texts unknown;
  for (std::size_t box = 0; box < boxes.size(); ++box) {
    const std::vector<std::string> labels = Split(boxes[box].Utf8(), "- ");
    while (frame.Items(*DatumBoxes[box]).size() > labels.size()) frame.Items(*DatumBoxes[box]).back()->Remove();
    for (std::size_t place = 0; place < labels.size(); ++place) {
      Feature& label = LabelAt(frame, *DatumBoxes[box], place);
      // Has to come before the label is rewritten, because it reads the datum that the label has
      // meant so far.
      Feature* datum = DatumMeantBy(label, labels[place], frame, former);
      // The text is kept even if it names no datum, as it is what FindMissingDatums searches by
      // later.
      label.Set(TypedLabel, labels[place]);
      label.Set(NamedDatum, datum);
      datum ? named.push_back(datum) : unknown.push_back(labels[place]);
    }
  }
  frame.Set(FrameDatums, named);
  ComposeSupport(frame);
  frame.SetUpToDate(false);
  return unknown;
}

Features BoxLabelsOf(const Feature& frame) {
  Features labels;
  for (const ChildrenKey* box : DatumBoxes) std::ranges::copy(frame.Items(*box), std::back_inserter(labels));
  return labels;
}

Feature* FrameLike(const Feature& set, const Feature& frame) {
  const auto meansSame = [](const Feature* own, const Feature* other) {
    const Feature* datum = own->Get(NamedDatum);
    // A linked label matches by datum and not by text, so two datums that are both labelled "A"
    // differ. Without a link the shown texts decide.
    return datum ? datum == other->Get(NamedDatum) : ShownLabelOf(*own) == ShownLabelOf(*other);
  };
  for (Feature* other : MembersOfType(set, ReferenceFrameType))
    if (std::ranges::all_of(DatumBoxes, [&](const ChildrenKey* box) {
          // Number and order count within a box: "A-B" is not like "B-A". The frame itself is not
          // left out of the search if it belongs to the set.
          return std::ranges::equal(frame.Items(*box), other->Items(*box), meansSame);
        }))
      return other;
  return nullptr;
}

void FindMissingDatums(Feature& frame) {
  Features datums;
  for (Feature* label : BoxLabelsOf(frame)) {
    if (!label->Get(NamedDatum)) label->Set(NamedDatum, DatumLabelled(*frame.Father(), label->Get(TypedLabel)));
    if (label->Get(NamedDatum)) datums.push_back(label->Get(NamedDatum));
  }
  // The list is built anew so that it follows the order of the boxes. If B of A, B, C is found
  // late, A, C becomes A, B, C. The support is not composed here; FollowDatums does that.
  frame.Set(FrameDatums, datums);
}

QORUnicodeString ShownLabelOf(const Feature& boxLabel) {
  const Feature* datum = boxLabel.Get(NamedDatum);
  const QORUnicodeString present = datum ? LabelOf(*datum) : QORUnicodeString();
  // A datum whose label is empty counts as one without a label, so the box goes on showing its
  // last text.
  return present.IsEmpty() ? boxLabel.Get(TypedLabel) : present;
}

int TraitsNamedBy(const Feature& boxLabel) {
  const Feature* datum = boxLabel.Get(NamedDatum);
  return datum ? TraitsMeantBy(*datum) : boxLabel.Get(TraitsOfDatum);
}

QORUnicodeString TextOfBox(const Feature& frame, const ChildrenKey& box) {
  std::vector<std::string> labels;
  for (const Feature* label : frame.Items(box)) labels.push_back(ShownLabelOf(*label).Utf8());
  return Join(labels, "-");
}

// The numbers of its targets are their places in its list, so they change with it.
void RedrawDatum(Feature& datum) {
  if (Feature* symbol = SymbolOf(datum)) Write(*symbol, NumberOfLabel(*symbol), LabelOf(datum));
  // An automatic target label contains the datum's label as well as the number, so a renamed datum
  // changes its targets' drawings too.
  for (Feature* target : datum.Get(Targets))
    if (target) RedrawTarget(*target);
  CountFeatures(datum);
}

void RedrawTarget(Feature& target) {
  Feature* symbol = Feature::Of(target.Get(Drawing), DatumTargetDrawingType);
  if (!symbol) return;
  Write(*symbol, UpperTextOfTarget, SizeOfTarget(target));
  Write(*symbol, NumberOfLabel(*symbol), LabelOf(target));
}

// A box keeps what it last knew of a datum that is deleted or loses its label later.
void FollowDatums(Feature& frame) {
  for (Feature* label : BoxLabelsOf(frame)) {
    // If a box was typed "A" and its datum is now called "D", the box remembers "D" and still
    // shows it once the datum is gone.
    label->Set(TypedLabel, ShownLabelOf(*label));
    label->Set(TraitsOfDatum, TraitsNamedBy(*label));
  }
  ComposeSupport(frame);
}

}  // namespace host::zeq
