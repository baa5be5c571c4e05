/*
 * Gives stored parameters their public interfaces: one extension reads and writes a single
 * parameter, one collects the parameters below a feature, and one creates them in a document.
 * Values are written through `WriteReal` and `WriteText`, whose refusal becomes a failed result
 * here. Type and unit objects live in the session, where one type object serves each quantity, so
 * callers can compare types by identity.
 */
#include "parameters/Parameter.h"

#include "component/Registration.h"
#include "component/Session.h"
#include "model/Document.h"
#include "parameters/ParameterStore.h"
#include "parameters/Units.h"

namespace host {
namespace {

class Unit : public QORIParmUnit {
public:
  explicit Unit(std::string_view name) : name_(name) {}
  HRESULT GetName(QORUnicodeString& name) override { return GiveValue(&name, name_); }

private:
  QORUnicodeString name_;
};

class NumericQuantity : public QORIParmQuantity {
public:
  QORVbe::Boolean IsNumeric() override { return QORVbe::True; }
};

class Magnitude : public QORIVbeMagnitude {
public:
  explicit Magnitude(Quantity quantity) : quantity_(quantity) {}

  HRESULT GetQuantity(QORIParmQuantity** quantity) override {
    return Give(quantity, quantity_ == Quantity::Text ? nullptr : QORNew<NumericQuantity>());
  }
  // Lengths follow the unit in force, while angles are always given in degrees.
  HRESULT GetCurrentUnit(QORIParmUnit** unit) override {
    const std::string name(quantity_ == Quantity::Length  ? CurrentLengthUnit().name
                           : quantity_ == Quantity::Angle ? "DEGREE"
                                                          : "");
    return Give(unit, QORParmDictionary::FindUnit(name.c_str()));
  }

private:
  Quantity quantity_;
};

// Units are all made at the start, types only when `TypeOf` is first asked for them. The keys of
// `units` are views, so they depend on the names in the unit tables staying in place.
struct KnownTypes {
  KnownTypes() {
    for (const QORLengthUnit& unit : QORLengthUnits) units[unit.name] = QORNew<Unit>(unit.name);
    for (const QORAngleUnit& unit : QORAngleUnits) units[unit.name] = QORNew<Unit>(unit.name);
  }
  std::map<std::string_view, QORIParmUnit_var> units;
  std::map<Quantity, QORIVbeMagnitude_var> types;
};

// The map keeps the object it makes, so later calls return the same one and the plain pointer
// stays valid as long as the session's map does.
QORIVbeMagnitude* TypeOf(Quantity quantity) {
  QORIVbeMagnitude_var& type = InSession<KnownTypes>().types[quantity];
  if (!type) type = QORNew<Magnitude>(quantity);
  return type;
}

// Copies quantity, number and text when it is made, so later writes to the parameter don't show in
// it.
class Snapshot : public QORIParmValue {
public:
  explicit Snapshot(const Feature& parameter)
      : quantity_(QuantityOf(parameter)), real_(RealOf(&parameter)), text_(TextOf(&parameter)) {}

