#pragma once

#include "component/Lists.h"

class QORFrmEditor;

// The properties toolbar of an editor. Without an editor nothing happens.
class QORZEQPropTBToolbox {
public:
  // The bracket in which the toolbar shows the kinds being created. An empty list keeps the present kinds; closing
  // twice is harmless.
  static void ActivateCmdUpdateTB(QORFrmEditor* editor, const QORListValQORUnicodeString& kinds);
  static void CancelCmdUpdateTB(QORFrmEditor* editor);
  // Empty while it follows the selection.
  static QORListValQORUnicodeString GetKindsShown(QORFrmEditor* editor);

  // Writes the toolbar's style on the object: mode 5 from commands, 7 from factories, with the same effect.
  static HRESULT ApplyTBOnObject(QORFrmEditor* editor, QORBaseUnknown* object, int mode);
};
