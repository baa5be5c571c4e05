// The interfaces of a dimension's drawing. Its components are small objects that hold nothing but the feature.

#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLook.h"
#include "model/Archive.h"

namespace host {
namespace {

constexpr int SectorCount = 8;

const LateType DualValueType{{.name = "QORDrawingDualValue"}};
constexpr Attribute<int> Choices[] = {{"FirstChoice", 2}, {"SecondChoice", 1}};
constexpr Attribute<double> Slant{"Slant"};
const UndeclaredKeys archivedDisplay{&Choices[0], &Choices[1], &Slant};

// The numbered settings of one component lie in one attribute, the integers first.
struct Numbered {
  Attribute<Reals> key;
  int integers;
  int doubles;
  const Numbered* subComponent = nullptr;
  double preset = 0;
};
constexpr Numbered OfDimension{Attribute<Reals>("Settings"), 1, 0, nullptr, -1};
constexpr Numbered BelowValue{Attribute<Reals>("ValueSubSettings"), 3, 2};
constexpr Numbered OfValue{Attribute<Reals>("ValueSettings"), 3, 1, &BelowValue};
constexpr Numbered OfMeasuring{Attribute<Reals>("MeasuringSettings"), 13, 4};
constexpr Numbered OfFunnel{Attribute<Reals>("FunnelSettings"), 2, 3};
constexpr Numbered OfExtensionLines{Attribute<Reals>("ExtensionLineSettings"), 4, 1, &OfFunnel};
constexpr Numbered BelowFrame{Attribute<Reals>("FrameSubSettings"), 2, 0};
constexpr Numbered OfFrame{Attribute<Reals>("FrameSettings"), 4, 0, &BelowFrame};

class Component {
public:
  explicit Component(Feature& feature) : feature_(&feature) {}

protected:
  Feature& Self() const { return *feature_; }
  template <class T>
  HRESULT Read(const Attribute<T>& key, T* value) const {
    return GiveValue(value, Self().Get(key));
  }
  template <class T>
  HRESULT Write(const Attribute<T>& key, const T& value) const {
    Self().Set(key, value);
    return OkIf(!Self().IsNull());
  }

private:
  QORHandle<Feature> feature_;
};

template <class Interface = QORIDrwDimSettings>
class Settings : public Interface, protected Component {
public:
  Settings(Feature& feature, const Numbered& numbered) : Component(feature), numbered_(numbered) {}

  HRESULT GetInteger(int n, int* value) override {
    return HasInteger(n) ? GiveValue(value, static_cast<int>(Numbers()[n - 1])) : E_FAIL;
  }
  HRESULT SetInteger(int n, int value) override { return HasInteger(n) ? WriteNumber(n, value) : E_FAIL; }
  HRESULT GetDouble(int n, double* value) override {
    return HasDouble(n) ? GiveValue(value, Numbers()[numbered_.integers + n - 1]) : E_FAIL;
  }
  HRESULT SetDouble(int n, double value) override {
    return HasDouble(n) ? WriteNumber(numbered_.integers + n, value) : E_FAIL;
  }
  HRESULT GetSubComponent(QORIDrwDimSettings** part) override {
    return Give(part, numbered_.subComponent ? QORNew<Settings<>>(Self(), *numbered_.subComponent) : nullptr);
  }

private:
  bool HasInteger(int n) const { return n >= 1 && n <= numbered_.integers; }
  bool HasDouble(int n) const { return n >= 1 && n <= numbered_.doubles; }
  Reals Numbers() const {
    Reals numbers = Self().Get(numbered_.key);
    numbers.resize(numbered_.integers + numbered_.doubles, numbered_.preset);
    return numbers;
  }
  HRESULT WriteNumber(int n, double value) {
    Reals numbers = Numbers();
    return std::exchange(numbers[n - 1], value) == value ? S_OK : Write(numbered_.key, numbers);
  }

