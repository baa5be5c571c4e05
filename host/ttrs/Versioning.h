#pragma once

#include "component/Handle.h"

// The model version and the level of a set or an annotation; for a set the level is its upgrade marker. An object of
// which nothing else was said has the current version and level 0.
QOR_HANDLE(QORITTRSVersionningServices)
class QORITTRSVersionningServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRSVersionningServices, QORBaseUnknown)
  static constexpr int CurrentVersion = 52100;
  static constexpr int UpgradedMarker = 1;
  // Of a set: whether the geometry of its annotations is still stored in the old way.
  static bool NeedsMigration(int version, int marker) { return version < 51800 && marker != UpgradedMarker; }

  virtual HRESULT GetVersion(QORBaseUnknown* object, int& version, int& level) = 0;
  virtual HRESULT SetVersion(QORBaseUnknown* object, int version, int level) = 0;
  // Brings the object and its supports up to date, and raises its level.
  virtual HRESULT Upgrade(QORBaseUnknown* object, int toLevel) = 0;
};

// Empty when the component "QORTTRSVersionningServices" is missing.
QORITTRSVersionningServices_var CreateQORITTRSVersionningServices();

// Answered by an RGE of an old set until it has been migrated. `SetVersion` with an earlier version makes one old.
QOR_HANDLE(QORIMigrateRGE)
class QORIMigrateRGE : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIMigrateRGE, QORBaseUnknown)
  virtual HRESULT Migrate() = 0;
};
