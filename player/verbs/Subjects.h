#pragma once

// What an act works on. Each of these refuses the act when that isn't there.

#include "command/Editor.h"
#include "component/Refusal.h"
#include "geometry/ElementStore.h"
#include "model/Feature.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"

namespace player {

inline QORFrmEditor& Editor() {
  if (!QORFrmEditor::GetCurrentEditor()) throw host::Refusal("no part is open; begin with `open Plate`");
  return *QORFrmEditor::GetCurrentEditor();
}

// The feature that the argument names. A plane, line or point is found by its geometry, which stands for it.
inline host::Feature& Named(const Act& act, const host::LateType& type, const char* what,
                            const char* argument = "NAME") {
  host::Feature* feature = host::Feature::Of(Find(act.Text(argument))->GetLeaf());
  if (feature && feature->Is(host::WireType)) feature = host::MakerOf(feature);
  if (!feature || !feature->Is(type)) throw host::Refusal(host::Concat(act.Text(argument), " is no ", what));
  return *feature;
}

}  // namespace player
