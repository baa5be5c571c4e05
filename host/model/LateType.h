#pragma once

#include <string_view>
#include <vector>

#include "model/Attributes.h"

namespace host {

class TypeEntry;

enum class Change { Created, Modified, Deleted };

// A kind of feature: its attributes and what it does by itself. Declared `extern const` in a header and defined once:
//
//   const LateType TextType{{.name = "QORZEQText", .base = &AnnotationType, .keys = {&Special}}};
class LateType {
public:
  // A hook that is left out is that of the base.
  struct Declaration {
    const char* name;
    const LateType* base = nullptr;  // null: the type of all features
    std::vector<const Key*> keys = {};
    // Recomputes the feature from its inputs. Raises QORError, before it writes anything, when they are impossible.
    void (*update)(Feature&) = nullptr;
    // Runs first when the feature is deleted, to take along what isn't its child.
    void (*removing)(Feature&) = nullptr;
    // Sends the feature's model event.
    void (*announce)(Feature&, Change) = nullptr;
    // The feature also answers the interfaces of what this link leads to.
    const LinkKey* delegate = nullptr;
    // Asked for what it doesn't answer, it leads to the first feature that delegates to it.
    bool isDelegate = false;
    // Nobody would press Undo for it: where only such features came or went, the journal makes no step.
    bool incidental = false;
    // What stands in its lists is no input of its update, so that a change of one item doesn't visit all the others.
    bool onlyLists = false;
    // An input of this type counts as changed only when it is written itself, by more than a name or a block, whatever
    // changes behind it.
    const LateType* shallowInput = nullptr;
    // Whether a feature that comes from a file is one that the host could have written.
    bool (*isSound)(const Feature&) = nullptr;
  };

  explicit LateType(Declaration declaration);
  LateType(const LateType&) = delete;
  static const LateType* Named(std::string_view name);
  // Whether any late type or block declares an attribute of that name.
  static bool IsAttributeOfAny(std::string_view name);

  const char* Name() const { return declared_.name; }
  bool IsKindOf(const LateType& other) const;
  const Key* FindKey(std::string_view name) const;
  bool HasChildren() const;
  TypeEntry& Entry() const;

  template <class Hook>
  Hook Inherited(Hook Declaration::*hook) const {
    return declared_.*hook || !Base() ? declared_.*hook : Base()->Inherited(hook);
  }

private:
  friend class Feature;
  const LateType* Base() const;

  Declaration declared_;
  mutable TypeEntry* entry_ = nullptr;
  mutable std::size_t usualSize_ = 0;  // attributes that the last feature of this type came to hold
};

// "QORFeature", the base of every late type.
extern const LateType FeatureType;

// Further attributes that a service adds to one feature.
class Block {
public:
  Block(const char* name, std::vector<const Key*> keys);
  Block(const Block&) = delete;
  static const Block* Named(std::string_view name);

  const char* Name() const { return name_; }
  const Key* FindKey(std::string_view name) const;

private:
  const char* name_;
  std::vector<const Key*> keys_;
};

}  // namespace host
