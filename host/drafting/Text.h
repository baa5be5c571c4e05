#pragma once

// The drawings of texts and symbols, and the look of every drawing's text.

#include "drafting/Drawing.h"
#include "model/FeatureInterfaces.h"

QOR_HANDLE(QORIDrwTextProperties)
class QORIDrwTextProperties : public QORIDrwProperties {
  QOR_INTERFACE(QORIDrwTextProperties, QORIDrwProperties)
  enum FrameType { NoFrame = 0, FlagFrame = 7, ZoneLengthFrame = 27 };

  // Height of a character in millimetres; above 0.
  virtual HRESULT GetFontSize(double* size) = 0;
  virtual HRESULT SetFontSize(double size) = 0;
  // Empty: the standard's.
  virtual HRESULT GetFontName(QORUnicodeString* font) = 0;
  virtual HRESULT SetFontName(const QORUnicodeString& font) = 0;
  // The anchor kind says which point of the box the position is; the position stays. A frame type moves neither.
  virtual HRESULT GetFrameType(int* type) = 0;
  virtual HRESULT SetFrameType(int type) = 0;
  virtual HRESULT SetAnchorKind(int kind) = 0;
  virtual HRESULT SetLeaderSide(int side) = 0;
  // Font, size and all the rest, never the text.
  virtual HRESULT CopyFrom(QORIDrwTextProperties* source) = 0;
};

// A text, flag note or note with attributes. Positions count from 1, and a link to a parameter as one character.
QOR_HANDLE(QORIDrwText)
class QORIDrwText : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwText, QORBaseUnknown)
  // As it is shown. Links outside the part that changes stay.
  virtual HRESULT GetString(QORUnicodeString* text) = 0;
  virtual HRESULT SetString(const QORUnicodeString& text) = 0;
  // The parameters shown in the text, each once.
  virtual HRESULT GetAttributeLinks(QORListValQORISpecObject_var* links) = 0;
  virtual HRESULT GetPositions(QORBaseUnknown* parameter, QORRawCollint* positions) = 0;
  // Freezes what is shown, in the same single place.
  virtual HRESULT Unlink(QORBaseUnknown* parameter) = 0;
};

// The selected characters of a text.
QOR_HANDLE(QORIDrwSubString)
class QORIDrwSubString : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwSubString, QORBaseUnknown)
  virtual HRESULT Select(int from, int to) = 0;
  // In place of the selected characters; without a selection at the end of the text.
  virtual HRESULT SetLink(QORBaseUnknown* parameter) = 0;
  virtual HRESULT ClearSelection() = 0;
};

// A datum feature, whose text 1 is the label, or a datum target: 1 the upper text, 2 the label.
QOR_HANDLE(QORIDrwSimpleText)
class QORIDrwSimpleText : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwSimpleText, QORBaseUnknown)
  virtual HRESULT GetString(int number, QORUnicodeString* text) = 0;
};

QOR_HANDLE(QORIDrwDatumFeature)
class QORIDrwDatumFeature : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDatumFeature, QORBaseUnknown)
  virtual HRESULT GetLabel(QORUnicodeString* label) = 0;
};

QOR_HANDLE(QORIDrwDatumTarget)
class QORIDrwDatumTarget : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDatumTarget, QORBaseUnknown)
  virtual HRESULT GetLabel(QORUnicodeString* label) = 0;
};

QOR_HANDLE(QORIDftRough)
class QORIDftRough : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDftRough, QORBaseUnknown)
};

QOR_HANDLE(QORIDftWelding)
class QORIDftWelding : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDftWelding, QORBaseUnknown)
};

QOR_HANDLE(QORIDrwCoordDimension)
class QORIDrwCoordDimension : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwCoordDimension, QORBaseUnknown)
};

// A roughness symbol of an earlier document; current ones never answer.
QOR_HANDLE(QORIDrwRough)
class QORIDrwRough : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwRough, QORBaseUnknown)
};
