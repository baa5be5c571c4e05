#pragma once

namespace host {

class Feature;

// An arrow that ends in the text of another drawing seems to be about that. So those of this drawing that point at
// geometry go to the nearest place on it where no text lies. The drawing goes along with the first one.
void LeadArrowsOffTexts(Feature& drawing);
// The same where only a leader runs through a text, if a place there leads all of it past them.
void LeadPastTexts(Feature& drawing);

}  // namespace host
