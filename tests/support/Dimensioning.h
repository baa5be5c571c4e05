/*
 * SupportOn turns names into a TTRS, TurnTo makes a suitable view active, and DimensionInView
 * creates the dimension there as a Wish describes it. DimensionOn runs these three in that order,
 * because the creation uses whichever view is active.
 */
#pragma once

// Dimensions on the geometry of sample parts, made as a factory makes them. Shared by tests and measurements.

#include "QORZEQDimensionUIServices.h"
#include "component/Text.h"
#include "drafting/Dimension.h"
#include "player/core/Facts.h"
#include "services/TTRSAgent.h"

inline constexpr QORZEQDimensionType Linear = QORZEQLinearDimension;

struct Wish {
  QORZEQDimensionType type = Linear;
  QORZEQLinearDimensionSubType subtype = QORZEQDistanceSubType;
  std::optional<QORRawCollint> allowed;
  bool semantic = false;
  QORAnnInfo info = QORAnnOtherElement;
  QORDimDefinition definition;
  std::optional<QORMathPoint> position;

  Wish Semantic() const { return With(&Wish::semantic, true); }
  template <class Field, class Value>
  Wish With(Field Wish::*field, const Value& value) const {
    // The change goes into a copy, so a shared constant such as Diameter stays as it is.
    Wish changed = *this;
    changed.*field = value;
    return changed;
  }
};

inline const Wish Diameter{.subtype = QORZEQDiameterSubType, .allowed = QORRawCollint{QORDrwDimDiameter}};

// "Block/top Block/bottom"
inline QORITTRS_var SupportOn(const std::string& names) {
  QORSO selection;
  for (const std::string& name : host::Split(names, " ")) selection.AddElement(player::Find(name));
  QORITTRS_var ttrs;
  QORNew<QORZEQTTRSAgent>(0)->GetTTRS(&selection, ttrs.Out());
  return ttrs;
}

// Makes a view that suits the dimension the active one.
inline void TurnTo(QORITTRS* ttrs, const Wish& wish = {}) {
  QORZEQDimensionUIServices services;
  QORIZEQ_var trial;
  QORIZEQView_var view;
  bool created = false, activated = false;
  // This trial dimension exists only so that the search has something to find a view for.
  services.CreateDimensionWithoutAnnotation(nullptr, nullptr, ttrs, true, wish.type, wish.subtype, trial.Out());
  services.SearchConvenientView(trial, view.Out(), &created, &activated, false);
  // Without this the trial would stay in the document beside the dimension made later.
  services.DeleteDimension(trial);
}

// In the active view; empty when it was refused.
inline QORIZEQ_var DimensionInView(QORITTRS* ttrs, const Wish& wish = {}) {
  QORIDrwDimDimension_var made;
  // The optional parts of the wish are passed as pointers and become null when they are not set.
  QORZEQDimensionUIServices().CreateDimensionOnTTRS(ttrs, wish.position ? &*wish.position : nullptr, nullptr, wish.info,
                                                    &wish.definition, wish.allowed ? &*wish.allowed : nullptr,
                                                    wish.semantic, wish.type, wish.subtype, made.Out());
  return made;
}

inline QORIZEQ_var DimensionOn(const std::string& names, const Wish& wish = {}) {
  const QORITTRS_var ttrs = SupportOn(names);
  TurnTo(ttrs, wish);
  return DimensionInView(ttrs, wish);
}
