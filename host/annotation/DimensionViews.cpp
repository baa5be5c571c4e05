#include "annotation/DimensionLimits.h"
#include "annotation/Dimensions.h"
#include "annotation/MemberView.h"
#include "component/Registration.h"
#include "ttrs/TTRS.h"

namespace host::zeq {
namespace {

int ComponentCountOf(const Feature& dimension) {
  const QORITTRS_var support = MainSupportOf(dimension);
  return support && support->IsComposite() ? static_cast<int>(ComponentsOf(support).size()) : 1;
}

}  // namespace

class NonSemanticDimensionMark : public FeatureView, public QORIZEQNonSemanticDimension {};
QOR_EXTENSION(NonSemanticDimensionMark, "QORZEQNonSemanticDimension", QORIZEQNonSemanticDimension)

class SemanticDimensionView : public MemberView, public QORIZEQSemanticDimension, public QORIZEQAdvDim {
public:
  HRESULT SetDimensionType(QORZEQDimensionType type) override {
    const bool isOriented = type == QORZEQOrientedLinearDimension || type == QORZEQOrientedAngularDimension;
    if (!IsDimensionType(type) || (isOriented && ComponentCountOf(Self()) != 2)) return E_FAIL;
    return Modify([&] { SetTypeOfDimension(Self(), type); });
  }
  HRESULT GetDimensionType(QORZEQDimensionType* type) override {
    return Answer(type, static_cast<QORZEQDimensionType>(Self().Get(DimensionCode)));
  }
};
QOR_EXTENSION(SemanticDimensionView, "QORZEQSemanticDimension", QORIZEQSemanticDimension, QORIZEQAdvDim)

class CompositeDimensionView : public MemberView, public QORIZEQCompositeDimension {
public:
  static bool Answers(QORBaseUnknown* object) {
    constexpr int Patterns = QORRolePattern | QORRolePatternOfRelated | QORRolePatternOfOtherPinHoles;
    return RoleOf(MainSupportOf(*Feature::Of(object))) & Patterns;
  }

  HRESULT GetComponentCount(int* count) override { return Answer(count, ComponentCountOf(Self())); }
};
QOR_EXTENSION(CompositeDimensionView, "QORZEQAnyDimension", QORIZEQCompositeDimension)

}  // namespace host::zeq
