#pragma once

// How sets and their members come to be, and what kind each annotation is.

#include <functional>

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// The part that a product or instance shows, else the product's reference; a part is its own. Null for anything else.
Feature* SetHolderFor(Feature* productOrPart);
// Null when the holder has none.
Feature* SetOf(const Feature& holder);
// The setting "AnnotationStandard", or "ISO".
QORUnicodeString UsersStandard();
Feature& CreateSet(Feature& holder, const QORUnicodeString& standard = UsersStandard());
// A set that is there keeps its standard.
Feature& FindOrMakeSet(Feature& holder, const QORUnicodeString& standard = UsersStandard());

// Each stands last in the set, with the next free name.
Feature& CreateView(Feature& set, const QORMathPlane& plane, int kind, const Features& supports = {});
// From where the user looked when the view was made, or when he made it the active one since. In the coordinates of its
// set. Nobody would press Undo for it, so it isn't the document's.
QORMathVector SightWhenChosen(const Feature& view);
void NoteSight(Feature& view);
// How the user looks at it now. Null without a viewer.
QORMathVector SightOf(Feature& view);
Feature& CreateCapture(Feature& set);
// The active view of the set. One that has none gets a view that faces the eye of the capture.
Feature& ViewForLabelOf(const Feature& capture, Feature& set);
// `complete` writes the attributes of its kind, before the set tells of it.
Feature& CreateAnnotation(Feature& set, const LateType& type, const std::function<void(Feature&)>& complete = {});

// The members of exactly that type, oldest first; the others cost nothing.
Features MembersOfType(const Feature& set, const LateType& type);

struct AnnotationKind {
  const char* name;  // "flag note", "flatness"
  const IID* identifier;
  const IID* family = identifier;
};
AnnotationKind KindOf(const Feature& annotation);

}  // namespace host::zeq
