#pragma once

// What the repair of geometry links builds with. A document's container answers both.

#include "ttrs/RGE.h"
#include "ttrs/TTRS.h"

QOR_HANDLE(QORITTRSBuilder)
class QORITTRSBuilder : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRSBuilder, QORBaseUnknown)
  // The TTRS of these RGE or TTRS that is to take the place of `former`, which may be null. Components may still be
  // lost: a repair need not mend all at once.
  virtual HRESULT BuildTTRS(const QORListValQORBaseUnknown_var& components, QORITTRS* former, QORITTRS** ttrs) = 0;
  // A new TTRS of that geometry, for one annotation to have in the place of `replaced`, to which it is linked.
  virtual HRESULT BuildStandIn(QORITTRS* geometry, QORITTRS* replaced, QORITTRS** ttrs) = 0;
};

QOR_HANDLE(QORIElementBuilder)
class QORIElementBuilder : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIElementBuilder, QORBaseUnknown)
  // The RGE of an element, a wireframe feature or a connector: the existing one, else a new one.
  virtual HRESULT BuildRGE(QORBaseUnknown* geometry, QORIRGE** rge) = 0;
};
