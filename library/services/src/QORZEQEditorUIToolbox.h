#pragma once

#include <vector>

#include "component/Events.h"
#include "math/Math.h"
#include "model/FeatureInterfaces.h"

class QORDialog;
class QORDlgControl;
class QORIConnector;
class QORIProduct;
class QORISketch;
class QORISpecAttrAccess;
class QORIVbeParm;
class QORIZEQ;
class QORIZEQAnnotationOwner;
class QORIZEQDeviationCorrelated;
class QORIZEQDistancePtPt;
class QORVbeParamFrame;

// Services that commands of several modules share. It holds nothing and is built on the stack around each call.
class QORZEQEditorUIToolbox {
public:
  virtual ~QORZEQEditorUIToolbox();

  // The feature, such as a weld, that lists the annotation as its own.
  HRESULT GetOwnerOfAnnotation(IUnknown* annotation, QORIZEQAnnotationOwner** owner);
  // Both show a box only when the annotation has an owner with something to say about the action, and never fail. The
  // question is not asked when the owner is itself among the objects of the action.
  HRESULT WarnIfOwnedAnnotation(IUnknown* annotation, const char* actionKey);
  HRESULT ConfirmActionOnOwnedAnnotation(IUnknown* annotation, const char* actionKey, unsigned char* proceed,
                                         const QORListValQORBaseUnknown_var* objects);
  // With `proceed` it is a question, and Cancel clears the flag.
  HRESULT DisplayOwnedAnnotationWarning(const QORUnicodeString& prefix, unsigned char* proceed);

  // An editor for the parameter under the attribute; without attributes, for the existing parameter. The resource key
  // names and labels it, and the dialog's catalogue has its help under the attribute's name. The callback may be empty.
  HRESULT CreateParmEditor(QORDialog* dialog, QORISpecAttrAccess* attributes, const char* attributeName,
                           const char* resourceKey, QORDialog* parent, QOREventSubscriber::Callback valueChanged,
                           QORIVbeParm** parameter, QORVbeParamFrame** editor, int* callbackId, int displayMode,
                           QORIVbeParm* existing = nullptr);

  // Of the reference geometry of a TTRS: a point in metres and a unit direction. All six are written, or none.
  HRESULT GetEarlySpecValues(IUnknown* object, QORString attributeName, double* x, double* y, double* z, double* dx,
                             double* dy, double* dz);

  // The outline of a hole, by its canonicity. The twelve numbers are
  //   for a round one: normal, centre, radius;
  //   for an elongated or rounded one: normal, direction of the length, centre, corner radius, width, length.
  // Width and length are those of the straight sides, but for the width of an elongated one. A failure leaves nothing.
  HRESULT CreateSketchForGeometryType(int canonicity, const double* numbers, QORISketch** sketch);

  // In edition both leave law, positioning system and points alone, and these may be missing. A failure takes nothing
  // back.
  HRESULT UpdateDistancePtPt(QORIZEQDistancePtPt* annotation, const QORUnicodeString& name, QORIProduct* product,
                             QORISpecObject* first, QORISpecObject* second, QORISpecObject* positioningSystem,
                             QORISpecObject* law, const QORMathVector& direction, bool edition);
  HRESULT UpdateDeviationCorrelated(QORIZEQDeviationCorrelated* annotation, const QORUnicodeString& name,
                                    QORIProduct* product, const QORListValQORISpecObject_var& points,
                                    QORISpecObject* positioningSystem, const std::vector<double>& values,
                                    QORISpecObject* law, const std::vector<QORMathVector>& directions, int type,
                                    bool edition);
  // The object answers QORIStatLawFactory.
  HRESULT GetLawFactory(QORIZEQ* annotation, QORBaseUnknown** factory);
  // The direction that is proposed for a point: the one that the caller came with.
  HRESULT GetDeviationDirection(QORIZEQ* annotation, int index, QORMathVector& direction);
  // (1, 0, 0) for a vector without a length.
  static QORMathVector UnitDirection(const QORMathVector& vector);
  // Precision 0 shows as many decimals as the value has.
  void SetLengthUnit(QORDlgControl* control, int precision);

  // What an annotation of the document links to, for a point in the instance `context`. In its own part a point
  // feature stands for itself.
  HRESULT GetPointConnector(QORDocument* document, QORILinkableObject* point, QORIConnector** connector,
                            QORIProduct* context);
  // In the part that the product shows. An empty name leaves it its default one.
  HRESULT CreatePointFromCoordinates(const QORUnicodeString& name, QORIProduct* product,
                                     const QORMathPoint& coordinates, QORILinkableObject** point);
};
