/*
 * Offers the statistical annotations to clients: their points, positioning system, law, directions
 * and values, and the factory that creates them in a set. Points are handed in and out as
 * connectors, while an annotation stores places that refer to them. The setters check that what
 * they are given fits before they store it, and the ones that take features refuse foreign ones.
 * Values and directions of a correlated deviation go by the number of places, so the points have
 * to be added first.
 */
#include "annotation/DeviationStore.h"
#include "annotation/Deviations.h"
#include "annotation/MemberView.h"
#include "annotation/SetStore.h"
#include "annotation/ToleranceStore.h"
#include "component/Registration.h"
#include "model/Document.h"
#include "parameters/LawStore.h"

namespace host::zeq {

class StatisticalView : public MemberView,
                        public QORIZEQPointList,
                        public QORIZEQPositioningSystem,
                        public QORIZEQStatisticalLaw {
public:
  HRESULT AddConnector(QORIConnector* connector, int position) override {
    Feature* point = PointGivenBy(connector);
    // With two places the positions 0, 1 and 2 are accepted, 2 meaning the same as AtEnd. The
    // point is inserted before the place that is there now.
    if (!point || IsForeign(point) || position < AtEnd || position > GetCount()) return E_FAIL;
    return Modify([&] { InsertPoint(Self(), position == AtEnd ? GetCount() : position, *point); });
  }
  HRESULT ReplaceConnector(int index, QORIConnector* connector) override {
    Feature* point = PointGivenBy(connector);
    if (!PlaceAt(index) || !point || IsForeign(point)) return E_FAIL;
    // The place stays and just its point changes, so the index and the order of the others are
    // kept.
    return Modify([&] { PutPoint(*PlaceAt(index), point); });
  }
  int GetCount() override { return static_cast<int>(Self().Items(statistical::Places).size()); }
  // The place stands in for a point that is no connector, or is gone.
  HRESULT GetConnector(int index, QORIConnector** connector) override {
    Feature* place = PlaceAt(index);
    Feature* point = place ? place->Get(statistical::Point) : nullptr;
    // The place can be handed out because PointPlaceView makes it a connector too. An index out of
    // range gives null.
    return Give(connector, Is<QORIConnector>(point) ? point : place);
  }
  HRESULT GetLinkedElement(int index, QORBaseUnknown** element) override {
    return Give(element, PlaceAt(index) ? PointAt(*PlaceAt(index)) : nullptr);
  }

  HRESULT SetPositioningSystem(QORISpecObject* object) override {
    Feature* frame = Feature::Of(object, ReferenceFrameType);
    // Null is refused like any object that is no reference frame, so this call can't take the
    // positioning system off.
    return frame && !IsForeign(frame) ? Store(statistical::PositioningSystem, frame) : E_FAIL;
  }
  HRESULT GetPositioningSystem(QORISpecObject** frame) override {
    return Give(frame, Self().Get(statistical::PositioningSystem));
  }

  HRESULT SetLaw(QORISpecObject* object) override {
    Feature* given = Feature::Of(object, StatLawType);
    // A law may be free or already belong to this annotation. One that belongs to another is
    // refused, as that owner removes its law when it gets a new one.
    if (!given || IsForeign(given) || (given->Father() && given->Father() != &Self())) return E_FAIL;
    // The former law would be left without a use, so it is removed. Setting the same law again
    // must not remove it, since it is stored right after.
    if (Feature* former = Self().Get(statistical::Law); former && former != given) former->Remove();
    return Store(statistical::Law, given);
  }
  HRESULT GetLaw(QORISpecObject** law) override { return Give(law, Self().Get(statistical::Law)); }

private:
  static Feature* PointGivenBy(QORIConnector* connector) {
    Feature* given = Feature::Of(connector);
    // A client may hand back a place that it got from GetConnector. Its point is taken out, so
    // that a place refers to the point and not to another place.
    return given && given->Get(statistical::Point) ? given->Get(statistical::Point) : given;
  }
  Feature* PlaceAt(int index) {
    // Null for an index below 0 or past the last place, which the callers test before they use it.
    return index >= 0 && index < GetCount() ? Self().Items(statistical::Places)[index] : nullptr;
  }
};
QOR_EXTENSION(StatisticalView, "QORZEQStatistical", QORIZEQPointList, QORIZEQPositioningSystem, QORIZEQStatisticalLaw)

class PointPlaceView : public FeatureView, public QORIConnector {
public:
  // The designated element is looked up at each call, so it becomes null as soon as the point is
  // lost.
  QORBaseUnknown_var GetDesignatedElement() override { return PointAt(Self()); }
};
QOR_EXTENSION(PointPlaceView, "QORZEQPointPlace", QORIConnector)

class DeviationDirectionView : public MemberView, public QORIXOVAnnotationTas {
public:
  HRESULT SetDirection(const QORMathVector& direction) override { return Store(statistical::Direction, direction); }
  HRESULT GetDirection(QORMathVector* direction) override { return Read(statistical::Direction, direction); }
};
QOR_EXTENSION(DeviationDirectionView, "QORZEQDeviation QORZEQDistancePtPt", QORIXOVAnnotationTas)

class DeviationScopeView : public MemberView, public QORIZEQDeviationType {
public:
  HRESULT SetType(int type) override { return Store(statistical::Scope, type); }
  HRESULT GetType(int* type) override { return Read(statistical::Scope, type); }
};
QOR_EXTENSION(DeviationScopeView, "QORZEQDeviation QORZEQDeviationCorrelated", QORIZEQDeviationType)

class CorrelatedDeviationView : public MemberView, public QORIZEQDeviationCorrelated {
public:
  HRESULT SetValues(const Reals& values) override { return StoreForEachPoint(statistical::Values, values); }
  HRESULT GetValues(Reals* values) override { return Read(statistical::Values, values); }
  HRESULT SetDirections(const std::vector<QORMathVector>& directions) override {
    return StoreForEachPoint(statistical::Directions, directions);
  }
  HRESULT GetDirections(std::vector<QORMathVector>* directions) override {
    return Read(statistical::Directions, directions);
  }

private:
  template <class List>
  HRESULT StoreForEachPoint(const Attribute<List>& key, const List& items) {
    // The lists are matched to the places by index, so three points need exactly three items.
    // Another number fails and leaves the stored list as it was.
    return items.size() == Self().Items(statistical::Places).size() ? Store(key, items) : E_FAIL;
  }
};
QOR_EXTENSION(CorrelatedDeviationView, "QORZEQDeviationCorrelated", QORIZEQDeviationCorrelated)

class DeviationMarker : public FeatureView, public QORIZEQDeviation {};
// The marker adds no methods. A client learns the type of an annotation by asking for this
// interface.
QOR_EXTENSION(DeviationMarker, "QORZEQDeviation", QORIZEQDeviation)
class PointDistanceMarker : public FeatureView, public QORIZEQDistancePtPt {};
QOR_EXTENSION(PointDistanceMarker, "QORZEQDistancePtPt", QORIZEQDistancePtPt)

class DeviationFactoryView : public MemberView, public QORITasAnnotFactory {
public:
  HRESULT CreateDeviation(QORIZEQ** out) override { return Make(out, DeviationType); }
  HRESULT CreateDeviationCorrelated(QORIZEQ** out) override { return Make(out, CorrelatedDeviationType); }
  HRESULT CreateDistancePtPt(QORIZEQ** out) override { return Make(out, PointDistanceType); }

private:
  HRESULT Make(QORIZEQ** out, const LateType& type) {
    // Tested before the annotation is created, so that a call without a place for the result
    // leaves nothing behind in the set.
    return out && !IsNull() ? Give(out, &CreateAnnotation(Self(), type)) : E_FAIL;
  }
};
QOR_EXTENSION(DeviationFactoryView, "QORZEQSet", QORITasAnnotFactory)

class LawRootView : public QORIZEQDocumentRoot {
public:
  HRESULT GetLawFactoryObject(QORBaseUnknown** object) override {
    // The document's container serves as the factory object for laws.
    return Give(object, QORDocument::Of(this)->Container());
  }
};
QOR_EXTENSION(LawRootView, "QORDocument", QORIZEQDocumentRoot)

}  // namespace host::zeq
