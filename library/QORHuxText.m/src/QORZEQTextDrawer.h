#pragma once

#include "QORZEQEditorUIServices.h"
#include "drafting/Text.h"

class QORIZEQLeaderServices;

// Draws a new text and its leader in the style "Text", on the grid when the option asks for that.
class QORZEQTextDrawer {
public:
  static constexpr const char* Style = "Text";

  // Without an anchor there is no leader; one that is given is snapped in place. Empty without factory or services.
  static QORIDftAnnotation_var Draw(QORIDrwAnnotationFactory* factory, QORIZEQLeaderServices* leaderServices,
                                    const QORUnicodeString& text, QORMathPoint2D position, QORMathPoint2D* anchor);
};
