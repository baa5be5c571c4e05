#pragma once

// The styles of the drafting standard: "Text", "DatumFeature", "DatumTarget", "Tolerance", "RoughnessSymbol",
// "WeldingSymbol", "DeviationFeature", "DistanceLengthDimension", "AngleDimension", "RadiusDimension" and
// "DiameterDimension". A site changes them in the repository "QORDraftingStandard", under the keys
// "<style>.Leader.Symbol", "<style>.Text.Size" and "<style>.Text.Font"; with "Locked" at 1 users can't.

#include <optional>

#include "component/Lists.h"

class QORPathElement;

QOR_HANDLE(QORIDftStyle)
class QORIDftStyle : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDftStyle, QORBaseUnknown)
  // "Leader.Symbol", the key of a leader symbol. Fails for what the style doesn't have.
  virtual HRESULT GetAttribute(const char* name, QORUnicodeString& value) = 0;
};

// Answered by every drawing.
QOR_HANDLE(QORIDftElementWithStandard)
class QORIDftElementWithStandard : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDftElementWithStandard, QORBaseUnknown)
  virtual HRESULT GetStandard(QORBaseUnknown** standard) = 0;
};

// Answered by the standard.
QOR_HANDLE(QORIDftStyleManager)
class QORIDftStyleManager : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDftStyleManager, QORBaseUnknown)
  // 0 while users may change the styles.
  virtual HRESULT GetFlag(int* locked) = 0;
};

class QORDrwAnnotationServices {
public:
  static HRESULT GetCurrentStyle(const QORUnicodeString& typeName, QORIDftStyle** style);

  // What the pick met of a dimension, and on its line where: 1 the middle, 2 and 3 the ends. Fails for other picks.
  enum DimensionPart { Value = 1, Line, ExtensionLine };
  static HRESULT GetParameterOnSelectDimension(QORPathElement* path, int& part, int& place);
};

// The symbols at the end of a leader.
struct QORLeaderSymbol {
  const char* key;
  int code;
};
inline constexpr QORLeaderSymbol QORLeaderSymbols[] = {
    {"LeaderNone", 0},
    {"LeaderOpenArrow", 14},
    {"LeaderUnfilledArrow", 15},
    {"LeaderBlankedArrow", 16},
    {"LeaderFilledArrow", 17},
    {"LeaderDoubleFilledArrow", 32},
    {"LeaderUnfilledCircle", 18},
    {"LeaderBlankedCircle", 19},
    {"LeaderFilledCircle", 20},
    {"LeaderCrossedCircle", 21},
    {"LeaderBlankedSquare", 22},
    {"LeaderFilledSquare", 23},
    {"LeaderBlankedTriangle", 24},
    {"LeaderFilledTriangle", 25},
    {"LeaderDoubleArrow", 30},
    {"LeaderWave", 31},
    {"LeaderCross", 1},
    {"LeaderPlus", 2},
};

// From the key of a leader symbol to its code; fails for other texts.
HRESULT GetSymbolTypeFromStandardEnum(const QORUnicodeString& text, int& symbol);

namespace host {

class Feature;

struct DraftingStyle {
  QORUnicodeString leaderSymbol;
  double textSize;
  QORUnicodeString font;  // empty: the standard's
};
std::optional<DraftingStyle> StyleNamed(const std::string& name);
// The code of the symbol with which the style's leaders end.
int LeaderSymbolOfStyle(const char* style);
// The style of the drawing takes over its font, size and leader symbol. False when the styles are locked.
bool TakeAsStyle(const Feature& drawing);

}  // namespace host
