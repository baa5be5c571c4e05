#pragma once

#include "annotation/Annotation.h"
#include "annotation/DimensionKinds.h"
#include "drafting/Dimension.h"

// Of the component "QORZEQDimensionServices": the operations of QORZEQDimensionUIServices that other libraries use.
QOR_HANDLE(QORIZEQDimServices)
class QORIZEQDimServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDimServices, QORBaseUnknown, "5499A366-1642-4085-BD83-39A8025A8202")
  virtual HRESULT CreateDraftingDimensionWithNewTTRSAndView(QORIZEQ* dimension, QORIView* view,
                                                            QORIDftAnnotation** drawing) = 0;
  virtual HRESULT IsDimensionOnSketchElement(QORIZEQ* annotation, bool* onSketch) = 0;
  virtual HRESULT CopyDimensionProperties(QORIZEQ* source, QORIDftAnnotation* target) = 0;
  virtual HRESULT CopyDraftingDimensionProperties(QORIDftAnnotation* source, bool sourceIsSemantic,
                                                  QORIDftAnnotation* target, bool targetIsSemantic, bool fullCopy) = 0;
  // The drawing alone is the same, whatever dimension it is for.
  virtual HRESULT CreateDimensionOnSketchElementsWithoutZEQ(
      QORITTRS* ttrs, const QORListValQORBaseUnknown_var* elements, QORIView* view, const QORDimDefinition* definition,
      const QORRawCollint* allowedTypes, bool semantic, QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
      QORIDftAnnotation** drawing) = 0;
  virtual HRESULT ReplaceDraftingDimensionWithNewTTRS(QORIZEQ* dimension, bool deleteOld) = 0;
  virtual HRESULT DeleteDimension(IUnknown* dimension) = 0;
  virtual HRESULT CreateDimensionOnTTRS(QORITTRS* ttrs, const QORMathPoint* position, QORIView* view, QORAnnInfo info,
                                        const QORDimDefinition* definition, const QORRawCollint* allowedTypes,
                                        bool semantic, QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                        QORIDrwDimDimension** dimension) = 0;
  virtual HRESULT CreateBasicFromNonSemantic(QORIZEQ* source, QORIZEQ** result) = 0;
};
