#pragma once

#include <map>

#include "model/Feature.h"
#include "support/HostTest.h"

// A kind of annotation, and how a user makes one on the plate. A new kind is a new row of `AnnotationKinds`.
struct AnnotationKind {
  enum Look { Label, Dimension, Undrawn };

  const char* name;
  Look look;
  const char* making;
  const char* source;                 // its name
  const char* destination = nullptr;  // other geometry that suits it; none when it can't be pasted there
  const char* text = nullptr;         // what it reads there, where that differs
  const char* ground = "";            // what must be there before
};

const std::vector<AnnotationKind>& AnnotationKinds();

class KindsTest : public HostTest {
protected:
  static void OpenPlate(const std::string& name = "Plate");
  static host::Feature& FeatureNamed(const std::string& name) { return *host::Feature::Of(Named(name)); }
  // Empty when the feature has no such fact.
  static std::string Fact(host::Feature& feature, const std::string& name);
  // How many features of each type there are, but for the set and its views, which stay when they are empty.
  static std::map<std::string, int> Census();
  // The journaled documents: what happens on the clipboard is never undone.
  static std::vector<std::string> Dump();
};
