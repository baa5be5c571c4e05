/*
 * Answers the interfaces of features and containers by passing the calls on to Feature and
 * QORDocument. The views hold no data of their own: those on a feature reach it through Self(),
 * and the container's view finds its document through QORDocument::Of. Writes are therefore
 * recorded, or ignored on a deleted feature, just as Feature does it. Attribute keys come in from
 * callers, so AttributeView tests a key against the feature before it casts or uses it.
 */
#include <map>
#include <memory>

#include "component/Log.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "model/Archive.h"
#include "model/Document.h"
#include "model/Feature.h"
#include "model/FeatureInterfaces.h"

namespace host {
namespace {}  // namespace

class SpecObjectView : public FeatureView, public QORISpecObject, public LifeCycleObject, public QORILinkableObject {
public:
  // Detach hands the temporary's reference over to the caller.
  QORISpecObject* GetFather() override { return QORISpecObject_var(Self().Father()).Detach(); }
  QORDocument* GetDocument() override { return QORDocument::Of(this); }
  QORBaseUnknown_var GetFeatContainer() override { return GetDocument() ? GetDocument()->Container() : nullptr; }
  HRESULT remove(int) override {
    Self().Remove();
    return S_OK;
  }

  void SetUpToDate(int state) override { Self().SetUpToDate(state != 0); }
  HRESULT Update(const QORIDomain_var&) override {
    Self().Update();
    return OkIf(!IsNull());
  }
  // The mark alone places nothing anew; UpdateChanged does the work, and for other changed
  // features too.
  void Refresh() override {
    Self().SetUpToDate(false);
    Feature::UpdateChanged();
  }

  // Without the test a deleted feature would still answer with its type and number, on which
  // Feature::Name falls back.
  QORUnicodeString GetName() override { return IsNull() ? QORUnicodeString() : Self().Name(); }
  QORUnicodeString GetDisplayName() override { return IsNull() ? QORUnicodeString() : Self().DisplayName(); }
  void SetDisplayName(const QORUnicodeString& name) override { Self().Set(Alias, name); }
};
QOR_EXTENSION(SpecObjectView, "QORFeature", QORISpecObject, LifeCycleObject, QORILinkableObject)

class AliasView : public FeatureView, public QORIAlias {
public:
  QORUnicodeString GetAlias() override { return Self().Get(Alias); }
  void SetAlias(const QORUnicodeString& name) override { Self().Set(Alias, name); }
};
QOR_EXTENSION(AliasView, "QORFeature", QORIAlias)

class PropertyView : public FeatureView, public QORIProperty {
public:
  int HasProperty(const char* name) override { return Self().Find(PropertyKey(name)) != nullptr; }

  HRESULT GetProperty(CORBAAny& value, const char* name) override {
    const Reals stored = Self().Get(PropertyKey(name));
    // A property is stored as sort and number: an int 5 is {1, 5.0}, and 1 picks the int here, so
    // the order has to be that of CORBAAny. The negated test below also refuses a NaN as the sort.
    const CORBAAny sorts[] = {short{}, int{}, unsigned{}, double{}};
    if (stored.size() < 2 || !(stored[0] >= 0 && stored[0] < std::size(sorts))) return E_FAIL;
    value = sorts[static_cast<int>(stored[0])];
    std::visit([&]<class Number>(Number& number) { number = static_cast<Number>(stored[1]); }, value);
    // Further numbers are not read; S_FALSE tells the caller that there are some.
    return stored.size() > 2 ? S_FALSE : S_OK;
  }

  HRESULT SetProperty(const char* name, const CORBAAny& value) override {
    const double number = std::visit([](auto each) { return static_cast<double>(each); }, value);
    Self().Set(PropertyKey(name), {static_cast<double>(value.index()), number});
    return OkIf(!IsNull());
  }
};
QOR_EXTENSION(PropertyView, "QORFeature", QORIProperty)

class AttributeView : public FeatureView, public QORISpecAttrAccess {
public:
  QORISpecAttrKey* GetAttributeKey(const QORUnicodeString& name) override {
    const std::string sought = name.Utf8();
    const Key* key = Self().FindKey(sought);
    // A name that some other type declares gives null quietly; one that none declares is logged.
    if (!key && !LateType::IsAttributeOfAny(sought))
      Log::Write(Log::Level::Error, Concat("nothing has an attribute ", sought));
    return key;
  }
  // Another type may have a key of the same name, so the address has to match too. The operations
  // that take a key go through this test, which is what makes their casts valid.
  int TestAttribute(QORISpecAttrKey* key) override { return key && !IsNull() && Self().FindKey(key->name) == key; }

  unsigned char GetBoolean(QORISpecAttrKey* key) override { return GetInteger(key) != 0; }
  void SetBoolean(QORISpecAttrKey* key, unsigned char value) override { SetInteger(key, value != 0); }

  int GetInteger(QORISpecAttrKey* key) override {
    if (!Has(key, Key::Sort::Integer)) return 0;
    const Value* value = Self().Find(*key);
    return value ? std::get<int>(*value) : static_cast<int>(key->preset);
  }
  void SetInteger(QORISpecAttrKey* key, int value) override {
    // The preset is stored as no value, and GetInteger then gives it back from the key.
    if (Has(key, Key::Sort::Integer)) Self().Write(*key, value == key->preset ? Value() : Value(value));
  }