  HRESULT GetType(QORIParmType** type) override { return Give(type, TypeOf(quantity_)); }
  HRESULT GetReal(double* value) override { return quantity_ == Quantity::Text ? E_FAIL : GiveValue(value, real_); }
  // The snapshot's own quantity picks the way, and the write function then checks the target's. A
  // text doesn't go into a number, nor a number into a text, but between two numeric quantities
  // the bare value goes across.
  bool WriteTo(Feature& parameter) const {
    return quantity_ == Quantity::Text ? WriteText(parameter, text_) : WriteReal(parameter, real_);
  }

private:
  Quantity quantity_;
  double real_;
  QORUnicodeString text_;
};

}  // namespace

class ParameterView : public FeatureView,
                      public QORIVbeParm,
                      public QORIParmRange,
                      public QORIParmEvents,
                      public QORIParmTolerance {
public:
  // `IsNumber` asks for a null object before it reads the quantity, so a deleted parameter fails
  // here as a text does.
  HRESULT GetReal(double* value) override { return IsNumber() ? GiveValue(value, RealOf(&Self())) : E_FAIL; }
  HRESULT SetReal(double value) override { return OkIf(WriteReal(Self(), value)); }
  HRESULT GetText(QORUnicodeString& text) override { return IsText() ? GiveValue(&text, TextOf(&Self())) : E_FAIL; }
  HRESULT SetText(const QORUnicodeString& text) override { return OkIf(WriteText(Self(), text)); }
  HRESULT Show(QORUnicodeString& text) override { return IsNull() ? E_FAIL : GiveValue(&text, ShownValueOf(Self())); }

  HRESULT GetValueInstance(QORIParmValue** value) override {
    return Give(value, IsNull() ? nullptr : QORNew<Snapshot>(Self()));
  }
  HRESULT SetValue(QORIParmValue* value) override {
    // Only values that `GetValueInstance` handed out can be written back; null or another
    // implementation of the interface fails the cast.
    const auto* snapshot = dynamic_cast<Snapshot*>(value);
    return OkIf(snapshot && snapshot->WriteTo(Self()));
  }

  HRESULT GetName(QORIParmPublisher* root, QORUnicodeString& name) override {
    if (IsNull()) return E_FAIL;
    name = Self().DisplayName();
    // Climbs from the parameter and puts each owner's name in front, stopping before the root,
    // whose own name is left out. For "diameter" in "Bore" below the root this gives
    // "Bore\diameter". If the root is no owner of the parameter, the names of all owners come
    // first.
    for (Feature* owner = Self().Father(); root && owner && !owner->IsEqual(root); owner = owner->Father())
      name = owner->DisplayName() + "\\" + name;
    return S_OK;
  }

  // The view is its own range object, so limits set through it go straight to the parameter.
  HRESULT GetRange(QORIParmRange** range) override { return Give(range, IsNumber() ? this : nullptr); }
  HRESULT SetRange(double low, QORVbe::Boolean lowIncluded, double high, QORVbe::Boolean highIncluded) override {
    // Written as a negation so that NaN is refused too, as every comparison with it is false.
    // Equal limits pass.
    if (!IsNumber() || !(low <= high)) return E_FAIL;
    Self().Set(ParameterLow, low);
    Self().Set(ParameterLowIncluded, lowIncluded);
    Self().Set(ParameterHigh, high);
    Self().Set(ParameterHighIncluded, highIncluded);
    return S_OK;
  }
  HRESULT SetStep(double step) override {
    Self().Set(ParameterStep, step);
    return OkIf(!IsNull());
  }
  HRESULT GetStep(double* step) override { return GiveValue(step, Self().Get(ParameterStep)); }

  // With 0 nothing is published, yet the call succeeds on a living parameter.
  HRESULT SendEvent(unsigned char on) override {
    QORParmValueChange change;
    if (on && !IsNull()) QORPublish(Self(), ValueChange, &change);
    return OkIf(!IsNull());
  }
  HRESULT RemoveCallback(int identifier) override {
    QORCallbackManager().RemoveCallback(identifier);
    return S_OK;
  }

  // Asks whether the attribute is there, whatever its value.
  int HasTolerance() override { return Self().Find(ParameterTolerance) != nullptr; }

private:
  bool IsText() { return QuantityOf(Self()) == Quantity::Text; }
  bool IsNumber() { return !IsNull() && !IsText(); }
};
QOR_EXTENSION(ParameterView, "QORVbeParm", QORIVbeParm, QORIParmRange, QORIParmEvents, QORIParmTolerance)

class ParameterPublisherView : public FeatureView, public QORIParmPublisher {
public:
  HRESULT GetParameters(QORIParmType* type, QORListValQORBaseUnknown_var& parameters) override {
    Collect(Self(), parameters, [&](Feature& each) {
      // Identity is enough here because `TypeOf` yields the same object for equal quantities.
      return each.Is(ParameterType) && (!type || type->IsEqual(TypeOf(QuantityOf(each))));
    });
    return OkIf(!IsNull());
  }

private:
  // Goes depth first, each feature before what it owns. It also descends into features that don't
  // fit, so parameters of nested features are found.
  static void Collect(Feature& owner, QORListValQORBaseUnknown_var& out, const std::function<bool(Feature&)>& fits) {
    for (Feature* owned : owner.Owned()) {
      if (fits(*owned)) out.Append(owned);
      Collect(*owned, out, fits);
    }
  }
};
QOR_EXTENSION(ParameterPublisherView, "QORFeature", QORIParmPublisher)

class ParameterFactoryView : public QORIVbeParmFactory {
public:
  HRESULT CreateLength(const QORUnicodeString& name, double metres, QORIVbeParm** parameter) override {
    return CreateNumber(Quantity::Length, name, metres, parameter);
  }
  HRESULT CreateAngle(const QORUnicodeString& name, double radians, QORIVbeParm** parameter) override {
    return CreateNumber(Quantity::Angle, name, radians, parameter);
  }
  HRESULT CreateString(const QORUnicodeString& name, const QORUnicodeString& text, QORIVbeParm** parameter) override {
    return SUCCEEDED(Create(Quantity::Text, name, parameter)) ? (*parameter)->SetText(text) : E_FAIL;
  }

private:
  // Fails on a null `parameter`, so the callers may dereference it after success.
  HRESULT Create(Quantity quantity, const QORUnicodeString& name, QORIVbeParm** parameter) {
    QORDocument* document = QORDocument::Of(this);
    return document && parameter ? Give(parameter, &CreateParameter(*document, quantity, name)) : E_FAIL;
  }
  HRESULT CreateNumber(Quantity quantity, const QORUnicodeString& name, double value, QORIVbeParm** parameter) {
    // Checked before anything is created, so a value that can't be stored leaves no parameter
    // behind.
    if (!std::isfinite(value)) return E_INVALIDARG;
    return SUCCEEDED(Create(quantity, name, parameter)) ? (*parameter)->SetReal(value) : E_FAIL;
  }
};
QOR_EXTENSION(ParameterFactoryView, "QORContainer", QORIVbeParmFactory)

}  // namespace host

QORIVbeMagnitude* QORParmDictionary::LengthType() { return host::TypeOf(host::Quantity::Length); }

QORIVbeMagnitude* QORParmDictionary::AngleType() { return host::TypeOf(host::Quantity::Angle); }

QORIParmUnit* QORParmDictionary::FindUnit(const char* name) {
  const auto& units = host::InSession<host::KnownTypes>().units;
  // A null pointer can't be turned into a `string_view` key, so it is replaced first.
  const auto found = units.find(name ? name : "");
  return found == units.end() ? nullptr : found->second.Get();
}

QOR_CLASS(QORParmValueChange, QORNotification)
