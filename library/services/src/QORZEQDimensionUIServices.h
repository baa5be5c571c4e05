#pragma once

#include <array>
#include <memory>

#include "annotation/DimensionKinds.h"
#include "annotation/View.h"
#include "drafting/DimensionDefinition.h"
#include "services/SetAccess.h"

class QORIZEQFeatureDimensioning;
class QORPathElement;
class QORSO;
QOR_HANDLE(QORAnnSelection)
QOR_HANDLE(QORIDrwDimDimension)
QOR_HANDLE(QORIRGE)
QOR_HANDLE(QORIXOVGeometry)
QOR_HANDLE(QORIZEQAdvDim)
QOR_HANDLE(QORISpecObject)
QOR_HANDLE(QORZEQAnn3D2DSelection)
using QORListPtrQORAnnSelection = QORList<QORAnnSelection_var>;

// Makes, converts and redraws dimensions. One object serves one step of its caller. Each group of operations has a
// source file of its own, and what fails leaves nothing of the dimension behind.
class QORZEQDimensionUIServices {
public:
  // Where on each element a dimension holds: see `GetAnnContour`.
  using ContourCodes = std::array<int, 3>;
  // Added to a code that tells the side of an outline along the measured direction, not the side in the view.
  static constexpr int AlongMeasure = 0x40;
  // The bits of a selection mode: what is drawn in the view's sketch in the place of the geometry.
  enum SelectionMode { OnGeometry = 0, Substitute = 1, SubstituteCircle = 2, AxisLike = 4 };

  static std::unique_ptr<QORZEQDimensionUIServices> GetDimensionUIServices();
  QORZEQDimensionUIServices();
  virtual ~QORZEQDimensionUIServices();

  // Context
  void SetCheckPQNGeometry(bool check) { checkPQNGeometry_ = check; }
  // A length that is redrawn on a slot with round ends runs over them, unless it came from such a slot: then it ends at
  // the axes or the outlines, as there.
  void SetComesFromRoundSlot(bool comes) { comesFromRoundSlot_ = comes; }
  // The resolution stays on unless "XOV_IGNORE_IWO" is set.
  void SetResolModManufInProcess(bool resolve);
  void SetSelectLastTTRSForPattern(bool last) { selectLastTTRSForPattern_ = last; }
  // The product whose set receives the dimensions; without one, the product in work.
  void SetReferenceProductContext(QORIProduct* product, const QORMathTransformation* transformation);
  HRESULT GetReferenceProductContext(QORIProduct** product) const;
  HRESULT GetProductOfGeometry(QORIRGE* rge, QORIProduct** product, QORMathTransformation* placement) const;
  // Succeeds only where a path needs no context: in a part. In an assembly it fails, having put what leads to the
  // innermost product of `path` on top of `result`.
  static HRESULT ModifyPathFromContext(const QORPathElement* path, QORPathElement* result);

  // A dimension without a drawing. Set and product may be null.
  HRESULT CreateDimensionWithoutAnnotation(QORIXOVSet* set, QORIProduct* product, QORITTRS* ttrs, bool semantic,
                                           QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                           QORIZEQ** dimension) const;
  static HRESULT DeleteDimension(IUnknown* dimension);

  // Factory. Position, view, definition and allowed types may be null.
  HRESULT CreateDimensionOnTTRS(QORITTRS* ttrs, const QORMathPoint* position, QORIView* view, QORAnnInfo info,
                                const QORDimDefinition* definition, const QORRawCollint* allowedTypes, bool semantic,
                                QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                QORIDrwDimDimension** dimension);
  HRESULT CreateDimensionOnSketchElements(QORITTRS* ttrs, const QORListValQORBaseUnknown_var* elements, QORIView* view,
                                          const QORDimDefinition* definition, const QORRawCollint* allowedTypes,
                                          bool semantic, QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                          QORIZEQ** dimension) const;
  HRESULT DimensionFactory(QORIView* view, const QORListPtrQORAnnSelection& records, QORITTRS* ttrs, bool semantic,
                           QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                           const QORDimDefinition* definition, QORDrwDimType draftingType,
                           QORIDrwDimDimension** dimension, bool defineGenerativeParameters) const;
  HRESULT CreateConnectors(QORIView* view, const QORListPtrQORAnnSelection& records, QORIUnknownList* connectors) const;

  // Conversions. The result has a drawing of its own; the source stays.
  static HRESULT CreateNonSemanticFromSemantic(QORIZEQ* source, QORIZEQ** result);
  static HRESULT CreateSemanticFromNonSemantic(QORIZEQ* source, QORIZEQ** result);
  static HRESULT CreateBasicFromNonSemantic(QORIZEQ* source, QORIZEQ** result);
  static bool IsValid(QORIZEQ* dimension);

