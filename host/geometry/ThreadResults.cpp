#include "geometry/ThreadResults.h"

#include "component/Components.h"
#include "component/Registration.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "geometry/ThreadStore.h"
#include "model/Path.h"

namespace host {
namespace {

Feature* ResultOn(QORBaseUnknown* faceOrFeature) {
  const std::optional<Thread> thread = ThreadOf(Feature::Of(faceOrFeature));
  return thread && thread->feature->Is(ThreadResultType) ? thread->feature : nullptr;
}

}  // namespace

class ThreadResultView : public FeatureView, public QORIPrtTechResThread {
public:
  HRESULT GetThreadType(int* type) override {
    const auto thread = ThreadOf(&Self());
    return thread ? GiveValue(type, thread->internal ? Internal : External) : E_FAIL;
  }
  HRESULT GetPitch(double* pitch) override {
    const auto thread = ThreadOf(&Self());
    return thread ? GiveValue(pitch, thread->pitch) : E_FAIL;
  }
  HRESULT GetStandardName(QORUnicodeString& name) override {
    const auto thread = ThreadOf(&Self());
    return thread ? GiveValue(&name, thread->designation) : E_FAIL;
  }
};
QOR_EXTENSION(ThreadResultView, "ThreadResult", QORIPrtTechResThread)

class ResultCarrierMarker : public FeatureView, public QORITerTechRes {
public:
  static bool Answers(QORBaseUnknown* object) { return ResultOn(object); }
};
QOR_EXTENSION(ResultCarrierMarker, "Hole Shaft QORFaceElement", QORITerTechRes)

class QORTerTechnoResultServices : public QORITerTechnoResultServices {
public:
  HRESULT ListResults(const QORPathElement& path, QORListValQORBaseUnknown_var& results) override {
    Feature* result = ResultOn(path.GetLeaf());
    if (result) results.Append(result);
    return OkIf(result);
  }

  std::vector<QORPathElement_var> GetGeometry(QORBaseUnknown* thread, const QORPathElement* context) override {
    std::vector<QORPathElement_var> paths;
    for (Feature* wall : ThreadedWallsOf(Feature::Of(thread)))
      if (QORPathElement_var path = QORPathOf(wall, context)) paths.push_back(path);
    return paths;
  }
};
QOR_COMPONENT(QORTerTechnoResultServices, QORITerTechnoResultServices)

class QOREPrtThreadAnalysisServices : public QORIPrtThreadAnalysisServices {
public:
  HRESULT GetThreads(QORIPrtPart* part, QORListValQORBaseUnknown_var& threads) override {
    const Feature* holder = Feature::Of(part);
    if (holder) Collect(*holder, threads);
    return OkIf(holder);
  }

private:
  static void Collect(const Feature& holder, QORListValQORBaseUnknown_var& threads) {
    for (Feature* member : holder.Items(part::Members)) {
      if (member->Is(ThreadType) && ThreadOf(member))
        threads.Append(member->Is(ThreadResultType) ? member : member->Get(solid::Support));
      Collect(*member, threads);
    }
  }
};
QOR_COMPONENT(QOREPrtThreadAnalysisServices, QORIPrtThreadAnalysisServices)

}  // namespace host

QORITerTechnoResultServices_var QORCreateQORITerTechnoResultServices() {
  return QORComponent<QORITerTechnoResultServices>("QORTerTechnoResultServices");
}
