#pragma once

#include <map>
#include <ostream>

#include "model/Feature.h"
#include "support/HostTest.h"

// A kind of annotation, and how a user makes one on the plate. A new kind is a new row of `AnnotationKinds`.
struct AnnotationKind {
  enum Look { Label, Dimension, Undrawn };

  // Geometry, and what an annotation reads on it.
  struct Standing {
    const char* on = nullptr;
    const char* text = nullptr;
  };
  // Faces go, and the user picks others for them.
  struct Repair {
    const char* loss = nullptr;
    const char* picks = nullptr;
    Standing result;
  };

  const char* name;
  Look look;
  const char* making;
  const char* source;  // its name
  Standing made;
  Standing pasted;            // on other geometry that suits it; none when it can't be pasted there
  Repair repair;              // unless told, its first face is replaced by the first that it is pasted on
  const char* ground = "";    // what must be there before
  const char* features = "";  // of the plate, beyond those that all kinds have
  const char* beforeDeletion = "";
  // A change of the part after which its command would refuse it; unless told, the first loss of its repair.
  const char* misfit = nullptr;
};

inline void PrintTo(const AnnotationKind& kind, std::ostream* out) { *out << kind.name; }

const std::vector<AnnotationKind>& AnnotationKinds();
std::vector<AnnotationKind> KindsThatPaste();

class KindsTest : public HostTest {
protected:
  static void OpenPlate(const char* features = "", const std::string& name = "Plate");
  static host::Feature& FeatureNamed(const std::string& name) { return *host::Feature::Of(Named(name)); }
  // Empty when the feature has no such fact.
  static std::string Fact(host::Feature& feature, const std::string& name);
  static std::string Fact(const player::Facts& facts, const std::string& name);
  // How many features of each type there are, but for the sets and their views, which stay when they are empty.
  static std::map<std::string, int> Census();
  // The journaled documents: what happens on the clipboard is never undone.
  static std::vector<std::string> Dump();
};
