/*
 * Keeps a model version and a level as attributes on features. The service component reads, writes
 * and raises them, and fails for an object that yields no feature. `OldRGEView` depends on the
 * same version attribute: setting an earlier version through the service makes an RGE answer
 * `QORIMigrateRGE`, and `Migrate` ends that by writing the current one.
 */
#include "ttrs/Versioning.h"

#include "component/Errors.h"
#include "component/Registration.h"
#include "model/Archive.h"
#include "model/Feature.h"

namespace host {
namespace {

constexpr int CurrentVersion = QORITTRSVersionningServices::CurrentVersion;
// The default makes a feature without a stored version count as current, so it isn't offered for
// migration.
constexpr Attribute<int> ModelVersion{"ModelVersion", CurrentVersion};
constexpr Attribute<int> ModelLevel{"ModelLevel"};
const UndeclaredKeys archived{&ModelVersion, &ModelLevel};

}  // namespace

class QORTTRSVersionningServices : public QORITTRSVersionningServices {
public:
  HRESULT GetVersion(QORBaseUnknown* object, int& version, int& level) override {
    const Feature* feature = Feature::Of(object);
    if (!feature) return E_FAIL;
    version = feature->Get(ModelVersion);
    level = feature->Get(ModelLevel);
    return S_OK;
  }

  HRESULT SetVersion(QORBaseUnknown* object, int version, int level) override {
    Feature* feature = Feature::Of(object);
    if (!feature) return E_FAIL;
    feature->Set(ModelVersion, version);
    feature->Set(ModelLevel, level);
    return S_OK;
  }

  HRESULT Upgrade(QORBaseUnknown* object, int toLevel) override {
    Feature* feature = Feature::Of(object);
    // A failed update returns here, before the level is raised, so the object isn't marked as
    // upgraded.
    if (!feature || !QORXHContext::Run([&] { feature->Update(); })) return E_FAIL;
    // The level never drops here: with level 1 stored, a call with 0 leaves 1. The model version
    // stays as it is.
    feature->Set(ModelLevel, std::max(toLevel, feature->Get(ModelLevel)));
    return S_OK;
  }
};
QOR_COMPONENT(QORTTRSVersionningServices, QORITTRSVersionningServices)

class OldRGEView : public FeatureView, public QORIMigrateRGE {
public:
  static bool Answers(QORBaseUnknown* object) { return Feature::Of(object)->Get(ModelVersion) < CurrentVersion; }

  HRESULT Migrate() override {
    // Tested again because a handle got while the RGE was old can outlive the migration. From
    // 51700 the first call writes 52100 and succeeds; a second one fails.
    if (Self().Get(ModelVersion) >= CurrentVersion) return E_FAIL;
    Self().Set(ModelVersion, CurrentVersion);
    return S_OK;
  }
};
QOR_EXTENSION(OldRGEView, "QORRGE", QORIMigrateRGE)

}  // namespace host

QORITTRSVersionningServices_var CreateQORITTRSVersionningServices() {
  QORITTRSVersionningServices_var services;
  QORInstantiateComponent("QORTTRSVersionningServices", QORITTRSVersionningServices::InterfaceId, services.Out());
  return services;
}