  const Numbered& numbered_;
};

bool IsOf(Measure measure, QORBaseUnknown* object) {
  const Feature* dimension = Feature::Of(object, DimensionDrawingType);
  return dimension && MeasureOf(*dimension) == measure;
}

}  // namespace

class DimensionFormat : public QORIDrwDimFormat, Component {
public:
  using Component::Component;
  HRESULT GetName(QORUnicodeString* name) override { return Read(dim::FormatName, name); }
  HRESULT SetName(const QORUnicodeString& name) override { return Write(dim::FormatName, name); }
  HRESULT GetPrecision(double* precision) override { return Read(dim::Precision, precision); }
  HRESULT SetPrecision(double precision) override { return precision > 0 ? Write(dim::Precision, precision) : E_FAIL; }
  HRESULT GetDisplayIndex(int* index) override { return Read(dim::DisplayIndex, index); }
  HRESULT SetDisplayIndex(int index) override { return Write(dim::DisplayIndex, index); }
};

class DimensionTexts : public QORIDrwDimTexts, Component {
public:
  using Component::Component;
  HRESULT GetTextPair(QORUnicodeString* before, QORUnicodeString* after) override {
    return SUCCEEDED(Read(dim::SymbolBefore, before)) ? Read(dim::SymbolAfter, after) : E_FAIL;
  }
  HRESULT SetTextPair(const QORUnicodeString& before, const QORUnicodeString& after) override {
    Write(dim::SymbolBefore, before);
    return Write(dim::SymbolAfter, after);
  }
  HRESULT GetAssociatedTexts(Associated* texts) override {
    return GiveValue(texts, Associated{Self().Get(dim::TextBefore), Self().Get(dim::TextAfter),
                                       Self().Get(dim::TextAbove), Self().Get(dim::TextBelow)});
  }
  HRESULT SetAssociatedTexts(const Associated& texts) override {
    Write(dim::TextBefore, texts[0]);
    Write(dim::TextAfter, texts[1]);
    Write(dim::TextAbove, texts[2]);
    return Write(dim::TextBelow, texts[3]);
  }
  HRESULT GetFrame(QORIDrwDimSettings** frame) override { return Give(frame, QORNew<Settings<>>(Self(), OfFrame)); }
};

class DimensionTolerance : public QORIDrwDimTolerance, public QORIDrwDimToleranceAlphaNum, Component {
public:
  using Component::Component;
  static bool Answers(QORBaseUnknown* object) {
    return dynamic_cast<DimensionTolerance&>(*object).TypeByName() == Alphanumeric;
  }

