/*
 * Answers, for constructed geometry kept as features, the interfaces through which callers read
 * its TTRS, its validity and the limits of its threads. The views hold no state of their own: they
 * read the feature that they sit on, so a changed tie shows in the next call. Geometry can be
 * moved to another TTRS here, after a test that keeps it from standing on itself. A TTRS in turn
 * is asked which geometry could be built on it.
 */
#include <algorithm>

#include "annotation/Annotation.h"
#include "annotation/AnnotationStore.h"
#include "component/Registration.h"
#include "constructed/ConstructedStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {

using namespace constructed;

class ConstructedView : public FeatureView,
                        public QORITTRSGeometry,
                        public QORIZEQGeometry,
                        public QORIXOVGeometry,
                        public QORBody {
public:
  HRESULT GetTTRSList(QORITTRSList** list) override {
    Features own = Self().Get(OwnTTRS);
    // The TTRS of a thread's planes are listed after its own, while that of its axis is left out.
    // With none at all the call fails and gives no list.
    for (const Feature* piece : Self().Items(Pieces))
      if (piece->Get(Code) != QORThreadLine) std::ranges::copy(piece->Items(OwnTTRS), std::back_inserter(own));
    return own.empty() ? E_FAIL : zeq::GiveList(list, own);
  }

  HRESULT GetConstructionTTRSList(QORITTRSList** list) override {
    return Self().Get(Source) ? zeq::GiveList(list, Features{Self().Get(Source)}) : E_FAIL;
  }
  HRESULT SetConstructionTTRSList(QORITTRSList* list) override {
    Feature* source = Feature::Of(FirstOf(list));
    // A TTRS that comes from this very geometry would make it stand on itself. The tests run
    // before BuildOn, so a refused list leaves the geometry as it was.
    if (!source || source->Document() != Self().Document() || ComesFrom(*source, Self())) return E_FAIL;
    BuildOn(Self(), *source);
    return S_OK;
  }

  QORConstructionCode GetTypeCode() override { return Self().Get(Code); }
};
QOR_EXTENSION(ConstructedView, "QORConstructedGeometry", QORITTRSGeometry, QORIZEQGeometry, QORIXOVGeometry, QORBody)

// Constructed geometry is of no kind of annotation, and valid while it has its shape.
class ConstructedValidity : public FeatureView, public QORIZEQDescriptor {
public:
  HRESULT GetType(const IID**) override { return E_FAIL; }
  int HasSuperType(const IID&) override { return 0; }
  HRESULT GetInstanceIdentifier(IID*) override { return E_FAIL; }

  HRESULT GetValidity(wchar_t** ruleIds, int* code, QORITTRS*) override {
    GiveText(ruleIds, QORUnicodeString(ShapeOf(&Self()) ? "" : LostGeometryRule));
    return GetState(code);
  }
  HRESULT Check(int* code, QORListValQORString& ruleIds) override {
    ruleIds = QORListValQORString();
    if (!ShapeOf(&Self())) ruleIds.Append(LostGeometryRule);
    return GetState(code);
  }
  HRESULT GetState(int* code) override { return GiveValue(code, ShapeOf(&Self()) ? QORZEQValid : QORZEQGeometryLost); }

private:
  static constexpr const char* LostGeometryRule = "ZEQRuleLostGeometry";
};
QOR_EXTENSION(ConstructedValidity, "QORConstructedGeometry", QORIZEQDescriptor)

class ConstructedPointMarker : public FeatureView, public QORIZEQPoint {};
QOR_EXTENSION(ConstructedPointMarker, "ZEQPoint", QORIZEQPoint)
class ConstructedLineMarker : public FeatureView, public QORIZEQLine {};
QOR_EXTENSION(ConstructedLineMarker, "ZEQLine", QORIZEQLine)
class ConstructedPlaneMarker : public FeatureView, public QORIZEQPlane {};
QOR_EXTENSION(ConstructedPlaneMarker, "ZEQPlane", QORIZEQPlane)
class ConstructedCylinderMarker : public FeatureView, public QORIZEQCylinder {};
QOR_EXTENSION(ConstructedCylinderMarker, "ZEQCylinder", QORIZEQCylinder)

