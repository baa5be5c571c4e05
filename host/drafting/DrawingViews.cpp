#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/DraftingView.h"
#include "drafting/Drawing.h"
#include "drafting/DrawingPartView.h"
#include "drafting/LeaderStore.h"
#include "drafting/ShowerKeys.h"
#include "drafting/Styles.h"
#include "drafting/Text.h"
#include "model/Document.h"

namespace host {

class DrawingPlaceView : public DrawingPartView, public QORIDftAnnotation, public QORIDrwAnnotationComponent {
public:
  HRESULT GetPosition(QORMathPoint2D* position) override { return Read(DrawingPosition, position); }
  HRESULT SetPosition(const QORMathPoint2D& position) override { return Move(position - Self().Get(DrawingPosition)); }
  HRESULT Move(const QORMathVector2D& move) override {
    if (!std::isfinite(move.x + move.y)) return E_INVALIDARG;
    return Modify([&] {
      MoveDrawing(Self(), move);
      HoldBesideMaster(Self());
    });
  }

  HRESULT GetAngle(double* degrees) override { return Read(DrawingAngle, degrees); }
  HRESULT SetAngle(double degrees) override {
    if (!std::isfinite(degrees)) return E_INVALIDARG;
    return Modify([&] { TurnDrawingTo(Self(), degrees); });
  }
  HRESULT Rotate(double degrees) override { return SetAngle(Self().Get(DrawingAngle) + degrees); }

  HRESULT GetBox(QORMathPoint2D corners[4]) override {
    if (!corners || !Drawing()) return E_FAIL;
    std::ranges::copy(BoxOfDrawing(Self()), corners);
    return S_OK;
  }

  HRESULT GetPositionLink(QORIDrwAssociativePosition** link) override {
    return Give(link, LinkOf(Self(), PositionLinkType));
  }
  HRESULT GetOrientationLink(QORIDrwAssociativeOrientation** link) override {
    return Give(link, LinkOf(Self(), OrientationLinkType));
  }
  HRESULT RemovePositionLink() override {
    return Modify([&] {
      if (Feature* link = LinkOf(Self(), PositionLinkType)) link->Remove();
    });
  }
  HRESULT AttachTo(QORBaseUnknown* element) override {
    const Feature* dimension = DimensionDrawingBehind(element);
    if (!dimension || !Drawing()) return E_FAIL;
    const QORMathPoint2D place = FreePlaceOnLine(*dimension, Self().Get(DrawingPosition));
    return LinkTo(element, QORAnchorDimensionValue) ? SetPosition(place) : E_FAIL;
  }

  HRESULT GetComponentCode(int* code) override { return Read(ComponentCode, code); }
  HRESULT SetComponentCode(int code) override { return Store(ComponentCode, code); }
  HRESULT Update() override { return UpdateDrawing(); }

private:
  Feature* LinkTo(QORBaseUnknown* object, int anchor) {
    Feature* target = Feature::Of(object);
    return target && Drawing() ? MakeLink(Self(), PositionLinkType, *target, anchor) : nullptr;
  }
};
QOR_EXTENSION(DrawingPlaceView, "QORDrawing", QORIDftAnnotation, QORIDrwAnnotationComponent)

class DrawingLookView : public DrawingPartView, public QORIDrwTextProperties {
public:
  HRESULT Refresh(int) override { return UpdateDrawing(); }

  HRESULT GetFontSize(double* size) override { return Read(TextSize, size); }
  HRESULT SetFontSize(double size) override {
    return std::isfinite(size) && size > 0 ? Store(TextSize, size) : E_INVALIDARG;
  }
  HRESULT GetFontName(QORUnicodeString* font) override { return Read(TextFont, font); }
  HRESULT SetFontName(const QORUnicodeString& font) override { return Store(TextFont, font); }
  HRESULT GetFrameType(int* type) override { return Read(TextFrameKind, type); }
  HRESULT SetFrameType(int type) override { return Store(TextFrameKind, type); }
  HRESULT SetAnchorKind(int kind) override { return Store(TextAnchorKind, kind); }
  HRESULT SetLeaderSide(int side) override { return Store(TextLeaderSide, side); }

  HRESULT CopyFrom(QORIDrwTextProperties* properties) override {
    const Feature* source = DrawingBehind(properties);
    if (!source) return E_FAIL;
    return Modify([&] {
      Self().Set(TextFont, source->Get(TextFont));
      Self().Set(TextSize, source->Get(TextSize));
      for (const auto* key : {&TextFrameKind, &TextAnchorKind, &TextLeaderSide}) Self().Set(*key, source->Get(*key));
    });
  }
};
QOR_EXTENSION(DrawingLookView, "QORDrawing", QORIDrwTextProperties)

class DrawingHomeView : public FeatureView,
                        public QORIDrwMarkupable,
                        public QORIDrwEltInView,
                        public QORIDftElementWithStandard {
public:
  HRESULT GetView(QORIView** view) override { return Give(view, Self().Father()); }
  HRESULT GetStandard(QORBaseUnknown** standard) override {
    return Give(standard, Self().Document() ? Self().Document()->Container() : nullptr);
  }
};
QOR_EXTENSION(DrawingHomeView, "QORDrawing", QORIDrwMarkupable, QORIDrwEltInView, QORIDftElementWithStandard)

class MarkupableSupport : public FeatureView, public QORIDrwMarkupable {};
QOR_EXTENSION(MarkupableSupport, "QORMmrTTRS", QORIDrwMarkupable)

class DrawingLinkView : public DrawingPartView, public virtual QORIDrwAssociativeLink, public QORIZEQSubscriber {
public:
  HRESULT GetTarget(QORBaseUnknown** target) override { return Give(target, Self().Get(LinkTarget)); }
  HRESULT SetTarget(QORBaseUnknown* object) override {
    Feature* target = Feature::Of(object);
    return OkIf(target && Drawing() && RetargetLink(Self(), *target));
  }
  HRESULT GetMarkup(QORIDrwMarkupable** markup) override { return Give(markup, Self().Get(LinkTarget)); }
  HRESULT GetAnchor(int* code) override { return Read(LinkAnchorCode, code); }

  HRESULT SetPoint(const QORMathPoint2D& point) override {
    return Modify([&] {
      const QORMathPoint2D before = HeldPointOf(Self());
      SlideLinkTo(Self(), point);
      if (HeldPointOf(Self()).DistanceTo(before) <= QORFunctionEpsg()) return;
      if (Feature* annotation = ShownBy(*Drawing()); annotation && annotation->FindKey(shower::Status.name))
        annotation->Set(shower::Status, shower::LinkMoved);
    });
  }
  HRESULT GetPoint(QORMathPoint2D* point) override {
    return Drawing() ? GiveValue(point, HeldPointOf(Self())) : E_FAIL;
  }
  HRESULT Check(int* valid) override { return GiveValue(valid, Drawing() && LinkResolves(Self())); }

  HRESULT Subscribe() override { return Store(LinkFollows, true); }
  HRESULT Unsubscribe() override { return Store(LinkFollows, false); }
};

class PositionLinkView : public DrawingLinkView, public QORIDrwAssociativePosition {};
QOR_EXTENSION(PositionLinkView, "QORPositionLink", QORIDrwAssociativePosition, QORIZEQSubscriber)

class OrientationLinkView : public DrawingLinkView, public QORIDrwAssociativeOrientation {};
QOR_EXTENSION(OrientationLinkView, "QOROrientationLink", QORIDrwAssociativeOrientation, QORIZEQSubscriber)

}  // namespace host
