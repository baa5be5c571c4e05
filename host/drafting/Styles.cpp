/*
 * Combines a built-in table of styles with what a site has stored in its settings repository.
 * `StyleNamed` starts from the table and reads the site's values over it; the interface views and
 * `LeaderSymbolOfStyle` build on that. `TakeAsStyle` goes the other way and writes a drawing's
 * look into the repository, unless the styles are locked.
 */
#include "drafting/Styles.h"

#include "component/Registration.h"
#include "component/Settings.h"
#include "dialog/SavedSettings.h"
#include "drafting/DraftingStore.h"
#include "drafting/DraftingView.h"
#include "drafting/LeaderStore.h"

namespace {

struct Style {
  const char* name;
  const char* leaderSymbol;
};

// The names are also the first part of the setting keys, and `StyleNamed` knows no others.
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

// May be null, so callers check it; the built-in values then stand alone.
QORSettingRepository* SiteStandard() { return QORSettingRepository::GetRepository("QORDraftingStandard"); }

// Without a repository nothing is locked; any value but 0 locks.
bool AreStylesLocked() {
  int locked = 0;
  if (const QORSettingRepository* site = SiteStandard()) site->ReadSetting("Locked", &locked);
  return locked;
}

}  // namespace

bool host::TakeAsStyle(const Feature& drawing) {
  QORSettingRepository* site = SiteStandard();
  if (!site || AreStylesLocked()) return false;
  const auto write = [&](const char* key, const auto& value) {
    site->WriteSetting((std::string(DrawingKind::Of(drawing).style) + key).c_str(), &value);
  };
  write(".Text.Font", drawing.Get(TextFont));
  write(".Text.Size", drawing.Get(TextSize));
  // Only the first leader counts, and a drawing without leaders leaves the stored symbol as it
  // was. What is written is the key, so code 14 goes out as "LeaderOpenArrow".
  const auto leaders = drawing.Items(LeadersOf);
  for (const QORLeaderSymbol& symbol : QORLeaderSymbols)
    if (!leaders.empty() && symbol.code == leaders.front()->Get(LeaderSymbol))
      write(".Leader.Symbol", QORUnicodeString(symbol.key));
  QORSaveSettings(site);
  return true;
}

std::optional<host::DraftingStyle> host::StyleNamed(const std::string& name) {
  const Style* found = std::ranges::find(Styles, name, &Style::name);
  if (found == std::end(Styles)) return std::nullopt;
  DraftingStyle style{found->leaderSymbol, TextSize.Default()};
  if (const QORSettingRepository* site = SiteStandard()) {
    site->ReadSetting((name + ".Leader.Symbol").c_str(), &style.leaderSymbol);
    site->ReadSetting((name + ".Text.Font").c_str(), &style.font);
    // Read into a variable of its own, so that a stored size of 0 or less never replaces the
    // default.
    if (double size = 0; site->ReadSetting((name + ".Text.Size").c_str(), &size) > 0 && size > 0) style.textSize = size;
  }
  return style;
}

class DraftingStyleView : public QORIDftStyle {
public:
  // Keeps a copy of the style, so later changes to the settings show only in a newly fetched one.
  explicit DraftingStyleView(host::DraftingStyle style) : style_(std::move(style)) {}

  HRESULT GetAttribute(const char* name, QORUnicodeString& value) override {
    return QORString(name) == "Leader.Symbol" ? GiveValue(&value, style_.leaderSymbol) : E_FAIL;
  }

private:
  const host::DraftingStyle style_;
};
QOR_CLASS(DraftingStyleView, QORBaseUnknown, QORIDftStyle)

class DraftingStandardView : public QORIDftStyleManager {
public:
  HRESULT GetFlag(int* locked) override { return GiveValue(locked, AreStylesLocked()); }
};
QOR_EXTENSION(DraftingStandardView, "QORContainer", QORIDftStyleManager)

HRESULT QORDrwAnnotationServices::GetCurrentStyle(const QORUnicodeString& typeName, QORIDftStyle** style) {
  const auto found = host::StyleNamed(typeName.Utf8());
  return Give(style, found ? QORNew<DraftingStyleView>(*found) : nullptr);
}

// On failure `symbol` is left untouched, which `LeaderSymbolOfStyle` relies on.
HRESULT GetSymbolTypeFromStandardEnum(const QORUnicodeString& text, int& symbol) {
  const auto found = std::ranges::find(QORLeaderSymbols, text.Utf8(), &QORLeaderSymbol::key);
  return found == std::end(QORLeaderSymbols) ? E_FAIL : GiveValue(&symbol, found->code);
}

// A key that the site has misspelt leaves the standard's own symbol.
int host::LeaderSymbolOfStyle(const char* name) {
  // Stays -1 for an unknown style name. For a known one with an unknown key, say "LeaderOpenArow"
  // for "Text", the table's own key gives 14; that second search can't miss, as `StyleNamed` has
  // found the same name there.
  int symbol = -1;
  if (const auto style = StyleNamed(name); style && FAILED(GetSymbolTypeFromStandardEnum(style->leaderSymbol, symbol)))
    GetSymbolTypeFromStandardEnum(std::ranges::find(Styles, std::string_view(name), &Style::name)->leaderSymbol,
                                  symbol);
  return symbol;
}
