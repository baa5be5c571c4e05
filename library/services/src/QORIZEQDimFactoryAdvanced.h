#pragma once

#include "annotation/Annotation.h"
#include "annotation/Dimensions.h"
#include "component/Services.h"
#include "drafting/DimensionDefinition.h"

class QORSO;

// Makes dimensions without a command. Its component is "QORZEQDimFactoryAdvanced". Without a view one is found or made;
// definition, allowed drafting types and position may be null too. A failure leaves the document as it was.
QOR_HANDLE(QORIZEQDimFactoryAdvanced)
class QORIZEQDimFactoryAdvanced : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDimFactoryAdvanced, QORBaseUnknown, "CB0A77D2-DD34-11D6-BEFF-0003479EC69D")
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 44};

  virtual HRESULT CreateDimensionOnSelection(QORSO* selection, QORIView* view, QORAnnInfo info,
                                             const QORDimDefinition* definition, const QORRawCollint* allowedTypes,
                                             QORIZEQNonSemanticDimension** dimension, bool resolveInProcess) = 0;
  // Without a view, the active one is taken.
  virtual HRESULT CreateDimensionOnTTRS(QORITTRS* ttrs, QORIView* view, QORAnnInfo info,
                                        const QORDimDefinition* definition, const QORRawCollint* allowedTypes,
                                        QORIZEQNonSemanticDimension** dimension, QORZEQDimensionType type,
                                        QORZEQLinearDimensionSubType subtype, bool resolveInProcess) = 0;
  virtual HRESULT CreateDimensionOnSelectionWithTypes(QORSO* selection, QORIView* view, QORAnnInfo info,
                                                      const QORDimDefinition* definition,
                                                      const QORRawCollint* allowedTypes, QORZEQDimensionType type,
                                                      QORZEQLinearDimensionSubType subtype,
                                                      QORIZEQSemanticDimension** dimension, bool resolveInProcess) = 0;
  virtual HRESULT CreateDimensionAtPosition(QORITTRS* ttrs, QORIView* view, QORAnnInfo info,
                                            const QORDimDefinition* definition, const QORRawCollint* allowedTypes,
                                            QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                            QORIZEQSemanticDimension** dimension, bool resolveInProcess,
                                            const QORMathPoint* position) = 0;
  // The dimension that shows parameters of a feature: semantic where the user's options ask for it and it is valid as
  // such, else non-semantic where they allow that. The pointer before the dimension has no meaning yet.
  virtual HRESULT CreateDimensionWithDefinition(QORSO* selection, QORBaseUnknown* feature,
                                                const QORListPtrQORBaseUnknown* parameters, QORZEQDimensionType type,
                                                QORZEQLinearDimensionSubType subtype, QORAnnInfo info,
                                                const QORDimDefinition* definition, const QORRawCollint* allowedTypes,
                                                const void* reserved, QORIZEQ** dimension, bool resolveInProcess) = 0;
};
