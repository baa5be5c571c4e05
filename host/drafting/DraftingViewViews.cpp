#include <map>

#include "component/Registration.h"
#include "drafting/DraftingView.h"
#include "drafting/FrameStore.h"
#include "drafting/LayView.h"
#include "drafting/LeaderStore.h"
#include "drafting/Text.h"
#include "drafting/TextStore.h"
#include "geometry/Sketch.h"

namespace host {

class DraftingViewView : public FeatureView, public QORIDftView, public QORIGenerSpec {
public:
  HRESULT GetGeometry(QORIGenerSpec** definition) override { return Give(definition, &Self()); }
  HRESULT GetSketch(QORISketch** sketch) override { return IsNull() ? E_FAIL : Give(sketch, &SketchOfView(Self())); }

  HRESULT GetPlane(QORMathPlane* plane) override {
    return IsNull() ? E_FAIL : GiveValue(plane, Self().Get(DraftingPlane));
  }
  HRESULT SetPlane(const QORMathPlane& plane) override {
    if (!IsNull()) LayView(Self(), plane);
    return OkIf(!IsNull());
  }
};
QOR_EXTENSION(DraftingViewView, "QORDraftingView", QORIDftView, QORIGenerSpec)

class DrawingFactoryView : public FeatureView, public QORIDrwAnnotationFactory, public QORIDftAnnotationFactory {
public:
  HRESULT CreateText(const QORMathPoint2D& position, const QORUnicodeString& text, QORIDrwText** created) override {
    return Make(TextDrawingType, position, created, [&](Feature& drawing) { SetTextOfDrawing(drawing, text); });
  }

  HRESULT CreateFlagNote(const QORMathPoint2D& anchor, QORIDrwText** created) override {
    return Make(TextDrawingType, anchor, created,
                [](Feature& drawing) { drawing.Set(TextFrameKind, QORIDrwTextProperties::FlagFrame); });
  }

  HRESULT CreateDatumFeature(const QORMathPoint2D& anchor, const QORMathPoint2D& position,
                             const QORUnicodeString& label, QORIDrwDatumFeature** created) override {
    return Make(DatumFeatureDrawingType, position, created, [&](Feature& symbol) {
      SetSymbolText(symbol, 1, label);
      AddLeader(symbol, anchor);
    });
  }

  HRESULT CreateDatumTarget(const QORMathPoint2D& anchor, const QORMathPoint2D& position, const QORUnicodeString& upper,
                            const QORUnicodeString& lower, QORIDrwDatumTarget** created) override {
    return Make(DatumTargetDrawingType, position, created, [&](Feature& symbol) {
      SetSymbolText(symbol, 1, upper);
      SetSymbolText(symbol, 2, lower);
      AddLeader(symbol, anchor);
    });
  }

  HRESULT CreateRoughness(const QORMathPoint2D& position, const QORUnicodeString* sixTexts,
                          QORIDftRough** created) override {
    return Make(RoughnessDrawingType, position, created, [&](Feature& symbol) {
      for (int number = 1; sixTexts && number <= TextsOfRoughnessOrWeld; ++number)
        SetSymbolText(symbol, number, sixTexts[number - 1]);
    });
  }

  HRESULT CreateGDT(int mode, const QORMathPoint2D& anchor, const QORMathPoint2D& position, QORIDrwLeader** leader,
                    QORIDftGDT** created) override {
    if (leader) *leader = nullptr;
    return Make(CurrentFrameDrawingType, position, created, [&](Feature& frame) {
      if (mode != WithoutLeader) Give(leader, &AddLeader(frame, anchor));
    });
  }

  HRESULT CreateWelding(const QORMathPoint2D& position, QORIDftWelding** created) override {
    return Make(WeldDrawingType, position, created, [&](Feature& symbol) { AddLeader(symbol, position); });
  }

private:
  template <class Interface, class Fill>
  HRESULT Make(const LateType& type, const QORMathPoint2D& position, Interface** created, Fill fill) {
    if (!created || IsNull()) return Give(created, nullptr);
    Feature& drawing = CreateDrawing(Self(), type, position);
    fill(drawing);
    return Give(created, &drawing);
  }
};
QOR_EXTENSION(DrawingFactoryView, "QORDraftingView", QORIDrwAnnotationFactory, QORIDftAnnotationFactory)

class DrawingDuplicatorView : public FeatureView, public QORIDftAnnotDuplicator {
public:
  HRESULT Duplicate(QORIDftAnnotation* source, QORIDftAnnotation** created) override {
    const Feature* drawing = DrawingBehind(source);
    return Give(created, created && drawing && !IsNull() ? &DuplicateDrawing(*drawing, Self()) : nullptr);
  }
};
QOR_EXTENSION(DrawingDuplicatorView, "QORDraftingView", QORIDftAnnotDuplicator)

}  // namespace host
