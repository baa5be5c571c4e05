#pragma once

// What a capture holds, and how that and the display follow each other.

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// Without what stands in a part that the capture's document no longer shows.
Features ContentsOf(const Feature& capture, const ListKey& key);
void SetContents(Feature& capture, const ListKey& key, const Features& members);
// The capture was never given anything.
bool IsUnfilled(const Feature& capture);
// Shows what the capture holds, with the annotations on which its members hang unless the user has hidden these in the
// capture. Hides all else in the sets of its document and of the parts below. An unfilled capture leaves all as it is.
void ShowContents(Feature& capture);
// Reveals what the display of the capture has hidden.
void ShowOthersAgain(Feature& capture);

void JoinCapture(Feature& capture, Feature& member);
// A new annotation joins the current captures of its set, and the capture that the user is in; unless it is of
// a kind that shows nothing.
void JoinOpenCaptures(Feature& annotation);
// What the user makes while in a capture joins it.
void JoinCaptureInWork(Feature& member);
// What they hide leaves it, what they reveal joins it. One that has shown all so far then holds what is shown.
void NoteVisibilityInCaptureInWork(Feature& member);

}  // namespace host::zeq
