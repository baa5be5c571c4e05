/*
 * Offers the dimension services as a component, so that callers can reach them through an
 * interface and not the class. The methods forward to one member object and return its result
 * unchanged, which means that argument checks and failure codes are decided there. They don't
 * depend on each other and need no order of calls.
 */
#include "QORIZEQDimServices.h"
#include "QORZEQDimensionUIServices.h"
#include "component/Registration.h"

class QORZEQDimensionServices : public QORIZEQDimServices {
public:
  HRESULT CreateDraftingDimensionWithNewTTRSAndView(QORIZEQ* dimension, QORIView* view,
                                                    QORIDftAnnotation** drawing) override {
    return services_.CreateDraftingDimensionWithNewTTRSAndView(dimension, view, drawing);
  }
  HRESULT IsDimensionOnSketchElement(QORIZEQ* annotation, bool* onSketch) override {
    return services_.IsDimensionOnSketchElement(annotation, onSketch);
  }
  HRESULT CopyDimensionProperties(QORIZEQ* source, QORIDftAnnotation* target) override {
    return services_.CopyDimensionProperties(source, target);
  }
  // Source and target have the same types here, so a swapped pair would still compile. Each flag
  // belongs to the annotation just before it.
  HRESULT CopyDraftingDimensionProperties(QORIDftAnnotation* source, bool sourceIsSemantic, QORIDftAnnotation* target,
                                          bool targetIsSemantic, bool fullCopy) override {
    return services_.CopyDraftingDimensionProperties(source, sourceIsSemantic, target, targetIsSemantic, fullCopy);
  }
  // The flag, the type and the subtype are unnamed and go no further. What is drawn depends on the
  // definition and the allowed drafting types, whatever a caller passes for these three.
  HRESULT CreateDimensionOnSketchElementsWithoutZEQ(QORITTRS* ttrs, const QORListValQORBaseUnknown_var* elements,
                                                    QORIView* view, const QORDimDefinition* definition,
                                                    const QORRawCollint* allowedTypes, bool, QORZEQDimensionType,
                                                    QORZEQLinearDimensionSubType,
                                                    QORIDftAnnotation** drawing) override {
    return services_.CreateDimensionOnSketchElementsWithoutZEQ(ttrs, elements, view, definition, allowedTypes, drawing);
  }
  HRESULT ReplaceDraftingDimensionWithNewTTRS(QORIZEQ* dimension, bool deleteOld) override {
    return services_.ReplaceDraftingDimensionWithNewTTRS(dimension, deleteOld);
  }
  // Takes a plain IUnknown, so the compiler won't catch an object that is no dimension.
  HRESULT DeleteDimension(IUnknown* dimension) override { return services_.DeleteDimension(dimension); }
  // The position comes second here, while the advanced factory takes it last. What comes out is
  // the drafting interface, whether or not a semantic dimension was asked for.
  HRESULT CreateDimensionOnTTRS(QORITTRS* ttrs, const QORMathPoint* position, QORIView* view, QORAnnInfo info,
                                const QORDimDefinition* definition, const QORRawCollint* allowedTypes, bool semantic,
                                QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                QORIDrwDimDimension** dimension) override {
    return services_.CreateDimensionOnTTRS(ttrs, position, view, info, definition, allowedTypes, semantic, type,
                                           subtype, dimension);
  }
  HRESULT CreateBasicFromNonSemantic(QORIZEQ* source, QORIZEQ** result) override {
    return services_.CreateBasicFromNonSemantic(source, result);
  }

private:
  // Held by value, so it lives as long as the component, and any state it keeps is shared by the
  // methods above.
  QORZEQDimensionUIServices services_;
};
QOR_COMPONENT(QORZEQDimensionServices, QORIZEQDimServices)
