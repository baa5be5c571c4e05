/*
 * Creates constructed geometry for a TTRS in a set, and finds what stands on a TTRS already. The
 * three ways to create differ in the code that they pass and in how they report failure; they
 * share one helper that tests the arguments and leaves the building to the store. Two further
 * queries work on paths, one to find a threaded wall, the other to list parts.
 */
#include "annotation/Set.h"
#include "component/Registration.h"
#include "constructed/ConstructedStore.h"
#include "geometry/GeometryErrors.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"
#include "geometry/ThreadStore.h"
#include "model/Path.h"

namespace host {
namespace {

// Null also when the TTRS and the set don't belong together.
Feature* ConstructIn(QORIXOVSet* set, QORConstructionCode code, QORITTRS* ttrs, QORBaseUnknown* with = nullptr) {
  Feature *father = Feature::Of(set), *source = Feature::Of(ttrs);
  if (!father || !source || father->Document() != source->Document()) return nullptr;
  return Construct(*father, code, *source, Feature::Of(with));
}

void CollectParts(const QORPathElement& path, std::vector<QORPathElement_var>& parts) {
  Feature* leaf = Feature::Of(path.GetLeaf());
  if (!leaf) return;
  // The first part met ends the descent, so what lies within it isn't searched. Elsewhere each
  // instance is followed with its own path, and a part used twice is listed twice.
  if (Feature* part = leaf->Is(PartType) ? leaf : PartShownBy(*leaf)) return parts.push_back(QORPathOf(part, &path));
  for (Feature* instance : leaf->Items(product::Instances)) CollectParts(*QORPathOf(instance, &path), parts);
}

}  // namespace

class GeometryFactory : public QORIXOVGeometryFactory {
public:
  HRESULT CreateGeometry(QORITTRS* ttrs, QORIXOVSet* set, QORConstructionCode code, QORBaseUnknown** geometry,
                         QORBaseUnknown* with) override {
    if (!geometry || !Feature::Of(ttrs) || !set) return E_FAIL;
    Feature* made = ConstructIn(set, code, ttrs, with);
    // The TTRS was tested above, so it can be dereferenced here. A null result is still handed to
    // Give afterwards.
    if (!made) RefuseGeometry(*Feature::Of(ttrs), "NotConstructed");
    return Give(geometry, made);
  }

  HRESULT CreateThread(QORITTRS* wall, QORIXOVSet* set, QORBaseUnknown** geometry) override {
    return geometry ? Give(geometry, ConstructIn(set, QORThreadCylinder, wall)) : E_FAIL;
  }

  HRESULT CreateCurve(QORITTRS* chain, QORIXOVSet* set, QORBaseUnknown** geometry) override {
    return geometry ? Give(geometry, ConstructIn(set, QORChainCurve, chain)) : E_FAIL;
  }

  HRESULT GetFeatureOfTTRS(QORITTRS* ttrs, QORBaseUnknown** geometry) override {
    const Feature* own = Feature::Of(ttrs);
    return Give(geometry, own ? Feature::Of(own->Father(), ConstructedType) : nullptr);
  }

  std::vector<QORIZEQTTRSComponent_var> GetGeometryOn(QORITTRS* ttrs) override {
    Feature* source = Feature::Of(ttrs);
    if (!source) return {};
    Features built = source->PointedAtBy(constructed::Source);
    // Pieces of other constructed geometry are dropped, as is geometry that has no father.
    std::erase_if(built, [](Feature* each) { return !each->Father() || each->Father()->Is(ConstructedType); });
    // On a split wall, the thread may have been built on the TTRS of another piece. It is added
    // only then, or it would be listed twice.
    if (Feature* thread = ThreadGeometryOn(*source); thread && thread->Get(constructed::Source) != source)
      built.push_back(thread);
    return {built.begin(), built.end()};
  }

  QORPathElement_var FindThreadedWall(const QORPathElement& picked) override {
    Feature* leaf = Feature::Of(picked.GetLeaf());
    if (!leaf) return nullptr;
    if (leaf->Is(FaceType) && ThreadOf(leaf)) return QORPathOf(leaf, &picked);
    // Where the picked face carries no thread, the first threaded wall of the feature that made it
    // is used.
    const Features walls = ThreadedWallsOf(MakerOf(leaf));
    return walls.empty() ? nullptr : QORPathOf(walls.front(), &picked);
  }

  std::vector<QORPathElement_var> GetPartEntries(const QORPathElement& root) override {
    // Climbs from the picked leaf to the nearest part or product, so a face picked in a part lists
    // that part and not the whole assembly.
    QORPathElement holder = root;
    while (holder.GetSize() > 0 && !Is<QORIPrtPart>(holder.GetLeaf()) && !Is<QORIProduct>(holder.GetLeaf()))
      holder.RemoveLeaf();
    std::vector<QORPathElement_var> parts;
    CollectParts(holder, parts);
    return parts;
  }
};
QOR_SERVICE(GeometryFactory, QORIXOVGeometryFactory)

}  // namespace host
