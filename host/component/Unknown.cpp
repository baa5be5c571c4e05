#include "component/Unknown.h"

#include <cstring>
#include <utility>

#include "component/Dictionary.h"
#include "component/Weak.h"

namespace {

long liveObjects = 0;

// An extension whose constructor is running. The first root constructed takes the object.
struct Construction {
  Construction(QORBaseUnknown* object, QORBaseUnknown* read, const std::type_info& type)
      : object(object), read(read), type(type), outer(std::exchange(innermost, this)) {}
  ~Construction() { innermost = outer; }

  static bool IsRunning(QORBaseUnknown* object, const std::type_info& type) {
    for (Construction* each = innermost; each; each = each->outer)
      if (each->object == object && each->type == type) return true;
    return false;
  }

  static inline Construction* innermost = nullptr;
  QORBaseUnknown* object;
  QORBaseUnknown* read;
  const std::type_info& type;
  Construction* outer;
  bool taken = false;
};

// Handles that destructors make and drop must not bring the count to 0 a second time.
constexpr unsigned CountWhileDying = 1u << 30;
constexpr IID FeatureInterface = IID::OfInterface("QORISpecObject");

}  // namespace

struct QORBaseUnknown::Answer {
  const host::DictionaryEntry* entry = nullptr;
  QORBaseUnknown* object = nullptr;
  QORBaseUnknown* read = nullptr;
};

QORBaseUnknown::QORBaseUnknown() {
  ++liveObjects;
  Construction* construction = Construction::innermost;
  if (!construction || std::exchange(construction->taken, true)) return;
  object_ = construction->object;
  data_ = construction->read;
  if (data_ != object_) data_->AddRef();
}

QORBaseUnknown::~QORBaseUnknown() {
  dying_ = true;
  if (object_ == this) host::Extensions::Drop(this);
  if (watched_) host::Watch::End(*this);
  if (data_ != object_) data_->Release();
  --liveObjects;
}

unsigned long QORBaseUnknown::Release() {
  QORBaseUnknown* object = object_;
  if (--object->count_ > 0) return object->count_;
  object->count_ = CountWhileDying;
  object->dying_ = true;
  host::Extensions::Drop(object);
  if (object->watched_) host::Watch::End(*object);
  delete object;
  return 0;
}

QORBaseUnknown::Answer QORBaseUnknown::FindAnswer(const IID& iid) {
  if (null_ && iid != FeatureInterface) return {};
  if (auto* entry = DictionaryType().Find(iid, this)) return {entry, this, this};
  if (QORBaseUnknown* delegate = Delegate()) return {delegate->DictionaryType().Find(iid, delegate), this, delegate};
  if (QORBaseUnknown* principal = Principal())
    return {principal->DictionaryType().Find(iid, principal), principal, principal};
  return {};
}

HRESULT QORBaseUnknown::QueryInterface(const IID& iid, void** out) {
  if (!out) return E_FAIL;
  if (iid == InterfaceId) {
    AddRef();
    return GiveValue(out, object_);
  }
  const Answer answer = object_->FindAnswer(iid);
  *out = answer.entry ? answer.entry->Make(answer.object, answer.read) : nullptr;
  return OkIf(*out);
}

HRESULT QORBaseUnknown::QueryInterface(const char* interfaceName, void** out) {
  return QueryInterface(host::Dictionary::InterfaceNamed(interfaceName), out);
}

bool QORBaseUnknown::Offers(const IID& iid) { return iid == InterfaceId || object_->FindAnswer(iid).entry; }

int QORBaseUnknown::IsEqual(const QORBaseUnknown* other) const {
  return other && (object_ == other->object_ || object_ == other->data_ || data_ == other->object_);
}

host::TypeEntry& QORBaseUnknown::DictionaryType() { return GetMetaObject()->Type(); }

QORMetaClass* QORBaseUnknown::GetMetaObject() { return &host::Dictionary::ClassOf(*this); }

const char* QORBaseUnknown::IsA() { return DictionaryType().Name(); }

int QORBaseUnknown::IsA(const char* className) { return className && std::strcmp(IsA(), className) == 0; }

int QORBaseUnknown::IsAKindOf(const char* name) {
  if (!name) return 0;
  return object_->DictionaryType().IsKindOf(name) || QORSysDynamicCast(this, name) ||
         Offers(host::Dictionary::InterfaceNamed(name));
}

const char* QORBaseUnknown::GetLateType() { return object_->IsA(); }

long QORBaseUnknown::LiveCount() { return liveObjects; }

int QORComCmp(const IUnknown* a, const IUnknown* b) { return a && a->IsEqual(b); }

void* QORSysDynamicCast(QORBaseUnknown* object, const char* className) {
  return QORMetaClass::SafeDownCast(object, host::Dictionary::ClassNamed(className));
}

namespace host {

QORBaseUnknown* Extensions::FindOrMake(QORBaseUnknown* object, QORBaseUnknown* read, const std::type_info& type,
                                       QORBaseUnknown* (*make)()) {
  for (QORBaseUnknown* each = object->next_; each; each = each->next_)
    if (each->data_ == read && typeid(*each) == type) return each;
  if (object->dying_ || Construction::IsRunning(object, type)) return nullptr;

  const Construction construction(object, read, type);
  QORBaseUnknown* made = make();
  made->next_ = std::exchange(object->next_, made);
  return made;
}

void Extensions::Drop(QORBaseUnknown* object) {
  while (object->next_) delete std::exchange(object->next_, object->next_->next_);
}

}  // namespace host
