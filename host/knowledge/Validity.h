#pragma once

// Whether an annotation is sound, and why not.

#include <string>
#include <vector>

#include "annotation/Annotation.h"

namespace host {

class Feature;

struct Diagnosis {
  void Note(QORZEQValidityCode fault, std::string rule);

  QORZEQValidityCode code = QORZEQValid;  // of the gravest fault
  std::vector<std::string> rules;         // gravest first; their texts stand in the catalogue "QORZEQRules"
};

// With a support, the annotation's other supports are not looked at.
Diagnosis Diagnose(Feature& annotation, Feature* support = nullptr);
// The diagnosis without the rules of the rule list.
Diagnosis DiagnoseByHost(Feature& annotation, Feature* support = nullptr);
// Whether the code of the annotation is that of lost geometry, a lost reference or a lost datum. No rule is evaluated.
bool HasLostSomething(const Feature& annotation);
// Whether the annotation has lost its reference frame, or the frame has lost a datum. A frame itself counts, too.
bool HasLostReference(const Feature& annotation);

}  // namespace host

// For long lists, in which the whole verdict on each annotation would take too long.
QOR_HANDLE(QORIZEQBreakage)
class QORIZEQBreakage : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQBreakage, QORBaseUnknown)
  // The annotation's state is QORZEQGeometryLost, QORZEQReferenceLost or QORZEQLinkMoved.
  virtual bool IsBroken() = 0;
  // The annotation's state is QORZEQDatumLost.
  virtual bool LacksDatum() = 0;
};
