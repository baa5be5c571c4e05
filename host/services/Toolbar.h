#pragma once

#include <functional>
#include <optional>

#include "component/Lists.h"

class QORFrmEditor;

// What the user has chosen in the toolbar. Size and font that aren't chosen are the style's; the rest stays as the
// drawing has it.
struct QORToolbarChoice {
  std::optional<double> size;
  std::optional<QORUnicodeString> font;
  std::optional<int> frameType;
  std::optional<int> color;                // 0xRRGGBB
  std::optional<QORUnicodeString> prefix;  // before the value of a dimension
  struct Tolerance {
    double upper, lower;
    bool operator==(const Tolerance&) const = default;
  };
  std::optional<Tolerance> tolerance;  // of a dimension, in degrees or the unit of drawn lengths
};

// The properties toolbar of an editor. Without an editor nothing happens.
class QORZEQPropTBToolbox {
public:
  // The bracket in which the toolbar shows the kinds being created. An empty list keeps the present kinds; closing
  // twice is harmless.
  static void ActivateCmdUpdateTB(QORFrmEditor* editor, const QORListValQORUnicodeString& kinds);
  static void CancelCmdUpdateTB(QORFrmEditor* editor);
  // After the first set of a document. This toolbar keeps no list of styles that could be out of date.
  static void UpdateTBDescriptions(QORFrmEditor*) {}
  // Empty while it follows the selection.
  static QORListValQORUnicodeString GetKindsShown(QORFrmEditor* editor);
  // The choice holds for all that is created from then on, and is no part of the document.
  static QORToolbarChoice& ChoiceOf(QORFrmEditor& editor);
  // The user chooses something. While a dimension is selected, that alone gets it.
  static void Choose(QORFrmEditor& editor, const std::function<void(QORToolbarChoice&)>& choose);
  // A selected dimension stays as it is.
  static void ForgetChoices(QORFrmEditor& editor);

  enum Mode { ByCommand = 5, ByFactory = 7 };
  // Writes the toolbar's style on the object, in both modes alike.
  static HRESULT ApplyTBOnObject(QORFrmEditor* editor, QORBaseUnknown* object, int mode);
  // The object that it last wrote on inside the bracket, whose properties it shows; or empty.
  static QORBaseUnknown_var GetObjectShown(QORFrmEditor* editor);
  // The toolbar forgets an object that is about to go.
  static void RemoveFromTB(QORFrmEditor* editor, QORBaseUnknown* object);
};

// Answered by the editor.
QOR_HANDLE(QORIDrwPropTBManager)
class QORIDrwPropTBManager : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwPropTBManager, QORBaseUnknown)
  // The style that it shows first, and the font that is chosen or the style's own. Both empty outside a bracket.
  virtual HRESULT GetCurrentStyleTexts(QORUnicodeString* style, QORUnicodeString* font) = 0;
  // The one style that it shows from now on.
  virtual HRESULT SetStyleList(const QORUnicodeString& style) = 0;
  // While it is on, the brackets of sub-commands that close leave the kinds shown.
  virtual HRESULT SetOn(int flag) = 0;
};
