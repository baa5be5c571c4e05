/*
 * Grid snapping, style and selection lookups, parameter help and the migration of earlier
 * drawings, gathered behind one counted object. MustSnapOnGrid says whether a position snaps now,
 * and SnapOnGrid moves it whatever the option says, so a caller needs the first before the second.
 * Both read the same settings component and fail without it. The migrations share one template
 * that exchanges an annotation's representation inside an attempt. The object itself carries no
 * data; only its count and pointer are shared state.
 */
#include "QORZEQEditorUIServices.h"

#include <span>

#include "QORZEQTolFrame.h"
#include "annotation/Dimensions.h"
#include "annotation/Lists.h"
#include "command/Command.h"
#include "component/Catalogues.h"
#include "component/Log.h"
#include "dialog/ParameterEditor.h"
#include "drafting/Styles.h"
#include "drafting/Text.h"
#include "drafting/ToleranceFrame.h"
#include "model/Attempt.h"
#include "services/LeaderServices.h"
#include "services/Options.h"
#include "services/Placement.h"

namespace {

constexpr double DefaultGridSpacing = 100;
constexpr int DefaultGridGraduations = 10;
// With any number but 0 the tolerance frame leaves the annotation's value alone.
constexpr double KeepValue = 0.1;

QORIZEQEditorUIXOVInfraSettingAtt_var GridSettings() {
  return QORComponent<QORIZEQEditorUIXOVInfraSettingAtt>(QORIZEQEditorUIXOVInfraSettingAtt::Controller);
}

// With step 10, 37 gives 3.7, rounds to 4 and becomes 40; -4 rounds to -0, which adding 0.0 turns
// into 0. If the division overflows because the step is tiny, the coordinate stays as it was.
double Snapped(double coordinate, double step) {
  const double snapped = std::round(coordinate / step) * step + 0.0;  // never -0
  return std::isfinite(snapped) ? snapped : coordinate;
}

// The caller's text inside the one that all parameter editors have; empty when the caller has none.
QORUnicodeString EditorHelp(const QORString& catalogue, const QORString& key, const char* ending) {
  QORMsgCatalog texts;
  texts.LoadMsgCatalog(catalogue);
  const QORUnicodeString own = texts.GetCatValue(key + ending);
  // An empty answer lets SetParmEditorHelp tell a missing text from one wrapped in the common
  // message.
  if (own.IsEmpty()) return own;
  return QORMsgCatalog::BuildMessage("QORVbeParamFrame", QORString("QORVbeParamFrame.ParamValue_") + ending, &own, 1);
}

std::array<QORIZEQSubscriber_var, 2> LinksOf(QORBaseUnknown* drawing) {
  return {Ask(drawing, &QORIDrwAnnotation::GetPositionLink), Ask(drawing, &QORIDrwAnnotation::GetOrientationLink)};
}

void RemoveConnection(QORBaseUnknown* drawing) {
  for (const QORIZEQSubscriber_var& link : LinksOf(drawing))
    if (link) link->Unsubscribe();
}

void DoConnection(QORBaseUnknown* drawing) {
  for (const QORIZEQSubscriber_var& link : LinksOf(drawing))
    if (link) link->Subscribe();
}

template <class Earlier, class Current>
HRESULT MigrateDrawing(QORIZEQ* annotation) {
  const QORIZEQDrawable_var drawable = annotation;
  const QORIDftAnnotation_var earlier = Ask(drawable, &QORIZEQDrawable::GetRepresentation);
  const QORIDrwMigrate_var migration = earlier;
  // The drawing must be of the earlier kind and not yet of the current one, so a second migration
  // fails here before anything is touched.
  if (!migration || !Is<Earlier>(earlier) || Is<Current>(earlier)) return E_FAIL;

  QORAttempt attempt;
  // The earlier drawing's links are unsubscribed while it is still the representation, and the new
  // drawing's are subscribed before it takes over. A return before KeepIf abandons the attempt and
  // these steps with it.
  RemoveConnection(earlier);
  QORHandle<Current> migrated;
  migration->Migrate(Current::InterfaceId, migrated.Out());
  const QORIDftAnnotation_var current = migrated;
  if (!current) return E_FAIL;
  DoConnection(current);
  return attempt.KeepIf(drawable->SetRepresentation(current));
}

}  // namespace

QORZEQEditorUIServices::QORZEQEditorUIServices() { QORTracking::Push(this); }

QORZEQEditorUIServices::~QORZEQEditorUIServices() { QORTracking::Pop(this); }

QORZEQEditorUIServices* QORZEQEditorUIServices::GetEditorUIServices() {
  if (_NumberOfReference++ == 0) _UIServicesObject = new QORZEQEditorUIServices;
  return _UIServicesObject;
}

int QORZEQEditorUIServices::FreeEditorUIServices() {
  // After two takes, the first release answers 1, the second deletes the object and answers 0, and
  // a third changes nothing. The pointer is cleared before the destructor runs, and the next take
  // builds a new object.
  if (_NumberOfReference > 0 && --_NumberOfReference == 0) delete std::exchange(_UIServicesObject, nullptr);
  return _NumberOfReference;
}

