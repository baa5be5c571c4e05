#pragma once

#include "component/Lists.h"
#include "component/Services.h"

class QORITTRS;
class QORIZEQ;

// What picked geometry is, and what it is good for.
QOR_HANDLE(QORIXOVRecognition)
class QORIXOVRecognition : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVRecognition, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 56};
  // Whether it can belong to a TTRS: a face, edge or vertex, wireframe or constructed geometry.
  virtual bool Recognise(QORBaseUnknown* element) = 0;
  // Of an element or of the feature that made it: whether it is part of a user feature, which can be annotated whole.
  virtual bool IsFeature(QORBaseUnknown* object) = 0;
  // The TTRS has no geometry to tolerance; only notes on its feature and schemas may be offered.
  virtual bool IsRestricted(QORITTRS* ttrs) = 0;
  // Whether the TTRS can be the support of the annotation, or a part of it. Yes for a null annotation.
  virtual HRESULT SuitsAnnotation(QORIZEQ* annotation, QORITTRS* ttrs, int& suits) = 0;
  // Appends what a feature stands for: a thread for the feature that carries it, a pattern for its original, a user
  // feature for its components, the threaded ones first. Any other feature appends nothing.
  virtual HRESULT GetRepresentedFeatures(QORBaseUnknown* feature, QORListValQORBaseUnknown_var& features) = 0;
  // How many equal holes, slots or user features it holds; 0 when it is no pattern.
  virtual int CountMembersOfPattern(QORITTRS* ttrs) = 0;
};
