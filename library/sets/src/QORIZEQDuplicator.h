#pragma once

#include "annotation/Set.h"
#include "component/Lists.h"

// Copies the whole content of a set into another one, and migrates it when it is of the earlier generation. What can't
// be copied is left out. The source never changes.
QOR_HANDLE(QORIZEQDuplicator)
class QORIZEQDuplicator : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDuplicator, QORBaseUnknown, "900EF7FE-13D6-11D6-BE1F-0003479B3DF7")
  static constexpr const char* ComponentName = "QORZEQDuplicator";
  enum MappingMode { ByGeometry = 0, ByNames = 1 };

  // The source lies in the target's product, and the copies stand on its geometry as the first instance shows it. With
  // `collectFailures`, a capture of the target shows what was left out. Fails when a view, or everything, was.
  virtual HRESULT Duplicate(QORIXOVSet* source, QORIXOVSet* target, bool showWarning, bool collectFailures) = 0;
  // By names the source may lie anywhere: a TTRS goes onto all the paths whose name, at the same place, is its own.
  // With `partiallyInactive` the migration report says that of the two sets.
  virtual HRESULT DuplicateWithOptions(QORIXOVSet* source, QORIXOVSet* target, bool showWarning, bool,
                                       const QORListPtrQORBaseUnknown* paths, QORListValQORUnicodeString names,
                                       int mappingMode, int partiallyInactive) = 0;
  virtual HRESULT WriteInMigrationReport(bool status, QORUnicodeString text, QORBaseUnknown* original,
                                         QORBaseUnknown* copy) = 0;
};