  HRESULT GetName(QORUnicodeString* name) override { return Read(dim::ToleranceName, name); }
  HRESULT SetName(const QORUnicodeString& name) override { return Write(dim::ToleranceName, name); }
  HRESULT GetValues(double* upper, double* lower) override {
    return SUCCEEDED(Read(dim::UpperTolerance, upper)) ? Read(dim::LowerTolerance, lower) : E_FAIL;
  }
  HRESULT SetValues(double upper, double lower) override {
    Write(dim::UpperTolerance, upper);
    return Write(dim::LowerTolerance, lower);
  }
  HRESULT GetTexts(QORUnicodeString* first, QORUnicodeString* second) override {
    return SUCCEEDED(Read(dim::ToleranceText, first)) ? Read(dim::SecondToleranceText, second) : E_FAIL;
  }
  HRESULT SetTexts(const QORUnicodeString& first, const QORUnicodeString& second) override {
    Write(dim::ToleranceText, first);
    return Write(dim::SecondToleranceText, second);
  }

private:
  Type TypeByName() const {
    const QORUnicodeString name = Self().Get(dim::ToleranceName);
    return name.IsEmpty() ? None : name == QORUnicodeString(AlphanumericName) ? Alphanumeric : Numerical;
  }
};
QOR_CLASS(DimensionTolerance, QORBaseUnknown, QORIDrwDimToleranceAlphaNum)

class DimensionValueComponent : public QORIDrwDimValueComponent, Component {
public:
  using Component::Component;
  HRESULT GetFormat(QORIDrwDimFormat** format) override { return Give(format, QORNew<DimensionFormat>(Self())); }
  HRESULT GetTexts(QORIDrwDimTexts** texts) override { return Give(texts, QORNew<DimensionTexts>(Self())); }
  HRESULT GetTolerance(QORIDrwDimTolerance** tolerance) override {
    return Give(tolerance, QORNew<DimensionTolerance>(Self()));
  }
};

class DimensionValue : public Settings<QORIDrwDimValue> {
public:
  explicit DimensionValue(Feature& dimension) : Settings(dimension, OfValue) {}
  HRESULT GetMeasuredValue(double* value) override {
    return Self().IsNull() ? E_FAIL : GiveValue(value, MeasuredValueOf(Self()));
  }
  HRESULT GetMainValue(QORIDrwDimValueComponent** part) override {
    return Give(part, QORNew<DimensionValueComponent>(Self()));
  }
  HRESULT GetDualValue(QORIDrwDimValueComponent** part) override {
    Feature* dual = Self().Get(dim::DualValue);
    return Give(part, dual ? QORNew<DimensionValueComponent>(*dual) : nullptr);
  }
  HRESULT CreateDualValue(QORIDrwDimValueComponent** part) override {
    if (!Self().IsNull() && !Self().Get(dim::DualValue))
      Self().Set(dim::DualValue, &Feature::Create(*Self().Document(), DualValueType));
    return GetDualValue(part);
  }
  HRESULT GetOffset(QORMathVector2D* offset) override { return Read(dim::ValueOffset, offset); }
  HRESULT SetOffset(const QORMathVector2D& offset) override { return Write(dim::ValueOffset, offset); }
};

class DimensionMeasuring : public Settings<QORIDrwDimMeasuring> {
public:
  explicit DimensionMeasuring(Feature& dimension) : Settings(dimension, OfMeasuring) {}
  HRESULT GetMeasuringMode(QORDrwDimMeasuringMode* mode, QORMathVector2D* direction) override {
    Read(dim::Direction, direction);
    return Read(dim::Mode, mode);
  }
  HRESULT SetMeasuringMode(QORDrwDimMeasuringMode mode, const QORMathVector2D* direction) override {
    if (mode < QORDrwDimModeNone || mode > QORDrwDimTrueDimension) return E_FAIL;
    if (direction) Write(dim::Direction, direction->Normalized());
    return Write(dim::Mode, mode);
  }
};

class DimensionExtensionLines : public Settings<QORIDrwDimExtensionLines>, public QORIDrwDimExtensionLineLinear {
public:
  explicit DimensionExtensionLines(Feature& dimension) : Settings(dimension, OfExtensionLines) {}
  static bool Answers(QORBaseUnknown* object) {
    const Measure measure = MeasureOf(dynamic_cast<DimensionExtensionLines&>(*object).Self());
    return measure != Measure::Angle && measure != Measure::Chamfer;
  }

