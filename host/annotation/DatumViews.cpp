/*
 * Lets clients read and write datums, datum targets and reference frames through interfaces laid
 * over the stored features. A view checks its arguments first and then hands over to the functions
 * that work on the features, and wraps its changes in Modify. Reads return what those functions
 * derive at the moment of the call, such as the number in a target's label, so they can differ
 * from what was last written. The registrations below the views tie them to the types that answer
 * them.
 */
#include "annotation/Datum.h"
#include "annotation/Datums.h"
#include "annotation/MemberView.h"
#include "component/Registration.h"
#include "drafting/TextStore.h"
#include "parameters/ParameterStore.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {

// A semantic one keeps its label in a parameter, a non-semantic one in its drawing.
class LabelledView : public MemberView {
protected:
  HRESULT WriteLabel(const PartKey& key, const wchar_t* label) {
    if (!label) return E_FAIL;
    // A parameter under the key marks the semantic case. Without one the text goes into the
    // symbol's drawing, and the call fails if there is no such drawing.
    if (Self().Get(key)) return Modify([&] { SetText(Self(), key, label); });
    Feature* symbol = Feature::Of(Self().Get(Drawing), SymbolDrawingType);
    return symbol ? Modify([&] { SetSymbolText(*symbol, NumberOfLabel(*symbol), label); }) : E_FAIL;
  }
};

class DatumView : public LabelledView, public QORIZEQDatum, public QORIZEQDatumKind {
public:
  HRESULT SetLabel(const wchar_t* label) override { return WriteLabel(LabelBloc, label); }
  HRESULT GetLabel(wchar_t** label) override { return Answer(label, LabelOf(Self())); }

  HRESULT SetTargetList(QORIZEQList* list) override {
    const Features targets = FeaturesOf(list);
    const auto fits = [&](const Feature* target) {
      return Self().Is(DatumType) && target->Is(TargetType) && !IsForeign(target);
    };
    // The check comes before the first change, so a refused list leaves the old targets as they
    // were. An empty list passes and takes the targets off.
    if (!std::ranges::all_of(targets, fits)) return E_FAIL;
    return Modify([&] {
      // With former targets P and Q and new ones Q and R, P loses its link while Q and R get
      // theirs. Left in place, P's link would still lead DatumOfTarget to this datum. An entry of
      // the old list can be null.
      for (Feature* former : Self().Items(Targets))
        if (former && !std::ranges::count(targets, former)) former->Set(DatumLabel, nullptr);
      for (Feature* target : targets) target->Set(DatumLabel, Self().Get(LabelBloc));
      Self().Set(Targets, targets);
    });
  }
  HRESULT GetTargetList(QORIZEQList** targets) override { return Read(Targets, targets); }

  HRESULT SetDirection(QORITTRS* ttrs) override {
    Feature* direction = Feature::Of(ttrs);
    // An object that is given but is no feature is refused. Taken for null, it would remove the
    // direction that the datum has.
    if (!Self().Is(DatumType) || (ttrs && !direction) || !DirectDatum(Self(), direction)) return E_FAIL;
    return Modify(Feature::UpdateChanged);
  }
};
QOR_EXTENSION(DatumView, "QORZEQDatum QORZEQNonSemanticDatum", QORIZEQDatum, QORIZEQDatumKind)

class DatumModeView : public MemberView, public QORIZEQDatumMode {
public:
  HRESULT GetTargetFlag(int* flag) override {
    Feature* surface = SurfaceOfDatum(Self());
    // The role is a set of bits, and either of the two is enough.
    const bool isOneFeature = RoleOf(surface) & (QORRoleSupport | QORRoleRelated);
    return Answer(flag, Self().Get(OfTargets) || (isOneFeature && CanonicityOf(surface) != QORCanonicityPoint));
  }
  HRESULT GetDirectionFlag(int* flag) override {
    const QORMmrTTRSClass kind = ClassOf(SurfaceOfDatum(Self()));
    return Answer(flag, kind == QORClassPrismatic || kind == QORClassComplex);
  }

  HRESULT GetDirection(QORITTRS** direction) override { return Give(direction, DirectionOfDatum(Self())); }

  HRESULT CheckRelation(QORITTRS* ttrs) override {
    const Feature *surface = SurfaceOfDatum(Self()), *candidate = Feature::Of(ttrs);
    if (!surface || !candidate) return E_FAIL;
    const QORRGEObject own = ReferenceOf(*surface);
    // The candidate must add something: combined with it, the surface has to become another kind
    // of reference. A complex one is accepted without that comparison.
    return OkIf(own.kind == QORRGEObject::Complex || own.With(ReferenceOf(*candidate)).kind != own.kind);
  }
};
QOR_EXTENSION(DatumModeView, "QORZEQDatum", QORIZEQDatumMode)

class TargetView : public LabelledView, public QORIZEQDatumTarget, public QORIZEQDatumTargetKind {
public:
  HRESULT GetDatum(QORIZEQ** datum) override { return Give(datum, DatumOfTarget(Self())); }
  // This sets the free label. GetLabel answers it only while the target has no datum or its
  // automatic label is off.
  HRESULT SetLabel(const wchar_t* label) override { return WriteLabel(FreeLabel, label); }
  HRESULT GetLabel(wchar_t** label) override { return Answer(label, LabelOf(Self())); }
};
QOR_EXTENSION(TargetView, "QORZEQTarget QORZEQNonSemanticTarget", QORIZEQDatumTarget, QORIZEQDatumTargetKind)

class ReferenceFrameView : public MemberView, public QORIZEQReferenceFrame {
public:
  HRESULT SetLabels(const wchar_t* primary, const wchar_t* secondary, const wchar_t* tertiary,
                    wchar_t** unknown) override {
    return Modify([&] {
      QORUnicodeString missing;
      for (const QORUnicodeString& label : SetBoxes(Self(), {primary, secondary, tertiary}))
        missing += missing.IsEmpty() ? label : " " + label;
      // With "B" and "C" unknown the caller gets "B C", and null rather than an empty text when
      // each label was found.
      missing.IsEmpty() ? GiveValue(unknown, nullptr) : GiveText(unknown, missing);
    });
  }

  HRESULT GetLabels(wchar_t** primary, wchar_t** secondary, wchar_t** tertiary) override {
    if (IsNull()) return E_FAIL;
    GiveText(primary, TextOfBox(Self(), Box1));
    GiveText(secondary, TextOfBox(Self(), Box2));
    GiveText(tertiary, TextOfBox(Self(), Box3));
    return S_OK;
  }

  HRESULT GetDatumList(QORIZEQList** datums) override { return Read(FrameDatums, datums); }
};
QOR_EXTENSION(ReferenceFrameView, "QORZEQReferenceFrame", QORIZEQReferenceFrame)

}  // namespace host::zeq
