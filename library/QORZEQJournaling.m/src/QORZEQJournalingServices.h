#pragma once

#include "annotation/Annotation.h"
#include "scripting/Automation.h"

// Writes into the macro that is being recorded the calls that would make an annotation again.
class QORZEQJournalingServices {
public:
  // All of a creation: the set, which the command may have made for it, the user surface and the annotation. Nothing
  // while no macro is recorded.
  void JournalText(QORIZEQ* text, bool madeSet) const;
  void JournalDatum(QORIZEQ* datum, bool madeSet) const;

  HRESULT JournalAnnotationSetAdd(QORIZEQ* annotation) const;
  HRESULT JournalAnnotationSetItem(QORIZEQ* annotation) const;
  // Fails for a TTRS that is no user surface.
  HRESULT JournalUserSurfaceCreation(QORITTRS* ttrs, QORIAUserSurface** surface) const;
  HRESULT JournalDatumCreation(QORIAUserSurface* surface, QORIZEQ* datum) const;
  HRESULT JournalTextCreation(QORIAUserSurface* surface, QORIZEQ* text) const;

  // For the feature that the host may have made just to resolve a reference. S_FALSE for one that has a father.
  HRESULT RemoveFeatureWithoutFather(const QORBaseUnknown_var& object) const;

private:
  QORIAUserSurface_var JournalSetAndSurface(QORIZEQ* annotation, bool madeSet) const;
};
