/*
 * Offers the stored texts and symbols through the component interfaces. The views here hold no
 * state: they check the arguments, then read or change the feature through the functions of the
 * text store. Even the selection lies in the feature, so Select and SetLink work together across
 * calls: Select names the characters, and SetLink replaces them and clears the selection. Each
 * registration ties a view to the name of its feature type, which must match the name given in the
 * store.
 */
#include "component/Registration.h"
#include "drafting/DrawingPartView.h"
#include "drafting/Text.h"
#include "drafting/TextStore.h"

namespace host {

class TextDrawingView : public DrawingPartView, public QORIDrwText, public QORIDrwSubString {
public:
  HRESULT GetString(QORUnicodeString* text) override {
    return Drawing() ? GiveValue(text, TextOfDrawing(Self())) : E_FAIL;
  }
  HRESULT SetString(const QORUnicodeString& text) override {
    // The whole text is passed, with the values of its links as plain characters; links outside
    // the changed part survive.
    return Modify([&] { SetTextOfDrawing(Self(), text); });
  }

  HRESULT GetAttributeLinks(QORListValQORISpecObject_var* links) override {
    const Features parameters = ParametersShownIn(Self());
    return GiveValue(links, QORListValQORISpecObject_var(parameters.begin(), parameters.end()));
  }
  HRESULT GetPositions(QORBaseUnknown* parameter, QORRawCollint* positions) override {
    // An object that isn't a feature fails, while a parameter that the text doesn't show gives an
    // empty list.
    if (!Feature::Of(parameter)) return E_FAIL;
    const std::vector<int> places = PlacesOfParameter(Self(), *Feature::Of(parameter));
    return GiveValue(positions, QORRawCollint(places.begin(), places.end()));
  }
  HRESULT Unlink(QORBaseUnknown* parameter) override {
    return Feature::Of(parameter) ? Modify([&] { UnlinkParameter(Self(), *Feature::Of(parameter)); }) : E_FAIL;
  }

  HRESULT Select(int from, int to) override {
    // Places count from 1 and both ends belong to the selection, so nothing can be selected in an
    // empty text.
    if (from < 1 || to < from || to > LengthOfText(Self())) return E_FAIL;
    Self().Set(SelectedFrom, from);
    Self().Set(SelectedTo, to);
    return S_OK;
  }

  HRESULT SetLink(QORBaseUnknown* object) override {
    Feature* parameter = Feature::Of(object);
    // With nothing selected the link goes behind the last character: a length of 5 gives from 6,
    // and with a SelectedTo of 0 LinkTextTo inserts without replacing.
    const int from = Self().Find(SelectedFrom) ? Self().Get(SelectedFrom) : LengthOfText(Self()) + 1;
    if (!parameter || !Drawing() || !LinkTextTo(Self(), *parameter, from, Self().Get(SelectedTo))) return E_FAIL;
    // The selected numbers no longer fit, as the replaced characters have become a single place.
    return Modify([&] { ClearSelection(); });
  }

  HRESULT ClearSelection() override {
    Self().Set(SelectedFrom, 0);
    Self().Set(SelectedTo, 0);
    return OkIf(Drawing());
  }
};
QOR_EXTENSION(TextDrawingView, "QORTextDrawing", QORIDrwText, QORIDrwSubString)

template <class Kind>
class LabelledSymbolView : public DrawingPartView, public QORIDrwSimpleText, public Kind {
public:
  // The label is the last text that can be read here, so its number is also the count: 1 for a
  // datum feature, 2 for a datum target.
  HRESULT GetString(int number, QORUnicodeString* text) override {
    return HasText(number) ? GiveValue(text, SymbolText(Self(), number)) : E_FAIL;
  }
  HRESULT GetLabel(QORUnicodeString* label) override { return GetString(NumberOfLabel(Self()), label); }

private:
  bool HasText(int number) const { return Drawing() && number >= 1 && number <= NumberOfLabel(Self()); }
};

class DatumFeatureDrawingView : public LabelledSymbolView<QORIDrwDatumFeature> {};
QOR_EXTENSION(DatumFeatureDrawingView, "QORDatumFeatureDrawing", QORIDrwSimpleText, QORIDrwDatumFeature)

class DatumTargetDrawingView : public LabelledSymbolView<QORIDrwDatumTarget> {};
QOR_EXTENSION(DatumTargetDrawingView, "QORDatumTargetDrawing", QORIDrwSimpleText, QORIDrwDatumTarget)

class RoughnessDrawingView : public QORIDftRough {};
QOR_EXTENSION(RoughnessDrawingView, "QORRoughnessDrawing", QORIDftRough)

class WeldDrawingView : public QORIDftWelding {};
QOR_EXTENSION(WeldDrawingView, "QORWeldDrawing", QORIDftWelding)

class EarlierRoughnessDrawingView : public DrawingPartView, public QORIDrwRough, public QORIDrwMigrate {
public:
  HRESULT Migrate(const IID& target, void** migrated) override {
    // The output is set to null first. The target and the drawing are checked before the duplicate
    // is made, so a refused call adds no drawing.
    if (FAILED(GiveValue(migrated, nullptr)) || target != QORIDftRough::InterfaceId || !Drawing()) return E_FAIL;
    return DuplicateDrawingAs(Self(), RoughnessDrawingType).QueryInterface(target, migrated);
  }
};
QOR_EXTENSION(EarlierRoughnessDrawingView, "QOREarlierRoughnessDrawing", QORIDrwRough, QORIDrwMigrate)

}  // namespace host
