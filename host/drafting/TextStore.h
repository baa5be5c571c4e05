#pragma once

// The drawings of texts and symbols as they lie in the store.

#include "drafting/DraftingStore.h"

namespace host {

// "QORTextDrawing": texts, flag notes and notes with attributes.
extern const LateType TextDrawingType;

// One place of a text that shows a parameter.
extern const LateType TextLinkType;

// The links to parameters that lie outside the changed part of the text stay.
void SetTextOfDrawing(Feature& text, const QORUnicodeString& shown);
// Puts a link to the parameter in place of these characters. Places count from 1, and a link as one character; with
// `to` below `from` it is inserted before `from`. For a part in an instance, the parameter's connector is given.
bool LinkTextTo(Feature& text, Feature& parameter, int from, int to);
int LengthOfText(const Feature& text);
Feature* ParameterOf(const Feature& link);
// The shown parameters, each once, in the order of the text.
Features ParametersShownIn(const Feature& text);
std::vector<int> PlacesOfParameter(const Feature& text, const Feature& parameter);
// What the links show stays, each still in one place.
void UnlinkParameter(Feature& text, const Feature& parameter);
// For a link that is copied to where its parameter can't be seen: the value stays as if it were typed.
void IsolateUnlessShown(Feature& link);
// Whether the feature whose value the text shows is gone from the part or the product.
bool ShowsLostParameter(const Feature& text);
// From 1; both are 0 while nothing is selected.
inline constexpr Attribute<int> SelectedFrom{"SelectedFrom"};
inline constexpr Attribute<int> SelectedTo{"SelectedTo"};

// "QORSymbolDrawing", the base of the symbols with numbered texts.
extern const LateType SymbolDrawingType;
extern const LateType DatumFeatureDrawingType;  // text 1: the label
extern const LateType DatumTargetDrawingType;   // text 1: the upper text; text 2: the label
extern const LateType RoughnessDrawingType;
extern const LateType EarlierRoughnessDrawingType;  // as documents of the earlier generation hold it
extern const LateType WeldDrawingType;
inline constexpr int TextsOfRoughnessOrWeld = 6;

// Numbers count from 1; a text that was never written is empty.
QORUnicodeString SymbolText(const Feature& symbol, int number);
void SetSymbolText(Feature& symbol, int number, const QORUnicodeString& text);
// Of a datum feature or target.
int NumberOfLabel(const Feature& symbol);

}  // namespace host
