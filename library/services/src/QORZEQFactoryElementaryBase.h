#pragma once

#include <functional>

#include "QORIZEQFactoryElementary.h"
#include "annotation/Set.h"
#include "services/Placement.h"

// Base of the extensions through which programs and macros make annotations in a set. The object is the set.
class QORZEQFactoryElementaryBase : public QORIZEQFactoryElementary {
public:
  HRESULT CreateText(QORITTRS* surface, QORIZEQ** annotation) override;
  HRESULT CreateFlagNote(QORITTRS* surface, QORIZEQ** annotation) override;
  HRESULT CreateNoa(QORITTRS* surface, QORIZEQ** annotation) override;
  HRESULT CreateNoaFromAnnotation(QORIZEQ* source, QORITTRS* surface, QORIZEQ** annotation) override;
  HRESULT CreateAnnotationOnSet(QORIZEQ** annotation) override;

  HRESULT CreateDatumFeature(QORITTRS* surface, QORIZEQ** annotation) override;
  HRESULT CreateDatumTarget(QORITTRS* surface, QORIZEQDatum* datum, QORIZEQ** annotation) override;
  HRESULT CreateRoughness(QORITTRS* surface, QORIZEQ** annotation) override;

  HRESULT CreateToleranceWithoutReferenceFrame(int category, QORITTRS* surface, QORIZEQ** annotation) override;
  HRESULT CreateToleranceWithReferenceFrame(int category, QORITTRS* surface, QORIZEQReferenceFrame* frame,
                                            QORIZEQ** annotation) override;
  HRESULT CreateNonSemanticDimension(QORITTRS* surface, int type, int subtype, QORIZEQ** dimension) override;
  HRESULT CreateNonSemanticDimension2(QORITTRS* surface, int type, int subtype, QORIZEQ** dimension) override;
  HRESULT CreateDimensionOnTTRS(QORSO* selection, QORIZEQ** dimension) override;

  static HRESULT ActivateToolbarUpdate(const QORUnicodeString& kind);
  static HRESULT CancelToolbarUpdate();

protected:
  // Makes the annotation with the set's factory.
  using Make = std::function<HRESULT(QORIZEQFactory* set, QORIZEQ** annotation)>;
  // Makes its drawing with the factory of the view that was found, and attaches it with `LinkDrawingRepresentation`.
  using Draw = std::function<void(QORIZEQ* annotation, QORIDrwAnnotationFactory& drafting, const QORPlace& place)>;
  // The course of every creation, inside the toolbar bracket of that kind.
  HRESULT Create(const char* kind, QORITTRS* surface, QORIZEQ** annotation, const Make& make, const Draw& draw);

  // Finds or makes the view for the annotation on that surface.
  static HRESULT PlaceInView(QORITTRS* surface, QORIZEQ* annotation, QORPlace& place);
  // Attaches the drawing, writes it from the annotation's attributes, and shows it.
  static HRESULT LinkDrawingRepresentation(QORIZEQ* annotation, QORBaseUnknown* drawing, double depth);
  // From where it stands now, the annotation goes along when its surface moves.
  static void LinkPosition(QORIZEQ* annotation);
  // Where a label stands, a little off its anchor point.
  static QORMathPoint2D LabelPosition(const QORPlace& place);

private:
  HRESULT CreateInSet(QORITTRS* surface, QORIZEQ** annotation, const Make& make, const Draw& draw);
  static void DrawEmptyText(QORIZEQ* annotation, QORIDrwAnnotationFactory& drafting, const QORPlace& place);
  static void DrawToleranceFrame(QORIZEQ* tolerance, QORIDrwAnnotationFactory& drafting, const QORPlace& place);
};