class ThreadLimitsView : public FeatureView, public QORIZEQThreadLimits {
public:
  HRESULT GetLimits(QORBaseUnknown** first, QORBaseUnknown** second) override {
    const auto pieces = Self().Items(Pieces);
    // Relies on the two planes being the first pieces, in that order. Both are tested before
    // either is given, so that a failure hands out nothing.
    if (!first || !second || pieces.size() < 2 || !Is<QORPlane>(pieces[0]) || !Is<QORPlane>(pieces[1])) return E_FAIL;
    Give(first, pieces[0]);
    return Give(second, pieces[1]);
  }
};
QOR_EXTENSION(ThreadLimitsView, "ZEQThread", QORIZEQThreadLimits)

template <class Interface>
class ThreadPieceView : public FeatureView, public Interface {
public:
  // Keeps out planes and lines that are no piece of a thread. GetThread can therefore give the
  // father as it is.
  static bool Answers(QORBaseUnknown* object) { return Is<QORIZEQThreadLimits>(Feature::Of(object)->Father()); }
  HRESULT GetThread(QORBaseUnknown** thread) override { return Give(thread, Self().Father()); }
};
class ThreadPlaneView : public ThreadPieceView<QORIZEQCGThreadPlane> {};
QOR_EXTENSION(ThreadPlaneView, "ZEQPlane", QORIZEQCGThreadPlane)
class ThreadLineView : public ThreadPieceView<QORIZEQCGThreadLine> {};
QOR_EXTENSION(ThreadLineView, "ZEQLine", QORIZEQCGThreadLine)

class CapabilityView : public FeatureView, public QORITTRSCGCapability {
public:
  bool CanBuild(QORConstructionCode code, QORITTRS* reference) override {
    if (code != QORNothingToBuild)
      return CanConstruct(code, Self(), code == QORReferenceCylinder ? Feature::Of(reference) : nullptr);
    // Nothing to build means that the other codes were tried and refused. The code itself is
    // skipped, or the call would recurse without end, and a curve doesn't count. Lost geometry is
    // ruled out at the end, as it says nothing about what the TTRS allows.
    for (int other = QORConePoint; other <= QORIntersectionCircle; ++other)
      if (other != QORNothingToBuild && other != QORChainCurve && CanBuild(QORConstructionCode(other), reference))
        return false;
    return !HasLostGeometry(Self());
  }

  bool HoldsImpossibleGeometry() override { return host::HoldsImpossibleGeometry(Self()); }
  bool ComesFrom(QORBaseUnknown* geometry) override {
    Feature* constructed = Feature::Of(geometry, ConstructedType);
    return constructed && host::ComesFrom(Self(), *constructed);
  }

  CircleVariant GetCircleVariant() override {
    const Members members = MembersOf(&Self());
    // Once the circle is known to exist, there are exactly two members. The index below is 1 when
    // the first is a cone, else 0: a plane and a cone give index 0, the plane; two cones give
    // index 1, the second cone.
    if (!Construction(QORIntersectionCircle, members)) return NoCircle;
    const Shape& other = members[members.front().Is(Shape::Kind::Cone)];
    return other.Is(Shape::Kind::Plane) ? ConeWithPlane : other.Is(Shape::Kind::Cone) ? ConeWithCone : ConeWithCylinder;
  }

  QORMmrTTRSClass GetClassWith(QORITTRS* other) override {
    const Feature* second = Feature::Of(other);
    // The two references are combined, and the kind of the result is the class.
    return second ? QORMmrTTRSClass(ReferenceOf(Self()).With(ReferenceOf(*second)).kind) : QORClassUnknown;
  }
};
QOR_EXTENSION(CapabilityView, "QORMmrTTRS", QORITTRSCGCapability)

}  // namespace host

// GetTTRSList puts the TTRS of the constructed geometry itself before those of its pieces, so a
// thread's own one is preferred.
QORITTRS_var OwnTTRSOf(QORBaseUnknown* geometry) { return FirstOf(Ask(geometry, &QORIZEQTTRSComponent::GetTTRSList)); }

QORITTRS_var ConstructionTTRSOf(QORBaseUnknown* geometry) {
  return FirstOf(Ask(geometry, &QORIZEQTTRSComponent::GetConstructionTTRSList));
}
