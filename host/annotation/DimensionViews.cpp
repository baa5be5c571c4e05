/*
 * Answers the dimension interfaces for stored features. Each class is tied by QOR_EXTENSION to the
 * name of a stored type, reads through helpers that return an optional or a feature, and writes
 * through Modify or Store. Input is checked before anything is written, and a value that can't be
 * had comes back as E_FAIL. Where only some features of a type qualify, a static Answers looks at
 * the feature itself.
 */
#include "annotation/Annotation.h"
#include "annotation/DimensionLimits.h"
#include "annotation/Dimensions.h"
#include "annotation/GeneralTolerances.h"
#include "annotation/MemberView.h"
#include "annotation/PlaneDemand.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "drafting/DimensionDrawingStore.h"
#include "ttrs/TTRSStore.h"

namespace host::zeq {
namespace {

// A missing support counts as one component, like a support that isn't composite, so the oriented
// types are refused there too.
int ComponentCountOf(const Feature& dimension) {
  const QORITTRS_var support = MainSupportOf(dimension);
  return support && support->IsComposite() ? static_cast<int>(ComponentsOf(support).size()) : 1;
}

}  // namespace

// The interface declares no methods, so the class stays empty: that a dimension answers it is the
// whole message.
class NonSemanticDimensionMark : public FeatureView, public QORIZEQNonSemanticDimension {};
QOR_EXTENSION(NonSemanticDimensionMark, "QORZEQNonSemanticDimension", QORIZEQNonSemanticDimension)

class SemanticDimensionView : public MemberView, public QORIZEQSemanticDimension, public QORIZEQAdvDim {
public:
  // Both tests come before Modify, so a refused type leaves the dimension as it was.
  HRESULT SetDimensionType(QORZEQDimensionType type) override {
    if (!IsDimensionType(type) || (IsOrientedType(type) && ComponentCountOf(Self()) != 2)) return E_FAIL;
    return Modify([&] { SetTypeOfDimension(Self(), type); });
  }
};
QOR_EXTENSION(SemanticDimensionView, "QORZEQSemanticDimension", QORIZEQSemanticDimension, QORIZEQAdvDim)

class DimensionValueView : public MemberView, public QORIZEQDimensionValue, public QORIZEQRegenerate {
public:
  HRESULT GetValue(double* value) override {
    const std::optional<double> measured = ValueOfDimension(Self());
    return measured ? GiveValue(value, *measured) : E_FAIL;
  }
  // NaN and infinity are refused before the modification begins.
  HRESULT SetLimits(double upper, double lower) override {
    return std::isfinite(upper) && std::isfinite(lower) ? Modify([&] { SetLimitsOf(Self(), {upper, lower}); }) : E_FAIL;
  }
  HRESULT GetLimits(double* upper, double* lower) override {
    // The test of lower comes before upper is written, so a null lower leaves upper untouched as
    // well.
    const std::optional<Limits> limits = LimitsInNumbersOf(Self());
    return limits && lower && SUCCEEDED(Answer(upper, limits->upper)) ? Answer(lower, limits->lower) : E_FAIL;
  }
  HRESULT Regenerate() override {
    return Modify([&] {
      // UpdateChanged has to follow the redraw, to bring up to date what that has changed within
      // the same modification.
      RedrawDimension(Self());
      Feature::UpdateChanged();
    });
  }
};
QOR_EXTENSION(DimensionValueView, "QORZEQSemanticDimension", QORIZEQDimensionValue, QORIZEQRegenerate)

class GeneralToleranceView : public MemberView, public QORIZEQGeneralTolerance {
public:
  HRESULT GetClassNames(QORListValQORUnicodeString* names) override {
    return Answer(names,
                  QORListValQORUnicodeString(GeneralToleranceClasses().begin(), GeneralToleranceClasses().end()));
  }
  // The name must equal one of the listed classes, and the block must already be on the dimension;
  // otherwise nothing is stored.
  HRESULT SetClass(const QORUnicodeString& name) override {
    const bool isKnown = std::ranges::count(GeneralToleranceClasses(), name);
    return isKnown && Self().HasBlock(GeneralToleranceBlock) ? Store(GeneralTolerance, name) : E_FAIL;
  }
  // The index is compared as a signed number, so -1 is refused. Of three classes, 0 to 2 go on to
  // SetClass, which still fails without the block.
  HRESULT SetClassIndex(int index) override {
    const Texts& classes = GeneralToleranceClasses();
    return index >= 0 && index < std::ssize(classes) ? SetClass(classes[index]) : E_FAIL;
  }
  HRESULT GetClass(QORUnicodeString* name) override { return Read(GeneralTolerance, name); }
  // Stored without the range test of SetClassIndex, which would refuse -1.
  HRESULT SetDefaultIndex(int index) override { return Store(ProposedGeneralClass, index); }
  HRESULT GetDefaultIndex(int* index) override { return Read(ProposedGeneralClass, index); }
  HRESULT GetToleranceText(QORUnicodeString* text) override {
    // The drawing is needed to write the number as it is shown there, so this relies on a
    // dimension with a deviation having one.
    const std::optional<double> deviation = GeneralDeviationOf(Self());
    return deviation ? GiveValue(text, "±" + ShownDeviationOf(*Self().Get(Drawing), *deviation)) : E_FAIL;
  }
};
QOR_EXTENSION(GeneralToleranceView, "QORZEQDimension", QORIZEQGeneralTolerance)

class TabulatedLimitsView : public MemberView, public QORIZEQTabulatedLimits {
public:
  HRESULT GetTabulatedLimits(double* upper, double* lower) override {
    const std::optional<Limits> limits = TabulatedLimitsOf(Self());
    return limits && lower && SUCCEEDED(Answer(upper, limits->upper)) ? Answer(lower, limits->lower) : E_FAIL;
  }
  // Without the qualifier the name would find this method, which takes no argument, and not the
  // function.
  bool IsOnFeatureOfSize() override { return zeq::IsOnFeatureOfSize(Self()); }
};
QOR_EXTENSION(TabulatedLimitsView, "QORZEQDimension", QORIZEQTabulatedLimits)

class BasedTTRSView : public MemberView, public QORIZEQBasedTTRS {
public:
  static bool Answers(QORBaseUnknown* object) { return IsOriented(*Feature::Of(object)); }

  HRESULT SetBasedTTRS(QORITTRS* ttrs) override {
    Feature* chosen = Feature::Of(ttrs);
    // The main support is dereferenced only once BasedSupportOf has given a result. The chosen one
    // must be the very feature in the list of components, not one with equal geometry.
    const bool isOwn =
        BasedSupportOf(Self()) && std::ranges::count(MainSupportOf(Self())->Items(TTRSComponents), chosen);
    return isOwn ? Store(BasedTTRS, chosen) : E_FAIL;
  }
  HRESULT GetBasedTTRS(QORITTRS** ttrs) override { return Give(ttrs, BasedSupportOf(Self())); }
};
QOR_EXTENSION(BasedTTRSView, "QORZEQSemanticDimension", QORIZEQBasedTTRS)

class CompositeDimensionView : public MemberView, public QORIZEQCompositeDimension {
public:
  // The part that is measured differs from the whole support when one member stands for the
  // others. A dimension whose part is its whole support doesn't answer, even if that support has
  // several components.
  static bool Answers(QORBaseUnknown* object) {
    const Feature& dimension = *Feature::Of(object);
    return DimensionedPartOf(dimension) != MainSupportOf(dimension);
  }
};
QOR_EXTENSION(CompositeDimensionView, "QORZEQAnyDimension", QORIZEQCompositeDimension)

}  // namespace host::zeq
