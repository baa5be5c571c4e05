#pragma once

#include "annotation/Set.h"
#include "geometry/Product.h"

// The import of a set of another part.
QOR_HANDLE(QORIZEQGlobalCopyServices)
class QORIZEQGlobalCopyServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQGlobalCopyServices, QORBaseUnknown)
  static constexpr const char* ComponentName = "QORZEQGlobalCopyServices";

  // Into the set of the part, which is made when it has none; mirrored when there is a plane, in the coordinates of
  // the part. What finds no geometry there stays behind. The report is empty when there is nothing to look into. Fails,
  // and nothing changes, when nothing could be copied.
  virtual HRESULT CopySet(QORIXOVSet* source, QORIPrtPart* target, const QORMathPlane* symmetry,
                          QORUnicodeString* report) = 0;
};
