#pragma once

#include <optional>

#include "annotation/Annotation.h"
#include "ttrs/CreationServices.h"
#include "ttrs/PickData.h"

// What a selection can be toleranced as. Whatever it can't be is empty.
struct QORZEQSelectionAnalysis {
  // TTRS that are made of others come before these.
  std::vector<QORITTRS_var> AllTTRS() const {
    return {holes.pattern, holes.sideA,    holes.sideB, hole,    tabsSlots,
            derived,       featureSupport, feature,     support, selection};
  }

  QORITTRS_var selection;
  QORITTRS_var support;  // the one surface on which all of it lies
  QORITTRS_var tabsSlots;
  QORITTRS_var hole;
  QORITTRS_var onlyWidth;  // of a hole that is open on one side
  QORITTRS_var derived;    // a chamfer with the faces beside it
  QORITTRS_var feature;    // all faces of the user features that it touches
  QORITTRS_var featureSupport;
  QORTTRSCreationServices::HolePattern holes;
  std::vector<QORITTRS_var> made;  // those of them that weren't there before, and so are nobody else's
  QORIZEQ_var context;             // the annotation that was selected in the place of its geometry
  QORIZEQ_var area;                // the restricted area that was, which counts as geometry

  // On its first and its second element, and where the user clicked last; all in the coordinates of the set.
  std::optional<QORPickData> firstPosition, secondPosition;
  QORMathPoint pickedPoint;
  bool loadModeSwitched = false;
  std::optional<QORUnicodeString> objection;  // why it is nothing of all that, where the user can do something about it
};