  QORUnicodeString GetString(QORISpecAttrKey* key) override {
    return Has(key, Key::Sort::Text) ? Self().Get(static_cast<const Attribute<QORUnicodeString>&>(*key)) : "";
  }
  void SetString(QORISpecAttrKey* key, const QORUnicodeString& value) override {
    if (Has(key, Key::Sort::Text)) Self().Set(static_cast<const Attribute<QORUnicodeString>&>(*key), value);
  }

  QORISpecObject_var GetSpecObject(QORISpecAttrKey* key, int item) override {
    if (const LinkKey* link = AsLink(key)) return Self().Get(*link);
    // Item 1 is place 0. For a key that is no list the size is 0, so a null from AsList is not
    // dereferenced.
    return item >= 1 && item <= GetListSize(key) ? Self().Items(*AsList(key))[item - 1] : nullptr;
  }

  HRESULT SetSpecObject(QORISpecAttrKey* key, const QORBaseUnknown_var& value, int item) override {
    Feature* target = Feature::Of(value);
    // Something that is no live feature is refused here, else it would pass for null and empty the
    // link.
    if (value && !target) return E_FAIL;
    if (const LinkKey* link = AsLink(key)) {
      Self().Set(*link, target);
      return S_OK;
    }
    if (item < 1 || item > GetListSize(key)) return E_FAIL;
    Features items = Self().Get(*AsList(key));
    items[item - 1] = target;
    // Set records just what differs: with three items and item 2 replaced, one erasure and one
    // insertion.
    Self().Set(*AsList(key), items);
    return S_OK;
  }

  HRESULT AddToList(QORISpecAttrKey* key, const QORBaseUnknown_var& value) override {
    if (!AsList(key) || (value && !Feature::Of(value))) return E_FAIL;
    Self().Append(*AsList(key), Feature::Of(value));
    return S_OK;
  }

  HRESULT Reset(QORISpecAttrKey* key) override {
    if (!TestAttribute(key)) return E_FAIL;
    // A list is emptied item by item so that its items are untied; Write would swap it out and
    // leave their ties behind.
    if (key->IsList())
      Self().Set(*AsList(key), {});
    else
      Self().Write(*key, Value());
    return S_OK;
  }

  int GetListSize(QORISpecAttrKey* key) override {
    return AsList(key) ? static_cast<int>(Self().Items(*AsList(key)).size()) : 0;
  }

  QORListValQORBaseUnknown_var* ListPointingObjects(const IID& iid, const char* attribute) override {
    auto* found = new QORListValQORBaseUnknown_var;
    for (Feature* each : Self().PointedAtBy(attribute))
      if (each->Offers(iid)) found->Append(each);
    return found;
  }
  // Walks the set itself and not a copy, so a test that changed links could break the walk. A
  // feature with two links to this one may be asked twice.
  bool IsPointedAtBy(const std::function<bool(QORBaseUnknown*)>& isWanted, const char* attribute) override {
    return std::ranges::any_of(Self().Pointers(attribute), isWanted, &Feature::Pointer::from);
  }

private:
  bool Has(QORISpecAttrKey* key, Key::Sort sort) { return TestAttribute(key) && key->sort == sort; }
  const LinkKey* AsLink(QORISpecAttrKey* key) {
    return Has(key, Key::Sort::Link) || Has(key, Key::Sort::Part) ? static_cast<const LinkKey*>(key) : nullptr;
  }
  const ListKey* AsList(QORISpecAttrKey* key) {
    return TestAttribute(key) && key->IsList() ? static_cast<const ListKey*>(key) : nullptr;
  }
};
QOR_EXTENSION(AttributeView, "QORFeature", QORISpecAttrAccess)

class DescendantsView : public FeatureView, public QORIDescendants {
public:
  // Goes by the type, so a feature that has no children yet answers too.
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->Type().HasChildren(); }

  void GetAllChildren(const char* interfaceName, QORListValQORISpecObject_var* out) override {
    if (out) Collect(Self(), interfaceName, *out);
  }

private:
  // Depth first, a child before its own: A with A1, then B, gives A, A1, B. The walk also goes on
  // below a child that is not of the wanted kind itself.
  static void Collect(Feature& father, const char* interfaceName, QORListValQORISpecObject_var& out) {
    for (Feature* child : father.Owned()) {
      if (child->IsAKindOf(interfaceName)) out.Append(child);
      Collect(*child, interfaceName, out);
    }
  }
};
QOR_EXTENSION(DescendantsView, "QORFeature", QORIDescendants)

class ContainerView : public QORIContainer {
public:
  int ListMembers(const char* typeName, QORListValQORBaseUnknown_var& out) override {
    const int before = out.Size();
    const LateType* type = LateType::Named(typeName ? typeName : "");
    // A known type needs just the features of its kind; for another name, such as an interface,
    // the whole document is asked. AllFeatures holds deleted ones too, hence the test for null.
    if (QORDocument* document = QORDocument::Of(this))
      for (Feature* feature : type ? document->FeaturesOfKind(*type) : document->AllFeatures())
        if (!feature->IsNull() && feature->IsAKindOf(typeName)) out.Append(feature);
    return out.Size() - before;
  }
};
QOR_EXTENSION(ContainerView, "QORContainer", QORIContainer)

}  // namespace host
