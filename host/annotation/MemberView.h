#pragma once

#include "annotation/AnnotationStore.h"

namespace host::zeq {

// Base of the interfaces on a set or one of its members. Kept beyond the deletion of their feature, they fail.
class MemberView : public FeatureView {
protected:
  // Makes the change and sends one model event for it.
  template <class Write>
  HRESULT Modify(Write write) const {
    if (Self().IsNull()) return E_FAIL;
    write();
    Self().Announce(Change::Modified);
    return S_OK;
  }

  // A link to such a feature would tie two documents together.
  bool IsForeign(const Feature* other) const { return other && other->Document() != Self().Document(); }

  template <class AnyKey, class T>
  HRESULT Store(const AnyKey& key, const T& value) const {
    return Modify([&] { Self().Set(key, value); });
  }

  template <class Out, class T>
  HRESULT Answer(Out* out, const T& value) const {
    return Self().IsNull() ? E_FAIL : GiveValue(out, value);
  }
  HRESULT Answer(wchar_t** out, const QORUnicodeString& text) const {
    return Self().IsNull() ? E_FAIL : GiveText(out, text);
  }
  template <class List>
  HRESULT Answer(List** out, const Features& features) const {
    return Self().IsNull() ? E_FAIL : GiveList(out, features);
  }

  template <class AnyKey, class Out>
  HRESULT Read(const AnyKey& key, Out* out) const {
    return Answer(out, Self().Get(key));
  }
};

}  // namespace host::zeq
