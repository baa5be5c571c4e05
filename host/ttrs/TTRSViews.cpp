/*
 * Shows what is stored on a "QORMmrTTRS" feature through three interfaces. The two views declare
 * no fields of their own: getters read the attributes of `Self()` and setters write them back, so
 * both views of one feature work on the same state. Class, kind and the codes are passed on as
 * stored, while validity and geometry are worked out at the call.
 */
#include "component/Registration.h"
#include "ttrs/TTRSStore.h"

namespace host {

class TTRSView : public FeatureView, public QORITTRS, public QORIZEQTTRSTarget {
public:
  HRESULT GetClass(QORMmrTTRSClass* code) override { return GiveValue(code, Self().Get(ttrs::Class)); }
  HRESULT GetKind(int* kind) override { return GiveValue(kind, Self().Get(ttrs::Kind)); }
  int IsComposite() override { return Self().Get(ttrs::Composite); }
  // Both must hold: the geometry is still there, and the class is something other than
  // `QORClassUnknown`.
  int IsValid() override { return !HasLostGeometry(Self()) && HasClass(); }

  HRESULT GetComponents(QORListValQORBaseUnknown_var** components) override {
    // Tested before the list is made, since with no place to put it nobody would own the new list.
    if (!components) return E_FAIL;
    const auto items = Self().Items(TTRSComponents);
    return GiveValue(components, new QORListValQORBaseUnknown_var(items.begin(), items.end()));
  }

  HRESULT GetGeometry(QORMathGeometry* geometry) override {
    // Without a known class the call fails before any geometry is built from the reference.
    return HasClass() ? GiveValue(geometry, QORMathGeometry(ReferenceOf(Self()))) : E_FAIL;
  }

  HRESULT GetLinkedTTRS(QORITTRS** ttrs) override { return Give(ttrs, Self().Get(LinkedTTRS)); }
  HRESULT SetLinkedTTRS(QORITTRS* ttrs) override {
    Feature* linked = Feature::Of(ttrs);
    // Refuses a link to itself and one to a set that already links here: once A links to B, B
    // can't link to A. Null passes and is stored as no link.
    if (linked && (linked == &Self() || linked->Get(LinkedTTRS) == &Self())) return E_FAIL;
    Self().Set(LinkedTTRS, linked);
    return S_OK;
  }

  HRESULT GetLinkState(int& state) override { return GiveValue(&state, Self().Get(ttrs::LinkState)); }
  HRESULT SetLinkState(int state) override {
    Self().Set(ttrs::LinkState, state);
    return S_OK;
  }

private:
  bool HasClass() const { return Self().Get(ttrs::Class) != QORClassUnknown; }
};
QOR_EXTENSION(TTRSView, "QORMmrTTRS", QORITTRS, QORIZEQTTRSTarget)

class TTRSAdvancedView : public FeatureView, public QORITTRSAdvanced {
public:
  HRESULT GetCanonicity(int& code) override { return GiveValue(&code, Self().Get(ttrs::Canonicity)); }
  HRESULT GetRole(int& code) override { return GiveValue(&code, Self().Get(ttrs::Role)); }
  HRESULT GetFeatureOfSizeStatus(int& status) override { return GiveValue(&status, Self().Get(ttrs::FeatureOfSize)); }
};
QOR_EXTENSION(TTRSAdvancedView, "QORMmrTTRS", QORITTRSAdvanced)

}  // namespace host
