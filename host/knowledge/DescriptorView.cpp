/*
 * Answers queries about one annotation: its kind, its identity and which rules it breaks. Nothing
 * is stored in the class itself. Every verdict comes from the feature's status and a diagnosis
 * made anew on the call, so it follows the model as it stands then.
 */
#include "annotation/Kinds.h"
#include "annotation/MemberView.h"
#include "annotation/SetStore.h"
#include "annotation/ToleranceStore.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "knowledge/Validity.h"

namespace host::zeq {

static_assert(QORZEQLinkMoved == shower::LinkMoved);

class DescriptorView : public MemberView, public QORIZEQDescriptor, public QORIZEQBreakage {
public:
  HRESULT GetType(const IID** kind) override { return Answer(kind, KindOf(Self()).identifier); }
  int HasSuperType(const IID& family) override { return !IsNull() && *KindOf(Self()).family == family; }
  HRESULT GetInstanceIdentifier(IID* identity) override {
    return Answer(identity, IID{QORZEQKind::Annotation.high, static_cast<std::uint64_t>(Self().Get(Instance))});
  }

  HRESULT GetValidity(wchar_t** ruleIds, int* code, QORITTRS* context) override {
    const Diagnosis diagnosis = Diagnose(Self(), Feature::Of(context));
    Answer(ruleIds, QORUnicodeString(Join(diagnosis.rules, " ")));
    return Answer(code, diagnosis.code);
  }
  HRESULT Check(int* code, QORListValQORString& ruleIds) override {
    const Diagnosis diagnosis = Diagnose(Self());
    ruleIds = {diagnosis.rules.begin(), diagnosis.rules.end()};
    return Answer(code, diagnosis.code);
  }
  // A moved link outranks the diagnosis: its code is given even when rules are broken as well.
  HRESULT GetState(int* code) override {
    return Answer(code, Self().Get(Status) == QORZEQLinkMoved ? QORZEQLinkMoved : Diagnose(Self()).code);
  }
  // A reference frame that only lost its datum doesn't count as broken, since LacksDatum tells
  // that; with a moved link both can hold.
  bool IsBroken() override {
    return Self().Get(Status) == QORZEQLinkMoved || (HasLostSomething(Self()) && !LacksDatum());
  }
  bool LacksDatum() override { return Self().Is(ReferenceFrameType) && HasLostReference(Self()); }
};
QOR_EXTENSION(DescriptorView, "QORZEQAnnotation", QORIZEQDescriptor, QORIZEQBreakage)

}  // namespace host::zeq
