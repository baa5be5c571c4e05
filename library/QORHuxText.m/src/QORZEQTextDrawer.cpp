/*
 * Creates a text and, when there is an anchor, its leader. The grid option is asked once and holds
 * for both points.
 */
#include "QORZEQTextDrawer.h"

#include "services/LeaderServices.h"

QORIDftAnnotation_var QORZEQTextDrawer::Draw(QORIDrwAnnotationFactory* factory, QORIZEQLeaderServices* leaderServices,
                                             const QORUnicodeString& text, QORMathPoint2D position,
                                             QORMathPoint2D* anchor) {
  if (!factory || !leaderServices) return nullptr;
  const bool snaps = QORZEQEditorUIServices::MustSnapOnGrid(nullptr, nullptr, 0) == S_OK;
  if (snaps) QORZEQEditorUIServices::SnapOnGrid(position);
  QORIDrwText_var drawing;
  factory->CreateText(position, text, drawing.Out());
  // If the creation fails, the anchor is left unsnapped.
  if (!drawing || !anchor) return drawing;

  if (snaps) QORZEQEditorUIServices::SnapOnGrid(*anchor);
  // Stays -1 for CreateLeader if the style sets no symbol.
  int symbol = -1;
  QORZEQEditorUIServices::GetCurrentStyleLeaderSymbol(Style, symbol);
  leaderServices->CreateLeader(drawing, *anchor, symbol);
  return drawing;
}
