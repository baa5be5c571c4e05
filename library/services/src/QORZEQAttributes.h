/*
 * Reads and writes attributes of one object by name, asking first whether the object carries them.
 * Getters and setters all pass through the same test, so callers can use a name without knowing
 * the kind of object.
 */
#pragma once

#include "model/FeatureInterfaces.h"

// The attributes of an object, by name. One that it doesn't carry reads as false, 0 or empty, and is not written.
class QORZEQAttributes {
public:
  explicit QORZEQAttributes(QORBaseUnknown* object) : access_(object) {}

  bool Has(const QORUnicodeString& name) const { return access_ && access_->TestAttribute(Key(name)); }

  bool GetBoolean(const QORUnicodeString& name) const { return Has(name) && access_->GetBoolean(Key(name)); }
  int GetInteger(const QORUnicodeString& name) const { return Has(name) ? access_->GetInteger(Key(name)) : 0; }
  QORISpecObject_var GetObject(const QORUnicodeString& name) const {
    return Has(name) ? access_->GetSpecObject(Key(name)) : nullptr;
  }

  // The setters are const because they change the object behind the access pointer, not this
  // wrapper.
  void SetBoolean(const QORUnicodeString& name, bool value) const {
    if (Has(name)) access_->SetBoolean(Key(name), value);
  }
  void SetInteger(const QORUnicodeString& name, int value) const {
    if (Has(name)) access_->SetInteger(Key(name), value);
  }
  void SetObject(const QORUnicodeString& name, QORBaseUnknown* value) const {
    if (Has(name)) access_->SetSpecObject(Key(name), value);
  }

private:
  // Dereferences the access pointer unchecked, so it may be called only once that is known not to
  // be null, as Has establishes.
  QORISpecAttrKey* Key(const QORUnicodeString& name) const { return access_->GetAttributeKey(name); }

  QORISpecAttrAccess_var access_;
};