  HRESULT GetSubComponent(QORIDrwDimSettings** part) override {
    return Self().Get(dim::FunnelCount) ? Settings::GetSubComponent(part) : Give(part, nullptr);
  }
  HRESULT GetCount(int* count) override { return Read(dim::FunnelCount, count); }
  HRESULT SetCount(int count) override { return Write(dim::FunnelCount, count); }
  HRESULT GetOptionalState(int* set) override { return GiveValue(set, !Self().Get(dim::Cumulated)); }
  HRESULT GetOptionalValue(double* value) override { return Read(Slant, value); }
  HRESULT SetOptionalValue(double value) override { return Write(Slant, value); }
};
QOR_CLASS(DimensionExtensionLines, QORBaseUnknown, QORIDrwDimExtensionLineLinear)

class DimensionDrawingView : public FeatureView,
                             public QORIDrwDimDimension,
                             public QORIDrwDimElements,
                             public QORIDrwDimLine {
public:
  HRESULT GetDimType(QORDrwDimType* type) override { return GiveValue(type, Self().Get(dim::Type)); }
  bool IsDiameterDim() override { return MeasureOf(Self()) == Measure::Diameter; }
  bool IsRadiusDim() override { return MeasureOf(Self()) == Measure::Radius; }

  HRESULT GetElementDefinition(QORIDrwDimElements** definition) override { return Give(definition, this); }
  HRESULT GetValue(QORIDrwDimValue** value) override { return Give(value, QORNew<DimensionValue>(Self())); }
  HRESULT GetMeasuringComponent(QORIDrwDimMeasuring** measuring) override {
    return Give(measuring, QORNew<DimensionMeasuring>(Self()));
  }
  HRESULT GetDimensionLine(QORIDrwDimLine** line) override { return Give(line, this); }
  HRESULT GetExtensionLines(QORIDrwDimExtensionLines** lines) override {
    return Give(lines, HasExtensionLines(Self()) ? QORNew<DimensionExtensionLines>(Self()) : nullptr);
  }
  HRESULT GetSettings(QORIDrwDimSettings** settings) override {
    return Give(settings, QORNew<Settings<>>(Self(), OfDimension));
  }

  HRESULT GetAngleSector(int* sector) override { return GiveValue(sector, Self().Get(dim::Sector)); }
  HRESULT SetAngleSector(int sector) override {
    if (sector < -1 || sector >= SectorCount) return E_FAIL;
    if (sector >= 0) Self().Set(dim::Sector, sector);
    return S_OK;
  }
  HRESULT GetExistingState(int* state) override { return GiveValue(state, Self().Get(dim::ExistingState)); }
  HRESULT AcceptsChoice(int n, int* accepts) override { return GiveValue(accepts, HasChoice(n)); }
  HRESULT GetChoice(int n, int* choice) override {
    return HasChoice(n) ? GiveValue(choice, Self().Get(Choices[n - 1])) : E_FAIL;
  }
  HRESULT SetChoice(int n, int choice) override {
    if (HasChoice(n)) Self().Set(Choices[n - 1], choice);
    return OkIf(HasChoice(n));
  }
  HRESULT GetConstantOffset(int* mode) override { return GiveValue(mode, Self().Get(dim::ConstantOffset)); }
  HRESULT SetConstantOffset(int mode) override {
    Self().Set(dim::ConstantOffset, mode);
    return S_OK;
  }

  HRESULT GetElements(QORListValQORBaseUnknown_var* elements) override {
    QORListValQORBaseUnknown_var found;
    for (Feature* end : EndsOf(Self())) found.Append(end->Get(dimend::Drawn) ? end->Get(dimend::Drawn) : end);
    return GiveValue(elements, found);
  }
  HRESULT GetPoints(QORMathPoint2D points[3]) override {
    if (points) std::ranges::copy(DimensionLineOf(Self()), points);
    return OkIf(points);
  }

private:
  // The second choice says on which side of its centre a radius or diameter is drawn.
  bool HasChoice(int n) { return n == 1 || (n == 2 && (IsDiameterDim() || IsRadiusDim())); }
};
QOR_EXTENSION(DimensionDrawingView, "QORDrawingDimension", QORIDrwDimDimension)

class ChamferDimensionView : public FeatureView, public QORIDftDimChamfer {
public:
  static bool Answers(QORBaseUnknown* object) { return IsOf(Measure::Chamfer, object); }

  HRESULT GetValueForm(QORDrwDimChfValueForm* form) override { return GiveValue(form, Self().Get(dim::ChamferForm)); }
  HRESULT SetValueForm(QORDrwDimChfValueForm form) override {
    Self().Set(dim::ChamferForm, form);
    return S_OK;
  }
  HRESULT GetRepType(QORDrwDimChfRepType* type) override { return GiveValue(type, Self().Get(dim::ChamferRep)); }
  HRESULT SetRepType(QORDrwDimChfRepType type) override {
    Self().Set(dim::ChamferRep, type);
    return S_OK;
  }
};
QOR_EXTENSION(ChamferDimensionView, "QORDrawingDimension", QORIDftDimChamfer)

class CumulatedDimensionView : public FeatureView, public QORIDftDimCumulate {
public:
  HRESULT GetState() override { return OkIf(Self().Get(dim::Cumulated)); }
};
QOR_EXTENSION(CumulatedDimensionView, "QORDrawingDimension", QORIDftDimCumulate)

}  // namespace host
