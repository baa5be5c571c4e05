#pragma once

#include "annotation/DimensionKinds.h"
#include "drafting/DimensionDefinition.h"
#include "services/ContextServices.h"
#include "services/Placement.h"
#include "services/SetAccess.h"

class QORZEQDimensionUIServices;
QOR_HANDLE(QORIDrwDimDimension)

// The steps that the factories share which make annotations from a selection, without a command.
class QORZEQFactoryAdvancedBase : public virtual QORBaseUnknown {
public:
  // The properties toolbar of the current editor shows that kind in between. Neither fails.
  static HRESULT ActivateToolbarUpdate(const QORUnicodeString& kind);
  static HRESULT CancelToolbarUpdate();
  struct ToolbarBracket {
    explicit ToolbarBracket(const char* kind) { ActivateToolbarUpdate(kind); }
    ToolbarBracket(const ToolbarBracket&) = delete;
    ~ToolbarBracket() { CancelToolbarUpdate(); }
  };

  // Without a viewer, sight and up stay as they are.
  static void GetViewpointDirections(QORMathVector& sight, QORMathVector& up);
  // Runs the view search from the present viewpoint, with `up` where there is none, and shows a view that it made.
  // Without pick data, the view shows the geometry wherever the user stands. To find a place there, too, takes longer.
  static QORIZEQView_var SearchView(QORIZEQ* annotation, const std::optional<QORPickData>& pick, QORMathVector up,
                                    QORPlace* place = nullptr);

  // The product that is to hold the annotation. It has a path only when it is not the one in work.
  HRESULT GetProductOfSelection(const QORSO* selection, QORIProduct** product, QORPathElement** activePath) const;
  // The pick data is that of the first element, in the coordinates of the product.
  HRESULT CreateTTRSFromSelection(const QORSO* selection, QORIProduct* product, const QORPathElement* activePath,
                                  QORITTRS** ttrs, QORPickData& pick) const;

  // In the set of the product that the TTRS serves.
  static HRESULT CreateDimensionWithoutAnnotation(QORITTRS* ttrs, QORZEQDimensionUIServices* services, bool semantic,
                                                  QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                                  QORIZEQ** dimension);
  // A view in which such a dimension can be read. One that is made stays: callers who may fail later use a QORAttempt.
  static HRESULT CreateViewForDimension(QORITTRS* ttrs, QORZEQDimensionUIServices* services, bool semantic,
                                        QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                        QORIView** view);

  // View, definition, allowed types and position may be null. A failure leaves the document as it was.
  static HRESULT CreateDimensionOnTTRS(QORITTRS* ttrs, QORIView* view, QORAnnInfo info,
                                       const QORDimDefinition* definition, const QORRawCollint* allowedTypes,
                                       bool semantic, QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                       QORIDrwDimDimension** dimension, bool resolveInProcess,
                                       const QORMathPoint* position);
  // A chamfer is measured on the first three elements; further ones only join its support.
  HRESULT CreateDimensionOnSelection(const QORSO* selection, QORIView* view, QORAnnInfo info,
                                     const QORDimDefinition* definition, const QORRawCollint* allowedTypes,
                                     bool semantic, QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                     QORIDrwDimDimension** dimension, bool resolveInProcess) const;
  static void ApplyConstantOffsetSetting(QORIDrwDimDimension* dimension);
  static HRESULT SetGenerativeParameters(QORIZEQ* dimension, QORBaseUnknown* feature,
                                         const QORListPtrQORBaseUnknown* elements);

protected:
  // Each is empty when its component is missing.
  QORIZEQPlacement_var placement_ = QORService<QORIZEQPlacement>();
  QORIZEQContextServices_var context_ = QORService<QORIZEQContextServices>();
  QORIXOVSetAccess_var sets_ = QORService<QORIXOVSetAccess>();
};
