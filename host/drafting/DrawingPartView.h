#pragma once

#include "drafting/DraftingStore.h"

namespace host {

// Base of the interfaces on a drawing, a leader or a link.
class DrawingPartView : public FeatureView {
protected:
  // The drawing itself, or the one above. Null once deleted: an interface that somebody kept then fails.
  Feature* Drawing() const {
    if (Self().IsNull()) return nullptr;
    return Self().Is(DrawingType) ? &Self() : Self().Ancestor(DrawingType);
  }

  // Makes the change and sends the annotation's one model event for it.
  template <class Write>
  HRESULT Modify(Write write) const {
    Feature* drawing = Drawing();
    if (!drawing) return E_FAIL;
    write();
    drawing->Announce(Change::Modified);
    return S_OK;
  }

  template <class T>
  HRESULT Store(const Attribute<T>& key, const std::type_identity_t<T>& value) const {
    return Modify([&] { Self().Set(key, value); });
  }

  template <class T, class Out>
  HRESULT Read(const Attribute<T>& key, Out* out) const {
    return Drawing() ? GiveValue(out, Self().Get(key)) : E_FAIL;
  }

  // Lets the drawing follow its links, and all that is linked to it follow the drawing.
  HRESULT UpdateDrawing() const {
    return Modify([&] {
      Drawing()->SetUpToDate(false);
      Feature::UpdateChanged();
    });
  }
};

}  // namespace host
