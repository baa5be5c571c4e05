#include "drafting/Styles.h"

#include "component/Registration.h"
#include "component/Settings.h"
#include "drafting/DraftingStore.h"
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

}  // namespace

std::optional<host::DraftingStyle> host::StyleNamed(const std::string& name) {
  const Style* found = std::ranges::find(Styles, name, &Style::name);
  if (found == std::end(Styles)) return std::nullopt;
  DraftingStyle style{found->leaderSymbol, TextSize.Default()};
  if (const QORSettingRepository* site = QORSettingRepository::GetRepository("QORDraftingStandard")) {
    site->ReadSetting((name + ".Leader.Symbol").c_str(), &style.leaderSymbol);
    site->ReadSetting((name + ".Text.Font").c_str(), &style.font);
    if (double size = 0; site->ReadSetting((name + ".Text.Size").c_str(), &size) > 0 && size > 0) style.textSize = size;
  }
  return style;
}

class DraftingStyleView : public QORIDftStyle {
public:
  explicit DraftingStyleView(host::DraftingStyle style) : style_(std::move(style)) {}

  HRESULT GetAttribute(const char* name, QORUnicodeString& value) override {
    return QORString(name) == "Leader.Symbol" ? GiveValue(&value, style_.leaderSymbol) : E_FAIL;
  }

private:
  const host::DraftingStyle style_;
};
QOR_CLASS(DraftingStyleView, QORBaseUnknown, QORIDftStyle)

class DraftingStandardView : public QORIDftStandard {};
QOR_EXTENSION(DraftingStandardView, "QORContainer", QORIDftStandard)

HRESULT QORDrwAnnotationServices::GetCurrentStyle(const QORUnicodeString& typeName, QORIDftStyle** style) {
  const auto found = host::StyleNamed(typeName.Utf8());
  return Give(style, found ? QORNew<DraftingStyleView>(*found) : nullptr);
}

HRESULT GetSymbolTypeFromStandardEnum(const QORUnicodeString& text, int& symbol) {
  const auto found = std::ranges::find(QORLeaderSymbols, text.Utf8(), &QORLeaderSymbol::key);
  return found == std::end(QORLeaderSymbols) ? E_FAIL : GiveValue(&symbol, found->code);
}

// A key that the site has misspelt leaves the standard's own symbol.
int host::LeaderSymbolOfStyle(const char* name) {
  int symbol = -1;
  if (const auto style = StyleNamed(name); style && FAILED(GetSymbolTypeFromStandardEnum(style->leaderSymbol, symbol)))
    GetSymbolTypeFromStandardEnum(std::ranges::find(Styles, std::string_view(name), &Style::name)->leaderSymbol,
                                  symbol);
  return symbol;
}