  // Threads
  HRESULT CreateDeptThreadDim(QORIXOVGeometry* geometry, QORISpecObject* thread, QORIZEQAdvDim** dimension) const;
  HRESULT CreateDiamThreadDim(QORIXOVGeometry* geometry, QORISpecObject* thread, QORIZEQAdvDim** dimension) const;
  static HRESULT SetDiameterThreadDimensionParameters(QORIZEQ* dimension, QORBaseUnknown* thread,
                                                      QORISpecObject* generatingFeature);
  // Ties the dimension to the thread that it measures, and answers that.
  static QORISpecObject_var AnalyseIfDimensionIsOnAThread(QORIZEQ* dimension);
  // The geometry of the thread whose depth lies between the two elements of the TTRS; empty for any other size.
  static QORBaseUnknown_var FindThreadOfDepth(QORITTRS* ttrs);
  static HRESULT GetThreadPlanesTTRS(QORIXOVGeometry* geometry, QORITTRSList** planes);

  // Parameters. Without a TTRS, the dimension's own counts. A new dimension takes their tolerance; one whose limits may
  // have been confirmed keeps those.
  static HRESULT DefineGenerativeParameters(QORIZEQ* dimension, QORITTRS* ttrs, bool keepsLimits = false);
  // For one that has come onto other geometry: the parameters that drove it say nothing of that. Its limits stay.
  static void RenewGenerativeParameters(QORIZEQ* dimension);
  // To a thousandth of the value, which is in millimetres or radians; so 0 never fits.
  static bool AddUpTo(const QORList<QORISpecObject_var>& parameters, double value);

  // Look
  static HRESULT CopyDimensionProperties(QORIZEQ* source, QORIZEQ* target);
  static HRESULT CopyDimensionProperties(QORIZEQ* source, QORIDftAnnotation* target);
  // A full copy is for a drawing that replaces another one of the same dimension.
  static HRESULT CopyDraftingDimensionProperties(QORIDftAnnotation* source, bool sourceIsSemantic,
                                                 QORIDftAnnotation* target, bool targetIsSemantic, bool fullCopy);
  static HRESULT ApplyToolbarStatus(IUnknown* annotation);

  // Views. `valid` may be null, and is only ever set.
  static HRESULT CheckAnnotationPlane(QORIZEQ* annotation, bool* valid, bool applyZ);
  static HRESULT CalculateZ(QORIZEQ* annotation) { return CheckAnnotationPlane(annotation, nullptr, true); }
  HRESULT FindWorkingView(QORIView** view) const;
  // Finds or makes a view that suits the annotation, and makes it the active one.
  HRESULT SearchConvenientView(QORIZEQ* annotation, QORIZEQView** view, bool* created, bool* activated, bool saveActive,
                               const QORMathPoint* point = nullptr);
  HRESULT RestoreActiveView() const;
  // For a view that nobody has chosen: it faces the viewer as well as it can while it suits the annotation, if any.
  static HRESULT TurnToViewer(QORIZEQView* view, QORIZEQ* annotation);

  // Supports
  static HRESULT GetTTRS(QORIZEQ* annotation, QORITTRS** ttrs);
  HRESULT CreateTTRSWithPattern(const QORSO* selection, QORITTRS* pattern, QORITTRS** ttrs) const;

  // Records. Elements and their points are appended; with `onPattern` they are those of one member.
  HRESULT GetSelectedElementsFromTTRS(QORITTRS* ttrs, bool onPattern, const QORMathPoint* position,
                                      const QORMathPlane& plane, QORListValQORBaseUnknown_var& elements,
                                      std::vector<QORMathPoint2D>& points, int& selectionMode,
                                      ContourCodes* contour) const;
  HRESULT DuplicateSelectedElementsForPQNGeometry(const QORMathPoint* position, const QORMathPlane& plane,
                                                  QORListValQORBaseUnknown_var& elements,
                                                  std::vector<QORMathPoint2D>& points, int& selectionMode) const;
  HRESULT CreateSelectionFromTTRS(QORBaseUnknown* ttrs, int component, const QORMathPoint2D& point, QORIView* view,
                                  const QORMathPlane& plane, QORAnnInfo info, QORZEQAnn3D2DSelection** record,
                                  int selectionMode) const;

