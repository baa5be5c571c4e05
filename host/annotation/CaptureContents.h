#pragma once

// What a capture holds, and how that and the display follow each other.

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// Without what stands in a part that the capture's document no longer shows.
Features ContentsOf(const Feature& capture, const ListKey& key);
void SetContents(Feature& capture, const ListKey& key, const Features& members);
// Of the sets of its document and of those below it, shows what the capture holds and hides the rest.
void ShowContents(Feature& capture);

// A new annotation joins the current captures of its set, and the capture that the user is in; unless it is of
// a kind that shows nothing.
void JoinOpenCaptures(Feature& annotation);
// What the user hides while in a capture leaves it; what they make or reveal joins it.
void NoteInCaptureInWork(Feature& member);

}  // namespace host::zeq
