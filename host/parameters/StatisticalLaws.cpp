/*
 * Keeps the numbers and texts of a statistical law under their names, and computes its mean and
 * standard deviation when asked. Names and values stand in two lists matched by place, one pair
 * for numbers and one for texts; Put writes them and Fetch reads them. Moments picks the formula
 * by the type that CreateLaw stored. NaN carries a missing or impossible number through the
 * formulas, and GiveDefined turns it into a failure.
 */
#include "parameters/StatisticalLaws.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "component/Registration.h"
#include "model/Document.h"
#include "parameters/LawStore.h"

namespace host {

const LateType StatLawType{
    {.name = "QORStatLaw", .keys = {&law::Code, &law::NumberNames, &law::Numbers, &law::TextNames, &law::TextValues}}};

class StatLawView : public FeatureView, public QORIStatLawParam, public QORIStatValues {
public:
  HRESULT GetLawType(int* type) override { return IsNull() ? E_FAIL : GiveValue(type, Self().Get(law::Code)); }

  HRESULT SetParameter(const QORUnicodeString& name, double number) override {
    return Put(law::NumberNames, law::Numbers, name, number);
  }
  HRESULT SetParameter(const QORUnicodeString& name, const QORUnicodeString& text) override {
    return Put(law::TextNames, law::TextValues, name, text);
  }
  HRESULT GetParameter(const QORUnicodeString& name, double* number) override {
    return Fetch(law::NumberNames, law::Numbers, name, number);
  }
  HRESULT GetParameter(const QORUnicodeString& name, QORUnicodeString* text) override {
    return Fetch(law::TextNames, law::TextValues, name, text);
  }

  HRESULT GetMean(double* mean) override { return GiveDefined(mean, Moments().mean); }
  HRESULT GetStandardDeviation(double* deviation) override { return GiveDefined(deviation, Moments().deviation); }

private:
  // Whatever is computed from it is undefined too.
  static constexpr double Undefined = std::numeric_limits<double>::quiet_NaN();
  struct Statistics {
    double mean = Undefined, deviation = Undefined;
  };

  // NaN and infinity both fail, and `out` is then left unwritten.
  static HRESULT GiveDefined(double* out, double value) {
    return std::isfinite(value) ? GiveValue(out, value) : E_FAIL;
  }

  // A normal law that has only its Mean still gives that mean, while its deviation fails. A type
  // without a formula, such as QORStatLawSample, fails for both.
  Statistics Moments() {
    switch (Self().Get(law::Code)) {
      case QORStatLawNormal: return {Number("Mean"), std::abs(Number("StandardDeviation"))};
      case QORStatLawConstant: return {Number("Constant"), 0};
      case QORStatLawPearson: return WithVariance(Number("Nu"), 2 * Number("Nu"));
      case QORStatLawPoisson: return WithVariance(Number("Lambda"), Number("Lambda"));
      case QORStatLawUniform: return Uniform(Number("MinLimit"), Number("MaxLimit"));
      case QORStatLawSnedecor: return Snedecor(Number("DOF_m"), Number("DOF_n"));
      default: return {};
    }
  }
  // NaN fails the comparison just as a negative variance does, so neither reaches the root. A
  // Pearson law with Nu 8 has the variance 16 and the deviation 4.
  static Statistics WithVariance(double mean, double variance) {
    return {mean, variance >= 0 ? std::sqrt(variance) : Undefined};
  }
  static Statistics Uniform(double a, double b) { return {(a + b) / 2, std::abs(b - a) / std::sqrt(12.0)}; }
  // With n = 3 the mean is 3 but the deviation is undefined. With m = 5 and n = 10 they are 1.25
  // and about 1.16.
  static Statistics Snedecor(double m, double n) {
    const double mean = n > 2 ? n / (n - 2) : Undefined;
    return WithVariance(mean, m >= 1 && n > 4 ? 2 * mean * mean * (m + n - 2) / (m * (n - 4)) : Undefined);
  }

  // Fetch writes nothing when it fails, so a missing name leaves Undefined in place and the result
  // needs no test.
  double Number(const char* name) {
    double number = Undefined;
    GetParameter(name, &number);
    return number;
  }

  static std::size_t PlaceOf(const QORUnicodeString& name, const Texts& names) {
    return std::ranges::find(names, name) - names.begin();
  }

  template <class T>
  HRESULT Put(const Attribute<Texts>& nameKey, const Attribute<std::vector<T>>& valueKey, const QORUnicodeString& name,
              const T& value) {
    Texts names = Self().Get(nameKey);
    std::vector<T> values = Self().Get(valueKey);
    const std::size_t place = PlaceOf(name, names);
    if (place == names.size()) names.push_back(name);
    values.resize(names.size());
    values[place] = value;
    // Names go first, so that the values are never the longer list: Fetch tests a place against
    // the values alone, and an absent name has the place names.size().
    Self().Set(nameKey, names);
    Self().Set(valueKey, values);
    return OkIf(!IsNull());
  }

  template <class T>
  HRESULT Fetch(const Attribute<Texts>& nameKey, const Attribute<std::vector<T>>& valueKey,
                const QORUnicodeString& name, T* value) {
    const std::vector<T> values = Self().Get(valueKey);
    const std::size_t place = PlaceOf(name, Self().Get(nameKey));
    return place < values.size() ? GiveValue(value, values[place]) : E_FAIL;
  }
};
QOR_EXTENSION(StatLawView, "QORStatLaw", QORIStatLawParam, QORIStatValues)

class StatLawFactoryView : public QORIStatLawFactory {
public:
  HRESULT CreateLaw(const QORUnicodeString& name, int type, QORIStatLawParam** law) override {
    QORDocument* document = QORDocument::Of(this);
    // All tests come before the feature is made, so a refused call leaves none behind. A type
    // without a name, such as 13, must be refused before the comparison, which would otherwise get
    // a null pointer.
    if (!law || !document || !NameOfLaw(type) || name != NameOfLaw(type)) return E_FAIL;
    Feature& made = Feature::Create(*document, StatLawType);
    made.Set(OwnName, name);
    made.Set(law::Code, type);
    return Give(law, &made);
  }

private:
  static const char* NameOfLaw(int type) {
    switch (type) {
      case QORStatLawNormal: return "SDNormal";
      case QORStatLawConstant: return "SDConstant";
      case QORStatLawPearson: return "Pearson";
      case QORStatLawUniform: return "Uniform";
      case QORStatLawSnedecor: return "Snedecor";
      case QORStatLawSample: return "SDSampleMV";
      case QORStatLawPoisson: return "Poisson";
      default: return nullptr;
    }
  }
};
QOR_EXTENSION(StatLawFactoryView, "QORContainer", QORIStatLawFactory)

}  // namespace host