  // Drafting. The connectors are used up, whatever the result.
  static HRESULT CreateDftDimension(QORIView* view, const QORListPtrQORAnnSelection& records,
                                    QORIUnknownList* connectors, QORDrwDimType type, const QORDimDefinition* definition,
                                    QORIDrwDimDimension** dimension);
  static HRESULT CreateDimensionOnSketchElementsWithoutZEQ(QORITTRS* ttrs, const QORListValQORBaseUnknown_var* elements,
                                                           QORIView* view, const QORDimDefinition* definition,
                                                           const QORRawCollint* allowedTypes,
                                                           QORIDftAnnotation** drawing);
  // The type, and the definition, of a drawing that takes the place of an existing one, which may be null.
  static HRESULT GetDimensionTypeToCreate(QORIDrwDimDimension* existing, QORIView* view, QORZEQDimensionType type,
                                          QORZEQLinearDimensionSubType subtype,
                                          const QORListPtrQORAnnSelection& records, QORDimDefinition& definition,
                                          QORDrwDimType* draftingType, int ttrsClass);
  static HRESULT GetAnnContour(QORIDrwDimDimension* dimension, ContourCodes& contour);
  // `onSketch` is only ever set.
  static HRESULT IsDimensionOnSketchElement(QORIZEQ* annotation, bool* onSketch);

  // Redrawing, after the support has changed. The first attaches nothing; its view may be null.
  HRESULT CreateDraftingDimensionWithNewTTRSAndView(QORIZEQ* dimension, QORIView* view, QORIDftAnnotation** drawing);
  HRESULT ReplaceDraftingDimensionWithNewTTRS(QORIZEQ* dimension, bool deleteOld);
  bool HaveSameGeometryForDftDimCreation(QORITTRS* first, QORITTRS* second, bool onPattern) const;

private:
  // Semantic sizes and angles are not drawn on wireframe or respecified geometry, but on substitutes.
  static bool NeedsGeometryCheck(QORZEQDimensionType type);
  static bool IsLinear(QORZEQDimensionType type) {
    return type == QORZEQLinearDimension || type == QORZEQOrientedLinearDimension;
  }
  static bool ContainSameElements(QORIUnknownList* first, QORIUnknownList* second);
  static bool Drives(QORIZEQFeatureDimensioning& generator, QORISpecObject* parameter, QORIUnknownList* elements);
  static HRESULT RecordParameters(QORIZEQ* dimension, const QORList<QORISpecObject_var>& parameters,
                                  QORISpecObject* feature);
  // Records them, and gives the dimension their tolerance unless it keeps its limits.
  static HRESULT SetGenerativeParameters(QORIZEQ* dimension, QORISpecObject* feature,
                                         const QORList<QORISpecObject_var>& parameters, bool checkValue,
                                         bool keepsLimits);
  // Fails when no parameter drives what is measured.
  static HRESULT TakeParametersOf(QORITTRS* measured, QORIZEQ* dimension, bool keepsLimits);
  static HRESULT TransGenerativeParameters(QORIZEQ* source, QORIZEQ* target);
  static HRESULT CreateDimensionFromExistingDimension(QORIZEQ* source, const QORIZEQ_var& bare, QORIZEQ** result);
  static HRESULT CreateAndSetDftDim(QORIView* view, const QORListPtrQORAnnSelection& records,
                                    QORIUnknownList* connectors, QORDrwDimType type, const QORDimDefinition* definition,
                                    QORIZEQ* annotation);
  static HRESULT ChangeActiveView(QORIZEQView* view);

  QORIXOVSet_var SetOf(QORIProduct* product) const;
  // The view or, for null, the working view; with its plane. Empty when either is missing.
  QORIView_var ViewOrWorkingView(QORIView* view, QORMathPlane& plane) const;
  std::vector<QORBaseUnknown_var> GetSelectedTTRSsFromTTRS(QORITTRS* ttrs, bool onPattern,
                                                           QORITTRS** chosen = nullptr) const;
  QORZEQAnn3D2DSelection_var CreateSelectionFromGeometry(QORIRGE* rge, QORIView* view, const QORMathPlane& plane,
                                                         const QORMathPoint2D& point, QORAnnInfo info,
                                                         int selectionMode) const;
  QORListPtrQORAnnSelection RecordsLikeThoseOf(QORIZEQ* dimension, QORITTRS* ttrs, QORZEQDimensionType type,
                                               QORZEQLinearDimensionSubType subtype, QORIView* view,
                                               const QORMathPlane& plane) const;

  QORIXOVSetAccess_var sets_;
  QORIProduct_var referenceProduct_;
  QORMathTransformation referenceTransformation_;
  QORIZEQView_var savedActiveView_;
  bool checkPQNGeometry_ = false;
  bool comesFromRoundSlot_ = false;
  bool resolutionInWorkObject_;
  bool selectLastTTRSForPattern_ = false;
};
