#pragma once

// Whether an annotation is sound, and why not.

#include <string>
#include <vector>

#include "annotation/Annotation.h"

namespace host {

class Feature;

struct Diagnosis {
  QORZEQValidityCode code = QORZEQValid;  // of the gravest fault
  std::vector<std::string> rules;         // gravest first; their texts stand in the catalogue "QORZEQRules"
};

// With a support, the annotation's other supports are not looked at.
Diagnosis Diagnose(Feature& annotation, Feature* support = nullptr);

}  // namespace host
