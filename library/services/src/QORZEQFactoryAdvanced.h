/*
 * Declares the component that puts text and weld annotations on a selection, and text on a
 * dimension. The three overrides are the entry points. The two for a selection share
 * CreateOnGeometry and differ in the Make and Draw they pass, so a further kind of annotation
 * needs one function of each shape.
 */
#pragma once

#include <functional>

#include "QORIZEQFactoryAdvanced.h"
#include "QORZEQFactoryAdvancedBase.h"
#include "services/LeaderServices.h"

// The component behind QORIZEQFactoryAdvanced.
class QORZEQFactoryAdvanced : public QORZEQFactoryAdvancedBase, public QORIZEQFactoryAdvanced {
public:
  HRESULT CreateTextOnGeometry(const QORSO* selection, const QORMathPlane* plane, const QORUnicodeString* text,
                               QORIZEQ** annotation) override;
  HRESULT CreateTextOnDimension(QORIZEQ* dimension, const QORUnicodeString* text, QORIZEQ** annotation) override;
  HRESULT CreateWeld(const QORSO* selection, const QORMathPlane* plane, QORIZEQ** annotation) override;

  // Filled by FindOrCreateView and used up by RestoreActiveView and RemoveUnusedView. When a view
  // was made, used and created are the same one.
  struct Views {
    QORIZEQView_var formerlyActive;  // empty unless another one was activated
    QORIZEQView_var created;
    QORIZEQView_var used;
  };
  // Activates a view of the annotation's set that has the directions of the plane. Without a plane it does nothing.
  static HRESULT FindOrCreateView(QORIZEQ* annotation, const QORMathPlane* plane, Views& views);
  static HRESULT RestoreActiveView(QORIZEQView* view);
  // Deletes and empties the new view unless the annotation lies in it.
  HRESULT RemoveUnusedView(QORIZEQ* annotation, QORIZEQView_var& created) const;

private:
  using Make = HRESULT (QORZEQFactoryAdvanced::*)(QORIZEQ**, QORIProduct*) const;
  using Draw = std::function<QORIDftAnnotation_var(const QORPlace&)>;
  // Empties *annotation first and fills it only after the last step. The caller must have checked
  // that annotation is not null.
  HRESULT CreateOnGeometry(const QORSO& selection, const QORMathPlane* plane, Make make, const Draw& draw,
                           QORIZEQ** annotation) const;

  // Empty without sets_, so callers pass the result through Ask instead of dereferencing it.
  QORIZEQFactory_var FactoryOf(QORIProduct* product) const;
  HRESULT CreateTextAnnotation(QORIZEQ** annotation, QORIProduct* product) const;
  HRESULT CreateWeldAnnotation(QORIZEQ** annotation, QORIProduct* product) const;
  static HRESULT SetAnnotationTTRS(QORITTRS* ttrs, QORIZEQ& annotation);
  QORIDftAnnotation_var CreateTextRepresentation(const QORPlace& place, const QORUnicodeString& text) const;
  static QORIDftAnnotation_var CreateWeldRepresentation(const QORPlace& place);
  // A null drawing is a valid argument and gives E_FAIL, so callers can pass a drawing step's
  // result straight in.
  static HRESULT AttachRepresentation(QORIDftAnnotation* drawing, double depth, QORIZEQ* annotation);
  HRESULT PlaceAnnotation(QORIZEQ* annotation, const QORMathPoint2D& anchor) const;
  static HRESULT ApplyPropertiesToolbar(QORIZEQ* annotation);
  static void RefreshDisplay(QORIZEQ* annotation, QORIZEQView* existing, QORIZEQView* created);

  // Fetched once per component and possibly empty, like the services of the base.
  QORIZEQLeaderServices_var leaders_ = QORService<QORIZEQLeaderServices>();
  QORIZEQLinkServices_var links_ = QORService<QORIZEQLinkServices>();
};
