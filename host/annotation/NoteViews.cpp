#include "annotation/MemberView.h"
#include "annotation/Note.h"
#include "component/Registration.h"
#include "drafting/DraftingStore.h"
#include "drafting/Hyperlinks.h"

namespace host::zeq {

class TextAnnotationView : public MemberView, public QORIZEQText, public QORIZEQSpecialText {
public:
  HRESULT GetText(wchar_t** text) override { return Answer(text, TextOfAnnotation(Self())); }
  HRESULT IsSpecialText(int* flag) override { return Read(Special, flag); }
};
QOR_EXTENSION(TextAnnotationView, "QORZEQText", QORIZEQText, QORIZEQSpecialText)

class FlagNoteView : public MemberView, public QORIZEQFlagNote {
public:
  HRESULT SetHiddenText(const wchar_t* text) override { return Store(HiddenText, text); }
  HRESULT GetHiddenText(wchar_t** text) override { return Read(HiddenText, text); }
};
QOR_EXTENSION(FlagNoteView, "QORZEQFlagNote", QORIZEQFlagNote)

class NoaView : public MemberView, public QORIZEQNoa, public QORIZEQNoaDitto {
public:
  HRESULT SetTypeText(const wchar_t* text) override { return Store(NoaTypeText, text); }
  HRESULT GetTypeText(wchar_t** text) override { return Read(NoaTypeText, text); }
  HRESULT SetRepresentationText(const wchar_t* text) override { return Store(NoaText, text); }
  HRESULT GetRepresentationText(wchar_t** text) override { return Read(NoaText, text); }
  HRESULT SetComments(const wchar_t* text) override { return Store(NoaComments, text); }
  HRESULT GetComments(wchar_t** text) override { return Read(NoaComments, text); }
  HRESULT SetAllowModificationOnInstances(int flag) override { return Store(NoaModifiableOnInstances, flag != 0); }
  HRESULT GetAllowModificationOnInstances(int* flag) override { return Read(NoaModifiableOnInstances, flag); }

  HRESULT SetKind(int kind) override { return kind == TextKind || kind == DittoKind ? Store(NoaKind, kind) : E_FAIL; }
  HRESULT GetKind(int* kind) override { return Read(NoaKind, kind); }
  HRESULT SetDitto(QORBaseUnknown* ditto) override { return Store(NoaDitto, Feature::Of(ditto)); }
  HRESULT GetDitto(QORBaseUnknown** ditto) override { return Give(ditto, Self().Get(NoaDitto)); }
  HRESULT SetAssociative(int flag) override { return Store(NoaAssociative, flag != 0); }
  HRESULT GetAssociative(int* flag) override { return Read(NoaAssociative, flag); }
};
QOR_EXTENSION(NoaView, "QORZEQNoa", QORIZEQNoa, QORIZEQNoaDitto)

class HyperlinksView : public MemberView, public QORIURLLinkable, public QORIKLDURLLink {
public:
  HRESULT SetAlias(const QORUnicodeString& alias) override { return Store(HyperlinkAlias, alias); }
  HRESULT GetAlias(QORUnicodeString* alias) override { return Read(HyperlinkAlias, alias); }
  HRESULT SetAddresses(const Texts& addresses) override { return Store(Hyperlinks, addresses); }
  HRESULT GetAddresses(Texts* addresses) override { return Read(Hyperlinks, addresses); }
};
QOR_EXTENSION(HyperlinksView, "QORZEQFlagNote QORZEQNoa", QORIURLLinkable, QORIKLDURLLink)

class RoughnessView : public MemberView, public QORIZEQRoughness {
public:
  HRESULT GetElementWithLeaders(QORIDrwEltWithLeader** element) override { return Give(element, &Self()); }
};
QOR_EXTENSION(RoughnessView, "QORZEQRoughness", QORIZEQRoughness)

class WeldMark : public FeatureView, public QORIZEQWeld {};
QOR_EXTENSION(WeldMark, "QORZEQWeld", QORIZEQWeld)

}  // namespace host::zeq
