#pragma once

#include "annotation/Annotation.h"

class QORSO;

// Makes texts and weld symbols without a command. Its component is "QORZEQFactoryAdvanced". A failure hands out nothing
// and leaves the document as it was.
QOR_HANDLE(QORIZEQFactoryAdvanced)
class QORIZEQFactoryAdvanced : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQFactoryAdvanced, QORBaseUnknown, "13D85A53-ABAA-11D5-8571-0002B3061190")
  // With a leader to the selected geometry. With a plane it lies in a view of the same directions, found or made; the
  // active view stays the active one. The text must not be empty.
  virtual HRESULT CreateTextOnGeometry(const QORSO* selection, const QORMathPlane* plane, const QORUnicodeString* text,
                                       QORIZEQ** annotation) = 0;
  // The text stands beside the dimension and follows it.
  virtual HRESULT CreateTextOnDimension(QORIZEQ* dimension, const QORUnicodeString* text, QORIZEQ** annotation) = 0;
  virtual HRESULT CreateWeld(const QORSO* selection, const QORMathPlane* plane, QORIZEQ** annotation) = 0;
};
