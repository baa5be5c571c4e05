#pragma once

#include "geometry/Math.h"
#include "geometry/Product.h"
#include "services/Services.h"
#include "ttrs/TTRS.h"

class QORFrmEditor;

// The editor's side: context, highlights, TTRS of objects. A null editor is the current one.
QOR_HANDLE(QORIZEQContextServices)
class QORIZEQContextServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQContextServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 26};

  // From the part in work to the product shown; the identity for a part alone.
  virtual HRESULT GetContextTransformation(QORMathTransformation& transformation) = 0;
  // Of the product; without one, of the product in work.
  virtual HRESULT GetTTRSFactory(QORFrmEditor* editor, QORIProduct* product, QORITTRSFactory** factory) = 0;
  // Other highlights stay.
  virtual HRESULT HighlightTTRS(QORITTRS* ttrs, QORFrmEditor* editor) = 0;
  virtual HRESULT UnhighlightTTRS(QORITTRS* ttrs, QORFrmEditor* editor) = 0;
};
