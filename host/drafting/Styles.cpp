#include "drafting/Styles.h"

#include "component/Registration.h"
#include "drafting/DraftingView.h"

namespace {

struct Style {
  const char* name;
  const char* leaderSymbol;
};

constexpr Style Styles[] = {
    {"Text", "LeaderOpenArrow"},
    {"DatumFeature", "LeaderFilledTriangle"},
    {"DatumTarget", "LeaderFilledArrow"},
    {"Tolerance", "LeaderFilledArrow"},
    {"RoughnessSymbol", "LeaderFilledArrow"},
    {"WeldingSymbol", "LeaderFilledArrow"},
    {"DeviationFeature", "LeaderOpenArrow"},
    {"DistanceLengthDimension", "LeaderOpenArrow"},
    {"AngleDimension", "LeaderOpenArrow"},
    {"RadiusDimension", "LeaderOpenArrow"},
    {"DiameterDimension", "LeaderOpenArrow"},
};

const Style* StyleNamed(std::string_view name) {
  const Style* found = std::ranges::find(Styles, name, &Style::name);
  return found == std::end(Styles) ? nullptr : found;
}

}  // namespace

class DraftingStyle : public QORIDftStyle {
public:
  explicit DraftingStyle(const Style& style) : style_(style) {}

  HRESULT GetAttribute(const char* name, QORUnicodeString& value) override {
    return QORString(name) == "Leader.Symbol" ? GiveValue(&value, style_.leaderSymbol) : E_FAIL;
  }

private:
  const Style& style_;
};
QOR_CLASS(DraftingStyle, QORBaseUnknown, QORIDftStyle)

class DraftingStandardView : public QORIDftStandard {};
QOR_EXTENSION(DraftingStandardView, "QORContainer", QORIDftStandard)

HRESULT QORDrwAnnotationServices::GetCurrentStyle(const QORUnicodeString& typeName, QORIDftStyle** style) {
  const Style* found = StyleNamed(typeName.Utf8());
  return Give(style, found ? QORNew<DraftingStyle>(*found) : nullptr);
}

HRESULT GetSymbolTypeFromStandardEnum(const QORUnicodeString& text, int& symbol) {
  const auto found = std::ranges::find(QORLeaderSymbols, text.Utf8(), &QORLeaderSymbol::key);
  return found == std::end(QORLeaderSymbols) ? E_FAIL : GiveValue(&symbol, found->code);
}

int host::LeaderSymbolOfStyle(const char* style) {
  int symbol = -1;
  if (const Style* found = StyleNamed(style)) GetSymbolTypeFromStandardEnum(found->leaderSymbol, symbol);
  return symbol;
}
