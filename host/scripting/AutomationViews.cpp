/*
 * Gives scripts their view of parts, products, annotation sets, annotations, texts and datum
 * labels, by attaching automation interfaces to the host's own types through QOR_EXTENSION. Views
 * made from PlainScriptView or AnnotationScriptView add little to QORBaseObject beyond a way to
 * reach other interfaces of the same object. The sets view looks up the feature that holds the
 * sets anew on each call, so it keeps no state. Text and datum views ask their own object for the
 * drawing or datum interface, and pass the result of a write through ShowIfDone so that the
 * display follows.
 */
#include "annotation/Datum.h"
#include "annotation/SetStore.h"
#include "component/Registration.h"
#include "drafting/DraftingStore.h"
#include "drafting/Text.h"
#include "geometry/ProductStore.h"
#include "scripting/BaseObject.h"

namespace host {
namespace {

// The outcome of the change is passed on as it came: an object without QORIZEQDisplayUpdate still
// reports success, and a failed change causes no refresh.
HRESULT ShowIfDone(QORBaseUnknown* annotation, HRESULT change) {
  if (const QORIZEQDisplayUpdate_var display = annotation; display && SUCCEEDED(change)) display->Refresh(1);
  return change;
}

}  // namespace

// Joins the name, parent and application of QORBaseObject with one interface that needs no
// operations of its own here. Each use needs its alias, because QOR_EXTENSION is given the class
// by a plain name.
template <class Interface>
class PlainScriptView : public QORBaseObject, public Interface {};

using PartScriptView = PlainScriptView<QORIAPart>;
QOR_EXTENSION(PartScriptView, "MechanicalPart", QORIAPart)
using ProductScriptView = PlainScriptView<QORIAProduct>;
QOR_EXTENSION(ProductScriptView, "QORProduct", QORIAProduct)
using SetScriptView = PlainScriptView<QORIAAnnotationSet>;
QOR_EXTENSION(SetScriptView, "QORZEQSet", QORIAAnnotationSet)
using CaptureScriptView = PlainScriptView<QORIACapture>;
QOR_EXTENSION(CaptureScriptView, "QORZEQCapture", QORIACapture)
using ViewScriptView = PlainScriptView<QORIAZEQView>;
QOR_EXTENSION(ViewScriptView, "QORZEQView", QORIAZEQView)

class SetsScriptView : public FeatureView, public QORIAAnnotationSets {
public:
  HRESULT get_Count(int* count) override { return GiveValue(count, Sets().size()); }

  // A part or product has one set at most, which may follow another standard.
  HRESULT Add(const QORScriptString& standard, QORIAAnnotationSet** set) override {
    if (!set || IsNull() || standard.IsEmpty()) return E_FAIL;
    Feature& found = zeq::FindOrMakeSet(*zeq::SetHolderFor(&Self()), standard);
    // The set that comes back may carry another standard than the one asked for. A script that
    // asks for ISO and meets a set under ASME gets E_FAIL, and that set isn't handed out.
    return found.Get(zeq::Standard) == standard ? Give(set, &found) : E_FAIL;
  }

  HRESULT Item(const QORScriptVariant& nameOrIndex, QORIAAnnotationSet** set) override {
    const auto sets = Sets();
    if (const QORScriptString* name = nameOrIndex.As<QORScriptString>()) {
      const auto found = std::ranges::find(sets, *name, &Feature::DisplayName);
      return Give(set, found != sets.end() ? *found : nullptr);
    }
    // Indices count from 1, and the range check comes before the subtraction. With two sets, 2
    // gives sets[1], while 0 and 3 both give null.
    int place = 0;
    ConvertVariant(nameOrIndex, place);
    return Give(set, place >= 1 && place <= std::ssize(sets) ? sets[place - 1] : nullptr);
  }

private:
  // Without a holder the span is empty, so the count is 0 and no name or index finds anything.
  std::span<Feature* const> Sets() const {
    const Feature* holder = zeq::SetHolderFor(&Self());
    return holder ? holder->Items(AnnotationSets) : std::span<Feature* const>();
  }
};
QOR_EXTENSION(SetsScriptView, "MechanicalPart QORProduct", QORIAAnnotationSets)

class AnnotationScriptView : public QORBaseObject, public QORIAAnnotation {
public:
  HRESULT get_Text(QORIAText** text) override { return Give(text, GetImpl()); }
  HRESULT get_DatumSimple(QORIADatumSimple** datum) override { return Give(datum, GetImpl()); }
};
QOR_EXTENSION(AnnotationScriptView, "QORZEQAnnotation", QORIAAnnotation)

class TextScriptView : public QORIAText {
public:
  static bool Answers(QORBaseUnknown* object) { return Is<QORIDrwText>(object); }

  HRESULT get_Text(QORScriptString* text) override {
    const QORIDrwText_var drawing = this;
    return drawing ? drawing->GetString(text) : E_FAIL;
  }
  // The first text begins where the script has put the empty one. Later texts grow away from what the annotation hangs
  // on.
  HRESULT put_Text(const QORScriptString& text) override {
    const QORIDrwText_var drawing = this;
    QORScriptString former;
    if (!drawing || FAILED(drawing->GetString(&former))) return E_FAIL;
    // A text that already has content keeps its place handling to SetString; only the step from
    // empty to filled is corrected below.
    if (!former.IsEmpty()) return ShowIfDone(this, drawing->SetString(text));
    Feature& own = *DrawingBehind(this);
    // Must be read before SetString, which can shift the drawing.
    const QORMathPoint2D position = own.Get(DrawingPosition);
    const HRESULT written = drawing->SetString(text);
    // Undoes that shift. If the position was (10, 5) and is (10, 2) after writing, the drawing
    // moves by (0, 3), back to where it was.
    MoveDrawing(own, position - own.Get(DrawingPosition));
    return ShowIfDone(this, written);
  }
};
QOR_EXTENSION(TextScriptView, "QORZEQText QORZEQFlagNote", QORIAText)

class DatumScriptView : public QORIADatumSimple {
public:
  // The registration below names annotations in general; this test holds only for those that offer
  // QORIZEQDatum, through which both label methods work.
  static bool Answers(QORBaseUnknown* object) { return Is<QORIZEQDatum>(object); }

  HRESULT get_Label(QORScriptString* label) override {
    const QORIZEQDatum_var datum = this;
    QORReceivedText text;
    // The order of the conditions matters: GetLabel is called only on a datum, and its text is
    // read only after it succeeded.
    return datum && SUCCEEDED(datum->GetLabel(text.Out())) ? GiveValue(label, text.Text()) : E_FAIL;
  }
  HRESULT put_Label(const QORScriptString& label) override {
    const QORIZEQDatum_var datum = this;
    return datum ? ShowIfDone(this, datum->SetLabel(label.Wide().c_str())) : E_FAIL;
  }
};
QOR_EXTENSION(DatumScriptView, "QORZEQAnnotation", QORIADatumSimple)

}  // namespace host
