#pragma once

#include <functional>

#include "annotation/Set.h"
#include "services/Placement.h"

// Base of the extensions through which programs and macros make annotations in a set. The object is the set.
//
// A success means that the annotation exists and stands on its surface; it has no drawing when no view could be found.
// A failure hands out nothing and leaves the document as it was.
class QORZEQFactoryElementaryBase : public virtual QORBaseUnknown {
public:
  // Both are empty, and stand at the origin of their view without a leader.
  HRESULT CreateText(QORITTRS* surface, QORIZEQ** annotation);
  HRESULT CreateNoa(QORITTRS* surface, QORIZEQ** annotation);
  // At the surface, with the next free number.
  HRESULT CreateFlagNote(QORITTRS* surface, QORIZEQ** annotation);
  // An instance of that note with attributes, which stands to its leader as the source does.
  HRESULT CreateNoaFromAnnotation(QORIZEQ* source, QORITTRS* surface, QORIZEQ** annotation);
  // A bare annotation, without support or drawing.
  HRESULT CreateAnnotationOnSet(QORIZEQ** annotation);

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
  // Where a label stands, a little off its anchor point.
  static QORMathPoint2D LabelPosition(const QORPlace& place);

private:
  HRESULT CreateInSet(QORITTRS* surface, QORIZEQ** annotation, const Make& make, const Draw& draw);
  static void DrawEmptyText(QORIZEQ* annotation, QORIDrwAnnotationFactory& drafting, const QORPlace& place);
};