HRESULT QORZEQEditorUIServices::MustSnapOnGrid(QORCommand* command, QORNotification* notification, int shift) {
  const auto settings = GridSettings();
  if (!settings) return E_FAIL;
  unsigned char switchedOn = 0;
  settings->GetGridSnap(&switchedOn);
  const bool inverted =
      command && notification ? QORDbcModifierToolbox::ShiftPressed(command, notification) == S_OK : shift != 0;
  // The option is reduced to a bool first, so that a value such as 2 still compares rightly with
  // `inverted`. With the option on, Shift makes both sides true and nothing snaps; with it off,
  // Shift makes them differ and positions snap.
  return OkIf((switchedOn != 0) != inverted);
}

HRESULT QORZEQEditorUIServices::SnapOnGrid(double* coordinates) {
  const auto settings = GridSettings();
  if (!settings || !coordinates) return E_FAIL;
  double spacing = DefaultGridSpacing;
  int graduations = DefaultGridGraduations;
  settings->GetGridSpacing(&spacing);
  settings->GetGridGraduations(&graduations);
  // Guards the division; with a zero or negative setting the point stays and the answer is still
  // S_OK. Spacing 100 with 10 graduations gives a step of 10. The caller's array must hold two
  // numbers.
  if (spacing > 0 && graduations > 0)
    for (double& coordinate : std::span(coordinates, 2)) coordinate = Snapped(coordinate, spacing / graduations);
  return S_OK;
}

HRESULT QORZEQEditorUIServices::SnapOnGrid(QORMathPoint2D& point) {
  double coordinates[] = {point.x, point.y};
  const HRESULT result = SnapOnGrid(coordinates);
  point = {coordinates[0], coordinates[1]};
  return result;
}

HRESULT QORZEQEditorUIServices::GetCurrentStyleLeaderSymbol(const QORUnicodeString& styleType, int& symbol) {
  QORIDftStyle_var style;
  QORUnicodeString key;
  if (FAILED(QORDrwAnnotationServices::GetCurrentStyle(styleType, style.Out()))) return E_FAIL;
  return SUCCEEDED(style->GetAttribute("Leader.Symbol", key)) ? GetSymbolTypeFromStandardEnum(key, symbol) : E_FAIL;
}

HRESULT QORZEQEditorUIServices::GetProjectModFromSel(QORPathElement* dimension, QORAssProjectingMode& mode,
                                                     const int&) {
  if (!dimension) return E_FAIL;
  using enum QORDrwAnnotationServices::DimensionPart;
  int part = Line, end = 0;
  QORDrwAnnotationServices::GetParameterOnSelectDimension(dimension, part, end);
  // Line with end 2 gives the line end, and Line with end 1 the line itself. A part outside the
  // three named ones also falls back to the line.
  mode = part == Value                            ? QORAnchorDimensionValue
         : part == ExtensionLine                  ? QORAnchorExtensionLine
         : part == Line && (end == 2 || end == 3) ? QORAnchorDimensionLineEnd
                                                  : QORAnchorDimensionLine;
  return S_OK;
}

HRESULT QORZEQEditorUIServices::SetParmEditorHelp(const QORString& key, const QORString& catalogue,
                                                  QORIVbeParm* parameter, QORVbeParamFrame* editor) {
  if (!parameter || !editor || key.IsEmpty() || catalogue.IsEmpty()) return E_INVALIDARG;
  const QORUnicodeString shortHelp = EditorHelp(catalogue, key, ".Help");
  const QORUnicodeString longHelp = EditorHelp(catalogue, key, ".LongHelp");
  if (shortHelp.IsEmpty() || longHelp.IsEmpty()) return E_FAIL;
  QORUnicodeString shown;
  parameter->Show(shown);
  editor->SetEditorHelps(shown, shortHelp, longHelp);
  return S_OK;
}

HRESULT QORZEQEditorUIServices::GiveZEQEventDispatcher(QORIZEQDrawable* annotation, QORIModelEvents** dispatcher) {
  return Give(dispatcher, Ask(annotation, &QORIZEQ::GetSet));
}

HRESULT QORZEQEditorUIServices::GetToleranceValueFrame(QORIZEQ* annotation, QORDialog* parent, QORDlgFrame** frame) {
  if (!annotation || !parent || !frame || Is<QORIZEQSemanticDimension>(annotation)) return E_FAIL;
  return GiveValue(frame, new QORZEQTolFrame(parent, "Tolerance", annotation, KeepValue, 0, 0));
}

HRESULT QORZEQEditorUIServices::MigrateGDT(QORIZEQ* annotation) {
  if (FAILED((MigrateDrawing<QORIDrwGDT, QORIDftGDT>(annotation)))) return E_FAIL;
  // Deleted only after the migration has been kept, since a failure must leave the related items
  // alone. Without the placement service they stay, and the answer is still S_OK.
  if (const auto services = QORService<QORIZEQPlacement>())
    for (QORBaseUnknown* item : ItemsOf(Ask(annotation, &QORIZEQRelatedItems::GetRelatedItems))) services->Delete(item);
  return S_OK;
}

HRESULT QORZEQEditorUIServices::MigrateRoughness(QORIZEQ* annotation) {
  return MigrateDrawing<QORIDrwRough, QORIDftRough>(annotation);
}
