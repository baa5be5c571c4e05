#pragma once

// The drawing of a geometric tolerance. Lines and the reference boxes of a line count from 1.

#include "component/Lists.h"

enum QORToleranceSymbol {
  QORSymbolNone = 0,
  QORSymbolStraightness = 1,
  QORSymbolFlatness = 2,
  QORSymbolCircularity = 3,
  QORSymbolCylindricity = 4,
  QORSymbolLineProfile = 5,
  QORSymbolSurfaceProfile = 6,
  QORSymbolAngularity = 7,
  QORSymbolPerpendicularity = 8,
  QORSymbolParallelism = 9,
  QORSymbolPosition = 10,
  QORSymbolConcentricity = 11,
  QORSymbolSymmetry = 12,
  QORSymbolCircularRunOut = 13,
  QORSymbolTotalRunOut = 14,
};

enum QORFrameModifier {
  QORModifierNone = 0,
  QORModifierMaximumMaterial = 1,  // M
  QORModifierLeastMaterial = 2,    // L
  QORModifierNoActualSize = 3,     // S
  QORModifierFreeState = 4,        // F
  QORModifierTangentPlane = 5,     // T
  QORModifierProjectedZone = 6,    // P
  QORModifierUnequal = 7,          // U: so much of a profile's zone lies outside the material
  QORModifierUnknown = 8,
};

// The content of a frame, current or of an earlier document. Writing a line or box that isn't there makes it.
QOR_HANDLE(QORIDrwGDT)
class QORIDrwGDT : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwGDT, QORBaseUnknown)
  virtual HRESULT GetLineCount(int* count) = 0;
  // A QORToleranceSymbol. Setting none clears the line.
  virtual HRESULT GetToleranceType(int line, int* type) = 0;
  virtual HRESULT SetToleranceType(int line, int type) = 0;
  // Up to the last box that is filled.
  virtual HRESULT GetReferenceCount(int line, int* count) = 0;
  // The whole text of a box: "A-B M".
  virtual HRESULT GetReference(int line, int box, QORUnicodeString* text) = 0;
  virtual HRESULT Update() = 0;
};

// A current frame. Index 0 of a line is its value, the others are its boxes; line 0 holds the texts above and below.
QOR_HANDLE(QORIDftGDT)
class QORIDftGDT : public QORIDrwGDT {
  QOR_INTERFACE(QORIDftGDT, QORIDrwGDT)
  virtual HRESULT GetLastIndex(int line, int* index) = 0;
  virtual HRESULT GetText(int line, int index, wchar_t** text) = 0;
  virtual HRESULT SetText(int line, int index, const wchar_t* text) = 0;
};

// Takes the texts of a frame apart, current or earlier, for the checking rules. Codes are QORFrameModifier, and are
// appended.
QOR_HANDLE(QORIDftGDTCheck)
class QORIDftGDTCheck : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDftGDTCheck, QORBaseUnknown)
  // The value text, which is empty where the line names an entry of a table, and the modifiers in it.
  virtual HRESULT AnalyseLine(int line, QORUnicodeString* valueText, QORRawCollint* codes) = 0;
  // Entry 0 is the zone sign or empty, entry 1 the tolerance; the lengths of a projected zone and a unit basis follow.
  // The flag is 0 for a text without any.
  virtual HRESULT SplitValue(const QORUnicodeString& valueText, int* flag, QORIStringList** values) = 0;
  // No list when the box names no datum. `codes` has an entry for each label; that of the last label is 0, and its
  // modifier is the first of `lastCodes`.
  virtual HRESULT AnalyseReference(int line, int box, QORIStringList** labels, QORRawCollint* codes,
                                   QORRawCollint* lastCodes) = 0;
  // 1 when a datum may carry it.
  virtual HRESULT CheckModifier(int code, int* accepted) = 0;
  // The verdict is 1 when the modifiers of the line's tolerance suit its symbol and each other.
  virtual HRESULT CheckToleranceModifiers(int line, int* verdict, QORRawCollint* modifiers) = 0;
};
