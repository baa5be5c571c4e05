#pragma once

#include "annotation/Annotation.h"
#include "scripting/Automation.h"

// Writes into the macro that is being recorded the calls that would make an annotation again.
class QORZEQJournalingServices {
public:
  // All of a creation: set, user surface, annotation. Nothing while no macro is recorded.
  void JournalText(QORIZEQ* text) const;
  void JournalDatum(QORIZEQ* datum) const;

  HRESULT JournalAnnotationSetAdd(QORIZEQ* annotation) const;
  HRESULT JournalAnnotationSetItem(QORIZEQ* annotation) const;
  // Fails for a TTRS that is no user surface.
  HRESULT JournalUserSurfaceCreation(QORITTRS* ttrs, QORIAUserSurface** surface) const;
  HRESULT JournalDatumCreation(QORIAUserSurface* surface, QORIZEQ* datum) const;
  HRESULT JournalTextCreation(QORIAUserSurface* surface, QORIZEQ* text) const;

  // For the feature that the host may have made just to resolve a reference. S_FALSE for one that has a father.
  HRESULT RemoveFeatureWithoutFather(const QORBaseUnknown_var& object) const;

private:
  using Creation = HRESULT (QORZEQJournalingServices::*)(QORIAUserSurface*, QORIZEQ*) const;
  void JournalCreation(const QORIZEQ_var& annotation, Creation creation) const;
};
