/*
 * Stores details and dittos and answers their interfaces. Each ditto made here owns a detail, into
 * which only the figure of the given one is copied. CreateDitto builds the ditto with a blank
 * detail and lets ReplaceDetail fill it, so that both ways of choosing a figure are one.
 */
#include "drafting/Ditto.h"

#include <cmath>

#include "component/Registration.h"
#include "drafting/DittoStore.h"
#include "geometry/Sketch.h"
#include "geometry/SketchStore.h"

namespace host {

const LateType DetailType{{.name = "QORDetail", .keys = {&DetailFigure}}};
const LateType DittoType{{.name = "QORDitto", .keys = {&DetailOfDitto, &DittoScale, &DittoAngle}}};
const LateType DittoSketchType{
    {.name = "QORDittoSketch", .base = &SketchType, .keys = {&DittosOfSketch}, .incidental = true}};

// A ditto is read through the detail it owns; a feature without such a part answers with its own
// figure.
QORUnicodeString FigureOfDetail(const Feature& feature) {
  return (feature.Get(DetailOfDitto) ? *feature.Get(DetailOfDitto) : feature).Get(DetailFigure);
}

class DetailMark : public QORI2DDetail {};
QOR_EXTENSION(DetailMark, "QORDetail", QORI2DDetail)

class DittoView : public FeatureView, public QORI2DDitto, public QORIADrawingComponent {
public:
  HRESULT GetDetail(QORI2DDetail** detail) override { return Give(detail, Self().Get(DetailOfDitto)); }
  HRESULT GetScale(double* scale) override { return Read(DittoScale, scale); }
  // NaN fails this comparison as well; infinity passes it and is refused by Store.
  HRESULT SetScale(double scale) override { return scale > 0 ? Store(DittoScale, scale) : E_INVALIDARG; }
  HRESULT GetAngle(double* radians) override { return Read(DittoAngle, radians); }
  // Any finite angle is kept as given, so negative ones and more than a full turn come back
  // unchanged.
  HRESULT SetAngle(double radians) override { return Store(DittoAngle, radians); }

private:
  HRESULT Read(const Attribute<double>& key, double* out) {
    return IsNull() ? E_FAIL : GiveValue(out, Self().Get(key));
  }
  HRESULT Store(const Attribute<double>& key, double value) {
    if (!std::isfinite(value)) return E_INVALIDARG;
    Self().Set(key, value);
    return OkIf(!IsNull());
  }
};
QOR_EXTENSION(DittoView, "QORDitto", QORI2DDitto, QORIADrawingComponent)

}  // namespace host

using namespace host;

HRESULT QORDfsDittoServices::CreateDitto(QORISketch* sketch, QORI2DDetail* detail, QORI2DDitto** ditto) {
  Feature* home = Feature::Of(sketch, DittoSketchType);
  // Checked before anything is made, so that a refused call leaves no half-built ditto in the
  // document.
  if (!ditto || !home || !Feature::Of(detail)) return Give(ditto, nullptr);
  Feature& made = Feature::Create(*home->Document(), DittoType);
  home->Append(DittosOfSketch, &made);
  // Has to be there before ReplaceDetail, which writes into this part without asking whether it
  // exists.
  made.Set(DetailOfDitto, &Feature::Create(*home->Document(), DetailType));
  ReplaceDetail(QORI2DDitto_var(&made), detail);
  return Give(ditto, &made);
}

HRESULT QORDfsDittoServices::ReplaceDetail(QORI2DDitto* ditto, QORI2DDetail* detail) {
  Feature* showing = Feature::Of(ditto);
  Feature* shown = Feature::Of(detail);
  if (!showing || !shown) return E_FAIL;
  // The figure is taken at this moment: a later change to the given detail doesn't reach the
  // ditto.
  showing->Get(DetailOfDitto)->Set(DetailFigure, FigureOfDetail(*shown));
  return S_OK;
}
